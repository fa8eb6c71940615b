// Painters of the pot plants and of the window box, and the drawing of the plants that grow in it.
#pragma once
#include "den/art/thing.h"
#include "rules/daily/garden.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// Draws a plant, which has to be an element of daily::PLANTS, with its foot at (0, 0). Stage 0 is a seed beside its
// label; at the last stage the plant is in flower. The taller it is, the more it sways. Plants in a row sway out of
// step if each is given its `x` in that row.
void draw_plant(Ctx& c, const DrawState& state, const daily::Plant& plant, int stage, double x = 0);

void plant_pot(Ctx& c, const Box& box, const DrawState& state);
void window_box(Ctx& c, const Box& box, const DrawState& state);
// Paints daily::PLANTS[INDEX] in flower, in a pot of its own.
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
