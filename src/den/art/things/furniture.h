// Painters of the scratching post, the cat tree and the television.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void post_scratch(Ctx& c, const Box& box, const DrawState& state);
void cat_tree(Ctx& c, const Box& box, const DrawState& state);
void tv_birds(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt FURNITURE[] = {
    {"post_scratch", post_scratch, ANIMATED},
    {"cat_tree",     cat_tree, ANIMATED},
    {"tv_birds",     tv_birds, ANIMATED},
};

}  // namespace tuft::den
