// Measures the mini-game Zuvod. The frames are from its two most expensive scenes: in one, the Fip hides under the
// table, where it is drawn twice, and in the other, the Fip sneaks through the kitchen while the human is suspicious.
#include "games/sneak/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_sneak;
namespace {

using sneak::SneakRun;

void play_level(benchmark::State& state) { measure_level<SneakRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Puts the Fip under the table, unless it is already there. The doormat, on which the Fip starts, hides it as well.
void keep_fip_under_table(Run& any_run) {
    constexpr Cell UNDER_TABLE = {3, 5};
    auto& run = static_cast<SneakRun&>(any_run);
    const bool is_on_doormat = run.fip.last_cell == run.kitchen.door;
    const bool is_under_table = run.is_fip_hidden() && !is_on_doormat;
    if (!is_under_table) run.put_fip(UNDER_TABLE);
}

// Makes the Fip walk from one side of the kitchen to the other and back. The human is suspicious, but never catches the
// Fip.
void keep_fip_sneaking(Run& any_run) {
    constexpr Cell LEFT_END = {0, 8}, RIGHT_END = {7, 8};
    auto& run = static_cast<SneakRun&>(any_run);
    constexpr double NOT_ENOUGH_TO_CATCH_FIP = 0.5;
    run.suspicion = NOT_ENOUGH_TO_CATCH_FIP;
    const bool has_arrived = !run.fip.target;
    const bool is_on_right_side = run.fip.last_cell.x > sneak::COLS / 2;
    if (has_arrived) run.send_fip_to(is_on_right_side ? LEFT_END : RIGHT_END);
}

void frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_frames(state, GAME_sneak, {.level_index = LAST_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(frame, hidden_fip, keep_fip_under_table)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, sneaking_fip, keep_fip_sneaking)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_rendered_frames(state, GAME_sneak, {.level_index = LAST_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(rendered_frame, hidden_fip, keep_fip_under_table)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, sneaking_fip, keep_fip_sneaking)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
