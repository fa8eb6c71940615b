// Measures a frame on each page: the den with its sheets, the house, the creator, the shelf and the games. Each page is
// measured with a new save and with a full one. The counters are the processor time of the median frame and of the
// longest one, and the number of draw calls. Drawing the pixels isn't included.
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

// These replace the two functions that make the graphics driver draw pixels.
extern "C" {
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}
void glClear(GLbitfield) {}
}

namespace tuft {
namespace {

constexpr int WARM_UP_FRAMES = 180;  // until a page has faded in and filled its caches
constexpr int MEASURED_FRAMES = 120;

// Returns the processor time that this thread has used so far.
double thread_ms() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return 1000.0 * double(now.tv_sec) + double(now.tv_nsec) / 1e6;
}

struct Scene {
    std::string page;
    PageParams params{};
    std::vector<const char*> buttons{};  // ids of the buttons that are pressed first, one after another
    bool has_full_save = false;
};

// Advances the game by some frames, and renders them as far as the graphics driver.
void render_frames(App& app, int count) {
    for (int i = 0; i < count; i++) {
        advance_clock(1000.0 / 60);
        app.run_frame(1.0 / 60);
    }
}

void open_scene(Phone& phone, const Scene& scene) {
    phone.save().garden.has_window_box = true;
    if (scene.has_full_save) furnish_den(phone.save());
    render_frames(*phone.app, 5);
    if (scene.page != "den") phone.app->router.go(scene.page, scene.params, false);
    render_frames(*phone.app, WARM_UP_FRAMES);
    for (const char* button : scene.buttons) {
        phone.press_button(button);
        render_frames(*phone.app, WARM_UP_FRAMES);
    }
}

void measure_frames(benchmark::State& state, const Scene& scene) {
    Phone phone;
    open_scene(phone, scene);
    int max_draw_calls = 0;
    std::vector<double> times;  // in milliseconds
    for (auto _ : state) {
        const double start = thread_ms();
        render_frames(*phone.app, 1);
        times.push_back(thread_ms() - start);
        max_draw_calls = std::max(max_draw_calls, last_frame_cost().draw_calls);
    }
    std::ranges::sort(times);
    state.counters["frame_ms"] = times[times.size() / 2];  // the median; other programs may slow down single frames
    state.counters["longest_ms"] = times.back();
    state.counters["draw_calls"] = max_draw_calls;
}

void register_scene(const std::string& name, const Scene& scene) {
    const std::string full_name = name + (scene.has_full_save ? "/full" : "/new");
    benchmark::RegisterBenchmark(full_name.c_str(), measure_frames, scene)
        ->Iterations(MEASURED_FRAMES)->Unit(benchmark::kMillisecond);
}

void register_scenes(bool has_full_save) {
    const auto add = [&](const std::string& name, Scene scene) {
        scene.has_full_save = has_full_save;
        register_scene(name, scene);
    };
    add("den", {.page = "den"});
    for (const char* button : {"careBtn", "decoBtn", "shopBtn", "menuBtn", "wishBtn", "bondBtn", "bookBtn", "photoBtn"})
        add("den/" + std::string(button), {.page = "den", .buttons = {button}});
    add("den/tGarden", {.page = "den", .buttons = {"wishBtn", "tGarden"}});
    add("house", {.page = "house"});
    add("creator", {.page = "creator"});
    add("shelf", {.page = "shelf", .params = {{"level", 2.0}}});
    for (const std::string_view id : all_game_ids()) {
        if (id == "zovuz_edazo") continue;  // the game of the page "shelf"
        const PageParams params{{"game", std::string(id)}, {"level", 2.0}, {"demo", 1.0}};
        add("game/" + std::string(id), {.page = "play", .params = params});
    }
}

const bool are_registered = [] {
    register_scenes(false);
    register_scenes(true);
    return true;
}();

}  // namespace
}  // namespace tuft
