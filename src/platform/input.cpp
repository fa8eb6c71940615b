/*
 * Translates SDL's events into the program's own and appends them to `events`, in the order in
 * which they are handled. Fingers and the left mouse button share one table of touches, in which
 * the mouse always takes number 0. Touches are cancelled when the window loses focus, the app goes
 * into the background or a mouse button takes over, because their ends may not be reported after
 * that. Lost pictures and GPU resets only set flags.
 */
#include "platform/internal/input.h"

#include <SDL2/SDL.h>

#include <algorithm>

#include "platform/clock.h"

namespace tuft {
namespace {

constexpr struct {
    SDL_Keycode code;
    const char* name;
} KEYS[] = {
    {SDLK_ESCAPE, "Escape"},      {SDLK_RETURN, "Enter"},       {SDLK_KP_ENTER, "Enter"},   {SDLK_BACKSPACE, "Backspace"},
    {SDLK_DELETE, "Delete"},      {SDLK_TAB, "Tab"},            {SDLK_LEFT, "ArrowLeft"},   {SDLK_RIGHT, "ArrowRight"},
    {SDLK_UP, "ArrowUp"},         {SDLK_DOWN, "ArrowDown"},     {SDLK_HOME, "Home"},        {SDLK_END, "End"},
    {SDLK_PAGEUP, "PageUp"},      {SDLK_PAGEDOWN, "PageDown"},  {SDLK_LSHIFT, "Shift"},     {SDLK_RSHIFT, "Shift"},
    {SDLK_LCTRL, "Control"},      {SDLK_RCTRL, "Control"},      {SDLK_LALT, "Alt"},         {SDLK_RALT, "Alt"},
};

// Converts the time of an SDL event to the clock of steady_ms().
double to_steady_ms(Uint32 timestamp) {
    // A frozen clock doesn't advance with SDL's ticks, so an age in real milliseconds can't be
    // subtracted from it.
    if (is_clock_frozen()) return steady_ms();
    // Unsigned subtraction stays right when SDL's 32-bit counter wraps: a timestamp 6 ms before
    // the wrap, read 4 ms after it, gives an age of 10.
    const Uint32 age = SDL_GetTicks() - timestamp;
    return std::max(0.0, steady_ms() - double(age));
}

bool is_ctrl_down(const SDL_Keysym& key) { return key.mod & (KMOD_CTRL | KMOD_GUI); }

// Returns whether the keys are Ctrl+V or Shift+Insert.
bool is_paste(const SDL_Keysym& key) {
    return (key.sym == SDLK_v && is_ctrl_down(key)) || (key.sym == SDLK_INSERT && key.mod & KMOD_SHIFT);
}

}  // namespace

std::string key_name(SDL_Keycode code) {
    for (const auto& key : KEYS)
        if (key.code == code) return key.name;
    // SDL numbers the keypad from 1 to 9 and puts 0 after 9, so 0 needs its own line.
    if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return std::string(1, char('1' + (code - SDLK_KP_1)));
    if (code == SDLK_KP_0) return "0";
    // In this range SDL's key codes are the characters themselves, with letters in lower case even
    // while Shift is held.
    const bool is_printable_ascii = code >= 32 && code < 127;
    return is_printable_ascii ? std::string(1, char(code)) : std::string();
}

void Input::handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_FINGERDOWN: return handle_finger(event.tfinger, TouchEvent::down);
        case SDL_FINGERMOTION: return handle_finger(event.tfinger, TouchEvent::move);
        case SDL_FINGERUP: return handle_finger(event.tfinger, TouchEvent::up);
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: return handle_mouse_button(event.button);
        case SDL_MOUSEMOTION: return handle_mouse_motion(event.motion);
        case SDL_MOUSEWHEEL: return handle_wheel(event.wheel);
        case SDL_KEYDOWN:
        case SDL_KEYUP: return handle_key(event.key);
        case SDL_TEXTINPUT: events.emplace_back(TextInputEvent{event.text.text}); return;
        case SDL_WINDOWEVENT: return handle_window(event.window);
        case SDL_QUIT:
        case SDL_APP_TERMINATING: events.emplace_back(QuitEvent{}); return;
        case SDL_APP_WILLENTERBACKGROUND:
            // The cancels have to come before the SuspendEvent, so that no touch is still open
            // when it is read.
            cancel_touches(event.common.timestamp);
            events.emplace_back(SuspendEvent{true});
            is_suspending = true;
            return;
        case SDL_APP_DIDENTERFOREGROUND: events.emplace_back(SuspendEvent{false}); return;
        case SDL_AUDIODEVICEADDED:
        case SDL_AUDIODEVICEREMOVED: {
            // A headset often counts as several devices, but is reported once.
            const bool is_reported = !events.empty() && std::holds_alternative<SoundDeviceEvent>(events.back());
            const bool is_microphone = event.adevice.iscapture;
            if (!is_microphone && !is_reported) events.emplace_back(SoundDeviceEvent{});
            return;
        }
        case SDL_RENDER_DEVICE_RESET: is_gpu_reset = true; return;
        default: return;
    }
}

void Input::handle_window(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_EXPOSED: is_picture_lost = true; return;
        case SDL_WINDOWEVENT_SIZE_CHANGED: events.emplace_back(ResizeEvent{}); return;
        case SDL_WINDOWEVENT_FOCUS_GAINED: events.emplace_back(FocusEvent{true}); return;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            cancel_touches(event.timestamp);
            events.emplace_back(FocusEvent{false});
            return;
        default: return;
    }
}

// ---- Fingers and the mouse ----

void Input::add_touch(TouchEvent::Phase phase, size_t finger, Vec2 at, Uint32 timestamp) {
    fingers_[finger].at = at;
    fingers_[finger].is_down = phase == TouchEvent::down || phase == TouchEvent::move;
    const bool is_mouse = is_mouse_down_ && finger == 0;
    events.emplace_back(TouchEvent{phase, int(finger), at, to_steady_ms(timestamp), is_mouse});
}

void Input::handle_finger(const SDL_TouchFingerEvent& event, TouchEvent::Phase phase) {
    // A new finger gets the lowest free number, and keeps it until it is lifted.
    const bool is_new = phase == TouchEvent::down;
    const auto finger = std::ranges::find_if(fingers_, [&](const Finger& f) {
        if (is_new) return !f.is_down;
        return f.is_down && f.id == event.fingerId;
    });
    // Either no number is free for a new finger, or the finger was cancelled earlier and its
    // remaining events are dropped.
    if (finger == fingers_.end()) return;
    const bool is_mouse = is_mouse_down_ && finger == fingers_.begin();
    // The mouse doesn't set an id, so number 0 may still hold that of an earlier finger, whose
    // late events mustn't move the mouse's touch.
    if (is_mouse && !is_new) return;
    finger->id = event.fingerId;
    const size_t number = size_t(finger - fingers_.begin());
    // SDL gives fingers as fractions of the window: 0.5 in a window 1080 wide is 540. Mouse
    // positions come in window units, and are multiplied by `density` instead.
    add_touch(phase, number, {event.x * window_size.x, event.y * window_size.y}, event.timestamp);
}

void Input::handle_mouse_button(const SDL_MouseButtonEvent& event) {
    const bool is_press = event.type == SDL_MOUSEBUTTONDOWN;
    // While a mouse button is down, SDL doesn't report when fingers are lifted.
    if (is_press && !is_mouse_down_) cancel_touches(event.timestamp);
    // This also drops a release whose press was cancelled, because is_mouse_down_ is already false
    // then.
    if (event.button != SDL_BUTTON_LEFT || is_press == is_mouse_down_) return;
    is_mouse_down_ = true;  // also for the release, which add_touch has to recognise as the mouse's
    const Vec2 at = Vec2{double(event.x), double(event.y)} * density;
    add_touch(is_press ? TouchEvent::down : TouchEvent::up, 0, at, event.timestamp);
    is_mouse_down_ = is_press;
}

void Input::handle_mouse_motion(const SDL_MouseMotionEvent& event) {
    const Vec2 at = Vec2{double(event.x), double(event.y)} * density;
    if (is_mouse_down_) add_touch(TouchEvent::move, 0, at, event.timestamp);
    else events.emplace_back(HoverEvent{at});
}

void Input::handle_wheel(const SDL_MouseWheelEvent& event) {
    // Some devices only report whole notches.
    const double notches = event.preciseY != 0 ? double(event.preciseY) : event.y;
    if (notches == 0) return;
    events.emplace_back(WheelEvent{Vec2{double(event.mouseX), double(event.mouseY)} * density, notches});
}

// Cancels all touches. Call this when SDL won't report any more that the fingers are lifted.
void Input::cancel_touches(Uint32 timestamp) {
    // is_mouse_down_ is cleared after the loop, so that the cancel of touch 0 still counts as the
    // mouse's.
    for (size_t i = 0; i < fingers_.size(); i++)
        if (fingers_[i].is_down) add_touch(TouchEvent::cancel, i, fingers_[i].at, timestamp);
    is_mouse_down_ = false;
}

// ---- Keys ----

void Input::handle_key(const SDL_KeyboardEvent& event) {
    const bool is_press = event.type == SDL_KEYDOWN;
    const SDL_Keysym& key = event.keysym;
    const bool is_back = key.sym == SDLK_AC_BACK || (key.sym == SDLK_LEFT && key.mod & KMOD_ALT);
    // Repeats and releases are swallowed too, so holding Alt+Left goes back only once.
    if (is_back) {
        if (is_press && !event.repeat) events.emplace_back(BackEvent{});
        return;
    }
    const bool is_typing = is_press && SDL_IsTextInputActive();
    if (is_typing && is_paste(key)) {
        char* const text = SDL_GetClipboardText();
        if (text && *text) events.emplace_back(TextInputEvent{text});
        // SDL hands over ownership of the clipboard text, even when it is empty.
        SDL_free(text);
        return;
    }
    if (is_typing && key.sym == SDLK_a && is_ctrl_down(key)) {
        events.emplace_back(KeyEvent{"SelectAll"});
        return;
    }
    std::string name = key_name(key.sym);
    // A letter typed into a text field gives both this KeyEvent and, through SDL_TEXTINPUT, a
    // TextInputEvent. Keys without a name give no KeyEvent.
    if (!name.empty()) events.emplace_back(KeyEvent{std::move(name), is_press, event.repeat != 0});
}

}  // namespace tuft
