#include "den/art/things/keepsakes.h"

#include <algorithm>

#include "den/art/shapes.h"
#include "den/art/things/colours.h"
#include "figures/fip.h"
#include "figures/fip_thumbnail.h"
#include "figures/human_figure.h"

namespace tuft::den {

// ---- portraits

// Fills a rectangle with a gradient from `top` to `bottom`.
static void fill_gradient(Ctx& c, const Rect& r, Colour top, Colour bottom) {
    c.fillStyle = vertical_gradient(r.y, r.bottom(), {{0, top}, {1, bottom}});
    c.fillRect(r.x, r.y, r.w, r.h);
}

// Paints the Fip from the front, in a portrait frame.
void picture_fip(Ctx& c, const Box&, const DrawState& state) {
    framed_picture(c, {-19, 12, 38, 49}, GOLD, [&](Ctx& c, const Rect& opening) {
        fill_gradient(c, opening, "#FBE3EA", "#F2C4D2");
        fill_oval(c, CREAM.with_alpha(0.7f), {0, opening.y + 18}, 15, 17);
        const FipLook fip = state.context.save.fip_look();
        const double scale = std::min(0.66, 44 / seated_fip_height(fip));
        draw_fip(c, {.look = fip, .x = -0.5, .y = 5.5, .scale = scale, .pose = FipPose::front,
                     .happy = true, .shadow = false});
    });
}

// Paints the Fip beside its human on a meadow, in a landscape frame.
void keepsake_photo(Ctx& c, const Box&, const DrawState& state) {
    framed_picture(c, {-22.5, 15, 45, 40}, "#E6AE7A", [&](Ctx& c, const Rect& opening) {
        fill_gradient(c, opening, "#CFE9F7", "#FBEDE1");
        fill_oval(c, "#BFE3A8", {-8, 0}, 26, 6);
        fill_oval(c, "#A8D896", {18, 1}, 20, 6);
        HumanFigure human;
        human.update({.look = state.context.save.human, .x = -8, .y = 19.5, .scale = 0.33,
                      .pose = HumanPose::bust, .gaze = 0.6}, 0);
        human.draw(c);
        draw_fip(c, {.look = state.context.save.fip_look(), .x = 9.5, .y = 3, .scale = 0.44, .pose = FipPose::sit,
                     .dir = -1, .happy = true, .tail = FipTail::low, .shadow = false});
    });
}

// ---- days-together calendar

// Draws the calendar without its number, on a string from a nail.
static void calendar_page(Ctx& c, const Rect& page) {
    fill_box(c, shadow_colour(0.13), {page.x + 2.5, page.y + 4, page.w, page.h}, 5);
    c.strokeStyle = "#B07A5C";
    c.lineWidth = 1.2;
    c.beginPath();
    polyline_path(c, {{-10, page.y + 1}, {0, page.y - 11}, {10, page.y + 1}});
    c.stroke();
    wall_nail(c, {0, page.y - 11});

    cel_box(c, {page.x + 1, page.y + 3, page.w - 2, page.h}, 4, "#F1E2D6", 1.3);  // the pages below
    cel_box(c, page, 5, "#FFFDF8", 1.6, [&](Ctx& c) {
        c.fillStyle = ROSE;
        c.fillRect(page.x, page.y, page.w, 12);
        c.fillStyle = PALETTE.rose_deep;
        c.fillRect(page.x, page.y + 11.4, page.w, 1.2);
    });
    for (const double ring_x : {-10.0, 10.0}) {  // the rings that hold the pages, and their holes
        fill_disc(c, mix(ROSE, INK, 0.5), {ring_x, page.y + 5}, 1.8);
        line(c, PALETTE.plum_light, 1.8, {{ring_x, page.y - 2}, {ring_x, page.y + 4.5}});
    }
}

static Font day_font(int days) {
    if (days > 999) return "700 14px Fredoka";
    if (days > 99) return "700 17px Fredoka";
    return "700 21px Fredoka";
}

void keepsake_calendar(Ctx& c, const Box&, const DrawState& state) {
    const Rect page = {-18, 16, 36, 43};
    calendar_page(c, page);

    const int days = state.context.save.days.count;
    c.fillStyle = PLUM;
    c.font = day_font(days);
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(std::to_string(days), 0, page.y + 24);

    const auto small_heart = [&](double x, double size, Colour colour) {
        c.fillStyle = colour;
        heart(c, x, page.y + 34, size);
    };
    small_heart(-7, 2.4, ROSE);
    small_heart(0, 3.4, PALETTE.rose_deep);
    small_heart(7, 2.4, ROSE);
}

// ---- snow globe: a snow Fip between two fir trees

// Draws a fir tree of three triangles, with snow on its tip. The tip is 3 units above `y`.
static void snowy_fir(Ctx& c, double x, double y) {
    for (int i = 0; i < 3; i++) {
        const double half_width = 4 + i, bottom = y + 4 * i + 4;
        cel_polygon(c, {{x, y + 4 * i - 3}, {x + half_width, bottom}, {x - half_width, bottom}}, "#7FBF9C", 1);
    }
    cel_polygon(c, {{x, y - 3}, {x + 2.4, y + 1}, {x - 2.4, y + 1}}, "#FFFFFF", 0.8);
}

// Draws a snowman with the ears of a Fip. `belly` is the middle of the lower ball.
static void snow_fip(Ctx& c, Vec2 belly) {
    constexpr Colour SNOW = "#FFFFFF", SCARF = PALETTE.rose_deep;
    cel_disc(c, belly, 5.4, SNOW, 1.2);
    for (const double side : {-1.0, 1.0}) {  // the ears
        const Vec2 outer = belly + Vec2{4.6 * side, -8}, inner = belly + Vec2{0.8 * side, -11};
        const Vec2 tip = belly + Vec2{4.2 * side, -13.4};
        cel_polygon(c, {outer, tip, inner}, SNOW, 1.1);
    }
    cel_oval(c, belly - Vec2{0, 7.6}, 5, 4.2, SNOW, 1.2);
    for (const double side : {-1.0, 1.0}) fill_disc(c, INK, belly + Vec2{1.8 * side, -8}, 0.75);
    fill_oval(c, GOLD, belly - Vec2{0, 6.6}, 0.9, 0.7);
    line(c, SCARF, 2.2, {belly + Vec2{-3.6, -4.2}, belly + Vec2{0, -2.8}, belly + Vec2{3.6, -4.2}});
    line(c, SCARF, 2, {belly + Vec2{2.4, -3.4}, belly + Vec2{3.6, 0.4}});
}

// Draws the white reflections on the glass.
static void globe_reflections(Ctx& c, Vec2 globe, double r) {
    constexpr Colour REFLECTION = white(0.9);
    c.lineWidth = 2.2;
    c.strokeStyle = REFLECTION;
    c.beginPath();
    c.arc(globe.x, globe.y, r - 4, 1.1 * PI, 1.42 * PI);
    c.stroke();
    fill_disc(c, REFLECTION, globe + Vec2{0.6, 4 - r}, 1.2);
}

// Draws the globe's wooden base with a brass plate.
static void globe_base(Ctx& c, double foot) {
    constexpr Colour WOOD = "#B98A6A";
    const Oval top = {{0, foot - 9}, 14.5, 3.6}, bottom = {{0, foot - 1.5}, 17.5, 4.4};
    cel(c, [&](Ctx& c) { cylinder_side_path(c, top, bottom); }, WOOD, top.at.y, foot + 3, 1.6, [&](Ctx& c) {
        c.strokeStyle = mix(WOOD, CREAM, 0.35);  // a groove
        c.lineWidth = 1.4;
        c.beginPath();
        c.ellipse(0, foot - 5.6, 15.6, 3.8, 0, 0, PI);
        c.stroke();
    });
    cel_box(c, {-5.5, foot - 4.6, 11, 5.6}, 2, BUTTER, 1);
}

// Draws snowflakes that keep falling from the top of the globe to its bottom. They fall faster after a push.
static void globe_snowfall(Ctx& c, const DrawState& state, Vec2 globe, double r) {
    const double reach = r - 2.5;  // largest distance of a flake from the globe's centre
    const double snow_time = state.t + 2 * state.motion.time_gained;
    c.fillStyle = "#FFFFFF";
    for (int i = 0; i < 12; i++) {
        const double distance_fallen = snow_time * (6 + 1.8 * (i % 3)) + 11 * i;
        const double fall = repeating_phase(distance_fallen, 0.5 / r) * 2 - 1;  // −1 at the top, 1 at the bottom
        const double globe_half_width = std::sqrt(1 - fall * fall) * reach;  // at the flake's height
        const double sideways = std::sin(2.4 * i + 0.5 * std::sin(1.3 * state.t + i));
        fill_disc(c, globe + Vec2{sideways * globe_half_width, fall * reach}, i % 3 ? 0.9 : 1.3);
    }
}

void keepsake_snowglobe(Ctx& c, const Box& box, const DrawState& state) {
    constexpr double R = 17;
    const double foot = -box.d / 2 + 6;
    const Vec2 globe = {0, foot - 7 - R};
    state.draw_cached_part(c, "scene", [&](Ctx& c) {
        soft_shadow(c, 0, foot, 20, 5.5, 0.2);
        cel_disc(c, globe, R, "#CFE8F6", 1.7, [&](Ctx& c) {
            fill_oval(c, "#E7F4FB", globe + Vec2{-3, 2}, 14, 13);
            snowy_fir(c, -10.5, globe.y - 4);
            snowy_fir(c, 11.5, globe.y - 1);
            cel_oval(c, globe + Vec2{0, R}, R + 3, 8.5, "#FFFFFF", 1.1);  // the snow on the ground
        });
        snow_fip(c, globe + Vec2{0, 9});
    });
    globe_snowfall(c, state, globe, R);
    state.draw_cached_part(c, "glass", [&](Ctx& c) {
        globe_reflections(c, globe, R);
        globe_base(c, foot);
    });
}

// ---- bird feeder

// Draws the feeder on its cord: a glass full of seeds between a roof and a tray. `roof` and `tray` are y coordinates.
static void seed_feeder(Ctx& c, double roof, double tray) {
    fill_oval(c, shadow_colour(0.12), {3, tray + 7}, 15, 3);
    cord(c, {{0, 0}, {0, 4}, {0, 8}, {0, roof - 7}}, "#B07A5C");
    wall_nail(c, {0, 1});

    cel_box(c, {-9, roof + 7, 18, 29}, 4, "#DFF1F9", 1.5, [=](Ctx& c) {
        const double seed_level = roof + 18;
        cel_polygon(c, {{-10, seed_level}, {0, seed_level - 2}, {10, seed_level}, {10, tray}, {-10, tray}},
                    "#E3B873", 1);
        for (int i = 0; i < 22; i++) {
            const Vec2 seed = {-7.5 + std::fmod(4.3 * i, 15), roof + 20 + std::fmod(3.7 * i, 15)};
            fill_oval(c, i % 3 ? Colour("#B9804E") : Colour("#FFE9B8"), seed, 1.3, 0.9, i);
        }
        fill_box(c, white(0.55), {-6.5, roof + 9, 3, 24}, 1.5);
    });

    const auto roof_path = [=](Ctx& c) {
        c.moveTo(0, roof - 7);
        c.quadraticCurveTo(6, roof - 5, 17, roof + 7);
        c.quadraticCurveTo(0, roof + 12, -17, roof + 7);
        c.quadraticCurveTo(-6, roof - 5, 0, roof - 7);
        c.closePath();
    };
    cel(c, roof_path, ROSE, roof - 7, roof + 10, 1.6, [=](Ctx& c) {
        for (const double x : {-10.0, -3.5, 3.5, 10.0})
            line(c, mix(ROSE, PALETTE.rose_deep, 0.8), 1.2, {{0.2 * x, roof - 6}, {x, roof + 10}});
    });
    cel_disc(c, {0, roof - 7}, 2.4, BUTTER, 1.1);
    cel_box(c, {-17, tray - 1, 34, 5.5}, 2.5, "#E6AE7A", 1.5);
}

void bird_feeder(Ctx& c, const Box&, const DrawState& state) {
    constexpr double ROOF = 18, TRAY = ROOF + 36;
    state.draw_cached_part(c, "feeder", [](Ctx& c) { seed_feeder(c, ROOF, TRAY); });

    // Every 18 seconds a bird flies in, stays for about 7 seconds and flies off the way it came.
    const double presence = std::sin(0.35 * state.t) - 0.28;  // above 0 while the bird can be seen
    if (presence <= 0) return;
    const double distance = std::max(0.0, 1 - presence / 0.12);  // 1 where it appears, 0 on the tray
    const BirdPose pose = visiting_bird_pose(state.t, distance > 0);
    const auto kept = c.scoped_save();
    c.globalAlpha *= std::min(1.0, 3 - 3 * distance);
    c.translate(12 + 26 * distance, TRAY - 9 - 24 * distance * distance);
    c.scale(-1, 1);
    state.draw_cached_part(c, "bird", [&](Ctx& c) { bird(c, {}, pose); }, uint64_t(pose));
}

}  // namespace tuft::den
