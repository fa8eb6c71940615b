// Tests the races of the mini-game vezazavo_vedu: how raindrops run down a window, merge and arrive, and how taps and
// swipes help them.
//
// The drops that take part in the race are racers. Beads are small drops that rest on the pane, and the gobbler is a
// large drop that swallows others and releases them later.
#include "games/vezazavo_vedu/race.h"

#include <gtest/gtest.h>

#include "base/numbers.h"

namespace tuft::vezazavo_vedu {
namespace {

// Indices into LEVELS.
constexpr int FIRST_DROPS = 0, GLAZING_BARS = 3, THE_BIG_DROP = 4, THUNDER_SHOWER = 5;

// Ids of racers. In a Running race, the player has picked the first one.
constexpr int OWN = 0, RIVAL = 1, OTHER_RIVAL = 2;

// A race that has started, in which the first racer is the player's drop. With `without_others`, the player's drop and
// the gobbler are the only drops.
struct Running : Race {
    enum Others { without_others, with_others };

    explicit Running(int level_index, Others others = without_others) : Race(LEVELS[level_index]) {
        pick(OWN);
        while (phase != running) step();
        if (others == with_others) return;
        for (Drop& drop : drops)
            if (drop.id != own_id && drop.kind != Drop::gobbler) drop.is_gone = true;
    }
    // Returns a reference that is only valid until the next step, in which the list of drops may grow.
    Drop& own_drop() { return drops[OWN]; }
    void steps(int n) {
        while (n-- > 0) step();
    }
    int count_events(Event::Kind kind) const { return int(std::ranges::count(events, kind, &Event::kind)); }
    // Steps until this event happens, but at most `max_steps` times. Returns the number of steps.
    int steps_until(Event::Kind kind, int max_steps = 3600) {
        int steps = 0;
        while (steps < max_steps) {
            step();
            steps++;
            if (count_events(kind) > 0) break;
        }
        return steps;
    }
    // Returns whether this event happens in the next step.
    bool next_step_has(Event::Kind kind) {
        step();
        return count_events(kind) > 0;
    }
};

// ---- the start ----

TEST(Raindrops, TheSeedDecidesWhereDropsStart) {
    const Race race(LEVELS[FIRST_DROPS]);
    const Vec2 expected[] = {  // the places of the three racers and of one bead, a small drop at rest; measured
        {62.185393, 98.239571}, {200.608357, 94.640209}, {337.680680, 100.748165}, {94.174004, 214.189383}};
    for (size_t i = 0; i < std::size(expected); i++) {
        EXPECT_NEAR(race.drops[i].at.x, expected[i].x, 1e-6);
        EXPECT_NEAR(race.drops[i].at.y, expected[i].y, 1e-6);
    }
    const size_t racers = 3, beads = 8;
    EXPECT_EQ(race.drops.size(), racers + beads);
}

TEST(Raindrops, ThePlayerPicksARacerByATapNearIt) {
    constexpr int FIRST_BEAD = 3;  // the ids before this one are those of the three racers
    constexpr Vec2 TOO_FAR = {0, 53}, NEAR_ENOUGH = {0, 51};
    Race race(LEVELS[FIRST_DROPS]);
    const Vec2 racer = race.drops[0].at;
    EXPECT_EQ(race.tap(racer + TOO_FAR), Race::TapResult::ignored);
    EXPECT_FALSE(race.pick(FIRST_BEAD)) << "only racers can be picked";
    EXPECT_EQ(race.tap(racer + NEAR_ENOUGH), Race::TapResult::picked);
    EXPECT_FALSE(race.pick(RIVAL)) << "the player has already picked a drop";
}

TEST(Raindrops, NoDropMovesDuringTheCountdown) {
    Race race(LEVELS[FIRST_DROPS]);
    const Vec2 start = race.drops[0].at;
    race.tap(start);
    int countdown_steps = 0;
    while (race.phase == Race::counting_down) {
        race.step();
        countdown_steps++;
    }
    EXPECT_EQ(countdown_steps, 97);
    EXPECT_EQ(race.drops[0].at, start);
    race.step();
    EXPECT_NE(race.drops[0].at, start);
}

// ---- taps and swipes ----

constexpr int STEPS_UNTIL_NEXT_TAP = 15;  // a tap that follows another one sooner doesn't count

TEST(Raindrops, TapsMakeTheOwnDropFasterUnlessTheyFollowTooSoon) {
    Running race(FIRST_DROPS);
    const Vec2 at = race.own_drop().at;
    EXPECT_EQ(race.tap(at), Race::TapResult::counted);
    EXPECT_EQ(race.own_drop().boost, 20);
    EXPECT_EQ(race.own_drop().steer, 0);
    EXPECT_EQ(race.tap(at), Race::TapResult::too_soon);
    EXPECT_EQ(race.own_drop().boost, 20);

    race.steps(STEPS_UNTIL_NEXT_TAP - 1);
    EXPECT_EQ(race.tap(race.own_drop().at), Race::TapResult::too_soon);
    race.step();
    constexpr Vec2 OUT_OF_REACH = {97, 0};
    race.own_drop().boost = 0;
    EXPECT_EQ(race.tap(race.own_drop().at + OUT_OF_REACH), Race::TapResult::counted);
    EXPECT_EQ(race.own_drop().boost, 0) << "the tap was too far away to help the drop";
    EXPECT_EQ(race.taps, 2);
}

TEST(Raindrops, ASwipeSteersTheOwnDropAndMakesItALittleFaster) {
    Running race(FIRST_DROPS);
    race.own_drop().boost = 60;
    EXPECT_TRUE(race.swipe(-10));
    EXPECT_EQ(race.own_drop().boost, 64);
    EXPECT_EQ(race.own_drop().steer, -22);
}

TEST(Raindrops, ATapLimitsTheBoost) {
    constexpr double MAX_BOOST_AFTER_TAP = 52;
    Running race(FIRST_DROPS);
    race.own_drop().boost = 64;
    race.tap(race.own_drop().at);
    EXPECT_EQ(race.own_drop().boost, MAX_BOOST_AFTER_TAP);
}

TEST(Raindrops, ATapAlsoHelpsRivalsThatAreNear) {
    Running race(FIRST_DROPS, Running::with_others);
    Drop& rival = race.drops[RIVAL];
    rival.at = race.own_drop().at + Vec2{30, 0};
    rival.boost = 0;
    rival.rest_seconds_left = 1;
    race.tap(race.own_drop().at);
    EXPECT_EQ(rival.boost, 6);
    EXPECT_EQ(rival.rest_seconds_left, 0);
}

// ---- what happens to drops on their way ----

TEST(Raindrops, LargerDropsSwallowSmallerOnesButNeverThePlayers) {
    struct Case {
        const char* name;
        int small, large;  // ids of two drops that touch
        int winner;
    };
    const Case cases[] = {
        {.name = "the player's drop is smaller", .small = OWN, .large = OTHER_RIVAL, .winner = OWN},
        {.name = "a rival is smaller", .small = RIVAL, .large = OTHER_RIVAL, .winner = OTHER_RIVAL},
    };
    for (const Case& c : cases) {
        Running race(FIRST_DROPS, Running::with_others);
        Drop &small = race.drops[size_t(c.small)], &large = race.drops[size_t(c.large)];
        small.radius = 6;
        large.radius = 8;
        large.at = small.at + Vec2{5, -9};
        const double winner_y = race.drops[size_t(c.winner)].at.y;

        ASSERT_TRUE(race.next_step_has(Event::merge)) << c.name;
        const int loser_id = c.winner == c.small ? c.large : c.small;
        const Drop &winner = race.drops[size_t(c.winner)], &loser = race.drops[size_t(loser_id)];
        EXPECT_TRUE(loser.is_gone) << c.name;
        EXPECT_FALSE(winner.is_gone) << c.name;
        const double radius_for_both_areas = std::hypot(6, 8);
        EXPECT_NEAR(winner.radius, radius_for_both_areas, 1e-9);
        EXPECT_GE(winner.at.y, winner_y) << "the winner has moved upwards";
        EXPECT_EQ(race.racers_swallowed, 1);
        EXPECT_EQ(race.standings().size(), 2u);
    }
}

TEST(Raindrops, ABarLeadsToItsOpenEnd) {
    constexpr int LEFT = -1, RIGHT = 1;
    Running race(GLAZING_BARS);
    // The upper bar is open on the right, the lower one on the left.
    const Bar &upper = race.level.bars[0], &lower = race.level.bars[1];
    race.own_drop().at = {200, upper.y - 20};
    ASSERT_LT(race.steps_until(Event::on_bar), 200);
    EXPECT_EQ(race.own_drop().bar_direction, RIGHT);
    const Vec2 left_of_drop = race.own_drop().at - Vec2{40, 0};
    race.tap(left_of_drop);
    EXPECT_EQ(race.own_drop().bar_direction, RIGHT) << "a tap must not turn the drop towards the closed end";

    for (int i = 0; i < 30 * 60 && race.own_drop().bar != &lower; i++) {
        race.step();
        const Vec2 at = race.own_drop().at;
        const bool is_above_bar = at.y < upper.y, is_beyond_bar = at.x > upper.right - 10;
        EXPECT_TRUE(is_above_bar || is_beyond_bar) << "the drop has fallen through the bar";
    }
    EXPECT_EQ(race.own_drop().bar_direction, LEFT);
}

TEST(Raindrops, TheGobblerReleasesADropBelowItself) {
    Running race(THE_BIG_DROP);
    const Vec2 upper_edge = race.gobbler()->at - Vec2{0, race.gobbler()->radius};
    race.own_drop().at = upper_edge;
    ASSERT_TRUE(race.next_step_has(Event::gobble));
    EXPECT_FALSE(race.swipe(40)) << "a drop in the gobbler can't be steered";
    EXPECT_NEAR(race.steps_until(Event::spit), race.level.gobbler->hold_seconds * 60, 1);
    const double lower_edge_y = race.gobbler()->at.y + race.gobbler()->radius;
    EXPECT_GT(race.own_drop().at.y, lower_edge_y);

    const int gobbles_before = race.gobbles;
    race.own_drop().at = race.gobbler()->at;
    race.steps(90);
    EXPECT_EQ(race.gobbles, gobbles_before) << "the gobbler has swallowed the drop again too soon";
}

TEST(Raindrops, ThunderMakesBeadsRun) {
    constexpr double FIRST_FLASH = 3.5, FLASH_TO_THUNDER = 0.8;  // in seconds
    Running race(THUNDER_SHOWER, Running::with_others);
    EXPECT_NEAR(race.steps_until(Event::flash), FIRST_FLASH * 60, 2);
    EXPECT_NEAR(race.steps_until(Event::rumble), FLASH_TO_THUNDER * 60, 1);
    EXPECT_GT(std::ranges::count(race.drops, Drop::running_bead, &Drop::kind), 0);

    const auto is_no_running_bead = [](const Drop& drop) { return drop.kind != Drop::running_bead || drop.is_gone; };
    for (int i = 0; i < 90 * 60 && !std::ranges::all_of(race.drops, is_no_running_bead); i++) race.step();
    EXPECT_LE(race.final_place, race.level.racers) << "running beads must not count as racers";
}

// ---- the result ----

TEST(Raindrops, StarsDependOnPlaceAndDistance) {
    struct Case {
        int place;
        double seconds_behind;  // how much later than the winner the drop arrived
        int stars;
    };
    const Case cases[] = {
        {.place = 1, .seconds_behind = 0, .stars = 3},
        {.place = 2, .seconds_behind = 0.39, .stars = 3},
        {.place = 2, .seconds_behind = 0.4, .stars = 2},
        {.place = 3, .seconds_behind = 0.99, .stars = 2},
        {.place = 3, .seconds_behind = 1, .stars = 1},
        {.place = 5, .seconds_behind = 0, .stars = 1},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(stars_for(c.place, c.seconds_behind), c.stars)
            << "place " << c.place << ", " << c.seconds_behind << " s behind";
    }
}

TEST(Raindrops, BiscuitsDependOnTheLevelAndTheStars) {
    EXPECT_EQ(biscuits_for(FIRST_DROPS, /* stars */ 3), 19);
    EXPECT_EQ(biscuits_for(THUNDER_SHOWER, /* stars */ 1), 14);
}

TEST(Raindrops, TheDistanceToTheWinnerIsRoundedToHundredthsOfASecond) {
    constexpr double JUST_ABOVE_SILL = 603;
    struct Case {
        int steps_behind;
        double seconds_behind;
    };
    const Case cases[] = {
        {.steps_behind = 23, .seconds_behind = 0.38},
        {.steps_behind = 24, .seconds_behind = 0.4},
    };
    for (const Case& c : cases) {
        Running race(FIRST_DROPS, Running::with_others);
        for (Drop& drop : race.drops) drop.is_gone = drop.id != OWN && drop.id != RIVAL;
        race.drops[RIVAL].at = {300, JUST_ABOVE_SILL};
        race.steps_until(Event::arrive);
        race.steps(c.steps_behind - 1);
        race.own_drop().at.y = JUST_ABOVE_SILL;
        race.step();
        EXPECT_EQ(race.final_place, 2);
        EXPECT_EQ(race.seconds_behind, c.seconds_behind);
    }
}

// ---- whole races ----

// The result of a race. `place` is 0 if the race didn't end.
struct RaceSummary {
    int place = 0;
    double seconds_behind = 0, seconds = 0;
    int stars = 0, racers_swallowed = 0, gobbles = 0, taps = 0;

    bool operator==(const RaceSummary&) const = default;
};
// Plays a race of at most 90 seconds with the racer `pick`. Makes the best tap every `tap_interval` seconds, or never
// if that is 0.
RaceSummary simulate(const Level& level, int pick, double tap_interval) {
    Race race(level);
    race.pick(pick);
    double next_tap_at = 0;
    constexpr int MAX_STEPS = 90 * 60;
    for (int i = 0; i < MAX_STEPS && race.phase != Race::own_arrived; i++) {
        const bool is_time_to_tap = tap_interval > 0 && race.phase == Race::running && race.race_t >= next_tap_at;
        if (is_time_to_tap) {
            next_tap_at = race.race_t + tap_interval;
            if (const auto at = race.best_tap()) race.tap(*at);
        }
        race.step();
    }
    const bool has_ended = race.final_place > 0;
    return {.place = race.final_place,
            .seconds_behind = race.seconds_behind,
            .seconds = round_half_up(race.race_t * 100) / 100,
            .stars = has_ended ? stars_for(race.final_place, race.seconds_behind) : 0,
            .racers_swallowed = race.racers_swallowed,
            .gobbles = race.gobbles,
            .taps = race.taps};
}

TEST(Raindrops, EveryRaceEndsAndRepeatsItself) {
    constexpr double TAP_INTERVAL = 0.3, NO_TAPS = 0;
    for (const Level& level : LEVELS)
        for (int pick = 0; pick < level.racers; pick++) {
            const RaceSummary with_taps = simulate(level, pick, TAP_INTERVAL);
            const RaceSummary without_taps = simulate(level, pick, NO_TAPS);
            EXPECT_GE(with_taps.stars, 1) << level.name << " with drop " << pick;
            EXPECT_LT(with_taps.seconds, without_taps.seconds) << level.name << " with drop " << pick;
            EXPECT_EQ(simulate(level, pick, TAP_INTERVAL), with_taps) << level.name << " with drop " << pick;
        }
}

}  // namespace
}  // namespace tuft::vezazavo_vedu
