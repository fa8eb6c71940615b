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

static constexpr double LONGEST_WAIT = 0.25;     // seconds; the sounds go on while nothing moves
static constexpr double WAIT_ASIDE = 20;         // while nobody sees the game: then a save that failed is tried again
static constexpr double TELL_AGAIN = 180;        // then a page says once more that nothing can be saved
static constexpr double UNFOCUSED_FRAME = 1 / 30.0;  // the player looks at something else

// "540x960"; false where that makes no sense, and nothing changes.
static bool read_size(std::string_view text, int& w, int& h) {
    const size_t x = text.find('x');
    if (x == text.npos) return false;
    int wide = 0, high = 0;
    std::from_chars(text.data(), text.data() + x, wide);
    std::from_chars(text.data() + x + 1, text.data() + text.size(), high);
    const auto fits = [](int size) { return size >= MIN_WINDOW_SIDE && size <= MAX_WINDOW_SIDE; };
    if (!fits(wide) || !fits(high)) return false;
    w = wide, h = high;
    return true;
}

// No shell opens the "~/" of --save=~/kid.json. Where a folder of that name stands, an older version's save may lie in it.
static std::string named_save(std::string_view value) {
    std::error_code none;  // for an empty name, which stays empty
    const std::string path = std::filesystem::absolute(value, none);
    return value.starts_with("~/") && !file_exists(path) ? home_folder() + std::string(value.substr(1)) : path;
}

LaunchOptions LaunchOptions::read(std::span<const char* const> words) {
    LaunchOptions o;
    for (const std::string_view word : words) {
        if (word == "--drive") o.drive = true;
        if (word == "--log-host") o.log_host = true;
        if (word == "--demo" || word == "--demo-box") o.params.set(word.substr(2), "1");
        if (word == "--save") o.save.clear();  // whoever forgets to name it doesn't mean their own
        const size_t equals = word.find('=');
        if (!word.starts_with("--") || equals == word.npos) continue;
        const std::string_view key = word.substr(2, equals - 2), value = word.substr(equals + 1);
        if (key == "page") {
            o.page = value;
        } else if (key == "size") {
            o.sized = read_size(value, o.w, o.h);
        } else if (key == "seed") {
            uint32_t seed = 0;
            std::from_chars(value.data(), value.data() + value.size(), seed);
            o.seed = seed;
        } else if (key == "now") {
            if (const double now = read_number(value); now >= 0 && now <= MAX_DATE_MS) o.now = now;
        } else if (key == "save") {
            o.save = named_save(value);
        } else {
            o.params.set(key, std::string(value));
        }
    }
    return o;
}

// Before anybody asks for the save: chance decides what a new one holds.
static Store& seeded(Store& store, const LaunchOptions& options) {
    if (options.seed) seed_system_random(*options.seed);
    return store;
}

App::App(const LaunchOptions& options)
    : store(options.save),
      audio(seeded(store, options), options.drive),
      router(root_view, page_table(), make_placeholder) {
    PlayPage::log_screens = options.log_host && !options.drive;
    store.get_save();
    root_view.fit(window_width(), window_height(), safe_margins());
    root_view.run_at_frame_end([this, page = options.page, params = options.params] {
        if (!router.go(page, params, false)) router.go("den", params, false);  // a mistyped name: the router has said so
    });
}

App::~App() = default;

// What has changed goes to the disk beside the frames; at once where nobody sees them, as the phone may end the game at any moment then.
void App::keep(double seconds) {
    if (put_aside()) store.write_pending();
    else store.end_frame(seconds);
    const Control* before = std::exchange(shown_, root_view.page());
    until_told_ = store.last_write_worked() || before != shown_ ? 0 : until_told_ - seconds;
    if (store.last_write_worked() || until_told_ > 0 || put_aside()) return;
    kit::show_toast(root_view.root(), "This can't be saved just now. Is the disk full?", 5);
    until_told_ = TELL_AGAIN;
}

void App::handle(const Event& event) {
    if (std::holds_alternative<TouchEvent>(event))  // somebody is there to read it
        if (const std::string news = store.take_message(); !news.empty()) kit::show_toast(root_view.root(), news, 8);
    if (std::holds_alternative<QuitEvent>(event)) over_ = true;
    if (std::holds_alternative<ResizeEvent>(event)) root_view.fit(window_width(), window_height(), safe_margins());
    if (const auto* focus = std::get_if<FocusEvent>(&event)) audio.set_hidden(!(focused_ = focus->has_focus));
    if (std::holds_alternative<SoundDeviceEvent>(event)) audio.mixer().change_device();
    if (const auto* sleep = std::get_if<SuspendEvent>(&event)) audio.set_hidden(asleep_ = sleep->is_suspended);
    if (root_view.handle(event) || !std::holds_alternative<BackEvent>(event)) return;
    auto* page = dynamic_cast<Page*>(root_view.page());
    const bool left = page && !router.fading() && page->handle_back_button();
    if (!left && !router.handle_back_button()) over_ = true;
}

void App::frame(double seconds, bool picture) {
    audio.update(seconds);
    if (!put_aside() && root_view.step(seconds, picture)) show();
    keep(seconds);
}

void App::show() {
    render_frame(root_view.draw_lists(), root_view.background);
    present();
}

void App::turn(double passed, bool slept, std::span<const Event> events) {
    // The time slept belongs to what was there before: a fade that a tap begins now must not be half over in its first picture. Time in which nobody
    // saw the game doesn't pass in it.
    const bool unseen = put_aside();
    if (!unseen) audio.update(passed);
    if (slept && !unseen) root_view.step(passed, false);
    for (const Event& event : events) handle(event);
    audio.mixer().set_suspended(put_aside());
    if (!put_aside()) {
        if (unseen) root_view.redraw();
        if (root_view.step(slept || unseen ? 0 : passed)) show();
    }
    keep(passed);
}

double App::rest() const {
    if (put_aside()) return WAIT_ASIDE;
    const double until_next_frame = root_view.seconds_until_next_frame();
    return std::min(focused_ ? until_next_frame : std::max(until_next_frame, UNFOCUSED_FRAME), LONGEST_WAIT);
}

int App::run() {
    double last = steady_ms();
    while (!over_) {
        // While nothing moves the game sleeps until something comes in.
        const double sleep = rest();
        const std::vector<Event> events = poll_events(int(sleep * 1000));
        const double now = steady_ms();
        turn((now - last) / 1000, sleep > 0, events);
        last = now;
    }
    return 0;
}

}  // namespace tuft
