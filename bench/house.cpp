// What a frame of the house costs: living and drawing, up to the finished commands. Standing still, while a finger pans, while two zoom, and entering.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "app/app.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/renderer.h"
#include "ui/router.h"

namespace tuft {
namespace {

enum Hand { STILL, PANS, ZOOMS };

void in_house(benchmark::State& state, const std::function<void(App&, const std::function<void()>& next)>& measure) {
    const auto folder = std::filesystem::temp_directory_path() / "tuftwick-bench-house";
    std::filesystem::remove_all(folder);
    set_data_folder(folder);
    hold_clock(1707134400000 + 30 * 60'000);
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no offscreen window");
    {
        LaunchOptions options;
        options.drive = true;
        options.seed = 7;
        App app(options);
        app.store.get_save().house.seed = 7;
        measure(app, [&app] {
            move_clock(1000.0 / 60);
            app.stage.step(1.0 / 60);
        });
    }
    close_window();
    std::filesystem::remove_all(folder);
}

void frame(benchmark::State& state, Hand hand) {
    in_house(state, [&](App& app, const auto& next) {
        router().go("house", {}, false);
        for (int i = 0; i < 120; i++) next();
        if (hand == PANS) app.stage.handle(TouchEvent{.phase = TouchEvent::down, .finger = 0, .at = {540, 960}});
        int t = 0;
        for (auto _ : state) {
            if (hand == PANS) app.stage.handle(TouchEvent{.phase = TouchEvent::move, .finger = 0, .at = {540 + 300 * std::sin(t * 0.03), 960 + 500 * std::sin(t * 0.021)}});
            if (hand == ZOOMS) app.stage.handle(PinchEvent{{540, 960}, t / 60 % 2 ? 1.01 : 1 / 1.01});
            t++;
            next();
        }
        render_frame(app.stage.lists(), app.stage.ground);
        state.counters["draw_calls"] = last_frame_cost().draw_calls;
    });
}
BENCHMARK_CAPTURE(frame, still, STILL)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(frame, panned, PANS)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(frame, zoomed, ZOOMS)->Unit(benchmark::kMicrosecond)->Iterations(3600);

// The first second, and the longest frame in it.
void entering(benchmark::State& state) {
    in_house(state, [&](App&, const auto& next) {
        for (int i = 0; i < 60; i++) next();
        double longest = 0, all = 0;
        for (auto _ : state) {
            router().go("house", {}, false);
            for (int i = 0; i < 60; i++) {
                const auto before = std::chrono::steady_clock::now();
                next();
                const double ms = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - before).count();
                longest = std::max(longest, ms), all += ms;
            }
        }
        state.counters["longest_ms"] = longest;
        state.counters["all_ms"] = all;
    });
}
BENCHMARK(entering)->Iterations(1);

}  // namespace
}  // namespace tuft
