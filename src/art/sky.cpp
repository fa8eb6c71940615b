#include "art/sky.h"

#include <algorithm>
#include <cmath>

#include "art/light.h"
#include "base/hash.h"
#include "base/numbers.h"
#include "platform/draw_list.h"

namespace tuft {

// ---- sun, moon and stars ----

namespace {

// The functions below draw the view behind a window. `glass` is the window pane. `scale` makes everything larger in
// larger windows: it is 1 for a window of 70 × 70 units.

// Returns the opacity of the sun or the moon, which bad weather makes fainter.
double sun_opacity(const Weather& weather) {
    if (weather.rain) return 0.25;
    if (weather.snow) return 0.3;
    return weather.cloud >= 0.6 ? 0.7 : 1;
}

Vec2 sun_position(const Rect& glass, const SkyState& sky, double scale) {
    const double progress = *sky.sun_progress;
    const double descent = 4 * (progress - 0.5) * (progress - 0.5);  // 0 at noon, 1 at sunrise and sunset
    return {glass.x + 10 * scale + progress * (glass.w - 20 * scale), glass.y + 14 * scale + 0.45 * descent * glass.h};
}

void sun(Ctx& c, const Rect& glass, const SkyState& sky, double scale, bool rays) {
    struct SunColours {
        Colour halo, rim, centre;
    };
    constexpr SunColours HIGH{"#FFECAA", "#FFE596", "#FFF6D2"}, LOW{"#FFB27E", "#F9B878", "#FFD3A0"};
    // The sun counts as low during this share of the day after sunrise, and during the same share before sunset.
    constexpr double LOW_SHARE = 0.12;
    const bool is_low = *sky.sun_progress < LOW_SHARE || *sky.sun_progress > 1 - LOW_SHARE;
    const SunColours& colours = is_low ? LOW : HIGH;
    const Vec2 at = sun_position(glass, sky, scale);
    const auto kept = c.scoped_save();
    c.globalAlpha *= sun_opacity(sky.weather);
    // A sun with rays has a stronger halo. An additive glow of that strength would turn the blue sky turquoise.
    if (rays) light_spot(c, at, 24 * scale, 24 * scale, colours.halo, 0.8);
    else additive_glow(c, at, 24 * scale, 24 * scale, colours.halo, 0.45);
    fill_disc(c, colours.rim, at, 7.4 * scale);
    fill_disc(c, colours.centre, at - Vec2{1, 1.2} * scale, 5.4 * scale);
}

void sun_rays(Ctx& c, Vec2 sun, double t, double scale) {
    for (int i = 0; i < 8; i++) {
        const double angle = i * PI / 4 + 0.2 * t;
        const Vec2 direction = {std::cos(angle), std::sin(angle)};
        line(c, "rgba(255,222,140,.85)", 1.3 * scale,
             {sun + direction * (9.8 * scale), sun + direction * (12.8 * scale)});
    }
}

Vec2 moon_position(const Rect& glass, double scale) { return {glass.x + 0.74 * glass.w, glass.y + 17 * scale}; }

void moon(Ctx& c, const Rect& glass, const SkyState& sky, double scale) {
    const Vec2 at = moon_position(glass, scale);
    const auto kept = c.scoped_save();
    c.globalAlpha *= sun_opacity(sky.weather);
    additive_glow(c, at, 21 * scale, 21 * scale, "#FFF2C4", 0.3);
    // a crescent: its outer edge is an arc, and its inner edge a curve between the ends of the arc
    c.fillStyle = "#FBEFBE";
    c.beginPath();
    c.arc(at.x, at.y, 7.6 * scale, 0.28 * PI, 1.62 * PI);
    c.quadraticCurveTo(at.x - 4.4 * scale, at.y + 0.6 * scale, at.x + 4.8 * scale, at.y + 5.9 * scale);
    c.fill();
}

// Draws twinkling stars in the upper half of the window, but none in front of the moon.
void stars(Ctx& c, const Rect& glass, double t, double scale) {
    const auto kept = c.scoped_save();
    c.fillStyle = "#FFF6D8";
    const double opacity = c.globalAlpha;
    for (int i = 0; i < 13; i++) {
        c.globalAlpha = opacity * (0.4 + 0.6 * std::abs(std::sin(0.9 * t + 1.7 * i)));
        const Vec2 at = {glass.x + 5 * scale + std::fmod(37.0 * i * scale, glass.w - 10 * scale),
                         glass.y + 5 * scale + std::fmod(23.0 * i * scale, 0.55 * glass.h)};
        if (distance(at, moon_position(glass, scale)) < 11 * scale) continue;
        if (i % 3 == 0) star(c, at.x, at.y, 2.5 * scale);
        else fill_disc(c, at, 0.8 * scale);
    }
}

// ---- clouds and garden ----

Colour cloud_colour(const SkyState& sky, bool is_overcast) {
    double greyness = 0;
    if (is_overcast) greyness = sky.weather.rain ? 0.5 : 0.24;
    const double darkness = 0.5 * (1 - std::min(1.0, sky.light + 0.15));
    return mix(mix("#FFFFFF", "#A9B4C6", greyness), sky.bottom, darkness).with_alpha(0.94f);
}

// Draws clouds that drift to the right. A cloud that has left the window appears again on the left.
void drifting_clouds(Ctx& c, const Rect& glass, const SkyState& sky, double t, double scale) {
    const Weather& weather = sky.weather;
    const bool is_overcast = weather.cloud >= 0.6 || weather.rain || weather.snow;
    const int fair_weather_count = weather.sunny ? 1 : 2, count = is_overcast ? 4 : fair_weather_count;
    const Colour colour = cloud_colour(sky, is_overcast);
    for (int i = 0; i < count; i++) {
        const double size = scale * (0.85 + 0.2 * (i % 2)), path_length = glass.w + 44 * scale;
        const double distance = 0.3 * glass.w + t * scale * (1.6 + 0.7 * i) + 41 * i * scale;
        const double x = std::fmod(distance, path_length) - 22 * scale;
        const auto kept = c.scoped_save();
        c.translate(glass.x + x, glass.y + (15 + 9 * i) * scale);
        draw_cached(c, hash_of("cloud", size, pack_premultiplied(colour)), [&] { cloud(c, {0, 0}, size, colour); });
    }
}

// Draws two hills with trees and flowers. They can be covered with snow, and are tinted by the time of day.
void garden(Ctx& c, const Rect& glass, const SkyState& sky, double scale) {
    const double snow = 0.9 * sky.weather.snow_cover, tint = std::min(0.6, 1.6 * sky.tint_alpha);
    const auto tinted = [&](Colour colour, Colour snowy_colour) {
        return mix(mix(colour, sky.tint, tint), mix(snowy_colour, sky.tint, 0.6 * tint), snow);
    };
    const Colour far_hill = tinted("#A5D79B", "#E6EDF7"), near_hill = tinted("#BFE3A8", "#F6F9FD");
    const Colour tree = tinted("#7FBF92", "#D8E4EF"), trunk = tinted("#B98A68", "#B98A68");
    const double bottom = glass.bottom();

    fill_oval(c, far_hill, {glass.x + 0.82 * glass.w, bottom + 0.14 * glass.h}, 0.56 * glass.w, 0.34 * glass.h);
    struct Tree {
        double x, height;  // position of the treetop: distance from the left and from the bottom, 0 to 1
        double size;
    };
    for (const Tree& place : {Tree{0.66, 0.17, 4}, {0.75, 0.2, 5.2}, {0.88, 0.17, 4}}) {
        const double size = place.size * scale;
        const Vec2 crown = {glass.x + place.x * glass.w, bottom - place.height * glass.h};
        fill_box(c, trunk, {crown.x - 0.6 * scale, crown.y, 1.2 * scale, size + scale}, 0.3 * scale);
        fill_oval(c, tree, crown, 0.72 * size, size);
        const Colour highlight = mix(tree, "#FFFFFF", 0.25 + 0.4 * snow);
        fill_oval(c, highlight, crown - Vec2{0.2 * size, 0.35 * size}, 0.36 * size, 0.45 * size);
    }
    fill_oval(c, near_hill, {glass.x + 0.24 * glass.w, bottom + 0.12 * glass.h}, 0.56 * glass.w, 0.36 * glass.h);

    if (snow > 0.4) return;
    static constexpr Colour FLOWERS[] = {PALETTE.rose, PALETTE.butter, "#FFFFFF"};
    for (int i = 0; i < 7; i++) {
        const double x = glass.x + 3 * scale + std::fmod(17.0 * i * scale, 0.56 * glass.w);
        const double height = (2.5 + 4.2 * (i * 5 % 3)) * scale;
        fill_disc(c, mix(FLOWERS[i % 3], sky.tint, tint), {x, bottom - height}, 0.95 * scale);
    }
}

}  // namespace

void cloud(Ctx& c, Vec2 at, double size, Colour colour) {
    struct Puff {
        double x, y, r;
    };
    c.fillStyle = colour;
    c.beginPath();
    for (const Puff puff : {Puff{0, -1, 7}, {8, -2.4, 6}, {-7.5, 1, 5}, {14, 1.2, 4.4}}) {
        c.moveTo(at.x + (puff.x + puff.r) * size, at.y + puff.y * size);
        c.arc(at.x + puff.x * size, at.y + puff.y * size, puff.r * size, 0, TAU);
    }
    c.roundRect(at.x - 12 * size, at.y, 30 * size, 6 * size, 3 * size);
    c.fill();
    // a highlight
    fill_oval(c, Colour(1, 1, 1, 0.5f * colour.a), at + Vec2{-1.6, -4} * size, 3.6 * size, 2 * size, -0.3);
}

// ---- snow and rain ----

void snowfall(Ctx& c, const Rect& within, double t, int flakes, double size) {
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(255,255,255,.95)";
    for (int i = 0; i < flakes; i++) {
        const double fallen = t * size * (10 + 4 * (i % 4)), height = within.h + 6 * size;
        const double y = std::fmod(37.0 * i * size + fallen, height) - 3 * size;
        const double x = std::fmod(53.0 * i * size, within.w) + 3.4 * size * std::sin(1.1 * t + i);
        fill_disc(c, {within.x + x, within.y + y}, size * (i % 3 ? 1.1 : 1.8));
    }
}

void rainfall(Ctx& c, const Rect& within, double t, int drops, double size) {
    const double speed = 92 * size;
    std::vector<Vec2> streaks;  // two points for each drop
    for (int i = 0; i < drops; i++) {
        const double y = std::fmod(31.0 * i * size + speed * t, within.h + 9 * size) - 8 * size;
        // The wind blows the drops to the left. Drops that leave the rectangle appear again on the right.
        const double x = within.x + std::fmod(19.0 * i * size + within.w - 0.35 * y, within.w);
        streaks.push_back({x, within.y + y});
        streaks.push_back({x - 2.6 * size, within.y + y + 7.5 * size});
    }
    c.stroke_segments(streaks, "rgba(255,255,255,.75)", 1.1 * size);
}

// ---- windows ----

void crescent_path(Ctx& c, Vec2 at, double r) {
    // Positions of the crescent's two tips on the circle: radians above and below the point on the right.
    constexpr double UPPER_TIP = 1.25, LOWER_TIP = 0.75;
    const Vec2 upper_tip = at + Vec2{std::cos(UPPER_TIP), -std::sin(UPPER_TIP)} * r;
    c.arc(at.x, at.y, r, -UPPER_TIP, LOWER_TIP, true);
    c.quadraticCurveTo(at.x - 0.6 * r, at.y + 0.64 * r, upper_tip.x, upper_tip.y);
    c.closePath();
}

void glass_reflection(Ctx& c, const Rect& glass, double alpha) {
    constexpr double SLANT = 50;  // how much farther left a stripe ends than it begins, in a pane that is 140 wide
    const double centre_x = glass.centre().x, scale = glass.w / 140;
    const auto stripe = [&](double left, double right) {
        c.beginPath();
        polyline_path(c, {{centre_x + left * scale, glass.y},
                          {centre_x + right * scale, glass.y},
                          {centre_x + (right - SLANT) * scale, glass.bottom()},
                          {centre_x + (left - SLANT) * scale, glass.bottom()}});
        c.fill();
    };
    c.fillStyle = Colour(1, 1, 1, float(alpha));
    stripe(16, 38);
    stripe(44, 50);
}

void draw_sky(Ctx& c, const Rect& glass, const SkyState& sky, double t, bool rays) {
    const double scale = std::sqrt(glass.w * glass.h) / 70;
    const Weather& weather = sky.weather;
    const uint64_t look = hash_of(sky_key(sky), glass.w, glass.h, rays);
    const Rect area = {0, 0, glass.w, glass.h};
    const auto kept = c.scoped_save();
    c.scissor(glass);
    c.translate(glass.x, glass.y);

    draw_cached(c, hash_of("sky", look), [&] {
        c.fillStyle = vertical_gradient(0, glass.h, {{0, sky.top}, {1, mix(sky.bottom, "#FFFFFF", 0.25)}});
        c.fillRect(0, 0, glass.w, glass.h);
        if (sky.sun_progress) sun(c, area, sky, scale, rays);
        else moon(c, area, sky, scale);
    });
    if (rays && sky.sun_progress && weather.sunny) sun_rays(c, sun_position(area, sky, scale), t, scale);
    const bool shows_stars = sky.stars && !weather.rain && !weather.snow;
    if (shows_stars) stars(c, area, t, scale);
    else drifting_clouds(c, area, sky, t, scale);
    draw_cached(c, hash_of("garden", look), [&] { garden(c, area, sky, scale); });
    if (weather.rain) rainfall(c, area, t, 14, scale);
    if (weather.snow) snowfall(c, area, t, 16, scale);
}

void sunny_pane(Ctx& c, const Rect& glass, double corner) {
    const auto kept = c.scoped_save();
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, corner);
    c.clip();
    draw_sky(c, glass, SUNNY_SKY, 0);
    glass_reflection(c, glass);
}

void sunny_window(Ctx& c, const Rect& glass, double corner, double bar) {
    const Vec2 centre = glass.centre();
    sunny_pane(c, glass, corner);
    line(c, PALETTE.cream, bar, {{centre.x, glass.y}, {centre.x, glass.bottom()}});
    line(c, PALETTE.cream, bar, {{glass.x, centre.y}, {glass.right(), centre.y}});
    const auto kept = c.scoped_save();
    c.strokeStyle = outline_colour(PALETTE.sky);
    c.lineWidth = 1.2;
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, corner);
    c.stroke();
}

// ---- light inside the house ----

Daylight window_light(const SkyState& sky) {
    // The sun counts as low during this share of the day after sunrise, and during the same share before sunset.
    constexpr double LOW_SHARE = 0.15;
    const double light = std::clamp(sky.light, 0.0, 1.0);
    const bool sun_is_low = sky.sun_progress && (*sky.sun_progress < LOW_SHARE || *sky.sun_progress > 1 - LOW_SHARE);
    if (sky.stars && light < 0.35) return {"#BED2FF", 0.06};
    if (sky.weather.snow || sky.weather.snow_cover > 0.4) return {"#E1EBFF", 0.12 + 0.12 * light};
    if (sky.weather.sunny) return {"#FFE08C", 0.2 + 0.24 * light};
    if (sun_is_low) return {"#FFBE82", 0.16 + 0.18 * light};
    return {"#FFE296", 0.14 + 0.22 * light};
}

double darkness(const SkyState& sky) { return std::clamp((0.8 - sky.light) / 0.65, 0.0, 1.0); }

Colour time_of_day_tint(const SkyState& sky) {
    // Brighten the sky's tint to the same level at any hour, and make it a little more violet.
    const Colour tint = sky.tint;
    const float factor = 0.8f / std::max({tint.r, tint.g, tint.b, 0.01f});
    const Colour hue = mix({tint.r * factor, tint.g * factor, tint.b * factor}, "#C78FA8", 0.4);
    return mix("#FFFFFF", hue, std::min(1.0, 1.75 * sky.tint_alpha));
}

uint64_t sky_key(const SkyState& sky) {
    const Weather& weather = sky.weather;
    const double sun_step = sky.sun_progress ? std::floor(40 * *sky.sun_progress) : -1;
    return hash_of(sky.time_of_day, sky.stars, weather.rain, weather.snow, weather.sunny, std::floor(20 * sky.light),
                   std::floor(10 * weather.snow_cover), std::floor(10 * weather.cloud), sun_step);
}

// ---- the background ----

void draw_backdrop(Ctx& c, Vec2 view, Vec2 camera, double scale, const SkyState& sky) {
    constexpr double SPACING = 36, RADIUS = 3.5;  // distance between two diamonds, and half the width of a diamond
    constexpr double CAMERA_SPEED = 0.5;          // speed of the pattern, as a share of the camera's speed
    const double darkness = 0.75 * std::max(0.0, 0.85 - sky.light);
    const Colour top = mix("#FBEDE1", sky.top, darkness), bottom = mix("#F1D9C8", sky.bottom, 0.8 * darkness);
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(0, view.y, {{0, top}, {1, bottom}});
    c.fillRect(0, 0, view.x, view.y);

    // Every second row of diamonds is shifted by half a column, so the pattern repeats after one column and two rows.
    // The recorded pattern is larger than the view by that much. So it only has to be moved by less than one
    // repetition.
    const Vec2 shift = camera * (CAMERA_SPEED * scale);
    c.translate(-shift.x + SPACING * std::floor(shift.x / SPACING),
                -shift.y + 2 * SPACING * std::floor(shift.y / (2 * SPACING)));
    c.draw_cached(hash_of("backdrop", view.x, view.y), [&] {
        c.fillStyle = "rgba(232,160,140,.13)";
        for (int row = 0; row * SPACING < view.y + 2 * SPACING + RADIUS; row++)
            for (double x = row % 2 ? SPACING / 2 : 0; x < view.x + SPACING + RADIUS; x += SPACING) {
                const double y = row * SPACING;
                c.beginPath();
                polyline_path(c, {{x, y - RADIUS}, {x + RADIUS, y}, {x, y + RADIUS}, {x - RADIUS, y}});
                c.fill();
            }
    });
}

}  // namespace tuft
