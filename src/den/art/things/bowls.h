// Painters of the food bowl, the water bowl and the tin of treats.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void bowl_food(Ctx& c, const Box& box, const DrawState& state);
void bowl_water(Ctx& c, const Box& box, const DrawState& state);
void treat_tin(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt BOWLS[] = {
    {"bowl_food",  bowl_food},
    {"bowl_water", bowl_water, ANIMATED},
    {"treat_tin",  treat_tin},
};

}  // namespace tuft::den
