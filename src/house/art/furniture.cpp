/*
 * Paints a piece of furniture by looking up its kind in the painter tables and running the painter
 * found there, with the origin moved to the piece's front edge. The same lookup answers whether a
 * kind has two parts and whether the Fip lies between them. A kind without a painter paints
 * nothing and counts as having one part.
 */
#include "house/art/furniture.h"

#include <algorithm>

#include "house/art/furniture_parts.h"
#include "house/art/render_options.h"
#include "house/simulation/shapes.h"

namespace tuft::house {

// Returns null if this kind has no painter.
static const PiecePainter* find_painter(std::string_view kind) {
    // The first match wins, so a kind listed in two tables gets the painter of the earlier one.
    for (const std::span<const PiecePainter> table :
         {SEAT_PAINTERS, BED_PAINTERS, CUPBOARD_PAINTERS, KITCHEN_PAINTERS, LAUNDRY_PAINTERS, HOUSEHOLD_PAINTERS,
          GARDEN_PAINTERS, FLAT_PAINTERS, HANGING_PAINTERS}) {
        const auto found = std::ranges::find(table, kind, &PiecePainter::kind);
        if (found != table.end()) return &*found;
    }
    return nullptr;
}

static PiecePainter::Occupant occupant_of(std::string_view kind) {
    const PiecePainter* painter = find_painter(kind);
    return painter ? painter->occupant : PiecePainter::Occupant::none;
}

bool stands_on_floor(const Piece& piece) { return piece.layer == Piece::Layer::object && piece.kind != "stairs"; }
bool has_two_parts(std::string_view kind) { return occupant_of(kind) != PiecePainter::Occupant::none; }
bool fip_lies_inside(std::string_view kind) { return occupant_of(kind) == FOR_FIP; }

Colour PieceView::wood(Colour unstained) const {
    struct Stain {
        Colour colour;
        double strength;
    };
    static constexpr Stain STAINS[] = {
        {"#D79A6A", 0}, {"#F3C892", 0.5}, {"#A86A4C", 0.45}, {"#F6E4D2", 0.62}, {"#E0A08C", 0.4}};
    const Stain& stain = choose_for_house(STAINS, "wood");
    return mix(unstained, stain.colour, stain.strength);
}

Colour PieceView::cloth(Colour usual) const {
    static constexpr Colour DYES[] = {"#F2A6A2", "#9CCFB9", "#93C9E8", "#C9B0DE", "#F3C46C", "#EFA07E"};
    constexpr size_t UNDYED_CHOICES = 2;  // in two of eight houses on average, the cloth has its usual colour
    const std::string_view trait = piece.kind == "armchair" ? "sofa" : piece.kind;  // an armchair matches the sofa
    // The remainder runs from 0 to 7. For example, 2 picks the third dye, while 6 and 7 lie past
    // the end of DYES and keep the usual colour.
    const size_t dye = house_seed_for(trait) % (std::size(DYES) + UNDYED_CHOICES);
    return dye < std::size(DYES) ? mix(usual, DYES[dye], 0.85) : usual;
}

void paint_piece(Ctx& c, const Piece& piece, const PieceOptions& options) {
    const bool outdoors = options.room && options.room->is_outdoor;
    // Only the painter changes outdoors: `view.piece` and the inset below still go by the kind
    // "lamp".
    const std::string_view kind = piece.kind == "lamp" && outdoors ? "lantern" : piece.kind;
    const PiecePainter* painter = find_painter(kind);
    if (!painter) return;

    const VisibleSides sides = visible_sides(piece);
    const PieceView view = {.piece = piece,
                            .options = options,
                            .w = sides.top.w,
                            .d = sides.top.h,
                            .h = sides.front_height,
                            .plain = HouseRenderOptions::chosen().plain};
    const double inset = shape_of(piece.kind).inset;
    // Painters draw upwards from here, into negative y. A piece with x = 2 and w = 2 has its
    // origin at 3 * CELL_SIZE.
    const Vec2 front_middle{(piece.x + 0.5 * piece.w) * CELL_SIZE, (piece.y + piece.h) * CELL_SIZE - inset};
    const auto kept = c.scoped_save();
    c.translate(front_middle.x, front_middle.y);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    painter->paint(c, view);
}

}  // namespace tuft::house
