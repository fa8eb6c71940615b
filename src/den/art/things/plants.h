// What grows at home: a pot plant, the plants that were raised in the window box, and the box itself.
#pragma once
#include "den/art/thing.h"
#include "rules/daily/garden.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// One of the garden's plants with its foot at (0, 0): a seed under its label at stage 0, in flower at the last. It sways, the more the taller;
// those at another `x` in their row do it out of step.
void draw_plant(Ctx& c, const Show& show, const daily::Plant& plant, int stage, double x = 0);

void plant_pot(Ctx& c, const Box& box, const Show& show);
void window_box(Ctx& c, const Box& box, const Show& show);
template <int PLANT>
void potted(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt PLANTS[] = {
    {"plant_pot",     plant_pot, ALIVE},
    {"window_box",    window_box, ALIVE | PERSONAL},
    {"pot_catgrass",  potted<0>, ALIVE},
    {"pot_daisy",     potted<1>, ALIVE},
    {"pot_catnip",    potted<2>, ALIVE},
    {"pot_pansy",     potted<3>, ALIVE},
    {"pot_sunflower", potted<4>, ALIVE},
    {"pot_sweetpea",  potted<5>, ALIVE},
};

}  // namespace tuft::den
