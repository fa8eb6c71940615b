// The mode "dodge": taps, toys, frights and the score.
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
    void wait_for_landing() { EXPECT_TRUE(until([&] { return !fip.leap; }, 1)); }
    // Plays until the result is reported. Returns whether that happened in time.
    bool reports_result(double seconds = 60) {
        return until([&] { return !results.empty(); }, seconds);
    }
    void put_fip_on_floor(Vec2 at) {
        fip.seat.reset();
        fip.at = at;
    }
    void put_fip_on(Seat seat) {
        fip.seat = seat;
        fip.at = place_of(seat).at;
    }
};

TEST(Dodge, ALevelWithoutTapsAlwaysEndsTheSameWay) {
    struct Expected {
        int toys, frights;
        double end_time;
    };
    constexpr Expected EXPECTED[] = {
        {4, 0, 12.14}, {5, 0, 16.68}, {4, 0, 16.24}, {5, 1, 22.03}, {7, 0, 22.32}, {9, 1, 25.13},
    };
    for (int i = 0; i < 6; i++) {
        Dodge p(i);
        EXPECT_NEAR(p.route.end_time(), EXPECTED[i].end_time, 0.005) << i;
        ASSERT_TRUE(p.reports_result());
        EXPECT_EQ(p.score().kept, 0) << i;
        EXPECT_EQ(p.score().total, EXPECTED[i].toys) << i;
        EXPECT_EQ(p.frights, EXPECTED[i].frights) << i;
        EXPECT_EQ(p.results[0], GameResult()) << i;
    }
}

TEST(Dodge, ALevelWithoutAnOpeningWaitsUntilTheFirstTap) {
    for (const bool taps : {false, true}) {
        Dodge p(1);
        p.frames(30);
        if (taps) p.tap(p.toys[0].at);
        EXPECT_EQ(p.fip.leap.has_value(), taps) << "the first tap already sends the Fip off";
        ASSERT_TRUE(p.until([&] { return p.has_started; }));
        EXPECT_NEAR(p.t, (taps ? 0.5 : 2) + Route::START_TIME, 0.03);
    }
}

TEST(Dodge, TheBuiltInPlayerWinsWithoutAFright) {
    for (int i = 0; i < 6; i++) {
        Dodge p({.level_index = i, .demo = true});
        ASSERT_TRUE(p.reports_result());
        EXPECT_EQ(p.results[0].stars, 3) << i;
        EXPECT_EQ(p.results[0].biscuits, 4 + i + 15) << i;
    }
}

TEST(Dodge, ATapSendsTheFipToWhateverIsNear) {
    struct Case {
        const char* what;
        Vec2 tap;
        std::optional<Seat> seat;
        Vec2 place_on_floor = {};
    };
    for (const Case& c : {Case{"the sill", {230, 300}, Seat::sill},
                          {"the post of the climbing tree", {330, 420}, Seat::tree},
                          {"the foot of the armchair", {390, 640}, Seat::chair},
                          {"the wall", {300, 60}, Seat::tree},
                          {"the floor", {200, 660}, {}, {200, 660}},
                          {"the stairs", {340, 760}, {}, {272, 760}},
                          {"the banister", {286, 760}, {}, {272, 760}},
                          {"the front edge of the floor", {10, 799}, {}, {30, 776}}}) {
        Dodge p(1);
        p.toys.clear();
        p.tap(c.tap);
        ASSERT_TRUE(p.fip.leap) << c.what;
        EXPECT_EQ(p.fip.leap->to.seat, c.seat) << c.what;
        EXPECT_EQ(p.fip.leap->to.at, c.seat ? place_of(*c.seat).at : c.place_on_floor) << c.what;
    }
    Dodge p(1);
    p.toys[0].at = {200, 560};
    p.tap(Vec2{220, 580});
    EXPECT_EQ(p.fip.leap->to.at, Vec2(200, 560)) << "a tap near a toy means the toy";
}

TEST(Dodge, ATapOnTheSittingFipStrokesIt) {
    Dodge p(0);
    p.tap(Seat::sofa);
    EXPECT_FALSE(p.fip.leap);
    EXPECT_EQ(p.heard["brrrt"], 1);
    EXPECT_EQ(p.tutorial, DodgeRun::Tutorial::waiting);
    p.put_fip_on_floor({200, 700});
    p.tap(Vec2{203, 701});
    EXPECT_FALSE(p.fip.leap) << "it is already there";
    EXPECT_EQ(p.hops, 0);
}

TEST(Dodge, ATapDuringALeapCountsAfterTheLanding) {
    Dodge p(0);
    p.tap(Vec2{150, 690});
    p.frames(5);
    p.tap(Seat::chair);
    p.tap(Seat::box);
    p.wait_for_landing();
    p.frames(9);
    EXPECT_FALSE(p.fip.leap);
    p.frames(1);
    ASSERT_TRUE(p.fip.leap);
    EXPECT_EQ(p.fip.leap->to.seat, Seat::box) << "the last tap counts";
    p.tap(Seat::box);
    p.wait_for_landing();
    p.frames(20);
    EXPECT_EQ(p.hops, 2) << "it already sits where the last tap was";
}

TEST(Dodge, AFrightCostsTheCarriedToy) {
    Dodge p(0);
    p.frames(90);
    p.put_fip_on_floor(p.toys[3].at);
    p.frames(1);
    ASSERT_EQ(p.fip.carried_toy, 3u);
    p.scare_now();
    const Vec2 at = p.fip.at;
    p.frames(1);
    EXPECT_EQ(p.frights, 1);
    ASSERT_TRUE(p.fip.leap && p.fip.leap->is_escape);
    EXPECT_FALSE(p.fip.carried_toy);
    EXPECT_NEAR(distance(p.toys[3].at, at), std::hypot(10, 4), 1);
    EXPECT_FALSE(p.toys[3].can_be_taken()) << "it is still in the air";
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.next_target) << "taps are ignored during the escape";
    p.wait_for_landing();
    p.frames(30);
    EXPECT_FALSE(p.hinted_tap()) << "there is no hint while taps are ignored";
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.leap);
    p.frames(40);
    ASSERT_TRUE(p.hinted_tap());
    p.tap(*p.hinted_tap());
    EXPECT_TRUE(p.fip.leap);
    p.win_now();
    ASSERT_TRUE(p.reports_result(12));
    EXPECT_EQ(p.results[0].stars, 2);
}

TEST(Dodge, StarsDependOnSavedToysAndFrights) {
    for (const auto& [saved, frights, stars] : {std::tuple{1, 0, 0}, {2, 0, 2}, {3, 0, 2}, {4, 0, 3}, {4, 1, 2}}) {
        Dodge p(0);
        for (int i = 0; i < saved; i++) p.toys[size_t(i)].state = Toy::saved;
        p.frights = frights;
        EXPECT_EQ(p.score().stars, stars) << saved;
    }
}

// In both levels, the armchair is the last stop. The hoover is switched off there before the nozzle pokes.
TEST(Dodge, TheNozzleFrightensAFipOnItsSeat) {
    struct Case {
        int level;
        Seat seat;
        int frights;
    };
    for (const auto& [level, seat, frights] : {Case{3, Seat::sofa, 1}, {3, Seat::chair, 0}, {3, Seat::tree, 0},
                                               {5, Seat::sofa, 1}, {5, Seat::chair, 0}}) {
        Dodge p(level);
        p.put_fip_on(seat);
        bool was_warned = false;
        ASSERT_TRUE(p.until([&] {
            was_warned |= p.fip.seat == seat && p.route.is_threatened(seat, p.play_t);
            return p.since_finished.has_value();
        }));
        EXPECT_EQ(p.frights, frights) << level << place_of(seat).id;
        EXPECT_EQ(was_warned, seat != Seat::tree);
    }
}

TEST(Dodge, ToysThatAreLeftAtTheEndAreSaved) {
    Dodge p(0);
    p.play_t = p.route.end_time() - 0.02;
    p.put_fip_on_floor(p.toys[0].at + Vec2{2, 0});
    p.toys[1].state = Toy::lost;
    EXPECT_EQ(p.quit_biscuits(), 0);
    EXPECT_FALSE(p.decided_ending());
    p.frames(5);
    ASSERT_TRUE(p.since_finished);
    EXPECT_EQ(p.toys[0].seat, Seat::sofa) << "the Fip carried it";
    EXPECT_EQ(p.toys[2].seat, std::nullopt);
    EXPECT_EQ(p.score(), (Score{.kept = 3, .total = 4, .stars = 2, .biscuits = 14})) << "no star for a full house";
    EXPECT_EQ(p.decided_ending()->biscuits, 14) << "players who leave now get their biscuits, too";
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.leap);
    ASSERT_TRUE(p.reports_result(10));
    EXPECT_EQ(p.results[0].biscuits, 14);
    EXPECT_EQ(p.heard["win"], 1);
    EXPECT_EQ(p.heard["star"], 2);
}

}  // namespace
}  // namespace tuft::hoover
