// The Fip's head as it lives: where it turns, how it blinks, what its ears are up to.
#pragma once
#include <optional>

#include "figures/internal/fip_head.h"
#include "figures/rig/fip_poses.h"
#include "figures/rig/spring.h"

namespace tuft {

class FipFace {
public:
    // What the body tells it.
    struct Body {
        const Stance& stance;
        double facing, target_facing;     // where it faces, and where it will: 1 to the right, 0 toward us, −1 to the left
        std::optional<Vec2> gaze_target;  // what it looks at, from its head, in its own units
        bool is_walking, is_seated, may_glance;
        double acceleration_y;            // how it is pushed down, in units a second²
    };
    void begin(const FipOptions& now, const Body& body);  // at once as it should be
    void step(const FipOptions& now, const Body& body, double dt);

    FipHead head;                    // how it is painted
    double facing() const { return turned_.value; }                           // the head alone, as Body::facing
    double tilt() const { return tilt_.value; }
    Vec2 feature_offset() const { return {slide_x_.value, slide_y_.value}; }  // of the features in the face
    double near_ear_angle() const { return near_ear_.value; }                 // radians that an ear is bent besides
    double far_ear_angle() const { return far_ear_.value; }

private:
    void look(const FipOptions& now, const Body& body, double dt);
    void express(const FipOptions& now, const Body& body);
    void move_ears(double jolt, double dt);

    double clock_ = 0, blink_at_ = 2, flick_at_ = 1, glance_at_ = 3;
    struct Glance {
        Vec2 slide;
        double around = 0;  // how far it turns away from where the body faces: toward us, or over its shoulder
    } glance_;
    StableSpring turned_, tilt_, slide_x_, slide_y_, near_ear_, far_ear_;
    FipEars ears_ = FipEars::upright;  // as they were last
    bool near_flicks_ = true;          // of the two, next
};

}  // namespace tuft
