// Every thing of the catalogue with its painter.
#pragma once
#include "den/art/thing.h"

namespace tuft::den {

// Nothing for a thing that has no painter yet.
const ThingArt* art_of(ThingId id);

}  // namespace tuft::den
