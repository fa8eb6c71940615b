#include "den/art/things/table.h"

#include <algorithm>
#include <array>
#include <span>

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

// The tables from all headers in this folder.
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

// The rows of these tables, in the order of the catalogue. A thing without a row would have a nullptr here.
static constexpr auto ART_BY_THING = [] {
    std::array<const ThingArt*, DEN_CATALOGUE.size()> rows{};
    for (const std::span<const ThingArt> family : FAMILIES)
        for (const ThingArt& art : family) rows[art.id.index()] = &art;
    return rows;
}();
// Returns whether the catalogue has a thing without a row. This doesn't use ART_BY_THING, because a build with
// sanitizers can't compare pointers with nullptr at compile time.
static constexpr bool lacks_painters() {
    std::array<bool, DEN_CATALOGUE.size()> has_row{};
    for (const std::span<const ThingArt> family : FAMILIES)
        for (const ThingArt& art : family) has_row[art.id.index()] = true;
    return std::ranges::find(has_row, false) != has_row.end();
}
static_assert(!lacks_painters(),
              "every thing in DEN_CATALOGUE needs a painter: "
              "add a row to a table in one of the headers in den/art/things");

const ThingArt& art_of(ThingId id) { return *ART_BY_THING[id.index()]; }

}  // namespace tuft::den
