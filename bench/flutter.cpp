// Measures the mini-game "flutter" while the built-in player plays the first or the last level.
#include "games/flutter/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_flutter;
namespace {

void play_level(benchmark::State& state) { measure_level<flutter::FlutterRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void frame(benchmark::State& state) {
    const int level_index = int(state.range(0));
    measure_frames(state, GAME_flutter, level_with_bot(level_index));
}
BENCHMARK(frame)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    const int level_index = int(state.range(0));
    measure_rendered_frames(state, GAME_flutter, level_with_bot(level_index));
}
BENCHMARK(rendered_frame)
    ->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
