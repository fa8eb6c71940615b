// Tests of Run, the base class for the rules of all mini-games, with games that only record what happens.
#include "rules/minigame/run.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

// A game that records the calls it receives.
struct Probe : Run {
    std::vector<double> steps;  // seconds of each step of play
    std::string bot_decisions;
    int presses = 0, drags = 0, lifts = 0, cancelled_fingers = 0;
    bool holding = false;
    std::string keys;  // "d" for each key that went down, "u" up, "c" cancelled

    explicit Probe(const RunSettings& settings, const GameOptions& options = {}, int icons = 0)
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

    void tap(Vec2 at) {
        touch(TouchPhase::down, {1, at});
        touch(TouchPhase::up, {1, at});
    }
    void frames(int n) {
        while (n-- > 0) advance_frame(1.0 / 60);
    }
    double seconds_played() const {
        double sum = 0;
        for (const double step : steps) sum += step;
        return sum;
    }
};

// Collects the results that a host receives.
struct Host {
    std::vector<GameResult> results;
    GameOptions options(bool hosted) {
        GameOptions o;
        o.hosted = hosted;
        o.on_done = [this](const GameResult& r) { results.push_back(r); };
        return o;
    }
};

constexpr Vec2 ELSEWHERE = {200, 400};
constexpr RunSettings PLAIN = {.intro_seconds_without_icons = 0.5};
constexpr RunSettings PAGES = {
    .max_frame_seconds = 0.1, .timers_run_in_pause = true,
    .opening = RunSettings::Opening::pages, .intro_seconds = 0, .intro_press_after = 0.35,
    .result_after = 7, .end_tap_after = 3.6,
    .quit_mode = RunSettings::QuitMode::pause_overlay, .quit_button = {36, 36}, .quit_button_reach = 36,
    .overlay_buttons_y = 360,
};
constexpr RunSettings TIMED = {
    .max_frame_seconds = 0.033, .timers_run_in_pause = true,
    .intro_seconds = 0.6, .intro_seconds_per_icon = 1.6, .intro_seconds_without_icons = 0, .intro_press_after = 0,
    .result_after = 1.4, .reports_in_pause = true, .reports_when_stopped = true,
    .quit_mode = RunSettings::QuitMode::press_once,
};

TEST(StageFit, FollowsTheStageSize) {
    struct Case {
        StageSize stage;
        double w, h, scale, x, y, hud;
    };
    const Case cases[] = {
        {{.h = 640}, 540, 900, 1.35, 0, 18, -18 / 1.35 + 12},
        {{.h = 640, .share_above = 0.8, .hud_gap = 0, .hud_min_y = -140}, 540, 900, 1.35, 0, 28.8, -28.8 / 1.35},
        {{.h = 800, .share_above = 0.4, .hud_gap = 4, .hud_min_y = -70}, 540, 1100, 1.35, 0, 8, -8 / 1.35 + 4},
        {{.h = 640, .share_above = 0.62, .hud_gap = 4, .hud_max_y = 0}, 400, 840, 1, 0, 124, -120},
        {{.h = 640, .share_above = 0.8, .hud_gap = 0, .hud_min_y = -140}, 400, 1000, 1, 0, 288, -140},
        {{.h = 640}, 1280, 640, 1, 440, 0, 12},
        {{.h = 640}, 0, 0, 1, 0, 0, 12},
    };
    for (const Case& c : cases) {
        const StageFit fit = fit_stage(c.stage, c.w, c.h);
        EXPECT_NEAR(fit.scale, c.scale, 1e-9);
        EXPECT_NEAR(fit.origin.x, c.x, 1e-9);
        EXPECT_NEAR(fit.origin.y, c.y, 1e-9);
        EXPECT_NEAR(fit.hud_top, c.hud, 1e-9);
        EXPECT_NEAR(distance(fit.to_stage(fit.to_control({37, 11})), {37, 11}), 0, 1e-9);
    }
}

TEST(Run, ALongFrameSlowsTheGameDownInsteadOfMakingItJump) {
    struct Case {
        RunSettings settings;
        double frame, moved;
        size_t steps;
    };
    const Case cases[] = {
        {{.intro_seconds_without_icons = 0}, 1, 0.05, 1},
        {{.max_frame_seconds = 0.1, .intro_seconds_without_icons = 0}, 1, 0.1, 1},
        {{.max_frame_seconds = 0.033, .intro_seconds_without_icons = 0}, 0.1, 0.033, 1},
        {{.max_frame_seconds = 0.1, .fixed_step = 1.0 / 60, .max_steps_per_frame = 40, .intro_seconds_without_icons = 0}, 0.1, 0.1, 6},
        {{.max_frame_seconds = 0.1, .fixed_step = 1.0 / 120, .max_steps_per_frame = 8, .intro_seconds_without_icons = 0}, 0.1, 8.0 / 120, 8},
        {{.intro_seconds_without_icons = 0}, 0, 0, 0},
        {{.intro_seconds_without_icons = 0}, -1, 0, 0},
        {{.intro_seconds_without_icons = 0}, std::nan(""), 0, 0},
    };
    for (const Case& c : cases) {
        Probe run(c.settings);
        run.skip_intro();
        run.advance_frame(c.frame);
        EXPECT_NEAR(run.seconds_played(), c.moved, 1e-9);
        EXPECT_EQ(run.steps.size(), c.steps);
    }
}

TEST(Run, TheOpeningEndsByItselfOrByAPress) {
    {
        Probe run({.intro_seconds = 1, .intro_seconds_without_icons = 0.5});
        run.frames(29);
        EXPECT_EQ(run.phase, Run::Phase::intro);
        run.frames(3);
        EXPECT_EQ(run.phase, Run::Phase::play);
    }
    for (const auto& [icons, seconds] : {std::pair{2, 3.4}, {3, 4.8}}) {
        Probe run({.intro_seconds = 3.4}, {}, icons);
        while (run.phase == Run::Phase::intro) run.frames(1);
        EXPECT_NEAR(run.intro_t, seconds, 0.03) << "the card gives time to look at " << icons << " icons";
    }
    for (const bool press_plays : {false, true}) {
        Probe run({.intro_press_plays = press_plays}, {}, 2);
        run.tap(ELSEWHERE);
        EXPECT_EQ(run.phase, Run::Phase::intro) << "too early";
        run.frames(20);
        run.tap(ELSEWHERE);
        EXPECT_EQ(run.phase, Run::Phase::play);
        EXPECT_EQ(run.presses, press_plays ? 2 : 0);
    }
    {
        Probe run(PAGES, {}, 2);
        for (const int page : {1, 2}) {
            run.frames(18);
            run.tap(ELSEWHERE);
            EXPECT_EQ(run.intro_page, page - 1) << "0.3 seconds are too early";
            run.frames(6);
            run.tap(ELSEWHERE);
            EXPECT_EQ(run.intro_page, page);
        }
        EXPECT_EQ(run.phase, Run::Phase::play);
        EXPECT_EQ(Probe(PAGES).phase, Run::Phase::play) << "an opening without pages ends at once";
    }
}

TEST(Run, WithoutAHostTheQuitButtonNeedsTwoPresses) {
    const Vec2 button = {30, 34};
    Host host;
    Probe run(PLAIN, host.options(false));
    run.frames(40);
    run.tap(button);
    EXPECT_GT(run.quit_confirm_left, 0);
    const double before = run.play_t;
    run.frames(10);
    EXPECT_EQ(run.play_t, before) << "play stands still until the second press";
    run.tap(ELSEWHERE);
    EXPECT_EQ(run.quit_confirm_left, 0);
    EXPECT_EQ(run.presses, 0) << "that press only means that the player stays";
    run.tap(button);
    run.frames(181);
    run.tap(button);
    EXPECT_TRUE(host.results.empty()) << "the second press came after three seconds";
    run.tap(button);
    ASSERT_EQ(host.results.size(), 1u);
    EXPECT_EQ(host.results[0], (GameResult{.stars = 0, .biscuits = 4, .items = {}, .quit = true}));
    run.quit();
    run.finish({.won = true, .stars = 3});
    run.frames(600);
    EXPECT_EQ(host.results.size(), 1u);
    EXPECT_TRUE(run.has_halted()) << "the closing scene ends by itself";

    Probe hosted(PLAIN, host.options(true));
    hosted.frames(40);
    hosted.tap(button);
    EXPECT_EQ(hosted.presses, 1) << "the host has buttons of its own";
}

TEST(Run, ThePauseOverlayResumesOrQuits) {
    Host host;
    Probe run(PAGES, host.options(false));
    run.tap({36, 36});
    EXPECT_EQ(run.phase, Run::Phase::pause);
    run.frames(60);
    EXPECT_EQ(run.play_t, 0);
    run.tap({130, 360});
    EXPECT_EQ(run.phase, Run::Phase::play);
    run.on_background();
    EXPECT_EQ(run.phase, Run::Phase::pause);
    run.tap({270, 360});
    ASSERT_EQ(host.results.size(), 1u);
    EXPECT_TRUE(host.results[0].quit);

    Probe hosted(PAGES, host.options(true));
    hosted.on_background();
    EXPECT_EQ(hosted.phase, Run::Phase::play) << "only the host pauses it";
}

TEST(Run, AResultIsReportedOnce) {
    struct Case {
        RunSettings settings;
        int frames;  // from the end of the level until the result is reported
        bool paused;
    };
    for (const Case& c : {Case{PLAIN, 265, false}, {PAGES, 421, false}, {TIMED, 84, false}, {TIMED, 84, true}}) {
        Host host;
        Probe run(c.settings, host.options(true));
        run.skip_intro();
        run.finish({.won = true, .stars = 2, .biscuits = 9});
        run.finish({.won = false});
        if (c.paused) run.pause();
        run.frames(c.frames - 3);
        EXPECT_TRUE(host.results.empty());
        run.frames(6);
        ASSERT_EQ(host.results.size(), 1u);
        EXPECT_EQ(host.results[0].stars, 2);
        run.stop();
        run.stop();
        EXPECT_EQ(host.results.size(), 1u);
    }
    Host host;
    Probe tapped(PAGES, host.options(true));
    tapped.finish({.won = true, .stars = 1});
    tapped.frames(210);
    tapped.tap(ELSEWHERE);
    EXPECT_TRUE(host.results.empty());
    tapped.frames(10);
    tapped.tap(ELSEWHERE);
    EXPECT_EQ(host.results.size(), 1u);
}

TEST(Run, StoppingReportsAResultOnlyIfTheSettingsSaySo) {
    Host host;
    Probe quiet(PLAIN, host.options(true));
    quiet.stop();
    EXPECT_TRUE(host.results.empty());
    Probe leaving(TIMED, host.options(true)), ended(TIMED, host.options(true));
    leaving.stop();
    ended.finish({.won = true, .stars = 3, .biscuits = 20});
    ended.stop();
    ASSERT_EQ(host.results.size(), 2u);
    EXPECT_TRUE(host.results[0].quit);
    EXPECT_EQ(host.results[1].biscuits, 20);
}

TEST(Run, APauseAddsNoTimeAndReleasesFingers) {
    for (const RunSettings& settings : {PLAIN, PAGES, TIMED}) {
        Probe run(settings);
        run.skip_intro();
        run.frames(10);
        run.touch(Run::TouchPhase::down, {1, ELSEWHERE});
        run.key("ArrowLeft", true);
        run.pause();
        EXPECT_EQ(run.cancelled_fingers, 1);
        const double t = run.t;
        run.frames(6000);
        run.tap(ELSEWHERE);
        EXPECT_FALSE(run.key("ArrowLeft", true));
        EXPECT_EQ(run.t, t);
        EXPECT_EQ(run.presses, 1);
        run.resume();
        run.touch(Run::TouchPhase::move, {1, {100, 100}});
        EXPECT_EQ(run.drags, 0) << "the finger has to press again";
        run.advance_frame(1.0 / 60);
        EXPECT_NEAR(run.t, t + 1.0 / 60, 1e-9);
    }
}

TEST(Run, KeysAreReleasedOrCancelled) {
    Probe run({.intro_seconds_without_icons = 0});
    run.advance_frame(0.01);
    run.key(" ", false);
    EXPECT_EQ(run.keys, "") << "the key wasn't down";
    run.key(" ", true);
    run.key(" ", false);
    EXPECT_EQ(run.keys, "du");
    run.key(" ", true);
    run.pause();
    run.resume();
    run.key(" ", false);
    EXPECT_EQ(run.keys, "dudc");
    run.key(" ", true);
    run.finish({});
    run.key(" ", false);
    EXPECT_EQ(run.keys, "dudcdc") << "the level ended while the key was down";
}

TEST(Run, SeveralFingersFollowTheSettings) {
    using MultiTouch = RunSettings::MultiTouch;
    struct Case {
        MultiTouch rule;
        bool holding;
        double rests;  // seconds for which the first finger keeps still before the second one comes down
        int presses, drags, lifts, cancelled_fingers;
    };
    const Case cases[] = {
        {MultiTouch::newest, true, 0, 2, 1, 1, 1},
        {MultiTouch::newest_unless_holding, true, 1.4, 1, 1, 1, 0},
        {MultiTouch::newest_unless_holding, true, 1.6, 2, 1, 1, 1},
        {MultiTouch::newest_unless_holding, false, 0, 2, 1, 1, 1},
        {MultiTouch::all, true, 0, 2, 2, 2, 0},
    };
    for (const Case& c : cases) {
        Probe run({.intro_seconds_without_icons = 0, .multi_touch = c.rule});
        run.advance_frame(0.01);
        run.touch(Run::TouchPhase::down, {1, ELSEWHERE});
        run.holding = c.holding;
        run.frames(int(60 * c.rests));
        run.touch(Run::TouchPhase::down, {2, ELSEWHERE});
        for (const int finger : {1, 2}) run.touch(Run::TouchPhase::move, {finger, {100, 300}});
        for (const int finger : {1, 2}) run.touch(Run::TouchPhase::up, {finger, {100, 300}});
        EXPECT_EQ(run.presses, c.presses);
        EXPECT_EQ(run.drags, c.drags);
        EXPECT_EQ(run.lifts, c.lifts);
        EXPECT_EQ(run.cancelled_fingers, c.cancelled_fingers);
    }
}

TEST(Run, AThumbThatHoldsThePhoneGivesUpTheLeadUntilItMoves) {
    struct Follows : Probe {
        using Probe::Probe;
        std::optional<int> leader;
        void press(const StageTouch& touch) override {
            if (is_leading(touch)) leader = touch.finger;
        }
        void drag(const StageTouch& touch) override {
            if (is_leading(touch)) leader = touch.finger;
        }
    };
    struct Case {
        double moves, rests;                   // units and seconds of finger 1, before finger 2 comes down
        int leader, last_leader;               // after finger 2 has moved, and after finger 1 has moved far
        double first_x = 200, second_x = 200;  // where they come down; a thumb that holds the phone is near the side
    };
    const Case cases[] = {
        // The thumb may slip a little.
        {0, 1.4, 1, 1}, {14, 1.6, 2, 1}, {25, 1.4, 1, 1}, {45, 1.6, 2, 1}, {50, 1.6, 1, 1},
        {0, 9, 1, 1, 200, 10}, {0, 9, 1, 1, 300, 390}, {0, 0.4, 2, 1, 10, 200}, {0, 1.6, 2, 1, 20, 380},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.moves << " " << c.rests << " " << c.first_x);
        Follows run({.intro_seconds_without_icons = 0, .multi_touch = RunSettings::MultiTouch::all_follow_leader});
        run.advance_frame(0.01);
        run.touch(Run::TouchPhase::down, {1, {c.first_x, 400}});
        run.touch(Run::TouchPhase::move, {1, {c.first_x + c.moves, 400}});
        run.touch(Run::TouchPhase::move, {1, {c.first_x, 400}});
        run.frames(int(60 * c.rests));
        run.touch(Run::TouchPhase::down, {2, {c.second_x, 400}});
        run.touch(Run::TouchPhase::move, {2, {100, 300}});
        EXPECT_EQ(run.leader, c.leader);
        run.touch(Run::TouchPhase::move, {1, {100, 300}});
        EXPECT_EQ(run.leader, c.last_leader);
    }
}

TEST(Run, TimersRunInOrderUntilTheRunIsStopped) {
    for (const bool in_pause : {false, true}) {
        Probe run({.timers_run_in_pause = in_pause, .intro_seconds_without_icons = 0});
        std::string order;
        run.after(0.3, [&] { order += 'c'; });
        run.after(0.1, [&] {
            order += 'a';
            run.after(0, [&] { order += 'b'; });
        });
        run.after(0.3, [&] {
            order += 'd';
            run.stop();
        });
        run.after(0.3, [&] { order += 'x'; });
        run.is_frozen_by_driver = true;
        run.frames(60);
        EXPECT_EQ(order, "") << "while a driver freezes the run, timers wait";
        run.is_frozen_by_driver = false;
        run.pause();
        run.frames(60);
        EXPECT_EQ(order, in_pause ? "abcd" : "");
        run.resume();
        run.frames(60);
        EXPECT_EQ(order, "abcd");
    }
}

TEST(Run, SlowMotionAlsoSlowsEffectsAndTimers) {
    struct Slow : Probe {
        using Probe::Probe;
        double wanted = 1;
        double time_scale() const override { return wanted; }
    } run(PLAIN);
    run.skip_intro();
    run.frames(60);
    EXPECT_NEAR(run.t, 1, 1e-9);
    bool due = false;
    run.after(0.5, [&] { due = true; });
    run.effects.add_ripple(ELSEWHERE);
    run.wanted = 0.25;
    run.frames(60);
    EXPECT_NEAR(run.play_t, 1.25, 0.06);
    EXPECT_EQ(run.play_t, run.t);
    EXPECT_EQ(run.effects.ripples.size(), 1);
    EXPECT_FALSE(due);
    run.wanted = 1;
    run.frames(30);
    EXPECT_TRUE(due);
    EXPECT_NEAR(run.steps.back(), 1.0 / 60, 1e-4);
}

TEST(Run, TheBuiltInPlayerPlaysTheSameAtAnyFrameRate) {
    std::string first;
    for (const double rate : {60.0, 30.0, 144.0}) {
        Probe run(PLAIN, {.demo = true, .seed = 5});
        for (int i = 0; i < 3 * rate; i++) run.advance_frame(1 / rate);
        const std::string decisions = run.bot_decisions.substr(0, 170);
        ASSERT_EQ(decisions.size(), 170u);
        if (first.empty()) first = decisions;
        EXPECT_EQ(decisions, first);
    }
}

TEST(Run, EffectsDontChangeTheRandomNumbersOfPlay) {
    struct RandomProbe : Probe {
        using Probe::Probe;
        using Run::random, Run::emit_dust, Run::emit_stars;
    };
    RandomProbe plain(PLAIN, {.seed = 7}), with_effects(PLAIN, {.seed = 7});
    RandomProbe zero(PLAIN, {.seed = 0}), one(PLAIN, {.seed = 1});
    with_effects.emit_dust({}, 5);
    with_effects.emit_stars({}, 9);
    EXPECT_EQ(plain.random(), with_effects.random());
    EXPECT_EQ(zero.random(), one.random());
}

TEST(Run, AnInvalidLevelIsReplacedByTheNearest) {
    for (const auto& [asked, played] : {std::pair{9, 5}, {-3, 0}, {2, 2}})
        EXPECT_EQ(Probe(PLAIN, {.level_index = asked}).options.level_index, played);
}

TEST(Effects, WordsWaitForOneAnother) {
    Effects effects;
    for (int i = 0; i < 3; i++) effects.add_word({100, 100}, "+1", {});
    effects.add_word({300, 100}, "+1", {});
    EXPECT_NEAR(effects.words[2].t, -0.6, 1e-9);
    EXPECT_NEAR(effects.words[2].at.y, 80, 1e-9);
    EXPECT_EQ(effects.words[3].t, 0);
    for (int i = 0; i < 60; i++) effects.step(0.05);
    EXPECT_TRUE(effects.words.empty());
}

}  // namespace
}  // namespace tuft
