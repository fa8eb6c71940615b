// What Daru Zadede costs: making the fullest puzzle, the search for a hint, a level of the rules alone, and displayed frames with the strands at
// rest, with one knot in a hand, and with all of them swinging.
#include "games/yarn_tangle/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_yarn_tangle;
namespace {

using yarn_tangle::YarnRun;

void MakePuzzle(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(yarn_tangle::make_puzzle(yarn_tangle::LEVELS[state.range(0)]).start_crossings);
}
BENCHMARK(MakePuzzle)->ArgName("level")->DenseRange(0, 5)->Unit(benchmark::kMicrosecond);

void BestMove(benchmark::State& state) {
    const YarnRun run({.level_index = int(state.range(0))});
    for (auto _ : state) benchmark::DoNotOptimize(yarn_tangle::best_move(run.puzzle, run.knot_positions, run.knot_area(), yarn_tangle::SNAG_DISTANCE, 38).knot);
}
BENCHMARK(BestMove)->ArgName("level")->DenseRange(0, 5)->Unit(benchmark::kMicrosecond);

void Rules(benchmark::State& state) { play_levels<YarnRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMillisecond);

enum Moment { rest, carried, swinging };

// Holds the fullest level at one moment.
void hold(YarnRun& run, Moment moment) {
    if (moment == carried) {
        if (run.held_knot() < 0) run.touch(Run::TouchPhase::down, {1, run.knot_positions[0]});
        run.touch(Run::TouchPhase::move, {1, run.board.centre() + Vec2{100 * std::sin(run.t), 100 * std::cos(run.t)}});
    } else if (moment == swinging) {
        for (yarn_tangle::StrandMotion& hang : run.strand_motions) hang.swing = 1;
    }
}

void Frame(benchmark::State& state) {
    show_frames(state, GAME_yarn_tangle, {.level_index = 5}, [&](Run& run) { hold(static_cast<YarnRun&>(run), Moment(state.range(0))); });
}
BENCHMARK(Frame)->ArgName("moment")->DenseRange(rest, swinging)->Unit(benchmark::kMicrosecond);

void End(benchmark::State& state) {
    show_frames(state, GAME_yarn_tangle, {.level_index = 5}, [](Run& run) {
        if (run.phase == Run::Phase::play) run.win_now();
        run.end_t = 0.8;  // all that is on the board turns and fades
    });
}
BENCHMARK(End)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_yarn_tangle, {.level_index = 5}, [&](Run& run) { hold(static_cast<YarnRun&>(run), Moment(state.range(0))); });
}
BENCHMARK(FrameOnScreen)->ArgName("moment")->DenseRange(rest, swinging)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
