// What the jointed Fip costs: a frame of its walk, and a look that it hasn't worn yet.
#include <benchmark/benchmark.h>

#include <chrono>

#include "figures/fip_figure.h"
#include "figures/fip_thumbnail.h"
#include "fips.h"
#include "platform/renderer.h"
#include "platform/window.h"

namespace tuft {

namespace {

struct Walk {
    Ctx c;
    FipFigure figure;
    FipOptions o{.x = 0, .y = 600, .scale = 1.5, .pose = FipPose::walk};

    void frame() {
        o.dir = o.x > 400 ? -1 : o.x < 100 ? 1 : o.dir;
        o.x += o.dir * 2.7;
        o.walk_phase += 1 / 60.;
        figure.update(o, 1 / 60.);
        c.begin(1);
        figure.draw(c);
        c.end();
        const DrawList* const list = &c.commands();
        render_frame({&list, 1}, {});
    }
};

void walk(benchmark::State& state) {
    Walk walk;
    walk.o.look = example_look(int(state.range(0)));
    for (int i = 0; i < 600; i++) walk.frame();
    for (auto _ : state) walk.frame();
    state.counters["draw calls"] = last_frame_cost().draw_calls;
    state.counters["vertices"] = last_frame_cost().vertices;
}
BENCHMARK(walk)->ArgName("look")->Arg(0)->Arg(1)->Arg(5)->Unit(benchmark::kMicrosecond);

// A look that it hasn't worn yet: how long until it shows, and the longest frame on the way. Heads are painted as they are first seen, so the frames
// go on for a second, with a turn and a blink in it.
void new_look(benchmark::State& state) {
    Walk walk;
    for (int i = 0; i < 60; i++) walk.frame();
    double longest = 0, whole = 0;
    int look = 0;
    for (auto _ : state) {
        walk.o.look = example_look(++look);
        for (int i = 0; i < 60; i++) {
            walk.o.dir = i < 30 ? 1 : -1;
            walk.o.blink = i > 50;
            const auto begins = std::chrono::steady_clock::now();
            walk.frame();
            const double ms = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begins).count();
            longest = std::max(longest, ms);
            if (i < 6) whole += ms;  // its parts are painted one a frame
        }
    }
    state.counters["longest frame, ms"] = longest;
    state.counters["until it shows, ms"] = whole / double(state.iterations());
}
BENCHMARK(new_look)->Unit(benchmark::kMillisecond)->Iterations(50);

// A thumbnail of a look that hasn't been seen yet.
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
