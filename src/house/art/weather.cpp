#include "house/art/weather.h"

#include "art/light.h"
#include "base/random.h"
#include "house/art/rooms.h"
#include "house/art/walls.h"
#include "house/art/windows.h"

namespace tuft::house {
namespace {

constexpr double C = HOUSE_CELL;

// Rings where drops meet the ground.
void draw_splashes(Ctx& c, const Rect& garden, double t) {
    for (int i = 0; i < garden.w * garden.h / 9000; i++) {
        const double life = std::fmod(1.7 * t + 0.37 * i, 1.0), round = std::floor(1.7 * t + 0.37 * i);
        const Vec2 at{garden.x + 10 + std::fmod(97.0 * i + 61 * round, garden.w - 20), garden.y + 12 + std::fmod(53.0 * i + 89 * round, garden.h - 24)};
        ring(c, Colour(1, 1, 1, float(0.5 * (1 - life))), 1.2, at, 2 + 6 * life, 1 + 2.8 * life);
    }
}

void draw_cloud_shadows(Ctx& c, const Rect& garden, double t) {
    const auto kept = c.scope();
    c.fillStyle = "rgba(80,96,130,.11)";
    for (int i = 0; i < 3; i++) {
        const Vec2 at{garden.x + std::fmod(9 * t + 0.45 * i * garden.w, garden.w + 220) - 110, garden.y + garden.h * (0.25 + 0.25 * i)};
        c.beginPath();
        c.ellipse(at.x, at.y, 74, 27, 0, 0, TAU);
        c.ellipse(at.x + 44, at.y - 9, 48, 21, 0, 0, TAU);
        c.fill();
    }
}

// Drops run down the glass of the windows that one sees from the front.
void draw_wet_glass(Ctx& c, const HousePlan& plan, double t) {
    std::vector<Vec2> streaks;
    for (const Window& window : plan.windows) {
        if ((window.wall != Side::N && window.wall != Side::S) || plan.room(window.room)->level < 0) continue;
        const Rect glass = glass_of(window);
        for (int i = 0; i < 4 * window.len; i++) {
            const Vec2 at{glass.x + 3 + std::fmod(13.0 * i, glass.w - 5), glass.y + std::fmod(5.0 * i + 22 * t, glass.h - 4.5)};
            streaks.push_back(at);
            streaks.push_back(at + Vec2{-1, 4.2});
        }
    }
    c.stroke_segments(streaks, "rgba(255,255,255,.8)", 0.9);
}

}  // namespace

void paint_lying_snow(Ctx& c, const Room& garden, double lying) {
    if (lying <= 0.02) return;
    const Rect box = box_of(garden);
    Mulberry32 random{uint32_t(garden.w * 31 + garden.h)};
    const auto snow = [&](double alpha) { return Colour(0.97f, 0.98f, 1, float(alpha * lying)); };
    fill_box(c, snow(0.94), box, 0);
    for (int i = 0; i < garden.w * garden.h / 2; i++) {
        const Vec2 at{box.x + 14 + random() * (box.w - 28), box.y + 10 + random() * (box.h - 20)};
        const double r = 1.5 * (9 + 12 * random());
        shine(c, at + Vec2{2, 0.16 * r}, 1.2 * r, 0.4 * r, "#8FA9DE", 0.7 * lying);  // without blue shade it would be sand in the evening
        fill_oval(c, snow(1), at, 1.1 * r, 0.27 * r);
    }
}

void paint_snow_on_fence(Ctx& c, const Room& garden, double lying) {
    if (lying <= 0.05) return;
    const Colour white(0.99f, 0.99f, 1, float(std::min(1.0, 0.4 + lying)));
    for (const Vec2 foot : pickets_of(garden)) fill_oval(c, white, foot - Vec2{0, 20}, 4.6, 3);
}

void draw_weather(Ctx& c, const HousePlan& plan, const SkyState& sky, double t) {
    const Weather& w = sky.weather;
    if (w.rain) draw_wet_glass(c, plan, t);
    for (const Room& room : plan.rooms) {
        if (!room.outdoor) continue;
        const Rect box = box_of(room), air{box.x, box.y - 30, box.w, box.h + 22};
        const auto kept = c.scope();
        c.cut_to(air);
        if (w.rain) {
            fill_box(c, "rgba(120,145,185,.16)", box, 0);
            draw_splashes(c, box, t);
            rainfall(c, air, t, int(air.w * air.h / 2600), 1.7);
        }
        if (w.snow) snowfall(c, air, t, int(air.w * air.h / 2600), 1.6);
        if (!w.rain && !w.snow && w.cloud >= 0.6 && sky.light > 0.5) draw_cloud_shadows(c, box, t);
    }
}

}  // namespace tuft::house
