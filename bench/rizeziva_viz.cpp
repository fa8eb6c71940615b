// Measures the mini-game Rizeziva Viz while the built-in player plays. The frames are from the last level. They are the
// most expensive ones, because the human types as well.
#include "games/rizeziva_viz/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_rizeziva_viz;
namespace {

void play_level(benchmark::State& state) { measure_level<rizeziva_viz::KeyboardRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void frame(benchmark::State& state) { measure_frames(state, GAME_rizeziva_viz, level_with_bot(LAST_LEVEL)); }
BENCHMARK(frame)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    measure_rendered_frames(state, GAME_rizeziva_viz, level_with_bot(LAST_LEVEL));
}
BENCHMARK(rendered_frame)->Unit(benchmark::kMicrosecond)->Iterations(90);

}  // namespace
}  // namespace tuft
