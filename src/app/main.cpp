// Tuftwick: starts the game, in a window or for an outside driver.
#include <csignal>
#include <optional>

#include "app/app.h"
#include "app/driver.h"
#include "platform/clock.h"
#include "platform/files.h"

using namespace tuft;

static constexpr int LAST_GAME_ENDS = 3000;  // ms for which a game that was just closed may still be writing

// A terminal that is closed ends the game it has started as a closed window does, unless it was started to outlive it.
static void heed_hangup() {
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

// Why nobody can play on a file that was named; empty where one can. A game's save may be damaged, but never loses its beginning.
static std::string_view refusal(const std::string& save) {
    if (save.empty()) return "name it in one word, as --save=kid.json";
    if (!can_be_file(save)) return "it is no file, or out of reach";
    const std::string text = read_file(save).value_or("");
    return text.empty() || text.find("\"biscuits\"") != text.npos ? "" : "it holds something else";
}

int main(int argc, char** argv) {
    const LaunchOptions options = LaunchOptions::read({argv + 1, size_t(argc - 1)});
    if (const std::string_view why = options.save == default_save_path() ? "" : refusal(options.save); !why.empty()) {
        log_line("can't play on --save=\"" + options.save + "\": " + std::string(why));
        return 1;
    }
    std::signal(SIGXFSZ, SIG_IGN);  // a file that grows too large is an error like any other
    // Whoever drives games may open as many as he likes.
    std::optional<ProgramLock> lock;
    if (!options.drive && lock.emplace(lock_path_for(options.save), LAST_GAME_ENDS).held_by_another()) {
        log_line("the game is open already, in another window");
        show_message("Tuftwick is open already, in another window.");
        return 1;
    }
    if (options.drive) freeze_clock(options.now.value_or(wall_ms()));
    if (!open_window({.w = options.w, .h = options.h, .may_grow = !options.sized, .offscreen = options.drive})) return 1;
    // Nobody looks for a closed window while requests are waited for: these end the program at once. What was answered is on the disk.
    if (options.drive) {
        std::signal(SIGTERM, SIG_DFL);
        std::signal(SIGINT, SIG_DFL);
    } else heed_hangup();
    int code;
    {
        App app(options);
        code = options.drive ? Driver(app).run() : app.run();
    }
    lock.reset();  // all is written
    close_window();
    return code;
}
