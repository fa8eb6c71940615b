// Turning around.
#pragma once

namespace tuft {

// What a figure shows on its way from one facing to another (−1 left, else right), k being 0 at the start and 1 at the end of the turn.
struct Turn {
    int dir = 1;      // where it still faces
    double turn = 0;  // how far it has turned away from there: 0 to 1
};
Turn turn_tween(double from_dir, double to_dir, double k);

}  // namespace tuft
