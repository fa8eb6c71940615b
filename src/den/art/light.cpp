#include "den/art/light.h"

#include <algorithm>
#include <cmath>

#include "art/sky.h"
#include "rules/den/catalogue.h"
#include "rules/den/placement.h"
#include "rules/den/shape.h"

namespace tuft::den {

static Rect floor_of(const DenLayout& layout, const SceneContext& context, int room) {
    const DenRoom& r = context.save.den.rooms[size_t(room)];
    const Vec2 at = cell_corner(layout.room_columns[size_t(room)], 0);
    return {at.x - context.side_margin, at.y, r.w * CELL_WIDTH + 2 * context.side_margin, r.h * CELL_DEPTH};
}

void draw_window_light(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const Daylight light = window_light(context.sky);
    const Rect floor = floor_of(layout, context, room);
    const auto kept = c.scoped_save();
    c.scissor({floor.x, MARGIN_TOP, floor.w, WALL_HEIGHT - 14});
    for (const DenItem& item : context.save.den.rooms[size_t(room)].items) {
        if (item.id != "window") continue;
        const double w = footprint(item).w * CELL_WIDTH;
        const double left = cell_corner(layout.room_columns[size_t(room)] + item.x, 0).x;
        const Vec2 middle{left + w / 2, HANGING_Y + HANGING_HEIGHT / 2};
        additive_glow(c, middle, 1.05 * w, 0.66 * WALL_HEIGHT, light.colour, 0.5 * light.alpha);
    }
}

// A shaft of sunlight on the floor.
struct Shaft {
    double faint, bright;  // its strength in the dark, and what daylight adds
    double top, foot;      // how much of that is seen at the wall and at its far end
    double rows, inset;    // how far it reaches, and how much narrower than the window it begins
    int layers;            // each a little wider: a soft edge
};
static constexpr Shaft PAINTED_SHAFT = {0.06, 0.1, 0.38, 0, 4.6, 8, 3}, PLAIN_SHAFT = {0.05, 0.09, 1.15, 0.35, 4.5, 10, 1};

void draw_sunbeams(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const SkyState& sky = context.sky;
    if (!sky.sunbeam || !sky.sun_progress) return;
    const Shaft& shaft = context.options.plain ? PLAIN_SHAFT : PAINTED_SHAFT;
    const double lean = (0.5 - *sky.sun_progress) * 190;  // the morning sun stands at the left and shines to the right
    const double clear = sky.weather.sunny ? 1.35 : sky.weather.cloud >= 0.6 ? 0.7 : 1;
    const double strength = (shaft.faint + shaft.bright * sky.light) * clear;
    constexpr Colour SUN = "#FFE2A0";
    const auto kept = c.scoped_save();
    c.scissor(floor_of(layout, context, room));
    c.globalCompositeOperation = Composite::lighter;
    for (const DenItem& item : context.save.den.rooms[size_t(room)].items) {
        if (item.id != "window") continue;
        const int column = layout.room_columns[size_t(room)] + item.x;
        const double l = cell_corner(column, 0).x + shaft.inset;
        const double r = cell_corner(column + footprint(item).w, 0).x - shaft.inset;
        for (int k = 0; k < shaft.layers; k++) {
            const double far = FLOOR_Y + shaft.rows * CELL_DEPTH * (1 + 0.12 * k), wider = 6 * k;
            const Colour near_light = SUN.with_alpha(float(shaft.top * strength));
            const Colour far_light = SUN.with_alpha(float(shaft.foot * strength));
            c.fillStyle = vertical_gradient(FLOOR_Y, far, {{0, near_light}, {1, far_light}});
            c.beginPath();
            polyline_path(c, {{l - wider, FLOOR_Y}, {r + wider, FLOOR_Y}, {r + lean + 30 + 1.6 * wider, far}, {l + lean - 1.6 * wider, far}});
            c.fill();
        }
        const Vec2 middle{(l + r) / 2 + 0.75 * lean + 15, FLOOR_Y + 3.4 * CELL_DEPTH};
        additive_glow(c, middle, 0.8 * (r - l), 1.1 * CELL_DEPTH, SUN, 0.7 * strength);
    }
}

// The light of night-lights and lamps, around them and on the floor below.
static void lamps(Ctx& c, const DenRoom& room, int column, double dark) {
    constexpr Colour LIGHT = "#FFD682";
    for (const DenItem& item : room.items) {
        const std::optional<Lamp> lamp = lamp_of(item.id);
        if (!lamp) continue;
        const Vec2 foot = item_origin(item, column);
        const double depth = footprint(item).h * CELL_DEPTH;
        additive_glow(c, {foot.x, foot.y - depth / 2 + lamp->y}, 1.1 * lamp->radius, 0.9 * lamp->radius, LIGHT, 0.26 * dark, 0.7);
        additive_glow(c, {foot.x, foot.y - 6}, 1.4 * lamp->radius, 0.55 * lamp->radius, LIGHT, 0.24 * dark);
    }
}

void draw_den_light(Ctx& c, const SceneContext& context, const DenLayout& layout) {
    const SkyState& sky = context.sky;
    const double day = std::clamp(sky.light, 0.0, 1.0), dark = std::max(0.0, 0.8 - sky.light) / 0.65;
    if (sky.tint_alpha > 0) {
        // The hour colours all that can be seen, beyond the rooms too: its edge would show.
        constexpr double FAR = 4000;
        const auto kept = c.scoped_save();
        c.globalCompositeOperation = Composite::multiply;
        c.fillStyle = time_of_day_tint(sky);
        c.fillRect(-FAR, -FAR, 3 * FAR, 3 * FAR);
    }
    for (int r = 0; const DenRoom& room : context.save.den.rooms) {
        const Rect floor = floor_of(layout, context, r);
        const Rect seen = {floor.x, MARGIN_TOP, floor.w, WALL_HEIGHT + floor.h};
        const auto kept = c.scoped_save();
        c.scissor(seen);
        const Vec2 upper_left{seen.x + 0.18 * seen.w, MARGIN_TOP + 30};
        if (day > 0.05) additive_glow(c, upper_left, 1.05 * seen.w, 0.8 * seen.h, "#FFE8B4", 0.09 * day);
        if (dark > 0) {
            constexpr Colour WARM = "#FFC068";
            const double size = std::max(floor.w, floor.h);
            const double x = floor.centre().x;
            additive_glow(c, {x, FLOOR_Y + 0.45 * floor.h}, 0.66 * size, 0.52 * size, WARM, 0.3 * dark, 0.6);
            additive_glow(c, {x, MARGIN_TOP + 40}, 0.4 * floor.w, 0.25 * floor.w, WARM, 0.1 * dark);
            lamps(c, room, layout.room_columns[size_t(r)], dark);
        }
        r++;
    }
}

void draw_vignette(Ctx& c, Vec2 view, const SkyState& sky) { vignette(c, {0, 0, view.x, view.y}, 0.15 + 0.15 * std::max(0.0, 0.8 - sky.light)); }

}  // namespace tuft::den
