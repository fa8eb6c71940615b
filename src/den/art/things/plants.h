// Painters of the pot plants and of the window box. draw_plant draws a single plant without a pot.
#pragma once
#include "den/art/thing.h"
#include "rules/daily/garden.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// Draws a plant that grows from (0, 0). `plant` must be an element of daily::PLANTS. Stage 0 is a seed with a sign, and
// at stage plant.stages the plant is in flower. If several plants stand in a row, pass the plant's position as `x`. The
// plants then don't all sway to the same side at the same time.
void draw_plant(Ctx& c, const DrawState& state, const daily::Plant& plant, int stage, double x = 0);

void plant_pot(Ctx& c, const Box& box, const DrawState& state);
void window_box(Ctx& c, const Box& box, const DrawState& state);
// Paints a pot with the plant daily::PLANTS[INDEX] in flower.
template <int INDEX>
void potted(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt PLANTS[] = {
    {"plant_pot",     plant_pot, ANIMATED},
    {"window_box",    window_box, ANIMATED | PERSONAL},
    {"pot_catgrass",  potted<0>, ANIMATED},
    {"pot_daisy",     potted<1>, ANIMATED},
    {"pot_catnip",    potted<2>, ANIMATED},
    {"pot_pansy",     potted<3>, ANIMATED},
    {"pot_sunflower", potted<4>, ANIMATED},
    {"pot_sweetpea",  potted<5>, ANIMATED},
};

}  // namespace tuft::den
