// Draws the decoration at the hall's wall. Each piece has two functions: one for the thing itself, which gets dark at
// night, and one for everything that shines.
#include "art/sky.h"
#include "games/deradodo_vadavod/picture.h"

namespace tuft::deradodo_vadavod {

static constexpr double SHELF_Y = 368;  // shelves for plants, above the wall's panels

// ---- windows ----

static constexpr double WINDOW_ARCH = 37;  // radius of the round top of the hall's windows

// Returns the glass of a window in the hall.
static Rect window_glass(const Decor& window) { return {window.x, 279, 74, 111}; }

// Adds a rectangle to the path. Its upper corners are rounder than its lower ones.
static void arched_window_path(Ctx& c, const Rect& box, double corner_radius) {
    rounded_rect_path(c, box.x, box.y, box.w, box.h, {corner_radius, corner_radius, 3, 3});
}

void draw_night_sky(Ctx& c, const NightSky& sky) {
    const Rect& glass = sky.glass;
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#2F3266"}, {1, "#6266A8"}});
    arched_window_path(c, glass, sky.corner_radius);
    c.fill();
    for (int i = 0; i < sky.stars; i++) {
        const Vec2 at = {glass.x + 9 + fixed_random(glass.x, 10 + i) * (glass.w - 18),
                         glass.y + 10 + fixed_random(glass.x, 20 + i) * 0.55 * glass.h};
        const bool is_large = fixed_random(glass.x, 30 + i) < 0.3;
        if (is_large) {
            c.fillStyle = "#FFF6E0";
            star(c, at.x, at.y, 3);
        } else {
            fill_disc(c, "rgba(255,246,236,.9)", at, 1.1);
        }
    }
    const Vec2 moon = {glass.x + 0.66 * glass.w, glass.y + 0.31 * glass.h};
    light_spot(c, moon, 20, 20, MOON, 0.4);
    c.fillStyle = MOON;
    c.beginPath();
    crescent_path(c, moon, 8);
    c.fill();
}

// Draws a radiator below a window. `glass` is the glass of that window.
static void radiator(Ctx& c, const Rect& glass) {
    const double left = glass.x - 6, width = 86;
    soft_shadow(c, glass.centre().x, GROUND_Y - 2, 48, 5, 0.2);
    for (const double foot : {glass.x + 4, glass.right() - 10})
        cel_box(c, {foot, GROUND_Y - 18, 6, 17}, 2, PALETTE.lilac_deep, 1.2);
    cel_box(c, {left, GROUND_Y - 82, width, 66}, 8, "#E9DDEE", 1.6);
    for (int i = 1; i < 6; i++) {
        const double x = left + width * i / 6.0;
        line(c, "rgba(120,92,150,.5)", 2, {{x, GROUND_Y - 74}, {x, GROUND_Y - 24}});
    }
}

static void window_frame(Ctx& c, const Decor& window) {
    const Rect glass = window_glass(window);
    if (window.has_radiator) radiator(c, glass);
    const Rect frame = glass.expanded(7);
    cel(c, [=](Ctx& c) { c.roundRect(frame.x, frame.y, frame.w, frame.h, std::array{44.0, 44.0, 6.0, 6.0}); },
        "#D8C8E6", frame.y, frame.bottom(), 1.7);
}

// Draws the moonlight that falls through a window onto the wall below.
static void moonlight_on_wall(Ctx& c, const Rect& glass) {
    const Colour near = MOONLIGHT.with_alpha(0.16f), far = MOONLIGHT.with_alpha(0);
    const double top = glass.bottom() + 12;
    c.fillStyle = horizontal_gradient(glass.x, glass.right() + 90, {{0, near}, {1, far}});
    c.beginPath();
    polyline_path(c, {{glass.x + 4, top}, {glass.right() - 4, top},
                      {glass.right() + 70, GROUND_Y}, {glass.x + 62, GROUND_Y}});
    c.fill();
    light_spot(c, glass.centre(), 100, 100, MOONLIGHT, 0.14);
}

static void window_view(Ctx& c, const Decor& window) {
    constexpr Colour BAR = "#A795C6";
    constexpr double ROOF_HEIGHTS[] = {12, 20, 9, 16};
    const Rect glass = window_glass(window);
    draw_night_sky(c, {.glass = glass, .corner_radius = WINDOW_ARCH, .stars = 7});
    for (int i = 0; i < 4; i++)
        fill_box(c, "#3A3466", {glass.x + 18.5 * i, glass.bottom() - ROOF_HEIGHTS[i], 18.6, ROOF_HEIGHTS[i]}, 0);
    fill_box(c, LAMPLIGHT, {glass.x + 25, glass.bottom() - 13, 5, 6}, 1);  // a lit window far away

    line(c, BAR, 4, {{glass.x + 37, glass.y}, {glass.x + 37, glass.bottom()}});
    line(c, BAR, 4, {{glass.x, glass.y + 61}, {glass.right(), glass.y + 61}});
    c.strokeStyle = outline_colour(BAR);
    c.lineWidth = 1.3;
    arched_window_path(c, glass, WINDOW_ARCH);
    c.stroke();
    cel_box(c, {glass.x - 12, glass.bottom() + 4, glass.w + 24, 8}, 4, "#B4A3D2", 1.4);  // the sill
    moonlight_on_wall(c, glass);
}

// ---- doors and lamps ----

static void pendant_lamp(Ctx& c, double x) {
    line(c, "#4A3D6A", 2, {{x, CEILING_Y + 6}, {x, CEILING_Y + 34}});
    cel(c, [=](Ctx& c) {
        c.moveTo(x - 19, CEILING_Y + 54);
        c.bezierCurveTo(x - 18, CEILING_Y + 28, x + 18, CEILING_Y + 28, x + 19, CEILING_Y + 54);
        c.closePath();
    }, PALETTE.rose, CEILING_Y + 32, CEILING_Y + 54, 1.6);
}

static void door(Ctx& c, double x, int variant) {
    static constexpr Colour DOORS[] = {"#C988A8", "#94A6D0", "#A9C4B8"};
    const double y = GROUND_Y - 156;
    const Colour colour = DOORS[variant], panel_colour = mix(colour, PALETTE.cream, 0.14);
    cel_box(c, {x - 8, y - 8, 82, 166}, 6, "#D8C8E6", 1.6);
    cel_box(c, {x, y, 66, 156}, 4, colour, 1.6);
    cel_box(c, {x + 11, y + 12, 44, 56}, 5, panel_colour, 1.2);
    cel_box(c, {x + 11, y + 80, 44, 62}, 5, panel_colour, 1.2);
    cel_disc(c, {x + 59, y + 80}, 3.6, PALETTE.butter, 1.2);
}

static void light_below_door(Ctx& c, double x) {
    fill_box(c, "#FFE0A0", {x + 2, GROUND_Y - 4, 62, 3}, 1.5);
    light_spot(c, {x + 33, GROUND_Y - 3}, 58, 14, LAMPLIGHT, 0.55);
}

// Draws a table with books, a plant, and the foot of a lamp.
static void lamp_table(Ctx& c, double x) {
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

// Draws the lampshade above a lamp table, and the light of the lamp.
static void lit_lampshade(Ctx& c, double x) {
    const double y = GROUND_Y - 144;
    light_spot(c, {x + 30, y + 16}, 120, 105, LAMPLIGHT, 0.42);
    cel_polygon(c, {{x + 18, y}, {x + 42, y}, {x + 53, y + 32}, {x + 7, y + 32}}, PALETTE.butter, 1.6);
    fill_box(c, "rgba(255,250,235,.75)", {x + 12, y + 25, 36, 4}, 2);
    light_spot(c, {x + 30, GROUND_Y - 70}, 60, 12, LAMPLIGHT, 0.5);
}

void draw_nightlight(Ctx& c, Vec2 at) {
    light_spot(c, at, 62, 56, LAMPLIGHT, 0.5);
    cel_box(c, {at.x - 7, at.y - 2, 14, 17}, 4, PALETTE.cream, 1.3);
    cel(c, [=](Ctx& c) {
        c.arc(at.x, at.y, 8, PI, TAU);
        c.closePath();
    }, PALETTE.butter, at.y - 8, at.y, 1.3);
}

// ---- pictures and plants ----

static void picture(Ctx& c, const Decor& picture) {
    static constexpr PictureMotif MOTIFS[] = {PictureMotif::hills, PictureMotif::fip, PictureMotif::heart};
    const Rect frame = picture.is_small ? Rect{picture.x, 296, 42, 50} : Rect{picture.x, 290, 58, 46};
    framed_picture(c, frame, MOTIFS[picture.variant], {.wood = PALETTE.wall_deep});
}

// Draws a plant on a shelf. If it stood on the floor, players would take it for an obstacle.
static void plant_on_shelf(Ctx& c, double x) {
    wall_shelf(c, x - 24, x + 24, SHELF_Y);
    house_plant(c, {x, SHELF_Y}, {.has_long_leaves = fixed_random(x, 0) < 0.5, .size = 1.3});
}

// ---- all kinds ----

void draw_decor(Ctx& c, const Decor& decor) {
    switch (decor.kind) {
        case Decor::window: return window_frame(c, decor);
        case Decor::pendant: return pendant_lamp(c, decor.x);
        case Decor::door: return door(c, decor.x, decor.variant);
        case Decor::picture: return picture(c, decor);
        case Decor::lamp: return lamp_table(c, decor.x);
        case Decor::plant: return plant_on_shelf(c, decor.x);
        case Decor::nightlight: return;  // draw_decor_light() draws all of it
    }
}

void draw_decor_light(Ctx& c, const Decor& decor) {
    switch (decor.kind) {
        case Decor::window: return window_view(c, decor);
        case Decor::door: return light_below_door(c, decor.x);
        case Decor::lamp: return lit_lampshade(c, decor.x);
        case Decor::nightlight: return draw_nightlight(c, {decor.x, GROUND_Y - 46});
        default: return;
    }
}

}  // namespace tuft::deradodo_vadavod
