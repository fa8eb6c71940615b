#include "house/art/windows.h"

#include "art/light.h"
#include "base/hash.h"
#include "house/art/render_options.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;
constexpr Colour FRAME = "#FFF6F2", LINE = outline_colour(FRAME, 0.5);
constexpr double FRAME_WIDTH = 2.4;

CanvasGradient sky_gradient(const Rect& glass, const SkyState& sky) {
    const Colour bottom = mix(sky.bottom, "#FFFFFF", 0.2);
    return vertical_gradient(glass.y, glass.bottom(), {{0, sky.top}, {1, bottom}});
}

// Returns whether the window is seen from the front. Windows in the side walls are seen from above.
bool is_seen_from_front(const Window& window) { return window.wall == Side::N || window.wall == Side::S; }

// ---- The sky behind a window. The windows are small, so their sky is simpler than that of the den.

Vec2 moon_position(const Rect& glass) { return {glass.x + 0.7 * glass.w, glass.y + 5}; }

void paint_sun_or_moon(Ctx& c, const Rect& glass, const SkyState& sky) {
    const Weather& weather = sky.weather;
    const bool is_wet = weather.rain || weather.snow;
    if (sky.sun_progress && !is_wet) {
        const double progress = *sky.sun_progress;
        const Vec2 sun{glass.x + 5 + progress * (glass.w - 10), glass.y + 4.5 + 7 * std::abs(progress - 0.5)};
        if (weather.sunny) fill_disc(c, "rgba(255,226,154,.55)", sun, 6);
        fill_disc(c, "#FFE7A3", sun, 2.9);
    } else if (sky.stars) {
        c.fillStyle = Colour("#FBEFBE").with_scaled_alpha(is_wet ? 0.3f : 1);
        c.beginPath();
        crescent_path(c, moon_position(glass), 3);
        c.fill();
    }
}

// ---- Hills, panes, curtains and flowers, in front of the sky

// Paints two hills. They are tinted for the time of day, and white if there is snow.
void paint_hills(Ctx& c, const Rect& glass, const SkyState& sky) {
    const double tint = std::min(0.6, 1.6 * sky.tint_alpha), snow = 0.85 * sky.weather.snow_cover;
    const auto colour = [&](Colour green, Colour white) { return mix(mix(green, sky.tint, tint), white, snow); };
    const Vec2 right{glass.x + 0.8 * glass.w, glass.bottom() + 1.5}, left{glass.x + 0.28 * glass.w, glass.bottom() + 1};
    fill_oval(c, colour("#A8D896", "#EEF3FA"), right, 0.5 * glass.w, 0.34 * glass.h);
    fill_oval(c, colour("#BFE3A8", "#F6F9FD"), left, 0.5 * glass.w, 0.32 * glass.h);
}

// Paints a pale slanting reflection in the glass.
void paint_reflection(Ctx& c, const Rect& glass) {
    const double x = glass.x + 0.55 * glass.w;
    c.fillStyle = "rgba(255,255,255,.3)";
    c.beginPath();
    polyline_path(c, {{x, glass.y}, {x + 6, glass.y}, {x, glass.bottom()}, {x - 6, glass.bottom()}});
    c.fill();
}

// Paints the upright bars between the panes, each with its shadow.
void paint_bars(Ctx& c, const Rect& glass, int panes) {
    for (int i = 1; i < panes; i++) {
        const double x = glass.x + i * glass.w / panes;
        line(c, FRAME, 2.2, {{x, glass.y}, {x, glass.bottom()}});
        line(c, shadow_colour(0.2), 0.7, {{x + 1.2, glass.y}, {x + 1.2, glass.bottom()}});
    }
}

// Paints a box of flowers, for a window in the front of the house.
void paint_flower_box(Ctx& c, const Rect& frame, const Rect& sill, int first_colour) {
    constexpr Colour FLOWERS[] = {PALETTE.rose_deep, PALETTE.butter, "#FFFFFF", PALETTE.lilac_deep};
    cel_box(c, {frame.x + 1, sill.y - 1, frame.w - 2, 6}, 2, "#C98A6A", 1.2);
    for (int i = 0; 5 + i * 6 < frame.w; i++) {
        const Vec2 leaves{frame.x + 4 + i * 6, sill.y - 1}, flower{frame.x + 4.5 + i * 6, sill.y - 2.4};
        fill_disc(c, "#7FBF8C", leaves, 2.8);
        fill_disc(c, FLOWERS[(i + first_colour) % 4], flower, 1.7);
    }
}

// Paints two curtains on a rod, for a window of a room.
void paint_curtains(Ctx& c, const Rect& frame, Colour cloth) {
    constexpr Colour WOOD = "#D79A6A";
    const double top = frame.y - 0.5, bottom = frame.bottom() - 0.5;
    for (const double side : {-1.0, 1.0}) {
        const double outer_x = side < 0 ? frame.x - 2.5 : frame.right() + 2.5;
        const auto curtain_path = [&](Ctx& c) {
            c.moveTo(outer_x, top);
            c.lineTo(outer_x - 9 * side, top);
            c.quadraticCurveTo(outer_x - 7.5 * side, top + 0.6 * (bottom - top), outer_x - 3 * side, bottom);
            c.lineTo(outer_x, bottom);
            c.closePath();
        };
        cel(c, curtain_path, cloth, top, bottom, 1);
        const Vec2 fold_top{outer_x - 4.5 * side, top + 1}, fold_bottom{outer_x - 2 * side, bottom - 1};
        line(c, shadow_colour(0.2), 0.8, {fold_top, fold_bottom});
    }
    const Vec2 rod_start{frame.x - 4, frame.y - 1}, rod_end{frame.right() + 4, frame.y - 1};
    line(c, outline_colour(WOOD), 3, {rod_start, rod_end});
    line(c, WOOD, 1.6, {rod_start, rod_end});
}

void paint_window_from_front(Ctx& c, const Window& window, const SkyState& sky) {
    const Rect glass = glass_of(window), frame = glass.expanded(FRAME_WIDTH);
    {
        const auto kept = c.scoped_save();
        rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 1.5);
        c.clip();
        paint_hills(c, glass, sky);
        paint_reflection(c, glass);
    }
    paint_bars(c, glass, 2 * window.length);
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 1.5);
    c.strokeStyle = LINE;
    c.lineWidth = 1;
    c.stroke();

    const Rect sill{frame.x - 2, frame.bottom() - 1.5, frame.w + 4, 3.4};
    const bool is_seen_from_outside = window.wall == Side::S;
    if (is_seen_from_outside) return paint_flower_box(c, frame, sill, window.x);

    constexpr Colour CLOTHS[] = {"#FFF4F1", "#FBE3DD", "#E4F1E6", "#FFF1CE", "#E6E1F4"};
    paint_curtains(c, frame, CLOTHS[hash_of(window.room) % std::size(CLOTHS)]);
    cel_box(c, sill, 1.5, FRAME, 1);
    const double snow = sky.weather.snow_cover;
    if (snow > 0.05) {
        const Rect snow_on_sill{glass.x, glass.bottom() - 2, glass.w, 2};
        fill_box(c, Colour(0.99f, 0.99f, 1, float(0.9 * snow)), snow_on_sill, 1);
    }
}

void paint_window_from_above(Ctx& c, const Window& window) {
    const Rect glass = glass_of(window);
    const double reflection_x = glass.x + 0.35 * glass.w;
    line(c, "rgba(255,255,255,.45)", 1.6, {{reflection_x, glass.y + 2}, {reflection_x, glass.bottom() - 2}});
    const int panes = 2 * window.length;
    for (int i = 1; i < panes; i++) {
        const double y = glass.y + i * glass.h / panes;
        line(c, FRAME, 2, {{glass.x, y}, {glass.right(), y}});
    }
    c.strokeStyle = LINE;
    c.lineWidth = 1;
    c.strokeRect(glass.x, glass.y, glass.w, glass.h);
}

// ---- The moving sky. Stars, snow and rain are drawn for all windows at once, which needs fewer draw calls.

using Windows = std::span<const Window* const>;

// Draws stars or snowflakes. Dots that look small on the screen are squares instead of discs, which costs less.
void draw_dots(Ctx& c, std::span<const Vec2> dots, Colour colour, double size) {
    const bool is_round = size * c.device_transform().scale_factor() > 3;
    const Vec2 half{is_round ? 0.01 : size / 2, 0};  // half of the short line that draws a dot
    std::vector<Vec2> lines;  // two points for each dot: the ends of the short line that draws it
    for (const Vec2 at : dots) lines.insert(lines.end(), {at - half, at + half});
    c.stroke_segments(lines, colour, size, is_round);
}

// Draws the clouds in one window. Clouds drift past the whole house, from one window to the next.
void draw_clouds(Ctx& c, const Rect& glass, const SkyState& sky, double t) {
    constexpr double SCALE = 0.42;
    constexpr double REACH_LEFT = 5.5, REACH_RIGHT = 8;  // distance from a cloud's middle to its ends
    const Weather& weather = sky.weather;
    const bool is_overcast = weather.cloud >= 0.6 || weather.rain || weather.snow;
    const double step = is_overcast ? 23 : 41, drift = 1.6 * t;
    const Colour colour = mix("#FFFFFF", "#AEB8C8", is_overcast ? 0.35 : 0);
    const int first = int(std::ceil((glass.x - REACH_RIGHT - drift) / step));
    for (int i = first; i * step + drift < glass.right() + REACH_LEFT; i++) {
        const double x = i * step + drift;
        const bool is_whole = x - REACH_LEFT > glass.x && x + REACH_RIGHT < glass.right();
        const auto kept = c.scoped_save();
        if (!is_whole) {
            c.beginPath();
            c.rect(glass.x, glass.y, glass.w, glass.h);
            c.clip();
        }
        c.translate(x, glass.y + 5 + (i & 1) * 2);  // every second cloud is a bit lower
        const auto paint = [&] { cloud(c, {0, 0}, SCALE, colour); };
        if (is_whole) draw_cached(c, hash_of("house cloud", is_overcast), paint);
        else paint();  // a clipped drawing can't be cached
    }
}

// Adds every third star of a window to `stars`, beginning with the index `first`. Leaves out stars behind the moon.
void add_stars(std::vector<Vec2>& stars, const Window& window, size_t first) {
    // Positions of the stars in each cell of a window. x runs along the wall, and y across the glass.
    constexpr Vec2 STARS[] = {{8, 6.4}, {12.5, 2.6}, {20, 7.4}, {19, 2.2}, {27.5, 8}, {29, 2.4}, {36, 5.5}, {41, 2.8}};
    const Rect glass = glass_of(window);
    const bool from_front = is_seen_from_front(window);
    const double length = std::max(glass.w, glass.h);
    for (double cell = 0; cell < length; cell += C)
        for (size_t i = first; i < std::size(STARS); i += 3) {
            const double along = cell + STARS[i].x, across = STARS[i].y;
            const Vec2 at = Vec2{glass.x, glass.y} + (from_front ? Vec2{along, across} : Vec2{0.7 * across, along});
            const bool is_in_glass = along < length - 2;
            const bool is_behind_moon = from_front && distance(at, moon_position(glass)) <= 4.5;
            if (is_in_glass && !is_behind_moon) stars.push_back(at);
        }
}

// Draws three groups of stars, which twinkle in turn.
void draw_stars(Ctx& c, Windows windows, double t) {
    for (size_t group = 0; group < 3; group++) {
        std::vector<Vec2> stars;
        for (const Window* window : windows) add_stars(stars, *window, group);
        const float opacity = float(0.75 + 0.25 * std::sin(1.6 * t + 2.1 * double(group)));
        draw_dots(c, stars, Colour("#FFF6D8").with_alpha(opacity), group ? 1.1 : 1.6);
    }
}

void draw_snowflakes(Ctx& c, Windows windows, double t) {
    std::vector<Vec2> flakes;
    for (const Window* window : windows) {
        const Rect air = glass_of(*window).expanded(-1);
        const double sway = std::min(2.0, air.w / 4);
        const int count = (is_seen_from_front(*window) ? 9 : 5) * window->length;
        for (int i = 0; i < count; i++) {
            const double x = air.x + sway * (1 + std::sin(1.1 * t + i)) + std::fmod(17.0 * i, air.w - 2 * sway);
            const double y = air.y + std::fmod(11.0 * i + (5 + i % 3) * t, air.h);
            flakes.push_back({x, y});
        }
    }
    draw_dots(c, flakes, "#FFFFFF", 1.7);
}

// Draws drops that run down the glass. Windows in the side walls are too narrow for them.
void draw_raindrops(Ctx& c, Windows windows, double t) {
    std::vector<Vec2> drops;  // two points for each drop: its upper and its lower end
    for (const Window* window : windows) {
        if (!is_seen_from_front(*window)) continue;
        const Rect glass = glass_of(*window);
        for (int i = 0; i < 4 * window->length; i++) {
            const Vec2 top{glass.x + 3 + std::fmod(13.0 * i, glass.w - 5),
                           glass.y + std::fmod(5.0 * i + 22 * t, glass.h - 4.5)};
            drops.insert(drops.end(), {top, top + Vec2{-1, 4.2}});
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

void paint_frame_and_sky(Ctx& c, const Window& window, const SkyState& sky) {
    const Rect glass = glass_of(window);
    cel_box(c, glass.expanded(FRAME_WIDTH), 3, FRAME, 1.3);
    const auto kept = c.scoped_save();
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 1.5);
    c.clip();
    c.fillStyle = sky_gradient(glass, sky);
    c.fillRect(glass.x, glass.y, glass.w, glass.h);
    if (is_seen_from_front(window)) paint_sun_or_moon(c, glass, sky);
}

void draw_moving_sky(Ctx& c, const HousePlan& plan, int level, const Rect& visible, const SkyState& sky, double t) {
    std::vector<const Window*> windows;
    for (const Window& window : plan.windows) {
        const bool is_on_level = plan.room(window.room)->level == level;
        if (is_on_level && glass_of(window).intersects(visible)) windows.push_back(&window);
    }
    const Weather& weather = sky.weather;
    const bool is_night = sky.stars;
    if (!is_night) {
        for (const Window* window : windows)
            if (is_seen_from_front(*window)) draw_clouds(c, glass_of(*window), sky, t);
    } else if (!weather.rain && !weather.snow) {
        draw_stars(c, windows, t);
    }
    if (weather.snow) draw_snowflakes(c, windows, t);
    if (weather.rain) draw_raindrops(c, windows, t);
}

void paint_panes_and_curtains(Ctx& c, const Window& window, const SkyState& sky) {
    const auto kept = c.scoped_save();
    c.lineCap = Cap::butt;
    if (is_seen_from_front(window)) paint_window_from_front(c, window, sky);
    else paint_window_from_above(c, window);
}

}  // namespace tuft::house
