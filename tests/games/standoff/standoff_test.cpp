// Deroruza as it is played: what happens when, what letting go does at each moment, and what a level pays.
#include <gtest/gtest.h>

#include "games/standoff/rules.h"
#include "support/played.h"

namespace tuft::standoff {
namespace {

struct Evening : Played<StareRun> {
    explicit Evening(int level, bool demo = false) : Played({.level_index = level, .demo = demo}) {
        if (!demo) frames(1);
    }

    void hold(int finger = 1) { touch(TouchPhase::down, {finger, {200, 600}}); }
    void let_go(int finger = 1) { touch(TouchPhase::up, {finger, {200, 600}}); }
    // Waits for the neighbour's next slow blink and answers it at that part of it; below 0: so many seconds before.
    bool answer(double at) {
        if (state == State::rest) hold();
        if (!until([&] { return at < 0 ? gaze.kind == Gaze::dims && gaze.length - gaze.t <= -at : gaze.kind == Gaze::blinks && gaze.progress() >= at; }, 20)) return false;
        let_go();
        return state == State::blink;
    }
};

TEST(DeroruzaStare, GoesTheSameWayEachTime) {
    const auto seen = [](int level, double seconds) {
        Evening p(level);
        p.hold();
        std::vector<std::pair<std::string, double>> all;
        std::string before = "stares";
        const double began = p.play_t;
        while (p.play_t - began < seconds && p.state == StareRun::State::stare) {
            p.frames(1);
            static constexpr const char* GAZES[] = {"stares", "dims", "blinks", "feints"};
            static constexpr const char* LURES[] = {"moth", "leaf", "bird", "hedgehog", "human", "display"};
            const std::string now = p.state == StareRun::State::away ? "leaves" : p.visit && p.visit->state == Visit::comes ? LURES[int(p.visit->lure)] : GAZES[p.gaze.kind];
            if (std::exchange(before, now) != now) all.emplace_back(now, p.play_t - began);
        }
        return all;
    };
    const auto expect = [](const auto& seen, const auto& expected) {
        ASSERT_EQ(seen.size(), expected.size());
        for (size_t i = 0; i < seen.size(); i++) {
            EXPECT_EQ(seen[i].first, expected[i].first) << i;
            EXPECT_NEAR(seen[i].second, expected[i].second, 0.03) << expected[i].first;
        }
    };
    using Times = std::vector<std::pair<std::string, double>>;
    expect(seen(0, 20), Times{{"dims", 3.55}, {"blinks", 4.65}, {"stares", 6.47}, {"moth", 6.48}, {"stares", 7.68}, {"dims", 10.38}, {"blinks", 11.48}, {"stares", 13.30}, {"leaves", 14.53}});
    const auto third = seen(2, 20);
    const auto feint = std::find_if(third.begin(), third.end(), [](const auto& one) { return one.first == "feints"; });
    ASSERT_NE(feint, third.end());
    EXPECT_NEAR(feint->second, 4.88, 0.03);
    EXPECT_EQ(third.back().first, "leaves");
    EXPECT_NEAR(third.back().second, 10.63, 0.03);
}

TEST(DeroruzaStare, LettingGoMeansWhatTheMomentMakesOfIt) {
    struct Case {
        double at;
        double grade, hearts;
        const char* heard;
    };
    for (const Case& c : {Case{0.5, 1, 1, "blink3"}, {0.31, 1, 1, "blink3"}, {0.15, 0.78, 0.89, "blink2"}, {0.95, 0.46, 0.73, "blink1"}, {-0.2, 0.3, 0.65, "blink1"}}) {
        Evening p(0);
        ASSERT_TRUE(p.answer(c.at)) << c.at;
        EXPECT_NEAR(p.grades.at(0), c.grade, 0.03) << c.at;
        EXPECT_NEAR(p.friendship, c.hearts, 0.015) << c.at;
        EXPECT_EQ(p.heard[c.heard], 1) << c.at;
    }
    Evening early(0);
    EXPECT_FALSE(early.answer(-0.4)) << "a breath";
    EXPECT_TRUE(early.until([&] { return early.state == StareRun::State::blink; }, 1)) << "that the slow blink finds";
    EXPECT_EQ(early.grades.at(0), 0.35);
}

TEST(DeroruzaStare, ABreathIsShortAndNeverTheTimeToLook) {
    Evening p(0);
    p.hold();
    p.frames(60);
    p.let_go();
    const double tense = p.tension;
    p.frames(40);  // of 45
    EXPECT_EQ(p.state, StareRun::State::stare);
    EXPECT_LT(p.tension, tense);
    p.hold();
    p.frames(60);
    EXPECT_TRUE(p.holding());

    p.let_go();
    p.frames(50);
    ASSERT_TRUE(p.walk);
    EXPECT_EQ(p.walk->why, Walk::bored);
    ASSERT_TRUE(p.until([&] { return p.state == StareRun::State::rest; }, 10));
    EXPECT_EQ(p.neighbour_x, POST);
    EXPECT_EQ(p.heard["nbChirp"], 1);

    p.hold();
    p.lure_with(Lure::human);
    ASSERT_TRUE(p.until([&] { return p.lured(); }, 3));
    p.let_go();
    ASSERT_TRUE(p.walk);
    EXPECT_EQ(p.walk->why, Walk::looked);
    EXPECT_EQ(p.fip.dir, -1) << "towards the house";
    p.frames(90);
    EXPECT_EQ(p.fip.dir, 1);
    EXPECT_EQ(p.walks, 2);
}

TEST(DeroruzaStare, ANeighbourThatLeavesIsGoneWithItsTail) {
    for (const int level : {0, 1, 4})
        for (const Vec2 window : {Vec2{360, 640}, {540, 1200}, {1920, 1080}}) {
            Evening p(level);
            p.resize(window.x, window.y);
            p.hold();
            ASSERT_TRUE(p.until([&] { return p.walk && p.walk->state == Walk::gone; }, 60));
            EXPECT_TRUE(p.neighbour_x - 48 * p.who.scale >= p.fit.view.right() - 1e-9 || p.neighbour_x >= BUSH) << level << ", " << window.x;
        }
}

TEST(DeroruzaStare, IgnoringIsWorthALittleButNeverTheLastHeart) {
    for (const auto& [before, after] : {std::pair{0.0, 0.1}, {2.65, 2.7}, {2.8, 2.8}}) {
        Evening p(0);
        p.hold();
        p.friendship = before;
        p.lure_with(Lure::moth);
        ASSERT_TRUE(p.until([&] { return p.ignored == 1; }, 5));
        EXPECT_NEAR(p.friendship, after, 1e-9);
    }
}

TEST(DeroruzaFingers, AStareLastsWhileOneIsDownAndEndsInPeaceWhenAllAreTakenAway) {
    Evening p(0);
    p.hold(1);
    p.hold(2);
    p.let_go(2);
    p.frames(9);
    EXPECT_TRUE(p.holding());
    for (const char* what : {"the system", "a pause", "a new size"}) {
        if (what[0] == 't') p.touch(Run::TouchPhase::cancel, {1, {}});
        else if (what[2] == 'p') {
            p.pause();
            p.resume();
        } else p.resize(500, 900 + p.t);
        EXPECT_EQ(p.state, StareRun::State::rest) << what;
        EXPECT_FALSE(p.lift_first) << what;
        p.hold();
        EXPECT_TRUE(p.holding()) << what;
    }
    EXPECT_EQ(p.walks + p.heard["breath"], 0);

    p.let_go();
    p.frames(6);  // on its way to the pause button
    p.pause();
    p.resume();
    p.frames(120);
    EXPECT_EQ(p.state, StareRun::State::rest) << "a breath doesn't outlast the pause";
    EXPECT_EQ(p.walks, 0);

    // One that is still down from before has to lift first.
    ASSERT_TRUE(p.answer(0.5));
    p.hold(3);
    ASSERT_TRUE(p.until([&] { return p.state == StareRun::State::rest; }, 3));
    p.frames(30);
    EXPECT_TRUE(p.lift_first);
    p.let_go(3);
    p.hold(3);
    EXPECT_TRUE(p.holding());
}

TEST(DeroruzaFingers, AThumbThatHoldsThePhoneLeavesTheAnswerToTheOtherHand) {
    for (const bool brushes : {false, true}) {
        Evening p(0);
        p.hold(7);
        p.frames(100);
        if (!brushes) p.hold();
        ASSERT_TRUE(p.until([&] { return p.gaze.kind == Gaze::blinks && p.gaze.progress() >= 0.5; }, 20));
        if (brushes) p.hold();
        p.let_go();
        EXPECT_EQ(p.state == StareRun::State::blink, !brushes);
    }
    Evening p(0);
    p.hold();
    p.frames(100);
    p.touch(Run::TouchPhase::down, {7, {395, 500}});
    p.frames(100);
    p.touch(Run::TouchPhase::up, {7, {395, 500}});
    EXPECT_TRUE(p.holding() && !p.breath) << "that thumb had answered nothing";
}

TEST(DeroruzaFingers, ThePressThatEndsTheOpeningDoesNotStareYet) {
    StareRun p({.hosted = true});
    for (int i = 0; i < 60; i++) p.advance_frame(1.0 / 60);
    p.touch(Run::TouchPhase::down, {1, {200, 600}});
    EXPECT_EQ(p.phase_name(), "rest");
    p.touch(Run::TouchPhase::up, {1, {200, 600}});
    p.advance_frame(1.0 / 60);
    p.touch(Run::TouchPhase::down, {1, {200, 600}});
    EXPECT_EQ(p.phase_name(), "stare");

    StareRun late({.hosted = true});
    while (late.phase == Run::Phase::intro) late.advance_frame(1.0 / 60);
    late.touch(Run::TouchPhase::down, {1, {200, 600}});
    EXPECT_EQ(late.phase_name(), "stare") << "the opening had just ended by itself";
}

TEST(Deroruza, PaysForSlowBlinksAndForANeighbourThatStayed) {
    struct Case {
        int level;
        std::vector<double> grades;
        int walks, stars, biscuits;
    };
    for (const Case& c : {Case{0, {}, 1, 2, 18}, {0, {1, 0.783, 0.35}, 0, 3, 23}, {0, {0.35, 0.35}, 2, 1, 13}, {5, {1, 1}, 0, 3, 28}}) {
        Evening p(c.level);
        p.grades = c.grades, p.walks = c.walks;
        p.win_now();
        p.win_now();
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 6));
        EXPECT_EQ(p.results[0].stars, c.stars);
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
        EXPECT_NEAR(p.end_t, 4.4, 0.03);
    }
    Evening left(0);
    left.friendship = 2.99;
    left.quit();
    EXPECT_EQ(left.results.at(0).biscuits, 4);

    Evening sure(0);  // whoever leaves during the last slow blink has won
    sure.friendship = 2.5;
    ASSERT_TRUE(sure.answer(0.5));
    sure.quit();
    EXPECT_EQ(sure.results.at(0).stars, 3);
}

TEST(Deroruza, TheBuiltInPlayerMakesFriendsWithEveryone) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        Evening p(level, true);
        bool feints = false, shows_off = false;
        const auto over = [&] {
            feints = feints || p.gaze.kind == Gaze::feints;
            shows_off = shows_off || p.shows_off(Visit::stays);
            return !p.results.empty();
        };
        ASSERT_TRUE(p.until(over, 120)) << level;
        EXPECT_TRUE(feints || std::ranges::find(p.level.lessons, Lesson::fake) == p.level.lessons.end()) << "the opening of " << level << " explains it";
        EXPECT_EQ(shows_off, p.who.display != Display::none) << level;
        EXPECT_EQ(p.results[0].stars, 3) << level;
        EXPECT_EQ(p.results[0].biscuits, 23 + level);
        EXPECT_EQ(p.mean_grade(), 1) << level;
    }
}

}  // namespace
}  // namespace tuft::standoff
