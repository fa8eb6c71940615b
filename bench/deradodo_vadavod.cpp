// Measures the mini-game Deradodo Vadavod. While the Fip runs through the house, new pieces of the house come into
// view, and the mini-game records a picture of each. The measured frames include that work.
#include "games/deradodo_vadavod/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_deradodo_vadavod;
namespace {

using deradodo_vadavod::NightRun;

constexpr int FOURTH_LEVEL = 3;

void play_level(benchmark::State& state) { measure_level<NightRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void frame(benchmark::State& state) {
    const int level_index = int(state.range(0));
    measure_frames(state, GAME_deradodo_vadavod, level_with_bot(level_index));
}
BENCHMARK(frame)
    ->ArgName("level")->Arg(FIRST_LEVEL)->Arg(FOURTH_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Measures a single frame shortly after the start of a level. The argument is the number of frames before it. The first
// frame of a level records all pieces of the house that are in view. Each of the next frames records one more piece.
void frame_after_start(benchmark::State& state) {
    const int earlier_frames = int(state.range(0));
    for (auto _ : state) {
        state.PauseTiming();
        ShownLevel level(GAME_deradodo_vadavod, {.level_index = FOURTH_LEVEL});
        level.start();
        for (int i = 0; i < earlier_frames; i++) level.next_frame();
        state.ResumeTiming();
        level.next_frame();
    }
}
BENCHMARK(frame_after_start)
    ->ArgName("earlier_frames")->Arg(0)->Arg(1)->Arg(6)->Arg(12)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    const int level_index = int(state.range(0));
    measure_rendered_frames(state, GAME_deradodo_vadavod, level_with_bot(level_index));
}
BENCHMARK(rendered_frame)
    ->ArgName("level")->Arg(FIRST_LEVEL)->Arg(FOURTH_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond)
    ->Iterations(60);

}  // namespace
}  // namespace tuft
