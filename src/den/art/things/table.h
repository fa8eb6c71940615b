// Finds the painter of each thing in the den.
#pragma once
#include "den/art/thing.h"

namespace tuft::den {

// Returns the painter of a thing, and what its picture depends on.
const ThingArt& art_of(ThingId id);

}  // namespace tuft::den
