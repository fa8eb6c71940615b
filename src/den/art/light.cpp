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
    const Vec2 corner = cell_corner(layout.room_columns[size_t(room)], 0);
    return {corner.x - context.side_margin, corner.y, r.w * CELL_WIDTH + 2 * context.side_margin, r.h * CELL_DEPTH};
}

void draw_window_light(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const Daylight light = window_light(context.sky);
    const Rect floor = floor_of(layout, context, room);
    const auto kept = c.scoped_save();
    c.scissor({floor.x, MARGIN_TOP, floor.w, WALL_HEIGHT - 14});  // not on the skirting board
    for (const DenItem& item : context.save.den.rooms[size_t(room)].items) {
        if (item.id != "window") continue;
        const double width = footprint(item).w * CELL_WIDTH;
        const double left = cell_corner(layout.room_columns[size_t(room)] + item.x, 0).x;
        const Vec2 middle{left + width / 2, HANGING_Y + HANGING_HEIGHT / 2};
        additive_glow(c, middle, 1.05 * width, 0.66 * WALL_HEIGHT, light.colour, 0.5 * light.alpha);
    }
}

// ---- sunbeams

// The look of a sunbeam on the floor.
struct Sunbeam {
    // The strength of the beam is `base_opacity`, plus `daylight_opacity` in full daylight.
    double base_opacity, daylight_opacity;
    // The strength is multiplied by `near_opacity` at the wall, and by `far_opacity` at the other end of the beam.
    double near_opacity, far_opacity;
    double length;  // in cells
    double inset;   // units from each side of the window to the side of the beam
    int layers;     // number of shapes for one beam; each is a little larger than the last, for a soft edge
};
static constexpr Sunbeam PAINTED_SUNBEAM = {.base_opacity = 0.06, .daylight_opacity = 0.1, .near_opacity = 0.38,
                                            .far_opacity = 0, .length = 4.6, .inset = 8, .layers = 3};
static constexpr Sunbeam PLAIN_SUNBEAM = {.base_opacity = 0.05, .daylight_opacity = 0.09, .near_opacity = 1.15,
                                          .far_opacity = 0.35, .length = 4.5, .inset = 10, .layers = 1};

// Returns a factor for the strength of sunbeams.
static double sunbeam_factor(const Weather& weather) {
    if (weather.sunny) return 1.35;
    return weather.cloud >= 0.6 ? 0.7 : 1;
}

// Draws the sunbeam of one window. At the wall, the beam reaches from x = `left` to `right`. At its other end, it is
// `shift` units further to the right.
static void draw_sunbeam(Ctx& c, const Sunbeam& beam, double left, double right, double shift, double strength) {
    constexpr Colour SUN = "#FFE2A0";
    const Colour near_light = SUN.with_alpha(float(beam.near_opacity * strength));
    const Colour far_light = SUN.with_alpha(float(beam.far_opacity * strength));
    for (int layer = 0; layer < beam.layers; layer++) {
        const double end = FLOOR_Y + beam.length * CELL_DEPTH * (1 + 0.12 * layer), wider = 6 * layer;
        c.fillStyle = vertical_gradient(FLOOR_Y, end, {{0, near_light}, {1, far_light}});
        c.beginPath();
        polyline_path(c, {{left - wider, FLOOR_Y},
                          {right + wider, FLOOR_Y},
                          {right + shift + 30 + 1.6 * wider, end},
                          {left + shift - 1.6 * wider, end}});
        c.fill();
    }
    const Vec2 brightest{(left + right) / 2 + 0.75 * shift + 15, FLOOR_Y + 3.4 * CELL_DEPTH};
    additive_glow(c, brightest, 0.8 * (right - left), 1.1 * CELL_DEPTH, SUN, 0.7 * strength);
}

void draw_sunbeams(Ctx& c, const SceneContext& context, const DenLayout& layout, int room) {
    const SkyState& sky = context.sky;
    if (!sky.sunbeam || !sky.sun_progress) return;
    const Sunbeam& beam = context.options.plain ? PLAIN_SUNBEAM : PAINTED_SUNBEAM;
    // The morning sun is on the left, so its light falls to the right.
    constexpr double SWEEP = 190;  // units that the far end of a beam moves from sunrise to sunset
    const double shift = (0.5 - *sky.sun_progress) * SWEEP;
    const double strength = (beam.base_opacity + beam.daylight_opacity * sky.light) * sunbeam_factor(sky.weather);
    const auto kept = c.scoped_save();
    c.scissor(floor_of(layout, context, room));
    c.globalCompositeOperation = Composite::lighter;
    for (const DenItem& item : context.save.den.rooms[size_t(room)].items) {
        if (item.id != "window") continue;
        const int column = layout.room_columns[size_t(room)] + item.x;
        const double left = cell_corner(column, 0).x + beam.inset;
        const double right = cell_corner(column + footprint(item).w, 0).x - beam.inset;
        draw_sunbeam(c, beam, left, right, shift, strength);
    }
}

// ---- light over everything

// Draws the light around each lamp of a room, and on the floor below it. `darkness` is 0 by day and 1 at night.
static void draw_lamp_light(Ctx& c, const DenRoom& room, int room_column, double darkness) {
    constexpr Colour LIGHT = "#FFD682";
    for (const DenItem& item : room.items) {
        const std::optional<Lamp> lamp = lamp_of(item.id);
        if (!lamp) continue;
        const Vec2 foot = item_origin(item, room_column);
        const double depth = footprint(item).h * CELL_DEPTH;
        const Vec2 bulb{foot.x, foot.y - depth / 2 + lamp->y};
        additive_glow(c, bulb, 1.1 * lamp->radius, 0.9 * lamp->radius, LIGHT, 0.26 * darkness, 0.7);
        const Vec2 on_floor{foot.x, foot.y - 6};
        additive_glow(c, on_floor, 1.4 * lamp->radius, 0.55 * lamp->radius, LIGHT, 0.24 * darkness);
    }
}

static void tint_by_time_of_day(Ctx& c, const SkyState& sky) {
    if (sky.tint_alpha <= 0) return;
    // The tint covers a much larger area than the rooms, so that its edges are always outside the view.
    constexpr double FAR = 4000;
    const auto kept = c.scoped_save();
    c.globalCompositeOperation = Composite::multiply;
    c.fillStyle = time_of_day_tint(sky);
    c.fillRect(-FAR, -FAR, 3 * FAR, 3 * FAR);
}

// Draws the warm light that fills a room at night.
static void draw_evening_light(Ctx& c, const Rect& floor, double darkness) {
    constexpr Colour WARM = "#FFC068";
    const double size = std::max(floor.w, floor.h), x = floor.centre().x;
    additive_glow(c, {x, FLOOR_Y + 0.45 * floor.h}, 0.66 * size, 0.52 * size, WARM, 0.3 * darkness, 0.6);
    additive_glow(c, {x, MARGIN_TOP + 40}, 0.4 * floor.w, 0.25 * floor.w, WARM, 0.1 * darkness);
}

void draw_den_light(Ctx& c, const SceneContext& context, const DenLayout& layout) {
    const SkyState& sky = context.sky;
    const double daylight = std::clamp(sky.light, 0.0, 1.0);
    const double darkness = std::max(0.0, 0.8 - sky.light) / 0.65;  // 0 by day, about 1 at night
    tint_by_time_of_day(c, sky);
    const std::vector<DenRoom>& rooms = context.save.den.rooms;
    for (int r = 0; r < int(rooms.size()); r++) {
        const Rect floor = floor_of(layout, context, r);
        const Rect whole_room = {floor.x, MARGIN_TOP, floor.w, WALL_HEIGHT + floor.h};
        const auto kept = c.scoped_save();
        c.scissor(whole_room);
        const Vec2 upper_left{whole_room.x + 0.18 * whole_room.w, MARGIN_TOP + 30};
        if (daylight > 0.05) {
            additive_glow(c, upper_left, 1.05 * whole_room.w, 0.8 * whole_room.h, "#FFE8B4", 0.09 * daylight);
        }
        if (darkness <= 0) continue;
        draw_evening_light(c, floor, darkness);
        draw_lamp_light(c, rooms[size_t(r)], layout.room_columns[size_t(r)], darkness);
    }
}

void draw_vignette(Ctx& c, Vec2 view_size, const SkyState& sky) {
    const double alpha = 0.15 + 0.15 * std::max(0.0, 0.8 - sky.light);
    vignette(c, {0, 0, view_size.x, view_size.y}, alpha);
}

}  // namespace tuft::den
