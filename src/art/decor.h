// What makes a room somebody's own: plants, books and pictures, on shelves and on walls.
#pragma once
#include "art/props.h"

namespace tuft {

// A plant in its pot, some 16 wide; `base` is the middle of the pot's bottom.
struct HousePlant {
    bool has_long_leaves = false;  // long ones, not round leaves
    Colour pot = "#EFA07E";
    double size = 1;
};
void house_plant(Ctx& c, Vec2 base, const HousePlant& plant = {});
// What hangs down from a pot, so long, and to which side by `bend`.
void trailing_plant(Ctx& c, Vec2 from, double length, double bend);

// Books side by side, to the right of `base`.
struct StandingBooks {
    double height = 26;  // the highest
    double width = 1;    // how thick they are
    bool last_leans = false;
};
void standing_books(Ctx& c, Vec2 base, std::initializer_list<Colour> colours, const StandingBooks& books = {});
// A board on two brackets.
void wall_shelf(Ctx& c, double x1, double x2, double y);

// A chest of drawers on short legs, which stand on the lower edge of `box`; its top juts out by 7.
void chest_of_drawers(Ctx& c, const Rect& box, int drawers, Colour wood);

enum class PictureMotif : uint8_t { hills, fip, fish, heart };
struct PictureFrame {
    Colour wood = PALETTE.cream;
    double width = 5;  // of its sides
};
void framed_picture(Ctx& c, const Rect& frame, PictureMotif motif, const PictureFrame& look = {});
// With another motif: `paint` gets what the frame leaves free.
void framed_picture(Ctx& c, const Rect& frame, FunctionRef<void(Ctx&, const Rect&)> paint,
                    const PictureFrame& look = {});

}  // namespace tuft
