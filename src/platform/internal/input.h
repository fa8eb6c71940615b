// Turns what SDL tells into the game's events.
#pragma once
#include <SDL2/SDL_events.h>

#include <array>
#include <vector>

#include "platform/window.h"

namespace tuft {

struct Input {
    Vec2 window;         // pixels
    double density = 1;  // pixels for each of SDL's window units
    std::vector<Event> waiting;
    bool suspending = false;
    bool uncovered = false;  // the window's picture may be gone
    bool new_gpu = false;    // the phone took the GPU's memory and has given another

    void take(const SDL_Event& event);

private:
    struct Finger {
        SDL_FingerID id = 0;
        bool down = false;
        Vec2 at;
    };
    void touch(TouchEvent::Phase phase, size_t finger, Vec2 at, Uint32 stamp);
    void touched(const SDL_TouchFingerEvent& event, TouchEvent::Phase phase);
    void mouse(const SDL_MouseButtonEvent& event);
    void key(const SDL_KeyboardEvent& event);
    void lift_all(Uint32 stamp);

    std::array<Finger, 10> fingers_;
    bool mouse_down_ = false;
};

// The name of a key as pages know it: "Escape", "ArrowLeft", " ", "z". Empty for keys without one.
std::string key_name(SDL_Keycode code);

}  // namespace tuft
