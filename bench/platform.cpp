// Measures what the renderer and text cost in each frame. The first benchmarks run without a GPU, and only prepare what
// it would draw. Those whose names begin with "gpu" include drawing, which may be done by software on this machine.
#include <benchmark/benchmark.h>

#include <cmath>

#include "platform/atlas.h"
#include "platform/renderer.h"
#include "platform/text.h"
#include "platform/window.h"

namespace tuft {
namespace {

// Returns a disc with soft edges. It has about as many triangles as a limb or a leaf in the game.
std::shared_ptr<const StoredList> disc(double radius, Colour colour, int points = 60) {
    auto stored = std::make_shared<StoredList>();
    DrawList& list = stored->list;
    const AtlasRegion white = white_region();
    // Two rings of points: an opaque one, and a transparent one that is a pixel larger.
    for (const bool is_outer : {false, true})
        for (int i = 0; i < points; i++) {
            const double angle = TAU * i / points, r = is_outer ? radius + 1 : radius;
            const uint32_t ring_colour = is_outer ? 0 : pack_premultiplied(colour);
            list.vertices.push_back({float(r * std::cos(angle)), float(r * std::sin(angle)), white.u0, white.v0, ring_colour});
        }
    list.draw_next_indices(uint32_t(points - 2) * 3 + uint32_t(points) * 6);
    // The inside, then the soft edge between the rings.
    for (uint32_t i = 1; i + 1 < uint32_t(points); i++)
        for (const uint32_t k : {0u, i, i + 1}) list.indices.push_back(k);
    for (uint32_t i = 0, n = uint32_t(points); i < n; i++)
        for (const uint32_t k : {i, (i + 1) % n, n + i, (i + 1) % n, n + (i + 1) % n, n + i}) list.indices.push_back(k);
    stored->bounds = Rect{-radius, -radius, 2 * radius, 2 * radius}.expanded(1);
    return stored;
}

// Returns a picture of 200 discs, each moved and turned, as the game draws the parts of its figures.
DrawList scene() {
    DrawList list;
    for (int i = 0; i < 200; i++) {
        const auto part = disc(12 + i % 9, Colour(0.5f, 0.4f, float(i) / 200));
        const int column = i % 20, row = i / 20;
        const Transform to_pixels = Transform::translation(20 + column * 26, 40 + row * 90) * Transform::rotation(i * 0.1);
        list.commands.push_back(DrawList::Stored{part, to_pixels});
    }
    return list;
}

void replay_200_lists(benchmark::State& state) {
    const DrawList list = scene();
    const DrawList* const lists[] = {&list};
    for (auto _ : state) render_frame(lists, "#F6E3D3");
    state.counters["vertices"] = last_frame_cost().vertices;
}
BENCHMARK(replay_200_lists)->Unit(benchmark::kMicrosecond);

constexpr const char* WORDS[] = {"Play",    "Wake the Fip",           "★ 12",   "Sofa nap",
                                 "Level 7", "Good night, little one", "→ next", "3 snacks left"};

void draw_60_texts(benchmark::State& state) {
    DrawList list;
    for (auto _ : state) {
        list.clear();
        for (int i = 0; i < 60; i++) {
            const int weight = 600 + i % 3 * 100, size = 18 + i % 4 * 4;
            const Transform to_pixels = Transform::translation(10, 10 + i * 15);
            const GlyphStyle style{.face = Typeface::nunito, .weight = weight, .px = size, .colour = "#4A2E2B"};
            draw_glyphs(list, WORDS[i % 8], style, to_pixels);
        }
    }
}
BENCHMARK(draw_60_texts)->Unit(benchmark::kMicrosecond);

void measure_a_text(benchmark::State& state) {
    const Font font(18, 700, Typeface::nunito);
    for (auto _ : state) benchmark::DoNotOptimize(measure_text(font, "Good night, little one"));
}
BENCHMARK(measure_a_text)->Unit(benchmark::kNanosecond);

// Such as a score that changes in each frame. None of these texts are in the cache.
void draw_a_new_text(benchmark::State& state) {
    DrawList list;
    int score = 0;
    for (auto _ : state) {
        list.clear();
        draw_glyphs(list, std::to_string(1000000 + score++), {.weight = 700, .px = 24, .colour = "#4A2E2B"}, {});
    }
}
BENCHMARK(draw_a_new_text)->Unit(benchmark::kMicrosecond);

// ---- With a GPU: until the last pixel is drawn ----

// Reads back a pixel, which is only possible when the GPU has drawn everything before.
void wait_for_gpu() {
    if (const TexturePtr dot = render_texture({}, 1, 1)) read_back(*dot);
}

void measure_gpu(benchmark::State& state, const DrawList& list) {
    if (!open_window({.offscreen = true})) return state.SkipWithError("no GPU");
    const DrawList* const lists[] = {&list};
    auto frame = [&] {
        render_frame(lists, "#F6E3D3");
        wait_for_gpu();
    };
    for (int i = 0; i < 4; i++) frame();  // compiles shaders and allocates buffers
    for (auto _ : state) frame();
    state.counters["draw_calls"] = last_frame_cost().draw_calls;
    close_window();
}
void gpu_empty_frame(benchmark::State& state) { measure_gpu(state, {}); }
BENCHMARK(gpu_empty_frame)->Unit(benchmark::kMicrosecond)->UseRealTime();
void gpu_200_lists(benchmark::State& state) { measure_gpu(state, scene()); }
BENCHMARK(gpu_200_lists)->Unit(benchmark::kMicrosecond)->UseRealTime();

void gpu_blur(benchmark::State& state) {
    DrawList list;
    const double sigma = double(state.range(0));
    list.commands.push_back(DrawList::Group{.mode = DrawList::Group::blur, .sigma = sigma, .bounds = {100, 300, 300, 200}});
    list.commands.push_back(DrawList::Stored{disc(90, "#4A2E2B"), Transform::translation(250, 400)});
    list.commands.push_back(DrawList::End{});
    measure_gpu(state, list);
}
BENCHMARK(gpu_blur)->Arg(2)->Arg(12)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace tuft
