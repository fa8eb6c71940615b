// Measures the mini-game "chatter" while the built-in player plays. The frames are from the last level, in which up to
// four birds visit at once.
#include "games/chatter/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_chatter;
namespace {

void play_level(benchmark::State& state) { measure_level<chatter::ChatterRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void frame(benchmark::State& state) { measure_frames(state, GAME_chatter, level_with_bot(LAST_LEVEL)); }
BENCHMARK(frame)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    measure_rendered_frames(state, GAME_chatter, level_with_bot(LAST_LEVEL));
}
BENCHMARK(rendered_frame)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
