// Every thing of the catalogue with its painter.
#pragma once
#include "den/art/thing.h"

namespace tuft::den {

const ThingArt& art_of(ThingId id);

}  // namespace tuft::den
