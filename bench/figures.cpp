// Measures the time that the Fip and its human take in each frame, as many games draw them. That includes preparing the
// draw list for the GPU.
#include <benchmark/benchmark.h>

#include "figures/fip.h"
#include "figures/human_figure.h"
#include "fips.h"
#include "platform/renderer.h"

namespace tuft {

namespace {

constexpr int FRAMES_PER_SECOND = 60;

// Whether the drawing context keeps parts of the figures from frame to frame.
enum class Cache { off, on };

// A drawing context whose frames are prepared for the GPU, as in the game.
struct Stage {
    explicit Stage(Cache cache = Cache::on) { c.cache_enabled = cache == Cache::on; }

    template <class Paint>
    void draw_frame(Paint&& paint) {
        c.begin(1);
        paint(c);
        c.end();
        const DrawList* const list = &c.commands();
        render_frame({&list, 1}, {});
    }

    Ctx c;
};

// Measures draw_frame(t), where t is the time since the scene began, in seconds. The first `seconds_before` of the scene
// are drawn before the measurement, and fill the cache.
template <class DrawFrame>
void measure_frames(benchmark::State& state, int seconds_before, DrawFrame&& draw_frame) {
    int frame = 0;
    const auto next_frame = [&] {
        draw_frame(double(frame) / FRAMES_PER_SECOND);
        frame++;
    };
    while (frame < seconds_before * FRAMES_PER_SECOND) next_frame();
    for (auto _ : state) next_frame();
}

// Returns a Fip that walks at its usual speed.
FipOptions walking_fip(const FipLook& look, double t) {
    const double x = 270 + 150 * std::sin(0.3 * t);
    FipOptions options{.look = look, .x = x, .y = 600, .scale = 1.5, .pose = FipPose::walk, .t = t};
    options.walk_phase = 0.9 * t;
    options.blink = std::fmod(t, 3.1) < 0.12;
    return options;
}

// Draws a second of a walk, frame by frame.
void draw_second_of_walk(Stage& stage, int second) {
    for (int i = 0; i < FRAMES_PER_SECOND; i++) {
        const int frame = second * FRAMES_PER_SECOND + i;
        const FipOptions fip = walking_fip(example_look(4), double(frame) / FRAMES_PER_SECOND);
        stage.draw_frame([&](Ctx& c) { draw_fip(c, fip); });
    }
}

// Measures one second of a walk: the first one, or a later one. The counter "per_frame" is the time for each of its
// frames.
void second_of_walk(benchmark::State& state, Cache cache, int seconds_before) {
    for (auto _ : state) {
        state.PauseTiming();
        auto stage = std::make_unique<Stage>(cache);
        for (int second = 0; second < seconds_before; second++) draw_second_of_walk(*stage, second);
        state.ResumeTiming();
        draw_second_of_walk(*stage, seconds_before);
        state.PauseTiming();
        stage.reset();
        state.ResumeTiming();
    }
    using benchmark::Counter;
    const double frames = double(state.iterations()) * FRAMES_PER_SECOND;
    state.counters["per_frame"] = Counter(frames, Counter::kIsRate | Counter::kInvert);
}
BENCHMARK_CAPTURE(second_of_walk, without_cache, Cache::off, 0)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(second_of_walk, at_start, Cache::on, 0)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(second_of_walk, after_30_seconds, Cache::on, 30)->Unit(benchmark::kMillisecond)->Iterations(5);

// Draws twenty Fips with different looks in four rows, each moving in a different pose.
void draw_crowd(Ctx& c, double t) {
    for (int i = 0; i < 20; i++) {
        const int column = i % 5, row = i / 5;
        FipOptions options = walking_fip(example_look(i), t + 0.37 * i);
        options.x = 60 + 100 * column;
        options.y = 200 + 150 * row;
        options.pose = FipPose(i);
        options.pose_progress = std::fmod(0.4 * t + 0.1 * i, 1.0);
        options.wiggle = 1;
        draw_fip(c, options);
    }
}

void crowd(benchmark::State& state, int seconds_before) {
    Stage stage;
    measure_frames(state, seconds_before, [&](double t) { stage.draw_frame([&](Ctx& c) { draw_crowd(c, t); }); });
}
BENCHMARK_CAPTURE(crowd, at_start, 0)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(crowd, after_30_seconds, 30)->Unit(benchmark::kMillisecond)->Iterations(300);

void curled_fip(benchmark::State& state, Cache cache) {
    Stage stage(cache);
    const auto draw = [](Ctx& c, double t) { draw_curled_fip(c, 270, 600, example_look(4), t, 1, 1.5); };
    measure_frames(state, 0, [&](double t) { stage.draw_frame([&](Ctx& c) { draw(c, t); }); });
}
BENCHMARK_CAPTURE(curled_fip, without_cache, Cache::off)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(curled_fip, with_cache, Cache::on)->Unit(benchmark::kMillisecond)->Iterations(300);

// Measures a seated human who looks to and fro.
void seated_human(benchmark::State& state, Cache cache) {
    Stage stage(cache);
    const auto draw = [](Ctx& c, double t) {
        draw_seated_human(c, {.x = 270, .y = 600, .t = t, .gaze = std::sin(t)});
    };
    measure_frames(state, 0, [&](double t) { stage.draw_frame([&](Ctx& c) { draw(c, t); }); });
}
BENCHMARK_CAPTURE(seated_human, without_cache, Cache::off)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(seated_human, with_cache, Cache::on)->Unit(benchmark::kMillisecond)->Iterations(300);

void walking_human(benchmark::State& state) {
    Stage stage;
    HumanFigure human;
    measure_frames(state, 2, [&](double t) {
        human.update({.x = 100 + 60 * t, .y = 600, .pose = HumanPose::walk_side}, 1.0 / FRAMES_PER_SECOND);
        stage.draw_frame([&](Ctx& c) { human.draw(c); });
    });
}
BENCHMARK(walking_human)->Unit(benchmark::kMillisecond)->Iterations(300);

}  // namespace

}  // namespace tuft
