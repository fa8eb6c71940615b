// Measures the frames of each page: the den with its sheets, the house, the creator and the mini-games. Each page is
// measured with a new save and with a full one. The counters are the processor time of the median frame and of the
// longest frame, and the number of draw calls. Drawing the pixels isn't included.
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

// Replacements for the two functions that make the graphics driver draw pixels. They do nothing.
extern "C" {
void glDrawElements(GLenum, GLsizei, GLenum, const void*) {}
void glClear(GLbitfield) {}
}

namespace tuft {
namespace {

constexpr int WARM_UP_FRAMES = 180;  // enough for a page or a sheet to open and to fill its caches
constexpr int MEASURED_FRAMES = 120;

// Returns the processor time that this thread has used so far, in milliseconds.
double processor_ms() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return 1000.0 * double(now.tv_sec) + double(now.tv_nsec) / 1e6;
}

struct Scene {
    std::string page;
    PageParams params{};
    std::vector<const char*> buttons{};  // ids of the buttons to press before the measurement, in this order
    bool has_full_save = false;
};

// Advances the game by some frames, and passes them to the graphics driver, which doesn't draw their pixels here.
void render_frames(App& app, int count) {
    for (int i = 0; i < count; i++) {
        advance_clock(1000.0 / 60);
        app.run_frame(1.0 / 60);
    }
}

void open_scene(Phone& phone, const Scene& scene) {
    constexpr bool FADE = false;
    phone.save().garden.has_window_box = true;  // without it, there is no button for the garden
    if (scene.has_full_save) furnish_den(phone.save());
    render_frames(*phone.app, 5);
    if (scene.page != "den") phone.app->router.go(scene.page, scene.params, FADE);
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
        const double start = processor_ms();
        render_frames(*phone.app, 1);
        times.push_back(processor_ms() - start);
        max_draw_calls = std::max(max_draw_calls, last_frame_cost().draw_calls);
    }
    std::ranges::sort(times);
    const double median = times[times.size() / 2];
    state.counters["frame_ms"] = median;  // not the mean, because other programs may slow down single frames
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
    const std::vector<const char*> way_to_garden{"wishBtn", "tGarden"};
    add("den/tGarden", {.page = "den", .buttons = way_to_garden});
    add("house", {.page = "house"});
    add("creator", {.page = "creator"});
    constexpr double THIRD_LEVEL = 2, WITH_BOT = 1;
    add("shelf", {.page = "shelf", .params = {{"level", THIRD_LEVEL}}});
    for (const std::string_view id : all_game_ids()) {
        const bool is_on_shelf_page = id == "zovuz_edazo";
        if (is_on_shelf_page) continue;
        const PageParams params{{"game", std::string(id)}, {"level", THIRD_LEVEL}, {"demo", WITH_BOT}};
        add("game/" + std::string(id), {.page = "play", .params = params});
    }
}

const bool are_registered = [] {
    for (const bool has_full_save : {false, true}) register_scenes(has_full_save);
    return true;
}();

}  // namespace
}  // namespace tuft
