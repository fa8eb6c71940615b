// Run: one level of a mini-game while it is played. It holds the rules and knows no picture, no sound device and no clock: touches and time
// go in, sound names, effects and one result come out. Tests, benchmarks and the built-in player run it as fast as the machine can, and the
// same seed with the same touches gives the same run, to the last bit.
//
//     inline constexpr RunSettings SETTINGS = {.intro_seconds_without_icons = 1.4, .result_after = 2.6};
//     struct Level { std::string_view name; int goal; };
//     inline constexpr Level LEVELS[] = {{"A few", 5}, {"A lot", 9}};
//
//     struct Catcher : Run {                       // catch them in ten seconds
//         int caught = 0;
//
//         explicit Catcher(const GameOptions& o) : Run(SETTINGS, o, int(std::size(LEVELS))) {}
//         void update_play(double) override {
//             if (play_t > 10) finish({.won = false, .biscuits = caught});
//         }
//         void press(const StageTouch& touch) override {
//             play_sound("tap");
//             effects.add_ripple(touch.at);
//             if (++caught == LEVELS[options.level_index].goal) finish({.won = true, .stars = 3, .biscuits = 20});
//         }
//     };
//
// Its picture is a Game: games/common/game.h.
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
#include "rules/minigame/timer_queue.h"
#include "rules/minigame/effects.h"
#include "rules/minigame/stage_fit.h"

namespace tuft {

// What whoever starts a level gives to the game. Everything has a default: a game always starts.
struct GameOptions {
    int level_index = 0;                                  // from 0; one beyond the game's levels is its last
    FipLook fip_look = {};
    HumanLook human_look = {};
    bool hosted = false;                                  // the host has the buttons for pausing and leaving: the game shows none
    std::string mode = {};                                // some games have several: "spring", "rodeo"
    bool demo = false;                                    // the game plays itself
    std::optional<uint32_t> seed = {};                    // for a run that can be repeated; 0 counts as 1
    Random rng = {};                                      // draws all of the run's chance from here instead
    std::function<void(std::string_view)> on_sound = {};  // sounds one of the game's sound names; without it the game is silent
    std::function<void(const GameResult&)> on_done = {};  // told once, when the level is over
};

// How the runs of one game differ from those of the others: each game has one constant row. What a row leaves out is as
// in most games.
struct RunSettings {
    StageSize stage = {};
    Colour background = "#F6E3D3";      // behind everything

    // ---- time, in seconds ----
    double max_frame_seconds = 0.05;    // of a longer frame the rest is lost: the game slows down instead of jumping
    double fixed_step = 0;              // above 0: play moves in steps of exactly this length
    int max_steps_per_frame = 8;        // of these in a frame; the rest is lost
    bool timers_run_in_pause = false;   // what was put off with `after` comes due also while the host pauses the game
    bool driver_steps_in_pause = true;  // an outside driver's steps move it even then

    // ---- the opening: one card with all icons, or a page for each of them that a tap turns ----
    enum class Opening : uint8_t { card, pages } opening = Opening::card;
    double intro_seconds = 3.6;                // how long the card stays, or a page (0: until it is turned)
    double intro_seconds_per_icon = 0;         // and longer by this for each icon; a card stays at least 1.6 an icon
    double intro_seconds_without_icons = 1.8;  // how long a card without icons stays
    double intro_press_after = 0.3;            // from when on a press ends the card or turns the page
    bool intro_press_plays = false;            // such a press also plays

    // ---- the end ----
    double end_card_after = 0;          // when the end card comes up
    double result_after = 4.4;          // when the result is handed over by itself
    double end_tap_after = 1e9;         // from when on a press hands it over: once the last star is there
    double seconds_after_result = 6;    // how long the scene goes on after that, where no host stops it
    bool reports_in_pause = false;      // it comes also while the host pauses the game
    bool reports_when_stopped = false;  // being stopped before that hands over the result, or quits

    // ---- leaving, where no host has buttons for it ----
    enum class QuitMode : uint8_t {
        press_twice,    // a quit button, pressed twice within three seconds
        press_once,     // a quit button
        pause_overlay,  // a pause button; the overlay has a disc to go on and one to leave
    } quit_mode = QuitMode::press_twice;
    Vec2 quit_button = {30, 22};     // below the display's top line
    double quit_button_reach = 26;   // how far from its middle a press still counts
    double overlay_buttons_y = 330;  // the overlay's two
    std::string_view continue_sound = "jump";  // a page turned, the overlay closed

    // ---- fingers ----
    enum class MultiTouch : uint8_t {
        newest,                 // a new press takes over from the finger before
        newest_unless_holding,  // so it does, unless that one has hold of something, and doesn't only rest there: then others are ignored
        all,                    // all of them play
        all_follow_leader,      // so they do, and the game follows one of them: see Run::is_leading
    } multi_touch = MultiTouch::newest;
    double take_lead_after = 0;          // how long a finger is down before one that only rests lends it the lead for the first time

    double driver_finger_y = 0;            // where the finger of an outside driver is that tells no y; 0: near the stage's bottom

    double shake_decay = 25;         // by how much a shaking screen calms down in a second
    double purr_fade = 0.6;
};

// A finger on the stage.
struct StageTouch {
    int finger = 0;
    Vec2 at;                        // in stage units
    double seconds_after_step = 0;  // between the run's last step and this, up to 0.1 s: for games that judge time
    bool ended_intro = false;       // this press has ended the opening

    // ---- kept by the run while it is down ----
    Vec2 start = {};             // where it came down,
    double pressed_at = 0;       // and when
    RestingTouchDetector contact = {};
    bool has_lent_lead = false;  // it only holds the phone, and has lent another finger the lead
};

inline constexpr double SECONDS_BETWEEN_STARS = 0.3;  // the stars of an end banner come so many seconds after one another

// How a level ended: what the end card shows and what the host is told.
struct Ending {
    bool won = false;
    int stars = 0;
    int biscuits = 0;
    bool quit = false;

    GameResult result() const { return {.stars = stars, .biscuits = biscuits, .items = {}, .quit = quit}; }
    bool operator==(const Ending&) const = default;
};

class Run {
public:
    enum class Phase : uint8_t {
        intro,  // cards and pages
        play,
        pause,  // the game's own overlay; never while hosted
        end,    // the closing scene; the result is certain, and handed over after a while
    };

    Run(const RunSettings& settings, const GameOptions& options, int level_count);
    virtual ~Run();
    Run(const Run&) = delete;
    Run& operator=(const Run&) = delete;

    // ---- for rules and picture to read ----
    const RunSettings settings;
    const int level_count;      // that the game has
    const GameOptions options;  // its level is one of them
    StageFit fit;
    Phase phase = Phase::intro;
    double t = 0;               // seconds the game has moved; the clock of all its animations
    double intro_t = 0, play_t = 0, end_t = 0;  // seconds in the phase; intro_t: with the page shown now, or last
    int intro_icons = 0;           // set by begin_intro
    int intro_page = 0;
    double quit_confirm_left = 0;  // seconds for which a second press on the quit button leaves; play stands still meanwhile
    double shake = 0;              // how far the screen shakes, in units
    double host_card_opacity = 0;  // 0 to 1: how far a host's card has taken the end card's place
    Effects effects;
    std::optional<Ending> ending;  // there once the level has ended
    bool lost() const { return ending && !ending->won; }
    bool has_reported() const { return reported_; }
    // How the level ends, as soon as nothing can change it: in some games a moment before the closing scene begins.
    virtual std::optional<Ending> decided_ending() const { return ending; }
    // The player has heard how the level ended: a host needs no sound of its own for that.
    bool ending_sound_played() const { return ending_sound_played_; }
    // The intro card's whole time.
    double intro_length() const;
    // Where the buttons are that leave the game, and those of its pause overlay that go on and leave.
    Vec2 quit_button() const { return settings.quit_button + Vec2{0, fit.hud_top}; }
    Vec2 resume_button() const { return {130, settings.overlay_buttons_y}; }
    Vec2 overlay_quit_button() const { return {270, settings.overlay_buttons_y}; }

    // ---- what a host does ----
    // Moves on by one displayed frame.
    void advance_frame(double seconds);
    // Time stands still and nothing is held any more; a pause of any length adds no play time.
    virtual void pause();
    void resume();
    // The end of all moving. Whatever was put off is forgotten.
    void stop();
    bool host_paused() const { return host_paused_; }
    bool stopped() const { return stopped_; }
    bool has_halted() const { return stopped_ || frozen_; }  // nothing will move again
    double step_remainder() const { return step_remainder_; }  // time not yet played, in games with steps of one length
    // The control's size has changed. Fingers that are down are let go.
    void resize(double w, double h);
    // The application went to the background. Without a host, a game with an overlay shows it.
    void on_background();

    // ---- what a player does ----
    enum class TouchPhase : uint8_t { down, move, up, cancel };
    void touch(TouchPhase what, StageTouch touch);
    // Keys as the window names them: "ArrowLeft", " ". Answers whether the game uses this one.
    bool key(std::string_view name, bool down, bool repeat = false);

    // ---- what an outside driver does ----
    bool is_frozen_by_driver = false;  // nothing moves until it is false again, not even what was put off
    double driver_time_scale = 1;      // time goes so much faster
    // So many seconds in steps of 1/60 s, also while held; the built-in player rests.
    void fast_forward(double seconds);
    // The built-in player: does what it has decided by now, dt after it was last asked, through touch and key like anyone else. With `demo` it is
    // asked 60 times a second.
    virtual void update_bot(double /*dt*/) {}
    void skip_intro();
    // Leaves as a press on the quit button does.
    void quit();
    // Wins, or loses, the level as soon as the rules can see it.
    virtual void win_now() {}
    virtual void fail_now() {}
    // Hands the result over now instead of after a while. Does nothing before the level has ended.
    void report();
    virtual std::string_view phase_name() const;

    // ---- what the rules say beside their result ----
    // How loud the Fip purrs now, 0 to 1. Asked in every frame; silent while paused. Another volume begins the purr anew.
    virtual double purr_volume() const { return 0; }
    // What a player who leaves now keeps.
    virtual int quit_biscuits() const { return 0; }
    // Slow motion: how fast the whole run moves just now, its clocks and effects included. It glides there in a tenth of a second.
    virtual double time_scale() const { return 1; }

protected:
    // ---- what a game defines; each is called only while the game moves ----
    // One step of play.
    virtual void update_play(double dt) = 0;
    // What moves in every phase, before the phase's own step: blinking, turning, things that swing.
    virtual void update_always(double /*dt*/) {}
    // One step of the closing scene; `reaches_moment` tells whether it reaches that moment of the scene.
    virtual void update_ending(double /*dt*/) {}
    bool reaches_moment(double at) const { return end_t >= at && end_before_ < at; }
    virtual void on_play_begin() {}
    // A finger, in the phases intro (where presses play too) and play. `release` also comes when the finger was taken away: by a pause, a new
    // size, another finger or the system. That must not count as a tap.
    virtual void press(const StageTouch&) {}
    virtual void drag(const StageTouch&) {}
    virtual void release(const StageTouch&, bool /*cancelled*/) {}
    // Whether the finger that is down has hold of something: no thumb that comes to hold the phone takes it away. See
    // also MultiTouch::holding.
    virtual bool is_holding() const { return false; }
    // A key went down. Answers whether the game uses it.
    virtual bool press_key(std::string_view /*name*/, bool /*repeat*/) { return false; }
    // It came up, or was taken away like a finger.
    virtual void release_key(std::string_view /*name*/, bool /*cancelled*/) {}
    virtual void resized() {}

    // ---- what a game's rules use ----
    // Says, at the end of the constructor, how many icons or pages the opening has. Without pages play begins at once.
    void begin_intro(int icons);
    void begin_play();
    // Ends the level. The first ending counts.
    void finish(const Ending& how);
    void play_sound(std::string_view name) const;
    void play_ending_sound(std::string_view name);  // the one that tells how the level ended
    // Dust to both sides of some feet: a leap, a landing.
    void emit_dust(Vec2 feet, int count);
    // Stars to all sides: something went well.
    void emit_stars(Vec2 at, int count);
    // One that rises: somebody is pleased.
    void emit_heart(Vec2 at);
    // Runs it later, on the game's own clock, unless the game has been stopped by then.
    void after(double seconds, std::function<void()> then);
    // The run has two kinds of chance: `random` shapes play, `visual_random` only what is seen of it. So a seed gives the same play whatever flies about.
    Random random, visual_random;
    double random_between(double a, double b) { return a + random() * (b - a); }
    double random_between(const Range& range) { return random_between(range.min, range.max); }
    double visual_random_between(double a, double b) { return a + visual_random() * (b - a); }
    bool is_key_down(std::string_view key) const;
    // The fingers that are down, the first one first, where they are now. One that lifts, or is taken away, is no longer among them.
    const std::vector<StageTouch>& fingers() const { return fingers_; }
    // Whether it only holds the phone while another one plays: it has kept still for a while, never gone far, and reaches less far into the picture.
    bool only_holds_phone(const StageTouch& finger, const StageTouch& other) const;
    // Whether one that lifts now has only brushed the glass, where others stay.
    bool is_brief_contact(const StageTouch& finger) const;
    // MultiTouch::leading: whether the game follows this one. The first that comes down leads until it lifts. One that
    // only rests, and doesn't grip, lends the lead to the next one, and takes it back by going far: a drag may be the
    // first that a game hears of a finger that leads.
    bool is_leading(const StageTouch& finger) const { return leader_ == finger.finger; }
    void set_leader(const StageTouch& finger) { leader_ = finger.finger; }  // it does from now on
    void release_all();  // fingers and keys

private:
    void advance(double dt);
    void update(double dt);
    void update_intro(double dt);
    bool press_buttons_and_cards(StageTouch& touch);
    void turn_page();
    void release_fingers();
    double reach_into_picture(const StageTouch& finger) const;
    bool reaches_farther(const StageTouch& finger, const StageTouch& other) const;
    bool comes_to_rest(const StageTouch& finger) const;
    bool lend_lead(const StageTouch& other, bool anew);
    void pass_lead();

    TimerQueue later_;
    std::vector<StageTouch> fingers_;
    std::optional<int> leader_;
    std::vector<std::string> keys_;
    double clock_ = 0;               // what `after` counts by
    double end_before_ = 0;          // end_t before this step
    double time_scale_ = 1;          // on its way to time_scale()
    double step_remainder_ = 0;
    double bot_step_remainder_ = 0;  // the same while the game plays itself
    double frozen_at_ = 0;
    bool ending_sound_played_ = false, reported_ = false, host_paused_ = false, stopped_ = false, frozen_ = false;
};

}  // namespace tuft
