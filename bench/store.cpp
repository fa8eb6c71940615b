// Measures what the store costs in a frame, with and without a change to the save. Writing to the disk isn't included,
// because it happens in the background.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "store/store.h"

namespace tuft {

static void frame_that_saves(benchmark::State& state) {
    const bool changes_save = state.range(0);
    const std::string folder = std::filesystem::temp_directory_path() / "tuftwick-bench-store";
    {
        Store store(folder + "/save.json");
        store.get_save();
        for (auto _ : state) {
            if (changes_save) {
                store.get_save().biscuits++;
                store.mark_changed();
            }
            store.end_frame(1 / 60.0);
            state.PauseTiming();
            store.write_pending();
            state.ResumeTiming();
        }
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(frame_that_saves)->ArgName("changes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(3600);

}  // namespace tuft
