#include "games/flutter/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::flutter {

static constexpr double NEAR_A_FLYER = 26;      // a press so near means it, even on the Fip
static constexpr double FIP_REACH = 30 * FIP_SCALE;

std::vector<Kind> kinds_of(const Level& level) {
    std::vector<Kind> kinds;
    for (const Kind kind : level.flyers)
        if (std::find(kinds.begin(), kinds.end(), kind) == kinds.end()) kinds.push_back(kind);
    return kinds;
}

FlutterRun::FlutterRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      kinds(kinds_of(level)),
      stickers(kinds.size()) {
    for (size_t i = 0; i < petals.size(); i++)
        petals[i] = {.at = {visual_random_between(0, 400), visual_random_between(100, 600)},
                     .velocity = {visual_random_between(-6, 6), visual_random_between(8, 18)},
                     .size = visual_random_between(0.6, 1.1),
                     .turn = visual_random_between(0, 7),
                     .sway = visual_random_between(1, 3),
                     .colour = int(i % 3)};
    for (const Kind kind : level.flyers) let_in(kind);
    begin_intro(int(level.lessons.size()));
}

// ---- what a level pays

int FlutterRun::stars() const {
    const int points = score();
    const bool has_third = points >= level.star_goals[2] && landings >= level.landings_for_star;
    return (points >= level.star_goals[0]) + (points >= level.star_goals[1]) + has_third;
}

int FlutterRun::biscuits_earned() const { return 4 + std::min(20, boops / 2) + 2 * landings + 5 * stars(); }

// ---- time

void FlutterRun::update_always(double dt) {
    drift(dt);
    stickers.step(dt);
    blow();
    move_fip(dt);
    if (phase != Phase::intro) return;
    for (Flyer& flyer : flyers) move(flyer, 0.6 * dt);
}

void FlutterRun::update_play(double dt) {
    if (fip.leap) leap(dt);
    fip.stunned = std::max(0.0, fip.stunned - dt);
    keep_still(dt);
    for (Flyer& flyer : flyers) move(flyer, dt);
    buzz(dt);
    if (play_t >= level.time_limit && !fip.leap) end_level();
}

void FlutterRun::update_ending(double dt) {
    for (Flyer& flyer : flyers) move(flyer, dt);
    if (ending->quit) return;
    if (visual_random() < 2 * dt) emit_heart({fip.x + visual_random_between(-30, 30), GROUND_Y - 150});
    if (reaches_moment(2.4)) play_ending_sound(ending->won ? "win" : "soft");
}

// Petals fall, drift with the wind, and begin again on the side that it comes from.
void FlutterRun::drift(double dt) {
    for (Petal& petal : petals) {
        const double sway = 12 * deterministic::sin(petal.sway * t + petal.turn);
        petal.at += Vec2{petal.velocity.x + 0.8 * wind + sway, petal.velocity.y} * dt;
        petal.turn += dt * (1 + std::abs(wind) / 30);
        if (petal.at.y <= GROUND_Y + 30 && petal.at.x >= -30 && petal.at.x <= 430) continue;
        petal.at.y = visual_random_between(80, 300);
        petal.at.x = wind < -5  ? visual_random_between(380, 420)
                     : wind > 5 ? visual_random_between(-20, 20)
                                : visual_random_between(0, 400);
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

    const auto bee = std::find_if(flyers.begin(), flyers.end(), [](const Flyer& flyer) { return flyer.traits().habit == stings; });
    spared_bees = bee != flyers.end() && stung == 0;
    if (spared_bees) sticker(bee->kind, bee->at);
    finish({.won = stars() == 3, .stars = stars(), .biscuits = biscuits_earned()});

    // All dance around the Fip, and one comes to its nose.
    fip.happy_left = 99;
    for (Flyer& flyer : flyers) {
        flyer.perch.reset();
        if (flyer.traits().habit == stings) {
            flyer.state = Flyer::flies;
            aim_anew(flyer);
        } else {
            flyer.state = Flyer::circles;
            flyer.flower = nullptr;
        }
    }
    const auto lands = [](const Flyer& flyer) { return flyer.traits().lands; };
    const auto guest = std::find_if(flyers.begin(), flyers.end(), lands);
    if (guest == flyers.end()) return;
    guest->state = Flyer::comes;
    guest->perch = Perch::nose;
}

void FlutterRun::win_now() {
    if (phase == Phase::end) return;
    landings = std::max(landings, level.landings_for_star);
    while (score() < level.star_goals[2]) boops++;
    for (const Kind kind : kinds)
        if (kind != Kind::bee) sticker(kind, fip.middle());
    end_level();
}

void FlutterRun::fail_now() { end_level(); }

double FlutterRun::purr_volume() const {
    const bool calm = phase == Phase::play && fip.holder && fip.calm >= 1;
    return calm || (phase == Phase::end && !ending->quit) ? 0.35 : 0;
}

double FlutterRun::time_scale() const {
    const bool at_best = phase == Phase::play && fip.leap && fip.leap->at_best();
    return at_best ? level.slow : 1;
}

// ---- fingers

void FlutterRun::press(const StageTouch& touch) {
    effects.add_ripple(touch.at);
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

void FlutterRun::release(const StageTouch& touch, bool) {
    if (fip.holder == touch.finger) let_go_of_fip();
}

// ---- the built-in player: first it holds still for the landings, then it boops

void FlutterRun::update_bot(double) {
    constexpr int FINGER = 9;
    if (phase == Phase::intro && intro_t > 1.2) {
        touch(TouchPhase::down, {FINGER, {200, 300}});
        return touch(TouchPhase::up, {FINGER, {200, 300}});
    }
    if (phase != Phase::play || !fip.on_ground()) return;
    if (landings < level.landings_for_star) {
        if (!fip.holder) touch(TouchPhase::down, {FINGER, fip.middle()});
        return;
    }
    if (fip.holder) touch(TouchPhase::up, {FINGER, fip.middle()});

    const double lowest = GROUND_Y - HIGHEST - 22 * FIP_SCALE + 12;  // a pounce gets there
    const auto bee_near = [&](const Flyer& one) {
        return std::any_of(flyers.begin(), flyers.end(), [&](const Flyer& other) { return other.traits().habit == stings && distance(other.at, one.at) < 70; });
    };
    const Flyer* best = nullptr;
    const auto cost = [&](const Flyer& flyer) { return std::abs(flyer.at.x - fip.x) + 0.5 * std::abs(flyer.at.y - 500); };
    for (const Flyer& flyer : flyers)
        if (flyer.can_be_booped() && flyer.at.y >= lowest && !bee_near(flyer) && (!best || cost(flyer) < cost(*best))) best = &flyer;
    if (best) {
        touch(TouchPhase::down, {FINGER, best->at});
        touch(TouchPhase::up, {FINGER, best->at});
    }
}

}  // namespace tuft::flutter
