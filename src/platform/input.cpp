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

// When it happened, on the game's clock: SDL's stamps count milliseconds on a clock of their own.
double moment(Uint32 stamp) {
    if (is_clock_frozen()) return steady_ms();
    return std::max(0.0, steady_ms() - double(Uint32(SDL_GetTicks() - stamp)));
}

}  // namespace

std::string key_name(SDL_Keycode code) {
    for (const auto& key : KEYS)
        if (key.code == code) return key.name;
    if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return std::string(1, char('1' + (code - SDLK_KP_1)));
    if (code == SDLK_KP_0) return "0";
    return code >= 32 && code < 127 ? std::string(1, char(code)) : std::string();
}

void Input::take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_FINGERDOWN: return touched(event.tfinger, TouchEvent::down);
        case SDL_FINGERMOTION: return touched(event.tfinger, TouchEvent::move);
        case SDL_FINGERUP: return touched(event.tfinger, TouchEvent::up);
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: return mouse(event.button);
        case SDL_MOUSEMOTION: {
            const Vec2 at = Vec2{double(event.motion.x), double(event.motion.y)} * density;
            if (mouse_down_) touch(TouchEvent::move, 0, at, event.motion.timestamp);
            else waiting.emplace_back(HoverEvent{at});
            return;
        }
        case SDL_MOUSEWHEEL: {
            const double by = event.wheel.preciseY != 0 ? double(event.wheel.preciseY) : event.wheel.y;
            if (by != 0) waiting.emplace_back(WheelEvent{Vec2{double(event.wheel.mouseX), double(event.wheel.mouseY)} * density, by});
            return;
        }
        case SDL_KEYDOWN:
        case SDL_KEYUP: return key(event.key);
        case SDL_TEXTINPUT: waiting.emplace_back(TextInputEvent{event.text.text}); return;
        case SDL_QUIT:
        case SDL_APP_TERMINATING: waiting.emplace_back(QuitEvent{}); return;
        case SDL_APP_WILLENTERBACKGROUND:
            lift_all(event.common.timestamp);
            waiting.emplace_back(SuspendEvent{true});
            suspending = true;
            return;
        case SDL_AUDIODEVICEADDED:
        case SDL_AUDIODEVICEREMOVED:
            // One headset is often several devices.
            if (event.adevice.iscapture || (!waiting.empty() && std::holds_alternative<SoundDeviceEvent>(waiting.back()))) return;
            waiting.emplace_back(SoundDeviceEvent{});
            return;
        case SDL_RENDER_DEVICE_RESET: new_gpu = true; return;
        case SDL_APP_DIDENTERFOREGROUND: waiting.emplace_back(SuspendEvent{false}); return;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_EXPOSED) uncovered = true;
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) waiting.emplace_back(ResizeEvent{});
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) waiting.emplace_back(FocusEvent{true});
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                lift_all(event.window.timestamp);
                waiting.emplace_back(FocusEvent{false});
            }
            return;
        default: return;
    }
}

void Input::touch(TouchEvent::Phase phase, size_t finger, Vec2 at, Uint32 stamp) {
    fingers_[finger].at = at;
    fingers_[finger].down = phase == TouchEvent::down || phase == TouchEvent::move;
    waiting.emplace_back(TouchEvent{phase, int(finger), at, moment(stamp), mouse_down_ && finger == 0});
}

void Input::touched(const SDL_TouchFingerEvent& event, TouchEvent::Phase phase) {
    const bool begins = phase == TouchEvent::down;
    const auto finger = std::find_if(fingers_.begin(), fingers_.end(), [&](const Finger& f) { return begins ? !f.down : f.down && f.id == event.fingerId; });
    if (finger == fingers_.end() || (mouse_down_ && finger == fingers_.begin() && !begins)) return;
    finger->id = event.fingerId;
    touch(phase, size_t(finger - fingers_.begin()), {event.x * window.x, event.y * window.y}, event.timestamp);
}

void Input::mouse(const SDL_MouseButtonEvent& event) {
    const bool down = event.type == SDL_MOUSEBUTTONDOWN;
    if (down && !mouse_down_) lift_all(event.timestamp);  // SDL grabs the mouse now: no finger that lies on the window comes up for us
    if (event.button != SDL_BUTTON_LEFT || down == mouse_down_) return;
    mouse_down_ = true;  // also while it lifts: touch() tells by it who that was
    touch(down ? TouchEvent::down : TouchEvent::up, 0, Vec2{double(event.x), double(event.y)} * density, event.timestamp);
    mouse_down_ = down;
}

void Input::key(const SDL_KeyboardEvent& event) {
    const bool down = event.type == SDL_KEYDOWN;
    const SDL_Keycode code = event.keysym.sym;
    if (code == SDLK_AC_BACK || (code == SDLK_LEFT && event.keysym.mod & KMOD_ALT)) {
        if (down && !event.repeat) waiting.emplace_back(BackEvent{});
        return;
    }
    // Pasting is typing quickly: a text field needs to know no more.
    if (down && SDL_IsTextInputActive() && ((code == SDLK_v && event.keysym.mod & (KMOD_CTRL | KMOD_GUI)) || (code == SDLK_INSERT && event.keysym.mod & KMOD_SHIFT))) {
        if (char* text = SDL_GetClipboardText()) {
            if (*text) waiting.emplace_back(TextInputEvent{text});
            SDL_free(text);
        }
        return;
    }
    if (down && SDL_IsTextInputActive() && code == SDLK_a && event.keysym.mod & (KMOD_CTRL | KMOD_GUI)) {
        waiting.emplace_back(KeyEvent{"SelectAll"});
        return;
    }
    if (std::string name = key_name(code); !name.empty()) waiting.emplace_back(KeyEvent{std::move(name), down, event.repeat != 0});
}

// A finger that is down while the window loses the player never comes up for us.
void Input::lift_all(Uint32 stamp) {
    for (size_t i = 0; i < fingers_.size(); i++)
        if (fingers_[i].down) touch(TouchEvent::cancel, i, fingers_[i].at, stamp);
    mouse_down_ = false;
}

}  // namespace tuft
