// The furniture of the house, as it stands in many houses.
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

TEST(HouseFurniture, KeepsToItsPlace) {
    for_all_pieces([](const Piece& piece, const PieceOptions& options) {
        const Rect drawn = picture_of(piece, options).bounds(), cells = {piece.x * C, piece.y * C, piece.w * C, piece.h * C};
        const std::string what = piece.id + " of house " + std::to_string(options.seed);
        ASSERT_FALSE(drawn.empty()) << what << ": a " << piece.kind << " has no painter under house/art/things";
        const double beside = piece.kind == "tree" ? 20 : 12;  // shadows, leaves and flaps
        EXPECT_GT(drawn.x, cells.x - beside) << what;
        EXPECT_LT(drawn.right(), cells.right() + beside) << what;
        EXPECT_LT(drawn.bottom(), cells.bottom() + 8) << what;
        // It hides little of what stands behind it, and still less of the room beyond a wall.
        EXPECT_GT(drawn.y, cells.y - (!piece.is_drawn_low || options.room->is_outdoor ? 44 : 26)) << what;
    });
}

TEST(HouseFurniture, WhoIsInItComesBetweenItsTwoParts) {
    const auto size = [](const Picture& picture) { return picture.list ? picture.list->list.indices.size() : 0; };
    for_all_pieces([&](const Piece& piece, PieceOptions options) {
        if (!stands_on_floor(piece) || !has_two_parts(piece.kind)) return;
        const size_t whole = size(picture_of(piece, options));
        options.part = PieceOptions::Part::back;
        const size_t behind = size(picture_of(piece, options));
        options.part = PieceOptions::Part::front;
        const size_t before = size(picture_of(piece, options));
        EXPECT_GT(behind, 0u) << piece.id;
        EXPECT_GT(before, 0u) << piece.id;
        EXPECT_EQ(behind + before, whole) << piece.id;
    });
}

}  // namespace tuft::house
