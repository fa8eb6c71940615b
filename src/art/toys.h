// What a Fip is thrown: to hunt and to eat.
#pragma once
#include "art/parts.h"

namespace tuft {

// Stuffed, some 26 long without its tail; it lies on its ground point and looks to the right, or to the left with dir −1.
void toy_mouse(Ctx& c, Vec2 at, double size = 1, int dir = 1);
// A biscuit like a fish, some 20 long, around its middle.
void fish_treat(Ctx& c, Vec2 at, double size = 1, Colour colour = STYLE_D.butter);

}  // namespace tuft
