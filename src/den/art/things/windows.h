// The painter of the den's window, with the moving sky and the visiting birds behind its glass.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void window(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt WINDOWS[] = {
    {"window", window, ANIMATED},
};

}  // namespace tuft::den
