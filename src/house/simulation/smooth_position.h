// The place where the feet of the Fip or its human are shown. In the simulation, a figure that gets onto the sofa, for
// example, is there at once. On the screen, it glides there.
#pragma once
#include "base/geometry.h"

namespace tuft::house {

// All places are in units of the house.
struct SmoothPosition {
    Vec2 at;  // the place where the feet are shown

    void jump_to(Vec2 feet) { at = feet, offset_ = {}; }
    // Begins to glide from the shown place to `feet`. The following calls of `step` continue it.
    void glide_to(Vec2 feet) { offset_ = at - feet, t_ = 0; }
    // Continues the glide. Call this in each step of the simulation. `feet` is where the feet are in the simulation,
    // and may change during a glide.
    void step(Vec2 feet, double dt) {
        t_ += dt;
        at = feet + offset_ * (1 - smoothstep(t_ / SECONDS));
    }

    // Returns whether the figure is shown leaping now, because the current glide is a long one.
    bool is_leaping() const { return t_ < SECONDS && offset_.length() > MAX_STEP; }
    // Returns how high the figure is in its leap: 0 on the floor, 1 at the highest point.
    double leap_height() const { return is_leaping() ? std::sin(PI * t_ / SECONDS) : 0; }

private:
    static constexpr double SECONDS = 0.28;  // how long a glide takes
    static constexpr double MAX_STEP = 12;   // longest glide without a leap, in units of the house

    Vec2 offset_;         // from the end of the current glide to its beginning
    double t_ = SECONDS;  // seconds since the last glide began
};

}  // namespace tuft::house
