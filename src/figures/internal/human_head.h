// The human's head, seated or on its feet, from all sides. Head units around its middle: whoever draws it scales by HUMAN_HEAD.
#pragma once
#include "figures/human.h"
#include "figures/internal/human_shapes.h"

namespace tuft {

inline constexpr double HUMAN_HEAD = 1.2;

struct HumanHead {
    HumanLook look;
    HumanMood mood = HumanMood::relaxed;
    double gaze = 0;      // −1 to 1
    bool blink = false;
    bool asleep = false;  // whatever its mood
    bool tense = false;   // and about to wake: its lids are flat
    double lid = 0;       // how far the lids have sunk over open eyes, 0 to 1
    double yawn = 0;      // 0 to 1: how far the mouth is open, whatever its mood
    double rosy = 0;      // 0 to 1: warm cheeks

    uint64_t key() const;
};
// The hair that hangs behind head and shoulders, and all that is in front of it.
void human_back_hair(Ctx& c, const HumanLook& look);
void draw_human_head(Ctx& c, const HumanHead& h);

// From behind.
void draw_human_head_behind(Ctx& c, const HumanLook& look);

// Facing right.
void human_back_hair_aside(Ctx& c, const HumanLook& look);
void draw_human_head_aside(Ctx& c, const HumanHead& h);

}  // namespace tuft
