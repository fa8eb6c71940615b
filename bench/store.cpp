// Measures the store's work at the end of each frame. If the save has changed, the store then begins to write it.
// Writing the file isn't included, because that happens in the background.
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

void measure_end_of_frame(benchmark::State& state, Store& store, void (*change_save)(Store&)) {
    for (auto _ : state) {
        change_save(store);
        store.end_frame(1.0 / 60);
        state.PauseTiming();
        store.write_pending();  // waits until the file is written
        state.ResumeTiming();
    }
}

void end_of_frame(benchmark::State& state, void (*change_save)(Store&)) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "tuftwick-bench-store";
    std::optional<Store> store((folder / "save.json").string());
    store->get_save();  // loads the save, so that loading isn't measured
    measure_end_of_frame(state, *store, change_save);
    store.reset();  // may still write to the folder, so this comes before deleting it
    std::filesystem::remove_all(folder);
}
BENCHMARK_CAPTURE(end_of_frame, without_change, leave_save_alone)->Unit(benchmark::kMicrosecond)->Iterations(3600);
BENCHMARK_CAPTURE(end_of_frame, with_change, earn_biscuit)->Unit(benchmark::kMicrosecond)->Iterations(3600);

}  // namespace
}  // namespace tuft
