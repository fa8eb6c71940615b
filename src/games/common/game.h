// Game: a running level of a mini-game, as a control. It shows a Run (rules/minigame/run.h), brings touches and time to it and its result
// to the host. A game is two things: its rules, which are a Run, and its picture, which is one of these:
//
//     struct CatcherGame : GameOf<Catcher> {
//         using GameOf::GameOf;
//         void draw(Ctx& c) override {
//             draw_cached_layer(c, 0, [&](Ctx& c) { paint_kitchen(c, view()); });   // recorded once
//             draw_fip(c, {.look = run.options.fip_look, .x = 200, .y = 500, .t = run.t});
//             draw_effects(c, run.effects);                             // art/effects.h
//             if (run.phase == Run::Phase::end) draw_end_card(c, run, {.title = "Caught!"});
//         }
//     };
//
// The host — the play page, or a test — makes it with the game's entry and adds it to a control:
//
//     Game& game = stage.add(entry.start({.level_index = 2, .hosted = true, .on_sound = …, .on_done = …}));
//
// `on_done` is called from inside the game's own update. The host may call stop() and remove() there, both as always.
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

    // ---- for its host ----
    // The end: no more time, touches or sounds; the last picture stays, and the end card fades from it. Always before the game is removed.
    void stop();
    // Holds everything but the picture. A pause of any length adds no play time.
    void pause();
    void resume();
    // What the level has earned, from the moment it has ended; the game itself hands it over only after its closing scene.
    std::optional<GameResult> finished_result() const;

    // ---- for an outside driver ----
    // Every game has these operations. A game's constructor adds its own, and driver_operations.cpp the second names.
    //   state                                   what there is to know about the run; `result` from the moment it is certain
    //   all_state                               the same with how the stage lies, and all else that the run keeps
    //   step [seconds]   frames [n]             moves on in steps of 1/60 s, without drawing; one step where nothing is said
    //   press [x, y, finger]   move [x, y, finger]   tap [x, y]      in stage units
    //   release_ptr [finger]                    lifts it; [true]: the system takes it away
    //   key [name, down]                        presses and releases a key; or does one of the two
    //   to_client [x, y]                        where in the view a finger touches this point of the stage, as all places are told
    //   quit_button   resume_button   leave_button      the button that leaves, or pauses; the two of the pause overlay
    //   bot [seconds, habits]                   the built-in player decides, so long after the last time, and tells its habits
    //   demo_bot [habits]                       it has these from now on
    //   dbg_skip_intro   dbg_win   dbg_fail   dbg_quit   dbg_send_now   dbg_pause [on]   dbg_speed [factor]
    Operations operations;
    Run& rules() const { return *run_; }
    // The place of a point of the stage: [x, y].
    Json view_point(Vec2 on_stage) const;

protected:
    explicit Game(std::unique_ptr<Run> run);

    // ---- what a game's picture defines ----
    // Draws the whole frame, in stage units, with round line ends and joins. Use draw_without_shake() for what doesn't
    // shake.
    virtual void draw(Ctx& c) = 0;
    // Add the game's own numbers to the driver's `state`, and all others to its `all_state`: state["caught"] = …
    virtual void add_state(Json& /*state*/) const {}
    virtual void add_full_state(Json& /*all*/) const {}
    // Gives the built-in player what is known of these habits, and answers all that it has.
    virtual Json set_bot_habits(const Json& wanted);
    // Starts, changes and stops the game's looped sounds, except the purr. Called after every frame, paused or not, and
    // a last time when the game is removed. `quiet`: nothing of the game may be heard now.
    virtual void update_looped_sounds(bool /*quiet*/) {}

    // ---- what it uses ----
    const Rect& view() const { return run_->fit.view; }   // what can be seen, in stage units
    double hud_top() const { return run_->fit.hud_top; }  // the display's top line
    double since_drawn() const { return since_drawn_; }   // seconds the game has moved since its last picture, for jointed figures
    // Draws one of the game's layers, numbered from 0. It is recorded when it is first drawn, and again when the size
    // or `depends_on` changes.
    void draw_cached_layer(Ctx& c, int layer_number, FunctionRef<void(Ctx&)> paint, uint64_t depends_on = 0);
    // Draws without the screen's shake: the display, cards.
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
    Json state() const;
    Json all_state() const;
    bool quiet() const;
    void update_all_sounds();
    void update_purr();
    void stop_sounds();

    struct Layer {
        uint64_t key = 0;
        Picture picture;
    };
    std::unique_ptr<Run> run_;
    std::vector<Layer> layers_;
    SoundHandle purr_;
    double purr_volume_ = 0;
    Vec2 shake_;
    Transform base_;  // of the control
    int frames_ = 0;  // shown so far
    double frame_ms_ = 0, moved_ms_ = 0;  // what moving and drawing one frame costs, smoothed; and moving this one
    double drawn_at_ = 0, since_drawn_ = 0;  // on the run's clock
    double moved_at_ = 0;  // when the run last stepped, on the monotonic clock
};

// A game whose rules are an R: the picture reads them as `run`.
template <class R>
class GameOf : public Game {
public:
    explicit GameOf(const GameOptions& options) : Game(std::make_unique<R>(options)), run(static_cast<R&>(rules())) {}
    R& run;
};

// Returns the options with a random seed, unless they have one.
GameOptions with_random_seed(GameOptions options);

// For GameEntry::start.
template <class G>
std::unique_ptr<Game> make_game(const GameOptions& options) {
    return std::make_unique<G>(with_random_seed(options));
}

// The entry of a game whose levels all have a name in a table LEVELS. A game with other wishes writes its GameEntry out.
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
