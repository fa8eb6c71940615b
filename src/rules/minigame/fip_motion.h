// Small movements that make a Fip look alive in every mini-game: turning round, blinking, and swinging back into
// shape.
#pragma once
#include "base/geometry.h"
#include "base/random.h"

namespace tuft {

// The way a Fip faces. Turning round takes it a moment.
struct FipTurn {
    int dir = 1;             // the side that it faces, or is turning to: 1 right, −1 left
    double from_facing = 1;  // the value of facing() when it began to turn
    double progress = 1;     // how much of the turn is done, 0 to 1

    // Returns how far it faces to the right at this moment, from −1 (left) to 1 (right).
    double facing() const { return from_facing + (dir - from_facing) * progress; }
    // Begins to turn to a side: 1 right, −1 left.
    void face(int side);
    void step(double dt);
};

struct FipBlink {
    double until_next = 2.5;  // seconds until the next blink; below 0 while the eyes are shut

    bool shut() const { return until_next < 0; }
    // Moves on by `dt` seconds. The eyes stay shut for `shut_seconds`, then open for `min_seconds` to `max_seconds`.
    void step(double dt, const Random& random, double min_seconds = 2, double max_seconds = 4.5,
              double shut_seconds = 0.13);
};

// A damped spring: a value that swings around its target and comes to rest there.
struct Spring {
    double value = 0;
    double speed = 0;  // change of the value in a second

    void step(double dt, double target, double stiffness, double damping) {
        speed += ((target - value) * stiffness - speed * damping) * dt;
        value += speed * dt;
    }
    bool operator==(const Spring&) const = default;
};

}  // namespace tuft
