// The sizes of the furniture. The painters use them. The simulation needs them to find the piece that the player taps,
// the place on a piece where the Fip naps, and the cells that a high piece hides.
#pragma once
#include <string_view>

#include "base/geometry.h"
#include "house/simulation/plan.h"

namespace tuft::house {

// The shape of one kind of furniture. All sizes are in units of the house.
struct PieceShape {
    std::string_view kind;
    double height = 0;        // from the floor to the top of the piece; 0 for flat things
    double inset = 4;         // margin between the piece and the edges of its cells
    bool is_round = false;
    // Visible height of a cupboard's front, which is larger than `height`, so that the front covers a part of the top.
    // 0 for all other furniture.
    double front_height = 0;
};
const PieceShape& shape_of(std::string_view kind);  // returns a flat shape for kinds that aren't in the table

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

// Returns the place of the Fip's feet when it naps on the piece, in units of the house.
Vec2 napping_feet_on(const Piece& piece);

}  // namespace tuft::house
