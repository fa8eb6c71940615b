// Painters of the beds that are built from cardboard boxes: a rocket, a castle and a tower.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void rocket_box(Ctx& c, const Box& box, const DrawState& state);
void cardboard_castle(Ctx& c, const Box& box, const DrawState& state);
void box_tower(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt CARDBOARD_BOXES[] = {
    {"rocket_box",       rocket_box, ANIMATED},
    {"cardboard_castle", cardboard_castle},
    {"box_tower",        box_tower},
};

}  // namespace tuft::den
