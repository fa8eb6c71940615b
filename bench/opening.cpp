// Measures how long a page takes to open, from the request until the draw lists of its first frame are built. Rendering
// and the fade between pages aren't included.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/app.h"
#include "platform/clock.h"
#include "platform/files.h"

namespace tuft {
namespace {

constexpr double NOON = 1707134400000;  // 5 February 2024, 12:00 UTC

void measure_opening(benchmark::State& state, App& app, const char* page, const PageParams& params) {
    constexpr bool MAY_PAINT = false, FADE = false;
    app.run_frame(0, MAY_PAINT);  // opens the first page
    for (auto _ : state) {
        app.router.go(page, params, FADE);
        benchmark::DoNotOptimize(app.root_view.step(1.0 / 60));
        state.PauseTiming();
        app.run_frame(1.0 / 60);  // renders the page
        state.ResumeTiming();
    }
}

void open_page(benchmark::State& state, const char* page, const PageParams& params) {
    const auto folder = std::filesystem::temp_directory_path() / "tuftwick-bench";
    set_data_folder(folder);
    freeze_clock(NOON);
    if (!open_window({.offscreen = true})) return state.SkipWithError("no offscreen window");
    LaunchOptions options;
    options.drive = true;  // the game then opens no sound device
    std::optional<App> app(options);
    measure_opening(state, *app, page, params);
    app.reset();  // the game has to end before its window closes
    close_window();
    std::filesystem::remove_all(folder);
}

BENCHMARK_CAPTURE(open_page, den, "den", PageParams());
BENCHMARK_CAPTURE(open_page, level_list, "play", PageParams{{"game", "drip"}});
BENCHMARK_CAPTURE(open_page, level, "play", PageParams{{"game", "drip"}, {"level", "0"}});

}  // namespace
}  // namespace tuft
