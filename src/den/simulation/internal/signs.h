// Hearts, words and dust that appear near the Fip for a moment. These functions add them to DenWorld::effects.
#pragma once
#include <string>

#include "base/palette.h"
#include "den/simulation/world.h"

namespace tuft::den {

void show_hearts(DenWorld& world, int count);  // the hearts appear one after another

struct FipWord {
    std::string text;
    double height = 0;  // units above the Fip's feet
    Colour colour = PALETTE.plum;
    bool big = false;
};
void show_word(DenWorld& world, FipWord word);
// Shows by how many points a need has risen, for instance "Tummy +20". Shows nothing if `gain` is less than half a
// point.
void show_gain(DenWorld& world, Need need, double gain);
void show_sign(DenWorld& world, Sign sign);

// Raises dust on both sides of a point, in world units. A stronger squash throws it farther.
void show_dust(DenWorld& world, Vec2 at, double squash);
// Makes a bit of fluff float down from a scratching post.
void show_fluff(DenWorld& world, Vec2 at);

}  // namespace tuft::den
