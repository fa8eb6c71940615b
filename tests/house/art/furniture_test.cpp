// Paints all furniture of 30 houses.
#include "house/art/furniture.h"

#include <gtest/gtest.h>

#include "platform/draw_list.h"

namespace tuft::house {

namespace {

constexpr double C = CELL_SIZE;

Picture picture_of(const Piece& piece, const PieceOptions& options) {
    Ctx c;
    c.begin(1);
    return c.record([&](Ctx& c) { paint_piece(c, piece, options); });
}

template <class Check>
void for_all_pieces(Check&& check) {
    for (uint32_t seed = 0; seed < 30; seed++)
        for (const HousePlan plan = make_plan(seed); const Room& room : plan.rooms)
            for (const Piece& piece : room.furniture) check(piece, PieceOptions{.room = &room, .seed = seed});
}

}  // namespace

TEST(HouseFurniture, StaysWithinItsCells) {
    for_all_pieces([](const Piece& piece, const PieceOptions& options) {
        const Rect drawn = picture_of(piece, options).bounds();
        const Rect cells = {piece.x * C, piece.y * C, piece.w * C, piece.h * C};
        const std::string name = piece.id + " of house " + std::to_string(options.seed);
        ASSERT_FALSE(drawn.empty()) << name << ": no painter under house/art/things paints a " << piece.kind;

        const double side_margin = piece.kind == "tree" ? 20 : 12;  // for shadows, leaves and flaps
        EXPECT_GT(drawn.x, cells.x - side_margin) << name;
        EXPECT_LT(drawn.right(), cells.right() + side_margin) << name;
        EXPECT_LT(drawn.bottom(), cells.bottom() + 8) << name;

        // Furniture hides little of what is behind it. Low pieces hide even less, because a wall or a door is there.
        const bool may_be_high = !piece.is_drawn_low || options.room->is_outdoor;
        const double top_margin = may_be_high ? 44 : 26;
        EXPECT_GT(drawn.y, cells.y - top_margin) << name;
    });
}

TEST(HouseFurniture, BackAndFrontPartTogetherAreTheWholePiece) {
    const auto index_count = [](const Picture& picture) {
        return picture.list ? picture.list->list.indices.size() : 0;
    };
    for_all_pieces([&](const Piece& piece, PieceOptions options) {
        if (!stands_on_floor(piece) || !has_two_parts(piece.kind)) return;
        const size_t whole = index_count(picture_of(piece, options));
        options.part = PieceOptions::Part::back;
        const size_t back = index_count(picture_of(piece, options));
        options.part = PieceOptions::Part::front;
        const size_t front = index_count(picture_of(piece, options));
        EXPECT_GT(back, 0u) << piece.id;
        EXPECT_GT(front, 0u) << piece.id;
        EXPECT_EQ(back + front, whole) << piece.id;
    });
}

}  // namespace tuft::house
