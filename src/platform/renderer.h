// The GPU's side: replays command lists into the window or into a texture. One renderer is open at a time, by platform/window.h.
#pragma once
#include <span>

#include "platform/draw_list.h"
#include "platform/image.h"

namespace tuft {

struct FrameCost {
    int draw_calls = 0, vertices = 0;
};

// Shows the lists, the first one at the bottom, on `ground`. The frame appears when the window presents.
void render_frame(std::span<const DrawList* const> lists, Colour ground);
// What the last frame cost.
FrameCost last_frame_cost();
// The picture of the last frame, as the window shows it.
Image screenshot();
// Another number for each GPU that was opened: textures don't outlive theirs, so whoever keeps some looks here. 0 while none is open: lists
// can be built all the same, textures stay empty.
int gpu_generation();
// Objects alive on the GPU: textures, buffers and targets. For tests that look for leaks.
int gpu_objects();

}  // namespace tuft
