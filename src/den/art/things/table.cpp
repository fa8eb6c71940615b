#include "den/art/things/table.h"

#include <array>
#include <span>

// ---- the families, one line each
#include "den/art/things/playthings.h"
#include "den/art/things/rugs.h"
#include "den/art/things/windows.h"

namespace tuft::den {

static constexpr std::span<const ThingArt> FAMILIES[] = {
    RUGS,
    PLAYTHINGS,
    WINDOWS,
};

static constexpr auto PAINTERS = [] {
    std::array<const ThingArt*, DEN_CATALOGUE.size()> all{};
    for (const std::span<const ThingArt> family : FAMILIES)
        for (const ThingArt& art : family) all[art.id.index()] = &art;
    return all;
}();

const ThingArt* art_of(ThingId id) { return PAINTERS[id.index()]; }

}  // namespace tuft::den
