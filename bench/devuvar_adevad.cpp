// What Devuvar Adevad costs: whole levels of its rules, and one displayed frame, from the step to the finished commands and on to the renderer.
#include <benchmark/benchmark.h>

#include "games/devuvar_adevad/rules.h"
#include "games/frame/game.h"
#include "platform/renderer.h"
#include "platform/window.h"
#include "ui/stage.h"

namespace tuft {
extern const GameEntry GAME_devuvar_adevad;
namespace {

void Rules(benchmark::State& state) {
    double played = 0;
    uint32_t seed = 0;
    for (auto _ : state) {
        devuvar_adevad::FeatherRun run({.level = int(state.range(0)), .hosted = true, .demo = true, .seed = ++seed});
        while (!run.ending) run.frame(1.0 / 60);
        played += run.t;
    }
    state.counters["times_real_time"] = benchmark::Counter(played, benchmark::Counter::kIsRate);
}
BENCHMARK(Rules)->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// The built-in player at a level; when it has won, it plays it again.
struct Show {
    Stage stage;
    GameOptions options;
    Run* run = nullptr;

    explicit Show(int level) {
        options.level = level;
        options.hosted = options.demo = true;
        options.seed = 7;
        stage.fit(1080, 1920);
        start();
    }
    void start() {
        stage.show_page(std::make_unique<Control>());
        run = &stage.page()->add(GAME_devuvar_adevad.start(options)).rules();
        run->skip_intro();
        for (int i = 0; i < 60; i++) stage.step(1.0 / 60);
    }
    void frame(benchmark::State& state) {
        if (run->phase == Run::Phase::end) {
            state.PauseTiming();
            start();
            state.ResumeTiming();
        }
        stage.step(1.0 / 60);
    }
};

void Frame(benchmark::State& state) {
    Show show(int(state.range(0)));
    for (auto _ : state) show.frame(state);
}
BENCHMARK(Frame)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// With the renderer's part; where there is no GPU, drawing the pixels counts too, on all cores.
void FrameOnScreen(benchmark::State& state) {
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no window");
    {
        Show show(int(state.range(0)));
        for (auto _ : state) {
            show.frame(state);
            render_frame(show.stage.lists(), show.stage.ground);
        }
        state.counters["draw_calls"] = last_frame_cost().draw_calls;
        state.counters["vertices"] = last_frame_cost().vertices;
    }
    close_window();
}
BENCHMARK(FrameOnScreen)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
