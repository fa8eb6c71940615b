// Paints the human's furniture, seen from above and slightly from the front.
//
//     paint_piece(c, piece, {.room = &room, .seed = plan.seed});
//
// The picture depends only on these arguments and doesn't move, so a page can record it once.
//
// Beds, chairs, baskets and the like are painted in two parts, and the figure that uses them is drawn in between:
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
    // `back` is the part behind the sitter or sleeper, and `front` the part in front of them.
    enum class Part : uint8_t { whole, back, front };

    const Room* room = nullptr;  // the room that the piece is in. Some pieces turn their back to the nearer side wall
    uint32_t seed = 0;           // the house's seed: it chooses colours and details
    Part part = Part::whole;
    bool lit = false;            // whether its lamp is on
    bool occupied = false;       // whether somebody is in it: an armchair's loose cushion is then left out
    double snow = 0;             // how much snow lies on it, 0 to 1
};

// Paints furniture that stands on the floor, lies flat on it, or hangs on the north wall, at its place in the house.
void paint_piece(Ctx& c, const Piece& piece, const PieceOptions& options);

// Whether the piece can hide a figure behind it. Rugs, pictures and stairs can't.
bool stands_on_floor(const Piece& piece);
// Whether this kind is painted in two parts.
bool has_two_parts(std::string_view kind);
// Whether the Fip lies between the two parts when it naps there. On any other furniture it lies on top.
bool fip_lies_inside(std::string_view kind);

}  // namespace tuft::house
