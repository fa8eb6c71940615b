#include "games/drip/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::drip {
namespace {

// A level in play, and fingers to play it.
struct Level : Played<DripRun> {
    explicit Level(int level, uint32_t seed = 3, bool demo = false)
        : Played({.level_index = level, .demo = demo, .seed = seed}) {}

    void touch(Run::TouchPhase what, double x, int finger = 1) { Run::touch(what, {.finger = finger, .at = {x, 600}}); }

    // Drops a single drop at a sideways distance from the face of a Fip that sits still. Returns what became of it:
    // "caught", or the part of the Fip that it hit, or "past".
    std::string result_of_drop(double from_face) {
        heard.clear();
        fip.lean = {};
        drops = {{.at = {fip.face().x + from_face, 420}, .fall_speed = 700}};
        const int caught_before = caught;
        frames(1);
        drops.clear();
        if (caught > caught_before) return "caught";
        if (heard.contains("sneeze")) return "nose";
        return heard.contains("plip") ? "head" : "past";
    }
};

TEST(Diri, WhatADropHitsDependsOnItsPlaceAndTheTongue) {
    struct Case {
        double from_face;
        const char *with_tongue_in, *with_tongue_out;
    };
    for (const Case& it : {Case{-39, "past", "past"}, {-37, "head", "head"}, {-22, "head", "head"},
                           {-20, "head", "caught"}, {-14, "nose", "caught"}, {14, "nose", "caught"},
                           {16, "head", "caught"}, {37, "head", "caught"}, {39, "past", "caught"},
                           {44, "past", "caught"}, {46, "past", "past"}}) {
        Level tongue_in(2);
        tongue_in.fip.lap_left = 0;
        EXPECT_EQ(tongue_in.result_of_drop(it.from_face), it.with_tongue_in) << it.from_face;

        Level tongue_out(2);
        tongue_out.fip.lap_left = 0.4;
        EXPECT_EQ(tongue_out.result_of_drop(it.from_face), it.with_tongue_out) << it.from_face;
    }
}

TEST(Diri, AStunnedFipNeitherCatchesNorSneezesAgain) {
    Level p(2);
    EXPECT_EQ(p.result_of_drop(0), "nose");
    p.frames(3);
    p.fip.lap_left = 0.4;
    p.result_of_drop(0);
    EXPECT_EQ(p.caught, 0);
    EXPECT_EQ(p.missed, 2);
    EXPECT_EQ(p.sneezes, 1);
}

TEST(Diri, NoDropFallsThroughAMovingFip) {
    Level p(3);
    Mulberry32 random{4};
    for (int i = 0; i < 500; i++) {
        p.caught = 0, p.time_left = 50;
        p.fip.lean.speed = 6 * random() - 3;
        p.fip.until_can_lap = 0;
        p.touch(Run::TouchPhase::down, 200);
        p.drops = {{.at = {p.fip.face().x, 380 + 40 * random()}, .fall_speed = 700}};
        p.heard.clear();
        p.frames(12);
        EXPECT_FALSE(p.heard.contains("plink")) << "the drop fell into the sink";
        p.fip.stun_left = 0;
    }
}

TEST(Diri, ATapMakesTheFipLapButADragDoesNot) {
    Level p(2);
    p.touch(Run::TouchPhase::down, 200);
    EXPECT_NEAR(p.fip.lap_left, 0.45, 1e-9);
    p.touch(Run::TouchPhase::up, 200);
    p.frames(30);
    p.touch(Run::TouchPhase::down, 200);
    EXPECT_EQ(p.player_laps, 1) << "the Fip can't lap again so soon";
    p.frames(12);
    p.touch(Run::TouchPhase::down, 200);
    EXPECT_EQ(p.player_laps, 2);
    p.touch(Run::TouchPhase::move, 208);
    EXPECT_GT(p.fip.lap_left, 0.4) << "a tap may move a little";
    p.touch(Run::TouchPhase::move, 211);
    EXPECT_LT(p.fip.lap_left, 0.1);
    EXPECT_EQ(p.player_laps, 1);
    p.touch(Run::TouchPhase::down, 200);
    EXPECT_EQ(p.player_laps, 2) << "after a drag, the Fip can lap at once";

    Level automatic(0);
    automatic.touch(Run::TouchPhase::down, 200);
    EXPECT_EQ(automatic.player_laps, 0) << "in the first levels, the Fip laps by itself";
}

TEST(Diri, TheFipOnlyLapsByItselfForDropsThatItCatches) {
    for (const double from_face : {-37.0, -30.0, -25.0, 0.0, 30.0, 60.0}) {
        Level p(1);
        p.drops = {{.at = {p.fip.x + from_face, 190}}};
        bool has_lapped = false;
        for (int i = 0; i < 60 && p.caught + p.missed == 0; i++) {
            p.frames(1);
            has_lapped = has_lapped || p.fip.is_lapping();
        }
        EXPECT_EQ(has_lapped, p.caught == 1) << "for a drop " << from_face << " beside the face";
    }
}

TEST(Diri, TheFipFollowsTheFinger) {
    Level p(0);
    p.touch(Run::TouchPhase::down, 100);
    p.touch(Run::TouchPhase::move, 140);
    EXPECT_NEAR(p.fip.target_x, 246, 1e-9);
    p.touch(Run::TouchPhase::move, 390);
    EXPECT_EQ(p.fip.target_x, 318);
    p.touch(Run::TouchPhase::move, 370);
    EXPECT_NEAR(p.fip.target_x, 295, 1e-9) << "it turns back at once when the finger does";
    p.frames(60);
    EXPECT_NEAR(p.fip.x, 295, 1);
}

TEST(Diri, ArrowKeysMoveTheFipUntilAPause) {
    Level p(0);
    p.touch(Run::TouchPhase::down, 100);
    p.touch(Run::TouchPhase::move, 390);
    p.touch(Run::TouchPhase::move, 370);
    p.touch(Run::TouchPhase::up, 370);
    ASSERT_NEAR(p.fip.target_x, 295, 1e-9);

    p.key("ArrowLeft", true);
    p.frames(30);
    EXPECT_NEAR(p.fip.target_x, 165, 5);
    p.pause();
    p.resume();
    p.frames(30);
    EXPECT_NEAR(p.fip.target_x, 165, 5) << "the pause has released the key";
}

TEST(Diri, TheFipBouncesBackFromTheEndOfTheRim) {
    Level p(0);
    p.fip.x = 320, p.fip.velocity = 900, p.fip.target_x = 318;
    p.frames(1);
    EXPECT_EQ(p.fip.x, 324);
    EXPECT_LT(p.fip.velocity, 0);
}

TEST(Diri, OneThumbSteersWhileTheOtherLaps) {
    Level p(2);
    p.touch(Run::TouchPhase::down, 100, 1);
    p.frames(60);
    p.touch(Run::TouchPhase::down, 350, 2);
    EXPECT_EQ(p.player_laps, 2);
    p.touch(Run::TouchPhase::move, 300, 2);
    EXPECT_EQ(p.fip.target_x, 200);
    p.touch(Run::TouchPhase::move, 140, 1);
    EXPECT_NEAR(p.fip.target_x, 246, 1e-9);
    p.touch(Run::TouchPhase::up, 140, 1);
    p.touch(Run::TouchPhase::move, 280, 2);
    EXPECT_NEAR(p.fip.target_x, 223, 1e-9) << "the second thumb steers on from where it is";
    p.touch(Run::TouchPhase::up, 280, 2);
    p.touch(Run::TouchPhase::move, 200, 2);
    EXPECT_NEAR(p.fip.target_x, 223, 1e-9);
}

TEST(Diri, AGushSoaksTheFipWhichThenStaysWhereItIs) {
    Level p(4);
    p.gush.until_next = 0;
    ASSERT_TRUE(p.until([&] { return p.gush.state == Gush::hand_reaches; }));
    EXPECT_TRUE(p.heard.contains("hmm"));
    const double spout_x = p.spout_x, warned_at = p.t;
    p.fip.target_x = spout_x;
    ASSERT_TRUE(p.until([&] { return p.gush.state_t > 1.85; }));
    p.drops = {{.at = {100, 200}}, {.at = {300, 200}}};
    const int missed = p.missed;
    ASSERT_TRUE(p.until([&] { return p.gush.state == Gush::water_gushes; }));
    EXPECT_NEAR(p.t - warned_at, 1.9, 0.05) << "the first warning is longer";
    EXPECT_EQ(p.spout_x, spout_x) << "the spout keeps still";
    EXPECT_TRUE(p.drops.empty()) << "the gush washes the drops away";
    EXPECT_EQ(p.missed, missed) << "those drops don't count as missed";
    p.frames(2);
    ASSERT_EQ(p.soaks, 1);
    p.touch(Run::TouchPhase::down, 200);
    p.touch(Run::TouchPhase::move, spout_x > 200 ? 20 : 380);
    const double x = p.fip.x;
    p.frames(90);
    EXPECT_NEAR(p.fip.x, x, 5);
    EXPECT_EQ(p.soaks, 1);
    p.frames(60);
    EXPECT_GT(std::abs(p.fip.x - x), 50) << "once it has recovered, it runs";

    p.gush = {.until_next = 0, .had_visit = true};
    p.frames(1);
    const double warned_again_at = p.t;
    ASSERT_TRUE(p.until([&] { return p.gush.state == Gush::water_gushes; }));
    EXPECT_NEAR(p.t - warned_again_at, 1.3, 0.05);
}

TEST(Diri, TheHumanDoesNotComeInTheLastSeconds) {
    Level p(4);
    p.time_left = 5;
    p.gush.until_next = 0;
    p.frames(60);
    EXPECT_EQ(p.gush.state, Gush::off);
}

TEST(Diri, DropsDoNotCountAsMissedWhileTheHandReachesForTheTap) {
    for (const bool hand_reaches : {false, true})
        for (const auto& [where, from_face] : {std::pair{"nose", 0.0}, {"head", -30.0}, {"past", -60.0}}) {
            Level p(4);
            if (hand_reaches) p.gush.state = Gush::hand_reaches;
            p.drops = {{.at = {p.fip.face().x + from_face, 400}, .fall_speed = 700}};
            p.frames(20);
            EXPECT_TRUE(p.drops.empty());
            EXPECT_EQ(p.missed, hand_reaches ? 0 : 1) << where;
        }
}

TEST(Diri, TheSpoutMovesAfterTheLevelsNumberOfDrops) {
    for (const auto& [level, first_x, drops] : {std::tuple{0, 200.0, 4}, {1, 170.0, 2}}) {
        Level p(level);
        EXPECT_EQ(p.spout_x, first_x);
        ASSERT_TRUE(p.until([&] { return p.spout_x != first_x; }));
        EXPECT_EQ(p.released, drops);
        p.frames(66);
        const double second_x = p.spout_x;
        p.frames(5);
        EXPECT_EQ(p.spout_x, second_x) << "the spout arrives after 1.1 seconds";
    }
}

TEST(Diri, AGeneratorThatAlwaysReturnsTheSameDoesNotStopTheSpout) {
    for (const double always : {0.0, 0.4, 0.999999}) {
        DripRun run({.hosted = true, .rng = [=] { return always; }});
        run.skip_intro();
        for (int i = 0; i < 30 * 60; i++) run.advance_frame(1.0 / 60);
        EXPECT_GT(run.released, 5);
    }
}

TEST(Diri, ABubbleOnTheFaceStunsTheFip) {
    Level p(4);
    p.bubbles = {{.at = p.fip.face() - Vec2{0, 12}, .radius = 12, .phase = 0, .fall_speed = 90}};
    p.frames(1);
    EXPECT_EQ(p.bubble_hits, 1);
    EXPECT_TRUE(p.bubbles.empty());

    const Bubble in_front_of_fip = {.at = {p.fip.face().x, 430}, .radius = 12, .phase = 0, .fall_speed = 90};
    const Bubble above_rim = {.at = {90, 511}, .radius = 12, .phase = 0, .fall_speed = 90};
    p.bubbles = {in_front_of_fip, above_rim};
    p.frames(2);
    EXPECT_EQ(p.bubble_hits, 1) << "bubbles pass a stunned Fip";
    EXPECT_EQ(p.bubbles.size(), 1u) << "the other bubble has burst on the rim";
}

TEST(Diri, StarsAndBiscuitsDependOnHowTheLevelWasPlayed) {
    struct Case {
        int level, caught, missed, sneezes;
        double time_left;
        int stars, biscuits;
    };
    for (const Case& it : {Case{5, 16, 0, 0, 20, 3, 47}, {0, 8, 1, 1, 20, 1, 21}, {0, 8, 1, 0, 20, 2, 26},
                           {0, 5, 0, 0, 0, 0, 5}, {0, 8, 0, 0, 0, 3, 31}}) {
        Level p(it.level);
        p.caught = it.caught, p.missed = it.missed, p.sneezes = it.sneezes;
        p.time_left = it.time_left;
        p.frames(1);
        ASSERT_TRUE(p.ending);
        EXPECT_EQ(p.ending->stars, it.stars);
        EXPECT_EQ(p.ending->biscuits, it.biscuits);
        EXPECT_TRUE(p.results.empty());
        p.frames(158);
        ASSERT_EQ(p.results.size(), 1u);
        EXPECT_EQ(p.results.at(0).biscuits, it.biscuits);
    }
}

TEST(Diri, TheHandTurnsTheTapOffWhenTheLevelIsWon) {
    Level p(4);
    p.gush = {.state = Gush::water_gushes, .state_t = 1};
    p.win_now();
    p.frames(1);
    EXPECT_EQ(p.gush.state, Gush::hand_leaves);
    EXPECT_LT(p.gush.state_t, 0.02);
    p.frames(40);
    EXPECT_EQ(p.gush.state, Gush::off);
}

TEST(Diri, TheBuiltInPlayerWinsEveryLevel) {
    for (int level = 0; level < int(std::size(LEVELS)); level++)
        for (const uint32_t seed : {1u, 7u, 2026u}) {
            Level p(level, seed, true);
            ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 70));
            EXPECT_GE(p.results.at(0).stars, 1) << "level " << level << ", seed " << seed;
            EXPECT_GE(p.caught, p.level.goal);
        }
}

TEST(Diri, TheSameSeedAndTouchesGiveTheSameRun) {
    const auto play = [](uint32_t seed) {
        Level p(5, seed);
        std::vector<double> trace;
        for (int i = 0; i < 40 * 60; i++) {
            if (i % 47 == 0) p.touch(Run::TouchPhase::down, 200);
            if (i % 9 == 0) p.touch(Run::TouchPhase::move, 200 + 150 * ((i / 9) % 7 - 3) / 3.0);
            p.frames(1);
            const double particle_x = p.effects.particles.empty() ? 0 : p.effects.particles[0].at.x;
            trace.insert(trace.end(), {p.fip.x, p.fip.lean.value, p.spout_x, double(p.caught), particle_x});
        }
        return trace;
    };
    const auto first = play(11);
    EXPECT_EQ(first, play(11));
    EXPECT_NE(first, play(12));
}

}  // namespace
}  // namespace tuft::drip
