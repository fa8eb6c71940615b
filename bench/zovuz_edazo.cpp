// Measures the game "zovuz_edazo". The frames are from the last level. In some of them the built-in player plays, and
// in the others, the shards of a vase fly about.
#include "games/zovuz_edazo/game.h"

#include "game.h"

namespace tuft {
namespace {

using zovuz_edazo::Item;
using zovuz_edazo::ShelfRun;
using zovuz_edazo::Thing;

void play_level(benchmark::State& state) { measure_level<ShelfRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Moves the vase to a place just above the floor, and makes it fall from there. It keeps its present speed.
void drop_vase(ShelfRun& run) {
    Thing& vase = *std::ranges::find(run.things, Item::vase, &Thing::item);
    vase.state = Thing::falling;
    vase.is_down = false;
    vase.at = {200, 560};
}

// Breaks the vase again whenever its shards are gone. Until it breaks, it is dropped from the same place before each
// frame. That takes half a second, because the vase has to fall fast enough to reach the floor within a frame. The
// clock and the strikes are reset, so that the level doesn't end.
void keep_breaking_vase(Run& any_run) {
    auto& run = static_cast<ShelfRun&>(any_run);
    if (run.shards.particles.empty()) drop_vase(run);
    run.play_t = 0;
    run.strikes = 0;
    run.fip.swat_left = 0.2;  // the Fip's paw stays stretched out
}

void frame(benchmark::State& state) { measure_frames(state, GAME_zovuz_edazo, level_with_bot(LAST_LEVEL)); }
BENCHMARK(frame)->Unit(benchmark::kMicrosecond);

void frame_with_shards(benchmark::State& state) {
    measure_frames(state, GAME_zovuz_edazo, {.level_index = LAST_LEVEL}, keep_breaking_vase);
}
BENCHMARK(frame_with_shards)->Unit(benchmark::kMicrosecond);

void rendered_frame_with_shards(benchmark::State& state) {
    measure_rendered_frames(state, GAME_zovuz_edazo, {.level_index = LAST_LEVEL}, keep_breaking_vase);
}
BENCHMARK(rendered_frame_with_shards)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
