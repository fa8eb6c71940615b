// Tests of the mini-game hoover in its mode "dodge", in which the Fip saves toys from the hoover: taps, toys, frights
// and the score.
#include "games/hoover/dodge/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::hoover {
namespace {

// Indices into DODGE_LEVELS.
constexpr int FIRST_SWEEP = 0, ROUND_THE_RUG = 1, CUSHION_CLEAN = 3, THE_BIG_ONE = 5;
constexpr int LEVEL_COUNT = int(std::size(LEVELS));

// A run that a test both plays and rearranges. The tests tap through `tap`, let time pass with
// `frames` or `until`, and read or overwrite the run's own fields, such as `toys`, `fip` and
// `play_t`. The inherited constructors take full options, for example to switch on the built-in
// player; the other one takes just a level.
struct Dodge : Played<DodgeRun> {
    using Played::Played;
    explicit Dodge(int level) : Played({.level_index = level}) {}

    // The qualified name is needed: this method hides the one of DodgeRun, so a plain `tap(at)`
    // would call itself without end.
    void tap(Vec2 at) { DodgeRun::tap(at); }
    void tap(Seat seat) { tap(place_of(seat).at); }
    void wait_until_hoover_runs() { EXPECT_TRUE(until([&] { return is_hoovering(); })); }
    void wait_for_landing() { EXPECT_TRUE(until([&] { return !fip.leap; }, 1)); }
    // Plays until the result is reported. Returns whether that happened in time.
    bool reports_result(double seconds = 60) {
        return until([&] { return !results.empty(); }, seconds);
    }
    // Seat and place are stored separately, so both have to change together. An empty seat means
    // that the Fip is on the floor. A leap in progress isn't cancelled, so call this only while
    // the Fip is at rest.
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
    // A new level needs a row here. The array has LEVEL_COUNT elements, so a forgotten row would
    // be filled with zeros, and the level would be compared with those.
    constexpr Expected EXPECTED[LEVEL_COUNT] = {  // measured
        {.toys = 4, .frights = 0, .end_time = 12.14},
        {.toys = 5, .frights = 0, .end_time = 16.68},
        {.toys = 4, .frights = 0, .end_time = 16.24},
        {.toys = 5, .frights = 1, .end_time = 22.03},
        {.toys = 7, .frights = 0, .end_time = 22.32},
        {.toys = 9, .frights = 1, .end_time = 25.13},
    };
    for (int level = 0; level < LEVEL_COUNT; level++) {
        const Expected& expected = EXPECTED[level];
        Dodge p(level);
        // The times are rounded to two decimals, so an end between 12.135 and 12.145 passes for
        // 12.14.
        EXPECT_NEAR(p.route.end_time(), expected.end_time, 0.005) << level;
        ASSERT_TRUE(p.reports_result());
        EXPECT_EQ(p.score().kept, 0) << level;
        EXPECT_EQ(p.score().total, expected.toys) << level;
        EXPECT_EQ(p.frights, expected.frights) << level;
        const GameResult nothing_earned;
        EXPECT_EQ(p.results[0], nothing_earned) << level;
    }
}

TEST(Dodge, ALevelWithoutAnOpeningBeginsAtTheFirstTapOrAfterTwoSeconds) {
    for (const bool taps : {false, true}) {
        Dodge p(ROUND_THE_RUG);
        // 30 frames are half a second, so a tap now comes well before the two seconds after which
        // the level begins by itself.
        p.frames(30);
        if (taps) p.tap(p.toys[0].at);
        EXPECT_EQ(p.fip.leap.has_value(), taps) << "the first tap already sends the Fip off";
        ASSERT_TRUE(p.until([&] { return p.has_started; }));
        const double play_begins_at = taps ? 0.5 : 2;
        // `t` also counts the wait before play, while the route needs START_TIME more until the
        // hoover starts. The tolerance is a little less than two frames of 1/60 second.
        EXPECT_NEAR(p.t, play_begins_at + Route::START_TIME, 0.03);
    }
}

TEST(Dodge, TheBuiltInPlayerWinsWithoutAFright) {
    for (int level = 0; level < LEVEL_COUNT; level++) {
        Dodge p({.level_index = level, .demo = true});
        ASSERT_TRUE(p.reports_result());
        // Three stars also prove that there was no fright, as a fright costs a star even if every
        // toy is saved.
        EXPECT_EQ(p.results[0].stars, 3) << level;
        const int biscuits_for_stars = 15;
        EXPECT_EQ(p.results[0].biscuits, 4 + level + biscuits_for_stars) << level;
    }
}

TEST(Dodge, ATapSendsTheFipToWhateverIsNear) {
    struct Case {
        const char* tapped;  // name of the place
        Vec2 tap;
        std::optional<Seat> seat = {};  // seat to which the Fip leaps; empty if it leaps to the floor
        Vec2 place_on_floor = {};
    };
    // A tap outside the floor is moved to the nearest allowed place. On the stairs, only x
    // changes, from 340 to 272; at the front left corner, both change, from {10, 799} to {30,
    // 776}. A tap on the wall at {300, 60} leads to a seat instead, the tree.
    const Case cases[] = {
        {.tapped = "the sill", .tap = {230, 300}, .seat = Seat::sill},
        {.tapped = "the post of the climbing tree", .tap = {330, 420}, .seat = Seat::tree},
        {.tapped = "the foot of the armchair", .tap = {390, 640}, .seat = Seat::chair},
        {.tapped = "the wall", .tap = {300, 60}, .seat = Seat::tree},
        {.tapped = "the floor", .tap = {200, 660}, .place_on_floor = {200, 660}},
        {.tapped = "the stairs", .tap = {340, 760}, .place_on_floor = {272, 760}},
        {.tapped = "the banister", .tap = {286, 760}, .place_on_floor = {272, 760}},
        {.tapped = "the front edge of the floor", .tap = {10, 799}, .place_on_floor = {30, 776}},
    };
    for (const Case& c : cases) {
        Dodge p(ROUND_THE_RUG);
        // A toy near the tap would attract the Fip and hide which seat or place the tap itself
        // selects.
        p.toys.clear();
        p.tap(c.tap);
        ASSERT_TRUE(p.fip.leap) << c.tapped;
        EXPECT_EQ(p.fip.leap->to.seat, c.seat) << c.tapped;
        EXPECT_EQ(p.fip.leap->to.at, c.seat ? place_of(*c.seat).at : c.place_on_floor) << c.tapped;
    }
}

TEST(Dodge, ATapNearAToySendsTheFipToTheToy) {
    // The tap is 20 units off in both directions, about 28 units from the toy. The leap has to end
    // at the toy itself and not at the tapped place.
    constexpr Vec2 TOY = {200, 560}, NEAR_TOY = {220, 580};
    Dodge p(ROUND_THE_RUG);
    p.toys[0].at = TOY;
    p.tap(NEAR_TOY);
    EXPECT_EQ(p.fip.leap->to.at, TOY);
}

TEST(Dodge, ATapOnTheSittingFipStrokesIt) {
    Dodge p(FIRST_SWEEP);
    p.tap(Seat::sofa);  // the Fip sits there when the level starts
    EXPECT_FALSE(p.fip.leap);
    EXPECT_EQ(p.heard["brrrt"], 1);
    // Stroking the Fip isn't a move, so the tutorial goes on waiting for one.
    EXPECT_EQ(p.tutorial, DodgeRun::Tutorial::waiting);

    constexpr Vec2 FLOOR = {200, 700};
    p.put_fip_on_floor(FLOOR);
    // About 3 units from the Fip, which is too near for a leap. This checks the floor, where no
    // seat tells that the Fip is already there.
    p.tap(FLOOR + Vec2{3, 1});
    EXPECT_FALSE(p.fip.leap) << "the Fip is already there";
    EXPECT_EQ(p.hops, 0);
}

TEST(Dodge, ATapDuringALeapCountsAfterTheLanding) {
    constexpr Vec2 FLOOR = {150, 690};
    Dodge p(FIRST_SWEEP);
    p.tap(FLOOR);
    p.frames(5);
    p.tap(Seat::chair);
    // Only one target is remembered during a leap, so this tap replaces the one on the armchair.
    p.tap(Seat::box);
    p.wait_for_landing();
    // The pause lasts ten frames, a sixth of a second: after nine the Fip still sits, and the
    // tenth starts the remembered leap.
    p.frames(9);
    EXPECT_FALSE(p.fip.leap) << "the Fip has to pause between two leaps";
    p.frames(1);
    ASSERT_TRUE(p.fip.leap);
    EXPECT_EQ(p.fip.leap->to.seat, Seat::box) << "the last tap counts";

    p.tap(Seat::box);
    p.wait_for_landing();
    // Twice as long as the pause, so a third leap would have begun by now if the tap had been
    // kept.
    p.frames(20);
    EXPECT_EQ(p.hops, 2) << "the Fip already sits where the player tapped last";
}

TEST(Dodge, AFrightenedFipDropsItsToyAndFlees) {
    constexpr size_t TOY = 3;
    Dodge p(FIRST_SWEEP);
    p.wait_until_hoover_runs();
    // The Fip picks up a toy by being at its place. One frame is enough for the rules to notice
    // it.
    p.put_fip_on_floor(p.toys[TOY].at);
    p.frames(1);
    ASSERT_EQ(p.fip.carried_toy, TOY);

    p.scare_now();
    // Remember the place before the next frame, because the Fip then flees from it, while the toy
    // drops close to it.
    const Vec2 scared_at = p.fip.at;
    p.frames(1);
    EXPECT_EQ(p.frights, 1);
    ASSERT_TRUE(p.fip.leap);
    EXPECT_TRUE(p.fip.leap->is_escape);
    EXPECT_FALSE(p.fip.carried_toy);
    // The distance is about 10.8. The tolerance of 1 leaves room for the movement within the
    // frame.
    const double dropped_toy_distance = std::hypot(10, 4);  // 10 units behind the Fip, 4 units below its feet
    EXPECT_NEAR(distance(p.toys[TOY].at, scared_at), dropped_toy_distance, 1);
    EXPECT_FALSE(p.toys[TOY].can_be_taken()) << "the toy is still in the air";
}

TEST(Dodge, AFrightenedFipIgnoresTapsForAMoment) {
    Dodge p(FIRST_SWEEP);
    p.wait_until_hoover_runs();
    p.scare_now();
    p.frames(1);
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.next_target) << "the Fip must ignore taps while it flees";

    p.wait_for_landing();
    // The fear outlasts the landing: after 30 frames, half a second, taps are still ignored, and
    // 40 frames later they count again. The hint has to follow the same rule, or it would suggest
    // a tap without effect.
    p.frames(30);
    EXPECT_FALSE(p.hinted_tap()) << "there must be no hint while the Fip ignores taps";
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.leap) << "the Fip is still too frightened";

    p.frames(40);
    ASSERT_TRUE(p.hinted_tap());
    p.tap(*p.hinted_tap());
    EXPECT_TRUE(p.fip.leap) << "the Fip has calmed down";
}

TEST(Dodge, AFrightCostsAStar) {
    Dodge p(FIRST_SWEEP);
    p.wait_until_hoover_runs();
    p.scare_now();
    p.frames(1);
    p.win_now();
    ASSERT_TRUE(p.reports_result(12));
    EXPECT_EQ(p.results[0].stars, 2);
}

TEST(Dodge, StarsDependOnSavedToysAndFrights) {
    struct Case {
        int saved;  // number of saved toys, out of four
        int frights, stars;
    };
    // Half of the toys is enough for two stars, so one of four earns nothing. The third star needs
    // all four toys and no fright.
    const Case cases[] = {
        {.saved = 1, .frights = 0, .stars = 0},
        {.saved = 2, .frights = 0, .stars = 2},
        {.saved = 3, .frights = 0, .stars = 2},
        {.saved = 4, .frights = 0, .stars = 3},
        {.saved = 4, .frights = 1, .stars = 2},
    };
    for (const Case& c : cases) {
        Dodge p(FIRST_SWEEP);
        // The score is computed from the states of the toys and the number of frights, so no frame
        // has to be played.
        for (int i = 0; i < c.saved; i++) p.toys[size_t(i)].state = Toy::saved;
        p.frights = c.frights;
        EXPECT_EQ(p.score().stars, c.stars) << c.saved;
    }
}

// In the levels CUSHION_CLEAN and THE_BIG_ONE, the human pokes the nozzle into the sofa, and at last into the armchair.
// But the hoover is switched off as soon as it reaches the armchair, so a Fip that sits there is only warned.
TEST(Dodge, TheNozzleFrightensAFipOnTheSofaButNotInTheArmchair) {
    struct Case {
        int level;
        Seat seat;
        int frights;
        bool is_warned;
    };
    const Case cases[] = {
        {.level = CUSHION_CLEAN, .seat = Seat::sofa, .frights = 1, .is_warned = true},
        {.level = CUSHION_CLEAN, .seat = Seat::chair, .frights = 0, .is_warned = true},
        {.level = CUSHION_CLEAN, .seat = Seat::tree, .frights = 0, .is_warned = false},
        {.level = THE_BIG_ONE, .seat = Seat::sofa, .frights = 1, .is_warned = true},
        {.level = THE_BIG_ONE, .seat = Seat::chair, .frights = 0, .is_warned = true},
    };
    for (const Case& c : cases) {
        Dodge p(c.level);
        p.put_fip_on(c.seat);
        bool was_warned = false;
        const auto is_finished = [&] {
            // The seat is compared as well, because a frightened Fip leaves it, and later threats
            // to the empty seat are no warning.
            const bool is_warned_now = p.fip.seat == c.seat && p.route.is_threatened(c.seat, p.play_t);
            // The threat passes before the level ends, so it has to be remembered from frame to
            // frame.
            was_warned = was_warned || is_warned_now;
            return p.since_finished.has_value();
        };
        ASSERT_TRUE(p.until(is_finished));
        EXPECT_EQ(p.frights, c.frights) << "level " << c.level << ", " << place_of(c.seat).id;
        EXPECT_EQ(was_warned, c.is_warned) << "level " << c.level << ", " << place_of(c.seat).id;
    }
}

// The first level just before the hoover leaves. It has four toys. One is lost, and the Fip is near enough to another
// one to pick it up.
struct EndOfLevel : Dodge {
    EndOfLevel() : Dodge(FIRST_SWEEP) {
        // A frame takes about 0.017 seconds, so the first one still ends before the hoover leaves,
        // and the second one after it.
        play_t = route.end_time() - 0.02;
        put_fip_on_floor(carried.at + Vec2{2, 0});
        toys[1].state = Toy::lost;
    }
    void hoover_leaves() {
        frames(5);
        EXPECT_TRUE(since_finished);
    }
    // References to elements of `toys`, so they show later changes of state. A test that uses them
    // must not clear or resize `toys`.
    const Toy &carried = toys[0], &left_on_floor = toys[2];
};

TEST(Dodge, ToysThatAreLeftAtTheEndAreSaved) {
    EndOfLevel p;
    p.hoover_leaves();
    EXPECT_EQ(p.carried.seat, Seat::sofa) << "the Fip has to bring the carried toy to its seat";
    EXPECT_EQ(p.left_on_floor.seat, std::nullopt);
    // The three kept toys are the carried one and the two still on the floor. Compare the built-in
    // player, who gets 19 biscuits here for three stars.
    EXPECT_EQ(p.score(), (Score{.kept = 3, .total = 4, .stars = 2, .biscuits = 14})) << "the lost toy costs a star";
    ASSERT_TRUE(p.reports_result(10));
    EXPECT_EQ(p.results[0].biscuits, 14);
    EXPECT_EQ(p.heard["win"], 1);
    EXPECT_EQ(p.heard["star"], 2);
}

TEST(Dodge, APlayerWhoLeavesGetsTheBiscuitsOnceTheHooverHasLeft) {
    EndOfLevel p;
    // Until the hoover has left, the ending is open and leaving earns nothing. Afterwards the
    // ending is fixed, even though the result hasn't been reported yet.
    EXPECT_EQ(p.quit_biscuits(), 0);
    EXPECT_FALSE(p.decided_ending());
    p.hoover_leaves();
    ASSERT_TRUE(p.decided_ending());
    EXPECT_EQ(p.decided_ending()->biscuits, 14);
}

TEST(Dodge, TapsHaveNoEffectAfterTheHooverHasLeft) {
    EndOfLevel p;
    p.hoover_leaves();
    p.tap(Seat::tree);
    EXPECT_FALSE(p.fip.leap);
}

}  // namespace
}  // namespace tuft::hoover
