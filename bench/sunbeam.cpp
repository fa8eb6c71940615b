// What Ruzedor costs: the solver on all six start boards, one trace of the light, and a displayed frame of the fullest level, with its light
// standing still and while it grows.
#include <benchmark/benchmark.h>

#include "games/frame/game.h"
#include "games/sunbeam/rules.h"
#include "platform/renderer.h"
#include "platform/window.h"
#include "ui/stage.h"

namespace tuft {
extern const GameEntry GAME_sunbeam;
namespace {

void SolveAllLevels(benchmark::State& state) {
    size_t moves = 0;
    for (auto _ : state) {
        moves = 0;
        for (const sunbeam::Level& level : sunbeam::LEVELS) moves += sunbeam::solve(sunbeam::parse_level(level.puzzle)).value().size();
    }
    state.counters["moves"] = double(moves);
}
BENCHMARK(SolveAllLevels)->Unit(benchmark::kMillisecond);

void Trace(benchmark::State& state) {
    const sunbeam::BeamBoard board = sunbeam::parse_level(sunbeam::LEVELS[5].puzzle);
    sunbeam::BeamTrace light;
    for (auto _ : state) {
        sunbeam::trace(board, light);
        benchmark::DoNotOptimize(light.done);
    }
}
BENCHMARK(Trace)->Unit(benchmark::kNanosecond);

struct Scene {
    Stage stage;
    sunbeam::SunbeamRun* run;

    Scene() {
        stage.fit(1080, 1920);
        stage.show_page(std::make_unique<Control>());
        Game& game = stage.page()->add(GAME_sunbeam.start({.level = 5, .hosted = true, .seed = 7}));
        run = static_cast<sunbeam::SunbeamRun*>(&game.rules());
        run->skip_intro();
    }
    void show(bool growing) {
        if (growing) run->prog = 7;
        stage.step(1.0 / 60);
    }
};

void Frame(benchmark::State& state) {
    Scene scene;
    for (int i = 0; i < 60; i++) scene.show(state.range(0));
    for (auto _ : state) scene.show(state.range(0));
}
BENCHMARK(Frame)->ArgName("growing")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// With the renderer's part; where there is no GPU, drawing the pixels counts too, on all cores.
void FrameOnScreen(benchmark::State& state) {
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no window");
    {
        Scene scene;
        for (auto _ : state) {
            scene.show(false);
            render_frame(scene.stage.lists(), scene.stage.ground);
        }
        state.counters["draw_calls"] = last_frame_cost().draw_calls;
        state.counters["vertices"] = last_frame_cost().vertices;
    }
    close_window();
}
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
