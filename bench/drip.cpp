// What Diri costs. The frames are its two fullest moments: bubbles with drops in the air, and a gush on a soaked Fip.
#include "games/drip/rules.h"

#include "game.h"

namespace tuft {
extern const GameEntry GAME_drip;
namespace {

void Rules(benchmark::State& state) { play_levels<drip::DripRun>(state, int(state.range(0))); }
BENCHMARK(Rules)->ArgName("level")->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

void bubbles_and_drops(Run& any) {
    auto& run = static_cast<drip::DripRun&>(any);
    run.time_left = 30;
    run.caught = 7;
    run.forming = 5;
    run.drops = {{{180, 300}, 500}, {{230, 380}, 650}};
    run.bubbles = {{{120, 200}, 14, 0, 90}, {{280, 330}, 12, 2, 90}};
    run.gush = {.until_next = 9};
    run.fip.lap = 0.3;
}

void soaked(Run& any) {
    bubbles_and_drops(any);
    auto& run = static_cast<drip::DripRun&>(any);
    run.gush = {.state = drip::Gush::gush, .state_t = 0.5, .soaked = true, .known = true};
    run.fip.stun = drip::Stun::soak;
    run.fip.stunned = 1;
    run.fip.lap = 0;
}

void Frame(benchmark::State& state) { show_frames(state, GAME_drip, {.level_index = 4}, state.range(0) ? soaked : bubbles_and_drops); }
BENCHMARK(Frame)->ArgName("soaked")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

void FrameOnScreen(benchmark::State& state) { show_on_screen(state, GAME_drip, {.level_index = 4}, state.range(0) ? soaked : bubbles_and_drops); }
BENCHMARK(FrameOnScreen)->ArgName("soaked")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
