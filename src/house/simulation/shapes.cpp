#include "house/simulation/shapes.h"

#include <algorithm>

namespace tuft::house {

// kind, height, inset, is_round, front_height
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
    // How much of its upper surface a piece with reduced height still shows: at least this height on the screen, in
    // units of the house.
    constexpr double MIN_TOP_HEIGHT = 9;
    const PieceShape& shape = shape_of(piece.kind);
    // A cupboard is only one cell deep. If it covers two rows, it stands in the northern one.
    const bool is_cupboard = shape.front_height > 0;
    const double rows = is_cupboard ? 1 : piece.h;
    const double bottom = (piece.y + rows) * C - shape.inset;
    double front = std::max(shape.height, shape.front_height);
    double top_and_front = rows * C - 2 * shape.inset + shape.height;
    if (piece.has_reduced_height) {
        // How far the upper surface may reach beyond the northern edge of the piece's cells, in units of the house. The
        // surface of a long piece, such as a bed, ends south of that edge, which leaves room for the headboard.
        constexpr double HEADBOARD_SPACE = 7;
        const bool is_tall_cupboard = shape.front_height > 40, is_long = piece.h > 2;
        double max_beyond_north_edge = 3;
        if (is_tall_cupboard) max_beyond_north_edge = 12;
        else if (is_long) max_beyond_north_edge = -HEADBOARD_SPACE;
        const double max_height = rows * C - shape.inset + max_beyond_north_edge;
        top_and_front = std::min(top_and_front, max_height);
        front = std::min(front, top_and_front - MIN_TOP_HEIGHT);
    }
    const double left = piece.x * C + shape.inset, width = piece.w * C - 2 * shape.inset;
    return {.top = {left, bottom - top_and_front, width, top_and_front - front}, .front_height = front};
}

Vec2 napping_feet_on(const Piece& piece) {
    const Rect top = top_of(piece);
    const double middle_x = top.centre().x;
    if (shape_of(piece.kind).is_round) {
        // Round pieces are painted as flat ovals at the lower edge of `top`. The Fip's feet are below their middle, so
        // that its body is in the middle.
        const double oval_half_height = std::min(0.5 * top.h, 0.4 * top.w);
        return {middle_x, top.bottom() - 0.45 * oval_half_height};
    }
    if (piece.kind == "bed") {
        const bool is_upright = piece.h >= piece.w;
        const Vec2 at_human_feet =
            is_upright ? Vec2{middle_x, top.y + 0.82 * top.h} : Vec2{top.x + 0.78 * top.w, top.y + 0.66 * top.h};
        return at_human_feet;
    }
    const bool is_long_sofa = piece.w > 2;
    const double space_for_human = is_long_sofa ? 0.6 * CELL_SIZE : 0;
    return {middle_x + space_for_human, top.y + 0.7 * top.h};
}

}  // namespace tuft::house
