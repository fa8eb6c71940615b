// Tests the game's operations for a program that drives it, by playing a level with them.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_yarn_tangle;
namespace {

constexpr int COSY_CARDIGAN = 2;  // index into LEVELS

// Converts a point of the view to the stage: the inverse of the operation "to_client".
Vec2 to_stage(ShownGame& game, const Json& view_point) {
    const Json origin = game.ask("to_client", 0, 0), one_unit_right = game.ask("to_client", 1, 0);
    const double scale = number_or_nan(one_unit_right[0]) - number_or_nan(origin[0]);
    return {(number_or_nan(view_point[0]) - number_or_nan(origin[0])) / scale,
            (number_or_nan(view_point[1]) - number_or_nan(origin[1])) / scale};
}

TEST(DaruZadedeGame, ADriverCanPlayALevel) {
    ShownGame game(GAME_yarn_tangle, {.level_index = COSY_CARDIGAN, .seed = 1});
    const auto state = [&] { return game.ask("state"); };
    const auto press = [&](const Json& point) { game.ask("press", point[0], point[1]); };
    const auto move_to = [&](const Json& point) { game.ask("move", point[0], point[1]); };
    game.frames(60);
    game.ask("dbg_skip_intro");
    game.frames(30);
    for (const double unknown_knot : {-1.0, 7.0, 1e300}) {
        EXPECT_TRUE(game.ask("dbg_place", unknown_knot, 0, 0).is_null()) << unknown_knot;
    }

    // Ask for a hint.
    const Json solution = game.ask("solution");
    const Vec2 hint_button = to_stage(game, game.ask("hint_button"));
    game.ask("tap", hint_button.x, hint_button.y);
    EXPECT_EQ(state()["hinting"], true);
    game.frames(90);
    EXPECT_EQ(state()["hints"], 1);

    // Resize the window while the finger holds the first knot.
    press(state()["knots"][0]);
    game.ask("move", 200, 300);
    EXPECT_EQ(state()["dragging"], 0);
    game.root_view.fit(1920, 1080);
    game.frames(2);
    EXPECT_TRUE(state()["dragging"].is_null()) << "the knot has to be put down";

    // Drag each knot to its place in the solution.
    for (size_t knot = 0; knot < solution.size() && state()["phase"] == "play"; knot++) {
        press(state()["knots"][knot]);
        move_to(game.ask("solution")[knot]);
        game.frames(5);
        game.ask("release_ptr");
    }
    game.frames(400);
    EXPECT_EQ(state()["fip"]["state"], "hug");
    EXPECT_EQ(state()["result"]["stars"], 2) << "the hint costs a star";
}

}  // namespace
}  // namespace tuft
