// Benchmarks of Rizeziva Viz. The frames show its most expensive level, in which the human types as well.
#include "games/rizeziva_viz/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_rizeziva_viz;
namespace {

using rizeziva_viz::KeyboardRun;

void Rules(benchmark::State& state) { play_levels<KeyboardRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) { show_frames(state, GAME_rizeziva_viz, {.level_index = 5, .demo = true}); }
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_rizeziva_viz, {.level_index = 5, .demo = true});
}
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(90);

}  // namespace
}  // namespace tuft
