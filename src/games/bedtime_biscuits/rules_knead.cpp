// A touch: the Fip kneads, and the song tells how well it did.
#include <algorithm>

#include "games/bedtime_biscuits/rules.h"

namespace tuft::bedtime_biscuits {

static constexpr double DISPLAY_H = 74;   // touches on the display are no kneads
static constexpr double FORGIVEN = 0.16;  // seconds around a knead in which another one doesn't count
static constexpr double EARLY = 0.1;      // so long before the human rolls over its duvet no longer holds still

// What counts is the moment of the touch, not that of the frame that brings it.
void LullabyRun::press(const StageTouch& touch) {
    if (touch.at.y - fit.hud_top >= DISPLAY_H) knead(play_t + touch.seconds_after_step * driver_time_scale);
}

// The nearest one that still waits for its knead and may have it.
Cue* LullabyRun::cue_near(double at) {
    Cue* nearest = nullptr;
    double least = level.good_window;
    for (Cue& cue : song.cues)
        if (const double off = std::abs(cue.at - at); cue.judged == Cue::open && off <= least) nearest = &cue, least = off;
    return nearest;
}

bool LullabyRun::rolls_over(double at) const {
    return std::any_of(song.beats.begin(), song.beats.end(), [&](const Beat& b) { return b.mark == Mark::shift && at >= b.at - EARLY && at < b.end(); });
}

void LullabyRun::knead(double at) {
    Cue* const cue = cue_near(at);
    fip.pressed = 0;
    if (!cue && rolls_over(at)) {
        human.rolls = std::min(human.rolls, 0.5);
        fip.squash = -0.12;
        return;
    }
    kneads++;
    fip.paw = 1 - fip.paw;
    if (!cue) {
        const auto just_kneaded = [&](const Cue& c) { return c.kneaded() && std::abs(c.at - at) < FORGIVEN; };
        if (std::none_of(song.cues.begin(), song.cues.end(), just_kneaded)) fumbles++;
        fip.squash = 0.14;
        return play_sound("knead");
    }
    const bool perfectly = std::abs(cue->at - at) <= level.perfect_window;
    cue->judged = perfectly ? Cue::perfect : Cue::good;
    perfect += perfectly;
    good += !perfectly;
    fip.squash = perfectly ? 0.32 : 0.22;
    if (perfectly) fip.happy_left = 0.35;
    human.pleased = perfectly ? 1 : 0.6;
    play_sound(perfectly ? "knead_perfect" : "knead");
    praise(perfectly);
}

void LullabyRun::praise(bool perfectly) {
    for (int i = 0; i < (perfectly ? 5 : 2); i++) {
        const bool star = perfectly && i % 2;
        effects.add({.kind = star ? ParticleKind::star : ParticleKind::heart,
                     .at = KNEADS + Vec2{visual_random_between(-26, 26), -8},
                     .velocity = {visual_random_between(-60, 60), visual_random_between(-140, -70)},
                     .size = visual_random_between(5, 8),
                     .colour = star ? Colour("#FFD97A") : Colour("#F2A7B8"),
                     .life = 0.83,
                     .full_life = 0.55,
                     .gravity = 220});
    }
    for (const int side : {-1, 1, -1})
        effects.add({.kind = ParticleKind::dust,
                     .at = KNEADS + Vec2{side * visual_random_between(14, 30), 0},
                     .velocity = {side * visual_random_between(30, 60), visual_random_between(-30, -10)},
                     .size = visual_random_between(3, 5),
                     .colour = "rgba(255,250,240,.85)",
                     .life = 0.42,
                     .gravity = 220});
    // Beside the Fip's head, on the side of its paw.
    if (perfectly) effects.add_word(KNEADS + Vec2{fip.paw ? 78.0 : -78.0, -100}, "+1", "#C98A1A", true);
}

// ---- the built-in player

void LullabyRun::knead_cues(double until) {
    for (; next_cue_ < song.cues.size() && song.cues[next_cue_].at + *bot_delay < until; next_cue_++) {
        const Cue& cue = song.cues[next_cue_];
        if (cue.judged != Cue::open) continue;
        const StageTouch tap = {.finger = 9,
                                .at = KNEADS,
                                .seconds_after_step = std::max(0.0, cue.at + *bot_delay - play_t) / driver_time_scale};
        touch(TouchPhase::down, tap);
        touch(TouchPhase::up, tap);
    }
}

void LullabyRun::update_bot(double) {
    if (phase == Phase::play && !bot_delay) bot_delay = 0;
    if (phase != Phase::intro || intro_t < 1.6) return;
    touch(TouchPhase::down, {.finger = 9, .at = {200, 400}});
    touch(TouchPhase::up, {.finger = 9, .at = {200, 400}});
}

}  // namespace tuft::bedtime_biscuits
