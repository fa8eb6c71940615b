// Draws the things of the den, either at their places in a room or alone, for icons.
#pragma once
#include "den/art/thing.h"

namespace tuft::den {

// Returns the box for a thing's painter. Its size depends on how the thing is turned.
Box box_of(const DenItem& item);

// Draws a thing by itself. The point (0, 0) of its box (see Box) is at the origin of `c`.
void draw_single_thing(Ctx& c, ThingId id, const Box& box, DrawState state);

// For the following functions, `room_column` is the column of the whole den where the thing's room begins: see
// DenLayout::room_columns.

// Draws a thing at its place in the den's world, mirrored if it is turned that way. A thing on the floor is also moved,
// tilted and squashed as `state.motion` says.
void draw_placed_thing(Ctx& c, const DenItem& item, int room_column, const DrawState& state);
// Draws the front of a bowl over the Fip that eats from it, so that the Fip's chin is in the bowl. Does nothing for
// other things.
void draw_bowl_front(Ctx& c, const DenItem& item, int room_column, const DrawState& state);

}  // namespace tuft::den
