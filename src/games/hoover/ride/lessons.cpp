// Draws the films of the mode "rodeo": short animations that explain the game in the opening. draw_lessons() in
// hoover/picture.h says into which area they are drawn.
#include "games/hoover/ride/picture.h"
#include "games/hoover/robot.h"

namespace tuft::hoover {
namespace {

// One moment of a film. Each member function draws a film, or a part that several films use.
struct Film {
    Ctx& c;
    const RideRun& run;
    double t;  // seconds since the film began
    static constexpr double GROUND_Y = FILM_FLOOR_Y + 70, ROBOT_SCALE = 0.9;

    // Draws the robot with the Fip on it, at `x` on the ground. The Fip is frightened unless the robot is driving.
    void robot(double x, double heading, Robot::State state = Robot::driving) const {
        const RobotLook look = {.state = state, .has_sock = state == Robot::jammed};
        const Vec2 lid = draw_robot(c, {x, GROUND_Y}, ROBOT_SCALE, heading, t, look);
        const bool is_calm = state == Robot::driving;
        FipOptions fip = {.look = run.options.fip_look, .x = lid.x, .y = lid.y + 3, .scale = 0.72, .t = t};
        fip.shadow = false;
        fip.dir = std::cos(heading) < -0.1 ? -1 : 1;
        fip.pose = is_calm ? FipPose::loaf : FipPose::perch;
        fip.eyes = FipEyes::open;
        if (!is_calm) look_frightened(fip);
        draw_fip(c, fip);
    }

    // Draws the robot on its way to the right. It drives over `way` units in `seconds`, and then stays in `end_state`.
    void robot_arriving(double start_x, double way, double seconds, Robot::State end_state) const {
        const bool has_arrived = t > seconds;
        robot(start_x + way * std::min(1.0, t / seconds), 0, has_arrived ? end_state : Robot::driving);
    }

    // ---- the films ----

    void steering() const {
        const double turn = smoothstep((t - 0.6) / (2.2 - 0.6));
        robot(30 - 60 * turn, -PI / 2 - 0.9 * turn);
        draw_finger_press(c, {-82, 42}, {.t = t - 0.4, .hold_seconds = 2}, 0.9);
    }

    void catching_a_toy() const {
        const double rise = std::clamp((t - 1.3) / 0.5, 0.0, 1.0);
        if (rise < 1) {
            const auto kept = c.scoped_save();
            c.globalAlpha *= 1 - rise;
            draw_toy(c, {40, GROUND_Y + 8 - 34 * rise}, ToyKind::ball, 1.5);
        }
        robot_arriving(-90, 170, 2.2, Robot::driving);
    }

    void open_stairs() const {
        constexpr Colour DARK = "#7A4658";
        cel_box(c, {58, 6, 90, 110}, 5, DARK, 1.7);
        for (int i = 0; i < 4; i++) fill_box(c, mix(WOOD, DARK, 0.22 * i), {66, 12 + 19.0 * i, 80, 13}, 2);
        fill_box(c, PALETTE.rose_deep.with_alpha(float(0.6 + 0.3 * std::sin(6 * t))), {52, 6, 7, 90}, 3);
        robot_arriving(-80, 96, 1.3, Robot::at_stairs);
        if (t > 1.3) draw_warning(c, {74, 0}, t);
    }

    void sock_in_brush() const {
        if (t <= 1.4) draw_loose_sock(c, {54, GROUND_Y + 6}, 1);
        robot_arriving(-80, 100, 1.4, Robot::jammed);
    }

    void raised_sofa() const {
        robot_arriving(-62, 40, 1.4, Robot::stuck);
        fill_box(c, shadow_colour(0.35), {18, 28, 120, 28}, 3);
        cel_box(c, {14, 24, 8, 34}, 2.5, WOOD, 1.3);
        // the back, the seat and an armrest
        cel_box(c, {20, -62, 130, 66}, 14, SOFA_BLUE);
        cel_box(c, {32, -54, 90, 50}, 12, SOFA_LIGHT, 1.5);
        cel_box(c, {26, -2, 130, 34}, 8, SOFA_SEAT);
        cel_box(c, {8, -24, 24, 56}, 10, SOFA_BLUE);
        draw_warning(c, {74, -28}, t);
    }

    void rival() const {
        draw_toy(c, {10, GROUND_Y - 22}, ToyKind::treat, 1.5);
        robot(-56, -PI / 2);
        draw_robot(c, {96 - 50 * std::min(1.0, t / 2), GROUND_Y - 14}, ROBOT_SCALE, PI - 0.2, t, RIVAL_LOOK);
    }
};

}  // namespace

void draw_ride_lesson(Ctx& c, const RideRun& run, Lesson lesson, double t) {
    const Film film{c, run, t};
    switch (lesson) {
        case Lesson::steer: return film.steering();
        case Lesson::grab_toys: return film.catching_a_toy();
        case Lesson::stairs: return film.open_stairs();
        case Lesson::sock: return film.sock_in_brush();
        case Lesson::raised_sofa: return film.raised_sofa();
        default: return film.rival();
    }
}

}  // namespace tuft::hoover
