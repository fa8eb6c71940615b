// Measures how long each mini-game takes to start, and the frames of its opening, which explains the mini-game.
//
//     build/bench-mini_games --benchmark_filter=drip
#include "game.h"
#include "games/registry.h"
#include "rules/game_info.h"

namespace tuft {
namespace {

// Measures a frame of a mini-game's opening. Meanwhile, a card in front of the scene explains the mini-game.
void frame_of_opening(benchmark::State& state, std::string_view game_id) {
    constexpr int WARM_UP_FRAMES = 20;
    ShownLevel level(*find_game(game_id), {});
    const auto start_and_warm_up = [&] {
        level.start();
        for (int i = 0; i < WARM_UP_FRAMES; i++) level.next_frame();
    };
    start_and_warm_up();
    for (auto _ : state) {
        const bool is_opening_over = level.phase() != Run::Phase::intro;
        if (is_opening_over) {
            state.PauseTiming();
            start_and_warm_up();
            state.ResumeTiming();
        }
        level.next_frame();
    }
}

// Measures starting the first level of a mini-game, until the draw lists of its first frame are built.
void first_frame(benchmark::State& state, std::string_view game_id) {
    for (auto _ : state) {
        ShownLevel level(*find_game(game_id), {});
        level.start();
        level.next_frame();
    }
}

const bool are_registered = [] {
    for (const std::string_view id : all_game_ids()) {
        const std::string name = "frame_of_opening/" + std::string(id);
        benchmark::RegisterBenchmark(name.c_str(), frame_of_opening, id)
            ->Unit(benchmark::kMicrosecond)->Iterations(600);
    }
    for (const std::string_view id : all_game_ids()) {
        const std::string name = "first_frame/" + std::string(id);
        benchmark::RegisterBenchmark(name.c_str(), first_frame, id)->Unit(benchmark::kMillisecond)->Iterations(5);
    }
    return true;
}();

}  // namespace
}  // namespace tuft
