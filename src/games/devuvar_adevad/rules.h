// The rules of the mini-game "devuvar_adevad". The human waves a wand with a feather on a string, and the Fip leaps at
// it:
//
// - While the player holds a finger down, the Fip walks to the finger. Once the finger stays still, the Fip crouches.
// - When the player lifts the finger, the Fip leaps. A longer crouch makes the leap higher.
// - If a finger is down when the Fip catches a feather, or soon after, the Fip hangs on to the string and swings on it.
//   The ride ends when the finger lifts, or after a few seconds. The Fip earns a biscuit each time it swings past the
//   middle. A ride that swings far out to both sides is a full ride.
//
// The player wins a level by catching enough feathers, which earns one star. A second star is for having no misses, and
// a third for a full ride. A leap that narrowly misses a feather counts as a miss, and so does ringing the bell.
//
// In the mode "spring", the game is a toy in the den. The feather hangs from a springy wire, and there is no human.
//
// All positions are in stage units, 400 wide and 640 high; y points down.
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
    .take_lead_after = 0.3,  // so that a second finger that only brushes the screen doesn't end a crouch
    .shake_decay = 24,
};

inline constexpr double GROUND_Y = 580;     // y of the Fip's feet on the floor
inline constexpr double GRAVITY = 1900;     // acceleration of the Fip in the air, in units a second²
inline constexpr double HUMAN_X = 338;
inline constexpr Vec2 HAND = {314, 534};    // the human's hand, which holds the wand
inline constexpr Vec2 SPRING_FOOT = {318, 580};
inline constexpr double FULL_CROUCH = 0.5;  // seconds of crouching after which a leap is as high as possible

// A short tap near the Fip makes it leap without a crouch.
inline constexpr double TAP_SECONDS = 0.25;  // longest duration of such a tap
inline constexpr double TAP_REACH = 30;      // largest horizontal distance between such a tap and the Fip

// A piece of furniture on which the Fip can stand, from `x1` to `x2`. `y` is its upper side.
struct Platform {
    double x1, x2, y;
};
inline constexpr Platform PLATFORMS[] = {
    {0, 98, 520},     // the sofa's seat
    {98, 136, 492},   // the sofa's arm
    {178, 240, 544},  // the stool
};

// ---- the toy: a wand or a springy wire, with everything that hangs from it ----

// A movement that the human makes with the wand.
struct Move {
    enum Kind : uint8_t {
        sway,       // waves the wand gently
        dip,        // lowers the feather for a moment
        fake,       // lowers the feather a little, and then pulls it up out of reach
        hide,       // hides the feather behind the human, and brings it out somewhere else
        pull_away,  // pulls the toy away, because the Fip crouched for too long or rang the bell
        reel_in,    // shortens the strings after a ride, or after the Fip has dropped a feather
        ride,       // holds the wand steady while the Fip hangs on the string
    } kind = sway;
    double t = 0;               // seconds since the move began
    double seconds = 4;         // duration of the move
    double centre_x = 0;        // x of the point around which the wand's tip moves
    bool has_come_out = false;  // for `hide`: whether the feather has come out again
};

// The position and string length that the current move wants for the wand at this moment.
struct WandAim {
    Vec2 at;                    // the point toward which the tip moves
    double string_share = 1;    // length of the strings, as a share of their full length
    double follow_rate = 7;     // how quickly the tip approaches `at`: by about 63 % in 1 / follow_rate seconds
    bool hidden = false;        // whether the toy is behind the human
    bool out_of_reach = false;  // whether the feathers can't be caught, even if the Fip touches them

    bool can_catch() const { return !hidden && !out_of_reach; }
};

// The human's wand or, in the mode "spring", the springy wire.
struct Wand {
    Vec2 tip;           // end of the wand, to which the strings are tied
    Vec2 velocity;      // the tip's velocity, in units a second
    Vec2 acceleration;  // the tip's acceleration, in units a second²; it makes the feathers and the bell swing
    Move move;
    WandAim aim;
};

// A feather or bell on a string. It swings like a pendulum below the wand's tip.
struct Hanging {
    double string_length = 0;   // full length of the string
    double current_length = 0;  // length of the string at this moment
    double angle = 0;           // the string's angle, in radians from straight down; positive to the right
    double angular_speed = 0;   // in radians a second
    double swing_angle = 0;     // how far the string swings out if nothing disturbs it, in radians
    Vec2 at;                    // the string's lower end
    Vec2 velocity;              // in units a second
    double seed = 0;            // phase of the flutter, different for each feather
};

// The colours of a feather's three parts. Feathers use the two sets by turns.
inline constexpr std::array<std::array<Colour, 3>, 2> FEATHER_COLOURS = {{
    {"#F4B3B0", "#7CC2E8", "#FFD97A"},
    {"#8CCBB0", "#FFD97A", "#E58A8C"},
}};

struct Feather : Hanging {
    size_t number = 0;         // index into FeatherRun::feathers
    bool is_in_mouth = false;  // whether the Fip carries the feather
    double glow = 0;           // 1 when the feather is caught, then fading to 0

    const std::array<Colour, 3>& colours() const { return FEATHER_COLOURS[number % 2]; }
};

struct Bell : Hanging {
    double ring_glow = 0;   // 1 when the bell rings, then fading to 0
    double until_ring = 0;  // seconds until the bell can ring again
};

// The human's mood, which shows in the face.
enum class Mood : uint8_t {
    play,
    bliss,  // happy, because the Fip has caught a feather
    watch,  // wide-eyed, because the bell has rung
    warn,   // suspicious, because the Fip has been crouching for a long time
};

struct Human {
    Mood mood = Mood::play;
    double mood_seconds_left = 0;  // seconds until the mood returns to `play`
    double t = 0;                  // time for the human's animations, in seconds
    double gaze = -1;              // direction of the eyes, from −1 (left) to 1 (right)

    void set_mood(Mood new_mood, double seconds) {
        mood = new_mood;
        mood_seconds_left = seconds;
    }
};

// ---- the Fip ----

// A ride of the Fip on a feather's string.
struct Ride {
    size_t feather;             // index into FeatherRun::feathers
    int side = 1;               // the side of the wand on which the Fip is: −1 left, 1 right
    double t = 0;               // seconds since the ride began
    double leftmost_angle = 0;  // smallest angle that the string has reached, in radians
    double rightmost_angle = 0; // largest angle that the string has reached, in radians
    bool is_full = false;       // whether the Fip has swung far out to both sides
};

struct Fip {
    Vec2 at = {90, GROUND_Y};        // position of the feet
    Vec2 velocity;                   // in units a second; only used in the air
    bool on_ground = true;           // whether the Fip is on the floor or on furniture
    FipTurn turn;
    FipBlink blink = {.until_next = 2};
    double walk_phase = 0;           // total seconds of walking, for the animation of the legs
    double since_moved = 1;          // seconds of standing still since the last step
    double crouch_t = -1;            // seconds since the crouch began; −1 if the Fip isn't crouching
    bool is_startled = false;        // true after too long a crouch: the Fip can't crouch again until the finger lifts
    bool is_leaping = false;         // true during a leap, until the Fip catches a feather or lands
    double closest_distance = 0;     // smallest distance between the paws and a catchable feather during the leap
    std::optional<Ride> ride;        // empty unless the Fip is hanging on a string
    std::optional<size_t> carried;   // index of the feather in the Fip's mouth; empty if there is none
    double since_catch = 0;          // seconds since the Fip caught the carried feather
    double carried_on_ground_t = 0;  // seconds for which the Fip has carried the feather on the ground
    double squash = 0;               // above 0, the body is squashed; below 0, it is stretched
    double happy_seconds_left = 0;   // seconds until the Fip stops looking happy
    // Seconds for which the last press in mid-air still helps the Fip to catch a feather: the Fip reaches further, and
    // hangs on to a feather that it catches.
    double catch_help_seconds_left = 0;

    bool is_crouching() const { return crouch_t >= 0; }
    // Returns the power of a leap from this crouch, 0 to 1.
    double leap_power() const { return std::clamp(crouch_t / FULL_CROUCH, 0.0, 1.0); }
    Vec2 paws() const { return at + Vec2{turn.dir * 9.0, -40}; }
    Vec2 body() const { return at - Vec2{0, 24}; }
};

// The finger that the Fip follows.
struct Lead {
    std::optional<int> finger;  // empty while the Fip follows no finger
    double x = 0;               // x to which the Fip walks, even after the finger has lifted
    double t = 0;               // seconds since the finger came down
    double rest_t = 0;          // seconds for which the finger has kept still, near `rest_x`
    double rest_x = 0;          // x of the finger when it began to keep still
};

// The hint that beginners see in the first level.
enum class Tutorial : uint8_t {
    none,
    hold,  // hold a finger down below the feather
    lift,  // lift the finger to leap
    ride,  // press to hang on to the feather; shown from the first catch until the first full ride
};

// How the built-in player plays.
struct BotHabits {
    int seed;             // number by which a program that drives the game selects these habits
    bool hangs_on;        // whether the player presses while the Fip is in the air, to hang on to a feather
    double ride_seconds;  // seconds after which the player ends a ride
    double min_crouch;    // seconds of crouching after which the Fip leaps if a feather hangs almost straight down
    double max_crouch;    // seconds of crouching after which the Fip leaps in any case
    bool skips_opening;   // whether the player taps to skip the opening
    bool taps_done;       // whether the player ends the level with the "done" button once the goal is reached

    // Lists the habits that a program that drives the game can change, with the names that it uses.
    template <class V>
    void fields(V& v) {
        v("hang", hangs_on), v("hold", ride_seconds), v("power", min_crouch), v("patience", max_crouch);
        v("skip", skips_opening), v("doneTap", taps_done);
    }
};
inline constexpr BotHabits KNOWN_BOTS[] = {
    //     hangs  ride     min     max     skips    taps
    // seed on    seconds  crouch  crouch  opening  done
    {11,   true,  2.2,     0.5,    3.5,    false,   false},
    {2026, true,  9,       0.3,    6.5,    true,    true},
    {0,    false, 1,       0.45,   2.5,    true,    false},  // for all other seeds
};
// Returns the habits in KNOWN_BOTS that have this seed. If none do, returns the last habits in that table.
const BotHabits& bot_habits_for(int seed);

// One level, from its opening to its end.
class FeatherRun : public Run {
public:
    explicit FeatherRun(const GameOptions& options);

    // ---- state, which the drawing code reads ----
    const Level& level;
    const bool is_spring;  // whether this is the den's toy, a feather on a springy wire
    Wand wand;             // the wand, or the springy wire
    std::vector<Feather> feathers;
    std::optional<Bell> bell;
    double wind = 0;       // acceleration by the wind, in units a second²; positive to the right
    Human human;
    Fip fip;
    Lead lead;
    Tutorial tutorial = Tutorial::none;
    BotHabits bot_habits = KNOWN_BOTS[0];

    double time_left;      // seconds until the level ends
    int caught = 0;        // number of feathers caught
    int rides = 0;         // number of rides, including those that weren't full
    int misses = 0;        // number of times that the Fip narrowly missed a feather or rang the bell
    bool has_full_ride = false;
    int biscuits_earned = 0;           // biscuits for catches and rides, without the bonus for stars
    std::optional<double> since_goal;  // seconds since enough feathers were caught; empty until then

    // Returns whether the Fip could catch this feather now by reaching it.
    bool can_be_caught(const Feather& feather) const;
    // Returns whether a press at this moment would make the Fip hang on to the feather that it has just caught.
    bool can_hang_on() const { return fip.carried && fip.since_catch < 0.45; }
    // Returns the feather nearest to the Fip, of those that can be caught, or null if there is none.
    const Feather* nearest_feather() const;

    // These two return the upward and the sideways speed at the start of a leap, in units a second. `power` is 0 to 1.
    static double leap_speed_up(double power) { return 560 + 220 * power; }
    double leap_speed_sideways(double power) const;  // positive to the right

    // Returns the middle of the button with which the player can end the level once the goal is reached.
    Vec2 done_button() const { return {370, fit.hud_top + 80}; }
    // Stops the human's tricks. The wand stays near its middle position until the Fip catches a feather, rings the bell
    // or crouches for too long.
    void hold_still();

    void win_now() override;
    void fail_now() override;
    int quit_biscuits() const override { return biscuits_earned / 2; }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return fip.ride.has_value(); }
    void update_bot(double dt) override;

private:
    void hang_up_toy();
    void end_level();
    void follow(const StageTouch& touch);
    const Feather* lowest_feather() const;
    void bot_press(Vec2 at);
    void bot_lift();
    void play_bot_on_ground(const Feather* target);

    // ---- rules_fip.cpp ----
    void move_fip(double dt);
    void update_crouch(double dt);
    void update_walk(double dt);
    void rest_or_crouch(double dt);
    void update_flight(double dt);
    void leap(double power);
    void land(double y);
    void count_near_miss();

    // ---- rules_wand.cpp ----
    void update_wind(double dt);
    void update_toy(double dt);
    void start_move(Move::Kind kind, double seconds);
    void next_move();
    WandAim next_aim();
    WandAim aim_while_hiding();
    void move_tip(double dt);
    void bounce_spring(double dt);
    void update_swing(Hanging& thing, double dt, double wind_share);
    void place_on_string(Hanging& thing, double dt, double flutter);
    void fit_string(Hanging& thing, double min_length);
    void pull_toy_away();

    // ---- rules_catch.cpp ----
    void try_catch(Vec2 previous_paws, Vec2 paws);
    void catch_feather(size_t i);
    void celebrate_catch(const Feather& feather);
    void scatter_scraps(const Feather& feather);
    void take_into_mouth(size_t i);
    void hang_on(size_t i);
    void update_ride(double dt);
    void count_full_ride(Ride& ride, Vec2 at);
    void let_go_of_string();
    void update_carrying(double dt);
    void drop_feather();
    void ring_bell();
    int add_biscuits(int count);
    void earn_biscuits(int count, Vec2 at);

    double pendulum_gravity_;   // gravity for everything on a string, in units a second²
    double wind_t_ = 0;         // time for the wind's changes, in seconds; starts at a random value
    double until_push_ = 2.5;   // seconds until the springy wire gets its next random push

    // ---- the built-in player ----
    int bot_frames_ = 0;       // frames since the run began
    int bot_wait_frames_ = 0;  // frames until the built-in player may press again
    int bot_hold_frames_ = 0;  // frames for which the built-in player has held its finger down
};

}  // namespace tuft::devuvar_adevad
