// Round beds and cushions that the games unlock, each for one curled up Fip.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void wool_basket(Ctx& c, const Box& box, const Show& show);
void zoomies_bed(Ctx& c, const Box& box, const Show& show);
void wicker_nest(Ctx& c, const Box& box, const Show& show);
void paper_nest(Ctx& c, const Box& box, const Show& show);
void cocoa_cushion(Ctx& c, const Box& box, const Show& show);
void bed_robovac(Ctx& c, const Box& box, const Show& show);
void sunflower_cushion(Ctx& c, const Box& box, const Show& show);
void sill_cushion(Ctx& c, const Box& box, const Show& show);
void cheese_cushion(Ctx& c, const Box& box, const Show& show);
void drip_cushion(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt NESTS[] = {
    {"wool_basket",       wool_basket},
    {"zoomies_bed",       zoomies_bed},
    {"wicker_nest",       wicker_nest},
    {"paper_nest",        paper_nest},
    {"cocoa_cushion",     cocoa_cushion},
    {"bed_robovac",       bed_robovac, ALIVE},
    {"sunflower_cushion", sunflower_cushion},
    {"sill_cushion",      sill_cushion},
    {"cheese_cushion",    cheese_cushion},
    {"drip_cushion",      drip_cushion},
};

}  // namespace tuft::den
