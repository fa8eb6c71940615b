#include "games/toes/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::toes {
namespace {

struct Level : Played<ToesRun> {
    using Played::Played;
    explicit Level(int level) : Played({.level_index = level}) {}

    void tap(Vec2 at) {
        touch(TouchPhase::down, {1, at});
        touch(TouchPhase::up, {1, at});
    }
    // Something on a lane, that has been out for so long; below 0 it still comes.
    Target& shown(Target::Kind kind, int lane, double out_for) {
        bring(kind, lane);
        targets.back().up = level.up;
        targets.back().t = Target::PEEK + out_for;
        return targets.back();
    }
};

TEST(Toes, ComeWhenTheyShould) {
    // Always the middle of what chance offers: toes in the third lane, one after the other.
    Level p({.level_index = 1, .rng = [] { return 0.5; }});
    for (int i = 0; i < 5; i++) {
        ASSERT_TRUE(p.until([&] { return !p.targets.empty(); }));
        EXPECT_NEAR(p.play_t, 1.02 + 2.48 * i, 0.03);
        EXPECT_EQ(p.targets[0].kind, Target::toes);
        EXPECT_EQ(p.targets[0].lane, 2);
        ASSERT_TRUE(p.until([&] { return p.targets.empty(); }));
    }
    for (const auto& [level, first] : {std::pair{2, 2.2}, {3, 2.0}, {4, 1.9}, {5, 1.8}}) {
        Level snoring({.level_index = level, .rng = [] { return 0.999; }});  // toes for certain
        ASSERT_TRUE(snoring.until([&] { return snoring.heard.contains("out_toes"); }));
        EXPECT_NEAR(snoring.play_t, first, 0.03);
        snoring.frames(2);
        EXPECT_EQ(snoring.heard["snore"], 1) << "out on the snore, in level " << level;
    }
}

TEST(Toes, APatIsJudgedByItsMoment) {
    struct Case {
        Target::Kind kind;
        double out_for;
        const char* heard;
        int earned;
        double stir;
    };
    const double up = LEVELS[4].up;
    for (const Case& c : {Case{Target::toes, -0.2, "thud", 0, 25}, {Target::toes, -0.1, "pat_perfect", 2, 19}, {Target::toes, 0.59, "pat_perfect", 2, 19},
                          {Target::arm, 0.62, "pat", 1, 19}, {Target::arm, up + 0.1, "pat", 1, 19}, {Target::arm, up + 0.2, "thud", 0, 25},
                          {Target::twitch, 0.2, "thud", 0, 25}, {Target::sock, 0.2, "sock", 0, 34}}) {
        Level p(4);
        const Target& target = p.shown(c.kind, c.kind == Target::arm ? 0 : 1, c.out_for);
        p.streak = 2;
        p.tap(target.spot() + Vec2{40, 40});
        EXPECT_TRUE(p.heard.contains(c.heard)) << c.heard << " at " << c.out_for;
        EXPECT_EQ(p.biscuits_earned, c.earned);
        EXPECT_EQ(p.stir, c.stir);
        EXPECT_EQ(p.streak, c.earned == 2 ? 3 : 0);
        EXPECT_EQ(p.pats, c.earned > 0);
    }
}

TEST(Toes, ASecondTapOnAPatCostsNothing) {
    Level p(0);
    const Vec2 spot = p.shown(Target::toes, 1, 0.3).spot();
    p.tap(spot);
    p.frames(10);
    p.tap(spot);
    EXPECT_EQ(p.misses, 0);
    p.frames(24);
    p.tap(spot);
    EXPECT_EQ(p.misses, 1) << "now it is one beside the toes";
    p.tap({200, p.fit.hud_top + 70});
    EXPECT_EQ(p.misses, 1) << "the display is no bed";
}

TEST(Toes, APairNeverLeavesOnlyASock) {
    Level p({.level_index = 5, .seed = 3});
    for (int i = 0; i < 50 * 60; i++) {
        p.frames(1);
        if (p.targets.size() == 2 && p.targets[1].kind == Target::sock) {
            EXPECT_TRUE(p.targets[0].wanted());
        }
    }
}

TEST(Toes, ANightPaysWhatItWasWorth) {
    struct Case {
        const char* what;
        int pats;
        double stir;
        bool stirred;
        int streak, stars, biscuits;
    };
    for (const Case& c : {Case{"in peace", 5, 0, false, 2, 3, 27}, {"with a shorter row", 5, 0, false, 1, 2, 22}, {"it mumbled before", 5, 0, true, 5, 2, 22},
                          {"the last pat wakes", 5, 95, true, 5, 0, 6}}) {
        Level p(0);
        p.pats = c.pats, p.biscuits_earned = 10, p.streak = p.best_streak = c.streak;
        p.stir = c.stir, p.stirred = c.stirred;
        p.tap(p.shown(Target::toes, 2, 0.2).spot());
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 5)) << c.what;
        EXPECT_EQ(p.results[0].stars, c.stars) << c.what;
        EXPECT_EQ(p.results[0].biscuits, c.biscuits) << c.what;
    }
    Level late(0);
    late.biscuits_earned = 7, late.time_left = 0;
    late.frames(1);
    EXPECT_EQ(late.outcome, ToesRun::Outcome::too_late);
    EXPECT_EQ(late.ending->biscuits, 3);
}

TEST(Toes, TheBuiltInPlayerPatsOnlyWhatItMay) {
    int lost = 0;
    for (int level = 0; level < int(std::size(LEVELS)); level++)
        for (uint32_t seed = 1; seed <= 10; seed++) {
            Level p({.level_index = level, .demo = true, .seed = seed});
            ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 80));
            EXPECT_EQ(p.misses + p.socks, 0);
            lost += p.results[0].stars == 0;
        }
    EXPECT_LE(lost, 6);
}

}  // namespace
}  // namespace tuft::toes
