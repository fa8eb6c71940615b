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
    TestRun p(0, 1);
    ASSERT_TRUE(p.until([&] { return p.human.is(Task::hum); }, 4));
    EXPECT_EQ(p.human.chore.seconds, 1.7);
    ASSERT_EQ(p.human.next_chores.size(), 3u);
    EXPECT_NEAR(p.human.next_chores[0].seconds, 1.7485, 1e-4);
    EXPECT_EQ(p.human.next_chores[1].to, (Vec2{WASHER_X, WORK_Y}));
    EXPECT_NEAR(p.human.next_chores[2].seconds, 3.2891, 1e-4);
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
        TestRun p(c.level);
        p.level.tail_slips = p.level.squeak_chance = 0;
        if (c.is_ducked) p.duck();
        p.fip.is_tail_out = c.is_tail_out;
        p.look_at(p.fip_x() + c.gaze_offset);
        EXPECT_EQ(p.until([&] { return p.times_found > 0; }, 8), c.seconds > 0) << c.name;
        EXPECT_NEAR(p.play_t, c.seconds > 0 ? c.seconds : 8, 0.02) << c.name;
    }
}

TEST(DiviveHuman, SearchesASpot) {
    // The human's hands reach the Fip after 0.585 seconds, unless it has run away by then.
    constexpr double NEVER = 9;
    for (const double leaves_at : {0.5, 0.56, 0.62, NEVER}) {
        const bool is_found = leaves_at > 0.585;
        TestRun p(1);
        p.level.tail_slips = 0;
        p.duck();
        p.search(p.fip.spot);
        ASSERT_TRUE(p.until([&] { return p.human.is(Task::rummage); }));
        EXPECT_EQ(p.times_found, 0);
        p.until([&] { return p.human.t >= leaves_at; }, 1.2);
        if (leaves_at < NEVER) p.swipe(-1);
        p.until([&] { return p.times_found > 0; }, 1);
        EXPECT_EQ(p.times_found, is_found) << leaves_at;
        EXPECT_EQ(p.fip.hat, is_found ? Fip::jumper : Fip::none) << leaves_at;
    }
}

TEST(DiviveHuman, BreaksOffWhenTheBasketSqueaks) {
    struct Case {
        Chore chore;
        bool responds;     // whether the human breaks off the chore to look round
        bool resumes;      // whether they resume it afterwards
        double load = 0;   // as in Human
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
        TestRun p(2);
        p.level.squeak_chance = 1;
        p.set_chores({c.chore, {.task = Task::fold, .seconds = 7}});
        p.human.load = c.load;
        p.duck();
        EXPECT_EQ(p.heard["squeak"], 1);
        EXPECT_EQ(p.human.is(Task::hum), c.responds);
        if (!c.responds) continue;
        ASSERT_TRUE(p.until([&] { return p.human.is(Task::look); }, 0.4));
        EXPECT_EQ(p.human.gaze_targets.front(), p.fip_spot().x);
        EXPECT_EQ(p.human.next_chores.size(), c.resumes ? 2u : 0u);
        EXPECT_EQ(!p.human.next_chores.empty() && p.human.next_chores[0].task == c.chore.task, c.resumes);
    }
}

TEST(DiviveHuman, BringsWarmWashingHome) {
    TestRun p(0);
    p.level.suspicion_speed = 0;
    ASSERT_TRUE(p.until([&] { return p.heard["beep"] == 1; }, 25));
    EXPECT_FALSE(p.is_dryer_running);
    ASSERT_TRUE(p.until([&] { return p.heard["fwump"] == 1; }, 10));
    EXPECT_TRUE(p.is_dryer_running);
    EXPECT_EQ(p.spots[p.home_spot].warmth, 1);
    EXPECT_GT(p.fip.buried_left, 0) << "the washing lands on the Fip";
    EXPECT_TRUE(p.is_ducked());
}

TEST(DiviveFip, DashesOnAFlatSwipe) {
    struct Case {
        Vec2 way;
        bool dashes;
    };
    for (const Case& c : {Case{{43, 30}, true}, {{43, 40}, false}, {{41, 0}, false}, {{-43, 0}, true}}) {
        TestRun p(2);
        p.touch(Run::TouchPhase::down, {100, 300});
        p.touch(Run::TouchPhase::move, Vec2{100, 300} + c.way);
        EXPECT_EQ(p.fip.dash.has_value(), c.dashes) << c.way.x << ", " << c.way.y;
    }
    // While a second finger is down elsewhere, the first one may tremble without making the Fip run.
    TestRun p(2);
    p.touch(Run::TouchPhase::down, {60, 300}, 1);
    p.touch(Run::TouchPhase::down, {300, 300}, 2);
    p.touch(Run::TouchPhase::move, {61, 300}, 1);
    EXPECT_FALSE(p.fip.dash);
    p.touch(Run::TouchPhase::up, {61, 300}, 1);
    EXPECT_TRUE(p.is_ducked()) << "the second finger is still down";
    p.touch(Run::TouchPhase::move, {250, 300}, 2);
    EXPECT_TRUE(p.fip.dash) << "the second finger swipes from where it came down";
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
        TestRun p(2);
        p.set_chore({.task = Task::fold, .seconds = 99});
        p.touch(Run::TouchPhase::down, {c.first_x, 250}, 7);
        p.frames(100);
        p.touch(Run::TouchPhase::down, {c.second_x, 250});
        p.frames(c.frames);
        p.touch(Run::TouchPhase::up, {c.second_x, 250});
        EXPECT_EQ(p.is_ducked(), c.is_hidden);
    }
}

TEST(DiviveFip, HidesAgainAfterATheftWhileAnotherFingerRests) {
    TestRun p(2);
    p.set_chore({.task = Task::fold, .seconds = 99});
    p.put_sock(p.fip.spot, 1);
    const Vec2 sock = p.socks.back().at;
    p.frames(30);
    p.touch(Run::TouchPhase::down, {200, 250}, 1);
    p.touch(Run::TouchPhase::down, sock, 2);
    EXPECT_FALSE(p.is_ducked()) << "the paw reaches for the sock";
    p.touch(Run::TouchPhase::up, sock, 2);
    p.frames(60);
    EXPECT_EQ(p.socks_caught, 1);
    EXPECT_TRUE(p.is_ducked());
    p.put_sock(p.fip.spot, 1);
    p.touch(Run::TouchPhase::down, sock, 2);
    p.touch(Run::TouchPhase::up, {200, 250}, 1);
    p.frames(60);
    EXPECT_FALSE(p.is_ducked()) << "the finger that has tapped a sock doesn't hide the Fip";
}

TEST(DiviveFip, SnatchesSocks) {
    TestRun p(2);
    p.set_chore({.task = Task::fold, .seconds = 99});
    p.fip.spot = 0;
    const int id = p.put_sock(2, 1);
    p.socks.back().seconds_left = 1.6;  // The sock would disappear while the paw is on its way.
    p.touch(Run::TouchPhase::down, p.socks.back().at + Vec2{0, 40});
    p.touch(Run::TouchPhase::up, {});
    EXPECT_FALSE(p.is_ducked());
    ASSERT_TRUE(p.until([&] { return p.fip.snatch.has_value(); }, 2));
    EXPECT_EQ(p.fip.spot, 2u);
    EXPECT_EQ(p.fip.snatch->sock.id, id);
    const double began = p.play_t;
    ASSERT_TRUE(p.until([&] { return p.socks_caught == 1; }, 1));
    EXPECT_NEAR(p.play_t - began, 0.28, 0.02);
    EXPECT_EQ(p.heard["sock1"], 1);

    const int next = p.put_sock(2, -1);
    ASSERT_TRUE(p.until([&] { return !p.fip.snatch; }, 1));
    p.touch(Run::TouchPhase::down, p.socks.back().at - Vec2{0, 50});
    EXPECT_TRUE(p.is_ducked()) << "too far from the sock";
    p.frames(to_int(60 * p.level.sock_seconds) + 1);
    const auto is_next = [&](const Sock& sock) { return sock.id == next; };
    EXPECT_TRUE(std::none_of(p.socks.begin(), p.socks.end(), is_next)) << "the sock has disappeared";
    EXPECT_EQ(p.socks_caught, 1);
}

TEST(DiviveFip, NodsOffWhereItIsWarmAndTucksItsTailIn) {
    TestRun p(4);
    p.level.tail_slips = p.level.squeak_chance = 0;
    p.set_chore({.task = Task::fold, .seconds = 99});
    p.duck();
    p.until([&] { return p.fip.ducked_seconds > 0.9; });
    EXPECT_GT(p.purr_volume(), 0);
    ASSERT_TRUE(p.until([&] { return p.fip.nap_left > 0; }, 12));
    EXPECT_NEAR(p.play_t, 8.4, 0.4);
    EXPECT_EQ(p.visibility(), 1);
    p.touch(Run::TouchPhase::up, {});
    p.duck();
    EXPECT_TRUE(p.is_ducked()) << "a touch wakes the Fip";

    p.fip.is_tail_out = true;
    EXPECT_EQ(p.visibility(), 0.6);
    p.touch(Run::TouchPhase::up, {});
    p.touch(Run::TouchPhase::down, p.tail_tip(p.fip_spot()) + Vec2{30, 30});
    EXPECT_TRUE(p.is_ducked());
    EXPECT_EQ(p.visibility(), 0);
}

TEST(Divive, EndsInATowel) {
    for (const bool lasts : {true, false}) {
        TestRun p(1);
        if (lasts) p.win_now();
        else p.fail_now();
        const double time_left = p.time_left();
        ASSERT_TRUE(p.until([&] { return p.finale->since_arrival.has_value(); }, 3.1));
        const double arrived_at = p.t;
        EXPECT_EQ(p.human.at.x, 288 - 40);
        ASSERT_TRUE(p.until([&] { return p.finale->has_popped_out(); }));
        EXPECT_NEAR(p.t - arrived_at, 0.55, 0.03);
        EXPECT_GT(p.purr_volume(), 0);
        ASSERT_TRUE(p.until([&] { return p.phase == Run::Phase::end; }));
        EXPECT_NEAR(p.t - arrived_at, 2.4, 0.03);
        EXPECT_EQ(p.time_left(), time_left);
        ASSERT_TRUE(p.until([&] { return !p.results.empty(); }));
        EXPECT_NEAR(p.t - arrived_at, 3.8, 0.04);
        EXPECT_EQ(p.results[0].stars, lasts ? 3 : 0);
    }
}

TEST(Divive, PaysForSocksWarmthAndStars) {
    struct Case {
        int level, times_found, socks;
        double cosy_seconds;
        int stars, biscuits;
    };
    for (const Case& c : {Case{0, 0, 4, 30, 3, 24}, {0, 1, 2, 5, 1, 10}, {5, 0, 9, 40, 3, 34}, {2, 3, 4, 13, 0, 6}}) {
        TestRun p(c.level);
        p.times_found = c.times_found;
        p.socks_caught = c.socks;
        p.cosy_seconds = c.cosy_seconds;
        if (c.times_found >= p.level.lives) p.set_chore({.task = Task::found_fip, .seconds = 0.1});
        else p.play_t = p.level.time_limit;
        ASSERT_TRUE(p.until([&] { return p.finale.has_value(); }));
        p.stop();  // A player who leaves during the closing scene keeps the result.
        ASSERT_EQ(p.results.size(), 1u);
        EXPECT_EQ(p.results[0].stars, c.stars);
        EXPECT_EQ(p.results[0].biscuits, c.biscuits);
        EXPECT_FALSE(p.results[0].quit);
    }
    TestRun p(0);
    p.socks_caught = 2;
    p.quit();
    EXPECT_EQ(p.results[0].biscuits, 3);
    EXPECT_TRUE(p.results[0].quit);
}

TEST(Divive, TheBuiltInPlayerLastsAndStealsSocks) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        int lasted = 0, socks = 0;
        for (uint32_t seed = 1; seed <= 10; seed++) {
            TestRun p(level, seed, true);
            ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 120));
            lasted += p.ending->won;
            socks += p.socks_caught;
        }
        EXPECT_GE(lasted, 8) << level;
        EXPECT_GE(socks, 10 * LEVELS[level].sock_goal) << level;
    }
}

}  // namespace
}  // namespace tuft::basket_case
