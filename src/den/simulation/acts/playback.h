// Goes through the steps of an ActPlan as time passes, and says when each step's cues are due. The caller moves the
// Fip, plays the sounds and shows the signs.
//
//     const auto due = player.advance(dt);
//     if (due.sound) …
//     if (due.step_ended) player.next();
#pragma once
#include "den/simulation/acts/plan.h"

namespace tuft::den {

class ActPlayback {
public:
    ActPlayback() = default;
    explicit ActPlayback(ActPlan plan) : plan(std::move(plan)) {}

    // The cues of the current step that are due now, and whether the step is over. For the cues, see the struct Cues.
    struct Due {
        bool reaction = false, sound = false, sign = false;
        bool step_ended = false;
    };
    // Advances the time by `dt` seconds. When the current step is over, the caller has to call next().
    Due advance(double dt);
    void next();  // begins the next step
    bool is_done() const { return index >= plan.steps.size(); }

    // Returns the current step. After the end of the plan, this is still the last step.
    const PlannedStep& planned_step() const { return plan.steps[std::min(index, plan.steps.size() - 1)]; }
    const Step& step() const { return *planned_step().step; }

    // A step with a hop has two parts: first the Fip crouches, then it is in the air.
    bool is_crouching() const { return step().move.hop > 0 && t < planned_step().crouch_secs; }
    bool is_airborne() const { return step().move.hop > 0 && t >= planned_step().crouch_secs; }
    // Returns how much of the step is over, 0 to 1. The crouch before a hop doesn't count.
    double progress() const;
    // Returns which share of the way from the step's start to its end the Fip has covered, 0 to 1.
    double eased_progress() const;
    // Returns the number of seconds from the last beat to the next one. The first beat of a plan comes sooner, after
    // half of the usual time.
    double secs_between_beats() const { return beats ? step().timing.beat_secs : step().timing.beat_secs / 2; }

    ActPlan plan;
    size_t index = 0;       // index of the current step in the plan
    double t = 0;           // seconds since the step began
    int beats = 0;          // number of beats since the plan began
    double since_beat = 0;  // seconds since the last beat, or since the step began

private:
    // Whether advance() has already reported these cues in the current step. Not used in a step with beats.
    bool reaction_done_ = false, sound_done_ = false, sign_done_ = false;
};

}  // namespace tuft::den
