// Tests of the mini-game drip, in which the Fip drinks drops from a tap: drops, the Fip's tongue, steering, the human
// who turns the tap on, soap bubbles, and the stars.
#include "games/drip/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::drip {
namespace {

// Indices into LEVELS. In the first two levels, the Fip laps by itself.
constexpr int FIRST_SIP = 0, PLIP_PLOP = 1, SWISH_SWISH = 2, SLIPPY_SINK = 3, WASHING_UP = 4, FULL_FLOW = 5;

constexpr double DROP_SPEED = 700;  // speed of a drop that has almost reached the Fip, in units a second

// A level in play, and fingers to play it.
struct Level : Played<DripRun> {
    explicit Level(int level, uint32_t seed = 3, bool demo = false)
        : Played({.level_index = level, .demo = demo, .seed = seed}) {}

    void finger_down(double x, int finger = 1) { touch(TouchPhase::down, {.finger = finger, .at = {x, 600}}); }
    void finger_moves(double x, int finger = 1) { touch(TouchPhase::move, {.finger = finger, .at = {x, 600}}); }
    void finger_up(double x, int finger = 1) { touch(TouchPhase::up, {.finger = finger, .at = {x, 600}}); }
    // Puts a finger down, which makes the Fip put its tongue out. The finger stays down.
    void tap_to_lap() { finger_down(200); }

    void put_tongue_out() { fip.lap_seconds_left = 0.4; }
    // Makes the human's hand reach for the tap. That warns the player. After a while, water gushes out.
    void begin_human_visit() {
        gush.until_next = 0;
        EXPECT_TRUE(until([&] { return gush.state == Gush::hand_reaches; }));
    }
    // Makes the human leave at once. Later warnings are shorter than the first one.
    void end_human_visit() { gush = {.had_visit = true}; }
    bool waits_until_water_gushes() {
        return until([&] { return gush.state == Gush::water_gushes; });
    }

    // Lets a single drop fall on or beside a Fip that sits still. Returns "caught", the part of the Fip that the drop
    // has hit ("nose" or "head"), or "past". `from_face` is the drop's distance to the right of the Fip's face.
    std::string result_of_drop(double from_face) {
        heard.clear();
        fip.lean = {};
        constexpr double JUST_ABOVE_FACE_Y = 420;
        drops = {{.at = {fip.face().x + from_face, JUST_ABOVE_FACE_Y}, .fall_speed = DROP_SPEED}};
        const int caught_before = caught;
        frames(1);
        drops.clear();
        if (caught > caught_before) return "caught";
        if (heard.contains("sneeze")) return "nose";
        return heard.contains("plip") ? "head" : "past";
    }
};

// ---- drops and the tongue ----

TEST(Drip, TheTongueAndTheDistanceDecideWhetherADropIsCaught) {
    struct Case {
        double from_face;  // how far the drop is to the right of the Fip's face; the Fip faces right
        const char *with_tongue_in, *with_tongue_out;
    };
    const Case cases[] = {
        {.from_face = -39, .with_tongue_in = "past", .with_tongue_out = "past"},
        {.from_face = -37, .with_tongue_in = "head", .with_tongue_out = "head"},
        {.from_face = -22, .with_tongue_in = "head", .with_tongue_out = "head"},
        {.from_face = -20, .with_tongue_in = "head", .with_tongue_out = "caught"},
        {.from_face = -14, .with_tongue_in = "nose", .with_tongue_out = "caught"},
        {.from_face = 14, .with_tongue_in = "nose", .with_tongue_out = "caught"},
        {.from_face = 16, .with_tongue_in = "head", .with_tongue_out = "caught"},
        {.from_face = 37, .with_tongue_in = "head", .with_tongue_out = "caught"},
        {.from_face = 39, .with_tongue_in = "past", .with_tongue_out = "caught"},
        {.from_face = 44, .with_tongue_in = "past", .with_tongue_out = "caught"},
        {.from_face = 46, .with_tongue_in = "past", .with_tongue_out = "past"},
    };
    for (const Case& c : cases) {
        Level tongue_in(SWISH_SWISH);
        tongue_in.fip.lap_seconds_left = 0;
        EXPECT_EQ(tongue_in.result_of_drop(c.from_face), c.with_tongue_in) << c.from_face;

        Level tongue_out(SWISH_SWISH);
        tongue_out.put_tongue_out();
        EXPECT_EQ(tongue_out.result_of_drop(c.from_face), c.with_tongue_out) << c.from_face;
    }
}

TEST(Drip, AStunnedFipNeitherCatchesNorSneezesAgain) {
    constexpr double ON_NOSE = 0;
    Level p(SWISH_SWISH);
    EXPECT_EQ(p.result_of_drop(ON_NOSE), "nose");
    p.frames(3);
    p.put_tongue_out();
    p.result_of_drop(ON_NOSE);
    EXPECT_EQ(p.caught, 0);
    EXPECT_EQ(p.missed, 2);
    EXPECT_EQ(p.sneezes, 1);
}

TEST(Drip, NoDropFallsThroughASwayingFip) {
    Level p(SLIPPY_SINK);
    Mulberry32 random{4};
    for (int i = 0; i < 500; i++) {
        // Keep the level from ending.
        p.caught = 0;
        p.time_left = 50;

        p.fip.lean.speed = 6 * random() - 3;
        p.fip.until_can_lap = 0;
        p.tap_to_lap();
        const double just_above_fip = 380 + 40 * random();
        p.drops = {{.at = {p.fip.face().x, just_above_fip}, .fall_speed = DROP_SPEED}};
        p.heard.clear();
        p.frames(12);
        EXPECT_FALSE(p.heard.contains("plink")) << "the drop has fallen into the sink";
        p.fip.stun_seconds_left = 0;
    }
}

constexpr double TAP_X = 200;

TEST(Drip, TheFipCannotLapAgainTooSoon) {
    Level p(SWISH_SWISH);
    p.finger_down(TAP_X);
    EXPECT_NEAR(p.fip.lap_seconds_left, 0.45, 1e-9);
    p.finger_up(TAP_X);
    p.frames(30);
    p.finger_down(TAP_X);
    EXPECT_EQ(p.player_laps, 1);
    p.frames(12);
    p.finger_down(TAP_X);
    EXPECT_EQ(p.player_laps, 2);
}

TEST(Drip, ADragTakesTheTongueBackIn) {
    Level p(SWISH_SWISH);
    p.finger_down(TAP_X);
    EXPECT_EQ(p.player_laps, 1);
    p.finger_moves(TAP_X + 8);
    EXPECT_GT(p.fip.lap_seconds_left, 0.4) << "a finger that moves a little still taps";
    p.finger_moves(TAP_X + 11);
    EXPECT_LT(p.fip.lap_seconds_left, 0.1);
    EXPECT_EQ(p.player_laps, 0) << "a drag doesn't count as a lap";
    p.finger_down(TAP_X);
    EXPECT_EQ(p.player_laps, 1) << "after a drag, the Fip can lap at once";
}

TEST(Drip, TapsDoNothingWhereTheFipLapsByItself) {
    Level p(FIRST_SIP);
    p.tap_to_lap();
    EXPECT_EQ(p.player_laps, 0);
}

TEST(Drip, TheFipOnlyLapsByItselfForDropsThatItCatches) {
    constexpr double BELOW_SPOUT_Y = 190;
    for (const double from_face : {-37.0, -30.0, -25.0, 0.0, 30.0, 60.0}) {
        Level p(PLIP_PLOP);
        p.drops = {{.at = {p.fip.x + from_face, BELOW_SPOUT_Y}}};
        bool has_lapped = false;
        for (int i = 0; i < 60 && p.caught + p.missed == 0; i++) {
            p.frames(1);
            has_lapped = has_lapped || p.fip.is_lapping();
        }
        EXPECT_EQ(has_lapped, p.caught == 1) << "for a drop " << from_face << " beside the face";
    }
}

// ---- steering ----

constexpr double FINGER_GAIN = 1.15;  // how far the Fip's target moves for each unit that the finger moves
constexpr double FIP_START_X = 200;
constexpr double MAX_TARGET_X = 318;  // near the right end of the rim

TEST(Drip, TheFipFollowsTheFinger) {
    Level p(FIRST_SIP);
    p.finger_down(100);
    p.finger_moves(140);
    EXPECT_NEAR(p.fip.target_x, FIP_START_X + 40 * FINGER_GAIN, 1e-9);
    p.finger_moves(390);
    EXPECT_EQ(p.fip.target_x, MAX_TARGET_X);

    p.finger_moves(370);
    const double expected_x = MAX_TARGET_X - 20 * FINGER_GAIN;
    EXPECT_NEAR(p.fip.target_x, expected_x, 1e-9) << "the Fip has to turn back as soon as the finger does";
    p.frames(60);
    EXPECT_NEAR(p.fip.x, expected_x, 1);
}

TEST(Drip, ArrowKeysMoveTheFipUntilAPause) {
    // Lead the Fip to the right first, so that it has room to run left.
    Level p(FIRST_SIP);
    p.finger_down(100);
    p.finger_moves(390);
    p.finger_moves(370);
    p.finger_up(370);
    ASSERT_NEAR(p.fip.target_x, 295, 1e-9);

    constexpr double AFTER_HALF_A_SECOND = 165;
    p.key("ArrowLeft", true);
    p.frames(30);
    EXPECT_NEAR(p.fip.target_x, AFTER_HALF_A_SECOND, 5);
    p.pause();
    p.resume();
    p.frames(30);
    EXPECT_NEAR(p.fip.target_x, AFTER_HALF_A_SECOND, 5) << "the pause has to release the key";
}

TEST(Drip, TheFipBouncesBackFromTheEndOfTheRim) {
    constexpr double RIM_END_X = 324;
    Level p(FIRST_SIP);
    p.fip.x = RIM_END_X - 4;
    p.fip.velocity = 900;
    p.fip.target_x = MAX_TARGET_X;
    p.frames(1);
    EXPECT_EQ(p.fip.x, RIM_END_X);
    EXPECT_LT(p.fip.velocity, 0);
}

// One thumb drags the Fip to the right, while the other one taps to make the Fip lap.
struct TwoThumbs : Level {
    static constexpr int STEERING = 1, LAPPING = 2;  // the numbers of the two thumbs
    static constexpr double DRAGGED = 40;            // units by which the thumb that steers has moved
    static constexpr double STEERED_X = FIP_START_X + DRAGGED * FINGER_GAIN;

    TwoThumbs() : Level(SWISH_SWISH) {
        finger_down(100, STEERING);
        frames(60);
        finger_down(350, LAPPING);
        EXPECT_EQ(player_laps, 2) << "both thumbs have tapped";
        finger_moves(300, LAPPING);
        EXPECT_EQ(fip.target_x, FIP_START_X) << "the thumb that laps must not steer";
        finger_moves(100 + DRAGGED, STEERING);
    }
};

TEST(Drip, OneThumbSteersWhileTheOtherLaps) {
    const TwoThumbs p;
    EXPECT_NEAR(p.fip.target_x, TwoThumbs::STEERED_X, 1e-9);
}

TEST(Drip, TheRemainingThumbSteersWhenTheOtherOneLifts) {
    TwoThumbs p;
    p.finger_up(140, TwoThumbs::STEERING);
    constexpr double MOVED_TO_THE_LEFT = 20;
    p.finger_moves(300 - MOVED_TO_THE_LEFT, TwoThumbs::LAPPING);
    const double new_x = TwoThumbs::STEERED_X - MOVED_TO_THE_LEFT * FINGER_GAIN;
    EXPECT_NEAR(p.fip.target_x, new_x, 1e-9);
    p.finger_up(280, TwoThumbs::LAPPING);
    p.finger_moves(200, TwoThumbs::LAPPING);
    EXPECT_NEAR(p.fip.target_x, new_x, 1e-9) << "no thumb is down";
}

// ---- the human at the tap ----

TEST(Drip, AGushComesAfterAWarningThatIsLongerTheFirstTime) {
    Level p(WASHING_UP);
    p.begin_human_visit();
    EXPECT_TRUE(p.heard.contains("hmm"));
    const double first_warning_at = p.t;
    ASSERT_TRUE(p.waits_until_water_gushes());
    EXPECT_NEAR(p.t - first_warning_at, 1.9, 0.05);

    p.end_human_visit();
    p.begin_human_visit();
    const double second_warning_at = p.t;
    ASSERT_TRUE(p.waits_until_water_gushes());
    EXPECT_NEAR(p.t - second_warning_at, 1.3, 0.05);
}

TEST(Drip, AGushWashesDropsAwayWithoutCountingThemAsMissed) {
    Level p(WASHING_UP);
    p.begin_human_visit();
    const double spout_x = p.spout_x;
    const double just_before_gush = 1.85;  // seconds since the warning began; the water comes after 1.9 seconds
    ASSERT_TRUE(p.until([&] { return p.gush.seconds_in_state > just_before_gush; }));
    p.drops = {{.at = {100, 200}}, {.at = {300, 200}}};
    const int missed_before = p.missed;
    ASSERT_TRUE(p.waits_until_water_gushes());
    EXPECT_TRUE(p.drops.empty());
    EXPECT_EQ(p.missed, missed_before);
    EXPECT_EQ(p.spout_x, spout_x) << "the spout must keep still after the warning";
}

TEST(Drip, AFipThatIsSoakedByAGushCannotRunForAMoment) {
    Level p(WASHING_UP);
    p.begin_human_visit();
    p.fip.target_x = p.spout_x;
    ASSERT_TRUE(p.waits_until_water_gushes());
    p.frames(2);
    ASSERT_EQ(p.soaks, 1);

    // Drag the Fip away from the spout.
    const double soaked_at_x = p.fip.x;
    const double far_away_x = p.spout_x > 200 ? 20 : 380;
    p.finger_down(200);
    p.finger_moves(far_away_x);
    p.frames(90);
    EXPECT_NEAR(p.fip.x, soaked_at_x, 5) << "a soaked Fip can't run for 1.7 seconds";
    EXPECT_EQ(p.soaks, 1) << "a gush soaks the Fip only once";
    p.frames(60);
    EXPECT_GT(std::abs(p.fip.x - soaked_at_x), 50) << "once it has recovered, the Fip has to run";
}

TEST(Drip, TheHumanDoesNotComeInTheLastSeconds) {
    Level p(WASHING_UP);
    p.time_left = 5;
    p.gush.until_next = 0;
    p.frames(60);
    EXPECT_EQ(p.gush.state, Gush::off);
}

TEST(Drip, DropsDoNotCountAsMissedWhileTheHandReachesForTheTap) {
    struct Case {
        const char* drop_hits;
        double from_face;
    };
    const Case cases[] = {
        {.drop_hits = "the nose", .from_face = 0},
        {.drop_hits = "the head", .from_face = -30},
        {.drop_hits = "the sink", .from_face = -60},
    };
    for (const Case& c : cases)
        for (const bool hand_reaches : {false, true}) {
            Level p(WASHING_UP);
            if (hand_reaches) p.gush.state = Gush::hand_reaches;
            p.drops = {{.at = {p.fip.face().x + c.from_face, 400}, .fall_speed = DROP_SPEED}};
            p.frames(20);
            EXPECT_TRUE(p.drops.empty());
            EXPECT_EQ(p.missed, hand_reaches ? 0 : 1) << "for a drop that hits " << c.drop_hits;
        }
}

TEST(Drip, TheHandTurnsTheTapOffWhenTheLevelIsWon) {
    Level p(WASHING_UP);
    p.gush = {.state = Gush::water_gushes, .seconds_in_state = 1};
    p.win_now();
    p.frames(1);
    EXPECT_EQ(p.gush.state, Gush::hand_leaves);
    EXPECT_LT(p.gush.seconds_in_state, 0.02);
    p.frames(40);
    EXPECT_EQ(p.gush.state, Gush::off);
}

// ---- the spout and soap bubbles ----

TEST(Drip, TheSpoutMovesAfterTheLevelsNumberOfDrops) {
    struct Case {
        int level;
        double first_spout_x;
        int drops_before_move;  // number of drops that fall before the spout moves
    };
    const Case cases[] = {
        {.level = FIRST_SIP, .first_spout_x = 200, .drops_before_move = 4},
        {.level = PLIP_PLOP, .first_spout_x = 170, .drops_before_move = 2},
    };
    for (const Case& c : cases) {
        Level p(c.level);
        EXPECT_EQ(p.spout_x, c.first_spout_x);
        ASSERT_TRUE(p.until([&] { return p.spout_x != c.first_spout_x; }));
        EXPECT_EQ(p.released, c.drops_before_move);
        p.frames(66);
        const double second_x = p.spout_x;
        p.frames(5);
        EXPECT_EQ(p.spout_x, second_x) << "the spout has to arrive within 1.1 seconds";
    }
}

TEST(Drip, TheSpoutDripsOnEvenIfAllRandomNumbersAreEqual) {
    for (const double random_number : {0.0, 0.4, 0.999999}) {
        DripRun run({.hosted = true, .rng = [=] { return random_number; }});
        run.skip_intro();
        for (int i = 0; i < 30 * 60; i++) run.advance_frame(1.0 / 60);
        EXPECT_GT(run.released, 5);
    }
}

TEST(Drip, ABubbleOnTheFaceStunsTheFip) {
    const auto bubble_at = [](Vec2 at) { return Bubble{.at = at, .radius = 12, .phase = 0, .fall_speed = 90}; };
    Level p(WASHING_UP);
    p.bubbles = {bubble_at(p.fip.face() - Vec2{0, 12})};
    p.frames(1);
    EXPECT_EQ(p.bubble_hits, 1);
    EXPECT_TRUE(p.bubbles.empty()) << "the bubble has to burst";

    const Bubble in_front_of_fip = bubble_at({p.fip.face().x, 430}), on_rim = bubble_at({90, 511});
    p.bubbles = {in_front_of_fip, on_rim};
    p.frames(2);
    EXPECT_EQ(p.bubble_hits, 1) << "bubbles pass a stunned Fip";
    EXPECT_EQ(p.bubbles.size(), 1u) << "only the bubble on the rim has to burst";
}

// ---- whole levels ----

TEST(Drip, StarsAndBiscuitsDependOnHowTheLevelWasPlayed) {
    struct Case {
        int level, caught;
        int missed = 0, sneezes = 0;
        double time_left;
        int stars, biscuits;
    };
    const Case cases[] = {
        {.level = FULL_FLOW, .caught = 16, .time_left = 20, .stars = 3, .biscuits = 47},
        {.level = FIRST_SIP, .caught = 8, .missed = 1, .sneezes = 1, .time_left = 20, .stars = 1, .biscuits = 21},
        {.level = FIRST_SIP, .caught = 8, .missed = 1, .time_left = 20, .stars = 2, .biscuits = 26},
        {.level = FIRST_SIP, .caught = 5, .time_left = 0, .stars = 0, .biscuits = 5},  // lost
        {.level = FIRST_SIP, .caught = 8, .time_left = 0, .stars = 3, .biscuits = 31},
    };
    constexpr int CLOSING_SCENE_FRAMES = 158;
    for (const Case& c : cases) {
        Level p(c.level);
        p.caught = c.caught;
        p.missed = c.missed;
        p.sneezes = c.sneezes;
        p.time_left = c.time_left;
        p.frames(1);
        ASSERT_TRUE(p.ending);
        EXPECT_EQ(p.ending->stars, c.stars);
        EXPECT_EQ(p.ending->biscuits, c.biscuits);
        EXPECT_TRUE(p.results.empty()) << "the closing scene comes before the result";
        p.frames(CLOSING_SCENE_FRAMES);
        ASSERT_EQ(p.results.size(), 1u);
        EXPECT_EQ(p.results.at(0).biscuits, c.biscuits);
    }
}

TEST(Drip, TheBuiltInPlayerWinsEveryLevel) {
    for (int level = 0; level < int(std::size(LEVELS)); level++)
        for (const uint32_t seed : {1u, 7u, 2026u}) {
            Level p(level, seed, /* demo */ true);
            ASSERT_TRUE(p.until([&] { return !p.results.empty(); }, 70));
            EXPECT_GE(p.results.at(0).stars, 1) << "level " << level << ", seed " << seed;
            EXPECT_GE(p.caught, p.level.goal);
        }
}

TEST(Drip, TheSameSeedAndTouchesGiveTheSameRun) {
    // Plays for 40 seconds with regular taps and drags. Returns some of the run's values in each frame.
    const auto play = [](uint32_t seed) {
        Level p(FULL_FLOW, seed);
        std::vector<double> recording;
        for (int frame = 0; frame < 40 * 60; frame++) {
            constexpr int FRAMES_PER_TAP = 47, FRAMES_PER_DRAG = 9;
            if (frame % FRAMES_PER_TAP == 0) p.tap_to_lap();
            const int drag = frame / FRAMES_PER_DRAG;
            const double drag_to_x = 50 + 50 * (drag % 7);  // the drags lead to seven places in turn
            if (frame % FRAMES_PER_DRAG == 0) p.finger_moves(drag_to_x);
            p.frames(1);
            const double particle_x = p.effects.particles.empty() ? 0 : p.effects.particles[0].at.x;
            recording.insert(recording.end(),
                             {p.fip.x, p.fip.lean.value, p.spout_x, double(p.caught), particle_x});
        }
        return recording;
    };
    constexpr uint32_t SEED = 11, OTHER_SEED = 12;
    const std::vector<double> first = play(SEED);
    EXPECT_EQ(first, play(SEED));
    EXPECT_NE(first, play(OTHER_SEED));
}

}  // namespace
}  // namespace tuft::drip
