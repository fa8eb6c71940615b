// Toys: what the Fip bats about, and two that it only stares at.
#pragma once
#include "den/art/thing.h"
#include "rules/den/catalogue.h"

namespace tuft::den {

void toy_yarn(Ctx& c, const Box& box, const Show& show);
void drip_duck(Ctx& c, const Box& box, const Show& show);
void toes_sock_toy(Ctx& c, const Box& box, const Show& show);
void bc_odd_sock(Ctx& c, const Box& box, const Show& show);
void windup_mouse(Ctx& c, const Box& box, const Show& show);
void felt_mouse(Ctx& c, const Box& box, const Show& show);
void plush_dustbunny(Ctx& c, const Box& box, const Show& show);
void toy_hoover(Ctx& c, const Box& box, const Show& show);
void yarn_ball_set(Ctx& c, const Box& box, const Show& show);
void glow_ball(Ctx& c, const Box& box, const Show& show);
void crinkle_toy(Ctx& c, const Box& box, const Show& show);
void feather_spring(Ctx& c, const Box& box, const Show& show);
void wand_stand(Ctx& c, const Box& box, const Show& show);
void toy_laptop(Ctx& c, const Box& box, const Show& show);

inline constexpr ThingArt PLAYTHINGS[] = {
    {"toy_yarn",        toy_yarn, ALIVE},
    {"drip_duck",       drip_duck, ALIVE},
    {"toes_sock_toy",   toes_sock_toy, ALIVE},
    {"bc_odd_sock",     bc_odd_sock, ALIVE},
    {"windup_mouse",    windup_mouse, ALIVE},
    {"felt_mouse",      felt_mouse, ALIVE},
    {"plush_dustbunny", plush_dustbunny, ALIVE},
    {"toy_hoover",      toy_hoover, ALIVE},
    {"yarn_ball_set",   yarn_ball_set, ALIVE},
    {"glow_ball",       glow_ball, ALIVE | LIT},
    {"crinkle_toy",     crinkle_toy, ALIVE},
    {"feather_spring",  feather_spring, ALIVE},
    {"wand_stand",      wand_stand, ALIVE},
    {"toy_laptop",      toy_laptop, ALIVE},
};

}  // namespace tuft::den
