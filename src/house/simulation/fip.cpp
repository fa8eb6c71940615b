#include "house/simulation/fip.h"

namespace tuft::house {

static constexpr double HOP_HEIGHT = 18;  // height of the hop onto furniture for a nap, in units of the house
static constexpr double LEAP_HEIGHT = 9;  // height of all other leaps, in units of the house

Cell HouseFip::cell() const {
    if (is_walking()) return path.front();
    return {int(std::floor(at.x + 0.5)), int(std::floor(at.y + 0.5))};
}

Vec2 HouseFip::floor_feet() const { return middle_of(at) + Vec2{0, 13}; }

Vec2 HouseFip::actual_feet() const {
    if (!nap) return floor_feet();
    const Vec2 napping_feet = nap->place->fip_feet;
    if (!nap->is_hopping()) return napping_feet;
    const double way_left = -nap->t / Nap::HOP_SECONDS;  // from 1, on the floor, to 0, on the furniture
    return napping_feet + (floor_feet() - napping_feet) * way_left;
}

double HouseFip::height_above_ground() const {
    if (nap && nap->is_hopping()) return HOP_HEIGHT * std::sin(-PI * nap->t / Nap::HOP_SECONDS);
    return LEAP_HEIGHT * shown_feet.leap_height();
}

}  // namespace tuft::house
