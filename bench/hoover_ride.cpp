// Measures the mode "rodeo" of the mini-game "hoover" while the built-in player plays. The frames are from the last
// level, which has two robots.
#include "games/hoover/ride/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_hoover;
namespace {

void play_level(benchmark::State& state) { measure_level<hoover::RideRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

const GameOptions LEVEL_WITH_TWO_ROBOTS = {.level_index = LAST_LEVEL, .mode = "rodeo", .demo = true};

void frame(benchmark::State& state) { measure_frames(state, GAME_hoover, LEVEL_WITH_TWO_ROBOTS); }
BENCHMARK(frame)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    measure_rendered_frames(state, GAME_hoover, LEVEL_WITH_TWO_ROBOTS);
}
BENCHMARK(rendered_frame)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
