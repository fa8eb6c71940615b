// Moves through a plan in time, and says what falls due on the way. Where the Fip is meanwhile is not its business.
#pragma once
#include "den/simulation/acts/plan.h"

namespace tuft::den {

class ActPlayer {
public:
    ActPlayer() = default;
    explicit ActPlayer(ActPlan plan) : plan(std::move(plan)) {}

    struct Due {
        bool reaction = false, sound = false, sign = false;  // of this step's cues
        bool over = false;                                   // the step has ended: next() begins the following one
    };
    Due advance(double dt);
    void next();

    bool done() const { return index >= plan.steps.size(); }
    // After the end the last step stays.
    const PlannedStep& planned() const { return plan.steps[std::min(index, plan.steps.size() - 1)]; }
    const Step& step() const { return *planned().step; }

    bool crouches() const { return step().move.arc > 0 && t < planned().antic; }
    bool flies() const { return step().move.arc > 0 && t >= planned().antic; }
    double progress() const;        // how far the step is, 0 to 1; a hop's begins when it leaves the ground
    double eased_progress() const;  // how far the way

    ActPlan plan;
    size_t index = 0;
    double t = 0;           // seconds of this step
    int beats = 0;          // in the whole plan
    double since_beat = 0;

private:
    bool reacted_ = false, sounded_ = false, signed_ = false;
};

}  // namespace tuft::den
