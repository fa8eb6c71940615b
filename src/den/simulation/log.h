// What has happened in the den lately, for an outside driver. Nothing in the game reads it.
#pragma once
#include <string_view>
#include <vector>

#include "base/recent_entries.h"
#include "den/simulation/acts/tables.h"
#include "rules/grid.h"

namespace tuft::den {

struct DenLog {
    struct Played {
        Act act;
        std::string_view variant;
        std::vector<std::string_view> steps;  // that began
        bool cut = false;                     // it ended early
    };
    struct Rolled {
        ThingId id;
        int room = 0;
        Cell from, to;                        // of the room
    };
    struct Chosen {                           // by the Fip itself
        std::string_view kind;
        ThingId id;
        double t = 0;
    };

    RecentEntries<Cell, 1000> cells;                   // that it entered
    RecentEntries<Rolled, 1000> rolls;
    RecentEntries<Played, 80> played;
    RecentEntries<Chosen, 1000> chosen;
    int times_puzzled = 0;
};

}  // namespace tuft::den
