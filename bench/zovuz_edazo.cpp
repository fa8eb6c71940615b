// What Zovuz Edazo costs. The frames are its fullest moments: the built-in player at the last level, and a vase that has just burst.
#include "game.h"
#include "games/zovuz_edazo/game.h"

namespace tuft {
namespace {

using zovuz_edazo::ShelfRun;

void Rules(benchmark::State& state) { play_levels<ShelfRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// The vase falls again as soon as its pieces are gone.
void bursts(Run& any) {
    auto& run = static_cast<ShelfRun&>(any);
    zovuz_edazo::Thing& vase = run.things[8];
    if (run.pieces.particles.empty()) vase.state = zovuz_edazo::Thing::falls, vase.down = false, vase.at = {200, 560};
    run.play_t = run.strikes = 0;
    run.fip.swats = 0.2;
}

void Frame(benchmark::State& state) { show_frames(state, GAME_zovuz_edazo, {.level_index = 5, .demo = !state.range(0)}, state.range(0) ? bursts : nullptr); }
BENCHMARK(Frame)->ArgName("bursts")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_zovuz_edazo, {.level_index = 5}, bursts); }
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
