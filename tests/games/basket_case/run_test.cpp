// Tests of the laundry game's rules: the human's chores and looks, the Fip's hiding and stealing, and the score.
#include <gtest/gtest.h>

#include <algorithm>

#include "base/numbers.h"
#include "games/basket_case/rules.h"
#include "support/played.h"

namespace tuft::basket_case {
namespace {

struct TestRun : Played<BasketRun> {
    explicit TestRun(int level, uint32_t seed = 5, bool demo = false)
        : Played({.level_index = level, .demo = demo, .seed = seed}) {}

    void touch(TouchPhase what, Vec2 at, int finger = 1) { BasketRun::touch(what, {finger, at}); }
    void duck() { touch(TouchPhase::down, {200, 250}); }
    // Makes the human do only this chore.
    void set_chore(Chore chore) { set_chores({std::move(chore)}); }
    // Makes the human look at one point for the rest of the test.
    void look_at(double x) {
        set_chore({.task = Task::look, .seconds = 99, .first_gaze_x = x});
        human.gaze_x = x;
        human.gaze_targets = {x};
    }
};

TEST(DiviveHuman, PlansTheSameForASeed) {
    TestRun run(0, 1);
    ASSERT_TRUE(run.until([&] { return run.human.is(Task::hum); }, 4));
    EXPECT_EQ(run.human.chore.seconds, 1.7);
    ASSERT_EQ(run.human.next_chores.size(), 3u);
    EXPECT_NEAR(run.human.next_chores[0].seconds, 1.7485, 1e-4);
    EXPECT_EQ(run.human.next_chores[1].to, (Vec2{WASHER_X, WORK_Y}));
    EXPECT_NEAR(run.human.next_chores[2].seconds, 3.2891, 1e-4);
    EXPECT_DOUBLE_EQ(TestRun(2).spots[1].rim_y, 645.2);
}

TEST(DiviveHuman, FindsWhatItSees) {
    struct Case {
        const char* name;
        int level;
        double gaze_offset;     // distance between the Fip and the point that the human looks at
        bool is_ducked, is_tail_out;
        double seconds;         // seconds until the Fip is found; 0 if it never is
    };
    for (const Case& c : {
             Case{"in sight",             0, 0,  false, false, 0.87},
             Case{"at the edge",          0, 69, false, false, 0.87},
             Case{"beside",               0, 71, false, false, 0},
             Case{"ducked",               0, 0,  true,  false, 0},
             Case{"with its tail out",    5, 0,  true,  true,  0.98},
             Case{"in sight, last level", 5, 0,  false, false, 0.59},
         }) {
        TestRun run(c.level);
        run.level.tail_slips = run.level.squeak_chance = 0;
        if (c.is_ducked) run.duck();
        run.fip.is_tail_out = c.is_tail_out;
        run.look_at(run.fip_x() + c.gaze_offset);
        EXPECT_EQ(run.until([&] { return run.times_found > 0; }, 8), c.seconds > 0) << c.name;
        EXPECT_NEAR(run.play_t, c.seconds > 0 ? c.seconds : 8, 0.02) << c.name;
    }
}

TEST(DiviveHuman, SearchesASpot) {
    // The human's hands reach the Fip after 0.585 seconds, unless it has run away by then.
    constexpr double NEVER = 9;
    for (const double leaves_at : {0.5, 0.56, 0.62, NEVER}) {
        const bool is_found = leaves_at > 0.585;
        TestRun run(1);
        run.level.tail_slips = 0;
        run.duck();
        run.search(run.fip.spot);
        ASSERT_TRUE(run.until([&] { return run.human.is(Task::rummage); }));
        EXPECT_EQ(run.times_found, 0);
        run.until([&] { return run.human.t >= leaves_at; }, 1.2);
        if (leaves_at < NEVER) run.swipe(-1);
        run.until([&] { return run.times_found > 0; }, 1);
        EXPECT_EQ(run.times_found, is_found) << leaves_at;
        EXPECT_EQ(run.fip.hat, is_found ? Fip::jumper : Fip::none) << leaves_at;
    }
}

TEST(DiviveHuman, BreaksOffWhenTheBasketSqueaks) {
    struct Case {
        Chore chore;
        bool responds;     // whether the human breaks off the chore to look round
        bool resumes;      // whether they resume it afterwards
        double load = 0;   // how much washing the human carries, as Human::load
    };
    const Vec2 far = {WASHER_X, WORK_Y};
    for (const Case& c : {
             Case{.chore = {.task = Task::fold, .seconds = 3}, .responds = true, .resumes = false},
             Case{.chore = {.task = Task::gather, .seconds = 1.2}, .responds = true, .resumes = true},
             Case{.chore = {.task = Task::walk, .to = far}, .responds = true, .resumes = true},
             Case{.chore = {.task = Task::walk, .to = far}, .responds = false, .resumes = false, .load = 1},
             Case{.chore = {.task = Task::walk, .spot = 0, .to = far}, .responds = false, .resumes = false},
             Case{.chore = {.task = Task::look, .seconds = 2}, .responds = false, .resumes = false},
         }) {
        TestRun run(2);
        run.level.squeak_chance = 1;
        run.set_chores({c.chore, {.task = Task::fold, .seconds = 7}});
        run.human.load = c.load;
        run.duck();
        EXPECT_EQ(run.heard["squeak"], 1);
        EXPECT_EQ(run.human.is(Task::hum), c.responds);
        if (!c.responds) continue;
        ASSERT_TRUE(run.until([&] { return run.human.is(Task::look); }, 0.4));
        EXPECT_EQ(run.human.gaze_targets.front(), run.fip_spot().x);
        EXPECT_EQ(run.human.next_chores.size(), c.resumes ? 2u : 0u);
        EXPECT_EQ(!run.human.next_chores.empty() && run.human.next_chores[0].task == c.chore.task, c.resumes);
    }
}

TEST(DiviveHuman, BringsWarmWashingHome) {
    TestRun run(0);
    run.level.suspicion_speed = 0;
    ASSERT_TRUE(run.until([&] { return run.heard["beep"] == 1; }, 25));
    EXPECT_FALSE(run.is_dryer_running);
    ASSERT_TRUE(run.until([&] { return run.heard["fwump"] == 1; }, 10));
    EXPECT_TRUE(run.is_dryer_running);
    EXPECT_EQ(run.spots[run.home_spot].warmth, 1);
    EXPECT_GT(run.fip.buried_left, 0) << "the washing lands on the Fip";
    EXPECT_TRUE(run.is_ducked());
}

TEST(DiviveFip, DashesOnAFlatSwipe) {
    struct Case {
        Vec2 way;
        bool dashes;
    };
    for (const Case& c : {Case{{43, 30}, true}, {{43, 40}, false}, {{41, 0}, false}, {{-43, 0}, true}}) {
        TestRun run(2);
        run.touch(Run::TouchPhase::down, {100, 300});
        run.touch(Run::TouchPhase::move, Vec2{100, 300} + c.way);
        EXPECT_EQ(run.fip.dash.has_value(), c.dashes) << c.way.x << ", " << c.way.y;
    }
    // While a second finger is down elsewhere, the first one may tremble without making the Fip run.
    TestRun run(2);
    run.touch(Run::TouchPhase::down, {60, 300}, 1);
    run.touch(Run::TouchPhase::down, {300, 300}, 2);
    run.touch(Run::TouchPhase::move, {61, 300}, 1);
    EXPECT_FALSE(run.fip.dash);
    run.touch(Run::TouchPhase::up, {61, 300}, 1);
    EXPECT_TRUE(run.is_ducked()) << "the second finger is still down";
    run.touch(Run::TouchPhase::move, {250, 300}, 2);
    EXPECT_TRUE(run.fip.dash) << "the second finger swipes from where it came down";
}

TEST(DiviveFip, LooksOutWhenThePlayingFingerLiftsWhileAThumbHoldsThePhone) {
    struct Case {
        double first_x, second_x;  // where the two fingers come down
        int frames;                // number of frames for which the second finger stays
        bool is_hidden;            // whether the Fip is still hidden after that
    };
    for (const Case& c : {
             Case{5, 200, 10, false},
             Case{200, 5, 10, true},
             Case{200, 395, 300, true},
             // Both fingers are near the edge. Then a brief touch doesn't expose the Fip.
             Case{30, 380, 80, false},
             Case{30, 380, 60, true},
         }) {
        SCOPED_TRACE(testing::Message() << c.first_x << " " << c.second_x << " " << c.frames);
        TestRun run(2);
        run.set_chore({.task = Task::fold, .seconds = 99});
        run.touch(Run::TouchPhase::down, {c.first_x, 250}, 7);
        run.frames(100);
        run.touch(Run::TouchPhase::down, {c.second_x, 250});
        run.frames(c.frames);
        run.touch(Run::TouchPhase::up, {c.second_x, 250});
        EXPECT_EQ(run.is_ducked(), c.is_hidden);
    }
}

TEST(DiviveFip, HidesAgainAfterATheftWhileAnotherFingerRests) {
    TestRun run(2);
    run.set_chore({.task = Task::fold, .seconds = 99});
    run.put_sock(run.fip.spot, 1);
    const Vec2 sock = run.socks.back().at;
    run.frames(30);
    run.touch(Run::TouchPhase::down, {200, 250}, 1);
    run.touch(Run::TouchPhase::down, sock, 2);
    EXPECT_FALSE(run.is_ducked()) << "the paw reaches for the sock";
    run.touch(Run::TouchPhase::up, sock, 2);
    run.frames(60);
    EXPECT_EQ(run.socks_caught, 1);
    EXPECT_TRUE(run.is_ducked());
    run.put_sock(run.fip.spot, 1);
    run.touch(Run::TouchPhase::down, sock, 2);
    run.touch(Run::TouchPhase::up, {200, 250}, 1);
    run.frames(60);
    EXPECT_FALSE(run.is_ducked()) << "the finger that has tapped a sock doesn't hide the Fip";
}

TEST(DiviveFip, SnatchesSocks) {
    TestRun run(2);
    run.set_chore({.task = Task::fold, .seconds = 99});
    run.fip.spot = 0;
    const int id = run.put_sock(2, 1);
    run.socks.back().seconds_left = 1.6;  // The sock would disappear while the paw is on its way.
    run.touch(Run::TouchPhase::down, run.socks.back().at + Vec2{0, 40});
    run.touch(Run::TouchPhase::up, {});
    EXPECT_FALSE(run.is_ducked());
    ASSERT_TRUE(run.until([&] { return run.fip.snatch.has_value(); }, 2));
    EXPECT_EQ(run.fip.spot, 2u);
    EXPECT_EQ(run.fip.snatch->sock.id, id);
    const double began = run.play_t;
    ASSERT_TRUE(run.until([&] { return run.socks_caught == 1; }, 1));
    EXPECT_NEAR(run.play_t - began, 0.28, 0.02);
    EXPECT_EQ(run.heard["sock1"], 1);

    const int next = run.put_sock(2, -1);
    ASSERT_TRUE(run.until([&] { return !run.fip.snatch; }, 1));
    run.touch(Run::TouchPhase::down, run.socks.back().at - Vec2{0, 50});
    EXPECT_TRUE(run.is_ducked()) << "too far from the sock";
    run.frames(to_int(60 * run.level.sock_seconds) + 1);
    const auto is_next = [&](const Sock& sock) { return sock.id == next; };
    EXPECT_TRUE(std::none_of(run.socks.begin(), run.socks.end(), is_next)) << "the sock has disappeared";
    EXPECT_EQ(run.socks_caught, 1);
}

TEST(DiviveFip, NodsOffWhereItIsWarmAndTucksItsTailIn) {
    TestRun run(4);
    run.level.tail_slips = run.level.squeak_chance = 0;
    run.set_chore({.task = Task::fold, .seconds = 99});
    run.duck();
    run.until([&] { return run.fip.ducked_seconds > 0.9; });
    EXPECT_GT(run.purr_volume(), 0);
    ASSERT_TRUE(run.until([&] { return run.fip.nap_left > 0; }, 12));
    EXPECT_NEAR(run.play_t, 8.4, 0.4);
    EXPECT_EQ(run.visibility(), 1);
    run.touch(Run::TouchPhase::up, {});
    run.duck();
    EXPECT_TRUE(run.is_ducked()) << "a touch wakes the Fip";

    run.fip.is_tail_out = true;
    EXPECT_EQ(run.visibility(), 0.6);
    run.touch(Run::TouchPhase::up, {});
    run.touch(Run::TouchPhase::down, run.tail_tip(run.fip_spot()) + Vec2{30, 30});
    EXPECT_TRUE(run.is_ducked());
    EXPECT_EQ(run.visibility(), 0);
}

TEST(Divive, EndsInATowel) {
    for (const bool lasts : {true, false}) {
        TestRun run(1);
        if (lasts) run.win_now();
        else run.fail_now();
        const double time_left = run.time_left();
        ASSERT_TRUE(run.until([&] { return run.finale->since_arrival.has_value(); }, 3.1));
        const double arrived_at = run.t;
        EXPECT_EQ(run.human.at.x, 288 - 40);
        ASSERT_TRUE(run.until([&] { return run.finale->has_popped_out(); }));
        EXPECT_NEAR(run.t - arrived_at, 0.55, 0.03);
        EXPECT_GT(run.purr_volume(), 0);
        ASSERT_TRUE(run.until([&] { return run.phase == Run::Phase::end; }));
        EXPECT_NEAR(run.t - arrived_at, 2.4, 0.03);
        EXPECT_EQ(run.time_left(), time_left);
        ASSERT_TRUE(run.until([&] { return !run.results.empty(); }));
        EXPECT_NEAR(run.t - arrived_at, 3.8, 0.04);
        EXPECT_EQ(run.results[0].stars, lasts ? 3 : 0);
    }
}

TEST(Divive, PaysForSocksWarmthAndStars) {
    struct Case {
        int level, times_found, socks;
        double cosy_seconds;
        int stars, biscuits;
    };
    for (const Case& c : {Case{0, 0, 4, 30, 3, 24}, {0, 1, 2, 5, 1, 10}, {5, 0, 9, 40, 3, 34}, {2, 3, 4, 13, 0, 6}}) {
        TestRun run(c.level);
        run.times_found = c.times_found;
        run.socks_caught = c.socks;
        run.cosy_seconds = c.cosy_seconds;
        if (c.times_found >= run.level.lives) run.set_chore({.task = Task::found_fip, .seconds = 0.1});
        else run.play_t = run.level.time_limit;
        ASSERT_TRUE(run.until([&] { return run.finale.has_value(); }));
        run.stop();  // A player who leaves during the closing scene keeps the result.
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0].stars, c.stars);
        EXPECT_EQ(run.results[0].biscuits, c.biscuits);
        EXPECT_FALSE(run.results[0].quit);
    }
    TestRun run(0);
    run.socks_caught = 2;
    run.quit();
    EXPECT_EQ(run.results[0].biscuits, 3);
    EXPECT_TRUE(run.results[0].quit);
}

TEST(Divive, TheBuiltInPlayerLastsAndStealsSocks) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        int lasted = 0, socks = 0;
        for (uint32_t seed = 1; seed <= 10; seed++) {
            TestRun run(level, seed, true);
            ASSERT_TRUE(run.until([&] { return !run.results.empty(); }, 120));
            lasted += run.ending->won;
            socks += run.socks_caught;
        }
        EXPECT_GE(lasted, 8) << level;
        EXPECT_GE(socks, 10 * LEVELS[level].sock_goal) << level;
    }
}

}  // namespace
}  // namespace tuft::basket_case
