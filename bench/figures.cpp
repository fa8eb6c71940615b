// Measures the time that the Fip and its human take in each frame: drawing them into a command list, and preparing the
// list for the GPU.
#include <benchmark/benchmark.h>

#include "figures/fip.h"
#include "figures/human_figure.h"
#include "fips.h"
#include "platform/renderer.h"

namespace tuft {

namespace {

// A drawing context whose frames are prepared for the GPU, as in the game.
struct Stage {
    Ctx c;

    template <class F>
    void frame(F&& paint) {
        c.begin(1);
        paint(c);
        c.end();
        const DrawList* const list = &c.commands();
        render_frame({&list, 1}, {});
    }
};

// Returns a Fip that walks at its usual speed.
FipOptions walking_fip(const FipLook& look, double t) {
    const double x = 270 + 150 * std::sin(0.3 * t);
    FipOptions options{.look = look, .x = x, .y = 600, .scale = 1.5, .pose = FipPose::walk, .t = t};
    options.walk_phase = 0.9 * t;
    options.blink = std::fmod(t, 3.1) < 0.12;
    return options;
}

// Measures 60 frames of a walk. The arguments say whether drawings are cached, and how many seconds of the walk come
// before the measured ones.
void walk(benchmark::State& state) {
    constexpr int MEASURED_FRAMES = 60;
    const bool is_cached = state.range(0);
    const int frames_before = int(state.range(1)) * 60;
    for (auto _ : state) {
        state.PauseTiming();
        auto stage = std::make_unique<Stage>();
        stage->c.cache_enabled = is_cached;
        int frame = 0;
        const auto step = [&] {
            const FipOptions fip = walking_fip(example_look(4), frame / 60.0);
            stage->frame([&](Ctx& c) { draw_fip(c, fip); });
            frame++;
        };
        while (frame < frames_before) step();
        state.ResumeTiming();
        for (int i = 0; i < MEASURED_FRAMES; i++) step();
        state.PauseTiming();
        stage.reset();
        state.ResumeTiming();
    }
    using benchmark::Counter;
    const double frames = double(state.iterations()) * MEASURED_FRAMES;
    state.counters["frame"] = Counter(frames, Counter::kIsRate | Counter::kInvert);
}
BENCHMARK(walk)
    ->ArgNames({"cache", "after_s"})
    ->Args({0, 0})
    ->Args({1, 0})
    ->Args({1, 30})
    ->Unit(benchmark::kMillisecond)
    ->Iterations(5);

// Measures twenty Fips with different looks, each moving in a different pose.
void crowd(benchmark::State& state) {
    Stage stage;
    int frame = 0;
    const auto step = [&] {
        const double t = frame++ / 60.0;
        stage.frame([&](Ctx& c) {
            for (int i = 0; i < 20; i++) {
                FipOptions options = walking_fip(example_look(i), t + 0.37 * i);
                options.x = 60 + 100 * (i % 5);
                options.y = 200 + 150 * (i / 5);
                options.pose = FipPose(i);
                options.pose_progress = std::fmod(0.4 * t + 0.1 * i, 1.0);
                options.wiggle = 1;
                draw_fip(c, options);
            }
        });
    };
    for (int i = 0; i < int(state.range(0)) * 60; i++) step();
    for (auto _ : state) step();
}
BENCHMARK(crowd)->ArgName("after_s")->Arg(0)->Arg(30)->Unit(benchmark::kMillisecond)->Iterations(300);

void curl(benchmark::State& state) {
    Stage stage;
    stage.c.cache_enabled = state.range(0);
    double t = 0;
    for (auto _ : state) {
        t += 1 / 60.0;
        stage.frame([&](Ctx& c) { draw_curled_fip(c, 270, 600, example_look(4), t, 1, 1.5); });
    }
}
BENCHMARK(curl)->ArgName("cache")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(300);

void human(benchmark::State& state) {
    Stage stage;
    stage.c.cache_enabled = state.range(0);
    double t = 0;
    for (auto _ : state) {
        t += 1 / 60.0;
        stage.frame([&](Ctx& c) { draw_seated_human(c, {.x = 270, .y = 600, .t = t, .gaze = std::sin(t)}); });
    }
}
BENCHMARK(human)->ArgName("cache")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(300);

void human_walks(benchmark::State& state) {
    Stage stage;
    HumanFigure figure;
    double t = 0;
    const auto step = [&] {
        t += 1 / 60.0;
        figure.update({.x = 100 + 60 * t, .y = 600, .pose = HumanPose::walk_side}, 1 / 60.0);
        stage.frame([&](Ctx& c) { figure.draw(c); });
    };
    for (int i = 0; i < 120; i++) step();
    for (auto _ : state) step();
}
BENCHMARK(human_walks)->Unit(benchmark::kMillisecond)->Iterations(300);

}  // namespace

}  // namespace tuft
