// The places in the house where the Fip can nap: on furniture, in baskets, and on the floor in front of windows.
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
    const daily::NapSpot* spot;    // the kind of place, such as "h_sofa"; the album has a sticker for each kind
    std::string id;                // the kind's id, and the id of the piece or window: "h_sofa:lounge.sofa"
    const Room* room;
    const Piece* piece = nullptr;  // nullptr in front of a window
    Cell cell;                     // the cell in front of the window, or the piece's north-western cell
    Vec2 fip_feet;                 // the place of the Fip's feet during a nap here, in units of the house

    // Returns whether the Fip can nap here under this sky. In front of a window, the Fip only naps in the sun.
    bool is_usable_under(const SkyState& sky) const { return piece || is_sunny(sky); }
    static bool is_sunny(const SkyState& sky) {
        return sky.sun_progress && !sky.weather.rain && !sky.weather.snow && sky.light > 0.5;
    }
};
std::vector<NapPlace> find_nap_places(const HouseMap& map);

}  // namespace tuft::house
