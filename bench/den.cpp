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
// it fills caches that the later ones use.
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
    double wheel_notches = 0;    // zooms the view; below 0, more of the den is visible
    bool is_at_night = false;
    bool has_panels = true;      // whether the bar above the den and the dock below it are shown
    bool is_rendered = false;    // whether the time for rendering the frame is included
};

// Makes the view as large as the den is when the panels surround it.
void fit_view_to_den(RootView& root_view) { root_view.fit_view({508, 766}, 2); }

// Sets the game's clock from the morning to the night.
void begin_night(Save& save) {
    constexpr double DAYS = 0.55;
    save.clock.epoch -= DAYS * save.clock.day_ms;
}

// Measures a frame of a den that nobody touches.
void frame(benchmark::State& state, const Scene& scene) {
    constexpr const char* HIDE_PANELS = "DEN_NO_UI";  // environment variable that the den's page reads
    if (!scene.has_panels) setenv(HIDE_PANELS, "1", 1);
    Phone phone;
    RootView& root_view = phone.root_view();
    if (!scene.has_panels) fit_view_to_den(root_view);
    if (scene.things) furnish_den(phone.save(), scene.things);
    if (scene.is_at_night) begin_night(phone.save());

    const auto next_frame = [&] {
        phone.next_frame();
        if (scene.is_rendered) render_frame(root_view.draw_lists(), root_view.background);
    };
    for (int i = 0; i < 60; i++) next_frame();
    const Vec2 middle{540, 960};  // in pixels
    root_view.handle(WheelEvent{middle, scene.wheel_notches});
    for (int i = 0; i < 120; i++) next_frame();
    for (auto _ : state) next_frame();
    unsetenv(HIDE_PANELS);
}

constexpr double ZOOMED_OUT = -5;  // notches of the mouse wheel
constexpr int MINUTE = 3600;       // frames

BENCHMARK_CAPTURE(frame, new_den, Scene{})->Unit(benchmark::kMicrosecond)->Iterations(MINUTE);
BENCHMARK_CAPTURE(frame, new_den_without_panels, Scene{.has_panels = false})
    ->Unit(benchmark::kMicrosecond)->Iterations(MINUTE);
BENCHMARK_CAPTURE(frame, full_den, Scene{.things = MANY_THINGS})->Unit(benchmark::kMicrosecond)->Iterations(MINUTE);
BENCHMARK_CAPTURE(frame, full_den_at_night, Scene{.things = MANY_THINGS, .is_at_night = true})
    ->Unit(benchmark::kMicrosecond)->Iterations(MINUTE);
BENCHMARK_CAPTURE(frame, full_den_zoomed_out, Scene{.things = MANY_THINGS, .wheel_notches = ZOOMED_OUT})
    ->Unit(benchmark::kMicrosecond)->Iterations(MINUTE);
BENCHMARK_CAPTURE(frame, rendered_full_den,
                  Scene{.things = MANY_THINGS, .wheel_notches = ZOOMED_OUT, .is_rendered = true})
    ->Unit(benchmark::kMicrosecond)->Iterations(600);

}  // namespace
}  // namespace tuft
