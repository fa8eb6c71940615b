// The presents that the Fip finds in the house and brings to its human.
#pragma once
#include <optional>

#include "house/simulation/map.h"
#include "rules/daily/presents.h"

namespace tuft::house {

// Lies on the ground floor, out of everybody's way.
struct LyingPresent {
    daily::Present item = daily::Present::sock;
    int64_t slot = 0;
    Cell cell;
};
std::optional<LyingPresent> place_present(const daily::HousePresent& present, const HouseMap& map);

// In the Fip's mouth.
struct CarriedPresent {
    daily::Present item = daily::Present::sock;
    int64_t slot = 0;
    int failed_tries = 0;  // how often the human had gone on when the Fip came
};

}  // namespace tuft::house
