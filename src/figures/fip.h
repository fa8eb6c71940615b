// Draws the Fip in any look and pose: from either side, from the front, or in the middle of a turn.
//
//     draw_fip(c, {.look = save.fip_look(), .x = 270, .y = 800, .pose = FipPose::sit, .t = clock});
//
// The picture depends only on these options. draw_fip remembers nothing from frame to frame. For a Fip that moves
// smoothly from one pose to the next, use FipFigure (figures/fip_figure.h).
#pragma once
#include <optional>
#include <string_view>

#include "canvas/ctx.h"
#include "rules/fip_options.h"

namespace tuft {

// Draws the Fip. Keeps the context's state and transform, but replaces its current path.
void draw_fip(Ctx& c, const FipOptions& options);

// Draws the Fip asleep and curled up. (x, y) is the point on the ground under its middle. Its head is on the left, or
// on the right if dir is −1. t is a clock in seconds, for breathing.
void draw_curled_fip(Ctx& c, double x, double y, const FipLook& look, double t, int dir, double scale);

// Returns a key for cached drawings of this look. Looks that differ only in name or trait have the same key.
uint64_t fip_look_key(const FipLook& look);

}  // namespace tuft
