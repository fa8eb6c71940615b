// Translates SDL's events into the game's.
#pragma once
#include <SDL2/SDL_events.h>

#include <array>
#include <vector>

#include "platform/window.h"

namespace tuft {

struct Input {
    Vec2 window_size;    // pixels
    double density = 1;  // pixels per screen unit; SDL reports the mouse's position in screen units

    // Translates an event, and appends the result to `events`. For some events of the system, sets one of the flags
    // below instead.
    void handle(const SDL_Event& event);

    std::vector<Event> events;     // events that poll_events hasn't returned yet
    bool is_suspending = false;    // the phone is putting the game into the background, and may stop it soon
    bool is_picture_lost = false;  // the window was uncovered, and may need its picture again
    bool is_gpu_reset = false;     // the phone has closed the GPU and opened it again

private:
    struct Finger {
        SDL_FingerID id = 0;
        bool is_down = false;
        Vec2 at;
    };
    void add_touch(TouchEvent::Phase phase, size_t finger, Vec2 at, Uint32 timestamp);
    void handle_finger(const SDL_TouchFingerEvent& event, TouchEvent::Phase phase);
    void handle_mouse_button(const SDL_MouseButtonEvent& event);
    void handle_mouse_motion(const SDL_MouseMotionEvent& event);
    void handle_wheel(const SDL_MouseWheelEvent& event);
    void handle_key(const SDL_KeyboardEvent& event);
    void handle_window(const SDL_WindowEvent& event);
    void cancel_touches(Uint32 timestamp);

    std::array<Finger, 10> fingers_;
    bool is_mouse_down_ = false;  // whether the left button is down; the mouse then counts as finger 0
};

// Returns the name of a key in a KeyEvent, or an empty string if it has none.
std::string key_name(SDL_Keycode code);

}  // namespace tuft
