#include "figures/turn.h"

#include <gtest/gtest.h>

#include <cmath>

namespace tuft {
namespace {

TEST(Turn, StartsOnOneSideAndEndsOnTheOther) {
    struct Case {
        double from, to, progress;
        Turn expected;
    };
    const Case cases[] = {
        {1, 1, 0.5, {1, 0}},          // it faces that way already
        {1, -1, 0, {1, 0}},           // the start
        {1, -1, 0.25, {1, 0.15625}},
        {1, -1, 0.5, {1, 0.5}},
        {1, -1, 1.3, {-1, 0}},        // after the end
        {0, -1, 0.5, {1, 0.5}},       // 0 is right
        {-3, 2, -1, {-1, 0}},         // before the start
        {1, -1, NAN, {1, 0}},
    };
    for (const auto& test : cases) {
        const Turn turn = turn_tween(test.from, test.to, test.progress);
        EXPECT_EQ(turn.dir, test.expected.dir) << test.from << " to " << test.to << " at " << test.progress;
        EXPECT_DOUBLE_EQ(turn.turn, test.expected.turn) << test.from << " to " << test.to << " at " << test.progress;
    }
}

}  // namespace
}  // namespace tuft
