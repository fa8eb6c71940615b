// Moves the head of the jointed Fip: it turns, looks around, blinks and flicks its ears.
#pragma once
#include <optional>

#include "figures/internal/fip_head.h"
#include "figures/rig/fip_poses.h"
#include "figures/rig/spring.h"

namespace tuft {

// "Facing" is 1 if the Fip faces right, 0 if it faces the viewer, and −1 if it faces left.
class FipFace {
public:
    // The state of the body, which the head reacts to. Lengths are in the Fip's own units.
    struct Body {
        const Stance& stance;
        double facing = 1;
        double target_facing = 1;               // the value that `facing` will have at the end of the current turn
        std::optional<Vec2> gaze_target = {};   // a point to look at, relative to the head
        bool is_walking = false, is_seated = false;
        bool may_glance = false;                // whether the Fip is calm enough to glance around
        double acceleration_y = 0;              // vertical acceleration in units a second²; positive if it is downward
    };
    // Sets the head's direction and expression at once, without a transition. Call this once, before the first step.
    void begin(const FipOptions& options, const Body& body);
    void step(const FipOptions& options, const Body& body, double dt);

    FipHead head;  // the expression with which the head is painted
    // Returns where the head faces. In a turn, the head is ahead of the body.
    double facing() const { return facing_.value; }
    // Returns the angle of the head in radians, which is positive if the nose points down.
    double tilt() const { return tilt_.value; }
    // Returns by how many units eyes, nose and mouth are moved.
    Vec2 feature_offset() const { return {offset_x_.value, offset_y_.value}; }
    // Return how far the ears are turned away from the position in which they are painted, in radians, clockwise.
    double near_ear_angle() const { return near_ear_extra_angle_.value; }
    double far_ear_angle() const { return far_ear_extra_angle_.value; }

private:
    void choose_glance();
    void turn_head(const FipOptions& options, const Body& body, double dt);
    void update_expression(const FipOptions& options, const Body& body);
    void blink();
    void keep_ears_in_place();
    void flick_ears();

    double clock_ = 0;
    // The times at which the next blink, ear flick and glance begin, as values of clock_. During a blink, next_blink_
    // is still the start of that blink.
    double next_blink_ = 2, next_ear_flick_ = 1, next_glance_ = 3;
    struct Glance {
        Vec2 feature_offset;
        double turn = 0;  // 0: the head faces like the body, 1: it faces the viewer, above 1: it looks back
    } glance_;
    StableSpring facing_, tilt_, offset_x_, offset_y_;
    StableSpring near_ear_extra_angle_, far_ear_extra_angle_;  // added to the angles at which the ears are painted
    FipEars previous_ears_ = FipEars::upright;
    bool near_ear_flicks_next_ = true;
};

}  // namespace tuft
