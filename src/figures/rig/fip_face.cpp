#include "figures/rig/fip_face.h"

#include <utility>

#include "art/shading.h"
#include "platform/clock.h"

namespace tuft {

static double between(double low, double high) { return lerp(low, high, system_random()); }

void FipFace::begin(const FipOptions& now, const Body& body) {
    turned_.value = body.target_facing;
    express(now, body);
    ears_ = head.ears;
}

void FipFace::step(const FipOptions& now, const Body& body, double dt) {
    clock_ += dt;
    look(now, body, dt);
    express(now, body);
    move_ears(body.acceleration_y, dt);
}

// It turns where the body will, and goes first; over its shoulder it sees what is behind.
void FipFace::look(const FipOptions& now, const Body& body, double dt) {
    if (clock_ > glance_at_) {
        glance_at_ = clock_ + between(1.2, 4.5);
        glance_ = {};
        if (system_random() < 0.5) glance_.slide = {between(-2, 1.6), between(-1.2, 0.8)};
        if (system_random() < 0.3) glance_.around = between(0.5, 1.3);
    }
    double toward = body.target_facing, tilt = 0;
    Vec2 slide{2.4 * now.gaze, 0};
    if (body.gaze_target) {
        const double aside = std::clamp(body.gaze_target->x / 34, -1.0, 1.0);
        toward = std::clamp(aside, body.facing - 1.6, body.facing + 1.6);
        slide = {2 * std::abs(aside), std::clamp(body.gaze_target->y / 16, -2.6, 2.8)};
        tilt = std::clamp(body.gaze_target->y / 170, -0.24, 0.3) * std::abs(aside);
    } else if (body.is_walking) {
        slide = {1.2, 0};
    } else if (body.may_glance && now.gaze == 0) {
        slide = glance_.slide;
        toward = body.target_facing * (1 - glance_.around);
    }
    turned_.step(toward, 500, 45, dt);
    slide_x_.step(slide.x, 300, 30, dt);
    slide_y_.step(slide.y, 300, 30, dt);
    tilt_.step(tilt, 160, 22, dt);
}

void FipFace::express(const FipOptions& now, const Body& body) {
    const Stance& stance = body.stance;
    head = {};
    head.front = snapped(front_share(facing()), 1 / 8.);
    head.ears = now.ears != FipEars::by_pose ? now.ears : stance.ears;
    head.eyes = now.eyes != FipEyes::by_pose ? now.eyes : stance.eyes;
    head.pupils = snapped(now.pupils, 1 / 4.);
    head.mouth = snapped(std::clamp(std::max(stance.mouth, now.mouth), 0.0, 1.0), 1 / 8.);
    head.tongue = stance.tongue;
    head.happy = now.happy || stance.happy;
    head.drowsy = now.look.trait == Trait::sleepy && body.is_seated;
    head.blink = now.blink;
    head.swaps_eye_colours = now.look.left_eye != now.look.right_eye && (facing() != 0 ? facing() : body.facing) < 0;

    constexpr double BLINK = 0.16, LID = 0.04;
    const double blink = clock_ - blink_at_;
    if (blink > BLINK) blink_at_ = clock_ + between(2.2, 4.8);
    else if (blink > 0 && head.eyes == FipEyes::open) head.eyes = blink < LID || blink > BLINK - LID ? FipEyes::slow : FipEyes::closed;
}

void FipFace::move_ears(double jolt, double dt) {
    // Ears that are painted elsewhere swing over from where they were.
    const auto laid = [](FipEars ears, double flat) { return ears == FipEars::flat ? flat : ears == FipEars::upright ? 0 : 0.15; };
    if (head.ears != ears_) {
        near_ear_.value += laid(ears_, 0.9) - laid(head.ears, 0.9);
        far_ear_.value += laid(ears_, -0.9) - laid(head.ears, -0.9);
        ears_ = head.ears;
        if (ears_ == FipEars::twitch) flick_at_ = 0, near_flicks_ = false;  // at once, and the far one first: a flower may hide the other
    }
    // Now and then one of them flicks, in turn.
    constexpr double FLICK = 9;
    const bool twitches = ears_ == FipEars::twitch;
    if (clock_ > flick_at_) {
        flick_at_ = clock_ + (twitches ? 0.5 : between(0.9, 2.4));
        if (twitches || (ears_ == FipEars::upright && system_random() < 0.4)) {
            if (std::exchange(near_flicks_, !near_flicks_)) near_ear_.speed += FLICK;
            else far_ear_.speed -= FLICK;
        }
    }
    near_ear_.step(0, 420, 14, dt, -0.004 * jolt);
    far_ear_.step(0, 420, 14, dt, 0.004 * jolt);
}

}  // namespace tuft
