// The race by itself, as whoever helps a drop sees it.
#include "games/vezazavo_vedu/race.h"

#include <gtest/gtest.h>

#include "base/numbers.h"

namespace tuft::vezazavo_vedu {
namespace {

// A race that has begun, with the first racer as the player's; nobody rests, wobbles or is in the way.
struct Running : Race {
    explicit Running(int of, bool empty = true) : Race(LEVELS[of]) {
        pick(0);
        while (phase != running) step();
        if (!empty) return;
        for (Drop& d : drops)
            if (d.id != mine && d.kind != Drop::gobbler) d.out = true;
    }
    Drop& own() { return drops[0]; }
    int heard(Event::Kind kind) const { return int(std::ranges::count(events, kind, &Event::kind)); }
    // Steps until it is told; how many that took.
    int until(Event::Kind kind, int most = 3600) {
        int steps = 0;
        do step();
        while (++steps < most && !heard(kind));
        return steps;
    }
};

TEST(Raindrops, TheSeedsPlaceThem) {
    const Race race(LEVELS[0]);
    const Vec2 places[] = {{62.185393, 98.239571}, {200.608357, 94.640209}, {337.680680, 100.748165}, {94.174004, 214.189383}};
    for (size_t i = 0; i < 4; i++) {
        EXPECT_NEAR(race.drops[i].at.x, places[i].x, 1e-6);
        EXPECT_NEAR(race.drops[i].at.y, places[i].y, 1e-6);
    }
    EXPECT_EQ(race.drops.size(), 3u + 8);
}

TEST(Raindrops, PickingBeginsTheCountdown) {
    Race race(LEVELS[0]);
    const Vec2 first = race.drops[0].at;
    EXPECT_EQ(race.tap(first + Vec2{0, 53}), Race::Tap::nothing) << "nobody is that near";
    EXPECT_FALSE(race.pick(3)) << "a bead";
    EXPECT_EQ(race.tap(first + Vec2{0, 51}), Race::Tap::picked);
    EXPECT_FALSE(race.pick(1)) << "once is enough";
    int steps = 0;
    while (race.phase == Race::ready) {
        race.step();
        steps++;
    }
    EXPECT_EQ(steps, 97);
    EXPECT_EQ(race.drops[0].at, first);
    race.step();
    EXPECT_NE(race.drops[0].at, first);
}

TEST(Raindrops, TapsAndSwipesSendTheOwnDropOn) {
    Running race(0);
    const Vec2 at = race.own().at;
    EXPECT_EQ(race.tap(at), Race::Tap::counts);
    EXPECT_EQ(race.own().boost, 20);
    EXPECT_EQ(race.own().steer, 0);
    EXPECT_EQ(race.tap(at), Race::Tap::too_soon);
    EXPECT_EQ(race.own().boost, 20);
    for (int i = 0; i < 14; i++) race.step();
    EXPECT_EQ(race.tap(race.own().at), Race::Tap::too_soon);
    race.step();
    race.own().boost = 0;
    EXPECT_EQ(race.tap(race.own().at + Vec2{97, 0}), Race::Tap::counts);
    EXPECT_EQ(race.own().boost, 0) << "out of reach";
    EXPECT_EQ(race.taps, 2);

    race.own().boost = 60;
    EXPECT_TRUE(race.swipe(-10));
    EXPECT_EQ(race.own().boost, 64);
    EXPECT_EQ(race.own().steer, -22);
    for (int i = 0; i < 15; i++) race.step();
    race.own().boost = 64;
    race.tap(race.own().at);
    EXPECT_EQ(race.own().boost, 52) << "a tap never leaves it faster";
}

TEST(Raindrops, ATapHelpsOthersThatAreNear) {
    Running race(0, false);
    Drop& rival = race.drops[1];
    rival.at = race.own().at + Vec2{30, 0};
    rival.boost = 0, rival.stuck = 1;
    race.tap(race.own().at);
    EXPECT_EQ(rival.boost, 6);
    EXPECT_EQ(rival.stuck, 0);
}

TEST(Raindrops, TheLargerOneSwallowsTheOtherButNeverThePlayers) {
    for (const bool own : {true, false}) {
        Running race(0, false);
        Drop &a = race.drops[own ? 0 : 1], &b = race.drops[2];
        a.radius = 6, b.radius = 8;
        b.at = a.at + Vec2{5, -9};
        const double y = a.at.y, high = b.at.y;
        ASSERT_EQ(race.until(Event::merge, 1), 1);
        const Drop &taker = own ? a : b, &other = own ? b : a;
        EXPECT_TRUE(other.out);
        EXPECT_FALSE(taker.out);
        EXPECT_NEAR(taker.radius, 10, 1e-9);
        EXPECT_GE(taker.at.y, own ? y : high) << "it isn't lifted";
        EXPECT_EQ(race.merges, 1);
        EXPECT_EQ(race.standings().size(), 2u);
    }
}

TEST(Raindrops, ABarLeadsToItsOpenEnd) {
    Running race(3);  // the first bar ends at 250, the second begins at 150
    race.own().at = {200, 230};
    ASSERT_LT(race.until(Event::on_bar), 200);
    EXPECT_EQ(race.own().bar_way, 1);
    race.tap(race.own().at - Vec2{40, 0});
    EXPECT_EQ(race.own().bar_way, 1) << "the other end is closed";
    for (int i = 0; i < 1800 && race.own().bar != &race.level.bars[1]; i++) {
        race.step();
        EXPECT_TRUE(race.own().at.y < 250 || race.own().at.x > 240) << "nobody falls through";
    }
    EXPECT_EQ(race.own().bar_way, -1);
}

TEST(Raindrops, TheGobblerLetsGoBelowItself) {
    Running race(4);
    const Drop& g = *race.gobbler();
    race.own().at = g.at - Vec2{0, g.radius};
    ASSERT_EQ(race.until(Event::gobble, 1), 1);
    EXPECT_FALSE(race.swipe(40)) << "it can't be helped in there";
    EXPECT_NEAR(race.until(Event::spit), 1.3 * 60, 1);
    EXPECT_GT(race.own().at.y, g.at.y + g.radius);
    const int gobbled = race.gobbled;
    race.own().at = g.at;
    for (int i = 0; i < 90; i++) race.step();
    EXPECT_EQ(race.gobbled, gobbled) << "not again at once";
}

TEST(Raindrops, ThunderSetsBeadsRunning) {
    Running race(5, false);
    EXPECT_NEAR(race.until(Event::flash), 3.5 * 60, 2);
    EXPECT_NEAR(race.until(Event::rumble), 0.8 * 60, 1);
    EXPECT_GT(std::ranges::count(race.drops, Drop::runner, &Drop::kind), 0);
    const auto gone = [](const Drop& d) { return d.kind != Drop::runner || d.out; };
    for (int i = 0; i < 60 * 90 && !std::ranges::all_of(race.drops, gone); i++) race.step();
    EXPECT_LE(race.place, race.level.racers) << "a runner takes nobody's place";
}

TEST(Raindrops, StarsGoByPlaceAndGap) {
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
        Running race(0, false);
        for (Drop& d : race.drops) d.out = d.id > 1;
        race.drops[1].at = {300, 603};
        race.until(Event::arrive);
        for (int i = 1; i < steps; i++) race.step();
        race.own().at.y = 603;
        race.step();
        EXPECT_EQ(race.place, 2);
        EXPECT_EQ(race.behind, behind) << "to the hundredth, however the steps add up";
    }
}

// How a race ended: place 0 where it never did.
struct RaceSummary {
    int place = 0;
    double behind = 0, time = 0;
    int stars = 0, merges = 0, gobbled = 0, taps = 0;

    bool operator==(const RaceSummary&) const = default;
};
// Plays a whole race of at most 90 seconds with one of the drops, and taps where `aim` says every so many seconds; 0: nobody taps.
RaceSummary simulate(const Level& level, int pick, double every) {
    Race race(level);
    race.pick(pick);
    double next = 0;
    for (int i = 0; i < 90 * 60 && race.phase != Race::after; i++) {
        if (every > 0 && race.phase == Race::running && race.race_t >= next) {
            next = race.race_t + every;
            if (const auto at = race.aim()) race.tap(*at);
        }
        race.step();
    }
    return {.place = race.place,
            .behind = race.behind,
            .time = round_half_up(race.race_t * 100) / 100,
            .stars = race.place ? stars_for(race.place, race.behind) : 0,
            .merges = race.merges,
            .gobbled = race.gobbled,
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
