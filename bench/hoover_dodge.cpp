// Benchmarks for the mode "dodge" of the hoover game. The frames are its most expensive moments: the Fip leaps while
// the human walks, or sits on the sofa while the nozzle pokes there.
#include "games/hoover/dodge/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_hoover;
namespace {

using hoover::DodgeRun;
using hoover::Seat;

void Rules(benchmark::State& state) { play_levels<DodgeRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

// Makes the Fip leap to and fro between two seats, and repeats the first sweeps of the hoover.
void keep_leaping(Run& any) {
    auto& run = static_cast<DodgeRun&>(any);
    if (run.play_t > 9) run.play_t = 2;
    if (run.fip.leap) return;
    const Seat other_seat = run.fip.seat == Seat::box ? Seat::tree : Seat::box;
    run.touch(Run::TouchPhase::down, {0, place_of(other_seat).at});
}

// Repeats the half second in which the nozzle pokes into the sofa.
void keep_poking(Run& any) {
    auto& run = static_cast<DodgeRun&>(any);
    if (run.play_t > 7.7 || run.play_t < 7.2) run.play_t = 7.2;
}

GameOptions options_for(bool pokes) { return {.level_index = pokes ? 3 : 5}; }

void Frame(benchmark::State& state) {
    const bool pokes = state.range(0);
    show_frames(state, GAME_hoover, options_for(pokes), pokes ? keep_poking : keep_leaping);
}
BENCHMARK(Frame)->ArgName("pokes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    const bool pokes = state.range(0);
    show_on_screen(state, GAME_hoover, options_for(pokes), pokes ? keep_poking : keep_leaping);
}
BENCHMARK(FrameOnScreen)->ArgName("pokes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
