// Measures Daru Zadede: making puzzles, finding the move for a hint, playing whole levels without drawing, and
// displaying frames of the last level.
#include "games/yarn_tangle/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_yarn_tangle;
namespace {

using yarn_tangle::YarnRun;

void MakePuzzle(benchmark::State& state) {
    const yarn_tangle::Level& level = yarn_tangle::LEVELS[state.range(0)];
    for (auto _ : state) benchmark::DoNotOptimize(yarn_tangle::make_puzzle(level).start_crossings);
}
BENCHMARK(MakePuzzle)->ArgName("level")->DenseRange(0, 5)->Unit(benchmark::kMicrosecond);

void BestMove(benchmark::State& state) {
    constexpr double MIN_KNOT_DISTANCE = 38;
    const YarnRun run({.level_index = int(state.range(0))});
    for (auto _ : state) {
        const yarn_tangle::KnotMove move = yarn_tangle::best_move(
            run.puzzle, run.knot_positions, run.knot_area(), yarn_tangle::SNAG_DISTANCE, MIN_KNOT_DISTANCE);
        benchmark::DoNotOptimize(move.knot);
    }
}
BENCHMARK(BestMove)->ArgName("level")->DenseRange(0, 5)->Unit(benchmark::kMicrosecond);

void Rules(benchmark::State& state) { play_levels<YarnRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMillisecond);

// What moves while frames are measured.
enum Motion {
    all_at_rest,    // all strands come from the cache
    one_knot_held,  // the strands of one knot are drawn anew in each frame
    all_swinging,   // all strands are drawn anew in each frame
};

// Keeps the level in this motion. Called before each frame.
void keep_moving(YarnRun& run, Motion motion) {
    if (motion == one_knot_held) {
        if (run.held_knot() == yarn_tangle::NO_KNOT) run.touch(Run::TouchPhase::down, {1, run.knot_positions[0]});
        const Vec2 on_circle = Vec2{100 * std::sin(run.t), 100 * std::cos(run.t)};
        run.touch(Run::TouchPhase::move, {1, run.board.centre() + on_circle});
    } else if (motion == all_swinging) {
        for (yarn_tangle::StrandMotion& strand : run.strand_motions) strand.swing = 1;
    }
}

void Frame(benchmark::State& state) {
    const Motion motion = Motion(state.range(0));
    show_frames(state, GAME_yarn_tangle, {.level_index = 5},
                [=](Run& run) { keep_moving(static_cast<YarnRun&>(run), motion); });
}
BENCHMARK(Frame)->ArgName("moment")->DenseRange(all_at_rest, all_swinging)->Unit(benchmark::kMicrosecond);

void End(benchmark::State& state) {
    show_frames(state, GAME_yarn_tangle, {.level_index = 5}, [](Run& run) {
        if (run.phase == Run::Phase::play) run.win_now();
        run.end_t = 0.8;  // all strands and knots turn and fade out
    });
}
BENCHMARK(End)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    const Motion motion = Motion(state.range(0));
    show_on_screen(state, GAME_yarn_tangle, {.level_index = 5},
                   [=](Run& run) { keep_moving(static_cast<YarnRun&>(run), motion); });
}
BENCHMARK(FrameOnScreen)
    ->ArgName("moment")
    ->DenseRange(all_at_rest, all_swinging)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(30);

}  // namespace
}  // namespace tuft
