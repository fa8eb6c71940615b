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
constexpr Colour WHITE(1, 1, 1);

constexpr int BLOB_POINTS = 18;

struct Shape {
    enum Kind : uint8_t { circle, box, blob, line } kind = circle;
    Vec2 centre;
    double half_w = 0, half_h = 0;
    double corner_radius = 0;     // only for boxes
    double line_width = 0;        // only for lines
    // Control points, relative to the centre. A blob uses all of them, and a line only the first three.
    std::array<Vec2, BLOB_POINTS> points;
    Colour first_colour, second_colour;
    enum Paint : uint8_t { plain, linear, radial } paint = plain;
};

// ---- the scene; it looks different if the order of the random draws changes ----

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
    for (int k = 0; k < BLOB_POINTS; k++) {
        const double radius = s.half_w * (0.7 + 0.6 * random()), angle = k * TAU / BLOB_POINTS;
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

// Returns a gradient for every fourth circle and box, and for every fifth blob. Linear and radial gradients alternate.
Shape::Paint paint_for(Shape::Kind kind, int index) {
    const int interval = kind == Shape::blob ? 5 : 4;
    const bool has_gradient = kind != Shape::line && index % interval == 0;
    if (!has_gradient) return Shape::plain;
    return index / interval % 2 == 0 ? Shape::linear : Shape::radial;
}

// Returns shapes of all kinds in a shuffled order. They are the same in every run.
std::vector<Shape> make_scene() {
    constexpr int CIRCLES = 400, BOXES = 200, BLOBS = 250, LINES = 150;
    constexpr int ALL = CIRCLES + BOXES + BLOBS + LINES;
    constexpr float HALF_TRANSPARENT = 128 / 255.0f;
    Mulberry32 random{1};
    std::vector<Shape> shapes(ALL);
    for (int i = 0; i < ALL; i++) {
        Shape& s = shapes[size_t(i)];
        s.centre.x = VIEW_WIDTH * random();
        s.centre.y = VIEW_HEIGHT * random();
        if (i < CIRCLES) make_circle(s, random);
        else if (i < CIRCLES + BOXES) make_box(s, random);
        else if (i < CIRCLES + BOXES + BLOBS) make_blob(s, random);
        else make_line(s, random);
        const float alpha = i % 3 == 0 ? HALF_TRANSPARENT : 1;
        s.first_colour = random_colour(random, alpha);
        s.second_colour = random_colour(random, alpha);
        s.paint = paint_for(s.kind, i);
    }
    for (int i = ALL - 1; i > 0; i--) {
        const auto random_index = size_t((i + 1) * random());
        std::swap(shapes[size_t(i)], shapes[random_index]);
    }
    return shapes;
}

// ---- drawing ----

void trace_blob(Ctx& c, const Shape& s, double x, double y) {
    c.moveTo(x + s.points[0].x, y + s.points[0].y);
    for (size_t k = 1; k < BLOB_POINTS; k += 3) {
        const Vec2 control1 = s.points[k], control2 = s.points[k + 1], end = s.points[(k + 2) % BLOB_POINTS];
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

void draw_shape(Ctx& c, const Shape& s, double shift_x = 0) {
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

// Returns how far to the right the scene is shifted in a frame. The scene swings between 16 and −16 units.
double shift_in_frame(int frame) { return std::abs(frame % 64 - 32) - 16; }

void begin_white_frame(Ctx& c) {
    c.begin(1);
    c.fillStyle = WHITE;
    c.fillRect(0, 0, VIEW_WIDTH, VIEW_HEIGHT);
}

// Measures draw_frame(frame), where `frame` is the number of the frame. The first frames aren't measured, because they
// fill the caches. The counters are the allocations per frame, and the draw calls and vertices of the last frame.
template <class DrawFrame>
void measure(benchmark::State& state, Ctx& c, DrawFrame&& draw_frame) {
    constexpr int WARM_UP_FRAMES = 128;
    for (int frame = 0; frame < WARM_UP_FRAMES; frame++) draw_frame(frame);
    const size_t allocations_before = allocations;
    int measured_frames = 0;
    for (auto _ : state) {
        draw_frame(WARM_UP_FRAMES + measured_frames);
        measured_frames++;
    }
    state.counters["allocations"] = double(allocations - allocations_before) / measured_frames;
    const DrawList* lists[] = {&c.commands()};
    render_frame(lists, WHITE);  // counts the draw calls and vertices
    const FrameCost cost = last_frame_cost();
    state.counters["draw_calls"] = cost.draw_calls;
    state.counters["vertices"] = cost.vertices;
}

// Measures drawing every shape directly.
void shapes(benchmark::State& state) {
    Ctx c;
    measure(state, c, [&](int frame) {
        begin_white_frame(c);
        for (const Shape& s : scene()) draw_shape(c, s, shift_in_frame(frame));
        c.end();
    });
}
BENCHMARK(shapes)->Unit(benchmark::kMicrosecond);

// Draws a shape, but only the part of it that is inside a circle.
void draw_clipped_shape(Ctx& c, const Shape& s, double shift_x) {
    constexpr double CIRCLE_RADIUS = 25;
    const double circle_x = s.centre.x + shift_x + 8;  // not the shape's centre, so that the circle cuts the shape
    const auto kept = c.scoped_save();
    c.beginPath();
    c.arc(circle_x, s.centre.y, CIRCLE_RADIUS, 0, TAU);
    c.clip();
    draw_shape(c, s, shift_x);
}

// Measures drawing every shape directly. Every tenth shape is clipped to a circle.
void clipped_shapes(benchmark::State& state) {
    Ctx c;
    measure(state, c, [&](int frame) {
        begin_white_frame(c);
        for (size_t i = 0; i < scene().size(); i++) {
            const bool is_clipped = i % 10 == 0;
            if (is_clipped) draw_clipped_shape(c, scene()[i], shift_in_frame(frame));
            else draw_shape(c, scene()[i], shift_in_frame(frame));
        }
        c.end();
    });
}
BENCHMARK(clipped_shapes)->Unit(benchmark::kMicrosecond);

// Measures drawing every shape from a picture of its own, which was recorded before the measurement.
void pictures(benchmark::State& state) {
    Ctx c;
    std::vector<Picture> all;
    c.begin(1);
    for (const Shape& s : scene()) all.push_back(c.record([&](Ctx& recorder) { draw_shape(recorder, s); }));
    measure(state, c, [&](int frame) {
        begin_white_frame(c);
        for (const Picture& picture : all) c.drawImage(picture, shift_in_frame(frame), 0);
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
            for (const Shape& s : scene()) draw_shape(recorder, s);
        }
    });
}

// Draws the large picture. Its position and size change from frame to frame.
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
    measure(state, c, [&](int frame) { draw_large_picture(c, picture, frame); });
}
BENCHMARK(large_picture)->Unit(benchmark::kMicrosecond);

// Measures drawing the large picture, rendering it and reading the pixels back.
void pixels_of_large_picture(benchmark::State& state) {
    constexpr int WARM_UP_FRAMES = 10;
    Ctx c;
    const Picture picture = record_large_picture(c);
    int frame = 0;
    const auto next_frame = [&] {
        draw_large_picture(c, picture, frame);
        frame++;
        const DrawList* lists[] = {&c.commands()};
        render_frame(lists, WHITE);
        benchmark::DoNotOptimize(screenshot());
    };
    for (int i = 0; i < WARM_UP_FRAMES; i++) next_frame();
    for (auto _ : state) next_frame();
}
BENCHMARK(pixels_of_large_picture)->Unit(benchmark::kMillisecond);

// ---- checking that the scene is the same on every machine ----

struct PaintCounts {
    int plain = 0, linear = 0, radial = 0;
    int half_transparent = 0;  // shapes of any paint
};
PaintCounts count_paints() {
    PaintCounts counts;
    for (const Shape& s : scene()) {
        counts.plain += s.paint == Shape::plain;
        counts.linear += s.paint == Shape::linear;
        counts.radial += s.paint == Shape::radial;
        counts.half_transparent += s.first_colour.a < 1;
    }
    return counts;
}

// Prints a few properties of the scene, and returns whether they are as expected. Results from different machines and
// versions can only be compared if the scene is the same.
bool check_scene() {
    const PaintCounts counts = count_paints();
    const Shape& first = scene()[0];
    const bool is_circle = first.kind == Shape::circle;
    std::printf("first: %s at (%.3f, %.3f), radius %.3f; %d plain, %d linear, %d radial, %d half transparent\n",
                is_circle ? "a circle" : "no circle", first.centre.x, first.centre.y, first.half_w, counts.plain,
                counts.linear, counts.radial, counts.half_transparent);
    const auto is_near = [](double a, double b) { return std::abs(a - b) < 1e-3; };
    const bool is_first_expected = is_circle && is_near(first.centre.x, 386.556) &&
                                   is_near(first.centre.y, 379.073) && is_near(first.half_w, 9.096);
    return is_first_expected && counts.plain == 800 && counts.linear == 100 && counts.radial == 100 &&
           counts.half_transparent == 334;
}

// Makes the program keep freed memory. Otherwise, when software draws the pixels, it would return large buffers to the
// operating system in every frame, and that takes time.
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
