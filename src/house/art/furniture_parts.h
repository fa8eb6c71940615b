// Parts for painting furniture: boards, drawers and doors, cushions and fabrics, baskets and books.
//
// In all functions, `seed` chooses random details, so that two parts of the same kind look different. `r` is the corner
// radius.
#pragma once
#include "base/function_ref.h"
#include "house/art/thing.h"

namespace tuft::house {

inline constexpr Colour WOOD = "#D79A6A", WHITE = "#FBF6F1", BRASS = "#F2C063", STEEL = "#D5CFD9";

// ---- Shadows on the floor

// Draws the shadow of furniture that stands on this part of the floor.
void contact_shadow(Ctx& c, const Rect& floor);
void contact_shadow(Ctx& c, const Oval& foot);
// Draws the fainter shadow of furniture on thin legs.
void thin_contact_shadow(Ctx& c, const Rect& floor);

// ---- Wood

// Draws wood grain along the board's longer side, unless the board is painted white. The grain isn't clipped to the
// board. So call this function in the `pattern` of a `cel` shape, which clips it.
void wood_grain(Ctx& c, const Rect& board, Colour wood, uint64_t seed);
// Draws a board with its grain. `pattern` adds something on top, clipped to the board.
void board(Ctx& c, const Rect& box, double r, Colour wood, uint64_t seed, DrawFunctionRef pattern = {});
// Draws the front and the top of a cupboard. `on_front` adds doors or drawers, clipped to the front. `on_top` adds
// things on the top, clipped to the top.
void cupboard_body(Ctx& c, const PieceView& view, Colour wood, DrawFunctionRef on_front = {},
                   DrawFunctionRef on_top = {});
// Draws the front of a door or drawer.
void panel(Ctx& c, const Rect& box, Colour wood);
void knob(Ctx& c, Vec2 at, Colour metal = BRASS);
void handle(Ctx& c, Vec2 at, double half_width, Colour metal = BRASS);
void leg(Ctx& c, Vec2 foot, double height, Colour wood, double width = 6);

// ---- Fabric

enum class Weave : uint8_t { plain, dots, stripes, checks, stars, hearts };
// Draws a fabric's pattern. The pattern isn't clipped to the cloth. So call this function in the `pattern` of a `cel`
// shape, which clips it.
void weave_pattern(Ctx& c, const Rect& cloth, Colour colour, Weave weave);
// Draws an upholstered block, such as a seat. `top` is its upper surface. Its front is below that, and `front_height`
// high. `on_top` adds something, clipped to the whole block.
void padded_block(Ctx& c, const Rect& top, double front_height, double r, Colour colour, DrawFunctionRef on_top = {});
// Draws a seat or back cushion. `pattern` adds something on top, clipped to the cushion.
void cushion(Ctx& c, const Rect& box, double r, Colour colour, DrawFunctionRef pattern = {});
// Draws a loose scatter cushion around its middle, turned by `angle`.
void scatter_cushion(Ctx& c, Vec2 middle, double size, double angle, Colour colour, Weave weave);

// ---- Round furniture

// A cylinder that stands upright, such as a stool, a basket or a pot.
struct Drum {
    Oval top, foot;

    // Returns a drum that is as wide and high as the piece. `flatness` is the height of its two ovals, relative to
    // their width. The ovals are flatter if the piece isn't deep enough.
    static Drum of(const PieceView& view, double flatness = 0.6);
};
// Draws the drum's side, without its top. `pattern` adds something, clipped to the side.
void drum(Ctx& c, const Drum& drum, Colour colour, DrawFunctionRef pattern = {});

// Draws a wicker basket in which the Fip can lie. `paint_lining` paints the cushion or laundry under the Fip, inside
// the basket's opening.
void basket(Ctx& c, const PieceView& view, FunctionRef<void(Ctx&, const Oval& opening)> paint_lining);

// ---- Books

// Fills a shelf with books, seen from the spine.
void book_spines(Ctx& c, const Rect& shelf, uint64_t seed);

}  // namespace tuft::house
