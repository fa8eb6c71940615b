// The shape of things, known without drawing them: how high each rises, where the Fip sits on it, and which of them shine at night.
// Drawing and playing use the same numbers.
#pragma once
#include <optional>

#include "base/geometry.h"
#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft::den {

// Units by which its picture rises above the back edge of its cells; 0 for what lies flat or hangs on the wall.
double thing_height(ThingId id);

// Where the Fip sits or lies on it, from the middle of its front edge; up is negative, and a mirrored thing has it on the other side.
// Every object that is used from on top has such a place. On a rug the Fip stands like on the floor.
std::optional<Vec2> seat_offset(ThingId id);

// To which side the head of whoever sleeps there lies, where a bed has a head end: −1 left, 1 right, and a mirrored thing has it on the other side; else 0.
int head_side(ThingId id);
// Whether it has a roof over the seat: there is no room to sit up.
bool has_roof(ThingId id);

// Light that a thing gives at night: so far above the middle of its cells, and so wide.
struct Lamp {
    double y = 0, radius = 0;  // up is negative
};
std::optional<Lamp> lamp_of(ThingId id);

// A bowl's opening, an oval; what hangs lower is hidden by the bowl's front.
struct BowlOpening {
    Vec2 middle, half_size;  // its middle, from the middle of the thing's front edge, and half its size
    double rim_width = 0;    // how far the bowl reaches beyond it at each side
};
std::optional<BowlOpening> bowl_opening(ThingId id);

// The point from which a placed thing is drawn: the middle of its front edge, or of its upper edge on the wall.
// `column`: where its room begins, in columns of the whole den.
Vec2 item_origin(const DenItem& item, int column);
// Where the Fip sits on it, in the den's world; nothing for a thing without a seat.
std::optional<Vec2> item_seat(const DenItem& item, int column);

}  // namespace tuft::den
