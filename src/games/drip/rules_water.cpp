// What comes out of the tap: drops, gushes and soap bubbles.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/drip/rules.h"

namespace tuft::drip {

static constexpr double GRAVITY = 1150;
static constexpr double NOSE = 15, TONGUE = 26, HEAD = 38;  // how far from their middles a drop still hits
static constexpr double HOP = 1.1;                          // seconds of the spout's way to another spot
static constexpr double TWIN = 0.26;                        // seconds between the two drops of a pair
static constexpr double LAST_REACH = 5;                     // with less time left the human doesn't come any more

// ---- the spout

void DripRun::move_spout(double dt) {
    if (!level.spots.empty()) {
        if (glide_ >= 1) return;
        glide_ = std::min(1.0, glide_ + dt / HOP);
        tip = lerp(glide_from_, glide_to_, smoothstep(glide_));
        return;
    }
    if (gush.state == Gush::off) sway_t_ += dt;  // it holds still while the human is at the tap
    const double s = sway_t_ * level.sway_speed;
    tip = std::clamp(200 + level.sway * (deterministic::sin(s) + 0.3 * deterministic::sin(2.3 * s + 1)), 96.0, 300.0);
}

void DripRun::hop_spout() {
    const size_t spots = level.spots.size(), before = spot_;
    for (int tries = 0; tries < 8 && spot_ == before; tries++) spot_ = std::min(size_t(random() * double(spots)), spots - 1);
    if (spot_ == before) spot_ = (before + 1) % spots;
    glide_from_ = tip;
    glide_to_ = level.spots[spot_];
    glide_ = 0;
    play_sound("swivel");
}

void DripRun::drip(double dt) {
    wait_t_ -= dt;
    if (wait_ == Wait::rest) {
        if (wait_t_ <= 0 && hop_due_) {
            hop_due_ = false;
            hop_spout();
            wait_t_ = HOP;
        } else if (wait_t_ <= 0) {
            wait_ = Wait::swell;
            wait_t_ = level.swell;
        }
    } else {
        forming = 2 + 4.5 * (1 - wait_t_ / level.swell);
        if (wait_t_ <= 0) {
            release_drop();
            wait_ = Wait::rest;
            forming = 0;
            wait_t_ = random_between(level.gap);
            if (random() < level.twin) twin_t_ = TWIN;
        }
    }
    if (twin_t_ > 0 && (twin_t_ -= dt) <= 0) release_drop();
}

void DripRun::release_drop() {
    drops.push_back({{tip, TIP_Y + 4}});
    released++;
    play_sound("drip");
    if (level.spots.empty() || ++drops_here_ < level.shift) return;
    drops_here_ = 0;
    hop_due_ = true;
}

// ---- drops

void DripRun::fall(double dt) {
    const double tongue_y = fip.tongue().y;
    std::erase_if(drops, [&](Drop& drop) {
        drop.vy += GRAVITY * dt;
        drop.at.y += drop.vy * dt;
        // Once, at the first step in which it is low enough: the tongue moves too, so no two heights can be compared for it.
        if (drop.at.y >= tongue_y && !std::exchange(drop.judged, true) && judge(drop)) return true;
        if (drop.at.y < SINK_FLOOR) return false;
        miss();
        emit_splash(in_sink, {drop.at.x, SINK_FLOOR}, 6, 120);
        emit_ring(in_sink, {drop.at.x, SINK_FLOOR + 1});
        play_sound("plink");
        return true;
    });
}

// While the hand comes to the tap one runs from it: nobody misses what falls then.
void DripRun::miss() { misses += gush.state != Gush::reach; }

// Decides about a drop that has come down to the tongue. Answers whether it hit the Fip.
bool DripRun::judge(const Drop& drop) {
    const Vec2 tongue = fip.tongue(), nose = fip.nose(), face = fip.face();
    const double x = drop.at.x, from_nose = std::abs(x - nose.x);
    if (fip.lap > 0 && fip.stunned <= 0 && (std::abs(x - tongue.x) <= TONGUE || from_nose <= NOSE + 6)) {
        catch_drop();
        return true;
    }
    if (from_nose <= NOSE) {
        miss();
        if (fip.stunned <= 0) {
            sneezes++;
            stun(Stun::sneeze, 0.9);
            play_sound("sneeze");
            signs.push_back({Sign::achoo, {nose.x, tongue.y + 18}});
        }
        emit_splash({x, face.y + 6}, 10, 170);
        return true;
    }
    if (std::abs(x - face.x) <= HEAD) {
        miss();
        emit_splash({x, face.y - 24}, 6, 120);
        play_sound("plip");
        fip.squash.value = 0.94;
        signs.push_back({Sign::plip, {x, face.y - 30}});
        return true;
    }
    return false;
}

void DripRun::catch_drop() {
    const Vec2 tongue = fip.tongue();
    caught++;
    fip.happy_left = 0.4;
    fip.squash.value = 1.1;
    play_sound("lap");
    emit_splash(tongue, 8, 150);
    flyers.push_back({tongue});
    if (caught % 3 == 0) emit_heart(tongue - Vec2{0, 20});
}

// ---- the human at the tap

void DripRun::move_gush(double dt) {
    gush.state_t += dt;
    const auto set_state = [this](Gush::State state) { gush.state = state, gush.state_t = 0; };
    switch (gush.state) {
        case Gush::off:
            gush.until_next -= dt;
            if (gush.until_next > 0 || time_left <= LAST_REACH) break;
            gush.soaked = false;
            set_state(Gush::reach);
            play_sound("hmm");
            break;
        case Gush::reach:
            if (gush.state_t < (gush.known ? 1.3 : 1.9)) break;
            gush.known = true;
            set_state(Gush::gush);
            play_sound("gush");
            drops.clear();  // the stream takes them along; nobody has missed them
            wait_ = Wait::rest;
            wait_t_ = 1.4;
            forming = twin_t_ = 0;
            break;
        case Gush::gush: {
            const double reach = 17 + 30;
            if (!gush.soaked && (std::abs(fip.face().x - tip) < reach || std::abs(fip.body() - tip) < reach)) {
                gush.soaked = true;
                soaks++;
                stun(Stun::soak, 1.7);
                play_sound("soak");
                emit_splash({tip, RIM - 90}, 14, 220, 2);
            }
            if (random() < 0.6) emit_splash(in_sink, {tip + random_between(-10, 10), 500}, 1, 150);
            if (gush.state_t >= 1.3) set_state(Gush::leave);
            break;
        }
        case Gush::leave:
            if (gush.state_t < 0.6) break;
            set_state(Gush::off);
            gush.until_next = random_between(*level.gushes);
            break;
    }
}

// ---- bubbles

void DripRun::move_bubbles(double dt) {
    if ((until_bubble_ -= dt) <= 0) {
        until_bubble_ = random_between(*level.bubbles);
        const double x = random_between(100, 300), r = random_between(11, 16), phase = random_between(0, 6);
        bubbles.push_back({{x, fit.hud_top + 70}, r, phase, random_between(85, 105)});
    }
    std::erase_if(bubbles, [&](Bubble& bubble) {
        bubble.t += dt;
        bubble.at += Vec2{28 * deterministic::cos(1.7 * bubble.t + bubble.phase), bubble.vy} * dt;
        if (fip.stunned <= 0 && touches_fip(bubble)) {
            bubble_hits++;
            stun(Stun::bubble, 0.8);
            play_sound("sneeze");
            signs.push_back({Sign::achoo, fip.nose() + Vec2{0, 2}});
        } else if (bubble.at.y <= RIM - 6) {
            return false;
        }
        play_sound("pop");
        signs.push_back({Sign::pop, bubble.at});
        return true;
    });
}

bool DripRun::touches_fip(const Bubble& bubble) const {
    const Vec2 off = bubble.at - (fip.face() - Vec2{0, 12});
    return deterministic::hypot(off.x, off.y * 1.2) < bubble.radius + 18;
}

// ---- water that flies about

void DripRun::emit_splash(Effects& where, Vec2 at, int count, double speed, double spread) {
    for (int i = 0; i < count; i++) {
        const double angle = -PI / 2 + random_between(-1.2, 1.2) * spread, v = random_between(0.4, 1) * speed;
        where.add({.kind = ParticleKind::drop,
                   .at = at,
                   .velocity = {v * deterministic::cos(angle), v * deterministic::sin(angle)},
                   .size = random_between(1.6, 3.4),
                   .colour = WATER,
                   .life = random_between(0.35, 0.6),
                   .full_life = 0.6,
                   .gravity = 0.7 * GRAVITY});
    }
}

void DripRun::emit_ring(Effects& where, Vec2 at, Colour colour) {
    where.add({.kind = ParticleKind::ring, .at = at, .size = 4, .colour = colour, .life = 0.45, .growth = 60});
}

void DripRun::emit_heart(Vec2 at) {
    effects.add({.kind = ParticleKind::heart,
                 .at = at + Vec2{random_between(-8, 8), 0},
                 .velocity = {random_between(-20, 20), -70},
                 .size = 7,
                 .colour = PALETTE.rose_deep,
                 .life = 0.9});
}

}  // namespace tuft::drip
