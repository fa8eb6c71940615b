// Painters of unusual beds, such as a sink, a slipper, a keyboard and a dryer.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// All nine painters share one parameter list, so that each fits the same column of MAKESHIFT; they
// must be declared before it.
void drip_sink_bed(Ctx& c, const Box& box, const DrawState& state);
void toes_slipper_bed(Ctx& c, const Box& box, const DrawState& state);
void toes_tiny_duvet(Ctx& c, const Box& box, const DrawState& state);
void sausage_dog_excluder(Ctx& c, const Box& box, const DrawState& state);
void keyboard_bed(Ctx& c, const Box& box, const DrawState& state);
void fence_perch(Ctx& c, const Box& box, const DrawState& state);
void hidey_table(Ctx& c, const Box& box, const DrawState& state);
void bc_towel_pile(Ctx& c, const Box& box, const DrawState& state);
void bc_dryer_bed(Ctx& c, const Box& box, const DrawState& state);

// Ties a name to its painter, so a new painter needs a row here as well as a declaration. Rows
// without ANIMATED, such as hidey_table, leave that third value at its default. As the array is
// inline, the sources that include this header share one copy.
inline constexpr ThingArt MAKESHIFT[] = {
    {"drip_sink_bed",        drip_sink_bed},
    {"toes_slipper_bed",     toes_slipper_bed},
    {"toes_tiny_duvet",      toes_tiny_duvet, ANIMATED},
    {"sausage_dog_excluder", sausage_dog_excluder, ANIMATED},
    {"keyboard_bed",         keyboard_bed, ANIMATED},
    {"fence_perch",          fence_perch, ANIMATED},
    {"hidey_table",          hidey_table},
    {"bc_towel_pile",        bc_towel_pile},
    {"bc_dryer_bed",         bc_dryer_bed},
};

}  // namespace tuft::den
