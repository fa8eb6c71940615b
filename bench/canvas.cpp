// Measures how long it takes to turn drawing calls into commands for the renderer. The scene has a thousand shapes,
// which move a little in each frame.
#include <benchmark/benchmark.h>

#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <malloc.h>
#include <new>
#include <vector>

#include "base/random.h"
#include "canvas/ctx.h"
#include "platform/renderer.h"
#include "platform/window.h"

// Counts all allocations of the program.
static size_t allocations = 0;
[[gnu::noinline]] void* operator new(size_t size) {
    allocations++;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace tuft {
namespace {

constexpr double VIEW_WIDTH = 540, VIEW_HEIGHT = 960;

struct Shape {
    enum Kind : uint8_t { circle, box, blob, line } kind = circle;
    Vec2 centre;
    double half_w = 0, half_h = 0;
    double corner_radius = 0;     // only for boxes
    double line_width = 0;        // only for lines
    std::array<Vec2, 18> points;  // control points of a blob or a line, relative to the centre
    Colour first_colour, second_colour;
    enum Paint : uint8_t { plain, linear, radial } paint = plain;
};

// ---- the scene; the order of the random numbers decides how it looks ----

void make_circle(Shape& s, Mulberry32& random) { s.half_w = s.half_h = 3 + 37 * random(); }

void make_box(Shape& s, Mulberry32& random) {
    s.kind = Shape::box;
    s.half_w = (10 + 110 * random()) / 2;
    s.half_h = (10 + 110 * random()) / 2;
    s.corner_radius = std::min(20 * random(), std::min(s.half_w, s.half_h));
}

void make_blob(Shape& s, Mulberry32& random) {
    s.kind = Shape::blob;
    s.half_w = s.half_h = 10 + 40 * random();
    for (int k = 0; k < 18; k++) {
        const double radius = s.half_w * (0.7 + 0.6 * random()), angle = k * PI / 9;
        s.points[size_t(k)] = {radius * std::cos(angle), radius * std::sin(angle)};
    }
}

void make_line(Shape& s, Mulberry32& random) {
    s.kind = Shape::line;
    s.line_width = 1 + 5 * random();
    for (int k = 0; k < 3; k++) {
        s.points[size_t(k)].x = 200 * (random() - 0.5);
        s.points[size_t(k)].y = 200 * (random() - 0.5);
    }
}

Colour random_colour(Mulberry32& random, float alpha) {
    const double r = std::floor(256 * random()), g = std::floor(256 * random()), b = std::floor(256 * random());
    return Colour(float(r / 255), float(g / 255), float(b / 255), alpha);
}

// Every fourth circle and box, and every fifth blob, has a gradient. Linear and radial gradients take turns.
Shape::Paint paint_for(Shape::Kind kind, int index) {
    const int interval = kind == Shape::blob ? 5 : 4;
    const bool has_gradient = kind != Shape::line && index % interval == 0;
    if (!has_gradient) return Shape::plain;
    return index / interval % 2 == 0 ? Shape::linear : Shape::radial;
}

// Always returns the same shapes: 400 circles, 200 boxes, 250 blobs and 150 lines, in a shuffled order.
std::vector<Shape> make_scene() {
    Mulberry32 random{1};
    std::vector<Shape> shapes(1000);
    for (int i = 0; i < 1000; i++) {
        Shape& s = shapes[size_t(i)];
        s.centre.x = VIEW_WIDTH * random();
        s.centre.y = VIEW_HEIGHT * random();
        if (i < 400) make_circle(s, random);
        else if (i < 600) make_box(s, random);
        else if (i < 850) make_blob(s, random);
        else make_line(s, random);
        const float alpha = i % 3 == 0 ? 128 / 255.0f : 1;
        s.first_colour = random_colour(random, alpha);
        s.second_colour = random_colour(random, alpha);
        s.paint = paint_for(s.kind, i);
    }
    for (int i = 999; i > 0; i--) std::swap(shapes[size_t(i)], shapes[size_t((i + 1) * random())]);
    return shapes;
}

// ---- drawing ----

void trace_blob(Ctx& c, const Shape& s, double x, double y) {
    c.moveTo(x + s.points[0].x, y + s.points[0].y);
    for (size_t k = 1; k < 18; k += 3) {
        const Vec2 control1 = s.points[k], control2 = s.points[k + 1], end = s.points[(k + 2) % 18];
        c.bezierCurveTo(x + control1.x, y + control1.y, x + control2.x, y + control2.y, x + end.x, y + end.y);
    }
    c.closePath();
}

void stroke_curve(Ctx& c, const Shape& s, double x, double y) {
    const Vec2 control1 = s.points[0], control2 = s.points[1], end = s.points[2];
    c.moveTo(x, y);
    c.bezierCurveTo(x + control1.x, y + control1.y, x + control2.x, y + control2.y, x + end.x, y + end.y);
    c.strokeStyle = s.first_colour;
    c.lineWidth = s.line_width;
    c.lineCap = Cap::round;
    c.stroke();
}

Paint gradient_of(const Ctx& c, const Shape& s, double x, double y) {
    CanvasGradient gradient = s.paint == Shape::linear
                                  ? c.createLinearGradient(x - s.half_w, y - s.half_h, x + s.half_w, y + s.half_h)
                                  : c.createRadialGradient(x, y, 0, x, y, std::max(s.half_w, s.half_h));
    gradient.addColorStop(0, s.first_colour);
    gradient.addColorStop(1, s.second_colour);
    return gradient;
}

void draw_shape(Ctx& c, const Shape& s, double shift_x) {
    const double x = s.centre.x + shift_x, y = s.centre.y;
    c.beginPath();
    switch (s.kind) {
        case Shape::circle: c.arc(x, y, s.half_w, 0, TAU); break;
        case Shape::box: c.roundRect(x - s.half_w, y - s.half_h, 2 * s.half_w, 2 * s.half_h, s.corner_radius); break;
        case Shape::blob: trace_blob(c, s, x, y); break;
        case Shape::line: return stroke_curve(c, s, x, y);
    }
    if (s.paint == Shape::plain) c.fillStyle = s.first_colour;
    else c.fillStyle = gradient_of(c, s, x, y);
    c.fill();
}

const std::vector<Shape>& scene() {
    static const std::vector<Shape> shapes = make_scene();
    return shapes;
}

// ---- frames ----

// Returns how far to the right the scene is drawn in a frame. It moves to and fro between −16 and 16 units.
double shift_in_frame(int frame) { return std::abs(frame % 64 - 32) - 16; }

void begin_white_frame(Ctx& c) {
    c.begin(1);
    c.fillStyle = Colour(1, 1, 1);
    c.fillRect(0, 0, VIEW_WIDTH, VIEW_HEIGHT);
}

// Measures draw_frame(number), after some frames to warm up. The counters are the allocations per frame, and the draw
// calls and vertices of the last frame. That frame is rendered to count them, after the measurement.
template <class DrawFrame>
void measure(benchmark::State& state, Ctx& c, DrawFrame&& draw_frame) {
    constexpr int WARM_UP_FRAMES = 128;
    for (int number = 0; number < WARM_UP_FRAMES; number++) draw_frame(number);
    const size_t allocations_before = allocations;
    int frames = 0;
    for (auto _ : state) {
        draw_frame(WARM_UP_FRAMES + frames);
        frames++;
    }
    state.counters["allocations"] = double(allocations - allocations_before) / frames;
    const DrawList* lists[] = {&c.commands()};
    render_frame(lists, {1, 1, 1});
    const FrameCost cost = last_frame_cost();
    state.counters["draw_calls"] = cost.draw_calls;
    state.counters["vertices"] = cost.vertices;
}

// Measures drawing every shape directly.
void shapes(benchmark::State& state) {
    Ctx c;
    measure(state, c, [&](int number) {
        begin_white_frame(c);
        for (const Shape& s : scene()) draw_shape(c, s, shift_in_frame(number));
        c.end();
    });
}
BENCHMARK(shapes)->Unit(benchmark::kMicrosecond);

// Draws a shape, but only the part of it that is inside a circle.
void draw_clipped_shape(Ctx& c, const Shape& s, double shift_x) {
    const auto kept = c.scoped_save();
    c.beginPath();
    c.arc(s.centre.x + shift_x + 8, s.centre.y, 25, 0, TAU);
    c.clip();
    draw_shape(c, s, shift_x);
}

// Measures drawing every shape directly, every tenth one clipped to a circle.
void clipped_shapes(benchmark::State& state) {
    Ctx c;
    measure(state, c, [&](int number) {
        begin_white_frame(c);
        for (size_t i = 0; i < scene().size(); i++) {
            const bool is_clipped = i % 10 == 0;
            if (is_clipped) draw_clipped_shape(c, scene()[i], shift_in_frame(number));
            else draw_shape(c, scene()[i], shift_in_frame(number));
        }
        c.end();
    });
}
BENCHMARK(clipped_shapes)->Unit(benchmark::kMicrosecond);

// Measures drawing every shape as a picture that was recorded before.
void pictures(benchmark::State& state) {
    Ctx c;
    std::vector<Picture> all;
    c.begin(1);
    for (const Shape& s : scene()) all.push_back(c.record([&](Ctx& recorder) { draw_shape(recorder, s, 0); }));
    measure(state, c, [&](int number) {
        begin_white_frame(c);
        for (const Picture& picture : all) c.drawImage(picture, shift_in_frame(number), 0);
        c.end();
    });
}
BENCHMARK(pictures)->Unit(benchmark::kMicrosecond);

// ---- a picture with three copies of the scene, on an area larger than the view ----

Picture record_large_picture(Ctx& c) {
    c.begin(1);
    return c.record([&](Ctx& recorder) {
        for (int copy = 0; copy < 3; copy++) {
            recorder.setTransform(Transform::translation(copy * 200, copy * 150));
            for (const Shape& s : scene()) draw_shape(recorder, s, 0);
        }
    });
}

// Draws the picture with a different shift and zoom in each frame.
void draw_large_picture(Ctx& c, const Picture& picture, int frame) {
    const double zoom = 1 + frame % 64 / 100.0;
    begin_white_frame(c);
    c.translate(shift_in_frame(frame), 0);
    c.scale(zoom);
    c.drawImage(picture);
    c.end();
}

// Measures drawing the large picture.
void large_picture(benchmark::State& state) {
    Ctx c;
    const Picture picture = record_large_picture(c);
    measure(state, c, [&](int number) { draw_large_picture(c, picture, number); });
}
BENCHMARK(large_picture)->Unit(benchmark::kMicrosecond);

// Measures drawing the large picture, rendering it and reading the pixels back.
void pixels_of_large_picture(benchmark::State& state) {
    constexpr int WARM_UP_FRAMES = 10;
    Ctx c;
    const Picture picture = record_large_picture(c);
    int number = 0;
    const auto next_frame = [&] {
        draw_large_picture(c, picture, number);
        number++;
        const DrawList* lists[] = {&c.commands()};
        render_frame(lists, {1, 1, 1});
        benchmark::DoNotOptimize(screenshot());
    };
    for (int i = 0; i < WARM_UP_FRAMES; i++) next_frame();
    for (auto _ : state) next_frame();
}
BENCHMARK(pixels_of_large_picture)->Unit(benchmark::kMillisecond);

// ---- is the scene the same everywhere? ----

struct PaintCounts {
    int plain = 0, linear = 0, radial = 0;
    int translucent = 0;  // shapes of any paint that are half transparent
};
PaintCounts count_paints() {
    PaintCounts counts;
    for (const Shape& s : scene()) {
        counts.plain += s.paint == Shape::plain;
        counts.linear += s.paint == Shape::linear;
        counts.radial += s.paint == Shape::radial;
        counts.translucent += s.first_colour.a < 1;
    }
    return counts;
}

// Prints a few properties of the scene, and returns whether they are as expected. If so, results from different
// machines and versions can be compared.
bool check_scene() {
    const PaintCounts counts = count_paints();
    const Shape& first = scene()[0];
    const bool is_circle = first.kind == Shape::circle;
    std::printf("first: %s at (%.3f, %.3f), radius %.3f; %d plain, %d linear, %d radial, %d half transparent\n",
                is_circle ? "a circle" : "no circle", first.centre.x, first.centre.y, first.half_w, counts.plain,
                counts.linear, counts.radial, counts.translucent);
    const auto is_near = [](double a, double b) { return std::abs(a - b) < 1e-3; };
    const bool is_first_expected = is_circle && is_near(first.centre.x, 386.556) &&
                                   is_near(first.centre.y, 379.073) && is_near(first.half_w, 9.096);
    return is_first_expected && counts.plain == 800 && counts.linear == 100 && counts.radial == 100 &&
           counts.translucent == 334;
}

// Makes the program keep freed memory. With a software GPU, large buffers would otherwise be returned to the system in
// every frame.
void keep_freed_memory() {
    constexpr int MEGABYTE = 1 << 20;
    mallopt(M_TRIM_THRESHOLD, 1024 * MEGABYTE);
    mallopt(M_TOP_PAD, 64 * MEGABYTE);
    mallopt(M_MMAP_THRESHOLD, 1024 * MEGABYTE);
}

}  // namespace
}  // namespace tuft

int main(int argc, char** argv) {
    tuft::keep_freed_memory();
    if (!tuft::check_scene()) {
        std::fprintf(stderr, "The scene has changed, so its results can't be compared with earlier ones.\n");
        return 1;
    }
    if (!tuft::open_window({.w = 540, .h = 960, .offscreen = true})) return 1;
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    tuft::close_window();
}
