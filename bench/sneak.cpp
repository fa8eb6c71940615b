// Benchmarks of Zuvod. The frames show its most expensive moments: a Fip hidden under the table, which is drawn twice,
// and a Fip that sneaks through the kitchen while the human is suspicious.
#include "games/sneak/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_sneak;
namespace {

using sneak::SneakRun;

void Rules(benchmark::State& state) { play_levels<SneakRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void keep_fip_hidden(Run& any_run) {
    auto& run = static_cast<SneakRun&>(any_run);
    const bool is_at_door = run.fip.last_cell == run.kitchen.door;
    if (!run.is_fip_hidden() || is_at_door) run.put_fip({3, 5});
}

// Sends the Fip from side to side.
void keep_fip_sneaking(Run& any_run) {
    auto& run = static_cast<SneakRun&>(any_run);
    run.suspicion = 0.5;
    run.caught_t.reset();
    if (!run.fip.target) run.send_fip_to(run.fip.last_cell.x > 4 ? Cell{0, 8} : Cell{7, 8});
}

void Frame(benchmark::State& state) {
    show_frames(state, GAME_sneak, {.level_index = 5}, state.range(0) ? keep_fip_sneaking : keep_fip_hidden);
}
BENCHMARK(Frame)->ArgName("sneaks")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_sneak, {.level_index = 5}, state.range(0) ? keep_fip_sneaking : keep_fip_hidden);
}
BENCHMARK(FrameOnScreen)->ArgName("sneaks")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
