// Rezu: at night the human's toes and hands come out from under the duvet, and the Fip pats them, quickly, while they are fresh. Whatever it does
// stirs the sleeper, who settles again in peace. A foot in a sock, and a duvet that twitches, are better left alone.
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

// Something that comes out of the bed, stays for a while and goes back.
struct Target {
    enum Kind : uint8_t { toes, arm, twitch, sock } kind = toes;
    int lane = 1;
    double up = 1;       // seconds it stays out
    double t = 0;        // since it began to come; below 0 it still waits
    double patted = -1;  // when, on the room's clock
    double phase = 0;    // keeps the wiggling of two apart

    static constexpr double PEEK = 0.38, TUCK = 0.3;  // seconds it takes to come out, and to go back

    enum State : uint8_t { waits, peeks, out, tucks };
    State state() const { return t < 0 ? waits : t < PEEK ? peeks : t < PEEK + up ? out : tucks; }
    double out_for() const { return t - PEEK; }  // below 0 while it comes
    bool gone() const { return t >= PEEK + up + TUCK; }
    bool was_patted() const { return patted >= 0; }
    // Whether a paw reaches it: from a moment before it is out until it is half way back.
    bool in_reach() const { return t > PEEK - 0.12 && out_for() < up + TUCK / 2; }
    bool wanted() const { return kind == toes || kind == arm; }
    // Where it is patted.
    Vec2 spot() const { return LANES[lane].at - Vec2{0, 8}; }
};

// The Fip on the floor. It hops beneath whatever it pats.
struct Fip {
    Vec2 at = HOME, from = HOME, to = HOME;
    double hop = 1;      // below 0 it crouches, then it flies until 1
    double landed = 9;   // seconds ago
    double swat = 0;     // seconds left of reaching up
    FipTurn turn;
    FipBlink blink;
};

// The print of a paw, where it has hit or missed.
struct Print {
    Vec2 at;
    bool missed = false;
    double t = 0;

    static constexpr double SECONDS = 0.45;
};

class ToesRun : public Run {
public:
    explicit ToesRun(const GameOptions& options);

    const Level& level;
    double night = 0;          // the room's clock: slow behind the opening's pages, still while paused
    double time_left;
    std::vector<Target> targets;  // the oldest first
    Fip fip;
    std::vector<Print> prints;

    double stir = 0;          // how far the sleeper is from waking, at 100
    bool stirred = false;     // it has mumbled once
    double mumble = 0;        // seconds left of that
    double beat = 0;          // seconds since the last snore
    double breaths = 0;       // so many so far; a snore begins one
    int pats = 0, streak = 0, best_streak = 0, misses = 0, socks = 0;
    int biscuits_earned = 0;

    enum class Outcome : uint8_t { open, won, woke, too_late } outcome = Outcome::open;
    bool snores() const { return level.snore > 0 && stir < level.line; }
    // How far the sleeper has sat up, 0 to 1.
    double risen() const { return outcome == Outcome::woke ? std::min(1.0, 2 * end_t) : 0; }

    std::string_view phase_name() const override;
    int quit_biscuits() const override { return biscuits_earned / 2; }
    void win_now() override;
    void fail_now() override;  // the sleeper wakes
    void bring(Target::Kind kind, int lane);  // now, and for long

protected:
    void update_always(double dt) override;
    void on_play_begin() override { breaths = 0; }
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void update_bot(double dt) override;

private:
    void settle(double dt);
    void keep_the_beat(double dt);
    void spawn();
    bool spawn_one(double wait);
    void move_targets(double dt);
    void pat(Target& target);
    void thump(Vec2 at);
    void add_stir(double by);
    void hop_to(Vec2 at, int arm);
    void move_fip(double dt);
    void end_level(Outcome how);

    double until_target_ = 1;  // seconds until something may come
    double stir_rests_ = 0;    // seconds until the sleeper begins to settle
    bool beat_taken_ = false;
    double since_bot_acted_ = 0;
};

}  // namespace tuft::toes
