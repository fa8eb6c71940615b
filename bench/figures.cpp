// What the Fip and its human cost a frame: building the command list and making it flat for the GPU, as every frame of the game does.
#include <benchmark/benchmark.h>

#include "figures/fip.h"
#include "figures/human_figure.h"
#include "fips.h"
#include "platform/renderer.h"

namespace tuft {

namespace {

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

// A Fip on its way at a usual pace.
FipOptions walker(const FipLook& m, double t) {
    FipOptions o{.look = m, .x = 270 + 150 * std::sin(0.3 * t), .y = 600, .scale = 1.5, .pose = FipPose::walk, .t = t};
    o.walk_phase = 0.9 * t;
    o.blink = std::fmod(t, 3.1) < 0.12;
    return o;
}

// Plays `seconds` of the walk, then measures frames that go on from there; `cached` says with or without the draw cache.
void walk(benchmark::State& state) {
    const bool cached = state.range(0);
    const int before = int(state.range(1)) * 60, measured = 60;
    for (auto _ : state) {
        state.PauseTiming();
        auto stage = std::make_unique<Stage>();
        stage->c.cache_enabled = cached;
        int frame = 0;
        const auto step = [&] { stage->frame([&](Ctx& c) { draw_fip(c, walker(fip(4), frame++ / 60.0)); }); };
        while (frame < before) step();
        state.ResumeTiming();
        for (int i = 0; i < measured; i++) step();
        state.PauseTiming();
        stage.reset();
        state.ResumeTiming();
    }
    state.counters["frame"] = benchmark::Counter(double(state.iterations()) * measured, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(walk)->ArgNames({"cache", "after_s"})->Args({0, 0})->Args({1, 0})->Args({1, 30})->Unit(benchmark::kMillisecond)->Iterations(5);

// Twenty different Fips, each in a pose of its own that moves.
void crowd(benchmark::State& state) {
    Stage stage;
    int frame = 0;
    const auto step = [&] {
        const double t = frame++ / 60.0;
        stage.frame([&](Ctx& c) {
            for (int i = 0; i < 20; i++) {
                FipOptions o = walker(fip(i), t + 0.37 * i);
                o.x = 60 + 100 * (i % 5);
                o.y = 200 + 150 * (i / 5);
                o.pose = FipPose(i);
                o.pose_progress = std::fmod(0.4 * t + 0.1 * i, 1.0);
                o.wiggle = 1;
                draw_fip(c, o);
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
    for (auto _ : state) stage.frame([&](Ctx& c) { draw_curled_fip(c, 270, 600, fip(4), t += 1 / 60.0, 1, 1.5); });
}
BENCHMARK(curl)->ArgName("cache")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(300);

void human(benchmark::State& state) {
    Stage stage;
    stage.c.cache_enabled = state.range(0);
    double t = 0;
    for (auto _ : state) stage.frame([&](Ctx& c) { draw_seated_human(c, {.x = 270, .y = 600, .t = t += 1 / 60.0, .gaze = std::sin(t)}); });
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
