// What Ruzedor costs: the solver on all start boards, one trace of the light, and a displayed frame of the fullest level, with its light
// standing still and while it grows.
#include "games/sunbeam/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_sunbeam;
namespace {

void SolveAllLevels(benchmark::State& state) {
    size_t moves = 0;
    for (auto _ : state) {
        moves = 0;
        for (const sunbeam::Level& level : sunbeam::LEVELS) moves += sunbeam::solve(sunbeam::parse_level(level.puzzle)).value().size();
    }
    state.counters["moves"] = double(moves);
}
BENCHMARK(SolveAllLevels)->Unit(benchmark::kMillisecond);

void Trace(benchmark::State& state) {
    const sunbeam::BeamBoard board = sunbeam::parse_level(sunbeam::LEVELS[5].puzzle);
    sunbeam::BeamTrace light;
    for (auto _ : state) {
        sunbeam::trace(board, light);
        benchmark::DoNotOptimize(light.done);
    }
}
BENCHMARK(Trace)->Unit(benchmark::kNanosecond);

void Frame(benchmark::State& state) {
    const auto grow = [](Run& run) { static_cast<sunbeam::SunbeamRun&>(run).prog = 7; };
    show_frames(state, GAME_sunbeam, {.level_index = 5}, state.range(0) ? std::function<void(Run&)>(grow) : nullptr);
}
BENCHMARK(Frame)->ArgName("growing")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_sunbeam, {.level_index = 5}); }
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
