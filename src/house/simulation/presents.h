// The presents that the Fip finds in the house and brings to its human.
#pragma once
#include <optional>

#include "house/simulation/map.h"
#include "rules/daily/presents.h"

namespace tuft::house {

// A present on the floor, waiting for the Fip. It is always on the ground floor.
struct LyingPresent {
    daily::Present item = daily::Present::sock;
    int64_t slot = 0;  // as in daily::HousePresent
    Cell cell;
};
// Chooses a free cell for the present, in a room where one would find such a thing. Returns nullopt if there is none.
std::optional<LyingPresent> place_present(const daily::HousePresent& present, const HouseMap& map);

// A present that the Fip carries in its mouth.
struct CarriedPresent {
    daily::Present item = daily::Present::sock;
    int64_t slot = 0;      // as in daily::HousePresent
    int failed_tries = 0;  // how often the human had walked on before the Fip arrived
};

}  // namespace tuft::house
