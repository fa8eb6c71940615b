// Something that swings to where it is drawn: a tail's joint, an ear, a squash.
#pragma once
#include <algorithm>
#include <cmath>

namespace tuft {

struct StableSpring {
    double value = 0, speed = 0;

    // `push` speeds it up besides. Long frames are taken in short steps, or a stiff one would fly off.
    void step(double wanted, double stiff, double drag, double dt, double push = 0) {
        constexpr double SUBSTEP = 1 / 120., LONGEST = 0.5;
        const double steps = std::ceil(std::min(dt, LONGEST) / SUBSTEP), h = steps > 0 ? std::min(dt, LONGEST) / steps : 0;
        for (double i = 0; i < steps; i++) {
            speed += (stiff * (wanted - value) - drag * speed + push) * h;
            value += speed * h;
        }
    }
};

}  // namespace tuft
