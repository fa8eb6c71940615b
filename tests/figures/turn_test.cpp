// Tests of turn_tween, which says how far a figure has turned from one side to the other.
#include "figures/turn.h"

#include <gtest/gtest.h>

#include <cmath>

namespace tuft {
namespace {

TEST(Turn, StartsOnOneSideAndEndsOnTheOther) {
    constexpr double LEFT = -1, RIGHT = 1;
    // Halfway through, dir is still the side where the turn began; past the end it is the new
    // side, and turn is back at 0. In between, turn fits 3p² − 2p³ for a progress p: 0.25 gives
    // 0.1875 − 0.03125 = 0.15625.
    const struct {
        const char* name;
        double from_dir, to_dir, progress;
        Turn expected;
    } CASES[] = {
        {"no turn", RIGHT, RIGHT, 0.5, {.dir = 1, .turn = 0}},
        {"the start", RIGHT, LEFT, 0, {.dir = 1, .turn = 0}},
        {"a quarter of the time, when the turn is still slow", RIGHT, LEFT, 0.25, {.dir = 1, .turn = 0.15625}},
        {"half of the time", RIGHT, LEFT, 0.5, {.dir = 1, .turn = 0.5}},
        {"after the end", RIGHT, LEFT, 1.3, {.dir = -1, .turn = 0}},
        {"a direction of 0, which counts as right", 0, LEFT, 0.5, {.dir = 1, .turn = 0.5}},
        {"before the start, with large directions", -3, 2, -1, {.dir = -1, .turn = 0}},
        {"an invalid progress", RIGHT, LEFT, NAN, {.dir = 1, .turn = 0}},
    };
    for (const auto& test : CASES) {
        // A progress below 0 or above 1 has to act like the nearer end, and large directions count
        // only by their sign, so −3 gives −1.
        const Turn turn = turn_tween(test.from_dir, test.to_dir, test.progress);
        EXPECT_EQ(turn.dir, test.expected.dir) << test.name;
        EXPECT_DOUBLE_EQ(turn.turn, test.expected.turn) << test.name;
    }
}

}  // namespace
}  // namespace tuft
