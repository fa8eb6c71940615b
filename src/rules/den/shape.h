// The parts of a thing's shape that the rules need, such as its height and the place where the Fip sits on it. The
// drawing code uses the same numbers.
//
// Positions are in units from the thing's origin, which is on the floor, in the middle of the thing's front edge. y is
// negative above it. They are for a thing that isn't mirrored.
#pragma once
#include <optional>

#include "base/geometry.h"
#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft::den {

// Returns how far a thing's picture reaches above the back edge of its cells, in units. Returns 0 for rugs and for
// things on the wall.
double thing_height(ThingId id);

// Returns where the Fip sits or lies on an object. Returns nullopt for things that the Fip uses from beside or below,
// and for rugs, on which it stands as on the floor.
std::optional<Vec2> seat_offset(ThingId id);

// Returns the side of a bed on which the Fip's head has to be: −1 left, 1 right, 0 if both sides will do.
int head_side(ThingId id);
// Returns whether a roof above the seat keeps the Fip from sitting up.
bool has_roof(ThingId id);

// The light that a thing gives at night, in units.
struct Lamp {
    double y = 0;       // y of the light, measured from the middle of the thing's cells
    double radius = 0;
};
std::optional<Lamp> lamp_of(ThingId id);

// The oval opening of a bowl. The bowl's front hides anything below the lower half of the oval, such as the
// Fip's chin.
struct BowlOpening {
    Vec2 middle;
    Vec2 half_size;
    double rim_width = 0;  // width of the rim on the left and on the right of the opening
};
std::optional<BowlOpening> bowl_opening(ThingId id);

// Returns the origin of a placed thing in the den's world: the middle of its front edge or, for a thing on the wall, of
// its upper edge. `room_column` is the column of the whole den where the thing's room begins: see
// DenLayout::room_columns.
Vec2 item_origin(const DenItem& item, int room_column);
// Returns where the Fip sits on a placed thing, in the den's world. Returns nullopt if the thing has no seat.
std::optional<Vec2> item_seat(const DenItem& item, int room_column);

}  // namespace tuft::den
