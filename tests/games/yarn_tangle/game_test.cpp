// Tests the operations for an outside driver, and draws a whole level while it is played.
#include <gtest/gtest.h>

#include "games/common/game.h"
#include "ui/root_view.h"

namespace tuft {
extern const GameEntry GAME_yarn_tangle;
namespace {

TEST(DaruZadedeGame, ADriverCanPlayALevel) {
    RootView root_view;
    root_view.fit(540, 960);
    root_view.show_page(std::make_unique<Control>());
    Game& game = root_view.page()->add(GAME_yarn_tangle.start({.level_index = 2, .seed = 1}));
    const auto frames = [&](int n) {
        while (n-- > 0) root_view.step(1.0 / 60);
    };
    const auto ask = [&](const char* operation, const auto&... arguments) {
        return game.operations.call(operation, Json::array({arguments...})).value();
    };
    frames(60);
    ask("dbg_skip_intro");
    frames(30);
    for (const double no_knot : {-1.0, 7.0, 1e300}) EXPECT_TRUE(ask("dbg_place", no_knot, 0, 0).is_null()) << no_knot;

    // Tap the hint button. "tap" expects stage units, so convert the button's position back from the screen.
    const Json hint_button = ask("hint_button"), solution = ask("solution");
    const Json origin = ask("to_client", 0, 0), one_unit_right = ask("to_client", 1, 0);
    const double scale = number_or_nan(one_unit_right[0]) - number_or_nan(origin[0]);
    ask("tap", (number_or_nan(hint_button[0]) - number_or_nan(origin[0])) / scale,
        (number_or_nan(hint_button[1]) - number_or_nan(origin[1])) / scale);
    EXPECT_EQ(ask("state")["hinting"], true);
    frames(90);
    EXPECT_EQ(ask("state")["hints"], 1);

    // If the window is resized during a drag, the knot is put down.
    const Json knot = ask("state")["knots"][0];
    ask("press", knot[0], knot[1]);
    ask("move", 200, 300);
    EXPECT_EQ(ask("state")["dragging"], 0);
    root_view.fit(1920, 1080);
    frames(2);
    EXPECT_TRUE(ask("state")["dragging"].is_null());

    // Drag every knot to its place in the solution.
    for (size_t i = 0; i < solution.size() && ask("state")["phase"] == "play"; i++) {
        const Json from = ask("state")["knots"][i], to = ask("solution")[i];
        ask("press", from[0], from[1]);
        ask("move", to[0], to[1]);
        frames(5);
        ask("release_ptr");
    }
    frames(400);
    EXPECT_EQ(ask("state")["fip"]["state"], "hug");
    EXPECT_EQ(ask("state")["result"]["stars"], 2);
}

}  // namespace
}  // namespace tuft
