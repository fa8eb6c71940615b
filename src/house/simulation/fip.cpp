#include "house/simulation/fip.h"

namespace tuft::house {

static constexpr double HIGH_HOP = 18, LOW_HOP = 9;

Cell HouseFip::cell() const { return is_walking() ? path.front() : Cell{int(std::floor(at.x + 0.5)), int(std::floor(at.y + 0.5))}; }

Vec2 HouseFip::floor_feet() const { return middle_of(at) + Vec2{0, 13}; }

Vec2 HouseFip::actual_feet() const {
    if (!nap) return floor_feet();
    return nap->is_hopping() ? nap->place->fip_feet + (floor_feet() - nap->place->fip_feet) * (-nap->t / Nap::HOP_SECONDS) : nap->place->fip_feet;
}

double HouseFip::lift() const { return nap && nap->is_hopping() ? HIGH_HOP * std::sin(-PI * nap->t / Nap::HOP_SECONDS) : LOW_HOP * shown_feet.leap_height(); }

}  // namespace tuft::house
