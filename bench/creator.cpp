// Measures the processor time of the creator: ten frames while nothing happens, and the ten frames after each choice, in
// which the figures are painted anew. worst_frame_ms is the longest single frame.
#include <benchmark/benchmark.h>

#include <ctime>

#include "phone.h"
#include "ui/widgets.h"

namespace tuft {
namespace {

constexpr int WARM_UP_FRAMES = 60;
constexpr int FRAMES_PER_CHOICE = 10;

// Presses one of the buttons with these ids before each measurement, in turn.
void creator(benchmark::State& state, std::initializer_list<const char*> button_ids) {
    Phone phone("creator");
    double worst_seconds = 0;
    const auto measure_frame = [&] {
        const auto start = std::clock();
        phone.next();
        worst_seconds = std::max(worst_seconds, double(std::clock() - start) / CLOCKS_PER_SEC);
    };
    for (int i = 0; i < WARM_UP_FRAMES; i++) phone.next();
    size_t presses = 0;
    for (auto _ : state) {
        if (button_ids.size()) {
            const char* const id = button_ids.begin()[presses % button_ids.size()];
            phone.app->root_view.root().find<Button>(id)->press();
            presses++;
        }
        for (int i = 0; i < FRAMES_PER_CHOICE; i++) measure_frame();
    }
    state.counters["worst_frame_ms"] = 1000 * worst_seconds;
}

BENCHMARK_CAPTURE(creator, rest, {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(creator, colours, {"s-base-2", "s-base-7", "s-mark-1", "s-mark-5"})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(creator, patterns, {"c-pat-1", "c-pat-2", "c-pat-7"})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(creator, surprises, {"randBtn"})->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tuft
