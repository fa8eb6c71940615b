// Starts the game, either in a window for a player, or without a display for another program that drives it.
#include <csignal>
#include <optional>

#include "app/app.h"
#include "app/driver.h"
#include "platform/clock.h"
#include "platform/files.h"

using namespace tuft;

// How long to wait for another running game to end. A game that was just closed may still be writing its save.
static constexpr int LOCK_WAIT_MS = 3000;

// Makes the game save and close when its terminal is closed. A game that was started with `nohup` goes on.
static void quit_with_terminal() {
    const auto old_handler = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    if (old_handler == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

// Returns the reason why the file that --save names can't be used, or an empty string if it can be used. The file must
// be a save, or empty, or not exist yet. A damaged save is accepted if it still contains the key "biscuits". The store
// then keeps a copy of it.
static std::string_view find_save_error(const std::string& path) {
    if (path.empty()) return "put the name right after the equals sign, as in --save=kid.json";
    if (!can_be_file(path)) return "it isn't a file, or it can't be reached";
    const std::string text = read_file(path).value_or("");
    const bool is_save = text.find("\"biscuits\"") != text.npos;
    return text.empty() || is_save ? "" : "it isn't a Tuftwick save";
}

int main(int argc, char** argv) {
    const LaunchOptions options = LaunchOptions::read({argv + 1, size_t(argc - 1)});
    if (options.save_path != default_save_path()) {
        const std::string_view error = find_save_error(options.save_path);
        if (!error.empty()) {
            log_line("can't use --save=\"" + options.save_path + "\": " + std::string(error));
            return 1;
        }
    }
    std::signal(SIGXFSZ, SIG_IGN);  // without this, the system would end the game if it wrote too large a file

    std::optional<ProgramLock> lock;  // only a game in a window takes the lock; any number of driven games can run
    if (!options.drive && lock.emplace(lock_path_for(options.save_path), LOCK_WAIT_MS).held_by_another()) {
        log_line("the game is already open in another window");
        show_message("Tuftwick is already open in another window.");
        return 1;
    }

    if (options.drive) freeze_clock(options.now.value_or(wall_clock_ms()));
    const WindowOptions window = {
        .w = options.w, .h = options.h, .may_grow = !options.has_size, .offscreen = options.drive};
    if (!open_window(window)) return 1;
    if (options.drive) {
        // open_window() has turned these signals into quit events. Nobody would handle such an event while the driver
        // waits for a request. So let the signals end the program directly. The changes of all answered requests are
        // already saved.
        std::signal(SIGTERM, SIG_DFL);
        std::signal(SIGINT, SIG_DFL);
    } else {
        quit_with_terminal();
    }

    int exit_code = 0;
    {
        App app(options);
        exit_code = options.drive ? Driver(app).run() : app.run();
    }
    lock.reset();  // after the destruction of the App, which writes the save
    close_window();
    return exit_code;
}
