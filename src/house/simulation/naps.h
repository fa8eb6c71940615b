// Where the Fip can nap in the house: on furniture, in baskets, and under windows that the sun shines through.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "house/simulation/map.h"
#include "rules/daily/presents.h"
#include "rules/world/weather.h"

namespace tuft::house {

struct NapPlace {
    const daily::NapSpot* spot;
    std::string id;                // "h_sofa:lounge.sofa"
    const Room* room;
    const Piece* piece = nullptr;  // none under a window
    Cell cell;                     // under the window, or the piece's first one
    Vec2 fip_feet;                 // where it lies, in units

    bool is_usable_under(const SkyState& sky) const { return piece || is_sunny(sky); }
    static bool is_sunny(const SkyState& sky) { return sky.sun_progress && !sky.weather.rain && !sky.weather.snow && sky.light > 0.5; }
};
std::vector<NapPlace> find_nap_places(const HouseMap& map);

}  // namespace tuft::house
