// The rules of the mini-game "bedtime_biscuits". The human lies awake in bed while a music box plays a lullaby. The
// player taps in time with the music, and with each tap the Fip kneads the duvet. The music and the kneading make the
// human cosy, until they fall asleep. The level can't be lost, but accurate kneading earns more stars and biscuits.
//
// A *cue* is a moment at which the Fip has to knead. The player meets a cue by tapping at that moment, or almost.
//
// Positions are in stage units, 400 wide and 640 high; y points down.
#pragma once
#include <algorithm>
#include <optional>

#include "games/bedtime_biscuits/song.h"
#include "rules/minigame/fip_motion.h"
#include "rules/minigame/run.h"

namespace tuft::bedtime_biscuits {

inline constexpr RunSettings SETTINGS = {
    .stage = {.share_above = 0.8, .hud_gap = 0, .hud_min_y = -140},
    .background = "#57527F",
    .opening = RunSettings::Opening::pages,
    .intro_press_after = 0.35,
    .end_card_after = 1.8,
    .result_after = 5.6,
    .end_tap_after = 3.3,
    .seconds_after_result = 0.9,
    .quit_mode = RunSettings::QuitMode::pause_overlay,
    .quit_button = {30, 32},
    .quit_button_reach = 32,
    .overlay_buttons_y = 330,
};

inline constexpr Vec2 KNEADING_PLACE = {200, 462};   // where the Fip kneads, on the duvet
inline constexpr Vec2 SLEEPING_PLACE = {276, 340};   // where the Fip sleeps in the closing scene, beside the human
inline constexpr Vec2 MUSIC_BOX_PLACE = {332, 604};  // the middle of the music box's foot, on the floor

// The human in bed.
struct Human {
    static constexpr double YAWN_SECONDS = 1.3, ROLL_OVER_SECONDS = 1.6;

    double drowsiness = 0.1;       // how far tiredness closes the eyes: 0 wide awake, 1 asleep
    double pleasure = 0;           // how much the human enjoys the last well-timed knead, 0 to 1; narrows the eyes
    double yawn_seconds_left = 0;  // seconds until the current yawn is over; 0 if the human isn't yawning
    int yawn_count = 0;            // number of yawns so far
    double roll = 0;               // how far the body is rolled to a side, −0.2 (left) to 0.2 (right)
    double target_roll = 0;        // value that `roll` approaches
    // Seconds since the human began to roll over; at first 9, which means long ago. If the player taps meanwhile, this
    // returns to an earlier value, so that the body bulges for longer.
    double since_roll_over = 9;
    FipBlink blink;

    // Starts to roll over to the other side.
    void roll_over();
    bool is_asleep() const { return drowsiness > 0.93; }
    // Returns how far the eyes are closed, 0 to 1. Blinking isn't included.
    double lids_closed() const { return is_asleep() ? 1 : std::min(0.9, drowsiness + 0.35 * smoothstep(pleasure)); }
    // Returns how high the body bulges under the duvet while the human rolls over, 0 to 1.
    double heave_height() const;
};

// The Fip on the duvet.
struct Fip {
    int last_paw = 0;               // the paw that pressed last: 0 on the left of the screen, 1 on the right
    double since_tap = 9;           // seconds since the last tap, even if the Fip couldn't knead. At first 9: long ago
    double squash = 0;              // how flat the last tap made the Fip's body; below 0, the body was stretched
    double happy_seconds_left = 0;  // seconds until the Fip stops looking happy; 0 or less if it doesn't look happy
    FipBlink blink;
};

class LullabyRun : public Run {
public:
    explicit LullabyRun(const GameOptions& options);

    // ---- state, for the drawing to read ----
    const Level& level;
    Song song;                   // the beats and cues; their times are on the clock Run::play_t
    Human human;
    Fip fip;
    double cosy = 0;             // how cosy the human is, 0 to 100; at 100, the human falls asleep
    double cosy_before_end = 0;  // value of `cosy` just before the end, which sets `cosy` to 100
    int perfect = 0, good = 0;   // number of cues that were met with a perfect knead, and with a good one
    int misses = 0;              // number of cues that the player let pass
    int fumbles = 0;             // number of kneads at a wrong moment, except those very near to a cue that was met
    int kneads = 0;              // number of all kneads, at right and wrong moments

    // Returns the beat that began last, or nullptr before the first one.
    const Beat* current_beat() const { return next_beat_ > 0 ? &song.beats[next_beat_ - 1] : nullptr; }
    // Returns whether the music box leaves out its notes in the current bar.
    bool is_music_silent() const { return phase == Phase::play && current_beat() && current_beat()->is_silent; }
    // Returns the biscuits for kneading: one for each perfect knead, and half a biscuit for each good one.
    double biscuits_earned() const { return perfect + 0.5 * good; }
    // Returns how well the player has kneaded so far, 0 to 1. This decides the stars.
    double accuracy() const;
    // Returns whether the closing scene is shown, in which human and Fip fall asleep. There is none after quitting.
    bool is_bedtime() const { return ending && !ending->quit; }
    // Returns how far the human lifts the Fip by rolling over, in units.
    double fip_lift() const { return 12 * human.heave_height(); }
    // Returns how dark the room is, 0 to 1. The lamp goes out in the closing scene.
    double darkness() const;

    std::string_view phase_name() const override { return phase == Phase::end ? "sleep" : Run::phase_name(); }
    double purr_volume() const override;
    int quit_biscuits() const override { return int(biscuits_earned() / 2); }
    void win_now() override;

    // Seconds by which the built-in player is late for every cue. It doesn't knead if this is empty.
    std::optional<double> bot_delay;

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void update_bot(double dt) override;

private:
    // ---- the song and the human: rules.cpp ----
    void begin_beats();
    void play_notes(const Beat& beat);
    void update_cues(double dt);
    void update_human(double dt);
    void yawn_when_cosy();
    void fall_asleep();
    void snore();
    // Returns the number of cues that were met. A good knead counts less than a perfect one.
    double weighted_hits() const { return perfect + 0.6 * good; }

    // ---- kneading: rules_knead.cpp. A `moment` is a time in the song. ----
    void knead(double moment);
    // Returns the open cue that is nearest to a moment, or nullptr if none is within the level's `good_window`.
    Cue* find_cue(double moment);
    bool is_rolling_over_at(double moment) const;
    void knead_for_cue(Cue& cue, double moment);
    void knead_without_cue(double moment);
    void wobble_on_rolling_human();
    void emit_praise(bool is_perfect);
    // Makes the built-in player knead for all cues that are due before a moment.
    void let_bot_knead(double until);

    const double cosy_per_hit_;  // by how much a perfect knead makes the human cosier, on the scale of `cosy`
    size_t next_beat_ = 0;       // index of the first beat that hasn't begun
    size_t next_bot_cue_ = 0;    // index of the first cue that the built-in player hasn't dealt with
    double until_snore_ = 0;     // seconds until the next snore in the closing scene
};

}  // namespace tuft::bedtime_biscuits
