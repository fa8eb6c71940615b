// What stands about for the Fip to scratch, climb and watch.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void post_scratch(Ctx& c, const Box& box, const Show& show);
void cat_tree(Ctx& c, const Box& box, const Show& show);
void tv_birds(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt FURNITURE[] = {
    {"post_scratch", post_scratch, ALIVE},
    {"cat_tree",     cat_tree, ALIVE},
    {"tv_birds",     tv_birds, ALIVE},
};

}  // namespace tuft::den
