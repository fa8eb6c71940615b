// Benchmarks of Deroruza. The frames show its most expensive moments: a moth, or the human who calls the Fip.
#include "games/standoff/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_standoff;
namespace {

using standoff::DistractionKind;
using standoff::StareRun;

void Rules(benchmark::State& state) { play_levels<StareRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// Keeps a stare going, always with the same distraction.
template <DistractionKind KIND>
void keep_staring(Run& any_run) {
    auto& run = static_cast<StareRun&>(any_run);
    run.tension = 0.9;
    run.has_no_events = true;
    if (run.state == StareRun::State::rest) {
        run.touch(Run::TouchPhase::up, {1, {}});
        run.touch(Run::TouchPhase::down, {1, {200, 600}});
    }
    const bool is_leaving = run.distraction && run.distraction->stage == standoff::Distraction::leaving;
    if (!run.distraction || is_leaving) run.distract_with(KIND);
}

// Returns the function that prepares each frame. The benchmark's argument chooses the distraction.
auto distraction_for(const benchmark::State& state) {
    return state.range(0) ? keep_staring<DistractionKind::human> : keep_staring<DistractionKind::moth>;
}

void Frame(benchmark::State& state) {
    show_frames(state, GAME_standoff, {.level_index = 1}, distraction_for(state));
}
BENCHMARK(Frame)->ArgName("human")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_standoff, {.level_index = 1}, distraction_for(state));
}
BENCHMARK(FrameOnScreen)->ArgName("human")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
