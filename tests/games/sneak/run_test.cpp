#include <gtest/gtest.h>

#include "games/sneak/rules.h"
#include "support/played.h"

namespace tuft::sneak {
namespace {

constexpr int LEVEL_COUNT = int(std::size(LEVELS));

// A level in play, and a finger to play it.
struct Level : Played<SneakRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    void tap(Cell cell) {
        touch(TouchPhase::down, {1, middle_of(cell)});
        touch(TouchPhase::up, {1, middle_of(cell)});
    }
    // Puts the Fip and the human on two cells, and makes the human look at the Fip all the time.
    void put_fip_in_view(Cell human_cell, Cell fip_cell) {
        human.at = {double(human_cell.x), double(human_cell.y)};
        human.step.reset();
        human.distraction = Distraction{.kind = Distraction::watch_meal, .cell = fip_cell};
        human.angle = std::atan2(fip_cell.y - human_cell.y, fip_cell.x - human_cell.x);
        put_fip(fip_cell);
        grace_left = 0;
    }
    // Waits until the Fip stands on a cell. Returns false if that takes more than 20 seconds.
    bool fip_arrives_at(Cell cell) {
        return until([&] { return fip.last_cell == cell && !fip.step; }, 20);
    }
};

// ---- the human ----

TEST(ZuvodHuman, SeesTheSameCellsAtTheSameMoments) {
    // the number of visible cells after 1, 2, 3 and 4 seconds of each level
    static constexpr size_t VISIBLE_CELLS[][4] = {{24, 27, 28, 0}, {19, 25, 3, 0},  {13, 14, 22, 0},
                                                  {27, 27, 21, 3}, {22, 25, 12, 9}, {33, 21, 31, 18}};
    for (int level = 0; level < 6; level++) {
        const auto forecast = Level(level).forecast(4, 0.1);
        for (size_t second = 1; second <= 4; second++) {
            EXPECT_EQ(forecast[10 * second].visible_cells.count(), VISIBLE_CELLS[level][second - 1])
                << "level " << level << ", " << second << " s";
        }
    }
}

TEST(ZuvodHuman, CatchesAFipThatStaysInView) {
    struct Case {
        const char* place;
        Cell human, fip;
        double seconds;  // until the Fip is caught; 0: never
    };
    for (const Case& it : {Case{"far away", {2, 3}, {2, 9}, 0.9},
                           {"nearby", {4, 7}, {4, 9}, 0.6},
                           {"under the table", {3, 1}, {3, 4}, 0},
                           {"behind the bin", {6, 3}, {6, 5}, 0},
                           {"on the doormat", {2, 7}, {2, 10}, 0},
                           {"on the human's cell", {4, 7}, {4, 7}, 1.0 / 60}}) {
        Level p(0);
        p.put_fip_in_view(it.human, it.fip);
        EXPECT_EQ(p.until([&] { return p.caught_t.has_value(); }, 5), it.seconds > 0) << it.place;
        EXPECT_NEAR(p.play_t, it.seconds > 0 ? it.seconds : 5, 0.02) << it.place;
    }
}

TEST(ZuvodHuman, SendsACaughtFipBackToTheDoor) {
    Level p(0);
    p.put_fip_in_view({2, 3}, {2, 9});
    ASSERT_TRUE(p.until([&] { return p.caught_t.has_value(); }));
    p.tap({4, 9});
    EXPECT_FALSE(p.fip.target) << "a caught Fip ignores taps";
    const double caught_at = p.play_t;
    ASSERT_TRUE(p.until([&] { return p.fip.flight.has_value(); }));
    EXPECT_NEAR(p.play_t - caught_at, 0.85, 0.03);
    ASSERT_TRUE(p.until([&] { return !p.caught_t; }));
    EXPECT_NEAR(p.play_t - caught_at, 2.1, 0.03);
    EXPECT_EQ(p.fip.last_cell, p.kitchen.door);
    EXPECT_NEAR(p.grace_left, 1.2, 0.02) << "the human doesn't notice the Fip for a moment";
    EXPECT_EQ(p.suspicion, 0);
    EXPECT_FALSE(p.star_goals().is_unseen);
    EXPECT_EQ(p.heard["oi"], 1);
}

// ---- the Fip ----

TEST(ZuvodFip, WalksAroundAPacketUnlessItIsSentThere) {
    // In this level, a packet lies at (4, 9). The path across it has 2 steps, the one around it has 4.
    Level p(2);
    p.put_fip({3, 9});
    EXPECT_EQ(p.find_fip_path({5, 9}).size(), 4u);
    EXPECT_EQ(p.find_fip_path({4, 9}).size(), 1u);
    p.tap({5, 9});
    ASSERT_TRUE(p.fip_arrives_at({5, 9}));
    EXPECT_EQ(p.crinkles, 0);
    p.tap({4, 9});
    ASSERT_TRUE(p.fip_arrives_at({4, 9}));
    EXPECT_EQ(p.heard["crinkle"], 1);
    EXPECT_EQ(p.human.distraction->kind, Distraction::curious);
    const Vec2 human_before = p.human.at;
    ASSERT_TRUE(p.until([&] { return !p.human.distraction; }));
    EXPECT_LT(distance(human_before, p.human.at), 1) << "the human stops to look";
}

TEST(ZuvodFip, ReachesTheTreatOnlyFromAChair) {
    for (int level = 0; level < LEVEL_COUNT; level++) {
        const SneakRun& p = Level(level);
        const auto path = p.find_fip_path(*p.kitchen.treat);
        ASSERT_GE(path.size(), 2u) << level;
        EXPECT_EQ(path.back(), *p.kitchen.treat);
        EXPECT_EQ(p.kitchen.at(path[path.size() - 2]), CellKind::chair);
    }
}

TEST(ZuvodSpoon, ClattersWhenBattedAndIsPickedUp) {
    Level p(3);  // the spoon lies at (3, 3)
    p.put_fip({3, 4});
    p.grace_left = 99;
    p.tap({3, 3});
    EXPECT_TRUE(p.fip.target->is_spoon);
    ASSERT_TRUE(p.until([&] { return p.bats == 1; }));
    EXPECT_EQ(p.spoon->cell, (Cell{3, 1})) << "the counter stops the spoon";
    p.tap({4, 4});
    EXPECT_FALSE(p.fip.target) << "the Fip ignores taps while it bats";
    ASSERT_TRUE(p.until([&] { return p.heard["clatter"] == 1; }));
    EXPECT_EQ(p.human.distraction->kind, Distraction::fetch_spoon);
    ASSERT_TRUE(p.until([&] { return p.spoon->is_taken; }, 8));
    EXPECT_FALSE(p.human.distraction);
    p.key(" ", true);
    EXPECT_FALSE(p.fip.target) << "there is no spoon left to bat";
}

// ---- the player ----

TEST(ZuvodTap, SendsTheFipWhereTheFingerCameDown) {
    Level p(0);
    p.touch(Run::TouchPhase::down, {1, middle_of({4, 9})});
    EXPECT_FALSE(p.fip.target) << "the finger is still down";
    p.touch(Run::TouchPhase::move, {1, middle_of({7, 7})});
    p.touch(Run::TouchPhase::up, {1, middle_of({7, 7})});
    EXPECT_EQ(p.fip.target->cell, (Cell{4, 9}));
    p.touch(Run::TouchPhase::down, {1, middle_of({6, 9})});
    p.touch(Run::TouchPhase::down, {2, middle_of({5, 9})});
    p.touch(Run::TouchPhase::up, {1, {}});
    EXPECT_EQ(p.fip.target->cell, (Cell{4, 9})) << "the second finger has replaced the first";
    p.touch(Run::TouchPhase::cancel, {2, {}});
    p.pause();
    p.resume();
    EXPECT_EQ(p.fip.target->cell, (Cell{4, 9}));

    const Cell treat = *p.kitchen.treat;
    EXPECT_EQ(p.cell_at_point(middle_of(treat) - Vec2{0, 80}), treat) << "the wall above the treat";
    EXPECT_FALSE(p.cell_at_point(middle_of({1, 0}) - Vec2{0, 80})) << "the rest of the wall";
    EXPECT_EQ(p.cell_at_point({-90, 2000}), (Cell{0, 10}));
    p.tap(p.fip.cell());
    EXPECT_FALSE(p.fip.target) << "a tap on the Fip stops it";
}

// ---- the level ----

TEST(Zuvod, EarnsAStarForEachGoal) {
    struct Case {
        double play_t;
        int times_caught;
        bool has_eaten_bonus;
        int stars, biscuits;
    };
    for (const Case& it : {Case{10, 0, true, 3, 27},
                           {30, 0, false, 2, 18},
                           {10, 3, true, 2, 22},
                           {99, 0, true, 2, 22},
                           {99, 1, true, 1, 17},
                           {99, 2, false, 1, 13}}) {
        Level p(0);
        p.play_t = it.play_t;
        p.times_caught = it.times_caught;
        p.has_eaten_bonus = it.has_eaten_bonus;
        p.win_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.results[0].stars, it.stars);
        EXPECT_EQ(p.results[0].biscuits, it.biscuits);
        EXPECT_NEAR(p.end_t, 2.6, 0.02);
    }
}

TEST(Zuvod, IgnoresCellsOutsideTheKitchen) {
    Level p(4);
    for (const Cell cell : {Cell{-1, 0}, {8, 3}, {0, 11}, {1 << 30, -(1 << 30)}}) {
        p.crinkle_at(cell);
        p.put_fip(cell);
        p.send_fip_to(cell);
        EXPECT_TRUE(p.find_fip_path(cell).empty());
    }
    EXPECT_EQ(p.fip.last_cell, p.kitchen.door);
}

TEST(Zuvod, AnEmptyMapIsAnEmptyKitchen) {
    const Kitchen kitchen("");
    EXPECT_EQ(kitchen.door, (Cell{0, 10}));
    EXPECT_FALSE(kitchen.treat || kitchen.bonus || kitchen.spoon);
}

TEST(Zuvod, TheBuiltInPlayerWinsEveryLevel) {
    for (int level = 0; level < LEVEL_COUNT; level++) {
        Level p(level, true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 90)) << level;
        EXPECT_GE(p.results[0].stars, 1);
    }
}

}  // namespace
}  // namespace tuft::sneak
