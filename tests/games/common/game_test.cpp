// Tests of Game, the control that shows a mini-game: touches, sizes, the host, sounds, and the operations for a program
// that drives the game.
#include "games/common/game.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "games/common/cards.h"
#include "platform/clock.h"
#include "store/store.h"
#include "ui/root_view.h"

namespace tuft {
namespace {

inline constexpr RunSettings SETTINGS = {.intro_seconds_without_icons = 0, .result_after = 0.5};

// Rules that only record touches. The Fip purrs all the time, and more softly in play.
struct PurrRun : Run {
    std::vector<Vec2> pressed;
    std::vector<double> seconds_after_step;  // StageTouch::seconds_after_step of each press
    int cancelled_fingers = 0;

    explicit PurrRun(const GameOptions& o) : Run(SETTINGS, o, 6) {}
    void update_play(double) override {}
    void press(const StageTouch& touch) override {
        pressed.push_back(touch.at);
        seconds_after_step.push_back(touch.seconds_after_step);
    }
    void release(const StageTouch&, bool cancelled) override {
        if (cancelled) cancelled_fingers++;
    }
    double purr_volume() const override { return phase == Phase::play ? 0.35 : 0.6; }
    void win_now() override { finish({.won = true, .stars = 3, .biscuits = 7}); }
};

// Shows a PurrRun, and counts how often it is drawn.
struct PurrGame : GameOf<PurrRun> {
    using GameOf::GameOf;
    int drawn = 0;     // number of frames
    int recorded = 0;  // number of times that the cached layer was recorded
    std::function<void(bool)> on_looped_sounds = [](bool) {};

    void update_looped_sounds(bool quiet) override { on_looped_sounds(quiet); }
    void draw(Ctx& c) override {
        drawn++;
        draw_cached_layer(c, 0, [&](Ctx& c) {
            recorded++;
            c.fillRect(0, 0, 400, 640);
        });
    }
};

// Shows games on a page.
class GameTest : public testing::Test {
protected:
    static constexpr int WIDTH = 540, HEIGHT = 960;  // size of the page in units, and at first also in pixels
    static constexpr Vec2 MIDDLE_OF_PAGE = {270, 480};

    GameTest() {
        root_view.fit(WIDTH, HEIGHT);
        root_view.show_page(std::make_unique<Control>());
    }
    static GameOptions with_sound() {
        GameOptions options;
        options.on_sound = [](std::string_view) {};
        return options;
    }
    // Starts a game that fills the page, and draws its first frames.
    PurrGame& start(GameOptions options = {}) {
        options.hosted = true;
        auto made = make_game<PurrGame>(options);
        auto& game = static_cast<PurrGame&>(root_view.page()->add(std::move(made)));
        frames(2);
        return game;
    }
    void frames(int n) {
        while (n-- > 0) root_view.step(1.0 / 60);
    }
    void touch(TouchEvent::Phase phase, Vec2 at) { touch(phase, at, steady_ms()); }
    void touch(TouchEvent::Phase phase, Vec2 at, double time_ms) {
        constexpr int FINGER = 0;
        root_view.handle(TouchEvent{phase, FINGER, root_view.to_pixels(at), time_ms});
    }
    void tap(Vec2 at, double time_ms = steady_ms()) {
        touch(TouchEvent::down, at, time_ms);
        touch(TouchEvent::up, at, time_ms);
    }

    RootView root_view;
};

TEST_F(GameTest, TouchesAreConvertedToStageUnits) {
    PurrGame& game = start();
    struct Case {
        int w, h;       // size of the window in pixels
        Vec2 tapped;    // in view units
        Vec2 on_stage;  // the same point in stage units
    };
    const Case cases[] = {
        {.w = 540, .h = 960, .tapped = MIDDLE_OF_PAGE, .on_stage = {200, 320}},
        {.w = 1080, .h = 1920, .tapped = {0, 48}, .on_stage = {0, 0}},
        {.w = 400, .h = 300, .tapped = {640, 480}, .on_stage = {200, 320}},
    };
    for (const Case& c : cases) {
        root_view.fit(c.w, c.h);
        frames(1);
        tap(c.tapped);
        ASSERT_FALSE(game.run.pressed.empty());
        EXPECT_NEAR(distance(game.run.pressed.back(), c.on_stage), 0, 1e-6) << c.w << " × " << c.h;
    }
}

TEST_F(GameTest, TouchesSayHowLongAfterTheLastStepTheyHappened) {
    PurrGame& game = start();
    const double at_least_20_ms_after_step = steady_ms() + 20;
    tap(MIDDLE_OF_PAGE, at_least_20_ms_after_step);
    tap(MIDDLE_OF_PAGE, at_least_20_ms_after_step + 30);
    tap(MIDDLE_OF_PAGE, at_least_20_ms_after_step + 500);
    tap(MIDDLE_OF_PAGE, at_least_20_ms_after_step - 5000);

    const std::vector<double>& seconds = game.run.seconds_after_step;
    ASSERT_EQ(seconds.size(), 4u);
    EXPECT_GE(seconds[0], 0.02);
    EXPECT_NEAR(seconds[1], std::min(0.1, seconds[0] + 0.03), 1e-9);
    EXPECT_EQ(seconds[2], 0.1) << "0.1 seconds is the limit";
    EXPECT_EQ(seconds[3], 0) << "the touch happened before the last step";
}

TEST_F(GameTest, LoopedSoundsStopInAPauseAndWhenTheGameIsRemoved) {
    PurrGame& game = start(with_sound());
    std::vector<std::string_view> changes;
    game.on_looped_sounds = [&](bool quiet) {
        const std::string_view now = quiet ? "quiet" : "sound";
        if (changes.empty() || changes.back() != now) changes.push_back(now);
    };
    frames(2);
    game.pause();
    frames(2);
    game.resume();
    frames(2);
    EXPECT_EQ(changes, (std::vector<std::string_view>{"sound", "quiet", "sound"}));
    game.remove();
    EXPECT_EQ(changes, (std::vector<std::string_view>{"sound", "quiet", "sound", "quiet"}));
}

TEST_F(GameTest, ACachedLayerIsRecordedOnceForEachSize) {
    PurrGame& game = start();
    frames(30);
    EXPECT_GT(game.drawn, 20);
    EXPECT_EQ(game.recorded, 1);
    root_view.fit(2 * WIDTH, 2 * HEIGHT);  // the same size in units, with twice the pixels
    frames(3);
    EXPECT_EQ(game.recorded, 2);
}

TEST_F(GameTest, ANewSizeCancelsADrag) {
    PurrGame& game = start();
    touch(TouchEvent::down, MIDDLE_OF_PAGE);
    root_view.fit(HEIGHT, WIDTH);  // the player turns the phone
    frames(2);
    EXPECT_EQ(game.run.cancelled_fingers, 1);
    touch(TouchEvent::move, {100, 100});
    touch(TouchEvent::up, {100, 100});
    EXPECT_EQ(game.run.cancelled_fingers, 1) << "the game must not hear of the old finger again";
}

TEST_F(GameTest, TheHostMayRemoveTheGameWhenItReceivesTheResult) {
    Game* game = nullptr;
    int stars = 0;
    GameOptions options;
    options.on_done = [&](const GameResult& result) {
        stars += result.stars;
        game->stop();
        game->remove();
    };
    game = &start(options);
    EXPECT_FALSE(game->finished_result());
    game->operations.call("dbg_win", Json());
    EXPECT_EQ(game->finished_result()->biscuits, 7) << "the result is certain at once, but reported later";
    const std::weak_ptr<void> lifetime = game->lifetime();
    constexpr int FRAMES_UNTIL_REPORT = 30;
    frames(FRAMES_UNTIL_REPORT - 10);
    EXPECT_EQ(stars, 0);
    frames(20);
    EXPECT_EQ(stars, 3);
    EXPECT_TRUE(lifetime.expired()) << "the removed game must be destroyed";
}

TEST_F(GameTest, TheOpeningFadesOutWhenPlayBegins) {
    PurrGame& game = start();
    EXPECT_LT(game.run.play_t, 0.1);
    const double opacity_at_first = intro_opacity(game.run);
    EXPECT_GT(opacity_at_first, 0);
    EXPECT_LT(opacity_at_first, 1);
    frames(6);
    EXPECT_EQ(intro_opacity(game.run), 0);
}

TEST_F(GameTest, TheEndCardFadesOutWhenTheHostStopsTheGame) {
    PurrGame& game = start();
    game.run.win_now();
    frames(6);
    game.stop();  // the host's own card appears now
    const int drawn_at_stop = game.drawn;
    frames(3);
    EXPECT_GT(end_card_t(game.run), 0);
    EXPECT_GT(game.run.host_card_opacity, 0);
    EXPECT_LT(game.run.host_card_opacity, 1);
    frames(6);
    EXPECT_LT(end_card_t(game.run), 0);
    EXPECT_GE(game.drawn, drawn_at_stop + 6) << "the game must be drawn until its card has faded out";
}

// ---- operations for a program that drives the game ----

TEST_F(GameTest, AProgramCanPressAndAdvanceTheGame) {
    PurrGame& game = start();
    const Json no_arguments = Json::array();
    EXPECT_FALSE(game.operations.call("no_such_thing", no_arguments));
    game.operations.call("press", Json::array({200, 320}));
    game.operations.call("release_ptr", no_arguments);
    EXPECT_EQ(game.run.pressed.size(), 1u);

    const double t = game.run.t;
    const double nearly_two_steps = 0.025;  // in seconds
    game.operations.call("step", Json::array({nearly_two_steps}));
    EXPECT_NEAR(game.run.t - t, 2.0 / 60, 1e-9) << "the time must be rounded to whole steps";
}

TEST_F(GameTest, InvalidArgumentsDoNoHarm) {
    PurrGame& game = start();
    for (const Json& invalid : {Json(), Json("x"), Json::array({nullptr, "y", 1e300}), Json::object()})
        for (const char* operation : {"press", "move", "step", "key", "tap", "dbg_speed", "to_client", "release_ptr"})
            game.operations.call(operation, invalid);
    EXPECT_EQ((*game.operations.call("state", Json::array()))["phase"], "play");
}

TEST_F(GameTest, AProgramCanConvertAPlaceOnTheStageToAPlaceOnThePage) {
    PurrGame& game = start();
    const Rect part_of_page = {120, 300, 300, 500};
    game.place_at(part_of_page);
    frames(2);
    const Vec2 on_stage = {90, 510};
    const Json answer = *game.operations.call("to_client", Json::array({on_stage.x, on_stage.y}));
    const Vec2 on_page = {number_or_nan(answer[0]), number_or_nan(answer[1])};
    touch(TouchEvent::down, on_page);
    ASSERT_EQ(game.run.pressed.size(), 1u);
    EXPECT_NEAR(distance(game.run.pressed[0], on_stage), 0, 1e-6);
}

TEST_F(GameTest, SpeedZeroMeansNormalSpeed) {
    PurrGame& game = start();
    game.operations.call("dbg_speed", Json::array({7}));
    game.operations.call("dbg_speed", Json::array({0}));
    EXPECT_EQ(game.run.driver_time_scale, 1);
}

// ---- the purr ----

TEST_F(GameTest, TheFipPurrsOnlyWhileTheGameRuns) {
    const auto folder = std::filesystem::temp_directory_path() / ("tuftwick-purr-" + std::to_string(getpid()));
    {
        Store store((folder / "save.json").string());
        constexpr bool WITHOUT_DEVICE = true;
        Audio sound(store, WITHOUT_DEVICE);
        const auto purrs = [&] { return !sound.stats().loops.empty(); };  // the purr is the only looped sound
        PurrGame& game = start(with_sound());
        EXPECT_TRUE(purrs());
        game.pause();
        EXPECT_FALSE(purrs());
        frames(5);
        EXPECT_FALSE(purrs());
        game.resume();
        frames(1);
        EXPECT_TRUE(purrs());
        game.stop();
        EXPECT_FALSE(purrs());

        PurrGame& second_game = start(with_sound());
        EXPECT_TRUE(purrs());
        second_game.remove();
        frames(1);
        EXPECT_FALSE(purrs());

        start();
        EXPECT_FALSE(purrs()) << "a game that was started without sound must not purr";
    }
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace tuft
