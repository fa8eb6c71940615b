// Painters of the toys.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

// Declares one painter for each toy and lists them all in a constant table, which pairs a text key
// with the painter and its flags. The painters share one signature, so a single table type can
// hold them and a caller can draw a toy through its row without naming the function.
void toy_yarn(Ctx& c, const Box& box, const DrawState& state);
void drip_duck(Ctx& c, const Box& box, const DrawState& state);
void toes_sock_toy(Ctx& c, const Box& box, const DrawState& state);
void bc_odd_sock(Ctx& c, const Box& box, const DrawState& state);
void windup_mouse(Ctx& c, const Box& box, const DrawState& state);
void felt_mouse(Ctx& c, const Box& box, const DrawState& state);
void plush_dustbunny(Ctx& c, const Box& box, const DrawState& state);
void toy_hoover(Ctx& c, const Box& box, const DrawState& state);
void yarn_ball_set(Ctx& c, const Box& box, const DrawState& state);
void glow_ball(Ctx& c, const Box& box, const DrawState& state);
void crinkle_toy(Ctx& c, const Box& box, const DrawState& state);
void feather_spring(Ctx& c, const Box& box, const DrawState& state);
void wand_stand(Ctx& c, const Box& box, const DrawState& state);
void toy_laptop(Ctx& c, const Box& box, const DrawState& state);

// A new toy needs both a declaration above and a row here, since the compiler doesn't notice a
// painter without a row. It doesn't check the spelling of a key either, only that of the painter
// beside it. Flags are combined with `|`: `glow_ball` is the only row that adds LIT to ANIMATED.
// The array's length follows from its rows, and `inline` gives all source files that include this
// header the same table.
inline constexpr ThingArt PLAYTHINGS[] = {
    {"toy_yarn",        toy_yarn, ANIMATED},
    {"drip_duck",       drip_duck, ANIMATED},
    {"toes_sock_toy",   toes_sock_toy, ANIMATED},
    {"bc_odd_sock",     bc_odd_sock, ANIMATED},
    {"windup_mouse",    windup_mouse, ANIMATED},
    {"felt_mouse",      felt_mouse, ANIMATED},
    {"plush_dustbunny", plush_dustbunny, ANIMATED},
    {"toy_hoover",      toy_hoover, ANIMATED},
    {"yarn_ball_set",   yarn_ball_set, ANIMATED},
    {"glow_ball",       glow_ball, ANIMATED | LIT},
    {"crinkle_toy",     crinkle_toy, ANIMATED},
    {"feather_spring",  feather_spring, ANIMATED},
    {"wand_stand",      wand_stand, ANIMATED},
    {"toy_laptop",      toy_laptop, ANIMATED},
};

}  // namespace tuft::den
