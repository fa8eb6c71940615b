#include "games/toes/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::toes {
namespace {

struct Level : Played<ToesRun> {
    using Played::Played;
    explicit Level(int level) : Played({.level_index = level}) {}

    void tap(Vec2 at) {
        touch(TouchPhase::down, {.finger = 1, .at = at});
        touch(TouchPhase::up, {.finger = 1, .at = at});
    }
    // Adds a target that has been out for `out_t` seconds; below 0, it is still coming out.
    Target& add_target(Target::Kind kind, int lane, double out_t) {
        bring_out(kind, lane);
        targets.back().out_seconds = level.out_seconds;
        targets.back().t = Target::EMERGE_SECONDS + out_t;
        return targets.back();
    }
};

TEST(Toes, TargetsComeOutAtTheLevelsInterval) {
    // With this generator, toes come out one after the other, always on lane 2.
    Level p({.level_index = 1, .rng = [] { return 0.5; }});
    for (int i = 0; i < 5; i++) {
        ASSERT_TRUE(p.until([&] { return !p.targets.empty(); }));
        EXPECT_NEAR(p.play_t, 1.02 + 2.48 * i, 0.03);
        EXPECT_EQ(p.targets[0].kind, Target::toes);
        EXPECT_EQ(p.targets[0].lane, 2);
        ASSERT_TRUE(p.until([&] { return p.targets.empty(); }));
    }
}

TEST(Toes, TargetsAreOutWhenTheSleeperSnores) {
    for (const auto& [level, first_snore] : {std::pair{2, 2.2}, {3, 2.0}, {4, 1.9}, {5, 1.8}}) {
        Level p({.level_index = level, .rng = [] { return 0.999; }});  // this generator only chooses toes
        ASSERT_TRUE(p.until([&] { return p.heard.contains("out_toes"); }));
        EXPECT_NEAR(p.play_t, first_snore, 0.03);
        p.frames(2);
        EXPECT_EQ(p.heard["snore"], 1) << "in level " << level;
    }
}

TEST(Toes, WhatAPatIsWorthDependsOnItsTargetAndItsTiming) {
    struct Case {
        Target::Kind kind;
        double out_t;
        const char* sound;
        int biscuits;
        double wakefulness;
    };
    const double out_seconds = LEVELS[4].out_seconds;
    for (const Case& it : {Case{Target::toes, -0.2, "thud", 0, 25},
                           {Target::toes, -0.1, "pat_perfect", 2, 19},
                           {Target::toes, 0.59, "pat_perfect", 2, 19},
                           {Target::arm, 0.62, "pat", 1, 19},
                           {Target::arm, out_seconds + 0.1, "pat", 1, 19},
                           {Target::arm, out_seconds + 0.2, "thud", 0, 25},
                           {Target::twitch, 0.2, "thud", 0, 25},
                           {Target::sock, 0.2, "sock", 0, 34}}) {
        Level p(4);
        const Target& target = p.add_target(it.kind, it.kind == Target::arm ? 0 : 1, it.out_t);
        p.streak = 2;
        p.tap(target.tap_point() + Vec2{40, 40});
        EXPECT_TRUE(p.heard.contains(it.sound)) << it.sound << " at " << it.out_t;
        EXPECT_EQ(p.biscuits_earned, it.biscuits);
        EXPECT_EQ(p.wakefulness, it.wakefulness);
        EXPECT_EQ(p.streak, it.biscuits == 2 ? 3 : 0);
        EXPECT_EQ(p.pats, it.biscuits > 0);
    }
}

TEST(Toes, ASecondTapSoonAfterAPatIsIgnored) {
    Level p(0);
    const Vec2 toes = p.add_target(Target::toes, 1, 0.3).tap_point();
    p.tap(toes);
    p.frames(10);
    p.tap(toes);
    EXPECT_EQ(p.misses, 0);
    p.frames(24);
    p.tap(toes);
    EXPECT_EQ(p.misses, 1) << "a later tap is a miss";
    p.tap({200, p.fit.hud_top + 70});
    EXPECT_EQ(p.misses, 1) << "taps on the display are ignored";
}

TEST(Toes, ASockNeverJoinsATargetThatMustNotBePatted) {
    Level p({.level_index = 5, .seed = 3});
    for (int i = 0; i < 50 * 60; i++) {
        p.frames(1);
        if (p.targets.size() == 2 && p.targets[1].kind == Target::sock) {
            EXPECT_TRUE(p.targets[0].is_pattable());
        }
    }
}

TEST(Toes, StarsAndBiscuitsDependOnHowTheLevelWasPlayed) {
    struct Case {
        const char* what;
        int pats;
        double wakefulness;
        bool has_mumbled;
        int streak, stars, biscuits;
    };
    for (const Case& it : {Case{"all goals met", 5, 0, false, 2, 3, 27},
                           {"the streak is too short", 5, 0, false, 1, 2, 22},
                           {"the sleeper has mumbled", 5, 0, true, 5, 2, 22},
                           {"the last pat wakes the sleeper", 5, 95, true, 5, 0, 6}}) {
        Level p(0);
        p.pats = it.pats, p.biscuits_earned = 10, p.streak = p.best_streak = it.streak;
        p.wakefulness = it.wakefulness, p.has_mumbled = it.has_mumbled;
        p.tap(p.add_target(Target::toes, 2, 0.2).tap_point());
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 5)) << it.what;
        EXPECT_EQ(p.results[0].stars, it.stars) << it.what;
        EXPECT_EQ(p.results[0].biscuits, it.biscuits) << it.what;
    }
}

TEST(Toes, TheLevelIsLostInTheMorning) {
    Level p(0);
    p.biscuits_earned = 7, p.time_left = 0;
    p.frames(1);
    EXPECT_EQ(p.outcome, ToesRun::Outcome::too_late);
    EXPECT_EQ(p.ending->biscuits, 3);
}

TEST(Toes, TheBuiltInPlayerOnlyPatsWhatItShould) {
    int lost = 0;
    for (int level = 0; level < int(std::size(LEVELS)); level++)
        for (uint32_t seed = 1; seed <= 10; seed++) {
            Level p({.level_index = level, .demo = true, .seed = seed});
            ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 80));
            EXPECT_EQ(p.misses + p.sock_pats, 0);
            lost += p.results[0].stars == 0;
        }
    EXPECT_LE(lost, 6);
}

}  // namespace
}  // namespace tuft::toes
