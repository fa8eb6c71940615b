#include "art/props.h"

#include <algorithm>

namespace tuft {

// Paints in a frame of its own: `at` is (0, 0), and −y points where it is turned to.
template <class Paint>
static void turned_at(Ctx& c, Vec2 at, double angle, Paint&& paint) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    if (angle) c.rotate(angle);
    paint();
}

void paw_print(Ctx& c, Vec2 at, double r, Colour colour, double angle) {
    turned_at(c, at, angle, [&] {
        c.fillStyle = colour;
        fill_oval(c, {0, 0.3 * r}, 0.58 * r, 0.47 * r);
        for (const double side : {-1.0, 1.0}) {
            fill_oval(c, {0.76 * side * r, -0.16 * r}, 0.21 * r, 0.28 * r, 0.35 * side);
            fill_oval(c, {0.28 * side * r, -0.58 * r}, 0.22 * r, 0.3 * r, 0.1 * side);
        }
    });
}

void tap_mark(Ctx& c, Vec2 at, bool refused, double age, double seconds) {
    const auto kept = c.scoped_save();
    c.globalAlpha = 0.85 * std::clamp(2 * (seconds - age), 0.0, 1.0);
    c.translate(at.x, at.y + (refused ? 2 * std::sin(40 * age) * std::max(0.0, 1 - 2 * age) : 0));
    const double grown = 1 + 0.25 * std::max(0.0, 1 - age / 0.18);
    c.scale(grown, 0.72 * grown);
    paw_print(c, {0, 0}, 12, refused ? PALETTE.lilac_deep : PALETTE.plum_light);
}

void draw_empty_speech_bubble(Ctx& c, const Rect& box, Vec2 tip, Colour edge) {
    const auto kept = c.scoped_save();
    const bool beside = tip.y < box.bottom();  // the corners leave room for the tail
    const double r = std::min({13.0, box.h / 2 - (beside ? 5 : 0), box.w / 2 - 5.5}), l = box.x, top = box.y, right = box.right(), bottom = box.bottom();
    const double least = l + r + 5.5, tail = std::clamp(tip.x, least, std::max(least, right - r - 5.5));
    c.beginPath();
    c.arc(l + r, top + r, r, PI, 1.5 * PI);
    c.arc(right - r, top + r, r, 1.5 * PI, TAU);
    const double middle = box.centre().y;
    if (beside && tip.x > right) {
        c.lineTo(right, middle - 5);
        c.lineTo(tip.x, tip.y);
        c.lineTo(right, middle + 5);
    }
    c.arc(right - r, bottom - r, r, 0, PI / 2);
    if (!beside) {
        c.lineTo(tail + 5.5, bottom);
        c.lineTo(tip.x, tip.y);
        c.lineTo(tail - 5.5, bottom);
    }
    c.arc(l + r, bottom - r, r, PI / 2, PI);
    if (beside && tip.x < l) {
        c.lineTo(l, middle + 5);
        c.lineTo(tip.x, tip.y);
        c.lineTo(l, middle - 5);
    }
    c.closePath();
    c.lineWidth = 1.7;
    c.lineJoin = Join::round;
    c.strokeStyle = edge;
    c.fillStyle = "#FFFFFF";
    c.fill();
    c.stroke();
}

void water_drop(Ctx& c, Vec2 at, double r, Colour water, double stretch) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(1 / std::sqrt(stretch), stretch);
    c.beginPath();
    c.moveTo(0, -1.9 * r);
    c.bezierCurveTo(0.5 * r, -1.1 * r, r, -0.4 * r, r, 0.15 * r);
    c.arc(0, 0.15 * r, r, 0, PI);
    c.bezierCurveTo(-r, -0.4 * r, -0.5 * r, -1.1 * r, 0, -1.9 * r);
    c.closePath();
    c.fillStyle = water;
    c.fill();
    c.strokeStyle = outline_colour(water);
    c.lineWidth = 1.3 / stretch;
    c.stroke();
    c.fillStyle = "rgba(79,163,209,.35)";
    fill_oval(c, {0.3 * r, 0.45 * r}, 0.55 * r, 0.45 * r);
    c.fillStyle = "rgba(255,255,255,.9)";
    fill_oval(c, {-0.35 * r, -0.1 * r}, 0.22 * r, 0.38 * r, 0.3);
}

void leaf(Ctx& c, Vec2 at, double angle, double length, double width, Colour colour) {
    turned_at(c, at, angle, [&] {
        const auto blade = [=](Ctx& c) {
            c.moveTo(0, 0);
            c.bezierCurveTo(-0.62 * width, -0.25 * length, -0.62 * width, -0.72 * length, 0, -length);
            c.bezierCurveTo(0.62 * width, -0.72 * length, 0.62 * width, -0.25 * length, 0, 0);
            c.closePath();
        };
        cel(c, blade, colour, -length, 0, 1.3);
        line(c, "rgba(255,255,255,.4)", 1.1, {{0, -0.14 * length}, {0, -0.76 * length}});
    });
}

void feather(Ctx& c, Vec2 at, double angle, double length, Colour colour) {
    turned_at(c, at, angle, [&] {
        const double w = 0.22 * length;
        const auto vane = [=](Ctx& c) {  // with a notch, as feathers have
            c.moveTo(0, -0.08 * length);
            c.bezierCurveTo(-1.2 * w, -0.3 * length, -1.1 * w, -0.75 * length, 0.15 * w, -length);
            c.bezierCurveTo(1.2 * w, -0.8 * length, 1.25 * w, -0.55 * length, 0.95 * w, -0.42 * length);
            c.lineTo(0.6 * w, -0.43 * length);
            c.quadraticCurveTo(1.05 * w, -0.2 * length, 0, -0.08 * length);
            c.closePath();
        };
        cel(c, vane, colour, -length, 0, 1.3);
        line(c, mix(colour, PALETTE.cream, 0.6), 1.1, {{0, 0}, {0.1 * w, -0.5 * length}, {0.12 * w, -0.82 * length}});
    });
}

void petal(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double line_width, double angle) {
    fill_oval(c, outline_colour(colour), at, rx + line_width / 2, ry + line_width / 2, angle);
    fill_oval(c, colour, at, rx - line_width / 2, ry - line_width / 2, angle);
}

void blossom(Ctx& c, Vec2 middle, double r, int petals, Colour colour, Colour heart, double angle) {
    const bool small = r < 13;
    const double width = std::min(0.36 * r, 2.1 * r / petals);
    for (int i = 0; i < petals; i++)
        turned_at(c, middle, angle + i * TAU / petals, [&] {
            if (small) petal(c, {0, -0.62 * r}, width, 0.4 * r, colour);
            else cel_oval(c, {0, -0.62 * r}, width, 0.4 * r, colour, 1.1);
        });
    if (small) petal(c, middle, 0.34 * r, 0.34 * r, heart);
    else cel_disc(c, middle, 0.34 * r, heart, 1.1);
}

void foliage(Ctx& c, std::span<const Puff> puffs, Colour green) {
    for (const Puff& puff : puffs) fill_disc(c, outline_colour(green), puff.at, puff.r + 1.8);
    for (const Puff& puff : puffs) fill_disc(c, mix(green, INK, 0.12), puff.at, puff.r);
    for (const Puff& puff : puffs) {
        fill_disc(c, green, puff.at - Vec2{1.5, 3}, puff.r - 3.4);
        fill_oval(c, mix(green, "#FFFFE0", 0.35), puff.at - Vec2{0.3, 0.42} * puff.r, 0.42 * puff.r, 0.3 * puff.r, -0.4);
    }
}

void pot(Ctx& c, Vec2 base, double w, double h, Colour colour) {
    const double half = w / 2, rim = 0.3 * h, top = base.y - h;
    const auto body = [=](Ctx& c) {
        c.moveTo(base.x - 0.9 * half, top + rim / 2);
        c.lineTo(base.x + 0.9 * half, top + rim / 2);
        c.lineTo(base.x + 0.7 * half, base.y - 2);
        c.quadraticCurveTo(base.x + 0.66 * half, base.y, base.x + 0.5 * half, base.y);
        c.lineTo(base.x - 0.5 * half, base.y);
        c.quadraticCurveTo(base.x - 0.66 * half, base.y, base.x - 0.7 * half, base.y - 2);
        c.closePath();
    };
    cel(c, body, colour, top, base.y, 1.5);
    fill_box(c, shadow_colour(0.14), {base.x - 0.86 * half, top + rim, 1.72 * half, 2}, 1);
    cel_box(c, {base.x - half, top, w, rim}, 0.4 * rim, mix(colour, PALETTE.cream, 0.2), 1.5);
}

void rubber_boot(Ctx& c, Vec2 heel, double h, Colour rubber, Colour cuff, const Boot& boot) {
    const double thin = 1 / std::sqrt(boot.size);  // a small one has finer lines, but not by so much
    turned_at(c, heel, boot.angle, [&] {
        c.scale(boot.size);
        const auto shape = [=](Ctx& c) {
            c.moveTo(-8, -h);
            c.lineTo(7, -h);
            c.bezierCurveTo(7, -16, 7, -13, 12, -12);
            c.bezierCurveTo(19, -11, 20, -4, 18, 0);
            c.lineTo(-8, 0);
            c.quadraticCurveTo(-10, -9, -8, -h);
            c.closePath();
        };
        cel(c, shape, rubber, -h, 0, 1.6 * thin, [=](Ctx& c) {
            for (const Vec2 at : {Vec2{-3, 8}, {3.6, 13}, {-4, 19}, {3, 23}, {12, 27}, {-4, 29}}) fill_disc(c, "rgba(255,255,255,.9)", {at.x, at.y - h}, 1.9);
            fill_oval(c, "rgba(255,255,255,.6)", {13, -8.6}, 2.6, 1.2, 0.3);
        });
        cel_box(c, {-9.5, -3, 29, 4.4}, 2.2, PALETTE.cream, 1.3 * thin);
        cel_box(c, {-9.6, -h - 3, 18.4, 6}, 2.6, cuff, 1.4 * thin);
    });
}

void bird(Ctx& c, Vec2 at, BirdPose pose, int dir, const Plumage& plumage) {
    constexpr Colour LEGS = "#D99A3A";
    const bool flies = pose == BirdPose::wings_up || pose == BirdPose::wings_down;
    turned_at(c, at, 0, [&] {
        c.scale(dir < 0 ? -1 : 1, 1);
        if (!flies)
            for (const double x : {-1.5, 2.0}) line(c, LEGS, 1.2, {{x, 4.5}, {x + 0.3, 8.5}});
        if (pose == BirdPose::pecks) {  // its feet stay where they are
            c.translate(1, 2);
            c.rotate(0.55);
            c.translate(-1, -2);
        }
        cel_polygon(c, {{-5, -1}, {-12.5, -4.5}, {-11, 1.5}, {-5, 3}}, plumage.wing, 1.2);
        cel_oval(c, {0, 0}, 7.6, 6.4, plumage.body, 1.3);
        fill_oval(c, plumage.breast, {2.2, 2.5}, 3.9, 2.7);
        fill_oval(c, "rgba(229,138,140,.65)", {4.9, 0.7}, 1.4, 0.9);
        cel_polygon(c, {{6.7, -2}, {10.6, -0.5}, {6.7, 1}}, PALETTE.butter_deep, 1);
        fill_disc(c, INK, {3.8, -2}, 1.4);
        fill_disc(c, "#fff", {3.4, -2.5}, 0.55);
        const double tip = pose == BirdPose::wings_up ? -12 : pose == BirdPose::wings_down ? 8 : 2.6;
        const double front = tip < 0 ? -9 : tip + 1.5, back = tip < 0 ? -3 : -4.5;
        const auto wing = [=](Ctx& c) {
            c.moveTo(2.6, -0.4);
            c.quadraticCurveTo(tip < 0 ? 2 : -1, tip < 0 ? front : back, -5.5, tip);
            c.quadraticCurveTo(tip < 0 ? -7 : 1, tip < 0 ? back : front, tip < 0 ? -3 : 2.6, tip < 0 ? 0.5 : -0.4);
            c.closePath();
        };
        cel(c, wing, plumage.wing, std::min(tip, -3.5), std::max(tip, 2.0), 1.1);
    });
}

}  // namespace tuft
