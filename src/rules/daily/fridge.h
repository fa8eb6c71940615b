// The human's note on the fridge about the events of the next day.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "rules/daily/day.h"

namespace tuft::daily {

struct FridgeLine {
    std::string_view id;  // for programs that drive the game: human, games, rain, snow, sun, garden or gotcha
    std::string text;
};
std::vector<FridgeLine> fridge_note(const Save& save, Time time);

}  // namespace tuft::daily
