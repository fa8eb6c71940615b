// How long the player waits for a page: from the request to its first picture, without the fade. The renderer's own time is left out.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/app.h"
#include "platform/clock.h"
#include "platform/files.h"

namespace tuft {
namespace {

void first_picture(benchmark::State& state, const char* page, const PageParams& params) {
    const auto folder = std::filesystem::temp_directory_path() / "tuftwick-bench";
    set_data_folder(folder);
    freeze_clock(1707134400000);
    if (!open_window({.offscreen = true})) return state.SkipWithError("no offscreen window");
    {
        LaunchOptions options;
        options.drive = true;
        App app(options);
        app.frame(0, false);
        for (auto _ : state) {
            app.router.go(page, params, false);
            benchmark::DoNotOptimize(app.root_view.step(1.0 / 60));
            state.PauseTiming();
            app.frame(1.0 / 60);
            state.ResumeTiming();
        }
    }
    close_window();
    std::filesystem::remove_all(folder);
}

const auto DEN = benchmark::RegisterBenchmark("den", first_picture, "den", PageParams());
const auto LEVELS = benchmark::RegisterBenchmark("levels", first_picture, "play", PageParams{{"game", "drip"}});
const auto LEVEL = benchmark::RegisterBenchmark("level", first_picture, "play", PageParams{{"game", "drip"}, {"level", "0"}});

}  // namespace
}  // namespace tuft
