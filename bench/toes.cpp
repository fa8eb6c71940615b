// Measures the mini-game "toes". The frames are from the last level.
#include "games/toes/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_toes;
namespace {

using toes::Target;
using toes::ToesRun;

void play_level(benchmark::State& state) { measure_level<ToesRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void frame(benchmark::State& state) { measure_frames(state, GAME_toes, level_with_bot(LAST_LEVEL)); }
BENCHMARK(frame)->Unit(benchmark::kMicrosecond);

// Makes a foot or a hand come out of the bed at each of the four places where none is out.
void fill_empty_places(Run& any_run) {
    auto& run = static_cast<ToesRun&>(any_run);
    for (int lane = 0; lane < int(std::size(toes::LANES)); lane++) {
        const bool is_taken = std::ranges::count(run.targets, lane, &Target::lane) > 0;
        if (is_taken) continue;
        const Target::Kind kind = toes::LANES[lane].is_for_arm() ? Target::arm : Target::toes;
        run.bring_out(kind, lane);
    }
}

void frame_with_all_targets(benchmark::State& state) {
    measure_frames(state, GAME_toes, {.level_index = LAST_LEVEL}, fill_empty_places);
}
BENCHMARK(frame_with_all_targets)->Unit(benchmark::kMicrosecond);

void rendered_frame_with_all_targets(benchmark::State& state) {
    measure_rendered_frames(state, GAME_toes, {.level_index = LAST_LEVEL}, fill_empty_places);
}
BENCHMARK(rendered_frame_with_all_targets)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace tuft
