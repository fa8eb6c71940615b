// Benchmarks of Vazer Avuv: its rules and its frames, on the first level and on the last one, which is dark.
#include "games/vazer_avuv/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_vazer_avuv;
namespace {

using vazer_avuv::HuntRun;

void Rules(benchmark::State& state) { play_levels<HuntRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) {
    show_frames(state, GAME_vazer_avuv, {.level_index = int(state.range(0)), .demo = true});
}
BENCHMARK(Frame)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_vazer_avuv, {.level_index = int(state.range(0)), .demo = true});
}
BENCHMARK(FrameOnScreen)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
