// Measures frames of the den: its simulation and its drawing.
#include <benchmark/benchmark.h>

#include <chrono>

#include "../tests/support/dens.h"
#include "phone.h"
#include "platform/renderer.h"

namespace tuft {
namespace {

constexpr int MANY_THINGS = 40;

// Measures the first second of a full den, in which most pictures are painted for the first time. The counters are the
// real time of the whole second, and of its longest frame. This has to be the first benchmark of the program, because
// it fills caches that the later benchmarks use.
void first_second(benchmark::State& state) {
    constexpr int FRAMES = 60;
    Phone phone;
    furnish_den(phone.save(), MANY_THINGS);
    double longest_ms = 0, all_ms = 0;
    for (auto _ : state) {
        for (int i = 0; i < FRAMES; i++) {
            const auto start = std::chrono::steady_clock::now();
            phone.next_frame();
            const std::chrono::duration<double, std::milli> elapsed = std::chrono::steady_clock::now() - start;
            longest_ms = std::max(longest_ms, elapsed.count());
            all_ms += elapsed.count();
        }
    }
    state.counters["longest_ms"] = longest_ms;
    state.counters["all_ms"] = all_ms;
}
BENCHMARK(first_second)->Iterations(1);

struct Scene {
    int things = 0;              // 0 for the den of a new player
    double wheel_notches = 0;    // turn of the mouse wheel before the measurement; below 0, it zooms out
    bool is_at_night = false;
    bool has_panels = true;      // whether the bar above the den and the dock below it are shown
    bool is_rendered = false;    // whether the time for rendering the frame is included
};

// Makes the view as large as the area that the panels would leave to the den.
void fit_view_to_den(RootView& root_view) {
    constexpr Vec2 SIZE_BETWEEN_PANELS{508, 766};
    constexpr double PIXELS_PER_UNIT = 2;
    root_view.fit_view(SIZE_BETWEEN_PANELS, PIXELS_PER_UNIT);
}

// Moves the game's clock on from the morning to the night.
void skip_to_night(Save& save) {
    constexpr double SKIPPED_DAYS = 0.55;
    save.clock.epoch -= SKIPPED_DAYS * save.clock.day_ms;
}

// Measures a frame of the den, while the player does nothing.
void frame(benchmark::State& state, const Scene& scene) {
    constexpr const char* HIDE_PANELS = "DEN_NO_UI";  // environment variable that the den's page reads
    if (!scene.has_panels) setenv(HIDE_PANELS, "1", 1);
    Phone phone;
    RootView& root_view = phone.root_view();
    if (!scene.has_panels) fit_view_to_den(root_view);
    if (scene.things) furnish_den(phone.save(), scene.things);
    if (scene.is_at_night) skip_to_night(phone.save());

    const auto next_frame = [&] {
        phone.next_frame();
        if (scene.is_rendered) render_frame(root_view.draw_lists(), root_view.background);
    };
    constexpr int FRAMES_BEFORE_ZOOM = 60, FRAMES_AFTER_ZOOM = 120;
    for (int i = 0; i < FRAMES_BEFORE_ZOOM; i++) next_frame();
    const Vec2 middle{540, 960};  // in pixels
    root_view.handle(WheelEvent{middle, scene.wheel_notches});
    for (int i = 0; i < FRAMES_AFTER_ZOOM; i++) next_frame();
    for (auto _ : state) next_frame();
    unsetenv(HIDE_PANELS);
}

constexpr double ZOOMED_OUT = -5;  // notches of the mouse wheel
constexpr int FRAMES_IN_A_MINUTE = 60 * 60;

BENCHMARK_CAPTURE(frame, new_den, Scene{})->Unit(benchmark::kMicrosecond)->Iterations(FRAMES_IN_A_MINUTE);
BENCHMARK_CAPTURE(frame, new_den_without_panels, Scene{.has_panels = false})
    ->Unit(benchmark::kMicrosecond)->Iterations(FRAMES_IN_A_MINUTE);
BENCHMARK_CAPTURE(frame, full_den, Scene{.things = MANY_THINGS})
    ->Unit(benchmark::kMicrosecond)->Iterations(FRAMES_IN_A_MINUTE);
BENCHMARK_CAPTURE(frame, full_den_at_night, Scene{.things = MANY_THINGS, .is_at_night = true})
    ->Unit(benchmark::kMicrosecond)->Iterations(FRAMES_IN_A_MINUTE);
BENCHMARK_CAPTURE(frame, full_den_zoomed_out, Scene{.things = MANY_THINGS, .wheel_notches = ZOOMED_OUT})
    ->Unit(benchmark::kMicrosecond)->Iterations(FRAMES_IN_A_MINUTE);
BENCHMARK_CAPTURE(frame, rendered_full_den,
                  Scene{.things = MANY_THINGS, .wheel_notches = ZOOMED_OUT, .is_rendered = true})
    ->Unit(benchmark::kMicrosecond)->Iterations(600);

}  // namespace
}  // namespace tuft
