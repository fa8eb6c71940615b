// A damped spring for everything that swings on a jointed figure: ears, tail, head and chest.
#pragma once
#include <algorithm>
#include <cmath>

namespace tuft {

struct SpringTuning {
    double stiffness, damping;
};

// A value that swings around its target and comes to rest there. Unlike Spring (rules/minigame/fip_motion.h), a
// StableSpring also works at a low frame rate.
struct StableSpring {
    double value = 0;
    double speed = 0;  // how fast the value changes, per second

    // Advances the value by dt seconds, or by half a second if dt is larger. `acceleration` pushes the value in
    // addition to the spring.
    void step(double target, const SpringTuning& tuning, double dt, double acceleration = 0) {
        constexpr double MAX_STEP = 1 / 120., MAX_SECONDS = 0.5;
        const double seconds = std::min(dt, MAX_SECONDS);
        const double steps = std::ceil(seconds / MAX_STEP);
        const double step_seconds = steps > 0 ? seconds / steps : 0;
        for (double i = 0; i < steps; i++) {
            const double pull = tuning.stiffness * (target - value);
            speed += (pull - tuning.damping * speed + acceleration) * step_seconds;
            value += speed * step_seconds;
        }
    }
};

}  // namespace tuft
