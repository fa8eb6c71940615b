// What lies over the ride: the battery, the first level's hint, and the opening's little films.
#include <algorithm>

#include "base/hash.h"
#include "figures/fip.h"
#include "games/hoover/human.h"
#include "games/hoover/ride/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {

// ---- the battery

static void paint_bolt(Ctx& c, Vec2 at) {
    cel_shape(c, {at + Vec2{2, -10}, at + Vec2{-6, 2}, at + Vec2{-0.5, 2}, at + Vec2{-2, 10}, at + Vec2{6, -2}, at + Vec2{0.5, -2}}, STYLE_D.butterDeep, 1.2);
}

void paint_battery(Ctx& c, const Ride& ride, double t, double w) {
    constexpr double HIGH = 18;
    const Rect box = {16, -HIGH / 2, w - 22, HIGH};
    c.cached(hash_of("ride battery", w), [&] {
        paint_bolt(c, {5, 0});
        cel_box(c, {box.right() - 3, -4, 8, 8}, 2, STYLE_D.wallDeep, 1.3);
        cel_box(c, box, 7, "#FFFFFF", 1.5);
    });
    const double left = std::clamp(ride.battery / ride.level.battery, 0.0, 1.0);
    const bool blinks = left < 0.2 && std::sin(8 * t) > 0;
    const Rect fill = {box.x + 3, box.y + 3, std::max(6.0, left * (box.w - 6)), box.h - 6};
    fill_box(c, blinks ? STYLE_D.butterDeep : left < 0.2 ? STYLE_D.roseDeep : STYLE_D.mintDeep, fill, std::min(4.5, fill.w / 2));
    fill_box(c, "rgba(255,255,255,.35)", {fill.x + 2, fill.y + 2, std::max(0.0, fill.w - 4), 3}, 1.5);
}

void paint_ride_display(Ctx& c, const RideRun& run) {
    const Ride& ride = run.ride;
    const auto battery = [&](Ctx& c, double w) { paint_battery(c, ride, run.t, w); };
    paint_panel(c, run, {.kept = ride.caught, .of = int(ride.toys.size()), .lost = ride.lost, .rest = battery});
}

// ---- the hint

// The toy that lies ahead of where the robot begins, until the player has leaned.
static const Ride::Item* shown_toy(const RideRun& run) {
    const Ride& ride = run.ride;
    if (run.options.level > 0 || run.leaned || !run.undecided() || ride.robot.mode != Robot::drives) return nullptr;
    const auto aside = [](const Ride::Item& toy) { return toy.state == Ride::Item::lies && toy.at.y < Ride::START.y ? std::abs(toy.at.x - Ride::START.x) : 1e9; };
    const auto toy = std::ranges::min_element(ride.toys, {}, aside);
    return aside(*toy) < 1e9 ? &*toy : nullptr;
}

void paint_hinted_way(Ctx& c, const RideRun& run) {
    const Ride::Item* toy = shown_toy(run);
    if (!toy) return;
    const auto kept = c.scope();
    c.strokeStyle = STYLE_D.plum.with_alpha(0.55f);
    c.lineWidth = 3;
    c.setLineDash({4, 8});
    c.lineDashOffset = -20 * run.t;
    c.beginPath();
    polyline(c, {on_stage(run.ride.robot.at), on_stage(toy->at)});
    c.stroke();
}

void paint_hint(Ctx& c, const RideRun& run) {
    if (const Ride::Item* toy = shown_toy(run)) tapping_finger(c, on_stage(toy->at) + Vec2{0, 26}, run.t);
}

// ---- the opening

namespace {

struct Film {
    Ctx& c;
    const RideRun& run;
    double t;
    static constexpr double GROUND = FILM_FLOOR + 70, SIZE = 0.9;

    // From 0 to 1 between two moments of the film.
    double between(double from, double to) const { return smoothstep((t - from) / (to - from)); }

    void robot(double x, double heading, Robot::Mode mode = Robot::drives) const {
        const Vec2 lid = paint_robot(c, {x, GROUND}, SIZE, heading, t, {.mode = mode, .sock = mode == Robot::jams});
        const bool calm = mode == Robot::drives;
        FipOptions fip = {.m = run.options.fip, .x = lid.x, .y = lid.y + 3, .scale = 0.72, .dir = std::cos(heading) < -0.1 ? -1 : 1, .t = t, .shadow = false};
        fip.pose = calm ? FipPose::loaf : FipPose::perch;
        fip.eyes = FipEyes::open;
        if (!calm) bristle(fip);
        draw_fip(c, fip);
    }
    void press(Vec2 at, double from, double to) const {
        const bool down = t > from && t < to;
        if (down) {
            c.strokeStyle = STYLE_D.plum;
            c.lineWidth = 3;
            c.beginPath();
            c.arc(at.x, at.y, 15 + 2 * std::sin(8 * t), 0, TAU);
            c.stroke();
        }
        finger(c, at + Vec2{0, down ? 22.0 : 30.0}, 0.9);
    }

    void paint(Lesson lesson) const {
        switch (lesson) {
            case Lesson::steer: {
                const double k = between(0.6, 2.2);
                robot(30 - 60 * k, -PI / 2 - 0.9 * k);
                return press({-82, 20}, 0.4, 2.4);
            }
            case Lesson::grab: {
                const double x = -90 + 170 * std::min(1.0, t / 2.2), rises = std::clamp((t - 1.3) / 0.5, 0.0, 1.0);
                if (rises < 1) {
                    const auto kept = c.scope();
                    c.globalAlpha *= 1 - rises;
                    paint_toy(c, {40, GROUND + 8 - 34 * rises}, Toy::ball, 1.5);
                }
                return robot(x, 0);
            }
            case Lesson::stairs: {
                cel_box(c, {58, 6, 90, 110}, 5, "#7A4658", 1.7);
                for (int i = 0; i < 4; i++) fill_box(c, mix("#C98A6A", "#7A4658", 0.22 * i), {66, 12 + 19.0 * i, 80, 13}, 2);
                fill_box(c, STYLE_D.roseDeep.with_alpha(float(0.6 + 0.3 * std::sin(6 * t))), {52, 6, 7, 90}, 3);
                const bool there = t > 1.3;
                robot(-80 + 96 * std::min(1.0, t / 1.3), 0, there ? Robot::at_edge : Robot::drives);
                if (there) paint_warning(c, {74, 0}, t);
                return;
            }
            case Lesson::sock: {
                const bool there = t > 1.4;
                if (!there) paint_sock(c, {54, GROUND + 6}, 1);
                return robot(-80 + 100 * std::min(1.0, t / 1.4), 0, there ? Robot::jams : Robot::drives);
            }
            case Lesson::sofa: {
                robot(-62 + 40 * std::min(1.0, t / 1.4), 0, t > 1.4 ? Robot::stuck : Robot::drives);
                fill_box(c, shadow(0.35), {18, 28, 120, 28}, 3);
                cel_box(c, {14, 24, 8, 34}, 2.5, "#C98A6A", 1.3);
                cel_box(c, {20, -62, 130, 66}, 14, "#8FC4E4");
                cel_box(c, {32, -54, 90, 50}, 12, "#C3E1F3", 1.5);
                cel_box(c, {26, -2, 130, 34}, 8, "#A9D4EE");
                cel_box(c, {8, -24, 24, 56}, 10, "#8FC4E4");
                return paint_warning(c, {74, -28}, t);
            }
            case Lesson::rival:
                paint_toy(c, {10, GROUND - 22}, Toy::treat, 1.5);
                robot(-56, -PI / 2);
                paint_robot(c, {96 - 50 * std::min(1.0, t / 2), GROUND - 14}, SIZE, PI - 0.2, t, {.r = RIVAL_R, .body = RIVAL_BODY, .bumper = STYLE_D.mintDeep});
                return;
            default: return;
        }
    }
};

}  // namespace

void paint_ride_lesson(Ctx& c, const RideRun& run, Lesson lesson, double t) { Film{c, run, t}.paint(lesson); }

}  // namespace tuft::hoover
