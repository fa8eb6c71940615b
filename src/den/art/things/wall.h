// Painters of the wall decorations that mini-games unlock: things on hooks, pictures, windows, a shelf and a laser toy.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void feather_collar(Ctx& c, const Box& box, const DrawState& state);
void chef_hat_hook(Ctx& c, const Box& box, const DrawState& state);
void friendship_ribbon(Ctx& c, const Box& box, const DrawState& state);
// Without a Fip in the save, the frame holds just the sunset, the fence and the heart.
void neighbour_portrait(Ctx& c, const Box& box, const DrawState& state);
void rain_window(Ctx& c, const Box& box, const DrawState& state);
void window_feeder(Ctx& c, const Box& box, const DrawState& state);
void mousehole_sticker(Ctx& c, const Box& box, const DrawState& state);
// The dot follows state.t plus 1.2 times motion.time_gained, so gained time pushes it further
// along the same path.
void laser_toy(Ctx& c, const Box& box, const DrawState& state);
void bc_airing_shelf(Ctx& c, const Box& box, const DrawState& state);

// Rows are looked up by id, so their order is free, but a second row with the same id would
// replace the first in ART_BY_THING. The ANIMATED painters read state.t; bc_airing_shelf ignores
// its state.
inline constexpr ThingArt WALL[] = {
    {"feather_collar",     feather_collar, ANIMATED},
    {"chef_hat_hook",      chef_hat_hook, ANIMATED},
    {"friendship_ribbon",  friendship_ribbon, ANIMATED},
    {"neighbour_portrait", neighbour_portrait, PERSONAL},
    {"rain_window",        rain_window, ANIMATED},
    {"window_feeder",      window_feeder, ANIMATED},
    {"mousehole_sticker",  mousehole_sticker, ANIMATED},
    {"laser_toy",          laser_toy, ANIMATED},
    {"bc_airing_shelf",    bc_airing_shelf},
};

}  // namespace tuft::den
