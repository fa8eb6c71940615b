// Diz Ize: the human plays a dot of light over the living room, and the Fip hunts it. A tap makes the Fip pounce, a finger that stays down leads
// it. The dot waits, trembles, and slips out from under the paw. Once in a level there is a treat, and at its end a toy mouse for the Fip.
#pragma once
#include <optional>
#include <vector>

#include "base/palette.h"
#include "games/diz_ize/levels.h"
#include "games/diz_ize/places.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::diz_ize {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 760, .share_above = 0.62, .hud_gap = 4, .hud_max_y = 0},
    .max_frame_seconds = 0.033,
    .intro_seconds = 0.8, .intro_seconds_per_icon = 1.7, .intro_seconds_without_icons = 1.4, .intro_press_after = -1,
    .result_after = 1.4, .reports_when_stopped = true,
    .quit_mode = RunSettings::QuitMode::press_once, .quit_button = {26, 26},
    .multi_touch = RunSettings::MultiTouch::all_follow_leader,
    .shake_decay = 20,
};

inline constexpr double LONGEST_LEAP = 235;  // to what lies farther away the Fip runs first
inline constexpr double REACH = 58;          // of a paw, for a Fip of size 1
inline constexpr int TOY_BISCUITS = 2;
inline constexpr double HIGHEST = 200;       // what a jump adds for the body; above, the Fip can only chatter

// ---- the dot

struct Move {
    Trick trick = Trick::circle;
    double t = 0;
    std::vector<Vec2> path = {};  // where it goes, point by point
    size_t next = 0;
    double speed = 0;
    double seconds = 0;        // circle and rests
    bool wiggles = false;      // rests: it trembles to be caught
    Vec2 centre = {};          // circle
    double radius = 0, turn = 0, angle = 0;  // `turn`: radians a second
    int hops = 0, hopped = 0;  // hop
    double beat = 0, beat_t = 0;

    Vec2 on_circle() const;
    bool rests() const { return trick == Trick::rest || trick == Trick::tempt; }
    bool darts() const { return trick == Trick::zip || trick == Trick::flee || trick == Trick::to_toy; }
};

struct Dot {
    Vec2 at = {200, 640}, aim = at, velocity;  // it eases to where the hand aims
    Vec2 tremble;
    bool lit = true;
    double shine = 1;      // it comes on within a quarter of a second
    Move move;
    double pinned = 0;     // seconds for which the paw still holds it
    struct Slip {
        Vec2 from, way;
        double t = 0;
    };
    std::optional<Slip> slip;  // out from under the paw
    double dodge = 0;      // seconds until it is off, since the Fip has leapt
    struct Trace {
        static constexpr double SECONDS = 0.25;
        Vec2 at;
        double t = 0;
    };
    std::vector<Trace> trail;

    Vec2 seen() const { return at + tremble; }
    bool free() const { return lit && pinned <= 0 && !slip; }  // it can be caught
};

// The second dot, out of the mirror.
struct Twin {
    static constexpr double LASTS = 6;
    Vec2 at = MIRROR;
    double t = 0;
    bool after_catch = false;  // the dot itself has been caught meanwhile: both are a double
};

// ---- the Fip

struct Act {
    enum Kind : uint8_t { leap, swipe, chatter, caught, puzzled, whiff, eat, got } kind;
    double seconds;
    double t = 0;
    bool tried = false;        // leap, swipe: the player wants a catch
    Stand from = {}, to = {};  // leap
    double arc = 0;
    bool for_dot = false;      // it follows the dot in the air
    bool for_toy = false;
    std::optional<Spot> then = {};  // what it swipes at where it lands
    double swipe_height = 0;   // swipe
    bool jumps = false;
    bool in_swipe = false;     // caught

    double progress() const { return std::clamp(t / seconds, 0.0, 1.0); }
};

enum class Gait : uint8_t { watches, walks, runs, stalks, wiggles, chatters };

struct Fip {
    Stand at = {120, 660};
    double height = 0;           // above what it stands on
    FipTurn turn;
    FipBlink blink = {.until_next = 2};
    std::optional<Act> act;
    Gait gait = Gait::watches;
    double walk_phase = 0, since_moved = 1;  // strides, and seconds since the last one
    double squash = 0, happy_left = 0;
    double until_chatter = 0;
    bool has_toy = false;

    double size() const { return fip_size(at.y); }
    Vec2 feet() const { return at.feet(); }
    Vec2 paw() const { return feet() + Vec2{turn.dir * 16 * size(), -3}; }  // where it comes down after a leap
    Vec2 raised_paw() const { return feet() - Vec2{0, height} + Vec2{turn.dir * RAISED.x, RAISED.y} * size(); }
    Vec2 above_head() const { return beside_face(feet() - Vec2{0, height + 62 * size()}); }  // words rise from here: none hides a face
    static constexpr Vec2 RAISED = {29, -20};
    bool busy() const { return act && act->kind != Act::whiff; }
};

// A tap too far away for a leap: the Fip runs there first.
struct Wish {
    Vec2 at;
    bool for_dot;
};

// The finger that leads the Fip.
struct Lead {
    static constexpr double TAP = 0.3, STILL = 14;  // seconds, units: who stays down longer or moves farther leads it
    std::optional<int> finger;
    Vec2 from, at;
    double t = 0;
    bool is_steering = false;  // false while it may still become a tap
};

// ---- the human and what it throws

enum class Mood : uint8_t { play, watch, bliss };

struct Human {
    Mood mood = Mood::play;
    double seconds_left = 0;  // until its mood is over
    double t = 0;
    double gaze = 0;          // −1 left, 1 right

    void set_mood(Mood now, double seconds) { mood = now, seconds_left = seconds; }
};

struct Treat {
    static constexpr double FLIGHT = 0.85;
    Vec2 to;          // on the floor
    double t = 0;
    bool landed = false;
    std::optional<double> eaten = {};  // seconds since
};

struct Toy {
    static constexpr double THROWN = 0.55, LANDS = 1.35;
    Vec2 to;
    double t = 0;
    bool thrown = false, landed = false, leapt_for = false;
    std::optional<double> got = {};
};

struct Specials {
    int wall = 0, back = 0, under = 0, twin = 0, both = 0;
};

// How the built-in player plays.
struct BotHabits {
    double react = 0.3;  // seconds between its taps
    bool still = false;  // it taps a slow dot only
    bool idle = false;   // it does nothing

    template <class V>
    void fields(V& v) { v("react", react), v("still", still), v("idle", idle); }
};

class DotRun : public Run {
public:
    explicit DotRun(const GameOptions& options);

    const Level& level;
    Dot dot;
    std::optional<Twin> twin;
    Fip fip;
    std::optional<Wish> wish;
    Lead lead;
    Human human;
    std::optional<Treat> treat;  // while the treat's break lasts; the clock stands still
    std::optional<Toy> toy;      // from the finale on: the level is decided
    bool had_treat = false;
    bool tutorial = false;       // nobody has pounced yet

    double time_left;
    int caught = 0, streak = 0, best_streak = 0, misses = 0, perfect = 0, biscuits_earned = 0;
    Specials specials;
    double flash = 0;            // of the mirror, seconds
    double beat = 0;             // just hopped: 1, fading

    bool hunting() const { return phase == Phase::play && !toy; }
    bool reached_goal() const { return caught >= level.goal; }
    int stars() const;
    Vec2 done_button() const { return {370, fit.hud_top + 80}; }

    BotHabits bot_habits;

    // What a tap does.
    void pounce_at(Vec2 point);

    void start(Trick trick);
    void begin_treat();
    void begin_finale();
    // For an outside driver. The dot rests there quietly, for so many seconds or as long as it likes; the Fip drops what it does.
    void put_dot(Vec2 at, double seconds = 0);
    void put_fip(const Stand& at);

    void win_now() override;
    void fail_now() override { time_left = 0; }
    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return std::min(biscuits_earned, level.biscuit_cap) / 2; }
    std::string_view phase_name() const override { return phase == Phase::play && toy ? "fin" : Run::phase_name(); }

protected:
    void update_always(double dt) override;
    void on_play_begin() override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    void update_bot(double dt) override;

private:
    void take_lead();
    void answer(Vec2 point);

    // rules_dot.cpp
    Trick chosen() const;
    void trick_done();
    void move_dot(double dt);
    void slip_out();
    void hop(double dt);
    void follow(double dt);
    void move_twin(double dt, Trick trick);

    // rules_fip.cpp
    struct Errand {
        Stand to;
        double speed;
        Gait gait;
    };
    void move_fip(double dt);
    void act(double dt);
    void fly(double dt);
    void land();
    void reach(double dt);
    std::optional<Errand> errand();
    std::optional<Errand> watch_dot();
    void run(const Errand& errand, double dt);
    void walk(const Stand& to, double speed, double dt);
    void leap_to(const Spot& spot, bool tried, bool for_dot = false, bool for_toy = false);
    void swipe_at(const Spot& spot, bool tried);
    void chatter(double every);
    void face(double x);
    double away(const Stand& stand) const { return distance(stand.feet(), fip.feet()); }

    // rules_catch.cpp
    bool catches(Vec2 paw, double reach, bool in_swipe = false);
    void catch_dot(Vec2 paw, bool in_swipe);
    void catch_twin(Vec2 paw, bool in_swipe);
    void score(Vec2 paw, std::string_view word, int more, bool in_swipe);
    void missed(Vec2 paw);

    // rules_toss.cpp
    Vec2 beside_fip(double aside, double down) const;
    void feed(double dt);
    void eaten();
    void throw_toy(double dt);
    void got_toy();

    double until_bot_acts_ = 0;
};

}  // namespace tuft::diz_ize
