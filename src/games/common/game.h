// Game is the control that shows a mini-game. It passes touches, keys and time to a Run (rules/minigame/run.h), which
// is the game's rules, and draws the run in each frame. Each mini-game derives a class from it:
//
//     struct CatcherGame : GameOf<Catcher> {  // Catcher is the example in run.h
//         using GameOf::GameOf;
//         void draw(Ctx& c) override {
//             draw_cached_layer(c, 0, [&](Ctx& c) { paint_kitchen(c, view()); });  // doesn't move: recorded once
//             draw_fip(c, {.look = run.options.fip_look, .x = 200, .y = 500, .t = run.t});
//             draw_effects(c, run.effects);  // art/effects.h
//             draw_end_card(c, run, {.title = "Caught!"});  // cards.h
//         }
//     };
//
// The host, which is the play page or a test, starts a game by its GameEntry and adds it to a control:
//
//     Game& game = stage.add(entry.start({.level_index = 2, .hosted = true, .on_sound = …, .on_done = …}));
//
// `on_done` is called while the game updates itself. Even so, the host may call stop() and remove() in it.
#pragma once
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "base/function_ref.h"
#include "base/operations.h"
#include "games/common/game_entry.h"
#include "rules/minigame/run.h"
#include "sound/audio.h"
#include "ui/control.h"

namespace tuft {

class Game : public Scene {
public:
    ~Game() override;

    // ---- for the host ----
    // Stops the game and its sounds for good. The last picture stays, but the host's end card replaces the game's own.
    // Call this before removing the game.
    void stop();
    // Stops time, touches and sounds until resume(). The picture stays.
    void pause();
    void resume();
    // Returns the result as soon as it is certain, or nullopt before that. `on_done` receives it during the closing
    // scene, often some seconds later.
    std::optional<GameResult> finished_result() const;

    // ---- for a program that drives the game ----
    // Operations that every game has. A game's constructor can add more. Some operations have other names as well: see
    // ALIASES in driver_operations.cpp.
    //   state                       the state of the run, with `result` as soon as that is certain
    //   all_state                   like `state`, with the stage's layout and everything else that the game reports
    //   step [seconds]              advances the run in steps of 1/60 s, without drawing; by default, by one step
    //   frames [n]                  advances the run by n such steps
    //   press [x, y, finger]        puts a finger on the stage; x and y are in stage units, also below
    //   move [x, y, finger]         moves a finger
    //   tap [x, y]                  taps the stage
    //   release_ptr [finger]        lifts a finger; with [true], the system cancels the touch
    //   key [name, down]            presses or releases a key; without `down`, both
    //   to_client [x, y]            converts a point of the stage to the view, where fingers touch
    //   quit_button                 where the quit or pause button is
    //   resume_button, leave_button where the buttons of the pause overlay are
    //   bot [seconds, habits]       lets the built-in player act, `seconds` after it last did; returns its habits
    //   demo_bot [habits]           changes the built-in player's habits
    //   dbg_skip_intro, dbg_win, dbg_fail, dbg_quit, dbg_send_now, dbg_pause [on], dbg_speed [factor]
    Operations operations;
    Run& rules() const { return *run_; }
    // Converts a point of the stage to view units, as a pair [x, y].
    Json view_point(Vec2 on_stage) const;

protected:
    explicit Game(std::unique_ptr<Run> run);

    // ---- what a mini-game overrides ----
    // Draws the whole frame in stage units. Lines have round ends and joins. When the screen shakes, everything moves
    // except what draw_without_shake() draws.
    virtual void draw(Ctx& c) = 0;
    // Add the game's own values to the answers of the driver operations `state` and `all_state`: state["caught"] = …
    virtual void add_state(Json& /*state*/) const {}
    virtual void add_full_state(Json& /*all*/) const {}
    // Changes those habits of the built-in player that are in `wanted`, and returns all its habits.
    virtual Json set_bot_habits(const Json& wanted);
    // Starts, changes and stops the game's looped sounds, except the purr. Called after every frame, even while the
    // game is paused, and when the game is removed. If `quiet`, all of these sounds must be off.
    virtual void update_looped_sounds(bool /*quiet*/) {}

    // ---- what a mini-game can use in draw() ----
    // Returns the visible area in stage units: the stage and the scenery around it.
    const Rect& view() const { return run_->fit.view; }
    // Returns the y at which the game's display begins.
    double hud_top() const { return run_->fit.hud_top; }
    // Returns the seconds of the run's own time that have passed since the last frame was drawn. FipFigure, which
    // animates the Fip's joints, needs this value.
    double since_drawn() const { return since_drawn_; }
    // Draws something that doesn't move. `paint` is recorded the first time, and again when the screen's size or
    // `depends_on` changes. Each layer of a game has its own number, from 0.
    void draw_cached_layer(Ctx& c, int layer_number, FunctionRef<void(Ctx&)> paint, uint64_t depends_on = 0);
    // Draws something that doesn't move when the screen shakes, such as the display and cards.
    void draw_without_shake(Ctx& c, FunctionRef<void(Ctx&)> paint);

private:
    void update(double dt) final;
    void paint(Ctx& c) final;
    bool touch(const Touch& touch) final;
    bool accepts_resting_finger() const final { return true; }
    bool key(const KeyEvent& event) final;
    void on_app_event(AppEvent event) final;
    void on_resized() final;
    void on_removed() final;

    void add_operations();
    void add_touch_operations();
    void add_place_operations();
    void add_bot_operations();
    void add_debug_operations();
    Json state() const;
    Json all_state() const;

    bool is_quiet() const;
    void update_all_sounds();
    void update_purr();
    void stop_purr();

    struct Layer {
        uint64_t key = 0;  // hash of everything on which the recording depends
        Picture picture;
    };
    std::unique_ptr<Run> run_;
    std::vector<Layer> layers_;
    SoundHandle purr_;
    double purr_volume_ = 0;
    Vec2 shake_;                   // offset by which the shaking moves this frame, in stage units
    Transform control_transform_;  // converts control units to canvas units
    int frames_ = 0;               // number of updates so far
    double frame_ms_ = 0;          // average time for updating and drawing a frame, in milliseconds
    double update_ms_ = 0;         // time that the last update took
    double updated_at_ms_ = 0;     // when the last update began, by steady_ms()
    double drawn_at_ = 0;          // when the last frame was drawn, on the clock Run::t
    double since_drawn_ = 0;
};

// The base class of a mini-game whose rules have the type R. The mini-game reads its rules as `run`.
template <class R>
class GameOf : public Game {
public:
    explicit GameOf(const GameOptions& options) : Game(std::make_unique<R>(options)), run(static_cast<R&>(rules())) {}
    R& run;
};

// Returns the options with a random seed, if they have none yet.
GameOptions with_random_seed(GameOptions options);

// Makes a game of the type G, for GameEntry::start.
template <class G>
std::unique_ptr<Game> make_game(const GameOptions& options) {
    return std::make_unique<G>(with_random_seed(options));
}

// Returns the entry of a game whose table LEVELS has a name for each level. Other games write their GameEntry
// themselves.
//
//     extern const GameEntry GAME_drip;
//     const GameEntry GAME_drip = game_entry<drip::DripGame, drip::LEVELS>("drip", drip::SOUNDS);
template <class G, const auto& LEVELS>
GameEntry game_entry(std::string_view id, const SoundTable& sounds, std::string_view title = {}) {
    return {
        .id = id,
        .title = title,
        .sounds = &sounds,
        .level_count = int(std::size(LEVELS)),
        .level_name = [](int level, std::string_view) -> std::string_view { return LEVELS[level].name; },
        .start = make_game<G>,
    };
}

}  // namespace tuft
