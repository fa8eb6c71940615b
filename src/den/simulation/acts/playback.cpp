/*
 * Keeps the time within an ActPlan and turns it into cues and progress. advance() adds time to the
 * current step and reports what is due; next() moves on and clears the step's clock and cue marks.
 * Steps with beats report all three cues on each beat, other steps report each cue once, after any
 * crouch.
 */
#include "den/simulation/acts/playback.h"

#include <algorithm>

#include "base/geometry.h"

namespace tuft::den {

double ActPlayback::progress() const {
    const PlannedStep& now = planned_step();
    // The floor of 0.01 avoids a division by zero when the crouch takes up the whole step.
    const double moving_secs = std::max(0.01, now.secs - now.crouch_secs);
    return std::clamp((t - now.crouch_secs) / moving_secs, 0.0, 1.0);
}

double ActPlayback::eased_progress() const {
    const double x = progress();
    Ease ease = step().move.ease;
    if (ease == Ease::automatic && step().move.hop > 0) ease = Ease::linear;
    switch (ease) {
        case Ease::linear: return x;
        case Ease::in: return x * x;
        case Ease::out: return 1 - (1 - x) * (1 - x);
        case Ease::automatic: break;
    }
    // Slow at both ends: 0.25 gives 0.125, and 0.75 gives 0.875.
    return x < 0.5 ? 2 * x * x : 1 - 2 * (1 - x) * (1 - x);
}

ActPlayback::Due ActPlayback::advance(double dt) {
    constexpr double SIGN_AT = 0.3;  // progress of the step at which its sign appears
    Due due;
    if (is_done()) return due;
    t += dt;
    const Step& now = step();
    if (now.timing.beat_secs > 0) {
        since_beat += dt;
        if (since_beat >= secs_between_beats()) {
            // Time beyond the beat is dropped, so beats can drift later but don't bunch up after a
            // long frame.
            since_beat = 0;
            beats++;
            due.reaction = due.sound = due.sign = true;
        }
    } else if (!is_crouching()) {
        // Returns whether a cue is due, and marks it as done. `at` is the progress at which the cue begins.
        const auto is_due = [progress_now = progress()](bool& is_done, double at) {
            if (is_done || progress_now < at) return false;
            is_done = true;
            return true;
        };
        due.reaction = is_due(reaction_done_, now.cues.reaction.at);
        due.sound = is_due(sound_done_, now.cues.sound.at);
        due.sign = is_due(sign_done_, SIGN_AT);
    }
    due.step_ended = t >= planned_step().secs;
    return due;
}

void ActPlayback::next() {
    index++;
    if (is_done()) return;
    // `beats` keeps counting across steps, so the early first beat happens once in a plan.
    t = since_beat = 0;
    reaction_done_ = sound_done_ = sign_done_ = false;
}

}  // namespace tuft::den
