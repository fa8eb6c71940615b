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
constexpr double EARLY_MS = 2;     // a screen that runs at 60 a second paces by itself: its frames may come this much too soon
constexpr double HIDDEN_MS = 100;  // between two frames that nobody sees

struct Window {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool offscreen = false;
    int w = 0, h = 0;  // pixels
    SafeMargins margins;
    double due = 0;  // when the next frame may show
    Input input;
    std::unique_ptr<SDL_Cursor, void (*)(SDL_Cursor*)> hand{nullptr, SDL_FreeCursor};
};
std::unique_ptr<Window> open;

bool fail(const char* what) {
    log_line(std::string(what) + ": " + SDL_GetError());
    close_window();
    return false;
}

bool hidden() { return !open->offscreen && SDL_GetWindowFlags(open->window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED); }

// Video stays up when a window closes: graphics drivers don't like to be unloaded, and the next window opens sooner.
bool start_video(bool offscreen) {
    const char* running = SDL_GetCurrentVideoDriver();
    if (running && (std::string_view(running) == "offscreen") == offscreen) return true;
    if (running) {
        SDL_GL_UnloadLibrary();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    if (offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    else SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    if (!offscreen && std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {  // its last resort: a window that nobody sees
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

// On a screen that is lower than the window, it opens smaller, in the same proportions; on one with very many pixels larger, where it may grow.
void fit_screen(int& w, int& h, bool grows) {
    constexpr int FRAME = 40;  // a title and a border
    constexpr double SHARE = 0.7, HIGH = 960;  // a window so high takes at least such a share of the screen's height
    SDL_Rect screen;
    if (SDL_GetDisplayUsableBounds(0, &screen) != 0 || screen.w <= FRAME || screen.h <= FRAME) return;
    const double wanted = grows ? std::max(1.0, SHARE * (screen.h - FRAME) / HIGH) : 1;
    const double k = std::min({wanted, double(screen.w - FRAME) / w, double(screen.h - FRAME) / h});
    w = std::max(1, int(w * k));
    h = std::max(1, int(h * k));
}

void read_size() {
    int w = 0, h = 0, units = 0;
    if (!open->offscreen) SDL_GL_GetDrawableSize(open->window, &w, &h);
    if (w <= 0 || h <= 0) return;  // some desktops shrink a minimised window to nothing
    SDL_GetWindowSize(open->window, &units, nullptr);
    open->w = w;
    open->h = h;
    open->input.density = units > 0 ? double(w) / units : 1;
    open->input.window = {double(open->w), double(open->h)};
}

}  // namespace

bool open_window(const WindowOptions& options) {
    close_window();
    open = std::make_unique<Window>();
    open->offscreen = options.offscreen;
    open->w = std::max(1, options.w);
    open->h = std::max(1, options.h);
    open->input.window = {double(open->w), double(open->h)};

    SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window to the front presses what it falls on
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");  // phones stay upright
    if (!start_video(options.offscreen)) return fail("No display");

    if (!options.offscreen) fit_screen(open->w, open->h, options.may_grow);
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    open->window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, open->w, open->h, flags);
    if (!open->window) return fail("No window");
    if (!open->offscreen) SDL_SetWindowMinimumSize(open->window, MIN_WINDOW_SIDE, MIN_WINDOW_SIDE);
    open->context = SDL_GL_CreateContext(open->window);
    if (!open->context) return fail("No OpenGL ES 3");
    if (!open->offscreen) SDL_GL_SetSwapInterval(1);
    SDL_StopTextInput();
    read_size();
    if (!open_renderer(options.offscreen)) return fail("The GPU can't draw the game");
    return true;
}

void close_window() {
    if (!open) return;
    if (open->context) {
        close_renderer();
        SDL_GL_DeleteContext(open->context);
    }
    if (open->window) SDL_DestroyWindow(open->window);
    open.reset();
}

void resize_window(int w, int h) {
    if (!open || w <= 0 || h <= 0) return;
    if (!open->offscreen) {
        SDL_SetWindowSize(open->window, w, h);
        return;
    }
    open->w = w;
    open->h = h;
    open->input.window = {double(w), double(h)};
    open->input.waiting.emplace_back(ResizeEvent{});
}

int window_width() { return open ? open->w : WindowOptions{}.w; }
int window_height() { return open ? open->h : WindowOptions{}.h; }
SafeMargins safe_margins() { return open ? open->margins : SafeMargins{}; }
void set_safe_margins(SafeMargins margins) {
    if (!open) return;
    open->margins = margins;
    open->input.waiting.emplace_back(ResizeEvent{});  // the page lays itself out anew
}

void ask_to_quit() {
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
}

std::vector<Event> poll_events(int wait_ms) {
    if (!open) return {};
    Input& input = open->input;
    SDL_Event event;
    if (wait_ms > 0 && input.waiting.empty() && SDL_WaitEventTimeout(&event, wait_ms)) input.take(event);
    // The phone stops the program soon after it says so: what has to be done before comes first.
    while (!input.suspending && SDL_PollEvent(&event)) input.take(event);
    input.suspending = false;
    read_size();
    if (std::exchange(input.new_gpu, false)) {
        open->context = SDL_GL_GetCurrentContext();
        close_renderer();
        open_renderer(open->offscreen);
        input.waiting.emplace_back(ResizeEvent{});  // all is drawn anew
    }
    if (std::exchange(input.uncovered, false) && !open->offscreen) {
        repeat_frame();
        SDL_GL_SwapWindow(open->window);
    }
    std::vector<Event> events;
    events.swap(input.waiting);
    return events;
}

void show_keyboard(bool on) {
    if (!open) return;
    if (on) SDL_StartTextInput();
    else SDL_StopTextInput();
}

void show_hand_cursor(bool on) {
    if (!open || open->offscreen) return;
    if (!open->hand) open->hand.reset(SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND));
    SDL_SetCursor(on && open->hand ? open->hand.get() : SDL_GetDefaultCursor());
}

void set_clipboard(const std::string& text) {
    if (open) SDL_SetClipboardText(text.c_str());
}

void show_message(const std::string& text) { SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Tuftwick", text.c_str(), nullptr); }

bool is_window_hidden() { return open && hidden(); }

void present() {
    if (!open) return;
    if (!open->offscreen && !hidden()) SDL_GL_SwapWindow(open->window);
    if (is_clock_frozen()) return;
    const bool seen = !hidden();
    const double now = steady_ms(), step = seen ? FRAME_MS : HIDDEN_MS;
    if (now < open->due - EARLY_MS)
        while (steady_ms() < open->due - 0.5) {
            SDL_PumpEvents();  // so that a touch is stamped when it happens
            SDL_Delay(seen ? 1 : 20);
        }
    open->due = std::max(open->due, now - step) + step;
}

}  // namespace tuft
