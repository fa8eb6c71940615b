// How the Fip runs, leaps, slinks, and gets into its bed.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/deradodo_vadavod/rules.h"

namespace tuft::deradodo_vadavod {

static constexpr Colour DUST = "#D6C8EC";

// The share of its way that something makes good in this time.
static double eased(double rate, double dt) { return 1 - deterministic::exp(-rate * dt); }

void NightRun::run_on_ahead(double dt) {
    keep_pace(dt);
    fip.edge -= dt;
    fip.wants -= dt;
    if (fip.wants > 0 && (fip.on_ground || fip.edge > 0) && !fip.slinks) leap();
    const double before = fip.at.y;
    fip.at.x += fip.speed * dt;
    if (fip.on_ground) {
        paws(dt);
        follow_floor();
    } else {
        fall(dt);
        if (fip.fall_speed >= 0) {
            const auto basket = std::find_if(hall.things.begin(), hall.things.end(), [&](const Thing& thing) {
                const bool below = before <= thing.top + 2 && fip.at.y >= thing.top;
                return thing.kind == Thing::basket && !thing.done && below && thing.meets(fip.at.x - 10, fip.at.x + 12);
            });
            if (basket != hall.things.end()) land(basket->top, &*basket);
            else if (fip.at.y >= hall.floor_at(fip.at.x)) land(hall.floor_at(fip.at.x), nullptr);
        } else {
            fip.at.y = std::min(fip.at.y, hall.floor_at(fip.at.x));  // along the stairs
        }
    }
    update_slinking(dt);
    meet_things();
    eat();
    noise = std::max(0.0, noise - level.calm * dt);
    const double lean = 0.12 * (fip.speed - level.speed) - (fip.stumbles > 0 ? 14 : 0) - (fip.slinks ? 6 : 0);
    lean_ += (lean - lean_) * eased(4, dt);
    camera = fip.at.x - BEHIND - lean_;
    if (fip.at.x < hall.bed - 62 || state != State::runs) return;

    set_state(State::home);
    fip.slinks = holds_ = false;
    fip.on_ground = false;
    fip.basket = nullptr;
    fip.fall_speed = -430;
    fip.squash = -0.35;
    hops_from_ = fip.at.x;
    play_sound("hop");
}

void NightRun::keep_pace(double dt) {
    const double pace = (level.speed + level.faster * progress()) * (fip.slinks ? 0.72 : 1) * (fip.stumbles > 0 ? 0.45 : 1);
    fip.speed += (pace - fip.speed) * eased(fip.stumbles > 0 ? 10 : 3, dt);
    fip.stumbles -= dt;
}

void NightRun::leap() {
    fip.fall_speed = -LEAP;
    fip.on_ground = fip.dives = false;
    fip.basket = nullptr;
    fip.in_air = fip.strength = fip.wants = fip.edge = 0;
    fip.took_off = fip.highest = fip.at.y;
    fip.squash = -0.45;
    tutorial = false;
    emit_dust_cloud(fip.at - Vec2{6, 0}, 5);
    play_sound("hop");
}

void NightRun::slink() {
    fip.wants = 0;
    fip.slinks = true;
    slunk_ = 0;
    holds_ = tutorial = false;
    if (!fip.on_ground) {
        // A swipe begins as a tap, and that has just made it leap: it was not meant.
        if (fip.in_air < 0.12 && fip.fall_speed < 0) {
            fip.below += fip.at.y - fip.took_off;
            fip.stand(fip.took_off);
        } else {
            fip.fall_speed = std::max(fip.fall_speed, 950.0);
            fip.dives = true;
        }
    }
    if (!fip.on_ground) return;
    fip.squash = 0.35;
    emit_dust_cloud(fip.at + Vec2{10, 0}, 4);
}

void NightRun::paws(double dt) {
    const auto paw = [&] { return int(fip.walk_phase * 10 / PI); };
    const int before = paw();
    fip.walk_phase += dt * (1.6 + fip.speed / 150) * (fip.slinks ? 0.8 : 1);
    if (paw() == before || fip.slinks) return;
    play_sound("footsteps");
    if (paw() % 2 == 0) return;
    const Vec2 velocity = {-visual_random_between(20, 60), -visual_random_between(10, 30)};
    const double size = visual_random_between(2, 3.5);
    effects.add({.kind = ParticleKind::dust, .at = fip.at - Vec2{14, 1}, .velocity = velocity, .size = size,
                 .colour = DUST.with_alpha(0.45f), .life = 0.35});
}

void NightRun::follow_floor() {
    if (fip.basket) {
        if (fip.basket->meets(fip.at.x - 12, fip.at.x + 12)) return;
        fip.basket = nullptr;
    } else {
        const double floor = hall.floor_at(fip.at.x), step = floor - fip.at.y;
        if (std::abs(step) <= STEP + 2) {
            fip.below -= step;
            fip.at.y = floor;
            return;
        }
    }
    fip.on_ground = false;
    fip.fall_speed = fip.in_air = 0;
    fip.highest = fip.at.y;
    fip.edge = 0.08;
}

void NightRun::fall(double dt) {
    fip.in_air += dt;
    if (!holds_) fip.strength = CARRIED_FOR;  // a finger that has let go can't hold on again
    const bool carried = fip.fall_speed < 0 && fip.strength < CARRIED_FOR && !fip.dives;
    if (carried) fip.strength += dt;
    fip.drop(dt, carried ? CARRIED : 1);
    if (fip.fall_speed < 0 && fip.at.y < CEILING + 60) {
        fip.at.y = CEILING + 60;
        fip.fall_speed = 0;
        fip.strength = CARRIED_FOR;
    }
    fip.highest = std::min(fip.highest, fip.at.y);
}

void NightRun::land(double y, Thing* basket) {
    const double fallen = y - fip.highest;
    fip.stand(y);
    fip.in_air = fip.edge = 0;
    fip.basket = basket;
    fip.squash = std::clamp(0.25 + fallen / 260, 0.25, 0.6);
    emit_dust_cloud(fip.at, fallen > 60 ? 8 : 5);
    const bool quiet = fip.slinks || fip.dives;
    const auto board = std::find_if(hall.things.begin(), hall.things.end(), [&](const Thing& thing) {
        return thing.kind == Thing::board && !thing.done && thing.x0 <= fip.at.x && thing.x1 >= fip.at.x;
    });
    if (basket) {
        play_sound("rustle");
        basket->wobble = 0.6;
    } else if (board != hall.things.end() && !quiet) {
        creak(*board, true);
    } else if (fallen > HARD_FALL && !quiet && !hall.soft_at(fip.at.x)) {
        thumps++;
        play_sound("thump");
        make_noise(level.thump, fip.at - Vec2{0, 8});
        shake = 2.5;
    } else {
        play_sound("land");
    }
    fip.dives = false;
}

bool NightRun::under_coats() const {
    return std::any_of(hall.things.begin(), hall.things.end(),
                       [&](const Thing& thing) { return thing.kind == Thing::coats && !thing.done && thing.meets(fip.back(), fip.front()); });
}

// It stays low while the finger does, and as long as it is below coats.
void NightRun::update_slinking(double dt) {
    if (!fip.slinks) {
        fip.slinks = finger_ && finger_->swiped;  // a swipe from before it ran
        return;
    }
    slunk_ += dt;
    if (finger_ || slunk_ <= LEAST_SLINK || under_coats()) return;
    fip.slinks = false;
    fip.squash = -0.15;
}

void NightRun::eat() {
    constexpr double REACH = 30;
    const Vec2 mouth = fip.at + Vec2{4, fip.slinks ? -12.0 : -22.0};
    for (Treat& treat : hall.treats) {
        if (treat.eaten || std::abs(treat.at.x - mouth.x) > REACH || distance(treat.shown(t), mouth) >= REACH) continue;
        treat.eaten = true;
        biscuits_earned++;
        play_sound("coin");
        emit_stars(treat.shown(t), 6);
    }
}

// The human is awake: it stops, looks small, and sneaks back to where it came from.
void NightRun::skulk_off(double dt) {
    fip.stumbles -= dt;
    if (!fip.on_ground) {
        fip.drop(dt);
        if (const double floor = hall.floor_at(fip.at.x); fip.at.y >= floor) fip.stand(floor);
    }
    if (state_t < 0.35) {
        fip.speed *= deterministic::exp(-9 * dt);
        fip.at.x += fip.speed * dt;
        if (visual_random() < 0.5) emit_dust_cloud(fip.at + Vec2{8, 0}, 1, 0.7f);
    } else if (state_t < 1.05) {
        fip.stumbles = 0;
        fip.dir = -1;
        fip.slinks = true;
        if (state_t > 0.5) fip.at.x -= 95 * dt;
        fip.walk_phase += 2.6 * dt;
    }
    if (fip.on_ground) follow_floor();
    if (state_t > 2.6) end_level(false);
}

void NightRun::hop_into_bed(double dt) {
    fip.at.x = lerp(hops_from_, hall.bed, smoothstep(state_t / 0.42));
    if (!fip.on_ground) {
        fip.drop(dt);
        if (fip.fall_speed > 0 && fip.at.y >= CUSHION) {
            fip.stand(CUSHION);
            fip.squash = 0.45;
            play_sound("land");
            emit_stars(fip.at - Vec2{0, 30}, 10);
        }
    }
    if (state_t > 1.7) end_level(true);
}

// Specks to both sides of its paws, which hang in the air of the night.
void NightRun::emit_dust_cloud(Vec2 at, int count, float alpha) {
    for (int i = 0; i < count; i++) {
        const double side = i % 2 ? 1 : -1;
        const Vec2 from = {at.x + side * visual_random_between(3, 12), at.y - 2};
        const double aside = side * visual_random_between(40, 110) - 0.25 * fip.speed;
        const Vec2 velocity = {aside, visual_random_between(-70, -20)};
        const double size = visual_random_between(3, 5.5), life = visual_random_between(0.3, 0.5);
        effects.add({.kind = ParticleKind::dust, .at = from, .velocity = velocity, .size = size,
                     .colour = DUST.with_alpha(alpha), .life = life, .gravity = -40, .drag = 3});
    }
}

}  // namespace tuft::deradodo_vadavod
