#include "house/art/windows.h"

#include "art/light.h"
#include "base/hash.h"
#include "house/art/render_options.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;
constexpr Colour FRAME = "#FFF6F2", LINE = outline_colour(FRAME, 0.5);
constexpr double AROUND = 2.4;  // how far the frame reaches over the glass

CanvasGradient sky_over(const Rect& glass, const SkyState& sky) {
    const Colour bottom = mix(sky.bottom, "#FFFFFF", 0.2);
    return vertical_gradient(glass.y, glass.bottom(), {{0, sky.top}, {1, bottom}});
}

bool upright(const Window& window) { return window.wall == Side::N || window.wall == Side::S; }

Vec2 moon_in(const Rect& glass) { return {glass.x + 0.7 * glass.w, glass.y + 5}; }

// The house is small: so its sky has fewer things in it than the den's.
void paint_sun_or_moon(Ctx& c, const Rect& glass, const SkyState& sky) {
    const Weather& w = sky.weather;
    if (sky.sun_progress && !w.rain && !w.snow) {
        const double progress = *sky.sun_progress;
        const Vec2 at{glass.x + 5 + progress * (glass.w - 10), glass.y + 4.5 + 7 * std::abs(progress - 0.5)};
        if (w.sunny) fill_disc(c, "rgba(255,226,154,.55)", at, 6);
        fill_disc(c, "#FFE7A3", at, 2.9);
    } else if (sky.stars) {
        c.fillStyle = Colour("#FBEFBE").with_scaled_alpha(w.rain || w.snow ? 0.3f : 1);
        c.beginPath();
        crescent_path(c, moon_in(glass), 3);
        c.fill();
    }
}

void paint_hills(Ctx& c, const Rect& glass, const SkyState& sky) {
    const auto hill = [&](Colour green, Colour white) {
        return mix(mix(green, sky.tint, std::min(0.6, 1.6 * sky.tint_alpha)), white, 0.85 * sky.weather.snow_cover);
    };
    fill_oval(c, hill("#A8D896", "#EEF3FA"), {glass.x + 0.8 * glass.w, glass.bottom() + 1.5}, 0.5 * glass.w, 0.34 * glass.h);
    fill_oval(c, hill("#BFE3A8", "#F6F9FD"), {glass.x + 0.28 * glass.w, glass.bottom() + 1}, 0.5 * glass.w, 0.32 * glass.h);
}

void paint_cross(Ctx& c, const Rect& glass, int panes) {
    for (int i = 1; i < panes; i++) {
        const double x = glass.x + i * glass.w / panes;
        line(c, FRAME, 2.2, {{x, glass.y}, {x, glass.bottom()}});
        line(c, shadow_colour(0.2), 0.7, {{x + 1.2, glass.y}, {x + 1.2, glass.bottom()}});
    }
}

// In a wall that one sees from the front. Those of the rooms have curtains; in the front of the house flowers stand outside.
void paint_upright(Ctx& c, const Window& window, const SkyState& sky) {
    const Rect glass = glass_of(window), frame = glass.expanded(AROUND);
    const bool inside = window.wall == Side::N;
    {
        const auto kept = c.scoped_save();
        rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 1.5);
        c.clip();
        paint_hills(c, glass, sky);
        const double x = glass.x + 0.55 * glass.w;
        c.fillStyle = "rgba(255,255,255,.3)";
        c.beginPath();
        polyline_path(c, {{x, glass.y}, {x + 6, glass.y}, {x, glass.bottom()}, {x - 6, glass.bottom()}});
        c.fill();
    }
    paint_cross(c, glass, 2 * window.length);
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 1.5);
    c.strokeStyle = LINE;
    c.lineWidth = 1;
    c.stroke();

    const Rect sill{frame.x - 2, frame.bottom() - 1.5, frame.w + 4, 3.4};
    if (!inside) {
        cel_box(c, {frame.x + 1, sill.y - 1, frame.w - 2, 6}, 2, "#C98A6A", 1.2);
        constexpr Colour BLOOMS[] = {PALETTE.rose_deep, PALETTE.butter, "#FFFFFF", PALETTE.lilac_deep};
        for (int i = 0; 5 + i * 6 < frame.w; i++) {
            fill_disc(c, "#7FBF8C", {frame.x + 4 + i * 6, sill.y - 1}, 2.8);
            fill_disc(c, BLOOMS[(i + window.x) % 4], {frame.x + 4.5 + i * 6, sill.y - 2.4}, 1.7);
        }
        return;
    }
    constexpr Colour CLOTHS[] = {"#FFF4F1", "#FBE3DD", "#E4F1E6", "#FFF1CE", "#E6E1F4"};
    const Colour cloth = CLOTHS[hash_of(window.room) % std::size(CLOTHS)];
    for (const double side : {-1.0, 1.0}) {
        const double out = side < 0 ? frame.x - 2.5 : frame.right() + 2.5, top = frame.y - 0.5, foot = frame.bottom() - 0.5;
        cel(c, [&](Ctx& c) {
            c.moveTo(out, top);
            c.lineTo(out - 9 * side, top);
            c.quadraticCurveTo(out - 7.5 * side, top + 0.6 * (foot - top), out - 3 * side, foot);
            c.lineTo(out, foot);
            c.closePath();
        }, cloth, top, foot, 1);
        line(c, shadow_colour(0.2), 0.8, {{out - 4.5 * side, top + 1}, {out - 2 * side, foot - 1}});
    }
    line(c, outline_colour("#D79A6A"), 3, {{frame.x - 4, frame.y - 1}, {frame.right() + 4, frame.y - 1}});
    line(c, "#D79A6A", 1.6, {{frame.x - 4, frame.y - 1}, {frame.right() + 4, frame.y - 1}});
    cel_box(c, sill, 1.5, FRAME, 1);
    if (sky.weather.snow_cover > 0.05) fill_box(c, Colour(0.99f, 0.99f, 1, float(0.9 * sky.weather.snow_cover)), {glass.x, glass.bottom() - 2, glass.w, 2}, 1);
}

// In a wall that one sees from above alone.
void paint_strip(Ctx& c, const Window& window) {
    const Rect glass = glass_of(window);
    line(c, "rgba(255,255,255,.45)", 1.6, {{glass.x + 0.35 * glass.w, glass.y + 2}, {glass.x + 0.35 * glass.w, glass.bottom() - 2}});
    for (int i = 1; i < 2 * window.length; i++) {
        const double y = glass.y + i * glass.h / (2 * window.length);
        line(c, FRAME, 2, {{glass.x, y}, {glass.right(), y}});
    }
    c.strokeStyle = LINE;
    c.lineWidth = 1;
    c.strokeRect(glass.x, glass.y, glass.w, glass.h);
}

// ---- what moves

// Stars and flakes. Where they are too small for it to be seen they aren't round, which costs less.
void draw_dots(Ctx& c, std::span<const Vec2> dots, Colour colour, double size) {
    const bool round = size * c.device_transform().scale_factor() > 3;
    const Vec2 half{round ? 0.01 : size / 2, 0};
    std::vector<Vec2> lines;
    for (const Vec2 at : dots) lines.insert(lines.end(), {at - half, at + half});
    c.stroke_segments(lines, colour, size, round);
}

// They drift past the whole house: from one window to the next.
void draw_clouds(Ctx& c, const Rect& glass, const SkyState& sky, double t) {
    const Weather& w = sky.weather;
    const bool heavy = w.cloud >= 0.6 || w.rain || w.snow;
    const double apart = heavy ? 23 : 41, drifted = 1.6 * t;
    constexpr double SIZE = 0.42, LEFT = 5.5, RIGHT = 8;  // how far they reach
    const Colour lit = mix("#FFFFFF", "#AEB8C8", heavy ? 0.35 : 0);
    for (int i = int(std::ceil((glass.x - RIGHT - drifted) / apart)); i * apart + drifted < glass.right() + LEFT; i++) {
        const double x = i * apart + drifted;
        const auto kept = c.scoped_save();
        const bool whole = x - LEFT > glass.x && x + RIGHT < glass.right();
        if (!whole) {
            c.beginPath();
            c.rect(glass.x, glass.y, glass.w, glass.h);
            c.clip();
        }
        c.translate(x, glass.y + 5 + (i & 1) * 2);
        if (whole) draw_cached(c, hash_of("house cloud", heavy), [&] { cloud(c, {0, 0}, SIZE, lit); });
        else cloud(c, {0, 0}, SIZE, lit);
    }
}

// Three groups that twinkle in turn.
void draw_stars(Ctx& c, std::span<const Window* const> windows, double t) {
    constexpr Vec2 STARS[] = {{8, 6.4}, {12.5, 2.6}, {20, 7.4}, {19, 2.2}, {27.5, 8}, {29, 2.4}, {36, 5.5}, {41, 2.8}};
    for (size_t group = 0; group < 3; group++) {
        std::vector<Vec2> stars;
        for (const Window* window : windows) {
            const Rect glass = glass_of(*window);
            const double length = std::max(glass.w, glass.h);
            for (double from = 0; from < length; from += C)
                for (size_t i = group; i < std::size(STARS); i += 3) {
                    const double along = from + STARS[i].x, across = STARS[i].y;
                    const Vec2 at = Vec2{glass.x, glass.y} + (upright(*window) ? Vec2{along, across} : Vec2{0.7 * across, along});
                    if (along < length - 2 && (!upright(*window) || distance(at, moon_in(glass)) > 4.5)) stars.push_back(at);
                }
        }
        draw_dots(c, stars, Colour("#FFF6D8").with_alpha(float(0.75 + 0.25 * std::sin(1.6 * t + 2.1 * double(group)))), group ? 1.1 : 1.6);
    }
}

void draw_snow(Ctx& c, std::span<const Window* const> windows, double t) {
    std::vector<Vec2> flakes;
    for (const Window* window : windows) {
        const Rect air = glass_of(*window).expanded(-1);
        const double sway = std::min(2.0, air.w / 4);
        for (int i = 0; i < (upright(*window) ? 9 : 5) * window->length; i++)
            flakes.push_back({air.x + sway * (1 + std::sin(1.1 * t + i)) + std::fmod(17.0 * i, air.w - 2 * sway),
                              air.y + std::fmod(11.0 * i + (5 + i % 3) * t, air.h)});
    }
    draw_dots(c, flakes, "#FFFFFF", 1.7);
}

// Drops run down the glass. In a strip they would be one line.
void draw_rain(Ctx& c, std::span<const Window* const> windows, double t) {
    std::vector<Vec2> drops;
    for (const Window* window : windows) {
        const Rect glass = glass_of(*window);
        for (int i = 0; upright(*window) && i < 4 * window->length; i++) {
            const Vec2 at{glass.x + 3 + std::fmod(13.0 * i, glass.w - 5), glass.y + std::fmod(5.0 * i + 22 * t, glass.h - 4.5)};
            drops.insert(drops.end(), {at, at + Vec2{-1, 4.2}});
        }
    }
    c.stroke_segments(drops, "rgba(255,255,255,.8)", 0.9);
}

}  // namespace

Rect glass_of(const Window& window) {
    const double x = window.x * C, y = window.y * C, length = window.length * C - 14;
    switch (window.wall) {
        case Side::N: return {x + 7, y + 3.5, length, 13};
        case Side::S: return {x + 7, y + C + 5, length, 13};
        case Side::W: return {x - 3.5, y + 4, 7, length};
        default: return {x + C - 3.5, y + 4, 7, length};
    }
}

void paint_behind(Ctx& c, const Window& window, const SkyState& sky) {
    const Rect glass = glass_of(window);
    cel_box(c, glass.expanded(AROUND), 3, FRAME, 1.3);
    const auto kept = c.scoped_save();
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 1.5);
    c.clip();
    c.fillStyle = sky_over(glass, sky);
    c.fillRect(glass.x, glass.y, glass.w, glass.h);
    if (upright(window)) paint_sun_or_moon(c, glass, sky);
}

void draw_moving_sky(Ctx& c, const HousePlan& plan, int level, const Rect& seen, const SkyState& sky, double t) {
    std::vector<const Window*> windows;
    for (const Window& window : plan.windows)
        if (plan.room(window.room)->level == level && glass_of(window).intersects(seen)) windows.push_back(&window);
    const Weather& w = sky.weather;
    if (!sky.stars) {
        for (const Window* window : windows)
            if (upright(*window)) draw_clouds(c, glass_of(*window), sky, t);
    } else if (!w.rain && !w.snow) draw_stars(c, windows, t);
    if (w.snow) draw_snow(c, windows, t);
    if (w.rain) draw_rain(c, windows, t);
}

void paint_window(Ctx& c, const Window& window, const SkyState& sky) {
    const auto kept = c.scoped_save();
    c.lineCap = Cap::butt;
    if (upright(window)) paint_upright(c, window, sky);
    else paint_strip(c, window);
}

}  // namespace tuft::house
