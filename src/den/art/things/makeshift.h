// Beds that used to be something else, or still are.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void drip_sink_bed(Ctx& c, const Box& box, const Show& show);
void toes_slipper_bed(Ctx& c, const Box& box, const Show& show);
void toes_tiny_duvet(Ctx& c, const Box& box, const Show& show);
void sausage_dog_excluder(Ctx& c, const Box& box, const Show& show);
void keyboard_bed(Ctx& c, const Box& box, const Show& show);
void fence_perch(Ctx& c, const Box& box, const Show& show);
void hidey_table(Ctx& c, const Box& box, const Show& show);
void bc_towel_pile(Ctx& c, const Box& box, const Show& show);
void bc_dryer_bed(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt MAKESHIFT[] = {
    {"drip_sink_bed",        drip_sink_bed},
    {"toes_slipper_bed",     toes_slipper_bed},
    {"toes_tiny_duvet",      toes_tiny_duvet, ALIVE},
    {"sausage_dog_excluder", sausage_dog_excluder, ALIVE},
    {"keyboard_bed",         keyboard_bed, ALIVE},
    {"fence_perch",          fence_perch, ALIVE},
    {"hidey_table",          hidey_table},
    {"bc_towel_pile",        bc_towel_pile},
    {"bc_dryer_bed",         bc_dryer_bed},
};

}  // namespace tuft::den
