// The shape of things as far as the rules need it: how high a thing is, where the Fip sits on it, whether it gives
// light. The drawing code uses the same numbers.
//
// Positions are in units from the thing's origin, the middle of its front edge on the floor. y is negative above it.
// They are given for a thing that isn't mirrored.
#pragma once
#include <optional>

#include "base/geometry.h"
#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft::den {

// Returns how far a thing's picture reaches above the back edge of its cells, in units. 0 for rugs and for things on
// the wall.
double thing_height(ThingId id);

// Returns where the Fip sits or lies on an object. nullopt if it uses the thing from beside or below, or if the thing
// lies flat: on a rug the Fip stands as on the floor.
std::optional<Vec2> seat_offset(ThingId id);

// Returns on which side of a bed the Fip's head must be: −1 left, 1 right, 0 if both will do.
int head_side(ThingId id);
// Returns whether a roof above the seat keeps the Fip from sitting up.
bool has_roof(ThingId id);

// The light that a thing gives at night.
struct Lamp {
    double y = 0;       // from the middle of the thing's cells, not from its origin
    double radius = 0;
};
std::optional<Lamp> lamp_of(ThingId id);

// The oval opening of a bowl. The bowl's front hides anything below the lower half of the oval, such as the
// Fip's chin.
struct BowlOpening {
    Vec2 middle;
    Vec2 half_size;
    double rim_width = 0;  // width of the bowl's rim on the left and on the right of the opening
};
std::optional<BowlOpening> bowl_opening(ThingId id);

// Returns the origin of a placed thing in the den's world: the middle of its front edge, or of its upper edge if it is
// on the wall. `room_column` is the column of the whole den where the thing's room begins: see DenLayout::room_columns.
Vec2 item_origin(const DenItem& item, int room_column);
// Returns where the Fip sits on a placed thing, in the den's world. nullopt if the thing has no seat.
std::optional<Vec2> item_seat(const DenItem& item, int room_column);

}  // namespace tuft::den
