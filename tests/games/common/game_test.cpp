// Tests of Game, the control that shows a mini-game: touches, sizes, its host, sounds and driver operations.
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

// A game that records its touches. The Fip purrs all the time, and more softly in play.
struct PurrRun : Run {
    std::vector<Vec2> pressed;
    std::vector<double> seconds_after_step;  // of each press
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

struct PurrGame : GameOf<PurrRun> {
    using GameOf::GameOf;
    int drawn = 0, recorded = 0;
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

class GameTest : public testing::Test {
protected:
    GameTest() {
        root_view.fit(540, 960);
        root_view.show_page(std::make_unique<Control>());
    }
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
    void touch(TouchEvent::Phase phase, Vec2 at, int finger = 0) {
        root_view.handle(TouchEvent{phase, finger, root_view.to_pixels(at), steady_ms()});
    }

    RootView root_view;
};

TEST_F(GameTest, TouchesAreConvertedToStageUnits) {
    PurrGame& game = start();
    struct Case {
        int w, h;       // of the window, in pixels
        Vec2 pressed;   // in view units
        Vec2 on_stage;  // the same point in stage units
    };
    const Case cases[] = {
        {540, 960, {270, 480}, {200, 320}}, {1080, 1920, {0, 48}, {0, 0}}, {400, 300, {640, 480}, {200, 320}}};
    for (const Case& c : cases) {
        root_view.fit(c.w, c.h);
        frames(1);
        touch(TouchEvent::down, c.pressed);
        touch(TouchEvent::up, c.pressed);
        ASSERT_FALSE(game.run.pressed.empty());
        EXPECT_NEAR(distance(game.run.pressed.back(), c.on_stage), 0, 1e-6) << c.w << " × " << c.h;
    }
}

TEST_F(GameTest, TouchesSayHowLongAfterTheLastStepTheyHappened) {
    PurrGame& game = start();
    const double now = steady_ms() + 20;
    for (const double later : {0.0, 30.0, 500.0, -5000.0}) {
        root_view.handle(TouchEvent{TouchEvent::down, 0, root_view.to_pixels({270, 480}), now + later});
        root_view.handle(TouchEvent{TouchEvent::up, 0, root_view.to_pixels({270, 480}), now + later});
    }
    const std::vector<double>& seconds = game.run.seconds_after_step;
    ASSERT_EQ(seconds.size(), 4u);
    EXPECT_GE(seconds[0], 0.02);
    EXPECT_NEAR(seconds[1], std::min(0.1, seconds[0] + 0.03), 1e-9);
    EXPECT_EQ(seconds[2], 0.1) << "the next frame is late";
    EXPECT_EQ(seconds[3], 0) << "the touch happened before the last step";
}

TEST_F(GameTest, LoopedSoundsStopInAPauseAndWhenTheGameIsRemoved) {
    std::string heard;  // the changes between "s", sound, and "q", quiet
    GameOptions options;
    options.on_sound = [](std::string_view) {};
    PurrGame& game = start(options);
    game.on_looped_sounds = [&](bool quiet) {
        const char now = quiet ? 'q' : 's';
        if (heard.empty() || heard.back() != now) heard += now;
    };
    frames(2);
    game.pause();
    frames(2);
    game.resume();
    frames(2);
    EXPECT_EQ(heard, "sqs");
    game.remove();
    EXPECT_EQ(heard, "sqsq") << "the game was removed in the middle of play";
}

TEST_F(GameTest, CachedLayersAreRecordedOnceForEachSize) {
    PurrGame& game = start();
    frames(30);
    EXPECT_GT(game.drawn, 20);
    EXPECT_EQ(game.recorded, 1);
    root_view.fit(1080, 1920);  // the same size in units, with twice the pixels
    frames(3);
    EXPECT_EQ(game.recorded, 2);
}

TEST_F(GameTest, ANewSizeCancelsADrag) {
    PurrGame& game = start();
    touch(TouchEvent::down, {270, 480});
    root_view.fit(960, 540);
    frames(2);
    EXPECT_EQ(game.run.cancelled_fingers, 1);
    touch(TouchEvent::move, {100, 100});
    touch(TouchEvent::up, {100, 100});
    EXPECT_EQ(game.run.cancelled_fingers, 1);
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
    const std::weak_ptr<void> alive = game->lifetime();
    frames(20);
    EXPECT_EQ(stars, 0);
    frames(20);
    EXPECT_EQ(stars, 3);
    EXPECT_TRUE(alive.expired());
}

TEST_F(GameTest, CardsFadeInsteadOfVanishing) {
    PurrGame& game = start();
    EXPECT_LT(game.run.play_t, 0.1);
    const double just_begun = intro_opacity(game.run);
    EXPECT_GT(just_begun, 0);
    EXPECT_LT(just_begun, 1);
    frames(6);
    EXPECT_EQ(intro_opacity(game.run), 0);

    game.run.win_now();
    frames(6);
    game.stop();  // the host's own card appears now
    const int drawn = game.drawn;
    frames(3);
    EXPECT_GT(end_card_t(game.run), 0);
    EXPECT_GT(game.run.host_card_opacity, 0);
    EXPECT_LT(game.run.host_card_opacity, 1);
    frames(6);
    EXPECT_LT(end_card_t(game.run), 0);
    EXPECT_GE(game.drawn, drawn + 6) << "the game is drawn until its card has faded out";
}

TEST_F(GameTest, DriverOperationsTakeAnyArguments) {
    PurrGame& game = start();
    const Json none = Json::array();
    EXPECT_FALSE(game.operations.call("no_such_thing", none));
    game.operations.call("press", Json::array({200, 320}));
    game.operations.call("release_ptr", none);
    EXPECT_EQ(game.run.pressed.size(), 1u);
    const double before = game.run.t;
    game.operations.call("step", Json::array({0.025}));
    EXPECT_NEAR(game.run.t - before, 2.0 / 60, 1e-9);
    for (const Json& odd : {Json(), Json("x"), Json::array({nullptr, "y", 1e300}), Json::object()})
        for (const char* operation : {"press", "move", "step", "key", "tap", "dbg_speed", "to_client", "release_ptr"})
            game.operations.call(operation, odd);
    EXPECT_EQ((*game.operations.call("state", none))["phase"], "play");
}

TEST_F(GameTest, ADriverCanTouchThePlacesThatItIsTold) {
    PurrGame& game = start();
    game.place_at({120, 300, 300, 500});  // not the whole page
    frames(2);
    const Json at = *game.operations.call("to_client", Json::array({90, 510}));
    touch(TouchEvent::down, {number_or_nan(at[0]), number_or_nan(at[1])});
    ASSERT_EQ(game.run.pressed.size(), 1u);
    EXPECT_NEAR(distance(game.run.pressed[0], {90, 510}), 0, 1e-6);
    game.operations.call("dbg_speed", Json::array({7}));
    game.operations.call("dbg_speed", Json::array({0}));
    EXPECT_EQ(game.run.driver_time_scale, 1);
}

TEST_F(GameTest, ThePurrFollowsTheGame) {
    const auto folder = std::filesystem::temp_directory_path() / ("tuftwick-purr-" + std::to_string(getpid()));
    {
        Store store((folder / "save.json").string());
        Audio sound(store, true);
        const auto purrs = [&] { return !sound.stats().loops.empty(); };
        GameOptions options;
        options.on_sound = [](std::string_view) {};
        PurrGame& game = start(options);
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

        PurrGame& removed = start(options);
        EXPECT_TRUE(purrs());
        removed.remove();
        frames(1);
        EXPECT_FALSE(purrs());
        start();
        EXPECT_FALSE(purrs()) << "a game without sound doesn't purr";
    }
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace tuft
