// What Zorada costs where the human hoovers. The frames are its fullest moments: the Fip in the air with the human on their way, and the nozzle in
// the sofa while the Fip sits there.
#include "games/hoover/dodge/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_hoover;
namespace {

using hoover::DodgeRun;

void Rules(benchmark::State& state) { play_levels<DodgeRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// To and fro between two seats, while the first sweeps last.
void leaps(Run& any) {
    auto& run = static_cast<DodgeRun&>(any);
    if (run.play_t > 9) run.play_t = 2;
    if (!run.fip.leap) run.touch(Run::TouchPhase::down, {0, place_of(run.fip.seat == hoover::Seat::box ? hoover::Seat::tree : hoover::Seat::box).at});
}

void pokes(Run& any) {
    auto& run = static_cast<DodgeRun&>(any);
    if (run.play_t > 7.7 || run.play_t < 7.2) run.play_t = 7.2;
}

void Frame(benchmark::State& state) { show_frames(state, GAME_hoover, {.level_index = state.range(0) ? 3 : 5}, state.range(0) ? pokes : leaps); }
BENCHMARK(Frame)->ArgName("pokes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_hoover, {.level_index = state.range(0) ? 3 : 5}, state.range(0) ? pokes : leaps); }
BENCHMARK(FrameOnScreen)->ArgName("pokes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
