// Zuvod as it is played: what the human sees and hears, the Fip's ways, and what a level pays.
#include <gtest/gtest.h>

#include "games/sneak/rules.h"
#include "support/played.h"

namespace tuft::sneak {
namespace {

struct Level : Played<SneakRun> {
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    void tap(Cell cell) {
        touch(TouchPhase::down, {1, middle_of(cell)});
        touch(TouchPhase::up, {1, middle_of(cell)});
    }
    // Puts the Fip where the human looks, and holds the human there.
    void stand_in_view(Cell human_cell, Cell at) {
        human.at = {double(human_cell.x), double(human_cell.y)};
        human.step.reset();
        human.distraction = Distraction{.kind = Distraction::watch_meal, .cell = at};
        human.angle = std::atan2(at.y - human_cell.y, at.x - human_cell.x);
        put_fip(at);
        grace_left = 0;
    }
    bool arrives(Cell cell) {
        return until([&] { return fip.last_cell == cell && !fip.step; }, 20);
    }
};

TEST(ZuvodHuman, SeesTheSameCellsAtTheSameMoments) {
    static constexpr size_t SEEN[][4] = {{24, 27, 28, 0}, {19, 25, 3, 0}, {13, 14, 22, 0}, {27, 27, 21, 3}, {22, 25, 12, 9}, {33, 21, 31, 18}};
    for (int level = 0; level < 6; level++) {
        const auto ahead = Level(level).forecast(4, 0.1);
        for (size_t second = 1; second <= 4; second++) EXPECT_EQ(ahead[10 * second].visible_cells.count(), SEEN[level][second - 1]) << "level " << level << ", " << second << " s";
    }
}

TEST(ZuvodHuman, NoticesWhoStaysInView) {
    struct Case {
        const char* what;
        Cell human, fip;
        double seconds;  // until the Fip is caught; 0: never
    };
    for (const Case& c : {Case{"far", {2, 3}, {2, 9}, 0.9}, {"near", {4, 7}, {4, 9}, 0.6}, {"under the table", {3, 1}, {3, 4}, 0}, {"behind the bin", {6, 3}, {6, 5}, 0},
                          {"on the mat", {2, 7}, {2, 10}, 0}, {"in its way", {4, 7}, {4, 7}, 1.0 / 60}}) {
        Level p(0);
        p.stand_in_view(c.human, c.fip);
        EXPECT_EQ(p.until([&] { return p.caught_t.has_value(); }, 5), c.seconds > 0) << c.what;
        EXPECT_NEAR(p.play_t, c.seconds > 0 ? c.seconds : 5, 0.02) << c.what;
    }
}

TEST(ZuvodHuman, SendsTheFipBackToTheDoor) {
    Level p(0);
    p.stand_in_view({2, 3}, {2, 9});
    ASSERT_TRUE(p.until([&] { return p.caught_t.has_value(); }));
    p.tap({4, 9});
    EXPECT_FALSE(p.fip.target) << "it is caught";
    const double caught = p.play_t;
    ASSERT_TRUE(p.until([&] { return p.fip.flight.has_value(); }));
    EXPECT_NEAR(p.play_t - caught, 0.85, 0.03);
    ASSERT_TRUE(p.until([&] { return !p.caught_t; }));
    EXPECT_NEAR(p.play_t - caught, 2.1, 0.03);
    EXPECT_EQ(p.fip.last_cell, p.kitchen.door);
    EXPECT_NEAR(p.grace_left, 1.2, 0.02) << "nobody notices it for a moment";
    EXPECT_EQ(p.suspicion, 0);
    EXPECT_FALSE(p.star_goals().is_unseen);
    EXPECT_EQ(p.heard["oi"], 1);
}

TEST(ZuvodFip, GoesRoundAPacketUnlessItIsSentThere) {
    // In level 3 a packet lies at (4, 9): past it is 2 cells, around it 4; across a wider gap it walks over it.
    Level p(2);
    p.put_fip({3, 9});
    EXPECT_EQ(p.find_fip_path({5, 9}).size(), 4u);
    EXPECT_EQ(p.find_fip_path({4, 9}).size(), 1u);
    p.tap({5, 9});
    ASSERT_TRUE(p.arrives({5, 9}));
    EXPECT_EQ(p.crinkles, 0);
    p.tap({4, 9});
    ASSERT_TRUE(p.arrives({4, 9}));
    EXPECT_EQ(p.heard["crinkle"], 1);
    EXPECT_EQ(p.human.distraction->kind, Distraction::curious);
    const Vec2 stood = p.human.at;
    ASSERT_TRUE(p.until([&] { return !p.human.distraction; }));
    EXPECT_LT(distance(stood, p.human.at), 1) << "it stopped to look";
}

TEST(ZuvodFip, GetsToTheTreatFromAChairOnly) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        const SneakRun& p = Level(level);
        const auto way = p.find_fip_path(*p.kitchen.treat);
        ASSERT_GE(way.size(), 2u) << level;
        EXPECT_EQ(way.back(), *p.kitchen.treat);
        EXPECT_EQ(p.kitchen.at(way[way.size() - 2]), CellKind::chair);
    }
}

TEST(ZuvodSpoon, IsBattedHeardAndFetched) {
    Level p(3);  // it lies at (3, 3)
    p.put_fip({3, 4});
    p.grace_left = 99;
    p.tap({3, 3});
    EXPECT_TRUE(p.fip.target->is_spoon);
    ASSERT_TRUE(p.until([&] { return p.bats == 1; }));
    EXPECT_EQ(p.spoon->cell, (Cell{3, 1})) << "up to the counter";
    p.tap({4, 4});
    EXPECT_FALSE(p.fip.target) << "its paw is busy";
    ASSERT_TRUE(p.until([&] { return p.heard["clatter"] == 1; }));
    EXPECT_EQ(p.human.distraction->kind, Distraction::fetch_spoon);
    ASSERT_TRUE(p.until([&] { return p.spoon->is_taken; }, 8));
    EXPECT_FALSE(p.human.distraction);
    p.key(" ", true);
    EXPECT_FALSE(p.fip.target) << "there is nothing left to bat";
}

TEST(ZuvodTap, CountsWhereTheFingerWentDownWhenItLifts) {
    Level p(0);
    p.touch(Run::TouchPhase::down, {1, middle_of({4, 9})});
    EXPECT_FALSE(p.fip.target);
    p.touch(Run::TouchPhase::move, {1, middle_of({7, 7})});
    p.touch(Run::TouchPhase::up, {1, middle_of({7, 7})});
    EXPECT_EQ(p.fip.target->cell, (Cell{4, 9}));
    p.touch(Run::TouchPhase::down, {1, middle_of({6, 9})});
    p.touch(Run::TouchPhase::down, {2, middle_of({5, 9})});
    p.touch(Run::TouchPhase::up, {1, {}});
    EXPECT_EQ(p.fip.target->cell, (Cell{4, 9})) << "only the last finger taps";
    p.touch(Run::TouchPhase::cancel, {2, {}});
    p.pause();
    p.resume();
    EXPECT_EQ(p.fip.target->cell, (Cell{4, 9}));

    const Cell treat = *p.kitchen.treat;
    EXPECT_EQ(p.cell_at_point(middle_of(treat) - Vec2{0, 80}), treat) << "the wall above the treat";
    EXPECT_FALSE(p.cell_at_point(middle_of({1, 0}) - Vec2{0, 80}));
    EXPECT_EQ(p.cell_at_point({-90, 2000}), (Cell{0, 10}));
    p.tap(p.fip.cell());
    EXPECT_FALSE(p.fip.target) << "it stops";
}

TEST(Zuvod, PaysAStarForEachThing) {
    struct Case {
        double t;
        int spotted;
        bool bonus;
        int stars, biscuits;
    };
    for (const Case& c : {Case{10, 0, true, 3, 27}, {30, 0, false, 2, 18}, {10, 3, true, 2, 22}, {99, 0, true, 2, 22}, {99, 1, true, 1, 17}, {99, 2, false, 1, 13}}) {
        Level p(0);
        p.play_t = c.t, p.times_caught = c.spotted, p.has_eaten_bonus = c.bonus;
        p.win_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.results[0].stars, c.stars);
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
        EXPECT_NEAR(p.end_t, 2.6, 0.02);
    }
}

TEST(Zuvod, NothingOutsideTheKitchenHarmsIt) {
    Level p(4);
    for (const Cell cell : {Cell{-1, 0}, {8, 3}, {0, 11}, {1 << 30, -(1 << 30)}}) {
        p.crinkle_at(cell);
        p.put_fip(cell);
        p.send_fip_to(cell);
        EXPECT_TRUE(p.find_fip_path(cell).empty());
    }
    EXPECT_EQ(p.fip.last_cell, p.kitchen.door);
    const Kitchen empty("");
    EXPECT_EQ(empty.door, (Cell{0, 10}));
    EXPECT_FALSE(empty.treat || empty.bonus || empty.spoon);
}

TEST(Zuvod, TheBuiltInPlayerGetsToTheTreatOnEveryLevel) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Level p(level, true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 90)) << level;
        EXPECT_GE(p.results[0].stars, 1);
    }
}

}  // namespace
}  // namespace tuft::sneak
