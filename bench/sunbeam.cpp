// Measures the mini-game Ruzedor: solving all levels, tracing the sunlight, and frames of the last level.
#include "games/sunbeam/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_sunbeam;
namespace {

// Measures finding the shortest solution of each level. The counter "moves" is the number of moves in all solutions.
void solve_all_levels(benchmark::State& state) {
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
BENCHMARK(solve_all_levels)->Unit(benchmark::kMillisecond);

// Measures computing the path of the sunlight over the board of the last level.
void trace_light(benchmark::State& state) {
    const sunbeam::Board board = sunbeam::parse_board(sunbeam::LEVELS[LAST_LEVEL].plan);
    sunbeam::Light light;
    for (auto _ : state) {
        sunbeam::trace_light(board, light);
        benchmark::DoNotOptimize(light.all_lit);
    }
}
BENCHMARK(trace_light)->Unit(benchmark::kNanosecond);

void let_light_spread(Run&) {}

// Keeps the light from spreading farther than seven cells. The game caches the picture of light only when it has spread
// to its end, so this light is painted anew in every frame.
void keep_light_spreading(Run& run) {
    constexpr double CELLS_FROM_SUN = 7;
    static_cast<sunbeam::SunbeamRun&>(run).light_reach = CELLS_FROM_SUN;
}

void frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_frames(state, GAME_sunbeam, {.level_index = LAST_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(frame, resting_light, let_light_spread)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, spreading_light, keep_light_spreading)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state) {
    measure_rendered_frames(state, GAME_sunbeam, {.level_index = LAST_LEVEL});
}
BENCHMARK(rendered_frame)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
