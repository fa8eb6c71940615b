// The Fip, drawn live: in any look, twenty poses, from both sides and in the middle of a turn.
//
//     draw_fip(c, {.look = save.fip_look(), .x = 270, .y = 800, .pose = FipPose::sit, .t = clock});
//
// A pose is drawn from the clock `t` and the few numbers beside it: whoever moves the Fip keeps no drawing state.
#pragma once
#include <optional>
#include <string_view>

#include "canvas/ctx.h"
#include "rules/fip_options.h"

namespace tuft {

// Draws the Fip. State and transform of the context stay as they were; its path doesn't.
void draw_fip(Ctx& c, const FipOptions& o);

// The Fip asleep, curled up around (x, y) with its head at the left; dir −1 has it at the right.
void draw_curled_fip(Ctx& c, double x, double y, const FipLook& look, double t, int dir, double s);

// Equal for looks that are drawn alike, whatever their names: for the keys of recordings.
uint64_t fip_look_key(const FipLook& look);

}  // namespace tuft
