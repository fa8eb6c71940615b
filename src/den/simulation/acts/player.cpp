/*
 * Runs the clock of a plan. advance() adds time to the current step and reports what falls due,
 * and next() begins the following step with a fresh clock and fresh cues. A step with a beat
 * reports all three cues on each beat; another reports each cue once, after any crouch. Until the
 * caller answers `over` with next(), the same step goes on.
 */
#include "den/simulation/acts/player.h"

#include <algorithm>

#include "base/geometry.h"

namespace tuft::den {

double ActPlayer::progress() const {
    const PlannedStep& now = planned();
    return std::clamp((t - now.antic) / std::max(0.01, now.secs - now.antic), 0.0, 1.0);
}

double ActPlayer::eased_progress() const {
    const double x = progress();
    Ease ease = step().move.ease;
    // An ease set in the table stays; only the automatic choice becomes even for a step with an
    // arc.
    if (ease == Ease::by_kind && step().move.arc > 0) ease = Ease::linear;
    switch (ease) {
        case Ease::linear: return x;
        case Ease::in: return x * x;
        case Ease::out: return 1 - (1 - x) * (1 - x);
        case Ease::by_kind: break;
    }
    return x < 0.5 ? 2 * x * x : 1 - 2 * (1 - x) * (1 - x);
}

ActPlayer::Due ActPlayer::advance(double dt) {
    Due due;
    if (done()) return due;
    t += dt;
    const Step& now = step();
    if (const double every = now.timing.every; every > 0) {
        // The plan's first beat comes after half the time: nobody wants to wait for it.
        since_beat += dt;
        if (since_beat >= (beats ? every : every / 2)) {
            since_beat = 0;
            beats++;
            due.reaction = due.sound = due.sign = true;
        }
    } else if (!crouches()) {
        // The single `=` is intended: it marks the cue as done and makes the result true.
        const auto once = [far = progress()](bool& did, double at) { return !did && far >= at && (did = true); };
        due.reaction = once(reacted_, now.cues.reaction.at);
        due.sound = once(sounded_, now.cues.sound.at);
        due.sign = once(signed_, 0.3);
    }
    due.over = t >= planned().secs;
    return due;
}

void ActPlayer::next() {
    index++;
    if (done()) return;
    t = since_beat = 0;
    reacted_ = sounded_ = signed_ = false;
}

}  // namespace tuft::den
