// Paths over a grid, and how the Fip and its human move.
#include "rules/grid.h"

#include <gtest/gtest.h>

#include <cmath>

#include "rules/motion.h"

namespace tuft {
namespace {

// A grid given by its rows: '.' is free, '#' is blocked.
struct Map {
    std::vector<std::string_view> rows;

    // Returns the path as text, with two digits for each cell: "00 10 ".
    std::string path(Cell start, std::vector<Cell> goals) const {
        const int w = int(rows[0].size()), h = int(rows.size());
        std::string text;
        for (Cell c : grid_path(w, h, blocked(), start, goals)) text += std::to_string(c.x) + std::to_string(c.y) + " ";
        return text;
    }
    IsBlocked blocked() const {
        return [this](int x, int y) { return rows[size_t(y)][size_t(x)] == '#'; };
    }
};

TEST(Grid, AlwaysChoosesTheSamePath) {
    const Map open{{"...", "...", "..."}};
    const Map wide{{".....", ".....", ".....", ".....", "....."}};
    const Map wall{{".#.", ".#.", "..."}};
    const Map split{{".#.", ".#.", ".#."}};
    EXPECT_EQ(open.path({0, 0}, {{2, 2}}), "00 10 20 21 22 ");
    EXPECT_EQ(open.path({2, 2}, {{0, 0}}), "22 12 02 01 00 ");
    EXPECT_EQ(wide.path({2, 2}, {{0, 2}, {4, 2}}), "22 32 42 ");
    EXPECT_EQ(wide.path({2, 2}, {{2, 0}, {2, 4}}), "22 23 24 ");
    EXPECT_EQ(wall.path({0, 0}, {{2, 0}}), "00 01 02 12 22 21 20 ");
    EXPECT_EQ(wall.path({0, 0}, {{1, 1}}), "00 01 11 ");     // the goal is blocked
    EXPECT_EQ(wall.path({1, 0}, {{2, 1}}), "10 20 21 ");     // the start is blocked
    EXPECT_EQ(wall.path({0, 0}, {{0, 0}, {1, 0}}), "00 ");
    EXPECT_EQ(split.path({0, 0}, {{2, 0}}), "");
    EXPECT_EQ(open.path({0, 0}, {{3, 0}, {0, -1}}), "");
    EXPECT_EQ(open.path({0, 0}, {}), "");
    EXPECT_EQ(open.path({-1, 0}, {{0, 0}}), "");
    EXPECT_EQ(open.path({1, 3}, {{0, 0}}), "");
}

TEST(Grid, FindsReachableCells) {
    const Map split{{".#.", ".#.", ".#."}};
    EXPECT_EQ(reachable_cells(3, 3, split.blocked(), {0, 1}), std::vector<uint8_t>({1, 0, 0, 1, 0, 0, 1, 0, 0}));
    EXPECT_EQ(reachable_cells(3, 3, split.blocked(), {1, 1}), std::vector<uint8_t>({1, 0, 1, 1, 1, 1, 1, 0, 1}));
    EXPECT_EQ(reachable_cells(3, 3, split.blocked(), {3, 1}), std::vector<uint8_t>(9, 0));
}

TEST(Motion, WalkingStopsAtTheTarget) {
    const WalkStep halfway = den_walk_step(0, 0, -3, 4, 0.1, 2);
    EXPECT_DOUBLE_EQ(std::hypot(halfway.x, halfway.y), 0.68);
    EXPECT_EQ(halfway.dir, -1);
    EXPECT_EQ(halfway.walk_phase_step, 0.2);
    EXPECT_FALSE(halfway.arrived);

    const WalkStep last = house_walk_step(1.9, 0.1, 2, 0.3, 0.1);
    EXPECT_TRUE(last.arrived && last.x == 2 && last.y == 0.3 && last.dir == 1);
    EXPECT_EQ(human_walk_step(2, 0, 2.05, 5, 0.1).dir, 0);  // almost straight down: no reason to turn
    EXPECT_TRUE(human_walk_step(2, 5, 2, 5, 0).arrived);
    EXPECT_EQ(human_speed(11), 2.6);
    EXPECT_EQ(human_speed(18), 4);
}

TEST(Motion, HopProgressAndSquash) {
    EXPECT_EQ(hop_progress(0.1), 0);
    EXPECT_DOUBLE_EQ(hop_progress(0.32), 0.5);
    EXPECT_EQ(hop_progress(0.53), 1);
    EXPECT_EQ(squash_step({0.3, 0}, 0.05), (Squash{0.18460852503776554, -3.2742562294006348}));
    EXPECT_EQ(squash_step({0.001, 0}, 0), Squash{});

    Squash squash{LAND_SQUASH, 0};
    int sign_changes = 0, frames = 0;
    for (; squash != Squash{} && frames < 200; frames++) {
        const Squash next = squash_step(squash, 1 / 60.0);
        sign_changes += squash.value * next.value < 0;
        squash = next;
    }
    EXPECT_EQ(sign_changes, 6);
    EXPECT_NEAR(frames / 60.0, 1.1, 0.1);
}

}  // namespace
}  // namespace tuft
