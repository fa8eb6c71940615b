// What the house costs: a frame of it, up to the finished commands, while it is looked at, panned and zoomed; and entering it.
#include <benchmark/benchmark.h>

#include <ctime>

#include "phone.h"
#include "platform/renderer.h"

namespace tuft {
namespace {

// Minutes after this game began, and what the sky brings then.
enum Hour { RAIN = 0, NIGHT = 72, SNOW = 381 };

// A game that has opened in the den.
struct House : Phone {
    explicit House(Hour hour) {
        advance_clock(double(hour) * 60'000);
        for (int i = 0; i < 60; i++) next();
    }
    void open() { app->router.go("house", {}, false); }
};

enum Hand { STILL, PANS, ZOOMS };

void frame(benchmark::State& state, Hand hand, double notches, Hour hour) {
    House house(hour);
    house.open();
    for (int i = 0; i < 60; i++) house.next();
    RootView& root_view = house.app->root_view;
    root_view.handle(WheelEvent{{270, 480}, notches});
    for (int i = 0; i < 120; i++) house.next();
    int i = 0, most_calls = 0;
    for (auto _ : state) {
        const double turn = 0.05 * i++;
        if (hand == PANS) {
            const Vec2 finger{270 + 150 * std::sin(turn), 480 + 200 * std::sin(0.7 * turn)};
            root_view.handle(TouchEvent{i == 1 ? TouchEvent::down : TouchEvent::move, 0, finger, 16.0 * i});
        }
        if (hand == ZOOMS) root_view.handle(WheelEvent{{270, 480}, 0.2 * std::cos(turn)});
        house.next();
        if (i % 30) continue;
        state.PauseTiming();
        render_frame(root_view.draw_lists(), root_view.background);
        most_calls = std::max(most_calls, last_frame_cost().draw_calls);
        state.ResumeTiming();
    }
    state.counters["draw_calls"] = most_calls;
}

// Entering the house after the start, while nothing has been painted yet: all of its first second, and the longest frame, in processor time:
// it says the same however busy the machine is.
void entering(benchmark::State& state) {
    House house(RAIN);
    double longest = 0, all = 0;
    for (auto _ : state) {
        for (int i = 0; i < 60; i++) {
            const std::clock_t before = std::clock();
            if (i == 0) house.open();
            house.next();
            const double ms = 1000.0 * double(std::clock() - before) / CLOCKS_PER_SEC;
            longest = std::max(longest, ms), all += ms;
        }
    }
    state.counters["longest_ms"] = longest;
    state.counters["all_ms"] = all;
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
