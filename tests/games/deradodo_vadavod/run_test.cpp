// Tests for the rules of Deradodo Vadavod: the hall and its decoration, leaps, slinking, noise, and the end of a level.
#include <gtest/gtest.h>

#include "games/deradodo_vadavod/rules.h"
#include "support/played.h"

namespace tuft::deradodo_vadavod {
namespace {

using State = NightRun::State;

struct Night : Played<NightRun> {
    explicit Night(int level, bool starts_running = true) : Played({.level_index = level, .seed = 5}) {
        if (starts_running) start_running_now();
    }
    // Advances the run by steps of 1/120 second, without the tutorial's slow motion.
    void tick(int steps = 1) {
        for (int i = 0; i < steps; i++) {
            in_tutorial = false;
            time_factor = 1;
            advance_frame(1.0 / 120);
        }
    }
    void down(Vec2 at = {200, 448}, int finger = 1) { touch(TouchPhase::down, {finger, at}); }
    void move(Vec2 at, int finger = 1) { touch(TouchPhase::move, {finger, at}); }
    void up(int finger = 1) { touch(TouchPhase::up, {finger, {}}); }
    void swipe() {
        down();
        move({200, 500});
    }
    // Places the running Fip `distance` units before `x`.
    void run_up(double x, double distance = 0) {
        place_fip(x - distance);
        fip.speed = level.start_speed;
    }
    // Returns the first thing of this kind in the hall.
    const Thing& thing(Thing::Kind kind) const {
        return *std::find_if(hall.things.begin(), hall.things.end(),
                             [=](const Thing& thing) { return thing.kind == kind; });
    }
};

TEST(NightHouse, IsBuiltFromTheLevelsCharacters) {
    struct Case {
        size_t cells, shoes, toys, baskets, boards, coats, rugs, biscuits;
        Vec2 below_human_bed;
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
        const Case& expected = CASES[level];
        size_t kinds[5] = {};
        for (const Thing& thing : hall.things) kinds[thing.kind]++;
        EXPECT_EQ(hall.steps_up.size(), expected.cells);
        EXPECT_EQ(kinds[Thing::shoe], expected.shoes);
        EXPECT_EQ(kinds[Thing::toy], expected.toys);
        EXPECT_EQ(kinds[Thing::basket], expected.baskets);
        EXPECT_EQ(kinds[Thing::board], expected.boards);
        EXPECT_EQ(kinds[Thing::coats], expected.coats);
        EXPECT_EQ(hall.rugs.size(), expected.rugs);
        EXPECT_EQ(hall.biscuits.size(), expected.biscuits);
        EXPECT_EQ(hall.below_human_bed, expected.below_human_bed);
        EXPECT_EQ(House(hall).decor.size(), expected.decor);
    }
    const Hall stairs(LEVELS[4]);
    constexpr std::pair<double, double> FLOORS[] = {
        {-5, 530}, {1300, 440}, {2420, 530}, {1e300, 530}, {NAN, 530},
    };
    for (const auto& [x, floor] : FLOORS) EXPECT_EQ(stairs.floor_at(x), floor) << x;
    Level starts_with_step_down = LEVELS[0];
    starts_with_step_down.floor = "\\/";
    EXPECT_EQ(Hall(starts_with_step_down).steps_up, (std::vector{0, 1})) << "no floor is below the ground";
}

TEST(NightHouse, HasTheSameDecorationInEveryRun) {
    const House house{Hall(LEVELS[0])};
    constexpr Decor FIRST[] = {
        {.kind = Decor::window, .x = 200, .has_radiator = true},
        {.kind = Decor::picture, .x = 453.813, .variant = 1},
        {.kind = Decor::nightlight, .x = 493.813},
        {.kind = Decor::picture, .x = 663.402, .is_small = true},
        {.kind = Decor::plant, .x = 733.402},
        {.kind = Decor::window, .x = 867.454},
    };
    for (size_t i = 0; i < std::size(FIRST); i++) {
        SCOPED_TRACE(i);
        const Decor &decor = house.decor[i], &expected = FIRST[i];
        EXPECT_NEAR(decor.x, expected.x, 1e-6);
        EXPECT_EQ(decor.kind, expected.kind);
        EXPECT_EQ(decor.variant, expected.variant);
        EXPECT_EQ(decor.has_radiator, expected.has_radiator);
        EXPECT_EQ(decor.is_small, expected.is_small);
    }
    using enum Room::Kind;
    constexpr Room::Kind ROOMS[] = {landing, bath, landing, boxes, bedroom, boxes,
                                    bath, study, landing, bath, study, landing};
    ASSERT_EQ(house.rooms.size(), std::size(ROOMS));
    for (size_t i = 0; i < std::size(ROOMS); i++) EXPECT_EQ(house.rooms[i].kind, ROOMS[i]) << i;
    EXPECT_EQ(house.human_x, 1260 - 96);
}

TEST(NightLeap, IsHigherTheLongerTheFingerStays) {
    struct Case {
        int held_steps;
        double height;
        int thumps;
    };
    for (const Case& test : {Case{0, 75.78, 0}, {11, 103.64, 0}, {12, 105.92, 1}, {60, 138.90, 1}}) {
        SCOPED_TRACE(test.held_steps);
        Night p(0);
        p.run_up(500);
        p.down();
        if (test.held_steps == 0) p.up();
        p.tick();
        double peak_y = p.fip.at.y;
        for (int i = 1; !p.fip.on_ground; i++) {
            if (i == test.held_steps) p.up();
            p.tick();
            peak_y = std::min(peak_y, p.fip.at.y);
        }
        EXPECT_NEAR(530 - peak_y, test.height, 0.01);
        EXPECT_EQ(p.thumps, test.thumps);
    }
    Night upstairs(4);  // at the top of the stairs, the ceiling limits the leap
    upstairs.run_up(1500);
    upstairs.down();
    upstairs.tick(40);
    EXPECT_EQ(upstairs.fip.peak_y, 316);
}

TEST(NightLeap, CountsATapShortlyBeforeLanding) {
    for (const auto& [steps_before_landing, leaps] : {std::pair{14, true}, {20, false}}) {
        Night p(0);
        p.run_up(500);
        p.fip.at.y = 400;
        p.fip.on_ground = false;
        while (530 - p.fip.at.y > p.fip.fall_speed * steps_before_landing / 120) p.tick();
        p.down();
        p.up();
        p.tick(22);
        EXPECT_EQ(p.heard["hop"], leaps) << steps_before_landing;
    }
}

TEST(NightLeap, CountsATapShortlyAfterTheEdgeOfABasket) {
    for (const auto& [steps_after_edge, leaps] : {std::pair{8, true}, {12, false}}) {
        Night p(1);
        const Thing& basket = p.thing(Thing::basket);
        p.run_up(basket.x1 + 5);
        p.fip.at.y = basket.top;
        p.fip.basket = const_cast<Thing*>(&basket);
        p.until([&] { return !p.fip.on_ground; }, 1);
        p.tick(steps_after_edge - 1);
        p.down();
        p.tick();
        EXPECT_EQ(p.heard["hop"], leaps) << steps_after_edge;
    }
}

TEST(NightSwipe, SlinksOrDives) {
    // Every swipe begins with a leap. An early swipe undoes the leap, and a later one makes the Fip dive.
    for (const auto& [steps_until_swipe, dives] : {std::pair{0, false}, {8, false}, {16, true}}) {
        SCOPED_TRACE(steps_until_swipe);
        Night p(0);
        p.run_up(600);
        p.down();
        p.tick(steps_until_swipe);
        p.move({200, 469});
        EXPECT_FALSE(p.fip.is_slinking) << "a small movement is no swipe";
        p.move({200, 480});
        EXPECT_TRUE(p.fip.is_slinking);
        EXPECT_EQ(p.fip.is_diving, dives);
        EXPECT_EQ(p.fip.on_ground, !dives);
        p.tick(60);
        EXPECT_TRUE(p.fip.is_slinking) << "the finger is still down";
        p.up();
        p.tick(2);
        EXPECT_FALSE(p.fip.is_slinking);
        EXPECT_EQ(p.noise, 0);
    }
    Night early(0, false);  // a swipe before the Fip starts running
    early.swipe();
    ASSERT_TRUE(early.until([&] { return early.state == State::running; }, 2));
    early.tick(2);
    EXPECT_TRUE(early.fip.is_slinking);
    EXPECT_EQ(early.heard["hop"], 0);
}

TEST(NightNoise, DependsOnTheObstacleAndTheMove) {
    enum Move { runs, slinks, leaps };
    struct Case {
        int level;
        Thing::Kind kind;
        Move move;
        double noise;
        const char* sound;  // that is heard once; empty if any sound is fine
    };
    const Case cases[] = {
        {0, Thing::shoe, runs, 30, "crash"},
        {0, Thing::shoe, leaps, 0, ""},
        {0, Thing::toy, runs, 33, "squeak"},
        {1, Thing::basket, runs, 36, "rustle"},
        {3, Thing::coats, slinks, 0, ""},
        {3, Thing::coats, runs, 0.7 * 32, "rustle"},
        {3, Thing::coats, leaps, 0.7 * 32, "rustle"},
        {2, Thing::board, slinks, 0, ""},
        {2, Thing::board, runs, 16, "creak"},
        {2, Thing::board, leaps, 0, ""},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE("kind " + std::to_string(test.kind) + ", move " + std::to_string(test.move));
        Night p(test.level);
        const Thing& thing = p.thing(test.kind);
        p.run_up(thing.x0, 40);
        if (test.move == slinks) p.swipe();
        if (test.move == leaps) {
            p.down();
            p.up();
        }
        while (p.fip.at.x < thing.x0 + 38 && p.max_noise == 0) p.tick();
        EXPECT_NEAR(p.max_noise, test.noise, 1e-9);
        if (*test.sound) {
            EXPECT_EQ(p.heard[test.sound], 1);
        }
    }
}

TEST(NightNoise, IsLouderBelowTheHumansBedAndFades) {
    Night p(0);
    p.run_up(33 * 40);
    while (p.noise == 0) p.tick();
    EXPECT_EQ(p.max_noise, 54);
    EXPECT_TRUE(p.noise_rings[0].is_loud);
    const double noise_before = p.noise;
    p.tick(60);
    EXPECT_NEAR(noise_before - p.noise, 4.5, 1e-9);
}

// The human wakes from a kicked shoe. The shoe still comes to rest upright or upside down, and the Fip stops stumbling.
TEST(NightNoise, LetsMovementsEndAfterTheHumanWoke) {
    for (const double spin : {6.0, 8.5, 11.0}) {
        Night p(0);
        Thing& shoe = p.hall.things.front();
        p.noise = 90;
        p.run_up(shoe.x0, 40);
        while (p.state == State::running) p.tick();
        shoe.spin = spin;
        EXPECT_GT(p.fip.stumble_left, 0);
        p.tick(240);
        EXPECT_LE(p.fip.stumble_left, 0);
        EXPECT_EQ(p.fip.dir, -1);
        EXPECT_NEAR(std::sin(shoe.angle), 0, 0.01);
    }
}

TEST(NightRunEnds, GivesStarsAndBiscuits) {
    struct Case {
        const char* name;
        void (*end)(Night&);
        GameResult result;
    };
    const Case cases[] = {
        {"in bed", [](Night& p) { p.win_now(); }, {.stars = 3, .biscuits = 27}},
        {"in bed after a crash", [](Night& p) { p.crashes = 1; p.win_now(); }, {.stars = 2, .biscuits = 24}},
        {"quit on the way into bed", [](Night& p) { p.win_now(); p.frames(30); p.quit(); },
         {.stars = 3, .biscuits = 27}},
        {"the human woke", [](Night& p) { p.fail_now(); }, {.stars = 0, .biscuits = 18}},
        {"quit", [](Night& p) { p.quit(); }, {.stars = 0, .biscuits = 9, .quit = true}},
        {"stopped", [](Night& p) { p.stop(); }, {.stars = 0, .biscuits = 9, .quit = true}},
    };
    for (const Case& test : cases) {
        Night p(0);
        for (FloatingBiscuit& biscuit : p.hall.biscuits) biscuit.is_eaten = true;
        p.biscuits_earned = 18;
        test.end(p);
        p.frames(6 * 60);
        p.stop();
        ASSERT_EQ(p.results.size(), 1u) << test.name;
        EXPECT_EQ(p.results[0].stars, test.result.stars) << test.name;
        EXPECT_EQ(p.results[0].biscuits, test.result.biscuits) << test.name;
        EXPECT_EQ(p.results[0].quit, test.result.quit) << test.name;
    }
}

TEST(NightStage, IsInTheLowerPartOfTallScreens) {
    struct Case {
        double w, h, scale, view_top, hud_top;
    };
    for (const Case& test : {Case{800, 1600, 2, -112, -108}, {600, 640, 1, 0, 0}, {400, 640, 1, 0, 0}}) {
        Night p(0);
        p.resize(test.w, test.h);
        EXPECT_EQ(p.fit.scale, test.scale);
        EXPECT_NEAR(p.fit.view.y, test.view_top, 1e-9);
        EXPECT_NEAR(p.fit.hud_top, test.hud_top, 1e-9);
    }
}

// As long as the player does nothing, time slows down again before each obstacle.
TEST(NightTutorial, SlowsTimeDownUntilTheFirstLeap) {
    Night p(0);
    ASSERT_TRUE(p.until([&] { return p.time_factor < 0.4; }, 10));
    EXPECT_EQ(p.crashes, 0);
    ASSERT_TRUE(p.until([&] { return p.crashes == 1; }, 10));
    ASSERT_TRUE(p.until([&] { return p.time_factor > 0.95; }, 10));
    ASSERT_TRUE(p.until([&] { return p.time_factor < 0.4; }, 10));
    p.down();
    ASSERT_TRUE(p.until([&] { return p.time_factor > 0.95; }, 1));
    EXPECT_EQ(p.crashes, 1);
}

TEST(NightTouch, TheFipStopsSlinkingWhenTheFingerIsTakenAway) {
    constexpr void (*WAYS_TO_TAKE_FINGER_AWAY[])(Night&) = {
        [](Night& p) { p.touch(Run::TouchPhase::cancel, {1, {}}); },
        [](Night& p) {
            p.pause();
            p.frames(30);
            p.resume();
        },
        [](Night& p) { p.resize(700, 700); },
    };
    for (const auto take_finger_away : WAYS_TO_TAKE_FINGER_AWAY) {
        Night p(0);
        p.run_up(500);
        p.swipe();
        p.down({100, 400}, 2);
        p.tick(80);
        take_finger_away(p);
        p.tick(2);
        EXPECT_FALSE(p.fip.is_slinking);
        EXPECT_EQ(p.heard["hop"], 0);
    }
}

TEST(NightTouch, ARestingThumbDoesNotPreventLeaps) {
    Night p(0);
    p.run_up(500);
    p.down({100, 448}, 1);
    p.tick(120);
    ASSERT_TRUE(p.fip.on_ground);
    p.down({300, 448}, 2);
    p.tick(2);
    EXPECT_EQ(p.heard["hop"], 2);
}

TEST(NightRunPlayed, TheBuiltInPlayerWinsAtAnyFrameRate) {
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
