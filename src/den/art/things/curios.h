// Painters of small things that mini-games unlock: bowls, flowers and ornaments.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// The table below takes these functions as its second values, so they are declared before it and
// share one signature.
void drip_bowl(Ctx& c, const Box& box, const DrawState& state);
void drip_fountain(Ctx& c, const Box& box, const DrawState& state);
void fish_dish(Ctx& c, const Box& box, const DrawState& state);
void blossom_jug(Ctx& c, const Box& box, const DrawState& state);
void lavender_pot(Ctx& c, const Box& box, const DrawState& state);
void lullaby_box(Ctx& c, const Box& box, const DrawState& state);
void sun_mirror(Ctx& c, const Box& box, const DrawState& state);
void wellies(Ctx& c, const Box& box, const DrawState& state);
void bird_book(Ctx& c, const Box& box, const DrawState& state);

// Pairs the name of a thing with its painter. The entries marked ANIMATED have painters that read
// state.t, so their picture changes with time. The other three painters leave their DrawState
// parameter unnamed and draw the same picture for the same box.
inline constexpr ThingArt CURIOS[] = {
    {"drip_bowl",     drip_bowl, ANIMATED},
    {"drip_fountain", drip_fountain, ANIMATED},
    {"fish_dish",     fish_dish},
    {"blossom_jug",   blossom_jug, ANIMATED},
    {"lavender_pot",  lavender_pot, ANIMATED},
    {"lullaby_box",   lullaby_box, ANIMATED},
    {"sun_mirror",    sun_mirror, ANIMATED},
    {"wellies",       wellies},
    {"bird_book",     bird_book},
};

}  // namespace tuft::den
