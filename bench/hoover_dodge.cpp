// Measures the mode "dodge" of the mini-game "hoover". The frames are from its two most expensive scenes: in one, the
// Fip leaps to and fro while the human hoovers, and in the other, the human pokes the hoover's nozzle into the sofa.
#include "games/hoover/dodge/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_hoover;
namespace {

using hoover::DodgeRun;
using hoover::Seat;

void play_level(benchmark::State& state) { measure_level<DodgeRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Makes the Fip leap to and fro between the box and the tree. Meanwhile, the human hoovers the same part of the room
// again and again.
void keep_leaping(Run& any_run) {
    constexpr double IN_FIRST_SWEEP = 2, AFTER_SECOND_SWEEP = 9;  // seconds of play
    auto& run = static_cast<DodgeRun&>(any_run);
    if (run.play_t > AFTER_SECOND_SWEEP) run.play_t = IN_FIRST_SWEEP;
    const bool is_leaping = run.fip.leap.has_value();
    if (is_leaping) return;
    const Seat next_seat = run.fip.seat == Seat::box ? Seat::tree : Seat::box;
    const Vec2 tap = place_of(next_seat).at;
    run.touch(Run::TouchPhase::down, {.at = tap});
}

// Repeats the half second in which the human pushes the hoover's nozzle into the sofa. The Fip still sits on the sofa,
// because it only flees once the nozzle is in.
void keep_poking_sofa(Run& any_run) {
    constexpr double POKE_BEGINS = 7.2, NOZZLE_IS_IN = 7.7;  // seconds of play
    auto& run = static_cast<DodgeRun&>(any_run);
    const bool is_poking = run.play_t >= POKE_BEGINS && run.play_t <= NOZZLE_IS_IN;
    if (!is_poking) run.play_t = POKE_BEGINS;
}

constexpr int LEVEL_WITH_EARLY_POKE = 3;

void frame(benchmark::State& state, int level_index, const KeepScene& keep_scene) {
    measure_frames(state, GAME_hoover, {.level_index = level_index}, keep_scene);
}
BENCHMARK_CAPTURE(frame, leaping_fip, LAST_LEVEL, keep_leaping)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, poked_sofa, LEVEL_WITH_EARLY_POKE, keep_poking_sofa)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state, int level_index, const KeepScene& keep_scene) {
    measure_rendered_frames(state, GAME_hoover, {.level_index = level_index}, keep_scene);
}
BENCHMARK_CAPTURE(rendered_frame, leaping_fip, LAST_LEVEL, keep_leaping)
    ->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, poked_sofa, LEVEL_WITH_EARLY_POKE, keep_poking_sofa)
    ->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
