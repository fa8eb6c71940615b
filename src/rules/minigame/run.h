// Run: one level of a mini-game while it is played. It holds the rules and knows no picture, no sound device and no clock: touches and time
// go in, sound names, effects and one result come out. Tests, benchmarks and the built-in player run it as fast as the machine can, and the
// same seed with the same touches gives the same run, to the last bit.
//
//     inline constexpr FrameSettings FRAME = {.intro_plain = 1.4, .result_after = 2.6};
//     struct Level { std::string_view name; int goal; };
//     inline constexpr Level LEVELS[] = {{"A few", 5}, {"A lot", 9}};
//
//     struct Catcher : Run {                       // catch them in ten seconds
//         int caught = 0;
//
//         explicit Catcher(const GameOptions& o) : Run(FRAME, o, int(std::size(LEVELS))) {}
//         void play(double) override {
//             if (play_t > 10) finish({.won = false, .biscuits = caught});
//         }
//         void press(const StageTouch& touch) override {
//             sound("tap");
//             effects.ripple(touch.at);
//             if (++caught == LEVELS[options.level].goal) finish({.won = true, .stars = 3, .biscuits = 20});
//         }
//     };
//
// Its picture is a Game: games/frame/game.h.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "base/random.h"
#include "base/stillness.h"
#include "rules/game_result.h"
#include "rules/looks.h"
#include "rules/minigame/due_queue.h"
#include "rules/minigame/effects.h"
#include "rules/minigame/stage_fit.h"

namespace tuft {

// What whoever starts a level gives to the game. Everything has a default: a game always starts.
struct GameOptions {
    int level = 0;                                          // from 0; one beyond the game's levels is its last
    FipLook fip = {};
    HumanLook human = {};
    bool hosted = false;                                    // the host has the buttons for pausing and leaving: the game shows none
    std::string mode = {};                                  // some games have several: "spring", "rodeo"
    bool demo = false;                                      // the game plays itself
    std::optional<uint32_t> seed = {};                      // for a run that can be repeated; 0 counts as 1
    Random rng = {};                                        // draws all of the run's chance from here instead
    std::function<void(std::string_view)> sfx = {};         // sounds one of the game's sound names; without it the game is silent
    std::function<void(const GameResult&)> on_done = {};    // told once, when the level is over
};

// How the frame of one game differs from that of the others: each game has one constant row. What a row leaves out is as in most games.
struct FrameSettings {
    StageSize stage = {};
    Colour ground = "#F6E3D3";      // behind everything

    // ---- time, in seconds ----
    double longest_frame = 0.05;    // of a longer frame the rest is lost: the game slows down instead of jumping
    double step = 0;                // above 0: play moves in steps of exactly this length
    int most_steps = 8;             // of these in a frame; the rest is lost
    bool clock_in_pause = false;    // what was put off with `after` comes due also while the host pauses the game
    bool step_in_pause = true;      // an outside driver's steps move it even then

    // ---- the opening: one card with all icons, or a page for each of them that a tap turns ----
    enum class Opening : uint8_t { card, pages } opening = Opening::card;
    double intro = 3.6;             // how long the card stays, or a page (0: until it is turned)
    double intro_each = 0;          // and longer by this for each icon; a card stays for at least 1.6 an icon
    double intro_plain = 1.8;       // how long a card without icons stays
    double press_after = 0.3;       // from when on a press ends the card or turns the page
    bool press_acts = false;        // such a press also plays

    // ---- the end ----
    double card_after = 0;          // when the end card comes up
    double result_after = 4.4;      // when the result is handed over by itself
    double tap_after = 1e9;         // from when on a press hands it over: once the last star is there
    double linger = 6;              // how long the scene goes on after that, where no host stops it
    bool result_in_pause = false;   // it comes also while the host pauses the game
    bool stop_reports = false;      // being stopped before it hands over the result, or leaves with what quitting pays

    // ---- leaving, where no host has buttons for it ----
    enum class Leaving : uint8_t {
        twice,    // a quit button, pressed twice within three seconds
        at_once,  // a quit button
        overlay,  // a pause button; the overlay has a disc to go on and one to leave
    } leaving = Leaving::twice;
    Vec2 leave_button = {30, 22};   // below the display's top line
    double leave_reach = 26;        // how far from its middle a press still counts
    double discs_y = 330;           // the overlay's two
    std::string_view go_on_sound = "jump";  // a page turned, the overlay closed

    // ---- fingers ----
    enum class Fingers : uint8_t {
        latest,  // a new press takes over from the finger before
        holder,  // so it does, unless that one has hold of something, and doesn't only rest there: then others are ignored
        each,    // all of them play
        lead,    // so they do, and the game follows one of them: see Run::leads
    } fingers = Fingers::latest;
    double lead_after = 0;          // how long a finger is down before one that only rests lends it the lead for the first time

    double driven_y = 0;            // where the finger of an outside driver is that tells no y; 0: near the stage's bottom

    double shake_fall = 25;         // by how much a shaking screen calms down in a second
    double purr_fade = 0.6;
};

// A finger on the stage.
struct StageTouch {
    int finger = 0;
    Vec2 at;           // in stage units
    double since = 0;  // how long after the run's last step it happened, up to 0.1 s: for games that judge time
    bool opens = false;  // this press has ended the opening

    // ---- kept by the run while it is down ----
    Vec2 from = {};        // where it came down,
    double down_t = 0;     // and when
    Stillness still = {};
    bool lent = false;     // it only holds the phone, and has lent another finger the lead
};

inline constexpr double STAR_POP = 0.3;  // the stars of an end banner come so many seconds after one another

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

    Run(const FrameSettings& settings, const GameOptions& options, int levels);
    virtual ~Run();
    Run(const Run&) = delete;
    Run& operator=(const Run&) = delete;

    // ---- for rules and picture to read ----
    const FrameSettings settings;
    const int levels;                // that the game has
    const GameOptions options;       // its level is one of them
    StageFit fit;
    Phase phase = Phase::intro;
    double t = 0;                    // seconds the game has moved; the clock of all its animations
    double intro_t = 0, play_t = 0, end_t = 0;  // seconds in the phase; intro_t: with the page shown now, or last
    int intro_icons = 0;             // set by open_with
    int intro_page = 0;
    double quit_armed = 0;           // seconds for which a second press on the quit button leaves; play stands still meanwhile
    double shake = 0;                // how far the screen shakes, in units
    double covered = 0;              // 0 to 1: how far a host's card has taken the end card's place
    Effects effects;
    std::optional<Ending> ending;    // there once the level has ended
    bool lost() const { return ending && !ending->won; }
    bool reported() const { return reported_; }
    // How the level ends, as soon as nothing can change it: in some games a moment before the closing scene begins.
    virtual std::optional<Ending> sure_ending() const { return ending; }
    // The player has heard how the level ended: a host needs no sound of its own for that.
    bool ending_heard() const { return ending_heard_; }
    // The intro card's whole time.
    double intro_length() const;
    // Where the buttons are that leave the game, and those of its pause overlay that go on and leave.
    Vec2 leave_button() const { return settings.leave_button + Vec2{0, fit.hud}; }
    Vec2 go_on_disc() const { return {130, settings.discs_y}; }
    Vec2 leave_disc() const { return {270, settings.discs_y}; }

    // ---- what a host does ----
    // Moves on by one displayed frame.
    void frame(double seconds);
    // Time stands still and nothing is held any more; a pause of any length adds no play time.
    virtual void pause();
    void resume();
    // The end of all moving. Whatever was put off is forgotten.
    void stop();
    bool host_paused() const { return host_paused_; }
    bool stopped() const { return stopped_; }
    bool at_rest() const { return stopped_ || frozen_; }  // nothing will move again
    double owed() const { return owed_; }  // time not yet played, in games with steps of one length
    // The control's size has changed. Fingers that are down are let go.
    void resize(double w, double h);
    // The application went to the background. Without a host, a game with an overlay shows it.
    void away();

    // ---- what a player does ----
    enum class Finger : uint8_t { down, move, up, cancel };
    void touch(Finger what, StageTouch touch);
    // Keys as the window names them: "ArrowLeft", " ". Answers whether the game uses this one.
    bool key(std::string_view name, bool down, bool repeat = false);

    // ---- what an outside driver does ----
    bool held = false;               // nothing moves until it is false again, not even what was put off
    double speed = 1;                // time goes so much faster
    // So many seconds in steps of 1/60 s, also while held; the built-in player rests.
    void run_on(double seconds);
    // The built-in player: does what it has decided by now, dt after it was last asked, through touch and key like anyone else. With `demo` it is
    // asked 60 times a second.
    virtual void bot(double /*dt*/) {}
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
    virtual double purr() const { return 0; }
    // What a player who leaves now keeps.
    virtual int quit_biscuits() const { return 0; }
    // Slow motion: how fast the whole run moves just now, its clocks and effects included. It glides there in a tenth of a second.
    virtual double pace() const { return 1; }

protected:
    // ---- what a game defines; each is called only while the game moves ----
    // One step of play.
    virtual void play(double dt) = 0;
    // What moves in every phase, before the phase's own step: blinking, turning, things that swing.
    virtual void always(double /*dt*/) {}
    // One step of the closing scene; `comes` tells whether it reaches that moment of the scene.
    virtual void closing(double /*dt*/) {}
    bool comes(double at) const { return end_t >= at && end_before_ < at; }
    virtual void play_begins() {}
    // A finger, in the phases intro (where presses play too) and play. `lift` also comes when the finger was taken away: by a pause, a new
    // size, another finger or the system. That must not count as a tap.
    virtual void press(const StageTouch&) {}
    virtual void drag(const StageTouch&) {}
    virtual void lift(const StageTouch&, bool /*taken_away*/) {}
    // Whether the finger that is down has hold of something: no thumb that comes to hold the phone takes it away. See also Fingers::holder.
    virtual bool grips() const { return false; }
    // A key went down. Answers whether the game uses it.
    virtual bool press_key(std::string_view /*name*/, bool /*repeat*/) { return false; }
    // It came up, or was taken away like a finger.
    virtual void lift_key(std::string_view /*name*/, bool /*taken_away*/) {}
    virtual void resized() {}

    // ---- what a game's rules use ----
    // Says, at the end of the constructor, how many icons or pages the opening has. Without pages play begins at once.
    void open_with(int icons);
    void begin_play();
    // Ends the level. The first ending counts.
    void finish(const Ending& how);
    void sound(std::string_view name) const;
    void sound_ending(std::string_view name);  // the one that tells how the level ended
    // Dust to both sides of some feet: a leap, a landing.
    void puff(Vec2 feet, int count);
    // Stars to all sides: something went well.
    void sparkle(Vec2 at, int count);
    // One that rises: somebody is pleased.
    void heart(Vec2 at);
    // Runs it later, on the game's own clock, unless the game has been stopped by then.
    void after(double seconds, std::function<void()> then);
    // The run has two kinds of chance: `random` shapes play, `looks` only what is seen of it. So a seed gives the same play whatever flies about.
    Random random, looks;
    double rnd(double a, double b) { return a + random() * (b - a); }
    double jitter(double a, double b) { return a + looks() * (b - a); }
    bool holds(std::string_view key) const;  // a key that is down
    // The fingers that are down, the first one first, where they are now. One that lifts, or is taken away, is no longer among them.
    const std::vector<StageTouch>& fingers() const { return fingers_; }
    // Whether it only holds the phone while another one plays: it has kept still for a while, never gone far, and reaches less far into the picture.
    bool rests_beside(const StageTouch& finger, const StageTouch& other) const;
    // Whether one that lifts now has only brushed the glass, where others stay.
    bool brushes(const StageTouch& finger) const;
    // Fingers::lead: whether the game follows this one. The first that comes down leads until it lifts. One that only rests, and doesn't grip, lends the
    // lead to the next one, and takes it back by going far: a drag may be the first that a game hears of a finger that leads.
    bool leads(const StageTouch& finger) const { return leader_ == finger.finger; }
    void lead_on(const StageTouch& finger) { leader_ = finger.finger; }  // it does from now on
    void let_go();                           // of all fingers and keys

private:
    void advance(double dt);
    void update(double dt);
    void intro_step(double dt);
    bool press_frame(StageTouch& touch);
    void turn_page();
    void let_go_of_fingers();
    double reaches(const StageTouch& finger) const;
    bool reaches_farther(const StageTouch& finger, const StageTouch& other) const;
    bool comes_to_rest(const StageTouch& finger) const;
    bool lends(const StageTouch& other, bool anew);
    void pass_lead();

    DueQueue later_;
    std::vector<StageTouch> fingers_;
    std::optional<int> leader_;
    std::vector<std::string> keys_;
    double clock_ = 0;       // what `after` counts by
    double end_before_ = 0;  // end_t before this step
    double pace_ = 1;        // on its way to pace()
    double owed_ = 0;
    double bot_owed_ = 0;    // the same while the game plays itself
    double frozen_at_ = 0;
    bool ending_heard_ = false, reported_ = false, host_paused_ = false, stopped_ = false, frozen_ = false;
};

}  // namespace tuft
