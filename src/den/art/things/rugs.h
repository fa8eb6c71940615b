// Painters of the rugs and blankets. They lie flat on the floor, below everything else. Players can turn most of them
// by 90 degrees, so a painter must be able to fill both a wide and a deep box.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void rug_small(Ctx& c, const Box& box, const DrawState& state);
void rug_big(Ctx& c, const Box& box, const DrawState& state);
void knead_blanket(Ctx& c, const Box& box, const DrawState& state);
void stripe_rug(Ctx& c, const Box& box, const DrawState& state);
void knitted_blanket(Ctx& c, const Box& box, const DrawState& state);
void sunbeam_rug(Ctx& c, const Box& box, const DrawState& state);
void keycap_rug(Ctx& c, const Box& box, const DrawState& state);
void diz_ize_rug(Ctx& c, const Box& box, const DrawState& state);
void rug_hidey(Ctx& c, const Box& box, const DrawState& state);

inline constexpr ThingArt RUGS[] = {
    {"rug_small",       rug_small},
    {"rug_big",         rug_big},
    {"knead_blanket",   knead_blanket},
    {"stripe_rug",      stripe_rug},
    {"knitted_blanket", knitted_blanket},
    {"sunbeam_rug",     sunbeam_rug, ANIMATED},
    {"keycap_rug",      keycap_rug},
    {"diz_ize_rug",     diz_ize_rug, ANIMATED},
    {"rug_hidey",       rug_hidey},
};

}  // namespace tuft::den
