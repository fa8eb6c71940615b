#include "games/hoover/ride/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"
#include "base/palette.h"

namespace tuft::hoover {

static constexpr double TAP_SECONDS = 0.25;  // a shorter press is a tap
// When the finger lifts, the robot follows the last steering for a moment longer. After a tap, this time is longer,
// because a tap would hardly have an effect otherwise.
static constexpr double TAP_EFFECT_SECONDS = 0.6, RELEASE_EFFECT_SECONDS = 0.25;
static constexpr const char* CAUGHT_WORD = "+1";

RideRun::RideRun(const GameOptions& given) : HooverRun(given), ride(RIDE_LEVELS[options.level_index]) {
    begin_intro(int(ride.level.lessons.size()));
}

// ---- steering ----

void RideRun::steer_to_stage_point(Vec2 at) {
    const double y = std::max(at.y, WALL_FOOT_Y + 4);  // a touch on the wall means the floor below
    ride.steer({at.x, stage_to_floor_y(y)});
}

void RideRun::press(const StageTouch& touch) {
    has_finger_ = true;
    pressed_at_ = t;
    has_steered = true;
    effects.add_ripple(touch.at);
    steer_to_stage_point(touch.at);
}

void RideRun::drag(const StageTouch& touch) {
    if (phase == Phase::play) steer_to_stage_point(touch.at);
}

void RideRun::release(const StageTouch&, bool cancelled) {
    has_finger_ = false;
    const bool is_tap = !cancelled && t - pressed_at_ < TAP_SECONDS;
    ride.stop_steering(is_tap ? TAP_EFFECT_SECONDS : RELEASE_EFFECT_SECONDS);
}

// Returns the direction of the arrow keys that are down, or {0, 0} if there are none. Opposite arrows cancel each other
// out.
Vec2 RideRun::held_arrows() const {
    const auto held = [this](std::string_view key) { return is_key_down(key) ? 1.0 : 0.0; };
    return {held("ArrowRight") - held("ArrowLeft"), held("ArrowDown") - held("ArrowUp")};
}

void RideRun::steer_by_arrows() {
    constexpr double AHEAD = 120;  // distance from the robot to the point to which it steers
    const Vec2 direction = held_arrows();
    if (has_finger_ || direction == Vec2()) return;
    has_steered = true;
    ride.steer(ride.robot.at + direction * AHEAD);
}

bool RideRun::press_key(std::string_view name, bool) {
    return name == "ArrowLeft" || name == "ArrowRight" || name == "ArrowUp" || name == "ArrowDown";
}

void RideRun::release_key(std::string_view, bool) {
    if (!has_finger_ && held_arrows() == Vec2()) ride.stop_steering();
}

// ---- the built-in player ----

std::optional<Vec2> RideRun::best_finger_place() const {
    if (!is_undecided()) return {};
    const auto to = best_steering(ride);
    if (!to) return {};
    return floor_to_stage({to->x, std::clamp(to->y, 0.0, 600.0)});
}

void RideRun::play_as_bot() {
    if (const auto at = best_finger_place()) touch(has_finger_ ? TouchPhase::move : TouchPhase::down, {1, *at});
}

// ---- a step ----

void RideRun::update_play(double) {
    steer_by_arrows();
    const Vec2 before = floor_to_stage(ride.robot.at);
    ride.step();
    move_words(floor_to_stage(ride.robot.at) - before);
    for (const Ride::Event& event : ride.events) show_event(event);
    update_posture();
    face_steering();
    warn_of_low_battery();
    if (ride.is_finished()) finish_with_score();
}

// Moves the words for caught toys along with the robot, so that they stay above the Fip.
void RideRun::move_words(Vec2 offset) {
    for (FloatingWord& word : effects.words)
        if (word.text == CAUGHT_WORD) word.at += offset;
}

void RideRun::warn_of_low_battery() {
    if (has_warned_of_battery_ || ride.is_over || !ride.is_battery_low()) return;
    has_warned_of_battery_ = true;
    play_sound("lowbat");
}

// Makes the Fip sit up when it leans far, and lie down when it is upright again.
void RideRun::update_posture() {
    const double lean = std::abs(ride.fip.lean);
    const bool should_change = sits_up ? lean < 0.08 : lean > 0.3;
    if (!should_change || t - posture_changed_at_ <= 0.4) return;
    sits_up = !sits_up;
    posture_changed_at_ = t;
    squash = std::max(squash, 0.2);
}

// Turns the Fip to a toy that it is catching, else to where the player steers, else to where the robot drives.
void RideRun::face_steering() {
    const bool is_turning = turn.progress < 1;
    if (is_turning) return;
    if (ride.fip.since_catch < 0.4) return turn.face(ride.fip.catch_side);
    double side = deterministic::cos(ride.robot.heading);
    if (ride.steering && ride.steering->is_held) {
        const double way_x = ride.steering->to.x - ride.robot.at.x;
        if (std::abs(way_x) > 25) side = way_x;
    }
    if (std::abs(side) > 0.25) turn.face(side < 0 ? -1 : 1);
}

// ---- sounds and effects ----

void RideRun::show_event(const Ride::Event& event) {
    const Vec2 at = floor_to_stage(event.at);
    switch (event.what) {
        case Ride::Event::started: return play_sound("go");
        case Ride::Event::spun: return play_sound("spin");
        case Ride::Event::jammed: return play_sound("jam");
        case Ride::Event::freed: return play_sound("spit");
        case Ride::Event::docked: return play_sound("dock");
        case Ride::Event::reached_stairs: shake = std::max(shake, 0.8); return play_sound("cliff");
        case Ride::Event::got_stuck: shake = std::max(shake, 0.6); return play_sound("bump");
        case Ride::Event::collided: return show_collision(at);
        case Ride::Event::fell_off: return show_fall(at);
        case Ride::Event::got_on:
            duck_hum();
            squash = 0.35;
            return play_sound("hopon");
        case Ride::Event::caught_toy: return show_caught_toy(at);
        case Ride::Event::lost_toy:
            play_sound("suck");
            return effects.add_word(at - Vec2{0, 14}, "fwoop!", PALETTE.plum);
        case Ride::Event::swept_dust:
            emit_soft_dust(at, 3);
            return play_sound("dust");
        case Ride::Event::ended:
            happy_seconds_left = 2.5;
            return play_sound(ride.is_floor_clear() ? "happy" : "dead");
    }
}

void RideRun::show_collision(Vec2 at) {
    play_sound("bump");
    shake = std::max(shake, 0.4);
    for (int i = 0; i < 3; i++) {
        const Vec2 velocity = {visual_random_between(-80, 80), visual_random_between(-80, 80)};
        const double size = visual_random_between(1.6, 2.8);
        effects.add({.at = at, .velocity = velocity, .size = size, .colour = "#FFFFFF", .life = 0.6});
    }
}

void RideRun::show_fall(Vec2 at) {
    play_sound("fall");
    duck_hum();
    emit_soft_dust(at, 6);
    effects.add_word(at - Vec2{0, 46}, "eek!", PALETTE.rose_deep);
}

void RideRun::show_caught_toy(Vec2 at) {
    play_sound("grab");
    play_sound("stash");
    duck_hum();
    emit_sparks(at, 8);
    happy_seconds_left = 0.8;
    effects.add_word(floor_to_stage(ride.robot.at) - Vec2{0, 72}, CAUGHT_WORD, "#C98A1A");
}

Hum RideRun::machine_hum() const {
    const Robot::State state = ride.robot.state;
    if (ride.is_over || state == Robot::starting) return {};
    if (state == Robot::jammed) return {0.06, 0.7 + 0.1 * deterministic::sin(30 * t)};
    const bool stands_still =
        state == Robot::docked || state == Robot::stuck || state == Robot::at_stairs || state == Robot::waiting;
    return {stands_still ? 0.02 : 0.04, state == Robot::spinning ? 1.35 : 1};
}

// ---- for a program that drives the game ----

// Gives all toys to the Fip, or takes them all away. The next step ends the ride.
void RideRun::end_ride(bool is_won) {
    if (!is_undecided()) return;
    const int count = int(ride.toys.size());
    for (Ride::Toy& toy : ride.toys) toy.state = is_won ? Ride::Toy::caught : Ride::Toy::lost;
    ride.caught = is_won ? count : 0;
    ride.lost = is_won ? 0 : count;
}

}  // namespace tuft::hoover
