// The movements of the Fip's head: it turns, looks around, blinks and flicks its ears.
#pragma once
#include <optional>

#include "figures/internal/fip_head.h"
#include "figures/rig/fip_poses.h"
#include "figures/rig/spring.h"

namespace tuft {

// "Facing" is 1 to the right, 0 toward the viewer, and −1 to the left.
class FipFace {
public:
    // The state of the body, which the head reacts to. Lengths are in the Fip's own units.
    struct Body {
        const Stance& stance;
        double facing = 1;
        double target_facing = 1;               // `facing` at the end of the current turn
        std::optional<Vec2> gaze_target = {};   // a point to look at, relative to the head
        bool is_walking = false, is_seated = false;
        bool may_glance = false;                // whether the Fip is calm enough to glance around
        double acceleration_y = 0;              // units a second², positive is down
    };
    // Shows the expression of the options without a transition. Call this once, before the first step.
    void begin(const FipOptions& options, const Body& body);
    void step(const FipOptions& options, const Body& body, double dt);

    FipHead head;  // the expression with which the head is painted
    // The current positions of the head and its parts.
    double facing() const { return facing_.value; }             // where the head faces; it turns before the body does
    double tilt() const { return tilt_.value; }                 // radians; positive if the nose points down
    Vec2 feature_offset() const { return {offset_x_.value, offset_y_.value}; }  // offset of eyes, nose and mouth
    double near_ear_angle() const { return near_ear_.value; }   // radians, clockwise, added to the position in `head`
    double far_ear_angle() const { return far_ear_.value; }

private:
    void choose_glance();
    void turn_head(const FipOptions& options, const Body& body, double dt);
    void update_expression(const FipOptions& options, const Body& body);
    void blink();
    void keep_ears_in_place();
    void flick_ears();

    double clock_ = 0;
    // Values of clock_ at which the next blink, ear flick and glance begin. next_blink_ only changes when the blink is
    // over.
    double next_blink_ = 2, next_ear_flick_ = 1, next_glance_ = 3;
    struct Glance {
        Vec2 feature_offset;
        double turn = 0;  // 0 faces like the body, 1 faces the viewer, more looks over the shoulder
    } glance_;
    StableSpring facing_, tilt_, offset_x_, offset_y_, near_ear_, far_ear_;
    FipEars previous_ears_ = FipEars::upright;
    bool near_ear_flicks_next_ = true;
};

}  // namespace tuft
