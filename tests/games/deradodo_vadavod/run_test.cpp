// Tests of the rules of the mini-game Deradodo Vadavod, in which the Fip runs along the hall to its bed at night and
// must not wake the human. It leaps over some obstacles, and slinks past others.
#include <gtest/gtest.h>

#include "games/deradodo_vadavod/rules.h"
#include "support/played.h"

namespace tuft::deradodo_vadavod {
namespace {

using State = NightRun::State;

// Indices of the levels that the tests use, named after what is in the hall.
constexpr int FIRST_LEVEL = 0, BASKET_LEVEL = 1, BOARD_LEVEL = 2, COAT_LEVEL = 3, STAIRS_LEVEL = 4;

constexpr Vec2 FINGER_PLACE = {200, 448};  // a place on the stage away from the buttons
constexpr double EMPTY_FLOOR_X = 600;      // in the first level, the next obstacle is 320 units farther
constexpr double STEP_SECONDS = 1.0 / 120;

struct Night : Played<NightRun> {
    // Begins a level in which the Fip is already running.
    explicit Night(int level_index) : Night(GameOptions{.level_index = level_index, .seed = 5}) { start_running_now(); }
    // Begins a level in which the Fip still stands at the front door. It starts to run after a moment.
    explicit Night(GameOptions options) : Played(std::move(options)) {}

    // Advances the run by steps of STEP_SECONDS, without the tutorial's slow motion.
    void tick(int steps = 1) {
        for (int i = 0; i < steps; i++) {
            in_tutorial = false;
            time_factor = 1;
            advance_frame(STEP_SECONDS);
        }
    }

    void down(Vec2 at = FINGER_PLACE, int finger = 1) { touch(TouchPhase::down, {finger, at}); }
    void move(Vec2 at, int finger = 1) { touch(TouchPhase::move, {finger, at}); }
    void up(int finger = 1) { touch(TouchPhase::up, {finger, {}}); }
    void tap() {
        down();
        up();
    }
    // Swipes down and leaves the finger on the screen, so that the Fip slinks until up() is called.
    void swipe_down() {
        down();
        move(FINGER_PLACE + Vec2{0, 52});
    }

    // Puts the Fip somewhere else in the hall, where it runs on at the level's usual speed.
    void place_running_fip(double x) {
        place_fip(x);
        fip.speed = level.start_speed;
    }
    void place_running_fip_before(const Thing& thing) { place_running_fip(thing.x0 - 40); }
    // Returns the first thing of this kind in the hall.
    Thing& first_thing(Thing::Kind kind) {
        return *std::find_if(hall.things.begin(), hall.things.end(),
                             [=](const Thing& thing) { return thing.kind == kind; });
    }
};

// ---- the house ----

// Level::floor and Level::biscuits have one character for each cell of the hall.
TEST(NightHouse, TheHallHasTheThingsThatTheLevelsCharactersMean) {
    struct Case {
        size_t cells, shoes, toys, baskets, boards, coats, rugs, biscuits;
        Vec2 below_human_bed;
        size_t decor;
    };
    constexpr Case LEVEL_CONTENTS[] = {
        {.cells = 88, .shoes = 4, .toys = 3, .baskets = 0, .boards = 0, .coats = 0, .rugs = 2, .biscuits = 18,
         .below_human_bed = {1260, 530}, .decor = 26},
        {.cells = 99, .shoes = 3, .toys = 3, .baskets = 3, .boards = 0, .coats = 0, .rugs = 3, .biscuits = 19,
         .below_human_bed = {2020, 530}, .decor = 28},
        {.cells = 105, .shoes = 3, .toys = 2, .baskets = 2, .boards = 12, .coats = 0, .rugs = 2, .biscuits = 23,
         .below_human_bed = {2260, 530}, .decor = 30},
        {.cells = 114, .shoes = 3, .toys = 2, .baskets = 1, .boards = 7, .coats = 4, .rugs = 1, .biscuits = 27,
         .below_human_bed = {2500, 530}, .decor = 27},
        {.cells = 97, .shoes = 2, .toys = 2, .baskets = 1, .boards = 6, .coats = 1, .rugs = 1, .biscuits = 21,
         .below_human_bed = {1700, 440}, .decor = 16},
        {.cells = 138, .shoes = 3, .toys = 3, .baskets = 3, .boards = 14, .coats = 3, .rugs = 1, .biscuits = 37,
         .below_human_bed = {2780, 440}, .decor = 31},
    };
    for (int level = 0; level < 6; level++) {
        SCOPED_TRACE(level);
        const Hall hall(LEVELS[level]);
        const Case& expected = LEVEL_CONTENTS[level];
        const auto count = [&](Thing::Kind kind) {
            return size_t(std::count_if(hall.things.begin(), hall.things.end(),
                                        [=](const Thing& thing) { return thing.kind == kind; }));
        };
        EXPECT_EQ(hall.steps_up.size(), expected.cells);
        EXPECT_EQ(count(Thing::shoe), expected.shoes);
        EXPECT_EQ(count(Thing::toy), expected.toys);
        EXPECT_EQ(count(Thing::basket), expected.baskets);
        EXPECT_EQ(count(Thing::board), expected.boards);
        EXPECT_EQ(count(Thing::coats), expected.coats);
        EXPECT_EQ(hall.rugs.size(), expected.rugs);
        EXPECT_EQ(hall.biscuits.size(), expected.biscuits);
        EXPECT_EQ(hall.below_human_bed, expected.below_human_bed);
        EXPECT_EQ(House(hall).decor.size(), expected.decor);
    }
}

TEST(NightHouse, TheFloorRisesAndFallsWithTheStairs) {
    constexpr double UPPER_FLOOR_Y = 440;
    struct Case {
        const char* place;
        double x, floor_y;
    };
    const Hall hall(LEVELS[STAIRS_LEVEL]);
    for (const Case& c : {
             Case{"left of the hall",      -5,    GROUND_Y},
             Case{"above the stairs",      1300,  UPPER_FLOOR_Y},
             Case{"after the stairs down", 2420,  GROUND_Y},
             Case{"far to the right",      1e300, GROUND_Y},
             Case{"an invalid place",      NAN,   GROUND_Y},
         })
        EXPECT_EQ(hall.floor_at(c.x), c.floor_y) << c.place;

    Level step_down_and_up = LEVELS[FIRST_LEVEL];
    step_down_and_up.floor = R"(\/)";
    EXPECT_EQ(Hall(step_down_and_up).steps_up, (std::vector{0, 1})) << "the step down must not lead below the ground";
}

TEST(NightHouse, TheDecorationIsTheSameInEveryRun) {
    const House house{Hall(LEVELS[FIRST_LEVEL])};
    constexpr Decor FIRST_DECORATIONS[] = {
        {.kind = Decor::window, .x = 200, .has_radiator = true},
        {.kind = Decor::picture, .x = 453.813, .variant = 1},
        {.kind = Decor::nightlight, .x = 493.813},
        {.kind = Decor::picture, .x = 663.402, .is_small = true},
        {.kind = Decor::plant, .x = 733.402},
        {.kind = Decor::window, .x = 867.454},
    };
    for (size_t i = 0; i < std::size(FIRST_DECORATIONS); i++) {
        SCOPED_TRACE(i);
        const Decor &decor = house.decor[i], &expected = FIRST_DECORATIONS[i];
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
    constexpr double BED_X = 1260, FROM_PILLOW_TO_BED_X = 96;
    EXPECT_EQ(house.human_x, BED_X - FROM_PILLOW_TO_BED_X);
}

// ---- leaps ----

TEST(NightLeap, TheLongerTheFingerStaysDownTheHigherTheLeap) {
    struct Case {
        int held_steps;  // number of steps after which the finger lifts
        double height;   // measured height of the leap, in units
        int thumps;      // number of loud landings; the Fip lands loudly after a leap of more than 105 units
    };
    for (const Case& c : {
             Case{.held_steps = 0, .height = 75.78, .thumps = 0},
             Case{.held_steps = 11, .height = 103.64, .thumps = 0},
             Case{.held_steps = 12, .height = 105.92, .thumps = 1},
             Case{.held_steps = 60, .height = 138.90, .thumps = 1},
         }) {
        SCOPED_TRACE(c.held_steps);
        Night night(FIRST_LEVEL);
        night.place_running_fip(EMPTY_FLOOR_X);
        night.down();
        int steps = 0;
        double peak_y = GROUND_Y;
        do {
            if (steps == c.held_steps) night.up();
            night.tick();
            steps++;
            peak_y = std::min(peak_y, night.fip.at.y);
        } while (!night.fip.on_ground);
        EXPECT_NEAR(GROUND_Y - peak_y, c.height, 0.01);
        EXPECT_EQ(night.thumps, c.thumps);
    }
}

TEST(NightLeap, TheCeilingLimitsALeapUpstairs) {
    constexpr double TOP_OF_STAIRS_X = 1500, HIGHEST_Y = CEILING_Y + 60;
    Night night(STAIRS_LEVEL);
    night.place_running_fip(TOP_OF_STAIRS_X);
    night.down();
    night.tick(40);
    EXPECT_EQ(night.fip.peak_y, HIGHEST_Y);
}

TEST(NightLeap, ATapShortlyBeforeLandingStillCounts) {
    struct Case {
        int steps_before_landing;  // number of steps from the tap to the landing
        bool leaps;
    };
    for (const Case& c : {Case{14, true}, {20, false}}) {
        Night night(FIRST_LEVEL);
        night.place_running_fip(EMPTY_FLOOR_X);
        const auto drop_fip_from_the_air = [&] {
            night.fip.at.y = 400;
            night.fip.on_ground = false;
        };
        const auto is_time_to_tap = [&] {
            const double seconds_to_landing = c.steps_before_landing / 120.0;
            return night.fip.at.y + night.fip.fall_speed * seconds_to_landing >= GROUND_Y;
        };
        drop_fip_from_the_air();
        while (!is_time_to_tap()) night.tick();
        night.tap();
        constexpr int UNTIL_AFTER_LANDING = 22;
        night.tick(UNTIL_AFTER_LANDING);
        EXPECT_EQ(night.heard["hop"], c.leaps ? 1 : 0) << c.steps_before_landing;
    }
}

TEST(NightLeap, ATapShortlyAfterRunningOffABasketStillCounts) {
    struct Case {
        int steps_after_edge;  // number of steps from the basket's edge to the tap
        bool leaps;
    };
    for (const Case& c : {Case{8, true}, {12, false}}) {
        Night night(BASKET_LEVEL);
        Thing& basket = night.first_thing(Thing::basket);
        const auto place_fip_on_basket_edge = [&] {
            night.place_running_fip(basket.x1 + 5);
            night.fip.at.y = basket.top;
            night.fip.basket = &basket;
        };
        const auto has_run_off = [&] { return !night.fip.on_ground; };
        place_fip_on_basket_edge();
        night.until(has_run_off, 1);
        night.tick(c.steps_after_edge - 1);
        night.down();
        night.tick();
        EXPECT_EQ(night.heard["hop"], c.leaps ? 1 : 0) << c.steps_after_edge;
    }
}

// ---- swipes ----

// A finger that touches the screen makes the Fip leap at once, even if it then swipes down. A swipe soon after the
// touch undoes the leap, so the Fip slinks on the ground. After a later swipe, the Fip first dives to the ground.
TEST(NightSwipe, ASwipeDownMakesTheFipSlinkOrDive) {
    struct Case {
        int steps_until_swipe;  // number of steps from the touch to the swipe
        bool dives;
    };
    for (const Case& c : {Case{0, false}, {8, false}, {16, true}}) {
        SCOPED_TRACE(c.steps_until_swipe);
        Night night(FIRST_LEVEL);
        night.place_running_fip(EMPTY_FLOOR_X);
        const Vec2 too_short_for_swipe = {0, 21}, swipe = {0, 32};
        night.down();
        night.tick(c.steps_until_swipe);
        night.move(FINGER_PLACE + too_short_for_swipe);
        EXPECT_FALSE(night.fip.is_slinking);
        night.move(FINGER_PLACE + swipe);
        EXPECT_TRUE(night.fip.is_slinking);
        EXPECT_EQ(night.fip.is_diving, c.dives);
        EXPECT_EQ(night.fip.on_ground, !c.dives);

        night.tick(60);
        EXPECT_TRUE(night.fip.is_slinking) << "the finger is still down";
        night.up();
        night.tick(2);
        EXPECT_FALSE(night.fip.is_slinking);
        EXPECT_EQ(night.noise, 0);
    }
}

TEST(NightSwipe, ASwipeBeforeTheFipRunsMakesItSlinkFromTheStart) {
    Night night(GameOptions{.level_index = FIRST_LEVEL, .seed = 5});
    ASSERT_EQ(night.state, State::ready);
    night.swipe_down();
    ASSERT_TRUE(night.until([&] { return night.state == State::running; }, 2));
    night.tick(2);
    EXPECT_TRUE(night.fip.is_slinking);
    EXPECT_EQ(night.heard["hop"], 0);
}

// ---- noise ----

TEST(NightNoise, NoiseDependsOnTheObstacleAndTheMove) {
    enum Move { runs, slinks, leaps };
    struct Case {
        const char* name;
        int level;
        Thing::Kind obstacle;
        Move move;
        double noise;
        const char* sound;  // the sound that must be played, exactly once; empty if the sounds don't matter
    };
    constexpr double CRASH_ON_COAT_LEVEL = 32;
    const Case cases[] = {
        {"runs into a shoe",   FIRST_LEVEL,  Thing::shoe,   runs,   30, "crash"},
        {"leaps over a shoe",  FIRST_LEVEL,  Thing::shoe,   leaps,  0,  ""},
        {"runs into a toy",    FIRST_LEVEL,  Thing::toy,    runs,   33, "squeak"},
        {"runs into a basket", BASKET_LEVEL, Thing::basket, runs,   36, "rustle"},
        {"slinks under coats", COAT_LEVEL,   Thing::coats,  slinks, 0,  ""},
        {"runs into coats",    COAT_LEVEL,   Thing::coats,  runs,   0.7 * CRASH_ON_COAT_LEVEL, "rustle"},
        {"leaps into coats",   COAT_LEVEL,   Thing::coats,  leaps,  0.7 * CRASH_ON_COAT_LEVEL, "rustle"},
        {"slinks over boards", BOARD_LEVEL,  Thing::board,  slinks, 0,  ""},
        {"runs over boards",   BOARD_LEVEL,  Thing::board,  runs,   16, "creak"},
        {"leaps over boards",  BOARD_LEVEL,  Thing::board,  leaps,  0,  ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        Night night(c.level);
        const Thing& obstacle = night.first_thing(c.obstacle);
        night.place_running_fip_before(obstacle);
        if (c.move == slinks) night.swipe_down();
        if (c.move == leaps) night.tap();

        const double nearly_a_cell_further = obstacle.x0 + 38;
        while (night.fip.at.x < nearly_a_cell_further && night.max_noise == 0) night.tick();
        EXPECT_NEAR(night.max_noise, c.noise, 1e-9);
        if (*c.sound) {
            EXPECT_EQ(night.heard[c.sound], 1);
        }
    }
}

TEST(NightNoise, NoiseIsLouderBelowTheHumansBedAndFades) {
    constexpr int SHOE_CELL_BELOW_BED = 33;
    constexpr double CRASH_NOISE = 30, FACTOR_BELOW_BED = 1.8, NOISE_FADING_PER_SECOND = 9;
    Night night(FIRST_LEVEL);
    night.place_running_fip(SHOE_CELL_BELOW_BED * CELL_WIDTH);
    while (night.noise == 0) night.tick();
    EXPECT_EQ(night.max_noise, FACTOR_BELOW_BED * CRASH_NOISE);
    EXPECT_TRUE(night.noise_rings[0].is_loud);

    const double noise_before = night.noise;
    constexpr int HALF_A_SECOND = 60;  // in steps
    night.tick(HALF_A_SECOND);
    EXPECT_NEAR(noise_before - night.noise, NOISE_FADING_PER_SECOND / 2, 1e-9);
}

TEST(NightNoise, AKickedShoeStillComesToRestAfterTheHumanWoke) {
    for (const double spin : {6.0, 8.5, 11.0}) {  // in radians a second
        Night night(FIRST_LEVEL);
        Thing& shoe = night.first_thing(Thing::shoe);
        constexpr double ALMOST_LOUD_ENOUGH_TO_WAKE_HUMAN = 90;
        night.noise = ALMOST_LOUD_ENOUGH_TO_WAKE_HUMAN;
        night.place_running_fip_before(shoe);
        while (night.state == State::running) night.tick();  // until the Fip kicks the shoe, and the human wakes
        shoe.spin = spin;
        EXPECT_GT(night.fip.stumble_seconds_left, 0);

        constexpr int TWO_SECONDS = 240;  // in steps
        night.tick(TWO_SECONDS);
        EXPECT_LE(night.fip.stumble_seconds_left, 0) << "the Fip must stop stumbling";
        constexpr int TOWARD_FRONT_DOOR = -1;
        EXPECT_EQ(night.fip.dir, TOWARD_FRONT_DOOR) << "the Fip must turn back";
        EXPECT_NEAR(std::sin(shoe.angle), 0, 0.01) << "the shoe must lie upright or upside down";
    }
}

// ---- the end ----

TEST(NightEnd, StarsAndBiscuitsDependOnHowTheLevelEnds) {
    struct Case {
        const char* name;
        void (*end)(Night&);
        GameResult result;
    };
    constexpr int EATEN = 18, FOR_EACH_STAR = 3;  // biscuits
    const Case cases[] = {
        {"the Fip reaches its bed", [](Night& night) { night.win_now(); },
         {.stars = 3, .biscuits = EATEN + 3 * FOR_EACH_STAR}},
        {"the Fip reaches its bed after a crash", [](Night& night) { night.crashes = 1; night.win_now(); },
         {.stars = 2, .biscuits = EATEN + 2 * FOR_EACH_STAR}},
        {"the player quits while the Fip hops into its bed",
         [](Night& night) { night.win_now(); night.frames(30); night.quit(); },
         {.stars = 3, .biscuits = EATEN + 3 * FOR_EACH_STAR}},
        {"the human wakes", [](Night& night) { night.fail_now(); }, {.stars = 0, .biscuits = EATEN}},
        {"the player quits early", [](Night& night) { night.quit(); },
         {.stars = 0, .biscuits = EATEN / 2, .quit = true}},
        {"the game is stopped early", [](Night& night) { night.stop(); },
         {.stars = 0, .biscuits = EATEN / 2, .quit = true}},
    };
    for (const Case& c : cases) {
        Night night(FIRST_LEVEL);
        // The Fip has eaten all biscuits in the hall, which earns one of the three stars.
        for (FloatingBiscuit& biscuit : night.hall.biscuits) biscuit.is_eaten = true;
        night.biscuits_earned = EATEN;
        c.end(night);
        night.frames(6 * 60);
        night.stop();
        ASSERT_EQ(night.results.size(), 1u) << c.name;
        EXPECT_EQ(night.results[0].stars, c.result.stars) << c.name;
        EXPECT_EQ(night.results[0].biscuits, c.result.biscuits) << c.name;
        EXPECT_EQ(night.results[0].quit, c.result.quit) << c.name;
    }
}

// ---- the screen and the player's fingers ----

TEST(NightStage, TheStageIsInTheLowerPartOfTallScreens) {
    struct Case {
        const char* screen;
        double w, h;       // size of the screen
        double scale;      // size of a stage unit on the screen
        double view_top;   // y of the top of the screen, in stage units
        double hud_top;    // y of the HUD's upper edge, in stage units
    };
    for (const Case& c : {
             Case{.screen = "tall", .w = 800, .h = 1600, .scale = 2, .view_top = -112, .hud_top = -108},
             Case{.screen = "wide", .w = 600, .h = 640, .scale = 1, .view_top = 0, .hud_top = 0},
             Case{.screen = "as large as the stage", .w = 400, .h = 640, .scale = 1, .view_top = 0, .hud_top = 0},
         }) {
        Night night(FIRST_LEVEL);
        night.resize(c.w, c.h);
        EXPECT_EQ(night.fit.scale, c.scale) << c.screen;
        EXPECT_NEAR(night.fit.view.y, c.view_top, 1e-9) << c.screen;
        EXPECT_NEAR(night.fit.hud_top, c.hud_top, 1e-9) << c.screen;
    }
}

TEST(NightTutorial, TimeSlowsDownBeforeEachObstacleUntilTheFirstLeap) {
    Night night(FIRST_LEVEL);
    const auto is_slow = [&] { return night.time_factor < 0.4; };
    const auto is_normal = [&] { return night.time_factor > 0.95; };
    ASSERT_TRUE(night.until(is_slow, 10));
    EXPECT_EQ(night.crashes, 0);
    ASSERT_TRUE(night.until([&] { return night.crashes == 1; }, 10)) << "the Fip must crash if the player does nothing";
    ASSERT_TRUE(night.until(is_normal, 10));

    ASSERT_TRUE(night.until(is_slow, 10)) << "time must slow down again before the next obstacle";
    const auto leap = [&] { night.down(); };
    leap();
    ASSERT_TRUE(night.until(is_normal, 1));
    EXPECT_EQ(night.crashes, 1);
}

// After a swipe, the Fip slinks until the finger lifts. It must also stop slinking if the touch ends in another way.
TEST(NightTouch, TheFipStopsSlinkingWhenTheTouchIsCancelled) {
    struct Case {
        const char* reason;
        void (*cancel_touch)(Night&);
    };
    const Case cases[] = {
        {"the system cancels the touch", [](Night& night) { night.touch(Run::TouchPhase::cancel, {1, {}}); }},
        {"the game is paused", [](Night& night) { night.pause(); night.frames(30); night.resume(); }},
        {"the window has a new size", [](Night& night) { night.resize(700, 700); }},
    };
    for (const Case& c : cases) {
        Night night(FIRST_LEVEL);
        night.place_running_fip(EMPTY_FLOOR_X);
        night.swipe_down();
        constexpr int SECOND_FINGER = 2;  // ignored while the first one makes the Fip slink
        night.down({100, 400}, SECOND_FINGER);
        night.tick(80);
        c.cancel_touch(night);
        night.tick(2);
        EXPECT_FALSE(night.fip.is_slinking) << c.reason;
        EXPECT_EQ(night.heard["hop"], 0) << c.reason;
    }
}

TEST(NightTouch, TheFipLeapsForASecondFingerWhileTheFirstOneRests) {
    constexpr int RESTING_FINGER = 1, TAPPING_FINGER = 2;
    Night night(FIRST_LEVEL);
    night.place_running_fip(EMPTY_FLOOR_X);
    night.down({100, 448}, RESTING_FINGER);
    night.tick(120);
    ASSERT_TRUE(night.fip.on_ground);
    EXPECT_EQ(night.heard["hop"], 1) << "the first touch must make the Fip leap, too";
    night.down({300, 448}, TAPPING_FINGER);
    night.tick(2);
    EXPECT_EQ(night.heard["hop"], 2);
}

TEST(NightBot, TheBuiltInPlayerWinsWithTheSameResultAtAnyFrameRate) {
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        std::optional<Ending> first_ending;
        for (const double frames_per_second : {60.0, 120.0, 37.0}) {
            SCOPED_TRACE(testing::Message() << "level " << level << " at " << frames_per_second << " frames a second");
            NightRun run({.level_index = level, .hosted = true, .demo = true, .seed = 1});
            const double max_frames = 90 * frames_per_second;
            for (int i = 0; i < max_frames && !run.has_reported(); i++) run.advance_frame(1 / frames_per_second);
            ASSERT_TRUE(run.has_reported());
            EXPECT_TRUE(run.ending->won);
            EXPECT_GT(run.purr_volume(), 0);
            if (!first_ending) first_ending = run.ending;
            EXPECT_EQ(run.ending, first_ending);
        }
    }
}

}  // namespace
}  // namespace tuft::deradodo_vadavod
