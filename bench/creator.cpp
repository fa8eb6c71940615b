// What the creator costs: a frame at rest, and the ten frames after a pick, of which the worst is told apart. The figures are painted anew then.
#include <benchmark/benchmark.h>

#include <ctime>

#include "phone.h"
#include "ui/widgets.h"

namespace tuft {
namespace {

void creator(benchmark::State& state, std::initializer_list<const char*> picks) {
    Phone phone("creator");
    double worst = 0;
    const auto next = [&] {
        const auto before = std::clock();
        phone.next();
        worst = std::max(worst, double(std::clock() - before) / CLOCKS_PER_SEC);
    };
    for (int i = 0; i < 60; i++) next();
    worst = 0;
    size_t turn = 0;
    for (auto _ : state) {
        if (picks.size()) phone.app->root_view.root().find<Button>(picks.begin()[turn++ % picks.size()])->press();
        for (int i = 0; i < 10; i++) next();
    }
    state.counters["worst_frame_ms"] = 1000 * worst;
}

BENCHMARK_CAPTURE(creator, rest, {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(creator, colours, {"s-base-2", "s-base-7", "s-mark-1", "s-mark-5"})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(creator, patterns, {"c-pat-1", "c-pat-2", "c-pat-7"})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(creator, surprises, {"randBtn"})->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tuft
