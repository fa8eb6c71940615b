// What a thousand shapes cost, from the first call to the finished commands: live, with every tenth under a circular clip, and as pictures;
// and a large recorded plan, panned and zoomed.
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
#include "canvas/tiles.h"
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
    Vec2 at;
    double w = 0, h = 0, r = 0;  // half sizes; the corner's radius or the line's width
    std::array<Vec2, 18> points;
    Colour first, second;
    enum Paint : uint8_t { plain, linear, radial } paint = plain;
};

std::vector<Shape> make_scene() {
    Mulberry32 rnd{1};
    std::vector<Shape> shapes(1000);
    for (int i = 0; i < 1000; i++) {
        Shape& s = shapes[size_t(i)];
        s.at.x = W * rnd();
        s.at.y = H * rnd();
        if (i < 400) {
            s.w = s.h = 3 + 37 * rnd();
        } else if (i < 600) {
            s.kind = Shape::box;
            s.w = (10 + 110 * rnd()) / 2;
            s.h = (10 + 110 * rnd()) / 2;
            s.r = std::min(20 * rnd(), std::min(s.w, s.h));
        } else if (i < 850) {
            s.kind = Shape::blob;
            s.w = s.h = 10 + 40 * rnd();
            for (int k = 0; k < 18; k++) {
                const double far = s.w * (0.7 + 0.6 * rnd()), angle = k * PI / 9;
                s.points[size_t(k)] = {far * std::cos(angle), far * std::sin(angle)};
            }
        } else {
            s.kind = Shape::line;
            s.r = 1 + 5 * rnd();
            for (int k = 0; k < 3; k++) {
                s.points[size_t(k)].x = 200 * (rnd() - 0.5);
                s.points[size_t(k)].y = 200 * (rnd() - 0.5);
            }
        }
        auto colour = [&] {
            const double r = std::floor(256 * rnd()), g = std::floor(256 * rnd()), b = std::floor(256 * rnd());
            return Colour(float(r / 255), float(g / 255), float(b / 255), i % 3 == 0 ? 128 / 255.0f : 1);
        };
        s.first = colour();
        s.second = colour();
        const int every = s.kind == Shape::blob ? 5 : 4;
        if (s.kind != Shape::line && i % every == 0) s.paint = i / every % 2 == 0 ? Shape::linear : Shape::radial;
    }
    for (int i = 999; i > 0; i--) std::swap(shapes[size_t(i)], shapes[size_t((i + 1) * rnd())]);
    return shapes;
}

void draw(Ctx& c, const Shape& s, double shift) {
    const double x = s.at.x + shift, y = s.at.y;
    c.beginPath();
    switch (s.kind) {
        case Shape::circle: c.arc(x, y, s.w, 0, TAU); break;
        case Shape::box: c.roundRect(x - s.w, y - s.h, 2 * s.w, 2 * s.h, s.r); break;
        case Shape::blob:
            c.moveTo(x + s.points[0].x, y + s.points[0].y);
            for (size_t k = 1; k < 18; k += 3) {
                const Vec2 a = s.points[k], b = s.points[k + 1], e = s.points[(k + 2) % 18];
                c.bezierCurveTo(x + a.x, y + a.y, x + b.x, y + b.y, x + e.x, y + e.y);
            }
            c.closePath();
            break;
        case Shape::line:
            c.moveTo(x, y);
            c.bezierCurveTo(x + s.points[0].x, y + s.points[0].y, x + s.points[1].x, y + s.points[1].y, x + s.points[2].x, y + s.points[2].y);
            c.strokeStyle = s.first;
            c.lineWidth = s.r;
            c.lineCap = Cap::round;
            return c.stroke();
    }
    if (s.paint == Shape::plain) {
        c.fillStyle = s.first;
    } else {
        auto g = s.paint == Shape::linear ? c.createLinearGradient(x - s.w, y - s.h, x + s.w, y + s.h)
                                          : c.createRadialGradient(x, y, 0, x, y, std::max(s.w, s.h));
        g.addColorStop(0, s.first);
        g.addColorStop(1, s.second);
        c.fillStyle = g;
    }
    c.fill();
}

double shift_of(int frame) { return std::abs(frame % 64 - 32) - 16; }

void ground(Ctx& c) {
    c.begin(1);
    c.fillStyle = Colour(1, 1, 1);
    c.fillRect(0, 0, W, H);
}

// Runs frames, and tells what the last one came to. The GPU's part is drawn once, outside the clock.
template <class Frame>
void measure(benchmark::State& state, Ctx& c, Frame&& frame) {
    int number = 0;
    for (; number < 128; number++) frame(number);
    const size_t before = allocations;
    int frames = 0;
    for (auto _ : state) {
        frame(number++);
        frames++;
    }
    state.counters["allocations"] = double(allocations - before) / frames;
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

void live(benchmark::State& state) {
    Ctx c;
    measure(state, c, [&](int number) {
        ground(c);
        for (const Shape& s : scene()) draw(c, s, shift_of(number));
        c.end();
    });
}

void clipped(benchmark::State& state) {
    Ctx c;
    measure(state, c, [&](int number) {
        ground(c);
        int i = 0;
        for (const Shape& s : scene()) {
            if (i++ % 10) {
                draw(c, s, shift_of(number));
                continue;
            }
            const auto kept = c.scoped_save();
            c.beginPath();
            c.arc(s.at.x + shift_of(number) + 8, s.at.y, 25, 0, TAU);
            c.clip();
            draw(c, s, shift_of(number));
        }
        c.end();
    });
}

void pictures(benchmark::State& state) {
    Ctx c;
    std::vector<Picture> all;
    c.begin(1);
    for (const Shape& s : scene()) all.push_back(c.record([&](Ctx& r) { draw(r, s, 0); }));
    measure(state, c, [&](int number) {
        ground(c);
        for (const Picture& picture : all) c.drawImage(picture, shift_of(number), 0);
        c.end();
    });
}

// A plan of 3,000 shapes, larger than the screen, recorded once.
Picture make_plan(Ctx& c) {
    c.begin(1);
    return c.record([&](Ctx& r) {
        for (int k = 0; k < 3; k++) {
            r.setTransform(Transform::translation(k * 200, k * 150));
            for (const Shape& s : scene()) draw(r, s, 0);
        }
    });
}

void large_plan(benchmark::State& state) {
    Ctx c;
    const Picture plan = make_plan(c);
    measure(state, c, [&](int number) {
        ground(c);
        c.translate(shift_of(number), 0);
        c.scale(1 + number % 64 / 100.0);
        c.drawImage(plan);
        c.end();
    });
}

// The same up to the finished pixels, from its buffer and through tiles.
void plan_to_pixels(benchmark::State& state) {
    Ctx c;
    c.set_view(W, H);
    const Picture plan = make_plan(c);
    Tiles tiles;
    int number = 0;
    auto frame = [&] {
        ground(c);
        const double scale = 1 + number % 64 / 100.0;
        const Transform place = Transform::translation(shift_of(number), 0) * Transform::scaling(scale);
        number++;
        if (!state.range(0) || !tiles.draw(c, {&plan, 1}, 1, place)) {
            c.transform(place);
            c.drawImage(plan);
        }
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
BENCHMARK(plan_to_pixels)->ArgName("tiles")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// The scene is the same wherever it is measured: these are its marks.
bool right_scene() {
    int paints[3] = {}, half = 0;
    for (const Shape& s : scene()) {
        paints[s.paint]++;
        half += s.first.a < 1;
    }
    const Shape& first = scene()[0];
    std::printf("first: %s at (%.3f, %.3f), radius %.3f; %d plain, %d linear, %d radial, %d half transparent\n",
                first.kind == Shape::circle ? "a circle" : "no circle", first.at.x, first.at.y, first.w, paints[0], paints[1], paints[2], half);
    return first.kind == Shape::circle && std::abs(first.at.x - 386.556) < 1e-3 && std::abs(first.at.y - 379.073) < 1e-3 &&
           std::abs(first.w - 9.096) < 1e-3 && paints[0] == 800 && paints[1] == 100 && paints[2] == 100 && half == 334;
}

}  // namespace
}  // namespace tuft

int main(int argc, char** argv) {
    // A software GPU's buffers would otherwise go back to the system, and come again, in every frame.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    mallopt(M_TOP_PAD, 64 << 20);
    mallopt(M_MMAP_THRESHOLD, 1 << 30);
    if (!tuft::right_scene()) {
        std::fprintf(stderr, "This is not the scene that the figures are about.\n");
        return 1;
    }
    if (!tuft::open_window({.w = 540, .h = 960, .offscreen = true})) return 1;
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    tuft::close_window();
}
