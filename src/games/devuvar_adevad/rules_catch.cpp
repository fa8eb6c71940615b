// How the Fip catches feathers, rides on their strings and carries them, and what the bell does.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft::devuvar_adevad {

static constexpr Colour BISCUITS_COLOUR = "#C98A4E";
// The most biscuits that a level pays for catches and rides, so that random tapping doesn't earn more than good play.
static constexpr int BISCUIT_CAP = 60;
static constexpr double SLOW_FEATHER_SPEED = 140;  // a feather slower than this earns an extra biscuit
static constexpr double RIDE_SWING_ANGLE = 0.85;   // how far the string swings out during a ride, in radians
static constexpr double FULL_RIDE_ANGLE = 0.35;    // a full ride swings further than this to both sides, in radians
static constexpr double CARRY_SECONDS = 0.5;       // how long the Fip carries a feather on the ground

// Beyond this angle, in radians, the weight of the riding Fip pulls the string down.
static constexpr double WEIGHT_ANGLE = 1;
static constexpr double WEIGHT = 12;  // angular acceleration for each radian beyond WEIGHT_ANGLE, in radians a second²

// Returns the distance between two points, with the same result on all devices.
static double exact_distance(Vec2 a, Vec2 b) { return deterministic::hypot(a.x - b.x, a.y - b.y); }

// Returns the distance from a point to the line segment between `from` and `to`.
static double distance_to_segment(Vec2 from, Vec2 to, Vec2 point) {
    const Vec2 way = to - from;
    const double squared_length = dot(way, way);
    const double share = squared_length > 0 ? std::clamp(dot(point - from, way) / squared_length, 0.0, 1.0) : 0;
    return exact_distance(from + way * share, point);
}

bool FeatherRun::can_be_caught(const Feather& feather) const {
    return phase == Phase::play && !feather.is_in_mouth && wand.aim.can_catch();
}

const Feather* FeatherRun::nearest_feather() const {
    const Feather* nearest = nullptr;
    for (const Feather& feather : feathers) {
        if (!can_be_caught(feather)) continue;
        if (!nearest || exact_distance(feather.at, fip.at) < exact_distance(nearest->at, fip.at)) nearest = &feather;
    }
    return nearest;
}

// ---- catching ----

// Catches a feather if the paws came near enough to it since the last frame, and rings the bell if the Fip touches it.
// Checks the whole path of the paws, so that a fast Fip can't pass through a feather. The Fip reaches further if a
// finger is down, or was pressed a moment ago.
void FeatherRun::try_catch(Vec2 previous_paws, Vec2 paws) {
    constexpr double EXTRA_REACH = 6;
    constexpr double BELL_TO_BODY = 22, BELL_TO_PAWS = 16;  // at smaller distances, the Fip touches the bell
    const bool reaches_further = fip.catch_help_seconds_left > 0 || lead.finger;
    const double radius = level.catch_radius + (reaches_further ? EXTRA_REACH : 0);
    for (size_t i = 0; i < feathers.size(); i++) {
        if (!can_be_caught(feathers[i])) continue;
        const double distance = distance_to_segment(previous_paws, paws, feathers[i].at);
        fip.closest_distance = std::min(fip.closest_distance, distance);
        if (distance >= radius) continue;
        catch_feather(i);
        break;
    }
    if (!bell || fip.ride) return;
    const bool touches_bell =
        exact_distance(bell->at, fip.body()) < BELL_TO_BODY || exact_distance(bell->at, paws) < BELL_TO_PAWS;
    if (touches_bell) ring_bell();
}

// Counts and rewards the catch. The Fip then hangs on to the feather if a finger is down, or was pressed a moment ago.
// Otherwise, it takes the feather into its mouth.
void FeatherRun::catch_feather(size_t i) {
    Feather& feather = feathers[i];
    caught++;
    fip.is_leaping = false;
    fip.squash = -0.35;
    feather.glow = 1;

    const bool is_slow = exact_distance(feather.velocity, {}) < SLOW_FEATHER_SPEED;
    earn_biscuits(is_slow ? 5 : 4, feather.at - Vec2{0, 24});
    if (is_slow) emit_stars(feather.at, 8);
    celebrate_catch(feather);
    const bool needs_ride_hint = options.level_index == 0 && !is_spring && !has_full_ride;
    tutorial = needs_ride_hint ? Tutorial::ride : Tutorial::none;

    if (lead.finger || fip.catch_help_seconds_left > 0) hang_on(i);
    else take_into_mouth(i);

    if (caught < level.goal || since_goal) return;
    since_goal = 0;
    play_sound("win");
    emit_stars({200, 90}, 16);
}

void FeatherRun::celebrate_catch(const Feather& feather) {
    scatter_scraps(feather);
    play_sound("grab");
    human.set_mood(Mood::bliss, 1.4);
    shake = 3;
}

// Throws small scraps in the feather's colours into the air.
void FeatherRun::scatter_scraps(const Feather& feather) {
    for (size_t i = 0; i < 14; i++) {
        const Vec2 velocity = {random_between(-160, 160), random_between(-220, 60)};
        const double angle = random_between(0, 6);
        const double spin = random_between(-6, 6);
        effects.add({.kind = ParticleKind::scrap,
                     .at = feather.at,
                     .velocity = velocity,
                     .size = random_between(4, 8),
                     .colour = feather.colours()[i % 3],
                     .life = random_between(0.7, 1.3),
                     .fade_seconds = 0.5,
                     .gravity = 260,
                     .drag = 1.8,
                     .max_fall_speed = 70,
                     .angle = angle,
                     .spin = spin});
    }
}

// ---- riding ----

// Begins a ride on the string of feather `i`.
void FeatherRun::hang_on(size_t i) {
    // Speeds at which the swing begins, in radians a second. A swing that would begin more slowly than SLOW_START
    // begins with PUSHED_START instead.
    constexpr double MAX_START_SPEED = 1.5, SLOW_START = 0.9, PUSHED_START = 1.1;
    Feather& feather = feathers[i];
    feather.is_in_mouth = false;
    fip.carried.reset();
    fip.ride = Ride{.feather = i, .side = feather.angle < 0 ? -1 : 1};
    fit_string(feather, 40);

    // The swing begins with the leap's sideways speed. If that is slow, the Fip gets a push, so that the ride doesn't
    // begin at a standstill.
    feather.angular_speed =
        std::clamp(fip.velocity.x / feather.current_length, -MAX_START_SPEED, MAX_START_SPEED);
    const bool moves_left = feather.angular_speed < 0 || (feather.angular_speed == 0 && fip.turn.dir < 0);
    if (std::abs(feather.angular_speed) < SLOW_START) feather.angular_speed = moves_left ? -PUSHED_START : PUSHED_START;
    feather.swing_angle = RIDE_SWING_ANGLE;

    start_move(Move::ride, level.ride_seconds + 0.5);
    fip.velocity = {};
    fip.on_ground = false;
    fip.crouch_t = -1;
    rides++;
    play_sound("purr");
}

void FeatherRun::update_ride(double dt) {
    Ride& ride = *fip.ride;
    Feather& feather = feathers[ride.feather];
    ride.t += dt;
    // A Fip that catches the feather high in the air may be above the wand's tip. Its weight pulls it down from there.
    // Otherwise, it would float down as slowly as a feather.
    const double excess_angle = std::abs(feather.angle) - WEIGHT_ANGLE;
    if (excess_angle > 0) feather.angular_speed -= (feather.angle < 0 ? -WEIGHT : WEIGHT) * excess_angle * dt;

    ride.leftmost_angle = std::min(ride.leftmost_angle, feather.angle);
    ride.rightmost_angle = std::max(ride.rightmost_angle, feather.angle);
    const bool has_changed_sides = feather.angle * ride.side < 0;
    if (has_changed_sides) {
        ride.side = -ride.side;
        earn_biscuits(1, feather.at - Vec2{0, 20});
    }
    const bool is_wide = ride.leftmost_angle < -FULL_RIDE_ANGLE && ride.rightmost_angle > FULL_RIDE_ANGLE;
    if (!ride.is_full && is_wide) count_full_ride(ride, feather.at);
    fip.at = feather.at + Vec2{0, 50};
    fip.turn.face(feather.velocity.x >= 0 ? 1 : -1);

    if (bell && exact_distance(bell->at, fip.body()) < 24) ring_bell();  // ring_bell() may end the ride
    if (fip.ride && ride.t > level.ride_seconds) let_go_of_string();
}

// Rewards a ride that has swung far out to both sides. `at` is the feather's position.
void FeatherRun::count_full_ride(Ride& ride, Vec2 at) {
    ride.is_full = true;
    has_full_ride = true;
    tutorial = Tutorial::none;
    add_biscuits(5);
    emit_stars(at + Vec2{0, 30}, 12);
    play_sound("win");
}

// Ends the ride, if there is one. The Fip flies up, and on in the direction of the swing.
void FeatherRun::let_go_of_string() {
    constexpr double MAX_SIDEWAYS_SPEED = 260, MIN_UPWARD_SPEED = 260;
    if (!fip.ride) return;
    const Ride ride = *fip.ride;
    Feather& feather = feathers[ride.feather];
    fip.ride.reset();
    fip.velocity = {std::clamp(0.6 * feather.velocity.x, -MAX_SIDEWAYS_SPEED, MAX_SIDEWAYS_SPEED),
                    std::min(-MIN_UPWARD_SPEED, 0.5 * feather.velocity.y)};
    fip.on_ground = false;
    fip.is_leaping = false;
    fip.happy_seconds_left = 1.2;
    feather.swing_angle = level.feathers[ride.feather].swing_angle;
    start_move(Move::reel_in, 1.1);
    if (ride.is_full) effects.add_word(fip.at - Vec2{0, 80}, "★", "#F2B544", true);
}

// ---- carrying ----

void FeatherRun::take_into_mouth(size_t i) {
    fip.carried = i;
    fip.since_catch = 0;
    fip.carried_on_ground_t = 0;
    feathers[i].is_in_mouth = true;
}

void FeatherRun::update_carrying(double dt) {
    Feather& feather = feathers[*fip.carried];
    fip.since_catch += dt;
    feather.at = fip.at + Vec2{fip.turn.dir * 18.0, -26};
    feather.velocity = fip.velocity;
    if (!fip.on_ground) return;
    fip.carried_on_ground_t += dt;
    if (fip.carried_on_ground_t > CARRY_SECONDS) drop_feather();
}

void FeatherRun::drop_feather() {
    Feather& feather = feathers[*fip.carried];
    feather.is_in_mouth = false;
    feather.angular_speed = 0;
    fit_string(feather, 30);
    fip.carried.reset();
    fip.happy_seconds_left = 1;
    start_move(Move::reel_in, 1.1);
}

// ---- the bell ----

// Rings the bell, unless it has just rung. This counts as a miss, and a riding Fip lets go of its string.
void FeatherRun::ring_bell() {
    if (bell->until_ring > 0) return;
    bell->until_ring = 2;
    bell->ring_glow = 1;
    bell->angular_speed += fip.at.x < bell->at.x ? 2.5 : -2.5;
    misses++;
    shake = 4;
    play_sound("bell");
    human.set_mood(Mood::watch, 0.9);
    if (!is_spring) start_move(Move::pull_away, 1.8);
    effects.add_word(bell->at - Vec2{0, 30}, "♪", "#E58A8C", true);
    let_go_of_string();
}

// ---- biscuits ----

// Adds biscuits up to the level's cap. Returns how many were added.
int FeatherRun::add_biscuits(int count) {
    const int previous = biscuits_earned;
    biscuits_earned = std::min(BISCUIT_CAP, previous + count);
    return biscuits_earned - previous;
}

// Adds biscuits up to the level's cap, and shows at this point how many were added.
void FeatherRun::earn_biscuits(int count, Vec2 at) {
    const int added = add_biscuits(count);
    if (added != 0) effects.add_word(at, "+" + std::to_string(added), BISCUITS_COLOUR);
}

}  // namespace tuft::devuvar_adevad
