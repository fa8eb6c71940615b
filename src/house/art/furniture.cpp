#include "house/art/furniture.h"

#include <algorithm>

#include "house/art/furniture_parts.h"
#include "house/art/render_options.h"
#include "house/simulation/shapes.h"

namespace tuft::house {

static const PieceArt* art_of(std::string_view kind) {
    for (const std::span<const PieceArt> family : {SEATS, BEDS, CUPBOARDS, KITCHEN, LAUNDRY, SMALL, GARDEN, FLAT, HANGING})
        if (const auto found = std::ranges::find(family, kind, &PieceArt::kind); found != family.end()) return &*found;
    return nullptr;
}

bool stands(const Piece& piece) { return piece.layer == Piece::Layer::object && piece.kind != "stairs"; }

static PieceArt::Room inside(std::string_view kind) {
    const PieceArt* art = art_of(kind);
    return art ? art->inside : PieceArt::Room::none;
}
bool has_seat(std::string_view kind) { return inside(kind) != PieceArt::Room::none; }
bool holds_fip(std::string_view kind) { return inside(kind) == FOR_FIP; }

// ---- what the houses' carpenters and upholsterers like

Colour PieceView::wood(Colour usual) const {
    struct Stain {
        Colour colour;
        double strength;
    };
    static constexpr Stain STAINS[] = {{"#D79A6A", 0}, {"#F3C892", 0.5}, {"#A86A4C", 0.45}, {"#F6E4D2", 0.62}, {"#E0A08C", 0.4}};
    const Stain& stain = same_of(STAINS, "wood");
    return mix(usual, stain.colour, stain.strength);
}

Colour PieceView::cloth(Colour usual) const {
    static constexpr Colour DYES[] = {"#F2A6A2", "#9CCFB9", "#93C9E8", "#C9B0DE", "#F3C46C", "#EFA07E"};
    const size_t dye = common(piece.kind == "armchair" ? "sofa" : piece.kind) % (std::size(DYES) + 2);
    return dye < std::size(DYES) ? mix(usual, DYES[dye], 0.85) : usual;
}

// ----

void paint_piece(Ctx& c, const Piece& piece, const PieceOptions& options) {
    const PieceShape& shape = shape_of(piece.kind);
    const auto [top, front] = visible_sides(piece);
    const PieceView view = {.piece = piece, .options = options, .w = top.w, .d = top.h, .h = front, .plain = HouseRenderOptions::chosen().plain};
    const auto kept = c.scoped_save();
    c.translate((piece.x + 0.5 * piece.w) * CELL_SIZE, (piece.y + piece.h) * CELL_SIZE - shape.inset);
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    const bool outdoors = options.room && options.room->is_outdoor;
    if (const PieceArt* art = art_of(piece.kind == "lamp" && outdoors ? "lantern" : piece.kind)) art->paint(c, view);
}

}  // namespace tuft::house
