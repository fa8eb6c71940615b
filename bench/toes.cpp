// Measures the rules of the game "toes", and frames with as many feet and hands out of the bed as possible.
#include "game.h"
#include "games/toes/rules.h"

namespace tuft {
extern const GameEntry GAME_toes;
namespace {

using toes::Target;
using toes::ToesRun;

void Rules(benchmark::State& state) { play_levels<ToesRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) { show_frames(state, GAME_toes, {.level_index = 5, .demo = true}); }
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

// Keeps a foot or a hand out at each of the four places.
void fill_all_lanes(Run& any) {
    auto& run = static_cast<ToesRun&>(any);
    for (int lane = 0; lane < int(std::size(toes::LANES)); lane++) {
        const auto is_here = [&](const Target& target) { return target.lane == lane; };
        if (std::any_of(run.targets.begin(), run.targets.end(), is_here)) continue;
        run.bring_out(toes::LANES[lane].is_for_arm() ? Target::arm : Target::toes, lane);
    }
}
void Crowded(benchmark::State& state) { show_frames(state, GAME_toes, {.level_index = 5}, fill_all_lanes); }
BENCHMARK(Crowded)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_toes, {.level_index = 5}, fill_all_lanes); }
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace tuft
