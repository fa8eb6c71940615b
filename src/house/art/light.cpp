#include "house/art/light.h"

#include <algorithm>

#include "art/light.h"
#include "house/art/rooms.h"
#include "house/art/windows.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;
constexpr Colour LAMP = "#FFC478";

// How strongly the sun falls through the windows of a side: in the morning through the eastern ones, in the evening through the western ones.
double sun_through(Side wall, const SkyState& sky) {
    const Weather& w = sky.weather;
    if (!sky.sun_progress) return 0;
    const double clear = w.rain ? 0.25 : w.snow ? 0.4 : w.sunny ? 1.25 : w.cloud >= 0.6 ? 0.6 : 1;
    const double day = std::clamp((sky.light - 0.3) / 0.6, 0.0, 1.0) * clear, east = 1 - 2 * *sky.sun_progress;
    switch (wall) {
        case Side::E: return day * (0.75 + 0.6 * east);
        case Side::W: return day * (0.75 - 0.6 * east);
        case Side::N: return day;
        default: return 0.7 * day;
    }
}

// The light of sun or moon that falls in there.
Colour beam_through(Side wall, const SkyState& sky) {
    const double sun = sun_through(wall, sky), moon = sky.stars ? std::max(0.0, 0.45 - sky.light) / 0.3 : 0;
    if (sun <= 0) return Colour("#A9C6F5").with_alpha(float(0.13 * moon));
    return (sky.light < 0.8 ? Colour("#FFB978") : Colour("#FFE2A0")).with_alpha(float(0.34 * sun));
}

// What one window throws on the floor: a bright field for each of its panes, drawn out along `way`.
void paint_patch(Ctx& c, const Window& window, const SkyState& sky) {
    const Colour colour = beam_through(window.wall, sky);
    if (colour.a < 0.01) return;
    const double low = sky.sun_progress ? std::abs(*sky.sun_progress - 0.5) : 0;
    const double lean = sky.sun_progress ? (0.5 - *sky.sun_progress) * 1.5 * C : 0.3 * C;
    const double far = (1.15 + 1.3 * low) * C;
    const double x = window.x * C, y = window.y * C, length = window.length * C - 14;
    Vec2 from, along, way;
    switch (window.wall) {
        case Side::N: from = {x + 7, y + WALL_FACE_HEIGHT + 2}, along = {length, 0}, way = {lean, far}; break;
        case Side::S: from = {x + 7, y + C - 10}, along = {length, 0}, way = {0.4 * lean, -0.8 * C}; break;
        case Side::W: from = {x + 6, y + 8}, along = {0, length}, way = {far, 0.5 * C}; break;
        default: from = {x + C - 6, y + 8}, along = {0, length}, way = {-far, 0.5 * C};
    }
    const bool across = way.x * way.x > way.y * way.y;
    const ColourStop near{0, colour}, middle{0.55f, colour.with_alpha(float(0.62 * colour.a))}, end{1, colour.with_alpha(0)};
    CanvasGradient fades = c.createLinearGradient(across ? from.x : 0, across ? 0 : from.y, across ? from.x + way.x : 0, across ? 0 : from.y + way.y);
    for (const ColourStop& stop : {near, middle, end}) fades.addColorStop(stop.at, stop.colour);
    c.fillStyle = fades;
    const int panes = 2 * window.length;
    const double bar = 3.2 / along.length(), spread = 0.12;  // the light widens on its way
    for (int i = 0; i < panes; i++) {
        const double a = double(i) / panes + (i ? bar / 2 : 0), b = double(i + 1) / panes - (i < panes - 1 ? bar / 2 : 0);
        const auto wider = [&](double at) { return at + (at - 0.5) * 2 * spread; };
        c.beginPath();
        const Vec2 far_a = from + way + along * wider(a), far_b = from + way + along * wider(b);
        polyline_path(c, {from + along * a, from + along * b, far_b, far_a});
        c.fill();
    }
}

// Dark rooms, each as bright as its lamps make it.
void paint_hour(Ctx& c, const HousePlan& plan, int level, const SkyState& sky, const HouseLights& lights) {
    const Colour hour = time_of_day_tint(sky);
    // Grass keeps its colour in a light that is less violet.
    const double strength = std::min(1.0, 1.75 * sky.tint_alpha);
    const Colour sky_light = mix("#4F74C8", "#FFB884", std::clamp((sky.light - 0.3) / 0.2, 0.0, 1.0));  // of the moon, or the low sun
    const Colour outdoors = mix(hour, mix("#FFFFFF", sky_light, strength), 0.6);
    // Snow is white at any hour, and pale blue in the shade: in the light of grass it would be pink sand in the evening, and a lake at night.
    const Colour shaded_snow = mix("#FFFFFF", "#9DA8CA", strength);
    const Colour over_snow = mix(outdoors, shaded_snow, std::min(1.0, 1.5 * sky.weather.snow_cover));
    const double dark = darkness(sky);
    constexpr Colour WARM = "#FFEFD6";
    const auto kept = c.scoped_save();
    c.globalCompositeOperation = Composite::multiply;
    const auto fill = [&](const Rect& box) { c.fillRect(box.x, box.y, box.w, box.h); };

    constexpr double FAR = 4000;  // its edge would show
    const Rect all = box_of(plan, level);
    c.fillStyle = outdoors;
    fill({all.x - FAR, all.y - FAR, all.w + 2 * FAR, FAR});
    fill({all.x - FAR, all.bottom(), all.w + 2 * FAR, FAR});
    fill({all.x - FAR, all.y, FAR, all.h});
    fill({all.right(), all.y, FAR, all.h});
    for (const Room& room : plan.rooms) {
        if (room.level != level) continue;
        const Rect box = box_of(room);
        const auto lamp = std::ranges::find_if(lights.lamps, [&](Vec2 at) { return box.contains(at); });
        const bool has_lamp = lamp != lights.lamps.end();
        const double up = lights.in(plan, room);
        const Colour ground = room.is_outdoor ? over_snow : hour;
        if (dark > 0 && (up > 0 || has_lamp)) {
            const Vec2 middle = box.centre(), from = has_lamp ? *lamp : middle, at = from + (middle - from) * up;
            const double whole = 0.75 * std::max(box.w, box.h), reach = !has_lamp ? whole : room.is_outdoor ? 2.6 * C : 4.2 * C;
            CanvasGradient pool = c.createRadialGradient(at.x, at.y, 0, at.x, at.y, lerp(reach, whole, up));
            const auto stop = [&](float away, double by_lamp, double when_up) {
                pool.addColorStop(away, mix(ground, WARM, lerp(has_lamp ? by_lamp : 0, when_up, up)));
            };
            stop(0, 0.75, 0.95);
            stop(0.45f, 0.4, 0.8);
            stop(1, 0.06, 0.45);
            c.fillStyle = pool;
        } else c.fillStyle = ground;
        fill(box);
    }
}

// A window of a lit room, as it is seen from outside.
void shine_out(Ctx& c, const Window& window, double strength) {
    if (window.wall == Side::N) return;  // that one shows its inner side
    const Rect glass = glass_of(window);
    const Vec2 out = window.wall == Side::W ? Vec2{-1, 0} : window.wall == Side::E ? Vec2{1, 0} : Vec2{0, 1};
    const bool aside = out.x != 0;
    const double rx = aside ? 40 : 0.8 * glass.w, ry = aside ? 0.8 * glass.h : 34;
    additive_glow(c, glass.centre() + out * 16, rx, ry, LAMP, 0.5 * strength);
    const auto kept = c.scoped_save();
    c.globalCompositeOperation = Composite::lighter;
    fill_box(c, LAMP.with_alpha(float(0.8 * strength)), glass, 1);
}

}  // namespace

void paint_sunlight(Ctx& c, const HousePlan& plan, int level, const SkyState& sky) {
    const auto kept = c.scoped_save();
    c.globalCompositeOperation = Composite::lighter;
    for (const Window& window : plan.windows)
        if (plan.room(window.room)->level == level) paint_patch(c, window, sky);
    // The lawn brightens as the sun rises, and as the clouds part.
    const double sunny = std::clamp((sky.light - 0.84) / 0.15, 0.0, 1.0) * std::clamp((0.45 - sky.weather.cloud) / 0.2, 0.0, 1.0);
    for (const Room& room : plan.rooms)
        if (sunny > 0 && room.is_outdoor && room.level == level) fill_box(c, Colour("#FFE28C").with_alpha(float(0.075 * sunny)), box_of(room), 0);
    c.fillStyle = beam_through(Side::N, sky);
    for (const Room& room : plan.rooms)
        for (const Piece& piece : room.furniture) {
            if (room.level != level || piece.kind != "sunspot") continue;
            const Rect spot = Rect{piece.x * C, piece.y * C, piece.w * C, piece.h * C}.expanded(-4);
            fill_sunspot(c, spot.centre(), {spot.w, spot.h});
        }
}

void fill_sunspot(Ctx& c, Vec2 middle, Vec2 size) {
    const auto at = [&](double x, double y) { return middle + Vec2{(0.8 * x + 0.2 * y) * size.x, (0.8 * y - 0.2 * x) * size.y}; };
    for (const double x : {-0.5, 0.02})
        for (const double y : {-0.5, 0.02}) {
            c.beginPath();
            polyline_path(c, {at(x, y), at(x + 0.48, y), at(x + 0.48, y + 0.48), at(x, y + 0.48)});
            c.fill();
        }
}

bool lamps_burn(const SkyState& sky) { return darkness(sky) > 0.15; }

std::optional<Vec2> lamp_of(const RoomObject& thing) {
    if (const PlacedProp* prop = thing.prop) {
        if (prop->kind == Prop::floor_lamp) return prop->foot - Vec2{0, 46};
        if (prop->kind == Prop::side_table && prop->variant < MAX_LAMP_VARIANT) return prop->foot - Vec2{0, 26};
        return {};
    }
    const Piece& piece = *thing.piece;
    if (piece.kind != "lamp" && piece.kind != "bedside") return {};
    return Vec2{(piece.x + 0.5) * C, (piece.y + 1) * C - (thing.room->is_outdoor ? 58 : piece.kind == "lamp" ? 48 : 36)};
}

void paint_light(Ctx& c, const HousePlan& plan, int level, const SkyState& sky, const HouseLights& lights) {
    if (sky.tint_alpha > 0) paint_hour(c, plan, level, sky, lights);
    const double dark = darkness(sky), burning = std::max(dark, 0.35);  // a little by day, too
    const auto kept = c.scoped_save();
    for (const Room& room : plan.rooms) {
        if (room.level != level) continue;
        const Rect box = box_of(room);
        const double up = lights.in(plan, room);
        double shines = up;  // through its windows
        for (const Vec2 at : lights.lamps)  // the shade of one at the north wall rises above the room
            if (!room.is_outdoor && box.contains(at) && at.y < box.y + 16) additive_glow(c, at - Vec2{0, 10}, 26, 25, LAMP, 0.42 * dark, 0.85);
        {
            const auto inside = c.scoped_save();
            if (!room.is_outdoor) {
                c.beginPath();
                c.rect(box.x, box.y, box.w, box.h);
                c.clip();
            }
            for (const Vec2 at : lights.lamps)
                if (box.contains(at) || (room.is_outdoor && at.y < box.y)) {
                    additive_glow(c, at, 2.1 * C, 1.9 * C, LAMP, 0.3 * burning, 0.45);
                    shines = std::max(shines, 0.5);
                }
            if (up * dark > 0) additive_glow(c, box.centre(), 0.62 * std::max(box.w, box.h), 0.55 * std::max(box.w, box.h), LAMP, 0.14 * up * dark);
            if (level == 0 && room.id == "hall" && dark > 0)  // the den is lit: it shines through the flap
                additive_glow(c, {(plan.den_door.x + 0.5) * C, plan.den_door.y * C + WALL_FACE_HEIGHT + 6}, 2.1 * C, 1.8 * C, LAMP, 0.32 * dark);
            for (const Piece& piece : room.furniture)
                if (lights.film * up > 0 && piece.kind == "tv") {
                    const Vec2 below{(piece.x + 0.5 * piece.w) * C, (piece.y + 1) * C};
                    additive_glow(c, below, 2 * C, 1.7 * C, "#A9CBFF", 0.3 * lights.film * up * dark);
                }
        }
        if (shines * dark > 0 && !room.is_outdoor)
            for (const size_t i : room.windows) shine_out(c, plan.windows[i], shines * dark);
    }
}

}  // namespace tuft::house
