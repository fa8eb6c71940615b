// Benchmarks of Diz Ize, played by the built-in player.
#include "games/diz_ize/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_diz_ize;
namespace {

void Rules(benchmark::State& state) { play_levels<diz_ize::DotRun>(state, int(state.range(0))); }
// Each Arg gives a run of its own, which reads the value through state.range(0). Levels count from
// 0, so 5 is the sixth level.
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) {
    // The cast is needed because range returns a 64-bit integer, and braces don't allow an
    // implicit narrowing to int.
    show_frames(state, GAME_diz_ize, {.level_index = int(state.range(0)), .demo = true});
}
BENCHMARK(Frame)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_diz_ize, {.level_index = int(state.range(0)), .demo = true});
}
BENCHMARK(FrameOnScreen)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
