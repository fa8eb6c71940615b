// What each page costs a phone: processor time and draw calls of a frame of the den, its sheets, the house, the creator and all games, in a new
// save and in a full one. No pixel counts: the two calls that make the driver draw are empty in this program.
//
//     build/bench-frames --benchmark_filter=den
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "../tests/support/dens.h"
#include "app/app.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/renderer.h"
#include "rules/daily/garden.h"
#include "rules/game_info.h"
#include "ui/page.h"

extern "C" {
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}
void glClear(GLbitfield) {}
}

namespace tuft {
namespace {

constexpr int SETTLES = 180;  // frames until a page has faded in and painted what it keeps
constexpr int SHOWN = 120;

double thread_ms() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return 1000.0 * double(now.tv_sec) + double(now.tv_nsec) / 1e6;
}

std::optional<Vec2> place_of(App& app, const std::string& id) {
    if (const Control* control = app.stage.root().find<Control>(id)) return control->view_box().centre();
    const std::vector<DenItem>& items = app.store.get_save().den.rooms[0].items;
    const auto item = std::ranges::find(items, id, [](const DenItem& each) { return each.id.text(); });
    if (item == items.end()) return {};
    const auto at = static_cast<Page&>(*app.stage.page()).operations.call("item_to_client", Json{item - items.begin(), 0});
    return Vec2{at->at(0), at->at(1)};
}

// Opens the page, presses the control or the den's thing of this id, and lets it settle.
void frame(benchmark::State& state, const std::string& page, const PageParams& params, const std::string& press, bool full) {
    const auto folder = std::filesystem::temp_directory_path() / "tuftwick-bench-frames";
    std::filesystem::remove_all(folder);
    set_data_folder(folder);
    hold_clock(1707134400000 + 30 * 60'000);  // by day
    if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) return state.SkipWithError("no offscreen window");
    {
        LaunchOptions options;
        options.drive = true;
        options.seed = 7;
        App app(options);
        Save& save = app.store.get_save();
        if (press == "window_box" && daily::hang_window_box(save.den)) save.garden.box = true, save.inv.owned[press].gift = 1;
        if (full) furnish(save);
        const auto next = [&] {
            move_clock(1000.0 / 60);
            app.frame(1.0 / 60);
        };
        for (int i = 0; i < 5; i++) next();
        if (page != "den") app.router.go(page, params, false);
        for (int i = 0; i < SETTLES; i++) next();
        if (!press.empty()) {
            const std::optional<Vec2> place = place_of(app, press);
            if (!place) return state.SkipWithError("nothing to press");
            const Vec2 at = app.stage.to_pixels(*place);
            for (const auto phase : {TouchEvent::down, TouchEvent::up}) app.handle(TouchEvent{phase, 0, at, steady_ms()}), next();
            for (int i = 0; i < SETTLES; i++) next();
        }
        int most_calls = 0;
        std::vector<double> times;
        for (auto _ : state) {
            const double before = thread_ms();
            next();
            times.push_back(thread_ms() - before);
            most_calls = std::max(most_calls, last_frame_cost().draw_calls);
        }
        std::ranges::sort(times);
        state.counters["frame_ms"] = times[times.size() / 2];  // the median: the machine may be busy with other things
        state.counters["longest_ms"] = times.back();
        state.counters["draw_calls"] = most_calls;
    }
    close_window();
    std::filesystem::remove_all(folder);
}

const bool listed = [] {
    for (const bool full : {false, true}) {
        const auto add = [full](const std::string& name, const std::string& page, const PageParams& params, const std::string& press) {
            const auto run = [=](benchmark::State& state) { frame(state, page, params, press, full); };
            benchmark::RegisterBenchmark((name + (full ? "/full" : "/new")).c_str(), run)->Iterations(SHOWN)->Unit(benchmark::kMillisecond);
        };
        add("den", "den", {}, "");
        for (const char* button : {"careBtn", "decoBtn", "shopBtn", "menuBtn", "wishBtn", "bondBtn", "bookBtn", "photoBtn", "window_box"})
            add("den/" + std::string(button), "den", {}, button);
        add("house", "house", {}, "");
        add("creator", "creator", {}, "");
        add("shelf", "shelf", {{"level", 2.0}}, "");
        for (const std::string_view id : all_game_ids())
            if (id != "zovuz_edazo") add("game/" + std::string(id), "play", {{"game", std::string(id)}, {"level", 2.0}, {"demo", 1.0}}, "");
    }
    return true;
}();

}  // namespace
}  // namespace tuft
