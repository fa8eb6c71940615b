// Rugs and blankets. They lie flat under everything else, a finger thick.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void rug_small(Ctx& c, const Box& box, const Show& show);
void rug_big(Ctx& c, const Box& box, const Show& show);
void knead_blanket(Ctx& c, const Box& box, const Show& show);
void stripe_rug(Ctx& c, const Box& box, const Show& show);
void knitted_blanket(Ctx& c, const Box& box, const Show& show);
void sunbeam_rug(Ctx& c, const Box& box, const Show& show);
void keycap_rug(Ctx& c, const Box& box, const Show& show);
void diz_ize_rug(Ctx& c, const Box& box, const Show& show);
void rug_hidey(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt RUGS[] = {
    {"rug_small",       rug_small},
    {"rug_big",         rug_big},
    {"knead_blanket",   knead_blanket},
    {"stripe_rug",      stripe_rug},
    {"knitted_blanket", knitted_blanket},
    {"sunbeam_rug",     sunbeam_rug, ALIVE},
    {"keycap_rug",      keycap_rug},
    {"diz_ize_rug",     diz_ize_rug, ALIVE},
    {"rug_hidey",       rug_hidey},
};

}  // namespace tuft::den
