// The sizes of the furniture. Its painters use them, and the simulation does too: for taps, for naps on furniture, and
// to know what is hidden behind a piece.
#pragma once
#include <string_view>

#include "base/geometry.h"
#include "house/simulation/plan.h"

namespace tuft::house {

// All sizes are in units.
struct PieceShape {
    std::string_view kind;
    double height = 0;        // from the floor to its top; 0 for flat things
    double inset = 4;         // distance to the edges of its cells
    bool is_round = false;
    double front_height = 0;  // height at which a cupboard's front is drawn; 0 for all other furniture
};
const PieceShape& shape_of(std::string_view kind);

// The sides of a piece that can be seen, in units of the house:
//
//     +-------+
//     |  top  |
//     +-------+
//     | front |  front_height
//     +-------+
struct VisibleSides {
    Rect top;
    double front_height = 0;
};
VisibleSides visible_sides(const Piece& piece);
inline Rect top_of(const Piece& piece) { return visible_sides(piece).top; }

// Returns the point where the Fip lies on the piece, in units of the house.
Vec2 fip_seat(const Piece& piece);

}  // namespace tuft::house
