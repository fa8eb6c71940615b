// What furniture is made of: boards, drawers and doors, cushions and blankets.
#pragma once
#include "base/function_ref.h"
#include "house/art/thing.h"

namespace tuft::house {

inline constexpr Colour WOOD = "#D79A6A", WHITE = "#FBF6F1", BRASS = "#F2C063", STEEL = "#D5CFD9";

// The shadow under what stands on this part of the floor.
void contact_shadow(Ctx& c, const Rect& floor);
void thin_contact_shadow(Ctx& c, const Rect& floor);  // of what stands on thin legs
void contact_shadow(Ctx& c, const Oval& foot);

// ---- wood

// The lines in a board along its longer side; for the pattern of a part.
void grain(Ctx& c, const Rect& board, Colour wood, uint64_t which);
// A board with its grain, and what else is on it.
void board(Ctx& c, const Rect& box, double r, Colour wood, uint64_t which, DrawFunctionRef on = {});
// The body of a cupboard: front and upper side. `on_front` paints doors or drawers, cut to the front.
void cupboard_body(Ctx& c, const PieceView& view, Colour wood, DrawFunctionRef on_front = {},
                   DrawFunctionRef on_top = {});
// Doors and drawers, as panels let into a front.
void panel(Ctx& c, const Rect& box, Colour wood);
void knob(Ctx& c, Vec2 at, Colour metal = BRASS);
void handle(Ctx& c, Vec2 at, double half, Colour metal = BRASS);
// A short leg; `at` is the middle of its foot.
void leg(Ctx& c, Vec2 at, double height, Colour wood, double width = 6);

// ---- cloth

enum class Weave : uint8_t { even, dots, stripes, checks, stars, hearts };
// For the pattern of a part: what is woven into it.
void weave_pattern(Ctx& c, const Rect& cloth, Colour colour, Weave weave);
// A stuffed block: its upper side, and below that its front, so high.
void padded_block(Ctx& c, const Rect& top, double high, double r, Colour colour, DrawFunctionRef on_top = {});
// A stuffed cushion, seen from above.
void cushion(Ctx& c, const Rect& box, double r, Colour colour, DrawFunctionRef on = {});
// A small one that was thrown there.
void thrown_cushion(Ctx& c, Vec2 at, double size, double turned, Colour colour, Weave weave);

// ---- round things

// The side and the upper oval of a drum: a stool, a basket, a pot.
struct Drum {
    Oval top, foot;

    static Drum of(const PieceView& view, double flat = 0.6);  // as wide as its floor
};
void drum(Ctx& c, const Drum& d, Colour side, DrawFunctionRef on = {});

// A woven basket that the Fip can lie in; `inside` paints what lies in its opening, where the Fip lies upon it.
void basket(Ctx& c, const PieceView& view, FunctionRef<void(Ctx&, const Oval& opening)> inside);

// ---- what stands about

// The spines of books that fill a shelf.
void book_spines(Ctx& c, const Rect& shelf, uint64_t which);

}  // namespace tuft::house
