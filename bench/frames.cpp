// What each page costs a phone: processor time and draw calls of a frame of the den, its sheets, the house, the creator and all games, in a new
// save and in a full one. No pixel counts: the two calls that make the driver draw are empty in this program.
//
//     build/bench-frames --benchmark_filter=den
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "../tests/support/dens.h"
#include "phone.h"
#include "platform/renderer.h"
#include "rules/game_info.h"
#include "ui/widgets.h"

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

// Opens the page, presses these buttons one after another, and lets it settle.
void frame(benchmark::State& state, const std::string& page, const PageParams& params, const std::vector<const char*>& buttons, bool full) {
    Phone phone;
    App& app = *phone.app;
    Save& save = app.store.get_save();
    save.garden.has_window_box = true;
    if (full) furnish(save);
    const auto next = [&](int frames) {
        for (int i = 0; i < frames; i++) {
            advance_clock(1000.0 / 60);
            app.frame(1.0 / 60);
        }
    };
    next(5);
    if (page != "den") app.router.go(page, params, false);
    next(SETTLES);
    for (const char* id : buttons) {
        app.root_view.root().find<Button>(id)->press();
        next(SETTLES);
    }

    int most_calls = 0;
    std::vector<double> times;
    for (auto _ : state) {
        const double before = thread_ms();
        next(1);
        times.push_back(thread_ms() - before);
        most_calls = std::max(most_calls, last_frame_cost().draw_calls);
    }
    std::ranges::sort(times);
    state.counters["frame_ms"] = times[times.size() / 2];  // the median: the machine may be busy with other things
    state.counters["longest_ms"] = times.back();
    state.counters["draw_calls"] = most_calls;
}

const bool listed = [] {
    for (const bool full : {false, true}) {
        const auto add = [full](const std::string& name, const std::string& page, const PageParams& params, const std::vector<const char*>& buttons = {}) {
            const auto run = [=](benchmark::State& state) { frame(state, page, params, buttons, full); };
            benchmark::RegisterBenchmark((name + (full ? "/full" : "/new")).c_str(), run)->Iterations(SHOWN)->Unit(benchmark::kMillisecond);
        };
        add("den", "den", {});
        for (const char* button : {"careBtn", "decoBtn", "shopBtn", "menuBtn", "wishBtn", "bondBtn", "bookBtn", "photoBtn"})
            add("den/" + std::string(button), "den", {}, {button});
        add("den/tGarden", "den", {}, {"wishBtn", "tGarden"});
        add("house", "house", {});
        add("creator", "creator", {});
        add("shelf", "shelf", {{"level", 2.0}});
        for (const std::string_view id : all_game_ids())
            if (id != "zovuz_edazo") add("game/" + std::string(id), "play", {{"game", std::string(id)}, {"level", 2.0}, {"demo", 1.0}});
    }
    return true;
}();

}  // namespace
}  // namespace tuft
