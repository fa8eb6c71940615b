// The rules for the Fip: running, lapping, being stunned, and how the player steers it.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/drip/rules.h"

namespace tuft::drip {

// ---- running ----
static constexpr double MIN_TARGET_X = 82, MAX_TARGET_X = 318;
static constexpr double MAX_OVERSHOOT = 6;     // units by which the Fip can slide beyond the outermost targets
static constexpr double PULL_STIFFNESS = 170;  // stiffness of the spring that pulls the Fip to its target
// A Fip that has run faster than FAST_SPEED skids when it gets slower than STOPPING_SPEED.
static constexpr double FAST_SPEED = 220, STOPPING_SPEED = 40;

// ---- steering ----
static constexpr double KEY_SPEED = 260;     // speed of the target while an arrow key is down, in units a second
static constexpr double FINGER_GAIN = 1.15;  // units by which the target moves for each unit of the finger
static constexpr double MAX_TAP_MOVE = 10;   // a finger that moves farther than this drags the Fip

// ---- lapping ----
static constexpr double LAP_SECONDS = 0.45;  // time for which the tongue is out after a tap
static constexpr double LAP_INTERVAL = 0.65;  // shortest time from one lap to the next
// Largest sideways distances of a drop from the tongue and the nose at which the Fip puts its tongue out by itself.
// These distances are 8 units larger than those at which the Fip catches a drop, because it leans back to drink.
static constexpr double AUTO_LAP_FROM_TONGUE = 34, AUTO_LAP_FROM_NOSE = 29;

Vec2 Fip::to_stage(Vec2 in_fip) const {
    const double sin = deterministic::sin(lean.value), cos = deterministic::cos(lean.value);
    return {body_x() + in_fip.x * cos - in_fip.y * sin, RIM_Y + bob_y + in_fip.x * sin + in_fip.y * cos};
}

// ---- running ----

void DripRun::update_fip(double dt) {
    fip.blink.step(dt, visual_random);
    if (!fip.is_stunned() || fip.last_stun == Stun::sneeze) steer_by_keys(dt);
    run_to_target(dt);
    turn_towards_movement(dt);

    const double speed = std::abs(fip.velocity);
    if (speed > FAST_SPEED) fip.will_skid = true;
    if (fip.will_skid && speed < STOPPING_SPEED) skid();

    update_posture(dt);
    fip.happy_seconds_left -= dt;
    fip.until_can_lap -= dt;
    fip.lap_seconds_left -= dt;
    if (fip.is_stunned()) recover(dt);
}

void DripRun::steer_by_keys(double dt) {
    const int direction = is_key_down("ArrowRight") - is_key_down("ArrowLeft");
    fip.target_x = std::clamp(fip.target_x + direction * KEY_SPEED * dt, MIN_TARGET_X, MAX_TARGET_X);
}

// Pulls the Fip to its target by a spring. On a slippery rim, the spring is damped less, so the Fip overshoots. A
// soaked Fip ignores its target and slides to a halt.
void DripRun::run_to_target(double dt) {
    const double damping = 2 * std::sqrt(PULL_STIFFNESS) * (1 - 0.6 * level.slipperiness);
    const double spring_pull = (fip.target_x - fip.x) * PULL_STIFFNESS - fip.velocity * damping;
    const double acceleration = fip.is_soaked() ? -8 * fip.velocity : spring_pull;
    fip.velocity = std::clamp(fip.velocity + acceleration * dt, -900.0, 900.0);
    fip.x += fip.velocity * dt;

    // Bounce back from the ends of the rim.
    const double left_end = MIN_TARGET_X - MAX_OVERSHOOT, right_end = MAX_TARGET_X + MAX_OVERSHOOT;
    if (fip.x < left_end) {
        fip.x = left_end;
        fip.velocity = 0.3 * std::abs(fip.velocity);
    }
    if (fip.x > right_end) {
        fip.x = right_end;
        fip.velocity = -0.3 * std::abs(fip.velocity);
    }
}

// Turns the Fip round when it runs backward, unless it moves slowly or has only a short way to go.
void DripRun::turn_towards_movement(double dt) {
    const int direction = fip.velocity > 0 ? 1 : -1;
    const bool is_fast = std::abs(fip.velocity) > 140, is_far = std::abs(fip.target_x - fip.x) > 24;
    if (is_fast && is_far && direction != fip.turn.dir) fip.turn.face(direction);
    fip.turn.step(dt);
}

void DripRun::update_posture(double dt) {
    double lean = std::clamp(0.00042 * fip.velocity, -0.24, 0.24);
    if (fip.is_lapping()) lean -= 0.1 * fip.turn.dir;
    const bool trembles = fip.is_stunned() && !fip.is_soaked();
    if (trembles) lean += 0.14 * deterministic::sin(55 * t) * fip.stun_seconds_left / fip.stun_seconds;

    // On a slippery rim, the Fip sways longer.
    const bool is_slippery = level.slipperiness > 0;
    const double stiffness = is_slippery ? 90 : 160;
    const double damping = (is_slippery ? 0.7 : 2) * std::sqrt(stiffness);
    fip.lean.step(dt, lean, stiffness, damping);
    fip.squash.step(dt, 1, 260, 14);

    const bool runs = std::abs(fip.velocity) > 60;
    fip.bob_y = runs ? -3 * std::abs(deterministic::sin(18 * t)) : fip.bob_y * 0.8;
}

// Advances the recovery of a stunned Fip. A soaked Fip shakes off the water at the end.
void DripRun::recover(double dt) {
    const bool was_soaked = fip.is_soaked();
    fip.stun_seconds_left -= dt;
    if (fip.is_stunned() || !was_soaked) return;
    play_sound("shake");
    for (int i = 0; i < 3; i++) {
        emit_splash(effects, {.at = fip.face() + Vec2{0, 40}, .count = 8, .speed = 220, .spread = 2.6});
    }
}

// Shows that a fast Fip has stopped: it squashes, and dust or spray flies from its feet.
void DripRun::skid() {
    fip.will_skid = false;
    fip.squash.value = std::min(fip.squash.value, 0.94);
    const bool is_wet = level.slipperiness > 0;
    const Colour colour = is_wet ? Colour("rgba(255,255,255,.9)") : Colour("rgba(232,205,184,.85)");
    const int count = is_wet ? 5 : 3;
    for (int i = 0; i < count; i++) {
        const double side = i % 2 ? 1 : -1;
        const Vec2 at = {fip.body_x() + side * random_between(6, 16), RIM_Y - 2};
        const Vec2 velocity = {side * random_between(30, 70), random_between(-40, -12)};
        effects.add({.kind = ParticleKind::dust,
                     .at = at,
                     .velocity = velocity,
                     .size = random_between(3, 5),
                     .colour = colour,
                     .life = random_between(0.3, 0.45),
                     .fade_seconds = 0.45});
    }
}

// ---- lapping ----

bool DripRun::try_lap() {
    if (level.laps_automatically || fip.is_stunned() || fip.until_can_lap > 0) return false;
    fip.lap_seconds_left = LAP_SECONDS;
    fip.until_can_lap = LAP_INTERVAL;
    fip.squash.value = 1.06;
    player_laps++;
    play_sound("lap");
    return true;
}

// Puts the tongue out for drops that the Fip can catch. For a drop that will hit an ear, the tongue stays in; otherwise
// it would look as if the Fip drank that drop.
void DripRun::lap_automatically() {
    if (fip.is_stunned()) return;
    const Vec2 tongue = fip.tongue_tip();
    const double nose_x = fip.nose().x;
    for (const Drop& drop : drops) {
        const bool is_close_above = drop.at.y > tongue.y - 170 && drop.at.y < tongue.y;
        const bool is_catchable = std::abs(drop.at.x - tongue.x) <= AUTO_LAP_FROM_TONGUE ||
                                  std::abs(drop.at.x - nose_x) <= AUTO_LAP_FROM_NOSE;
        if (is_close_above && is_catchable) fip.lap_seconds_left = std::max(fip.lap_seconds_left, 0.22);
    }
}

void DripRun::stun(Stun why, double seconds) {
    fip.last_stun = why;
    fip.stun_seconds_left = fip.stun_seconds = seconds;
    fip.lap_seconds_left = fip.happy_seconds_left = 0;
    fip.squash.value = 0.86;
    shake = why == Stun::soak ? 7 : 4;
}

// ---- touches and keys ----

void DripRun::begin_steering(const StageTouch& touch, bool made_fip_lap) {
    steering_ = Steering{.finger = touch.finger,
                         .start_x = touch.at.x,
                         .start_target_x = fip.target_x,
                         .made_fip_lap = made_fip_lap};
}

void DripRun::press(const StageTouch& touch) {
    const bool made_fip_lap = try_lap();
    if (is_leading_finger(touch)) begin_steering(touch, made_fip_lap);
}

void DripRun::drag(const StageTouch& touch) {
    if (!is_leading_finger(touch)) return;
    if (!steering_ || steering_->finger != touch.finger) begin_steering(touch);

    const auto undo_lap = [&] {
        fip.lap_seconds_left = std::min(fip.lap_seconds_left, 0.08);
        fip.until_can_lap = 0;
        player_laps--;
    };
    const double moved = touch.at.x - steering_->start_x;
    if (!steering_->is_drag && std::abs(moved) > MAX_TAP_MOVE) {
        steering_->is_drag = true;
        if (steering_->made_fip_lap) undo_lap();  // the press wasn't a tap
    }

    const double wanted_x = steering_->start_target_x + FINGER_GAIN * moved;
    fip.target_x = std::clamp(wanted_x, MIN_TARGET_X, MAX_TARGET_X);
    if (fip.target_x != wanted_x) {
        // The finger has gone past an end. Measure from here, so that the Fip follows as soon as the finger turns back.
        steering_->start_x = touch.at.x;
        steering_->start_target_x = fip.target_x;
    }
}

void DripRun::release(const StageTouch& touch, bool) {
    if (!steering_ || steering_->finger != touch.finger) return;
    steering_.reset();
    if (fingers().empty()) return;
    // Another finger is still down. It steers from now on.
    set_leader(fingers()[0]);
    begin_steering(fingers()[0]);
}

bool DripRun::press_key(std::string_view name, bool repeat) {
    if (name == "ArrowLeft" || name == "ArrowRight") return true;
    const bool is_lap_key = name == " " || name == "ArrowUp";
    if (phase == Phase::end || !is_lap_key) return false;
    if (!repeat) {
        skip_intro();
        try_lap();
    }
    return true;
}

}  // namespace tuft::drip
