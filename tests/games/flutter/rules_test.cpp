#include "games/flutter/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::flutter {
namespace {

// A level that is being played, with functions for fingers and for placing flyers.
struct Garden : Played<FlutterRun> {
    explicit Garden(GameOptions options = {}) : Played(std::move(options)) {}

    void play_for(double seconds) { frames(int(seconds * 60 + 0.5)); }
    void wait_until_fip_can_leap() {
        until([&] { return fip.can_leap(); }, 3);
    }
    void down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {finger, at}); }
    void up(int finger = 1) { touch(TouchPhase::up, {finger, {}}); }
    void tap(Vec2 at) { down(at); up(); }
    // Makes one flyer rest at this point, and all others wait outside the garden.
    Flyer& place_only(size_t index, Vec2 at) {
        for (Flyer& flyer : flyers) {
            flyer.state = Flyer::waits;
            flyer.wait_left = 1e9;
        }
        Flyer& flyer = flyers[index];
        flower_ = {Flower::rose, at + Vec2{0, 3.4 * flyer.traits().size}};
        flyer.state = Flyer::rests;
        flyer.flower = &flower_;
        flyer.at = at;
        return flyer;
    }

private:
    FlowerSpot flower_;  // the flower on which that flyer rests
};

// ---- the score ----

TEST(Flutter, PointsLandingsAndBiscuits) {
    struct Case { int level, boops, bonus, landings, stars, biscuits; };
    const Case CASES[] = {
        {0, 34, 0, 0, 2, 4 + 17 + 10},      // enough points for three stars, but no landing
        {0, 31, 0, 1, 3, 4 + 15 + 2 + 15},
        {2, 60, 0, 1, 2, 4 + 20 + 2 + 10},  // this level needs two landings
        {0, 9, 0, 0, 0, 8},
        {0, 8, 2, 0, 1, 13},
        {0, 22, 0, 0, 2, 25},
        {5, 45, 0, 3, 3, 45},
    };
    for (const Case& c : CASES) {
        FlutterRun run({.level_index = c.level});
        run.boops = c.boops;
        run.bonus = c.bonus;
        run.landings = c.landings;
        EXPECT_EQ(run.stars(), c.stars) << c.boops;
        EXPECT_EQ(run.biscuits_earned(), c.biscuits) << c.boops;
    }
}

TEST(Flutter, TheOpeningIsShortInLevelsWithoutLessons) {
    struct Case { int level; double opening_seconds; size_t kinds; };
    for (const Case& c : {Case{0, 3.6, 2}, {2, 1.8, 5}, {3, 3.6, 6}, {4, 3.6, 7}, {5, 3.6, 4}}) {
        FlutterRun run({.level_index = c.level, .hosted = true});
        EXPECT_EQ(run.kinds.size(), c.kinds);
        run.fast_forward(c.opening_seconds - 0.05);
        EXPECT_EQ(run.phase, Run::Phase::intro) << c.level;
        run.fast_forward(0.1);
        EXPECT_EQ(run.phase, Run::Phase::play) << c.level;
    }
}

TEST(Flutter, APressEndsTheOpeningAfterAMomentAndStartsNoLeap) {
    for (const double pressed_at : {0.2, 0.4}) {
        FlutterRun run({});
        run.fast_forward(pressed_at);
        run.touch(Run::TouchPhase::down, {1, {200, 300}});
        run.fast_forward(0.1);
        EXPECT_EQ(run.phase == Run::Phase::play, pressed_at > 0.3);
        EXPECT_EQ(run.leaps, 0);
    }
}

// ---- flyers ----

TEST(Flutter, TheSameSeedGivesTheSameFlights) {
    const auto places = [](uint32_t seed) {
        FlutterRun run({.level_index = 3, .seed = seed});
        run.skip_intro();
        run.fast_forward(12);
        std::vector<double> coordinates;
        for (const Flyer& flyer : run.flyers) coordinates.insert(coordinates.end(), {flyer.at.x, flyer.at.y});
        return coordinates;
    };
    EXPECT_EQ(places(0), places(1));  // 0 counts as 1
    EXPECT_NE(places(1), places(2));
}

TEST(Flutter, GustsBlowToTheRightAndToTheLeftInTurn) {
    FlutterRun run({.level_index = 4});
    struct Case { double at, wind; };
    for (const Case& c : {Case{1.575, 58}, {3.2, 0}, {7.4, 0}, {9.075, -58}}) {
        run.fast_forward(c.at - run.t);
        EXPECT_NEAR(run.wind, c.wind, 0.1) << c.at;
    }
}

TEST(Flutter, FlyersStayInTheGardenAndNoTwoShareAFlower) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Garden run({.level_index = level});
        for (int i = 0; i < 40 * 60; i++) {
            run.frames(1);
            for (const Flyer& flyer : run.flyers) {
                if (flyer.state == Flyer::waits) continue;
                ASSERT_TRUE((Rect{14, 130, 373, 461}.contains(flyer.at))) << flyer.traits().id;
                for (const Flyer& other : run.flyers)
                    ASSERT_FALSE(flyer.flower && flyer.flower == other.flower && flyer.id != other.id);
                if (flyer.state == Flyer::rests) {
                    ASSERT_LT(distance(flyer.at, flyer.flower->at), 8);
                }
            }
        }
    }
}

// ---- leaps ----

TEST(Flutter, ALeapBringsThePawToTheTap) {
    struct Case { Vec2 tap; bool is_high; double top_x, max_height, landing_x, seconds; };
    for (const Case& c : {Case{{150, 300}, true, 105, 179, 121, 0.798},
                          {{350, 500}, false, 240, 49, 303, 0.730},
                          {{200, 600}, false, 90, 14, 48, 0.636}}) {
        Garden run;
        run.place_only(0, {20, 140});
        run.down(c.tap);
        ASSERT_TRUE(run.fip.leap) << c.tap.x;
        const Leap& leap = *run.fip.leap;
        EXPECT_EQ(leap.is_high, c.is_high);
        EXPECT_NEAR(leap.top_x, c.top_x, 0.5);
        EXPECT_NEAR(leap.max_height, c.max_height, 0.5);
        EXPECT_NEAR(leap.landing_x, c.landing_x, 0.5);
        EXPECT_NEAR(leap.seconds, c.seconds, 0.001);
    }
    // the highest point that the paw can reach
    for (const bool is_high : {true, false}) {
        Leap leap{.is_high = is_high, .max_height = MAX_LEAP_HEIGHT, .progress = 0.5};
        EXPECT_NEAR(leap.paw().y, is_high ? 217 : 287, 1e-9);
    }
}

TEST(Flutter, ThePawIsOnTheButterflyWhenItIsBoopedInSlowMotion) {
    Garden run;
    Flyer& white = run.place_only(0, {200, 330});
    white.state = Flyer::flies;
    white.flower = nullptr;
    white.target = {300, 330};
    run.tap(white.at);
    ASSERT_TRUE(run.fip.leap);
    ASSERT_TRUE(run.until([&] { return run.boops == 1; }, 2));
    EXPECT_LT(distance(run.fip.leap->paw(), white.at), 16);
    EXPECT_TRUE(run.fip.leap->is_near_top());
    const double t_before = run.t;
    run.frames(1);
    EXPECT_NEAR(run.t - t_before, 0.5 / 60, 0.2 / 60);
    EXPECT_TRUE(run.until([&] { return white.state == Flyer::flies; }, 3));
    EXPECT_FALSE(white.can_be_booped());
    EXPECT_EQ(run.boops, 1);
}

TEST(Flutter, FromTheThirdBoopInARowEachPaysMoreUntilAMiss) {
    Garden run;
    const auto boop = [&](Vec2 at) {
        run.place_only(0, at).until_boopable = 0;
        run.tap(at);
        run.wait_until_fip_can_leap();
    };
    for (int i = 0; i < 4; i++) boop({220, 400});
    EXPECT_EQ(run.boops, 4);
    EXPECT_EQ(run.bonus, 2);
    run.place_only(0, {20, 140});
    run.tap({300, 400});
    run.wait_until_fip_can_leap();
    EXPECT_EQ(run.streak, 0);
    EXPECT_EQ(run.misses, 1);
    boop({220, 400});
    EXPECT_EQ(run.bonus, 2);
}

TEST(Flutter, OnlyABeeThatWasAimedForStings) {
    for (const bool aimed : {true, false}) {
        Garden run({.level_index = 1});
        Flyer& bee = run.place_only(3, {220, 400});
        ASSERT_EQ(bee.kind, Kind::bee);
        bee.until_boopable = 1;  // makes no difference for bees
        run.tap(aimed ? bee.at : bee.at + Vec2{0, 90});
        EXPECT_TRUE(run.until([&] { return !run.fip.leap; }, 3));
        EXPECT_EQ(run.bee_hits, aimed);
        EXPECT_EQ(run.fip.stun_left > 1, aimed);
        EXPECT_EQ(run.misses, !aimed);
        run.play_t = 59.9;
        run.play_for(2);
        EXPECT_EQ(run.has_spared_bees, !aimed);
    }
}

TEST(Flutter, ATapDuringALeapStartsTheNextOneUnlessTheTimeIsUp) {
    for (const bool is_time_up : {false, true}) {
        Garden run;
        run.place_only(0, {20, 140});
        run.tap({300, 400});
        run.until([&] { return run.fip.leap->progress > 0.9; }, 2);
        run.tap({100, 400});
        if (is_time_up) run.play_t = 60;
        run.until([&] { return run.fip.leap ? run.fip.leap->progress < 0.5 : true; }, 2);
        EXPECT_EQ(run.leaps, is_time_up ? 1 : 2);
        EXPECT_EQ(run.phase == Run::Phase::end, is_time_up);
    }
}

// ---- keeping still ----

TEST(Flutter, AButterflyComesToAFipThatKeepsStill) {
    Garden run;
    run.place_only(0, {250, 400});
    run.down(run.fip.middle(), 1);
    run.down({390, 540}, 3);
    EXPECT_TRUE(run.fip.holding_finger) << "a thumb at the edge only holds the phone";
    run.down({250, 540}, 2);  // a second finger in the garden makes it leap
    EXPECT_FALSE(run.fip.holding_finger);
    run.wait_until_fip_can_leap();

    run.down(run.fip.middle(), 2);
    run.up(1);  // only the finger that holds the Fip can release it
    EXPECT_TRUE(run.fip.holding_finger);
    EXPECT_TRUE(run.until([&] { return run.purr_volume() > 0; }, 1.4));
    const auto has_guest_on_nose = [&] {
        const Flyer* guest = run.guest_on(Perch::nose);
        return guest && guest->state == Flyer::sits;
    };
    EXPECT_TRUE(run.until(has_guest_on_nose, 8));
    const double sat_down_at = run.t;
    EXPECT_TRUE(run.until([&] { return run.landings == 1; }, 3));
    EXPECT_NEAR(run.t - sat_down_at, LEVELS[0].sit_seconds, 0.05);
    EXPECT_FALSE(run.guest_on(Perch::nose));
}

TEST(Flutter, AFipThatMovesStartlesItsGuest) {
    struct Case { const char* what; void (*act)(Garden&); };
    const Case CASES[] = {
        {"the finger lifts", [](Garden& run) { run.up(); }},
        {"the Fip leaps", [](Garden& run) { run.down({300, 300}, 2); }},
        {"a pause", [](Garden& run) { run.pause(); run.resume(); }},
        {"a new window size", [](Garden& run) { run.resize(900, 500); }},
        {"the system takes the finger away", [](Garden& run) { run.touch(Run::TouchPhase::cancel, {1, {}}); }},
    };
    for (const Case& c : CASES) {
        Garden run;
        run.place_only(0, {200, 450});
        run.down(run.fip.middle());
        ASSERT_TRUE(run.until([&] { return run.guest_on(Perch::nose) != nullptr; }, 8)) << c.what;
        c.act(run);
        EXPECT_FALSE(run.guest_on(Perch::nose)) << c.what;
        EXPECT_EQ(run.heard["flutter"], 1) << c.what;
        EXPECT_EQ(run.purr_volume(), 0) << c.what;
        EXPECT_EQ(run.landings, 0) << c.what;
    }
}

TEST(Flutter, AShyBlueDodgesThePawAndOnlyComesToAFipThatKeepsStillForLonger) {
    Garden run({.level_index = 3});
    Flyer& blue = run.place_only(0, {250, 400});
    run.tap(blue.at);
    EXPECT_TRUE(run.until([&] { return run.dodges == 1; }, 2));
    run.wait_until_fip_can_leap();
    EXPECT_EQ(run.boops, 0);
    run.place_only(0, {250, 400});
    run.down(run.fip.middle());
    EXPECT_TRUE(run.until([&] { return run.guest_on(Perch::nose) != nullptr; }, 9));
    EXPECT_NEAR(run.fip.held_t, LEVELS[3].calm_after + LEVELS[3].shy_extra_seconds, 0.05);
}

TEST(Flutter, AShyBlueDodgesOnceInALeapAndStaysInTheGarden) {
    for (const double x : {20.0, 200.0, 380.0}) {
        Garden run({.level_index = 3});
        const Flyer& blue = run.place_only(0, {x, 420});
        run.fip.x = 200;
        run.tap(blue.at);
        ASSERT_TRUE(run.until([&] { return run.dodges > 0; }, 2));
        EXPECT_NEAR(std::abs(blue.target.x - x), 90, 12) << x;
        run.wait_until_fip_can_leap();
        EXPECT_EQ(run.heard["dodge"], 1) << x;
    }
}

// ---- the built-in player ----

TEST(Flutter, TheBuiltInPlayerWinsMostLevels) {
    int stars = 0;
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        for (uint32_t seed = 1; seed <= 5; seed++) {
            Garden run({.level_index = level, .demo = true, .seed = seed});
            ASSERT_TRUE(run.until([&] { return !run.results.empty(); }, 200));
            EXPECT_GE(run.landings, LEVELS[level].landings_for_star) << level;
            EXPECT_GE(run.results[0].stars, 1) << level << " " << seed;
            stars += run.results[0].stars;
        }
    }
    EXPECT_GE(stars, 10 * int(std::size(LEVELS)));
}

}  // namespace
}  // namespace tuft::flutter
