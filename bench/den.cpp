// What a frame of the den costs: living and drawing, up to the finished commands. The starting den, and a full one with both rooms and 40 things.
#include <benchmark/benchmark.h>

#include <chrono>

#include "../tests/support/dens.h"
#include "phone.h"
#include "platform/renderer.h"

namespace tuft {
namespace {

enum Look { COMMANDS, ON_SCREEN, BARE, NIGHT };  // BARE: without its panels

// A minute of an untouched den, again and again.
void frame(benchmark::State& state, int things, double notches, Look look) {
    if (look == BARE) setenv("DEN_NO_UI", "1", 1);
    Phone phone;
    App& app = *phone.app;
    if (look == BARE) app.root_view.fit_view({508, 766}, 2);  // as large as the den is shown among its panels
    if (things) furnish_den(app.store.get_save(), things);
    if (look == NIGHT) app.store.get_save().clock.epoch -= 0.55 * app.store.get_save().clock.day_ms;  // it began in the morning
    const auto next = [&] {
        advance_clock(1000.0 / 60);
        app.root_view.step(1.0 / 60);
        if (look == ON_SCREEN) render_frame(app.root_view.draw_lists(), app.root_view.background);
    };
    for (int i = 0; i < 60; i++) next();
    app.root_view.handle(WheelEvent{{540, 960}, notches});
    for (int i = 0; i < 120; i++) next();
    for (auto _ : state) next();
    unsetenv("DEN_NO_UI");
}

// Opening a den after the start, while nothing has been painted yet: all of its first second, and the longest frame. Only the first run is cold.
void opening(benchmark::State& state) {
    Phone phone;
    App& app = *phone.app;
    furnish_den(app.store.get_save(), int(state.range(0)));
    double longest = 0, all = 0;
    for (auto _ : state)
        for (int i = 0; i < 60; i++) {
            advance_clock(1000.0 / 60);
            const auto before = std::chrono::steady_clock::now();
            app.root_view.step(1.0 / 60);
            const double ms = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - before).count();
            longest = std::max(longest, ms), all += ms;
        }
    state.counters["longest_ms"] = longest;
    state.counters["all_ms"] = all;
}
BENCHMARK(opening)->ArgName("things")->Arg(40)->Iterations(1);

BENCHMARK_CAPTURE(frame, starting_den, 0, 0, COMMANDS)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(frame, starting_den_without_panels, 0, 0, BARE)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(frame, full_den, 40, 0, COMMANDS)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(frame, full_den_by_night, 40, 0, NIGHT)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(frame, full_den_from_afar, 40, -5, COMMANDS)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(frame, full_den_on_screen, 40, -5, ON_SCREEN)->Unit(benchmark::kMicrosecond)->Iterations(600);

}  // namespace
}  // namespace tuft
