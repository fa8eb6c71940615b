// Tests of the mini-game standoff, in which the Fip stares at a neighbour while a finger is down: the neighbour's slow
// blinks, distractions, what happens if the player lets go, and the result.
//
// A breath is a short break in a stare, for which the player lifts the finger. A long breath offends the neighbour.
#include <gtest/gtest.h>

#include "games/standoff/rules.h"
#include "support/played.h"

namespace tuft::standoff {
namespace {

// Indices into LEVELS. These constants have the names of the neighbours, because the Fip meets another one in each
// level.
constexpr int BLUEBELL = 0, MR_GRUMBLES = 1, DUKE_MARMALADE = 2, PEBBLE = 4, BIG_TOM = 5;

using State = StareRun::State;

// The moment at which the player lets go to answer a slow blink.
struct Moment {
    double blink_progress = 0;        // how much of the blink is over, 0 to 1
    // Takes precedence over blink_progress, which is then ignored.
    double seconds_before_blink = 0;  // if above 0, the player lets go this long before the blink begins
};
constexpr Moment MIDDLE_OF_BLINK = {.blink_progress = 0.5};

// A level during play.
struct Evening : Played<StareRun> {
    // The first frame is played here, so a test without the built-in player begins with a run that
    // is already moving. Times therefore have to be measured from a noted play_t and not from 0.
    explicit Evening(int level_index, bool demo = false) : Played({.level_index = level_index, .demo = demo}) {
        if (!demo) frames(1);
    }

    // Put a finger down, which begins a stare, and lift it again.
    void hold(int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = {200, 600}}); }
    void let_go(int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = {200, 600}}); }

    // Plays until this moment of the neighbour's next slow blink. Returns whether it came within 20 seconds.
    bool waits_for(const Moment& moment) {
        const auto is_moment = [&] {
            const double seconds_before = moment.seconds_before_blink;
            // The neighbour's gaze softens right before a blink, so what is left of the softening
            // is the time until the blink. With 1.1 s of softening and 0.2 s before the blink,
            // this is true from 0.9 s on.
            if (seconds_before > 0) return gaze.kind == Gaze::softens && gaze.length - gaze.t <= seconds_before;
            return gaze.kind == Gaze::blinks && gaze.progress() >= moment.blink_progress;
        };
        return until(is_moment, 20);
    }
    // Stares until this moment of the neighbour's next slow blink, and lets go. Returns whether the Fip answers.
    bool answers_blink(const Moment& moment) {
        // A test may have begun the stare itself. A second touch with the same finger is then left
        // out.
        if (state == State::rest) hold();
        if (!waits_for(moment)) return false;
        let_go();
        // Letting go can also begin a breath, in which case the run stays in the state stare and
        // this returns false.
        return state == State::answer;
    }
};

// ---- staring ----

struct Event {
    std::string name;
    double seconds;  // seconds since the stare began
};

// Returns a word for what happens now: the distraction that is just arriving or, if there is none, what the neighbour
// does.
std::string current_event(const StareRun& run) {
    // Both lists are indexed with enum values, so their order has to be that of Gaze's kinds and
    // of DistractionKind.
    static constexpr const char* GAZE_NAMES[] = {"stares", "softens", "blinks", "feints"};
    static constexpr const char* DISTRACTION_NAMES[] = {"moth", "leaf", "bird", "hedgehog", "human", "show_off"};
    if (run.state == State::away) return "leaves";
    // A distraction hides the gaze only while it arrives. That is why "stares" appears a second
    // time in a list of events after "moth", although the neighbour's gaze hasn't changed.
    const bool is_distraction_arriving = run.distraction && run.distraction->stage == Distraction::arriving;
    if (is_distraction_arriving) return DISTRACTION_NAMES[int(run.distraction->kind)];
    return GAZE_NAMES[run.gaze.kind];
}

// Stares without a break, and returns what happens until the neighbour leaves, or for 20 seconds.
std::vector<Event> events_of_stare(int level_index) {
    constexpr double MAX_SECONDS = 20;
    Evening run(level_index);
    run.hold();
    std::vector<Event> events;
    // The stare begins with this, so it isn't recorded as an event until something else has
    // happened in between.
    std::string previous = "stares";
    const double began_at = run.play_t;
    while (run.play_t - began_at < MAX_SECONDS && run.state == State::stare) {
        run.frames(1);
        // Asked after the frame and before the loop checks the state again, so that the frame in
        // which the neighbour leaves is still recorded.
        const std::string now = current_event(run);
        if (now != previous) events.push_back({now, run.play_t - began_at});
        previous = now;
    }
    return events;
}

TEST(StandoffStare, HasTheSameEventsEachTime) {
    const std::vector<Event> events = events_of_stare(BLUEBELL);
    // Nobody answers the blinks here. Each comes 1.1 s after the gaze softens and lasts 1.82 s,
    // and after the second one the neighbour loses patience.
    const Event expected[] = {  // measured
        {"softens", 3.55},  {"blinks", 4.65},  {"stares", 6.47},  {"moth", 6.48},    {"stares", 7.68},
        {"softens", 10.38}, {"blinks", 11.48}, {"stares", 13.30}, {"leaves", 14.53},
    };
    // Has to be an ASSERT, because the loop below uses the index of one list for the other.
    ASSERT_EQ(events.size(), std::size(expected));
    for (size_t i = 0; i < events.size(); i++) {
        EXPECT_EQ(events[i].name, expected[i].name) << i;
        EXPECT_NEAR(events[i].seconds, expected[i].seconds, 0.03) << expected[i].name;
    }
}

TEST(StandoffStare, CanHaveAFeintBeforeTheNeighbourLeaves) {
    const std::vector<Event> events = events_of_stare(DUKE_MARMALADE);
    const auto feint = std::ranges::find(events, "feints", &Event::name);
    ASSERT_NE(feint, events.end());
    EXPECT_NEAR(feint->seconds, 4.88, 0.03);
    EXPECT_EQ(events.back().name, "leaves");
    EXPECT_NEAR(events.back().seconds, 10.63, 0.03);
}

TEST(StandoffStare, TheMomentOfLettingGoDecidesTheGrade) {
    struct Case {
        const char* name;
        Moment moment;
        double grade;
        double friendship;  // in hearts
        const char* sound;
    };
    // An answer is worth half a heart plus half its grade: a grade of 0.78 gives 0.5 + 0.39 = 0.89
    // hearts. The full grade isn't limited to the exact middle, but already holds at 0.31 of the
    // blink. An answer shortly before the blink still counts, with the lowest grade of these
    // cases.
    const Case cases[] = {
        {.name = "in the middle", .moment = MIDDLE_OF_BLINK, .grade = 1, .friendship = 1, .sound = "blink3"},
        {.name = "near the middle", .moment = {.blink_progress = 0.31}, .grade = 1, .friendship = 1, .sound = "blink3"},
        {.name = "near the beginning", .moment = {.blink_progress = 0.15},
         .grade = 0.78, .friendship = 0.89, .sound = "blink2"},
        {.name = "near the end", .moment = {.blink_progress = 0.95},
         .grade = 0.46, .friendship = 0.73, .sound = "blink1"},
        {.name = "a little too early", .moment = {.seconds_before_blink = 0.2},
         .grade = 0.3, .friendship = 0.65, .sound = "blink1"},
    };
    for (const Case& c : cases) {
        Evening run(BLUEBELL);
        ASSERT_TRUE(run.answers_blink(c.moment)) << c.name;
        EXPECT_NEAR(run.grades.at(0), c.grade, 0.03) << c.name;
        EXPECT_NEAR(run.friendship, c.friendship, 0.015) << c.name;
        EXPECT_EQ(run.heard[c.sound], 1) << c.name;
    }
}

TEST(StandoffStare, ABlinkDuringABreathIsAnswered) {
    Evening run(BLUEBELL);
    EXPECT_FALSE(run.answers_blink({.seconds_before_blink = 0.4})) << "letting go so early only begins a breath";
    // The player does nothing more. The blink begins while the finger is up, and the Fip answers
    // it by itself, for a fixed grade of 0.35. Letting go 0.2 s before a blink answers at once,
    // 0.4 s before it doesn't.
    EXPECT_TRUE(run.until([&] { return run.state == State::answer; }, 1));
    EXPECT_EQ(run.grades.at(0), 0.35);
}

// The tests stay five frames away from this limit on both sides: 40 frames are forgiven, 50
// aren't.
constexpr int MAX_BREATH_FRAMES = 45;  // a longer breath offends the neighbour of the level BLUEBELL

TEST(StandoffStare, AShortBreathRelaxesTheFip) {
    Evening run(BLUEBELL);
    run.hold();
    // A second of staring builds up the tension that the breath then lowers.
    run.frames(60);
    run.let_go();
    const double tension_before = run.tension;
    run.frames(MAX_BREATH_FRAMES - 5);
    // A breath is part of the stare, so the state doesn't change while the finger is up.
    EXPECT_EQ(run.state, State::stare);
    EXPECT_LT(run.tension, tension_before);
    run.hold();
    run.frames(60);
    EXPECT_TRUE(run.has_eye_contact());
}

TEST(StandoffStare, ALongBreathOffendsTheNeighbourWhichComesBackLater) {
    Evening run(BLUEBELL);
    run.hold();
    run.frames(60);
    run.let_go();
    run.frames(MAX_BREATH_FRAMES + 5);
    ASSERT_TRUE(run.walk);
    EXPECT_EQ(run.walk->reason, Walk::breath_too_long);
    ASSERT_TRUE(run.until([&] { return run.state == State::rest; }, 10));
    // Compared exactly: the neighbour has to be back on its seat, not just near it, or small
    // errors would add up over several walks.
    EXPECT_EQ(run.neighbour_x, NEIGHBOUR_SEAT_X);
    EXPECT_EQ(run.heard["nbChirp"], 1);
    EXPECT_EQ(run.walks, 1);
}

TEST(StandoffStare, ALookAtADistractionOffendsTheNeighbour) {
    constexpr int TOWARDS_HOUSE = -1, TOWARDS_NEIGHBOUR = 1;
    Evening run(BLUEBELL);
    run.hold();
    // Set off by the test, so that it doesn't have to wait for one that comes by chance.
    run.distract_with(DistractionKind::human);  // the human calls from the house
    ASSERT_TRUE(run.until([&] { return run.is_tempted(); }, 3));
    run.let_go();
    // The walk begins at once, without the time that a breath allows. Letting go while the Fip is
    // tempted counts as a look at the distraction.
    ASSERT_TRUE(run.walk);
    EXPECT_EQ(run.walk->reason, Walk::looked_at_distraction);
    EXPECT_EQ(run.fip.dir, TOWARDS_HOUSE);
    run.frames(90);
    EXPECT_EQ(run.fip.dir, TOWARDS_NEIGHBOUR);
    EXPECT_EQ(run.walks, 1);
}

TEST(StandoffStare, TheNeighbourWalksUntilItIsCompletelyHidden) {
    for (const int level_index : {BLUEBELL, MR_GRUMBLES, PEBBLE})
        for (const Vec2 window : {Vec2{360, 640}, {540, 1200}, {1920, 1080}}) {
            Evening run(level_index);
            run.resize(window.x, window.y);
            run.hold();
            // The finger stays down the whole time, so the neighbour leaves because its blinks go
            // unanswered.
            ASSERT_TRUE(run.until([&] { return run.walk && run.walk->stage == Walk::gone; }, 60));
            const double body_length = 48 * run.traits.size;
            const double tail_x = run.neighbour_x - body_length;  // the neighbour walks to the right
            // In a narrow window, the neighbour is out of view before it reaches the bush; in a
            // wide one, the bush has to hide it. The tiny margin allows for rounding.
            const bool is_off_screen = tail_x >= run.fit.view.right() - 1e-9;
            const bool is_behind_bush = run.neighbour_x >= BUSH_X;
            EXPECT_TRUE(is_off_screen || is_behind_bush) << "level " << level_index << ", width " << window.x;
        }
}

TEST(StandoffStare, IgnoringADistractionNeverCompletesTheLastHeart) {
    struct Case {
        double hearts_before, hearts_after;  // three hearts win the level
    };
    // An ignored distraction adds 0.1 hearts, but only up to 2.7: 2.65 becomes 2.7 and not 2.75. A
    // friendship already above that, such as 2.8, isn't lowered to it. The last heart has to come
    // from an answered blink.
    const Case cases[] = {
        {.hearts_before = 0, .hearts_after = 0.1},
        {.hearts_before = 2.65, .hearts_after = 2.7},
        {.hearts_before = 2.8, .hearts_after = 2.8},
    };
    for (const Case& c : cases) {
        Evening run(BLUEBELL);
        run.hold();
        run.friendship = c.hearts_before;
        run.distract_with(DistractionKind::moth);
        ASSERT_TRUE(run.until([&] { return run.ignored_distractions == 1; }, 5));
        EXPECT_NEAR(run.friendship, c.hearts_after, 1e-9);
    }
}

// ---- fingers ----

TEST(StandoffFingers, CancelledTouchesEndAStareWithoutOffence) {
    constexpr int FIRST = 1, SECOND = 2;
    Evening run(BLUEBELL);
    run.hold(FIRST);
    run.hold(SECOND);
    run.let_go(SECOND);
    run.frames(9);
    EXPECT_TRUE(run.has_eye_contact()) << "the first finger is still down";

    const struct {
        const char* name;
        // A plain function pointer is enough, since the lambdas below capture nothing and get the
        // run as an argument.
        void (*happens)(Evening& run);
    } interruptions[] = {
        {"the system cancels the touch",
         [](Evening& run) { run.touch(Run::TouchPhase::cancel, {.finger = 1, .at = {}}); }},
        {"a pause",
         [](Evening& run) {
             run.pause();
             run.resume();
         }},
        {"a new size of the screen", [](Evening& run) { run.resize(500, 900); }},
    };
    // All interruptions happen to the same run. The stare that each pass begins at its end is the
    // one that the next pass interrupts.
    for (const auto& interruption : interruptions) {
        interruption.happens(run);
        EXPECT_EQ(run.state, State::rest) << interruption.name;
        // The finger doesn't have to lift first, since the run has forgotten it. Otherwise the
        // next hold() would have no effect.
        EXPECT_FALSE(run.must_lift_first) << interruption.name;
        run.hold();
        EXPECT_TRUE(run.has_eye_contact()) << interruption.name;
    }
    EXPECT_EQ(run.walks, 0);
    EXPECT_EQ(run.heard["breath"], 0);
}

TEST(StandoffFingers, APauseEndsABreath) {
    Evening run(BLUEBELL);
    run.hold();
    run.let_go();
    constexpr int FRAMES_TO_REACH_PAUSE_BUTTON = 6;
    run.frames(FRAMES_TO_REACH_PAUSE_BUTTON);
    run.pause();
    run.resume();
    // Two seconds are far longer than a breath may last, so a breath that had survived the pause
    // would have ended in a walk.
    run.frames(120);
    EXPECT_EQ(run.state, State::rest);
    EXPECT_EQ(run.walks, 0) << "the breath went on, and offended the neighbour";
}

TEST(StandoffFingers, AFingerThatCameDownDuringAnAnswerHasToLiftBeforeTheNextStare) {
    Evening run(BLUEBELL);
    ASSERT_TRUE(run.answers_blink(MIDDLE_OF_BLINK));
    // This finger comes down while the Fip is still answering. It stays down for 30 more frames
    // after the answer, without beginning a stare.
    run.hold();
    ASSERT_TRUE(run.until([&] { return run.state == State::rest; }, 3));
    run.frames(30);
    EXPECT_TRUE(run.must_lift_first);
    run.let_go();
    run.hold();
    EXPECT_TRUE(run.has_eye_contact());
}

constexpr int FINGER = 1, THUMB = 7;  // the finger plays, and the thumb only holds the phone

TEST(StandoffFingers, AFingerCanAnswerWhileAThumbHoldsThePhone) {
    Evening run(BLUEBELL);
    run.hold(THUMB);
    run.frames(100);
    // The thumb alone has already begun the stare. The finger joins it, and stays down until the
    // blink, which makes its lifting count.
    run.hold(FINGER);
    ASSERT_TRUE(run.waits_for(MIDDLE_OF_BLINK));
    run.let_go(FINGER);
    EXPECT_EQ(run.state, State::answer);
}

TEST(StandoffFingers, ABriefTouchDoesNotAnswerWhileAThumbIsDown) {
    Evening run(BLUEBELL);
    run.hold(THUMB);
    run.frames(100);
    ASSERT_TRUE(run.waits_for(MIDDLE_OF_BLINK));
    // Down and up without a frame in between. If such a tap counted, a player could rest a thumb
    // on the screen and answer each blink without ever letting go.
    run.hold(FINGER);
    run.let_go(FINGER);
    EXPECT_NE(run.state, State::answer);
}

TEST(StandoffFingers, LiftingAThumbThatHeldThePhoneDoesNotEndAStare) {
    constexpr Vec2 SCREEN_EDGE = {395, 500};
    Evening run(BLUEBELL);
    run.hold(FINGER);
    run.frames(100);
    run.touch(Run::TouchPhase::down, {.finger = THUMB, .at = SCREEN_EDGE});
    run.frames(100);
    run.touch(Run::TouchPhase::up, {.finger = THUMB, .at = SCREEN_EDGE});
    // The finger came down first and is still there, so the thumb's lifting may neither end the
    // stare nor begin a breath.
    EXPECT_TRUE(run.has_eye_contact());
    EXPECT_FALSE(run.breath_t);
}

TEST(StandoffFingers, APressThatEndsTheOpeningDoesNotBeginAStare) {
    const StageTouch finger = {.finger = FINGER, .at = {200, 600}};
    // Uses the run itself, since Evening doesn't set hosted, with which the run begins with an
    // opening.
    StareRun run({.hosted = true});
    for (int i = 0; i < 60; i++) run.advance_frame(1.0 / 60);
    run.touch(Run::TouchPhase::down, finger);
    EXPECT_EQ(run.phase_name(), "rest") << "the first press only ends the opening";
    run.touch(Run::TouchPhase::up, finger);
    // One frame passes between the two presses, so that the second is a press of its own.
    run.advance_frame(1.0 / 60);
    run.touch(Run::TouchPhase::down, finger);
    EXPECT_EQ(run.phase_name(), "stare");
}

TEST(StandoffFingers, TheFirstPressBeginsAStareIfTheOpeningEndedOnItsOwn) {
    StareRun run({.hosted = true});
    while (run.phase == Run::Phase::intro) run.advance_frame(1.0 / 60);
    run.touch(Run::TouchPhase::down, {.finger = FINGER, .at = {200, 600}});
    EXPECT_EQ(run.phase_name(), "stare");
}

// ---- the end ----

TEST(Standoff, StarsDependOnGradesAndWalks) {
    struct Case {
        int level_index;
        std::vector<double> grades;
        int walks, stars, biscuits;
    };
    // Only the first level's answers and walks differ. The biscuits are 8 + 5 for each star + the
    // index of the level: 8 + 2 * 5 = 18 in the first case, 8 + 3 * 5 + 5 = 28 for BIG_TOM. The
    // mean of 1, 0.783 and 0.35 is 0.711, which still earns all stars. The empty list makes sure
    // that a mean without grades does no harm.
    const Case cases[] = {
        {.level_index = BLUEBELL, .grades = {}, .walks = 1, .stars = 2, .biscuits = 18},
        {.level_index = BLUEBELL, .grades = {1, 0.783, 0.35}, .walks = 0, .stars = 3, .biscuits = 23},
        {.level_index = BLUEBELL, .grades = {0.35, 0.35}, .walks = 2, .stars = 1, .biscuits = 13},
        {.level_index = BIG_TOM, .grades = {1, 1}, .walks = 0, .stars = 3, .biscuits = 28},
    };
    for (const Case& c : cases) {
        Evening run(c.level_index);
        run.grades = c.grades;
        run.walks = c.walks;
        run.win_now();
        run.win_now();  // must have no effect after the level has been won
        ASSERT_TRUE(run.until([&] { return !run.results.empty(); }, 6));
        EXPECT_EQ(run.results[0].stars, c.stars);
        EXPECT_EQ(run.results[0].biscuits, c.biscuits);
        EXPECT_NEAR(run.since_end, 4.4, 0.03);
    }
}

TEST(Standoff, QuittingPaysForWholeHearts) {
    Evening run(BLUEBELL);
    // Just under three hearts: the part of a heart is dropped and not rounded up, so two hearts
    // are paid with 4 biscuits.
    run.friendship = 2.99;
    run.quit();
    EXPECT_EQ(run.results.at(0).biscuits, 4);
}

TEST(Standoff, QuittingDuringTheWinningAnswerCountsAsWon) {
    Evening run(BLUEBELL);
    run.friendship = 2.5;  // one more answer wins the level
    ASSERT_TRUE(run.answers_blink(MIDDLE_OF_BLINK));
    // The answer is still going on, but its heart already counts: 2.5 + 1 is more than the three
    // hearts needed.
    run.quit();
    EXPECT_EQ(run.results.at(0).stars, 3);
}

TEST(Standoff, TheBuiltInPlayerGetsAllStarsInEveryLevel) {
    for (int level_index = 0; level_index < int(std::size(LEVELS)); level_index++) {
        Evening run(level_index, /* demo */ true);
        bool has_feinted = false, has_shown_off = false;
        const auto is_over = [&] {
            // Feints and distractions pass, so each flag keeps its value once it has become true.
            has_feinted = has_feinted || run.gaze.kind == Gaze::feints;
            has_shown_off = has_shown_off || run.is_showing_off(Distraction::present);
            return !run.results.empty();
        };
        ASSERT_TRUE(run.until(is_over, 120)) << level_index;
        const bool explains_feints = std::ranges::find(run.level.lessons, Lesson::feint) != run.level.lessons.end();
        // Only one direction is checked: a feint that the opening explains has to occur, but
        // feints may also occur without an explanation. Showing off below has to match the
        // neighbour's traits both ways.
        EXPECT_TRUE(has_feinted || !explains_feints) << "the opening of level " << level_index << " explains feints";
        EXPECT_EQ(has_shown_off, run.traits.show_off != ShowOff::none) << level_index;
        EXPECT_EQ(run.results[0].stars, 3) << level_index;
        // 8 + 3 * 5 for the stars = 23, and one more for each level after the first.
        EXPECT_EQ(run.results[0].biscuits, 23 + level_index);
        EXPECT_EQ(run.mean_grade(), 1) << level_index;
    }
}

}  // namespace
}  // namespace tuft::standoff
