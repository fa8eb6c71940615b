// Measures the rules of the game "drip", and frames of its two most expensive moments: one with bubbles and drops in
// the air, and one with a gush on a soaked Fip.
#include "games/drip/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_drip;
namespace {

void Rules(benchmark::State& state) { play_levels<drip::DripRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void set_bubbles_and_drops(Run& any) {
    auto& run = static_cast<drip::DripRun&>(any);
    run.time_left = 30;
    run.caught = 7;
    run.forming_radius = 5;
    run.drops = {{.at = {180, 300}, .fall_speed = 500}, {.at = {230, 380}, .fall_speed = 650}};
    run.bubbles = {{.at = {120, 200}, .radius = 14, .phase = 0, .fall_speed = 90},
                   {.at = {280, 330}, .radius = 12, .phase = 2, .fall_speed = 90}};
    run.gush = {.until_next = 9};
    run.fip.lap_left = 0.3;
}

void set_soaked_fip(Run& any) {
    set_bubbles_and_drops(any);
    auto& run = static_cast<drip::DripRun&>(any);
    run.gush = {.state = drip::Gush::water_gushes, .state_t = 0.5, .has_soaked_fip = true, .had_visit = true};
    run.fip.last_stun = drip::Stun::soak;
    run.fip.stun_left = 1;
    run.fip.lap_left = 0;
}

void Frame(benchmark::State& state) {
    show_frames(state, GAME_drip, {.level_index = 4}, state.range(0) ? set_soaked_fip : set_bubbles_and_drops);
}
BENCHMARK(Frame)->ArgName("soaked")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) {
    show_on_screen(state, GAME_drip, {.level_index = 4}, state.range(0) ? set_soaked_fip : set_bubbles_and_drops);
}
BENCHMARK(FrameOnScreen)->ArgName("soaked")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
