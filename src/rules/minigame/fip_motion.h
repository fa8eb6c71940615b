// The small motions that make a Fip look alive, as every game's rules need them: turning around, blinking, springy squashes.
#pragma once
#include "base/geometry.h"
#include "base/random.h"

namespace tuft {

// Which way a Fip faces: 1 right, −1 left. A change of `dir` takes it a moment.
struct FipTurn {
    int dir = 1;
    double from = 1;  // the facing it turns from, −1..1
    double k = 1;     // how far the turn is; 1: it has arrived

    // Where it faces now, from −1 to 1.
    double facing() const { return from + (dir - from) * k; }
    void face(int to);
    void step(double dt);
};

struct FipBlink {
    double next = 2.5;  // seconds to the next blink; the eyes are shut while it is below 0

    bool shut() const { return next < 0; }
    // The next blink comes after `least` to `most` seconds.
    void step(double dt, const Random& random, double least = 2, double most = 4.5, double shut_for = 0.13);
};

// A value that swings to its target and comes to rest there.
struct Spring {
    double at = 0, v = 0;

    void step(double dt, double target, double stiffness, double damping) {
        v += ((target - at) * stiffness - v * damping) * dt;
        at += v * dt;
    }
    bool operator==(const Spring&) const = default;
};

}  // namespace tuft
