// Painters of the decorations that hang and sway in front of the wall: garlands, fairy lights, mobiles, the disco ball.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// The painters share one signature, even where a painter ignores the box, because `GARLANDS`
// stores them as interchangeable entries.
void racing_pennants(Ctx& c, const Box& box, const DrawState& state);
void pompom_garland(Ctx& c, const Box& box, const DrawState& state);
void fairy_lights(Ctx& c, const Box& box, const DrawState& state);
void ribbon_streamer(Ctx& c, const Box& box, const DrawState& state);
void prism_catcher(Ctx& c, const Box& box, const DrawState& state);
void cloud_mobile(Ctx& c, const Box& box, const DrawState& state);
void butterfly_mobile(Ctx& c, const Box& box, const DrawState& state);
void disco_ball(Ctx& c, const Box& box, const DrawState& state);

// Pairs each name with its painter and flags. Each entry is `ANIMATED`, as its painter reads the
// running time. Only the fairy lights add `LIT`: their painter draws a glow that depends on how
// dark the sky is.
inline constexpr ThingArt GARLANDS[] = {
    {"racing_pennants",  racing_pennants, ANIMATED},
    {"pompom_garland",   pompom_garland, ANIMATED},
    {"fairy_lights",     fairy_lights, ANIMATED | LIT},
    {"ribbon_streamer",  ribbon_streamer, ANIMATED},
    {"prism_catcher",    prism_catcher, ANIMATED},
    {"cloud_mobile",     cloud_mobile, ANIMATED},
    {"butterfly_mobile", butterfly_mobile, ANIMATED},
    {"disco_ball",       disco_ball, ANIMATED},
};

}  // namespace tuft::den
