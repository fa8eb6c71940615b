// Draws the human's head from the front, from the side and from behind. The head has its own units, with (0, 0) at its
// centre: the caller scales the context by HUMAN_HEAD first.
#pragma once
#include "figures/human.h"
#include "figures/internal/human_shapes.h"

namespace tuft {

inline constexpr double HUMAN_HEAD = 1.2;

struct HumanHead {
    HumanLook look;
    HumanMood mood = HumanMood::relaxed;
    double gaze = 0;         // direction of the eyes, −1 to 1
    bool blink = false;
    bool asleep = false;     // closes eyes and mouth in any mood
    bool is_waking = false;  // whether a sleeping human is about to wake up; the closed lids are then straight
    double lids_closed = 0;  // how far the lids of drowsy eyes are closed, 0 to 1
    double yawn = 0;         // how far the mouth is open to yawn, 0 to 1; above 0, the mood doesn't change the mouth
    double blush = 0;        // how red the cheeks are, 0 to 1

    // Returns a key for cached drawings of this head.
    uint64_t key() const;
};

// Draw the head from the front. Call draw_human_back_hair first, then draw the shoulders, and then the head.
void draw_human_back_hair(Ctx& c, const HumanLook& look);
void draw_human_head(Ctx& c, const HumanHead& head);

// Draws the head from behind.
void draw_human_head_behind(Ctx& c, const HumanLook& look);

// Draw the head from the side, facing right. Call draw_human_back_hair_side first.
void draw_human_back_hair_side(Ctx& c, const HumanLook& look);
void draw_human_head_side(Ctx& c, const HumanHead& head);

}  // namespace tuft
