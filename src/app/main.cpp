// Tuftwick: starts the game, in a window or for an outside driver.
#include <csignal>

#include "app/app.h"
#include "app/driver.h"
#include "platform/clock.h"

// A terminal that is closed ends the game it has started as a closed window does, unless it was started to outlive it.
static void heed_hangup() {
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

int main(int argc, char** argv) {
    using namespace tuft;
    const LaunchOptions options = LaunchOptions::read({argv + 1, size_t(argc - 1)});
    std::signal(SIGXFSZ, SIG_IGN);  // a file that grows too large is an error like any other
    if (options.drive) hold_clock(wall_ms());
    if (!open_window({.w = options.w, .h = options.h, .offscreen = options.drive})) return 1;
    // Nobody looks for a closed window while requests are waited for: these end the program at once. What was answered is on the disk.
    if (options.drive) std::signal(SIGTERM, SIG_DFL), std::signal(SIGINT, SIG_DFL);
    else heed_hangup();
    int code;
    {
        App app(options);
        code = options.drive ? Driver(app).run() : app.run();
    }
    close_window();
    return code;
}
