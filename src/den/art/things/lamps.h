// Painters of the lamps. They shine faintly by day and brightly at night.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void toes_night_light(Ctx& c, const Box& box, const DrawState& state);
void moon_lamp(Ctx& c, const Box& box, const DrawState& state);
void desk_lamp(Ctx& c, const Box& box, const DrawState& state);
void garden_lamp(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt LAMPS[] = {
    {"toes_night_light", toes_night_light, ANIMATED | LIT},
    {"moon_lamp",        moon_lamp, ANIMATED | LIT},
    {"desk_lamp",        desk_lamp, ANIMATED | LIT},
    {"garden_lamp",      garden_lamp, ANIMATED | LIT},
};

}  // namespace tuft::den
