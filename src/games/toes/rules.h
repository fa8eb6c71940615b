// The rules of the mini-game "toes". At night, the human's toes and hands come out from under the duvet. The player
// taps them, and the Fip hops there and pats them. A pat is perfect if it is quick enough. The player wins with enough
// pats before the morning.
//
// Each pat makes the sleeper a little more wakeful, and each miss even more. The wakefulness falls again if nothing
// happens for a while. If the sleeper wakes up, the level is lost. The player should leave two things alone: feet in
// socks, and places where the duvet twitches.
//
// All positions are in stage units, 400 wide and 640 high; y points down.
#pragma once
#include <optional>

#include "games/toes/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::toes {

inline constexpr RunSettings SETTINGS = {
    .stage = {.share_above = 0.8, .hud_gap = 0, .hud_min_y = -140},
    .background = "#57527F",
    .timers_run_in_pause = true,
    .driver_steps_in_pause = false,
    .opening = RunSettings::Opening::pages,
    .intro_seconds = 3.2,
    .intro_press_after = 0.35,
    .result_after = 3.2,
    .end_tap_after = 2.4,
    .seconds_after_result = 0.4,
    .quit_mode = RunSettings::QuitMode::pause_overlay,
    .quit_button = {30, 32},
    .quit_button_reach = 32,
    .overlay_buttons_y = 330,
    .shake_decay = 18,
};

// A target: something that comes out of the bed, stays out for a while and goes back.
struct Target {
    enum Kind : uint8_t {
        toes,
        arm,
        twitch,  // a foot that moves under the duvet; patting it is a miss
        sock,    // a foot in a sock; patting it disturbs the sleeper most
    } kind = toes;
    int lane = 1;            // index into LANES
    double out_seconds = 1;  // seconds for which the target stays fully out
    double t = 0;            // seconds since the target began to come out; below 0 before that
    double patted_at = -1;   // value of ToesRun::night_t when the target was patted; −1 if it wasn't patted
    double phase = 0;        // offset of the wiggling, in radians, so that two targets don't wiggle in step

    static constexpr double EMERGE_SECONDS = 0.38, RETREAT_SECONDS = 0.3;

    enum State : uint8_t { waiting, emerging, out, retreating };
    State state() const {
        if (t < 0) return waiting;
        if (t < EMERGE_SECONDS) return emerging;
        return t < EMERGE_SECONDS + out_seconds ? out : retreating;
    }
    // Returns the seconds since the target was fully out; below 0 before that.
    double out_t() const { return t - EMERGE_SECONDS; }
    bool has_gone() const { return t >= EMERGE_SECONDS + out_seconds + RETREAT_SECONDS; }
    // Makes the target go back now, if it hasn't begun to.
    void retreat() { t = std::max(t, EMERGE_SECONDS + out_seconds); }

    bool should_be_patted() const { return kind == toes || kind == arm; }
    bool was_patted() const { return patted_at >= 0; }
    // Returns whether the Fip can reach the target. It can from just before the target is fully out until the target is
    // halfway back.
    bool is_in_reach() const { return t > EMERGE_SECONDS - 0.12 && out_t() < out_seconds + RETREAT_SECONDS / 2; }
    // Returns the point that the player has to tap.
    Vec2 tap_point() const { return LANES[lane].at - Vec2{0, 8}; }
};

// The Fip on the floor in front of the bed. Before each pat, it hops to the place below the target.
struct Fip {
    Vec2 at = FIP_HOME;
    Vec2 hop_from = FIP_HOME, hop_to = FIP_HOME;
    double hop_progress = 1;       // below 0, the Fip crouches; from 0 to 1, it is in the air; at 1, it has landed
    double since_landing = 9;      // seconds since the Fip last landed after a hop
    double swat_seconds_left = 0;  // seconds until the Fip lowers the paw with which it pats
    FipTurn turn;
    FipBlink blink;
};

// A paw that appears for a moment where the Fip has patted or missed.
struct PawPrint {
    Vec2 at;
    bool is_miss = false;
    double t = 0;  // seconds since the paw appeared

    static constexpr double SECONDS = 0.45;
};

class ToesRun : public Run {
public:
    explicit ToesRun(const GameOptions& options);

    const Level& level;
    // Clock for everything in the room, in seconds. It runs at half speed during the opening, and stops in a pause.
    double night_t = 0;
    double time_left;             // seconds until the morning
    std::vector<Target> targets;  // in the order in which they came out
    Fip fip;
    std::vector<PawPrint> paw_prints;

    // ---- the sleeper ----
    static constexpr double MUMBLE_SECONDS = 1.4;
    double wakefulness = 0;          // how near the sleeper is to waking up, 0 to 100; at 100, the level is lost
    bool has_mumbled = false;        // whether the wakefulness has ever reached Level::mumble_wakefulness
    double mumble_seconds_left = 0;  // seconds until the sleeper stops mumbling
    double since_snore = 0;          // seconds since the last snore was due
    double breaths = 0;              // number of breaths so far, including a fraction for the current one
    // Returns whether the sleeper snores whenever a snore is due. A sleeper who is nearly awake doesn't.
    bool is_snoring() const { return level.snore_interval > 0 && wakefulness < level.mumble_wakefulness; }

    // ---- the score ----
    int pats = 0;              // number of patted toes and arms
    int streak = 0;            // number of perfect pats in a row
    int best_streak = 0;       // highest value of `streak` so far
    int misses = 0;            // number of taps that hit nothing, a twitching duvet, or a target out of reach
    int sock_pats = 0;         // number of patted socks
    int biscuits_earned = 0;   // biscuits for the pats so far

    enum class Outcome : uint8_t {
        undecided,
        won,
        woke,      // the sleeper woke up
        too_late,  // the morning came
    } outcome = Outcome::undecided;
    // Returns how far the human has sat up after waking up, 0 to 1.
    double sitting_up() const { return outcome == Outcome::woke ? std::min(1.0, 2 * since_end) : 0; }

    std::string_view phase_name() const override;
    int quit_biscuits() const override { return biscuits_earned / 2; }
    void win_now() override;
    void fail_now() override;
    // Makes a new target come out on a lane at once, and removes any other target there. The new target stays out for
    // three times Level::out_seconds, but a twitch has its usual duration. For a program that drives the game.
    void bring_out(Target::Kind kind, int lane);

protected:
    void update_always(double dt) override;
    void on_play_begin() override { breaths = 0; }
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void update_bot(double dt) override;

private:
    void end_level(Outcome how);

    // ---- rules.cpp: the sleeper and the targets ----
    void breathe(double dt);
    void settle_sleeper(double dt);
    void disturb_sleeper(double by);
    void update_target_timing(double dt);
    void snore();
    void add_targets();
    bool try_add_target(double delay);
    struct FreeLanes {
        std::vector<int> for_feet, for_arms;  // indices into LANES
    };
    FreeLanes free_lanes() const;
    Target::Kind choose_kind(const FreeLanes& free);
    void update_targets(double dt);

    // ---- rules_pats.cpp: the Fip ----
    Target* target_near(Vec2 at);
    bool belongs_to_last_pat(Vec2 at) const;
    void pat(Target& target);
    void pat_sock(Vec2 at);
    void pat_skin(Vec2 at, bool is_perfect);
    void emit_pat(Vec2 at, bool is_perfect);
    void miss(Vec2 at);
    void hop_to(const Lane& place);
    void update_fip(double dt);

    double until_next_target_ = 1;  // seconds until another target may come out
    double until_settling_ = 0;     // seconds until the wakefulness begins to fall
    // Whether the targets for the next snore have already been added. That happens shortly before the snore, if there
    // is room for more targets.
    bool is_next_snore_prepared_ = false;
    double since_bot_acted_ = 0;    // seconds since the built-in player last acted
};

}  // namespace tuft::toes
