// What has happened at home since the player was last there.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "rules/save.h"

namespace tuft {

struct Homecoming {
    double away_hours = 0;
    int treats = 0;                       // that the human has brought
    std::vector<std::string_view> new_rooms = {};  // that have opened

    // The one thing of it that is worth a greeting; often there is none.
    std::string greeting(const Save& save) const;
};

// Brings needs, treats and rooms up to date and makes the den safe to live in.
Homecoming catch_up(Save& save, double now);

}  // namespace tuft
