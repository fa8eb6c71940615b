// Measures drawing the animated Fip: a frame of a walk, one second with a new look, and thumbnails.
#include <benchmark/benchmark.h>

#include <chrono>

#include "figures/fip_figure.h"
#include "figures/fip_thumbnail.h"
#include "fips.h"
#include "platform/renderer.h"

namespace tuft {

namespace {

constexpr int FRAMES_PER_SECOND = 60;

// A Fip that walks to and fro between x 100 and x 400.
struct WalkingFip {
    Ctx c;
    FipFigure figure;
    FipOptions options{.x = 0, .y = 600, .scale = 1.5, .pose = FipPose::walk};

    // Advances the walk by a frame, draws the Fip, and prepares the draw list for the GPU.
    void next_frame() {
        constexpr double FRAME_SECONDS = 1.0 / FRAMES_PER_SECOND;
        constexpr double UNITS_PER_FRAME = 2.7;
        if (options.x > 400) options.dir = -1;
        if (options.x < 100) options.dir = 1;
        options.x += options.dir * UNITS_PER_FRAME;
        options.walk_phase += FRAME_SECONDS;
        figure.update(options, FRAME_SECONDS);
        c.begin(1);
        figure.draw(c);
        c.end();
        const DrawList* const list = &c.commands();
        const Colour background;
        render_frame({&list, 1}, background);
    }
};

// Measures a frame of a walk. Before the measurement, the Fip walks for ten seconds, so that pictures of its head from
// all sides are in the cache. The argument chooses the look.
void walk(benchmark::State& state) {
    WalkingFip fip;
    fip.options.look = example_look(int(state.range(0)));
    for (int i = 0; i < 10 * FRAMES_PER_SECOND; i++) fip.next_frame();
    for (auto _ : state) fip.next_frame();
    state.counters["draw_calls"] = last_frame_cost().draw_calls;
    state.counters["vertices"] = last_frame_cost().vertices;
}
BENCHMARK(walk)->ArgName("look")->Arg(0)->Arg(1)->Arg(5)->Unit(benchmark::kMicrosecond);

// Measures a whole second of frames, which begins when the Fip gets a new look. The fur is painted in the first frame.
// The head is painted anew for each direction and expression, so the Fip turns round in this second, and then closes
// its eyes.
void one_second_with_new_look(benchmark::State& state) {
    constexpr int FIRST_FRAMES = 6, TURNS_ROUND_AT = 30, CLOSES_EYES_AT = 51;
    WalkingFip fip;
    for (int i = 0; i < FRAMES_PER_SECOND; i++) fip.next_frame();
    double longest_frame_ms = 0, first_frames_ms = 0;
    int look = 0;
    for (auto _ : state) {
        look++;
        fip.options.look = example_look(look);
        for (int i = 0; i < FRAMES_PER_SECOND; i++) {
            fip.options.dir = i < TURNS_ROUND_AT ? 1 : -1;
            fip.options.blink = i >= CLOSES_EYES_AT;
            const auto start = std::chrono::steady_clock::now();
            fip.next_frame();
            const std::chrono::duration<double, std::milli> elapsed = std::chrono::steady_clock::now() - start;
            longest_frame_ms = std::max(longest_frame_ms, elapsed.count());
            if (i < FIRST_FRAMES) first_frames_ms += elapsed.count();
        }
    }
    state.counters["longest_frame_ms"] = longest_frame_ms;
    state.counters["first_6_frames_ms"] = first_frames_ms / double(state.iterations());
}
BENCHMARK(one_second_with_new_look)->Unit(benchmark::kMillisecond)->Iterations(50);

// Measures a thumbnail of a look that isn't in the cache yet.
void thumbnail(benchmark::State& state) {
    constexpr Rect BOX{0, 0, 60, 60};
    constexpr bool IS_ROUND = true;
    constexpr double PIXELS_PER_UNIT = 2;
    Ctx c;
    int look = 0;
    for (auto _ : state) {
        look++;
        c.begin(PIXELS_PER_UNIT);
        draw_fip_thumbnail(c, example_look(look), BOX, IS_ROUND);
        c.end();
        state.PauseTiming();
        c.clear_cache();
        state.ResumeTiming();
    }
}
BENCHMARK(thumbnail)->Unit(benchmark::kMillisecond)->Iterations(200);

}  // namespace

}  // namespace tuft
