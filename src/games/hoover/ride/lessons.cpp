// The opening's films. Each plays on a small stage with its floor line at FILM_FLOOR.
#include "games/hoover/ride/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {
namespace {

struct Film {
    Ctx& c;
    const RideRun& run;
    double t;
    static constexpr double GROUND = FILM_FLOOR + 70, SIZE = 0.9;

    // From 0 to 1 between two moments of the film.
    double between(double from, double to) const { return smoothstep((t - from) / (to - from)); }

    void robot(double x, double heading, Robot::State state = Robot::drives) const {
        const Vec2 lid = paint_robot(c, {x, GROUND}, SIZE, heading, t, {.state = state, .sock = state == Robot::jams});
        const bool calm = state == Robot::drives;
        FipOptions fip = {.look = run.options.fip_look, .x = lid.x, .y = lid.y + 3, .scale = 0.72, .t = t};
        fip.shadow = false;
        fip.dir = std::cos(heading) < -0.1 ? -1 : 1;
        fip.pose = calm ? FipPose::loaf : FipPose::perch;
        fip.eyes = FipEyes::open;
        if (!calm) bristle(fip);
        draw_fip(c, fip);
    }

    // ---- the films

    void steer() const {
        const double k = between(0.6, 2.2);
        robot(30 - 60 * k, -PI / 2 - 0.9 * k);
        draw_finger_press(c, {-82, 42}, {t - 0.4, 2}, 0.9);
    }
    void grab() const {
        const double rises = std::clamp((t - 1.3) / 0.5, 0.0, 1.0);
        if (rises < 1) {
            const auto kept = c.scoped_save();
            c.globalAlpha *= 1 - rises;
            paint_toy(c, {40, GROUND + 8 - 34 * rises}, Toy::ball, 1.5);
        }
        robot(-90 + 170 * std::min(1.0, t / 2.2), 0);
    }
    void stairs() const {
        cel_box(c, {58, 6, 90, 110}, 5, "#7A4658", 1.7);
        for (int i = 0; i < 4; i++) fill_box(c, mix(WOOD, "#7A4658", 0.22 * i), {66, 12 + 19.0 * i, 80, 13}, 2);
        fill_box(c, PALETTE.rose_deep.with_alpha(float(0.6 + 0.3 * std::sin(6 * t))), {52, 6, 7, 90}, 3);
        const bool there = t > 1.3;
        robot(-80 + 96 * std::min(1.0, t / 1.3), 0, there ? Robot::at_edge : Robot::drives);
        if (there) paint_warning(c, {74, 0}, t);
    }
    void sock() const {
        const bool there = t > 1.4;
        if (!there) paint_sock(c, {54, GROUND + 6}, 1);
        robot(-80 + 100 * std::min(1.0, t / 1.4), 0, there ? Robot::jams : Robot::drives);
    }
    void sofa() const {
        robot(-62 + 40 * std::min(1.0, t / 1.4), 0, t > 1.4 ? Robot::stuck : Robot::drives);
        fill_box(c, shadow_colour(0.35), {18, 28, 120, 28}, 3);
        cel_box(c, {14, 24, 8, 34}, 2.5, WOOD, 1.3);
        cel_box(c, {20, -62, 130, 66}, 14, SOFA_BLUE);
        cel_box(c, {32, -54, 90, 50}, 12, SOFA_LIGHT, 1.5);
        cel_box(c, {26, -2, 130, 34}, 8, SOFA_SEAT);
        cel_box(c, {8, -24, 24, 56}, 10, SOFA_BLUE);
        paint_warning(c, {74, -28}, t);
    }
    void rival() const {
        paint_toy(c, {10, GROUND - 22}, Toy::treat, 1.5);
        robot(-56, -PI / 2);
        paint_robot(c, {96 - 50 * std::min(1.0, t / 2), GROUND - 14}, SIZE, PI - 0.2, t, RIVAL_LOOK);
    }
};

}  // namespace

void paint_ride_lesson(Ctx& c, const RideRun& run, Lesson lesson, double t) {
    const Film film{c, run, t};
    switch (lesson) {
        case Lesson::steer: return film.steer();
        case Lesson::grab: return film.grab();
        case Lesson::stairs: return film.stairs();
        case Lesson::sock: return film.sock();
        case Lesson::sofa: return film.sofa();
        default: return film.rival();
    }
}

}  // namespace tuft::hoover
