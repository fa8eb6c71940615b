/*
 * Plays six levels to their reported results, once without taps and once with the built-in player.
 * The first test compares score and frights with fixed facts, the second asks for at least one
 * star.
 */
#include "games/hoover/dodge/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::hoover {
namespace {

using Dodge = Played<DodgeRun>;

TEST(Dodge, ALevelLeftAloneGoesAsItsSeedWants) {
    struct Fact {
        int toys, spooks;
        double ends;
    };
    constexpr Fact FACTS[] = {{4, 0, 12.14}, {5, 0, 16.68}, {4, 0, 16.24}, {5, 1, 22.03}, {7, 0, 22.32}, {9, 1, 25.13}};
    for (int i = 0; i < 6; i++) {
        Dodge p({.level = i});
        // The route knows its end before any frame is played; 0.005 covers facts rounded to two
        // places.
        EXPECT_NEAR(p.route.end(), FACTS[i].ends, 0.005) << i;
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.score().kept, 0) << i;
        EXPECT_EQ(p.score().of, FACTS[i].toys) << i;
        EXPECT_EQ(p.spooks, FACTS[i].spooks) << i;
        EXPECT_EQ(p.results[0], GameResult()) << i;
    }
}

TEST(Dodge, TheBuiltInPlayerWins) {
    for (int i = 0; i < 6; i++) {
        Dodge p({.level = i, .demo = true});
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_GE(p.results[0].stars, 1) << i;
    }
}

}  // namespace
}  // namespace tuft::hoover
