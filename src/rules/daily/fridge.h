// The note on the fridge: what tomorrow brings.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "rules/daily/day.h"

namespace tuft {

struct FridgeLine {
    std::string_view id;  // human, games, rain, snow, sun, garden or gotcha
    std::string text;
};
std::vector<FridgeLine> eng_fridge_note(const Save& save, EngTime time, const EngEnv& env = {});

}  // namespace tuft
