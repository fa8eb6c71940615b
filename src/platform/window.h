// The window, its clock of frames and what comes in from outside.
#pragma once
#include <cstdint>
#include <string>
#include <variant>
#include <vector>

#include "base/geometry.h"

namespace tuft {

// Positions are in window pixels; `at_ms` is when it happened, on the monotonic clock. The left mouse button is finger 0.
struct TouchEvent {
    enum Phase : uint8_t { down, move, up, cancel } phase = down;
    int finger = 0;
    Vec2 at;
    double at_ms = 0;
    bool mouse = false;
};
struct WheelEvent { Vec2 at; double by = 0; };  // notches; away from the player is positive
struct HoverEvent { Vec2 at; };                 // a mouse that presses nothing
struct KeyEvent { std::string key; bool down = true, repeat = false; };  // "Escape", "ArrowLeft", " ", "z", "Backspace", "Enter"
struct TextInputEvent { std::string text; };
struct ResizeEvent {};
struct BackEvent {};                      // the phone's back button; Alt+Left on a desktop
struct FocusEvent { bool on = true; };
struct SuspendEvent { bool on = true; };  // the phone put the game aside, or brought it back
struct SoundDeviceEvent {};               // one has come or gone: a headset, say
struct QuitEvent {};
using Event = std::variant<TouchEvent, WheelEvent, HoverEvent, KeyEvent, TextInputEvent, ResizeEvent, BackEvent, FocusEvent, SuspendEvent,
                           SoundDeviceEvent, QuitEvent>;

struct SafeMargins { int left = 0, top = 0, right = 0, bottom = 0; };  // pixels that a notch or a rounded corner covers

// Players can't make it narrower or lower: its view would become endlessly long, and a frame of it take seconds.
inline constexpr int SMALLEST_WINDOW = 100, LARGEST_WINDOW = 8192;

struct WindowOptions {
    int w = 540, h = 960;
    bool grows = false;      // on a large screen it opens larger, in the same proportions
    bool offscreen = false;  // no display needed; nothing is shown, everything is drawn
    std::string title = "Tuftwick";
};

// False where no window can be had; the reason is logged.
bool open_window(const WindowOptions& options);
void close_window();
void resize_window(int w, int h);  // in pixels when offscreen

int window_width();   // pixels
int window_height();
bool window_hidden();  // minimised, or put away: nobody sees what is drawn
SafeMargins safe_margins();
void set_safe_margins(SafeMargins margins);  // for the outside driver

// What happened since the last call, oldest first. Waits up to wait_ms when nothing has.
std::vector<Event> poll_events(int wait_ms = 0);
void ask_to_quit();              // brings a QuitEvent, as if the player had closed the window
void show_keyboard(bool on);     // the phone's, while a text field is focused
void show_hand_cursor(bool on);  // the mouse's pointer becomes a pointing hand
void set_clipboard(const std::string& text);
void show_message(const std::string& text);  // in a box of the system's, until the player has read it; needs no window

// Brings the rendered frame to the screen and waits so that no more than 60 are shown a second.
void present();

}  // namespace tuft
