// How the human moves the wand, and how the feathers and the bell swing from it.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

static constexpr double DIP_SECONDS = 1.9, FAKE_SECONDS = 1.2, HIDE_SECONDS = 2.8;
static constexpr double MAX_ANGLE = 2.3;          // largest angle of a string, in radians from straight down
static constexpr double MAX_ACCELERATION = 2500;  // limit for the wand's tip in x and in y, in units a second²

void FeatherRun::update_wind(double dt) {
    wind_t_ += dt;
    const double slow = 0.7 * deterministic::sin(0.8 * wind_t_);
    const double gusts = 0.3 * deterministic::sin(2.1 * wind_t_ + 1);
    const double flutter = 0.15 * deterministic::sin(6 * wind_t_);
    wind = level.draught * (slow + gusts + flutter);
}

// Moves the wand or the spring, and everything that hangs from it.
void FeatherRun::update_toy(double dt) {
    Move& move = wand.move;
    move.t += dt;
    const bool waits_for_rider = move.kind == Move::ride && fip.ride;
    if (move.t >= move.seconds && !waits_for_rider) next_move();
    wand.aim = next_aim();
    move_tip(dt);
    // If the position isn't a valid number any more, reset the toy, so that the game can go on.
    if (!std::isfinite(wand.tip.x + wand.tip.y)) {
        wand.tip = level.tip;
        wand.velocity = wand.acceleration = {};
        for (Feather& feather : feathers) feather.angle = feather.angular_speed = 0;
        if (bell) bell->angle = bell->angular_speed = 0;
    }
    for (Feather& feather : feathers) {
        feather.glow = std::max(0.0, feather.glow - 2 * dt);
        if (feather.is_in_mouth) continue;
        update_swing(feather, dt, 1);
        place_on_string(feather, dt, 2.5 + 0.01 * std::abs(wind));
    }
    if (!bell) return;
    update_swing(*bell, dt, 0.3);
    place_on_string(*bell, dt, 0);
    bell->until_ring -= dt;
    bell->ring_glow = std::max(0.0, bell->ring_glow - 1.2 * dt);
}

// ---- the human's moves ----

void FeatherRun::start_move(Move::Kind kind, double seconds) {
    wand.move = {.kind = kind, .seconds = seconds, .centre_x = wand.move.centre_x};
}

void FeatherRun::hold_still() { wand.move = {.seconds = 1e9, .centre_x = level.tip.x}; }

// Starts the next move: one of the level's tricks by chance, or else a sway. No trick is used twice in a row.
void FeatherRun::next_move() {
    Move::Kind next = Move::sway;
    if (random() < level.hide_chance && !is_spring) next = Move::hide;
    else if (random() < level.fake_chance) next = Move::fake;
    else if (random() < level.dip_chance) next = Move::dip;
    if (next == wand.move.kind) next = Move::sway;

    switch (next) {
        case Move::hide: return start_move(next, HIDE_SECONDS);
        case Move::fake: return start_move(next, FAKE_SECONDS);
        case Move::dip: return start_move(next, DIP_SECONDS);
        default:
            start_move(Move::sway, random_between(3, 5));
            wand.move.centre_x = level.tip.x + random_between(-level.spread, level.spread);
    }
}

// Returns the position and string length that the current move wants for the wand at this moment.
WandAim FeatherRun::next_aim() {
    const Move& move = wand.move;
    const double t = move.t;
    const double y = level.tip.y;
    // The hand moves a little against the swing of the first feather.
    const double x = move.centre_x - 6 * std::clamp(feathers[0].angular_speed, -2.0, 2.0);
    switch (move.kind) {
        case Move::sway: return {.at = {x, y}};
        case Move::dip: {
            const double progress = smoothstep(t / 0.35) - smoothstep((t - 1.3) / 0.5);  // 1 at the lowest point
            // Lower the wand so far that a feather on a string of `pendulum_length` hangs just above the floor.
            constexpr double LOWEST_FEATHER_Y = 545, MIN_DEPTH = 30;
            const double depth = std::max(MIN_DEPTH, LOWEST_FEATHER_Y - y - level.pendulum_length);
            return {.at = {x, y + progress * depth}, .follow_rate = 9};
        }
        case Move::fake:
            if (t < 0.22) return {.at = {x, y + 45 * smoothstep(t / 0.22)}, .follow_rate = 14};
            if (t < 0.8) return {.at = {x, y - 80}, .string_share = 0.55, .follow_rate = 14, .out_of_reach = true};
            return {.at = {x, y}, .follow_rate = 6};
        case Move::hide: return aim_while_hiding();
        case Move::pull_away: return {.at = {300, 300}, .string_share = 0.35, .follow_rate = 10, .out_of_reach = true};
        case Move::reel_in: {
            const Vec2 at = {std::min(move.centre_x + 40, 280.0), y - 40};
            return {.at = at, .string_share = 0.55, .follow_rate = 6, .out_of_reach = t < 0.6};
        }
        case Move::ride: return {.at = {move.centre_x, y - 30}, .string_share = 0.9, .follow_rate = 4};
    }
    return {.at = {x, y}};
}

// Returns the wand's aim for the move `hide`. The toy moves behind the human, peeks out once above the human, and
// reappears at a random place.
WandAim FeatherRun::aim_while_hiding() {
    Move& move = wand.move;
    const double t = move.t;
    if (t < 0.7) return {.at = {362, 500}, .string_share = 0.3, .follow_rate = 6, .hidden = true, .out_of_reach = true};
    if (t < 2) {
        const bool peeks = t > 0.8 && t < 1.6;
        const double height = peeks ? 80 * deterministic::sin(PI * (t - 0.8) / 0.8) : 0;
        return {.at = {380, 505 - height}, .string_share = 0.3, .follow_rate = 8, .hidden = true, .out_of_reach = true};
    }
    if (!move.has_come_out) {
        move.has_come_out = true;
        move.centre_x = random_between(120, 230);
    }
    return {.at = {move.centre_x, level.tip.y}, .follow_rate = 11, .hidden = t < 2.15, .out_of_reach = t < 2.3};
}

// Pulls the toy away from a Fip that has crouched for too long.
void FeatherRun::pull_toy_away() {
    fip.crouch_t = -1;
    fip.is_startled = true;
    human.set_mood(Mood::warn, 1.4);
    if (is_spring) {
        wand.velocity += Vec2{random_between(-200, 200), -520};
        play_sound("boing_big");
    } else {
        start_move(Move::pull_away, 1.8);
    }
    play_sound("swat");
}

// ---- motion ----

// Moves the tip toward the wand's aim, and measures its velocity and acceleration.
void FeatherRun::move_tip(double dt) {
    const Vec2 previous_velocity = wand.velocity;
    if (is_spring) {
        bounce_spring(dt);
    } else {
        const Vec2 way = (wand.aim.at - wand.tip) * (1 - deterministic::exp(-wand.aim.follow_rate * dt));
        wand.tip += way;
        wand.velocity = {way.x / dt, way.y / dt};
    }
    const auto acceleration = [dt](double from, double to) {
        return std::clamp((to - from) / dt, -MAX_ACCELERATION, MAX_ACCELERATION);
    };
    wand.acceleration = {acceleration(previous_velocity.x, wand.velocity.x),
                         acceleration(previous_velocity.y, wand.velocity.y)};
}

// Moves the tip of the springy wire as a damped spring, which gets a random push every few seconds.
void FeatherRun::bounce_spring(double dt) {
    until_push_ -= dt;
    if (until_push_ <= 0) {
        until_push_ = random_between(2.2, 4);
        wand.velocity += Vec2{random_between(-260, 260), random_between(-320, -120)};
        play_sound("boing");
    }
    const Vec2 way = wand.aim.at - wand.tip;
    wand.velocity += Vec2{60 * way.x - 3.2 * wand.velocity.x, 70 * way.y - 3.2 * wand.velocity.y} * dt;
    wand.tip += wand.velocity * dt;
}

// Swings a feather or bell as a pendulum below the moving tip. When the hand or the wind has disturbed the swing, it
// gradually returns to `swing_angle`. `wind_share` is how strongly the wind moves the thing, 0 to 1.
void FeatherRun::update_swing(Hanging& thing, double dt, double wind_share) {
    const double wanted_length = thing.string_length * wand.aim.string_share;
    thing.current_length += (wanted_length - thing.current_length) * (1 - deterministic::exp(-5 * dt));
    const double length = thing.current_length;
    const double sin = deterministic::sin(thing.angle);
    const double cos = deterministic::cos(thing.angle);

    // The angle at which the pendulum would turn back follows from its energy.
    const double energy = 0.5 * thing.angular_speed * thing.angular_speed + pendulum_gravity_ / length * (1 - cos);
    const double turning_angle = deterministic::acos(std::clamp(1 - energy * length / pendulum_gravity_, -1.0, 1.0));

    // A positive `drive` speeds the swing up, and a negative one slows it down. On the way down, it cancels at most
    // half of gravity, so that the thing doesn't hang in the air.
    double drive = 3 * (thing.swing_angle - turning_angle);
    const bool is_falling = thing.angle * thing.angular_speed <= 0;
    if (is_falling) drive = std::max(drive, -0.5 * pendulum_gravity_ / length * std::abs(sin));

    const double force =
        -pendulum_gravity_ * sin - wand.acceleration.x * cos + wand.acceleration.y * sin + wind_share * wind * cos;
    const double signed_drive = thing.angular_speed < 0 ? -drive : drive;
    thing.angular_speed += (force / length + signed_drive - 0.35 * thing.angular_speed) * dt;
    thing.angle = std::clamp(thing.angle + thing.angular_speed * dt, -MAX_ANGLE, MAX_ANGLE);
    if (!std::isfinite(thing.angle + thing.angular_speed)) thing.angle = thing.angular_speed = 0;
}

// Updates the position and velocity of a feather or bell from its string. `flutter` is how far it trembles, in units.
void FeatherRun::place_on_string(Hanging& thing, double dt, double flutter) {
    const Vec2 previous = thing.at;
    const Vec2 trembling = {flutter * deterministic::sin(11 * t + thing.seed),
                            0.6 * flutter * deterministic::sin(8.3 * t + 2 * thing.seed)};
    const Vec2 from_tip = {thing.current_length * deterministic::sin(thing.angle) + trembling.x,
                           thing.current_length * deterministic::cos(thing.angle) + trembling.y};
    thing.at = wand.tip + from_tip;
    if (dt > 0) thing.velocity = {(thing.at.x - previous.x) / dt, (thing.at.y - previous.y) / dt};
}

// Sets the length and angle of the string from the thing's position, after the Fip has moved it.
void FeatherRun::fit_string(Hanging& thing, double min_length) {
    const Vec2 from_tip = thing.at - wand.tip;
    thing.current_length = std::max(min_length, deterministic::hypot(from_tip.x, from_tip.y));
    thing.angle = deterministic::atan2(from_tip.x, from_tip.y);
}

}  // namespace tuft::devuvar_adevad
