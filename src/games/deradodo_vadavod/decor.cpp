// What stands and hangs along the hall's wall, and the light that comes from it.
#include "art/sky.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

static constexpr double SHELF = 368;               // above the panels
static constexpr Rect GLASS = {0, 279, 74, 111};  // of a window in the hall, from its x

// ---- windows

static void arched(Ctx& c, const Rect& box, double arch) {
    rounded_rect_path(c, box.x, box.y, box.w, box.h, {arch, arch, 3, 3});
}

// The night outside. Its stars belong to the place.
void paint_pane(Ctx& c, const Pane& pane) {
    const Rect& g = pane.glass;
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(g.y, g.bottom(), {{0, "#2F3266"}, {1, "#6266A8"}});
    arched(c, g, pane.arch);
    c.fill();
    for (int i = 0; i < pane.stars; i++) {
        const Vec2 at = {g.x + 9 + share_of(g.x, 10 + i) * (g.w - 18), g.y + 10 + share_of(g.x, 20 + i) * 0.55 * g.h};
        if (share_of(g.x, 30 + i) < 0.3) {
            c.fillStyle = "#FFF6E0";
            star(c, at.x, at.y, 3);
        } else fill_disc(c, "rgba(255,246,236,.9)", at, 1.1);
    }
    const Vec2 moon = {g.x + 0.66 * g.w, g.y + 0.31 * g.h};
    light_spot(c, moon, 20, 20, MOON, 0.4);
    c.fillStyle = MOON;
    c.beginPath();
    crescent_path(c, moon, 8);
    c.fill();
}

static void paint_window_frame(Ctx& c, const Decor& d) {
    const Rect g = {d.x, GLASS.y, GLASS.w, GLASS.h};
    if (d.radiator) {
        soft_shadow(c, g.centre().x, GROUND_Y - 2, 48, 5, 0.2);
        for (const double foot : {g.x + 4, g.right() - 10})
            cel_box(c, {foot, GROUND_Y - 18, 6, 17}, 2, PALETTE.lilac_deep, 1.2);
        cel_box(c, {g.x - 6, GROUND_Y - 82, 86, 66}, 8, "#E9DDEE", 1.6);
        for (int i = 1; i < 6; i++) line(c, "rgba(120,92,150,.5)", 2, {{g.x - 6 + 86 * i / 6.0, GROUND_Y - 74}, {g.x - 6 + 86 * i / 6.0, GROUND_Y - 24}});
    }
    const Rect frame = g.expanded(7);
    cel(c, [=](Ctx& c) { c.roundRect(frame.x, frame.y, frame.w, frame.h, std::array{44.0, 44.0, 6.0, 6.0}); }, "#D8C8E6", frame.y, frame.bottom(), 1.7);
}

static void light_window(Ctx& c, const Decor& d) {
    const Rect g = {d.x, GLASS.y, GLASS.w, GLASS.h};
    paint_pane(c, {.glass = g, .arch = 37, .stars = 7});
    constexpr double ROOFS[] = {12, 20, 9, 16};
    for (int i = 0; i < 4; i++) fill_box(c, "#3A3466", {g.x + 18.5 * i, g.bottom() - ROOFS[i], 18.6, ROOFS[i]}, 0);
    fill_box(c, LAMPLIGHT, {g.x + 25, g.bottom() - 13, 5, 6}, 1);
    constexpr Colour BAR = "#A795C6";
    line(c, BAR, 4, {{g.x + 37, g.y}, {g.x + 37, g.bottom()}});
    line(c, BAR, 4, {{g.x, g.y + 61}, {g.right(), g.y + 61}});
    c.strokeStyle = outline_colour(BAR);
    c.lineWidth = 1.3;
    arched(c, g, 37);
    c.stroke();
    cel_box(c, {g.x - 12, g.bottom() + 4, g.w + 24, 8}, 4, "#B4A3D2", 1.4);
    // The moon shines in, and leaves the window's shape on the wall.
    const Colour near = MOONLIGHT.with_alpha(0.16f), far = MOONLIGHT.with_alpha(0);
    c.fillStyle = horizontal_gradient(g.x, g.right() + 90, {{0, near}, {1, far}});
    c.beginPath();
    polyline_path(c, {{g.x + 4, g.bottom() + 12}, {g.right() - 4, g.bottom() + 12}, {g.right() + 70, GROUND_Y}, {g.x + 62, GROUND_Y}});
    c.fill();
    light_spot(c, g.centre(), 100, 100, MOONLIGHT, 0.14);
}

// ---- what stands and hangs there

static void paint_pendant(Ctx& c, double x) {
    line(c, "#4A3D6A", 2, {{x, CEILING + 6}, {x, CEILING + 34}});
    cel(c, [=](Ctx& c) {
        c.moveTo(x - 19, CEILING + 54);
        c.bezierCurveTo(x - 18, CEILING + 28, x + 18, CEILING + 28, x + 19, CEILING + 54);
        c.closePath();
    }, PALETTE.rose, CEILING + 32, CEILING + 54, 1.6);
}

static void paint_door(Ctx& c, const Decor& d) {
    static constexpr Colour DOORS[] = {"#C988A8", "#94A6D0", "#A9C4B8"};
    const double y = GROUND_Y - 156;
    const Colour colour = DOORS[d.look];
    cel_box(c, {d.x - 8, y - 8, 82, 166}, 6, "#D8C8E6", 1.6);
    cel_box(c, {d.x, y, 66, 156}, 4, colour, 1.6);
    for (const Rect panel : {Rect{d.x + 11, y + 12, 44, 56}, {d.x + 11, y + 80, 44, 62}}) cel_box(c, panel, 5, mix(colour, PALETTE.cream, 0.14), 1.2);
    cel_disc(c, {d.x + 59, y + 80}, 3.6, PALETTE.butter, 1.2);
}

static void light_door(Ctx& c, double x) {
    fill_box(c, "#FFE0A0", {x + 2, GROUND_Y - 4, 62, 3}, 1.5);
    light_spot(c, {x + 33, GROUND_Y - 3}, 58, 14, LAMPLIGHT, 0.55);
}

static void paint_lamp_table(Ctx& c, double x) {
    constexpr Colour TABLE = "#D8A488";
    const double top = GROUND_Y - 76;
    soft_shadow(c, x + 30, GROUND_Y - 2, 54, 5, 0.2);
    for (const double leg : {x - 12, x + 66}) cel_box(c, {leg, top + 4, 7, 72}, 3, mix(TABLE, INK, 0.1), 1.3);
    cel_box(c, {x - 14, top + 8, 90, 17}, 3, mix(TABLE, INK, 0.06), 1.4);
    cel_disc(c, {x + 31, top + 16}, 2.6, PALETTE.butter, 1);
    cel_box(c, {x - 20, top, 100, 9}, 4, TABLE, 1.5);
    standing_books(c, {x - 14, top}, {PALETTE.sky, PALETTE.rose, PALETTE.mint}, {.height = 24, .last_leans = true});
    house_plant(c, {x + 64, top}, {.size = 0.8});
    cel_box(c, {x + 27, top - 34, 6, 28}, 2, PALETTE.cream, 1.2);
    cel_oval(c, {x + 30, top - 5}, 12, 5.5, PALETTE.lilac_deep, 1.4);
}

static void light_lamp(Ctx& c, double x) {
    const double y = GROUND_Y - 144;
    light_spot(c, {x + 30, y + 16}, 120, 105, LAMPLIGHT, 0.42);
    cel_polygon(c, {{x + 18, y}, {x + 42, y}, {x + 53, y + 32}, {x + 7, y + 32}}, PALETTE.butter, 1.6);
    fill_box(c, "rgba(255,250,235,.75)", {x + 12, y + 25, 36, 4}, 2);
    light_spot(c, {x + 30, GROUND_Y - 70}, 60, 12, LAMPLIGHT, 0.5);
}

void paint_nightlight(Ctx& c, Vec2 at) {
    light_spot(c, at, 62, 56, LAMPLIGHT, 0.5);
    cel_box(c, {at.x - 7, at.y - 2, 14, 17}, 4, PALETTE.cream, 1.3);
    cel(c, [=](Ctx& c) { c.arc(at.x, at.y, 8, PI, TAU); c.closePath(); }, PALETTE.butter, at.y - 8, at.y, 1.3);
}

void paint_decor(Ctx& c, const Decor& d) {
    static constexpr PictureMotif PICTURES[] = {PictureMotif::hills, PictureMotif::fip, PictureMotif::heart};
    switch (d.kind) {
        case Decor::window: return paint_window_frame(c, d);
        case Decor::pendant: return paint_pendant(c, d.x);
        case Decor::door: return paint_door(c, d);
        case Decor::picture: return framed_picture(c, d.small ? Rect{d.x, 296, 42, 50} : Rect{d.x, 290, 58, 46}, PICTURES[d.look], {.wood = PALETTE.wall_deep});
        case Decor::lamp: return paint_lamp_table(c, d.x);
        case Decor::plant:  // out of the way: on the floor it would look like something to leap over
            wall_shelf(c, d.x - 24, d.x + 24, SHELF);
            return house_plant(c, {d.x, SHELF}, {.has_long_leaves = share_of(d.x, 0) < 0.5, .size = 1.3});
        case Decor::nightlight: return;
    }
}

void light_decor(Ctx& c, const Decor& d) {
    switch (d.kind) {
        case Decor::window: return light_window(c, d);
        case Decor::door: return light_door(c, d.x);
        case Decor::lamp: return light_lamp(c, d.x);
        case Decor::nightlight: return paint_nightlight(c, {d.x, GROUND_Y - 46});
        default: return;
    }
}

}  // namespace tuft::deradodo_vadavod
