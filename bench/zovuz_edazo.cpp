// Measures the mini-game "zovuz_edazo". The frames are from the last level. In one scene, the built-in player plays. In
// the other scene, a vase breaks again and again, and its shards fly about.
#include "games/zovuz_edazo/game.h"

#include "game.h"

namespace tuft {
namespace {

using zovuz_edazo::Item;
using zovuz_edazo::ShelfRun;
using zovuz_edazo::Thing;

void play_level(benchmark::State& state) { measure_level<ShelfRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Puts a whole vase just above the floor, and makes it fall. Doesn't change its speed.
void drop_vase(ShelfRun& run) {
    constexpr Vec2 ABOVE_FLOOR{200, zovuz_edazo::GROUND_Y - 20};
    Thing& vase = *std::ranges::find(run.things, Item::vase, &Thing::item);
    vase.state = Thing::falling;
    vase.is_down = false;
    vase.at = ABOVE_FLOOR;
}

// Resets the clock and the number of times that the Fip was caught.
void keep_level_from_ending(ShelfRun& run) {
    run.play_t = 0;
    run.strikes = 0;
}

void keep_paw_stretched_out(ShelfRun& run) {
    constexpr double SECONDS_UNTIL_NEXT_PUSH = 0.2;  // the Fip is in the middle of a push
    run.fip.swat_seconds_left = SECONDS_UNTIL_NEXT_PUSH;
}

// Breaks the vase again whenever its shards are gone. For half a second, each frame then drops the vase from the same
// height, but at a higher speed. In the end, it is fast enough to reach the floor within one frame, and breaks.
void keep_breaking_vase(Run& any_run) {
    auto& run = static_cast<ShelfRun&>(any_run);
    const bool are_shards_gone = run.shards.particles.empty();
    if (are_shards_gone) drop_vase(run);
    keep_level_from_ending(run);
    keep_paw_stretched_out(run);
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
