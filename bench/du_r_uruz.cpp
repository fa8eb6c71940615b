// Measures Du R Uruz: solving all levels, playing levels without drawing, and displaying a frame while the Fip waits,
// is carried, or flows into its box.
#include "games/du_r_uruz/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_du_r_uruz;
namespace {

using du_r_uruz::PourRun;

void SolveAllLevels(benchmark::State& state) {
    size_t moves = 0;
    for (auto _ : state) {
        moves = 0;
        for (const du_r_uruz::Level& level : du_r_uruz::LEVELS) {
            const auto solution = solve(parse_board(level.plan), level.poses, level.max_overhang);
            moves += solution.value().moves.size();
        }
    }
    state.counters["moves"] = double(moves);
}
BENCHMARK(SolveAllLevels)->Unit(benchmark::kMillisecond);

// The argument is the index of the level.
void Rules(benchmark::State& state) { play_levels<PourRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->DenseRange(0, 5, 5)->Unit(benchmark::kMicrosecond);

enum Moment { waiting, carried, flowing };

// Keeps a level at the same moment, however many frames are drawn.
void stay_at_moment(Run& run, int moment) {
    PourRun& level = static_cast<PourRun&>(run);
    if (moment == carried) {
        level.touch(Run::TouchPhase::down, {1, level.mat()});
        level.touch(Run::TouchPhase::move, {1, {200 + 40 * std::sin(3 * level.t), 420}});
    }
    if (moment == flowing) {
        if (!level.sitting) level.solve_now();
        if (level.sitting->t > 1.4) level.sitting->t = 0.4;
    }
}

void Frame(benchmark::State& state) {
    const int moment = int(state.range(0));
    show_frames(state, GAME_du_r_uruz, {.level_index = 2}, [&](Run& run) { stay_at_moment(run, moment); });
}
BENCHMARK(Frame)->ArgName("moment")->DenseRange(waiting, flowing)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    const int moment = int(state.range(0));
    show_on_screen(state, GAME_du_r_uruz, {.level_index = 2}, [&](Run& run) { stay_at_moment(run, moment); });
}
BENCHMARK(FrameOnScreen)
    ->ArgName("moment")->DenseRange(waiting, flowing)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
