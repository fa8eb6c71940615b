// What Diri costs: its rules alone, in seconds of play for a second of work, and one displayed frame, from the touch to the finished
// commands and on to the renderer. The scenes are the two fullest moments: bubbles with drops in the air, and a gush on a soaked Fip.
#include <benchmark/benchmark.h>

#include "games/drip/rules.h"
#include "games/frame/game.h"
#include "platform/renderer.h"
#include "platform/window.h"
#include "ui/stage.h"

namespace tuft {
extern const GameEntry GAME_drip;
namespace {

void Rules(benchmark::State& state) {
    double played = 0;
    uint32_t seed = 0;
    for (auto _ : state) {
        drip::DripRun run({.level = int(state.range(0)), .demo = true, .seed = ++seed});
        while (!run.reported()) run.frame(1.0 / 60);
        played += run.t;
    }
    state.counters["times_real_time"] = benchmark::Counter(played, benchmark::Counter::kIsRate);
}
BENCHMARK(Rules)->Arg(0)->Arg(5)->Unit(benchmark::kMicrosecond);

struct Scene {
    Stage stage;
    drip::DripRun* run;

    explicit Scene(int level) {
        stage.fit(1080, 1920);
        stage.show_page(std::make_unique<Control>());
        Game& game = stage.page()->add(GAME_drip.start({.level = level, .hosted = true, .seed = 7}));
        run = static_cast<drip::DripRun*>(&game.rules());
        run->skip_intro();
    }
    // Holds the moment: the same frame again, a little later.
    void set(bool soaked) {
        run->time_left = 30;
        run->caught = 7;
        run->forming = 5;
        run->drops = {{{180, 300}, 500}, {{230, 380}, 650}};
        run->bubbles = {{{120, 200}, 14, 0, 90}, {{280, 330}, 12, 2, 90}};
        run->gush = {.state = soaked ? drip::Gush::gush : drip::Gush::off, .t = 0.5, .next = 9, .soaked = true, .known = true};
        run->cat.stun = drip::Stun::soak;
        run->cat.stunned = soaked ? 1 : 0;
        run->cat.lap = soaked ? 0 : 0.3;
    }
};

void Frame(benchmark::State& state) {
    Scene scene(4);
    for (int i = 0; i < 60; i++) scene.set(state.range(0)), scene.stage.step(1.0 / 60);
    for (auto _ : state) {
        scene.set(state.range(0));
        scene.stage.step(1.0 / 60);
    }
}
BENCHMARK(Frame)->ArgName("soaked")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// With the renderer's part; where there is no GPU, drawing the pixels counts too, on all cores.
void FrameOnScreen(benchmark::State& state) {
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no window");
    {
        Scene scene(4);
        for (auto _ : state) {
            scene.set(state.range(0));
            scene.stage.step(1.0 / 60);
            render_frame(scene.stage.lists(), scene.stage.ground);
        }
        state.counters["draw_calls"] = last_frame_cost().draw_calls;
        state.counters["vertices"] = last_frame_cost().vertices;
    }
    close_window();
}
BENCHMARK(FrameOnScreen)->ArgName("soaked")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(30);

}  // namespace
}  // namespace tuft
