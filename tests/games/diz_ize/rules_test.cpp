#include "games/diz_ize/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::diz_ize {
namespace {

constexpr double FOREVER = 1e9;

// A level during play. The dot rests in a corner until a test moves it.
struct Level : Played<DotRun> {
    explicit Level(int level_index = 0) : Played({.level_index = level_index}) { put_dot({60, 740}, FOREVER); }

    void play_for(double seconds) { frames(int(seconds * 60 + 0.5)); }
    void down(Vec2 at, int finger = 1) { touch(TouchPhase::down, {finger, at}); }
    void move(Vec2 at) { touch(TouchPhase::move, {1, at}); }
    void up(Vec2 at, int finger = 1) { touch(TouchPhase::up, {finger, at}); }
    void tap(Vec2 at) {
        down(at);
        up(at);
    }
    bool fip_does(Action::Kind kind) const { return fip.action && fip.action->kind == kind; }
};

// ---- the room ----

TEST(Room, EachPointHasAPlaceFromWhichTheFipCanReachIt) {
    struct Case {
        Vec2 point;
        Zone zone;
        Place place;
        double height;
    };
    const Case cases[] = {
        {{60, 300}, Zone::above_sofa, {60, 446, 122}, 24},
        {{5, 320}, Zone::sofa_back, {12, 446, 122}, 0},
        {{60, 350}, Zone::cushions, {60, 466, 60}, 56},
        {{60, 420}, Zone::sofa_seat, {60, 480, 60}, 0},
        {{60, 480}, Zone::sofa_front, {60, 514}, 34},
        {{300, 500}, Zone::armchair, {262, 520}, 0},
        {{200, 300}, Zone::wall, {200, 458}, 158},
        {{200, 570}, Zone::under_table, {200, 610}, 0},  // on the table top
        {{200, 620}, Zone::under_table, {200, 620}, 0},
        {{399, 759}, Zone::floor, {382, 748}, 0},
    };
    for (const Case& c : cases) {
        const Target target = target_at(c.point);
        EXPECT_EQ(target.zone, c.zone) << c.point.x << " " << c.point.y;
        EXPECT_EQ(target.height, c.height) << c.point.x << " " << c.point.y;
        EXPECT_EQ(target.place.feet(), c.place.feet());
        EXPECT_EQ(target.place.height, c.place.height);
    }
    EXPECT_NEAR(fip_size_at(452), 1.26, 1e-9);
    EXPECT_NEAR(fip_size_at(742), 1.77, 1e-9);
}

// ---- pouncing ----

TEST(Pounce, AimsAheadOfAMovingDot) {
    for (const auto& [speed, ahead] : {std::pair{300.0, 42.0}, {1000.0, 56.0}}) {
        Level run;
        run.put_fip({150, 690});
        run.dot.at = {200, 690};
        run.dot.tremble = {};
        run.dot.velocity = {speed, 0};
        run.tap({210, 700});
        ASSERT_TRUE(run.fip_does(Action::leap));
        EXPECT_NEAR(run.fip.action->to.x, 200 + ahead - 16 * fip_size_at(690), 1e-9);
        EXPECT_TRUE(run.heard.contains("pounce")) << "the sound must not wait for the next frame";
    }
}

TEST(Pounce, FipFirstRunsToADistantTap) {
    Level run;
    run.put_fip({50, 700});
    run.put_dot({200, 500}, FOREVER);
    run.tap({350, 700});
    EXPECT_FALSE(run.fip.action);
    ASSERT_TRUE(run.pending_tap);
    EXPECT_TRUE(run.until([&] { return run.fip_does(Action::leap); }, 2));
    EXPECT_FALSE(run.pending_tap);
    EXPECT_NEAR(run.fip.at.x, 350 - 199.75, 5);
    run.play_for(1);
    EXPECT_EQ(run.misses, 0) << "the leap ended far from the dot";
}

TEST(Pounce, SteeringReplacesAnEarlierTap) {
    Level run;
    run.put_fip({50, 700});
    run.tap({380, 700});
    run.down({60, 560});
    run.play_for(1.2);
    EXPECT_FALSE(run.pending_tap);
    EXPECT_LT(distance(run.fip.feet(), {60, 560}), 5);
    run.move({60, 420});
    run.play_for(1.2);
    EXPECT_EQ(run.fip.at.surface(), Surface::sofa_seat);
    run.move({330, 720});
    run.play_for(3);
    EXPECT_LT(distance(run.fip.feet(), {330, 720}), 5);
}

TEST(Pounce, HeightOnTheWallDecidesBetweenChatterJumpAndSwipe) {
    struct Case {
        double height;
        Action::Kind action;
        bool is_jump;
    };
    for (const Case& c : {Case{250, Action::chatter, false}, {150, Action::swipe, true}, {60, Action::swipe, false}}) {
        Level run(2);
        run.put_fip({210, 458});
        run.put_dot({210, 458 - c.height}, FOREVER);
        run.frames(1);
        run.tap({210, 458 - c.height});
        ASSERT_TRUE(run.fip_does(c.action)) << c.height;
        EXPECT_EQ(run.fip.action->is_jump, c.is_jump);
        run.play_for(0.6);
        EXPECT_EQ(run.caught, c.action == Action::swipe) << c.height;
        EXPECT_EQ(run.special_catches.wall, run.caught);
    }
}

// ---- catching ----

TEST(Catch, WordsNeverCrossTheHumansFace) {
    for (const double y : {560.0, 580.0, 600.0, 620.0}) {
        Level run;
        run.put_fip({290, y});
        run.put_dot({325, y}, FOREVER);
        run.tap({325, y});
        ASSERT_TRUE(run.until([&] { return run.caught == 1; }, 2)) << y;
        ASSERT_FALSE(run.effects.words.empty());
        for (const FloatingWord& word : run.effects.words) {
            const bool rises_past_face = word.at.y > 396 && word.at.y < 485;
            EXPECT_FALSE(rises_past_face && word.at.x > 260) << word.text << " from " << y;
        }
    }
}

TEST(Catch, StreaksEarnMoreBiscuits) {
    Level run;
    std::vector<int> earned;
    for (int i = 0; i < 8; i++) {
        if (i == 7) {  // a near miss ends the streak
            run.put_fip({120, 690});
            run.put_dot({235, 700}, FOREVER);
            run.tap({120, 690});
            EXPECT_TRUE(run.until([&] { return run.misses == 1; }, 1));
        }
        run.put_fip({120, 690});
        run.put_dot({180, 690}, FOREVER);
        const int before = run.biscuits_earned;
        run.tap({180, 690});
        EXPECT_TRUE(run.until([&] { return run.biscuits_earned > before; }, 1));
        earned.push_back(run.biscuits_earned - before);
        EXPECT_TRUE(run.until([&] { return !run.fip.action; }, 2));
    }
    EXPECT_EQ(earned, (std::vector{1, 1, 2, 2, 2, 3, 3, 1}));
    EXPECT_EQ(run.perfect_catches, 8);
    EXPECT_EQ(run.best_streak, 7);
}

TEST(Twin, CatchingBothDotsIsADouble) {
    for (const bool dot_first : {true, false}) {
        Level run;
        run.put_fip({120, 690});
        run.put_dot({180, 690}, FOREVER);
        run.twin = Twin{.at = {300, 690}};
        if (dot_first) {
            run.tap({180, 690});
            EXPECT_TRUE(run.until([&] { return run.caught == 1; }, 1));
            EXPECT_TRUE(run.until([&] { return !run.fip.action; }, 2));
            ASSERT_TRUE(run.twin) << "the twin has to stay until the Fip can leap again";
        }
        run.put_dot({100, 690}, FOREVER);
        ASSERT_TRUE(run.until([&] { return run.twin && distance(run.twin->at, {300, 690}) < 2; }, 2));
        run.put_fip({240, 700});
        const int before = run.biscuits_earned;
        run.tap({300, 690});
        EXPECT_TRUE(run.until([&] { return run.special_catches.twin == 1; }, 1));
        EXPECT_EQ(run.special_catches.both_dots, dot_first);
        EXPECT_EQ(run.biscuits_earned - before, dot_first ? 3 : 1);
        EXPECT_FALSE(run.twin);
    }
}

TEST(Twin, DisappearsWhenTheDotLeavesOrAfterSixSeconds) {
    struct Case {
        bool dot_was_caught;
        Trick dots_trick;
        double t;
        bool stays;
    };
    const Case cases[] = {
        {false, Trick::rest, 2, true}, {false, Trick::zip, 2, false},  {true, Trick::zip, 2, true},
        {true, Trick::split, 2, false}, {true, Trick::zip, 6, false},
    };
    for (const Case& c : cases) {
        Level run(4);
        run.twin = Twin{.t = c.t, .dot_was_caught = c.dot_was_caught};
        run.start_trick(c.dots_trick);
        run.frames(1);
        EXPECT_EQ(run.twin.has_value(), c.stays) 
            << int(c.dots_trick) << (c.dot_was_caught ? ", after the dot was caught" : "");
    }
}

TEST(Twin, KeepsOffTheTableTop) {
    // The mirror image of each of these points is on the table top.
    for (const Vec2 dot_at : {Vec2{200, 330}, {180, 500}, {140, 580}}) {
        Level run;
        run.twin = Twin{.dot_was_caught = true};
        run.put_dot(dot_at, FOREVER);
        run.put_fip({200, 690});
        run.play_for(1.5);
        ASSERT_TRUE(run.twin);
        EXPECT_EQ(target_at(run.twin->at).zone, Zone::floor) << dot_at.x << " " << dot_at.y;
        run.tap(run.twin->at);
        EXPECT_TRUE(run.until([&] { return run.special_catches.both_dots == 1; }, 1)) << dot_at.x << " " << dot_at.y;
    }
}

TEST(Twin, FipGoesForTheDotThatIsNearerToTheTap) {
    constexpr Vec2 DOT = {175, 735}, TWIN = {225, 735};
    constexpr Place NEAR = {110, 700}, FAR = {60, 520};  // from FAR, the Fip has to run before it can leap
    for (const Place& fip_at : {NEAR, FAR})
        for (const bool taps_twin : {false, true}) {
            Level run;
            run.twin = Twin{.at = TWIN, .t = 1};
            run.put_dot(DOT, FOREVER);
            run.put_fip(fip_at);
            run.tap(taps_twin ? TWIN : DOT);
            EXPECT_EQ(run.pending_tap.has_value(), fip_at.x == FAR.x);
            EXPECT_TRUE(run.until([&] { return run.caught == 1; }, 2));
            EXPECT_EQ(run.special_catches.twin, taps_twin) << "from " << fip_at.x;
        }
}

TEST(Dot, SlipsOutFromUnderThePaw) {
    Level run;
    run.put_fip({120, 690});
    run.put_dot({180, 690}, FOREVER);
    run.tap({180, 690});
    EXPECT_TRUE(run.until([&] { return run.caught == 1; }, 1));
    const Vec2 caught_at = run.dot.at;
    run.play_for(0.45);
    EXPECT_EQ(run.dot.at, caught_at);
    run.play_for(0.3);
    EXPECT_TRUE(run.dot.slip);
    EXPECT_GT(distance(run.dot.at, caught_at), 20);
    EXPECT_TRUE(run.heard.contains("slip"));
    run.play_for(0.15);
    EXPECT_EQ(run.dot.move.trick, Trick::flee);
}

// ---- the treat, the toy and the end ----

TEST(Treat, StopsTheClock) {
    for (const int level_index : {0, 1}) {
        Level run(level_index);
        EXPECT_TRUE(run.until([&] { return run.treat.has_value(); }, 40));
        EXPECT_NEAR(run.level.time_limit - run.time_left, 36, 0.02);
        const double time_left = run.time_left;
        const int biscuits_before = run.biscuits_earned;
        run.tap({200, 690});
        EXPECT_FALSE(run.fip.action) << "there is no dot to hunt";
        EXPECT_TRUE(run.until([&] { return !run.treat; }, 10));
        EXPECT_NEAR(run.time_left, time_left, 0.02);
        EXPECT_EQ(run.biscuits_earned, biscuits_before + 3);
        EXPECT_EQ(run.heard["crunch"], 4);
        EXPECT_TRUE(run.dot.is_lit);
    }
}

TEST(Toss, TreatAndToyLandWhereTheFipCanGetThem) {
    for (const double height : {0.0, SOFA_SEAT_HEIGHT, SOFA_BACK_HEIGHT})
        for (double x = 20; x <= 380; x += 20)
            for (double y = 460; y <= 740; y += 20) {
                Level run;
                run.put_fip(clamped_to_surface({x, y, height}));
                run.begin_treat();
                const Vec2 treat_at = run.treat->lands_at;
                EXPECT_TRUE(is_free_for_dot(treat_at) && !is_under_table(floor_place_near(treat_at)))
                    << treat_at.x << " " << treat_at.y;
                EXPECT_TRUE(run.until([&] { return !run.treat; }, 12)) << x << " " << y << " " << height;
                run.put_fip(clamped_to_surface({x, y, height}));
                run.begin_finale();
                const Vec2 toy_at = run.toy->lands_at;
                EXPECT_TRUE(is_free_for_dot(toy_at)) << toy_at.x << " " << toy_at.y;
                EXPECT_TRUE(run.until([&] { return run.fip.has_toy; }, 6)) << x << " " << y << " " << height;
            }
}

TEST(End, StarsAndBiscuitsDependOnCatchesAndStreak) {
    struct Case {
        int level_index, caught, best_streak, biscuits_earned;
        Ending ending;
    };
    const Case cases[] = {
        {3, 10, 6, 12, {.won = true, .stars = 2, .biscuits = 20}},
        {3, 27, 4, 12, {.won = true, .stars = 2, .biscuits = 20}},
        {3, 7, 6, 13, {.won = false, .stars = 0, .biscuits = 7}},
        {0, 32, 5, 40, {.won = true, .stars = 3, .biscuits = 29}},
    };
    for (const Case& c : cases) {
        Level run(c.level_index);
        run.caught = c.caught;
        run.best_streak = c.best_streak;
        run.biscuits_earned = c.biscuits_earned;
        run.fail_now();
        run.play_for(0.1);
        ASSERT_TRUE(run.toy);
        EXPECT_EQ(run.decided_ending(), c.ending) << "the result has to be certain from the beginning of the finale";
        EXPECT_TRUE(run.until([&] { return run.ending.has_value(); }, 8));
        EXPECT_EQ(run.ending, c.ending);
        EXPECT_TRUE(run.results.empty());
        run.play_for(1.5);
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0], c.ending.result());
    }
}

TEST(End, StoppingHalvesTheBiscuitsExceptInTheFinale) {
    for (const bool in_finale : {false, true}) {
        Level run;
        run.biscuits_earned = 15;
        run.caught = 5;
        if (in_finale) run.begin_finale();
        run.stop();
        run.stop();
        ASSERT_EQ(run.results.size(), 1u);
        const GameResult full = {.stars = 1, .biscuits = 20}, half = {.stars = 0, .biscuits = 7, .quit = true};
        EXPECT_EQ(run.results[0], in_finale ? full : half);
    }
}

TEST(Fingers, OnePlaysAndAnyCanPressTheDoneButton) {
    Level run;
    run.put_fip({120, 690});
    run.down({150, 690});
    run.down(run.done_button(), 2);
    EXPECT_FALSE(run.toy) << "the button works only after the goal is reached";
    run.up({300, 690}, 2);
    EXPECT_FALSE(run.fip.action);
    run.touch(Run::TouchPhase::cancel, {1, {150, 690}});
    EXPECT_FALSE(run.fip.action) << "a cancelled touch isn't a tap";
    run.caught = run.level.goal;
    run.down({150, 690});
    run.down(run.done_button(), 2);
    EXPECT_TRUE(run.toy);
}

TEST(Fingers, NoneLeadsTheFipInTheFinale) {
    Level run;
    run.down({20, 690});  // a thumb that holds the phone
    run.play_for(1.7);
    run.down({150, 690}, 2);  // the finger that plays
    run.up({150, 690}, 2);
    run.begin_finale();
    run.heard.clear();
    run.move({200, 600});
    EXPECT_FALSE(run.leading_finger.number);
    EXPECT_FALSE(run.heard.contains("off"));
}

// ---- whole levels ----

TEST(BuiltInPlayer, WinsEveryLevelAndIsRepeatable) {
    for (int level_index = 0; level_index < int(std::size(LEVELS)); level_index++) {
        std::string recordings[2];  // a position for each second
        for (std::string& recording : recordings) {
            Played<DotRun> run({.level_index = level_index, .demo = true, .seed = 7});
            for (int i = 0; i < 60 * 130 && run.results.empty(); i++) {
                run.frames(1);
                ASSERT_TRUE(std::isfinite(run.dot.at.x + run.fip.at.x + run.fip.height));
                const uint64_t exact_position = std::bit_cast<uint64_t>(run.dot.at.x + run.fip.at.floor_y);
                if (i % 60 == 0) recording += std::to_string(exact_position) + " ";
            }
            ASSERT_EQ(run.results.size(), 1u) << level_index;
            EXPECT_GE(run.results[0].stars, 1) << level_index;
        }
        EXPECT_EQ(recordings[0], recordings[1]);
    }
}

}  // namespace
}  // namespace tuft::diz_ize
