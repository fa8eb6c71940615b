#include "house/art/weather.h"

#include "art/light.h"
#include "base/random.h"
#include "house/art/rooms.h"
#include "house/art/walls.h"

namespace tuft::house {
namespace {

// Rings where drops meet the ground.
void draw_splashes(Ctx& c, const Rect& garden, double t) {
    for (int i = 0; i < garden.w * garden.h / 9000; i++) {
        const double life = std::fmod(1.7 * t + 0.37 * i, 1.0), round = std::floor(1.7 * t + 0.37 * i);
        const Vec2 at{garden.x + 10 + std::fmod(97.0 * i + 61 * round, garden.w - 20), garden.y + 12 + std::fmod(53.0 * i + 89 * round, garden.h - 24)};
        ring(c, Colour(1, 1, 1, float(0.5 * (1 - life))), 1.2, at, 2 + 6 * life, 1 + 2.8 * life);
    }
}

void draw_cloud_shadows(Ctx& c, const Rect& garden, double t) {
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(80,96,130,.11)";
    for (int i = 0; i < 3; i++) {
        const Vec2 at{garden.x + std::fmod(9 * t + 0.45 * i * garden.w, garden.w + 220) - 110, garden.y + garden.h * (0.25 + 0.25 * i)};
        c.beginPath();
        c.ellipse(at.x, at.y, 74, 27, 0, 0, TAU);
        c.ellipse(at.x + 44, at.y - 9, 48, 21, 0, 0, TAU);
        c.fill();
    }
}

// ---- lying snow

constexpr Colour SNOW = "#EFF3FA", SNOW_EDGE = "#AFC0E2";

// It comes in patches, and they are what stays longest. Their edges are ragged.
struct Patch {
    Vec2 at;
    double r;
    std::array<double, 13> edge;  // how far it reaches around, in parts of r
};

std::vector<Patch> patches_in(const Rect& box, double lying, uint32_t seed) {
    constexpr Vec2 APART{76, 42};
    Mulberry32 random{seed};
    std::vector<Patch> patches;
    for (double y = box.y + APART.y / 2; y < box.bottom() + APART.y / 2; y += APART.y)
        for (double x = box.x + APART.x / 2; x < box.right() + APART.x / 2; x += APART.x) {
            const Vec2 at{x + (random() - 0.5) * APART.x, y + (random() - 0.5) * APART.y};
            Patch patch{at, 104 * (lying - 0.5 * random()), {}};
            for (double& reach : patch.edge) reach = 0.45 + 0.7 * random();
            if (patch.r > 4) patches.push_back(patch);
        }
    return patches;
}

void fill_patch(Ctx& c, Colour colour, const Patch& patch, const Rect& within, double lower) {
    const size_t n = patch.edge.size();
    const auto corner = [&](size_t i) {
        const double angle = double(i % n) * TAU / double(n), r = patch.r * patch.edge[i % n];
        const Vec2 at = patch.at + Vec2{r * std::cos(angle), 0.5 * r * std::sin(angle) + lower};
        return Vec2{std::clamp(at.x, within.x, within.right()), std::clamp(at.y, within.y, within.bottom())};
    };
    const auto between = [&](size_t i) { return (corner(i) + corner(i + 1)) * 0.5; };
    c.fillStyle = colour;
    c.beginPath();
    c.moveTo(between(0).x, between(0).y);
    for (size_t i = 1; i <= n; i++) c.quadraticCurveTo(corner(i).x, corner(i).y, between(i).x, between(i).y);
    c.fill();
}

// The patches have become one, with mounds, and grass that looks out between them: without it the ground would be a lake.
void cover(Ctx& c, const Rect& box, double deep, uint32_t seed) {
    fill_box(c, SNOW.with_alpha(float(deep)), box, 0);
    Mulberry32 random{seed};
    const auto anywhere = [&](double aside, double above) {
        return Vec2{box.x + aside + random() * (box.w - 2 * aside), box.y + above + random() * (box.h - above - 14)};
    };
    for (int i = 0; i < box.w * box.h / 9000; i++) {
        const double r = 22 + 22 * random();
        const Vec2 at = anywhere(1.2 * r, 0.6 * r);
        light_spot(c, at + Vec2{0.15 * r, 0.16 * r}, 1.1 * r, 0.36 * r, SNOW_EDGE, 0.9 * deep);
        for (int twice = 0; twice < 2; twice++) light_spot(c, at, r, 0.32 * r, "#FFFFFF", deep);
    }
    std::vector<Vec2> feet, blades;
    for (int i = 0; i < box.w * box.h / 7000; i++) {
        const Vec2 at = feet.emplace_back(anywhere(10, 16));
        fill_oval(c, SNOW_EDGE.with_alpha(float(deep)), at + Vec2{1.5, 1.5}, 8, 2.6);
        for (int b = -1; b <= 1 + i % 2; b++) {
            const double lean = 2.6 * (b - 0.5 * (i % 2));
            blades.push_back(at + Vec2{lean, 1});
            blades.push_back(at + Vec2{2.1 * lean, -4.5 - 3 * random()});
        }
    }
    c.stroke_segments(blades, Colour("#8FA58C").with_alpha(float(deep)), 1.6);
    for (const Vec2 at : feet) fill_oval(c, SNOW.with_alpha(float(deep)), at + Vec2{0, 2}, 6, 2);
}

}  // namespace

void paint_lying_snow(Ctx& c, const Room& garden, double lying) {
    if (lying <= 0.02) return;
    const Rect box = box_of(garden);
    const uint32_t seed = uint32_t(garden.w * 31 + garden.h);
    const double deep = 5 * lying - 4;
    if (deep < 1) {
        const std::vector<Patch> patches = patches_in(box, lying, seed);
        for (const Patch& patch : patches) fill_patch(c, SNOW_EDGE, patch, box, 2.4);
        for (const Patch& patch : patches) fill_patch(c, SNOW, patch, box, 0);
    }
    if (deep > 0) cover(c, box, deep, seed);
}

void paint_snow_on_fence(Ctx& c, const Room& garden, double lying) {
    if (lying <= 0.05) return;
    const Colour white(0.99f, 0.99f, 1, float(std::min(1.0, 0.4 + lying)));
    for (const Vec2 foot : pickets_of(garden)) fill_oval(c, white, foot - Vec2{0, 20}, 4.6, 3);
}

void draw_weather(Ctx& c, const HousePlan& plan, const SkyState& sky, double t) {
    const Weather& w = sky.weather;
    for (const Room& room : plan.rooms) {
        if (!room.is_outdoor) continue;
        const Rect box = box_of(room), air{box.x, box.y - 30, box.w, box.h + 22};
        const auto kept = c.scoped_save();
        c.scissor(air);
        if (w.rain) {
            fill_box(c, Colour("#7891B9").with_alpha(float(0.16 * (1 - w.snow_cover))), box, 0);  // wet grass is darker
            if (w.snow_cover < 0.5) draw_splashes(c, box, t);  // snow swallows them
            rainfall(c, air, t, int(air.w * air.h / 2600), 1.7);
        }
        if (w.snow) snowfall(c, air, t, int(air.w * air.h / 2600), 1.6);
        if (!w.rain && !w.snow && w.cloud >= 0.6 && sky.light > 0.5) draw_cloud_shadows(c, box, t);
    }
}

}  // namespace tuft::house
