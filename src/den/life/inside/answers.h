// Things that answer when the Fip plays with them: they bob, roll away, call birds.
#pragma once
#include "den/life/world.h"

namespace tuft::den {

void push(DenWorld& world, Push what, double k);
void step_things(DenWorld& world, double dt);

}  // namespace tuft::den
