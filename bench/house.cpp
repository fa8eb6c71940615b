// Measures a frame of the house, up to the finished command list, while the view rests, is panned or is zoomed. Also
// measures the first second after the page has been opened.
#include <benchmark/benchmark.h>

#include <ctime>

#include "phone.h"
#include "platform/renderer.h"

namespace tuft {
namespace {

// Real minutes after the start of this game, named after the sky at that time.
enum StartMinute { RAIN = 0, NIGHT = 72, SNOW = 381 };

// A running game that is still in the den.
struct House : Phone {
    explicit House(StartMinute minute) {
        advance_clock(double(minute) * 60'000);
        for (int i = 0; i < 60; i++) next();
    }
    void open() { app->router.go("house", {}, false); }
};

enum Gesture { STILL, PANS, ZOOMS };

// `notches` of the mouse wheel zoom the view before the measurement; negative ones show more of the house.
void frame(benchmark::State& state, Gesture gesture, double notches, StartMinute minute) {
    House house(minute);
    house.open();
    for (int i = 0; i < 60; i++) house.next();
    RootView& root_view = house.app->root_view;
    root_view.handle(WheelEvent{{270, 480}, notches});
    for (int i = 0; i < 120; i++) house.next();
    int i = 0, max_draw_calls = 0;
    for (auto _ : state) {
        const double angle = 0.05 * i++;
        if (gesture == PANS) {
            const Vec2 finger{270 + 150 * std::sin(angle), 480 + 200 * std::sin(0.7 * angle)};
            root_view.handle(TouchEvent{i == 1 ? TouchEvent::down : TouchEvent::move, 0, finger, 16.0 * i});
        }
        if (gesture == ZOOMS) root_view.handle(WheelEvent{{270, 480}, 0.2 * std::cos(angle)});
        house.next();
        if (i % 30) continue;
        // Sometimes render the frame, to count the draw calls. That isn't measured.
        state.PauseTiming();
        render_frame(root_view.draw_lists(), root_view.background);
        max_draw_calls = std::max(max_draw_calls, last_frame_cost().draw_calls);
        state.ResumeTiming();
    }
    state.counters["draw_calls"] = max_draw_calls;
}

// Opens the house while nothing has been painted yet. Reports the processor time of the first second and of its longest
// frame. Unlike real time, that doesn't depend on how busy the machine is.
void entering(benchmark::State& state) {
    House house(RAIN);
    double longest_ms = 0, all_ms = 0;
    for (auto _ : state) {
        for (int i = 0; i < 60; i++) {
            const std::clock_t before = std::clock();
            if (i == 0) house.open();
            house.next();
            const double ms = 1000.0 * double(std::clock() - before) / CLOCKS_PER_SEC;
            longest_ms = std::max(longest_ms, ms);
            all_ms += ms;
        }
    }
    state.counters["longest_ms"] = longest_ms;
    state.counters["all_ms"] = all_ms;
}

BENCHMARK(entering)->Iterations(1);
BENCHMARK_CAPTURE(frame, still, STILL, 0, RAIN)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, panned, PANS, 0, RAIN)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, zoomed, ZOOMS, 0, RAIN)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, from_afar, STILL, -10, RAIN)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, from_afar_at_night, PANS, -10, NIGHT)->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, from_afar_in_snow, STILL, -10, SNOW)->Unit(benchmark::kMicrosecond)->Iterations(1200);

}  // namespace
}  // namespace tuft
