// Toys and treats that several places of the game show.
#pragma once
#include "art/shading.h"

namespace tuft {

// Draws a stuffed mouse, about 26 units long without its tail. It faces right, or left if dir is −1. `at` is the ground
// point under its middle.
void toy_mouse(Ctx& c, Vec2 at, double size = 1, int dir = 1);
// Draws a biscuit in the shape of a fish, about 20 units long. `at` is its centre.
void fish_treat(Ctx& c, Vec2 at, double size = 1, Colour colour = PALETTE.butter);
// Draws a rubber duck that faces right, 43 units wide and 38 high. `at` is the point under its middle.
void rubber_duck(Ctx& c, Vec2 at = {}, double size = 1);

// Draws a knitted sock around (0, 0), 24 units wide and 30 high. Its toes point right.
void sock(Ctx& c, Colour wool, Colour trim = PALETTE.rose);
// Adds the outline of the knitted sock to the current path.
void sock_path(Ctx& c);

}  // namespace tuft
