// The presents that the Fip finds in the house and brings to its human.
#pragma once
#include <optional>

#include "house/simulation/map.h"
#include "rules/daily/presents.h"

namespace tuft::house {

// A present that lies on the floor until the Fip picks it up. Presents are always on the ground floor.
struct LyingPresent {
    daily::Present item = daily::Present::sock;
    int64_t slot = 0;  // number of the three-hour period to which the present belongs
    Cell cell;
};
// Chooses a free cell for the present, in one of the rooms that suit it. Returns nullopt if there is no such cell.
std::optional<LyingPresent> place_present(const daily::HousePresent& present, const HouseMap& map);

// A present that the Fip carries in its mouth.
struct CarriedPresent {
    daily::Present item = daily::Present::sock;
    int64_t slot = 0;      // as in LyingPresent
    int failed_tries = 0;  // how often the human had already walked away when the Fip arrived
};

}  // namespace tuft::house
