// The human's head and shoulders in bed, for mini-games that take place at night. The caller draws the pillow and the
// duvet.
#pragma once
#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

struct HumanInBed {
    HumanLook look = {};
    double restlessness = 0;  // how close the sleeper is to waking up, 0 to 1; above 0.5 the sleeper frowns
    double snore_mouth = 0;   // how far the mouth of a sleeper opens to snore, 0 to 1
    double lids_closed = 1;   // how far the eyes are closed, 0 to 1; the human is asleep at 1, and drowsy below that
    bool blink = false;
    double yawn = 0;          // how far the mouth opens to yawn, 0 to 1
    double blush = 0;         // how red the cheeks are, 0 to 1
    double tilt = 0;          // angle of the head in radians
};
void draw_human_in_bed(Ctx& c, const HumanInBed& options, Vec2 head_centre);

}  // namespace tuft
