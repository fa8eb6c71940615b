// The human's head on its pillow: awake, drowsy, asleep, restless, snoring.
#pragma once
#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

struct HumanInBed {
    HumanLook look = {};
    double restlessness = 0;  // 0 to 1: over a half it frowns, and its lids are flat
    double snore_mouth = 0;   // 0 to 1: how far the mouth is open
    double lids_closed = 1;   // 1: asleep; below, how far its lids have sunk while it looks at us and smiles
    bool blink = false;
    double yawn = 0;          // 0 to 1: how far the mouth is open
    double blush = 0;         // 0 to 1: warm cheeks
    double tilt = 0;          // radians
};
// `middle` of the head. A duvet covers all but the shoulders.
void draw_human_in_bed(Ctx& c, const HumanInBed& sleeper, Vec2 middle);

}  // namespace tuft
