// Measures how long a page takes to open: from the request until its first draw list is built. Rendering and the fade
// between pages aren't included.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/app.h"
#include "platform/clock.h"
#include "platform/files.h"

namespace tuft {
namespace {

void open_page(benchmark::State& state, const char* page, const PageParams& params) {
    const auto folder = std::filesystem::temp_directory_path() / "tuftwick-bench";
    set_data_folder(folder);
    freeze_clock(1707134400000);  // 5 February 2024, 12:00 UTC
    if (!open_window({.offscreen = true})) return state.SkipWithError("no offscreen window");
    {
        LaunchOptions options;
        options.drive = true;
        App app(options);
        app.run_frame(0, false);
        for (auto _ : state) {
            app.router.go(page, params, false);
            benchmark::DoNotOptimize(app.root_view.step(1.0 / 60));
            state.PauseTiming();
            app.run_frame(1.0 / 60);
            state.ResumeTiming();
        }
    }
    close_window();
    std::filesystem::remove_all(folder);
}

const auto DEN = benchmark::RegisterBenchmark("den", open_page, "den", PageParams());
const auto LEVELS = benchmark::RegisterBenchmark("levels", open_page, "play", PageParams{{"game", "drip"}});
const auto LEVEL = benchmark::RegisterBenchmark("level", open_page, "play", PageParams{{"game", "drip"}, {"level", "0"}});

}  // namespace
}  // namespace tuft
