// What Zuvod costs. The frames are its fullest moments: a Fip hidden under the table, which is drawn twice, and one on its way while it is noticed.
#include "games/sneak/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_sneak;
namespace {

using sneak::SneakRun;

void Rules(benchmark::State& state) { play_levels<SneakRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void hides(Run& any) {
    auto& run = static_cast<SneakRun&>(any);
    if (!run.is_fip_hidden() || run.fip.last_cell == run.kitchen.door) run.put_fip({3, 5});
}

// To and fro across the kitchen, always half noticed.
void sneaks(Run& any) {
    auto& run = static_cast<SneakRun&>(any);
    run.suspicion = 0.5;
    run.caught_t.reset();
    if (!run.fip.target) run.send_fip_to(run.fip.last_cell.x > 4 ? Cell{0, 8} : Cell{7, 8});
}

void Frame(benchmark::State& state) {
    show_frames(state, GAME_sneak, {.level_index = 5}, state.range(0) ? sneaks : hides);
}
BENCHMARK(Frame)->ArgName("sneaks")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_sneak, {.level_index = 5}, state.range(0) ? sneaks : hides); }
BENCHMARK(FrameOnScreen)->ArgName("sneaks")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
