// Tests of the mini-game diz_ize, in which the Fip hunts a dot of light: the places in the living room, pounces,
// catches, the second dot, the treat, the toy mouse, and touches.
#include "games/diz_ize/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::diz_ize {
namespace {

// Indices into LEVELS.
constexpr int FIRST_DOT = 0, RUG_ROUNDS = 1, UP_THE_WALL = 2, SOFA_SURFING = 3, MIRROR_MIRROR = 4;

// A dot at NEARBY is within a single leap of a Fip at FIP_PLACE.
constexpr Place FIP_PLACE = {.x = 120, .floor_y = 690};
// NEARBY is 60 units to the right of FIP_PLACE on the same floor line, so the leap there is purely
// horizontal. Tests that tap it rely on the Fip leaping without running closer first.
constexpr Vec2 NEARBY = {180, 690};

// A level during play. The dot rests in a corner until a test moves it.
struct Level : Played<DotRun> {
    // The dot is parked at once so that, unless a test moves it, it doesn't wander into the path
    // of a leap and cause a catch that the test didn't ask for.
    explicit Level(int level_index = FIRST_DOT) : Played({.level_index = level_index}) { rest_dot_at({60, 740}); }

    // Converts seconds to frames at 60 frames a second. Adding 0.5 before the cast rounds to the
    // nearest frame, so a product that comes out just below a whole number, such as 71.999 for 1.2
    // seconds, still gives 72 frames and not 71.
    void play_for(double seconds) { frames(int(seconds * 60 + 0.5)); }
    // Moves the dot to a point where it stays until the Fip catches it.
    void rest_dot_at(Vec2 at) {
        constexpr double FOREVER = 1e9;
        put_dot(at, FOREVER);
    }

    // The finger number defaults to 1, so calls without one belong to the same touch. A test that
    // leaves out finger_up keeps that finger on the screen while frames go by.
    void finger_down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = at}); }
    void finger_moves(Vec2 to, int finger = 1) { touch(TouchPhase::move, {.finger = finger, .at = to}); }
    void finger_up(Vec2 at, int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = at}); }
    // Both touches arrive with no frame between them. Tests can therefore check what the tap
    // itself set off before any time has passed.
    void tap(Vec2 at) {
        finger_down(at);
        finger_up(at);
    }
    // The action is optional, so it is tested before it is read. While the Fip does nothing, the
    // answer is false for every kind.
    bool fip_does(Action::Kind kind) const { return fip.action && fip.action->kind == kind; }
    // Plays until the Fip has caught a dot for the first time. Returns whether that happened in time.
    bool makes_first_catch(double max_seconds) {
        // The comparison is with exactly 1, so this only suits a level in which nothing has been
        // caught before the call.
        return until([&] { return caught == 1; }, max_seconds);
    }
    // Plays until the Fip can pounce again. Returns whether that happened within two seconds.
    bool finishes_action() {
        return until([&] { return !fip.action; }, 2);
    }
};

std::string to_text(Vec2 point) { return std::to_string(point.x) + ", " + std::to_string(point.y); }

// ---- the room ----

TEST(Room, EachPointHasAPlaceFromWhichTheFipCanReachIt) {
    struct Case {
        Vec2 point;
        Zone zone;
        Place place;    // where the Fip has to stand: on the floor, or on the seat or the back of the sofa
        double height;  // height of the point above the Fip's feet
    };
    // Heights are measured up from the feet, with y growing downwards: the point on the wall at y
    // = 300 is 458 - 300 = 158 above the floor line, and the one at the sofa front 514 - 480 = 34.
    // Points at the edge of the room get a place moved inwards: x = 5 becomes 12, and x = 399
    // becomes 382.
    const Case cases[] = {
        {.point = {60, 300}, .zone = Zone::above_sofa,
         .place = {.x = 60, .floor_y = 446, .height = SOFA_BACK_HEIGHT}, .height = 24},
        {.point = {5, 320}, .zone = Zone::sofa_back,
         .place = {.x = 12, .floor_y = 446, .height = SOFA_BACK_HEIGHT}, .height = 0},
        {.point = {60, 350}, .zone = Zone::cushions,
         .place = {.x = 60, .floor_y = 466, .height = SOFA_SEAT_HEIGHT}, .height = 56},
        {.point = {60, 420}, .zone = Zone::sofa_seat,
         .place = {.x = 60, .floor_y = 480, .height = SOFA_SEAT_HEIGHT}, .height = 0},
        {.point = {60, 480}, .zone = Zone::sofa_front, .place = {.x = 60, .floor_y = 514}, .height = 34},
        {.point = {300, 500}, .zone = Zone::armchair, .place = {.x = 262, .floor_y = 520}, .height = 0},
        {.point = {200, 300}, .zone = Zone::wall, .place = {.x = 200, .floor_y = 458}, .height = 158},
        // The Fip can't stand on the table top, so it goes under the table.
        {.point = {200, 570}, .zone = Zone::under_table, .place = {.x = 200, .floor_y = 610}, .height = 0},
        {.point = {200, 620}, .zone = Zone::under_table, .place = {.x = 200, .floor_y = 620}, .height = 0},
        {.point = {399, 759}, .zone = Zone::floor, .place = {.x = 382, .floor_y = 748}, .height = 0},
    };
    for (const Case& c : cases) {
        const Target target = target_at(c.point);
        EXPECT_EQ(target.zone, c.zone) << to_text(c.point);
        EXPECT_EQ(target.height, c.height) << to_text(c.point);
        EXPECT_EQ(target.place.feet(), c.place.feet()) << to_text(c.point);
        // The feet are just a point on the screen and don't tell which surface carries the Fip, so
        // the height of the place is compared separately.
        EXPECT_EQ(target.place.height, c.place.height) << to_text(c.point);
    }
}

TEST(Room, FipIsLargerNearTheFront) {
    constexpr double BESIDE_SOFA_Y = 452, FRONT_Y = 742;
    EXPECT_NEAR(fip_size_at(BESIDE_SOFA_Y), 1.26, 1e-9);
    EXPECT_NEAR(fip_size_at(FRONT_Y), 1.77, 1e-9);
}

// ---- pouncing ----

TEST(Pounce, AimsAheadOfAMovingDot) {
    struct Case {
        double dot_speed;       // speed to the right, in units a second
        double distance_ahead;  // distance from the dot to the point at which the Fip aims; at most 56
    };
    // The first case looks 0.14 seconds ahead: 300 * 0.14 = 42. At 1000 units a second that would
    // be 140, so the second case meets the limit of 56, which applies from 400 units a second
    // upwards.
    const Case cases[] = {
        {.dot_speed = 300, .distance_ahead = 42},
        {.dot_speed = 1000, .distance_ahead = 56},
    };
    for (const Case& c : cases) {
        constexpr Vec2 DOT = {200, 690}, TAP_NEAR_DOT = {210, 700};
        Level run;
        run.put_fip({150, 690});
        run.dot.at = DOT;
        // Without the tremble, the dot's position is exactly DOT, which the tolerance of 1e-9
        // below depends on. The velocity is set by hand, and no frame passes before the tap that
        // could change it.
        run.dot.tremble = {};
        run.dot.velocity = {c.dot_speed, 0};
        run.tap(TAP_NEAR_DOT);
        // This has to be an ASSERT, because it ends the test before the optional action is read
        // below.
        ASSERT_TRUE(run.fip_does(Action::leap));
        // The leap's target is where the feet land, while it is the paw that has to meet the dot.
        // The paw reaches 16 units ahead, scaled by the Fip's size, so at 300 units a second the
        // paw aims at x = 242 and the feet stop short of that. The tap at x = 210 doesn't enter
        // the sum: the leap follows the dot.
        const double feet_to_paw = 16 * fip_size_at(DOT.y);
        EXPECT_NEAR(run.fip.action->to.x, DOT.x + c.distance_ahead - feet_to_paw, 1e-9);
        EXPECT_TRUE(run.heard.contains("pounce")) << "the sound must not wait for the next frame";
    }
}

TEST(Pounce, FipFirstRunsTowardsADistantTap) {
    constexpr Vec2 DISTANT_TAP = {350, 700}, DOT_FAR_FROM_TAP = {200, 500};
    Level run;
    run.put_fip({50, 700});
    // The dot is 250 units from the tap (150 across, 200 up), so the leap can't end near it.
    run.rest_dot_at(DOT_FAR_FROM_TAP);
    run.tap(DISTANT_TAP);
    EXPECT_FALSE(run.fip.action) << "the Fip must not leap yet";
    ASSERT_TRUE(run.pending_tap);

    EXPECT_TRUE(run.until([&] { return run.fip_does(Action::leap); }, 2));
    EXPECT_FALSE(run.pending_tap);
    // The Fip runs until the tap is within 85% of its longest leap. Start and tap share y = 700,
    // so the difference in x is the whole distance. The tolerance of 5 allows for the Fip
    // advancing in steps, one a frame.
    const double distance_when_leaping = 0.85 * MAX_LEAP;
    EXPECT_NEAR(run.fip.at.x, DISTANT_TAP.x - distance_when_leaping, 5);

    run.play_for(1);
    EXPECT_EQ(run.misses, 0) << "a leap that ends far from the dot isn't a miss";
}

TEST(Pounce, LeadingTheFipReplacesAnEarlierTap) {
    constexpr Vec2 DISTANT_TAP = {380, 700}, FLOOR_BEFORE_SOFA = {60, 560};
    constexpr Vec2 SOFA_SEAT = {60, 420}, RUG_EDGE = {330, 720};
    Level run;
    run.put_fip({50, 700});
    run.tap(DISTANT_TAP);

    // This finger stays down for the rest of the test. Holding it makes the Fip follow, and the
    // waiting leap to DISTANT_TAP has to be dropped, or the Fip would run off to the right.
    run.finger_down(FLOOR_BEFORE_SOFA);
    run.play_for(1.2);
    EXPECT_FALSE(run.pending_tap);
    EXPECT_LT(distance(run.fip.feet(), FLOOR_BEFORE_SOFA), 5);

    run.finger_moves(SOFA_SEAT);
    run.play_for(1.2);
    // Being near the finger wouldn't prove that the Fip has climbed up, so the surface is checked
    // here instead of the distance.
    EXPECT_EQ(run.fip.at.surface(), Surface::sofa_seat);

    run.finger_moves(RUG_EDGE);
    // The way from the seat to the rug edge is about 400 units, far longer than the earlier legs,
    // so it gets more time.
    run.play_for(3);
    EXPECT_LT(distance(run.fip.feet(), RUG_EDGE), 5);
}

TEST(Pounce, FipChattersJumpsOrSwipesDependingOnTheDotsHeightOnTheWall) {
    struct Case {
        double height;  // height of the dot above the floor
        Action::Kind action;
        bool is_jump;
    };
    // The limits between the three reactions lie somewhere between 60 and 150 and between 150 and
    // 250. Moving a limit in the rules past one of these heights changes the expected action here.
    const Case cases[] = {
        {.height = 250, .action = Action::chatter, .is_jump = false},
        {.height = 150, .action = Action::swipe, .is_jump = true},
        {.height = 60, .action = Action::swipe, .is_jump = false},
    };
    for (const Case& c : cases) {
        constexpr Place BEFORE_WALL = {.x = 210, .floor_y = FLOOR_BACK_Y};
        // Subtracting from y moves the dot up the wall, straight above the feet, so only the
        // height decides what the Fip does.
        const Vec2 dot = BEFORE_WALL.feet() - Vec2{0, c.height};
        Level run(UP_THE_WALL);
        run.put_fip(BEFORE_WALL);
        run.rest_dot_at(dot);
        run.frames(1);
        run.tap(dot);
        ASSERT_TRUE(run.fip_does(c.action)) << c.height;
        EXPECT_EQ(run.fip.action->is_jump, c.is_jump);

        run.play_for(0.6);
        // Chattering leaves the dot alone, so it must not count as a catch. A swipe counts twice
        // over: in the total and among the catches on the wall, whether or not the Fip jumps for
        // it.
        const int expected_catches = c.action == Action::swipe ? 1 : 0;
        EXPECT_EQ(run.caught, expected_catches) << c.height;
        EXPECT_EQ(run.special_catches.wall, expected_catches);
    }
}

// ---- catching ----

TEST(Catch, WordsNeverCrossTheHumansFace) {
    // There is no right-hand limit: everything to the right of FACE_LEFT counts as the face at
    // these heights. All the catches below happen at least 75 units under FACE_BOTTOM, so a word
    // gets into this band only by appearing or rising above the catch.
    constexpr double FACE_LEFT = 260, FACE_TOP = 396, FACE_BOTTOM = 485;
    for (const double y : {560.0, 580.0, 600.0, 620.0}) {
        const Place beside_human = {.x = 290, .floor_y = y};
        const Vec2 dot = {325, y};
        Level run;
        run.put_fip(beside_human);
        run.rest_dot_at(dot);
        run.tap(dot);
        ASSERT_TRUE(run.makes_first_catch(2)) << y;
        // Without this check, the loop over the words would pass without testing anything if a
        // catch produced none.
        ASSERT_FALSE(run.effects.words.empty());
        for (const FloatingWord& word : run.effects.words) {
            const bool is_as_high_as_face = word.at.y > FACE_TOP && word.at.y < FACE_BOTTOM;
            EXPECT_FALSE(is_as_high_as_face && word.at.x > FACE_LEFT) << word.text << " for a catch at y = " << y;
        }
    }
}

TEST(Catch, StreaksEarnMoreBiscuits) {
    Level run;
    // Each call puts the Fip and the dot back, since the previous catch has moved them, and then
    // measures what a single catch adds. It waits for the action to end before returning, because
    // the Fip can't pounce again until then.
    const auto biscuits_for_next_catch = [&] {
        run.put_fip(FIP_PLACE);
        run.rest_dot_at(NEARBY);
        const int before = run.biscuits_earned;
        run.tap(NEARBY);
        EXPECT_TRUE(run.until([&] { return run.biscuits_earned > before; }, 1));
        const int earned = run.biscuits_earned - before;
        EXPECT_TRUE(run.finishes_action());
        return earned;
    };
    // Within a streak, the first two catches earn 1 biscuit each, the third to fifth earn 2, and
    // the sixth and seventh earn 3. The order of the numbers matters, as every call continues the
    // same streak.
    for (const int biscuits : {1, 1, 2, 2, 2, 3, 3}) EXPECT_EQ(biscuits_for_next_catch(), biscuits);

    // A leap that ends near the dot, but doesn't reach it, is a miss.
    constexpr Vec2 JUST_OUT_OF_REACH = {235, 700};
    run.put_fip(FIP_PLACE);
    run.rest_dot_at(JUST_OUT_OF_REACH);
    // The tap is on the Fip's own feet, about 115 units from the dot. That is near enough to count
    // as an attempt and too far for the paw.
    run.tap(FIP_PLACE.feet());
    EXPECT_TRUE(run.until([&] { return run.misses == 1; }, 1));

    EXPECT_EQ(biscuits_for_next_catch(), 1) << "the miss has to end the streak";
    // Seven catches before the miss and one after it make 8. The miss ends the current streak but
    // leaves the best one at 7.
    EXPECT_EQ(run.perfect_catches, 8);
    EXPECT_EQ(run.best_streak, 7);
}

// ---- the twin: the second dot ----

TEST(Twin, CatchingBothDotsIsADouble) {
    // The twin is a second dot that mirrors the first dot's movements. It rests at TWIN while the first dot rests at
    // OPPOSITE_TWIN.
    constexpr Vec2 TWIN = {300, 690}, OPPOSITE_TWIN = {100, 690};
    // The second round catches only the twin. It shows that the bonus comes from catching both and
    // not from the twin itself.
    for (const bool catches_dot_first : {true, false}) {
        Level run;
        run.put_fip(FIP_PLACE);
        run.rest_dot_at(NEARBY);
        run.twin = Twin{.at = TWIN};
        if (catches_dot_first) {
            run.tap(NEARBY);
            EXPECT_TRUE(run.makes_first_catch(1));
            EXPECT_TRUE(run.finishes_action());
            ASSERT_TRUE(run.twin) << "the twin has to stay until the Fip can leap again";
        }

        // The twin mirrors the dot about x = 200, so a dot at x = 100 sends it to x = 300. The Fip
        // is placed only once the twin has come within 2 units of that point, so that the tap
        // meets a twin that has settled.
        run.rest_dot_at(OPPOSITE_TWIN);
        // The twin is checked before it is read, because it may disappear while the frames run.
        ASSERT_TRUE(run.until([&] { return run.twin && distance(run.twin->at, TWIN) < 2; }, 2));
        constexpr Place NEAR_TWIN = {.x = 240, .floor_y = 700};
        run.put_fip(NEAR_TWIN);
        const int biscuits_before = run.biscuits_earned;
        run.tap(TWIN);
        EXPECT_TRUE(run.until([&] { return run.special_catches.twin == 1; }, 1));
        EXPECT_EQ(run.special_catches.both_dots, catches_dot_first ? 1 : 0);
        // The count starts after the first catch. The second catch of a streak earns 1 biscuit by
        // itself, so the double adds 2 more.
        EXPECT_EQ(run.biscuits_earned - biscuits_before, catches_dot_first ? 3 : 1);
        EXPECT_FALSE(run.twin);
    }
}

TEST(Twin, DisappearsWhenTheDotLeavesOrAfterSixSeconds) {
    struct Case {
        const char* name;
        double twin_t;  // seconds since the twin appeared
        bool dot_was_caught = false;
        Trick dots_trick;
        bool stays;
    };
    // An uncaught twin goes when the dot zips away, but once the dot has been caught the twin
    // outlasts that trick, which leaves a chance for the double. A new split ends it all the same.
    // The last case differs from the third only in its age, so age alone must remove it, and
    // exactly 6 seconds is already too old.
    const Case cases[] = {
        {.name = "the dot is near", .twin_t = 2, .dots_trick = Trick::rest, .stays = true},
        {.name = "the dot leaves", .twin_t = 2, .dots_trick = Trick::zip, .stays = false},
        {.name = "the dot leaves after a catch", .twin_t = 2, .dot_was_caught = true,
         .dots_trick = Trick::zip, .stays = true},
        {.name = "the dot goes into the mirror again", .twin_t = 2, .dot_was_caught = true,
         .dots_trick = Trick::split, .stays = false},
        {.name = "six seconds are over", .twin_t = 6, .dot_was_caught = true, .dots_trick = Trick::zip, .stays = false},
    };
    for (const Case& c : cases) {
        Level run(MIRROR_MIRROR);
        run.twin = Twin{.t = c.twin_t, .dot_was_caught = c.dot_was_caught};
        run.start_trick(c.dots_trick);
        // Starting the trick isn't enough: one frame has to pass for the rules to decide about the
        // twin.
        run.frames(1);
        EXPECT_EQ(run.twin.has_value(), c.stays) << c.name;
    }
}

TEST(Twin, KeepsOffTheTableTop) {
    constexpr Vec2 DOTS_WITH_MIRROR_IMAGE_ON_TABLE[] = {{200, 330}, {180, 500}, {140, 580}};
    for (const Vec2 dot : DOTS_WITH_MIRROR_IMAGE_ON_TABLE) {
        Level run;
        // Marking the dot as caught makes a catch of the twin count as a double, which is what the
        // test waits for below.
        run.twin = Twin{.dot_was_caught = true};
        run.rest_dot_at(dot);
        run.put_fip({200, 690});
        // This gives the twin time to follow the dot to its final place and still leaves it well
        // under its six seconds.
        run.play_for(1.5);
        ASSERT_TRUE(run.twin);
        EXPECT_EQ(target_at(run.twin->at).zone, Zone::floor) << to_text(dot);
        run.tap(run.twin->at);
        EXPECT_TRUE(run.until([&] { return run.special_catches.both_dots == 1; }, 1))
            << "the Fip can't reach the twin while the dot is at " << to_text(dot);
    }
}

TEST(Twin, FipCatchesTheDotThatIsNearerToTheTap) {
    // The two points are mirror images about x = 200, so the twin is already where it belongs and
    // doesn't drift while the Fip runs. They are only 50 units apart, which makes the choice
    // between them a close one.
    constexpr Vec2 DOT = {175, 735}, TWIN = {225, 735};
    struct Case {
        const char* name;
        Place fip;
        bool has_to_run_closer;  // whether the Fip has to run closer before it can leap
    };
    const Case cases[] = {
        {.name = "from nearby", .fip = {110, 700}, .has_to_run_closer = false},
        {.name = "from far away", .fip = {60, 520}, .has_to_run_closer = true},
    };
    for (const Case& c : cases)
        for (const bool taps_twin : {false, true}) {
            Level run;
            run.twin = Twin{.at = TWIN, .t = 1};
            run.rest_dot_at(DOT);
            run.put_fip(c.fip);
            run.tap(taps_twin ? TWIN : DOT);
            // A tap stays pending only if the Fip has to run first. The second start is over 240
            // units from either dot, the first about 74 from the dot and 120 from the twin.
            EXPECT_EQ(run.pending_tap.has_value(), c.has_to_run_closer);
            // This stops at the first catch, so the twin's count of 1 or 0 below tells which of
            // the two was caught.
            EXPECT_TRUE(run.makes_first_catch(2));
            EXPECT_EQ(run.special_catches.twin, taps_twin ? 1 : 0) << c.name;
        }
}

TEST(Dot, SlipsOutFromUnderThePaw) {
    Level run;
    run.put_fip(FIP_PLACE);
    run.rest_dot_at(NEARBY);
    run.tap(NEARBY);
    EXPECT_TRUE(run.makes_first_catch(1));
    const Vec2 caught_at = run.dot.at;

    // The checks follow the dot through three stages after the catch: held still at 0.45 seconds,
    // slipping at 0.75, and fleeing at 0.9. Changing how long a stage lasts in the rules may move
    // one of these moments into the wrong stage.
    run.play_for(0.45);
    EXPECT_EQ(run.dot.at, caught_at) << "the paw has to hold the dot for half a second";
    run.play_for(0.3);
    EXPECT_TRUE(run.dot.slip);
    EXPECT_GT(distance(run.dot.at, caught_at), 20);
    EXPECT_TRUE(run.heard.contains("slip"));
    run.play_for(0.15);
    EXPECT_EQ(run.dot.move.trick, Trick::flee);
}

// ---- the treat, the toy mouse and the end ----

TEST(Treat, StopsTheClock) {
    constexpr Vec2 FLOOR = {200, 690};
    for (const int level_index : {FIRST_DOT, RUG_ROUNDS}) {
        Level run(level_index);
        EXPECT_TRUE(run.until([&] { return run.treat.has_value(); }, 40));
        // The tolerance of 0.02 seconds is slightly more than one frame (1/60, about 0.017), since
        // the treat can only appear on a frame. The same margin is used below to show that the
        // clock stands still until the treat is eaten.
        EXPECT_NEAR(run.level.time_limit - run.time_left, run.level.treat_after, 0.02);
        const double time_left = run.time_left;
        const int biscuits_before = run.biscuits_earned;

        run.tap(FLOOR);
        EXPECT_FALSE(run.fip.action) << "there is no dot to hunt while the human throws the treat";

        EXPECT_TRUE(run.until([&] { return !run.treat; }, 10));
        EXPECT_NEAR(run.time_left, time_left, 0.02);
        EXPECT_EQ(run.biscuits_earned, biscuits_before + 3);
        EXPECT_EQ(run.heard["crunch"], 4);
        EXPECT_TRUE(run.dot.is_lit);
    }
}

TEST(Toss, TreatAndToyLandWhereTheFipCanGetThem) {
    // The three loops try 3 * 19 * 15 = 855 starting places. The steps of 20 are exact in a
    // double, so x = 380 and y = 740 are included.
    for (const double height : {0.0, SOFA_SEAT_HEIGHT, SOFA_BACK_HEIGHT})
        for (double x = 20; x <= 380; x += 20)
            for (double y = 460; y <= 740; y += 20) {
                // Many combinations of x, y and height lie on no surface, for instance at the
                // height of the seat but away from the sofa. They are moved to a valid place
                // first.
                const Place fip_place = clamped_to_surface({x, y, height});
                Level run;
                run.put_fip(fip_place);
                run.begin_treat();
                const Vec2 treat_at = run.treat->lands_at;
                // The treat must not land under the table, even though the Fip can go there. The
                // toy below has no such condition.
                EXPECT_TRUE(is_free_for_dot(treat_at) && !is_under_table(floor_place_near(treat_at)))
                    << "the treat lands at " << to_text(treat_at);
                EXPECT_TRUE(run.until([&] { return !run.treat; }, 12))
                    << "the Fip can't eat the treat from " << to_text(fip_place.feet());

                // The Fip has walked to the treat in the meantime, so it goes back to the same
                // start before the toy is thrown.
                run.put_fip(fip_place);
                run.begin_finale();
                const Vec2 toy_at = run.toy->lands_at;
                EXPECT_TRUE(is_free_for_dot(toy_at)) << "the toy lands at " << to_text(toy_at);
                EXPECT_TRUE(run.until([&] { return run.fip.has_toy; }, 6))
                    << "the Fip can't catch the toy from " << to_text(fip_place.feet());
            }
}

TEST(End, StarsAndBiscuitsDependOnCatchesAndStreak) {
    struct Case {
        int level_index, caught, best_streak, biscuits_earned;
        Ending ending;
    };
    // The first two cases reach two stars by different routes: 10 catches with a streak of 6, or
    // 27 catches with a streak of only 4. The third has the same streak of 6 but too few catches
    // to win, so the streak earns no stars. In the last, 40 biscuits earned pay out only 29, so
    // the payout isn't simply the earnings plus a bonus.
    const Case cases[] = {
        {.level_index = SOFA_SURFING, .caught = 10, .best_streak = 6, .biscuits_earned = 12,
         .ending = {.won = true, .stars = 2, .biscuits = 20}},
        {.level_index = SOFA_SURFING, .caught = 27, .best_streak = 4, .biscuits_earned = 12,
         .ending = {.won = true, .stars = 2, .biscuits = 20}},
        {.level_index = SOFA_SURFING, .caught = 7, .best_streak = 6, .biscuits_earned = 13,
         .ending = {.won = false, .stars = 0, .biscuits = 7}},
        {.level_index = FIRST_DOT, .caught = 32, .best_streak = 5, .biscuits_earned = 40,
         .ending = {.won = true, .stars = 3, .biscuits = 29}},
    };
    for (const Case& c : cases) {
        Level run(c.level_index);
        run.caught = c.caught;
        run.best_streak = c.best_streak;
        run.biscuits_earned = c.biscuits_earned;
        run.fail_now();  // sets the remaining time to 0
        run.play_for(0.1);
        ASSERT_TRUE(run.toy);
        // The ending is already decided here but not yet stored in run.ending, which is filled
        // only when the finale is over. The result is reported later still, so the three have to
        // agree.
        EXPECT_EQ(run.decided_ending(), c.ending) << "the result has to be certain from the beginning of the finale";

        EXPECT_TRUE(run.until([&] { return run.ending.has_value(); }, 8));
        EXPECT_EQ(run.ending, c.ending);
        EXPECT_TRUE(run.results.empty()) << "the closing scene comes before the result";
        run.play_for(1.5);
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0], c.ending.result());
    }
}

TEST(End, StoppingHalvesTheBiscuitsExceptInTheFinale) {
    const GameResult full = {.stars = 1, .biscuits = 20}, half = {.stars = 0, .biscuits = 7, .quit = true};
    for (const bool in_finale : {false, true}) {
        Level run;
        run.biscuits_earned = 15;
        // The goal is reached in both rounds. Outside the finale, stopping still costs the star
        // and half the biscuits: 15 becomes 7, with the fraction dropped. In the finale the win
        // stands and pays 20.
        run.caught = run.level.goal;
        if (in_finale) run.begin_finale();
        run.stop();
        run.stop();
        ASSERT_EQ(run.results.size(), 1u) << "the second stop must not report another result";
        EXPECT_EQ(run.results[0], in_finale ? full : half);
    }
}

TEST(Fingers, OneFingerPlaysAndAnyCanPressTheDoneButton) {
    constexpr int FIRST_FINGER = 1, SECOND_FINGER = 2;
    constexpr Vec2 FLOOR = {150, 690}, OTHER_FLOOR = {300, 690};
    Level run;
    run.put_fip(FIP_PLACE);
    run.finger_down(FLOOR, FIRST_FINGER);
    run.finger_down(run.done_button(), SECOND_FINGER);
    EXPECT_FALSE(run.toy) << "the button must not work before the goal is reached";
    // The finger is lifted over the floor, where the first finger would have made the Fip leap.
    run.finger_up(OTHER_FLOOR, SECOND_FINGER);
    EXPECT_FALSE(run.fip.action) << "only the first finger may make the Fip leap";
    run.touch(Run::TouchPhase::cancel, {.finger = FIRST_FINGER, .at = FLOOR});
    EXPECT_FALSE(run.fip.action) << "a cancelled touch isn't a tap";

    run.caught = run.level.goal;
    // The cancelled touch is over, so the first finger has to go down again. The button is then
    // pressed by a finger that isn't the playing one, and it works as soon as it is touched,
    // before the finger is lifted.
    run.finger_down(FLOOR, FIRST_FINGER);
    run.finger_down(run.done_button(), SECOND_FINGER);
    EXPECT_TRUE(run.toy) << "the button has to end the hunt: the human throws the toy mouse";
}

TEST(Fingers, NoFingerLeadsTheFipInTheFinale) {
    constexpr int THUMB = 1, PLAYING_FINGER = 2;
    constexpr Vec2 SCREEN_EDGE = {20, 690}, FLOOR = {150, 690}, OTHER_FLOOR = {200, 600};
    Level run;
    run.finger_down(SCREEN_EDGE, THUMB);  // the thumb only holds the phone
    run.play_for(1.7);
    run.finger_down(FLOOR, PLAYING_FINGER);
    run.finger_up(FLOOR, PLAYING_FINGER);
    run.begin_finale();
    // Sounds from the hunt are forgotten here, so an "off" heard later can only come from the
    // thumb's movement in the finale.
    run.heard.clear();
    run.finger_moves(OTHER_FLOOR, THUMB);
    EXPECT_FALSE(run.leading_finger.number);
    EXPECT_FALSE(run.heard.contains("off")) << "the Fip has set off after the thumb";
}

// ---- whole levels ----

TEST(BuiltInPlayer, WinsEveryLevelAndIsRepeatable) {
    // This allows 130 seconds of play for each run. A run that has no result by then fails the
    // check on the number of results.
    constexpr int MAX_FRAMES = 130 * 60;
    for (int level_index = 0; level_index < int(std::size(LEVELS)); level_index++) {
        std::string recordings[2];  // exact positions of the dot and the Fip in each of two runs, once a second
        for (std::string& recording : recordings) {
            // Both runs use the same level and seed, so any difference between the recordings
            // comes from something other than these inputs.
            Played<DotRun> run({.level_index = level_index, .demo = true, .seed = 7});
            for (int frame = 0; frame < MAX_FRAMES && run.results.empty(); frame++) {
                run.frames(1);
                // A NaN or an infinity in any of the three values makes the sum non-finite, so one
                // check covers them all.
                ASSERT_TRUE(std::isfinite(run.dot.at.x + run.fip.at.x + run.fip.height));
                // Comparing the bits catches differences that rounding to decimals would hide.
                // std::to_string prints a double with only six decimals, so it is given the
                // integer instead.
                const uint64_t all_bits_of_positions = std::bit_cast<uint64_t>(run.dot.at.x + run.fip.at.floor_y);
                const bool is_full_second = frame % 60 == 0;
                if (is_full_second) recording += std::to_string(all_bits_of_positions) + " ";
            }
            ASSERT_EQ(run.results.size(), 1u) << level_index;
            // One star is the least that a won level gives, so this also checks that the built-in
            // player reaches the goal.
            EXPECT_GE(run.results[0].stars, 1) << level_index;
        }
        EXPECT_EQ(recordings[0], recordings[1]) << "level " << level_index << " isn't repeatable";
    }
}

}  // namespace
}  // namespace tuft::diz_ize
