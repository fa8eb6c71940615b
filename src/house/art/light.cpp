#include "house/art/light.h"

#include <algorithm>

#include "art/light.h"
#include "house/art/rooms.h"
#include "house/art/windows.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;
constexpr Colour LAMP = "#FFC478";

// ---- Sunlight and moonlight on the floor

double clearness_of(const Weather& weather) {
    if (weather.rain) return 0.25;
    if (weather.snow) return 0.4;
    if (weather.sunny) return 1.25;
    return weather.cloud >= 0.6 ? 0.6 : 1;
}

// Returns how strongly the sun shines through the windows of a wall. In the morning, it is strongest in the east wall.
// In the evening, it is strongest in the west wall.
double sun_strength(Side wall, const SkyState& sky) {
    if (!sky.sun_progress) return 0;
    const double day = std::clamp((sky.light - 0.3) / 0.6, 0.0, 1.0) * clearness_of(sky.weather);
    const double east = 1 - 2 * *sky.sun_progress;  // 1 at sunrise, −1 at sunset
    switch (wall) {
        case Side::E: return day * (0.75 + 0.6 * east);
        case Side::W: return day * (0.75 - 0.6 * east);
        case Side::N: return day;
        default: return 0.7 * day;
    }
}

// Returns the colour of the light on the floor. Its alpha is the strength of the light.
Colour window_light_colour(Side wall, const SkyState& sky) {
    const double sun = sun_strength(wall, sky);
    const double moon = sky.stars ? std::max(0.0, 0.45 - sky.light) / 0.3 : 0;
    if (sun <= 0) return Colour("#A9C6F5").with_alpha(float(0.13 * moon));
    const Colour sunlight = sky.light < 0.8 ? Colour("#FFB978") : Colour("#FFE2A0");
    return sunlight.with_alpha(float(0.34 * sun));
}

// The light of one window on the floor, roughly a parallelogram. It is brightest along the edge near the window.
struct Beam {
    Vec2 corner;       // one end of the edge near the window
    Vec2 near_edge;    // vector from `corner` to the other end of that edge
    Vec2 to_far_edge;  // vector from the edge near the window to the opposite one, where the light has faded out
};

Beam beam_of(const Window& window, const SkyState& sky) {
    // A low sun shines further into the room. Before noon, the light leans to the right, and after noon to the left.
    const double from_noon = sky.sun_progress ? std::abs(*sky.sun_progress - 0.5) : 0;
    const double lean = sky.sun_progress ? (0.5 - *sky.sun_progress) * 1.5 * C : 0.3 * C;
    const double reach = (1.15 + 1.3 * from_noon) * C;
    const double x = window.x * C, y = window.y * C, length = window.length * C - 14;
    switch (window.wall) {
        case Side::N: return {{x + 7, y + WALL_FACE_HEIGHT + 2}, {length, 0}, {lean, reach}};
        case Side::S: return {{x + 7, y + C - 10}, {length, 0}, {0.4 * lean, -0.8 * C}};
        case Side::W: return {{x + 6, y + 8}, {0, length}, {reach, 0.5 * C}};
        default: return {{x + C - 6, y + 8}, {0, length}, {-reach, 0.5 * C}};
    }
}

// Returns a gradient that fades out towards the beam's far edge. The gradient is horizontal or vertical, whichever is
// closer to the direction of the beam.
CanvasGradient fading_light(Ctx& c, const Beam& beam, Colour colour) {
    const bool is_horizontal = std::abs(beam.to_far_edge.x) > std::abs(beam.to_far_edge.y);
    const Vec2 far_corner = beam.corner + beam.to_far_edge;
    const Vec2 start = is_horizontal ? Vec2{beam.corner.x, 0} : Vec2{0, beam.corner.y};
    const Vec2 end = is_horizontal ? Vec2{far_corner.x, 0} : Vec2{0, far_corner.y};
    CanvasGradient fade = c.createLinearGradient(start.x, start.y, end.x, end.y);
    fade.addColorStop(0, colour);
    fade.addColorStop(0.55f, colour.with_alpha(float(0.62 * colour.a)));
    fade.addColorStop(1, colour.with_alpha(0));
    return fade;
}

// Paints the light of one window on the floor, with a gap between its panes.
void paint_window_light(Ctx& c, const Window& window, const SkyState& sky) {
    const Colour colour = window_light_colour(window.wall, sky);
    if (colour.a < 0.01) return;
    const Beam beam = beam_of(window, sky);
    const Vec2 far_corner = beam.corner + beam.to_far_edge;
    c.fillStyle = fading_light(c, beam, colour);

    // `start`, `end` and `position` are positions along the window, from 0 to 1. At its far edge, the light is wider
    // than the window.
    constexpr double SPREAD = 0.12;
    const auto widened = [](double position) { return position + (position - 0.5) * 2 * SPREAD; };
    const int panes = 2 * window.length;
    const double gap = 3.2 / beam.near_edge.length();
    for (int i = 0; i < panes; i++) {
        const double start = double(i) / panes + (i ? gap / 2 : 0);
        const double end = double(i + 1) / panes - (i < panes - 1 ? gap / 2 : 0);
        c.beginPath();
        polyline_path(c, {beam.corner + beam.near_edge * start, beam.corner + beam.near_edge * end,
                          far_corner + beam.near_edge * widened(end), far_corner + beam.near_edge * widened(start)});
        c.fill();
    }
}

// Brightens the lawn as the sun rises and the clouds part.
void paint_sun_on_lawn(Ctx& c, const Room& garden, const SkyState& sky) {
    const double height = std::clamp((sky.light - 0.84) / 0.15, 0.0, 1.0);
    const double clearness = std::clamp((0.45 - sky.weather.cloud) / 0.2, 0.0, 1.0);
    const double strength = height * clearness;
    if (strength > 0) fill_box(c, Colour("#FFE28C").with_alpha(float(0.075 * strength)), box_of(garden), 0);
}

// Brightens the patches of sunlight in which the Fip can nap.
void paint_sunspots(Ctx& c, const HousePlan& plan, int level, const SkyState& sky) {
    c.fillStyle = window_light_colour(Side::N, sky);
    for (const Room& room : plan.rooms) {
        if (room.level != level) continue;
        for (const Piece& piece : room.furniture) {
            if (piece.kind != "sunspot") continue;
            const Rect spot = Rect{piece.x * C, piece.y * C, piece.w * C, piece.h * C}.expanded(-4);
            fill_sunspot(c, spot.centre(), {spot.w, spot.h});
        }
    }
}

// ---- The tint for the time of day. The finished picture is multiplied by it, so a white tint changes nothing.

// Returns a tint that is less violet than `indoor_tint`, so that grass stays green.
Colour lawn_tint(Colour indoor_tint, const SkyState& sky, double strength) {
    const Colour moonlight = "#4F74C8", low_sun = "#FFB884";
    const Colour sky_light = mix(moonlight, low_sun, std::clamp((sky.light - 0.3) / 0.2, 0.0, 1.0));
    return mix(indoor_tint, mix("#FFFFFF", sky_light, strength), 0.6);
}

// Returns the tint of a lawn that may be covered with snow. Snow gets a pale blue tint: with the tint of the grass, it
// would look like pink sand in the evening, and like a lake at night.
Colour snow_tint(Colour lawn, const SkyState& sky, double strength) {
    const Colour shaded_snow = mix("#FFFFFF", "#9DA8CA", strength);
    return mix(lawn, shaded_snow, std::min(1.0, 1.5 * sky.weather.snow_cover));
}

void fill_rect(Ctx& c, const Rect& box) { c.fillRect(box.x, box.y, box.w, box.h); }

// Tints the ground around the house, far beyond the edges of the screen.
void tint_surroundings(Ctx& c, const Rect& house, Colour tint) {
    constexpr double FAR = 4000;
    c.fillStyle = tint;
    fill_rect(c, {house.x - FAR, house.y - FAR, house.w + 2 * FAR, FAR});
    fill_rect(c, {house.x - FAR, house.bottom(), house.w + 2 * FAR, FAR});
    fill_rect(c, {house.x - FAR, house.y, FAR, house.h});
    fill_rect(c, {house.right(), house.y, FAR, house.h});
}

// Returns the tint of a room with lights: a gradient that is warm around the lamp, and close to `tint` further away.
// `brightness` is that of the ceiling light, from 0 to 1. As it rises, the warm light moves to the middle of the room
// and fills it. `lamp` is null if the room has none.
CanvasGradient lit_room_tint(Ctx& c, const Room& room, Colour tint, const Vec2* lamp, double brightness) {
    constexpr Colour WARM = "#FFEFD6";
    const Rect box = box_of(room);
    const Vec2 middle = box.centre(), start = lamp ? *lamp : middle;
    const Vec2 at = start + (middle - start) * brightness;
    const double room_radius = 0.75 * std::max(box.w, box.h);
    const double lamp_radius = room.is_outdoor ? 2.6 * C : 4.2 * C;
    const double radius = lerp(lamp ? lamp_radius : room_radius, room_radius, brightness);

    CanvasGradient pool = c.createRadialGradient(at.x, at.y, 0, at.x, at.y, radius);
    const auto add_stop = [&](float distance, double warmth_of_lamp, double warmth_of_ceiling_light) {
        const double warmth = lerp(lamp ? warmth_of_lamp : 0, warmth_of_ceiling_light, brightness);
        pool.addColorStop(distance, mix(tint, WARM, warmth));
    };
    add_stop(0, 0.75, 0.95);
    add_stop(0.45f, 0.4, 0.8);
    add_stop(1, 0.06, 0.45);
    return pool;
}

void tint_for_time_of_day(Ctx& c, const HousePlan& plan, int level, const SkyState& sky, const HouseLights& lights) {
    const Colour indoor_tint = time_of_day_tint(sky);
    const double strength = std::min(1.0, 1.75 * sky.tint_alpha);
    const Colour lawn = lawn_tint(indoor_tint, sky, strength), garden = snow_tint(lawn, sky, strength);
    const bool is_dark = darkness(sky) > 0;
    const auto kept = c.scoped_save();
    c.globalCompositeOperation = Composite::multiply;
    tint_surroundings(c, box_of(plan, level), lawn);
    for (const Room& room : plan.rooms) {
        if (room.level != level) continue;
        const Rect box = box_of(room);
        const auto found = std::ranges::find_if(lights.lamps, [&](Vec2 at) { return box.contains(at); });
        const Vec2* lamp = found == lights.lamps.end() ? nullptr : &*found;
        const double brightness = lights.brightness_in(plan, room);
        const Colour tint = room.is_outdoor ? garden : indoor_tint;
        if (is_dark && (brightness > 0 || lamp)) c.fillStyle = lit_room_tint(c, room, tint, lamp, brightness);
        else c.fillStyle = tint;
        fill_rect(c, box);
    }
}

// ---- Glows, which add light

// Returns whether the lamp is in this room. The bulb of a lantern at the garden's northern end is above the garden's
// box.
bool is_lamp_of(const Room& room, Vec2 lamp) {
    const Rect box = box_of(room);
    return box.contains(lamp) || (room.is_outdoor && lamp.y < box.y);
}

// Paints a glow on the shades of lamps at the north wall. These shades reach above the room's box, and
// paint_glows_in_room() only paints inside the box.
void paint_lampshades_at_wall(Ctx& c, const Room& room, const HouseLights& lights, double dark) {
    if (room.is_outdoor) return;
    const Rect box = box_of(room);
    for (const Vec2 lamp : lights.lamps) {
        const bool is_at_wall = box.contains(lamp) && lamp.y < box.y + 16;
        if (is_at_wall) additive_glow(c, lamp - Vec2{0, 10}, 26, 25, LAMP, 0.42 * dark, 0.85);
    }
}

// Paints the light that falls from the den through the cat flap into the hall. The den is always lit.
void paint_den_light(Ctx& c, const HousePlan& plan, double dark) {
    const Vec2 flap{(plan.den_door.x + 0.5) * C, plan.den_door.y * C + WALL_FACE_HEIGHT + 6};
    additive_glow(c, flap, 2.1 * C, 1.8 * C, LAMP, 0.32 * dark);
}

void paint_tv_light(Ctx& c, const Piece& tv, double alpha) {
    const Vec2 floor_below{(tv.x + 0.5 * tv.w) * C, (tv.y + 1) * C};
    additive_glow(c, floor_below, 2 * C, 1.7 * C, "#A9CBFF", alpha);
}

void paint_glows_in_room(Ctx& c, const HousePlan& plan, const Room& room, const HouseLights& lights, double dark) {
    const Rect box = box_of(room);
    const double brightness = lights.brightness_in(plan, room);
    const auto kept = c.scoped_save();
    if (!room.is_outdoor) {  // the walls block the light
        c.beginPath();
        c.rect(box.x, box.y, box.w, box.h);
        c.clip();
    }
    const double lamp_strength = std::max(dark, 0.35);  // lamps glow a little by day, too
    for (const Vec2 lamp : lights.lamps)
        if (is_lamp_of(room, lamp)) additive_glow(c, lamp, 2.1 * C, 1.9 * C, LAMP, 0.3 * lamp_strength, 0.45);
    if (brightness * dark > 0) {
        const double size = std::max(box.w, box.h);
        additive_glow(c, box.centre(), 0.62 * size, 0.55 * size, LAMP, 0.14 * brightness * dark);
    }
    if (room.id == "hall" && room.level == 0 && dark > 0) paint_den_light(c, plan, dark);
    if (lights.tv_brightness * brightness > 0) {
        const double alpha = 0.3 * lights.tv_brightness * brightness * dark;
        for (const Piece& piece : room.furniture)
            if (piece.kind == "tv") paint_tv_light(c, piece, alpha);
    }
}

// Paints a lit window and its light on the ground outside. Windows in a north wall are skipped, because they are seen
// from inside.
void paint_lit_window(Ctx& c, const Window& window, double strength) {
    if (window.wall == Side::N) return;
    const Rect glass = glass_of(window);
    Vec2 outward{0, 1};
    if (window.wall == Side::W) outward = {-1, 0};
    if (window.wall == Side::E) outward = {1, 0};
    const bool is_in_side_wall = outward.x != 0;
    const double rx = is_in_side_wall ? 40 : 0.8 * glass.w, ry = is_in_side_wall ? 0.8 * glass.h : 34;
    additive_glow(c, glass.centre() + outward * 16, rx, ry, LAMP, 0.5 * strength);
    const auto kept = c.scoped_save();
    c.globalCompositeOperation = Composite::lighter;
    fill_box(c, LAMP.with_alpha(float(0.8 * strength)), glass, 1);
}

void paint_lit_windows(Ctx& c, const HousePlan& plan, const Room& room, const HouseLights& lights, double dark) {
    if (room.is_outdoor) return;
    const bool has_lamp = std::ranges::any_of(lights.lamps, [&](Vec2 lamp) { return is_lamp_of(room, lamp); });
    const double lamp_brightness = has_lamp ? 0.5 : 0;  // the ceiling light is brighter
    const double brightness = std::max(lights.brightness_in(plan, room), lamp_brightness);
    if (brightness * dark <= 0) return;
    for (const size_t i : room.windows) paint_lit_window(c, plan.windows[i], brightness * dark);
}

}  // namespace

void paint_sunlight(Ctx& c, const HousePlan& plan, int level, const SkyState& sky) {
    const auto kept = c.scoped_save();
    c.globalCompositeOperation = Composite::lighter;
    for (const Window& window : plan.windows)
        if (plan.room(window.room)->level == level) paint_window_light(c, window, sky);
    for (const Room& room : plan.rooms)
        if (room.is_outdoor && room.level == level) paint_sun_on_lawn(c, room, sky);
    paint_sunspots(c, plan, level, sky);
}

void fill_sunspot(Ctx& c, Vec2 middle, Vec2 size) {
    // Returns a point of the patch, which is rotated a little. x and y are from −0.5 to 0.5.
    const auto point = [&](double x, double y) {
        return middle + Vec2{(0.8 * x + 0.2 * y) * size.x, (0.8 * y - 0.2 * x) * size.y};
    };
    constexpr double PANE = 0.48;
    for (const double x : {-0.5, 0.02})
        for (const double y : {-0.5, 0.02}) {
            c.beginPath();
            polyline_path(c, {point(x, y), point(x + PANE, y), point(x + PANE, y + PANE), point(x, y + PANE)});
            c.fill();
        }
}

bool lamps_are_on(const SkyState& sky) { return darkness(sky) > 0.15; }

static std::optional<Vec2> lamp_position(const PlacedProp& prop) {
    const bool has_table_lamp = prop.kind == Prop::side_table && prop.variant < MAX_LAMP_VARIANT;
    if (prop.kind == Prop::floor_lamp) return prop.foot - Vec2{0, 46};
    if (has_table_lamp) return prop.foot - Vec2{0, 26};
    return {};
}

static std::optional<Vec2> lamp_position(const Piece& piece, bool is_outdoors) {
    double bulb_height = 0;  // distance from the floor up to the bulb, in units
    if (piece.kind == "lamp") bulb_height = is_outdoors ? 58 : 48;
    else if (piece.kind == "bedside") bulb_height = 36;
    else return {};
    return Vec2{(piece.x + 0.5) * C, (piece.y + 1) * C - bulb_height};
}

std::optional<Vec2> lamp_position(const RoomObject& object) {
    return object.prop ? lamp_position(*object.prop) : lamp_position(*object.piece, object.room->is_outdoor);
}

void paint_light(Ctx& c, const HousePlan& plan, int level, const SkyState& sky, const HouseLights& lights) {
    if (sky.tint_alpha > 0) tint_for_time_of_day(c, plan, level, sky, lights);
    const double dark = darkness(sky);
    const auto kept = c.scoped_save();
    for (const Room& room : plan.rooms) {
        if (room.level != level) continue;
        paint_lampshades_at_wall(c, room, lights, dark);
        paint_glows_in_room(c, plan, room, lights, dark);
        paint_lit_windows(c, plan, room, lights, dark);
    }
}

}  // namespace tuft::house
