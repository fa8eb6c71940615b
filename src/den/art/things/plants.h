// What grows at home: a pot plant, the plants that were raised in the window box, and the box itself.
#pragma once
#include "den/art/thing.h"
#include "rules/daily/garden.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// One of the garden's plants with its foot at (0, 0): a seed under its label at stage 0, in flower at the last. It sways, the more the taller;
// those at another `x` in their row do it out of step.
void draw_plant(Ctx& c, const DrawState& state, const daily::Plant& plant, int stage, double x = 0);

void plant_pot(Ctx& c, const Box& box, const DrawState& state);
void window_box(Ctx& c, const Box& box, const DrawState& state);
template <int PLANT>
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
