// What is seen around the Fip for a moment: hearts, little words, dust.
#pragma once
#include <string>

#include "den/simulation/world.h"

namespace tuft::den {

// So many hearts, one after another.
void hearts(DenWorld& world, int count);
void say(DenWorld& world, std::string word, double up, Colour colour, bool big = false);
// "Tummy +20": a need has risen by so much.
void say_gain(DenWorld& world, Need need, double gain);
void show_sign(DenWorld& world, Sign sign);
void dust(DenWorld& world, Vec2 at, double squash);
void fluff(DenWorld& world, Vec2 at);

}  // namespace tuft::den
