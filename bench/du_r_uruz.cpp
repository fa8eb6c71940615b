// What Du R Uruz costs: the solver on all start boards, levels of the rules alone, and a displayed frame with the Fip at rest, carried about,
// and while it pours itself into its box.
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
        for (const du_r_uruz::Level& level : du_r_uruz::LEVELS) moves += solve(parse_level(level.puzzle), level.poses, level.max_over).value().moves.size();
    }
    state.counters["moves"] = double(moves);
}
BENCHMARK(SolveAllLevels)->Unit(benchmark::kMillisecond);

void Rules(benchmark::State& state) { play_levels<PourRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->DenseRange(0, 5, 5)->Unit(benchmark::kMicrosecond);

enum Moment { waits, carried, pours };
void hold(Run& run, int moment) {
    PourRun& level = static_cast<PourRun&>(run);
    if (moment == carried) {
        level.touch(Run::TouchPhase::down, {1, level.dock()});
        level.touch(Run::TouchPhase::move, {1, {200 + 40 * std::sin(3 * level.t), 420}});
    }
    if (moment == pours && !level.sitting) level.solve_now();
    if (moment == pours && level.sitting->t > 1.4) level.sitting->t = 0.4;
}

void Frame(benchmark::State& state) {
    show_frames(state, GAME_du_r_uruz, {.level_index = 2}, [&](Run& run) { hold(run, int(state.range(0))); });
}
BENCHMARK(Frame)->ArgName("moment")->DenseRange(waits, pours)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_du_r_uruz, {.level_index = 2}, [&](Run& run) { hold(run, int(state.range(0))); });
}
BENCHMARK(FrameOnScreen)->ArgName("moment")->DenseRange(waits, pours)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
