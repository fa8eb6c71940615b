// Measures drawing the Fip and its human in each frame, as many mini-games do. Preparing the draw list for the GPU is
// included.
#include <benchmark/benchmark.h>

#include "figures/fip.h"
#include "figures/human_figure.h"
#include "fips.h"
#include "platform/renderer.h"

namespace tuft {

namespace {

constexpr int FRAMES_PER_SECOND = 60;
constexpr int FROM_START = 0;  // for `seconds_before`: measures the scene from its first frame

// Whether the drawing context stores parts of the figures, and draws them again in later frames.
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
        const Colour background;
        render_frame({&list, 1}, background);
    }

    Ctx c;
};

// Measures a frame of a scene. draw(c, t) draws the scene as it is t seconds after its start. The measurement begins
// `seconds_before` seconds after the start. All earlier frames are drawn before it, to fill the cache.
template <class Draw>
void measure_frames(benchmark::State& state, Stage& stage, int seconds_before, Draw&& draw) {
    int frame = 0;
    const auto next_frame = [&] {
        const double t = double(frame) / FRAMES_PER_SECOND;
        stage.draw_frame([&](Ctx& c) { draw(c, t); });
        frame++;
    };
    while (frame < seconds_before * FRAMES_PER_SECOND) next_frame();
    for (auto _ : state) next_frame();
}

// Returns a Fip that has been walking to and fro for t seconds.
FipOptions walking_fip(const FipLook& look, double t) {
    const double x = 270 + 150 * std::sin(0.3 * t);
    FipOptions options{.look = look, .x = x, .y = 600, .scale = 1.5, .pose = FipPose::walk, .t = t};
    options.walk_phase = 0.9 * t;
    options.blink = std::fmod(t, 3.1) < 0.12;
    return options;
}

// Draws all frames of one second of a walk. `second` counts from 0.
void draw_second_of_walk(Stage& stage, int second) {
    for (int i = 0; i < FRAMES_PER_SECOND; i++) {
        const int frame = second * FRAMES_PER_SECOND + i;
        const FipOptions fip = walking_fip(example_look(4), double(frame) / FRAMES_PER_SECOND);
        stage.draw_frame([&](Ctx& c) { draw_fip(c, fip); });
    }
}

// Measures drawing one second of a walk that began `seconds_before` seconds earlier. The counter "per_frame" is the
// time for a single frame.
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
BENCHMARK_CAPTURE(second_of_walk, without_cache, Cache::off, FROM_START)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(second_of_walk, at_start, Cache::on, FROM_START)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(second_of_walk, after_30_seconds, Cache::on, 30)->Unit(benchmark::kMillisecond)->Iterations(5);

// Draws twenty Fips in four rows, each with a different look and a different pose.
void draw_crowd(Ctx& c, double t) {
    for (int i = 0; i < 20; i++) {
        const int column = i % 5, row = i / 5;
        const double t_of_fip = t + 0.37 * i;  // so that the Fips don't move in step
        FipOptions fip = walking_fip(example_look(i), t_of_fip);
        fip.x = 60 + 100 * column;
        fip.y = 200 + 150 * row;
        fip.pose = FipPose(i);
        fip.pose_progress = std::fmod(0.4 * t + 0.1 * i, 1.0);
        fip.wiggle = 1;
        draw_fip(c, fip);
    }
}

void crowd(benchmark::State& state, int seconds_before) {
    Stage stage;
    measure_frames(state, stage, seconds_before, draw_crowd);
}
BENCHMARK_CAPTURE(crowd, at_start, FROM_START)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(crowd, after_30_seconds, 30)->Unit(benchmark::kMillisecond)->Iterations(300);

// Measures drawing a sleeping Fip.
void sleeping_fip(benchmark::State& state, Cache cache) {
    constexpr int HEAD_ON_LEFT = 1;
    constexpr double SCALE = 1.5;
    Stage stage(cache);
    measure_frames(state, stage, FROM_START, [](Ctx& c, double t) {
        draw_curled_fip(c, 270, 600, example_look(4), t, HEAD_ON_LEFT, SCALE);
    });
}
BENCHMARK_CAPTURE(sleeping_fip, without_cache, Cache::off)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(sleeping_fip, with_cache, Cache::on)->Unit(benchmark::kMillisecond)->Iterations(300);

// Measures drawing a seated human who looks to the left and to the right in turn.
void seated_human(benchmark::State& state, Cache cache) {
    Stage stage(cache);
    measure_frames(state, stage, FROM_START, [](Ctx& c, double t) {
        const double gaze = std::sin(t);
        draw_seated_human(c, {.x = 270, .y = 600, .t = t, .gaze = gaze});
    });
}
BENCHMARK_CAPTURE(seated_human, without_cache, Cache::off)->Unit(benchmark::kMillisecond)->Iterations(300);
BENCHMARK_CAPTURE(seated_human, with_cache, Cache::on)->Unit(benchmark::kMillisecond)->Iterations(300);

// Measures drawing a human who walks to the right.
void walking_human(benchmark::State& state) {
    constexpr int SECONDS_BEFORE = 2;
    Stage stage;
    HumanFigure human;
    measure_frames(state, stage, SECONDS_BEFORE, [&](Ctx& c, double t) {
        human.update({.x = 100 + 60 * t, .y = 600, .pose = HumanPose::walk_side}, 1.0 / FRAMES_PER_SECOND);
        human.draw(c);
    });
}
BENCHMARK(walking_human)->Unit(benchmark::kMillisecond)->Iterations(300);

}  // namespace

}  // namespace tuft
