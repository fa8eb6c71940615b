#include "art/materials.h"

#include <algorithm>

namespace tuft {

// ---- marks

void stitches(Ctx& c, DrawFunctionRef path, Colour colour, double width, double dash, std::optional<double> gap) {
    const auto kept = c.scoped_save();
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.setLineDash({dash, gap.value_or(1.1 * dash)});
    c.beginPath();
    path(c);
    c.stroke();
}

void white_highlight(Ctx& c, Vec2 at, double rx, double ry, double alpha, double angle) { fill_oval(c, Colour(1, 1, 1, float(alpha)), at, rx, ry, angle); }

void rope_windings(Ctx& c, const Rect& post, Colour rope) {
    const Colour between = mix(rope, INK, 0.32), lit = mix(rope, PALETTE.cream, 0.55);
    for (double y = post.y - 2; y < post.bottom() + 2; y += 4.6) {
        line(c, between, 1.2, {{post.x, y}, {post.centre().x, y + 3.2}, {post.right(), y + 2}});
        line(c, lit, 1, {{post.x + 2, y + 2.4}, {post.x + 0.3 * post.w, y + 3.6}, {post.x + 0.55 * post.w, y + 4}});
    }
}

void wicker(Ctx& c, const Oval& top, double depth, Colour willow) {
    const auto kept = c.scoped_save();
    constexpr double ROW = 4.2, WAND = 8;
    const Colour dark = mix(willow, INK, 0.3), lit = mix(willow, PALETTE.cream, 0.35);
    c.lineCap = Cap::round;
    int row = 0;
    for (double down = 1; down < depth + top.ry; down += ROW, row++) {
        const auto arc = [&](double lift, Colour colour, double width, double dash) {
            c.setLineDash({dash, 2 * WAND - dash});
            c.lineDashOffset = row % 2 * WAND - (WAND - dash) / 2;
            c.strokeStyle = colour;
            c.lineWidth = width;
            c.beginPath();
            c.ellipse(top.at.x, top.at.y + down - lift, top.rx, top.ry, 0, -0.1, PI + 0.1);
            c.stroke();
        };
        arc(-0.7, dark, 3.2, 8.5);
        arc(0, lit, 2.2, 8);
    }
}

// ---- paths

void cylinder_side_path(Ctx& c, const Oval& top, const Oval& bottom) {
    c.ellipse(top.at.x, top.at.y, top.rx, top.ry, 0, 0, PI);
    c.ellipse(bottom.at.x, bottom.at.y, bottom.rx, bottom.ry, 0, PI, 0, true);
    c.closePath();
}

void scalloped_path(Ctx& c, const Oval& oval, int bumps, double depth) {
    const auto on = [&](double angle, double far) { return oval.at + Vec2{oval.rx * far * std::cos(angle), oval.ry * far * std::sin(angle)}; };
    for (int i = 0; i <= bumps; i++) {
        const double angle = i * TAU / bumps;
        const Vec2 valley = on(angle, 1 - depth / 2), bump = on(angle - PI / bumps, 1 + 1.5 * depth);
        if (i == 0) c.moveTo(valley.x, valley.y);
        else c.quadraticCurveTo(bump.x, bump.y, valley.x, valley.y);
    }
    c.closePath();
}

void pillow_path(Ctx& c, const Rect& box) {
    const Vec2 middle = box.centre();
    const double in_x = 0.07 * box.w, in_y = 0.2 * box.h, ear = 0.1 * std::min(box.w, box.h) + 1;
    const double l = box.x, r = box.right(), t = box.y, b = box.bottom();
    c.moveTo(l + ear, t);
    c.quadraticCurveTo(middle.x, t - in_y, r - ear, t);
    c.quadraticCurveTo(r + ear, t - ear, r, t + ear);
    c.quadraticCurveTo(r + in_x, middle.y, r, b - ear);
    c.quadraticCurveTo(r + ear, b + ear, r - ear, b);
    c.quadraticCurveTo(middle.x, b + 1.3 * in_y, l + ear, b);
    c.quadraticCurveTo(l - ear, b + ear, l, b - ear);
    c.quadraticCurveTo(l - in_x, middle.y, l, t + ear);
    c.quadraticCurveTo(l - ear, t - ear, l + ear, t);
    c.closePath();
}

// ---- parts

void yarn_ball(Ctx& c, Vec2 at, double r, Colour wool) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    cel_disc(c, {}, r, wool, 1.6, [&](Ctx& c) {
        // One layer: strands side by side, bent like the ball.
        const auto wound = [&](double angle, Colour strand) {
            const auto layer = c.scoped_save();
            c.rotate(angle);
            c.strokeStyle = strand;
            c.lineWidth = std::min(1.4, 0.13 * r);
            c.lineCap = Cap::butt;  // the ball's edge cuts them
            for (double x = -r; x <= 1.1 * r; x += 0.28 * r) {
                c.beginPath();
                c.ellipse(x - 1.1 * r, 0, 1.1 * r, 1.36 * r, 0, -1, 1);
                c.stroke();
            }
        };
        wound(0.5, mix(wool, "#FFFFFF", 0.45));
        fill_oval(c, wool, {-0.24 * r, 0.56 * r}, 1.2 * r, 0.68 * r, -0.35);  // the last layer lies across
        c.clip();
        wound(-1.1, mix(wool, INK, 0.28));
    });
}

}  // namespace tuft
