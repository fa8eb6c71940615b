#include "games/flutter/rules.h"

#include <algorithm>

#include "base/fixed_math.h"

namespace tuft::flutter {

static constexpr double NEAR_A_FLYER = 26;      // a press so near means it, even on the Fip
static constexpr double FIP_REACH = 30 * FIP_SCALE;

std::vector<Kind> kinds_of(const Level& level) {
    std::vector<Kind> kinds;
    for (const Kind kind : level.flyers)
        if (std::find(kinds.begin(), kinds.end(), kind) == kinds.end()) kinds.push_back(kind);
    return kinds;
}

FlutterRun::FlutterRun(const GameOptions& given) : Run(FRAME, given, int(std::size(LEVELS))), level(LEVELS[options.level]), kinds(kinds_of(level)), stickers(kinds.size()) {
    for (size_t i = 0; i < petals.size(); i++)
        petals[i] = {.at = {jitter(0, 400), jitter(100, 600)}, .v = {jitter(-6, 6), jitter(8, 18)}, .size = jitter(0.6, 1.1), .turn = jitter(0, 7),
                     .sway = jitter(1, 3), .colour = int(i % 3)};
    for (const Kind kind : level.flyers) let_in(kind);
    open_with(int(level.cues.size()));
}

// ---- what a level pays

int FlutterRun::stars() const {
    const int points = score();
    return (points >= level.stars[0]) + (points >= level.stars[1]) + (points >= level.stars[2] && landings >= level.landings);
}

int FlutterRun::biscuits() const { return 4 + std::min(20, boops / 2) + 2 * landings + 5 * stars(); }

// ---- time

void FlutterRun::always(double dt) {
    drift(dt);
    stickers.step(dt);
    blow();
    move_fip(dt);
    if (phase != Phase::intro) return;
    for (Flyer& flyer : flyers) move(flyer, 0.6 * dt);
}

void FlutterRun::play(double dt) {
    if (fip.leap) leap(dt);
    fip.stunned = std::max(0.0, fip.stunned - dt);
    keep_still(dt);
    for (Flyer& flyer : flyers) move(flyer, dt);
    buzz(dt);
    if (play_t >= level.time && !fip.leap) end_level();
}

void FlutterRun::closing(double dt) {
    for (Flyer& flyer : flyers) move(flyer, dt);
    if (ending->quit) return;
    if (looks() < 2 * dt) heart({fip.x + jitter(-30, 30), GROUND - 150});
    if (comes(2.4)) sound_ending(ending->won ? "win" : "soft");
}

// Petals fall, drift with the wind, and begin again on the side that it comes from.
void FlutterRun::drift(double dt) {
    for (Petal& petal : petals) {
        petal.at += Vec2{petal.v.x + 0.8 * wind + 12 * fixed::sin(petal.sway * t + petal.turn), petal.v.y} * dt;
        petal.turn += dt * (1 + std::abs(wind) / 30);
        if (petal.at.y <= GROUND + 30 && petal.at.x >= -30 && petal.at.x <= 430) continue;
        petal.at.y = jitter(80, 300);
        petal.at.x = wind < -5 ? jitter(380, 420) : wind > 5 ? jitter(-20, 20) : jitter(0, 400);
    }
}

void FlutterRun::sticker(Kind kind, Vec2 from) { stickers.send(int(std::find(kinds.begin(), kinds.end(), kind) - kinds.begin()), from); }

// ---- the end

void FlutterRun::end_level() {
    if (phase == Phase::end) return;
    if (fip.leap) land();
    fip.stunned = 0;
    fip.holder.reset();
    kept_.reset();

    const auto bee = std::find_if(flyers.begin(), flyers.end(), [](const Flyer& flyer) { return flyer.is().habit == stings; });
    spared_bees = bee != flyers.end() && stung == 0;
    if (spared_bees) sticker(bee->kind, bee->at);
    finish({.won = stars() == 3, .stars = stars(), .biscuits = biscuits()});

    // All dance around the Fip, and one comes to its nose.
    fip.happy = 99;
    for (Flyer& flyer : flyers) {
        flyer.perch.reset();
        if (flyer.is().habit == stings) {
            flyer.doing = Flyer::flies;
            aim_anew(flyer);
        } else {
            flyer.doing = Flyer::circles;
            flyer.flower = nullptr;
        }
    }
    const auto guest = std::find_if(flyers.begin(), flyers.end(), [](const Flyer& flyer) { return flyer.is().lands; });
    if (guest == flyers.end()) return;
    guest->doing = Flyer::comes;
    guest->perch = Perch::nose;
}

void FlutterRun::win_now() {
    if (phase == Phase::end) return;
    landings = std::max(landings, level.landings);
    while (score() < level.stars[2]) boops++;
    for (const Kind kind : kinds)
        if (kind != Kind::bee) sticker(kind, fip.middle());
    end_level();
}

void FlutterRun::fail_now() { end_level(); }

double FlutterRun::purr() const {
    const bool calm = phase == Phase::play && fip.holder && fip.calm >= 1;
    return calm || (phase == Phase::end && !ending->quit) ? 0.35 : 0;
}

double FlutterRun::pace() const { return phase == Phase::play && fip.leap && fip.leap->at_best() ? level.slow : 1; }

// ---- fingers

void FlutterRun::press(const StageTouch& touch) {
    effects.ripple(touch.at);
    const bool means_a_flyer = std::any_of(flyers.begin(), flyers.end(), [&](const Flyer& flyer) {
        return flyer.about() && flyer.startled <= 0 && flyer.again <= 0 && distance(flyer.at, touch.at) < NEAR_A_FLYER;
    });
    if (!fip.on_ground()) {
        kept_ = {touch.at, t};
    } else if (means_a_flyer || distance(touch.at, fip.middle()) >= FIP_REACH) {
        leap_at(touch.at);
    } else if (!fip.holder) {
        fip.holder = touch.finger;
        fip.held = 0;
    }
}

void FlutterRun::lift(const StageTouch& touch, bool) {
    if (fip.holder == touch.finger) let_go_of_fip();
}

// ---- the built-in player: first it holds still for the landings, then it boops

void FlutterRun::bot(double) {
    constexpr int FINGER = 9;
    if (phase == Phase::intro && intro_t > 1.2) {
        touch(Finger::down, {FINGER, {200, 300}});
        return touch(Finger::up, {FINGER, {200, 300}});
    }
    if (phase != Phase::play || !fip.on_ground()) return;
    if (landings < level.landings) {
        if (!fip.holder) touch(Finger::down, {FINGER, fip.middle()});
        return;
    }
    if (fip.holder) touch(Finger::up, {FINGER, fip.middle()});

    const double lowest = GROUND - HIGHEST - 22 * FIP_SCALE + 12;  // a pounce gets there
    const auto bee_near = [&](const Flyer& one) {
        return std::any_of(flyers.begin(), flyers.end(), [&](const Flyer& other) { return other.is().habit == stings && distance(other.at, one.at) < 70; });
    };
    const Flyer* best = nullptr;
    const auto cost = [&](const Flyer& flyer) { return std::abs(flyer.at.x - fip.x) + 0.5 * std::abs(flyer.at.y - 500); };
    for (const Flyer& flyer : flyers)
        if (flyer.can_be_booped() && flyer.at.y >= lowest && !bee_near(flyer) && (!best || cost(flyer) < cost(*best))) best = &flyer;
    if (best) {
        touch(Finger::down, {FINGER, best->at});
        touch(Finger::up, {FINGER, best->at});
    }
}

}  // namespace tuft::flutter
