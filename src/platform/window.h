// The game's window, and the player's input.
#pragma once
#include <cstdint>
#include <string>
#include <variant>
#include <vector>

#include "base/geometry.h"

namespace tuft {

// ---- Events. All positions are in pixels from the window's upper left corner. ----

// A finger, or the left mouse button, which counts as finger 0.
struct TouchEvent {
    enum Phase : uint8_t { down, move, up, cancel } phase = down;
    int finger = 0;  // 0 to 9; stays the same until the finger is lifted
    Vec2 at;
    double at_ms = 0;  // time of the event, on the clock of steady_ms()
    bool is_mouse = false;
};
struct WheelEvent {
    Vec2 at;
    double notches = 0;  // positive if the wheel turns away from the player
};
// The mouse moved without a pressed button.
struct HoverEvent { Vec2 at; };
struct KeyEvent {
    std::string key;  // "Escape", "ArrowLeft", "Enter", " ", "z"; "SelectAll" for Ctrl+A in a text field
    bool down = true;
    bool repeat = false;  // the key is held down
};
// The player typed or pasted text into a text field.
struct TextInputEvent { std::string text; };
// The size or the safe margins changed, or everything has to be drawn again.
struct ResizeEvent {};
// The phone's back button, or Alt+Left on a desktop.
struct BackEvent {};
struct FocusEvent { bool has_focus = true; };
// The phone put the game into the background, or brought it back.
struct SuspendEvent { bool is_suspended = true; };
// A sound device was connected or removed, such as a headset.
struct SoundDeviceEvent {};
struct QuitEvent {};
using Event = std::variant<TouchEvent, WheelEvent, HoverEvent, KeyEvent, TextInputEvent, ResizeEvent, BackEvent,
                           FocusEvent, SuspendEvent, SoundDeviceEvent, QuitEvent>;

// ---- The window ----

// Limits for the width and the height. In a narrower window, the view would become so high that drawing a frame takes
// seconds.
inline constexpr int MIN_WINDOW_SIDE = 100, MAX_WINDOW_SIDE = 8192;

struct WindowOptions {
    int w = 540, h = 960;    // in screen units, which are pixels if offscreen
    bool may_grow = false;   // opens larger on a large screen, in the same proportions
    bool offscreen = false;  // draws everything, but shows nothing and needs no display
    std::string title = "Tuftwick";
};

// Opens the window and the GPU. Returns false and logs the reason if that fails.
bool open_window(const WindowOptions& options);
void close_window();
void resize_window(int w, int h);  // in the same units as WindowOptions

int window_width();  // pixels
int window_height();
// Returns whether the window is minimised or hidden.
bool is_window_hidden();

// Widths of the window's edges that a notch or rounded corners may cover, in pixels.
struct SafeMargins { int left = 0, top = 0, right = 0, bottom = 0; };
SafeMargins safe_margins();
void set_safe_margins(SafeMargins margins);  // for programs that drive the game

// Returns the events since the last call, oldest first. If there are none, waits for one, but at most wait_ms.
std::vector<Event> poll_events(int wait_ms = 0);
// Sends a QuitEvent, as if the player had closed the window.
void ask_to_quit();

// Shows the rendered frame on the screen. Waits if necessary, so that at most 60 frames are shown in a second, or 10
// while the window is hidden. Doesn't wait while the clock is frozen.
void present();

// ---- The system ----

// Shows or hides the phone's on-screen keyboard, and turns TextInputEvents on or off.
void show_keyboard(bool on);
void show_hand_cursor(bool on);  // changes the mouse pointer to a pointing hand, or back
void set_clipboard(const std::string& text);
// Shows a message box, and returns when the player has closed it. Works without a window, too.
void show_message(const std::string& text);

}  // namespace tuft
