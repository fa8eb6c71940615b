// Painters of keepsakes: portraits, the calendar, the snow globe and the bird feeder.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void picture_fip(Ctx& c, const Box& box, const DrawState& state);
void keep_photo(Ctx& c, const Box& box, const DrawState& state);
void keep_calendar(Ctx& c, const Box& box, const DrawState& state);
void keep_snowglobe(Ctx& c, const Box& box, const DrawState& state);
void bird_feeder(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt KEEPSAKES[] = {
    {"picture_fip",    picture_fip, PERSONAL},
    {"keep_photo",     keep_photo, PERSONAL},
    {"keep_calendar",  keep_calendar, PERSONAL},
    {"keep_snowglobe", keep_snowglobe, ANIMATED},
    {"bird_feeder",    bird_feeder, ANIMATED},
};

}  // namespace tuft::den
