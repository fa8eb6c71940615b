// Measures Ruzedor: solving all levels, tracing the light once, and displaying a frame of the last level. The frame is
// measured with light that has spread completely, and with light that is still spreading.
#include "games/sunbeam/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_sunbeam;
namespace {

void SolveAllLevels(benchmark::State& state) {
    size_t moves = 0;
    for (auto _ : state) {
        moves = 0;
        for (const sunbeam::Level& level : sunbeam::LEVELS) {
            const sunbeam::Board board = sunbeam::parse_board(level.plan);
            moves += sunbeam::solve(board).value().size();
        }
    }
    state.counters["moves"] = double(moves);
}
BENCHMARK(SolveAllLevels)->Unit(benchmark::kMillisecond);

void Trace(benchmark::State& state) {
    const sunbeam::Board board = sunbeam::parse_board(sunbeam::LEVELS[5].plan);
    sunbeam::Light light;
    for (auto _ : state) {
        sunbeam::trace_light(board, light);
        benchmark::DoNotOptimize(light.all_lit);
    }
}
BENCHMARK(Trace)->Unit(benchmark::kNanosecond);

void Frame(benchmark::State& state) {
    const bool is_spreading = state.range(0);
    std::function<void(Run&)> before_frame;
    if (is_spreading) before_frame = [](Run& run) { static_cast<sunbeam::SunbeamRun&>(run).light_reach = 7; };
    show_frames(state, GAME_sunbeam, {.level_index = 5}, before_frame);
}
BENCHMARK(Frame)->ArgName("spreading")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_sunbeam, {.level_index = 5}); }
BENCHMARK(FrameOnScreen)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
