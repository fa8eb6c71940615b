#include "art/sky.h"

#include <algorithm>
#include <cmath>

#include "art/light.h"
#include "base/hash.h"
#include "base/numbers.h"
#include "platform/draw_list.h"

namespace tuft {

namespace {

constexpr double TURNING = 0.12;  // the sun is low for so long after it has risen and before it sets

bool low(const SkyState& sky) {
    return sky.sun_progress && (*sky.sun_progress < TURNING || *sky.sun_progress > 1 - TURNING);
}

// How clearly sun and moon show through the weather.
double clearness(const Weather& w) { return w.rain ? 0.25 : w.snow ? 0.3 : w.cloud >= 0.6 ? 0.7 : 1; }

Vec2 sun_at(const Rect& glass, const SkyState& sky, double k) {
    const double way = *sky.sun_progress, high = 4 * (way - 0.5) * (way - 0.5);
    return {glass.x + 10 * k + way * (glass.w - 20 * k), glass.y + 14 * k + 0.45 * high * glass.h};
}

void sun(Ctx& c, const Rect& glass, const SkyState& sky, double k, bool rays) {
    const Vec2 at = sun_at(glass, sky, k);
    struct Disc { Colour halo, rim, heart; };
    constexpr Disc HIGH{"#FFECAA", "#FFE596", "#FFF6D2"}, LOW{"#FFB27E", "#F9B878", "#FFD3A0"};
    const Disc& disc = low(sky) ? LOW : HIGH;
    const auto kept = c.scoped_save();
    c.globalAlpha *= clearness(sky.weather);
    if (rays) light_spot(c, at, 24 * k, 24 * k, disc.halo, 0.8);  // so wide, added light would turn the sky turquoise
    else additive_glow(c, at, 24 * k, 24 * k, disc.halo, 0.45);
    fill_disc(c, disc.rim, at, 7.4 * k);
    fill_disc(c, disc.heart, at - Vec2{1, 1.2} * k, 5.4 * k);
}

Vec2 moon_at(const Rect& glass, double k) { return {glass.x + 0.74 * glass.w, glass.y + 17 * k}; }

void moon(Ctx& c, const Rect& glass, const SkyState& sky, double k) {
    const Vec2 at = moon_at(glass, k);
    const auto kept = c.scoped_save();
    c.globalAlpha *= clearness(sky.weather);
    additive_glow(c, at, 21 * k, 21 * k, "#FFF2C4", 0.3);
    // A crescent: the outer arc and one that cuts into it.
    c.fillStyle = "#FBEFBE";
    c.beginPath();
    c.arc(at.x, at.y, 7.6 * k, 0.28 * PI, 1.62 * PI);
    c.quadraticCurveTo(at.x - 4.4 * k, at.y + 0.6 * k, at.x + 4.8 * k, at.y + 5.9 * k);
    c.fill();
}

void stars(Ctx& c, const Rect& glass, double t, double k) {
    const auto kept = c.scoped_save();
    c.fillStyle = "#FFF6D8";
    const double shown = c.globalAlpha;
    for (int i = 0; i < 13; i++) {
        c.globalAlpha = shown * (0.4 + 0.6 * std::abs(std::sin(0.9 * t + 1.7 * i)));
        const double x = glass.x + 5 * k + std::fmod(37.0 * i * k, glass.w - 10 * k), y = glass.y + 5 * k + std::fmod(23.0 * i * k, 0.55 * glass.h);
        if (distance({x, y}, moon_at(glass, k)) < 11 * k) continue;
        if (i % 3 == 0) star(c, x, y, 2.5 * k);
        else fill_disc(c, {x, y}, 0.8 * k);
    }
}

void sunrays(Ctx& c, Vec2 at, double t, double k) {
    for (int i = 0; i < 8; i++) {
        const double angle = i * PI / 4 + 0.2 * t;
        const Vec2 way = {std::cos(angle), std::sin(angle)};
        line(c, "rgba(255,222,140,.85)", 1.3 * k, {at + way * (9.8 * k), at + way * (12.8 * k)});
    }
}

void clouds(Ctx& c, const Rect& glass, const SkyState& sky, double t, double k) {
    const Weather& w = sky.weather;
    const bool heavy = w.cloud >= 0.6 || w.rain || w.snow;
    const int count = heavy ? 4 : w.sunny ? 1 : 2;
    const Colour lit = mix(mix("#FFFFFF", "#A9B4C6", heavy ? (w.rain ? 0.5 : 0.24) : 0), sky.bottom, 0.5 * (1 - std::min(1.0, sky.light + 0.15))).with_alpha(0.94f);
    for (int i = 0; i < count; i++) {
        const double size = k * (0.85 + 0.2 * (i % 2)), room = glass.w + 44 * k;
        const double x = std::fmod(0.3 * glass.w + t * k * (1.6 + 0.7 * i) + 41 * i * k, room) - 22 * k;
        const auto one = c.scoped_save();
        c.translate(glass.x + x, glass.y + (15 + 9 * i) * k);
        draw_cached(c, hash_of("cloud", size, pack_premultiplied(lit)), [&] { cloud(c, {0, 0}, size, lit); });
    }
}

// Two hills with a few trees. Snow lies on them, and they take the colour of the hour.
void garden(Ctx& c, const Rect& glass, const SkyState& sky, double k) {
    const double snow = 0.9 * sky.weather.snow_cover, hour = std::min(0.6, 1.6 * sky.tint_alpha);
    const auto seen = [&](Colour colour, Colour white) { return mix(mix(colour, sky.tint, hour), mix(white, sky.tint, 0.6 * hour), snow); };
    const double foot = glass.bottom();
    const Vec2 left = {glass.x + 0.24 * glass.w, foot + 0.12 * glass.h}, right = {glass.x + 0.82 * glass.w, foot + 0.14 * glass.h};
    const Colour far = seen("#A5D79B", "#E6EDF7"), near = seen("#BFE3A8", "#F6F9FD"), tree = seen("#7FBF92", "#D8E4EF");

    fill_oval(c, far, right, 0.56 * glass.w, 0.34 * glass.h);
    for (const double x : {0.66, 0.75, 0.88}) {
        const double size = (x == 0.75 ? 5.2 : 4) * k, y = foot - (x == 0.75 ? 0.2 : 0.17) * glass.h;
        const Vec2 top = {glass.x + x * glass.w, y};
        fill_box(c, seen("#B98A68", "#B98A68"), {top.x - 0.6 * k, top.y, 1.2 * k, size + k}, 0.3 * k);
        fill_oval(c, tree, top, 0.72 * size, size);
        fill_oval(c, mix(tree, "#FFFFFF", 0.25 + 0.4 * snow), top - Vec2{0.2 * size, 0.35 * size}, 0.36 * size, 0.45 * size);
    }
    fill_oval(c, near, left, 0.56 * glass.w, 0.36 * glass.h);
    if (snow > 0.4) return;
    static constexpr Colour FLOWERS[] = {PALETTE.rose, PALETTE.butter, "#FFFFFF"};
    for (int i = 0; i < 7; i++) {
        const double x = glass.x + 3 * k + std::fmod(17.0 * i * k, 0.56 * glass.w);
        fill_disc(c, mix(FLOWERS[i % 3], sky.tint, hour), {x, foot - (2.5 + 4.2 * (i * 5 % 3)) * k}, 0.95 * k);
    }
}

}  // namespace

void cloud(Ctx& c, Vec2 at, double size, Colour colour) {
    c.fillStyle = colour;
    c.beginPath();
    struct Puff { double x, y, r; };
    for (const Puff puff : {Puff{0, -1, 7}, {8, -2.4, 6}, {-7.5, 1, 5}, {14, 1.2, 4.4}}) {
        c.moveTo(at.x + (puff.x + puff.r) * size, at.y + puff.y * size);
        c.arc(at.x + puff.x * size, at.y + puff.y * size, puff.r * size, 0, TAU);
    }
    c.roundRect(at.x - 12 * size, at.y, 30 * size, 6 * size, 3 * size);
    c.fill();
    fill_oval(c, Colour(1, 1, 1, 0.5f * colour.a), at + Vec2{-1.6, -4} * size, 3.6 * size, 2 * size, -0.3);
}

void snowfall(Ctx& c, const Rect& within, double t, int flakes, double size) {
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(255,255,255,.95)";
    for (int i = 0; i < flakes; i++) {
        const double down = std::fmod(37.0 * i * size + t * size * (10 + 4 * (i % 4)), within.h + 6 * size) - 3 * size;
        const double across = std::fmod(53.0 * i * size, within.w) + 3.4 * size * std::sin(1.1 * t + i);
        fill_disc(c, {within.x + across, within.y + down}, size * (i % 3 ? 1.1 : 1.8));
    }
}

void rainfall(Ctx& c, const Rect& within, double t, int drops, double size) {
    std::vector<Vec2> streaks;
    for (int i = 0; i < drops; i++) {
        const double fallen = std::fmod(31.0 * i * size + 92 * size * t, within.h + 9 * size) - 8 * size;
        const double x = within.x + std::fmod(19.0 * i * size + within.w - 0.35 * fallen, within.w);
        streaks.push_back({x, within.y + fallen});
        streaks.push_back({x - 2.6 * size, within.y + fallen + 7.5 * size});
    }
    c.stroke_segments(streaks, "rgba(255,255,255,.75)", 1.1 * size);
}

void crescent_path(Ctx& c, Vec2 at, double r) {
    constexpr double HORN = 1.25, TAIL = 0.75;
    const Vec2 horn = at + Vec2{std::cos(HORN), -std::sin(HORN)} * r;
    c.arc(at.x, at.y, r, -HORN, TAIL, true);
    c.quadraticCurveTo(at.x - 0.6 * r, at.y + 0.64 * r, horn.x, horn.y);
    c.closePath();
}

void glass_reflection(Ctx& c, const Rect& glass, double alpha) {
    const double x = glass.centre().x, k = glass.w / 140;
    c.fillStyle = Colour(1, 1, 1, float(alpha));
    for (const auto& [from, to] : {std::pair{16.0, 38.0}, {44.0, 50.0}}) {
        c.beginPath();
        polyline_path(c, {{x + from * k, glass.y}, {x + to * k, glass.y}, {x + (to - 50) * k, glass.bottom()}, {x + (from - 50) * k, glass.bottom()}});
        c.fill();
    }
}

void draw_sky(Ctx& c, const Rect& glass, const SkyState& sky, double t, bool rays) {
    const double k = std::sqrt(glass.w * glass.h) / 70;
    const Weather& w = sky.weather;
    const bool wet = w.rain || w.snow;
    const uint64_t look = hash_of(sky_key(sky), glass.w, glass.h, rays);
    const Rect from_0 = {0, 0, glass.w, glass.h};
    const auto kept = c.scoped_save();
    c.scissor(glass);
    c.translate(glass.x, glass.y);
    draw_cached(c, hash_of("sky", look), [&] {
        c.fillStyle = vertical_gradient(0, glass.h, {{0, sky.top}, {1, mix(sky.bottom, "#FFFFFF", 0.25)}});
        c.fillRect(0, 0, glass.w, glass.h);
        if (sky.sun_progress) sun(c, from_0, sky, k, rays);
        else moon(c, from_0, sky, k);
    });
    if (rays && sky.sun_progress && w.sunny) sunrays(c, sun_at(from_0, sky, k), t, k);
    if (sky.stars && !wet) stars(c, from_0, t, k);
    else clouds(c, from_0, sky, t, k);
    draw_cached(c, hash_of("garden", look), [&] { garden(c, from_0, sky, k); });
    if (w.rain) rainfall(c, from_0, t, 14, k);
    if (w.snow) snowfall(c, from_0, t, 16, k);
}

void sunny_pane(Ctx& c, const Rect& glass, double corner) {
    const auto kept = c.scoped_save();
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, corner);
    c.clip();
    draw_sky(c, glass, SUNNY_SKY, 0);
    glass_reflection(c, glass);
}

void sunny_window(Ctx& c, const Rect& glass, double corner, double bar) {
    sunny_pane(c, glass, corner);
    const Vec2 middle = glass.centre();
    line(c, PALETTE.cream, bar, {{middle.x, glass.y}, {middle.x, glass.bottom()}});
    line(c, PALETTE.cream, bar, {{glass.x, middle.y}, {glass.right(), middle.y}});
    const auto kept = c.scoped_save();
    c.strokeStyle = outline_colour(PALETTE.sky);
    c.lineWidth = 1.2;
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, corner);
    c.stroke();
}

Daylight window_light(const SkyState& sky) {
    const double light = std::clamp(sky.light, 0.0, 1.0);
    if (sky.stars && light < 0.35) return {"#BED2FF", 0.06};
    if (sky.weather.snow || sky.weather.snow_cover > 0.4) return {"#E1EBFF", 0.12 + 0.12 * light};
    if (sky.weather.sunny) return {"#FFE08C", 0.2 + 0.24 * light};
    const bool low_sun = sky.sun_progress && (*sky.sun_progress < 0.15 || *sky.sun_progress > 0.85);
    if (low_sun) return {"#FFBE82", 0.16 + 0.18 * light};
    return {"#FFE296", 0.14 + 0.22 * light};
}

double darkness(const SkyState& sky) { return std::clamp((0.8 - sky.light) / 0.65, 0.0, 1.0); }

Colour time_of_day_tint(const SkyState& sky) {
    const Colour tint = sky.tint;
    const float k = 0.8f / std::max({tint.r, tint.g, tint.b, 0.01f});
    const Colour hue = mix({tint.r * k, tint.g * k, tint.b * k}, "#C78FA8", 0.4);
    return mix("#FFFFFF", hue, std::min(1.0, 1.75 * sky.tint_alpha));
}

uint64_t sky_key(const SkyState& sky) {
    const Weather& w = sky.weather;
    return hash_of(sky.time_of_day, sky.stars, w.rain, w.snow, w.sunny, std::floor(20 * sky.light), std::floor(10 * w.snow_cover), std::floor(10 * w.cloud),
                   sky.sun_progress ? std::floor(40 * *sky.sun_progress) : -1);
}

void draw_backdrop(Ctx& c, Vec2 view, Vec2 camera, double scale, const SkyState& sky) {
    const double dark = 0.75 * std::max(0.0, 0.85 - sky.light);
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(0, view.y, {{0, mix("#FBEDE1", sky.top, dark)}, {1, mix("#F1D9C8", sky.bottom, 0.8 * dark)}});
    c.fillRect(0, 0, view.x, view.y);

    // Diamonds in rows that are shifted by half: a pattern that repeats after two rows.
    constexpr double APART = 36, R = 3.5;
    const Vec2 shift = camera * (0.5 * scale);
    c.translate(-shift.x + APART * std::floor(shift.x / APART), -shift.y + 2 * APART * std::floor(shift.y / (2 * APART)));
    c.draw_cached(hash_of("backdrop", view.x, view.y), [&] {
        c.fillStyle = "rgba(232,160,140,.13)";
        for (int row = 0; row * APART < view.y + 2 * APART + R; row++)
            for (double x = row % 2 ? APART / 2 : 0; x < view.x + APART + R; x += APART) {
                const double y = row * APART;
                c.beginPath();
                polyline_path(c, {{x, y - R}, {x + R, y}, {x, y + R}, {x - R, y}});
                c.fill();
            }
    });
}

}  // namespace tuft
