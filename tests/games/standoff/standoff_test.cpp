// Tests of Deroruza: when things happen in a level, what letting go does at each moment, and the stars and biscuits.
#include <gtest/gtest.h>

#include "games/standoff/rules.h"
#include "support/played.h"

namespace tuft::standoff {
namespace {

// A level during play.
struct Evening : Played<StareRun> {
    explicit Evening(int level_index, bool demo = false) : Played({.level_index = level_index, .demo = demo}) {
        if (!demo) frames(1);
    }

    void hold(int finger = 1) { touch(TouchPhase::down, {finger, {200, 600}}); }
    void let_go(int finger = 1) { touch(TouchPhase::up, {finger, {200, 600}}); }

    // Waits for the neighbour's next slow blink, and lets go when this share of it is over. If `blink_progress` is
    // below 0, lets go that many seconds before the blink. Returns whether the Fip answers the blink.
    bool answer(double blink_progress) {
        if (state == State::rest) hold();
        const auto is_moment = [&] {
            if (blink_progress >= 0) return gaze.kind == Gaze::blinks && gaze.progress() >= blink_progress;
            return gaze.kind == Gaze::softens && gaze.length - gaze.t <= -blink_progress;
        };
        if (!until(is_moment, 20)) return false;
        let_go();
        return state == State::answer;
    }
};

// ---- staring ----

struct Event {
    std::string name;
    double seconds;  // since the stare began
};

// Stares without a break, and returns what happens until the neighbour leaves.
std::vector<Event> events_of_stare(int level_index, double max_seconds) {
    static constexpr const char* GAZE_NAMES[] = {"stares", "softens", "blinks", "feints"};
    static constexpr const char* DISTRACTION_NAMES[] = {"moth", "leaf", "bird", "hedgehog", "human", "show_off"};
    Evening run(level_index);
    run.hold();
    std::vector<Event> events;
    std::string previous = "stares";
    const double began_at = run.play_t;
    while (run.play_t - began_at < max_seconds && run.state == StareRun::State::stare) {
        run.frames(1);
        std::string now = GAZE_NAMES[run.gaze.kind];
        const bool is_arriving = run.distraction && run.distraction->stage == Distraction::arriving;
        if (is_arriving) now = DISTRACTION_NAMES[int(run.distraction->kind)];
        if (run.state == StareRun::State::away) now = "leaves";
        if (now != previous) events.push_back({now, run.play_t - began_at});
        previous = now;
    }
    return events;
}

TEST(DeroruzaStare, HasTheSameEventsEachTime) {
    const std::vector<Event> first = events_of_stare(0, 20);
    const Event expected[] = {
        {"softens", 3.55},  {"blinks", 4.65},  {"stares", 6.47},  {"moth", 6.48},    {"stares", 7.68},
        {"softens", 10.38}, {"blinks", 11.48}, {"stares", 13.30}, {"leaves", 14.53},
    };
    ASSERT_EQ(first.size(), std::size(expected));
    for (size_t i = 0; i < first.size(); i++) {
        EXPECT_EQ(first[i].name, expected[i].name) << i;
        EXPECT_NEAR(first[i].seconds, expected[i].seconds, 0.03) << expected[i].name;
    }

    const std::vector<Event> third = events_of_stare(2, 20);
    const auto feint = std::ranges::find(third, "feints", &Event::name);
    ASSERT_NE(feint, third.end());
    EXPECT_NEAR(feint->seconds, 4.88, 0.03);
    EXPECT_EQ(third.back().name, "leaves");
    EXPECT_NEAR(third.back().seconds, 10.63, 0.03);
}

TEST(DeroruzaStare, MomentOfLettingGoDecidesTheGrade) {
    struct Case {
        double blink_progress;
        double grade, hearts;
        const char* sound;
    };
    const Case cases[] = {
        {0.5, 1, 1, "blink3"},         {0.31, 1, 1, "blink3"},       {0.15, 0.78, 0.89, "blink2"},
        {0.95, 0.46, 0.73, "blink1"},  {-0.2, 0.3, 0.65, "blink1"},
    };
    for (const Case& c : cases) {
        Evening run(0);
        ASSERT_TRUE(run.answer(c.blink_progress)) << c.blink_progress;
        EXPECT_NEAR(run.grades.at(0), c.grade, 0.03) << c.blink_progress;
        EXPECT_NEAR(run.friendship, c.hearts, 0.015) << c.blink_progress;
        EXPECT_EQ(run.heard[c.sound], 1) << c.blink_progress;
    }

    Evening early(0);
    EXPECT_FALSE(early.answer(-0.4)) << "letting go so early is only a breath";
    EXPECT_TRUE(early.until([&] { return early.state == StareRun::State::answer; }, 1))
        << "a slow blink during the breath has to be answered";
    EXPECT_EQ(early.grades.at(0), 0.35);
}

TEST(DeroruzaStare, LongBreathsAndLooksAtDistractionsOffendTheNeighbour) {
    Evening run(0);
    run.hold();
    run.frames(60);
    run.let_go();
    const double tension_before = run.tension;
    run.frames(40);  // a breath may last for 45 frames
    EXPECT_EQ(run.state, StareRun::State::stare);
    EXPECT_LT(run.tension, tension_before);
    run.hold();
    run.frames(60);
    EXPECT_TRUE(run.has_eye_contact());

    run.let_go();
    run.frames(50);
    ASSERT_TRUE(run.walk);
    EXPECT_EQ(run.walk->reason, Walk::long_breath);
    ASSERT_TRUE(run.until([&] { return run.state == StareRun::State::rest; }, 10));
    EXPECT_EQ(run.neighbour_x, NEIGHBOUR_SEAT_X);
    EXPECT_EQ(run.heard["nbChirp"], 1);

    run.hold();
    run.distract_with(DistractionKind::human);
    ASSERT_TRUE(run.until([&] { return run.is_tempted(); }, 3));
    run.let_go();
    ASSERT_TRUE(run.walk);
    EXPECT_EQ(run.walk->reason, Walk::looked_away);
    EXPECT_EQ(run.fip.dir, -1) << "the Fip has to look towards the house";
    run.frames(90);
    EXPECT_EQ(run.fip.dir, 1);
    EXPECT_EQ(run.walks, 2);
}

TEST(DeroruzaStare, NeighbourWalksUntilItIsCompletelyHidden) {
    for (const int level_index : {0, 1, 4})
        for (const Vec2 window : {Vec2{360, 640}, {540, 1200}, {1920, 1080}}) {
            Evening run(level_index);
            run.resize(window.x, window.y);
            run.hold();
            ASSERT_TRUE(run.until([&] { return run.walk && run.walk->stage == Walk::gone; }, 60));
            const double tail_x = run.neighbour_x - 48 * run.traits.size;
            EXPECT_TRUE(tail_x >= run.fit.view.right() - 1e-9 || run.neighbour_x >= BUSH_X)
                << level_index << ", " << window.x;
        }
}

TEST(DeroruzaStare, IgnoringADistractionNeverCompletesTheLastHeart) {
    for (const auto& [before, after] : {std::pair{0.0, 0.1}, {2.65, 2.7}, {2.8, 2.8}}) {
        Evening run(0);
        run.hold();
        run.friendship = before;
        run.distract_with(DistractionKind::moth);
        ASSERT_TRUE(run.until([&] { return run.ignored == 1; }, 5));
        EXPECT_NEAR(run.friendship, after, 1e-9);
    }
}

// ---- fingers ----

TEST(DeroruzaFingers, CancelledTouchesEndAStareWithoutOffence) {
    Evening run(0);
    run.hold(1);
    run.hold(2);
    run.let_go(2);
    run.frames(9);
    EXPECT_TRUE(run.has_eye_contact()) << "the other finger is still down";

    const struct {
        const char* name;
        void (*happens)(Evening& run);
    } interruptions[] = {
        {"the system cancels the touch", [](Evening& run) { run.touch(Run::TouchPhase::cancel, {1, {}}); }},
        {"a pause",
         [](Evening& run) {
             run.pause();
             run.resume();
         }},
        {"a new size of the screen", [](Evening& run) { run.resize(500, 900 + run.t); }},
    };
    for (const auto& interruption : interruptions) {
        interruption.happens(run);
        EXPECT_EQ(run.state, StareRun::State::rest) << interruption.name;
        EXPECT_FALSE(run.must_lift_first) << interruption.name;
        run.hold();
        EXPECT_TRUE(run.has_eye_contact()) << interruption.name;
    }
    EXPECT_EQ(run.walks + run.heard["breath"], 0);

    run.let_go();
    run.frames(6);  // the time that a finger needs to get to the pause button
    run.pause();
    run.resume();
    run.frames(120);
    EXPECT_EQ(run.state, StareRun::State::rest) << "the pause has to end the breath";
    EXPECT_EQ(run.walks, 0);
}

TEST(DeroruzaFingers, FingerFromBeforeTheStareHasToLiftFirst) {
    Evening run(0);
    ASSERT_TRUE(run.answer(0.5));
    run.hold(3);
    ASSERT_TRUE(run.until([&] { return run.state == StareRun::State::rest; }, 3));
    run.frames(30);
    EXPECT_TRUE(run.must_lift_first);
    run.let_go(3);
    run.hold(3);
    EXPECT_TRUE(run.has_eye_contact());
}

TEST(DeroruzaFingers, ThumbThatHoldsThePhoneDoesNotAnswer) {
    constexpr int THUMB = 7;
    for (const bool is_brief_contact : {false, true}) {
        Evening run(0);
        run.hold(THUMB);
        run.frames(100);
        if (!is_brief_contact) run.hold();
        const auto is_middle_of_blink = [&] { return run.gaze.kind == Gaze::blinks && run.gaze.progress() >= 0.5; };
        ASSERT_TRUE(run.until(is_middle_of_blink, 20));
        if (is_brief_contact) run.hold();
        run.let_go();
        EXPECT_EQ(run.state == StareRun::State::answer, !is_brief_contact);
    }

    Evening run(0);
    run.hold();
    run.frames(100);
    run.touch(Run::TouchPhase::down, {THUMB, {395, 500}});
    run.frames(100);
    run.touch(Run::TouchPhase::up, {THUMB, {395, 500}});
    EXPECT_TRUE(run.has_eye_contact() && !run.breath_t) << "lifting the thumb must not end the stare";
}

TEST(DeroruzaFingers, PressThatEndsTheOpeningDoesNotBeginAStare) {
    StareRun run({.hosted = true});
    for (int i = 0; i < 60; i++) run.advance_frame(1.0 / 60);
    run.touch(Run::TouchPhase::down, {1, {200, 600}});
    EXPECT_EQ(run.phase_name(), "rest");
    run.touch(Run::TouchPhase::up, {1, {200, 600}});
    run.advance_frame(1.0 / 60);
    run.touch(Run::TouchPhase::down, {1, {200, 600}});
    EXPECT_EQ(run.phase_name(), "stare");

    StareRun late({.hosted = true});
    while (late.phase == Run::Phase::intro) late.advance_frame(1.0 / 60);
    late.touch(Run::TouchPhase::down, {1, {200, 600}});
    EXPECT_EQ(late.phase_name(), "stare") << "this opening ended on its own";
}

// ---- the end ----

TEST(Deroruza, StarsDependOnGradesAndWalks) {
    struct Case {
        int level_index;
        std::vector<double> grades;
        int walks, stars, biscuits;
    };
    const Case cases[] = {
        {0, {}, 1, 2, 18},
        {0, {1, 0.783, 0.35}, 0, 3, 23},
        {0, {0.35, 0.35}, 2, 1, 13},
        {5, {1, 1}, 0, 3, 28},
    };
    for (const Case& c : cases) {
        Evening run(c.level_index);
        run.grades = c.grades;
        run.walks = c.walks;
        run.win_now();
        run.win_now();  // the second call must not pay again
        ASSERT_TRUE(run.until([&] { return !run.results.empty(); }, 6));
        EXPECT_EQ(run.results[0].stars, c.stars);
        EXPECT_EQ(run.results[0].biscuits, c.biscuits);
        EXPECT_NEAR(run.end_t, 4.4, 0.03);
    }
}

TEST(Deroruza, QuittingPaysForWholeHeartsUnlessTheLevelIsWon) {
    Evening quit(0);
    quit.friendship = 2.99;
    quit.quit();
    EXPECT_EQ(quit.results.at(0).biscuits, 4);

    Evening won(0);  // the player quits during the last answer
    won.friendship = 2.5;
    ASSERT_TRUE(won.answer(0.5));
    won.quit();
    EXPECT_EQ(won.results.at(0).stars, 3);
}

TEST(Deroruza, BuiltInPlayerGetsAllStarsInEveryLevel) {
    for (int level_index = 0; level_index < int(std::size(LEVELS)); level_index++) {
        Evening run(level_index, true);
        bool has_feinted = false, has_shown_off = false;
        const auto is_over = [&] {
            has_feinted = has_feinted || run.gaze.kind == Gaze::feints;
            has_shown_off = has_shown_off || run.is_showing_off(Distraction::present);
            return !run.results.empty();
        };
        ASSERT_TRUE(run.until(is_over, 120)) << level_index;
        const bool explains_feints = std::ranges::find(run.level.lessons, Lesson::feint) != run.level.lessons.end();
        EXPECT_TRUE(has_feinted || !explains_feints) << "the opening of level " << level_index << " explains feints";
        EXPECT_EQ(has_shown_off, run.traits.show_off != ShowOff::none) << level_index;
        EXPECT_EQ(run.results[0].stars, 3) << level_index;
        EXPECT_EQ(run.results[0].biscuits, 23 + level_index);
        EXPECT_EQ(run.mean_grade(), 1) << level_index;
    }
}

}  // namespace
}  // namespace tuft::standoff
