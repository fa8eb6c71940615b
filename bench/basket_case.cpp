// Benchmarks of the laundry game. The frames show its most expensive moments: the human looks at the hidden Fip, and the
// Fip runs from one spot to another.
#include "games/basket_case/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_basket_case;
namespace {

using basket_case::BasketRun;
using basket_case::Task;

void Rules(benchmark::State& state) { play_levels<BasketRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// Keeps the Fip hidden where the human looks.
void keep_hiding(Run& any) {
    auto& run = static_cast<BasketRun&>(any);
    if (!run.human.is(Task::look)) run.set_chores({{.task = Task::look, .seconds = 60, .first_gaze_x = run.fip_x()}});
    run.fip.is_held_down = true;
    run.fip.drowsiness = 0.5;
    run.play_t = 10;
}

// Keeps the Fip running to and fro.
void keep_running(Run& any) {
    auto& run = static_cast<BasketRun&>(any);
    if (!run.human.is(Task::fold)) run.set_chores({{.task = Task::fold, .seconds = 60}});
    if (!run.fip.dash) run.swipe(run.fip.spot == 2 ? -1 : 1);
    run.play_t = 10;
}

void Frame(benchmark::State& state) {
    const auto keep_going = state.range(0) ? keep_running : keep_hiding;
    show_frames(state, GAME_basket_case, {.level_index = 5}, keep_going);
}
BENCHMARK(Frame)->ArgName("dashes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    const auto keep_going = state.range(0) ? keep_running : keep_hiding;
    show_on_screen(state, GAME_basket_case, {.level_index = 5}, keep_going);
}
BENCHMARK(FrameOnScreen)->ArgName("dashes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
