// What stands about in a den that has been played for: things to drink from, to sniff at, and to look at.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void drip_bowl(Ctx& c, const Box& box, const Show& show);
void drip_fountain(Ctx& c, const Box& box, const Show& show);
void fish_dish(Ctx& c, const Box& box, const Show& show);
void blossom_jug(Ctx& c, const Box& box, const Show& show);
void lavender_pot(Ctx& c, const Box& box, const Show& show);
void lullaby_box(Ctx& c, const Box& box, const Show& show);
void sun_mirror(Ctx& c, const Box& box, const Show& show);
void wellies(Ctx& c, const Box& box, const Show& show);
void bird_book(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt CURIOS[] = {
    {"drip_bowl",     drip_bowl, ALIVE},
    {"drip_fountain", drip_fountain, ALIVE},
    {"fish_dish",     fish_dish},
    {"blossom_jug",   blossom_jug, ALIVE},
    {"lavender_pot",  lavender_pot, ALIVE},
    {"lullaby_box",   lullaby_box, ALIVE},
    {"sun_mirror",    sun_mirror, ALIVE},
    {"wellies",       wellies},
    {"bird_book",     bird_book},
};

}  // namespace tuft::den
