// Tests of Game, the control that shows a mini-game: touches, window sizes, the end of a game, sounds, and the
// operations with which a program can drive the game. The page that starts a game is called its host; here, that is the
// test.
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

// The rules of a game that only records touches. The Fip purrs in every phase, and most softly during play.
struct PurrRun : Run {
    std::vector<Vec2> pressed;               // where fingers came down, in stage units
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

// Draws a PurrRun, and counts its frames.
struct PurrGame : GameOf<PurrRun> {
    using GameOf::GameOf;
    int frames_drawn = 0;
    int layer_recordings = 0;  // number of times that the cached layer was recorded
    std::function<void(bool)> on_looped_sounds = [](bool) {};  // called by update_looped_sounds()

    void update_looped_sounds(bool quiet) override { on_looped_sounds(quiet); }
    void draw(Ctx& c) override {
        frames_drawn++;
        draw_cached_layer(c, 0, [&](Ctx& c) {
            layer_recordings++;
            c.fillRect(0, 0, 400, 640);
        });
    }
};

// Shows games on an otherwise empty page.
class GameTest : public testing::Test {
protected:
    static constexpr int WIDTH = 540, HEIGHT = 960;  // size of the page in view units
    static constexpr Vec2 MIDDLE_OF_PAGE = {270, 480};

    GameTest() {
        root_view.fit(WIDTH, HEIGHT);  // a window with one pixel per unit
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
    const Vec2 middle_of_stage = {200, 320}, corner_of_stage = {0, 0};
    const Vec2 corner_of_stage_on_page = {0, 48};  // the stage isn't as high as the page, so it begins a little lower
    const Vec2 middle_of_wide_page = {640, 480};   // in a window of 4:3, the page is 1280 units wide and 960 high
    struct Case {
        int pixels_wide, pixels_high;  // size of the window
        Vec2 tapped_on_page;           // in view units
        Vec2 expected_on_stage;        // in stage units
    };
    const Case cases[] = {
        {540, 960, MIDDLE_OF_PAGE, middle_of_stage},
        {1080, 1920, corner_of_stage_on_page, corner_of_stage},
        {400, 300, middle_of_wide_page, middle_of_stage},
    };
    for (const Case& c : cases) {
        root_view.fit(c.pixels_wide, c.pixels_high);
        frames(1);
        tap(c.tapped_on_page);
        ASSERT_FALSE(game.run.pressed.empty());
        EXPECT_NEAR(distance(game.run.pressed.back(), c.expected_on_stage), 0, 1e-6)
            << c.pixels_wide << " × " << c.pixels_high;
    }
}

TEST_F(GameTest, TouchesSayHowLongAfterTheLastStepTheyHappened) {
    PurrGame& game = start();
    const double first_tap_ms = steady_ms() + 20;  // at least 20 ms after the last step, which is over by now
    for (const double ms_after_first_tap : {0, 30, 500, -5000}) tap(MIDDLE_OF_PAGE, first_tap_ms + ms_after_first_tap);

    const std::vector<double>& seconds = game.run.seconds_after_step;
    ASSERT_EQ(seconds.size(), 4u);
    const double first_tap = seconds[0], soon_after = seconds[1], much_later = seconds[2];
    const double before_last_step = seconds[3];
    constexpr double MAX_SECONDS = 0.1;
    EXPECT_GE(first_tap, 0.02);
    EXPECT_NEAR(soon_after, std::min(MAX_SECONDS, first_tap + 0.03), 1e-9);
    EXPECT_EQ(much_later, MAX_SECONDS);
    EXPECT_EQ(before_last_step, 0);
}

TEST_F(GameTest, LoopedSoundsStopInAPauseAndWhenTheGameIsRemoved) {
    PurrGame& game = start(with_sound());
    using Changes = std::vector<std::string_view>;
    Changes changes;  // "allowed" when looped sounds may play, "forbidden" when they must stop
    game.on_looped_sounds = [&](bool quiet) {
        const std::string_view new_state = quiet ? "forbidden" : "allowed";
        if (changes.empty() || changes.back() != new_state) changes.push_back(new_state);
    };
    frames(2);
    game.pause();
    frames(2);
    game.resume();
    frames(2);
    EXPECT_EQ(changes, (Changes{"allowed", "forbidden", "allowed"}));
    game.remove();
    EXPECT_EQ(changes, (Changes{"allowed", "forbidden", "allowed", "forbidden"}));
}

TEST_F(GameTest, ACachedLayerIsRecordedOnceForEachWindowSize) {
    PurrGame& game = start();
    frames(30);
    EXPECT_GT(game.frames_drawn, 20);
    EXPECT_EQ(game.layer_recordings, 1);
    root_view.fit(2 * WIDTH, 2 * HEIGHT);  // the page keeps its size in units, but has twice as many pixels per unit
    frames(3);
    EXPECT_EQ(game.layer_recordings, 2);
}

TEST_F(GameTest, TurningThePhoneCancelsADrag) {
    PurrGame& game = start();
    const auto turn_phone = [&] { root_view.fit(HEIGHT, WIDTH); };
    touch(TouchEvent::down, MIDDLE_OF_PAGE);
    turn_phone();
    frames(2);
    EXPECT_EQ(game.run.cancelled_fingers, 1);
    touch(TouchEvent::move, {100, 100});
    touch(TouchEvent::up, {100, 100});
    EXPECT_EQ(game.run.cancelled_fingers, 1) << "the finger is already cancelled, so lifting it must have no effect";
}

// The host receives the result in `on_done`, which is called in the middle of the game's update.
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
    EXPECT_EQ(game->finished_result()->biscuits, 7) << "the result must be certain at once";
    const std::weak_ptr<void> lifetime = game->lifetime();
    constexpr int FRAMES_UNTIL_REPORT = 30;  // half a second: see SETTINGS
    frames(FRAMES_UNTIL_REPORT - 10);
    EXPECT_EQ(stars, 0) << "the host must not get the result yet";
    frames(20);
    EXPECT_EQ(stars, 3);
    EXPECT_TRUE(lifetime.expired()) << "the removed game must be destroyed";
}

TEST_F(GameTest, TheOpeningFadesOutWhenPlayBegins) {
    PurrGame& game = start();
    EXPECT_LT(game.run.play_t, 0.1) << "play must have only just begun";
    const double opacity_at_first = intro_opacity(game.run);
    EXPECT_GT(opacity_at_first, 0);
    EXPECT_LT(opacity_at_first, 1);
    frames(6);
    EXPECT_EQ(intro_opacity(game.run), 0);
}

// At the end of a level, the game shows an end card of its own. When the host stops the game, the host's card replaces
// it.
TEST_F(GameTest, TheHostsEndCardReplacesTheGamesOwnCard) {
    PurrGame& game = start();
    // Returns a negative time if the game shows no card of its own.
    const auto seconds_since_own_card_appeared = [&] { return end_card_t(game.run); };
    game.run.win_now();
    frames(6);
    game.stop();
    const int frames_drawn_at_stop = game.frames_drawn;

    frames(3);
    EXPECT_GT(seconds_since_own_card_appeared(), 0) << "the game's own card must still be fading out";
    EXPECT_GT(game.run.host_card_opacity, 0);
    EXPECT_LT(game.run.host_card_opacity, 1);

    frames(6);
    EXPECT_LT(seconds_since_own_card_appeared(), 0) << "the game's own card must be gone";
    EXPECT_GE(game.frames_drawn, frames_drawn_at_stop + 6) << "the game must be drawn until its card has faded out";
}

// ---- operations with which a program can drive the game ----

TEST_F(GameTest, AProgramCanPressAndAdvanceTheGame) {
    PurrGame& game = start();
    const Json no_arguments = Json::array();
    EXPECT_FALSE(game.operations.call("no_such_thing", no_arguments));
    const Vec2 on_stage = {200, 320};
    game.operations.call("press", Json::array({on_stage.x, on_stage.y}));
    game.operations.call("release_ptr", no_arguments);
    EXPECT_EQ(game.run.pressed.size(), 1u);

    constexpr double STEP = 1.0 / 60;  // in seconds
    const double time_before = game.run.t;
    game.operations.call("step", Json::array({1.5 * STEP}));
    EXPECT_NEAR(game.run.t - time_before, 2 * STEP, 1e-9) << "the time must be rounded to whole steps";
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
    EXPECT_NEAR(distance(game.run.pressed[0], on_stage), 0, 1e-6) << "a touch there must hit the place on the stage";
}

TEST_F(GameTest, AProgramThatSetsTheSpeedToZeroGetsNormalSpeed) {
    PurrGame& game = start();
    constexpr double FAST = 7, ZERO = 0, NORMAL = 1;
    game.operations.call("dbg_speed", Json::array({FAST}));
    game.operations.call("dbg_speed", Json::array({ZERO}));
    EXPECT_EQ(game.run.driver_time_scale, NORMAL);
}

// ---- the purr ----

// Plays the games' sounds with a sound engine that has no device.
class PurrTest : public GameTest {
protected:
    ~PurrTest() override { std::filesystem::remove_all(folder); }
    bool fip_purrs() const { return !sound.stats().loops.empty(); }  // the purr is the only looped sound

    static constexpr bool WITHOUT_DEVICE = true;
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("tuftwick-purr-" + std::to_string(getpid()));
    Store store{(folder / "save.json").string()};
    Audio sound{store, WITHOUT_DEVICE};
};

TEST_F(PurrTest, TheFipPurrsExceptInAPause) {
    PurrGame& game = start(with_sound());
    EXPECT_TRUE(fip_purrs());
    game.pause();
    EXPECT_FALSE(fip_purrs());
    frames(5);
    EXPECT_FALSE(fip_purrs());
    game.resume();
    frames(1);
    EXPECT_TRUE(fip_purrs());
    game.stop();
    EXPECT_FALSE(fip_purrs());
}

TEST_F(PurrTest, ThePurrEndsWhenTheGameIsRemoved) {
    PurrGame& game = start(with_sound());
    EXPECT_TRUE(fip_purrs());
    game.remove();
    frames(1);
    EXPECT_FALSE(fip_purrs());
}

TEST_F(PurrTest, AGameThatWasStartedWithoutSoundDoesNotPurr) {
    start();
    EXPECT_FALSE(fip_purrs());
}

}  // namespace
}  // namespace tuft
