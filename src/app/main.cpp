// Tuftwick: starts the game, in a window or for an outside driver.
#include "app/app.h"
#include "app/driver.h"
#include "platform/clock.h"

int main(int argc, char** argv) {
    using namespace tuft;
    const LaunchOptions options = LaunchOptions::read({argv + 1, size_t(argc - 1)});
    if (options.drive) hold_clock(wall_ms());
    if (!open_window({.w = options.w, .h = options.h, .offscreen = options.drive})) return 1;
    int code;
    {
        App app(options);
        code = options.drive ? Driver(app).run() : app.run();
    }
    close_window();
    return code;
}
