// Tests of the pictures of the human's furniture. They paint every piece in 30 houses.
#include "house/art/furniture.h"

#include <gtest/gtest.h>

#include "platform/draw_list.h"

namespace tuft::house {

namespace {

constexpr double C = CELL_SIZE;  // units

Picture picture_of(const Piece& piece, const PieceOptions& options) {
    Ctx c;
    c.begin(1);
    return c.record([&](Ctx& c) { paint_piece(c, piece, options); });
}

// Calls `check` for each piece of furniture in 30 houses, with the options for painting it.
template <class Check>
void for_all_pieces(const Check& check) {
    for (uint32_t seed = 0; seed < 30; seed++) {
        const HousePlan plan = make_plan(seed);
        for (const Room& room : plan.rooms)
            for (const Piece& piece : room.furniture) check(piece, PieceOptions{.room = &room, .seed = seed});
    }
}

}  // namespace

TEST(HouseFurniture, StaysWithinItsCells) {
    for_all_pieces([](const Piece& piece, const PieceOptions& options) {
        const Rect drawn = picture_of(piece, options).bounds();
        const Rect cells = {piece.x * C, piece.y * C, piece.w * C, piece.h * C};
        const std::string name = piece.id + " of house " + std::to_string(options.seed);
        ASSERT_FALSE(drawn.empty()) << name << ": no painter under house/art/things paints a " << piece.kind;

        // Shadows, leaves and flaps may stick out a little.
        const double max_at_sides = piece.kind == "tree" ? 20 : 12, max_below = 8;
        EXPECT_GT(drawn.x, cells.x - max_at_sides) << name;
        EXPECT_LT(drawn.right(), cells.right() + max_at_sides) << name;
        EXPECT_LT(drawn.bottom(), cells.bottom() + max_below) << name;

        // High furniture hides what is behind it. Where that would be a wall or a door, the furniture has to be lower.
        const bool may_be_high = !piece.has_reduced_height || options.room->is_outdoor;
        const double max_above = may_be_high ? 44 : 26;
        EXPECT_GT(drawn.y, cells.y - max_above) << name;
    });
}

// Furniture for sitting or lying is painted in two parts, so that a figure can be between them: first the back of the
// piece, then the figure, and then the front of the piece.
TEST(HouseFurniture, BackAndFrontTogetherAreTheWholePiece) {
    using enum PieceOptions::Part;
    for_all_pieces([](const Piece& piece, const PieceOptions& options) {
        if (!stands_on_floor(piece) || !has_two_parts(piece.kind)) return;
        // Returns the number of triangle corners in the picture of a part.
        const auto corner_count = [&](PieceOptions::Part part) {
            PieceOptions part_options = options;
            part_options.part = part;
            const Picture picture = picture_of(piece, part_options);
            return picture.list ? picture.list->list.indices.size() : 0;
        };
        const size_t back_corners = corner_count(back), front_corners = corner_count(front);
        EXPECT_GT(back_corners, 0u) << piece.id;
        EXPECT_GT(front_corners, 0u) << piece.id;
        EXPECT_EQ(back_corners + front_corners, corner_count(whole)) << piece.id;
    });
}

}  // namespace tuft::house
