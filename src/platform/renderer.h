// The renderer shows draw lists: it draws them on the GPU, into the window or into a texture. open_window() in
// platform/window.h starts the renderer.
//
// Draw lists can also be built while no window is open, but textures stay empty then.
#pragma once
#include <span>

#include "platform/draw_list.h"
#include "platform/image.h"

namespace tuft {

struct FrameCost {
    int draw_calls = 0, vertices = 0;
};

// Draws a frame: fills the window with the colour `ground`, and then draws the lists in their order. Call present() in
// platform/window.h to show the frame.
void render_frame(std::span<const DrawList* const> lists, Colour ground);
FrameCost last_frame_cost();
// Returns the last frame as an image.
Image screenshot();

// Returns a number that changes each time the GPU is opened, or 0 while it is closed. Earlier textures are lost then,
// so caches of textures have to compare this number.
int gpu_generation();
// Returns how many textures, buffers and other objects exist on the GPU. Tests use this to find leaks.
int gpu_object_count();

}  // namespace tuft
