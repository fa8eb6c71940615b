// Who ends one thing and begins the next a little way off is there in a quick step, not at once: off the sofa, out of the armchair.
#pragma once
#include "base/geometry.h"

namespace tuft::house {

struct SmoothPosition {
    Vec2 at;                 // in units

    void jump_to(Vec2 feet) { at = feet, by_ = {}; }
    // Something else begins: from here on they are on their way from where they are seen.
    void glide_to(Vec2 feet) { by_ = at - feet, t_ = 0; }
    void step(Vec2 feet, double dt) {
        t_ += dt;
        at = feet + by_ * (1 - smoothstep(t_ / SECONDS));
    }
    bool is_leaping() const { return t_ < SECONDS && by_.length() > 12; }
    double leap_height() const { return is_leaping() ? std::sin(PI * t_ / SECONDS) : 0; }  // how high, 0 to 1

private:
    static constexpr double SECONDS = 0.28;
    Vec2 by_;
    double t_ = SECONDS;
};

}  // namespace tuft::house
