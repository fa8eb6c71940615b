// Tests of the laundry game's rules. The Fip hides in the washing and steals socks, while the human does the laundry
// and looks for the Fip again and again.
#include <gtest/gtest.h>

#include <algorithm>

#include "base/numbers.h"
#include "games/basket_case/rules.h"
#include "support/played.h"

namespace tuft::basket_case {
namespace {

// Indices of the levels that the tests use. A hideout is a place in which the Fip can hide, such as a laundry basket.
constexpr int ONE_HIDEOUT = 0, TWO_HIDEOUTS = 1, THREE_HIDEOUTS = 2, SLEEPY_LEVEL = 4, LAST_LEVEL = 5;

constexpr int LEFT = -1, RIGHT = 1;
constexpr Vec2 EMPTY_PLACE = {200, 250};  // a touch here hits neither a sock nor the Fip's tail

struct TestRun : Played<BasketRun> {
    explicit TestRun(GameOptions options) : Played(std::move(options)) {}
    explicit TestRun(int level_index) : Played({.level_index = level_index, .seed = 5}) {}

    void touch(TouchPhase what, Vec2 at, int finger = 1) { BasketRun::touch(what, {finger, at}); }
    // The Fip stays ducked in its hideout while a finger is down.
    void duck_fip() { touch(TouchPhase::down, EMPTY_PLACE); }
    void lift_finger() { touch(TouchPhase::up, {}); }

    // Prevents two accidents that chance can cause: the hidden Fip's tail slips out, or its basket squeaks.
    void prevent_accidents() { level.tail_slips_per_second = level.squeak_chance = 0; }
    // Makes the human fold washing for the rest of the test. Meanwhile, they can't see the Fip.
    void keep_human_folding() { set_chores({{.task = Task::fold, .seconds = 99}}); }
    // Makes the human look at one point for the rest of the test.
    void keep_human_looking_at(double x) {
        set_chores({{.task = Task::look, .seconds = 99, .first_gaze_x = x}});
        human.gaze_x = x;
        human.gaze_targets = {x};
    }
    // Puts a sock on the floor to the right of the Fip. Returns the sock's position.
    Vec2 put_sock_beside_fip() {
        put_sock(fip.hideout, RIGHT);
        return socks.back().at;
    }
};

// ---- the human ----

TEST(BasketCase, TheSameSeedGivesTheHumanTheSameChores) {
    TestRun run({.level_index = ONE_HIDEOUT, .seed = 1});
    ASSERT_TRUE(run.until([&] { return run.human.is(Task::hum); }, 4));
    EXPECT_EQ(run.human.chore.seconds, 1.7);

    // After humming, the human looks round, walks to the washer and folds washing.
    ASSERT_EQ(run.human.next_chores.size(), 3u);
    const Chore &look = run.human.next_chores[0], &walk = run.human.next_chores[1], &fold = run.human.next_chores[2];
    EXPECT_NEAR(look.seconds, 1.7485, 1e-4);
    EXPECT_EQ(walk.to, (Vec2{WASHER_X, WORK_Y}));
    EXPECT_NEAR(fold.seconds, 3.2891, 1e-4);
}

TEST(BasketCase, HideoutsAreSmallerIfThereAreThree) {
    constexpr double FLOOR_Y = 706, FULL_HEIGHT = 76, SCALE = 0.8;
    const Hideout middle_hideout = TestRun(THREE_HIDEOUTS).hideouts[1];
    EXPECT_DOUBLE_EQ(middle_hideout.rim_y, FLOOR_Y - SCALE * FULL_HEIGHT);
}

TEST(BasketCase, TheHumanFindsAFipThatTheySee) {
    constexpr double NEVER = 0;
    struct Case {
        const char* name;
        int level;
        double gaze_offset = 0;  // distance between the Fip and the point that the human looks at
        bool is_ducked = false, is_tail_out = false;
        double found_after;      // measured seconds until the human finds the Fip, or NEVER
    };
    for (const Case& c : {
             Case{.name = "in sight", .level = ONE_HIDEOUT, .found_after = 0.87},
             Case{.name = "just in sight", .level = ONE_HIDEOUT, .gaze_offset = 69, .found_after = 0.87},
             Case{.name = "just out of sight", .level = ONE_HIDEOUT, .gaze_offset = 71, .found_after = NEVER},
             Case{.name = "ducked", .level = ONE_HIDEOUT, .is_ducked = true, .found_after = NEVER},
             Case{.name = "tail out", .level = LAST_LEVEL, .is_ducked = true, .is_tail_out = true, .found_after = 0.98},
             Case{.name = "in sight, last level", .level = LAST_LEVEL, .found_after = 0.59},
         }) {
        TestRun run(c.level);
        run.prevent_accidents();
        if (c.is_ducked) run.duck_fip();
        run.fip.is_tail_out = c.is_tail_out;
        run.keep_human_looking_at(run.fip_x() + c.gaze_offset);

        constexpr double MAX_SECONDS = 8;
        const bool must_be_found = c.found_after != NEVER;
        const bool is_found = run.until([&] { return run.times_found > 0; }, MAX_SECONDS);
        EXPECT_EQ(is_found, must_be_found) << c.name;
        EXPECT_NEAR(run.play_t, must_be_found ? c.found_after : MAX_SECONDS, 0.02) << c.name;
    }
}

TEST(BasketCase, ASearchFindsTheFipUnlessItRunsAwayInTime) {
    // The times of both events are in seconds since the human began to rummage in the Fip's hideout.
    constexpr double RUMMAGE_SECONDS = 1.3, HANDS_REACH_FIP_AT = 0.45 * RUMMAGE_SECONDS;
    constexpr double NEVER = 9;
    for (const double runs_away_at : {0.5, 0.56, 0.62, NEVER}) {
        TestRun run(TWO_HIDEOUTS);
        run.prevent_accidents();
        run.duck_fip();
        run.search(run.fip.hideout);
        ASSERT_TRUE(run.until([&] { return run.human.is(Task::rummage); }));
        EXPECT_EQ(run.times_found, 0);

        run.until([&] { return run.human.t >= runs_away_at; }, 1.2);
        if (runs_away_at != NEVER) run.swipe(LEFT);  // the Fip runs to the other hideout
        run.until([&] { return run.times_found > 0; }, 1);
        const bool is_too_late = runs_away_at > HANDS_REACH_FIP_AT;
        EXPECT_EQ(run.times_found, is_too_late ? 1 : 0) << runs_away_at;
        EXPECT_EQ(run.fip.hat, is_too_late ? Fip::jumper : Fip::none) << runs_away_at;
    }
}

TEST(BasketCase, ASqueakMakesTheHumanLookAtTheBasketUnlessTheyAreBusy) {
    enum Response { ignores, looks_then_plans_anew, looks_then_resumes };
    struct Case {
        const char* name;
        Chore chore;
        double load;  // Human::load: 1 if the human carries washing, otherwise 0
        Response response;
    };
    const Vec2 washer = {WASHER_X, WORK_Y};
    for (const Case& c : {
             Case{"folding",          {.task = Task::fold, .seconds = 3},              0, looks_then_plans_anew},
             Case{"gathering",        {.task = Task::gather, .seconds = 1.2},          0, looks_then_resumes},
             Case{"walking",          {.task = Task::walk, .to = washer},              0, looks_then_resumes},
             Case{"carrying washing", {.task = Task::walk, .to = washer},              1, ignores},
             Case{"going to search",  {.task = Task::walk, .hideout = 0, .to = washer},   0, ignores},
             Case{"looking round",    {.task = Task::look, .seconds = 2},              0, ignores},
         }) {
        SCOPED_TRACE(c.name);
        TestRun run(THREE_HIDEOUTS);
        run.level.squeak_chance = 1;
        run.set_chores({c.chore, {.task = Task::fold, .seconds = 7}});
        run.human.load = c.load;
        run.duck_fip();  // the Fip ducks, and its basket squeaks
        EXPECT_EQ(run.heard["squeak"], 1);
        const bool has_stopped_to_listen = run.human.is(Task::hum);
        EXPECT_EQ(has_stopped_to_listen, c.response != ignores);
        if (c.response == ignores) continue;

        ASSERT_TRUE(run.until([&] { return run.human.is(Task::look); }, 0.4));
        EXPECT_EQ(run.human.gaze_targets.front(), run.fip_hideout().x);
        const auto& next_chores = run.human.next_chores;
        const bool will_resume = !next_chores.empty() && next_chores[0].task == c.chore.task;
        const size_t interrupted_chore_and_the_next = 2, no_plan_yet = 0;
        EXPECT_EQ(next_chores.size(), c.response == looks_then_resumes ? interrupted_chore_and_the_next : no_plan_yet);
        EXPECT_EQ(will_resume, c.response == looks_then_resumes);
    }
}

TEST(BasketCase, TheHumanDropsWarmWashingFromTheDryerOnTheFip) {
    TestRun run(ONE_HIDEOUT);
    const auto prevent_finding = [&] { run.level.suspicion_speed = 0; };
    const auto dryer_has_beeped = [&] { return run.heard["beep"] == 1; };
    const auto washing_has_landed = [&] { return run.heard["fwump"] == 1; };
    prevent_finding();

    ASSERT_TRUE(run.until(dryer_has_beeped, 25));
    EXPECT_FALSE(run.is_dryer_running);
    ASSERT_TRUE(run.until(washing_has_landed, 10));
    EXPECT_TRUE(run.is_dryer_running);
    EXPECT_EQ(run.hideouts[run.home_hideout].warmth, 1);
    EXPECT_GT(run.fip.buried_seconds_left, 0);
    EXPECT_TRUE(run.is_ducked());
}

// ---- the Fip ----

TEST(BasketCase, ASidewaysSwipeMakesTheFipRun) {
    struct Case {
        const char* name;
        Vec2 swipe;
        bool runs;
    };
    for (const Case& c : {
             Case{"to the right", {43, 30}, true},
             Case{"to the left",  {-43, 0}, true},
             Case{"too steep",    {43, 40}, false},
             Case{"too short",    {41, 0},  false},
         }) {
        TestRun run(THREE_HIDEOUTS);
        const Vec2 start = {100, 300};
        run.touch(Run::TouchPhase::down, start);
        run.touch(Run::TouchPhase::move, start + c.swipe);
        EXPECT_EQ(run.fip.dash.has_value(), c.runs) << c.name;
    }
}

TEST(BasketCase, OnlyTheNewestFingerCanSwipe) {
    TestRun run(THREE_HIDEOUTS);
    constexpr int RESTING_FINGER = 1, NEWEST_FINGER = 2;
    const Vec2 at_left = {60, 300}, at_right = {300, 300};
    const Vec2 tremble = {1, 0}, swipe_to_left = {-50, 0};
    run.touch(Run::TouchPhase::down, at_left, RESTING_FINGER);
    run.touch(Run::TouchPhase::down, at_right, NEWEST_FINGER);
    run.touch(Run::TouchPhase::move, at_left + tremble, RESTING_FINGER);
    EXPECT_FALSE(run.fip.dash) << "a resting finger that trembles must not make the Fip run";
    run.touch(Run::TouchPhase::up, at_left + tremble, RESTING_FINGER);
    EXPECT_TRUE(run.is_ducked()) << "the newest finger is still down";
    run.touch(Run::TouchPhase::move, at_right + swipe_to_left, NEWEST_FINGER);
    EXPECT_TRUE(run.fip.dash) << "the swipe must be measured from where the newest finger came down";
}

// The first finger stays down, and the second one lifts after a while. The Fip must come out if the first finger only
// holds the phone. A finger near the left or right edge of the screen, which is 400 units wide, may do so.
TEST(BasketCase, AThumbThatHoldsThePhoneDoesNotKeepTheFipHidden) {
    struct Case {
        const char* name;
        double first_x, second_x;  // where the two fingers come down
        int second_finger_frames;  // number of frames after which the second finger lifts
        bool stays_hidden;
    };
    for (const Case& c : {
             Case{"the first is a thumb, and the second plays",       5,   200, 10,  false},
             Case{"the first plays, and the second is a brief thumb", 200, 5,   10,  true},
             Case{"the first plays, and the second is a long thumb",  200, 395, 300, true},
             Case{"both are at the edge, and the second stays long",  30,  380, 80,  false},
             Case{"both are at the edge, and the second is brief",    30,  380, 60,  true},
         }) {
        TestRun run(THREE_HIDEOUTS);
        run.keep_human_folding();
        constexpr int FIRST_FINGER = 7, SECOND_FINGER = 1;  // a later finger can have a smaller number
        run.touch(Run::TouchPhase::down, {c.first_x, 250}, FIRST_FINGER);
        run.frames(100);
        run.touch(Run::TouchPhase::down, {c.second_x, 250}, SECOND_FINGER);
        run.frames(c.second_finger_frames);
        run.touch(Run::TouchPhase::up, {c.second_x, 250}, SECOND_FINGER);
        EXPECT_EQ(run.is_ducked(), c.stays_hidden) << c.name;
    }
}

TEST(BasketCase, TheFipHidesAgainAfterATheftWhileAnotherFingerIsDown) {
    TestRun run(THREE_HIDEOUTS);
    constexpr int HIDING_FINGER = 1, STEALING_FINGER = 2;
    run.keep_human_folding();
    const Vec2 sock = run.put_sock_beside_fip();
    run.frames(30);
    run.touch(Run::TouchPhase::down, EMPTY_PLACE, HIDING_FINGER);
    run.touch(Run::TouchPhase::down, sock, STEALING_FINGER);
    EXPECT_FALSE(run.is_ducked()) << "the paw reaches for the sock";
    run.touch(Run::TouchPhase::up, sock, STEALING_FINGER);
    run.frames(60);
    EXPECT_EQ(run.socks_caught, 1);
    EXPECT_TRUE(run.is_ducked());

    const Vec2 next_sock = run.put_sock_beside_fip();
    run.touch(Run::TouchPhase::down, next_sock, STEALING_FINGER);
    run.touch(Run::TouchPhase::up, EMPTY_PLACE, HIDING_FINGER);
    run.frames(60);
    EXPECT_FALSE(run.is_ducked()) << "a finger that has tapped a sock must not hide the Fip";
}

TEST(BasketCase, TheFipRunsToASockAndStealsIt) {
    constexpr size_t LEFT_HIDEOUT = 0, RIGHT_HIDEOUT = 2;
    TestRun run(THREE_HIDEOUTS);
    run.keep_human_folding();
    run.fip.hideout = LEFT_HIDEOUT;
    const int sock_id = run.put_sock(RIGHT_HIDEOUT, RIGHT);
    run.socks.back().seconds_left = 1.2;  // so that the sock would disappear while the paw is on its way to it
    const Vec2 near_sock = run.socks.back().at + Vec2{0, 40};
    run.touch(Run::TouchPhase::down, near_sock);
    run.lift_finger();
    EXPECT_FALSE(run.is_ducked());

    ASSERT_TRUE(run.until([&] { return run.fip.snatch.has_value(); }, 2));
    EXPECT_EQ(run.fip.hideout, RIGHT_HIDEOUT);
    EXPECT_EQ(run.fip.snatch->sock.id, sock_id);
    const double reach_began = run.play_t;
    constexpr double SECONDS_TO_REACH_SOCK = 0.28;
    ASSERT_TRUE(run.until([&] { return run.socks_caught == 1; }, 1));
    EXPECT_NEAR(run.play_t - reach_began, SECONDS_TO_REACH_SOCK, 0.02);
    EXPECT_EQ(run.heard["sock1"], 1);
    EXPECT_TRUE(run.until([&] { return !run.fip.snatch; }, 1)) << "the paw must come back";
}

TEST(BasketCase, ASockDisappearsIfNobodyTakesIt) {
    constexpr size_t RIGHT_HIDEOUT = 2;
    TestRun run(THREE_HIDEOUTS);
    run.keep_human_folding();
    run.fip.hideout = RIGHT_HIDEOUT;
    const int sock_id = run.put_sock(RIGHT_HIDEOUT, LEFT);
    const Vec2 too_far_from_sock = run.socks.back().at - Vec2{0, 50};
    run.touch(Run::TouchPhase::down, too_far_from_sock);
    EXPECT_TRUE(run.is_ducked()) << "the Fip must hide instead of reaching for the sock";

    run.frames(to_int(60 * run.level.sock_seconds) + 1);
    const auto is_the_sock = [&](const Sock& sock) { return sock.id == sock_id; };
    EXPECT_TRUE(std::none_of(run.socks.begin(), run.socks.end(), is_the_sock));
    EXPECT_EQ(run.socks_caught, 0);
}

TEST(BasketCase, TheFipFallsAsleepInWarmWashingAndATouchWakesIt) {
    TestRun run(SLEEPY_LEVEL);
    run.prevent_accidents();
    run.keep_human_folding();
    run.duck_fip();
    run.until([&] { return run.fip.ducked_seconds > 0.9; });
    EXPECT_GT(run.purr_volume(), 0);

    ASSERT_TRUE(run.until([&] { return run.fip.nap_seconds_left > 0; }, 12));
    constexpr double MEASURED_SECONDS_UNTIL_ASLEEP = 8.4;
    EXPECT_NEAR(run.play_t, MEASURED_SECONDS_UNTIL_ASLEEP, 0.4);
    constexpr double FULLY_VISIBLE = 1;
    EXPECT_EQ(run.visibility(), FULLY_VISIBLE) << "the human must be able to see a sleeping Fip";

    run.lift_finger();
    run.duck_fip();
    EXPECT_TRUE(run.is_ducked()) << "the touch must have woken the Fip";
}

TEST(BasketCase, ATapOnTheTailTucksItIn) {
    TestRun run(SLEEPY_LEVEL);
    run.prevent_accidents();
    run.keep_human_folding();
    run.duck_fip();
    run.fip.is_tail_out = true;
    constexpr double ONLY_TAIL_VISIBLE = 0.6, HIDDEN = 0;
    EXPECT_EQ(run.visibility(), ONLY_TAIL_VISIBLE);

    run.lift_finger();
    const Vec2 near_tail = run.tail_tip(run.fip_hideout()) + Vec2{30, 30};
    run.touch(Run::TouchPhase::down, near_tail);
    EXPECT_TRUE(run.is_ducked());
    EXPECT_EQ(run.visibility(), HIDDEN);
}

// ---- the end ----

TEST(BasketCase, TheHumanWrapsTheFipInATowelAtTheEnd) {
    constexpr double FIPS_BASKET_X = 288, HUMAN_STANDS_LEFT_OF_BASKET = 40;
    // Times of the closing scene, in seconds since the human arrived at the basket.
    constexpr double FIP_POPS_OUT_AT = 0.55, LEVEL_ENDS_AT = 2.4, RESULT_IS_REPORTED_AT = 3.8;
    for (const bool wins : {true, false}) {
        TestRun run(TWO_HIDEOUTS);
        if (wins) run.win_now();
        else run.fail_now();
        const double time_left = run.time_left();

        ASSERT_TRUE(run.until([&] { return run.finale->since_arrival.has_value(); }, 3.1));
        const double arrived_at = run.t;
        EXPECT_EQ(run.human.at.x, FIPS_BASKET_X - HUMAN_STANDS_LEFT_OF_BASKET);

        ASSERT_TRUE(run.until([&] { return run.finale->has_popped_out(); }));
        EXPECT_NEAR(run.t - arrived_at, FIP_POPS_OUT_AT, 0.03);
        EXPECT_GT(run.purr_volume(), 0);

        ASSERT_TRUE(run.until([&] { return run.phase == Run::Phase::end; }));
        EXPECT_NEAR(run.t - arrived_at, LEVEL_ENDS_AT, 0.03);
        EXPECT_EQ(run.time_left(), time_left) << "the level's time must stand still during the closing scene";

        ASSERT_TRUE(run.until([&] { return !run.results.empty(); }));
        EXPECT_NEAR(run.t - arrived_at, RESULT_IS_REPORTED_AT, 0.04);
        EXPECT_EQ(run.results[0].stars, wins ? 3 : 0);
    }
}

TEST(BasketCase, SocksWarmthAndStarsEarnBiscuits) {
    struct Case {
        int level, times_found, socks;
        double cosy_seconds;  // seconds for which the Fip has hidden in a warm hideout
        int stars, biscuits;
    };
    for (const Case& c : {
             Case{.level = 0, .times_found = 0, .socks = 4, .cosy_seconds = 30, .stars = 3, .biscuits = 24},
             Case{.level = 0, .times_found = 1, .socks = 2, .cosy_seconds = 5, .stars = 1, .biscuits = 10},
             Case{.level = 5, .times_found = 0, .socks = 9, .cosy_seconds = 40, .stars = 3, .biscuits = 34},
             Case{.level = 2, .times_found = 3, .socks = 4, .cosy_seconds = 13, .stars = 0, .biscuits = 6},
         }) {
        TestRun run(c.level);
        run.times_found = c.times_found;
        run.socks_caught = c.socks;
        run.cosy_seconds = c.cosy_seconds;
        const bool was_found_too_often = c.times_found >= run.level.lives;
        const auto end_because_fip_was_found = [&] { run.set_chores({{.task = Task::found_fip, .seconds = 0.1}}); };
        const auto end_because_time_is_up = [&] { run.play_t = run.level.time_limit; };
        if (was_found_too_often) end_because_fip_was_found();
        else end_because_time_is_up();
        ASSERT_TRUE(run.until([&] { return run.finale.has_value(); }));

        run.stop();  // the player leaves during the closing scene, and must still get the result
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0].stars, c.stars);
        EXPECT_EQ(run.results[0].biscuits, c.biscuits);
        EXPECT_FALSE(run.results[0].quit);
    }
}

TEST(BasketCase, QuittingPaysHalfTheBiscuits) {
    TestRun run(ONE_HIDEOUT);
    run.socks_caught = 2;
    EXPECT_EQ(run.biscuits_earned(), 7);
    run.quit();
    EXPECT_EQ(run.results[0].biscuits, 3);
    EXPECT_TRUE(run.results[0].quit);
}

TEST(BasketCase, TheBuiltInPlayerUsuallyWinsAndStealsEnoughSocks) {
    constexpr int RUNS_PER_LEVEL = 10;
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        int wins = 0, socks = 0;
        for (uint32_t seed = 1; seed <= RUNS_PER_LEVEL; seed++) {
            TestRun run({.level_index = level, .demo = true, .seed = seed});
            ASSERT_TRUE(run.until([&] { return !run.results.empty(); }, 120));
            wins += run.ending->won;
            socks += run.socks_caught;
        }
        EXPECT_GE(wins, 0.8 * RUNS_PER_LEVEL) << "level " << level;
        EXPECT_GE(socks, RUNS_PER_LEVEL * LEVELS[level].sock_goal) << "level " << level;
    }
}

}  // namespace
}  // namespace tuft::basket_case
