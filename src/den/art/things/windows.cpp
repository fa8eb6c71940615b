#include "den/art/things/windows.h"

#include "art/sky.h"
#include "den/art/shapes.h"

namespace tuft::den {

static constexpr Colour FRAME = "#FFF1F2", ROD = "#C98A6A";
static constexpr double EDGE = 6;  // of the frame around the glass

// In the colours of their stickers.
static constexpr Plumage PLUMAGES[] = {
    {"#B88A62", "#9C7250", "#F2703E"}, BLUE_TIT, {"#D9C8B6", "#A5714C", "#F3EADF"}, {"#5A4E64", "#443A4E", "#766A80"}, {"#C49A6C", "#8E6442", "#F4E2C4"},
};
static_assert(std::size(PLUMAGES) == BIRDS.size(), "each bird that comes to the window has its colours");

// Its feet are on the window's sill where y is 1.
static void visitor(Ctx& c, const Rect& glass, const WindowBird& seen) {
    if (seen.t < 0) return;
    static constexpr BirdPose POSES[] = {BirdPose::wings_up, BirdPose::wings_down, BirdPose::stands, BirdPose::pecks};
    const Vec2 at{glass.x + 8 + seen.x * (glass.w - 16), glass.y + 8 + seen.y * (glass.h - 16.5) - seen.hop_height};
    bird(c, at, POSES[seen.frame], seen.dir, PLUMAGES[seen.kind]);
}

// A curtain that hangs beside the glass, held back by a ribbon. `side` −1 is the left one.
static void curtain(Ctx& c, double half, double h, double side, bool plain) {
    const auto x = [=](double from_edge) { return side * (half + from_edge); };
    const double tie = 0.56 * h;
    const auto cloth = [=](Ctx& c) {
        c.moveTo(x(5), -5);
        c.lineTo(x(-17), -5);
        c.bezierCurveTo(x(-13), 0.3 * h, x(-7), 0.46 * h, x(-5), tie);
        c.bezierCurveTo(x(-10), 0.7 * h, x(-10), 0.9 * h, x(-8), h + 1);
        c.quadraticCurveTo(x(-1), h + 4, x(7), h + 1);
        c.bezierCurveTo(x(6), 0.8 * h, x(5), 0.7 * h, x(3), tie);
        c.quadraticCurveTo(x(7), 0.3 * h, x(5), -5);
        c.closePath();
    };
    const auto folds = [=](Ctx& c) {
        const Colour fold = plain ? shadow_colour(0.2) : PALETTE.rose_deep.with_alpha(0.38f);
        for (const double fx : {-11.0, -5.0, 1.0}) {
            line(c, fold, 1.1, {{x(fx), -4}, {x(0.5 * fx + 1), 0.3 * h}, {x(0.25 * fx - 0.5), tie}});
            line(c, fold, 1.1, {{x(0.25 * fx - 0.5), tie}, {x(0.6 * fx), 0.8 * h}, {x(0.75 * fx + 1), h + 1}});
        }
        if (plain) return;
        for (double dot = -14; dot < 8; dot += 4.4) fill_disc(c, PALETTE.rose, {x(dot), h - 2}, 1);
    };
    c.lineWidth = 1.5;
    shaded_part(c, cloth, "#FFF6F2", -5, h, {.pattern = folds, .shading_width = 0.7});
    cel_box(c, {x(-1) - 5.5, tie - 2.5, 11, 5}, 2.5, PALETTE.rose_deep, 1.2);
}

void window(Ctx& c, const Box& box, const DrawState& state) {
    const double half = box.w / 2, h = box.d;
    const Rect frame = {-half, 0, box.w, h}, glass = frame.expanded(-EDGE);
    state.draw_cached_part(c, "frame", [&](Ctx& c) {
        soft_shadow(c, 2, h + 9, half + 8, 5, 0.14);
        cel_box(c, frame, 5, FRAME, 1.7);
    });
    draw_sky(c, glass, state.context.sky, state.t);
    for (const WindowBird& seen : state.birds) visitor(c, glass, seen);
    state.draw_cached_part(c, "front", [&](Ctx& c) {
        glass_reflection(c, glass, 0.24);
        const Vec2 middle = glass.centre();
        cel_box(c, {middle.x - 2, glass.y - 0.5, 4, glass.h + 1}, 1, FRAME, 1.1);
        cel_box(c, {glass.x - 0.5, middle.y - 6, glass.w + 1, 4}, 1, FRAME, 1.1);
        c.strokeStyle = outline_colour(FRAME);
        c.lineWidth = 1.4;
        rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 1.5);
        c.stroke();
        for (const double side : {-1.0, 1.0}) curtain(c, half, h, side, state.context.options.plain);
        cel_box(c, {-half - 6, h - 4, box.w + 12, 8}, 3, "#FFF6F4", 1.5);
        cel_box(c, {-half - 9, -9, box.w + 18, 4.4}, 2.2, ROD, 1.3);
        for (const double side : {-1.0, 1.0}) cel_disc(c, {side * (half + 10), -6.8}, 3.6, ROD, 1.3);
    });
}

}  // namespace tuft::den
