// Measures the mini-game Deroruza. The frames are from its two most expensive scenes: the Fip stares at the neighbour,
// and either a moth or the calling human distracts the Fip.
#include "games/standoff/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_standoff;
namespace {

using standoff::Distraction;
using standoff::DistractionKind;
using standoff::StareRun;

constexpr int SECOND_LEVEL = 1;

void play_level(benchmark::State& state) { measure_level<StareRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Makes the Fip stare. The Fip begins to stare at the moment when a finger comes down, so a finger that is already down
// has to lift first.
void lift_finger_and_press(StareRun& run) {
    constexpr int FINGER = 1;
    constexpr Vec2 ANYWHERE{200, 600};
    run.touch(Run::TouchPhase::up, {FINGER, ANYWHERE});
    run.touch(Run::TouchPhase::down, {FINGER, ANYWHERE});
}

// Keeps the Fip staring and very tense, while a distraction of the given kind is present.
void keep_distracting(Run& any_run, DistractionKind kind) {
    constexpr double VERY_TENSE = 0.9;  // at 1, the stare would end
    auto& run = static_cast<StareRun&>(any_run);
    run.tension = VERY_TENSE;
    run.has_no_events = true;  // prevents slow blinks and other distractions
    if (run.state == StareRun::State::rest) lift_finger_and_press(run);
    const bool is_distracted = run.distraction && run.distraction->stage != Distraction::leaving;
    if (!is_distracted) run.distract_with(kind);
}
void distract_with_moth(Run& run) { keep_distracting(run, DistractionKind::moth); }
void distract_with_human(Run& run) { keep_distracting(run, DistractionKind::human); }

void frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_frames(state, GAME_standoff, {.level_index = SECOND_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(frame, moth, distract_with_moth)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, calling_human, distract_with_human)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_rendered_frames(state, GAME_standoff, {.level_index = SECOND_LEVEL}, keep_scene);
}
BENCHMARK_CAPTURE(rendered_frame, moth, distract_with_moth)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, calling_human, distract_with_human)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
