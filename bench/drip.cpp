// Measures the mini-game "drip". The frames are from its two most expensive scenes: in one, drops and soap bubbles fall
// while the Fip drinks, and in the other, water also gushes from the tap and has soaked the Fip.
#include "games/drip/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_drip;
namespace {

using drip::DripRun;

constexpr int LEVEL_WITH_GUSHES = 4;

void play_level(benchmark::State& state) { measure_level<DripRun>(state); }
BENCHMARK(play_level)->ArgName("level")->Arg(FIRST_LEVEL)->Arg(LAST_LEVEL)->Unit(benchmark::kMicrosecond);

// Puts two drops and two soap bubbles into the air, and makes another drop hang from the spout.
void put_drops_and_bubbles_in_air(DripRun& run) {
    run.forming_radius = 5;
    run.drops = {{.at = {180, 300}, .fall_speed = 500}, {.at = {230, 380}, .fall_speed = 650}};
    run.bubbles = {{.at = {120, 200}, .radius = 14, .phase = 0, .fall_speed = 90},
                   {.at = {280, 330}, .radius = 12, .phase = 2, .fall_speed = 90}};
}

// Sets the time and the Fip's thirst to half, so that the level is neither lost nor won.
void keep_level_undecided(DripRun& run) {
    run.time_left = run.level.time_limit / 2;
    run.caught = run.level.goal / 2;
}

void keep_tap_off(DripRun& run) {
    constexpr double SECONDS_UNTIL_GUSH = 9;  // set anew before each frame, so that the gush never comes
    run.gush = {.state = drip::Gush::off, .until_next = SECONDS_UNTIL_GUSH};
}

// Makes water gush from the tap, and soaks the Fip. Neither ends, because this is called before each frame.
void soak_fip(DripRun& run) {
    run.gush = {.state = drip::Gush::water_gushes, .seconds_in_state = 0.5, .has_soaked_fip = true, .had_visit = true};
    run.fip.last_stun = drip::Stun::soak;
    run.fip.stun_seconds_left = 1;
    run.fip.lap_seconds_left = 0;
}

// Makes the Fip lap at the falling drops, while nobody turns the tap on.
void keep_lapping(Run& any_run) {
    auto& run = static_cast<DripRun&>(any_run);
    keep_level_undecided(run);
    put_drops_and_bubbles_in_air(run);
    keep_tap_off(run);
    constexpr double TONGUE_OUT_SECONDS = 0.3;
    run.fip.lap_seconds_left = TONGUE_OUT_SECONDS;
}

// Keeps water gushing from the tap, and the Fip soaked.
void keep_soaked(Run& any_run) {
    auto& run = static_cast<DripRun&>(any_run);
    keep_level_undecided(run);
    put_drops_and_bubbles_in_air(run);
    soak_fip(run);
}

void frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_frames(state, GAME_drip, {.level_index = LEVEL_WITH_GUSHES}, keep_scene);
}
BENCHMARK_CAPTURE(frame, lapping_fip, keep_lapping)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(frame, soaked_fip, keep_soaked)->Unit(benchmark::kMicrosecond);

void rendered_frame(benchmark::State& state, const KeepScene& keep_scene) {
    measure_rendered_frames(state, GAME_drip, {.level_index = LEVEL_WITH_GUSHES}, keep_scene);
}
BENCHMARK_CAPTURE(rendered_frame, lapping_fip, keep_lapping)->Unit(benchmark::kMicrosecond)->Iterations(30);
BENCHMARK_CAPTURE(rendered_frame, soaked_fip, keep_soaked)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
