// Zorada, what both of its modes share: the clocks of the Fip's looks, the machine's hum, how toys become stars and biscuits, the closing scene.
// "dodge" is dodge/rules.h, "rodeo" ride/rules.h. A level's seed stands in its row: the same touches give the same run on every machine, to the
// last bit, and the run's own chance is left to what flies about.
#pragma once
#include "games/hoover/levels.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::hoover {

inline constexpr RunSettings SETTINGS = {
    .stage = {.h = 800, .share_above = 0.4, .hud_gap = 4, .hud_min_y = -70},
    .max_frame_seconds = 0.1, .fixed_step = 1.0 / 60, .max_steps_per_frame = 40,
    .opening = RunSettings::Opening::pages, .intro_seconds = 0, .intro_press_after = 0.35,
    .result_after = 7, .end_tap_after = 1.6, .seconds_after_result = 2,
    .quit_mode = RunSettings::QuitMode::pause_overlay, .quit_button = {30, 30}, .quit_button_reach = 33, .overlay_buttons_y = 420, .continue_sound = "pick",
    .shake_decay = 2.4, .purr_fade = 0.8,
};

// What a level was worth.
struct Score {
    int kept = 0, of = 0;  // toys
    int stars = 0, biscuits = 0;

    bool operator==(const Score&) const = default;
};
// One star for enough toys, one more for a full house, one for a run in which nothing went wrong. `level` from 0.
Score score_for(int level, int kept, int of, int goal, bool full, bool clean);

// How the machine is heard.
struct Hum {
    double volume = 0, pitch = 1;
};

class HooverRun : public Run {
public:
    explicit HooverRun(const GameOptions& options) : Run(SETTINGS, options, int(std::size(LEVELS))) {}

    // ---- the Fip's looks
    FipTurn turn;
    FipBlink blink;
    double squash = 0;      // springs back by itself
    double happy_left = 0;  // seconds
    double until_ear_twitch = 2.5, flick = 0;  // seconds; and seconds left of the twitch

    virtual Score score() const = 0;
    // The machine has done its work: nothing changes the score any more, though the scene goes on for a moment.
    virtual bool is_decided() const = 0;
    // The player can still change something.
    bool undecided() const { return phase == Phase::play && !is_decided(); }
    std::optional<Ending> decided_ending() const override { return !ending && is_decided() ? worth() : ending; }
    // The machine now. It makes room when the Fip is heard, and is silent outside play and closing scene.
    Hum hum() const;

    int quit_biscuits() const override { return std::min(5, score().kept); }
    double purr_volume() const override { return phase == Phase::end && ending->stars > 0 ? 0.35 : 0; }

protected:
    virtual Hum machine() const = 0;
    // The built-in player's next move in play; asked ten times a second. Pages and the end card it turns by itself.
    virtual void think() = 0;
    void tap(Vec2 at);
    void update_always(double dt) override;
    void update_ending(double dt) override;
    void update_bot(double dt) final;
    void finish_scored() { finish(worth()); }

    void quack() { room_ = 0.35; }  // the hum makes room for a moment
    // Butter yellow dots that fly up: a toy is fetched.
    void emit_burst(Vec2 at, int count);
    // Soft dust that drifts up.
    void emit_soft_dust(Vec2 at, int count);
    void pat(Vec2 feet);            // the player strokes the Fip

private:
    Ending worth() const;

    double until_bot_acts_ = 0;
    double room_ = 1;               // what the hum leaves of itself
};

}  // namespace tuft::hoover
