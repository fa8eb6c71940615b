// Painters of small beds that mini-games unlock: baskets, nests and cushions for one curled-up Fip.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// Declares painters that share one signature, so that a constant table can pair each of them with
// a text id; code that has the table can then draw a bed by its id without naming the function.
void wool_basket(Ctx& c, const Box& box, const DrawState& state);
void zoomies_bed(Ctx& c, const Box& box, const DrawState& state);
void wicker_nest(Ctx& c, const Box& box, const DrawState& state);
void paper_nest(Ctx& c, const Box& box, const DrawState& state);
void cocoa_cushion(Ctx& c, const Box& box, const DrawState& state);
void bed_robovac(Ctx& c, const Box& box, const DrawState& state);
void sunflower_cushion(Ctx& c, const Box& box, const DrawState& state);
void sill_cushion(Ctx& c, const Box& box, const DrawState& state);
void cheese_cushion(Ctx& c, const Box& box, const DrawState& state);
void drip_cushion(Ctx& c, const Box& box, const DrawState& state);

// A painter must be declared above this table, because its row takes the function's address. The
// third value holds optional flags: bed_robovac alone sets ANIMATED, and the other rows leave the
// flags at their default.
inline constexpr ThingArt NESTS[] = {
    {"wool_basket",       wool_basket},
    {"zoomies_bed",       zoomies_bed},
    {"wicker_nest",       wicker_nest},
    {"paper_nest",        paper_nest},
    {"cocoa_cushion",     cocoa_cushion},
    {"bed_robovac",       bed_robovac, ANIMATED},
    {"sunflower_cushion", sunflower_cushion},
    {"sill_cushion",      sill_cushion},
    {"cheese_cushion",    cheese_cushion},
    {"drip_cushion",      drip_cushion},
};

}  // namespace tuft::den
