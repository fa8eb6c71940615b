#include "figures/rig/fip_face.h"

#include <utility>

#include "art/shading.h"
#include "platform/clock.h"

namespace tuft {

static double random_between(double min, double max) { return lerp(min, max, system_random()); }

void FipFace::begin(const FipOptions& options, const Body& body) {
    facing_.value = body.target_facing;
    update_expression(options, body);
    previous_ears_ = head.ears;
}

void FipFace::step(const FipOptions& options, const Body& body, double dt) {
    constexpr SpringTuning EAR_SPRING{.stiffness = 420, .damping = 14};
    constexpr double EAR_INERTIA = 0.004;  // how strongly the ears swing when the body accelerates up or down
    clock_ += dt;
    if (clock_ > next_glance_) choose_glance();
    turn_head(options, body, dt);
    update_expression(options, body);
    keep_ears_in_place();
    if (clock_ > next_ear_flick_) flick_ears();
    near_ear_extra_angle_.step(0, EAR_SPRING, dt, -EAR_INERTIA * body.acceleration_y);
    far_ear_extra_angle_.step(0, EAR_SPRING, dt, EAR_INERTIA * body.acceleration_y);
}

// ---- looking around ----

void FipFace::choose_glance() {
    next_glance_ = clock_ + random_between(1.2, 4.5);
    glance_ = {};
    if (system_random() < 0.5) glance_.feature_offset = {random_between(-2, 1.6), random_between(-1.2, 0.8)};
    if (system_random() < 0.3) glance_.turn = random_between(0.5, 1.3);
}

void FipFace::turn_head(const FipOptions& options, const Body& body, double dt) {
    // Largest difference between where head and body face. The Fip looks over its shoulder if it is above 1.
    constexpr double MAX_TURN = 1.6;
    constexpr SpringTuning FACING{.stiffness = 500, .damping = 45}, FEATURES{.stiffness = 300, .damping = 30};
    constexpr SpringTuning TILT{.stiffness = 160, .damping = 22};

    double facing = body.target_facing, tilt = 0;
    Vec2 offset{2.4 * options.gaze, 0};
    if (body.gaze_target) {
        const Vec2 target = *body.gaze_target;
        // Side on which the target is, −1 (left) to 1 (right).
        const double target_side = std::clamp(target.x / 34, -1.0, 1.0);
        facing = std::clamp(target_side, body.facing - MAX_TURN, body.facing + MAX_TURN);
        offset = {2 * std::abs(target_side), std::clamp(target.y / 16, -2.6, 2.8)};
        tilt = std::clamp(target.y / 170, -0.24, 0.3) * std::abs(target_side);
    } else if (body.is_walking) {
        offset = {1.2, 0};
    } else if (body.may_glance && options.gaze == 0) {
        offset = glance_.feature_offset;
        facing = body.target_facing * (1 - glance_.turn);
    }
    facing_.step(facing, FACING, dt);
    offset_x_.step(offset.x, FEATURES, dt);
    offset_y_.step(offset.y, FEATURES, dt);
    tilt_.step(tilt, TILT, dt);
}

// ---- expression ----

// Sets the expression in `head`. Rounds most values, so that only a few different heads have to be painted.
void FipFace::update_expression(const FipOptions& options, const Body& body) {
    const Stance& stance = body.stance;
    const bool faces_left = (facing() != 0 ? facing() : body.facing) < 0;
    head = {};
    head.front = snapped(front_share(facing()), 1 / 8.);
    head.ears = options.ears != FipEars::by_pose ? options.ears : stance.ears;
    head.eyes = options.eyes != FipEyes::by_pose ? options.eyes : stance.eyes;
    head.pupils = snapped(options.pupils, 1 / 4.);
    head.mouth = snapped(std::clamp(std::max(stance.mouth, options.mouth), 0.0, 1.0), 1 / 8.);
    head.tongue = stance.tongue;
    head.happy = options.happy || stance.happy;
    head.drowsy = options.look.trait == Trait::sleepy && body.is_seated;
    head.blink = options.blink;
    head.swaps_eye_colours = options.look.left_eye != options.look.right_eye && faces_left;
    blink();
}

void FipFace::blink() {
    constexpr double BLINK_SECONDS = 0.16;  // from the first movement of the lids to the last
    constexpr double LID_SECONDS = 0.04;    // time that the lids need to close, and also to open again
    const double seconds = clock_ - next_blink_;
    if (seconds > BLINK_SECONDS) {
        next_blink_ = clock_ + random_between(2.2, 4.8);
    } else if (seconds > 0 && head.eyes == FipEyes::open) {
        const bool is_half_closed = seconds < LID_SECONDS || seconds > BLINK_SECONDS - LID_SECONDS;
        head.eyes = is_half_closed ? FipEyes::half_closed : FipEyes::closed;
    }
}

// ---- ears ----

// Returns roughly how far an ear is turned in the painted head, in radians. flat_angle is the result for a flat ear.
static double painted_ear_angle(FipEars ears, double flat_angle) {
    if (ears == FipEars::flat) return flat_angle;
    return ears == FipEars::upright ? 0 : 0.15;
}

// Prevents a jump of the ears when `head` gets another ear position. From then on, the ears are painted at another
// angle. This function changes their extra angles by the difference, so that the ears still look the same in this
// frame. They then swing to the new position.
void FipFace::keep_ears_in_place() {
    constexpr double FLAT_ANGLE = 0.9;
    if (head.ears == previous_ears_) return;
    const auto old_minus_new_angle = [this](double flat_angle) {
        return painted_ear_angle(previous_ears_, flat_angle) - painted_ear_angle(head.ears, flat_angle);
    };
    near_ear_extra_angle_.value += old_minus_new_angle(FLAT_ANGLE);
    far_ear_extra_angle_.value += old_minus_new_angle(-FLAT_ANGLE);
    previous_ears_ = head.ears;
    if (head.ears == FipEars::twitch) {
        next_ear_flick_ = 0;
        near_ear_flicks_next_ = false;  // begin with the far ear, because a flower may hide the near one
    }
}

// Flicks one ear, alternately the near and the far one. If the ears are upright, it does so only in some of the calls.
// If they are flat or point forward, it never does.
void FipFace::flick_ears() {
    constexpr double FLICK_SPEED = 9;  // speed that a flick gives an ear, in radians a second
    const bool twitches = head.ears == FipEars::twitch;
    next_ear_flick_ = clock_ + (twitches ? 0.5 : random_between(0.9, 2.4));
    const bool flicks = twitches || (head.ears == FipEars::upright && system_random() < 0.4);
    if (!flicks) return;
    if (near_ear_flicks_next_) near_ear_extra_angle_.speed += FLICK_SPEED;
    else far_ear_extra_angle_.speed -= FLICK_SPEED;
    near_ear_flicks_next_ = !near_ear_flicks_next_;
}

}  // namespace tuft
