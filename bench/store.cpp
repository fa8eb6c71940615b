// Measures the work of the store at the end of a frame, with and without a change to the save. Writing the file isn't
// included, because it happens in the background.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "store/store.h"

namespace tuft {
namespace {

void leave_save_alone(Store&) {}
void earn_biscuit(Store& store) {
    store.get_save().biscuits++;
    store.mark_changed();
}

void measure_frames(benchmark::State& state, Store& store, void (*change_save)(Store&)) {
    for (auto _ : state) {
        change_save(store);
        store.end_frame(1.0 / 60);
        state.PauseTiming();
        store.write_pending();
        state.ResumeTiming();
    }
}

void end_of_frame(benchmark::State& state, void (*change_save)(Store&)) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "tuftwick-bench-store";
    std::optional<Store> store((folder / "save.json").string());
    store->get_save();  // loads the save, so that this isn't measured
    measure_frames(state, *store, change_save);
    store.reset();  // writes to the folder if anything is pending
    std::filesystem::remove_all(folder);
}
BENCHMARK_CAPTURE(end_of_frame, without_change, leave_save_alone)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(end_of_frame, with_change, earn_biscuit)->Unit(benchmark::kMicrosecond)->Iterations(3600);

}  // namespace
}  // namespace tuft
