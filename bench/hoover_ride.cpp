// Benchmarks for the mode "rodeo" of the hoover game. The frames are from the last level, which has two robots.
#include "games/hoover/ride/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_hoover;
namespace {

void Rules(benchmark::State& state) { play_levels<hoover::RideRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

const GameOptions LAST_LEVEL = {.level_index = 5, .mode = "rodeo", .demo = true};

void Frame(benchmark::State& state) { show_frames(state, GAME_hoover, LAST_LEVEL); }
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_hoover, LAST_LEVEL); }
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
