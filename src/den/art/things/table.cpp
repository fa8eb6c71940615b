#include "den/art/things/table.h"

#include <algorithm>
#include <array>
#include <span>

// ---- the families, one line each
#include "den/art/things/beds.h"
#include "den/art/things/bowls.h"
#include "den/art/things/cardboard.h"
#include "den/art/things/curios.h"
#include "den/art/things/furniture.h"
#include "den/art/things/garlands.h"
#include "den/art/things/keepsakes.h"
#include "den/art/things/lamps.h"
#include "den/art/things/makeshift.h"
#include "den/art/things/nests.h"
#include "den/art/things/plants.h"
#include "den/art/things/playthings.h"
#include "den/art/things/rugs.h"
#include "den/art/things/wall.h"
#include "den/art/things/windows.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

static constexpr std::span<const ThingArt> FAMILIES[] = {
    BEDS,
    BOWLS,
    CARDBOARD_BOXES,
    CURIOS,
    FURNITURE,
    GARLANDS,
    KEEPSAKES,
    LAMPS,
    MAKESHIFT,
    NESTS,
    PLANTS,
    PLAYTHINGS,
    RUGS,
    WALL,
    WINDOWS,
};

static constexpr auto PAINTERS = [] {
    std::array<const ThingArt*, DEN_CATALOGUE.size()> all{};
    for (const std::span<const ThingArt> family : FAMILIES)
        for (const ThingArt& art : family) all[art.id.index()] = &art;
    return all;
}();

static_assert([] {
    std::array<bool, DEN_CATALOGUE.size()> painted{};
    for (const std::span<const ThingArt> family : FAMILIES)
        for (const ThingArt& art : family) painted[art.id.index()] = true;
    return std::ranges::all_of(painted, std::identity());
}(), "a thing of the catalogue has no painter: add it to its family");

const ThingArt& art_of(ThingId id) { return *PAINTERS[id.index()]; }

}  // namespace tuft::den
