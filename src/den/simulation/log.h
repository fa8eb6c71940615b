// A record of the den's latest events for programs that drive the game. Nothing in the game depends on it.
#pragma once
#include <string_view>
#include <vector>

#include "base/recent_entries.h"
#include "den/simulation/acts/tables.h"
#include "rules/grid.h"

namespace tuft::den {

struct DenLog {
    // An activity that has ended.
    struct Played {
        Act act;
        std::string_view variant;
        std::vector<std::string_view> steps;  // the names of all steps that began
        bool interrupted = false;             // whether the activity ended before its last step was over
    };
    // A ball that rolled into another cell.
    struct Rolled {
        ThingId id;
        int room = 0;
        Cell from, to;                        // columns and rows are counted within the room
    };
    // An activity that the Fip chose itself.
    struct IdleChoice {
        std::string_view kind;                // the value of IdleOption::kind, such as "use", "wander" or "nap"
        ThingId id;                           // the thing that the Fip uses, if `kind` is "use"
        double t = 0;                         // the value of DenWorld::t when the Fip chose the activity
    };

    RecentEntries<Cell, 1000> entered_cells;
    RecentEntries<Rolled, 1000> rolls;
    RecentEntries<Played, 80> played;
    RecentEntries<IdleChoice, 1000> idle_choices;
    int times_puzzled = 0;                    // how often the Fip couldn't do what the player asked for
};

}  // namespace tuft::den
