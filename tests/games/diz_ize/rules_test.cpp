#include "games/diz_ize/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::diz_ize {
namespace {

// A level in play, with a finger to play it. The dot rests until a test wants it elsewhere.
struct Level : Played<DotRun> {
    explicit Level(int number = 0, bool demo = false) : Played({.level_index = number, .demo = demo}) { put_dot({60, 740}, 1e9); }

    void pass(double seconds) { frames(int(seconds * 60 + 0.5)); }
    void down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {finger, at}); }
    void move(Vec2 at) { touch(TouchPhase::move, {1, at}); }
    void up(Vec2 at, int finger = 1) { touch(TouchPhase::up, {finger, at}); }
    void tap(Vec2 at) { down(at); up(at); }
    bool does(Act::Kind kind) const { return fip.act && fip.act->kind == kind; }
};

// ---- the room

TEST(Dot, WhereTheFipReachesItFrom) {
    struct Case { Vec2 point; Zone zone; Stand stand; double rise; };
    const Case cases[] = {
        {{60, 300}, Zone::above_sofa, {60, 446, 122}, 24}, {{5, 320}, Zone::back, {12, 446, 122}, 0}, {{60, 350}, Zone::cushions, {60, 466, 60}, 56},
        {{60, 420}, Zone::seat, {60, 480, 60}, 0},         {{60, 480}, Zone::sofa_front, {60, 514}, 34}, {{300, 500}, Zone::chair, {262, 520}, 0},
        {{200, 300}, Zone::wall, {200, 458}, 158},         {{200, 570}, Zone::under, {200, 610}, 0},    {{200, 620}, Zone::under, {200, 620}, 0},
        {{399, 759}, Zone::floor, {382, 748}, 0},
    };
    for (const Case& c : cases) {
        const Spot spot = spot_at(c.point);
        EXPECT_EQ(spot.zone, c.zone) << c.point.x << " " << c.point.y;
        EXPECT_EQ(spot.height, c.rise) << c.point.x << " " << c.point.y;
        EXPECT_EQ(spot.stand.feet(), c.stand.feet());
        EXPECT_EQ(spot.stand.height, c.stand.height);
    }
    EXPECT_NEAR(fip_size(452), 1.26, 1e-9);
    EXPECT_NEAR(fip_size(742), 1.77, 1e-9);
}

// ---- pouncing

TEST(Dot, ATapLeadsAMovingDot) {
    for (const auto& [speed, ahead] : {std::pair{300.0, 42.0}, {1000.0, 56.0}}) {
        Level run;
        run.put_fip({150, 690});
        run.dot.at = {200, 690};
        run.dot.tremble = {};
        run.dot.velocity = {speed, 0};
        run.tap({210, 700});
        ASSERT_TRUE(run.does(Act::leap));
        EXPECT_NEAR(run.fip.act->to.x, 200 + ahead - 16 * fip_size(690), 1e-9);
        EXPECT_TRUE(run.heard.contains("pounce")) << "in the frame of the touch";
    }
}

TEST(Dot, ATapFarAwayIsKeptUntilTheFipIsNear) {
    Level run;
    run.put_fip({50, 700});
    run.put_dot({200, 500}, 1e9);
    run.tap({350, 700});
    EXPECT_FALSE(run.fip.act);
    ASSERT_TRUE(run.wish);
    EXPECT_TRUE(run.until([&] { return run.does(Act::leap); }, 2));
    EXPECT_FALSE(run.wish);
    EXPECT_NEAR(run.fip.at.x, 350 - 199.75, 5);
    run.pass(1);
    EXPECT_EQ(run.misses, 0) << "nowhere near the dot";
}

TEST(Dot, AFingerThatLeadsForgetsTheEarlierTap) {
    Level run;
    run.put_fip({50, 700});
    run.tap({380, 700});
    run.down({60, 560});
    run.pass(1.2);
    EXPECT_FALSE(run.wish);
    EXPECT_LT(distance(run.fip.feet(), {60, 560}), 5);
    run.move({60, 420});
    run.pass(1.2);
    EXPECT_EQ(run.fip.at.storey(), 1) << "up on the seat";
    run.move({330, 720});
    run.pass(3);
    EXPECT_LT(distance(run.fip.feet(), {330, 720}), 5);
}

TEST(Dot, HighOnTheWallTheFipChattersLowerItLeapsOrSwipes) {
    struct Case { double rise; Act::Kind act; bool jumps; };
    for (const Case& c : {Case{250, Act::chatter, false}, {150, Act::swipe, true}, {60, Act::swipe, false}}) {
        Level run(2);
        run.put_fip({210, 458});
        run.put_dot({210, 458 - c.rise}, 1e9);
        run.frames(1);
        run.tap({210, 458 - c.rise});
        ASSERT_TRUE(run.does(c.act)) << c.rise;
        EXPECT_EQ(run.fip.act->jumps, c.jumps);
        run.pass(0.6);
        EXPECT_EQ(run.caught, c.act == Act::swipe) << c.rise;
        EXPECT_EQ(run.specials.wall, run.caught);
    }
}

// ---- catching

TEST(Dot, NoWordOfACatchCrossesTheHumansFace) {
    for (const double y : {560.0, 580.0, 600.0, 620.0}) {
        Level run;
        run.put_fip({290, y});
        run.put_dot({325, y}, 1e9);
        run.tap({325, y});
        ASSERT_TRUE(run.until([&] { return run.caught == 1; }, 2)) << y;
        ASSERT_FALSE(run.effects.words.empty());
        for (const FloatingWord& word : run.effects.words) {
            const bool rises_past = word.at.y > 396 && word.at.y < 485;
            EXPECT_FALSE(rises_past && word.at.x > 260) << word.text << " from " << y;
        }
    }
}

TEST(Dot, CatchesInARowEarnMore) {
    Level run;
    std::vector<int> earned;
    for (int i = 0; i < 8; i++) {
        if (i == 7) {  // a near miss begins anew
            run.put_fip({120, 690});
            run.put_dot({235, 700}, 1e9);
            run.tap({120, 690});
            EXPECT_TRUE(run.until([&] { return run.misses == 1; }, 1));
        }
        run.put_fip({120, 690});
        run.put_dot({180, 690}, 1e9);
        const int before = run.biscuits_earned;
        run.tap({180, 690});
        EXPECT_TRUE(run.until([&] { return run.biscuits_earned > before; }, 1));
        earned.push_back(run.biscuits_earned - before);
        EXPECT_TRUE(run.until([&] { return !run.fip.act; }, 2));
    }
    EXPECT_EQ(earned, (std::vector{1, 1, 2, 2, 2, 3, 3, 1}));
    EXPECT_EQ(run.perfect, 8);
    EXPECT_EQ(run.best_streak, 7);
}

TEST(Dot, BothDotsOfTheMirrorAreADouble) {
    for (const bool dot_first : {true, false}) {
        Level run;  // its dot doesn't dodge
        run.put_fip({120, 690});
        run.put_dot({180, 690}, 1e9);
        run.twin = Twin{.at = {300, 690}};
        if (dot_first) {
            run.tap({180, 690});
            EXPECT_TRUE(run.until([&] { return run.caught == 1; }, 1));
            EXPECT_TRUE(run.until([&] { return !run.fip.act; }, 2));
            ASSERT_TRUE(run.twin) << "it waits until the Fip can leap again";
        }
        run.put_dot({100, 690}, 1e9);
        ASSERT_TRUE(run.until([&] { return run.twin && distance(run.twin->at, {300, 690}) < 2; }, 2));
        run.put_fip({240, 700});
        const int before = run.biscuits_earned;
        run.tap({300, 690});
        EXPECT_TRUE(run.until([&] { return run.specials.twin == 1; }, 1));
        EXPECT_EQ(run.specials.both, dot_first);
        EXPECT_EQ(run.biscuits_earned - before, dot_first ? 3 : 1);
        EXPECT_FALSE(run.twin);
    }
}

TEST(Dot, HowLongTheMirrorsDotStays) {
    struct Case { bool after_catch; Trick dot; double t; bool stays; };
    for (const Case& c : {Case{false, Trick::rest, 2, true}, {false, Trick::zip, 2, false}, {true, Trick::zip, 2, true}, {true, Trick::split, 2, false},
                          {true, Trick::zip, 6, false}}) {
        Level run(4);
        run.twin = Twin{.t = c.t, .after_catch = c.after_catch};
        run.start(c.dot);
        run.frames(1);
        EXPECT_EQ(run.twin.has_value(), c.stays) << int(c.dot) << (c.after_catch ? " once the dot was caught" : "");
    }
}

TEST(Dot, ACaughtDotSlipsOutFromUnderThePaw) {
    Level run;
    run.put_fip({120, 690});
    run.put_dot({180, 690}, 1e9);
    run.tap({180, 690});
    EXPECT_TRUE(run.until([&] { return run.caught == 1; }, 1));
    const Vec2 held = run.dot.at;
    run.pass(0.45);
    EXPECT_EQ(run.dot.at, held);
    run.pass(0.3);
    EXPECT_TRUE(run.dot.slip);
    EXPECT_GT(distance(run.dot.at, held), 20);
    EXPECT_TRUE(run.heard.contains("slip"));
    run.pass(0.15);
    EXPECT_EQ(run.dot.move.trick, Trick::flee);
}

// ---- treat, toy and end

TEST(Dot, TheClockStandsStillForTheTreat) {
    for (const int level : {0, 1}) {
        Level run(level);
        EXPECT_TRUE(run.until([&] { return run.treat.has_value(); }, 40));
        EXPECT_NEAR(run.level.time_limit - run.time_left, 36, 0.02);
        const double left = run.time_left;
        const int earned = run.biscuits_earned;
        run.tap({200, 690});
        EXPECT_FALSE(run.fip.act) << "there is no dot to hunt";
        EXPECT_TRUE(run.until([&] { return !run.treat; }, 10));
        EXPECT_NEAR(run.time_left, left, 0.02);
        EXPECT_EQ(run.biscuits_earned, earned + 3);
        EXPECT_EQ(run.heard["crunch"], 4);
        EXPECT_TRUE(run.dot.lit);
    }
}

TEST(Dot, WhatIsThrownLandsWhereItCanBeSeenAndReached) {
    for (const double high : {0.0, SEAT_HEIGHT, BACK_HEIGHT})
        for (double x = 20; x <= 380; x += 20)
            for (double y = 460; y <= 740; y += 20) {
                Level run;
                run.put_fip(kept_on({x, y, high}));
                run.begin_treat();
                EXPECT_TRUE(dot_may_be(run.treat->to) && !under_table(on_floor(run.treat->to))) << run.treat->to.x << " " << run.treat->to.y;
                EXPECT_TRUE(run.until([&] { return !run.treat; }, 12)) << x << " " << y << " " << high;
                run.put_fip(kept_on({x, y, high}));
                run.begin_finale();
                EXPECT_TRUE(dot_may_be(run.toy->to)) << run.toy->to.x << " " << run.toy->to.y;
                EXPECT_TRUE(run.until([&] { return run.fip.has_toy; }, 6)) << x << " " << y << " " << high;
            }
}

TEST(Dot, HowALevelEnds) {
    struct Case { int level, caught, best, earned; Ending ending; };
    const Case cases[] = {
        {3, 10, 6, 12, {true, 2, 20}}, {3, 27, 4, 12, {true, 2, 20}}, {3, 7, 6, 13, {false, 0, 7}}, {0, 32, 5, 40, {true, 3, 29}},
    };
    for (const Case& c : cases) {
        Level run(c.level);
        run.caught = c.caught, run.best_streak = c.best, run.biscuits_earned = c.earned;
        run.fail_now();
        run.pass(0.1);
        ASSERT_TRUE(run.toy);
        EXPECT_EQ(run.decided_ending(), c.ending) << "nothing can change it any more";
        EXPECT_TRUE(run.until([&] { return run.ending.has_value(); }, 8));
        EXPECT_EQ(run.ending, c.ending);
        EXPECT_TRUE(run.results.empty());
        run.pass(1.5);
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0], c.ending.result());
    }
}

TEST(Dot, StoppingPaysHalfAndInTheFinaleAll) {
    for (const bool finale : {false, true}) {
        Level run;
        run.biscuits_earned = 15;
        run.caught = 5;
        if (finale) run.begin_finale();
        run.stop();
        run.stop();
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0], (finale ? GameResult{.stars = 1, .biscuits = 20} : GameResult{.stars = 0, .biscuits = 7, .quit = true}));
    }
}

TEST(Dot, OneFingerPlaysAndAnyPressesTheButton) {
    Level run;
    run.put_fip({120, 690});
    run.down({150, 690});
    run.down(run.done_button(), 2);
    EXPECT_FALSE(run.toy) << "not before the goal";
    run.up({300, 690}, 2);
    EXPECT_FALSE(run.fip.act);
    run.touch(Run::TouchPhase::cancel, {1, {150, 690}});
    EXPECT_FALSE(run.fip.act) << "a finger that was taken away doesn't tap";
    run.caught = run.level.goal;
    run.down({150, 690});
    run.down(run.done_button(), 2);
    EXPECT_TRUE(run.toy);
}

TEST(Dot, AThumbThatMovesWhileTheToyFliesLeadsNobody) {
    Level run;
    run.down({20, 690});
    run.pass(1.7);
    run.down({150, 690}, 2);  // the other hand plays
    run.up({150, 690}, 2);
    run.begin_finale();
    run.heard.clear();
    run.move({200, 600});
    EXPECT_FALSE(run.lead.finger);
    EXPECT_FALSE(run.heard.contains("off"));
}

// ---- whole games

TEST(Dot, TheBuiltInPlayerWinsEveryLevelTheSameWayEachTime) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        std::string films[2];
        for (std::string& film : films) {
            Played<DotRun> run({.level_index = level, .demo = true, .seed = 7});
            for (int i = 0; i < 60 * 130 && run.results.empty(); i++) {
                run.frames(1);
                ASSERT_TRUE(std::isfinite(run.dot.at.x + run.fip.at.x + run.fip.height));
                if (i % 60 == 0) film += std::to_string(std::bit_cast<uint64_t>(run.dot.at.x + run.fip.at.y)) + " ";
            }
            ASSERT_EQ(run.results.size(), 1u) << level;
            EXPECT_GE(run.results[0].stars, 1) << level;
        }
        EXPECT_EQ(films[0], films[1]);
    }
}

}  // namespace
}  // namespace tuft::diz_ize
