// What the games give for the wall: pinned, hooked, framed and screwed to it.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void feather_collar(Ctx& c, const Box& box, const Show& show);
void chef_hat_hook(Ctx& c, const Box& box, const Show& show);
void friendship_ribbon(Ctx& c, const Box& box, const Show& show);
void neighbour_portrait(Ctx& c, const Box& box, const Show& show);
void rain_window(Ctx& c, const Box& box, const Show& show);
void window_feeder(Ctx& c, const Box& box, const Show& show);
void mousehole_sticker(Ctx& c, const Box& box, const Show& show);
void laser_toy(Ctx& c, const Box& box, const Show& show);
void bc_airing_shelf(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt WALL[] = {
    {"feather_collar",     feather_collar, ALIVE},
    {"chef_hat_hook",      chef_hat_hook, ALIVE},
    {"friendship_ribbon",  friendship_ribbon, ALIVE},
    {"neighbour_portrait", neighbour_portrait, PERSONAL},
    {"rain_window",        rain_window, ALIVE},
    {"window_feeder",      window_feeder, ALIVE},
    {"mousehole_sticker",  mousehole_sticker, ALIVE},
    {"laser_toy",          laser_toy, ALIVE},
    {"bc_airing_shelf",    bc_airing_shelf},
};

}  // namespace tuft::den
