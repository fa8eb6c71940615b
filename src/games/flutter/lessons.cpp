// Draws the lessons on the opening card. Each is an animated icon around (0, 0); `t` is in seconds.
#include "figures/fip.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

static constexpr double ICON_RADIUS = 40;

// Returns how far the wings of a flying butterfly are spread.
static double beating_wings(double t) { return 0.2 + 0.8 * std::abs(std::cos(7 * t)); }

// Shows a finger that taps a butterfly, and a paw that comes up and boops the butterfly.
static void tap_lesson(Ctx& c, FlyerArt& flyers, double t) {
    const double progress = fraction(0.8 * t);
    const bool is_paw_up = progress > 0.25 && progress < 0.7;
    const bool is_booped = progress > 0.45 && progress < 0.8;
    const double paw_rise = is_paw_up ? std::sin(PI * (progress - 0.25) / 0.45) : 0;
    const Vec2 butterfly = {6 * std::sin(2 * t), -12};

    flyers.draw(c, Kind::white, butterfly, {.size = 1.15, .wing_spread = beating_wings(t), .is_happy = is_booped});
    if (paw_rise > 0) paw_print(c, {butterfly.x - 4, 34 - 26 * paw_rise}, 9, PALETTE.rose_deep);
    c.fillStyle = PALETTE.butter_deep;
    if (is_booped) {
        for (const double side : {-1.0, 1.0}) star(c, butterfly.x + side * 20, butterfly.y - 12, 5);
    }
    draw_finger_press(c, {24, 21}, {(progress - 0.15) / 0.8}, 0.62);
}

// The timing of hold_lesson(). All moments are shares of one repetition, 0 to 1.
struct HoldTiming {
    double repetitions_per_second;
    double butterfly_arrives;  // when the butterfly has reached the Fip's nose
    double fip_is_calm;        // when the inner ring is full
    double trust_takes = 0;    // how long the outer ring then takes to fill; 0 if there is no outer ring
};

// Shows a finger that holds the Fip still. A ring fills, and a butterfly comes to the Fip's nose.
static void hold_lesson(Ctx& c, const FlutterRun& run, FlyerArt& flyers, Kind kind, const HoldTiming& timing,
                        double t) {
    const FipLook& look = run.options.fip_look;
    const double progress = fraction(timing.repetitions_per_second * t);
    const double approach = smoothstep(progress / timing.butterfly_arrives);
    c.draw_cached(hash_of("flutter cue", fip_look_key(look)), [&] {
        draw_fip(c, {.look = look, .x = 0, .y = 33, .scale = 0.9, .pose = FipPose::front, .eyes = FipEyes::half_closed,
                     .shadow = false});
    });

    const bool is_flying = progress < timing.butterfly_arrives;
    const Vec2 butterfly = {lerp(-26, 0, approach), lerp(-34, 4, approach)};
    const double wing_spread = is_flying ? beating_wings(t) : 0.6 + 0.35 * std::sin(5 * t);
    const bool is_happy = progress > timing.butterfly_arrives;
    flyers.draw(c, kind, butterfly, {.size = 0.66, .wing_spread = wing_spread, .is_happy = is_happy});

    progress_ring(c, PALETTE.mint_deep, 4, {0, 0}, ICON_RADIUS, progress / timing.fip_is_calm);
    if (timing.trust_takes > 0) {
        const double trust = (progress - timing.fip_is_calm) / timing.trust_takes;
        progress_ring(c, PALETTE.lilac_deep, 4, {0, 0}, ICON_RADIUS + 5, trust);
    }
    draw_finger(c, {17, 30}, 0.62);
}

// Shows a bee in a dashed ring, and a paw that is crossed out.
static void bee_lesson(Ctx& c, FlyerArt& flyers, double t) {
    flyers.draw(c, Kind::bee, {-10, -8 + 2 * std::sin(4 * t)}, {.size = 1.3, .t = t});
    c.setLineDash({4, 4});
    ring(c, PALETTE.rose_deep, 2.2, {-10, -8}, 21);
    c.setLineDash({});
    paw_print(c, {19, 19}, 9, PALETTE.rose_deep);
    line(c, PALETTE.cream, 6, {{9, 9}, {30, 30}});
    line(c, "#C9565C", 3.4, {{9, 9}, {30, 30}});
}

// Shows a butterfly in the wind. The lines of the wind fade in and out at the icon's edges.
static void wind_lesson(Ctx& c, FlyerArt& flyers, double t) {
    c.strokeStyle = PALETTE.sky_deep;
    c.lineWidth = 2.6;
    for (int i = 0; i < 3; i++) {
        const double x = -36 + std::fmod(50 * t + 24 * i, 70) - 8;
        const double y = -20.0 + 20 * i;
        const auto kept = c.scoped_save();
        c.globalAlpha *= std::clamp(1.5 - std::abs(x + 6) / 22, 0.0, 1.0);
        c.beginPath();
        c.moveTo(x, y);
        c.bezierCurveTo(x + 6, y - 5, x + 12, y + 4, x + 19, y - 1);
        c.stroke();
    }
    const Vec2 butterfly = {6 + 6 * std::sin(2.4 * t), 2};
    flyers.draw(c, Kind::admiral, butterfly, {.size = 1.05, .wing_spread = beating_wings(t), .angle = 0.35});
}

// Shows fireflies that light up one after another, below a crescent moon.
static void night_lesson(Ctx& c, FlyerArt& flyers, double t) {
    constexpr Colour NIGHT = "#6A5488";
    fill_disc(c, NIGHT, {0, 0}, ICON_RADIUS - 1);
    fill_disc(c, "#FFF3D6", {-15, -17}, 9);
    fill_disc(c, NIGHT, {-11, -19}, 8);  // cuts the crescent out of the moon
    static constexpr Vec2 PLACES[] = {{12, -14}, {-12, 9}, {15, 16}};
    for (int i = 0; i < 3; i++) {
        const Vec2 firefly = PLACES[i] + Vec2{0, 2 * std::sin(2 * t + i)};
        const double glow = std::clamp(0.5 + 0.9 * std::sin(2 * t + 2 * i), 0.0, 1.0);
        flyers.draw(c, Kind::firefly, firefly, {.size = 1, .t = t, .glow = glow});
    }
}

void draw_lesson(Ctx& c, const FlutterRun& run, FlyerArt& flyers, Lesson lesson, double t) {
    const auto kept = c.scoped_save();
    fill_disc(c, run.level.is_night ? Colour("#E9DDF2") : Colour("#E2F3EA"), {0, 0}, ICON_RADIUS);
    c.strokeStyle = PALETTE.mint;
    c.lineWidth = 3;
    c.stroke();

    constexpr HoldTiming WHITE = {.repetitions_per_second = 0.5, .butterfly_arrives = 0.625, .fip_is_calm = 0.625};
    constexpr HoldTiming SHY_BLUE = {
        .repetitions_per_second = 0.4, .butterfly_arrives = 0.912, .fip_is_calm = 0.456, .trust_takes = 0.456};
    switch (lesson) {
        case Lesson::tap: return tap_lesson(c, flyers, t);
        case Lesson::hold: return hold_lesson(c, run, flyers, Kind::white, WHITE, t);
        case Lesson::bee: return bee_lesson(c, flyers, t);
        case Lesson::blue: return hold_lesson(c, run, flyers, Kind::blue, SHY_BLUE, t);
        case Lesson::wind: return wind_lesson(c, flyers, t);
        case Lesson::night: return night_lesson(c, flyers, t);
    }
}

}  // namespace tuft::flutter
