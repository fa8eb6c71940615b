#include "house/simulation/shapes.h"

#include <algorithm>

namespace tuft::house {

static constexpr PieceShape SHAPES[] = {
    {"box", 16},
    {"coatstand", 34, 4, true},
    {"shoerack", 12},
    {"sofa", 16},
    {"armchair", 16},
    {"woolbasket", 12, 4, true},
    {"robovac", 6, 12, true},
    {"plant", 14, 12, true},
    {"lamp", 30, 12, true},
    {"sink", 22, 4, false, 25},
    {"counter", 22, 4, false, 25},
    {"fridge", 34, 4, false, 55},
    {"table", 14},
    {"bed", 12},
    {"single", 12},
    {"bedside", 16, 4, false, 20},
    {"wardrobe", 34, 4, false, 57},
    {"dresser", 20, 4, false, 31},
    {"drawers", 18, 4, false, 31},
    {"chest", 16, 4, false, 25},
    {"chaise", 12},
    {"perch", 30, 10, true},
    {"desk", 18},
    {"chair", 12, 10, true},
    {"beanbag", 12, 6, true},
    {"bookcase", 34, 4, false, 55},
    {"shelving", 30, 4, false, 52},
    {"printer", 14, 4, false, 20},
    {"basket", 14, 6, true},
    {"washer", 24, 4, false, 36},
    {"dryer", 24, 4, false, 36},
    {"airing", 20},
    {"rack", 20},
    {"bath", 16},
    {"basin", 20},
    {"loo", 14, 8, true},
    {"boxes", 22},
    {"crate", 16, 4, false, 25},
    {"boiler", 30, 4, false, 50},
    {"paint", 12, 10, true},
    {"basket2", 14, 6, true},
    {"flowers", 6},
    {"tree", 26},
    {"feeder", 26, 14, true},
};
static constexpr PieceShape FLAT;

const PieceShape& shape_of(std::string_view kind) {
    const auto found = std::ranges::find(SHAPES, kind, &PieceShape::kind);
    return found == std::end(SHAPES) ? FLAT : *found;
}

VisibleSides visible_sides(const Piece& piece) {
    constexpr double C = CELL_SIZE;
    const PieceShape& shape = shape_of(piece.kind);
    const bool cupboard = shape.front_height > 0, high = shape.front_height > 40;
    const double cells = cupboard ? 1 : piece.h, bottom = (piece.y + cells) * C - shape.inset;
    double front = std::max(shape.height, shape.front_height), whole = cells * C - 2 * shape.inset + shape.height;
    if (piece.is_drawn_low) {
        whole = std::min(whole, cells * C - shape.inset + (high ? 12 : piece.h > 2 ? -7 : 3));  // a bed's head is higher than its pillows
        front = std::min(front, whole - 9);
    }
    return {{piece.x * C + shape.inset, bottom - whole, piece.w * C - 2 * shape.inset, whole - front}, front};
}

Vec2 fip_seat(const Piece& piece) {
    const Rect top = top_of(piece);
    if (shape_of(piece.kind).is_round) {  // in the middle of an oval that is as flat as it is drawn
        const double ry = std::min(0.5 * top.h, 0.4 * top.w);
        return {top.centre().x, top.bottom() - 0.45 * ry};
    }
    if (piece.kind == "bed")  // at the human's feet
        return piece.h >= piece.w ? Vec2{top.centre().x, top.y + 0.82 * top.h} : Vec2{top.x + 0.78 * top.w, top.y + 0.66 * top.h};
    return {top.centre().x + (piece.w > 2 ? 0.6 * CELL_SIZE : 0), top.y + 0.7 * top.h};
}

}  // namespace tuft::house
