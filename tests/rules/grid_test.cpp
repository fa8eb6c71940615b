// Tests of paths over a grid, and of how the Fip and its human move.
#include "rules/grid.h"

#include <gtest/gtest.h>

#include <cmath>

#include "base/geometry.h"
#include "rules/motion.h"

namespace tuft {
namespace {

// A grid given by its rows: '.' is free, '#' is blocked.
struct Map {
    std::vector<std::string_view> rows;

    // Returns the path to the nearest goal as text: the column and row of each cell, such as "00 10 " for a step to the
    // right.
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

const Map OPEN{{"...", "...", "..."}};
const Map LARGE{{".....", ".....", ".....", ".....", "....."}};
const Map WALL{{".#.", ".#.", "..."}};   // a wall with a way round it in the last row
const Map SPLIT{{".#.", ".#.", ".#."}};  // a wall with no way round it

TEST(Grid, OfSeveralShortestPathsTheSameOneIsAlwaysChosen) {
    EXPECT_EQ(OPEN.path({0, 0}, {{2, 2}}), "00 10 20 21 22 ");
    EXPECT_EQ(OPEN.path({2, 2}, {{0, 0}}), "22 12 02 01 00 ");

    // In each of the next two cases, both goals are equally near.
    const Cell middle = {2, 2}, left = {0, 2}, right = {4, 2}, top = {2, 0}, bottom = {2, 4};
    EXPECT_EQ(LARGE.path(middle, {left, right}), "22 32 42 ");
    EXPECT_EQ(LARGE.path(middle, {top, bottom}), "22 23 24 ");
}

TEST(Grid, APathLeadsRoundBlockedCells) {
    EXPECT_EQ(WALL.path({0, 0}, {{2, 0}}), "00 01 02 12 22 21 20 ");
    EXPECT_EQ(SPLIT.path({0, 0}, {{2, 0}}), "");

    // The start and the goals themselves may be blocked.
    EXPECT_EQ(WALL.path({0, 0}, {{1, 1}}), "00 01 11 ");
    EXPECT_EQ(WALL.path({1, 0}, {{2, 1}}), "10 20 21 ");
    EXPECT_EQ(WALL.path({0, 0}, {{0, 0}, {1, 0}}), "00 ") << "the start is a goal";
}

TEST(Grid, ThereIsNoPathWithoutAStartAndAGoalInTheGrid) {
    EXPECT_EQ(OPEN.path({0, 0}, {{3, 0}, {0, -1}}), "");
    EXPECT_EQ(OPEN.path({0, 0}, {}), "");
    EXPECT_EQ(OPEN.path({-1, 0}, {{0, 0}}), "");
    EXPECT_EQ(OPEN.path({1, 3}, {{0, 0}}), "");
}

TEST(Grid, FindsReachableCells) {
    const auto reachable_from = [](Cell start) { return reachable_cells(3, 3, SPLIT.blocked(), start); };
    const std::vector<uint8_t> left_column = {1, 0, 0,
                                              1, 0, 0,
                                              1, 0, 0};
    const std::vector<uint8_t> all_but_other_blocked_cells = {1, 0, 1,
                                                              1, 1, 1,
                                                              1, 0, 1};
    const Cell blocked_middle = {1, 1}, outside = {3, 1};
    EXPECT_EQ(reachable_from({0, 1}), left_column);
    EXPECT_EQ(reachable_from(blocked_middle), all_but_other_blocked_cells);
    EXPECT_EQ(reachable_from(outside), std::vector<uint8_t>(9, 0));
}

TEST(Motion, AStepLeadsTowardTheTarget) {
    constexpr int LEFT = -1;
    constexpr double FIP_SPEED = 3.4, SPEED_FACTOR = 2, SECONDS = 0.1;
    const Vec2 start = {0, 0}, target = {-3, 4};
    const WalkStep step = den_walk_step(start.x, start.y, target.x, target.y, SECONDS, SPEED_FACTOR);
    EXPECT_DOUBLE_EQ(std::hypot(step.x, step.y), FIP_SPEED * SPEED_FACTOR * SECONDS);
    EXPECT_EQ(step.dir, LEFT);
    EXPECT_EQ(step.walk_phase_step, SPEED_FACTOR * SECONDS);
    EXPECT_FALSE(step.arrived);
}

TEST(Motion, WalkingStopsAtTheTarget) {
    constexpr int RIGHT = 1;
    constexpr double SECONDS = 0.1;
    const Vec2 start = {1.9, 0.1}, target = {2, 0.3};
    const WalkStep step = house_walk_step(start.x, start.y, target.x, target.y, SECONDS);
    EXPECT_TRUE(step.arrived && step.x == target.x && step.y == target.y && step.dir == RIGHT);

    constexpr double NO_TIME = 0;
    EXPECT_TRUE(human_walk_step(target.x, target.y, target.x, target.y, NO_TIME).arrived)
        << "the human is at the target already";
}

TEST(Motion, TheHumanHurriesOnALongPath) {
    constexpr double SHORT_PATH = 11, LONG_PATH = 18;  // in cells
    constexpr double USUAL_SPEED = 2.6, HURRYING = 4;  // in cells a second
    EXPECT_EQ(human_speed(SHORT_PATH), USUAL_SPEED);
    EXPECT_EQ(human_speed(LONG_PATH), HURRYING);
}

TEST(Motion, TheHumanDoesntTurnForATargetStraightAhead) {
    constexpr int AS_BEFORE = 0;
    const Vec2 start = {2, 0}, almost_straight_down = {2.05, 5};
    EXPECT_EQ(human_walk_step(start.x, start.y, almost_straight_down.x, almost_straight_down.y, 0.1).dir, AS_BEFORE);
}

TEST(Motion, AHopBeginsWithACrouch) {
    constexpr double IN_CROUCH = 0.1, IN_MIDDLE_OF_FLIGHT = 0.32, AFTER_LANDING = 0.53;  // seconds since the hop began
    EXPECT_EQ(hop_progress(IN_CROUCH), 0);
    EXPECT_DOUBLE_EQ(hop_progress(IN_MIDDLE_OF_FLIGHT), 0.5);
    EXPECT_EQ(hop_progress(AFTER_LANDING), 1);
}

TEST(Motion, ASquashedFipSpringsBackAndComesToRest) {
    const Squash at_rest;
    const Squash measured_after_50_ms{.value = 0.18460852503776554, .speed = -3.2742562294006348};
    EXPECT_EQ(squash_step({.value = 0.3}, 0.05), measured_after_50_ms);
    EXPECT_EQ(squash_step({.value = 0.001}, 0), at_rest) << "a tiny squash must end";

    Squash squash{.value = LAND_SQUASH};
    int sign_changes = 0, frames = 0;
    for (; squash != at_rest && frames < 200; frames++) {
        const Squash next = squash_step(squash, 1 / 60.0);
        if (squash.value * next.value < 0) sign_changes++;
        squash = next;
    }
    EXPECT_EQ(sign_changes, 6);
    EXPECT_NEAR(frames / 60.0, 1.1, 0.1);
}

}  // namespace
}  // namespace tuft
