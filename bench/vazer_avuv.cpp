// Measures the mini-game Vazer Avuv while the built-in player plays the first level or the last one, which is dark.
#include "games/vazer_avuv/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_vazer_avuv;
namespace {

void play_level(benchmark::State& state) { measure_level<vazer_avuv::HuntRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void frame(benchmark::State& state) {
    const int level_index = int(state.range(0));
    measure_frames(state, GAME_vazer_avuv, level_with_bot(level_index));
}
BENCHMARK(frame)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    const int level_index = int(state.range(0));
    measure_rendered_frames(state, GAME_vazer_avuv, level_with_bot(level_index));
}
BENCHMARK(rendered_frame)
    ->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
