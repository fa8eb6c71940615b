// Measures the mini-game "bedtime_biscuits" while the built-in player plays. The frames are from the last level.
#include "games/bedtime_biscuits/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_bedtime_biscuits;
namespace {

using bedtime_biscuits::Human;
using bedtime_biscuits::LullabyRun;

void play_level(benchmark::State& state) { measure_level<LullabyRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void frame(benchmark::State& state) { measure_frames(state, GAME_bedtime_biscuits, level_with_bot(LAST_LEVEL)); }
BENCHMARK(frame)->Unit(benchmark::kMicrosecond);

// Makes the human roll over again and again, so that the duvet changes its shape in every frame.
void keep_rolling_over(Run& run) {
    Human& human = static_cast<LullabyRun&>(run).human;
    const bool has_rolled_over = human.since_roll_over >= Human::ROLL_OVER_SECONDS;
    if (has_rolled_over) human.roll_over();
}
void frame_with_rolling_human(benchmark::State& state) {
    measure_frames(state, GAME_bedtime_biscuits, level_with_bot(LAST_LEVEL), keep_rolling_over);
}
BENCHMARK(frame_with_rolling_human)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    measure_rendered_frames(state, GAME_bedtime_biscuits, level_with_bot(LAST_LEVEL));
}
BENCHMARK(rendered_frame)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace tuft
