// The furniture of the house, seen from above and a little from the front. One cell is CELL_SIZE wide.
//
//     paint_piece(c, piece, {.room = &room, .seed = plan.seed});
//
// A picture follows from its arguments alone, and nothing in it moves: a page records each piece once. What somebody lies or sits in
// is recorded in two parts, and whoever it is comes between them:
//
//     place(behind);    // {.part = PieceOptions::Part::behind}: the bed, its sheet and pillow
//     draw_human(c);    // in the house's own units, as if there were no bed
//     place(before);    // {.part = PieceOptions::Part::before}: the blanket
#pragma once
#include <string_view>

#include "canvas/ctx.h"
#include "house/simulation/plan.h"

namespace tuft::house {

struct PieceOptions {
    enum class Part : uint8_t { whole, behind, before };  // all of it, or what lies behind or before whoever is in it

    const Room* room = nullptr;  // where it is: colours and sides follow the room
    uint32_t seed = 0;           // the house's: no two of a kind are quite alike
    Part part = Part::whole;
    bool lit = false;            // its lamp burns
    bool occupied = false;       // somebody is in it: the blanket is drawn up, the cushions are pressed
    double snow = 0;             // lies on it, 0 to 1
};

// Whatever belongs to a room: what stands, lies flat or hangs on the north wall.
void paint_piece(Ctx& c, const Piece& piece, const PieceOptions& options);

bool stands(const Piece& piece);        // and hides who is behind it; all else belongs to floor and wall
bool has_seat(std::string_view kind);   // it has two parts, with room for somebody between them: for the human,
bool holds_fip(std::string_view kind);  // or for the Fip, which lies upon all else

}  // namespace tuft::house
