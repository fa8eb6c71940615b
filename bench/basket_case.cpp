// What Divive Dizi costs. The frames are its fullest moments: the Fip hidden where the human looks, and on its way between two spots.
#include "games/basket_case/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_basket_case;
namespace {

using basket_case::BasketRun;
using basket_case::Task;

void Rules(benchmark::State& state) { play_levels<BasketRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void hides(Run& any) {
    auto& run = static_cast<BasketRun&>(any);
    if (!run.human.is(Task::look)) run.set_chores({{.task = Task::look, .seconds = 60, .first_gaze_x = run.fip_x()}});
    run.fip.is_held_down = true;
    run.fip.drowsiness = 0.5;
    run.play_t = 10;
}

void dashes(Run& any) {
    auto& run = static_cast<BasketRun&>(any);
    if (!run.human.is(Task::fold)) run.set_chores({{.task = Task::fold, .seconds = 60}});
    if (!run.fip.dash) run.swipe(run.fip.spot == 2 ? -1 : 1);
    run.play_t = 10;
}

void Frame(benchmark::State& state) { show_frames(state, GAME_basket_case, {.level_index = 5}, state.range(0) ? dashes : hides); }
BENCHMARK(Frame)->ArgName("dashes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_basket_case, {.level_index = 5}, state.range(0) ? dashes : hides); }
BENCHMARK(FrameOnScreen)->ArgName("dashes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
