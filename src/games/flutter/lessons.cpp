// The opening's icons: little films in a disc, of what is new in a level.
#include "figures/fip.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

static constexpr double R = 40;

static double beat(double t) { return 0.2 + 0.8 * std::abs(std::cos(7 * t)); }

static void tap_lesson(Ctx& c, FlyerArt& flyers, double t) {
    const double p = fraction(0.8 * t), up = p > 0.25 && p < 0.7 ? std::sin(PI * (p - 0.25) / 0.45) : 0;
    const Vec2 at = {6 * std::sin(2 * t), -12};
    const bool booped = p > 0.45 && p < 0.8;
    flyers.draw(c, Kind::white, at, {.size = 1.15, .open = beat(t), .happy = booped});
    if (up > 0) paw_print(c, {at.x - 4, 34 - 26 * up}, 9, PALETTE.rose_deep);
    c.fillStyle = PALETTE.butter_deep;
    if (booped)
        for (const double side : {-1.0, 1.0}) star(c, at.x + side * 20, at.y - 12, 5);
    draw_finger_press(c, {24, 21}, {(p - 0.15) / 0.8}, 0.62);
}

// How long the Fip keeps still until a butterfly sits on its nose, in shares of the film.
struct Patience {
    double films;          // a second
    double arrives, calm;  // the ring is full when the Fip is calm
    double trust = 0;      // a second ring, for a shy one
};

static void hold_lesson(Ctx& c, const FlutterRun& run, FlyerArt& flyers, Kind kind, const Patience& how, double t) {
    const double p = fraction(how.films * t), u = smoothstep(p / how.arrives);
    c.draw_cached(hash_of("flutter cue", fip_look_key(run.options.fip_look)), [&] {
        draw_fip(c, {.look = run.options.fip_look, .x = 0, .y = 33, .scale = 0.9, .pose = FipPose::front, .eyes = FipEyes::slow, .shadow = false});
    });
    flyers.draw(c, kind, {lerp(-26, 0, u), lerp(-34, 4, u)}, {.size = 0.66, .open = p < how.arrives ? beat(t) : 0.6 + 0.35 * std::sin(5 * t), .happy = p > how.arrives});
    progress_ring(c, PALETTE.mint_deep, 4, {0, 0}, R, p / how.calm);
    if (how.trust > 0) progress_ring(c, PALETTE.lilac_deep, 4, {0, 0}, R + 5, (p - how.calm) / how.trust);
    draw_finger(c, {17, 30}, 0.62);
}

static void bee_lesson(Ctx& c, FlyerArt& flyers, double t) {
    flyers.draw(c, Kind::bee, {-10, -8 + 2 * std::sin(4 * t)}, {.size = 1.3, .t = t});
    c.setLineDash({4, 4});
    ring(c, PALETTE.rose_deep, 2.2, {-10, -8}, 21);
    c.setLineDash({});
    paw_print(c, {19, 19}, 9, PALETTE.rose_deep);
    line(c, PALETTE.cream, 6, {{9, 9}, {30, 30}});
    line(c, "#C9565C", 3.4, {{9, 9}, {30, 30}});
}

static void wind_lesson(Ctx& c, FlyerArt& flyers, double t) {
    c.strokeStyle = PALETTE.sky_deep;
    c.lineWidth = 2.6;
    for (int i = 0; i < 3; i++) {
        const double x = -36 + std::fmod(50 * t + 24 * i, 70) - 8, y = -20.0 + 20 * i, seen = std::clamp(1.5 - std::abs(x + 6) / 22, 0.0, 1.0);
        const auto kept = c.scoped_save();
        c.globalAlpha *= seen;
        c.beginPath();
        c.moveTo(x, y);
        c.bezierCurveTo(x + 6, y - 5, x + 12, y + 4, x + 19, y - 1);
        c.stroke();
    }
    flyers.draw(c, Kind::admiral, {6 + 6 * std::sin(2.4 * t), 2}, {.size = 1.05, .open = beat(t), .turned = 0.35});
}

static void night_lesson(Ctx& c, FlyerArt& flyers, double t) {
    fill_disc(c, "#6A5488", {0, 0}, R - 1);
    fill_disc(c, "#FFF3D6", {-15, -17}, 9);
    fill_disc(c, "#6A5488", {-11, -19}, 8);
    static constexpr Vec2 PLACES[] = {{12, -14}, {-12, 9}, {15, 16}};
    for (int i = 0; i < 3; i++)
        flyers.draw(c, Kind::firefly, PLACES[i] + Vec2{0, 2 * std::sin(2 * t + i)}, {.size = 1, .t = t, .glow = std::clamp(0.5 + 0.9 * std::sin(2 * t + 2 * i), 0.0, 1.0)});
}

void paint_lesson(Ctx& c, const FlutterRun& run, FlyerArt& flyers, Lesson lesson, double t) {
    const auto kept = c.scoped_save();
    fill_disc(c, run.level.is_night ? Colour("#E9DDF2") : Colour("#E2F3EA"), {0, 0}, R);
    c.strokeStyle = PALETTE.mint;
    c.lineWidth = 3;
    c.stroke();
    switch (lesson) {
        case Lesson::tap: return tap_lesson(c, flyers, t);
        case Lesson::hold:
            return hold_lesson(c, run, flyers, Kind::white, {.films = 0.5, .arrives = 0.625, .calm = 0.625}, t);
        case Lesson::bee: return bee_lesson(c, flyers, t);
        case Lesson::blue:
            return hold_lesson(c, run, flyers, Kind::blue,
                               {.films = 0.4, .arrives = 0.912, .calm = 0.456, .trust = 0.456}, t);
        case Lesson::wind: return wind_lesson(c, flyers, t);
        case Lesson::night: return night_lesson(c, flyers, t);
    }
}

}  // namespace tuft::flutter
