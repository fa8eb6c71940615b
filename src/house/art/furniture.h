// Paints the human's furniture, seen from above and slightly from the front.
//
//     paint_piece(c, piece, {.room = &room, .seed = plan.seed});
//
// The picture depends only on these arguments and isn't animated, so a page can record it once.
//
// Furniture in which a figure sits or lies, such as beds and baskets, is painted in two parts. The figure is drawn in
// between:
//
//     paint_piece(c, bed, {.room = &room, .seed = plan.seed, .part = PieceOptions::Part::back});   // sheet and pillow
//     figures.draw_human(c);
//     paint_piece(c, bed, {.room = &room, .seed = plan.seed, .part = PieceOptions::Part::front});  // the blanket
#pragma once
#include <string_view>

#include "canvas/ctx.h"
#include "house/simulation/plan.h"

namespace tuft::house {

struct PieceOptions {
    // `back` is the part behind the figure that uses the piece, and `front` the part in front of the figure.
    enum class Part : uint8_t { whole, back, front };

    const Room* room = nullptr;  // the room that the piece is in; some pieces have their back to the nearer side wall
    uint32_t seed = 0;           // the seed of the house, which chooses colours and details
    Part part = Part::whole;
    bool lit = false;            // whether the piece's lamp is on, if it has one
    bool occupied = false;       // whether somebody sits or lies in the piece; an armchair then has no loose cushion
    double snow = 0;             // how much snow lies on garden furniture, 0 to 1
};

// Paints furniture that stands on the floor, lies flat on it, or hangs on the north wall, at its place in the house.
void paint_piece(Ctx& c, const Piece& piece, const PieceOptions& options);

// Returns whether the piece stands upright on the floor, so that it can hide a figure behind it. Returns false for flat
// pieces such as rugs, for pieces on the wall, and for stairs.
bool stands_on_floor(const Piece& piece);
// Returns whether furniture of this kind is painted in two parts, with a figure in between.
bool has_two_parts(std::string_view kind);
// Returns whether the Fip lies between the furniture's two parts during a nap. On all other furniture, it lies on top.
bool fip_lies_inside(std::string_view kind);

}  // namespace tuft::house
