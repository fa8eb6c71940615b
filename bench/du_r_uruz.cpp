// Measures the mini-game Du R Uruz: solving all levels, playing whole levels without drawing, and frames in which the
// Fip waits, is carried, or settles in its box.
#include "games/du_r_uruz/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_du_r_uruz;
namespace {

using du_r_uruz::PourRun;

constexpr int THIRD_LEVEL = 2;

// Measures finding the shortest solution of each level. The counter "moves" is the number of moves in all solutions.
void solve_all_levels(benchmark::State& state) {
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
BENCHMARK(solve_all_levels)->Unit(benchmark::kMillisecond);

void play_level(benchmark::State& state) { measure_level<PourRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

void leave_fip_on_mat(Run&) {}

// Makes a finger pick up the Fip and carry it from side to side. The finger comes down anew before each frame, but that
// has no effect once it holds the Fip.
void carry_fip_to_and_fro(Run& any_run) {
    constexpr int FINGER = 1;
    auto& run = static_cast<PourRun&>(any_run);
    const Vec2 above_board{200 + 40 * std::sin(3 * run.t), 420};
    run.touch(Run::TouchPhase::down, {FINGER, run.mat()});
    run.touch(Run::TouchPhase::move, {FINGER, above_board});
}

// Keeps the Fip settling in its box: one second of the animation, which begins after the Fip has landed, is repeated.
void keep_settling(Run& any_run) {
    constexpr double JUST_LANDED = 0.4, SECOND_IS_OVER = 1.4;  // seconds since the Fip began to hop into the box
    auto& run = static_cast<PourRun&>(any_run);
    if (!run.sitting) run.solve_now();
    if (run.sitting->t > SECOND_IS_OVER) run.sitting->t = JUST_LANDED;
}

void frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_frames(state, GAME_du_r_uruz, {.level_index = THIRD_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(frame, waiting_fip, leave_fip_on_mat)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, carried_fip, carry_fip_to_and_fro)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, settling_fip, keep_settling)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_rendered_frames(state, GAME_du_r_uruz, {.level_index = THIRD_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(rendered_frame, waiting_fip, leave_fip_on_mat)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, carried_fip, carry_fip_to_and_fro)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, settling_fip, keep_settling)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
