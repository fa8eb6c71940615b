// Tests of the mini-game flutter, in which the Fip plays with butterflies and other flyers: the score, their flight,
// leaps at them, and butterflies that land on a Fip that keeps still.
//
// The Fip "boops" a flyer if its paw touches the flyer during a leap.
#include "games/flutter/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::flutter {
namespace {

// Indices into LEVELS.
constexpr int SUNNY_BED = 0, LAVENDER_HUM = 1, PEACOCK_PAUSE = 2, SHY_BLUE = 3, BREEZY_DAY = 4, EVENING_GLOW = 5;

// A level that is being played, with functions for fingers and for placing flyers.
struct Garden : Played<FlutterRun> {
    // Close to the upper left corner of the garden, so a flyer here is still in play but the leaps
    // in these tests miss it.
    static constexpr Vec2 OUT_OF_REACH = {20, 140};

    explicit Garden(GameOptions options = {}) : Played(std::move(options)) {}

    // Adding 0.5 rounds to the nearest frame at 60 frames per second. For example, 0.33 seconds
    // are 19.8 frames and give 20, where the cast alone would give 19.
    void play_for(double seconds) { frames(int(seconds * 60 + 0.5)); }
    void wait_until_fip_can_leap() {
        until([&] { return fip.can_leap(); }, 3);
    }
    void finger_down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = at}); }
    // The lifted finger is recognised by its number, so its position doesn't matter here.
    void finger_up(int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = {}}); }
    // A leap starts when the finger goes down, so lifting it at once doesn't shorten or stop the
    // leap.
    void tap(Vec2 at) {
        finger_down(at);
        finger_up();
    }
    // Puts a finger on the Fip, which makes it keep still. After a moment, butterflies come to the Fip.
    void hold_fip(int finger = 1) { finger_down(fip.middle(), finger); }

    // Makes one flyer, usually a butterfly, rest on a flower at this point. All others wait outside the garden.
    Flyer& place_only_flyer(Vec2 at, size_t index = 0) {
        // The chosen flyer is sent away with the others and then brought back below. A wait of 1e9
        // seconds is far longer than any test, so none of the others returns.
        for (Flyer& flyer : flyers) {
            flyer.state = Flyer::waits;
            flyer.wait_seconds_left = 1e9;
        }
        Flyer& flyer = flyers[index];
        // The flower is placed below the flyer in proportion to the flyer's size, so that the
        // flyer rests on top of it and not in its middle.
        const Vec2 below_flyer = at + Vec2{0, 3.4 * flyer.traits().size};
        flower_ = {Flower::rose, below_flyer};
        flyer.state = Flyer::rests;
        flyer.flower = &flower_;
        // Other fields keep their values. A flyer that was booped before keeps its until_boopable,
        // so a test that uses it again has to clear that itself.
        flyer.at = at;
        return flyer;
    }

private:
    // The flyer keeps a pointer to this spot, so it has to live as long as the run. A local
    // variable would be gone when place_only_flyer() returns. Each call uses the same spot again.
    FlowerSpot flower_;  // the flower on which the flyer of place_only_flyer() rests
};

// ---- the score ----

TEST(Flutter, StarsAndBiscuitsDependOnBoopsAndLandings) {
    struct Case {
        int level, boops;
        int bonus = 0, landings = 0;
        int stars;
        int biscuits;  // 4, plus half of the boops (at most 20), 2 for each landing and 5 for each star
    };
    // Half a boop is dropped, so 31 boops pay 15 and 9 pay 4. 60 boops would pay 30 but stop at
    // 20. Bonus points help towards stars only: 8 boops and 2 bonus points reach the first star,
    // which 9 boops miss, but the biscuits still count just the 8 boops.
    const Case cases[] = {
        // The points are enough for three stars, but there is no landing.
        {.level = SUNNY_BED, .boops = 34, .stars = 2, .biscuits = 4 + 17 + 10},
        {.level = SUNNY_BED, .boops = 31, .landings = 1, .stars = 3, .biscuits = 4 + 15 + 2 + 15},
        // Three stars need two landings in this level.
        {.level = PEACOCK_PAUSE, .boops = 60, .landings = 1, .stars = 2, .biscuits = 4 + 20 + 2 + 10},
        {.level = SUNNY_BED, .boops = 9, .stars = 0, .biscuits = 4 + 4},
        {.level = SUNNY_BED, .boops = 8, .bonus = 2, .stars = 1, .biscuits = 4 + 4 + 5},
        {.level = SUNNY_BED, .boops = 22, .stars = 2, .biscuits = 4 + 11 + 10},
        {.level = EVENING_GLOW, .boops = 45, .landings = 3, .stars = 3, .biscuits = 4 + 20 + 6 + 15},
    };
    for (const Case& c : cases) {
        // The counters are set by hand and no time passes, so this tests only the arithmetic and
        // no flight or leap.
        FlutterRun run({.level_index = c.level});
        run.boops = c.boops;
        run.bonus = c.bonus;
        run.landings = c.landings;
        EXPECT_EQ(run.stars(), c.stars) << c.boops << " boops";
        EXPECT_EQ(run.biscuits_earned(), c.biscuits) << c.boops << " boops";
    }
}

// ---- the opening ----

TEST(Flutter, TheOpeningIsShortInLevelsWithoutLessons) {
    constexpr double SHORT = 1.8, LONG = 3.6;  // in seconds
    struct Case {
        int level;
        double opening_seconds;
        size_t kinds;  // number of different kinds of flyers
    };
    // The number of kinds doesn't decide the length: two kinds go with a long opening and five
    // with a short one.
    const Case cases[] = {
        {.level = SUNNY_BED, .opening_seconds = LONG, .kinds = 2},
        {.level = PEACOCK_PAUSE, .opening_seconds = SHORT, .kinds = 5},
        {.level = SHY_BLUE, .opening_seconds = LONG, .kinds = 6},
        {.level = BREEZY_DAY, .opening_seconds = LONG, .kinds = 7},
        {.level = EVENING_GLOW, .opening_seconds = LONG, .kinds = 4},
    };
    for (const Case& c : cases) {
        FlutterRun run({.level_index = c.level, .hosted = true});
        EXPECT_EQ(run.kinds.size(), c.kinds);
        // Stops 0.05 seconds before the expected end, and the next step goes 0.05 seconds past it.
        // The opening thus has to end within that tenth of a second.
        run.fast_forward(c.opening_seconds - 0.05);
        EXPECT_EQ(run.phase, Run::Phase::intro) << c.level;
        run.fast_forward(0.1);
        EXPECT_EQ(run.phase, Run::Phase::play) << c.level;
    }
}

TEST(Flutter, APressEndsTheOpeningAfterAMomentAndStartsNoLeap) {
    struct Case {
        double pressed_at;  // seconds since the opening began
        bool ends_opening;
    };
    const Case cases[] = {
        {.pressed_at = 0.2, .ends_opening = false},
        {.pressed_at = 0.4, .ends_opening = true},
    };
    for (const Case& c : cases) {
        FlutterRun run({});
        run.fast_forward(c.pressed_at);
        run.touch(Run::TouchPhase::down, {.finger = 1, .at = {200, 300}});
        // At most 0.5 seconds have passed by now, and even a short opening lasts 1.8. If play has
        // begun, the press must have caused it.
        run.fast_forward(0.1);
        EXPECT_EQ(run.phase == Run::Phase::play, c.ends_opening);
        // The press that ends the opening is used up by it. If it were passed on, players would
        // leap before they meant to.
        EXPECT_EQ(run.leaps, 0);
    }
}

// ---- flyers ----

TEST(Flutter, TheSameSeedGivesTheSameFlights) {
    const auto places_after_12_seconds = [](uint32_t seed) {
        FlutterRun run({.level_index = SHY_BLUE, .seed = seed});
        // Without the opening, all 12 seconds are spent in play.
        run.skip_intro();
        run.fast_forward(12);
        std::vector<double> coordinates;
        for (const Flyer& flyer : run.flyers) coordinates.insert(coordinates.end(), {flyer.at.x, flyer.at.y});
        return coordinates;
    };
    // The coordinates are compared exactly, without a tolerance, because equal seeds have to lead
    // through the same steps. A single extra random number would show up here.
    EXPECT_EQ(places_after_12_seconds(0), places_after_12_seconds(1)) << "seed 0 counts as 1";
    EXPECT_NE(places_after_12_seconds(1), places_after_12_seconds(2));
}

TEST(Flutter, GustsBlowToTheRightAndToTheLeftInTurn) {
    struct Case {
        double t;     // seconds since the run began
        double wind;  // speed of the wind to the right
    };
    FlutterRun run({.level_index = BREEZY_DAY});
    const double max_speed = run.level.wind_speed;
    // The cases share one run and have to be in order of time, since each moves on from the one
    // before. The two peaks are 7.5 seconds apart with opposite signs, and the air is calm at 3.2
    // and 7.4 seconds. The time includes the opening, so the first gust blows before play begins.
    const Case cases[] = {
        {.t = 1.575, .wind = max_speed},
        {.t = 3.2, .wind = 0},
        {.t = 7.4, .wind = 0},
        {.t = 9.075, .wind = -max_speed},
    };
    for (const Case& c : cases) {
        run.fast_forward(c.t - run.t);
        EXPECT_NEAR(run.wind, c.wind, 0.1) << c.t;
    }
}

TEST(Flutter, FlyersStayInTheGardenAndNoTwoShareAFlower) {
    constexpr Rect GARDEN = {14, 130, 373, 461};
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Garden run({.level_index = level});
        // Looks at 40 seconds of play frame by frame, so that even a brief step outside or a
        // flower shared for one frame is found.
        for (int frame = 0; frame < 40 * 60; frame++) {
            run.frames(1);
            for (const Flyer& flyer : run.flyers) {
                // Waiting flyers are outside the garden, so the checks below don't apply to them.
                if (flyer.state == Flyer::waits) continue;
                ASSERT_TRUE(GARDEN.contains(flyer.at)) << flyer.traits().id;
                for (const Flyer& other : run.flyers) {
                    // Flyers in the air have no flower. Without the first check, two of them would
                    // seem to share one, because their null pointers are equal.
                    const bool has_same_flower = flyer.flower && flyer.flower == other.flower;
                    ASSERT_FALSE(has_same_flower && flyer.id != other.id);
                }
                if (flyer.state == Flyer::rests) {
                    ASSERT_LT(distance(flyer.at, flyer.flower->at), 8);
                }
            }
        }
    }
}

// ---- leaps ----

TEST(Flutter, TheTapDecidesHowTheFipLeaps) {
    struct Case {
        Vec2 tap;
        bool is_high;
        // Measured once, and kept so that leaps don't change by accident.
        double top_x, max_height, landing_x, seconds;
    };
    // The top of the leap is to the left of the tapped point: by 45 units in the high leap (150
    // and 105) and by 110 in both low ones (350 and 240, 200 and 90). The lower the tap, the less
    // high the Fip jumps. The last leap comes down to the left of its top, the others to the
    // right.
    const Case cases[] = {
        {.tap = {150, 300}, .is_high = true, .top_x = 105, .max_height = 179, .landing_x = 121, .seconds = 0.798},
        {.tap = {350, 500}, .is_high = false, .top_x = 240, .max_height = 49, .landing_x = 303, .seconds = 0.730},
        {.tap = {200, 600}, .is_high = false, .top_x = 90, .max_height = 14, .landing_x = 48, .seconds = 0.636},
    };
    for (const Case& c : cases) {
        Garden run;
        // Keeps flyers away from the paw, so that only the tap shapes the leap.
        run.place_only_flyer(Garden::OUT_OF_REACH);
        run.finger_down(c.tap);
        ASSERT_TRUE(run.fip.leap) << c.tap.x;
        const Leap& leap = *run.fip.leap;
        EXPECT_EQ(leap.is_high, c.is_high);
        EXPECT_NEAR(leap.top_x, c.top_x, 0.5);
        EXPECT_NEAR(leap.max_height, c.max_height, 0.5);
        EXPECT_NEAR(leap.landing_x, c.landing_x, 0.5);
        EXPECT_NEAR(leap.seconds, c.seconds, 0.001);
    }
}

// The two leaps differ only in is_high. The y axis points down, so 217 is 70 units higher than
// 287.
TEST(Flutter, ThePawReachesHigherIfTheFipRearsUp) {
    constexpr double MIDDLE_OF_LEAP = 0.5;
    const Leap high = {.is_high = true, .max_height = MAX_LEAP_HEIGHT, .progress = MIDDLE_OF_LEAP};
    const Leap low = {.is_high = false, .max_height = MAX_LEAP_HEIGHT, .progress = MIDDLE_OF_LEAP};
    EXPECT_NEAR(high.paw().y, 217, 1e-9);
    EXPECT_NEAR(low.paw().y, 287, 1e-9);
}

TEST(Flutter, ThePawIsOnTheButterflyWhenItIsBoopedInSlowMotion) {
    Garden run({.level_index = SUNNY_BED});
    Flyer& butterfly = run.place_only_flyer({200, 330});
    // Takes the butterfly off its flower and sends it to the right at the same height. The leap
    // then has to meet a moving target and not the point that was tapped.
    butterfly.state = Flyer::flies;
    butterfly.flower = nullptr;
    butterfly.target = {300, 330};
    run.tap(butterfly.at);
    ASSERT_TRUE(run.fip.leap);
    // Stops in the very frame of the boop, so the paw and the butterfly are compared at the moment
    // of contact.
    ASSERT_TRUE(run.until([&] { return run.boops == 1; }, 2));
    EXPECT_LT(distance(run.fip.leap->paw(), butterfly.at), 16);
    EXPECT_TRUE(run.fip.leap->is_near_top());

    const double t_before = run.t;
    run.frames(1);
    const double half_a_frame = 0.5 / 60;  // in this level, slow motion runs at half the normal speed
    // Half a frame is about 0.0083 seconds and the tolerance about 0.0033, so a full frame of
    // 0.0167 seconds would fail.
    EXPECT_NEAR(run.t - t_before, half_a_frame, 0.2 / 60);

    EXPECT_TRUE(run.until([&] { return butterfly.state == Flyer::flies; }, 3));
    EXPECT_FALSE(butterfly.can_be_booped()) << "the butterfly needs a pause after a boop";
    EXPECT_EQ(run.boops, 1);
}

TEST(Flutter, FromTheThirdBoopInARowEachPaysMoreUntilAMiss) {
    Garden run;
    // The same butterfly is used each time, so its pause after the last boop has to be cleared.
    // Waiting until the Fip can leap again keeps the next tap from falling into the current leap.
    const auto boop = [&] {
        constexpr Vec2 IN_REACH = {220, 400};
        run.place_only_flyer(IN_REACH).until_boopable = 0;
        run.tap(IN_REACH);
        run.wait_until_fip_can_leap();
    };
    for (int i = 0; i < 4; i++) boop();
    EXPECT_EQ(run.boops, 4);
    // The first two boops earn nothing extra, and the third and fourth one point each.
    EXPECT_EQ(run.bonus, 2);

    // Leap to a point where no butterfly is.
    run.place_only_flyer(Garden::OUT_OF_REACH);
    run.tap({300, 400});
    run.wait_until_fip_can_leap();
    EXPECT_EQ(run.streak, 0);
    EXPECT_EQ(run.misses, 1);

    boop();
    // The total stays at 2 from the first row. The miss ends the row but takes away no points that
    // were already earned.
    EXPECT_EQ(run.bonus, 2) << "the first boop of a new row earns no extra point";
}

TEST(Flutter, ABeeOnlyMakesTheFipSneezeIfThePlayerHasTappedIt) {
    for (const bool taps_bee : {true, false}) {
        constexpr size_t BEE = 3;  // index of the level's only bee
        Garden run({.level_index = LAVENDER_HUM});
        Flyer& bee = run.place_only_flyer({220, 400}, BEE);
        ASSERT_EQ(bee.kind, Kind::bee);
        // For a butterfly this would mean that it can't be booped yet.
        bee.until_boopable = 1;  // must make no difference for a bee
        // The point is 90 units below the bee, so the player has clearly aimed at something else.
        // The Fip then leaps without harm, and the leap counts as a miss.
        const Vec2 far_below_bee = bee.at + Vec2{0, 90};
        run.tap(taps_bee ? bee.at : far_below_bee);
        EXPECT_TRUE(run.until([&] { return !run.fip.leap; }, 3));
        EXPECT_EQ(run.bee_hits, taps_bee ? 1 : 0);
        // A sneeze keeps the Fip from leaping for more than a second after the leap has ended.
        EXPECT_EQ(run.fip.stun_seconds_left > 1, taps_bee);
        EXPECT_EQ(run.misses, taps_bee ? 0 : 1);

        const double just_before_end = run.level.time_limit - 0.1;
        // Jumps to 0.1 seconds before the time limit, so the two seconds below carry the run past
        // its end, where it is decided whether the bees were spared.
        run.play_t = just_before_end;
        run.play_for(2);
        EXPECT_EQ(run.has_spared_bees, !taps_bee);
    }
}

TEST(Flutter, ATapDuringALeapStartsTheNextOneUnlessTheTimeIsUp) {
    for (const bool is_time_up : {false, true}) {
        Garden run;
        run.place_only_flyer(Garden::OUT_OF_REACH);
        run.tap({300, 400});
        // Waits until the first leap is almost over, but not quite, so that the second tap arrives
        // while the Fip is still in the air.
        run.until([&] { return run.fip.leap->progress > 0.9; }, 2);
        run.tap({100, 400});
        if (is_time_up) run.play_t = run.level.time_limit;

        // The first leap was past 0.9, so a progress below 0.5 can only belong to a new one.
        // Looking only for a missing leap could overlook the change, since the next may start at
        // once.
        const auto first_leap_is_over = [&] { return !run.fip.leap || run.fip.leap->progress < 0.5; };
        run.until(first_leap_is_over, 2);
        // When the time is up, the leap in the air is finished but the remembered tap is dropped,
        // and the run ends.
        EXPECT_EQ(run.leaps, is_time_up ? 1 : 2);
        EXPECT_EQ(run.phase == Run::Phase::end, is_time_up);
    }
}

// ---- keeping still ----

TEST(Flutter, TheFipKeepsStillUntilTheHoldingFingerLiftsOrAnotherTapsTheGarden) {
    constexpr int FIRST = 1, SECOND = 2, THUMB = 3;  // numbers of the fingers
    // Both points are at the same height, so only the distance from the side of the screen tells a
    // resting thumb from a real tap.
    constexpr Vec2 SCREEN_EDGE = {390, 540}, GARDEN = {250, 540};
    Garden run;
    run.place_only_flyer({250, 400});
    run.hold_fip(FIRST);
    run.finger_down(SCREEN_EDGE, THUMB);
    EXPECT_TRUE(run.fip.holding_finger) << "a thumb at the edge only holds the phone";
    run.finger_down(GARDEN, SECOND);
    EXPECT_FALSE(run.fip.holding_finger) << "the second finger has to make the Fip leap";
    run.wait_until_fip_can_leap();

    run.hold_fip(SECOND);
    // The first finger has been down since the start, but the hold now belongs to the second. Only
    // the finger that holds the Fip may end the hold by lifting.
    run.finger_up(FIRST);
    EXPECT_TRUE(run.fip.holding_finger) << "the second finger still holds the Fip";
}

TEST(Flutter, AButterflyComesToAFipThatKeepsStill) {
    Garden run({.level_index = SUNNY_BED});
    run.place_only_flyer({250, 400});
    run.hold_fip();
    // The purr begins before any butterfly has sat down, and so tells players early that keeping
    // still works.
    EXPECT_TRUE(run.until([&] { return run.purr_volume() > 0; }, 1.4));

    // A butterfly is already the guest while it is on its way, so its state has to be checked too.
    // The time until the landing counts from when it sits.
    const auto butterfly_sits_on_nose = [&] {
        const Flyer* butterfly = run.guest_on(Perch::nose);
        return butterfly && butterfly->state == Flyer::sits;
    };
    EXPECT_TRUE(run.until(butterfly_sits_on_nose, 8));
    const double sat_down_at = run.t;
    EXPECT_TRUE(run.until([&] { return run.landings == 1; }, 3));
    EXPECT_NEAR(run.t - sat_down_at, run.level.sit_seconds, 0.05);
    EXPECT_FALSE(run.guest_on(Perch::nose)) << "the butterfly has to fly off after the landing has counted";
}

TEST(Flutter, AButterflyLeavesAsSoonAsTheFipStopsKeepingStill) {
    constexpr int HOLDING_FINGER = 1, OTHER_FINGER = 2;
    struct Case {
        const char* name;
        // A plain function pointer is enough, since the functions below capture nothing. They can
        // use the finger numbers because those are compile-time constants.
        void (*happens)(Garden&);
    };
    const Case cases[] = {
        {"the finger lifts", [](Garden& run) { run.finger_up(HOLDING_FINGER); }},
        {"the Fip leaps", [](Garden& run) { run.finger_down({300, 300}, OTHER_FINGER); }},
        {"a pause",
         [](Garden& run) {
             run.pause();
             run.resume();
         }},
        {"a new window size", [](Garden& run) { run.resize(900, 500); }},
        {"the system takes the finger away",
         [](Garden& run) { run.touch(Run::TouchPhase::cancel, {.finger = HOLDING_FINGER, .at = {}}); }},
    };
    for (const Case& c : cases) {
        Garden run;
        run.place_only_flyer({200, 450});
        run.hold_fip(HOLDING_FINGER);
        // The butterfly may still be flying towards the nose here. It has to leave in that case as
        // well.
        ASSERT_TRUE(run.until([&] { return run.guest_on(Perch::nose) != nullptr; }, 8)) << c.name;
        c.happens(run);
        // No frame runs after the event, so the guest has to be sent off, the purr stopped and the
        // sound made by the event itself.
        EXPECT_FALSE(run.guest_on(Perch::nose)) << c.name;
        EXPECT_EQ(run.heard["flutter"], 1) << c.name;
        EXPECT_EQ(run.purr_volume(), 0) << c.name;
        EXPECT_EQ(run.landings, 0) << c.name;
    }
}

// ---- shy blue butterflies ----

TEST(Flutter, AShyBlueDodgesThePawAndOnlyComesToAFipThatKeepsStillForLonger) {
    constexpr Vec2 IN_REACH = {250, 400};
    Garden run({.level_index = SHY_BLUE});
    Flyer& blue = run.place_only_flyer(IN_REACH);
    run.tap(blue.at);
    EXPECT_TRUE(run.until([&] { return run.dodges == 1; }, 2));
    run.wait_until_fip_can_leap();
    EXPECT_EQ(run.boops, 0);

    // The blue has flown off in its dodge, so it is put back in its place before the Fip keeps
    // still.
    run.place_only_flyer(IN_REACH);
    run.hold_fip();
    EXPECT_TRUE(run.until([&] { return run.guest_on(Perch::nose) != nullptr; }, 9));
    // The blue becomes the guest as soon as it sets out, so the held time at that moment is its
    // whole waiting time: the usual calm plus the extra for shy ones.
    EXPECT_NEAR(run.fip.held_t, run.level.calm_after + run.level.shy_extra_seconds, 0.05);
}

TEST(Flutter, AShyBlueDodgesOnceInALeapAndStaysInTheGarden) {
    constexpr double LEFT_EDGE = 20, MIDDLE = 200, RIGHT_EDGE = 380, DODGE_DISTANCE = 90;
    for (const double x : {LEFT_EDGE, MIDDLE, RIGHT_EDGE}) {
        Garden run({.level_index = SHY_BLUE});
        const Flyer& blue = run.place_only_flyer({x, 420});
        // The Fip starts from the same place in each case, so only the butterfly's position
        // differs.
        run.fip.x = MIDDLE;
        run.tap(blue.at);
        ASSERT_TRUE(run.until([&] { return run.dodges > 0; }, 2));
        // The dodge may go to either side, so only its length is checked. Close to an edge just
        // one side is possible: from 20 a dodge to the left would end at -70, and from 380 one to
        // the right at 470, both outside the garden.
        EXPECT_NEAR(std::abs(blue.target.x - x), DODGE_DISTANCE, 12) << x;
        run.wait_until_fip_can_leap();
        // Counted after the leap is over, because the paw stays close to the blue for several
        // frames and could set off a dodge in each.
        EXPECT_EQ(run.heard["dodge"], 1) << x;
    }
}

// ---- the built-in player ----

TEST(Flutter, TheBuiltInPlayerWinsEveryLevelWithTwoStarsOnAverage) {
    constexpr uint32_t SEEDS = 5;
    int total_stars = 0;
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        // Seeds begin at 1, because seed 0 would repeat the run of seed 1.
        for (uint32_t seed = 1; seed <= SEEDS; seed++) {
            Garden run({.level_index = level, .demo = true, .seed = seed});
            ASSERT_TRUE(run.until([&] { return !run.results.empty(); }, 200));
            EXPECT_GE(run.landings, LEVELS[level].landings_for_star) << level;
            EXPECT_GE(run.results[0].stars, 1) << "level " << level << ", seed " << seed;
            total_stars += run.results[0].stars;
        }
    }
    const int runs = int(SEEDS * std::size(LEVELS));
    // The average is taken over all levels and seeds together, so a run with one star is allowed
    // if another with three makes up for it. For six levels this means 30 runs and at least 60
    // stars.
    EXPECT_GE(total_stars, 2 * runs);
}

}  // namespace
}  // namespace tuft::flutter
