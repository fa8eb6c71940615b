// Brings the save up to date when the player opens the den, and returns what has changed since the last visit.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "rules/save.h"

namespace tuft {

// The changes in the den since the player's last visit.
struct Homecoming {
    double away_hours = 0;
    int treats = 0;                                // number of treats that the human has brought home
    std::vector<std::string_view> new_rooms = {};  // ids of the rooms that were added to the den

    // Returns one sentence about the most important of these events, or an empty string.
    std::string greeting(const Save& save) const;
};

// Updates needs, treats and rooms to the time `now`, in Unix milliseconds. Also
// repairs the den if something in it isn't valid, and creates a Fip if there is none.
Homecoming catch_up(Save& save, double now);

}  // namespace tuft
