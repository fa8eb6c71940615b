// Tests of the mini-game toes, in which the Fip pats the toes and hands of the sleeping human: when these targets come
// out of the bed, what a pat on each of them is worth, and the stars.
#include "games/toes/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::toes {
namespace {

// Indices into LEVELS.
constexpr int WIGGLY_TOES = 0, TIPTOE = 1, FLOPPY_ARM = 2, TWITCHY = 3, DOUBLE_TROUBLE = 4, LIGHT_SLEEPER = 5;
// Indices into LANES.
constexpr int ARM_LANE = 0, LEFT_FOOT_LANE = 1, RIGHT_FOOT_LANE = 2;

struct Level : Played<ToesRun> {
    using Played::Played;
    explicit Level(int level) : Played({.level_index = level}) {}

    void tap(Vec2 at) {
        touch(TouchPhase::down, {.finger = 1, .at = at});
        touch(TouchPhase::up, {.finger = 1, .at = at});
    }
    // Adds a target that has been out for `out_t` seconds. If `out_t` is below 0, the target is still coming out.
    Target& add_target(Target::Kind kind, int lane, double out_t) {
        bring_out(kind, lane);
        targets.back().out_seconds = level.out_seconds;
        targets.back().t = Target::EMERGE_SECONDS + out_t;
        return targets.back();
    }
};

// ---- targets ----

TEST(Toes, TargetsComeOutAtTheLevelsInterval) {
    constexpr double FIRST_AT = 1.02, INTERVAL = 2.48;  // in seconds; measured
    // With this random number, toes come out one after the other, always on the same lane.
    const auto always_choose_toes_of_right_foot = [] { return 0.5; };
    Level p({.level_index = TIPTOE, .rng = always_choose_toes_of_right_foot});
    for (int i = 0; i < 5; i++) {
        ASSERT_TRUE(p.until([&] { return !p.targets.empty(); }));
        EXPECT_NEAR(p.play_t, FIRST_AT + INTERVAL * i, 0.03);
        EXPECT_EQ(p.targets[0].kind, Target::toes);
        EXPECT_EQ(p.targets[0].lane, RIGHT_FOOT_LANE);
        ASSERT_TRUE(p.until([&] { return p.targets.empty(); }));
    }
}

TEST(Toes, TargetsAreOutWhenTheSleeperSnores) {
    for (const int level : {FLOPPY_ARM, TWITCHY, DOUBLE_TROUBLE, LIGHT_SLEEPER}) {
        const auto always_choose_toes = [] { return 0.999; };  // a random number for which only toes come out
        Level p({.level_index = level, .rng = always_choose_toes});
        const double first_snore_at = p.level.snore_interval;
        ASSERT_TRUE(p.until([&] { return p.heard.contains("out_toes"); }));
        EXPECT_NEAR(p.play_t, first_snore_at, 0.03);
        p.frames(2);
        EXPECT_EQ(p.heard["snore"], 1) << "in level " << level;
    }
}

TEST(Toes, ASockNeverJoinsATargetThatMustNotBePatted) {
    Level p({.level_index = LIGHT_SLEEPER, .seed = 3});
    for (int frame = 0; frame < 50 * 60; frame++) {
        p.frames(1);
        const bool has_sock_joined = p.targets.size() == 2 && p.targets[1].kind == Target::sock;
        if (has_sock_joined) {
            EXPECT_TRUE(p.targets[0].should_be_patted());
        }
    }
}

// ---- pats ----

TEST(Toes, TheTargetAndTheTimingDecideWhatAPatIsWorth) {
    struct Case {
        const char* name;
        Target::Kind kind;
        double out_t;  // seconds since the target was fully out
        const char* sound;
        int biscuits;  // a perfect pat earns 2
        double wakefulness;
    };
    const double out_seconds = LEVELS[DOUBLE_TROUBLE].out_seconds;
    const Case cases[] = {
        {.name = "toes that are still coming out", .kind = Target::toes, .out_t = -0.2,
         .sound = "thud", .biscuits = 0, .wakefulness = 25},
        {.name = "toes that are almost out", .kind = Target::toes, .out_t = -0.1,
         .sound = "pat_perfect", .biscuits = 2, .wakefulness = 19},
        {.name = "toes, just in time for a perfect pat", .kind = Target::toes, .out_t = 0.59,
         .sound = "pat_perfect", .biscuits = 2, .wakefulness = 19},
        {.name = "an arm, too late for a perfect pat", .kind = Target::arm, .out_t = 0.62,
         .sound = "pat", .biscuits = 1, .wakefulness = 19},
        {.name = "an arm that has begun to go back", .kind = Target::arm, .out_t = out_seconds + 0.1,
         .sound = "pat", .biscuits = 1, .wakefulness = 19},
        {.name = "an arm that is almost back", .kind = Target::arm, .out_t = out_seconds + 0.2,
         .sound = "thud", .biscuits = 0, .wakefulness = 25},
        {.name = "a twitch", .kind = Target::twitch, .out_t = 0.2, .sound = "thud", .biscuits = 0, .wakefulness = 25},
        {.name = "a sock", .kind = Target::sock, .out_t = 0.2, .sound = "sock", .biscuits = 0, .wakefulness = 34},
    };
    for (const Case& c : cases) {
        const bool is_perfect = c.biscuits == 2, is_pat = c.biscuits > 0;
        const int lane = c.kind == Target::arm ? ARM_LANE : LEFT_FOOT_LANE;
        Level p(DOUBLE_TROUBLE);
        p.streak = 2;
        const Target& target = p.add_target(c.kind, lane, c.out_t);
        const Vec2 beside_target = target.tap_point() + Vec2{40, 40};  // near enough to count as a tap on the target
        p.tap(beside_target);
        EXPECT_TRUE(p.heard.contains(c.sound)) << c.name;
        EXPECT_EQ(p.biscuits_earned, c.biscuits) << c.name;
        EXPECT_EQ(p.wakefulness, c.wakefulness) << c.name;
        EXPECT_EQ(p.streak, is_perfect ? 3 : 0) << c.name;
        EXPECT_EQ(p.pats, is_pat ? 1 : 0) << c.name;
    }
}

TEST(Toes, ASecondTapSoonAfterAPatIsIgnored) {
    Level p(WIGGLY_TOES);
    const Vec2 toes = p.add_target(Target::toes, LEFT_FOOT_LANE, 0.3).tap_point();
    p.tap(toes);
    p.frames(10);
    p.tap(toes);
    EXPECT_EQ(p.misses, 0);
    p.frames(24);
    p.tap(toes);
    EXPECT_EQ(p.misses, 1) << "a later tap is a miss";
}

TEST(Toes, TapsOnTheDisplayAreIgnored) {
    Level p(WIGGLY_TOES);
    const Vec2 on_display = {200, p.fit.hud_top + 70};
    p.tap(on_display);
    EXPECT_EQ(p.misses, 0);
}

// ---- the result ----

TEST(Toes, StarsAndBiscuitsDependOnHowTheLevelWasPlayed) {
    struct Case {
        const char* name;
        double wakefulness = 0;
        bool has_mumbled = false;
        int streak;  // number of perfect pats in a row before the last pat
        int stars, biscuits;
    };
    const Case cases[] = {
        {.name = "all goals are met", .streak = 2, .stars = 3, .biscuits = 27},
        {.name = "the streak is too short", .streak = 1, .stars = 2, .biscuits = 22},
        {.name = "the sleeper has mumbled", .has_mumbled = true, .streak = 5, .stars = 2, .biscuits = 22},
        {.name = "the last pat wakes the sleeper", .wakefulness = 95,
         .has_mumbled = true, .streak = 5, .stars = 0, .biscuits = 6},
    };
    for (const Case& c : cases) {
        Level p(WIGGLY_TOES);
        p.pats = p.level.goal - 1;
        p.biscuits_earned = 10;
        p.streak = p.best_streak = c.streak;
        p.wakefulness = c.wakefulness;
        p.has_mumbled = c.has_mumbled;
        const Vec2 toes = p.add_target(Target::toes, RIGHT_FOOT_LANE, 0.2).tap_point();
        p.tap(toes);  // the last pat that is needed
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 5)) << c.name;
        EXPECT_EQ(p.results[0].stars, c.stars) << c.name;
        EXPECT_EQ(p.results[0].biscuits, c.biscuits) << c.name;
    }
}

TEST(Toes, TheLevelIsLostInTheMorning) {
    Level p(WIGGLY_TOES);
    p.biscuits_earned = 7;
    p.time_left = 0;
    p.frames(1);
    EXPECT_EQ(p.outcome, ToesRun::Outcome::too_late);
    EXPECT_EQ(p.ending->biscuits, 3);
}

TEST(Toes, TheBuiltInPlayerMakesNoMistakesAndRarelyLoses) {
    constexpr uint32_t SEEDS = 10;
    constexpr int MAX_LOST = 6;  // out of 60 runs
    int lost = 0;
    for (int level = 0; level < int(std::size(LEVELS)); level++)
        for (uint32_t seed = 1; seed <= SEEDS; seed++) {
            Level p({.level_index = level, .demo = true, .seed = seed});
            ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 80));
            EXPECT_EQ(p.misses, 0);
            EXPECT_EQ(p.sock_pats, 0);
            if (p.results[0].stars == 0) lost++;
        }
    EXPECT_LE(lost, MAX_LOST);
}

}  // namespace
}  // namespace tuft::toes
