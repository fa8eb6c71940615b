// Deradodo Vadavod as it is played: the house, how high a leap goes, what is heard, and what a night pays.
#include <gtest/gtest.h>

#include "games/deradodo_vadavod/rules.h"
#include "support/played.h"

namespace tuft::deradodo_vadavod {
namespace {

using State = NightRun::State;

struct Night : Played<NightRun> {
    explicit Night(int level, bool running = true) : Played({.level_index = level, .seed = 5}) {
        if (running) be_ready();
    }
    // One sub-step. Nothing teaches here, so time doesn't slow down.
    void tick(int n = 1) {
        while (n-- > 0) {
            tutorial = false;
            slow = 1;
            advance_frame(1.0 / 120);
        }
    }
    void down(Vec2 at = {200, 448}, int finger = 1) { touch(TouchPhase::down, {finger, at}); }
    void move(Vec2 at, int finger = 1) { touch(TouchPhase::move, {finger, at}); }
    void up(int finger = 1) { touch(TouchPhase::up, {finger, {}}); }
    void swipe() { down(); move({200, 500}); }
    // Puts it so far before a place, at full speed.
    void run_up(double x, double before = 0) {
        put_at(x - before);
        fip.speed = level.speed;
    }
    const Thing& thing(Thing::Kind kind) const {
        return *std::find_if(hall.things.begin(), hall.things.end(), [=](const Thing& thing) { return thing.kind == kind; });
    }
};

TEST(NightHouse, IsBuiltFromItsLines) {
    struct Case {
        size_t cells, shoes, toys, baskets, boards, coats, rugs, treats;
        Vec2 below_bed;
        size_t decor;
    };
    constexpr Case CASES[] = {
        {88, 4, 3, 0, 0, 0, 2, 18, {1260, 530}, 26},   {99, 3, 3, 3, 0, 0, 3, 19, {2020, 530}, 28},
        {105, 3, 2, 2, 12, 0, 2, 23, {2260, 530}, 30}, {114, 3, 2, 1, 7, 4, 1, 27, {2500, 530}, 27},
        {97, 2, 2, 1, 6, 1, 1, 21, {1700, 440}, 16},   {138, 3, 3, 3, 14, 3, 1, 37, {2780, 440}, 31},
    };
    for (int level = 0; level < 6; level++) {
        SCOPED_TRACE(level);
        const Hall hall(LEVELS[level]);
        const Case& is = CASES[level];
        size_t kinds[5] = {};
        for (const Thing& thing : hall.things) kinds[thing.kind]++;
        EXPECT_EQ(hall.steps.size(), is.cells);
        EXPECT_EQ(kinds[Thing::shoe], is.shoes);
        EXPECT_EQ(kinds[Thing::toy], is.toys);
        EXPECT_EQ(kinds[Thing::basket], is.baskets);
        EXPECT_EQ(kinds[Thing::board], is.boards);
        EXPECT_EQ(kinds[Thing::coats], is.coats);
        EXPECT_EQ(hall.rugs.size(), is.rugs);
        EXPECT_EQ(hall.treats.size(), is.treats);
        EXPECT_EQ(hall.below_bed, is.below_bed);
        EXPECT_EQ(House(hall).decor.size(), is.decor);
    }
    const Hall stairs(LEVELS[4]);
    for (const auto& [x, floor] : {std::pair{-5.0, 530.0}, {1300.0, 440.0}, {2420.0, 530.0}, {1e300, 530.0}, {NAN, 530.0}}) EXPECT_EQ(stairs.floor_at(x), floor) << x;
    Level down = LEVELS[0];
    down.floor = "\\/";
    EXPECT_EQ(Hall(down).steps, (std::vector{0, 1})) << "nothing lies below the floor";
}

TEST(NightHouse, IsFurnishedAlikeInEveryRun) {
    const House house{Hall(LEVELS[0])};
    constexpr Decor FIRST[] = {
        {.kind = Decor::window, .x = 200, .radiator = true}, {.kind = Decor::picture, .x = 453.813, .look = 1}, {.kind = Decor::nightlight, .x = 493.813},
        {.kind = Decor::picture, .x = 663.402, .small = true}, {.kind = Decor::plant, .x = 733.402}, {.kind = Decor::window, .x = 867.454},
    };
    for (size_t i = 0; i < std::size(FIRST); i++) {
        const Decor &is = house.decor[i], &told = FIRST[i];
        EXPECT_NEAR(is.x, told.x, 1e-6);
        EXPECT_EQ(std::tie(is.kind, is.look, is.radiator, is.small), std::tie(told.kind, told.look, told.radiator, told.small)) << i;
    }
    using enum Room::Kind;
    constexpr Room::Kind ROOMS[] = {landing, bath, landing, boxes, bedroom, boxes, bath, study, landing, bath, study, landing};
    ASSERT_EQ(house.rooms.size(), std::size(ROOMS));
    for (size_t i = 0; i < std::size(ROOMS); i++) EXPECT_EQ(house.rooms[i].kind, ROOMS[i]) << i;
    EXPECT_EQ(house.human_x, 1260 - 96);
}

TEST(NightLeap, GoesAsHighAsItIsHeld) {
    struct Case {
        int held;  // sub-steps
        double high;
        int thumps;
    };
    for (const Case& c : {Case{0, 75.78, 0}, {11, 103.64, 0}, {12, 105.92, 1}, {60, 138.90, 1}}) {
        Night p(0);
        p.run_up(500);
        p.down();
        if (c.held == 0) p.up();
        p.tick();
        double least = p.fip.at.y;
        for (int i = 1; !p.fip.on_ground; i++) {
            if (i == c.held) p.up();
            p.tick();
            least = std::min(least, p.fip.at.y);
        }
        EXPECT_NEAR(530 - least, c.high, 0.01) << c.held;
        EXPECT_EQ(p.thumps, c.thumps) << c.held;
    }
    Night landing(4);  // there the ceiling is near
    landing.run_up(1500);
    landing.down();
    landing.tick(40);
    EXPECT_EQ(landing.fip.highest, 316);
}

TEST(NightLeap, ForgivesWhoIsEarlyOrLate) {
    for (const auto& [steps, leaps] : {std::pair{14, true}, {20, false}}) {  // before it lands
        Night p(0);
        p.run_up(500);
        p.fip.at.y = 400, p.fip.on_ground = false;
        while (530 - p.fip.at.y > p.fip.fall_speed * steps / 120) p.tick();
        p.down();
        p.up();
        p.tick(22);
        EXPECT_EQ(p.heard["hop"], leaps) << steps;
    }
    for (const auto& [steps, leaps] : {std::pair{8, true}, {12, false}}) {  // after the edge of a basket
        Night p(1);
        const Thing& basket = p.thing(Thing::basket);
        p.run_up(basket.x1 + 5);
        p.fip.at.y = basket.top;
        p.fip.basket = const_cast<Thing*>(&basket);
        p.until([&] { return !p.fip.on_ground; }, 1);
        p.tick(steps - 1);
        p.down();
        p.tick();
        EXPECT_EQ(p.heard["hop"], leaps) << steps;
    }
}

TEST(NightSwipe, SlinksOrDives) {
    for (const auto& [steps, dives] : {std::pair{0, false}, {8, false}, {16, true}}) {
        Night p(0);
        p.run_up(600);
        p.down();
        p.tick(steps);
        p.move({200, 469});
        EXPECT_FALSE(p.fip.slinks) << "a finger trembles";
        p.move({200, 480});
        EXPECT_TRUE(p.fip.slinks);
        EXPECT_EQ(p.fip.dives, dives) << steps;
        EXPECT_EQ(p.fip.on_ground, !dives) << steps;
        p.tick(60);
        EXPECT_TRUE(p.fip.slinks) << "as long as the finger stays";
        p.up();
        p.tick(2);
        EXPECT_FALSE(p.fip.slinks);
        EXPECT_EQ(p.noise, 0);
    }
    Night early(0, false);  // before it sets off
    early.swipe();
    ASSERT_TRUE(early.until([&] { return early.state == State::runs; }, 2));
    early.tick(2);
    EXPECT_TRUE(early.fip.slinks);
    EXPECT_EQ(early.heard["hop"], 0);
}

// How loud each thing is, and that nobody hears who does it right.
TEST(NightNoise, ComesFromWhatIsKnockedOrCreaks) {
    enum Does { runs, slinks, leaps };
    struct Case {
        const char* what;
        int level;
        Thing::Kind kind;
        Does does;
        double noise;
        const char* sound;
    };
    const Case cases[] = {
        {"shoe", 0, Thing::shoe, runs, 30, "crash"},          {"shoe", 0, Thing::shoe, leaps, 0, ""},    {"toy", 0, Thing::toy, runs, 33, "squeak"},
        {"basket", 1, Thing::basket, runs, 36, "rustle"},     {"coats", 3, Thing::coats, slinks, 0, ""}, {"coats", 3, Thing::coats, runs, 0.7 * 32, "rustle"},
        {"coats", 3, Thing::coats, leaps, 0.7 * 32, "rustle"}, {"board", 2, Thing::board, slinks, 0, ""}, {"board", 2, Thing::board, runs, 16, "creak"},
        {"board", 2, Thing::board, leaps, 0, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.what) + " " + std::to_string(c.does));
        Night p(c.level);
        const Thing& thing = p.thing(c.kind);
        p.run_up(thing.x0, 40);
        if (c.does == slinks) p.swipe();
        if (c.does == leaps) {
            p.down();
            p.up();
        }
        while (p.fip.at.x < thing.x0 + 38 && p.loudest == 0) p.tick();
        EXPECT_NEAR(p.loudest, c.noise, 1e-9);
        if (*c.sound) {
            EXPECT_EQ(p.heard[c.sound], 1);
        }
    }
    Night p(0);  // a shoe near the human's bed
    p.run_up(33 * 40);
    while (p.noise == 0) p.tick();
    EXPECT_EQ(p.loudest, 54);
    EXPECT_TRUE(p.rings[0].loud);
    const double before = p.noise;
    p.tick(60);
    EXPECT_NEAR(before - p.noise, 4.5, 1e-9);
}

// A shoe that wakes the human: it comes to lie on its sole or the other way up, and the Fip gets over its stumble before it looks around.
TEST(NightNoise, LeavesNothingHalfway) {
    for (const double spin : {6.0, 8.5, 11.0}) {
        Night p(0);
        Thing& shoe = p.hall.things.front();
        p.noise = 90;
        p.run_up(shoe.x0, 40);
        while (p.state == State::runs) p.tick();
        shoe.spin = spin;
        EXPECT_GT(p.fip.stumbles, 0);
        p.tick(240);
        EXPECT_LE(p.fip.stumbles, 0);
        EXPECT_EQ(p.fip.dir, -1);
        EXPECT_NEAR(std::sin(shoe.turn), 0, 0.01);
    }
}

TEST(NightRunEnds, PaysAsItWent) {
    struct Case {
        const char* what;
        void (*ends)(Night&);
        GameResult result;
    };
    const Case cases[] = {
        {"home", [](Night& p) { p.win_now(); }, {.stars = 3, .biscuits = 27}},
        {"home after a crash", [](Night& p) { p.crashes = 1; p.win_now(); }, {.stars = 2, .biscuits = 24}},
        {"left on its way into bed", [](Night& p) { p.win_now(); p.frames(30); p.quit(); }, {.stars = 3, .biscuits = 27}},
        {"woke", [](Night& p) { p.fail_now(); }, {.stars = 0, .biscuits = 18}},
        {"left", [](Night& p) { p.quit(); }, {.stars = 0, .biscuits = 9, .quit = true}},
        {"stopped", [](Night& p) { p.stop(); }, {.stars = 0, .biscuits = 9, .quit = true}},
    };
    for (const Case& c : cases) {
        Night p(0);
        for (Treat& treat : p.hall.treats) treat.eaten = true;
        p.biscuits_earned = 18;
        c.ends(p);
        p.frames(6 * 60);
        p.stop();
        ASSERT_EQ(p.results.size(), 1u) << c.what;
        EXPECT_EQ(p.results[0].stars, c.result.stars) << c.what;
        EXPECT_EQ(p.results[0].biscuits, c.result.biscuits) << c.what;
        EXPECT_EQ(p.results[0].quit, c.result.quit) << c.what;
    }
}

TEST(NightStage, StandsLowOnTallScreens) {
    struct Case {
        double w, h, scale, top, display;
    };
    for (const Case& c : {Case{800, 1600, 2, -112, -108}, {600, 640, 1, 0, 0}, {400, 640, 1, 0, 0}}) {
        Night p(0);
        p.resize(c.w, c.h);
        EXPECT_EQ(p.fit.scale, c.scale);
        EXPECT_NEAR(p.fit.view.y, c.top, 1e-9);
        EXPECT_NEAR(p.fit.hud_top, c.display, 1e-9);
    }
}

// A newcomer who doesn't know what to do has time to see it, before each thing anew.
TEST(NightLesson, SlowsDownUntilTheFirstLeap) {
    Night p(0);
    ASSERT_TRUE(p.until([&] { return p.slow < 0.4; }, 10));
    EXPECT_EQ(p.crashes, 0);
    ASSERT_TRUE(p.until([&] { return p.crashes == 1; }, 10));
    ASSERT_TRUE(p.until([&] { return p.slow > 0.95; }, 10));
    ASSERT_TRUE(p.until([&] { return p.slow < 0.4; }, 10));
    p.down();
    ASSERT_TRUE(p.until([&] { return p.slow > 0.95; }, 1));
    EXPECT_EQ(p.crashes, 1);
}

// Whatever takes the finger away ends a slink and begins no leap.
TEST(NightTouch, NothingGetsStuck) {
    for (const auto takes_away : {+[](Night& p) { p.touch(Run::TouchPhase::cancel, {1, {}}); }, +[](Night& p) { p.pause(); p.frames(30); p.resume(); },
                                  +[](Night& p) { p.resize(700, 700); }}) {
        Night p(0);
        p.run_up(500);
        p.swipe();
        p.down({100, 400}, 2);
        p.tick(80);
        takes_away(p);
        p.tick(2);
        EXPECT_FALSE(p.fip.slinks);
        EXPECT_EQ(p.heard["hop"], 0);
    }
}

TEST(NightTouch, AThumbThatRestsStopsNoLeap) {
    Night p(0);
    p.run_up(500);
    p.down({100, 448}, 1);
    p.tick(120);
    ASSERT_TRUE(p.fip.on_ground);
    p.down({300, 448}, 2);
    p.tick(2);
    EXPECT_EQ(p.heard["hop"], 2);
}

TEST(NightRunPlayed, TheBuiltInPlayerComesHomeAtAnyRate) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        std::optional<Ending> first;
        for (const double fps : {60.0, 120.0, 37.0}) {
            NightRun run({.level_index = level, .hosted = true, .demo = true, .seed = 1});
            for (int i = 0; i < 90 * fps && !run.has_reported(); i++) run.advance_frame(1 / fps);
            ASSERT_TRUE(run.has_reported()) << level;
            EXPECT_TRUE(run.ending->won) << level;
            EXPECT_GT(run.purr_volume(), 0);
            if (!first) first = run.ending;
            EXPECT_EQ(run.ending, first) << "level " << level << " at " << fps;
        }
    }
}

}  // namespace
}  // namespace tuft::deradodo_vadavod
