// What sways on strings and threads before the wall.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void racing_pennants(Ctx& c, const Box& box, const Show& show);
void pompom_garland(Ctx& c, const Box& box, const Show& show);
void fairy_lights(Ctx& c, const Box& box, const Show& show);
void ribbon_streamer(Ctx& c, const Box& box, const Show& show);
void prism_catcher(Ctx& c, const Box& box, const Show& show);
void cloud_mobile(Ctx& c, const Box& box, const Show& show);
void butterfly_mobile(Ctx& c, const Box& box, const Show& show);
void disco_ball(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt GARLANDS[] = {
    {"racing_pennants",  racing_pennants, ALIVE},
    {"pompom_garland",   pompom_garland, ALIVE},
    {"fairy_lights",     fairy_lights, ALIVE | LIT},
    {"ribbon_streamer",  ribbon_streamer, ALIVE},
    {"prism_catcher",    prism_catcher, ALIVE},
    {"cloud_mobile",     cloud_mobile, ALIVE},
    {"butterfly_mobile", butterfly_mobile, ALIVE},
    {"disco_ball",       disco_ball, ALIVE},
};

}  // namespace tuft::den
