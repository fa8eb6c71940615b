// Tests of Run, the base class for the rules of all mini-games, with a small game that only records what happens.
#include "rules/minigame/run.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

// A game without rules, which only records the calls that it receives.
struct TestRun : Run {
    std::vector<double> steps;  // length of each step of play, in seconds
    std::string bot_decisions;  // a random letter for each time that the built-in player acts
    int presses = 0, drags = 0, lifts = 0, cancelled_fingers = 0;
    bool holding = false;       // result of is_holding(): whether a finger holds something in the game
    std::string keys;           // a letter for each event: "d" if a key went down, "u" for up, "c" for cancelled

    explicit TestRun(const RunSettings& settings, const GameOptions& options = {}, int icons = 0)
        : Run(settings, options, 6) {
        begin_intro(icons);
    }
    void update_play(double dt) override { steps.push_back(dt); }
    void press(const StageTouch&) override { presses++; }
    void drag(const StageTouch&) override { drags++; }
    void release(const StageTouch&, bool cancelled) override {
        if (cancelled) cancelled_fingers++;
        else lifts++;
    }
    bool is_holding() const override { return holding; }
    bool press_key(std::string_view, bool) override {
        keys += 'd';
        return true;
    }
    void release_key(std::string_view, bool cancelled) override { keys += cancelled ? 'c' : 'u'; }
    void update_bot(double) override { bot_decisions += random() < 0.5 ? 'a' : 'b'; }
    int quit_biscuits() const override { return 4; }
    using Run::after;
    using Run::finish;

    void finger_down(int finger, Vec2 at) { touch(TouchPhase::down, {finger, at}); }
    void finger_moves(int finger, Vec2 at) { touch(TouchPhase::move, {finger, at}); }
    void finger_up(int finger, Vec2 at) { touch(TouchPhase::up, {finger, at}); }
    void tap(Vec2 at) {
        finger_down(1, at);
        finger_up(1, at);
    }
    void key_down(std::string_view name) { key(name, true); }
    void key_up(std::string_view name) { key(name, false); }

    void frames(int n) {
        while (n-- > 0) advance_frame(1.0 / 60);
    }
    void wait(double seconds) { frames(int(seconds * 60 + 0.5)); }
    double seconds_played() const {
        double sum = 0;
        for (const double step : steps) sum += step;
        return sum;
    }
};

// Receives the results of games, as the page that starts a game does.
struct Host {
    std::vector<GameResult> results;

    GameOptions with_hosts_buttons() { return options(true); }
    GameOptions with_games_own_buttons() { return options(false); }

private:
    GameOptions options(bool hosted) {
        GameOptions o;
        o.hosted = hosted;
        o.on_done = [this](const GameResult& r) { results.push_back(r); };
        return o;
    }
};

constexpr Vec2 EMPTY_PLACE = {200, 400};  // away from all buttons

constexpr RunSettings WITHOUT_OPENING = {.intro_seconds_without_icons = 0};
// The default settings, but with an opening of only half a second.
constexpr RunSettings PLAIN = {.intro_seconds_without_icons = 0.5};
// Settings for an opening with several pages, and for a pause overlay.
constexpr RunSettings PAGES = {
    .max_frame_seconds = 0.1, .timers_run_in_pause = true,
    .opening = RunSettings::Opening::pages, .intro_seconds = 0, .intro_press_after = 0.35,
    .result_after = 7, .end_tap_after = 3.6,
    .quit_mode = RunSettings::QuitMode::pause_overlay, .quit_button = {36, 36}, .quit_button_reach = 36,
    .overlay_buttons_y = 360,
};
// Settings for a game that reports its result by a timer, even in a pause, or at once if it is stopped earlier.
constexpr RunSettings TIMED = {
    .max_frame_seconds = 0.033, .timers_run_in_pause = true,
    .intro_seconds = 0.6, .intro_seconds_per_icon = 1.6, .intro_seconds_without_icons = 0, .intro_press_after = 0,
    .result_after = 1.4, .reports_in_pause = true, .reports_when_stopped = true,
    .quit_mode = RunSettings::QuitMode::press_once,
};

// ---- the stage ----

// A stage is 400 units wide. The HUD, which shows the time and the points, begins a little below the top of the screen;
// by default, 12 units.
TEST(StageFit, TheStageFillsTheWidthOrTheHeightOfTheScreen) {
    struct Case {
        const char* name;
        StageSize stage;
        Vec2 screen;     // size of the screen, in its own units
        double scale;    // size of a stage unit on the screen
        Vec2 origin;     // the stage's upper left corner on the screen
        double hud_top;  // y of the HUD's upper edge, in stage units
    };
    const Case cases[] = {
        {.name = "half of the spare height is above the stage",
         .stage = {.h = 640},
         .screen = {540, 900}, .scale = 1.35, .origin = {0, 18}, .hud_top = -18 / 1.35 + 12},
        {.name = "most of the spare height is above the stage",
         .stage = {.h = 640, .share_above = 0.8, .hud_gap = 0, .hud_min_y = -140},
         .screen = {540, 900}, .scale = 1.35, .origin = {0, 28.8}, .hud_top = -28.8 / 1.35},
        {.name = "a higher stage",
         .stage = {.h = 800, .share_above = 0.4, .hud_gap = 4, .hud_min_y = -70},
         .screen = {540, 1100}, .scale = 1.35, .origin = {0, 8}, .hud_top = -8 / 1.35 + 4},
        {.name = "a tall screen",
         .stage = {.h = 640, .share_above = 0.62, .hud_gap = 4, .hud_max_y = 0},
         .screen = {400, 840}, .scale = 1, .origin = {0, 124}, .hud_top = -124 + 4},
        {.name = "the display begins at its highest allowed place",
         .stage = {.h = 640, .share_above = 0.8, .hud_gap = 0, .hud_min_y = -140},
         .screen = {400, 1000}, .scale = 1, .origin = {0, 288}, .hud_top = -140},
        {.name = "a wide screen",
         .stage = {.h = 640},
         .screen = {1280, 640}, .scale = 1, .origin = {440, 0}, .hud_top = 12},
        {.name = "a screen without a size yet",
         .stage = {.h = 640},
         .screen = {0, 0}, .scale = 1, .origin = {0, 0}, .hud_top = 12},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        const StageFit fit = fit_stage(c.stage, c.screen.x, c.screen.y);
        EXPECT_NEAR(fit.scale, c.scale, 1e-9);
        EXPECT_NEAR(fit.origin.x, c.origin.x, 1e-9);
        EXPECT_NEAR(fit.origin.y, c.origin.y, 1e-9);
        EXPECT_NEAR(fit.hud_top, c.hud_top, 1e-9);
        const Vec2 any_place = {37, 11};
        const Vec2 there_and_back = fit.to_stage(fit.to_control(any_place));
        EXPECT_NEAR(distance(there_and_back, any_place), 0, 1e-9);
    }
}

// ---- time ----

TEST(Run, ALongFrameSlowsTheGameDownInsteadOfMakingItJump) {
    struct Case {
        const char* name;
        double frame_seconds;
        double max_frame_seconds;
        double fixed_step;        // 0 if the game has none
        int max_steps_per_frame;  // only for a fixed step
        double seconds_played;
        size_t steps;
    };
    const double usual_max = RunSettings().max_frame_seconds;
    const Case cases[] = {
        // name                      frame         max frame  fixed step  max steps  played     steps
        {"usual limit",              1,            usual_max, 0,          8,         0.05,      1},
        {"long limit",               1,            0.1,       0,          8,         0.1,       1},
        {"short limit",              0.1,          0.033,     0,          8,         0.033,     1},
        {"fixed steps",              0.1,          0.1,       1.0 / 60,   40,        0.1,       6},
        {"too many fixed steps",     0.1,          0.1,       1.0 / 120,  8,         8.0 / 120, 8},
        {"a frame without time",     0,            usual_max, 0,          8,         0,         0},
        {"a negative time",          -1,           usual_max, 0,          8,         0,         0},
        {"a time that is no number", std::nan(""), usual_max, 0,          8,         0,         0},
    };
    for (const Case& c : cases) {
        TestRun run({.max_frame_seconds = c.max_frame_seconds, .fixed_step = c.fixed_step,
                     .max_steps_per_frame = c.max_steps_per_frame, .intro_seconds_without_icons = 0});
        run.skip_intro();
        run.advance_frame(c.frame_seconds);
        EXPECT_NEAR(run.seconds_played(), c.seconds_played, 1e-9) << c.name;
        EXPECT_EQ(run.steps.size(), c.steps) << c.name;
    }
}

// ---- the opening ----

TEST(Run, AnOpeningWithoutIconsEndsByItself) {
    TestRun run({.intro_seconds = 1, .intro_seconds_without_icons = 0.5});
    constexpr int HALF_A_SECOND = 30;  // in frames
    run.frames(HALF_A_SECOND - 1);
    EXPECT_EQ(run.phase, Run::Phase::intro);
    run.frames(3);
    EXPECT_EQ(run.phase, Run::Phase::play);
}

TEST(Run, TheOpeningCardGivesTimeToLookAtEachIcon) {
    constexpr double MIN_CARD_SECONDS = 3.4, MIN_SECONDS_PER_ICON = 1.6;
    struct Case {
        int icons;
        double seconds;
    };
    for (const Case& c : {Case{2, MIN_CARD_SECONDS}, {3, 3 * MIN_SECONDS_PER_ICON}}) {
        TestRun run({.intro_seconds = MIN_CARD_SECONDS}, {}, c.icons);
        while (run.phase == Run::Phase::intro) run.frames(1);
        EXPECT_NEAR(run.intro_t, c.seconds, 0.03) << c.icons << " icons";
    }
}

TEST(Run, APressEndsTheOpeningCardUnlessItIsTooEarly) {
    for (const bool press_plays : {false, true}) {
        constexpr int ICONS = 2;
        TestRun run({.intro_press_plays = press_plays}, {}, ICONS);
        run.tap(EMPTY_PLACE);
        EXPECT_EQ(run.phase, Run::Phase::intro) << "the card has only just appeared, so it must ignore the press";
        run.frames(20);
        run.tap(EMPTY_PLACE);
        EXPECT_EQ(run.phase, Run::Phase::play);
        EXPECT_EQ(run.presses, press_plays ? 2 : 0) << "only some games get these presses themselves";
    }
}

TEST(Run, TapsTurnThePagesOfAnOpening) {
    constexpr int PAGE_COUNT = 2;
    TestRun run(PAGES, {}, PAGE_COUNT);  // a page ignores taps for 0.35 seconds
    for (const int next_page : {1, 2}) {
        run.wait(0.3);
        run.tap(EMPTY_PLACE);
        EXPECT_EQ(run.intro_page, next_page - 1) << "this tap is too early";
        run.wait(0.1);
        run.tap(EMPTY_PLACE);
        EXPECT_EQ(run.intro_page, next_page);
    }
    EXPECT_EQ(run.phase, Run::Phase::play) << "play must begin after the last page";
    EXPECT_EQ(TestRun(PAGES).phase, Run::Phase::play) << "an opening without pages must end at once";
}

// ---- leaving, pausing and stopping ----

// A game without a host, which shows its own quit button. The button has to be pressed twice.
class QuitButtonTest : public testing::Test {
protected:
    QuitButtonTest() { run.frames(40); }

    const Vec2 quit_button = {30, 34};
    Host host;
    TestRun run{PLAIN, host.with_games_own_buttons()};
};

TEST_F(QuitButtonTest, AfterTheFirstPressPlayStopsUntilThePlayerPressesAnywhere) {
    run.tap(quit_button);
    EXPECT_GT(run.quit_confirm_seconds_left, 0);
    const double play_t = run.play_t;
    run.frames(10);
    EXPECT_EQ(run.play_t, play_t);
    run.tap(EMPTY_PLACE);
    EXPECT_EQ(run.quit_confirm_seconds_left, 0);
    EXPECT_EQ(run.presses, 0) << "the game itself must not get that press";
}

TEST_F(QuitButtonTest, TheSecondPressHasToFollowWithinThreeSeconds) {
    run.tap(quit_button);
    run.frames(3 * 60 + 1);
    run.tap(quit_button);
    EXPECT_TRUE(host.results.empty()) << "this press came too late, so it counts as a first one";
    run.tap(quit_button);
    ASSERT_EQ(host.results.size(), 1u);
    EXPECT_EQ(host.results[0], (GameResult{.stars = 0, .biscuits = 4, .items = {}, .quit = true}));
}

TEST_F(QuitButtonTest, AGameThatWasQuitReportsNoSecondResult) {
    for (int press = 0; press < 2; press++) run.tap(quit_button);
    ASSERT_EQ(host.results.size(), 1u);
    run.quit();
    run.finish({.won = true, .stars = 3});
    run.frames(600);
    EXPECT_EQ(host.results.size(), 1u);
    EXPECT_TRUE(run.has_stopped_for_good()) << "the closing scene must end by itself";
}

TEST(Run, AHostedGameHasNoQuitButton) {
    const Vec2 place_of_quit_button = {30, 34};
    Host host;
    TestRun run(PLAIN, host.with_hosts_buttons());
    run.frames(40);
    run.tap(place_of_quit_button);
    EXPECT_EQ(run.presses, 1) << "the game itself must get the press";
}

// A game that shows its own pause button, and a pause overlay with two more buttons.
class PauseOverlayTest : public testing::Test {
protected:
    const Vec2 pause_button = {36, 36}, resume_button = {130, 360}, quit_button = {270, 360};
    Host host;
    TestRun run{PAGES, host.with_games_own_buttons()};
};

TEST_F(PauseOverlayTest, PlayStopsUntilThePlayerResumesIt) {
    run.tap(pause_button);
    EXPECT_EQ(run.phase, Run::Phase::pause);
    run.frames(60);
    EXPECT_EQ(run.play_t, 0);
    run.tap(resume_button);
    EXPECT_EQ(run.phase, Run::Phase::play);
}

TEST_F(PauseOverlayTest, HasAButtonToQuit) {
    run.tap(pause_button);
    run.tap(quit_button);
    ASSERT_EQ(host.results.size(), 1u);
    EXPECT_TRUE(host.results[0].quit);
}

TEST_F(PauseOverlayTest, OpensInTheBackgroundUnlessTheGameHasAHost) {
    run.on_background();
    EXPECT_EQ(run.phase, Run::Phase::pause);

    TestRun hosted(PAGES, host.with_hosts_buttons());
    hosted.on_background();
    EXPECT_EQ(hosted.phase, Run::Phase::play) << "only the host may pause a hosted game";
}

TEST(Run, AResultIsReportedOnce) {
    struct Case {
        const char* name;
        RunSettings settings;
        double seconds_until_report;  // from the end of the level
        bool is_paused;
    };
    for (const Case& c : {
             Case{"plain",                 PLAIN, 4.4, false},
             Case{"with pages",            PAGES, 7,   false},
             Case{"by a timer",            TIMED, 1.4, false},
             Case{"by a timer in a pause", TIMED, 1.4, true},
         }) {
        SCOPED_TRACE(c.name);
        Host host;
        TestRun run(c.settings, host.with_hosts_buttons());
        run.skip_intro();
        run.finish({.won = true, .stars = 2, .biscuits = 9});
        run.finish({.won = false});  // does nothing, because the level has ended
        if (c.is_paused) run.pause();
        run.wait(c.seconds_until_report - 0.05);
        EXPECT_TRUE(host.results.empty());
        run.wait(0.1);
        ASSERT_EQ(host.results.size(), 1u);
        EXPECT_EQ(host.results[0].stars, 2);
        run.stop();
        run.stop();
        EXPECT_EQ(host.results.size(), 1u);
    }
}

TEST(Run, ATapInTheClosingSceneReportsTheResultUnlessItIsTooEarly) {
    Host host;
    TestRun run(PAGES, host.with_hosts_buttons());  // taps count after 3.6 seconds
    run.finish({.won = true, .stars = 1});
    run.wait(3.5);
    run.tap(EMPTY_PLACE);
    EXPECT_TRUE(host.results.empty());
    run.wait(0.2);
    run.tap(EMPTY_PLACE);
    EXPECT_EQ(host.results.size(), 1u);
}

TEST(Run, StoppingReportsAResultOnlyIfTheSettingsSaySo) {
    Host host;
    TestRun plain(PLAIN, host.with_hosts_buttons());
    plain.stop();
    EXPECT_TRUE(host.results.empty());

    TestRun unfinished(TIMED, host.with_hosts_buttons()), finished(TIMED, host.with_hosts_buttons());
    unfinished.stop();
    finished.finish({.won = true, .stars = 3, .biscuits = 20});
    finished.stop();
    ASSERT_EQ(host.results.size(), 2u);
    EXPECT_TRUE(host.results[0].quit);
    EXPECT_EQ(host.results[1].biscuits, 20);
}

TEST(Run, APauseStopsTimeAndReleasesFingers) {
    for (const RunSettings& settings : {PLAIN, PAGES, TIMED}) {
        TestRun run(settings);
        run.skip_intro();
        run.frames(10);
        run.finger_down(1, EMPTY_PLACE);
        run.key_down("ArrowLeft");
        run.pause();
        EXPECT_EQ(run.cancelled_fingers, 1);

        const double t = run.t;
        run.wait(100);
        run.tap(EMPTY_PLACE);
        const bool uses_key = run.key("ArrowLeft", true);
        EXPECT_FALSE(uses_key);
        EXPECT_EQ(run.t, t) << "time must stand still in a pause";
        EXPECT_EQ(run.presses, 1) << "the tap in the pause must not count";

        run.resume();
        run.finger_moves(1, {100, 100});
        EXPECT_EQ(run.drags, 0) << "the pause has released the finger, so it has to press again";
        run.frames(1);
        EXPECT_NEAR(run.t, t + 1.0 / 60, 1e-9);
    }
}

// ---- keys and fingers ----

// In TestRun::keys, "d" is a key that went down, "u" one that was released, and "c" one that was cancelled.
constexpr const char *PRESSED_AND_RELEASED = "du", *PRESSED_AND_CANCELLED = "dc";

TEST(Run, OnlyAKeyThatIsDownCanBeReleased) {
    TestRun run(WITHOUT_OPENING);
    run.advance_frame(0.01);
    run.key_up(" ");
    EXPECT_EQ(run.keys, "");
    run.key_down(" ");
    run.key_up(" ");
    EXPECT_EQ(run.keys, PRESSED_AND_RELEASED);
}

TEST(Run, APauseCancelsAKey) {
    TestRun run(WITHOUT_OPENING);
    run.advance_frame(0.01);
    run.key_down(" ");
    run.pause();
    run.resume();
    run.key_up(" ");
    EXPECT_EQ(run.keys, PRESSED_AND_CANCELLED);
}

TEST(Run, TheEndOfTheLevelCancelsAKey) {
    TestRun run(WITHOUT_OPENING);
    run.advance_frame(0.01);
    run.key_down(" ");
    run.finish({});
    run.key_up(" ");
    EXPECT_EQ(run.keys, PRESSED_AND_CANCELLED);
}

// In each case, two fingers come down one after the other. Then both move, and both lift.
TEST(Run, TheSettingsSayWhichOfSeveralFingersPlay) {
    using enum RunSettings::MultiTouch;
    struct Case {
        const char* name;
        RunSettings::MultiTouch rule;
        bool first_holds;     // whether the first finger holds something in the game
        double second_comes;  // seconds from the first finger's press to the second one's
        int presses, drags, lifts, cancelled_fingers;  // expected numbers
    };
    // A finger that keeps still for 1.5 seconds may only be holding the phone.
    constexpr double AT_ONCE = 0, SOON = 1.4, LATE = 1.6;
    const Case cases[] = {
        // name                                            rule                   holds  second   presses drags lifts cancels
        {"the newest finger plays",                        newest,                true,  AT_ONCE, 2,      1,    1,    1},
        {"a finger that holds something plays on",         newest_unless_holding, true,  SOON,    1,      1,    1,    0},
        {"a finger that only holds the phone is replaced", newest_unless_holding, true,  LATE,    2,      1,    1,    1},
        {"a finger that holds nothing is replaced",        newest_unless_holding, false, AT_ONCE, 2,      1,    1,    1},
        {"all fingers play",                               all,                   true,  AT_ONCE, 2,      2,    2,    0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TestRun run({.intro_seconds_without_icons = 0, .multi_touch = c.rule});
        run.advance_frame(0.01);
        run.finger_down(1, EMPTY_PLACE);
        run.holding = c.first_holds;
        run.frames(int(60 * c.second_comes));
        run.finger_down(2, EMPTY_PLACE);
        const Vec2 another_place = {100, 300};
        for (const int finger : {1, 2}) run.finger_moves(finger, another_place);
        for (const int finger : {1, 2}) run.finger_up(finger, another_place);
        EXPECT_EQ(run.presses, c.presses);
        EXPECT_EQ(run.drags, c.drags);
        EXPECT_EQ(run.lifts, c.lifts);
        EXPECT_EQ(run.cancelled_fingers, c.cancelled_fingers);
    }
}

// In games with RunSettings::MultiTouch::all_follow_leader, one finger leads. If the first finger is a thumb that only
// holds the phone, the second finger takes the lead. The first finger takes it back by moving far.
TEST(Run, AThumbThatHoldsThePhoneLetsAnotherFingerLead) {
    struct FollowingRun : TestRun {
        using TestRun::TestRun;
        std::optional<int> leader;
        void press(const StageTouch& touch) override {
            if (is_leading_finger(touch)) leader = touch.finger;
        }
        void drag(const StageTouch& touch) override {
            if (is_leading_finger(touch)) leader = touch.finger;
        }
    };
    constexpr int FIRST = 1, SECOND = 2;
    constexpr double MIDDLE = 200, LEFT_EDGE = 10, RIGHT_EDGE = 390;
    struct Case {
        const char* name;
        double first_x;      // where the first finger comes down
        double first_moves;  // units by which the first finger moves to the right and back
        double first_rests;  // seconds for which the first finger then keeps still
        double second_x;     // where the second finger comes down
        int leader;          // the finger that leads once the second one has moved
    };
    const Case cases[] = {
        // The first finger's x, movement and rest; the second finger's x; the finger that leads in the end.
        {"the first finger rests only briefly",     MIDDLE,    0,  1.4, MIDDLE,     FIRST},
        {"the first slips a little and rests",      MIDDLE,    14, 1.6, MIDDLE,     SECOND},
        {"the first slips and rests only briefly",  MIDDLE,    25, 1.4, MIDDLE,     FIRST},
        {"the first slips farther and rests",       MIDDLE,    45, 1.6, MIDDLE,     SECOND},
        {"the first moves too far for a thumb",     MIDDLE,    50, 1.6, MIDDLE,     FIRST},
        {"the second finger is at the left edge",   MIDDLE,    0,  9,   LEFT_EDGE,  FIRST},
        {"the second finger is at the right edge",  300,       0,  9,   RIGHT_EDGE, FIRST},
        {"only the first finger is at the edge",    LEFT_EDGE, 0,  0.4, MIDDLE,     SECOND},
        {"both fingers are near the edge",          20,        0,  1.6, 380,        SECOND},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        FollowingRun run({.intro_seconds_without_icons = 0,
                          .multi_touch = RunSettings::MultiTouch::all_follow_leader});
        run.advance_frame(0.01);
        run.finger_down(FIRST, {c.first_x, 400});
        run.finger_moves(FIRST, {c.first_x + c.first_moves, 400});
        run.finger_moves(FIRST, {c.first_x, 400});
        run.frames(int(60 * c.first_rests));
        const Vec2 far_away = {100, 300};
        run.finger_down(SECOND, {c.second_x, 400});
        run.finger_moves(SECOND, far_away);
        EXPECT_EQ(run.leader, c.leader);

        run.finger_moves(FIRST, far_away);
        EXPECT_EQ(run.leader, FIRST) << "the first finger must take the lead back";
    }
}

// ---- timers, the built-in player and random numbers ----

TEST(Run, TimersRunInOrderUntilTheRunIsStopped) {
    for (const bool run_in_pause : {false, true}) {
        TestRun run({.timers_run_in_pause = run_in_pause, .intro_seconds_without_icons = 0});
        std::string order;
        run.after(0.3, [&] { order += "third "; });
        run.after(0.1, [&] {
            order += "first ";
            run.after(0, [&] { order += "second "; });
        });
        run.after(0.3, [&] {
            order += "fourth ";
            run.stop();
        });
        run.after(0.3, [&] { order += "after stop "; });
        const std::string all_until_stop = "first second third fourth ";

        run.is_paused_by_driver = true;
        run.wait(1);
        EXPECT_EQ(order, "") << "timers must wait while a program freezes the run";
        run.is_paused_by_driver = false;
        run.pause();
        run.wait(1);
        EXPECT_EQ(order, run_in_pause ? all_until_stop : "");
        run.resume();
        run.wait(1);
        EXPECT_EQ(order, all_until_stop);
    }
}

TEST(Run, SlowMotionAlsoSlowsEffectsAndTimers) {
    struct SlowRun : TestRun {
        using TestRun::TestRun;
        double wanted_time_scale = 1;
        double time_scale() const override { return wanted_time_scale; }
    } run(PLAIN);
    run.skip_intro();
    run.wait(1);
    EXPECT_NEAR(run.t, 1, 1e-9);

    bool is_timer_due = false;
    run.after(0.5, [&] { is_timer_due = true; });
    run.effects.add_ripple(EMPTY_PLACE);  // disappears after 0.4 seconds
    constexpr double SLOW = 0.25, NORMAL = 1;
    run.wanted_time_scale = SLOW;
    run.wait(1);
    EXPECT_NEAR(run.play_t, 1 + SLOW, 0.06);
    EXPECT_EQ(run.play_t, run.t);
    EXPECT_EQ(run.effects.ripples.size(), 1) << "only a quarter of a second has passed for the ripple";
    EXPECT_FALSE(is_timer_due);

    run.wanted_time_scale = NORMAL;
    run.wait(0.5);
    EXPECT_TRUE(is_timer_due);
    EXPECT_NEAR(run.steps.back(), 1.0 / 60, 1e-4) << "the game must run at normal speed again";
}

TEST(Run, TheBuiltInPlayerPlaysTheSameAtAnyFrameRate) {
    constexpr size_t COMPARED_DECISIONS = 170;  // the built-in player makes about 180 in three seconds
    std::string first_decisions;
    for (const double frames_per_second : {60.0, 30.0, 144.0}) {
        TestRun run(PLAIN, {.demo = true, .seed = 5});
        for (int i = 0; i < 3 * frames_per_second; i++) run.advance_frame(1 / frames_per_second);
        const std::string decisions = run.bot_decisions.substr(0, COMPARED_DECISIONS);
        ASSERT_EQ(decisions.size(), COMPARED_DECISIONS);
        if (first_decisions.empty()) first_decisions = decisions;
        EXPECT_EQ(decisions, first_decisions) << frames_per_second << " frames a second";
    }
}

struct RandomRun : TestRun {
    using TestRun::TestRun;
    using Run::random, Run::emit_dust, Run::emit_stars;
};

TEST(Run, EffectsDontChangeTheRandomNumbersOfPlay) {
    RandomRun plain(PLAIN, {.seed = 7}), with_effects(PLAIN, {.seed = 7});
    constexpr Vec2 ANYWHERE;
    with_effects.emit_dust(ANYWHERE, 5);
    with_effects.emit_stars(ANYWHERE, 9);
    EXPECT_EQ(plain.random(), with_effects.random());
}

TEST(Run, SeedZeroCountsAsSeedOne) {
    RandomRun zero(PLAIN, {.seed = 0}), one(PLAIN, {.seed = 1});
    EXPECT_EQ(zero.random(), one.random());
}

TEST(Run, AnInvalidLevelIsReplacedByTheNearest) {
    struct Case {
        int requested, played;
    };
    constexpr int FIRST = 0, LAST = 5;
    for (const Case& c : {Case{9, LAST}, {-3, FIRST}, {2, 2}})
        EXPECT_EQ(TestRun(PLAIN, {.level_index = c.requested}).options.level_index, c.played);
}

TEST(Effects, AWordAppearsLaterAndHigherIfOthersAreNear) {
    // Each earlier word at the same place delays a new word, and moves it up, by this much.
    constexpr double DELAY = 0.3, HEIGHT = 10;
    const Vec2 crowded_place = {100, 100}, empty_place = {300, 100};
    Effects effects;
    for (int i = 0; i < 3; i++) effects.add_word(crowded_place, "+1", {});
    effects.add_word(empty_place, "+1", {});
    const FloatingWord &third_at_crowded_place = effects.words[2], &alone = effects.words[3];
    EXPECT_NEAR(third_at_crowded_place.t, -2 * DELAY, 1e-9) << "a word with a time below 0 isn't visible yet";
    EXPECT_NEAR(third_at_crowded_place.at.y, crowded_place.y - 2 * HEIGHT, 1e-9);
    EXPECT_EQ(alone.t, 0);

    for (int i = 0; i < 60; i++) effects.step(0.05);
    EXPECT_TRUE(effects.words.empty()) << "all words must have disappeared after three seconds";
}

}  // namespace
}  // namespace tuft
