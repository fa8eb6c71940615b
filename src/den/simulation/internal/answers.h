// Things that react when the Fip plays with them: they bob, roll away, call birds.
#pragma once
#include "den/simulation/world.h"

namespace tuft::den {

void start_reaction(DenWorld& world, Reaction what, double strength);
void step_things(DenWorld& world, double dt);

}  // namespace tuft::den
