// What the renderer and text cost in every frame. The first group ends with the finished commands: no GPU is open. The last one is the
// GPU's side, which here may be software.
#include <benchmark/benchmark.h>

#include <cmath>

#include "platform/atlas.h"
#include "platform/renderer.h"
#include "platform/text.h"
#include "platform/window.h"

namespace tuft {
namespace {

// A soft-edged blob of some 60 points, as a limb or a leaf is recorded.
std::shared_ptr<const StoredList> blob(double radius, Colour colour, int points = 60) {
    auto stored = std::make_shared<StoredList>();
    DrawList& list = stored->list;
    const AtlasRegion white = white_region();
    for (const double grown : {0.0, 1.0})
        for (int i = 0; i < points; i++) {
            const double a = TAU * i / points, r = radius + grown;
            list.vertices.push_back({float(r * std::cos(a)), float(r * std::sin(a)), white.u0, white.v0, grown > 0 ? 0 : pack_premultiplied(colour)});
        }
    list.draw_next_indices(uint32_t(points - 2) * 3 + uint32_t(points) * 6);
    for (uint32_t i = 1; i + 1 < uint32_t(points); i++)
        for (const uint32_t k : {0u, i, i + 1}) list.indices.push_back(k);
    for (uint32_t i = 0, n = uint32_t(points); i < n; i++)
        for (const uint32_t k : {i, (i + 1) % n, n + i, (i + 1) % n, n + (i + 1) % n, n + i}) list.indices.push_back(k);
    stored->bounds = Rect{-radius, -radius, 2 * radius, 2 * radius}.expanded(1);
    return stored;
}

// 200 of them across the window, turned and tinted as figures place their parts.
DrawList scene() {
    DrawList list;
    for (int i = 0; i < 200; i++) {
        const auto part = blob(12 + i % 9, Colour(0.5f, 0.4f, float(i) / 200));
        list.commands.push_back(DrawList::Stored{part, Transform::translation(20 + i % 20 * 26, 40 + i / 20 * 90) * Transform::rotation(i * 0.1)});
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

constexpr const char* WORDS[] = {"Play", "Wake the Fip", "★ 12", "Sofa nap", "Level 7", "Good night, little one", "→ next", "3 snacks left"};

void draw_60_texts(benchmark::State& state) {
    DrawList list;
    for (auto _ : state) {
        list.clear();
        for (int i = 0; i < 60; i++) {
            const int weight = 600 + i % 3 * 100, size = 18 + i % 4 * 4;
            const Transform to_pixels = Transform::translation(10, 10 + i * 15);
            draw_glyphs(list, WORDS[i % 8], {.face = Typeface::nunito, .weight = weight, .px = size, .colour = "#4A2E2B"}, to_pixels);
        }
    }
}
BENCHMARK(draw_60_texts)->Unit(benchmark::kMicrosecond);

void measure_a_text(benchmark::State& state) {
    const Font font(18, 700, Typeface::nunito);
    for (auto _ : state) benchmark::DoNotOptimize(measure_text(font, "Good night, little one"));
}
BENCHMARK(measure_a_text)->Unit(benchmark::kNanosecond);

// A clock or a score: a text that was never seen before.
void draw_a_new_text(benchmark::State& state) {
    DrawList list;
    int score = 0;
    for (auto _ : state) {
        list.clear();
        draw_glyphs(list, std::to_string(1000000 + score++), {.weight = 700, .px = 24, .colour = "#4A2E2B"}, {});
    }
}
BENCHMARK(draw_a_new_text)->Unit(benchmark::kMicrosecond);

// ---- the GPU's side: until the last pixel is there ----

void wait_for_gpu() {
    if (const TexturePtr dot = render_texture({}, 1, 1)) read_back(*dot);
}

void gpu(benchmark::State& state, const DrawList& list) {
    if (!open_window({.offscreen = true})) return state.SkipWithError("no GPU");
    const DrawList* const lists[] = {&list};
    auto frame = [&] {
        render_frame(lists, "#F6E3D3");
        wait_for_gpu();
    };
    for (int i = 0; i < 4; i++) frame();  // programs are built and buffers grow
    for (auto _ : state) frame();
    state.counters["draw_calls"] = last_frame_cost().draw_calls;
    close_window();
}
void gpu_empty_frame(benchmark::State& state) { gpu(state, {}); }
BENCHMARK(gpu_empty_frame)->Unit(benchmark::kMicrosecond)->UseRealTime();
void gpu_200_lists(benchmark::State& state) { gpu(state, scene()); }
BENCHMARK(gpu_200_lists)->Unit(benchmark::kMicrosecond)->UseRealTime();

void gpu_blur(benchmark::State& state) {
    DrawList list;
    list.commands.push_back(DrawList::Group{.mode = DrawList::Group::blur, .sigma = double(state.range(0)), .bounds = {100, 300, 300, 200}});
    list.commands.push_back(DrawList::Stored{blob(90, "#4A2E2B"), Transform::translation(250, 400)});
    list.commands.push_back(DrawList::End{});
    gpu(state, list);
}
BENCHMARK(gpu_blur)->Arg(2)->Arg(12)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace tuft
