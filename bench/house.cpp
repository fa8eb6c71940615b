// Measures frames of the house: its simulation and its drawing.
#include <benchmark/benchmark.h>

#include <ctime>

#include "phone.h"
#include "platform/renderer.h"

namespace tuft {
namespace {

// Moments with a certain weather or time of day, in real minutes after the start of the game. Found by trying.
enum Moment { RAINING = 0, AT_NIGHT = 72, SNOWING = 381 };

// The game at one of the moments above. The den is on screen until open() is called.
struct House : Phone {
    explicit House(Moment moment) {
        constexpr double MINUTE_MS = 60'000;
        advance_clock(int(moment) * MINUTE_MS);
        play_frames(60);
    }
    void open() {
        constexpr bool FADE = false;
        app->router.go("house", {}, FADE);
    }
};

// Measures opening the house and its first second, in which most pictures are painted for the first time. The counters
// are the processor time of the whole second, and of its longest frame. This has to be the first benchmark of the
// program, because it fills caches that the later benchmarks use.
void first_second(benchmark::State& state) {
    constexpr int FRAMES = 60;
    House house(RAINING);
    double longest_ms = 0, all_ms = 0;
    for (auto _ : state) {
        for (int i = 0; i < FRAMES; i++) {
            const std::clock_t start = std::clock();
            if (i == 0) house.open();
            house.next_frame();
            const double ms = 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC;
            longest_ms = std::max(longest_ms, ms);
            all_ms += ms;
        }
    }
    state.counters["longest_ms"] = longest_ms;
    state.counters["all_ms"] = all_ms;
}
BENCHMARK(first_second)->Iterations(1);

// ---- what the player does before a frame; the first frame has the number 0 ----

constexpr Vec2 POINTER{270, 480};  // in pixels

void do_nothing(RootView&, int /*frame*/) {}

void drag_view(RootView& root_view, int frame) {
    const double angle = 0.05 * frame;
    const Vec2 finger_at = POINTER + Vec2{150 * std::sin(angle), 200 * std::sin(0.7 * angle)};
    const auto phase = frame == 0 ? TouchEvent::down : TouchEvent::move;
    root_view.handle(TouchEvent{.phase = phase, .at = finger_at, .at_ms = 16.0 * (frame + 1)});
}

void zoom_in_and_out(RootView& root_view, int frame) {
    root_view.handle(WheelEvent{POINTER, 0.2 * std::cos(0.05 * frame)});
}

// ---- frames ----

struct Scene {
    void (*play)(RootView&, int frame) = do_nothing;
    double wheel_notches = 0;  // turn of the mouse wheel before the measurement; below 0, it zooms out
    Moment moment = RAINING;
};

int count_draw_calls(const RootView& root_view) {
    render_frame(root_view.draw_lists(), root_view.background);
    return last_frame_cost().draw_calls;
}

// Measures a frame of the house, without rendering. Every 30th frame is rendered after its measurement, to count its
// draw calls.
void frame(benchmark::State& state, const Scene& scene) {
    House house(scene.moment);
    house.open();
    house.play_frames(60);
    house.root_view().handle(WheelEvent{POINTER, scene.wheel_notches});
    house.play_frames(120);
    int frame = 0, max_draw_calls = 0;
    for (auto _ : state) {
        scene.play(house.root_view(), frame);
        house.next_frame();
        frame++;
        const bool counts_draw_calls = frame % 30 == 0;
        if (!counts_draw_calls) continue;
        state.PauseTiming();
        max_draw_calls = std::max(max_draw_calls, count_draw_calls(house.root_view()));
        state.ResumeTiming();
    }
    state.counters["draw_calls"] = max_draw_calls;
}

constexpr double ZOOMED_OUT = -10;  // notches of the mouse wheel

BENCHMARK_CAPTURE(frame, at_rest, Scene{})->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, dragged, Scene{.play = drag_view})->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, zoomed_in_and_out, Scene{.play = zoom_in_and_out})
    ->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, whole_house, Scene{.wheel_notches = ZOOMED_OUT})
    ->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, whole_house_dragged_at_night,
                  Scene{.play = drag_view, .wheel_notches = ZOOMED_OUT, .moment = AT_NIGHT})
    ->Unit(benchmark::kMicrosecond)->Iterations(1200);
BENCHMARK_CAPTURE(frame, whole_house_in_snow, Scene{.wheel_notches = ZOOMED_OUT, .moment = SNOWING})
    ->Unit(benchmark::kMicrosecond)->Iterations(1200);

}  // namespace
}  // namespace tuft
