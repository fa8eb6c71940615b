// How the Fip walks, crouches, leaps and lands.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

static constexpr double WALKING_SPEED = 210;         // in units a second
static constexpr double MIN_X = 14, MAX_X = 386;     // range of the Fip's feet
static constexpr double PLATFORM_OVERHANG = 4;       // how far beyond a platform's end the Fip can stand
static constexpr double ARRIVAL_DISTANCE = 6;        // the Fip stops walking at this distance from the finger
static constexpr double REST_SECONDS = 0.12;         // how long the finger must stay still before the Fip crouches
static constexpr double REST_REACH = 10;             // a finger that moves less than this counts as still
static constexpr double MAX_CROUCH_DISTANCE = 36;    // the Fip stops crouching if the finger is further away
static constexpr double WARNING_SECONDS = 0.8;       // how long the human looks suspicious before pulling the toy away
static constexpr double PAW_HEIGHT = 40;             // height of the leaping Fip's paws above its feet
static constexpr double MIN_LEAP_SECONDS = 0.22;     // a leap is planned to take at least this long to reach a feather
static constexpr double MAX_SIDEWAYS_SPEED = 230;    // in units a second, before the level's aim assist

static bool is_above_platform(const Platform& platform, double x) {
    return x >= platform.x1 - PLATFORM_OVERHANG && x <= platform.x2 + PLATFORM_OVERHANG;
}

// Returns whether there is floor or furniture right below the feet.
static bool has_support(Vec2 feet) {
    if (feet.y >= GROUND_Y) return true;
    for (const Platform& platform : PLATFORMS)
        if (std::abs(platform.y - feet.y) < 1 && is_above_platform(platform, feet.x)) return true;
    return false;
}

// Returns the y of the platform or floor on which the falling feet have landed since they were at `previous_y`, or
// nullopt if they are still in the air.
static std::optional<double> landing_y(double previous_y, Vec2 feet) {
    for (const Platform& platform : PLATFORMS) {
        const bool has_passed = previous_y <= platform.y && platform.y <= feet.y;
        if (has_passed && is_above_platform(platform, feet.x)) return platform.y;
    }
    if (feet.y >= GROUND_Y) return GROUND_Y;
    return std::nullopt;
}

void FeatherRun::move_fip(double dt) {
    fip.blink.step(dt, visual_random, 2, 4.5, 0.12);
    fip.squash -= fip.squash * (1 - deterministic::exp(-15 * dt));
    fip.turn.step(dt);
    fip.happy_seconds_left -= dt;
    fip.catch_help_seconds_left -= dt;
    if (lead.finger) lead.t += dt;
    if (fip.ride) return update_ride(dt);
    if (fip.carried) update_carrying(dt);

    if (fip.on_ground) {
        if (fip.is_crouching()) update_crouch(dt);
        if (!fip.is_crouching()) update_walk(dt);
        if (!has_support(fip.at)) {
            fip.on_ground = false;
            fip.velocity.y = 0;
            fip.crouch_t = -1;
        }
    }
    if (!fip.on_ground) update_flight(dt);
}

void FeatherRun::update_crouch(double dt) {
    if (!lead.finger || std::abs(lead.x - fip.at.x) > MAX_CROUCH_DISTANCE) {
        fip.crouch_t = -1;
        return;
    }
    fip.crouch_t += dt;
    const Feather* feather = nearest_feather();
    if (feather && std::abs(feather->at.x - fip.at.x) > 8) fip.turn.face(feather->at.x > fip.at.x ? 1 : -1);
    if (phase != Phase::play) return;

    const bool will_soon_pull_toy_away = fip.crouch_t > level.patience - WARNING_SECONDS;
    if (fip.crouch_t > level.patience) pull_toy_away();
    else if (will_soon_pull_toy_away && human.mood == Mood::play && !is_spring) human.set_mood(Mood::warn, 0.5);
}

void FeatherRun::update_walk(double dt) {
    const double way = lead.x - fip.at.x;
    const bool has_to_walk = phase == Phase::play && std::abs(way) > ARRIVAL_DISTANCE;
    if (!has_to_walk) return rest_or_crouch(dt);
    fip.turn.face(way > 0 ? 1 : -1);
    const double step = std::min(std::abs(way), WALKING_SPEED * dt);
    fip.at.x = std::clamp(fip.at.x + fip.turn.dir * step, MIN_X, MAX_X);
    fip.walk_phase += dt;
    fip.since_moved = 0;
}

// Updates a Fip that isn't walking. It begins to crouch once the finger has stayed still for long enough.
void FeatherRun::rest_or_crouch(double dt) {
    fip.since_moved += dt;
    const bool has_finger_moved = std::abs(lead.x - lead.rest_x) >= REST_REACH;
    if (!lead.finger || phase != Phase::play || fip.is_startled || has_finger_moved) {
        lead.rest_t = 0;
        lead.rest_x = lead.x;
        return;
    }
    lead.rest_t += dt;
    if (lead.rest_t <= REST_SECONDS) return;
    fip.crouch_t = 0;
    if (tutorial == Tutorial::hold) tutorial = Tutorial::lift;
}

// Moves the Fip through the air, in a leap or a fall.
void FeatherRun::update_flight(double dt) {
    const double previous_y = fip.at.y;
    const Vec2 previous_paws = fip.paws();
    fip.velocity.y += GRAVITY * dt;
    fip.at += fip.velocity * dt;
    if (fip.at.x < MIN_X || fip.at.x > MAX_X) {
        fip.at.x = std::clamp(fip.at.x, MIN_X, MAX_X);
        fip.velocity.x *= -0.3;
    }

    // The Fip only lands while it falls. On the way up, it passes through furniture.
    std::optional<double> ground;
    if (fip.velocity.y > 0) ground = landing_y(previous_y, fip.at);
    if (ground) fip.at.y = *ground;
    // Try to catch before landing, because a leap that lands without a catch may count as a miss.
    if (phase == Phase::play && !fip.carried) try_catch(previous_paws, fip.paws());
    if (ground && !fip.ride) land(*ground);
}

void FeatherRun::land(double y) {
    fip.at.y = y;
    fip.velocity = {};
    fip.on_ground = true;
    fip.squash = 0.35;
    emit_dust(fip.at, 7);
    play_sound("land");
    const bool has_caught_nothing = std::exchange(fip.is_leaping, false);
    const bool was_near_feather = fip.closest_distance < level.near_miss_distance;
    if (has_caught_nothing && phase == Phase::play && was_near_feather) count_near_miss();
}

void FeatherRun::count_near_miss() {
    misses++;
    effects.add_word(fip.at - Vec2{0, 70}, "~", "#B79BD0", true);
    play_sound("whiff");
}

// Starts a leap, more or less toward the nearest feather, as the level's aim assist allows. `power` is from 0 to 1.
void FeatherRun::leap(double power) {
    fip.velocity = {leap_speed_sideways(power), -leap_speed_up(power)};
    if (fip.velocity.x != 0) fip.turn.face(fip.velocity.x > 0 ? 1 : -1);
    fip.on_ground = false;
    fip.is_leaping = true;
    fip.closest_distance = 1e9;
    fip.crouch_t = -1;
    fip.squash = -0.3;
    play_sound("jump");
    emit_dust(fip.at, 6);
    if (tutorial != Tutorial::ride) tutorial = Tutorial::none;
}

// Chooses the speed so that the Fip reaches the feather's present x just when its paws reach the feather's height. If
// the leap is too low for that, the Fip reaches that x at the highest point of the leap. In levels with less aim
// assist, the speed is lower, and the Fip falls short of the feather.
double FeatherRun::leap_speed_sideways(double power) const {
    const Feather* feather = nearest_feather();
    if (!feather) return 0;
    const double speed_up = leap_speed_up(power);
    const double height = fip.at.y - PAW_HEIGHT - feather->at.y;  // the feather's height above the paws
    const double squared_speed_there = speed_up * speed_up - 2 * GRAVITY * height;
    const bool reaches_height = squared_speed_there > 0;
    const double speed_there = reaches_height ? std::sqrt(squared_speed_there) : 0;
    const double seconds = (speed_up - speed_there) / GRAVITY;
    const double speed = (feather->at.x - fip.at.x) / std::max(MIN_LEAP_SECONDS, seconds);
    return std::clamp(speed, -MAX_SIDEWAYS_SPEED, MAX_SIDEWAYS_SPEED) * level.aim_assist;
}

}  // namespace tuft::devuvar_adevad
