// How long a player waits for each mini-game, and what a frame of its opening costs: its cards show the Fip once more, in other poses than the
// one that waits behind them.
#include "game.h"
#include "games/registry.h"
#include "rules/game_info.h"

namespace tuft {
namespace {

void Opening(benchmark::State& state) {
    const std::string id(all_game_ids()[size_t(state.range(0))]);
    const GameEntry* const entry = find_game(id);
    if (!entry) return state.SkipWithError("a page of its own");
    state.SetLabel(id);
    RootView root_view;
    root_view.fit(1080, 1920);
    const Run* run = nullptr;
    const auto start = [&] {
        root_view.show_page(std::make_unique<Control>());
        run = &root_view.page()->add(entry->start({.hosted = true, .seed = 7})).rules();
        for (int i = 0; i < 20; i++) root_view.step(1.0 / 60);
    };
    start();
    for (auto _ : state) {
        if (run->phase != Run::Phase::intro) {
            state.PauseTiming();
            start();
            state.ResumeTiming();
        }
        root_view.step(1.0 / 60);
    }
}

BENCHMARK(Opening)->DenseRange(0, int64_t(all_game_ids().size()) - 1)->Unit(benchmark::kMicrosecond)->Iterations(600);

// The level made, and its first picture.
void Start(benchmark::State& state) {
    const std::string id(all_game_ids()[size_t(state.range(0))]);
    const GameEntry* const entry = find_game(id);
    if (!entry) return state.SkipWithError("a page of its own");
    state.SetLabel(id);
    for (auto _ : state) {
        RootView root_view;
        root_view.fit(1080, 1920);
        root_view.show_page(std::make_unique<Control>());
        root_view.page()->add(entry->start({.hosted = true, .seed = 7}));
        root_view.step(1.0 / 60);
    }
}
BENCHMARK(Start)->DenseRange(0, int64_t(all_game_ids().size()) - 1)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
}  // namespace tuft
