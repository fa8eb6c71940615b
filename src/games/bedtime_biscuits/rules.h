// Vorarez Izazezez: the human lies awake, a music box plays a lullaby, and the Fip kneads the duvet in time with it. The cosier the human grows,
// the heavier its eyes; nobody can lose.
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

inline constexpr Vec2 KNEADS = {200, 462}, CURLS = {276, 340};  // where the Fip is, and where it goes to sleep
inline constexpr Vec2 BOX = {332, 604};                         // the music box, on the floor

// The human on its way to sleep.
struct Human {
    double lid = 0.1;      // 0: wide awake, 1: asleep
    double pleased = 0;    // 1 at a knead, and fading: the eyes narrow
    double yawn = 0;       // seconds left of it
    int yawns = 0;
    double roll = 0, roll_to = 0;  // which side it lies on: −0.2 to 0.2
    double rolls = 9;      // seconds since it began to roll over
    FipBlink blink;

    static constexpr double YAWN = 1.3, ROLL = 1.6;

    void roll_over();
    bool asleep() const { return lid > 0.93; }
    // How far its eyes are shut now.
    double shut() const { return asleep() ? 1 : std::min(0.9, lid + 0.35 * smoothstep(pleased)); }
    // How far it lifts the duvet, 0 to 1.
    double heave() const;
};

struct Fip {
    int paw = 0;            // the one that pressed last: 0 at our left
    double pressed = 9;     // seconds ago
    double squash = 0;      // by which it gave way then
    double happy_left = 0;  // seconds
    FipBlink blink;
};

class LullabyRun : public Run {
public:
    explicit LullabyRun(const GameOptions& options);

    const Level& level;
    Song song;                 // its time is play_t, for notes, rings and judging alike
    Human human;
    Fip fip;
    double cosy = 0;           // 0 to 100, when the human falls asleep
    double cosy_by_then = 0;   // what of it the song and the kneads had brought; the night brings the rest
    int perfect = 0, good = 0, misses = 0, fumbles = 0;
    int kneads = 0;            // in all

    // The beat that sounded last; null before the first.
    const Beat* beat() const { return next_beat_ > 0 ? &song.beats[next_beat_ - 1] : nullptr; }
    bool hushed() const { return phase == Phase::play && beat() && beat()->hush; }
    double biscuits_earned() const { return perfect + 0.5 * good; }
    double accuracy() const;
    bool sleeps() const { return ending && !ending->quit; }
    // By how much the human lifts the Fip as it rolls over.
    double lifted() const { return 12 * human.heave(); }
    // How far the lights are out, 0 to 1.
    double dark() const;

    std::string_view phase_name() const override { return phase == Phase::end ? "sleep" : Run::phase_name(); }
    double purr_volume() const override;
    int quit_biscuits() const override { return int(biscuits_earned() / 2); }
    void win_now() override;   // the human falls asleep
    std::optional<double> bot_delay;  // if set, the built-in player kneads at every cue, this many seconds late

protected:
    void update_always(double dt) override;
    void update_play(double dt) override;
    void update_ending(double dt) override;
    void press(const StageTouch& touch) override;
    void update_bot(double dt) override;

private:
    void play_beat(const Beat& beat);
    void knead(double at);
    Cue* cue_near(double at);
    bool rolls_over(double at) const;
    void praise(bool perfectly);
    // All kneads that met a cue, a good one counting less than a perfect one.
    double well_kneaded() const { return perfect + 0.6 * good; }
    void knead_cues(double until);
    void lull(double dt);
    void snore();
    void fall_asleep();

    const double worth_;       // how much cosier a perfect knead makes
    size_t next_beat_ = 0, next_cue_ = 0;
    double until_snore_ = 0;
};

}  // namespace tuft::bedtime_biscuits
