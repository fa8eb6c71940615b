#include "house/simulation/fip.h"

namespace tuft::house {

static constexpr double HIGH_HOP = 18, LOW_HOP = 9;

Cell HouseFip::cell() const { return walking() ? path.front() : Cell{int(std::floor(at.x + 0.5)), int(std::floor(at.y + 0.5))}; }

Vec2 HouseFip::stands() const { return middle_of(at) + Vec2{0, 13}; }

Vec2 HouseFip::feet() const {
    if (!nap) return stands();
    return nap->hops() ? nap->place->at + (stands() - nap->place->at) * (-nap->t / Nap::HOP) : nap->place->at;
}

double HouseFip::lift() const { return nap && nap->hops() ? HIGH_HOP * std::sin(-PI * nap->t / Nap::HOP) : LOW_HOP * shown_feet.arc(); }

}  // namespace tuft::house
