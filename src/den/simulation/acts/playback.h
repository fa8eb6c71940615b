// Plays an ActPlan: counts the time, and says which cues are due. It doesn't move the Fip itself.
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

    // Which cues of the current step are due now, and whether the step is over.
    struct Due {
        bool reaction = false, sound = false, sign = false;
        bool step_ended = false;
    };
    // Moves the time on by `dt` seconds. Stays in the current step, even if that is over.
    Due advance(double dt);
    void next();  // begins the next step
    bool is_done() const { return index >= plan.steps.size(); }

    // Returns the current step, or the last one after the end of the plan.
    const PlannedStep& planned_step() const { return plan.steps[std::min(index, plan.steps.size() - 1)]; }
    const Step& step() const { return *planned_step().step; }

    // A step with a hop has two parts: first the Fip crouches, then it is in the air.
    bool is_crouching() const { return step().move.hop > 0 && t < planned_step().crouch_secs; }
    bool is_airborne() const { return step().move.hop > 0 && t >= planned_step().crouch_secs; }
    // Returns how much of the step is over, 0 to 1. The crouch before a hop doesn't count.
    double progress() const;
    // Returns how far the Fip has moved from the step's start to its end, 0 to 1.
    double eased_progress() const;
    // Returns how many seconds after the last beat the next one is due. The plan's first beat is due after half of that
    // time.
    double secs_between_beats() const { return beats ? step().timing.beat_secs : step().timing.beat_secs / 2; }

    ActPlan plan;
    size_t index = 0;       // index of the current step in the plan
    double t = 0;           // seconds since the step began
    int beats = 0;          // number of beats since the plan began
    double since_beat = 0;  // seconds since the last beat, or since the step began

private:
    // Whether these cues have already been given in the current step. Not used in a step with beats.
    bool reaction_done_ = false, sound_done_ = false, sign_done_ = false;
};

}  // namespace tuft::den
