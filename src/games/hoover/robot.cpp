#include "games/hoover/robot.h"

#include "art/light.h"
#include "art/materials.h"
#include "base/hash.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

static constexpr double LID_HEIGHT = 10;      // height of the lid above the floor
static constexpr double FORESHORTENED = 0.62; // height of the lid's oval in the picture, as a share of its width
static constexpr double WIDTH_FACTOR = 1.12;  // the drawn robot is a little wider than the one in the rules

namespace {

// Draws the parts of a robot whose base is centred on (0, 0). Angles are in radians, like the heading.
struct RobotPainter {
    Ctx& c;
    const RobotLook& look;
    double heading, t;
    double rx = look.r * WIDTH_FACTOR, ry = FORESHORTENED * rx;

    // Returns a point at a height above the floor. `distance` is measured from the robot's axis: 1 is on the rim.
    Vec2 rim(double angle, double height, double distance = 1) const {
        return {distance * rx * std::cos(angle), distance * ry * std::sin(angle) - height};
    }

    // Returns how fast the brushes turn, in radians a second.
    double brush_speed() const {
        if (look.state == Robot::driving || look.state == Robot::spinning) return 14;
        return look.state == Robot::jammed ? 30 : 0;
    }

    // Draws one of the two brushes at the front: −1 left, 1 right.
    void brush(int side) const {
        const double speed = brush_speed();
        const Vec2 hub = rim(heading + 0.85 * side, 0, 0.98);
        for (int i = 0; i < 3; i++) {
            const double angle = speed * t * side + i * TAU / 3;
            line(c, PALETTE.butter_deep, 2, {hub, hub + Vec2{9 * std::cos(angle), 5.6 * std::sin(angle)}});
        }
    }

    // Draws a shining arc on the lid. `size` is its radius as a share of the lid's.
    void shining_arc(double size, Colour colour, double width, double end_angle) const {
        c.beginPath();
        c.ellipse(0, -LID_HEIGHT, size * rx, size * ry, 0, 3.4, end_angle);
        c.strokeStyle = colour;
        c.lineWidth = width;
        c.stroke();
    }

    void body() const {
        const Oval lid = {{0, -LID_HEIGHT}, rx, ry}, base = {{0, 0}, 0.97 * rx, 0.97 * ry};
        soft_shadow(c, 0, 4, rx + 3, ry + 1, 0.2);
        cel(c, [&](Ctx& c) { cylinder_side_path(c, lid, base); }, mix(look.body, INK, 0.12), -LID_HEIGHT, ry, 1.6);
        cel_oval(c, lid.at, rx, ry, look.body, 1.6);
        // The middle of the lid has a colour from which light and dark Fips stand out.
        cel_oval(c, lid.at, 0.74 * rx, 0.74 * ry, look.bumper, 1.3);
        shining_arc(0.87, "rgba(255,255,255,.85)", 2.6, 4.5);
        shining_arc(0.62, "rgba(255,255,255,.4)", 1.8, 4.6);
    }

    // Traces the front of the rim, as far as it faces the viewer.
    void bumper_path() const {
        constexpr double HALF_ANGLE = 1.15;
        constexpr int SEGMENTS = 16;
        bool has_begun = false;
        for (int i = 0; i <= SEGMENTS; i++) {
            const double angle = heading - HALF_ANGLE + i * (2 * HALF_ANGLE) / SEGMENTS;
            const Vec2 p = rim(angle, LID_HEIGHT / 2 - 0.5);
            const bool is_hidden = std::sin(angle) < -0.1;
            if (is_hidden) {
                has_begun = false;
            } else if (has_begun) {
                c.lineTo(p.x, p.y);
            } else {
                c.moveTo(p.x, p.y);
                has_begun = true;
            }
        }
    }

    void bumper() const {
        const auto stroke = [&](Colour colour, double width) {
            c.strokeStyle = colour;
            c.lineWidth = width;
            c.beginPath();
            bumper_path();
            c.stroke();
        };
        stroke(outline_colour(look.bumper), 8);
        stroke(look.bumper, 5.6);
    }

    // Returns whether the eyes are open. They blink while the robot has a problem, and are closed on the dock.
    bool has_open_eyes() const {
        if (look.state == Robot::docked) return false;
        const bool is_moving = look.state == Robot::driving || look.state == Robot::spinning;
        const bool is_fine = is_moving || look.state == Robot::bouncing;
        return is_fine || std::sin(4 * t) > 0;
    }

    void eyes() const {
        const bool faces_away = std::sin(heading) <= -0.1;
        if (faces_away) return;
        const bool is_alarmed = look.state == Robot::jammed || look.state == Robot::at_stairs;
        const bool open = has_open_eyes();
        for (const double side : {-0.3, 0.3}) {
            const Vec2 at = rim(heading + side, LID_HEIGHT / 2 - 0.5, 1.01);
            const bool is_hidden = std::sin(heading + side) < 0;
            if (is_hidden) continue;
            if (open) {
                fill_oval(c, PALETTE.cream, at, 3, 3.3);
                fill_oval(c, is_alarmed ? PALETTE.danger : INK, at + Vec2{0.4 * std::cos(heading), 0.2}, 1.9, 2.3);
            } else {
                line(c, INK, 1.5, {at - Vec2{2.4, 0}, at + Vec2{0, 1.6}, at + Vec2{2.4, 0}});
            }
        }
    }

    Colour lamp_colour() const {
        if (is_in_trouble(look.state)) return PALETTE.rose_deep;
        if (look.state == Robot::docked) return PALETTE.butter;
        const bool warns_of_battery = look.has_low_battery && std::sin(6 * t) > 0;
        return warns_of_battery ? PALETTE.butter_deep : PALETTE.mint_deep;
    }

    void lamp() const {
        const Colour colour = lamp_colour();
        const Vec2 at = rim(heading, LID_HEIGHT, 0.87);
        light_spot(c, at, 8, 6, mix(colour, "#FFFFFF", 0.4), 0.7);
        cel_oval(c, at, 3, 2.3, colour, 1);
    }
};

// Returns how far a robot in distress shakes to the side at this moment.
double shaking(Robot::State state, double t) {
    if (state == Robot::at_stairs) return 1.5 * std::sin(40 * t);
    if (state == Robot::stuck) return 1.2 * std::sin(25 * t);
    return 0;
}

}  // namespace

Vec2 draw_robot(Ctx& c, Vec2 at, double scale, double heading, double t, const RobotLook& look) {
    const auto kept = c.scoped_save();
    const double offset = shaking(look.state, t);
    c.translate(at.x + offset, at.y);
    c.scale(scale);
    const RobotPainter painter{c, look, heading, t};
    for (const int side : {-1, 1}) painter.brush(side);
    draw_cached(c, hash_of("robot", look.r, double(look.body.r), double(look.body.b)), [&] { painter.body(); });
    painter.bumper();
    painter.eyes();
    painter.lamp();
    if (look.has_sock) draw_loose_sock(c, painter.rim(heading, 2, 1.05), 0.7, 9 * t);
    return at + Vec2{offset, -LID_HEIGHT * scale};
}

}  // namespace tuft::hoover
