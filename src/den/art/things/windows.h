// The den's windows: the sky moves behind them, and birds visit.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void window(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt WINDOWS[] = {
    {"window", window, ANIMATED},
};

}  // namespace tuft::den
