// The renderer draws command lists on the GPU, into the window or into a texture. open_window (platform/window.h)
// starts it.
//
// While no window is open, command lists can be built all the same, and textures stay empty.
#pragma once
#include <span>

#include "platform/draw_list.h"
#include "platform/image.h"

namespace tuft {

struct FrameCost {
    int draw_calls = 0, vertices = 0;
};

// Draws a frame: `ground` fills the window, then the lists follow from the bottom to the top. present() in window.h
// brings it to the screen.
void render_frame(std::span<const DrawList* const> lists, Colour ground);
FrameCost last_frame_cost();
// Returns the last frame as an image.
Image screenshot();

// Returns a number that changes each time the GPU is opened, or 0 while it is closed. Textures are lost then, so caches
// of them compare it.
int gpu_generation();
// Returns how many textures, buffers and other objects exist on the GPU. Tests use this to find leaks.
int gpu_object_count();

}  // namespace tuft
