// Benchmarks for the game "vezazavo_vedu": its rules, the mist on the pane, and whole frames. The last level is the
// most expensive one, with six racers, wind and many beads.
#include "games/vezazavo_vedu/fog.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_vezazavo_vedu;
namespace {

using vezazavo_vedu::RaindropRun;

void Rules(benchmark::State& state) { play_levels<RaindropRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// Measures updating the mist and uploading it to the GPU, but not the rules of the race.
void Fog(benchmark::State& state) {
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no window");
    RaindropRun run({.level_index = 5, .hosted = true, .demo = true, .seed = 7});
    vezazavo_vedu::Fog fog(run.level.seed);
    for (auto _ : state) {
        state.PauseTiming();
        run.advance_frame(1.0 / 60);
        state.ResumeTiming();
        fog.update(run);
        benchmark::DoNotOptimize(fog.texture());
    }
    close_window();
}
BENCHMARK(Fog)->Unit(benchmark::kMicrosecond)->Iterations(1200);

void Frame(benchmark::State& state) { show_frames(state, GAME_vezazavo_vedu, {.level_index = 5, .demo = true}); }
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_vezazavo_vedu, {.level_index = 5, .demo = true});
}
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace tuft
