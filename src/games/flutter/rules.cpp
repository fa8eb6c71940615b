// The course of a level: its time, its end, the player's fingers and the built-in player.
#include "games/flutter/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::flutter {

// A press within FLYER_TOUCH_RADIUS of a flyer makes the Fip leap at the flyer. If there is no flyer, a press within
// FIP_TOUCH_RADIUS of the Fip holds the Fip still.
static constexpr double FLYER_TOUCH_RADIUS = 26, FIP_TOUCH_RADIUS = 30 * FIP_SCALE;

std::vector<Kind> kinds_in(const Level& level) {
    std::vector<Kind> kinds;
    for (const Kind kind : level.flyers) {
        const bool is_known = std::find(kinds.begin(), kinds.end(), kind) != kinds.end();
        if (!is_known) kinds.push_back(kind);
    }
    return kinds;
}

FlutterRun::FlutterRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      kinds(kinds_in(level)),
      stickers(kinds.size()) {
    for (size_t i = 0; i < petals.size(); i++)
        petals[i] = {.at = {visual_random_between(0, 400), visual_random_between(100, 600)},
                     .velocity = {visual_random_between(-6, 6), visual_random_between(8, 18)},
                     .size = visual_random_between(0.6, 1.1),
                     .angle = visual_random_between(0, 7),
                     .sway_frequency = visual_random_between(1, 3),
                     .colour = int(i % 3)};
    for (const Kind kind : level.flyers) add_flyer(kind);
    begin_intro(int(level.lessons.size()));
}

// ---- the score ----

int FlutterRun::stars() const {
    const int points = score();
    const bool has_first = points >= level.star_goals[0];
    const bool has_second = points >= level.star_goals[1];
    const bool has_third = points >= level.star_goals[2] && landings >= level.landings_for_star;
    return has_first + has_second + has_third;
}

int FlutterRun::biscuits_earned() const {
    constexpr int FOR_PLAYING = 4, MAX_FOR_BOOPS = 20, PER_LANDING = 2, PER_STAR = 5;
    const int for_boops = std::min(MAX_FOR_BOOPS, boops / 2);
    return FOR_PLAYING + for_boops + PER_LANDING * landings + PER_STAR * stars();
}

// ---- time ----

void FlutterRun::update_always(double dt) {
    update_petals(dt);
    stickers.step(dt);
    update_wind();
    update_fip(dt);
    if (phase != Phase::intro) return;
    const double slowed_dt = 0.6 * dt;  // behind the opening card, the flyers fly more slowly
    for (Flyer& flyer : flyers) update_flyer(flyer, slowed_dt);
}

void FlutterRun::update_play(double dt) {
    if (fip.leap) update_leap(dt);
    fip.stun_seconds_left = std::max(0.0, fip.stun_seconds_left - dt);
    update_calmness(dt);
    for (Flyer& flyer : flyers) update_flyer(flyer, dt);
    update_buzzing(dt);
    const bool is_time_up = play_t >= level.time_limit;
    if (is_time_up && !fip.leap) end_level();  // the last leap still counts
}

void FlutterRun::update_ending(double dt) {
    for (Flyer& flyer : flyers) update_flyer(flyer, dt);
    if (ending->quit) return;
    if (visual_random() < 2 * dt) emit_heart({fip.x + visual_random_between(-30, 30), GROUND_Y - 150});
    if (reaches_moment(2.4)) play_ending_sound(ending->won ? "win" : "soft");
}

// Moves the petals. A petal that has left the garden appears again in the garden's upper half. In the wind, it appears
// at the side from which the wind blows.
void FlutterRun::update_petals(double dt) {
    for (Petal& petal : petals) {
        const double sway = 12 * deterministic::sin(petal.sway_frequency * t + petal.angle);
        petal.at += Vec2{petal.velocity.x + 0.8 * wind + sway, petal.velocity.y} * dt;
        petal.angle += dt * (1 + std::abs(wind) / 30);
        const bool is_in_garden = petal.at.y <= GROUND_Y + 30 && petal.at.x >= -30 && petal.at.x <= 430;
        if (is_in_garden) continue;

        petal.at.y = visual_random_between(80, 300);
        if (wind < -5) petal.at.x = visual_random_between(380, 420);
        else if (wind > 5) petal.at.x = visual_random_between(-20, 20);
        else petal.at.x = visual_random_between(0, 400);
    }
}

void FlutterRun::send_sticker(Kind kind, Vec2 from) {
    const auto place = std::find(kinds.begin(), kinds.end(), kind);
    stickers.send(int(place - kinds.begin()), from);
}

// ---- the end ----

void FlutterRun::end_level() {
    if (phase == Phase::end) return;
    if (fip.leap) land();
    fip.stun_seconds_left = 0;
    fip.holding_finger.reset();
    early_tap_.reset();

    const auto is_bee = [](const Flyer& flyer) { return flyer.has_habit(stings); };
    const auto bee = std::find_if(flyers.begin(), flyers.end(), is_bee);
    has_spared_bees = bee != flyers.end() && bee_hits == 0;
    if (has_spared_bees) send_sticker(bee->kind, bee->at);
    finish({.won = stars() == 3, .stars = stars(), .biscuits = biscuits_earned()});

    fip.happy_seconds_left = 99;  // longer than the closing scene
    gather_flyers_around_fip();
}

// Makes all flyers except bees circle around the Fip. The first flyer that likes to sit on the Fip comes to its nose
// instead.
void FlutterRun::gather_flyers_around_fip() {
    for (Flyer& flyer : flyers) {
        flyer.perch.reset();
        if (flyer.has_habit(stings)) {
            flyer.state = Flyer::flies;
            choose_target(flyer);
        } else {
            flyer.state = Flyer::circles;
            flyer.flower = nullptr;
        }
    }
    const auto lands_on_fip = [](const Flyer& flyer) { return flyer.traits().lands_on_fip; };
    const auto guest = std::find_if(flyers.begin(), flyers.end(), lands_on_fip);
    if (guest == flyers.end()) return;
    guest->state = Flyer::comes;
    guest->perch = Perch::nose;
}

void FlutterRun::win_now() {
    if (phase == Phase::end) return;
    landings = std::max(landings, level.landings_for_star);
    while (score() < level.star_goals[2]) boops++;
    for (const Kind kind : kinds) {
        if (kind != Kind::bee) send_sticker(kind, fip.middle());  // end_level() decides about the bee's sticker
    }
    end_level();
}

void FlutterRun::fail_now() { end_level(); }

double FlutterRun::purr_volume() const {
    const bool is_held_and_calm = phase == Phase::play && fip.holding_finger && fip.calmness >= 1;
    const bool is_closing_scene = phase == Phase::end && !ending->quit;
    return is_held_and_calm || is_closing_scene ? 0.35 : 0;
}

double FlutterRun::time_scale() const {
    const bool is_slow = phase == Phase::play && fip.leap && fip.leap->is_near_top();
    return is_slow ? level.slow_motion : 1;
}

// ---- fingers ----

void FlutterRun::press(const StageTouch& touch) {
    effects.add_ripple(touch.at);
    if (!fip.can_leap()) {
        early_tap_ = {touch.at, t};
        return;
    }
    // A flyer in front of the Fip can be tapped, too.
    const auto is_meant = [&](const Flyer& flyer) {
        const bool is_ready = flyer.flies_or_rests() && flyer.startled_seconds_left <= 0 && flyer.until_boopable <= 0;
        return is_ready && distance(flyer.at, touch.at) < FLYER_TOUCH_RADIUS;
    };
    const bool is_on_flyer = std::any_of(flyers.begin(), flyers.end(), is_meant);
    const bool is_on_fip = distance(touch.at, fip.middle()) < FIP_TOUCH_RADIUS;
    if (is_on_flyer || !is_on_fip) {
        leap_to(touch.at);
    } else if (!fip.holding_finger) {
        fip.holding_finger = touch.finger;
        fip.held_t = 0;
    }
}

void FlutterRun::release(const StageTouch& touch, bool) {
    if (fip.holding_finger == touch.finger) release_fip();
}

// ---- the built-in player ----

// Holds the Fip still until enough flyers have landed on it for the third star. After that, boops flyers.
void FlutterRun::update_bot(double) {
    constexpr int FINGER = 9;
    const auto tap = [&](Vec2 at) {
        touch(TouchPhase::down, {FINGER, at});
        touch(TouchPhase::up, {FINGER, at});
    };
    if (phase == Phase::intro && intro_t > 1.2) return tap({200, 300});
    if (phase != Phase::play || !fip.can_leap()) return;

    if (landings < level.landings_for_star) {
        if (!fip.holding_finger) touch(TouchPhase::down, {FINGER, fip.middle()});
        return;
    }
    if (fip.holding_finger) touch(TouchPhase::up, {FINGER, fip.middle()});
    if (const Flyer* flyer = choose_flyer_for_bot()) tap(flyer->at);
}

// Returns the flyer that is easiest to boop, or null if there is none that is low enough and away from bees.
const Flyer* FlutterRun::choose_flyer_for_bot() const {
    const double highest_reachable_y = GROUND_Y - MAX_LEAP_HEIGHT - 22 * FIP_SCALE + 12;  // for a pounce
    const auto is_near_bee = [&](const Flyer& flyer) {
        const auto is_close_bee = [&](const Flyer& other) {
            return other.has_habit(stings) && distance(other.at, flyer.at) < 70;
        };
        return std::any_of(flyers.begin(), flyers.end(), is_close_bee);
    };
    const auto effort = [&](const Flyer& flyer) {
        return std::abs(flyer.at.x - fip.x) + 0.5 * std::abs(flyer.at.y - 500);
    };
    const Flyer* easiest = nullptr;
    for (const Flyer& flyer : flyers) {
        const bool is_possible = flyer.can_be_booped() && flyer.at.y >= highest_reachable_y && !is_near_bee(flyer);
        if (is_possible && (!easiest || effort(flyer) < effort(*easiest))) easiest = &flyer;
    }
    return easiest;
}

}  // namespace tuft::flutter
