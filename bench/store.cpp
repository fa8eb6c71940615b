// What saving costs the frames: the document changes in every one of them, and is written beside them.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "store/store.h"

namespace tuft {

static void frame_that_saves(benchmark::State& state) {
    const std::string folder = std::filesystem::temp_directory_path() / "tuftwick-bench-store";
    {
        Store store(folder + "/save.json");
        store.get_save();
        for (auto _ : state) {
            if (state.range(0)) {
                store.get_save().biscuits++;
                store.mark_changed();
            }
            store.end_frame(1 / 60.0);
            state.PauseTiming();
            store.write_pending();  // what a disk takes lies beside the frames
            state.ResumeTiming();
        }
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(frame_that_saves)->ArgName("changes")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(3600);

}  // namespace tuft
