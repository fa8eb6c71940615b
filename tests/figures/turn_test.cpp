#include "figures/turn.h"

#include <gtest/gtest.h>

#include <cmath>

namespace tuft {
namespace {

TEST(Turn, ATurnLeavesOneSideAndArrivesAtTheOther) {
    const struct { double from, to, k; int dir; double turn; } cases[] = {
        {1, 1, 0.5, 1, 0}, {1, -1, 0, 1, 0}, {1, -1, 0.25, 1, 0.15625}, {1, -1, 0.5, 1, 0.5}, {1, -1, 1.3, -1, 0}, {0, -1, 0.5, 1, 0.5}, {-3, 2, -1, -1, 0}, {1, -1, NAN, 1, 0}};
    for (const auto& test : cases) {
        const Turn turn = turn_tween(test.from, test.to, test.k);
        EXPECT_EQ(turn.dir, test.dir) << test.from << " to " << test.to << " at " << test.k;
        EXPECT_DOUBLE_EQ(turn.turn, test.turn) << test.from << " to " << test.to << " at " << test.k;
    }
}

}  // namespace
}  // namespace tuft
