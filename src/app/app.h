// App: the whole game in one object: save, sound, view, pages. `run` plays it in a window; the outside driver
// (app/driver.h) moves it by hand.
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

// What the command line says: --page=play --game=drip opens a page with its parameters.
struct LaunchOptions {
    std::string page = "den";
    PageParams params;
    bool drive = false;                      // --drive: no window; requests come in on standard input
    int w = 540, h = 960;                    // --size=540x960, in pixels
    bool sized = false;                      // it was asked for: the window opens just so
    std::optional<uint32_t> seed;            // --seed=7: makes repeatable what is otherwise left to chance
    std::optional<double> now;               // --now=1707134400000: the wall clock of a driven game begins there
    bool log_host = false;                   // --log-host: the play page prints its screens
    std::string save = default_save_path();  // --save=FILE: another one to play on

    static LaunchOptions read(std::span<const char* const> words);
};

class App {
public:
    explicit App(const LaunchOptions& options);
    ~App();

    // Plays until the player leaves. Answers the program's exit code.
    int run();

    // ---- what a frame is made of ----
    // Brings an event to the game, just as the window does.
    void handle(const Event& event);
    // One turn of the loop in a window: so many seconds have passed, asleep or not, and then these events came in.
    void turn(double passed, bool slept, std::span<const Event> events);
    // Moves everything by so many seconds; `picture` also paints and shows it.
    void frame(double seconds, bool picture = true);
    // Shows the picture as it is now, also when nothing has changed.
    void show();
    bool over() const { return over_; }
    // For how many seconds nothing happens by itself.
    double rest() const;

    Store store;
    Audio audio;  // outlives the pages, which may still be playing
    RootView root_view;
    Router router;

private:
    // Nobody sees it: the phone has put it aside, or its window is minimised. It stands still then, and draws nothing.
    bool put_aside() const { return asleep_ || is_window_hidden(); }
    void keep(double seconds);
    bool over_ = false, asleep_ = false, focused_ = true;
    const Control* shown_ = nullptr;  // the page that the last frame showed
    double until_told_ = 0;           // seconds until the player hears again that nothing can be saved
};

}  // namespace tuft
