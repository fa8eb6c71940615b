// Painters of the beds and hiding places that no mini-game unlocks. Those that a mini-game unlocks are in nests.h,
// makeshift.h and cardboard.h.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void bed_basket(Ctx& c, const Box& box, const DrawState& state);
void cushion(Ctx& c, const Box& box, const DrawState& state);
void bed_pouffe(Ctx& c, const Box& box, const DrawState& state);
void bed_cave(Ctx& c, const Box& box, const DrawState& state);
void bed_laundry(Ctx& c, const Box& box, const DrawState& state);
void keep_jumper(Ctx& c, const Box& box, const DrawState& state);
void box_cardboard(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt BEDS[] = {
    {"bed_basket",    bed_basket},
    {"cushion",       cushion},
    {"bed_pouffe",    bed_pouffe},
    {"bed_cave",      bed_cave},
    {"bed_laundry",   bed_laundry},
    {"keep_jumper",   keep_jumper, PERSONAL},
    {"box_cardboard", box_cardboard, ANIMATED},
};

}  // namespace tuft::den
