// Small movements that bring the Fip of a mini-game to life: turning round, blinking, and springing back into shape.
#pragma once
#include "base/geometry.h"
#include "base/random.h"

namespace tuft {

// The direction in which a Fip faces. Turning round takes a moment.
struct FipTurn {
    int dir = 1;             // side that the Fip faces or is turning to: 1 right, −1 left
    double from_facing = 1;  // value of facing() at the start of the turn
    double progress = 1;     // how much of the turn is done, 0 to 1

    // Returns how far the Fip faces to the right at this moment, from −1 (left) to 1 (right).
    double facing() const { return from_facing + (dir - from_facing) * progress; }
    // Starts a turn to a side: 1 right, −1 left.
    void face(int side);
    void step(double dt);
};

struct FipBlink {
    double until_next = 2.5;  // seconds until the next blink; below 0 while the eyes are shut

    bool shut() const { return until_next < 0; }
    // Advances the blinking by `dt` seconds. The eyes are shut for `shut_seconds`, then open for a random time between
    // `min_seconds` and `max_seconds`.
    void step(double dt, const Random& random, double min_seconds = 2, double max_seconds = 4.5,
              double shut_seconds = 0.13);
};

// A damped spring: a value that swings around its target and comes to rest there.
struct Spring {
    double value = 0;
    double speed = 0;  // change of the value per second

    void step(double dt, double target, double stiffness, double damping) {
        speed += ((target - value) * stiffness - speed * damping) * dt;
        value += speed * dt;
    }
    bool operator==(const Spring&) const = default;
};

}  // namespace tuft
