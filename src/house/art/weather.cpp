#include "house/art/weather.h"

#include "art/light.h"
#include "base/random.h"
#include "house/art/rooms.h"
#include "house/art/walls.h"

namespace tuft::house {
namespace {

// ---- Moving weather

// Draws growing rings where drops hit the ground. When a ring has faded out, it starts again at another place.
void draw_splashes(Ctx& c, const Rect& garden, double t) {
    for (int i = 0; i < garden.w * garden.h / 9000; i++) {
        const double rings = 1.7 * t + 0.37 * i;  // how many rings have grown so far
        const double progress = std::fmod(rings, 1.0), finished_rings = std::floor(rings);
        const Vec2 at{garden.x + 10 + std::fmod(97.0 * i + 61 * finished_rings, garden.w - 20),
                      garden.y + 12 + std::fmod(53.0 * i + 89 * finished_rings, garden.h - 24)};
        const Colour white(1, 1, 1, float(0.5 * (1 - progress)));
        ring(c, white, 1.2, at, 2 + 6 * progress, 1 + 2.8 * progress);
    }
}

void draw_cloud_shadows(Ctx& c, const Rect& garden, double t) {
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(80,96,130,.11)";
    for (int i = 0; i < 3; i++) {
        const double x = garden.x + std::fmod(9 * t + 0.45 * i * garden.w, garden.w + 220) - 110;
        const double y = garden.y + garden.h * (0.25 + 0.25 * i);
        c.beginPath();
        c.ellipse(x, y, 74, 27, 0, 0, TAU);
        c.ellipse(x + 44, y - 9, 48, 21, 0, 0, TAU);
        c.fill();
    }
}

// ---- Snow on the ground

constexpr Colour SNOW = "#EFF3FA", SNOW_EDGE = "#AFC0E2";

// A ragged patch of snow on the grass.
struct SnowPatch {
    Vec2 middle;
    double radius;
    std::array<double, 13> reach;  // distance of each corner from the middle, relative to the radius
};

// Returns patches of snow that are spread over the garden. They grow with `cover`, which is from 0 to 1.
std::vector<SnowPatch> snow_patches(const Rect& garden, double cover, uint32_t seed) {
    constexpr Vec2 STEP{76, 42};
    constexpr double MIN_RADIUS = 4;
    Mulberry32 random{seed};
    std::vector<SnowPatch> patches;
    for (double y = garden.y + STEP.y / 2; y < garden.bottom() + STEP.y / 2; y += STEP.y)
        for (double x = garden.x + STEP.x / 2; x < garden.right() + STEP.x / 2; x += STEP.x) {
            const Vec2 middle{x + (random() - 0.5) * STEP.x, y + (random() - 0.5) * STEP.y};
            SnowPatch patch{.middle = middle, .radius = 104 * (cover - 0.5 * random()), .reach = {}};
            for (double& reach : patch.reach) reach = 0.45 + 0.7 * random();
            if (patch.radius > MIN_RADIUS) patches.push_back(patch);
        }
    return patches;
}

// Fills the patch with a smooth outline that stays inside the garden. `shift` moves it down.
void fill_patch(Ctx& c, Colour colour, const SnowPatch& patch, const Rect& garden, double shift) {
    const size_t corners = patch.reach.size();
    const auto corner = [&](size_t i) {
        const double angle = double(i % corners) * TAU / double(corners), r = patch.radius * patch.reach[i % corners];
        const Vec2 at = patch.middle + Vec2{r * std::cos(angle), 0.5 * r * std::sin(angle) + shift};
        return Vec2{std::clamp(at.x, garden.x, garden.right()), std::clamp(at.y, garden.y, garden.bottom())};
    };
    const auto middle_of_side = [&](size_t i) { return (corner(i) + corner(i + 1)) * 0.5; };
    c.fillStyle = colour;
    c.beginPath();
    c.moveTo(middle_of_side(0).x, middle_of_side(0).y);
    for (size_t i = 1; i <= corners; i++) {
        const Vec2 control = corner(i), end = middle_of_side(i);
        c.quadraticCurveTo(control.x, control.y, end.x, end.y);
    }
    c.fill();
}

// Paints a blanket of snow over the whole lawn, with mounds and blades of grass. Without them, it would look like
// water.
void paint_snow_blanket(Ctx& c, const Rect& garden, double opacity, uint32_t seed) {
    fill_box(c, SNOW.with_alpha(float(opacity)), garden, 0);
    Mulberry32 random{seed};
    const auto random_point = [&](double side_margin, double top_margin) {
        return Vec2{garden.x + side_margin + random() * (garden.w - 2 * side_margin),
                    garden.y + top_margin + random() * (garden.h - top_margin - 14)};
    };
    for (int i = 0; i < garden.w * garden.h / 9000; i++) {  // mounds
        const double r = 22 + 22 * random();
        const Vec2 at = random_point(1.2 * r, 0.6 * r), shadow = at + Vec2{0.15 * r, 0.16 * r};
        light_spot(c, shadow, 1.1 * r, 0.36 * r, SNOW_EDGE, 0.9 * opacity);
        for (int layer = 0; layer < 2; layer++) light_spot(c, at, r, 0.32 * r, "#FFFFFF", opacity);
    }

    std::vector<Vec2> tufts;   // the foot of each tuft of grass
    std::vector<Vec2> blades;  // two points for each blade: its ends
    for (int i = 0; i < garden.w * garden.h / 7000; i++) {
        const Vec2 at = random_point(10, 16);
        tufts.push_back(at);
        fill_oval(c, SNOW_EDGE.with_alpha(float(opacity)), at + Vec2{1.5, 1.5}, 8, 2.6);
        const int last_blade = i % 2 ? 2 : 1;
        for (int blade = -1; blade <= last_blade; blade++) {
            const double lean = 2.6 * (blade - 0.5 * (i % 2));
            blades.push_back(at + Vec2{lean, 1});
            blades.push_back(at + Vec2{2.1 * lean, -4.5 - 3 * random()});
        }
    }
    c.stroke_segments(blades, Colour("#8FA58C").with_alpha(float(opacity)), 1.6);
    // snow hides the feet of the blades
    for (const Vec2 at : tufts) fill_oval(c, SNOW.with_alpha(float(opacity)), at + Vec2{0, 2}, 6, 2);
}

}  // namespace

void paint_lying_snow(Ctx& c, const Room& garden, double cover) {
    if (cover <= 0.02) return;
    const Rect box = box_of(garden);
    const uint32_t seed = uint32_t(garden.w * 31 + garden.h);
    const double blanket_opacity = 5 * cover - 4;  // from 0 at a cover of 0.8 to 1 at a cover of 1
    if (blanket_opacity < 1) {
        const std::vector<SnowPatch> patches = snow_patches(box, cover, seed);
        for (const SnowPatch& patch : patches) fill_patch(c, SNOW_EDGE, patch, box, 2.4);
        for (const SnowPatch& patch : patches) fill_patch(c, SNOW, patch, box, 0);
    }
    if (blanket_opacity > 0) paint_snow_blanket(c, box, blanket_opacity, seed);
}

void paint_snow_on_fence(Ctx& c, const Room& garden, double cover) {
    if (cover <= 0.05) return;
    const Colour white(0.99f, 0.99f, 1, float(std::min(1.0, 0.4 + cover)));
    for (const Vec2 foot : picket_positions(garden)) {
        const Vec2 top = foot - Vec2{0, 20};
        fill_oval(c, white, top, 4.6, 3);
    }
}

static void draw_weather(Ctx& c, const Room& garden, const SkyState& sky, double t) {
    const Weather& weather = sky.weather;
    const Rect ground = box_of(garden), air{ground.x, ground.y - 30, ground.w, ground.h + 22};
    const int drops = int(air.w * air.h / 2600);
    const auto kept = c.scoped_save();
    c.scissor(air);
    if (weather.rain) {
        const double wetness = 1 - weather.snow_cover;  // rain darkens grass, but not snow
        fill_box(c, Colour("#7891B9").with_alpha(float(0.16 * wetness)), ground, 0);
        if (weather.snow_cover < 0.5) draw_splashes(c, ground, t);
        rainfall(c, air, t, drops, 1.7);
    }
    if (weather.snow) snowfall(c, air, t, drops, 1.6);
    const bool is_dry = !weather.rain && !weather.snow;
    if (is_dry && weather.cloud >= 0.6 && sky.light > 0.5) draw_cloud_shadows(c, ground, t);
}

void draw_weather(Ctx& c, const HousePlan& plan, const SkyState& sky, double t) {
    for (const Room& room : plan.rooms)
        if (room.is_outdoor) draw_weather(c, room, sky, t);
}

}  // namespace tuft::house
