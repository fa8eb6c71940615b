// Measures the rules of the game "bedtime_biscuits", and its frames: during a song, and while the human rolls over.
#include "games/bedtime_biscuits/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_bedtime_biscuits;
namespace {

using bedtime_biscuits::Human;
using bedtime_biscuits::LullabyRun;

void Rules(benchmark::State& state) { play_levels<LullabyRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) { show_frames(state, GAME_bedtime_biscuits, {.level_index = 5, .demo = true}); }
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

// Makes the human roll over again and again, so that the duvet changes in every frame.
void keep_rolling_over(Run& run) {
    Human& human = static_cast<LullabyRun&>(run).human;
    if (human.since_roll_over >= Human::ROLL_OVER_SECONDS) human.roll_over();
}
void Rolling(benchmark::State& state) {
    show_frames(state, GAME_bedtime_biscuits, {.level_index = 5, .demo = true}, keep_rolling_over);
}
BENCHMARK(Rolling)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_bedtime_biscuits, {.level_index = 5, .demo = true});
}
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace tuft
