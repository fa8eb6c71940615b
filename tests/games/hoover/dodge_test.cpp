#include "games/hoover/dodge/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::hoover {
namespace {

struct Dodge : Played<DodgeRun> {
    using Played::Played;
    explicit Dodge(int level) : Played({.level_index = level}) {}

    void tap(Vec2 at) { DodgeRun::tap(at); }
    void tap(Seat seat) { tap(place_of(seat).at); }
    void land() { EXPECT_TRUE(until([&] { return !fip.leap; }, 1)); }
    void put(Vec2 at) { fip.seat.reset(); fip.at = at; }
    void put(Seat seat) { fip.seat = seat, fip.at = place_of(seat).at; }
};

TEST(Dodge, ALevelLeftAloneGoesAsItsSeedWants) {
    struct Fact {
        int toys, spooks;
        double ends;
    };
    constexpr Fact FACTS[] = {{4, 0, 12.14}, {5, 0, 16.68}, {4, 0, 16.24}, {5, 1, 22.03}, {7, 0, 22.32}, {9, 1, 25.13}};
    for (int i = 0; i < 6; i++) {
        Dodge p(i);
        EXPECT_NEAR(p.route.end(), FACTS[i].ends, 0.005) << i;
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.score().kept, 0) << i;
        EXPECT_EQ(p.score().of, FACTS[i].toys) << i;
        EXPECT_EQ(p.spooks, FACTS[i].spooks) << i;
        EXPECT_EQ(p.results[0], GameResult()) << i;
    }
}

TEST(Dodge, ARoomThatNoPageHasShownWaitsForTheFirstTap) {
    for (const bool taps : {false, true}) {
        Dodge p(1);
        p.frames(30);
        if (taps) p.tap(p.quarries[0].at);
        EXPECT_EQ(p.fip.leap.has_value(), taps) << "it counts";
        ASSERT_TRUE(p.until([&] { return p.on; }));
        EXPECT_NEAR(p.t, (taps ? 0.5 : 2) + Route::START, 0.03);
    }
}

TEST(Dodge, TheBuiltInPlayerWinsWithoutAFright) {
    for (int i = 0; i < 6; i++) {
        Dodge p({.level_index = i, .demo = true});
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_EQ(p.results[0].stars, 3) << i;
        EXPECT_EQ(p.results[0].biscuits, 4 + i + 15) << i;
    }
}

TEST(Dodge, ATapMeansWhatIsNear) {
    struct Case {
        const char* what;
        Vec2 at;
        std::optional<Seat> seat;
        Vec2 to = {};
    };
    for (const Case& c : {Case{"the sill", {230, 300}, Seat::sill}, {"the tree's post", {330, 420}, Seat::tree}, {"the armchair's foot", {390, 640}, Seat::chair},
                          {"the wall", {300, 60}, Seat::tree}, {"the floor", {200, 660}, {}, {200, 660}}, {"the stairs", {340, 760}, {}, {272, 760}},
                          {"the banister", {286, 760}, {}, {272, 760}}, {"its front edge", {10, 799}, {}, {30, 776}}}) {
        Dodge p(1);
        p.quarries.clear();
        p.tap(c.at);
        ASSERT_TRUE(p.fip.leap) << c.what;
        EXPECT_EQ(p.fip.leap->to.seat, c.seat) << c.what;
        EXPECT_EQ(p.fip.leap->to.at, c.seat ? place_of(*c.seat).at : c.to) << c.what;
    }
    Dodge p(1);
    p.quarries[0].at = {200, 560};
    p.tap(Vec2{220, 580});
    EXPECT_EQ(p.fip.leap->to.at, Vec2(200, 560)) << "a toy draws the tap";
}

TEST(Dodge, WhereItSitsATapStrokesIt) {
    Dodge p(0);
    p.tap(Seat::sofa);
    EXPECT_FALSE(p.fip.leap);
    EXPECT_EQ(p.heard["brrrt"], 1);
    EXPECT_EQ(p.tutorial, DodgeRun::Tutorial::fetch);
    p.put({200, 700});
    p.tap(Vec2{203, 701});
    EXPECT_FALSE(p.fip.leap) << "it stands there";
    EXPECT_EQ(p.hops, 0);
}

TEST(Dodge, ATapInTheAirWaitsForTheLanding) {
    Dodge p(0);
    p.tap(Vec2{150, 690});
    p.frames(5);
    p.tap(Seat::chair);
    p.tap(Seat::box);
    p.land();
    p.frames(9);
    EXPECT_FALSE(p.fip.leap);
    p.frames(1);
    ASSERT_TRUE(p.fip.leap);
    EXPECT_EQ(p.fip.leap->to.seat, Seat::box) << "the last one counts";
    p.tap(Seat::box);
    p.land();
    p.frames(20);
    EXPECT_EQ(p.hops, 2) << "it is there already";
}

TEST(Dodge, AFrightCostsTheToyAndTheStar) {
    Dodge p(0);
    p.frames(90);
    p.put(p.quarries[3].at);
    p.frames(1);
    ASSERT_EQ(p.fip.mouth, 3u);
    p.scare_now();
    const Vec2 at = p.fip.at;
    p.frames(1);
    EXPECT_EQ(p.spooks, 1);
    ASSERT_TRUE(p.fip.leap && p.fip.leap->scared);
    EXPECT_FALSE(p.fip.mouth);
    EXPECT_NEAR(distance(p.quarries[3].at, at), std::hypot(10, 4), 1);
    EXPECT_FALSE(p.quarries[3].lies()) << "it still flies";
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.next) << "it doesn't listen";
    p.land();
    p.frames(30);
    EXPECT_FALSE(p.hinted()) << "no hand asks for what it refuses";
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.leap);
    p.frames(40);
    ASSERT_TRUE(p.hinted());
    p.tap(*p.hinted());
    EXPECT_TRUE(p.fip.leap);
    p.win_now();
    ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 12));
    EXPECT_EQ(p.results[0].stars, 2);

    for (const auto& [kept, spooks, stars] : {std::tuple{1, 0, 0}, {2, 0, 2}, {3, 0, 2}, {4, 0, 3}, {4, 1, 2}}) {
        Dodge q(0);
        for (int i = 0; i < kept; i++) q.quarries[size_t(i)].state = Quarry::kept;
        q.spooks = spooks;
        EXPECT_EQ(q.score().stars, stars) << kept;
    }
}

// The armchair's turn is the last stop: the machine is off before the nozzle gets there.
TEST(Dodge, TheNozzleScaresWhoSitsInItsSeat) {
    for (const auto& [level, seat, spooks] : {std::tuple{3, Seat::sofa, 1}, {3, Seat::chair, 0}, {5, Seat::sofa, 1}, {5, Seat::chair, 0}, {3, Seat::tree, 0}}) {
        Dodge p(level);
        p.put(seat);
        bool warned = false;
        ASSERT_TRUE(p.until([&] { warned |= p.fip.seat == seat && p.route.warns(seat, p.play_t); return p.over.has_value(); }));
        EXPECT_EQ(p.spooks, spooks) << level << place_of(seat).id;
        EXPECT_EQ(warned, seat != Seat::tree);
    }
}

TEST(Dodge, WhatIsLeftAtTheEndIsKept) {
    Dodge p(0);
    p.play_t = p.route.end() - 0.02;
    p.put(p.quarries[0].at + Vec2{2, 0});
    p.quarries[1].state = Quarry::gone;
    EXPECT_EQ(p.quit_biscuits(), 0);
    EXPECT_FALSE(p.decided_ending());
    p.frames(5);
    ASSERT_TRUE(p.over);
    EXPECT_EQ(p.quarries[0].seat, Seat::sofa) << "from its mouth";
    EXPECT_EQ(p.quarries[2].seat, std::nullopt);
    EXPECT_EQ(p.score(), (Score{3, 4, 2, 14})) << "no full house";
    EXPECT_EQ(p.decided_ending()->biscuits, 14) << "whoever leaves now is paid";
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.leap);
    ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 10));
    EXPECT_EQ(p.results[0].biscuits, 14);
    EXPECT_EQ(p.heard["win"], 1);
    EXPECT_EQ(p.heard["star"], 2);
}

}  // namespace
}  // namespace tuft::hoover
