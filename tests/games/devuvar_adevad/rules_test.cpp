#include "games/devuvar_adevad/rules.h"

#include <gtest/gtest.h>

#include "support/played.h"

namespace tuft::devuvar_adevad {
namespace {

constexpr double FRAME_SECONDS = 1.0 / 60;

// A level after its opening, with functions for the player's finger.
struct Level : Played<FeatherRun> {
    explicit Level(GameOptions options = {}) : Played(std::move(options)) {}

    void pass(double seconds) { frames(int(seconds * 60 + 0.5)); }
    void down(double x, double y = 600, int finger = 1) { touch(TouchPhase::down, {finger, {x, y}}); }
    void move(double x) { touch(TouchPhase::move, {1, {x, 600}}); }
    void up(int finger = 1) { touch(TouchPhase::up, {finger, {lead.x, 600}}); }
    // Puts the Fip into the air and the feather at its paws, so that the Fip catches it in the next frame.
    void make_fip_catch_feather(bool with_finger_down) {
        if (with_finger_down) down(fip.at.x);
        fip.on_ground = false;
        fip.at.y = 520;
        fip.velocity = {0, -50};
        hold_still();
        feathers[0].angular_speed = feathers[0].angle = 0;
        wand.tip = fip.paws() - Vec2{0, feathers[0].current_length};
        wand.move.centre_x = wand.tip.x;
        frames(1);
    }
};

// ---- the opening ----

TEST(Feather, TheOpeningShowsTheLevelsLessons) {
    struct Case { int level; const char* mode; double opening_seconds; };
    for (const Case& c : {Case{0, "", 0}, {1, "", 2.2}, {2, "", 3.8}, {5, "", 2.2}, {5, "spring", 0}, {9, "spring", 0}}) {
        FeatherRun run({.level_index = c.level, .hosted = true, .mode = c.mode});
        run.fast_forward(c.opening_seconds - 0.05);
        EXPECT_TRUE(run.phase == Run::Phase::intro || c.opening_seconds == 0) << c.level;
        run.fast_forward(0.1);
        EXPECT_EQ(run.phase, Run::Phase::play) << c.level << c.mode;
        EXPECT_EQ(run.fip.at.x, *c.mode ? 120 : 90);
    }
}

TEST(Feather, FitsScreensOfAnyShape) {
    FeatherRun run({});
    run.resize(400, 840);
    EXPECT_EQ(run.fit.scale, 1);
    EXPECT_EQ(run.fit.origin, (Vec2{0, 124}));
    EXPECT_EQ(run.fit.hud_top, -120);
    run.resize(400, 640);
    EXPECT_EQ(run.fit.hud_top, 0);
}

// ---- walking, crouching, leaping ----

TEST(Feather, TheFipWalksToTheFingerAndNoFurther) {
    Level run;
    run.down(396);
    run.move(399);
    run.up();
    run.pass(3);
    EXPECT_EQ(run.fip.at.x, 386);
    EXPECT_TRUE(run.fip.on_ground);
    const double before = run.fip.at.x;
    run.down(0);
    run.advance_frame(0.1);  // longer than SETTINGS.max_frame_seconds
    EXPECT_NEAR(run.fip.at.x, before - 210 * 0.033, 1e-9);
    run.advance_frame(0);
    EXPECT_NEAR(run.fip.at.x, before - 210 * 0.033, 1e-9);
}

TEST(Feather, TheFipFallsFromTheSofaOnlyBeyondItsEdge) {
    struct Case { double x, y, finger_x, final_y; };
    for (const Case& c : {Case{50, 520, 102, 520}, {50, 520, 110, 580}, {110, 492, 94, 492}, {110, 492, 80, 520}}) {
        Level run;
        run.fip.at = {c.x, c.y};
        run.lead.x = c.finger_x;
        run.pass(1.5);
        EXPECT_EQ(run.fip.at.y, c.final_y) << c.x << " → " << c.finger_x;
        EXPECT_TRUE(run.fip.on_ground);
    }
}

TEST(Feather, ALeapPassesAPlatformOnTheWayUpAndLandsOnItFromAbove) {
    Level run;
    run.wand.aim = {};
    run.fip.at.x = run.lead.x = 209;
    run.feathers[0].is_in_mouth = true;  // so that the Fip leaps straight up and catches nothing
    run.down(209);
    run.pass(0.1);
    run.up();
    ASSERT_TRUE(run.fip.is_leaping);
    EXPECT_EQ(run.fip.velocity, (Vec2{0, -FeatherRun::leap_speed_up(0.55)}));
    double min_y = GROUND_Y;
    EXPECT_TRUE(run.until([&] {
        min_y = std::min(min_y, run.fip.at.y);
        return run.fip.on_ground;
    }));
    EXPECT_NEAR(min_y, GROUND_Y - 122, 8);
    EXPECT_EQ(run.fip.at.y, 544);
    EXPECT_EQ(run.misses, 0);
}

TEST(Feather, TheLongerTheCrouchTheHigherTheLeap) {
    struct Case { double crouch_seconds, speed_up; };
    for (const Case& c : {Case{0.25, 670}, {0.5, 780}, {1.5, 780}}) {
        Level run;
        run.down(93);
        EXPECT_TRUE(run.until([&] { return run.fip.crouch_t > c.crouch_seconds - 1e-6; }));
        run.up();
        EXPECT_NEAR(run.fip.velocity.y, -c.speed_up, 8) << c.crouch_seconds;
    }
    // The Fip only walks to a tap that is further away.
    Level far;
    far.down(200);
    far.pass(0.1);
    far.up();
    far.pass(1);
    EXPECT_FALSE(far.heard.contains("jump"));
    EXPECT_NEAR(far.fip.at.x, 200, 6.1);
}

TEST(Feather, TheToyIsPulledAwayAfterTooLongACrouch) {
    for (const int level : {0, 5}) {
        for (const char* mode : {"", "spring"}) {
            Level run({.level_index = level, .mode = mode});
            run.down(run.fip.at.x);
            EXPECT_TRUE(run.until([&] { return run.fip.is_startled; }));
            EXPECT_NEAR(run.play_t, LEVELS[level].patience + 0.15, 0.1);
            EXPECT_EQ(run.wand.move.kind == Move::whisk, !*mode);
            run.pass(0.5);
            EXPECT_FALSE(run.fip.is_crouching());
            run.up();
            EXPECT_TRUE(run.fip.on_ground);
            EXPECT_FALSE(run.heard.contains("jump"));
            run.down(run.fip.at.x);
            run.pass(0.3);
            EXPECT_TRUE(run.fip.is_crouching());  // pressing again ends the fright
        }
    }
}

// ---- catching ----

TEST(Feather, ACatchWithTheFingerDownBeginsARide) {
    Level run;
    run.make_fip_catch_feather(true);
    ASSERT_TRUE(run.fip.ride);
    EXPECT_EQ(run.caught, 1);
    EXPECT_GE(run.biscuits_earned, 4);
    EXPECT_TRUE(run.until([&] { return !run.fip.ride; }));
    EXPECT_NEAR(run.play_t, 3.6, 0.1);
    EXPECT_LE(run.fip.velocity.y, -260);
    EXPECT_TRUE(run.has_full_ride);
    EXPECT_GE(run.biscuits_earned, 4 + 5 + 2);
    EXPECT_TRUE(run.until([&] { return run.fip.on_ground; }));
    EXPECT_EQ(run.misses, 0);
}

TEST(Feather, AFipThatHangsOnAboveTheWandFallsQuickly) {
    for (const double side : {-1.0, 1.0}) {
        Level run;
        run.make_fip_catch_feather(true);
        ASSERT_TRUE(run.fip.ride);
        run.feathers[0].angle = 1.8 * side, run.feathers[0].angular_speed = 0;
        EXPECT_TRUE(run.until([&] { return std::abs(run.feathers[0].angle) < 1; }, 0.8)) << "the Fip must not float";
        double widest = 0;
        EXPECT_TRUE(run.until([&] {
            widest = std::max(widest, -side * run.feathers[0].angle);
            return !run.fip.ride;
        }));
        EXPECT_LT(widest, 1.2) << "the Fip must not swing over the top";
    }
}

TEST(Feather, TheFipCarriesACaughtFeatherUnlessThePlayerPressesInTime) {
    for (const bool press : {false, true}) {
        Level run({.level_index = 1});
        run.make_fip_catch_feather(false);
        ASSERT_TRUE(run.fip.carried);
        EXPECT_FALSE(run.fip.ride);
        if (press) {
            run.pass(0.3);
            run.down(run.fip.at.x);
        }
        EXPECT_EQ(run.fip.ride.has_value(), press);
        if (press) continue;
        EXPECT_TRUE(run.until([&] { return run.fip.on_ground; }));
        run.pass(0.4);
        EXPECT_TRUE(run.feathers[0].is_in_mouth);
        run.pass(0.2);
        EXPECT_FALSE(run.feathers[0].is_in_mouth);
        EXPECT_EQ(run.wand.move.kind, Move::reel);
        EXPECT_FALSE(run.can_be_caught(run.feathers[0]));
    }
}

TEST(Feather, TheFirstLevelShowsHowToRideUntilTheFirstFullRide) {
    Level run;
    run.make_fip_catch_feather(false);
    ASSERT_TRUE(run.fip.carried);
    EXPECT_EQ(run.tutorial, Tutorial::ride);
    ASSERT_TRUE(run.until([&] { return run.can_be_caught(run.feathers[0]); }, 5));
    run.down(run.fip.at.x);
    run.pass(0.5);
    run.up();
    EXPECT_EQ(run.tutorial, Tutorial::ride) << "the hint must appear in the next leap, too";

    run.make_fip_catch_feather(true);
    ASSERT_TRUE(run.fip.ride);
    run.pass(0.1);
    run.up();
    EXPECT_EQ(run.tutorial, Tutorial::ride) << "the ride was too short";
    ASSERT_TRUE(run.until([&] { return run.fip.on_ground && run.can_be_caught(run.feathers[0]); }, 5));
    run.make_fip_catch_feather(true);
    ASSERT_TRUE(run.until([&] { return run.has_full_ride; }, 4));
    EXPECT_EQ(run.tutorial, Tutorial::none);

    Level second({.level_index = 1});
    second.make_fip_catch_feather(false);
    EXPECT_EQ(second.tutorial, Tutorial::none);
}

TEST(Feather, OnlyALeapWithoutACatchIsANearMiss) {
    for (const double distance : {60.0, 20.0}) {
        Level run;
        run.hold_still();
        run.fip.on_ground = false;
        run.fip.is_leaping = true;
        run.fip.closest_distance = 1e9;
        run.fip.at = {300, 578};
        run.lead.x = 300;
        run.fip.velocity.y = 400;
        run.feathers[0].angle = run.feathers[0].angular_speed = 0;
        run.wand.tip = Vec2{309 + distance, 540 - run.feathers[0].current_length};
        run.wand.move.centre_x = run.wand.tip.x;
        run.advance_frame(FRAME_SECONDS);
        EXPECT_TRUE(run.fip.on_ground);
        EXPECT_EQ(run.misses, distance > 40);
        EXPECT_EQ(run.caught, distance < 40);
        EXPECT_EQ(run.heard.contains("whiff"), distance > 40);
    }
}

TEST(Feather, TheBellEndsARide) {
    Level run({.level_index = 4});
    run.bell->until_ring = 1;  // so that it doesn't ring yet
    run.make_fip_catch_feather(true);
    ASSERT_TRUE(run.fip.ride);
    EXPECT_EQ(run.misses, 0);
    run.bell->until_ring = 0;
    // Hang the bell at the feather's angle and a little lower, where it touches the Fip's body.
    const Feather& feather = run.feathers[0];
    run.bell->angle = feather.angle;
    run.bell->angular_speed = feather.angular_speed;
    run.bell->current_length = feather.current_length + 26;
    run.advance_frame(FRAME_SECONDS);
    EXPECT_FALSE(run.fip.ride);
    EXPECT_EQ(run.misses, 1);
    EXPECT_EQ(run.wand.move.kind, Move::reel);
    EXPECT_TRUE(run.heard.contains("bell"));
}

TEST(Feather, OnlyOneFingerLeadsTheFipButAnyCanPressTheDoneButton) {
    Level run;
    run.down(200);
    run.down(50, 600, 2);
    run.up(2);
    EXPECT_EQ(run.lead.x, 200);
    EXPECT_EQ(run.lead.finger, 1);
    run.caught = run.level.goal;
    run.since_goal = 0;
    run.down(run.done_button().x, run.done_button().y, 2);
    ASSERT_TRUE(run.ending);
    EXPECT_TRUE(run.ending->won);
}

TEST(Feather, TheToyRecoversFromInvalidNumbers) {
    for (const char* mode : {"", "spring"}) {
        Level run({.level_index = 5, .mode = mode});
        run.pass(0.1);
        run.wand.tip.x = run.wand.velocity.y = run.feathers[1].angular_speed = std::nan("");
        run.pass(0.1);
        EXPECT_LT(distance(run.wand.tip, run.level.tip), 60);
        for (const Feather& feather : run.feathers) EXPECT_LT(distance(feather.at, run.wand.tip), 150);
    }
}

TEST(Feather, AFeatherThrownHighFallsBack) {
    Level run({.level_index = 5});
    run.hold_still();
    run.pass(1);
    run.feathers[1].angle = -2;
    run.feathers[1].angular_speed = 0;
    EXPECT_TRUE(run.until([&] { return run.feathers[1].angle > 0; }, 2.5));
}

// ---- the end ----

TEST(Feather, StarsAndBiscuitsAtTheEnd) {
    struct Case { int caught, misses; bool has_full_ride; int biscuits_earned; Ending ending; };
    for (const Case& c : {Case{3, 0, true, 20, {true, 3, 29}},
                          {5, 2, false, 20, {true, 1, 23}},
                          {2, 0, true, 21, {false, 0, 10}}}) {
        Level run;
        run.caught = c.caught;
        run.misses = c.misses;
        run.has_full_ride = c.has_full_ride;
        run.biscuits_earned = c.biscuits_earned;
        run.time_left = 0.01;
        run.pass(0.1);
        ASSERT_TRUE(run.ending);
        EXPECT_EQ(*run.ending, c.ending);
        run.pause();  // the game reports the result even while it is paused
        run.pass(1.2);
        EXPECT_TRUE(run.results.empty());
        run.pass(0.2);
        run.stop();
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0], c.ending.result());
    }
}

TEST(Feather, BlindTappingPaysNoMoreThanGoodPlay) {
    Level run;
    while (!run.ending) {
        run.down(200);
        run.up();
        run.pass(0.15);
    }
    EXPECT_GT(run.caught, 20);
    EXPECT_EQ(run.ending->biscuits, 60 + 3 * run.ending->stars);
}

TEST(Feather, TheResultIsReportedOnce) {
    struct Case { void (*leave)(Level&); GameResult result; };
    const Case cases[] = {
        {[](Level& run) { run.stop(); }, {.stars = 0, .biscuits = 4, .quit = true}},
        {[](Level& run) { run.quit(); }, {.stars = 0, .biscuits = 4, .quit = true}},
        {[](Level& run) { run.win_now(); run.pass(0.5); run.stop(); }, {.stars = 2, .biscuits = 15}},
    };
    for (const Case& c : cases) {
        Level run;
        run.biscuits_earned = 9;
        c.leave(run);
        run.win_now();
        run.quit();
        run.stop();
        run.pass(3);
        ASSERT_EQ(run.results.size(), 1u);
        EXPECT_EQ(run.results[0], c.result);
    }
}

TEST(Feather, APauseKeepsTheTimeAndTheRide) {
    Level run;
    run.make_fip_catch_feather(true);
    run.advance_frame(FRAME_SECONDS);
    const double left = run.time_left;
    const Vec2 at = run.fip.at;
    run.pause();
    run.pass(30);
    run.down(300);
    EXPECT_EQ(run.time_left, left);
    run.resume();
    run.advance_frame(FRAME_SECONDS);
    EXPECT_TRUE(run.fip.ride);
    EXPECT_LT(distance(run.fip.at, at), 10);
    run.down(300);
    run.up();
    EXPECT_FALSE(run.fip.ride);
}

TEST(Feather, TheQuitButtonEndsTheGameOnlyWithoutAHost) {
    for (const bool hosted : {false, true}) {
        FeatherRun run({.level_index = 1, .hosted = hosted});
        run.touch(Run::TouchPhase::down, {1, {30, run.fit.hud_top + 30}});
        run.advance_frame(FRAME_SECONDS);
        EXPECT_EQ(run.has_reported(), !hosted);
        EXPECT_EQ(run.phase, hosted ? Run::Phase::play : Run::Phase::end);
    }
}

// ---- whole games ----

// Returns the state of a run as text, with the exact bits of all numbers.
std::string snapshot(const FeatherRun& run) {
    std::string all;
    const auto add = [&](auto... values) { ((all += std::to_string(std::bit_cast<uint64_t>(double(values))) + " "), ...); };
    add(run.t, run.time_left, run.caught, run.misses, run.rides, run.biscuits_earned, run.wind,
        run.wand.tip.x, run.wand.tip.y, int(run.wand.move.kind));
    add(run.fip.at.x, run.fip.at.y, run.fip.velocity.x, run.fip.velocity.y, run.fip.crouch_t, run.fip.blink.until_next,
        run.fip.squash, run.effects.particles.size());
    for (const Feather& f : run.feathers) add(f.at.x, f.at.y, f.angle, f.angular_speed, f.current_length);
    for (const Particle& p : run.effects.particles) add(p.at.x, p.at.y, p.life);
    return all;
}

TEST(Feather, TheSameSeedGivesTheSameGameToTheLastBit) {
    const auto play = [](uint32_t seed) {
        FeatherRun run({.level_index = 5, .hosted = true, .demo = true, .seed = seed});
        std::string snapshots;
        for (int i = 0; i < 60 * 40; i++) {
            run.advance_frame(FRAME_SECONDS);
            if (i % 60 == 0) snapshots += snapshot(run) + "\n";
        }
        return snapshots;
    };
    EXPECT_EQ(play(3), play(3));
    EXPECT_NE(play(3), play(4));
}

TEST(Feather, TheBuiltInPlayerWinsEveryLevel) {
    for (const BotHabits& habits : KNOWN_BOTS)
        for (const char* mode : {"", "spring"})
            for (int level = 0; level < int(std::size(LEVELS)); level++) {
                int results = 0;
                FeatherRun run({.level_index = level,
                                .hosted = true,
                                .mode = mode,
                                .demo = true,
                                .seed = 7,
                                .on_done = [&](const GameResult& r) { results += r.stars > 0; }});
                run.bot_habits = habits;
                for (int i = 0; i < 60 * 90; i++) {
                    run.advance_frame(FRAME_SECONDS);
                    ASSERT_TRUE(std::isfinite(run.wand.tip.x + run.fip.at.x + run.feathers[0].angle));
                }
                EXPECT_EQ(results, 1) << "level " << level << mode << ", player " << habits.seed;
            }
}

}  // namespace
}  // namespace tuft::devuvar_adevad
