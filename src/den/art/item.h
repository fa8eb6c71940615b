// Draws the things of the den, placed ones and single ones.
#pragma once
#include "den/art/thing.h"

namespace tuft::den {

// The box in which a placed thing is painted: its cells on the floor, as they are turned; its part of the band on the wall.
Box box_of(const DenItem& item);

// A thing by itself, painted into its box around (0, 0).
void draw_single_thing(Ctx& c, ThingId id, const Box& box, DrawState state);
// A thing where it stands in the den's world, mirrored if it is turned so, moved, tilted and squashed by its motion.
// `column`: where its room begins, in columns of the whole den.
void draw_placed_thing(Ctx& c, const DenItem& item, int column, const DrawState& state);
// The front of a bowl that stands there: what hides the chin of whoever eats from it.
void draw_bowl_front(Ctx& c, const DenItem& item, int column, const DrawState& state);

}  // namespace tuft::den
