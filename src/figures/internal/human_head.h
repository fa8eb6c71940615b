// The human's head, seated or on its feet, from all sides. Head units around its middle: whoever draws it scales by HUMAN_HEAD.
#pragma once
#include "figures/human.h"
#include "figures/internal/human_shapes.h"

namespace tuft {

inline constexpr double HUMAN_HEAD = 1.2;

struct HumanHead {
    HumanLook look;
    HumanMood mood = HumanMood::relaxed;
    double gaze = 0;         // −1 to 1
    bool blink = false;
    bool asleep = false;     // whatever its mood
    bool is_waking = false;  // and about to wake: its lids are flat
    double lids_closed = 0;  // how far the lids have sunk over open eyes, 0 to 1
    double yawn = 0;         // 0 to 1: how far the mouth is open, whatever its mood
    double blush = 0;        // 0 to 1: warm cheeks

    uint64_t key() const;
};
// The hair that hangs behind head and shoulders, and all that is in front of it.
void draw_human_back_hair(Ctx& c, const HumanLook& look);
void draw_human_head(Ctx& c, const HumanHead& h);

// From behind.
void draw_human_head_behind(Ctx& c, const HumanLook& look);

// Facing right.
void draw_human_back_hair_side(Ctx& c, const HumanLook& look);
void draw_human_head_side(Ctx& c, const HumanHead& h);

}  // namespace tuft
