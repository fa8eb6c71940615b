// Tests for Race: how drops run, merge and arrive, and what helps them.
#include "games/vezazavo_vedu/race.h"

#include <gtest/gtest.h>

#include "base/numbers.h"

namespace tuft::vezazavo_vedu {
namespace {

// A race that has started, in which the first racer is the player's drop. Unless the test wants the others, all
// other drops except the gobbler are gone.
struct Running : Race {
    enum Others { without_others, with_others };

    explicit Running(int level_index, Others others = without_others) : Race(LEVELS[level_index]) {
        pick(0);
        while (phase != running) step();
        if (others == with_others) return;
        for (Drop& d : drops)
            if (d.id != own_id && d.kind != Drop::gobbler) d.is_gone = true;
    }
    Drop& own_drop() { return drops[0]; }
    int count_events(Event::Kind kind) const { return int(std::ranges::count(events, kind, &Event::kind)); }
    // Steps until this event happens, but at most `most` times. Returns the number of steps.
    int steps_until(Event::Kind kind, int most = 3600) {
        int steps = 0;
        do step();
        while (++steps < most && !count_events(kind));
        return steps;
    }
};

TEST(Raindrops, TheSeedDecidesWhereDropsStart) {
    const Race race(LEVELS[0]);
    const Vec2 places[] = {
        {62.185393, 98.239571}, {200.608357, 94.640209}, {337.680680, 100.748165}, {94.174004, 214.189383}};
    for (size_t i = 0; i < 4; i++) {
        EXPECT_NEAR(race.drops[i].at.x, places[i].x, 1e-6);
        EXPECT_NEAR(race.drops[i].at.y, places[i].y, 1e-6);
    }
    EXPECT_EQ(race.drops.size(), 3u + 8);
}

TEST(Raindrops, PickingBeginsTheCountdown) {
    Race race(LEVELS[0]);
    const Vec2 first = race.drops[0].at;
    EXPECT_EQ(race.tap(first + Vec2{0, 53}), Race::TapResult::ignored) << "no drop is near enough";
    EXPECT_FALSE(race.pick(3)) << "a bead";
    EXPECT_EQ(race.tap(first + Vec2{0, 51}), Race::TapResult::picked);
    EXPECT_FALSE(race.pick(1)) << "a drop is already picked";
    int steps = 0;
    while (race.phase == Race::counting_down) {
        race.step();
        steps++;
    }
    EXPECT_EQ(steps, 97);
    EXPECT_EQ(race.drops[0].at, first);
    race.step();
    EXPECT_NE(race.drops[0].at, first);
}

TEST(Raindrops, TapsAndSwipesMakeTheOwnDropFaster) {
    Running race(0);
    const Vec2 at = race.own_drop().at;
    EXPECT_EQ(race.tap(at), Race::TapResult::counted);
    EXPECT_EQ(race.own_drop().boost, 20);
    EXPECT_EQ(race.own_drop().steer, 0);
    EXPECT_EQ(race.tap(at), Race::TapResult::too_soon);
    EXPECT_EQ(race.own_drop().boost, 20);
    for (int i = 0; i < 14; i++) race.step();
    EXPECT_EQ(race.tap(race.own_drop().at), Race::TapResult::too_soon);
    race.step();
    race.own_drop().boost = 0;
    EXPECT_EQ(race.tap(race.own_drop().at + Vec2{97, 0}), Race::TapResult::counted);
    EXPECT_EQ(race.own_drop().boost, 0) << "out of reach";
    EXPECT_EQ(race.taps, 2);

    race.own_drop().boost = 60;
    EXPECT_TRUE(race.swipe(-10));
    EXPECT_EQ(race.own_drop().boost, 64);
    EXPECT_EQ(race.own_drop().steer, -22);
    for (int i = 0; i < 15; i++) race.step();
    race.own_drop().boost = 64;
    race.tap(race.own_drop().at);
    EXPECT_EQ(race.own_drop().boost, 52) << "a tap limits the boost";
}

TEST(Raindrops, ATapHelpsOthersThatAreNear) {
    Running race(0, Running::with_others);
    Drop& rival = race.drops[1];
    rival.at = race.own_drop().at + Vec2{30, 0};
    rival.boost = 0, rival.rest_left = 1;
    race.tap(race.own_drop().at);
    EXPECT_EQ(rival.boost, 6);
    EXPECT_EQ(rival.rest_left, 0);
}

TEST(Raindrops, TheLargerOneSwallowsTheOtherButNeverThePlayers) {
    for (const bool own : {true, false}) {
        Running race(0, Running::with_others);
        Drop &a = race.drops[own ? 0 : 1], &b = race.drops[2];
        a.radius = 6, b.radius = 8;
        b.at = a.at + Vec2{5, -9};
        const double a_y = a.at.y, b_y = b.at.y;
        ASSERT_EQ(race.steps_until(Event::merge, 1), 1);
        const Drop &winner = own ? a : b, &other = own ? b : a;
        EXPECT_TRUE(other.is_gone);
        EXPECT_FALSE(winner.is_gone);
        EXPECT_NEAR(winner.radius, 10, 1e-9);
        EXPECT_GE(winner.at.y, own ? a_y : b_y) << "the winner moved upwards";
        EXPECT_EQ(race.racers_swallowed, 1);
        EXPECT_EQ(race.standings().size(), 2u);
    }
}

TEST(Raindrops, ABarLeadsToItsOpenEnd) {
    Running race(3);  // the first bar ends at 250, the second begins at 150
    race.own_drop().at = {200, 230};
    ASSERT_LT(race.steps_until(Event::on_bar), 200);
    EXPECT_EQ(race.own_drop().bar_direction, 1);
    race.tap(race.own_drop().at - Vec2{40, 0});
    EXPECT_EQ(race.own_drop().bar_direction, 1) << "the other end is closed";
    for (int i = 0; i < 1800 && race.own_drop().bar != &race.level.bars[1]; i++) {
        race.step();
        EXPECT_TRUE(race.own_drop().at.y < 250 || race.own_drop().at.x > 240) << "the drop fell through the bar";
    }
    EXPECT_EQ(race.own_drop().bar_direction, -1);
}

TEST(Raindrops, TheGobblerLetsGoBelowItself) {
    Running race(4);
    const Drop& g = *race.gobbler();
    race.own_drop().at = g.at - Vec2{0, g.radius};
    ASSERT_EQ(race.steps_until(Event::gobble, 1), 1);
    EXPECT_FALSE(race.swipe(40)) << "a drop in the gobbler can't be steered";
    EXPECT_NEAR(race.steps_until(Event::spit), 1.3 * 60, 1);
    EXPECT_GT(race.own_drop().at.y, g.at.y + g.radius);
    const int gobbled = race.gobbles;
    race.own_drop().at = g.at;
    for (int i = 0; i < 90; i++) race.step();
    EXPECT_EQ(race.gobbles, gobbled) << "the gobbler swallowed the drop again at once";
}

TEST(Raindrops, ThunderSetsBeadsRunning) {
    Running race(5, Running::with_others);
    EXPECT_NEAR(race.steps_until(Event::flash), 3.5 * 60, 2);
    EXPECT_NEAR(race.steps_until(Event::rumble), 0.8 * 60, 1);
    EXPECT_GT(std::ranges::count(race.drops, Drop::running_bead, &Drop::kind), 0);
    const auto gone = [](const Drop& d) { return d.kind != Drop::running_bead || d.is_gone; };
    for (int i = 0; i < 60 * 90 && !std::ranges::all_of(race.drops, gone); i++) race.step();
    EXPECT_LE(race.final_place, race.level.racers) << "running beads must not count as racers";
}

TEST(Raindrops, StarsDependOnPlaceAndDistance) {
    struct Case {
        int place;
        double behind;
        int stars;
    };
    for (const Case& c : {Case{1, 0, 3}, {2, 0.39, 3}, {2, 0.4, 2}, {3, 0.99, 2}, {3, 1, 1}, {5, 0, 1}})
        EXPECT_EQ(stars_for(c.place, c.behind), c.stars) << c.place << " " << c.behind;
    EXPECT_EQ(biscuits_for(0, 3), 19);
    EXPECT_EQ(biscuits_for(5, 1), 14);

    for (const auto& [steps, behind] : {std::pair{23, 0.38}, {24, 0.4}}) {
        Running race(0, Running::with_others);
        for (Drop& d : race.drops) d.is_gone = d.id > 1;
        race.drops[1].at = {300, 603};
        race.steps_until(Event::arrive);
        for (int i = 1; i < steps; i++) race.step();
        race.own_drop().at.y = 603;
        race.step();
        EXPECT_EQ(race.final_place, 2);
        EXPECT_EQ(race.seconds_behind, behind) << "rounded to hundredths of a second";
    }
}

// The result of a race. `place` is 0 if the race didn't end.
struct RaceSummary {
    int place = 0;
    double behind = 0, time = 0;
    int stars = 0, merges = 0, gobbled = 0, taps = 0;

    bool operator==(const RaceSummary&) const = default;
};
// Plays a race of at most 90 seconds with the racer `pick`. Makes the best tap every `tap_interval` seconds, or never
// if that is 0.
RaceSummary simulate(const Level& level, int pick, double tap_interval) {
    Race race(level);
    race.pick(pick);
    double next_tap_at = 0;
    for (int i = 0; i < 90 * 60 && race.phase != Race::own_arrived; i++) {
        if (tap_interval > 0 && race.phase == Race::running && race.race_t >= next_tap_at) {
            next_tap_at = race.race_t + tap_interval;
            if (const auto at = race.best_tap()) race.tap(*at);
        }
        race.step();
    }
    return {.place = race.final_place,
            .behind = race.seconds_behind,
            .time = round_half_up(race.race_t * 100) / 100,
            .stars = race.final_place ? stars_for(race.final_place, race.seconds_behind) : 0,
            .merges = race.racers_swallowed,
            .gobbled = race.gobbles,
            .taps = race.taps};
}

TEST(Raindrops, EveryRaceEndsAndRepeatsItself) {
    for (const Level& level : LEVELS)
        for (int pick = 0; pick < level.racers; pick++) {
            const RaceSummary helped = simulate(level, pick, 0.3), alone = simulate(level, pick, 0);
            EXPECT_GE(helped.stars, 1) << level.name << " with drop " << pick;
            EXPECT_LT(helped.time, alone.time) << level.name << " with drop " << pick;
            EXPECT_EQ(simulate(level, pick, 0.3), helped);
        }
}

}  // namespace
}  // namespace tuft::vezazavo_vedu
