// App is the whole game in one object: its save, sound, view and pages. main() calls `run`, which plays the game in a
// window. The driver (app/driver.h), the tests and the benchmarks don't call `run`. They pass events to the App
// themselves, and tell it how much time has passed.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "platform/window.h"
#include "sound/audio.h"
#include "store/store.h"
#include "ui/root_view.h"
#include "ui/router.h"

namespace tuft {

// The options of the command line. Every --name=value that isn't listed here is a parameter of the first page. For
// example, --page=play --game=drip opens the page "play" with the parameter "game", whose value is "drip".
struct LaunchOptions {
    std::string page = "den";
    PageParams params;
    bool drive = false;              // --drive: another program plays the game, without a display
    int w = 540, h = 960;            // --size=540x960, in pixels
    bool has_size = false;           // whether --size named a valid size; if it didn't, the window may open larger
    std::optional<uint32_t> seed;    // --seed=7: makes all random numbers repeatable
    std::optional<double> now;       // --now=1707134400000: start of a driven game's clock, in Unix milliseconds
    bool log_host = false;           // --log-host: the play page prints the name of each screen that it shows
    std::string save_path = default_save_path();  // --save=FILE; empty if --save was given without a file

    // Reads the words of the command line, without the program's name. Ignores words that aren't options.
    static LaunchOptions read(std::span<const char* const> words);
};

class App {
public:
    explicit App(const LaunchOptions& options);
    ~App();

    // Plays until the player closes the game. Returns the program's exit code.
    int run();

    // ---- the parts of `run` ----
    // Handles an event of the window.
    void handle(const Event& event);
    // Updates the game by the seconds since the last call, and handles the events that have arrived since then. If the
    // caller `has_waited` for events, the page is updated before the events are handled, and otherwise afterwards. An
    // animation that a tap starts then doesn't skip the time of the wait.
    void advance(double seconds, bool has_waited, std::span<const Event> events);
    // Returns how many seconds `run` may wait for events before it calls `advance` again.
    double seconds_to_wait() const;
    // Returns whether the player has closed the game.
    bool has_ended() const { return has_ended_; }

    // ---- for programs that drive the game, and for benchmarks ----
    // Updates everything by dt seconds. If the picture has changed and `may_paint` is true, also renders it.
    void run_frame(double dt, bool may_paint = true);
    // Renders the current picture, even if nothing has changed.
    void render();

    Store store;
    Audio audio;  // declared before the pages, which may use it until they are destroyed
    RootView root_view;
    Router router;

private:
    // Returns whether the player can't see the game, because it is in the background or its window is minimised. A
    // hidden game is paused.
    bool is_hidden() const { return is_suspended_ || is_window_hidden(); }
    void fit_view_to_window();
    void handle_back_button();
    void show_store_message();
    void write_save(double dt);
    void warn_if_save_fails(double dt);

    bool has_ended_ = false, is_suspended_ = false, has_focus_ = true;
    const Control* last_page_ = nullptr;  // the page of the last frame; may be deleted, so never follow this pointer
    double until_save_warning_ = 0;       // seconds until the player is warned again that the save can't be written
};

}  // namespace tuft
