// Functions for the benchmarks of the mini-games. Most mini-games have three benchmarks: playing a whole level without
// drawing, a frame up to its finished draw lists, and a frame that is also rendered.
//
//     void play_level(benchmark::State& state) { measure_level<drip::DripRun>(state); }
//     void frame(benchmark::State& state) { measure_frames(state, GAME_drip, level_with_bot(LAST_LEVEL)); }
//     void rendered_frame(benchmark::State& state) {
//         measure_rendered_frames(state, GAME_drip, level_with_bot(LAST_LEVEL));
//     }
#pragma once
#include <benchmark/benchmark.h>

#include <functional>

#include "games/common/game.h"
#include "platform/renderer.h"
#include "platform/window.h"
#include "ui/root_view.h"

namespace tuft {

inline constexpr int FIRST_LEVEL = 0, LAST_LEVEL = 5;  // values for GameOptions::level_index

// Returns options for a level that the built-in player plays.
inline GameOptions level_with_bot(int level_index) { return {.level_index = level_index, .demo = true}; }

// A function that is called before each frame. It changes the level so that the scene to measure never ends.
using KeepScene = std::function<void(Run&)>;

// Measures how long the computer takes to play a whole level without drawing. The built-in player plays, each time with
// another random seed. The benchmark's argument is the index of the level. The counter "times_real_time" says how many
// seconds of play are computed in a second.
template <class R>
void measure_level(benchmark::State& state) {
    const int level_index = int(state.range(0));
    double seconds_played = 0;
    uint32_t seed = 0;
    for (auto _ : state) {
        seed++;
        R run({.level_index = level_index, .hosted = true, .demo = true, .seed = seed});
        while (!run.ending) run.advance_frame(1.0 / 60);
        seconds_played += run.t;
    }
    state.counters["times_real_time"] = benchmark::Counter(seconds_played, benchmark::Counter::kIsRate);
}

// A level of a mini-game, on a screen as large as a phone's.
class ShownLevel {
public:
    ShownLevel(const GameEntry& entry, GameOptions options, KeepScene keep_scene = {})
        : entry_(entry), options_(std::move(options)), keep_scene_(std::move(keep_scene)) {
        options_.hosted = true;  // the mini-game then shows no buttons for pausing and leaving
        options_.seed = 7;
        root_view.fit(1080, 1920);
    }

    // Starts the level with its opening, which explains the mini-game. Can be called again to restart the level.
    void start() {
        root_view.show_page(std::make_unique<Control>());
        run_ = &root_view.page()->add(entry_.start(options_)).rules();
    }
    void skip_opening() { run_->skip_intro(); }
    // Advances the level by a frame, and builds the frame's draw lists.
    void next_frame() {
        if (keep_scene_) keep_scene_(*run_);
        root_view.step(1.0 / 60);
    }
    Run::Phase phase() const { return run_->phase; }

    RootView root_view;

private:
    const GameEntry& entry_;
    GameOptions options_;
    KeepScene keep_scene_;
    Run* run_ = nullptr;
};

// Measures a frame of a level: its rules and its drawing, up to the finished draw lists. Restarts the level when it has
// ended. If `render` is set, it is called after each frame, and its time is included.
inline void measure_frames(benchmark::State& state, const GameEntry& entry, const GameOptions& options,
                           const KeepScene& keep_scene = {},
                           const std::function<void(const RootView&)>& render = {}) {
    constexpr int WARM_UP_FRAMES = 60;
    ShownLevel level(entry, options, keep_scene);
    const auto next_frame = [&] {
        level.next_frame();
        if (render) render(level.root_view);
    };
    const auto start_and_warm_up = [&] {
        level.start();
        level.skip_opening();
        for (int i = 0; i < WARM_UP_FRAMES; i++) next_frame();
    };
    start_and_warm_up();
    for (auto _ : state) {
        if (level.phase() == Run::Phase::end) {
            state.PauseTiming();
            start_and_warm_up();
            state.ResumeTiming();
        }
        next_frame();
    }
}

// Like measure_frames, but also renders each frame. On a machine without a GPU, the processor draws the pixels.
inline void measure_rendered_frames(benchmark::State& state, const GameEntry& entry, const GameOptions& options,
                                    const KeepScene& keep_scene = {}) {
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no window");
    const auto render = [](const RootView& root_view) { render_frame(root_view.draw_lists(), root_view.background); };
    measure_frames(state, entry, options, keep_scene, render);
    state.counters["draw_calls"] = last_frame_cost().draw_calls;
    state.counters["vertices"] = last_frame_cost().vertices;
    close_window();
}

}  // namespace tuft
