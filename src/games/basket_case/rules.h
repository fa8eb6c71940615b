// The rules of the mini-game "basket_case". The Fip hides in the warm washing and steals socks, while its human does
// the laundry and looks round for it again and again. The player wins if the time runs out before the human has found
// the Fip three times.
//
// The room has one to three *hideouts*, in which the Fip can hide. While the player holds a finger down, the Fip stays
// ducked in its hideout. A swipe makes it run to the next hideout, and a tap on a sock makes it steal the sock. While
// the human sees the Fip, their suspicion rises, until they have found it. In the closing scene, the human finds the
// Fip in any case, and wraps it in a towel.
//
// All positions are in stage units, 400 wide and 760 high; y points down.
#pragma once
#include <deque>
#include <optional>
#include <vector>

#include "base/palette.h"
#include "games/basket_case/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::basket_case {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 760, .hud_min_y = -60},
    .result_after = 1.4,
    .reports_when_stopped = true,
    .multi_touch = RunSettings::MultiTouch::all,
};

// Colours of socks, lint and folded shirts.
inline constexpr Colour CLOTHS[] = {PALETTE.sky, PALETTE.rose, PALETTE.butter, PALETTE.mint, PALETTE.lilac};

// ---- the room ----

// The places along the wall where the human works. WORK_Y is the y of their feet.
inline constexpr double WORK_Y = 476;
inline constexpr double WASHER_X = 76, DRYER_X = 182, MIDDLE_X = 248, AIRER_X = 318;

struct HideoutShape {
    double half_width;
    double height;   // from the floor to the rim
    double floor_y;  // y of the floor on which the hideout stands
};
// The shapes of the hideouts at full size, by HideoutKind.
inline constexpr HideoutShape HIDEOUT_SHAPES[] = {{74, 66, 706}, {76, 76, 706}, {66, 64, 704}};

// A place in which the Fip can hide, behind the rim.
struct Hideout {
    HideoutKind kind;
    double x, rim_y, floor_y;
    double half_width;
    int armfuls = 0;        // number of armfuls of washing that the human has dropped here, at most 3
    double warmth = 0.25;   // 0.2 to 1; sinks slowly

    // Returns whether the hideout is warm enough for the Fip to purr, and to earn biscuits by hiding.
    bool is_cosy() const { return warmth > 0.35; }
    // Returns where the human stands to reach into the hideout.
    Vec2 place_behind() const { return {x, rim_y - 22}; }
};

// A sock on the floor in front of a hideout, which the Fip can steal.
struct Sock {
    static constexpr double FALL_SECONDS = 0.45;
    int id;
    size_t hideout;                   // index into BasketRun::hideouts
    Vec2 at;
    double seconds_left;              // seconds until the sock disappears
    Colour colour;
    double fall_seconds_left = FALL_SECONDS;  // seconds until the sock has fallen to the floor
    double angle = 0;                         // in radians
};

// ---- the human ----

// What the human can be doing.
enum class Task : uint8_t {
    hum,              // warns the player, usually by humming, that the human will look round
    look,             // looks round the room
    beep,             // listens to the dryer, which has finished
    walk,
    unload,           // takes warm washing out of the dryer
    gather,           // takes washing off the airer
    drop,             // drops the washing on a hideout
    announce_search,  // shows in a speech bubble which hideout the human will search
    rummage,          // searches the hideout with both hands
    fold,             // folds washing, with their back to the Fip
    found_fip,        // is happy to have found the Fip
    towel,            // wraps the Fip in a towel, in the closing scene
};

struct Chore {
    Task task;
    double seconds = 0;                       // length of the chore; 0 for a walk, which lasts until the human arrives
    std::optional<size_t> hideout = {};       // the hideout to search or to drop washing on. A walk only has one if the
                                              // human is going to search it
    Vec2 to = {};                             // destination of a walk
    double warmth = 0;                        // for `drop`: how much the washing warms the hideout
    bool is_sudden = false;                   // for `hum`: whether the warning is very short, without humming
    std::optional<double> first_gaze_x = {};  // for `look`: x of the first point to look at; random if empty
};

struct Human {
    Vec2 at = {AIRER_X, WORK_Y};             // position of the feet
    int dir = 1;                             // side to which the human last walked: 1 right, −1 left
    Chore chore = {.task = Task::fold, .seconds = 3};
    double t = 0;                            // seconds since the current chore began
    std::deque<Chore> next_chores;
    double walk_phase = 0;                   // seconds for which the human has walked so far

    double load = 0;                         // how much washing the human carries: 0 none, 1 an armful
    bool has_warm_load = false;              // whether that washing comes from the dryer
    bool has_reached_hideout = false;        // whether the washing that the human drops has landed on the hideout, or
                                             // their hands have reached into the hideout that they search
    double bow = 0;                          // how far the human bends over a hideout to search it, 0 to 1

    double gaze_x = 200;                     // x of the point that the human looks at while looking round
    std::deque<double> gaze_targets;         // x of the points to look at, beginning with the current one
    double since_gaze_target = 0;            // seconds since the human began to turn to the current target

    std::string_view speech = {};
    double speech_seconds_left = 0;          // seconds until the speech bubble disappears

    bool is(Task task) const { return chore.task == task; }
    // Returns whether the human is searching a hideout, or about to. Meanwhile, they only pay attention to that
    // hideout.
    bool is_searching() const {
        return is(Task::announce_search) || is(Task::rummage) || (is(Task::walk) && chore.hideout);
    }
    bool is_watching() const { return is(Task::look) || is(Task::found_fip) || is_searching(); }
    // Returns the size at which the human is drawn. It grows toward the front of the room.
    double scale() const { return 1.1 + 0.2 * std::clamp((at.y - WORK_Y) / 136, 0.0, 1.0); }
    Vec2 above_head() const { return at - Vec2{0, 150 * scale()}; }
    // Returns how much of the current chore is done, 0 to 1. Always 0 for a walk.
    double progress() const { return chore.seconds > 0 ? std::clamp(t / chore.seconds, 0.0, 1.0) : 0; }
};

// ---- the Fip ----

struct Fip {
    static constexpr double DASH_SECONDS = 0.55;
    static constexpr double REACH_SECONDS = 0.28;    // from the start of a grab until the paw is at the sock
    static constexpr double SNATCH_SECONDS = 0.6;    // from the start of a grab until the paw is back
    static constexpr double NAP_SECONDS = 1.5;
    static constexpr double STARTLE_SECONDS = 0.9;

    size_t hideout = 0;              // the Fip's hideout, or the start of its dash; index into BasketRun::hideouts
    bool is_held_down = false;       // whether a finger keeps the Fip ducked
    double buried_seconds_left = 0;  // seconds for which the Fip stays ducked although no finger is down, because
                                     // washing was dropped on it or the human has found it
    double ducked_seconds = 0;       // seconds since the Fip ducked; 0 while it isn't ducked

    // A run to the next hideout.
    struct Dash {
        size_t to;                   // index into BasketRun::hideouts
        double t = 0;                // seconds since the run began
    };
    std::optional<Dash> dash;

    // A grab at a sock in front of the Fip's hideout.
    struct Snatch {
        Sock sock;                   // a copy of the sock as it lay on the floor
        double t = 0;                // seconds since the grab began
        bool has_sock = false;       // whether the paw is on its way back, with the sock
    };
    std::optional<Snatch> snatch;
    std::optional<int> wanted_sock;  // id of the sock that the Fip will steal after its dash

    double drowsiness = 0;           // 0 to 1; at 1 the Fip falls asleep
    double nap_seconds_left = 0;     // seconds until the Fip wakes up. The human can see a sleeping Fip
    bool is_tail_out = false;        // whether the tail hangs out of the hideout while the Fip is ducked

    enum Hat : uint8_t {
        none,
        sock_on_head,                // after washing was dropped on the Fip
        jumper,                      // after the human found the Fip by searching its hideout
    } hat = none;
    double hat_seconds_left = 0;     // seconds until the Fip loses the hat

    double popped_up_seconds_left = 0;  // seconds until a Fip that was found can duck again
    double startled_seconds_left = 0;   // seconds until the Fip stops looking startled
    double happy_seconds_left = 0;      // seconds until the Fip stops looking happy
    FipTurn turn;
    FipBlink blink = {.until_next = 2};
};

// The closing scene: the human brings a towel and wraps the Fip in it, and the Fip pops out of the towel. The result
// can't change any more.
struct Finale {
    // Moments of the scene, in seconds since the human arrived.
    static constexpr double POP_AT = 0.55;    // the Fip begins to pop out
    static constexpr double TOWEL_AT = 0.7;   // the towel has come to rest
    static constexpr double END_AT = 2.4;

    bool was_found;                             // whether the human found the Fip too often; false if the time was up
    double time_left;                           // seconds that were left of the level
    double t = 0;                               // seconds since the scene began
    std::optional<double> since_arrival = {};   // seconds since the human arrived at the Fip; empty before that

    bool has_popped_out() const { return since_arrival && *since_arrival > POP_AT; }
};

// Counts of the things that happened in a run, for a program that drives the game.
struct Counts {
    int announced_searches = 0, searches = 0, drops = 0, dryer_loads = 0, squeaks = 0;
    int tail_slips = 0, tail_tucks = 0, naps = 0, dashes = 0, snatches = 0, sudden_looks = 0;
    // For each time that the Fip was found: whether the human found it by searching, not by looking round.
    std::vector<bool> found_by_search = {};
};

class BasketRun : public Run {
public:
    explicit BasketRun(const GameOptions& options);

    Level level;                     // a copy, because a program that drives the game may change it
    std::vector<Hideout> hideouts;   // from left to right
    size_t home_hideout = 0;         // index of the Fip's own basket
    double hideout_scale = 1;        // size of the hideouts. They are smaller if there are three
    Human human;
    Fip fip;
    std::vector<Sock> socks;         // the socks on the floor
    bool is_dryer_running = true;
    double beep_seconds_left = 0;    // seconds until the dryer's lamp stops blinking
    bool has_hidden = false;         // whether the player has ever kept the Fip ducked for a moment
    double suspicion = 0;            // 0 to 1; rises while the human sees the Fip. At 1, they find it
    std::optional<Finale> finale;    // empty until the closing scene

    // ---- the score ----
    int socks_caught = 0;
    int times_found = 0;
    double cosy_seconds = 0;         // seconds for which the Fip has hidden in a cosy hideout
    Counts counts;

    const Hideout& fip_hideout() const { return hideouts[fip.hideout]; }
    // Returns whether the player can still change the result.
    bool is_undecided() const { return phase == Phase::play && !finale; }
    double fip_x() const;
    // Returns whether the Fip is hidden, except perhaps for its tail.
    bool is_ducked() const;
    // Returns how conspicuous the Fip is: 0 if it is hidden, 0.6 if only its tail shows, 1 if it looks out of its
    // hideout, and 1.4 while it runs.
    double visibility() const;
    // Returns the x of the point that the human looks at, or nullopt if they aren't looking for the Fip.
    std::optional<double> watched_x() const;
    double time_left() const { return finale ? finale->time_left : std::max(0.0, level.time_limit - play_t); }
    // Returns where the player taps to tuck the tail in.
    Vec2 tail_tip(const Hideout& hideout) const;
    // Returns how many socks have yet to appear.
    size_t socks_to_come() const { return planned_socks_.size(); }
    // Returns the stars for the current score: one for a win, one more if the human has never found the Fip, and one
    // more for enough stolen socks. There are no stars if the level is lost.
    int stars(bool is_won) const { return is_won ? 1 + (times_found == 0) + (socks_caught >= level.sock_goal) : 0; }
    // Returns the biscuits for a win with the current score, not counting those for stars. The player gets half of them
    // for losing or quitting.
    int biscuits_earned() const;

    std::string_view phase_name() const override { return phase == Phase::play && finale ? "fin" : Run::phase_name(); }
    std::optional<Ending> decided_ending() const override;
    int quit_biscuits() const override { return biscuits_earned() / 2; }
    double purr_volume() const override;
    void win_now() override;
    void fail_now() override;

    // ---- for a program that drives the game ----
    enum class BotHabits : uint8_t {
        careful,  // plays as well as it can
        hold,     // hides and avoids being found, but never steals socks
        idle,     // does nothing
    } bot_habits = BotHabits::careful;
    // Makes a sock fall in front of a hideout: on its right for `side` 1, on its left for −1. Returns the sock's id.
    int put_sock(size_t hideout, int side);
    // Makes the human begin these chores at once, in place of what they had planned.
    void set_chores(std::vector<Chore> chores);
    // Makes the human search a hideout.
    void search(size_t hideout);
    // Makes the human drop an armful of washing on a hideout.
    void bring_washing(size_t hideout);
    // Makes the dryer finish its load now, and makes the human fetch the washing.
    void empty_dryer();
    // Makes the Fip's hideout squeak. The human looks there, unless they are already looking round, searching, or
    // carrying washing.
    void squeak();
    // Swipes across the stage: to the right for `side` 1, to the left for −1.
    void swipe(int side);

protected:
    void update_always(double dt) override;
    void on_play_begin() override;
    void update_play(double dt) override;
    void press(const StageTouch& touch) override;
    void drag(const StageTouch& touch) override;
    void release(const StageTouch& touch, bool cancelled) override;
    void update_bot(double dt) override;

private:
    size_t random_hideout() { return std::min(hideouts.size() - 1, size_t(random() * double(hideouts.size()))); }

    // ---- rules.cpp: the level, its end and the built-in player ----
    void plan_socks();
    void end_level(bool was_found);
    void play_finale(double dt);
    void bring_towel(double dt);
    void unwrap_fip(double dt);
    bool bot_avoids_danger();
    void bot_steals_or_hides();
    void bot_press(Vec2 at);
    void bot_let_go();

    // ---- rules_human.cpp ----
    Chore random_fold() { return {.task = Task::fold, .seconds = random_between(level.fold_seconds)}; }
    void plan_look_and_chores();
    void plan_chores(double random_choice);
    void plan_walk(Vec2 to) { human.next_chores.push_back({.task = Task::walk, .to = to}); }
    void plan_dryer_load();
    void plan_washing_drop();
    void plan_search(size_t hideout);
    size_t choose_hideout(double fip_chance);
    void begin_next_chore();
    void begin_look();
    void update_human(double dt);
    void update_chore(double dt, double previous_t);
    bool walk_to(Vec2 to, double step, double dt);
    void move_gaze(double dt);
    void rummage();
    void drop_washing();
    void say(std::string_view words, double seconds);
    bool is_fip_in_view() const;
    void update_suspicion(double dt);
    void find_fip(bool by_search);

    // ---- rules_fip.cpp ----
    void update_fip(double dt);
    void update_hiding(double dt);
    void update_dash(double dt);
    void update_snatch(double dt);
    void update_nap(double dt);
    void wake_fip();
    void tuck_tail_in(int finger);
    void duck(int finger);
    bool dash(int side);
    void dash_or_snatch(const Sock& sock);
    void take_sock(const Sock& sock);
    void face(double x);
    void update_socks(double dt);
    void add_planned_socks();
    const Sock* find_sock(int id) const;
    const Sock* sock_near(Vec2 at) const;
    Vec2 word_place(const Hideout& hideout) const;
    void emit_lint(const Hideout& hideout, int count);

    struct PlannedSock {
        double at;                       // time at which the sock appears, in seconds of play
        size_t hideout;                  // index into `hideouts`
        int side;                        // side of the hideout: 1 right, −1 left
    };
    std::deque<PlannedSock> planned_socks_;  // the socks that have yet to appear, sorted by time
    std::deque<double> dryer_times_;         // when the dryer will finish its next loads, in seconds of play
    int drops_left_ = 0;                 // how often the human will still drop washing from the airer
    int next_sock_id_ = 1;
    double until_drone_ = 0;             // seconds until the sound of the running dryer is played again
    // The finger that came down last, which is the only one that can swipe. Its `at` is where the swipe began.
    std::optional<StageTouch> swiping_finger_;
    // Ids of the fingers that keep the Fip ducked. Fingers that came down on a sock aren't included.
    std::vector<int> hiding_fingers_;
    double until_bot_acts_ = 0;          // seconds until the built-in player runs, steals or tucks the tail in again
    bool is_bot_pressing_ = false;
};

}  // namespace tuft::basket_case
