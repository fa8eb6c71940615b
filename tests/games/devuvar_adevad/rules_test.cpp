// Tests of the feather game's rules. The human waves a feather on a string, and the Fip leaps at it. If a finger is
// down when the Fip catches the feather, the Fip hangs on to the string and swings on it. This is called a ride.
#include "games/devuvar_adevad/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::devuvar_adevad {
namespace {

// Plays the feather game frame by frame and compares the run's fields with expected numbers. Most
// tests use Level, which moves the finger, puts the Fip or the feather in place and lets time pass
// until something happens. A catch is set up by hanging the feather at the paws, and a finger that
// is down at that moment makes it a ride instead of a feather in the mouth. The last tests leave
// the playing to the built-in player, to compare games bit by bit and to check that the levels can
// be won.
constexpr double FRAME_SECONDS = 1.0 / 60;

// Indices of the levels that the tests use.
constexpr int FIRST_LEVEL = 0, SECOND_LEVEL = 1, THIRD_LEVEL = 2, BELL_LEVEL = 4, LAST_LEVEL = 5;
// The game's modes: the human waves the wand, or the feather hangs from a springy wire in the den.
const std::string WAND = "", SPRING = "spring";

// A level after its opening, with functions for the player's finger.
struct Level : Played<FeatherRun> {
    explicit Level(GameOptions options = {}) : Played(std::move(options)) {}

    // Rounds to the nearest whole frame, at 60 frames a second: 0.1 seconds give 6.5, cut to 6.
    // Without the 0.5, a product that lands just below a whole number would lose a frame.
    void wait(double seconds) { frames(int(seconds * 60 + 0.5)); }

    static constexpr double FINGER_Y = 600;  // usual y of touches; the Fip only follows their x
    void down(double x, double y = FINGER_Y, int finger = 1) { touch(TouchPhase::down, {finger, {x, y}}); }
    void move(double x) { touch(TouchPhase::move, {1, {x, FINGER_Y}}); }
    // The finger lifts at the x that the Fip already follows, so that the release doesn't lead it
    // somewhere else.
    void up(int finger = 1) { touch(TouchPhase::up, {finger, {lead.x, FINGER_Y}}); }
    // Puts a finger down at the Fip. After a moment, the Fip crouches.
    void press_at_fip() { down(fip.at.x); }
    // Lifts the finger. If the Fip is crouching, it leaps.
    void lift_to_leap() { up(); }

    // Stops the wand, so that the first feather hangs straight down, with its lower end at this place.
    void hang_feather_at(Vec2 place) {
        // The wand has to stand still first, and the string has to lose its angle and its swing.
        // Otherwise the feather would not be straight below the tip, and the next line's sum would
        // be wrong.
        hold_still();
        feathers[0].angular_speed = feathers[0].angle = 0;
        // y grows downwards, so the tip goes above the place by the string's present length. With
        // a length of 100, a feather wanted at (300, 400) needs the tip at (300, 300).
        wand.tip = place - Vec2{0, feathers[0].current_length};
        wand.move.centre_x = wand.tip.x;
    }
    // Makes the Fip catch the feather in the air. Without a finger on the screen, it takes the feather into its mouth.
    void catch_feather() {
        // The Fip is moved before the feather, because paws() depends on where the Fip is. The
        // test doesn't mark the feather as caught: the single frame at the end lets the game find
        // the contact by its own rules.
        fip.on_ground = false;
        fip.at.y = 520;
        fip.velocity = {0, -50};
        hang_feather_at(fip.paws());
        frames(1);
    }
    // Makes the Fip catch the feather while a finger is down, which begins a ride.
    void catch_feather_and_ride() {
        // The finger must be down before the frame in which the catch happens. In the other order,
        // the Fip would first take the feather into its mouth.
        press_at_fip();
        catch_feather();
    }
};

// ---- the opening ----

// The opening shows a short animation for each lesson of the level.
TEST(Feather, TheOpeningLastsLongerForMoreLessons) {
    struct Case {
        int level;
        std::string mode;
        double opening_seconds;  // 0 if there is no opening
    };
    constexpr double NO_OPENING = 0, ONE_LESSON = 2.2, TWO_LESSONS = 3.8;
    // An index above LAST_LEVEL must still give a game that can be played.
    constexpr int BEYOND_LAST_LEVEL = 9;
    for (const Case& c : {
             Case{FIRST_LEVEL, WAND, NO_OPENING},
             Case{SECOND_LEVEL, WAND, ONE_LESSON},
             Case{THIRD_LEVEL, WAND, TWO_LESSONS},
             Case{LAST_LEVEL, WAND, ONE_LESSON},
             Case{LAST_LEVEL, SPRING, NO_OPENING},
             Case{BEYOND_LAST_LEVEL, SPRING, NO_OPENING},
         }) {
        SCOPED_TRACE(testing::Message() << "level " << c.level << " " << c.mode);
        FeatherRun run({.level_index = c.level, .hosted = true, .mode = c.mode});
        // The two calls enclose the end of the opening. With one lesson, the run must still be in
        // the opening after 2.15 seconds and must have left it after 2.25.
        run.fast_forward(c.opening_seconds - 0.05);
        // Without an opening there is no earlier phase to see, so the second condition lets those
        // cases pass here.
        EXPECT_TRUE(run.phase == Run::Phase::intro || c.opening_seconds == NO_OPENING);
        run.fast_forward(0.1);
        EXPECT_EQ(run.phase, Run::Phase::play);
        constexpr double START_X_WITH_WAND = 90, START_X_WITH_SPRING = 120;
        // The comparison is exact, so the Fip must not have taken a step in the first moments of
        // play.
        EXPECT_EQ(run.fip.at.x, c.mode == SPRING ? START_X_WITH_SPRING : START_X_WITH_WAND);
    }
}

TEST(Feather, TheStageFitsTallScreens) {
    const Vec2 stage = {400, 640};
    constexpr double SPARE_HEIGHT = 200, SHARE_ABOVE_STAGE = 0.62, GAP_ABOVE_DISPLAY = 4;
    FeatherRun run({});
    run.resize(stage.x, stage.y + SPARE_HEIGHT);
    EXPECT_EQ(run.fit.scale, 1);
    // The screen is as wide as the stage, so the scale stays 1 and the 200 extra units are spare.
    // Of these, 124 go above the stage. The screen's upper edge is then at -124 in stage units,
    // and the display begins 4 units lower, at -120.
    EXPECT_EQ(run.fit.origin, (Vec2{0, SHARE_ABOVE_STAGE * SPARE_HEIGHT}));
    EXPECT_EQ(run.fit.hud_top, -SHARE_ABOVE_STAGE * SPARE_HEIGHT + GAP_ABOVE_DISPLAY);
    run.resize(stage.x, stage.y);
    // Without spare height, the gap of 4 units is dropped too.
    EXPECT_EQ(run.fit.hud_top, 0);
}

// ---- walking, crouching, leaping ----

TEST(Feather, TheFipWalksToTheFingerButNotOffTheStage) {
    constexpr double RIGHTMOST_X = 386;  // the stage ends at 400
    Level run;
    run.down(396);
    run.move(399);
    run.up();
    // From 90 to 386 the Fip walks 296 units, which takes about 1.4 seconds at 210 units a second.
    // The finger has already lifted, so the Fip must keep walking to the last place it was led to.
    run.wait(3);
    EXPECT_EQ(run.fip.at.x, RIGHTMOST_X);
    EXPECT_TRUE(run.fip.on_ground);
}

TEST(Feather, ALongFrameCountsAsAShortOne) {
    constexpr double WALKING_SPEED = 210, MAX_FRAME_SECONDS = 0.033;
    constexpr double START_X = 386, LEFT_EDGE = 0, LONG_FRAME = 0.1, NO_TIME = 0;
    Level run;
    run.fip.at.x = START_X;
    run.down(LEFT_EDGE);
    run.advance_frame(LONG_FRAME);
    // The frame of 0.1 seconds counts as 0.033, so the Fip walks 210 * 0.033 = 6.93 units, from
    // 386 to 379.07, instead of 21 units.
    const double after_shorter_frame = START_X - WALKING_SPEED * MAX_FRAME_SECONDS;
    EXPECT_NEAR(run.fip.at.x, after_shorter_frame, 1e-9);
    // A frame without any time must leave the Fip where it is. If the game divided by the length
    // of the frame, an invalid number could appear here, and the comparison below would fail.
    run.advance_frame(NO_TIME);
    EXPECT_NEAR(run.fip.at.x, after_shorter_frame, 1e-9);
}

TEST(Feather, TheFipFallsFromTheSofaOnlyBeyondItsEdge) {
    constexpr double SEAT_Y = 520, ARM_Y = 492;
    struct Case {
        const char* name;
        Vec2 start;
        double finger_x;
        double final_y;
    };
    // The arm is higher than the seat, as y grows downwards. The cases come in pairs that stop on
    // either side of an edge: from the seat, a finger at 102 keeps the Fip up and one at 110 makes
    // it fall to the ground. From the arm, 94 keeps it up and 80 takes it down to the seat.
    for (const Case& c : {
             Case{"to the end of the seat",     {50, SEAT_Y}, 102, SEAT_Y},
             Case{"beyond the end of the seat", {50, SEAT_Y}, 110, GROUND_Y},
             Case{"to the end of the arm",      {110, ARM_Y}, 94,  ARM_Y},
             Case{"from the arm to the seat",   {110, ARM_Y}, 80,  SEAT_Y},
         }) {
        Level run;
        run.fip.at = c.start;
        // Setting the lead without a touch makes the Fip walk there, with no finger on the screen
        // that could make it crouch.
        run.lead.x = c.finger_x;
        run.wait(1.5);
        EXPECT_EQ(run.fip.at.y, c.final_y) << c.name;
        EXPECT_TRUE(run.fip.on_ground) << c.name;
    }
}

TEST(Feather, ALeapPassesAPlatformOnTheWayUpAndLandsOnItFromAbove) {
    constexpr double BELOW_STOOL_X = 209, STOOL_Y = 544;
    constexpr double TAP_LEAP_POWER = 0.55;
    Level run;
    const auto prevent_catching = [&] { run.feathers[0].is_in_mouth = true; };  // also makes the Fip leap straight up
    const auto tap_fip = [&] {
        run.press_at_fip();
        // This is shorter than the 0.15 seconds for which a finger has to stay still before the
        // Fip crouches, so it counts as a tap.
        run.wait(0.1);
        run.up();
    };
    // The lead has to move along with the Fip, or the Fip would walk away from below the stool
    // before the leap.
    run.fip.at.x = run.lead.x = BELOW_STOOL_X;
    prevent_catching();
    tap_fip();
    ASSERT_TRUE(run.fip.is_leaping);
    EXPECT_EQ(run.fip.velocity, (Vec2{0, -FeatherRun::leap_speed_up(TAP_LEAP_POWER)}));

    // The smallest y is the top of the leap. It has to be collected while the frames pass, because
    // after the landing the Fip's y is that of the stool.
    double min_y = GROUND_Y;
    EXPECT_TRUE(run.until([&] {
        min_y = std::min(min_y, run.fip.at.y);
        return run.fip.on_ground;
    }));
    constexpr double MEASURED_HEIGHT = 122;
    EXPECT_NEAR(min_y, GROUND_Y - MEASURED_HEIGHT, 8);
    EXPECT_EQ(run.fip.at.y, STOOL_Y);
    EXPECT_EQ(run.misses, 0);
}

TEST(Feather, TheLongerTheCrouchTheHigherTheLeap) {
    struct Case {
        double crouch_seconds;
        double speed_up;  // upward speed at the start of the leap
    };
    constexpr double HIGHEST_SPEED = 780;  // reached after half a second
    // The last case crouches three times as long as the second one and must not leap any faster,
    // which shows that the speed stops growing.
    for (const Case& c : {Case{0.25, 670}, {0.5, HIGHEST_SPEED}, {1.5, HIGHEST_SPEED}}) {
        Level run;
        constexpr double NEAR_FIP = 93;  // near enough for the Fip to crouch instead of walking
        run.down(NEAR_FIP);
        // The crouch time is a sum of many frames and may end up a hair below the wanted value.
        // Without the small tolerance, the Fip could crouch for one frame too many and leap faster
        // than expected.
        EXPECT_TRUE(run.until([&] { return run.fip.crouch_t > c.crouch_seconds - 1e-6; }));
        run.lift_to_leap();
        EXPECT_NEAR(run.fip.velocity.y, -c.speed_up, 8) << c.crouch_seconds;
    }
}

TEST(Feather, ATapFarFromTheFipMakesItWalkThere) {
    constexpr double FAR_FROM_FIP = 200, STOPS_WITHIN = 6.1;  // the Fip begins at 90
    Level run;
    run.down(FAR_FROM_FIP);
    run.wait(0.1);
    run.up();
    // The Fip has 110 units to go, which takes about half a second at its walking speed. It may
    // stop a few units before the place of the tap.
    run.wait(1);
    EXPECT_FALSE(run.heard.contains("jump"));
    EXPECT_NEAR(run.fip.at.x, FAR_FROM_FIP, STOPS_WITHIN);
}

TEST(Feather, TheToyIsPulledAwayAfterTooLongACrouch) {
    for (const int level : {FIRST_LEVEL, LAST_LEVEL}) {
        for (const std::string& mode : {WAND, SPRING}) {
            Level run({.level_index = level, .mode = mode});
            run.press_at_fip();
            EXPECT_TRUE(run.until([&] { return run.fip.is_startled; }));
            constexpr double SECONDS_BEFORE_CROUCH = 0.15;  // the finger has to stay still for a moment first
            // The press is the first thing that happens in the level, so the time played is also
            // the time since the press. With a patience of 2 seconds, for example, the Fip would
            // have to be startled after about 2.15.
            EXPECT_NEAR(run.play_t, SECONDS_BEFORE_CROUCH + LEVELS[level].patience, 0.1);
            const bool human_pulls_wand = run.wand.move.kind == Move::pull_away;
            EXPECT_EQ(human_pulls_wand, mode == WAND) << "there is no human in the mode \"spring\"";

            // A startled Fip neither crouches nor leaps.
            run.wait(0.5);
            EXPECT_FALSE(run.fip.is_crouching());
            // Lifting the finger is what usually begins a leap, so this shows that the startled
            // Fip ignores it.
            run.up();
            EXPECT_TRUE(run.fip.on_ground);
            EXPECT_FALSE(run.heard.contains("jump"));

            run.press_at_fip();
            run.wait(0.3);
            EXPECT_TRUE(run.fip.is_crouching()) << "after a new press, the Fip must be able to crouch again";
        }
    }
}

// ---- catching ----

TEST(Feather, ACatchWithTheFingerDownBeginsARide) {
    constexpr int FOR_CATCH = 4, FOR_FULL_RIDE = 5, FOR_TWO_SWINGS = 2;  // biscuits
    Level run;
    run.catch_feather_and_ride();
    ASSERT_TRUE(run.fip.ride);
    EXPECT_EQ(run.caught, 1);
    EXPECT_GE(run.biscuits_earned, FOR_CATCH);

    // The finger stays down, so the ride has to end by itself.
    EXPECT_TRUE(run.until([&] { return !run.fip.ride; }));
    constexpr double LONGEST_RIDE = 3.6, MIN_SPEED_UP = 260;  // in seconds; in units a second
    // The ride begins in the first frame of the level, so the time played is nearly the same as
    // the length of the ride.
    EXPECT_NEAR(run.play_t, LONGEST_RIDE, 0.1);
    // Upward speeds are negative: -300 would pass, and -200 would be too slow.
    EXPECT_LE(run.fip.velocity.y, -MIN_SPEED_UP) << "the Fip must fly up when it lets go";
    EXPECT_TRUE(run.has_full_ride);
    EXPECT_GE(run.biscuits_earned, FOR_CATCH + FOR_FULL_RIDE + FOR_TWO_SWINGS);
    EXPECT_TRUE(run.until([&] { return run.fip.on_ground; }));
    EXPECT_EQ(run.misses, 0);
}

TEST(Feather, AFipThatHangsOnAboveTheWandFallsQuickly) {
    constexpr double LEFT = -1, RIGHT = 1;
    // Angles of the string, in radians from straight down. At 1.57, the string is horizontal.
    constexpr double ABOVE_WAND = 1.8, WELL_BELOW_WAND = 1, MAX_ON_OTHER_SIDE = 1.2;
    for (const double side : {LEFT, RIGHT}) {
        Level run;
        run.catch_feather_and_ride();
        ASSERT_TRUE(run.fip.ride);
        // This must be a reference, so that the line below changes the string itself and the
        // conditions see its angle in each new frame.
        double& string_angle = run.feathers[0].angle;
        // 1.8 is more than 1.57, so the Fip starts higher than the tip of the wand.
        string_angle = ABOVE_WAND * side;
        run.feathers[0].angular_speed = 0;
        const auto has_fallen = [&] { return std::abs(string_angle) < WELL_BELOW_WAND; };
        EXPECT_TRUE(run.until(has_fallen, 0.8)) << "the Fip must not float";

        double widest_on_other_side = 0;
        EXPECT_TRUE(run.until([&] {
            // The sign makes angles on the other side positive. If the Fip starts on the right, an
            // angle of -0.9 counts as 0.9, while 0.5 becomes -0.5 and changes nothing, because the
            // maximum starts at 0.
            widest_on_other_side = std::max(widest_on_other_side, -side * string_angle);
            return !run.fip.ride;
        }));
        EXPECT_LT(widest_on_other_side, MAX_ON_OTHER_SIDE) << "the Fip must not swing over the top";
    }
}

TEST(Feather, TheFipCarriesACaughtFeatherToTheGroundAndDropsIt) {
    Level run({.level_index = SECOND_LEVEL});
    run.catch_feather();
    ASSERT_TRUE(run.fip.carried);
    EXPECT_FALSE(run.fip.ride);
    EXPECT_TRUE(run.until([&] { return run.fip.on_ground; }));
    // The checks 0.4 and 0.6 seconds after the landing enclose the moment at which the Fip drops
    // the feather.
    run.wait(0.4);
    EXPECT_TRUE(run.feathers[0].is_in_mouth);
    run.wait(0.2);
    EXPECT_FALSE(run.feathers[0].is_in_mouth) << "the Fip must drop the feather about half a second after landing";
    EXPECT_EQ(run.wand.move.kind, Move::reel_in) << "the human must reel the feather in";
    EXPECT_FALSE(run.can_be_caught(run.feathers[0]));
}

TEST(Feather, APressSoonAfterACatchBeginsARide) {
    Level run({.level_index = SECOND_LEVEL});
    run.catch_feather();
    ASSERT_TRUE(run.fip.carried);
    EXPECT_FALSE(run.fip.ride);
    run.wait(0.3);
    run.press_at_fip();
    // No frame passes between the press and this check, so the touch itself must turn the carried
    // feather into a ride.
    EXPECT_TRUE(run.fip.ride);
}

TEST(Feather, TheFirstLevelShowsHowToRideUntilTheFirstFullRide) {
    Level run;
    const auto feather_can_be_caught = [&] { return run.can_be_caught(run.feathers[0]); };
    run.catch_feather();
    ASSERT_TRUE(run.fip.carried);
    EXPECT_EQ(run.tutorial, Tutorial::ride);

    // After the first catch, the feather is dropped and reeled in, and it can't be caught again
    // for a while.
    ASSERT_TRUE(run.until(feather_can_be_caught, 5));
    run.press_at_fip();
    run.wait(0.5);
    run.lift_to_leap();
    EXPECT_EQ(run.tutorial, Tutorial::ride) << "the hint must also be shown during the next leap";

    const auto lift_to_end_ride = [&] { run.up(); };
    run.catch_feather_and_ride();
    ASSERT_TRUE(run.fip.ride);
    run.wait(0.1);
    lift_to_end_ride();
    EXPECT_EQ(run.tutorial, Tutorial::ride) << "the ride was too short to count as a full one";

    ASSERT_TRUE(run.until([&] { return run.fip.on_ground && feather_can_be_caught(); }, 5));
    run.catch_feather_and_ride();
    // 4 seconds are more than the longest ride of 3.6, so a ride that nothing interrupts becomes a
    // full one in this time.
    ASSERT_TRUE(run.until([&] { return run.has_full_ride; }, 4));
    EXPECT_EQ(run.tutorial, Tutorial::none);
}

TEST(Feather, LaterLevelsDontShowHowToRide) {
    Level run({.level_index = SECOND_LEVEL});
    run.catch_feather();
    EXPECT_EQ(run.tutorial, Tutorial::none);
}

TEST(Feather, ALeapThatNarrowlyMissesTheFeatherCountsAsAMiss) {
    struct Case {
        double distance;  // from the paws to the feather
        bool is_caught;
    };
    for (const Case& c : {Case{60, false}, {20, true}}) {
        constexpr double FIP_X = 300;
        Level run;
        const auto put_fip_just_before_landing = [&] {
            run.fip.on_ground = false;
            run.fip.is_leaping = true;
            // This distance is so large that the approach in the next frame must replace it. The
            // feather's place in that frame then decides whether the leap was a near miss.
            run.fip.closest_distance = 1e9;
            run.fip.at = {FIP_X, GROUND_Y - 2};
            run.lead.x = FIP_X;
            // At this speed the Fip falls more than 6 units in a frame. It is 2 units above the
            // ground, so it lands in the very next frame.
            run.fip.velocity.y = 400;
        };
        put_fip_just_before_landing();
        // The distance is counted from where the paws are once the Fip stands on the ground, not
        // from where they are now. At 20 units the feather is within reach. At 60 it is too far to
        // catch, but near enough to count as a miss.
        const Vec2 paws_after_landing = {FIP_X + 9, GROUND_Y - 40}, to_the_right = {c.distance, 0};
        run.hang_feather_at(paws_after_landing + to_the_right);

        run.advance_frame(FRAME_SECONDS);
        EXPECT_TRUE(run.fip.on_ground);
        EXPECT_EQ(run.caught, c.is_caught ? 1 : 0) << c.distance;
        EXPECT_EQ(run.misses, c.is_caught ? 0 : 1) << c.distance;
        EXPECT_EQ(run.heard.contains("whiff"), !c.is_caught) << c.distance;
    }
}

TEST(Feather, TouchingTheBellEndsARide) {
    Level run({.level_index = BELL_LEVEL});
    // This keeps the bell quiet during the catch. Otherwise it might end the ride before the test
    // has hung it in its place.
    const auto silence_bell = [&] { run.bell->until_ring = 1; };
    // The Fip hangs on to the feather. The bell hangs a little lower than the feather, where it touches the Fip's body.
    const auto hang_bell_at_fips_body = [&] {
        const Feather& feather = run.feathers[0];
        run.bell->until_ring = 0;
        // The bell gets the feather's angle and speed, so that the two still line up after the
        // next frame has moved them.
        run.bell->angle = feather.angle;
        run.bell->angular_speed = feather.angular_speed;
        run.bell->current_length = feather.current_length + 26;
    };
    silence_bell();
    run.catch_feather_and_ride();
    ASSERT_TRUE(run.fip.ride);
    EXPECT_EQ(run.misses, 0);

    hang_bell_at_fips_body();
    run.advance_frame(FRAME_SECONDS);
    EXPECT_FALSE(run.fip.ride);
    EXPECT_EQ(run.misses, 1);
    EXPECT_EQ(run.wand.move.kind, Move::reel_in);
    EXPECT_TRUE(run.heard.contains("bell"));
}

TEST(Feather, OnlyOneFingerLeadsTheFipButAnyCanPressTheDoneButton) {
    constexpr int FIRST_FINGER = 1, SECOND_FINGER = 2;
    constexpr double FIRST_X = 200, SECOND_X = 50;
    Level run;
    const auto reach_goal = [&] {  // makes the "done" button appear
        run.caught = run.level.goal;
        run.since_goal = 0;
    };
    run.down(FIRST_X, Level::FINGER_Y, FIRST_FINGER);
    run.down(SECOND_X, Level::FINGER_Y, SECOND_FINGER);
    // Neither the touch nor the lift of the second finger may change the lead, which stays with
    // the first finger at 200.
    run.up(SECOND_FINGER);
    EXPECT_EQ(run.lead.x, FIRST_X);
    EXPECT_EQ(run.lead.finger, FIRST_FINGER);

    reach_goal();
    // The first finger is still down and leads the Fip, yet the button must accept the second one.
    run.down(run.done_button().x, run.done_button().y, SECOND_FINGER);
    ASSERT_TRUE(run.ending);
    EXPECT_TRUE(run.ending->won);
}

TEST(Feather, TheToyRecoversFromInvalidNumbers) {
    for (const std::string& mode : {WAND, SPRING}) {
        Level run({.level_index = LAST_LEVEL, .mode = mode});
        run.wait(0.1);
        // One invalid number each goes into the wand's place, its speed and a feather's swing.
        // Anything calculated from them would become invalid as well, so the game has to notice
        // and replace them within the next six frames.
        run.wand.tip.x = run.wand.velocity.y = run.feathers[1].angular_speed = std::nan("");
        run.wait(0.1);
        constexpr double NEAR_USUAL_PLACE = 60, MAX_STRING_LENGTH = 150;
        // A comparison with an invalid number is false, so the checks of these distances also fail
        // if one is left over.
        EXPECT_LT(distance(run.wand.tip, run.level.tip), NEAR_USUAL_PLACE);
        for (const Feather& feather : run.feathers) EXPECT_LT(distance(feather.at, run.wand.tip), MAX_STRING_LENGTH);
    }
}

TEST(Feather, AFeatherAboveTheWandFallsBack) {
    constexpr double ABOVE_WAND_ON_LEFT = -2, STRAIGHT_DOWN = 0;  // angles of the string, in radians
    Level run({.level_index = LAST_LEVEL});
    run.hold_still();
    run.wait(1);
    Feather& feather = run.feathers[1];
    feather.angle = ABOVE_WAND_ON_LEFT;
    feather.angular_speed = 0;
    // The string starts on the left, beyond the horizontal at -1.57. A positive angle means that
    // the feather has fallen and swung through its lowest point to the right.
    EXPECT_TRUE(run.until([&] { return feather.angle > STRAIGHT_DOWN; }, 2.5));
}

// ---- the end ----

TEST(Feather, StarsAndBiscuitsDependOnCatchesMissesAndAFullRide) {
    struct Case {
        int caught, misses;  // the goal is 3 feathers
        bool has_full_ride;
        int biscuits_earned;
        Ending ending;
    };
    // A won level pays 3 biscuits for each star on top of those earned: 20 + 3 * 3 = 29 with three
    // stars, and 20 + 3 = 23 when misses and the lack of a full ride leave one star. Below the
    // goal there is no star, and half of the biscuits are paid, rounded down: 21 become 10.
    for (const Case& c : {
             Case{.caught = 3, .misses = 0, .has_full_ride = true, .biscuits_earned = 20,
                  .ending = {.won = true, .stars = 3, .biscuits = 29}},
             Case{.caught = 5, .misses = 2, .has_full_ride = false, .biscuits_earned = 20,
                  .ending = {.won = true, .stars = 1, .biscuits = 23}},
             Case{.caught = 2, .misses = 0, .has_full_ride = true, .biscuits_earned = 21,
                  .ending = {.won = false, .stars = 0, .biscuits = 10}},
         }) {
        Level run;
        run.caught = c.caught;
        run.misses = c.misses;
        run.has_full_ride = c.has_full_ride;
        run.biscuits_earned = c.biscuits_earned;
        // This is less than one frame, so the time runs out in the first frame, before the counts
        // set above can change much.
        run.time_left = 0.01;
        run.wait(0.1);  // until the time is up
        ASSERT_TRUE(run.ending);
        EXPECT_EQ(*run.ending, c.ending);

        // The result is reported 1.4 seconds after the end, even while the game is paused.
        run.pause();
        // The level ended in the first of the six frames above, so about 1.28 seconds have passed
        // after this wait, and 1.48 after the next one.
        run.wait(1.2);
        EXPECT_TRUE(run.results.empty());
        run.wait(0.2);
        run.stop();
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0], c.ending.result());
    }
}

TEST(Feather, BlindTappingPaysNoMoreThanGoodPlay) {
    constexpr int BISCUIT_CAP = 60, FOR_EACH_STAR = 3;
    constexpr double MIDDLE_OF_STAGE = 200;
    Level run;
    while (!run.ending) {
        run.down(MIDDLE_OF_STAGE);
        // The finger lifts before any frame has passed, so the game must react to touches even if
        // they begin and end between two frames.
        run.up();
        run.wait(0.15);
    }
    EXPECT_GT(run.caught, 20) << "there must be enough catches to reach the cap";
    // The cap applies before the stars are added, so three stars would pay 60 + 9 = 69.
    EXPECT_EQ(run.ending->biscuits, BISCUIT_CAP + FOR_EACH_STAR * run.ending->stars);
}

TEST(Feather, TheResultIsReportedOnce) {
    struct Case {
        const char* name;
        void (*leave)(Level&);
        GameResult result;
    };
    // Whoever leaves early gets half of the 9 biscuits, rounded down to 4. The win pays 9 + 2 * 3
    // = 15 for its two stars, even if the game is stopped before the usual time of the report.
    const Case cases[] = {
        {"stopped by the host", [](Level& run) { run.stop(); }, {.stars = 0, .biscuits = 4, .quit = true}},
        {"quit by the player", [](Level& run) { run.quit(); }, {.stars = 0, .biscuits = 4, .quit = true}},
        {"stopped after a win", [](Level& run) { run.win_now(); run.wait(0.5); run.stop(); },
         {.stars = 2, .biscuits = 15}},
    };
    for (const Case& c : cases) {
        Level run;
        run.biscuits_earned = 9;
        c.leave(run);
        // The game has reported its result by now, so none of the following calls may report another one.
        run.win_now();
        run.quit();
        run.stop();
        run.wait(3);
        ASSERT_EQ(run.results.size(), 1u) << c.name;
        EXPECT_EQ(run.results[0], c.result) << c.name;
    }
}

TEST(Feather, APauseKeepsTheTimeAndTheRide) {
    Level run;
    run.catch_feather_and_ride();
    run.advance_frame(FRAME_SECONDS);
    const double time_left = run.time_left;
    const Vec2 fip_before_pause = run.fip.at;
    constexpr double ANYWHERE = 300;
    run.pause();
    run.wait(30);
    run.down(ANYWHERE);  // has no effect in a pause
    EXPECT_EQ(run.time_left, time_left);

    run.resume();
    run.advance_frame(FRAME_SECONDS);
    EXPECT_TRUE(run.fip.ride);
    // The Fip may move only as far as in a frame or two. A larger distance would mean that the
    // game catches up on the 30 seconds of the pause.
    EXPECT_LT(distance(run.fip.at, fip_before_pause), 10);
    run.down(ANYWHERE);
    run.up();
    EXPECT_FALSE(run.fip.ride) << "lifting the finger must end the ride";
}

TEST(Feather, TheQuitButtonEndsTheGameOnlyWithoutAHost) {
    for (const bool hosted : {false, true}) {
        FeatherRun run({.level_index = SECOND_LEVEL, .hosted = hosted});
        // The button belongs to the display, so its place is counted from the display's upper
        // edge.
        const Vec2 on_quit_button = {30, run.fit.hud_top + 30};
        run.touch(Run::TouchPhase::down, {1, on_quit_button});
        run.advance_frame(FRAME_SECONDS);
        EXPECT_EQ(run.has_reported(), !hosted);
        // The opening of this level lasts 2.2 seconds, but only one frame has passed. With a host,
        // the touch must therefore have skipped the opening instead of ending the game.
        EXPECT_EQ(run.phase, hosted ? Run::Phase::play : Run::Phase::end);
    }
}

// ---- whole games ----

// Returns the state of a run as text, with the exact bits of all numbers.
std::string exact_state(const FeatherRun& run) {
    std::string all;
    const auto add_number = [&](auto number) {
        // Decimal text could round away a difference in the last digits, so the bits of the number
        // are written as an integer.
        const auto bits = std::bit_cast<uint64_t>(double(number));
        all += std::to_string(bits) + " ";
    };
    // The comma runs the calls from left to right, so the numbers have the same order in each
    // text.
    const auto add = [&](auto... numbers) { (add_number(numbers), ...); };
    add(run.t, run.time_left, run.caught, run.misses, run.rides, run.biscuits_earned, run.wind,
        run.wand.tip.x, run.wand.tip.y, int(run.wand.move.kind));
    add(run.fip.at.x, run.fip.at.y, run.fip.velocity.x, run.fip.velocity.y, run.fip.crouch_t, run.fip.blink.until_next,
        run.fip.squash, run.effects.particles.size());
    for (const Feather& f : run.feathers) add(f.at.x, f.at.y, f.angle, f.angular_speed, f.current_length);
    for (const Particle& p : run.effects.particles) add(p.at.x, p.at.y, p.life);
    return all;
}

TEST(Feather, TheSameSeedGivesTheSameGameToTheLastBit) {
    // Lets the built-in player play for 40 seconds. Returns the state of the run in each second.
    const auto play = [](uint32_t seed) {
        FeatherRun run({.level_index = LAST_LEVEL, .hosted = true, .demo = true, .seed = seed});
        std::string states;
        for (int second = 0; second < 40; second++) {
            // The state is taken after the first frame of each second, and the inner loop adds the
            // other 59 frames.
            run.advance_frame(FRAME_SECONDS);
            states += exact_state(run) + "\n";
            for (int frame = 1; frame < 60; frame++) run.advance_frame(FRAME_SECONDS);
        }
        return states;
    };
    constexpr uint32_t SEED = 3, OTHER_SEED = 4;
    EXPECT_EQ(play(SEED), play(SEED));
    // Without this check, the one above would also pass if the seed had no effect or the text
    // missed what differs.
    EXPECT_NE(play(SEED), play(OTHER_SEED));
}

// The built-in player can play in several ways. They are listed in KNOWN_BOTS.
TEST(Feather, EveryBuiltInPlayerWinsEveryLevel) {
    const auto play = [](const BotHabits& habits, const std::string& mode, int level) {
        int wins = 0;
        const auto count_win = [&](const GameResult& result) {
            // A level that is lost or left early gives no stars and so isn't counted.
            if (result.stars > 0) wins++;
        };
        FeatherRun run({.level_index = level, .hosted = true, .mode = mode, .demo = true, .seed = 7,
                        .on_done = count_win});
        run.bot_habits = habits;
        // The 90 seconds go on after the result has been reported, so a second report of a win
        // would raise the count to 2 and fail the test.
        for (int frame = 0; frame < 90 * 60; frame++) {
            run.advance_frame(FRAME_SECONDS);
            // The sum is finite only if its three numbers are, so one check covers them. If it
            // fails, it leaves this function but not the test, and the loops below go on with the
            // next game.
            ASSERT_TRUE(std::isfinite(run.wand.tip.x + run.fip.at.x + run.feathers[0].angle));
        }
        EXPECT_EQ(wins, 1) << "level " << level << " " << mode << ", player " << habits.seed;
    };
    for (const BotHabits& habits : KNOWN_BOTS)
        for (const std::string& mode : {WAND, SPRING})
            for (int level = 0; level < int(std::size(LEVELS)); level++) play(habits, mode, level);
}

}  // namespace
}  // namespace tuft::devuvar_adevad
