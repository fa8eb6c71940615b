// Lamps that the games unlock. They burn low by day and shine at night.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void toes_night_light(Ctx& c, const Box& box, const Show& show);
void moon_lamp(Ctx& c, const Box& box, const Show& show);
void desk_lamp(Ctx& c, const Box& box, const Show& show);
void garden_lamp(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt LAMPS[] = {
    {"toes_night_light", toes_night_light, ALIVE | LIT},
    {"moon_lamp",        moon_lamp, ALIVE | LIT},
    {"desk_lamp",        desk_lamp, ALIVE | LIT},
    {"garden_lamp",      garden_lamp, ALIVE | LIT},
};

}  // namespace tuft::den
