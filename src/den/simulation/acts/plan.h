// One performance of an activity: a variant and its steps, with all random choices made.
#pragma once
#include <string>
#include <vector>

#include "base/random.h"
#include "den/simulation/acts/tables.h"
#include "rules/looks.h"

namespace tuft::den {

enum class Mood : uint8_t {
    ok,
    lonely,   // the Fip needs more love
    content,  // all of the Fip's needs are well met
};

// Everything that affects which variant is chosen, and which of its steps are done.
struct ActContext {
    Trait trait = Trait::cuddly;
    Mood mood = Mood::ok;
    std::vector<std::string> tricks = {};  // names of the tricks that the Fip has learned
    bool tapped_again = false;             // whether the player has tapped the Fip twice in quick succession
    bool has_roof = false;                 // whether a roof above the Fip leaves no room for stretching
};

struct PlannedStep {
    const Step* step = nullptr;
    double secs = 0;         // duration of the whole step, including the crouch before a hop
    double crouch_secs = 0;  // duration of the crouch; 0 if the step has no hop
    int repeat = 0;          // if the step is done several times in a row: 0 for the first time, 1 for the second
};

struct ActPlan {
    Act act = Act::sit;
    const Variant* variant = nullptr;
    std::vector<PlannedStep> steps;
    double total_secs = 0;
};

// Plans an activity that takes `min_secs`, or longer if its steps need more time. Chooses a variant at random, unless
// `variant` is the name of one.
ActPlan make_plan(Act act, const Random& random, double min_secs = 0, const ActContext& context = {},
                  std::string_view variant = {});

}  // namespace tuft::den
