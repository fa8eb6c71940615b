#include "games/hoover/robot.h"

#include "art/light.h"
#include "art/materials.h"
#include "base/hash.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

static constexpr double HIGH = 10, FLAT = 0.62, WIDE = 1.12;

namespace {

// One robot, around (0, 0): places on its rim by their angle.
struct Painter {
    Ctx& c;
    const RobotLook& look;
    double heading, t;
    double rx = look.r * WIDE, ry = FLAT * rx;

    Vec2 rim(double angle, double lift, double out = 1) const { return {out * rx * std::cos(angle), out * ry * std::sin(angle) - lift}; }

    void brush(int side) const {
        const double rate = look.state == Robot::drives || look.state == Robot::spins ? 14 : look.state == Robot::jams ? 30 : 0;
        const Vec2 hub = rim(heading + 0.85 * side, 0, 0.98);
        for (int i = 0; i < 3; i++) {
            const double a = rate * t * side + i * TAU / 3;
            line(c, PALETTE.butter_deep, 2, {hub, hub + Vec2{9 * std::cos(a), 5.6 * std::sin(a)}});
        }
    }

    void body() const {
        const Oval lid = {{0, -HIGH}, rx, ry}, foot = {{0, 0}, 0.97 * rx, 0.97 * ry};
        soft_shadow(c, 0, 4, rx + 3, ry + 1, 0.2);
        cel(c, [&](Ctx& c) { cylinder_side_path(c, lid, foot); }, mix(look.body, INK, 0.12), -HIGH, ry, 1.6);
        cel_oval(c, lid.at, rx, ry, look.body, 1.6);
        const auto ring = [&](double size, Colour colour, double width, double from, double to) {
            c.beginPath();
            c.ellipse(0, -HIGH, size * rx, size * ry, 0, from, to);
            c.strokeStyle = colour;
            c.lineWidth = width;
            c.stroke();
        };
        cel_oval(c, lid.at, 0.74 * rx, 0.74 * ry, look.bumper, 1.3);  // light and dark Fips stand out from it
        ring(0.87, "rgba(255,255,255,.85)", 2.6, 3.4, 4.5);
        ring(0.62, "rgba(255,255,255,.4)", 1.8, 3.4, 4.6);
    }

    // The part of the rim that leads, as far as it is seen.
    void bumper() const {
        const auto stroke = [&](Colour colour, double width) {
            c.strokeStyle = colour;
            c.lineWidth = width;
            c.beginPath();
            bool seen = false;
            for (int i = 0; i <= 16; i++) {
                const double angle = heading - 1.15 + i * 2.3 / 16;
                const Vec2 p = rim(angle, HIGH / 2 - 0.5);
                if (std::sin(angle) < -0.1) seen = false;
                else if (seen) c.lineTo(p.x, p.y);
                else {
                    c.moveTo(p.x, p.y);
                    seen = true;
                }
            }
            c.stroke();
        };
        stroke(outline_colour(look.bumper), 8);
        stroke(look.bumper, 5.6);
    }

    void eyes() const {
        if (std::sin(heading) <= -0.1) return;
        const bool alarmed = look.state == Robot::jams || look.state == Robot::at_edge, docked = look.state == Robot::docks;
        const bool awake = look.state == Robot::drives || look.state == Robot::spins || look.state == Robot::bounces;
        const bool open = !docked && (awake || std::sin(4 * t) > 0);
        for (const double side : {-0.3, 0.3}) {
            const Vec2 at = rim(heading + side, HIGH / 2 - 0.5, 1.01);
            if (std::sin(heading + side) < 0) continue;
            if (!open) {
                line(c, INK, 1.5, {at - Vec2{2.4, 0}, at + Vec2{0, 1.6}, at + Vec2{2.4, 0}});
                continue;
            }
            fill_oval(c, PALETTE.cream, at, 3, 3.3);
            fill_oval(c, alarmed ? PALETTE.danger : INK, at + Vec2{0.4 * std::cos(heading), 0.2}, 1.9, 2.3);
        }
    }

    void light() const {
        const bool alarmed = in_trouble(look.state);
        const bool blinks = look.low && std::sin(6 * t) > 0;
        const Colour colour = alarmed ? PALETTE.rose_deep : look.state == Robot::docks ? PALETTE.butter : blinks ? PALETTE.butter_deep : PALETTE.mint_deep;
        const Vec2 at = rim(heading, HIGH, 0.87);
        light_spot(c, at, 8, 6, mix(colour, "#FFFFFF", 0.4), 0.7);
        cel_oval(c, at, 3, 2.3, colour, 1);
    }
};

}  // namespace

Vec2 paint_robot(Ctx& c, Vec2 at, double size, double heading, double t, const RobotLook& look) {
    const auto kept = c.scoped_save();
    const double jitter = look.state == Robot::at_edge ? 1.5 * std::sin(40 * t) : look.state == Robot::stuck ? 1.2 * std::sin(25 * t) : 0;
    c.translate(at.x + jitter, at.y);
    c.scale(size);
    const Painter painter{c, look, heading, t};
    for (const int side : {-1, 1}) painter.brush(side);
    draw_cached(c, hash_of("robot", look.r, double(look.body.r), double(look.body.b)), [&] { painter.body(); });
    painter.bumper();
    painter.eyes();
    painter.light();
    if (look.sock) paint_sock(c, painter.rim(heading, 2, 1.05), 0.7, 9 * t);
    return at + Vec2{jitter, -HIGH * size};
}

}  // namespace tuft::hoover
