// Tests of the mini-game sneak, in which the Fip sneaks through the kitchen to a treat: what the human sees and hears,
// how the Fip moves, where taps send it, and the stars.
#include <gtest/gtest.h>

#include "games/sneak/rules.h"
#include "support/played.h"

namespace tuft::sneak {
namespace {

constexpr int LEVEL_COUNT = int(std::size(LEVELS));
// Indices into LEVELS. The levels' maps are in levels.h.
constexpr int FIRST_LEVEL = 0, CRINKLE_CRISPS = 2, CLATTER = 3, ISLAND_SHUFFLE = 4;

// A level in play, and a finger to play it.
struct Level : Played<SneakRun> {
    // The seed is fixed, since the tests below compare with numbers that were measured in one
    // particular course of the level.
    explicit Level(int level, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = 5}) {}

    void finger_down(Cell cell, int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = middle_of(cell)}); }
    void finger_moves(Cell cell, int finger = 1) { touch(TouchPhase::move, {.finger = finger, .at = middle_of(cell)}); }
    void finger_up(Cell cell, int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = middle_of(cell)}); }
    void tap(Cell cell) {
        finger_down(cell);
        finger_up(cell);
    }
    // Plays until the human has caught the Fip. Returns whether that happened in time.
    bool catches_fip(double max_seconds = 60) {
        // caught_t has a value only from the catch until the Fip is back at the door, so this is
        // also true if the Fip has already been caught when the call begins.
        return until([&] { return caught_t.has_value(); }, max_seconds);
    }
    // Puts the Fip and the human on two cells, and makes the human look at the Fip all the time.
    void put_fip_in_view(Cell human_cell, Cell fip_cell) {
        human.at = {double(human_cell.x), double(human_cell.y)};
        // Without this, the human would go on with a step that began elsewhere, and leave its new
        // cell.
        human.step.reset();
        human.distraction = Distraction{.kind = Distraction::watch_meal, .cell = fip_cell};
        // The human already faces the Fip, so no time is lost by turning. As y grows downwards, a
        // Fip straight below gives a quarter turn: from {2, 3} to {2, 9}, atan2(6, 0). If both are
        // on the same cell, atan2(0, 0) is 0.
        human.angle = std::atan2(fip_cell.y - human_cell.y, fip_cell.x - human_cell.x);
        put_fip(fip_cell);
        // While this is above 0, the human doesn't notice the Fip, and the times measured by the
        // tests would be too long.
        grace_seconds_left = 0;
    }
    // Waits until the Fip stands on a cell. Returns false if that takes more than 20 seconds.
    bool fip_arrives_at(Cell cell) {
        return until([&] { return fip.last_cell == cell && !fip.step; }, 20);
    }
};

// ---- the human ----

TEST(Sneak, TheHumanSeesTheSameCellsAtTheSameMoments) {
    constexpr size_t SECONDS = 4, FORECASTS_PER_SECOND = 10;
    // The number of cells that the human sees after 1, 2, 3 and 4 seconds of each level; measured.
    static constexpr size_t VISIBLE_CELLS[LEVEL_COUNT][SECONDS] = {
        {24, 27, 28, 0}, {19, 25, 3, 0}, {13, 14, 22, 0}, {27, 27, 21, 3}, {22, 25, 12, 9}, {33, 21, 31, 18}};
    for (int level = 0; level < LEVEL_COUNT; level++) {
        const double interval = 1.0 / FORECASTS_PER_SECOND;
        const std::vector<SneakRun::Forecast> forecast = Level(level).forecast(SECONDS, interval);
        for (size_t second = 1; second <= SECONDS; second++) {
            // Element 0 is the present, and ten elements follow for each second, so second 2 is
            // element 20.
            const SneakRun::Forecast& moment = forecast[FORECASTS_PER_SECOND * second];
            EXPECT_EQ(moment.visible_cells.count(), VISIBLE_CELLS[level][second - 1])
                << "level " << level << ", " << second << " s";
        }
    }
}

TEST(Sneak, TheHumanCatchesAFipThatStaysInView) {
    // NEVER can be 0 because even a Fip on the human's own cell is caught only after one frame.
    constexpr double NEVER = 0, ONE_FRAME = 1.0 / 60;
    struct Case {
        const char* name;  // where the Fip is
        Cell human, fip;
        double caught_after;  // seconds until the Fip is caught, or NEVER
    };
    // The nearer the Fip, the sooner it is caught: 0.9 s at six cells, 0.6 s at two. In the three
    // cases with NEVER, the Fip is only two or three cells straight ahead of the human, so it is
    // the place that protects it and not the distance.
    const Case cases[] = {
        {.name = "far away", .human = {2, 3}, .fip = {2, 9}, .caught_after = 0.9},
        {.name = "nearby", .human = {4, 7}, .fip = {4, 9}, .caught_after = 0.6},
        {.name = "under the table", .human = {3, 1}, .fip = {3, 4}, .caught_after = NEVER},
        {.name = "behind the bin", .human = {6, 3}, .fip = {6, 5}, .caught_after = NEVER},
        {.name = "on the doormat", .human = {2, 7}, .fip = {2, 10}, .caught_after = NEVER},
        {.name = "on the human's cell", .human = {4, 7}, .fip = {4, 7}, .caught_after = ONE_FRAME},
    };
    for (const Case& c : cases) {
        constexpr double MAX_SECONDS = 5;
        const bool is_caught = c.caught_after != NEVER;
        Level p(FIRST_LEVEL);
        p.put_fip_in_view(c.human, c.fip);
        EXPECT_EQ(p.catches_fip(MAX_SECONDS), is_caught) << c.name;
        // If the Fip isn't caught, until() gives up after MAX_SECONDS, so play_t has to be 5 then.
        // The tolerance is a little more than one frame.
        EXPECT_NEAR(p.play_t, is_caught ? c.caught_after : MAX_SECONDS, 0.02) << c.name;
    }
}

TEST(Sneak, TheHumanSendsACaughtFipBackToTheDoor) {
    constexpr Cell HUMAN = {2, 3}, FIP = {2, 9}, FLOOR_NEARBY = {4, 9};
    Level p(FIRST_LEVEL);
    p.put_fip_in_view(HUMAN, FIP);
    ASSERT_TRUE(p.catches_fip());
    p.tap(FLOOR_NEARBY);
    EXPECT_FALSE(p.fip.target) << "a caught Fip ignores taps";

    const double caught_at = p.play_t;
    ASSERT_TRUE(p.until([&] { return p.fip.flight.has_value(); }));
    // The times count from the catch: the human holds back for 0.85 s before the Fip flies, and
    // after 2.1 s the Fip is at the door and can play on.
    EXPECT_NEAR(p.play_t - caught_at, 0.85, 0.03);
    ASSERT_TRUE(p.until([&] { return !p.caught_t; }));
    EXPECT_NEAR(p.play_t - caught_at, 2.1, 0.03);
    EXPECT_EQ(p.fip.last_cell, p.kitchen.door);
    EXPECT_NEAR(p.grace_seconds_left, 1.2, 0.02) << "the human mustn't notice the Fip again at once";
    // Suspicion that was left over would get the Fip caught again as soon as the grace period is
    // over.
    EXPECT_EQ(p.suspicion, 0);
    EXPECT_FALSE(p.star_goals().is_unseen);
    EXPECT_EQ(p.heard["oi"], 1);
}

// ---- the Fip ----

// The Fip stands beside a packet of crisps, which crinkles when the Fip steps on it.
class PacketTest : public testing::Test {
protected:
    // p is declared further down, but it already exists here, because all members are initialised
    // before the body of the constructor runs.
    PacketTest() { p.put_fip(LEFT_OF_PACKET); }

    static constexpr Cell LEFT_OF_PACKET = {3, 9}, PACKET = {4, 9}, RIGHT_OF_PACKET = {5, 9};
    Level p{CRINKLE_CRISPS};
};

TEST_F(PacketTest, TheFipWalksAroundIt) {
    // A path leaves out the cell on which the Fip stands. Four steps are one to the side, two past
    // the packet, and one back.
    EXPECT_EQ(p.find_fip_path(RIGHT_OF_PACKET).size(), 4u) << "the path across the packet would have two steps";
    p.tap(RIGHT_OF_PACKET);
    ASSERT_TRUE(p.fip_arrives_at(RIGHT_OF_PACKET));
    EXPECT_EQ(p.crinkles, 0);
}

TEST_F(PacketTest, TheHumanStopsAndLooksWhenTheFipIsSentOntoIt) {
    // The packet is avoided only on the way to another cell. As the goal itself, it is reached
    // directly.
    EXPECT_EQ(p.find_fip_path(PACKET).size(), 1u);
    p.tap(PACKET);
    ASSERT_TRUE(p.fip_arrives_at(PACKET));
    EXPECT_EQ(p.heard["crinkle"], 1);
    EXPECT_EQ(p.human.distraction->kind, Distraction::curious);
    const Vec2 human_before = p.human.at;
    ASSERT_TRUE(p.until([&] { return !p.human.distraction; }));
    // The limit is one cell and not 0, which leaves room for the rest of a step that was under
    // way.
    EXPECT_LT(distance(human_before, p.human.at), 1) << "the human has to stop";
}

TEST(Sneak, TheFipReachesTheTreatOnlyFromAChair) {
    for (int level = 0; level < LEVEL_COUNT; level++) {
        // The reference keeps the temporary Level alive until the end of this pass of the loop,
        // although its type is that of the base class.
        const SneakRun& p = Level(level);
        const Cell treat = *p.kitchen.treat;
        const std::vector<Cell> path = p.find_fip_path(treat);
        // Guards the index size() - 2 below, which would wrap around for a shorter path.
        ASSERT_GE(path.size(), 2u) << level;
        EXPECT_EQ(path.back(), treat);
        const Cell cell_before_treat = path[path.size() - 2];
        EXPECT_EQ(p.kitchen.at(cell_before_treat), CellKind::chair);
    }
}

// The Fip is sent to the spoon, and bats it. The human doesn't notice the Fip.
class SpoonTest : public testing::Test {
protected:
    SpoonTest() {
        constexpr Cell BELOW_SPOON = {3, 4};
        constexpr double LONGER_THAN_TEST = 99;
        p.put_fip(BELOW_SPOON);
        // Set after the Fip has been placed. A catch during the test would send the Fip to the
        // door and spoil the bat.
        p.grace_seconds_left = LONGER_THAN_TEST;
        p.tap(SPOON);
        // These are EXPECTs because GoogleTest's ASSERT macros return from the function, which a
        // constructor doesn't allow.
        EXPECT_TRUE(p.fip.target->is_spoon);
        EXPECT_TRUE(p.until([&] { return p.bats == 1; }));
    }
    static constexpr Cell SPOON = {3, 3};
    Level p{CLATTER};
};

TEST_F(SpoonTest, SlidesUpToTheCounter) {
    constexpr Cell BEFORE_COUNTER = {3, 1};
    // Checked in the moment of the bat, so the spoon's cell is the one where its slide ends.
    // Batted from below, it goes from row 3 up to row 1.
    EXPECT_EQ(p.spoon->cell, BEFORE_COUNTER);
}

TEST_F(SpoonTest, TheFipIgnoresTapsWhileItBats) {
    constexpr Cell FLOOR = {4, 4};
    p.tap(FLOOR);
    EXPECT_FALSE(p.fip.target);
}

TEST_F(SpoonTest, TheHumanPicksItUp) {
    // The noise comes some time after the bat, and only then does the human set out to fetch the
    // spoon.
    ASSERT_TRUE(p.until([&] { return p.heard["clatter"] == 1; }));
    EXPECT_EQ(p.human.distraction->kind, Distraction::fetch_spoon);
    ASSERT_TRUE(p.until([&] { return p.spoon->is_taken; }, 8));
    EXPECT_FALSE(p.human.distraction);

    const auto send_fip_to_spoon_by_key = [&] { p.key(" ", true); };
    send_fip_to_spoon_by_key();
    EXPECT_FALSE(p.fip.target) << "there is no spoon left to bat";
}

// ---- the player ----

TEST(Sneak, ATapSendsTheFipWhereTheFingerCameDown) {
    constexpr Cell TAPPED = {4, 9}, ELSEWHERE = {7, 7};
    Level p(FIRST_LEVEL);
    p.finger_down(TAPPED);
    EXPECT_FALSE(p.fip.target) << "the finger is still down";
    // The finger slides to another cell before it lifts. The target is set on lifting, but has to
    // be the cell from the beginning of the touch.
    p.finger_moves(ELSEWHERE);
    p.finger_up(ELSEWHERE);
    EXPECT_EQ(p.fip.target->cell, TAPPED);
}

TEST(Sneak, OnlyTheNewestFingerCanSendTheFip) {
    constexpr Cell FIRST_TOUCHED = {6, 9}, SECOND_TOUCHED = {5, 9};
    constexpr int FIRST = 1, SECOND = 2;
    Level p(FIRST_LEVEL);
    p.finger_down(FIRST_TOUCHED, FIRST);
    p.finger_down(SECOND_TOUCHED, SECOND);
    // The second finger has taken over by now, so lifting the first one does nothing, even though
    // it lifts where it came down.
    p.finger_up(FIRST_TOUCHED, FIRST);
    EXPECT_FALSE(p.fip.target);
}

TEST(Sneak, ACancelledTouchDoesNotSendTheFip) {
    Level p(FIRST_LEVEL);
    p.finger_down({5, 9});
    p.touch(Run::TouchPhase::cancel, {.finger = 1, .at = {}});
    // Neither the cancelled touch nor a pause may turn the finger that was down into a tap.
    p.pause();
    p.resume();
    EXPECT_FALSE(p.fip.target);
}

TEST(Sneak, ATapOnTheFipStopsIt) {
    Level p(FIRST_LEVEL);
    p.tap({4, 9});
    ASSERT_TRUE(p.fip.target);
    p.tap(p.fip.cell());
    EXPECT_FALSE(p.fip.target);
}

TEST(Sneak, ATapOnTheWallOnlyCountsAboveTheTreat) {
    constexpr Cell COUNTER_WITHOUT_TREAT = {1, 0};
    // From the middle of a cell in the top row, 80 units up is a point on the wall.
    constexpr Vec2 UP_TO_WALL = {0, -80};
    const Level p(FIRST_LEVEL);
    const Cell treat = *p.kitchen.treat;
    EXPECT_EQ(p.cell_at_point(middle_of(treat) + UP_TO_WALL), treat);
    EXPECT_FALSE(p.cell_at_point(middle_of(COUNTER_WITHOUT_TREAT) + UP_TO_WALL));
}

TEST(Sneak, ATapBesideTheKitchenMeansTheNearestCell) {
    constexpr Vec2 BELOW_LEFT_OF_KITCHEN = {-90, 2000};
    constexpr Cell LOWER_LEFT_CORNER = {0, 10};
    const Level p(FIRST_LEVEL);
    EXPECT_EQ(p.cell_at_point(BELOW_LEFT_OF_KITCHEN), LOWER_LEFT_CORNER);
}

// ---- the level ----

TEST(Sneak, EachGoalEarnsAStar) {
    struct Case {
        double play_t;
        int times_caught;
        bool has_eaten_bonus;
        int stars, biscuits;
    };
    constexpr double QUICK = 10, JUST_IN_TIME = 30, SLOW = 99;  // in seconds
    // Being quick, staying unseen and eating the bonus earn a star each, but a win has at least
    // one star, as in the last case. How often the Fip was caught makes no difference. The
    // biscuits are 8 + 5 for each star + 4 for the bonus: 8 + 3 * 5 + 4 = 27 in the first case, 8
    // + 5 = 13 in the last. Exactly 30 seconds still count as quick.
    const Case cases[] = {
        {.play_t = QUICK, .times_caught = 0, .has_eaten_bonus = true, .stars = 3, .biscuits = 27},
        {.play_t = JUST_IN_TIME, .times_caught = 0, .has_eaten_bonus = false, .stars = 2, .biscuits = 18},
        {.play_t = QUICK, .times_caught = 3, .has_eaten_bonus = true, .stars = 2, .biscuits = 22},
        {.play_t = SLOW, .times_caught = 0, .has_eaten_bonus = true, .stars = 2, .biscuits = 22},
        {.play_t = SLOW, .times_caught = 1, .has_eaten_bonus = true, .stars = 1, .biscuits = 17},
        {.play_t = SLOW, .times_caught = 2, .has_eaten_bonus = false, .stars = 1, .biscuits = 13},
    };
    for (const Case& c : cases) {
        Level p(FIRST_LEVEL);
        p.play_t = c.play_t;
        p.times_caught = c.times_caught;
        p.has_eaten_bonus = c.has_eaten_bonus;
        p.win_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.results[0].stars, c.stars);
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
        EXPECT_NEAR(p.since_end, 2.6, 0.02);
    }
}

TEST(Sneak, CellsOutsideTheKitchenAreIgnored) {
    // So large that an index calculated from it before a check of the range would overflow an int,
    // which the sanitizers report.
    constexpr int FAR = 1 << 30;
    Level p(ISLAND_SHUFFLE);
    // The first three cells lie just outside the left, right and lower edges, where a check that
    // is off by one would fail.
    for (const Cell cell : {Cell{-1, 0}, {8, 3}, {0, 11}, {FAR, -FAR}}) {
        p.crinkle_at(cell);
        p.put_fip(cell);
        p.send_fip_to(cell);
        EXPECT_TRUE(p.find_fip_path(cell).empty());
    }
    EXPECT_EQ(p.fip.last_cell, p.kitchen.door);
}

TEST(Sneak, AnEmptyMapIsAnEmptyKitchen) {
    const Kitchen kitchen("");
    // The parentheses are needed: without them, the macro would take the comma between the braces
    // for the end of its argument.
    EXPECT_EQ(kitchen.door, (Cell{0, 10}));
    EXPECT_FALSE(kitchen.treat || kitchen.bonus || kitchen.spoon);
}

TEST(Sneak, TheBuiltInPlayerWinsEveryLevel) {
    for (int level = 0; level < LEVEL_COUNT; level++) {
        Level p(level, /* demo */ true);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 90)) << level;
        EXPECT_GE(p.results[0].stars, 1);
    }
}

}  // namespace
}  // namespace tuft::sneak
