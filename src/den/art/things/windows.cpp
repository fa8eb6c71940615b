#include "den/art/things/windows.h"

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour FRAME = "#FFF1F2";
static constexpr double FRAME_WIDTH = 6;  // from the frame's outer edge to the glass

// The colours of the visiting birds, in the order of BIRDS (rules/den/thing_motion.h).
static constexpr Plumage PLUMAGES[] = {
    {"#B88A62", "#9C7250", "#F2703E"},
    BLUE_TIT,
    {"#D9C8B6", "#A5714C", "#F3EADF"},
    {"#5A4E64", "#443A4E", "#766A80"},
    {"#C49A6C", "#8E6442", "#F4E2C4"},
};
static_assert(std::size(PLUMAGES) == BIRDS.size(), "every bird in BIRDS needs its colours in PLUMAGES");

// Draws a bird behind the glass, unless it has yet to appear.
static void visiting_bird(Ctx& c, const Rect& glass, const WindowBird& visitor) {
    if (visitor.t < 0) return;
    static constexpr BirdPose POSES[] = {BirdPose::wings_up, BirdPose::wings_down, BirdPose::stands, BirdPose::pecks};
    const double x = glass.x + 8 + visitor.x * (glass.w - 16);
    const double y = glass.y + 8 + visitor.y * (glass.h - 16.5) - visitor.hop_height;
    bird(c, {x, y}, POSES[visitor.frame], visitor.dir, PLUMAGES[visitor.kind]);
}

// Draws a curtain that hangs beside the glass and is tied back with a ribbon. `side` is −1 for the left curtain and 1
// for the right one. `half_width` and `height` are the size of the window.
static void curtain(Ctx& c, double half_width, double height, double side, bool plain) {
    // Returns the x of a point `outward` units outside the window's edge, on the curtain's side.
    const auto x = [=](double outward) { return side * (half_width + outward); };
    const double ribbon_y = 0.56 * height;
    const auto cloth = [=](Ctx& c) {
        c.moveTo(x(5), -5);
        c.lineTo(x(-17), -5);
        c.bezierCurveTo(x(-13), 0.3 * height, x(-7), 0.46 * height, x(-5), ribbon_y);
        c.bezierCurveTo(x(-10), 0.7 * height, x(-10), 0.9 * height, x(-8), height + 1);
        c.quadraticCurveTo(x(-1), height + 4, x(7), height + 1);
        c.bezierCurveTo(x(6), 0.8 * height, x(5), 0.7 * height, x(3), ribbon_y);
        c.quadraticCurveTo(x(7), 0.3 * height, x(5), -5);
        c.closePath();
    };
    const auto folds_and_dots = [=](Ctx& c) {
        const Colour shade = plain ? shadow_colour(0.2) : PALETTE.rose_deep.with_alpha(0.38f);
        for (const double fold : {-11.0, -5.0, 1.0}) {  // the folds meet at the ribbon
            const Vec2 at_ribbon = {x(0.25 * fold - 0.5), ribbon_y};
            line(c, shade, 1.1, {{x(fold), -4}, {x(0.5 * fold + 1), 0.3 * height}, at_ribbon});
            line(c, shade, 1.1, {at_ribbon, {x(0.6 * fold), 0.8 * height}, {x(0.75 * fold + 1), height + 1}});
        }
        if (plain) return;
        for (double dot = -14; dot < 8; dot += 4.4) fill_disc(c, ROSE, {x(dot), height - 2}, 1);
    };
    c.lineWidth = 1.5;
    shaded_part(c, cloth, "#FFF6F2", -5, height, {.pattern = folds_and_dots, .shading_width = 0.7});
    cel_box(c, {x(-1) - 5.5, ribbon_y - 2.5, 11, 5}, 2.5, PALETTE.rose_deep, 1.2);
}

// Draws the bars that divide the glass into four panes, and the line around the glass.
static void window_bars(Ctx& c, const Rect& glass) {
    const Vec2 middle = glass.centre();
    cel_box(c, {middle.x - 2, glass.y - 0.5, 4, glass.h + 1}, 1, FRAME, 1.1);
    cel_box(c, {glass.x - 0.5, middle.y - 6, glass.w + 1, 4}, 1, FRAME, 1.1);
    c.strokeStyle = outline_colour(FRAME);
    c.lineWidth = 1.4;
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 1.5);
    c.stroke();
}

static void curtain_rod(Ctx& c, double half_width) {
    constexpr Colour WOOD = "#C98A6A";
    cel_box(c, {-half_width - 9, -9, 2 * half_width + 18, 4.4}, 2.2, WOOD, 1.3);
    for (const double side : {-1.0, 1.0}) cel_disc(c, {side * (half_width + 10), -6.8}, 3.6, WOOD, 1.3);
}

void window(Ctx& c, const Box& box, const DrawState& state) {
    const double half_width = box.w / 2, height = box.d;
    const Rect frame = {-half_width, 0, box.w, height}, glass = frame.expanded(-FRAME_WIDTH);
    state.draw_cached_part(c, "frame", [&](Ctx& c) {
        soft_shadow(c, 2, height + 9, half_width + 8, 5, 0.14);
        cel_box(c, frame, 5, FRAME, 1.7);
    });
    draw_sky(c, glass, state.context.sky, state.t);
    for (const WindowBird& visitor : state.birds) visiting_bird(c, glass, visitor);
    state.draw_cached_part(c, "front", [&](Ctx& c) {
        glass_reflection(c, glass, 0.24);
        window_bars(c, glass);
        for (const double side : {-1.0, 1.0}) curtain(c, half_width, height, side, state.context.options.plain);
        cel_box(c, {-half_width - 6, height - 4, box.w + 12, 8}, 3, "#FFF6F4", 1.5);  // the sill
        curtain_rod(c, half_width);
    });
}

}  // namespace tuft::den
