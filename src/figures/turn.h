// The turn of a figure from one side to the other.
#pragma once

namespace tuft {

// Values for FipOptions::dir and FipOptions::turn, which together show a Fip in the middle of a turn.
struct Turn {
    int dir = 1;      // −1 left, 1 right; during the turn, this is still the old direction
    double turn = 0;  // how far the figure has turned away from `dir`, 0 to 1
};
// Returns the state of a turn at `progress`, 0 to 1. Directions below 0 are left, all others right.
Turn turn_tween(double from_dir, double to_dir, double progress);

}  // namespace tuft
