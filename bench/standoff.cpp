// What Deroruza costs. The frames are its fullest moments: a moth at the Fip's head, and the human who calls it in.
#include "games/standoff/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_standoff;
namespace {

using standoff::Lure;
using standoff::StareRun;

void Rules(benchmark::State& state) { play_levels<StareRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// A stare that never ends, with one visitor after the other.
template <Lure LURE>
void stare(Run& any) {
    auto& run = static_cast<StareRun&>(any);
    run.tension = 0.9;
    run.quiet = true;
    if (run.state == StareRun::State::rest) {
        run.touch(Run::TouchPhase::up, {1, {}});
        run.touch(Run::TouchPhase::down, {1, {200, 600}});
    }
    if (!run.visit || run.visit->state == standoff::Visit::goes) run.lure_with(LURE);
}

void Frame(benchmark::State& state) { show_frames(state, GAME_standoff, {.level_index = 1}, state.range(0) ? stare<Lure::human> : stare<Lure::moth>); }
BENCHMARK(Frame)->ArgName("human")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_standoff, {.level_index = 1}, state.range(0) ? stare<Lure::human> : stare<Lure::moth>);
}
BENCHMARK(FrameOnScreen)->ArgName("human")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
