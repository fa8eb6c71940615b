// What a Fip is thrown, to hunt and to eat, and what it steals.
#pragma once
#include "art/shading.h"

namespace tuft {

// Stuffed, some 26 long without its tail; it lies on its ground point and looks to the right, or to the left with dir −1.
void toy_mouse(Ctx& c, Vec2 at, double size = 1, int dir = 1);
// A biscuit like a fish, some 20 long, around its middle.
void fish_treat(Ctx& c, Vec2 at, double size = 1, Colour colour = PALETTE.butter);

// A rubber duck, 43 wide and 38 high; it swims to the right, its ground point in its middle.
void rubber_duck(Ctx& c, Vec2 at = {}, double size = 1);

// A knitted sock, 24 wide and 30 high, around its middle; its toe points to the right. The path alone is for whoever wants its edge.
void sock_path(Ctx& c);
void sock(Ctx& c, Colour wool, Colour trim = PALETTE.rose);

}  // namespace tuft
