// Benchmarks of the game "chatter". The frames are from the last level, played by the built-in player, where up to four
// birds visit at once.
#include "games/chatter/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_chatter;
namespace {

using chatter::ChatterRun;

void Rules(benchmark::State& state) { play_levels<ChatterRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) { show_frames(state, GAME_chatter, {.level_index = 5, .demo = true}); }
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_chatter, {.level_index = 5, .demo = true}); }
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
