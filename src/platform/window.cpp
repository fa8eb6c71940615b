#include "platform/window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "platform/clock.h"
#include "platform/files.h"
#include "platform/internal/gpu.h"
#include "platform/internal/input.h"

namespace tuft {
namespace {

constexpr double FRAME_MS = 1000.0 / 60;
constexpr double HIDDEN_FRAME_MS = 100;  // length of a frame while the window is hidden
// A frame that is too early by at most this much isn't delayed. On a 60 Hz screen, swapping already waits for the right
// moment, so present() needn't wait as well.
constexpr double TOLERANCE_MS = 2;

struct Window {
    SDL_Window* sdl_window = nullptr;
    SDL_GLContext gl_context = nullptr;
    bool is_offscreen = false;
    int w = 0, h = 0;  // pixels
    SafeMargins margins;
    double next_frame_ms = 0;  // when present() may return, on the clock of steady_ms()
    Input input;
    std::unique_ptr<SDL_Cursor, void (*)(SDL_Cursor*)> hand_cursor{nullptr, SDL_FreeCursor};

    void set_size(int width, int height) {
        w = width;
        h = height;
        input.window_size = {double(w), double(h)};
    }
};
std::unique_ptr<Window> current_window;  // null while no window is open

// Logs SDL's last error, and closes the window.
bool fail(const char* what) {
    log_line(std::string(what) + ": " + SDL_GetError());
    close_window();
    return false;
}

// Starts SDL's video system, for a screen or for offscreen drawing. It keeps running when the window closes: the next
// window opens faster, and some graphics drivers can't be unloaded safely.
bool start_video(bool offscreen) {
    constexpr std::string_view OFFSCREEN = "offscreen";
    const char* running = SDL_GetCurrentVideoDriver();
    if (running && (running == OFFSCREEN) == offscreen) return true;
    if (running) {
        SDL_GL_UnloadLibrary();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    if (offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, OFFSCREEN.data());
    else SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    // Without a screen, SDL falls back to offscreen drawing, and the player would see nothing.
    if (!offscreen && SDL_GetCurrentVideoDriver() == OFFSCREEN) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_SetError("none is connected");
        return false;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
    return SDL_GL_LoadLibrary(nullptr) == 0;
}

void set_hints() {
    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    // Touches and the mouse stay separate.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // A click that brings the window to the front also presses the button below it.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
}

// Reduces the window's size if the screen is smaller. If `may_grow`, increases it on a large screen. Keeps the window's
// proportions.
void fit_to_screen(int& w, int& h, bool may_grow) {
    constexpr int FRAME = 40;  // room for the window's title and border
    // A window of the default height gets at least this share of the screen's height.
    constexpr double MIN_SHARE = 0.7, DEFAULT_HEIGHT = 960;
    SDL_Rect screen;
    if (SDL_GetDisplayUsableBounds(0, &screen) != 0 || screen.w <= FRAME || screen.h <= FRAME) return;
    const double room_w = screen.w - FRAME, room_h = screen.h - FRAME;
    const double wanted_scale = may_grow ? std::max(1.0, MIN_SHARE * room_h / DEFAULT_HEIGHT) : 1;
    const double scale = std::min({wanted_scale, room_w / w, room_h / h});
    w = std::max(1, int(w * scale));
    h = std::max(1, int(h * scale));
}

// Asks the system for the window's current size.
void update_size() {
    if (current_window->is_offscreen) return;
    int w = 0, h = 0, screen_units = 0;
    SDL_GL_GetDrawableSize(current_window->sdl_window, &w, &h);
    if (w <= 0 || h <= 0) return;  // some desktops report this for a minimised window
    SDL_GetWindowSize(current_window->sdl_window, &screen_units, nullptr);
    current_window->set_size(w, h);
    current_window->input.density = screen_units > 0 ? double(w) / screen_units : 1;
}

}  // namespace

bool open_window(const WindowOptions& options) {
    close_window();
    current_window = std::make_unique<Window>();
    current_window->is_offscreen = options.offscreen;
    int w = std::max(1, options.w), h = std::max(1, options.h);
    set_hints();
    if (!start_video(options.offscreen)) return fail("can't use a display");

    if (!options.offscreen) fit_to_screen(w, h, options.may_grow);
    current_window->set_size(w, h);
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    current_window->sdl_window =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, w, h, flags);
    if (!current_window->sdl_window) return fail("can't open a window");
    if (!options.offscreen) SDL_SetWindowMinimumSize(current_window->sdl_window, MIN_WINDOW_SIDE, MIN_WINDOW_SIDE);
    current_window->gl_context = SDL_GL_CreateContext(current_window->sdl_window);
    if (!current_window->gl_context) return fail("can't use OpenGL ES 3");
    if (!options.offscreen) SDL_GL_SetSwapInterval(1);
    SDL_StopTextInput();  // SDL may have started it by itself
    update_size();
    if (!open_renderer(options.offscreen)) return fail("the GPU can't draw the game");
    return true;
}

void close_window() {
    if (!current_window) return;
    if (current_window->gl_context) {
        close_renderer();
        SDL_GL_DeleteContext(current_window->gl_context);
    }
    if (current_window->sdl_window) SDL_DestroyWindow(current_window->sdl_window);
    current_window.reset();
}

void resize_window(int w, int h) {
    if (!current_window || w <= 0 || h <= 0) return;
    if (!current_window->is_offscreen) {
        SDL_SetWindowSize(current_window->sdl_window, w, h);
        return;
    }
    current_window->set_size(w, h);
    current_window->input.events.emplace_back(ResizeEvent{});
}

int window_width() { return current_window ? current_window->w : WindowOptions{}.w; }
int window_height() { return current_window ? current_window->h : WindowOptions{}.h; }

bool is_window_hidden() {
    if (!current_window || current_window->is_offscreen) return false;
    return SDL_GetWindowFlags(current_window->sdl_window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
}

SafeMargins safe_margins() { return current_window ? current_window->margins : SafeMargins{}; }
void set_safe_margins(SafeMargins margins) {
    if (!current_window) return;
    current_window->margins = margins;
    current_window->input.events.emplace_back(ResizeEvent{});  // makes the page lay itself out again
}

// ---- Events ----

// Opens the renderer again, after the phone has replaced the GPU's context and cleared its memory.
static void reopen_renderer() {
    current_window->gl_context = SDL_GL_GetCurrentContext();
    close_renderer();
    open_renderer(current_window->is_offscreen);
    current_window->input.events.emplace_back(ResizeEvent{});  // makes the page draw everything again
}

std::vector<Event> poll_events(int wait_ms) {
    if (!current_window) return {};
    Input& input = current_window->input;
    SDL_Event event;
    if (wait_ms > 0 && input.events.empty() && SDL_WaitEventTimeout(&event, wait_ms)) input.handle(event);
    // Stops at a SuspendEvent, so that the game can save at once: the phone may stop the program soon after.
    while (!input.is_suspending && SDL_PollEvent(&event)) input.handle(event);
    input.is_suspending = false;
    update_size();
    if (input.is_gpu_reset) {
        input.is_gpu_reset = false;
        reopen_renderer();
    }
    if (input.is_picture_lost) {
        input.is_picture_lost = false;
        if (!current_window->is_offscreen) {
            repeat_frame();
            SDL_GL_SwapWindow(current_window->sdl_window);
        }
    }
    return std::exchange(input.events, {});
}

void ask_to_quit() {
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
}

// ---- Presenting ----

void present() {
    if (!current_window) return;
    const bool is_hidden = is_window_hidden();
    if (!current_window->is_offscreen && !is_hidden) SDL_GL_SwapWindow(current_window->sdl_window);
    if (is_clock_frozen()) return;  // a driven game runs as fast as it can
    const double now = steady_ms(), frame_ms = is_hidden ? HIDDEN_FRAME_MS : FRAME_MS;
    const bool is_too_early = now < current_window->next_frame_ms - TOLERANCE_MS;
    while (is_too_early && steady_ms() < current_window->next_frame_ms - 0.5) {
        SDL_PumpEvents();  // SDL records the time of each touch here, so do it often, not only once in each frame
        SDL_Delay(is_hidden ? 20 : 1);
    }
    // If the game falls behind, it catches up by at most one frame.
    current_window->next_frame_ms = std::max(current_window->next_frame_ms, now - frame_ms) + frame_ms;
}

// ---- The system ----

void show_keyboard(bool on) {
    if (!current_window) return;
    if (on) SDL_StartTextInput();
    else SDL_StopTextInput();
}

void show_hand_cursor(bool on) {
    if (!current_window || current_window->is_offscreen) return;
    if (!current_window->hand_cursor) current_window->hand_cursor.reset(SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND));
    SDL_SetCursor(on && current_window->hand_cursor ? current_window->hand_cursor.get() : SDL_GetDefaultCursor());
}

void set_clipboard(const std::string& text) {
    if (current_window) SDL_SetClipboardText(text.c_str());
}

void show_message(const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Tuftwick", text.c_str(), nullptr);
}

}  // namespace tuft
