// Benchmarks of the game "flutter" while the built-in player plays: its rules alone, and whole frames.
#include "games/flutter/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_flutter;
namespace {

void Rules(benchmark::State& state) { play_levels<flutter::FlutterRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) {
    show_frames(state, GAME_flutter, {.level_index = int(state.range(0)), .demo = true});
}
BENCHMARK(Frame)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_flutter, {.level_index = int(state.range(0)), .demo = true});
}
BENCHMARK(FrameOnScreen)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
