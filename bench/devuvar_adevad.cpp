// Benchmarks of the game "devuvar_adevad", played by the built-in player.
#include "games/devuvar_adevad/rules.h"

#include "game.h"

namespace tuft {
// This stands outside the unnamed namespace, because inside it the name would mean a separate
// object local to this file, and the build would fail.
extern const GameEntry GAME_devuvar_adevad;
namespace {

void Rules(benchmark::State& state) { play_levels<devuvar_adevad::FeatherRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) { show_frames(state, GAME_devuvar_adevad, {.level_index = int(state.range(0)), .demo = true}); }
BENCHMARK(Frame)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_devuvar_adevad, {.level_index = int(state.range(0)), .demo = true}); }
// The count is fixed at 60 here, while for the other two benchmarks the library chooses the number
// of iterations from the time they take.
BENCHMARK(FrameOnScreen)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
