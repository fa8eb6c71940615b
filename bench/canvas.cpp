// Measures how long it takes to turn drawing calls into commands for the renderer. The scene has a thousand shapes.
// It is drawn directly, partly under clips, and as recorded pictures. There is also a large picture that is moved and
// zoomed.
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

constexpr double W = 540, H = 960;

struct Shape {
    enum Kind : uint8_t { circle, box, blob, line } kind = circle;
    Vec2 centre;
    double half_w = 0, half_h = 0;
    double corner_radius = 0;  // only for boxes
    double line_width = 0;     // only for lines
    std::array<Vec2, 18> points;  // control points of a blob or a line, relative to the centre
    Colour first_colour, second_colour;
    enum Paint : uint8_t { plain, linear, radial } paint = plain;
};

// Returns always the same shapes, in a shuffled order.
std::vector<Shape> make_scene() {
    Mulberry32 random{1};
    std::vector<Shape> shapes(1000);
    for (int i = 0; i < 1000; i++) {
        Shape& s = shapes[size_t(i)];
        s.centre.x = W * random();
        s.centre.y = H * random();
        if (i < 400) {
            s.half_w = s.half_h = 3 + 37 * random();
        } else if (i < 600) {
            s.kind = Shape::box;
            s.half_w = (10 + 110 * random()) / 2;
            s.half_h = (10 + 110 * random()) / 2;
            s.corner_radius = std::min(20 * random(), std::min(s.half_w, s.half_h));
        } else if (i < 850) {
            s.kind = Shape::blob;
            s.half_w = s.half_h = 10 + 40 * random();
            for (int k = 0; k < 18; k++) {
                const double radius = s.half_w * (0.7 + 0.6 * random()), angle = k * PI / 9;
                s.points[size_t(k)] = {radius * std::cos(angle), radius * std::sin(angle)};
            }
        } else {
            s.kind = Shape::line;
            s.line_width = 1 + 5 * random();
            for (int k = 0; k < 3; k++) {
                s.points[size_t(k)].x = 200 * (random() - 0.5);
                s.points[size_t(k)].y = 200 * (random() - 0.5);
            }
        }
        const float alpha = i % 3 == 0 ? 128 / 255.0f : 1;
        auto random_colour = [&] {
            const double r = std::floor(256 * random()), g = std::floor(256 * random()), b = std::floor(256 * random());
            return Colour(float(r / 255), float(g / 255), float(b / 255), alpha);
        };
        s.first_colour = random_colour();
        s.second_colour = random_colour();
        // Every fourth circle and box, and every fifth blob, has a gradient.
        const int interval = s.kind == Shape::blob ? 5 : 4;
        const bool has_gradient = s.kind != Shape::line && i % interval == 0;
        if (has_gradient) s.paint = i / interval % 2 == 0 ? Shape::linear : Shape::radial;
    }
    for (int i = 999; i > 0; i--) std::swap(shapes[size_t(i)], shapes[size_t((i + 1) * random())]);
    return shapes;
}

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

void draw(Ctx& c, const Shape& s, double shift_x) {
    const double x = s.centre.x + shift_x, y = s.centre.y;
    c.beginPath();
    switch (s.kind) {
        case Shape::circle: c.arc(x, y, s.half_w, 0, TAU); break;
        case Shape::box: c.roundRect(x - s.half_w, y - s.half_h, 2 * s.half_w, 2 * s.half_h, s.corner_radius); break;
        case Shape::blob: trace_blob(c, s, x, y); break;
        case Shape::line: return stroke_curve(c, s, x, y);
    }
    if (s.paint == Shape::plain) {
        c.fillStyle = s.first_colour;
    } else {
        auto gradient = s.paint == Shape::linear
                            ? c.createLinearGradient(x - s.half_w, y - s.half_h, x + s.half_w, y + s.half_h)
                            : c.createRadialGradient(x, y, 0, x, y, std::max(s.half_w, s.half_h));
        gradient.addColorStop(0, s.first_colour);
        gradient.addColorStop(1, s.second_colour);
        c.fillStyle = gradient;
    }
    c.fill();
}

// Returns by how much the scene is moved in a frame. It goes 16 units to both sides.
double shift_in_frame(int frame) { return std::abs(frame % 64 - 32) - 16; }

void begin_white_frame(Ctx& c) {
    c.begin(1);
    c.fillStyle = Colour(1, 1, 1);
    c.fillRect(0, 0, W, H);
}

// Measures draw_frame(number), after 128 frames to warm up. Afterwards the last frame is rendered once, to report its
// draw calls and vertices.
template <class DrawFrame>
void measure(benchmark::State& state, Ctx& c, DrawFrame&& draw_frame) {
    int number = 0;
    for (; number < 128; number++) draw_frame(number);
    const size_t allocations_before = allocations;
    int frames = 0;
    for (auto _ : state) {
        draw_frame(number++);
        frames++;
    }
    state.counters["allocations"] = double(allocations - allocations_before) / frames;
    const DrawList* lists[] = {&c.commands()};
    render_frame(lists, {1, 1, 1});
    const FrameCost cost = last_frame_cost();
    state.counters["draw_calls"] = cost.draw_calls;
    state.counters["vertices"] = cost.vertices;
}

const std::vector<Shape>& scene() {
    static const std::vector<Shape> shapes = make_scene();
    return shapes;
}

// Draws every shape directly.
void live(benchmark::State& state) {
    Ctx c;
    measure(state, c, [&](int number) {
        begin_white_frame(c);
        for (const Shape& s : scene()) draw(c, s, shift_in_frame(number));
        c.end();
    });
}

// Draws every tenth shape under a circular clip.
void clipped(benchmark::State& state) {
    Ctx c;
    measure(state, c, [&](int number) {
        begin_white_frame(c);
        for (size_t i = 0; i < scene().size(); i++) {
            const Shape& s = scene()[i];
            const bool is_clipped = i % 10 == 0;
            if (!is_clipped) {
                draw(c, s, shift_in_frame(number));
                continue;
            }
            const auto kept = c.scoped_save();
            c.beginPath();
            c.arc(s.centre.x + shift_in_frame(number) + 8, s.centre.y, 25, 0, TAU);
            c.clip();
            draw(c, s, shift_in_frame(number));
        }
        c.end();
    });
}

// Draws every shape from a recorded picture.
void pictures(benchmark::State& state) {
    Ctx c;
    std::vector<Picture> all;
    c.begin(1);
    for (const Shape& s : scene()) all.push_back(c.record([&](Ctx& r) { draw(r, s, 0); }));
    measure(state, c, [&](int number) {
        begin_white_frame(c);
        for (const Picture& picture : all) c.drawImage(picture, shift_in_frame(number), 0);
        c.end();
    });
}

// Records 3,000 shapes on an area larger than the screen.
Picture record_large_picture(Ctx& c) {
    c.begin(1);
    return c.record([&](Ctx& r) {
        for (int k = 0; k < 3; k++) {
            r.setTransform(Transform::translation(k * 200, k * 150));
            for (const Shape& s : scene()) draw(r, s, 0);
        }
    });
}

// Moves and zooms the large picture.
void large_plan(benchmark::State& state) {
    Ctx c;
    const Picture large_picture = record_large_picture(c);
    measure(state, c, [&](int number) {
        begin_white_frame(c);
        c.translate(shift_in_frame(number), 0);
        c.scale(1 + number % 64 / 100.0);
        c.drawImage(large_picture);
        c.end();
    });
}

// Moves and zooms the large picture, and also renders it and reads the pixels back.
void plan_to_pixels(benchmark::State& state) {
    Ctx c;
    const Picture large_picture = record_large_picture(c);
    int number = 0;
    auto frame = [&] {
        begin_white_frame(c);
        c.translate(shift_in_frame(number), 0);
        c.scale(1 + number % 64 / 100.0);
        c.drawImage(large_picture);
        number++;
        c.end();
        const DrawList* lists[] = {&c.commands()};
        render_frame(lists, {1, 1, 1});
        benchmark::DoNotOptimize(screenshot());
    };
    for (int i = 0; i < 10; i++) frame();
    for (auto _ : state) frame();
}

BENCHMARK(live)->Unit(benchmark::kMicrosecond);
BENCHMARK(clipped)->Unit(benchmark::kMicrosecond);
BENCHMARK(pictures)->Unit(benchmark::kMicrosecond);
BENCHMARK(large_plan)->Unit(benchmark::kMicrosecond);
BENCHMARK(plan_to_pixels)->Unit(benchmark::kMillisecond);

// Checks a few properties of the scene, so that results from different machines and versions can be compared.
bool is_expected_scene() {
    int paints[3] = {}, translucent = 0;
    for (const Shape& s : scene()) {
        paints[s.paint]++;
        translucent += s.first_colour.a < 1;
    }
    const Shape& first = scene()[0];
    const bool is_circle = first.kind == Shape::circle;
    std::printf("first: %s at (%.3f, %.3f), radius %.3f; %d plain, %d linear, %d radial, %d half transparent\n",
                is_circle ? "a circle" : "no circle", first.centre.x, first.centre.y, first.half_w, paints[0], paints[1],
                paints[2], translucent);
    const auto is_near = [](double a, double b) { return std::abs(a - b) < 1e-3; };
    return is_circle && is_near(first.centre.x, 386.556) && is_near(first.centre.y, 379.073) &&
           is_near(first.half_w, 9.096) && paints[0] == 800 && paints[1] == 100 && paints[2] == 100 && translucent == 334;
}

}  // namespace
}  // namespace tuft

int main(int argc, char** argv) {
    // Keep freed memory. With a software GPU, large buffers would otherwise be returned to the system in every frame.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    mallopt(M_TOP_PAD, 64 << 20);
    mallopt(M_MMAP_THRESHOLD, 1 << 30);
    if (!tuft::is_expected_scene()) {
        std::fprintf(stderr, "The scene has changed, so its results can't be compared with earlier ones.\n");
        return 1;
    }
    if (!tuft::open_window({.w = 540, .h = 960, .offscreen = true})) return 1;
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    tuft::close_window();
}
