// How things react when the Fip plays with them: they bob, roll away or call birds to the window.
#pragma once
#include "den/simulation/world.h"

namespace tuft::den {

// Makes the thing that the Fip is using react. The normal `strength` is 1.
void start_reaction(DenWorld& world, Reaction reaction, double strength);
// Advances the movements of all things, and of the birds at the windows, by `dt` seconds.
void step_things(DenWorld& world, double dt);

}  // namespace tuft::den
