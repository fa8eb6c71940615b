// Measures the rules of the game "zovuz_edazo", and frames of the last level: while the built-in player plays, and with
// the shards of a vase in the air.
#include "game.h"
#include "games/zovuz_edazo/game.h"

namespace tuft {
namespace {

using zovuz_edazo::ShelfRun;
using zovuz_edazo::Thing;

void Rules(benchmark::State& state) { play_levels<ShelfRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// Drops the vase again whenever its shards are gone, and keeps the level from ending.
void keep_breaking_vase(Run& any) {
    auto& run = static_cast<ShelfRun&>(any);
    Thing& vase = run.things[8];
    if (run.shards.particles.empty()) {
        vase.state = Thing::falling;
        vase.is_down = false;
        vase.at = {200, 560};
    }
    run.play_t = 0;
    run.strikes = 0;
    run.fip.swat_left = 0.2;
}

void Frame(benchmark::State& state) {
    const bool breaks_vase = state.range(0);
    const GameOptions options = {.level_index = 5, .demo = !breaks_vase};
    show_frames(state, GAME_zovuz_edazo, options, breaks_vase ? keep_breaking_vase : nullptr);
}
BENCHMARK(Frame)->ArgName("bursts")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_zovuz_edazo, {.level_index = 5}, keep_breaking_vase);
}
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
