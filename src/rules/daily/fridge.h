// The human's note on the fridge about the events of the next day.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "rules/daily/day.h"

namespace tuft::daily {

struct FridgeLine {
    // The subject of the line: "human", "games", "rain", "snow", "sun", "garden", or "gotcha" for the anniversary of
    // the Fip's arrival. It becomes the id of the control that shows the text.
    std::string_view id;
    std::string text;
};
std::vector<FridgeLine> fridge_note(const Save& save, Time time);

}  // namespace tuft::daily
