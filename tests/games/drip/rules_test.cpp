#include "games/drip/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::drip {
namespace {

// A level in play, with a finger to play it.
struct Level : Played<DripRun> {
    explicit Level(int level, uint32_t seed = 3, bool demo = false) : Played({.level_index = level, .demo = demo, .seed = seed}) {}

    void touch(Run::TouchPhase what, double x, int finger = 1) { Run::touch(what, {finger, {x, 600}}); }
    // Lets a drop fall beside the face of a Fip that sits still, and says what becomes of it.
    std::string drop_at(double beside_face) {
        heard.clear();
        fip.lean = {};
        drops = {{{fip.face().x + beside_face, 420}, 700}};
        const int before = caught;
        frames(1);
        drops.clear();
        return caught > before ? "caught" : heard.contains("sneeze") ? "nose" : heard.contains("plip") ? "head" : "past";
    }
};

TEST(Diri, ADropIsJudgedByWhereItComesDown) {
    struct Case {
        double x;
        const char *tongue_in, *tongue_out;
    };
    for (const Case& c : {Case{-39, "past", "past"}, {-37, "head", "head"}, {-22, "head", "head"}, {-20, "head", "caught"}, {-14, "nose", "caught"},
                          {14, "nose", "caught"}, {16, "head", "caught"}, {37, "head", "caught"}, {39, "past", "caught"}, {44, "past", "caught"}, {46, "past", "past"}}) {
        for (const bool out : {false, true}) {
            Level p(2);
            p.fip.lap = out ? 0.4 : 0;
            EXPECT_EQ(p.drop_at(c.x), out ? c.tongue_out : c.tongue_in) << c.x << (out ? " with" : " without") << " its tongue out";
        }
    }
    Level stunned(2);
    EXPECT_EQ(stunned.drop_at(0), "nose");
    stunned.frames(3);
    stunned.fip.lap = 0.4;
    stunned.drop_at(0);
    EXPECT_EQ(stunned.caught, 0);
    EXPECT_EQ(stunned.misses, 2);
    EXPECT_EQ(stunned.sneezes, 1) << "one sneeze at a time";
}

TEST(Diri, NoDropFallsThroughAFipThatMoves) {
    Level p(3);
    Mulberry32 chance{4};
    for (int i = 0; i < 500; i++) {
        p.caught = 0, p.time_left = 50;
        p.fip.lean.speed = 6 * chance() - 3;
        p.fip.lap_rest = 0;
        p.touch(Run::TouchPhase::down, 200);
        p.drops = {{{p.fip.face().x, 380 + 40 * chance()}, 700}};
        p.heard.clear();
        p.frames(12);
        EXPECT_FALSE(p.heard.contains("plink")) << "it fell into the sink";
        p.fip.stunned = 0;
    }
}

TEST(Diri, ATapLapsAndADragDoesnt) {
    Level p(2);
    p.touch(Run::TouchPhase::down, 200);
    EXPECT_NEAR(p.fip.lap, 0.45, 1e-9);
    p.touch(Run::TouchPhase::up, 200);
    p.frames(30);
    p.touch(Run::TouchPhase::down, 200);
    EXPECT_EQ(p.own_laps, 1) << "it needs a moment before the next one";
    p.frames(12);
    p.touch(Run::TouchPhase::down, 200);
    EXPECT_EQ(p.own_laps, 2);
    p.touch(Run::TouchPhase::move, 208);
    EXPECT_GT(p.fip.lap, 0.4) << "a finger is never quite still";
    p.touch(Run::TouchPhase::move, 211);
    EXPECT_LT(p.fip.lap, 0.1);
    EXPECT_EQ(p.own_laps, 1);
    p.touch(Run::TouchPhase::down, 200);
    EXPECT_EQ(p.own_laps, 2) << "a drag costs no lap";

    Level alone(0);
    alone.touch(Run::TouchPhase::down, 200);
    EXPECT_EQ(alone.own_laps, 0) << "on the first levels it laps by itself";
}

TEST(Diri, ByItselfItPutsItsTongueOutForWhatItCanCatch) {
    for (const double beside_face : {-37.0, -30.0, -25.0, 0.0, 30.0, 60.0}) {
        Level p(1);
        p.drops = {{{p.fip.x + beside_face, 190}}};
        bool lapped = false;
        for (int i = 0; i < 60 && p.caught + p.misses == 0; i++) {
            p.frames(1);
            lapped = lapped || p.fip.lap > 0;
        }
        EXPECT_EQ(lapped, p.caught == 1) << "a drop " << beside_face << " beside its face";
    }
}

TEST(Diri, TheFipGoesWhereTheFingerPulls) {
    Level p(0);
    p.touch(Run::TouchPhase::down, 100);
    p.touch(Run::TouchPhase::move, 140);
    EXPECT_NEAR(p.fip.target, 246, 1e-9);
    p.touch(Run::TouchPhase::move, 390);
    EXPECT_EQ(p.fip.target, 318);
    p.touch(Run::TouchPhase::move, 370);
    EXPECT_NEAR(p.fip.target, 295, 1e-9) << "it turns with the finger";
    p.frames(60);
    EXPECT_NEAR(p.fip.x, 295, 1);
    p.touch(Run::TouchPhase::up, 370);

    p.key("ArrowLeft", true);
    p.frames(30);
    EXPECT_NEAR(p.fip.target, 165, 5);
    p.pause();
    p.resume();
    p.frames(30);
    EXPECT_NEAR(p.fip.target, 165, 5) << "a pause lets the keys go";

    p.fip.x = 320, p.fip.velocity = 900, p.fip.target = 318;
    p.frames(1);
    EXPECT_EQ(p.fip.x, 324) << "the rim ends";
    EXPECT_LT(p.fip.velocity, 0);
}

TEST(Diri, OneThumbSteersWhileTheOtherLaps) {
    Level p(2);
    p.touch(Run::TouchPhase::down, 100, 1);
    p.frames(60);
    p.touch(Run::TouchPhase::down, 350, 2);
    EXPECT_EQ(p.own_laps, 2);
    p.touch(Run::TouchPhase::move, 300, 2);
    EXPECT_EQ(p.fip.target, 200);
    p.touch(Run::TouchPhase::move, 140, 1);
    EXPECT_NEAR(p.fip.target, 246, 1e-9);
    p.touch(Run::TouchPhase::up, 140, 1);
    p.touch(Run::TouchPhase::move, 280, 2);
    EXPECT_NEAR(p.fip.target, 223, 1e-9) << "it steers on from where it is";
    p.touch(Run::TouchPhase::up, 280, 2);
    p.touch(Run::TouchPhase::move, 200, 2);
    EXPECT_NEAR(p.fip.target, 223, 1e-9);
}

TEST(Diri, ASoakedFipStaysWhereItIs) {
    Level p(4);
    p.gush.until_next = 0;
    ASSERT_TRUE(p.until([&] { return p.gush.state == Gush::reach; }));
    EXPECT_TRUE(p.heard.contains("hmm"));
    const double tip = p.tip, warned = p.t;
    p.fip.target = tip;
    ASSERT_TRUE(p.until([&] { return p.gush.state_t > 1.85; }));
    p.drops = {{{100, 200}}, {{300, 200}}};
    const int missed = p.misses;
    ASSERT_TRUE(p.until([&] { return p.gush.state == Gush::gush; }));
    EXPECT_NEAR(p.t - warned, 1.9, 0.05) << "the first time there is more warning";
    EXPECT_EQ(p.tip, tip) << "the spout holds still";
    EXPECT_TRUE(p.drops.empty()) << "the stream takes them along";
    EXPECT_EQ(p.misses, missed) << "and nobody has missed them";
    p.frames(2);
    ASSERT_EQ(p.soaks, 1);
    p.touch(Run::TouchPhase::down, 200);
    p.touch(Run::TouchPhase::move, tip > 200 ? 20 : 380);
    const double x = p.fip.x;
    p.frames(90);
    EXPECT_NEAR(p.fip.x, x, 5);
    EXPECT_EQ(p.soaks, 1);
    p.frames(60);
    EXPECT_GT(std::abs(p.fip.x - x), 50) << "then it runs";

    p.gush = {.until_next = 0, .known = true};
    p.frames(1);
    const double again = p.t;
    ASSERT_TRUE(p.until([&] { return p.gush.state == Gush::gush; }));
    EXPECT_NEAR(p.t - again, 1.3, 0.05);

    Level late(4);
    late.time_left = 5;
    late.gush.until_next = 0;
    late.frames(60);
    EXPECT_EQ(late.gush.state, Gush::off) << "too late to come";
}

TEST(Diri, NobodyMissesWhatFallsWhileTheHandComes) {
    for (const bool comes : {false, true})
        for (const auto& [where, beside_face] : {std::pair{"nose", 0.0}, {"head", -30.0}, {"past", -60.0}}) {
            Level p(4);
            if (comes) p.gush.state = Gush::reach;
            p.drops = {{{p.fip.face().x + beside_face, 400}, 700}};
            p.frames(20);
            EXPECT_TRUE(p.drops.empty());
            EXPECT_EQ(p.misses, comes ? 0 : 1) << where;
        }
}

TEST(Diri, TheSpoutHopsAsOftenAsTheLevelSays) {
    for (const auto& [level, first, drops] : {std::tuple{0, 200.0, 4}, {1, 170.0, 2}}) {
        Level p(level);
        EXPECT_EQ(p.tip, first);
        ASSERT_TRUE(p.until([&] { return p.tip != first; }));
        EXPECT_EQ(p.released, drops);
        p.frames(66);
        const double second = p.tip;
        p.frames(5);
        EXPECT_EQ(p.tip, second) << "the way takes 1.1 seconds";
    }
    // A generator that always answers the same must not hold the game.
    for (const double always : {0.0, 0.4, 0.999999}) {
        DripRun run({.hosted = true, .rng = [=] { return always; }});
        run.skip_intro();
        for (int i = 0; i < 30 * 60; i++) run.advance_frame(1.0 / 60);
        EXPECT_GT(run.released, 5);
    }
}

TEST(Diri, ABubbleOnTheFaceMakesItSneeze) {
    Level p(4);
    p.bubbles = {{p.fip.face() - Vec2{0, 12}, 12, 0, 90}};
    p.frames(1);
    EXPECT_EQ(p.bubble_hits, 1);
    EXPECT_TRUE(p.bubbles.empty());
    p.bubbles = {{{p.fip.face().x, 430}, 12, 0, 90}, {{90, 511}, 12, 0, 90}};
    p.frames(2);
    EXPECT_EQ(p.bubble_hits, 1) << "a stunned Fip lets them pass";
    EXPECT_EQ(p.bubbles.size(), 1u) << "the other has burst on the rim";
}

TEST(Diri, ALevelPaysWhatItWasWorth) {
    struct Case {
        int level, caught, missed, sneezes;
        double time_left;
        int stars, biscuits;
    };
    for (const Case& c : {Case{5, 16, 0, 0, 20, 3, 47}, {0, 8, 1, 1, 20, 1, 21}, {0, 8, 1, 0, 20, 2, 26}, {0, 5, 0, 0, 0, 0, 5}, {0, 8, 0, 0, 0, 3, 31}}) {
        Level p(c.level);
        p.caught = c.caught, p.misses = c.missed, p.sneezes = c.sneezes;
        p.time_left = c.time_left;
        p.frames(1);
        ASSERT_TRUE(p.ending);
        EXPECT_EQ(p.ending->stars, c.stars);
        EXPECT_EQ(p.ending->biscuits, c.biscuits);
        EXPECT_TRUE(p.results.empty());
        p.frames(158);
        ASSERT_EQ(p.results.size(), 1u);
        EXPECT_EQ(p.results.at(0).biscuits, c.biscuits);
    }
}

TEST(Diri, TheHandLetsGoOfTheTapWhenTheLevelIsWon) {
    Level p(4);
    p.gush = {.state = Gush::gush, .state_t = 1};
    p.win_now();
    p.frames(1);
    EXPECT_EQ(p.gush.state, Gush::leave);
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
            trace.insert(trace.end(), {p.fip.x, p.fip.lean.value, p.tip, double(p.caught), p.effects.particles.empty() ? 0 : p.effects.particles[0].at.x});
        }
        return trace;
    };
    const auto first = play(11);
    EXPECT_EQ(first, play(11));
    EXPECT_NE(first, play(12));
}

}  // namespace
}  // namespace tuft::drip
