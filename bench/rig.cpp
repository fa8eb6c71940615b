// Benchmarks of the animated Fip: walking, changing its look, and thumbnails of new looks.
#include <benchmark/benchmark.h>

#include <chrono>

#include "figures/fip_figure.h"
#include "figures/fip_thumbnail.h"
#include "fips.h"
#include "platform/renderer.h"
#include "platform/window.h"

namespace tuft {

namespace {

constexpr double FRAME = 1 / 60.;  // seconds

// A Fip that walks to and fro between x 100 and x 400.
struct WalkingFip {
    Ctx c;
    FipFigure figure;
    FipOptions options{.x = 0, .y = 600, .scale = 1.5, .pose = FipPose::walk};

    void update_and_draw() {
        if (options.x > 400) options.dir = -1;
        else if (options.x < 100) options.dir = 1;
        options.x += options.dir * 2.7;
        options.walk_phase += FRAME;
        figure.update(options, FRAME);
        c.begin(1);
        figure.draw(c);
        c.end();
        const DrawList* const list = &c.commands();
        render_frame({&list, 1}, {});
    }
};

// One frame of the walk, after all heads have been painted.
void walk(benchmark::State& state) {
    WalkingFip fip;
    fip.options.look = example_look(int(state.range(0)));
    for (int i = 0; i < 600; i++) fip.update_and_draw();
    for (auto _ : state) fip.update_and_draw();
    state.counters["draw calls"] = last_frame_cost().draw_calls;
    state.counters["vertices"] = last_frame_cost().vertices;
}
BENCHMARK(walk)->ArgName("look")->Arg(0)->Arg(1)->Arg(5)->Unit(benchmark::kMicrosecond);

// The second after the Fip gets a new look. Its fur is painted in the first frame, and each head when it first appears.
// The Fip turns around and blinks, so that several heads appear.
void new_look(benchmark::State& state) {
    constexpr int FRAMES = 60, FIRST_FRAMES = 6;
    WalkingFip fip;
    for (int i = 0; i < FRAMES; i++) fip.update_and_draw();
    double longest_frame = 0, first_frames = 0;  // milliseconds
    int look = 0;
    for (auto _ : state) {
        fip.options.look = example_look(++look);
        for (int i = 0; i < FRAMES; i++) {
            fip.options.dir = i < 30 ? 1 : -1;
            fip.options.blink = i > 50;
            const auto start = std::chrono::steady_clock::now();
            fip.update_and_draw();
            const std::chrono::duration<double, std::milli> elapsed = std::chrono::steady_clock::now() - start;
            longest_frame = std::max(longest_frame, elapsed.count());
            if (i < FIRST_FRAMES) first_frames += elapsed.count();
        }
    }
    state.counters["longest frame, ms"] = longest_frame;
    state.counters["until it shows, ms"] = first_frames / double(state.iterations());
}
BENCHMARK(new_look)->Unit(benchmark::kMillisecond)->Iterations(50);

// A thumbnail of a look that isn't cached yet.
void thumbnail(benchmark::State& state) {
    int look = 0;
    Ctx c;
    for (auto _ : state) {
        c.begin(2);
        draw_fip_thumbnail(c, example_look(++look), {0, 0, 60, 60}, true);
        c.end();
        state.PauseTiming();
        c.clear_cache();
        state.ResumeTiming();
    }
}
BENCHMARK(thumbnail)->Unit(benchmark::kMillisecond)->Iterations(200);

}  // namespace

}  // namespace tuft
