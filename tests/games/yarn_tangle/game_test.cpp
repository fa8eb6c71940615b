// Tests the operations with which a program can drive the mini-game yarn_tangle, by playing a level with them.
#include <gtest/gtest.h>

#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_yarn_tangle;
namespace {

constexpr int COSY_CARDIGAN = 2;  // index into LEVELS

// A level in play, and a finger that a program moves.
struct DrivenLevel : ShownGame {
    DrivenLevel() : ShownGame(GAME_yarn_tangle, {.level_index = COSY_CARDIGAN, .seed = 1}) {
        frames(60);
        ask("dbg_skip_intro");
        frames(30);
    }
    Json state() { return ask("state"); }
    void press(const Json& point) { ask("press", point[0], point[1]); }
    void move_to(const Json& point) { ask("move", point[0], point[1]); }
    void tap_hint_button() {
        const Vec2 button = view_to_stage(ask("hint_button"));
        ask("tap", button.x, button.y);
    }
};

TEST(YarnTangleGame, ADriverCannotPlaceUnknownKnots) {
    DrivenLevel level;
    for (const double unknown_knot : {-1.0, 7.0, 1e300}) {
        EXPECT_TRUE(level.ask("dbg_place", unknown_knot, 0, 0).is_null()) << unknown_knot;
    }
}

TEST(YarnTangleGame, ResizingTheWindowPutsTheHeldKnotDown) {
    DrivenLevel level;
    level.press(level.state()["knots"][0]);
    level.ask("move", 200, 300);
    EXPECT_EQ(level.state()["dragging"], 0) << "the finger has to hold the first knot";
    level.root_view.fit(1920, 1080);
    level.frames(2);
    EXPECT_TRUE(level.state()["dragging"].is_null());
}

TEST(YarnTangleGame, ADriverCanUseAHintAndSolveTheLevel) {
    DrivenLevel level;
    level.tap_hint_button();
    EXPECT_EQ(level.state()["hinting"], true);
    level.frames(90);
    EXPECT_EQ(level.state()["hints"], 1);

    // Drag each knot to its place in the solution.
    const Json solution = level.ask("solution");
    for (size_t knot = 0; knot < solution.size() && level.state()["phase"] == "play"; knot++) {
        level.press(level.state()["knots"][knot]);
        level.move_to(solution[knot]);
        level.frames(5);
        level.ask("release_ptr");
    }
    level.frames(400);
    EXPECT_EQ(level.state()["fip"]["state"], "hug");
    EXPECT_EQ(level.state()["result"]["stars"], 2) << "the hint costs a star";
}

}  // namespace
}  // namespace tuft
