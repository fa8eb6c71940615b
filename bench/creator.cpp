// Measures the page on which the player chooses how the Fip and its human look.
#include <benchmark/benchmark.h>

#include <ctime>

#include "phone.h"

namespace tuft {
namespace {

// Advances the game by a frame, and returns the processor time that the frame took.
double time_next_frame(Phone& phone) {
    const std::clock_t start = std::clock();
    phone.next_frame();
    return double(std::clock() - start) / CLOCKS_PER_SEC;
}

// Measures pressing a button and the next ten frames. The press makes the page paint the figures anew. The buttons are
// pressed in turn. If `buttons` is empty, only the frames are measured. The counter "worst_frame_ms" is the processor
// time of the longest frame.
void ten_frames(benchmark::State& state, const std::vector<const char*>& buttons) {
    constexpr int WARM_UP_FRAMES = 60;
    Phone phone("creator");
    phone.play_frames(WARM_UP_FRAMES);
    double worst_seconds = 0;
    size_t presses = 0;
    for (auto _ : state) {
        if (!buttons.empty()) {
            phone.press_button(buttons[presses % buttons.size()]);
            presses++;
        }
        for (int i = 0; i < 10; i++) worst_seconds = std::max(worst_seconds, time_next_frame(phone));
    }
    state.counters["worst_frame_ms"] = 1000 * worst_seconds;
}

BENCHMARK_CAPTURE(ten_frames, without_a_press, {})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ten_frames, after_new_colour, {"s-base-2", "s-base-7", "s-mark-1", "s-mark-5"})
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ten_frames, after_new_pattern, {"c-pat-1", "c-pat-2", "c-pat-7"})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ten_frames, after_random_look, {"randBtn"})->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tuft
