// Measures the laundry mini-game. The frames are from its two most expensive scenes: in one, the Fip hides while the
// human looks round the room, and in the other, the Fip runs from one hiding place to the next.
#include "games/basket_case/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_basket_case;
namespace {

using basket_case::BasketRun;
using basket_case::Task;

void play_level(benchmark::State& state) { measure_level<BasketRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

constexpr double CHORE_SECONDS = 60;

// Sets the level's clock back, so that the level doesn't end.
void keep_time_from_running_out(BasketRun& run) {
    constexpr double SECONDS_OF_PLAY = 10;
    run.play_t = SECONDS_OF_PLAY;
}

// Makes the Fip duck, as if a finger held it down.
void keep_fip_ducked(BasketRun& run) { run.fip.is_held_down = true; }

// A ducked Fip grows drowsy, and falls asleep when its drowsiness reaches 1.
void keep_fip_awake(BasketRun& run) { run.fip.drowsiness = 0.5; }

// Keeps the Fip hidden, and makes the human look round the room. The human looks at the Fip's hiding place first.
void make_human_look_for_fip(Run& any_run) {
    auto& run = static_cast<BasketRun&>(any_run);
    const bool has_stopped_looking = !run.human.is(Task::look);
    if (has_stopped_looking) {
        run.set_chores({{.task = Task::look, .seconds = CHORE_SECONDS, .first_gaze_x = run.fip_x()}});
    }
    keep_fip_ducked(run);
    keep_fip_awake(run);
    keep_time_from_running_out(run);
}

// Makes the Fip run to and fro between the last two of its three hiding places, while the human folds washing.
void run_between_hideouts(Run& any_run) {
    constexpr int LEFT = -1, RIGHT = 1;
    auto& run = static_cast<BasketRun&>(any_run);
    const bool has_stopped_folding = !run.human.is(Task::fold);
    if (has_stopped_folding) run.set_chores({{.task = Task::fold, .seconds = CHORE_SECONDS}});
    const bool is_at_last_hideout = run.fip.hideout == run.hideouts.size() - 1;
    if (!run.fip.dash) run.swipe(is_at_last_hideout ? LEFT : RIGHT);
    keep_time_from_running_out(run);
}

void frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_frames(state, GAME_basket_case, {.level_index = LAST_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(frame, hidden_fip, make_human_look_for_fip)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, running_fip, run_between_hideouts)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_rendered_frames(state, GAME_basket_case, {.level_index = LAST_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(rendered_frame, hidden_fip, make_human_look_for_fip)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, running_fip, run_between_hideouts)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
