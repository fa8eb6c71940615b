// Benchmarks that all mini-games use. They measure the rules alone, the drawing of frames up to the finished commands,
// and frames with the work of the renderer.
//
//     void Rules(benchmark::State& state) { play_levels<drip::DripRun>(state, int(state.range(0))); }
//     void Frame(benchmark::State& state) { show_frames(state, GAME_drip, {.level_index = 4, .demo = true}); }
#pragma once
#include <benchmark/benchmark.h>

#include <functional>

#include "games/common/game.h"
#include "platform/renderer.h"
#include "platform/window.h"
#include "ui/root_view.h"

namespace tuft {

// Lets the built-in player play a level again and again, without drawing. Reports the seconds of play in a second of
// work.
template <class R>
void play_levels(benchmark::State& state, int level) {
    double played = 0;
    uint32_t seed = 0;
    for (auto _ : state) {
        R run({.level_index = level, .hosted = true, .demo = true, .seed = ++seed});
        while (!run.ending) run.advance_frame(1.0 / 60);
        played += run.t;
    }
    state.counters["times_real_time"] = benchmark::Counter(played, benchmark::Counter::kIsRate);
}

// Draws the frames of a level for a phone's screen. A level that has ended begins again. `before` is called before each
// frame, and can keep the run at an expensive moment.
inline void show_frames(benchmark::State& state, const GameEntry& entry, GameOptions options,
                        const std::function<void(Run&)>& before = {},
                        const std::function<void(const RootView&)>& after = {}) {
    options.hosted = true;
    options.seed = 7;
    RootView root_view;
    root_view.fit(1080, 1920);
    Run* run = nullptr;
    const auto frame = [&] {
        if (before) before(*run);
        root_view.step(1.0 / 60);
        if (after) after(root_view);
    };
    const auto start = [&] {
        root_view.show_page(std::make_unique<Control>());
        run = &root_view.page()->add(entry.start(options)).rules();
        run->skip_intro();
        for (int i = 0; i < 60; i++) frame();
    };
    start();
    for (auto _ : state) {
        if (run->phase == Run::Phase::end) {
            state.PauseTiming();
            start();
            state.ResumeTiming();
        }
        frame();
    }
}

// Like show_frames, but also renders the frames. On a machine without a GPU, that includes drawing the pixels on all
// cores.
inline void show_on_screen(benchmark::State& state, const GameEntry& entry, const GameOptions& options,
                           const std::function<void(Run&)>& before = {}) {
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no window");
    const auto render = [](const RootView& root_view) { render_frame(root_view.draw_lists(), root_view.background); };
    show_frames(state, entry, options, before, render);
    state.counters["draw_calls"] = last_frame_cost().draw_calls;
    state.counters["vertices"] = last_frame_cost().vertices;
    close_window();
}

}  // namespace tuft
