// One concrete way to do an activity: chance has chosen the variant, which of its steps are taken, how often and how long.
#pragma once
#include <string>
#include <vector>

#include "base/random.h"
#include "den/simulation/acts/tables.h"
#include "rules/looks.h"

namespace tuft::den {

enum class Mood : uint8_t { ok, lonely, content };

// What sways the choice.
struct ActContext {
    Trait trait = Trait::cuddly;
    Mood mood = Mood::ok;
    std::vector<std::string> tricks = {};  // that it has learned
    bool again = false;                    // it was tapped just before
    bool has_roof = false;                 // there is a roof over it: no room to stretch
};

struct PlannedStep {
    const Step* step = nullptr;
    double secs = 0;    // with the crouch before a hop,
    double antic = 0;   // which takes so long
    int copy = 0;       // of a step that is done several times
};

struct ActPlan {
    Act act = Act::sit;
    const Variant* variant = nullptr;
    std::vector<PlannedStep> steps;
    double total = 0;   // seconds
};

double weight(const Variant& variant, const ActContext& context);

// A plan that takes `secs`, or longer where the steps can't be done so quickly. `variant`: the one to take, if the activity has it.
ActPlan make_plan(Act act, const Random& random, double secs = 0, const ActContext& context = {}, std::string_view variant = {});

}  // namespace tuft::den
