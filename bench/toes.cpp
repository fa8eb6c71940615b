// What Rezu costs: the rules, and frames with as much out of the bed as there can be.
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

// Two hands, two feet, all the time.
void crowd(Run& run) {
    auto& night = static_cast<ToesRun&>(run);
    for (int lane = 0; lane < 4 && night.targets.size() < 4; lane++)
        if (std::none_of(night.targets.begin(), night.targets.end(), [&](const Target& t) { return t.lane == lane; }))
            night.bring(toes::LANES[lane].arm ? Target::arm : Target::toes, lane);
}
void Crowded(benchmark::State& state) { show_frames(state, GAME_toes, {.level_index = 5}, crowd); }
BENCHMARK(Crowded)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_toes, {.level_index = 5}, crowd); }
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace tuft
