// The common part of both modes' rules: the Fip's small movements, the hum of the machine, the stars and biscuits for
// saved toys, and the closing scene. The rules of "dodge" are in dodge/rules.h, those of "rodeo" in ride/rules.h.
//
// The seed of a level is part of its row in levels.h. Everything that affects play comes from that seed, so a level is
// the same in every run. Run::visual_random only affects animations and effects.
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
    .quit_mode = RunSettings::QuitMode::pause_overlay, .quit_button = {30, 30}, .quit_button_reach = 33,
    .overlay_buttons_y = 420, .continue_sound = "pick",
    .shake_decay = 2.4, .purr_fade = 0.8,
};

struct Score {
    int kept = 0;   // number of toys that the Fip has saved or caught
    int total = 0;  // number of toys in the level, including lost ones
    int stars = 0, biscuits = 0;

    bool operator==(const Score&) const = default;
};

// The result of a level. Reaching the goal wins the level and gives one star. The player gets another star for keeping
// all or nearly all toys, and one more if nothing went wrong.
struct Outcome {
    int level_index;
    int kept, total;       // as in Score
    int goal;              // number of toys that have to be kept to win
    bool has_nearly_all;   // whether all or nearly all toys were kept
    bool is_flawless;      // whether nothing went wrong: no fright in "dodge", and no mishap in "rodeo"
};
Score score_for(const Outcome& outcome);

// The sound of the machine.
struct Hum {
    double volume = 0;  // 0 to 1
    double pitch = 1;   // factor for all frequencies
};

class HooverRun : public Run {
public:
    explicit HooverRun(const GameOptions& options) : Run(SETTINGS, options, int(std::size(LEVELS))) {}

    // ---- the Fip's small movements ----
    FipTurn turn;
    FipBlink blink;
    double squash = 0;                   // how flat the Fip is after a leap or a landing; 0 is its normal shape
    double happy_seconds_left = 0;       // seconds until the Fip stops looking happy
    double until_ear_twitch = 2.5;       // seconds until the Fip's ears twitch next
    double ear_twitch_seconds_left = 0;  // seconds until the current twitch ends; 0 if the ears are still

    // ---- the score ----
    virtual Score score() const = 0;
    // Returns whether the machine has finished, so that the score can't change any more. Play goes on for a moment
    // after that.
    virtual bool is_decided() const = 0;
    // Returns whether the player can still change the score.
    bool is_undecided() const { return phase == Phase::play && !is_decided(); }
    std::optional<Ending> decided_ending() const override;

    // ---- sounds ----

    // Returns how the machine sounds now. The hum is silent during the opening, in a pause, and once the host has the
    // result.
    Hum hum() const;
    double purr_volume() const override { return phase == Phase::end && ending->stars > 0 ? 0.35 : 0; }

    int quit_biscuits() const override { return std::min(5, score().kept); }

protected:
    // ---- what each mode provides ----
    // Returns the sound of the machine by itself. hum() makes this sound quieter, or mutes it, where necessary.
    virtual Hum machine_hum() const = 0;
    // Makes the built-in player's next move. Called ten times a second during play.
    virtual void play_as_bot() = 0;

    // ---- what the modes use ----
    // Taps the stage, for the built-in player.
    void tap(Vec2 at);
    void update_always(double dt) override;
    void update_ending(double dt) override;
    void update_bot(double dt) final;
    // Ends the level with the present score.
    void finish_with_score() { finish(ending_for_score()); }
    // Makes the hum quieter for about half a second, so that a sound of the Fip can be heard.
    void duck_hum() { hum_share_ = 0.35; }
    // Makes the Fip enjoy being stroked. `feet` is the place of its feet.
    void stroke_fip(Vec2 feet);
    // Adds yellow dots that fly up, for a toy that was taken or saved.
    void emit_sparks(Vec2 at, int count);
    // Adds soft dust that drifts upward.
    void emit_soft_dust(Vec2 at, int count);

private:
    Ending ending_for_score() const;

    double until_bot_acts_ = 0;
    double hum_share_ = 1;  // factor for the volume of the hum, below 1 after duck_hum()
};

}  // namespace tuft::hoover
