// Measures the mini-game "vezazavo_vedu" while the built-in player plays. The frames are from the last level, which is
// the most expensive one: it has six racing raindrops, wind, and many small drops that stick to the window.
#include "games/vezazavo_vedu/rules.h"

#include "game.h"
#include "games/vezazavo_vedu/fog.h"

namespace tuft {
extern const GameEntry GAME_vezazavo_vedu;
namespace {

using vezazavo_vedu::RaindropRun;

void play_level(benchmark::State& state) { measure_level<RaindropRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Measures only the mist on the window: wiping the mist where the raindrops run, and copying it to the GPU.
void update_mist(benchmark::State& state) {
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no window");
    RaindropRun run({.level_index = LAST_LEVEL, .hosted = true, .demo = true, .seed = 7});
    vezazavo_vedu::Fog mist(run.level.seed);
    for (auto _ : state) {
        state.PauseTiming();
        run.advance_frame(1.0 / 60);
        state.ResumeTiming();
        mist.update(run);
        benchmark::DoNotOptimize(mist.texture());
    }
    close_window();
}
BENCHMARK(update_mist)->Unit(benchmark::kMicrosecond)->Iterations(1200);

void frame(benchmark::State& state) { measure_frames(state, GAME_vezazavo_vedu, level_with_bot(LAST_LEVEL)); }
BENCHMARK(frame)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    measure_rendered_frames(state, GAME_vezazavo_vedu, level_with_bot(LAST_LEVEL));
}
BENCHMARK(rendered_frame)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace tuft
