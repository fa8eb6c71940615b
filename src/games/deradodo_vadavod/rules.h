// Deradodo Vadavod: at night the Fip runs along the hall to its bed, while the human sleeps upstairs. It runs by itself. A tap makes it leap, and
// the longer the finger stays the higher; a swipe down makes it slink, under coats and over creaky boards, or dive out of the air. What it knocks
// over, what creaks and hard landings make noise, near the human's bed nearly twice as much. Noise dies away, but at 100 the human wakes.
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

inline constexpr double START = 48;       // here the Fip sits, before the front door
inline constexpr double BEHIND = 118;     // so much of the hall shows behind the Fip
inline constexpr double LEAP = 600;       // the speed with which it takes off
inline constexpr double GRAVITY = 2300;   // on the Fip and on what it knocks over
inline constexpr double CARRIED = 0.45, CARRIED_FOR = 0.24;  // so much of it counts while the finger stays, for so many seconds
inline constexpr double LEAST_SLINK = 0.42;                  // seconds
inline constexpr double HARD_FALL = 105;  // from so high one hears it land
inline constexpr double CUSHION = GROUND_Y - 8;  // of its bed
inline constexpr double NOSE = 17, TAIL = 15;  // how far it reaches from its middle

struct Fip {
    Vec2 at = {START, GROUND_Y};       // its feet
    double speed = 0, fall_speed = 0;  // units a second, ahead and downward
    bool on_ground = true;             // or on a basket
    Thing* basket = nullptr;           // on which it stands
    double stumbles = 0;               // seconds
    bool slinks = false, dives = false;

    // ---- a leap
    double in_air = 0;           // seconds
    double highest = GROUND_Y;   // from there it falls
    double took_off = GROUND_Y;  // at this height
    double strength = 0;         // seconds for which the leap is still carried while the finger stays
    double wants = 0;            // to leap: seconds for which the wish counts
    double edge = 0;             // seconds for which it can still leap from the edge that it has left

    // ---- what is only seen
    int dir = -1;           // to the front door; 1: to its bed
    double walk_phase = 0;  // its steps; each PI / 10 a paw comes down
    double squash = 0;
    double below = 0;       // it is drawn so much lower than it is, until a stair's step is made good

    double front() const { return at.x + NOSE; }
    double back() const { return at.x - TAIL; }
    double top() const { return at.y - (slinks ? 22 : on_ground ? 42 : 34); }
    void stand(double y) { at.y = y, fall_speed = 0, on_ground = true; }
    void drop(double dt, double share = 1) {  // of gravity
        fall_speed += GRAVITY * share * dt;
        at.y += fall_speed * dt;
    }
};

// How the built-in player plays.
struct BotHabits {
    int sloppy = 0;     // it doesn't see what lies in a cell whose number this divides; 0: it sees everything
    bool skip = false;  // it is impatient with the opening

    template <class V>
    void fields(V& v) { v("sloppy", sloppy), v("skip", skip); }
};
constexpr BotHabits bot_habits_for(int seed) { return {.sloppy = seed == 5 ? 3 : 0, .skip = seed == 2026}; }

class NightRun : public Run {
public:
    explicit NightRun(const GameOptions& options);

    const Level& level;
    Hall hall;
    const House house;
    Fip fip;
    double camera;                        // the place in the hall that the stage's left edge shows

    enum class State : uint8_t {
        ready,           // it gets up
        runs,
        woke,            // the human did; the Fip slinks away
        home,            // it hops into its bed
    } state = State::ready;
    double state_t = 0;  // seconds in this state

    double noise = 0, loudest = 0;  // 0 to 100
    int crashes = 0, creaks = 0, thumps = 0;
    int biscuits_earned = 0;
    struct Ring {                   // of noise, as it spreads
        Vec2 at;
        bool loud;
        double t = 0;
    };
    static constexpr double RING_SECONDS = 0.9;
    std::vector<Ring> rings;
    struct Human {
        double stirs = 0;           // 1 to 0 after each noise
        double awake = 0;           // seconds since it woke
        double up() const { return smoothstep(2.5 * awake); }  // it sits up, 0 to 1
    } human;

    // The first level shows what to do: time slows down before a thing in the way until the player has leapt or slunk.
    bool tutorial;
    double slow = 1;                      // how fast play goes

    double progress(double x) const;      // 0 at the front door, 1 at the bed
    double progress() const { return progress(fip.at.x); }
    bool all_eaten() const { return biscuits_earned == int(hall.treats.size()); }
    // What lies ahead and can still be knocked or stepped on; boards side by side are one.
    struct Ahead {
        Thing::Kind kind;
        double x0, x1;
        double top, hem;                  // hem: of coats
    };
    std::vector<Ahead> ahead(size_t max_count) const;

    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return biscuits_earned / 2; }
    double purr_volume() const override { return state == State::home && fip.on_ground ? 0.6 : 0; }
    std::string_view phase_name() const override;

    // ---- for an outside driver
    BotHabits bot_habits;
    void win_now() override;
    void fail_now() override;
    void be_ready();                      // the run begins now
    void put_at(double x);
    void set_noise(double to) { noise = std::clamp(to, 0.0, 99.9); }

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    bool is_holding() const override { return finger_ && finger_->swiped; }  // it keeps the Fip low
    void update_bot(double dt) override;

private:
    void step(double dt);
    void set_state(State next) { state = next, state_t = 0; }
    void start_running();
    void end_level(bool won);

    // rules_fip.cpp
    void run_on_ahead(double dt);
    void keep_pace(double dt);
    void teach(double dt);
    void leap();
    void slink();
    void paws(double dt);
    void follow_floor();
    void fall(double dt);
    void land(double y, Thing* basket);
    void update_slinking(double dt);
    bool under_coats() const;
    void eat();
    void skulk_off(double dt);
    void hop_into_bed(double dt);
    void emit_dust_cloud(Vec2 at, int count, float alpha = 0.85f);

    // rules_noise.cpp
    void move_things(double dt);
    void meet_things();
    void knock(Thing& thing);
    void creak(Thing& board, bool landed);
    void make_noise(double loud, Vec2 at);
    void wake();

    struct Press {
        Vec2 at;
        double since;            // of t
        bool swiped = false;
    };
    std::optional<Press> finger_;
    bool holds_ = false;         // the finger that lets it leap higher is still down
    double step_remainder_ = 0;  // time not yet played
    double slunk_ = 0;           // seconds
    double lean_ = 0;            // how far the Fip runs ahead of its usual place in the picture
    double hops_from_ = 0;

    struct Bot {
        double t = 0;
        std::optional<double> tap_until;      // seconds
        std::optional<double> slink_until;    // a place in the hall
    } bot_;
};

}  // namespace tuft::deradodo_vadavod
