// Measures what the renderer and text cost in each frame. The benchmarks whose names begin with "gpu" include drawing
// the pixels. Without a GPU, software draws them. The other benchmarks only prepare the draw lists.
#include <benchmark/benchmark.h>

#include <cmath>

#include "platform/atlas.h"
#include "platform/renderer.h"
#include "platform/text.h"
#include "platform/window.h"

namespace tuft {
namespace {

constexpr Colour GROUND = "#F6E3D3", INK = "#4A2E2B";

// ---- a scene of discs ----

constexpr uint32_t DISC_POINTS = 60;  // on each of a disc's two rings

void add_ring(DrawList& list, double radius, uint32_t colour) {
    const AtlasRegion white = white_region();
    for (uint32_t i = 0; i < DISC_POINTS; i++) {
        const double angle = TAU * i / DISC_POINTS;
        const float x = float(radius * std::cos(angle)), y = float(radius * std::sin(angle));
        list.vertices.push_back({x, y, white.u0, white.v0, colour});
    }
}

void add_triangle(DrawList& list, uint32_t a, uint32_t b, uint32_t c) {
    for (const uint32_t index : {a, b, c}) list.indices.push_back(index);
}

// Returns a disc with a soft edge, which is a pixel wide. The disc has about as many triangles as a limb or a leaf has
// in the game.
std::shared_ptr<const StoredList> make_disc(double radius, Colour colour) {
    constexpr uint32_t INNER_TRIANGLES = DISC_POINTS - 2, EDGE_TRIANGLES = 2 * DISC_POINTS, TRANSPARENT = 0;
    auto disc = std::make_shared<StoredList>();
    DrawList& list = disc->list;
    add_ring(list, radius, pack_premultiplied(colour));
    add_ring(list, radius + 1, TRANSPARENT);
    list.draw_next_indices(3 * (INNER_TRIANGLES + EDGE_TRIANGLES));
    for (uint32_t i = 1; i + 1 < DISC_POINTS; i++) add_triangle(list, 0, i, i + 1);
    for (uint32_t i = 0; i < DISC_POINTS; i++) {
        const uint32_t next = (i + 1) % DISC_POINTS;
        const uint32_t outer = DISC_POINTS + i, next_outer = DISC_POINTS + next;
        add_triangle(list, i, next, outer);
        add_triangle(list, next, next_outer, outer);
    }
    disc->bounds = Rect{-radius, -radius, 2 * radius, 2 * radius}.expanded(1);
    return disc;
}

// Returns a draw list with 200 discs. Each disc is moved and turned, like the parts of the game's figures.
DrawList make_scene() {
    DrawList list;
    for (int i = 0; i < 200; i++) {
        const auto disc = make_disc(12 + i % 9, Colour(0.5f, 0.4f, float(i) / 200));
        const int column = i % 20, row = i / 20;
        const Transform place = Transform::translation(20 + column * 26, 40 + row * 90);
        const Transform turn = Transform::rotation(i * 0.1);
        list.commands.push_back(DrawList::Stored{disc, place * turn});
    }
    return list;
}

// Measures preparing 200 recorded discs for the GPU.
void prepare_200_discs(benchmark::State& state) {
    const DrawList list = make_scene();
    const DrawList* const lists[] = {&list};
    for (auto _ : state) render_frame(lists, GROUND);
    state.counters["vertices"] = last_frame_cost().vertices;
}
BENCHMARK(prepare_200_discs)->Unit(benchmark::kMicrosecond);

// ---- text ----

constexpr const char* LABELS[] = {"Play",    "Wake the Fip",           "★ 12",   "Sofa nap",
                                  "Level 7", "Good night, little one", "→ next", "3 snacks left"};

// Measures drawing 60 labels in different sizes and weights. After the first frame, the labels are in a cache.
void draw_60_labels(benchmark::State& state) {
    DrawList list;
    for (auto _ : state) {
        list.clear();
        for (int i = 0; i < 60; i++) {
            const int weight = 600 + 100 * (i % 3), size = 18 + 4 * (i % 4);
            const Transform to_pixels = Transform::translation(10, 10 + i * 15);
            const GlyphStyle style{.face = Typeface::nunito, .weight = weight, .px = size, .colour = INK};
            draw_glyphs(list, LABELS[i % std::size(LABELS)], style, to_pixels);
        }
    }
}
BENCHMARK(draw_60_labels)->Unit(benchmark::kMicrosecond);

// Measures looking up the size of a label that was measured before.
void measure_label(benchmark::State& state) {
    const Font font(18, 700, Typeface::nunito);
    for (auto _ : state) benchmark::DoNotOptimize(measure_text(font, "Good night, little one"));
}
BENCHMARK(measure_label)->Unit(benchmark::kNanosecond);

// Measures drawing text that isn't in the cache yet, such as a score that rises in each frame.
void draw_new_score(benchmark::State& state) {
    DrawList list;
    int score = 1'000'000;
    for (auto _ : state) {
        list.clear();
        const Transform unmoved;
        draw_glyphs(list, std::to_string(score), {.weight = 700, .px = 24, .colour = INK}, unmoved);
        score++;
    }
}
BENCHMARK(draw_new_score)->Unit(benchmark::kMicrosecond);

// ---- whole frames, until the GPU has drawn the last pixel ----

// Reads back a pixel, which is only possible once the GPU has drawn everything before it.
void wait_for_gpu() {
    if (const TexturePtr pixel = render_texture({}, 1, 1)) read_back(*pixel);
}

void measure_gpu(benchmark::State& state, const DrawList& list) {
    constexpr int WARM_UP_FRAMES = 4;  // compile shaders and allocate buffers
    if (!open_window({.offscreen = true})) return state.SkipWithError("no GPU");
    const DrawList* const lists[] = {&list};
    const auto next_frame = [&] {
        render_frame(lists, GROUND);
        wait_for_gpu();
    };
    for (int i = 0; i < WARM_UP_FRAMES; i++) next_frame();
    for (auto _ : state) next_frame();
    state.counters["draw_calls"] = last_frame_cost().draw_calls;
    close_window();
}

void gpu_empty_frame(benchmark::State& state) { measure_gpu(state, {}); }
BENCHMARK(gpu_empty_frame)->Unit(benchmark::kMicrosecond)->UseRealTime();

void gpu_200_discs(benchmark::State& state) { measure_gpu(state, make_scene()); }
BENCHMARK(gpu_200_discs)->Unit(benchmark::kMicrosecond)->UseRealTime();

// Measures a blurred disc. The argument is the strength of the blur, in pixels.
void gpu_blur(benchmark::State& state) {
    const double sigma = double(state.range(0));
    DrawList list;
    const Rect around_disc{100, 300, 300, 200};
    list.commands.push_back(DrawList::Group{.mode = DrawList::Group::blur, .sigma = sigma, .bounds = around_disc});
    list.commands.push_back(DrawList::Stored{make_disc(90, INK), Transform::translation(250, 400)});
    list.commands.push_back(DrawList::End{});
    measure_gpu(state, list);
}
BENCHMARK(gpu_blur)->ArgName("sigma")->Arg(2)->Arg(12)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace tuft
