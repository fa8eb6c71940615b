// Benchmarks of Deradodo Vadavod. Frames include the time for recording pieces of the house while the Fip runs.
#include "games/deradodo_vadavod/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_deradodo_vadavod;
namespace {

using deradodo_vadavod::NightRun;

void Rules(benchmark::State& state) { play_levels<NightRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void Frame(benchmark::State& state) {
    show_frames(state, GAME_deradodo_vadavod, {.level_index = int(state.range(0)), .demo = true});
}
BENCHMARK(Frame)->ArgName("level")->Arg(0)->Arg(3)->Arg(5)->Unit(benchmark::kMicrosecond);

// Measures a single frame after `after` earlier ones. The first frame records all pieces of the house that are in view,
// and each of the next frames records one more.
void FirstFrames(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        RootView root_view;
        root_view.fit(1080, 1920);
        root_view.show_page(std::make_unique<Control>());
        root_view.page()->add(GAME_deradodo_vadavod.start({.level_index = 3, .hosted = true, .seed = 7}));
        for (int i = 0; i < state.range(0); i++) root_view.step(1.0 / 60);
        state.ResumeTiming();
        root_view.step(1.0 / 60);
    }
}
BENCHMARK(FirstFrames)->ArgName("after")->Arg(0)->Arg(1)->Arg(6)->Arg(12)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_deradodo_vadavod, {.level_index = int(state.range(0)), .demo = true});
}
BENCHMARK(FrameOnScreen)->ArgName("level")->Arg(0)->Arg(3)->Arg(5)->Unit(benchmark::kMicrosecond)->Iterations(60);

}  // namespace
}  // namespace tuft
