// Furnishings for any room: house plants, books, shelves, chests of drawers and framed pictures.
#pragma once
#include "art/props.h"

namespace tuft {

// ---- plants

struct HousePlant {
    bool has_long_leaves = false;  // true for long upright leaves, false for short ones that spread out
    Colour pot = "#EFA07E";
    double size = 1;               // at 1, the pot is 16 units wide
};
// Draws a plant in a pot. `base` is the middle of the pot's lower edge.
void house_plant(Ctx& c, Vec2 base, const HousePlant& plant = {});
// Draws a shoot with leaves that hangs down from `from`, a point on a pot. The sine of `bend` is how far the shoot
// curves to the side: π/2 is a curve to the right, −π/2 is a curve to the left, and 0 is straight.
void trailing_plant(Ctx& c, Vec2 from, double length, double bend);

// ---- furniture

struct StandingBooks {
    double height = 26;       // height of the tallest book, in units
    double width = 1;         // factor for the thickness of each book
    bool last_leans = false;  // whether the last book leans against the others
};
// Draws a row of books, one for each colour. `base` is the lower left corner of the row.
void standing_books(Ctx& c, Vec2 base, std::initializer_list<Colour> colours, const StandingBooks& books = {});
// Draws a shelf on two brackets, from x1 to x2. Its upper edge is at y.
void wall_shelf(Ctx& c, double x1, double x2, double y);
// Draws a chest of drawers. Its legs stand on the lower edge of `box`, and its top is 7 units wider on each side.
void chest_of_drawers(Ctx& c, const Rect& box, int drawers, Colour wood);

// ---- pictures

enum class PictureMotif : uint8_t { hills, fip, fish, heart };
struct PictureFrame {
    Colour wood = PALETTE.cream;
    double width = 5;  // width of the wood on each side, in units
};
void framed_picture(Ctx& c, const Rect& frame, PictureMotif motif, const PictureFrame& look = {});
// Draws a frame around any other picture. `paint` draws the picture. Its argument is the rectangle inside the frame, to
// which the picture is clipped.
void framed_picture(Ctx& c, const Rect& frame, FunctionRef<void(Ctx&, const Rect&)> paint,
                    const PictureFrame& look = {});

}  // namespace tuft
