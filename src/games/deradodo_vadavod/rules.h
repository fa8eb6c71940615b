// The rules of the mini-game "deradodo_vadavod". At night, the Fip runs along the hall to its bed, while the human
// sleeps upstairs.
//
// The Fip runs by itself. A tap makes it leap, and holding the finger down makes the leap higher. A swipe down makes it
// slink, to get under coats and over creaky boards without a sound. In the air, a swipe makes it dive to the floor.
//
// Things that the Fip knocks over, creaky boards and hard landings make noise. Below the human's bed, noise counts
// nearly twice. Noise fades with time, but if it reaches 100, the human wakes and the level is lost.
//
// The functions of NightRun are in three files: rules.cpp has the course of a level, touches and the built-in player,
// rules_fip.cpp the Fip's movements, and rules_noise.cpp the obstacles and the noise.
#pragma once
#include <optional>
#include <vector>

#include "games/deradodo_vadavod/hall.h"
#include "rules/minigame/run.h"

namespace tuft::deradodo_vadavod {

inline constexpr RunSettings SETTINGS = {
    .stage = {.share_above = 0.7, .hud_gap = 4, .hud_max_y = 0}, .background = "#4B3E6E",
    .max_frame_seconds = 0.033, .timers_run_in_pause = true, .driver_steps_in_pause = false,
    .intro_seconds = 0.6, .intro_seconds_per_icon = 1.8, .intro_press_after = -1,
    .result_after = 1.4, .reports_in_pause = true, .reports_when_stopped = true,
    .quit_mode = RunSettings::QuitMode::press_once, .quit_button = {26, 26},
    .multi_touch = RunSettings::MultiTouch::newest_unless_holding, .driver_finger_y = 448, .shake_decay = 20,
};

inline constexpr double START_X = 48;              // x of the Fip before it runs, near the front door
inline constexpr double VIEW_BEHIND_FIP = 118;     // distance from the stage's left edge to the Fip at its usual speed
inline constexpr double FIP_BED_Y = GROUND_Y - 8;  // y of the cushion in the Fip's bed

inline constexpr double LEAP_SPEED = 600;  // upward speed at the start of a leap, in units a second
inline constexpr double GRAVITY = 2300;    // for the Fip and for things that it kicks, in units a second squared
// While the finger stays down, a leap rises with only this share of gravity, for at most MAX_HOLD_SECONDS.
inline constexpr double HELD_GRAVITY_SHARE = 0.45, MAX_HOLD_SECONDS = 0.24;
inline constexpr double MIN_SLINK_SECONDS = 0.42;
inline constexpr double LOUD_FALL_HEIGHT = 105;  // the Fip lands loudly if it falls farther than this

// What the Fip does after the human woke: it stops, turns round, sneaks back, and crouches until the level ends. The
// times are in seconds since the human woke.
struct Retreat {
    static constexpr double TURNS_AT = 0.35, SNEAKS_AT = 0.5, CROUCHES_AT = 1.05, ENDS_AT = 2.6;
};

struct Fip {
    Vec2 at = {START_X, GROUND_Y};    // middle between the Fip's feet
    double speed = 0;                 // to the right, in units a second
    double fall_speed = 0;            // downward, in units a second; below 0 while the Fip rises
    bool on_ground = true;            // whether the Fip stands on the floor, a stair or a basket
    Thing* basket = nullptr;          // the basket on which the Fip stands, or null
    double stumble_seconds_left = 0;  // seconds until the Fip stops stumbling; 0 or less if it isn't stumbling
    bool is_slinking = false;
    bool is_diving = false;         // whether a swipe has made the Fip drop out of the air

    // ---- leaps ----
    double air_seconds = 0;       // time since the Fip left the ground
    double peak_y = GROUND_Y;     // highest point since the Fip left the ground
    double takeoff_y = GROUND_Y;  // y at which the last leap began
    // Seconds for which the finger has made the current leap higher. Set to MAX_HOLD_SECONDS when the finger lifts or
    // the Fip reaches the ceiling, because the finger then has no more effect.
    double hold_seconds = 0;
    // A tap still starts a leap if it comes slightly before the Fip lands, or slightly after it has run over an edge.
    double early_tap_seconds_left = 0;  // seconds for which the last tap can still start a leap
    double late_tap_seconds_left = 0;   // seconds for which a tap can still start a leap from the edge

    // ---- animation ----
    int dir = -1;           // side that the Fip faces: −1 the front door, 1 its bed
    double walk_phase = 0;  // progress of the Fip's steps; it grows by PI / 10 from one step to the next
    double squash = 0;      // how flat the Fip is, up to 1; below 0 if it is stretched
    // Vertical distance between `at` and the place where the Fip is drawn, in units. It is above 0 if the Fip is drawn
    // lower. After each stair, it fades to 0, so that the Fip seems to run up and down smoothly.
    double draw_offset_y = 0;

    double front() const { return at.x + 17; }
    double back() const { return at.x - 15; }
    double height() const {
        if (is_slinking) return 22;
        return on_ground ? 42 : 34;
    }
    double top() const { return at.y - height(); }
    void stand_at(double y) { at.y = y, fall_speed = 0, on_ground = true; }
    // Puts the Fip back to the height at which the leap began. On the screen, the Fip sinks smoothly.
    void undo_leap() {
        draw_offset_y += at.y - takeoff_y;
        stand_at(takeoff_y);
    }
    // Moves the Fip through the air for `dt` seconds, with this share of gravity.
    void fall(double dt, double gravity_share = 1) {
        fall_speed += GRAVITY * gravity_share * dt;
        at.y += fall_speed * dt;
    }
};

// Habits of the built-in player.
struct BotHabits {
    int sloppy = 0;     // if this is n, the player overlooks the obstacles in every n-th cell; 0 if it overlooks none
    bool skip = false;  // whether the player skips the opening after half a second, instead of one second

    template <class V>
    void fields(V& v) { v("sloppy", sloppy), v("skip", skip); }
};
// Returns the habits that a program which drives the game selects by a seed. Only two seeds have habits of their own.
constexpr BotHabits bot_habits_for(int seed) { return {.sloppy = seed == 5 ? 3 : 0, .skip = seed == 2026}; }

class NightRun : public Run {
public:
    explicit NightRun(const GameOptions& options);

    const Level& level;
    Hall hall;
    const House house;
    Fip fip;
    double camera_x;     // x in the hall that is at the stage's left edge

    enum class State : uint8_t {
        ready,           // the Fip gets up
        running,
        human_woke,      // the Fip sneaks back, and the level is lost
        going_to_bed,    // the Fip hops into its bed, and the level is won
    } state = State::ready;
    double seconds_in_state = 0;

    double noise = 0, max_noise = 0;           // noise at this moment, and the highest noise so far, 0 to 100
    int crashes = 0, creaks = 0, thumps = 0;   // how often each kind of noise was made
    int biscuits_earned = 0;

    // A ring that spreads from the place of a noise.
    struct NoiseRing {
        Vec2 at;
        bool is_loud;
        double t = 0;  // seconds since the noise
    };
    static constexpr double RING_SECONDS = 0.9;
    std::vector<NoiseRing> noise_rings;

    struct Human {
        double restlessness = 0;   // how much the human tosses and turns in bed after a noise, 0 to 1
        double awake_seconds = 0;  // time since the human woke
        // Returns how far the human has sat up in bed, 0 to 1.
        double sitting_up() const { return smoothstep(2.5 * awake_seconds); }
    } human;

    // Whether time slows down before obstacles, so that the player can learn the moves. True on the first level until
    // the Fip leaps or slinks for the first time.
    bool in_tutorial;
    double time_factor = 1;  // speed of play; below 1 in the tutorial's slow motion

    // Returns which share of the hall is to the left of `x`: 0 near the front door, 1 near the Fip's bed.
    double progress(double x) const;
    double progress() const { return progress(fip.at.x); }
    bool has_all_biscuits() const { return biscuits_earned == int(hall.biscuits.size()); }

    struct Obstacle {
        Thing::Kind kind;
        double x0, x1;  // left and right edge
        double top;     // y of the upper edge
        double hem;     // for coats: y of the lower edge
    };
    // Returns the next obstacles that the Fip hasn't passed or hit. Neighbouring boards count as one.
    std::vector<Obstacle> obstacles_ahead(size_t max_count) const;

    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return biscuits_earned / 2; }
    double purr_volume() const override { return state == State::going_to_bed && fip.on_ground ? 0.6 : 0; }
    std::string_view phase_name() const override;

    // ---- for a program that drives the game ----
    BotHabits bot_habits;
    void win_now() override;
    void fail_now() override;
    // Skips the opening, and lets the Fip start running at once.
    void start_running_now();
    void place_fip(double x);
    void set_noise(double value) { noise = std::clamp(value, 0.0, 99.9); }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    // Returns whether a finger makes the Fip slink.
    bool is_holding() const override { return finger_ && finger_->has_swiped_down; }
    void update_bot(double dt) override;

private:
    void step(double dt);
    void set_state(State next) { state = next, seconds_in_state = 0; }
    void start_running();
    void update_time_factor(double dt);
    void end_level(bool won);
    void bot_avoid(const Obstacle& obstacle);

    // ---- rules_fip.cpp ----
    void update_running(double dt);
    void update_speed(double dt);
    void update_camera(double dt);
    void leap();
    void begin_slinking();
    void update_slinking(double dt);
    bool is_under_coats() const;
    void update_steps(double dt);
    void follow_floor();
    void update_flight(double dt);
    void try_land(double previous_y);
    void land(double y, Thing* basket);
    void eat_biscuits();
    void hop_into_bed();
    void update_going_to_bed(double dt);
    void sneak_away(double dt);
    void emit_dust_cloud(Vec2 at, int count, float alpha = 0.85f);

    // ---- rules_noise.cpp ----
    void animate_things(double dt);
    void hit_things();
    bool hits(const Thing& thing) const;
    void stumble_over(Thing& thing);
    void kick(Thing& thing);
    void tip_basket(Thing& basket);
    void make_creak(Thing& board, bool has_landed);
    void make_noise(double amount, Vec2 at);
    void wake_human();

    struct Finger {
        Vec2 start;         // first point that the finger touched
        double pressed_at;  // on the clock Run::t
        bool has_swiped_down = false;
    };
    std::optional<Finger> finger_;     // the finger that is down
    bool is_leap_held_ = false;        // whether the finger that started the leap is still down
    double unplayed_seconds_ = 0;      // time since the last step, which isn't enough for another one yet
    double slink_seconds_ = 0;         // time since the Fip began to slink
    double fip_view_offset_ = 0;       // how far the Fip is to the right of its usual place on the screen, in units
    double bed_hop_start_x_ = 0;       // x from which the Fip hopped into its bed

    struct Bot {
        double t = 0;                         // clock of the built-in player, in seconds
        std::optional<double> lift_at;        // for a leap: when the finger lifts, on that clock
        std::optional<double> slink_until_x;  // for slinking: where the finger lifts
    } bot_;
};

}  // namespace tuft::deradodo_vadavod
