// How much room the things of the house take: who naps on one, lies in one or taps one needs it as well as who paints it.
#pragma once
#include <string_view>

#include "base/geometry.h"
#include "house/simulation/plan.h"

namespace tuft::house {

struct PieceShape {
    std::string_view kind;
    double height = 0;        // of its top above the floor, in units
    double inset = 4;         // how far it keeps from the edges of its cells
    bool is_round = false;
    double front_height = 0;  // of a cupboard: how high its front is seen, where that is more than its height
};
const PieceShape& shape_of(std::string_view kind);  // what lies flat has no height

// What one sees of a piece: its upper side, and below it its front, so high. A cupboard is never deeper than a cell: where it takes two, it stands
// in the back one. A low one, at a north wall or beside a door, hardly reaches above its cells.
struct VisibleSides {
    Rect top;
    double front_height = 0;
};
VisibleSides visible_sides(const Piece& piece);
inline Rect top_of(const Piece& piece) { return visible_sides(piece).top; }
Vec2 fip_seat(const Piece& piece); // where the Fip lies on it

}  // namespace tuft::house
