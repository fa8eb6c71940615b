// Run is the base class for the rules of all mini-games. A run is one level while it is played. Its host is the page
// that shows the game, or a test.
//
// A run draws nothing, plays no sound and reads no clock. It receives touches and time, and reports the names of
// sounds, effects and one result. So tests, benchmarks and the built-in player, which plays the game by itself, can
// play it at any speed, and the same seed with the same touches always gives exactly the same run.
//
//     inline constexpr RunSettings SETTINGS = {.intro_seconds_without_icons = 1.4, .result_after = 2.6};
//     struct Level { std::string_view name; int goal; };
//     inline constexpr Level LEVELS[] = {{"A few", 5}, {"A lot", 9}};
//
//     struct Catcher : Run {  // tap often enough within ten seconds
//         int caught = 0;
//
//         explicit Catcher(const GameOptions& options) : Run(SETTINGS, options, int(std::size(LEVELS))) {}
//         void press(const StageTouch& touch) override {
//             caught++;
//             play_sound("tap");
//             effects.add_ripple(touch.at);
//             if (caught == LEVELS[options.level_index].goal) finish({.won = true, .stars = 3, .biscuits = 20});
//         }
//         void update_play(double) override {
//             if (play_t > 10) finish({.won = false, .biscuits = caught});
//         }
//     };
//
// A level passes through the phases intro, play and end. The game ends play by calling finish(). Some seconds into the
// closing scene, the run hands the result to its host.
//
// The control that draws a run is a Game: see games/common/game.h.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "base/random.h"
#include "base/range.h"
#include "base/resting_touch_detector.h"
#include "rules/game_result.h"
#include "rules/looks.h"
#include "rules/minigame/effects.h"
#include "rules/minigame/stage_fit.h"
#include "rules/minigame/timer_queue.h"

namespace tuft {

// Options for starting a level, which the host provides.
struct GameOptions {
    int level_index = 0;                  // from 0; an index beyond the last level starts the last one
    FipLook fip_look = {};
    HumanLook human_look = {};
    bool hosted = false;                  // whether the host, not the game, has the buttons for pausing and leaving
    std::string mode = {};                // for games with several modes: "spring", "rodeo"
    bool demo = false;                    // whether the built-in player plays, instead of a person
    std::optional<uint32_t> seed = {};    // makes the run repeatable; 0 counts as 1
    Random rng = {};                      // if set, the run draws all its random numbers from here and ignores `seed`
    std::function<void(std::string_view)> on_sound = {};  // plays the sound of this name; the game is silent without it
    std::function<void(const GameResult&)> on_done = {};  // receives the result, once
};

// Settings that are the same for all levels of a game. The defaults suit most games.
struct RunSettings {
    StageSize stage = {};
    Colour background = "#F6E3D3";  // fills the screen behind the game's own drawing

    // ---- time, in seconds ----
    double max_frame_seconds = 0.05;    // longer frames count as this long, so the game slows down instead of jumping
    double fixed_step = 0;              // if above 0, the run always advances in steps of this length
    int max_steps_per_frame = 8;        // for `fixed_step`: if a frame needs more steps than this, the rest is skipped
    bool timers_run_in_pause = false;   // whether timers set by after() run in real time, even while the host pauses
    bool driver_steps_in_pause = true;  // whether fast_forward() also works while the host pauses the game

    // ---- the opening ----
    enum class Opening : uint8_t {
        card,   // a single card with all icons
        pages,  // a page for each icon; a tap turns to the next one
    } opening = Opening::card;
    // The next three values are in seconds. A card with icons is shown for intro_seconds, plus intro_seconds_per_icon
    // for each icon, but for at least 1.6 seconds per icon. A page is shown for intro_seconds or, if that is 0, until
    // the player taps.
    double intro_seconds = 3.6;
    double intro_seconds_per_icon = 0;
    double intro_seconds_without_icons = 1.8;
    double intro_press_after = 0.3;  // seconds for which a new card or page ignores presses; below 0: it ignores none
    bool intro_press_plays = false;  // whether presses on the opening card are also passed to Run::press

    // ---- the end ----
    double end_card_after = 0;          // seconds from the end of the level to the end card
    double result_after = 4.4;          // seconds from the end of the level until the host gets the result
    double end_tap_after = 1e9;         // seconds from the end of the level until a press hands over the result at once
    double seconds_after_result = 6;    // how long the scene goes on after the result, unless the host stops the run
    bool reports_in_pause = false;      // whether the host gets the result even in a pause; needs `timers_run_in_pause`
    bool reports_when_stopped = false;  // whether stop() hands over the result; a level that hasn't ended is quit

    // ---- leaving the game, if it isn't hosted ----
    enum class QuitMode : uint8_t {
        press_twice,    // a quit button that has to be pressed twice within three seconds
        press_once,     // a quit button
        pause_overlay,  // a pause button; it opens an overlay with a button to resume and one to quit
    } quit_mode = QuitMode::press_twice;
    Vec2 quit_button = {30, 22};               // centre of the quit or pause button; y is measured from fit.hud_top
    double quit_button_reach = 26;             // a press within this distance hits the quit or pause button
    double overlay_buttons_y = 330;            // y of the two buttons on the pause overlay
    std::string_view continue_sound = "jump";  // sound for turning a page, and for closing the overlay

    // ---- several fingers at once ----
    enum class MultiTouch : uint8_t {
        newest,                 // a new finger replaces the one before it
        newest_unless_holding,  // like `newest`, but new fingers are ignored while Run::is_holding. A finger that
                                // only holds the phone and has never moved is replaced even then.
        all,                    // all fingers play
        all_follow_leader,      // all fingers are passed to the game, and one of them leads: see Run::is_leading_finger
    } multi_touch = MultiTouch::newest;
    // For `all_follow_leader`: seconds for which a new finger has to stay down before it can take the lead from a
    // finger that only holds the phone. If that finger has lost the lead before, the new one takes it at once.
    double take_lead_after = 0;

    double driver_finger_y = 0;  // y of touches for which a driving program gives only x; 0: near the lower edge

    double shake_decay = 25;  // units a second by which Run::shake decreases
    double purr_fade = 0.6;   // seconds in which the purr fades out
};

// A finger on the stage.
struct StageTouch {
    int finger = 0;                 // number by which the system identifies the finger while it is down
    Vec2 at;                        // in stage units
    double seconds_after_step = 0;  // seconds from the run's last step to this touch, at most 0.1; for games of rhythm
    bool ended_intro = false;       // whether this press closed the opening card

    // ---- set by the run when the finger comes down, and updated while it is down ----
    Vec2 start = {};                    // where the finger came down
    double pressed_at = 0;              // time at which the finger came down, on the clock Run::t
    RestingTouchDetector contact = {};  // whether the finger rests or moves
    bool has_lent_lead = false;         // whether the finger led, until it turned out that it only holds the phone
};

inline constexpr double SECONDS_BETWEEN_STARS = 0.3;  // the stars of an end banner appear one after another

// How a level ended, for the end card and the host.
struct Ending {
    bool won = false;
    int stars = 0;
    int biscuits = 0;
    bool quit = false;  // whether the player left before the end

    GameResult result() const { return {.stars = stars, .biscuits = biscuits, .items = {}, .quit = quit}; }
    bool operator==(const Ending&) const = default;
};

class Run {
public:
    enum class Phase : uint8_t {
        intro,  // the opening card or pages
        play,
        pause,  // the game's own pause overlay is open; hosted games have none, see host_paused()
        end,    // the closing scene: the result is certain, and the host gets it after `result_after` seconds
    };

    // `level_count` is the number of levels in the game.
    Run(const RunSettings& settings, const GameOptions& options, int level_count);
    virtual ~Run();
    Run(const Run&) = delete;
    Run& operator=(const Run&) = delete;

    // ---- state, for rules and drawing to read ----
    const RunSettings settings;
    const int level_count;
    const GameOptions options;  // options.level_index is always one of the game's levels
    StageFit fit;               // place and scale of the stage on the screen
    Phase phase = Phase::intro;
    double t = 0;                          // seconds of the run's own time since it was created, for animations
    double intro_t = 0;                    // seconds since the opening card, or its current page, appeared
    double play_t = 0;                     // seconds of play
    double since_end = 0;                  // seconds since the level ended
    int intro_icons = 0;                   // number of icons or pages in the opening
    int intro_page = 0;                    // index of the current page
    double quit_confirm_seconds_left = 0;  // seconds left to press the quit button again; play stops meanwhile
    double shake = 0;                      // largest distance by which the screen shakes, in units
    double host_card_opacity = 0;          // opacity of the host's end card, which replaces the game's own, 0 to 1
    Effects effects;                       // sparks, hearts and the like; the run moves them, and the game draws them
    std::optional<Ending> ending;          // empty until the level has ended
    bool lost() const { return ending && !ending->won; }
    // Whether the host has received the result.
    bool has_reported() const { return result_reported_; }
    // Returns how the level ends, or nullopt until that is certain. In some games, it is certain before the closing
    // scene begins.
    virtual std::optional<Ending> decided_ending() const { return ending; }
    // Whether the game has played its own sound for winning or losing. If not, the host plays one.
    bool ending_sound_played() const { return ending_sound_played_; }
    // Returns how long the opening card is shown, in seconds.
    double intro_length() const;
    // Centres of the game's own buttons, in stage units: the quit or pause button, and the two on the pause overlay.
    Vec2 quit_button() const { return settings.quit_button + Vec2{0, fit.hud_top}; }
    Vec2 resume_button() const { return {130, settings.overlay_buttons_y}; }
    Vec2 overlay_quit_button() const { return {270, settings.overlay_buttons_y}; }

    // ---- for the host ----
    // Advances the run by one displayed frame.
    void advance_frame(double seconds);
    // Releases all fingers and keys, and stops time until resume().
    virtual void pause();
    void resume();
    // Stops the run for good and cancels its timers.
    void stop();
    bool host_paused() const { return host_paused_; }
    bool stopped() const { return stopped_; }
    // Whether the run will never move again: it was stopped, or its closing scene is over.
    bool has_stopped_for_good() const { return stopped_ || closing_scene_is_over_; }
    // With RunSettings::fixed_step, returns the seconds since the last step, which aren't enough for another one yet.
    // Otherwise returns 0.
    double step_remainder() const { return step_remainder_; }
    // Fits the stage to a new size of the control. If the size has changed, all fingers and keys are released.
    void resize(double w, double h);
    // Call this when the application goes to the background. Opens the pause overlay, if the game has one.
    void on_background();

    // ---- for the player ----
    enum class TouchPhase : uint8_t { down, move, up, cancel };  // cancel: the system took the finger away
    void touch(TouchPhase what, StageTouch touch);
    // Handles a key, such as "ArrowLeft" or " ". Returns whether the game uses it.
    bool key(std::string_view name, bool down, bool repeat = false);

    // ---- for programs that drive the game ----
    bool is_paused_by_driver = false;  // while true, advance_frame() does nothing, and timers wait
    double driver_time_scale = 1;      // factor for the speed of the whole run
    // Advances the run in steps of 1/60 second, even while `is_paused_by_driver`. The built-in player doesn't act in
    // them.
    void fast_forward(double seconds);
    // Lets the built-in player act, `dt` seconds after it last did. It plays through touch() and key(), like a real
    // player. With `options.demo`, the run calls this 60 times a second.
    virtual void update_bot(double /*dt*/) {}
    void skip_intro();
    // Leaves the game, as the quit button does, and hands over the result.
    void quit();
    // Bring the level to the point where its rules count it as won or lost.
    virtual void win_now() {}
    virtual void fail_now() {}
    // Hands the result to the host at once. Does nothing before the level has ended, or if the host has it already.
    void report();
    virtual std::string_view phase_name() const;

    // ---- what a game can add to its state ----
    // Returns how loudly the Fip purrs now, 0 to 1. Called in every frame. The purr starts again whenever the volume
    // changes.
    virtual double purr_volume() const { return 0; }
    // Returns how many biscuits the player keeps when quitting now.
    virtual int quit_biscuits() const { return 0; }
    // Returns the speed of the whole run; below 1 is slow motion. The run adapts to a new speed within about 0.2
    // seconds.
    virtual double time_scale() const { return 1; }

protected:
    // ---- what a game overrides ----
    // Advances the game by `dt` seconds of play.
    virtual void update_play(double dt) = 0;
    // Advances what moves in every phase, such as blinking eyes. Called before the update of the current phase.
    virtual void update_always(double /*dt*/) {}
    // Advances the closing scene.
    virtual void update_ending(double /*dt*/) {}
    // Returns whether the closing scene passes the time `seconds` in the current step. For use in update_ending().
    bool reaches_moment(double seconds) const { return since_end >= seconds && previous_since_end_ < seconds; }
    virtual void on_play_begin() {}
    // Respond to a finger that comes down, moves or lifts. Presses during the opening are only passed on with
    // `intro_press_plays`.
    virtual void press(const StageTouch&) {}
    virtual void drag(const StageTouch&) {}
    // `cancelled` means that the player didn't lift the finger, so it must not count as a tap: a pause, a new window
    // size, another finger or the system took it away, or the level has ended.
    virtual void release(const StageTouch&, bool /*cancelled*/) {}
    // Returns whether a finger is holding something in the game. Meanwhile, a thumb that comes down at the edge of the
    // screen, to hold the phone, doesn't take over. See also MultiTouch::newest_unless_holding.
    virtual bool is_holding() const { return false; }
    // Responds to a key that goes down. Returns whether the game uses the key.
    virtual bool press_key(std::string_view /*name*/, bool /*repeat*/) { return false; }
    // Responds to a key that is released. `cancelled` means that the player didn't release it: see release().
    virtual void release_key(std::string_view /*name*/, bool /*cancelled*/) {}
    // Called after `fit` has changed.
    virtual void resized() {}

    // ---- what a game's rules can use ----
    // Sets the number of icons or pages in the opening. Call it in the constructor. If an opening with pages has none,
    // play begins at once.
    void begin_intro(int icons);
    // Ends the opening and begins play.
    void begin_play();
    // Ends the level. Later calls do nothing.
    void finish(const Ending& how);
    void play_sound(std::string_view name) const;
    // Plays the sound for winning or losing: see ending_sound_played().
    void play_ending_sound(std::string_view name);
    // Adds dust that flies off to both sides of the feet, for leaps and landings.
    void emit_dust(Vec2 feet, int count);
    // Adds stars that fly in all directions, for a success.
    void emit_stars(Vec2 at, int count);
    // Adds a rising heart, for somebody who is pleased.
    void emit_heart(Vec2 at);
    // Calls `callback` after some seconds of the run's own time, unless the run is stopped first.
    void after(double seconds, std::function<void()> callback);
    // Random numbers. `random` is for everything that affects play, `visual_random` for mere decoration. So a seed
    // always gives the same play, even after a game was changed to show more particles.
    Random random, visual_random;
    double random_between(double a, double b) { return a + random() * (b - a); }
    double random_between(const Range& range) { return random_between(range.min, range.max); }
    double visual_random_between(double a, double b) { return a + visual_random() * (b - a); }
    bool is_key_down(std::string_view key) const;

    // ---- for games that are played with several fingers, while others may only hold the phone ----
    // Returns the fingers that are down, in the order in which they came down. In release(), the finger is already
    // gone.
    const std::vector<StageTouch>& fingers() const { return fingers_; }
    // Returns whether `finger` only holds the phone while `other` plays: whether it has kept still for 1.5 seconds, or
    // for 0.3 if `other` came down much farther from the edge of the screen. A finger that came down much farther from
    // the edge than `other` always plays.
    bool only_holds_phone(const StageTouch& finger, const StageTouch& other) const;
    // Returns whether a finger that lifts now has only brushed the screen: it was down for less than 1.2 seconds, and
    // another finger stays down that didn't come down much nearer to the edge.
    bool is_brief_contact(const StageTouch& finger) const;
    // For MultiTouch::all_follow_leader: returns whether the game should follow this finger. The first finger leads
    // until it lifts; after that, the next one that comes down. A leader that only holds the phone lets another finger
    // lead, and takes the lead back by moving far. So drag() may be the first call for a finger that leads.
    bool is_leading_finger(const StageTouch& finger) const { return leader_ == finger.finger; }
    void set_leader(const StageTouch& finger) { leader_ = finger.finger; }
    // Releases all fingers and keys, with `cancelled` set.
    void release_all();

private:
    void advance(double dt);
    void advance_in_fixed_steps(double dt);
    void advance_with_bot(double dt);
    void update(double dt);
    void update_intro(double dt);
    void turn_page();
    void end_level(const Ending& how);
    void open_pause_overlay();

    void touch_down(StageTouch touch);
    void touch_move(const StageTouch& touch);
    void touch_up(const StageTouch& touch, bool cancelled);
    bool ignores_new_finger(const StageTouch& touch) const;
    bool press_controls(StageTouch& touch);
    void press_pause_overlay(Vec2 at);
    bool press_quit_button();
    bool press_intro(StageTouch& touch);
    void release_fingers();
    StageTouch* find_finger(int finger);

    double distance_from_side(const StageTouch& finger) const;
    bool is_farther_inside(const StageTouch& finger, const StageTouch& other) const;
    bool is_thumb_at_edge(const StageTouch& finger) const;
    bool try_take_lead(const StageTouch& finger, bool from_any_leader);
    void pass_lead_to_playing_finger();

    TimerQueue timers_;                   // runs on the clock `timer_clock_`
    std::vector<StageTouch> fingers_;     // the fingers that are down
    std::optional<int> leader_;           // number of the finger that leads
    std::vector<std::string> keys_;       // names of the keys that are down
    double timer_clock_ = 0;              // current time for timers, in seconds
    double previous_since_end_ = 0;       // value of `since_end` before the current step
    double current_time_scale_ = 1;       // present speed of the run, which approaches time_scale()
    double step_remainder_ = 0;           // seconds since the last step, with RunSettings::fixed_step
    double bot_step_remainder_ = 0;       // seconds since the last step of the built-in player
    double closing_scene_end_ = 0;        // time on the clock `t` at which the closing scene stops
    bool ending_sound_played_ = false, result_reported_ = false, host_paused_ = false, stopped_ = false;
    bool closing_scene_is_over_ = false;
};

}  // namespace tuft
