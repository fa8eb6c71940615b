// Devuvar Adevad: the human waves a feather on a string, and the Fip leaps for it. It walks where the finger is, crouches under a finger that
// rests, and leaps when the finger lifts. Who catches a feather with the finger down hangs on and swings along.
// As the den's feather spring (mode "spring") a springy wire bounces the feather, and no human is there.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "games/devuvar_adevad/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::devuvar_adevad {

inline constexpr RunSettings SETTINGS = {
    .stage = {.share_above = 0.62, .hud_gap = 4, .hud_max_y = 0},
    .max_frame_seconds = 0.033,
    .timers_run_in_pause = true,
    .driver_steps_in_pause = false,
    .intro_seconds = 0.6,
    .intro_seconds_per_icon = 1.6,
    .intro_seconds_without_icons = 0,
    .intro_press_after = -1,
    .result_after = 1.4,
    .seconds_after_result = 1e9,
    .reports_in_pause = true,
    .reports_when_stopped = true,
    .quit_mode = RunSettings::QuitMode::press_once,
    .quit_button = {26, 26},
    .multi_touch = RunSettings::MultiTouch::all_follow_leader,
    .take_lead_after = 0.3,  // who only brushes the glass doesn't end a crouch
    .shake_decay = 24,
};

inline constexpr double GROUND_Y = 580;     // where feet stand
inline constexpr double GRAVITY = 1900;
inline constexpr double HUMAN_X = 338;
inline constexpr Vec2 HAND = {314, 534};    // the human's, that holds the wand
inline constexpr Vec2 SPRING_FOOT = {318, 580};
inline constexpr double FULL_CROUCH = 0.5;  // seconds to the strongest leap
inline constexpr double TAP_SECONDS = 0.25, TAP_REACH = 30;  // a press this short, this near to the Fip, is a leap as well

struct Platform {
    double x1, x2, y;
};
inline constexpr Platform PLATFORMS[] = {{0, 98, 520}, {98, 136, 492}, {178, 240, 544}};  // sofa seat, sofa arm, stool

// ---- the toy

struct Move {
    enum Kind : uint8_t {
        sway, dip, fake, hide,  // the human's own ideas
        whisk,                  // up and away from a Fip that crouches too long, or rang the bell
        reel,                   // after a catch the string is drawn in
        ride,                   // the Fip hangs on the string
    } kind = sway;
    double t = 0, seconds = 4;
    double centre = 0;       // x around which the tip moves
    bool popped = false;     // hide: it has come out again
};

// Where the move wants the tip, and what it does to the feathers.
struct WandAim {
    Vec2 at;
    double string = 1;       // the share of their length that the strings are let out
    double chase = 7;        // how quickly the tip follows
    bool hidden = false;     // behind the human
    bool out_of_reach = false;

    bool can_catch() const { return !hidden && !out_of_reach; }
};

struct Wand {
    Vec2 tip, velocity, pull;       // pull: its acceleration, which swings what hangs from it
    Move move;
    WandAim aim;
};

// Something on a string.
struct Hanging {
    double len = 0;          // let out whole
    double now = 0;          // the string as it is
    double phi = 0, w = 0;   // the swing: radians from straight down, positive to the right, and its speed
    double amp = 0;          // how wide it swings by its own will
    Vec2 at, velocity;
    double seed = 0;         // its flutter is its own
};

inline constexpr std::array<std::array<Colour, 3>, 2> FEATHER_COLOURS = {{{"#F4B3B0", "#7CC2E8", "#FFD97A"}, {"#8CCBB0", "#FFD97A", "#E58A8C"}}};

struct Feather : Hanging {
    size_t number = 0;
    bool held = false;       // in the Fip's mouth
    double glow = 0;         // just caught: 1, fading

    const std::array<Colour, 3>& colours() const { return FEATHER_COLOURS[number % 2]; }
};

struct Bell : Hanging {
    double ring = 0;         // just struck: 1, fading
    double rest = 0;         // seconds until it can ring again
};

enum class Mood : uint8_t { play, bliss, watch, warn };

struct Human {
    Mood mood = Mood::play;
    double seconds_left = 0;  // in this mood
    double t = 0;
    double gaze = -1;         // −1 left, 1 right

    void set_mood(Mood now, double seconds) { mood = now, seconds_left = seconds; }
};

// ---- the Fip

struct Ride {
    size_t feather;
    int side = 1;            // of the swing, when it last counted
    double t = 0;
    double lowest = 0, highest = 0;  // how far it has swung
    bool full = false;       // wide to both sides
};

struct Fip {
    Vec2 at = {90, GROUND_Y}, velocity;  // its feet
    bool on_ground = true;
    FipTurn turn;
    FipBlink blink = {.until_next = 2};
    double walk_phase = 0, since_moved = 1;  // seconds walked, seconds since it last did
    double crouch = -1;                      // seconds; below 0 it doesn't
    bool startled = false;                   // by the whisk: no leap and no crouch until the finger has lifted
    bool leaping = false;                    // and nothing caught yet
    double closest = 0;                      // how near a feather came in this leap
    std::optional<Ride> ride;
    std::optional<size_t> carried;  // a feather
    double since_catch = 0, carried_down = 0;  // seconds; the second: on the ground
    double squash = 0, happy_left = 0, reach = 0;

    bool crouching() const { return crouch >= 0; }
    double power() const { return std::clamp(crouch / FULL_CROUCH, 0.0, 1.0); }
    Vec2 paws() const { return at + Vec2{turn.dir * 9.0, -40}; }
    Vec2 body() const { return at - Vec2{0, 24}; }
};

// The finger that leads the Fip.
struct Lead {
    std::optional<int> finger;
    double x = 0;             // the Fip walks here, also after the finger has lifted
    double t = 0;             // seconds since it came down
    double rests = 0, rest_x = 0;  // seconds for which it has stayed near a place
};

// What a beginner is shown.
enum class Tutorial : uint8_t {
    none, hold, lift,
    ride,  // from the first catch until a ride was full: the feather can be held on to
};

// How the built-in player plays.
struct BotHabits {
    int seed;                 // an outside driver asks for it by this number
    bool hangs_on;
    double hold;              // seconds of a ride
    double crouch, patience;  // it leaps after the first when the feather hangs low, and after the second anyway
    bool skips_opening, taps_done;

    template <class V>
    void fields(V& v) {
        v("hang", hangs_on), v("hold", hold), v("power", crouch), v("patience", patience), v("skip", skips_opening), v("doneTap", taps_done);
    }
};
inline constexpr BotHabits PLAYERS[] = {{11, true, 2.2, 0.5, 3.5, false, false}, {2026, true, 9, 0.3, 6.5, true, true}, {0, false, 1, 0.45, 2.5, true, false}};
const BotHabits& bot_habits_for(int seed);

class FeatherRun : public Run {
public:
    explicit FeatherRun(const GameOptions& options);

    const Level& level;
    const bool spring;        // the den's toy
    Wand wand;
    std::vector<Feather> feathers;
    std::optional<Bell> bell;
    double wind = 0;
    Human human;
    Fip fip;
    Lead lead;
    Tutorial tutorial = Tutorial::none;
    BotHabits bot_habits = PLAYERS[0];

    double time_left;
    int caught = 0, rides = 0;
    int misses = 0;          // near misses and rings of the bell
    bool full_ride = false;  // there has been one
    int biscuits_earned = 0;
    std::optional<double> since_goal;  // seconds; nothing before

    bool catchable(const Feather& feather) const;
    // A press now would make the Fip hang on to what it has just caught.
    bool may_hang_on() const { return fip.carried && fip.since_catch < 0.45; }
    const Feather* nearest_feather() const;  // of those that can be caught now
    static double leap_up(double power) { return 560 + 220 * power; }
    double leap_aside(double power) const;   // toward the nearest feather
    Vec2 done_button() const { return {370, fit.hud_top + 80}; }
    void hold_still();        // the wand sways in its middle from now on

    void win_now() override;
    void fail_now() override;
    int quit_biscuits() const override { return biscuits_earned / 2; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return fip.ride.has_value(); }  // the finger holds the string, and keeps still
    void update_bot(double dt) override;

private:
    void end_level();
    void follow(const StageTouch& touch);

    // rules_fip.cpp
    void move_fip(double dt);
    void crouch(double dt);
    void walk(double dt);
    void fly(double dt);
    void leap(double power);
    void land(double y);

    // rules_wand.cpp
    void blow(double dt);
    void wave(double dt);
    void start_move(Move::Kind kind, double seconds);
    void next_move();
    WandAim aim();
    void move_tip(double dt);
    void swing(Hanging& thing, double dt, double wind_share);
    void place(Hanging& thing, double dt, double flutter);
    void measure(Hanging& thing, double shortest);
    void whisk();

    // rules_catch.cpp
    void reach_for(Vec2 from, Vec2 to);
    void caught_one(size_t i);
    void hang_on(size_t i);
    void ride(double dt);
    void let_go_of_string();
    void carry(double dt);
    void ring_bell();
    int earn(int points);
    void score(int points, Vec2 at);

    double pull_;             // on everything that hangs
    double wind_t_ = 0, until_kick_ = 2.5;
    int bot_frames_ = 0, bot_wait_ = 0, bot_holds_ = 0;
};

}  // namespace tuft::devuvar_adevad
