// The table of all painters.
#pragma once
#include "den/art/thing.h"

namespace tuft::den {

// Returns how a thing is painted.
const ThingArt& art_of(ThingId id);

}  // namespace tuft::den
