// What Vorarez Izazezez costs: the rules, and frames in the middle of a song, while the human rolls over, and as the lamp goes out.
#include "game.h"
#include "games/bedtime_biscuits/rules.h"

namespace tuft {
extern const GameEntry GAME_bedtime_biscuits;
namespace {

using bedtime_biscuits::LullabyRun;

void Rules(benchmark::State& state) { play_levels<LullabyRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) { show_frames(state, GAME_bedtime_biscuits, {.level_index = 5, .demo = true}); }
BENCHMARK(Frame)->Unit(benchmark::kMicrosecond);

// The duvet heaves all the time.
void roll_over(Run& run) {
    auto& human = static_cast<LullabyRun&>(run).human;
    if (human.rolls >= human.ROLL) human.roll_over();
}
void Rolling(benchmark::State& state) { show_frames(state, GAME_bedtime_biscuits, {.level_index = 5, .demo = true}, roll_over); }
BENCHMARK(Rolling)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_bedtime_biscuits, {.level_index = 5, .demo = true}); }
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace
}  // namespace tuft
