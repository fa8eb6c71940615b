// The small motions that make a Fip look alive, as every game's rules need them: turning around, blinking, springy squashes.
#pragma once
#include "base/geometry.h"
#include "base/random.h"

namespace tuft {

// Which way a Fip faces: 1 right, −1 left. A change of `dir` takes it a moment.
struct FipTurn {
    int dir = 1;
    double from_facing = 1;  // the facing it turns from, −1..1
    double progress = 1;     // how far the turn is; 1: it has arrived

    // Where it faces now, from −1 to 1.
    double facing() const { return from_facing + (dir - from_facing) * progress; }
    void face(int to);
    void step(double dt);
};

struct FipBlink {
    double until_next = 2.5;  // seconds to the next blink; the eyes are shut while it is below 0

    bool shut() const { return until_next < 0; }
    // The next blink comes after `min_seconds` to `max_seconds`.
    void step(double dt, const Random& random, double min_seconds = 2, double max_seconds = 4.5,
              double shut_for = 0.13);
};

// A value that swings to its target and comes to rest there.
struct Spring {
    double value = 0, speed = 0;

    void step(double dt, double target, double stiffness, double damping) {
        speed += ((target - value) * stiffness - speed * damping) * dt;
        value += speed * dt;
    }
    bool operator==(const Spring&) const = default;
};

}  // namespace tuft
