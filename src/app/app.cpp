#include "app/app.h"

#include <algorithm>
#include <charconv>
#include <filesystem>

#include "app/pages.h"
#include "base/date.h"
#include "base/numbers.h"
#include "kit/modal.h"
#include "pages/play/play_page.h"
#include "platform/audio_mixer.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/renderer.h"

namespace tuft {

// MAX_WAIT is the longest time that a visible game waits for events, and HIDDEN_WAIT the longest time that a hidden
// game waits. All times are in seconds.
static constexpr double MAX_WAIT = 0.25;   // a visible game has to update its sound even if nothing moves
static constexpr double HIDDEN_WAIT = 20;  // a hidden game only has to try again to write the save, if that has failed
static constexpr double SAVE_WARNING_INTERVAL = 180;
static constexpr double UNFOCUSED_FRAME_SECONDS = 1 / 30.0;  // the shortest time between two frames without the focus

// ---- The command line

struct WindowSize {
    int w = 0, h = 0;
};

// Reads a size such as "540x960". Returns nullopt if the text isn't a size that a window can have.
static std::optional<WindowSize> read_size(std::string_view text) {
    const size_t x = text.find('x');
    if (x == text.npos) return {};
    WindowSize size;
    std::from_chars(text.data(), text.data() + x, size.w);
    std::from_chars(text.data() + x + 1, text.data() + text.size(), size.h);
    const auto is_allowed = [](int side) { return side >= MIN_WINDOW_SIDE && side <= MAX_WINDOW_SIDE; };
    if (!is_allowed(size.w) || !is_allowed(size.h)) return {};
    return size;
}

// Returns the absolute path of the file that --save names. Shells don't expand the "~" in --save=~/kid.json, so this
// function replaces it by the player's home folder. Older versions didn't do that, and stored the save in a folder that
// is really called "~". If there is such a save, it is used.
static std::string expand_save_path(std::string_view value) {
    std::error_code ignored;  // the only error is an empty name, for which `path` is empty, too
    const std::string path = std::filesystem::absolute(value, ignored);
    if (value.starts_with("~/") && !file_exists(path)) return home_folder() + std::string(value.substr(1));
    return path;
}

// Reads an option without a value, such as "--drive".
static void read_flag(LaunchOptions& options, std::string_view word) {
    if (word == "--drive") options.drive = true;
    if (word == "--log-host") options.log_host = true;
    if (word == "--demo" || word == "--demo-box") options.params.set(word.substr(2), "1");
    // "--save" needs a file name: "--save=FILE". With an empty path, main() refuses to start the game. Otherwise the
    // player could change the usual save by mistake.
    if (word == "--save") options.save_path.clear();
}

// Reads an option with a value, such as "--seed=7".
static void read_setting(LaunchOptions& options, std::string_view key, std::string_view value) {
    if (key == "page") {
        options.page = value;
    } else if (key == "size") {
        const std::optional<WindowSize> size = read_size(value);
        options.has_size = size.has_value();
        if (size) options.w = size->w, options.h = size->h;
    } else if (key == "seed") {
        uint32_t seed = 0;
        std::from_chars(value.data(), value.data() + value.size(), seed);
        options.seed = seed;
    } else if (key == "now") {
        const double now = read_number(value);
        if (now >= 0 && now <= MAX_DATE_MS) options.now = now;
    } else if (key == "save") {
        options.save_path = expand_save_path(value);
    } else {
        options.params.set(key, std::string(value));
    }
}

LaunchOptions LaunchOptions::read(std::span<const char* const> words) {
    LaunchOptions options;
    for (const std::string_view word : words) {
        read_flag(options, word);
        const size_t equals = word.find('=');
        if (!word.starts_with("--") || equals == word.npos) continue;
        read_setting(options, word.substr(2, equals - 2), word.substr(equals + 1));
    }
    return options;
}

// ---- Start

// Seeds the random numbers, and returns the store. App's constructor calls this after making the store, and before
// making the audio, which loads the save. The seed has to be set before that, because a new save has random contents.
static Store& seed_random_numbers(Store& store, const LaunchOptions& options) {
    if (options.seed) seed_system_random(*options.seed);
    return store;
}

App::App(const LaunchOptions& options)
    : store(options.save_path),
      audio(seed_random_numbers(store, options), options.drive),
      router(root_view, page_table(), make_placeholder) {
    PlayPage::log_screens = options.log_host && !options.drive;
    store.get_save();
    fit_view_to_window();
    root_view.run_at_frame_end([this, page = options.page, params = options.params] {
        const bool page_exists = router.go(page, params, false);  // logs an error if the page doesn't exist
        if (!page_exists) router.go("den", params, false);
    });
}

App::~App() = default;

void App::fit_view_to_window() { root_view.fit(window_width(), window_height(), safe_margins()); }

// ---- The save

void App::write_save(double dt) {
    // The system may end a hidden game at any moment. So write its changes at once, and not in the background.
    if (is_hidden()) store.write_pending();
    else store.end_frame(dt);
    warn_if_save_fails(dt);
}

// Warns the player while the save can't be written: on each page that opens, and then every three minutes.
void App::warn_if_save_fails(double dt) {
    const Control* const page = root_view.page();
    const bool is_new_page = page != last_page_;
    last_page_ = page;
    if (store.last_write_worked() || is_new_page) until_save_warning_ = 0;
    else until_save_warning_ -= dt;
    if (store.last_write_worked() || until_save_warning_ > 0 || is_hidden()) return;

    kit::show_toast(root_view.root(), "Your game can't be saved right now. Is the disk full?", 5);
    until_save_warning_ = SAVE_WARNING_INTERVAL;
}

// Shows the store's message for the player, if there is one.
void App::show_store_message() {
    const std::string message = store.take_message();
    if (!message.empty()) kit::show_toast(root_view.root(), message, 8);
}

// ---- Events

void App::handle(const Event& event) {
    // Show the store's message after a touch, because the player is then certainly looking at the screen.
    if (std::holds_alternative<TouchEvent>(event)) show_store_message();
    if (std::holds_alternative<QuitEvent>(event)) has_ended_ = true;
    if (std::holds_alternative<ResizeEvent>(event)) fit_view_to_window();
    if (std::holds_alternative<SoundDeviceEvent>(event)) audio.mixer().change_device();
    if (const auto* focus = std::get_if<FocusEvent>(&event)) {
        has_focus_ = focus->has_focus;
        audio.set_hidden(!has_focus_);
    }
    if (const auto* suspend = std::get_if<SuspendEvent>(&event)) {
        is_suspended_ = suspend->is_suspended;
        audio.set_hidden(is_suspended_);
    }
    const bool is_handled = root_view.handle(event);
    if (!is_handled && std::holds_alternative<BackEvent>(event)) handle_back_button();
}

// Closes the dialog or card that is open on the page. If there is none, goes back to the previous page. If there is no
// previous page either, ends the game.
void App::handle_back_button() {
    auto* const page = dynamic_cast<Page*>(root_view.page());
    if (page && !router.fading() && page->handle_back_button()) return;
    if (!router.handle_back_button()) has_ended_ = true;
}

// ---- Frames

void App::run_frame(double dt, bool may_paint) {
    audio.update(dt);
    if (!is_hidden() && root_view.step(dt, may_paint)) render();
    write_save(dt);
}

void App::render() {
    render_frame(root_view.draw_lists(), root_view.background);
    present();
}

void App::advance(double seconds, bool has_waited, std::span<const Event> events) {
    const bool was_hidden = is_hidden();
    double dt = was_hidden ? 0 : seconds;  // seconds by which the page still has to be updated
    if (!was_hidden) audio.update(seconds);
    if (!was_hidden && has_waited) {
        // Update the page by the time of the wait before handling the events. Otherwise a fade that a tap starts now
        // could be half over in its first frame.
        root_view.step(dt, false);
        dt = 0;
    }

    for (const Event& event : events) handle(event);
    audio.mixer().set_suspended(is_hidden());
    if (!is_hidden()) {
        if (was_hidden) root_view.redraw();
        if (root_view.step(dt)) render();
    }
    write_save(seconds);
}

double App::seconds_to_wait() const {
    if (is_hidden()) return HIDDEN_WAIT;
    double wait = root_view.seconds_until_next_frame();
    if (!has_focus_) wait = std::max(wait, UNFOCUSED_FRAME_SECONDS);
    return std::min(wait, MAX_WAIT);
}

int App::run() {
    double last_ms = steady_ms();
    while (!has_ended_) {
        const double wait = seconds_to_wait();
        const std::vector<Event> events = poll_events(int(wait * 1000));
        const double now_ms = steady_ms();
        advance((now_ms - last_ms) / 1000, wait > 0, events);
        last_ms = now_ms;
    }
    return 0;
}

}  // namespace tuft
