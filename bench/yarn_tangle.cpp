// Measures the mini-game Daru Zadede: making puzzles, finding the move for a hint, playing whole levels without
// drawing, and frames of the last level.
#include "games/yarn_tangle/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_yarn_tangle;
namespace {

using yarn_tangle::YarnRun;

void make_puzzle(benchmark::State& state) {
    const yarn_tangle::Level& level = yarn_tangle::LEVELS[state.range(0)];
    for (auto _ : state) benchmark::DoNotOptimize(yarn_tangle::make_puzzle(level).start_crossings);
}
BENCHMARK(make_puzzle)->ArgName("level")->DenseRange(FIRST_LEVEL, LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Measures finding the move that a hint shows if the player asks for it at the start of a level.
void find_hint(benchmark::State& state) {
    constexpr double MIN_DISTANCE = yarn_tangle::MIN_KNOT_DISTANCE + 4;  // between knots, as for real hints
    const YarnRun run({.level_index = int(state.range(0))});
    for (auto _ : state) {
        const yarn_tangle::KnotMove move = yarn_tangle::best_move(run.puzzle, run.knot_positions, run.knot_area(),
                                                                  yarn_tangle::SNAG_DISTANCE, MIN_DISTANCE);
        benchmark::DoNotOptimize(move.knot);
    }
}
BENCHMARK(find_hint)->ArgName("level")->DenseRange(FIRST_LEVEL, LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void play_level(benchmark::State& state) { measure_level<YarnRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMillisecond);

// ---- frames; strands at rest are drawn from a cache, but moving strands are painted anew in every frame ----

void leave_yarn_alone(Run&) {}

// Makes a finger pick up the first knot and drag it in a circle. Only the strands that end in this knot move.
void drag_knot_in_circle(Run& any_run) {
    constexpr int FINGER = 1;
    constexpr double RADIUS = 100;
    auto& run = static_cast<YarnRun&>(any_run);
    const bool is_holding_knot = run.held_knot() != yarn_tangle::NO_KNOT;
    const Vec2 first_knot = run.knot_positions[0];
    if (!is_holding_knot) run.touch(Run::TouchPhase::down, {FINGER, first_knot});
    const Vec2 on_circle = run.board.centre() + Vec2{RADIUS * std::sin(run.t), RADIUS * std::cos(run.t)};
    run.touch(Run::TouchPhase::move, {FINGER, on_circle});
}

void swing_all_strands(Run& run) {
    for (yarn_tangle::StrandMotion& strand : static_cast<YarnRun&>(run).strand_motions) strand.swing = 1;
}

// Wins the level, and stops the closing scene at a moment when the yarn winds itself up into a ball and fades out.
void keep_winding_up(Run& run) {
    constexpr double PARTLY_WOUND_UP = 0.8;  // seconds since the win
    if (run.phase == Run::Phase::play) run.win_now();
    run.since_end = PARTLY_WOUND_UP;
}

void frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_frames(state, GAME_yarn_tangle, {.level_index = LAST_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(frame, all_at_rest, leave_yarn_alone)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, one_knot_dragged, drag_knot_in_circle)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, all_strands_swinging, swing_all_strands)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, closing_scene, keep_winding_up)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_rendered_frames(state, GAME_yarn_tangle, {.level_index = LAST_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(rendered_frame, all_at_rest, leave_yarn_alone)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, one_knot_dragged, drag_knot_in_circle)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, all_strands_swinging, swing_all_strands)
    ->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
