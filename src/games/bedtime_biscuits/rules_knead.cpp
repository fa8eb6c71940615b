// Kneading: what a tap does, and how well it fits the song. The built-in player is here, too.
#include <algorithm>

#include "games/bedtime_biscuits/rules.h"

namespace tuft::bedtime_biscuits {

static constexpr double DISPLAY_HEIGHT = 74;  // touches on the display at the top don't knead
// A knead without a cue isn't a fumble if it is at most this far from a cue that was met, in seconds.
static constexpr double FORGIVEN_SECONDS = 0.16;
// Kneading stops being possible this long before the human begins to roll over, in seconds.
static constexpr double EARLY_ROLL_OVER_SECONDS = 0.1;

// Judges the touch by the moment at which it happened, not by the frame in which it arrives.
void LullabyRun::press(const StageTouch& touch) {
    const bool is_on_display = touch.at.y - fit.hud_top < DISPLAY_HEIGHT;
    if (!is_on_display) knead(play_t + touch.seconds_after_step * driver_time_scale);
}

Cue* LullabyRun::find_cue(double moment) {
    Cue* nearest = nullptr;
    double smallest_error = level.good_window;
    for (Cue& cue : song.cues) {
        const double error = std::abs(cue.at - moment);
        if (cue.outcome != Cue::open || error > smallest_error) continue;
        nearest = &cue;
        smallest_error = error;
    }
    return nearest;
}

bool LullabyRun::is_rolling_over_at(double moment) const {
    return std::any_of(song.beats.begin(), song.beats.end(), [&](const Beat& beat) {
        return beat.kind == BeatKind::roll_over && moment >= beat.at - EARLY_ROLL_OVER_SECONDS && moment < beat.end();
    });
}

void LullabyRun::knead(double moment) {
    Cue* const cue = find_cue(moment);
    fip.since_tap = 0;
    // A cue takes precedence, so that the player can be a little early for the first cue after a roll-over.
    if (!cue && is_rolling_over_at(moment)) {
        wobble_on_rolling_human();
        return;
    }
    kneads++;
    fip.last_paw = 1 - fip.last_paw;
    if (cue) knead_for_cue(*cue, moment);
    else knead_without_cue(moment);
}

// Responds to a tap while the human rolls over. The Fip doesn't knead, and the human's body bulges once more.
void LullabyRun::wobble_on_rolling_human() {
    human.since_roll_over = std::min(human.since_roll_over, 0.5);
    fip.squash = -0.12;
}

void LullabyRun::knead_without_cue(double moment) {
    const bool is_forgiven = std::any_of(song.cues.begin(), song.cues.end(), [&](const Cue& cue) {
        return cue.was_met() && std::abs(cue.at - moment) < FORGIVEN_SECONDS;
    });
    if (!is_forgiven) fumbles++;
    fip.squash = 0.14;
    play_sound("knead");
}

void LullabyRun::knead_for_cue(Cue& cue, double moment) {
    const bool is_perfect = std::abs(cue.at - moment) <= level.perfect_window;
    if (is_perfect) {
        cue.outcome = Cue::perfect;
        perfect++;
        fip.squash = 0.32;
        fip.happy_seconds_left = 0.35;
        human.pleasure = 1;
        play_sound("knead_perfect");
    } else {
        cue.outcome = Cue::good;
        good++;
        fip.squash = 0.22;
        human.pleasure = 0.6;
        play_sound("knead");
    }
    emit_praise(is_perfect);
}

// Adds hearts and dust around the paws. A perfect knead also gets stars and a "+1".
void LullabyRun::emit_praise(bool is_perfect) {
    const int count = is_perfect ? 5 : 2;
    for (int i = 0; i < count; i++) {
        const bool is_star = is_perfect && i % 2;
        effects.add({.kind = is_star ? ParticleKind::star : ParticleKind::heart,
                     .at = KNEADING_PLACE + Vec2{visual_random_between(-26, 26), -8},
                     .velocity = {visual_random_between(-60, 60), visual_random_between(-140, -70)},
                     .size = visual_random_between(5, 8),
                     .colour = is_star ? Colour("#FFD97A") : Colour("#F2A7B8"),
                     .life = 0.83,
                     .fade_seconds = 0.55,
                     .gravity = 220});
    }
    for (const int side : {-1, 1, -1}) {
        effects.add({.kind = ParticleKind::dust,
                     .at = KNEADING_PLACE + Vec2{side * visual_random_between(14, 30), 0},
                     .velocity = {side * visual_random_between(30, 60), visual_random_between(-30, -10)},
                     .size = visual_random_between(3, 5),
                     .colour = "rgba(255,250,240,.85)",
                     .life = 0.42,
                     .gravity = 220});
    }
    if (is_perfect) {
        const Vec2 beside_head = {fip.last_paw ? 78.0 : -78.0, -100};  // on the side of the paw that pressed
        effects.add_word(KNEADING_PLACE + beside_head, "+1", "#C98A1A", true);
    }
}

// ---- the built-in player ----

static constexpr int BOT_FINGER = 9;

void LullabyRun::let_bot_knead(double until) {
    for (; next_bot_cue_ < song.cues.size(); next_bot_cue_++) {
        const Cue& cue = song.cues[next_bot_cue_];
        const double moment = cue.at + *bot_delay;
        if (moment >= until) return;
        if (cue.outcome != Cue::open) continue;
        const double seconds_after_step = std::max(0.0, moment - play_t) / driver_time_scale;
        const StageTouch tap = {.finger = BOT_FINGER, .at = KNEADING_PLACE, .seconds_after_step = seconds_after_step};
        touch(TouchPhase::down, tap);
        touch(TouchPhase::up, tap);
    }
}

// Closes the opening page with a tap, and lets the built-in player knead without a delay if none is set. The kneading
// itself happens in update_always().
void LullabyRun::update_bot(double) {
    if (phase == Phase::play && !bot_delay) bot_delay = 0;
    if (phase != Phase::intro || intro_t < 1.6) return;
    const StageTouch tap = {.finger = BOT_FINGER, .at = {200, 400}};
    touch(TouchPhase::down, tap);
    touch(TouchPhase::up, tap);
}

}  // namespace tuft::bedtime_biscuits
