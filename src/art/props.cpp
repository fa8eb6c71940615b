/*
 * Draws small objects, plants and animals, most of them in local coordinates around an anchor
 * point such as a stem, a heel or a body's middle. turned_at moves and turns the context to that
 * anchor for one drawing and then restores it, so the shapes can be written as if they stood
 * upright at (0, 0). Larger drawings are put together from smaller ones: a tap mark uses the paw
 * print, and a blossom uses petals. Parts are painted from back to front, so changing their order
 * changes what is hidden.
 */
#include "art/props.h"

#include <algorithm>

namespace tuft {

// Calls `paint` in a context whose origin is moved to `at`, and which is turned by `angle`.
template <class Paint>
static void turned_at(Ctx& c, Vec2 at, double angle, Paint&& paint) {
    // Restores the old origin and angle once `paint` has returned, so calls can follow each other
    // in a loop.
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    if (angle) c.rotate(angle);
    paint();
}

// ---- paw prints ----

void paw_print(Ctx& c, Vec2 at, double r, Colour colour, double angle) {
    turned_at(c, at, angle, [&] {
        c.fillStyle = colour;
        fill_oval(c, {0, 0.3 * r}, 0.58 * r, 0.47 * r);
        for (const double side : {-1.0, 1.0}) {  // the toes
            // `side` mirrors both the position and the tilt. The outer toes are lower and lean
            // farther outward than the inner ones.
            fill_oval(c, {0.76 * side * r, -0.16 * r}, 0.21 * r, 0.28 * r, 0.35 * side);
            fill_oval(c, {0.28 * side * r, -0.58 * r}, 0.22 * r, 0.3 * r, 0.1 * side);
        }
    });
}

void tap_mark(Ctx& c, Vec2 at, bool refused, double age, double seconds) {
    // The shake fades out linearly and ends at age 0.5. std::max keeps it at 0 after that, when
    // the factor would turn negative and start a new shake.
    const double shake = refused ? 2 * std::sin(40 * age) * std::max(0.0, 1 - 2 * age) : 0;
    // The scale falls from 1.25 at age 0 to 1.125 at 0.09, and stays at 1 from 0.18 on.
    const double scale = 1 + 0.25 * std::max(0.0, 1 - age / 0.18);  // makes the paw print larger for a moment
    const auto kept = c.scoped_save();
    // The mark keeps its full strength until 0.5 before `seconds`, then fades. At 0.25 before the
    // end, alpha is 0.425. After the end it stays 0.
    c.globalAlpha = 0.85 * std::clamp(2 * (seconds - age), 0.0, 1.0);
    // Moving before scaling keeps the shake at its full distance, unaffected by the flattening
    // below.
    c.translate(at.x, at.y + shake);
    c.scale(scale, 0.72 * scale);
    paw_print(c, {0, 0}, 12, refused ? PALETTE.lilac_deep : PALETTE.plum_light);
}

// ---- speech bubble ----

// Builds the path of a speech bubble clockwise from its upper left corner. The bubble's tail leaves the lower side of
// the box, or its left or right side if `tip` is beside the box.
static void speech_bubble_path(Ctx& c, const Rect& box, Vec2 tip) {
    constexpr double HALF_TAIL = 5.5, HALF_SIDE_TAIL = 5, MAX_RADIUS = 13;
    const double left = box.x, top = box.y, right = box.right(), bottom = box.bottom(), middle = box.centre().y;
    // A tip above the lower edge counts as beside the box. If it is neither left nor right of the
    // box, the bubble gets no tail.
    const bool is_beside = tip.y < bottom;
    const double space_for_tail = is_beside ? HALF_SIDE_TAIL : 0;
    // Leaves a straight piece of edge for the tail. A box of 100 by 30 has a radius of 13 when the
    // tail is below. With the tail at a side, the radius is 10, and the 10 units between the
    // corners are just enough for the tail.
    const double r = std::min({MAX_RADIUS, box.h / 2 - space_for_tail, box.w / 2 - HALF_TAIL});

    c.beginPath();
    // The arcs draw the corners, and the path joins them with straight lines that form the sides.
    // Tail points have to be added between the right two arcs.
    c.arc(left + r, top + r, r, PI, 1.5 * PI);
    c.arc(right - r, top + r, r, 1.5 * PI, TAU);
    if (is_beside && tip.x > right) {
        c.lineTo(right, middle - HALF_SIDE_TAIL);
        c.lineTo(tip.x, tip.y);
        c.lineTo(right, middle + HALF_SIDE_TAIL);
    }
    c.arc(right - r, bottom - r, r, 0, PI / 2);
    if (!is_beside) {
        // Keeps the root of the tail off the rounded corners. std::max guards against a `max_x`
        // that rounding makes smaller than `min_x`, which std::clamp doesn't allow.
        const double min_x = left + r + HALF_TAIL, max_x = std::max(min_x, right - r - HALF_TAIL);
        // The root is limited, but the tip isn't. For a box from 0 to 100 with radius 13 and a tip
        // at x 95, the tail leaves at 81.5 and slants out to 95.
        const double tail_x = std::clamp(tip.x, min_x, max_x);
        c.lineTo(tail_x + HALF_TAIL, bottom);
        c.lineTo(tip.x, tip.y);
        c.lineTo(tail_x - HALF_TAIL, bottom);
    }
    c.arc(left + r, bottom - r, r, PI / 2, PI);
    if (is_beside && tip.x < left) {
        // Goes from the lower point to the upper one, the reverse of the right side, because the
        // path runs clockwise.
        c.lineTo(left, middle + HALF_SIDE_TAIL);
        c.lineTo(tip.x, tip.y);
        c.lineTo(left, middle - HALF_SIDE_TAIL);
    }
    c.closePath();
}

void draw_empty_speech_bubble(Ctx& c, const Rect& box, Vec2 tip, Colour edge) {
    const auto kept = c.scoped_save();
    speech_bubble_path(c, box, tip);
    c.lineWidth = 1.7;
    c.lineJoin = Join::round;
    c.strokeStyle = edge;
    c.fillStyle = "#FFFFFF";
    // Filling first leaves the inner half of the edge uncovered.
    c.fill();
    c.stroke();
}

// ---- water ----

void water_drop(Ctx& c, Vec2 at, double r, Colour water, double stretch) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // A larger `stretch` makes the drop longer and narrower: 1.44 gives 1.44 times the height and
    // 0.83 times the width. It must be greater than 0.
    c.scale(1 / std::sqrt(stretch), stretch);
    c.beginPath();
    // The tip is 1.9 r above `at` and the lowest point 1.15 r below it, so `at` isn't the middle
    // of the drop's height.
    c.moveTo(0, -1.9 * r);
    c.bezierCurveTo(0.5 * r, -1.1 * r, r, -0.4 * r, r, 0.15 * r);
    c.arc(0, 0.15 * r, r, 0, PI);
    c.bezierCurveTo(-r, -0.4 * r, -0.5 * r, -1.1 * r, 0, -1.9 * r);
    c.closePath();
    c.fillStyle = water;
    c.fill();
    c.strokeStyle = outline_colour(water);
    // The context's vertical scale multiplies this again, so the outline stays 1.3 thick at the
    // bottom of the drop.
    c.lineWidth = 1.3 / stretch;
    c.stroke();
    // a shade and a highlight
    c.fillStyle = "rgba(79,163,209,.35)";
    fill_oval(c, {0.3 * r, 0.45 * r}, 0.55 * r, 0.45 * r);
    c.fillStyle = "rgba(255,255,255,.9)";
    fill_oval(c, {-0.35 * r, -0.1 * r}, 0.22 * r, 0.38 * r, 0.3);
}

// ---- plants ----

void leaf(Ctx& c, Vec2 at, double angle, double length, double width, Colour colour) {
    const auto blade = [=](Ctx& c) {
        // The leaf grows upward from its stem at (0, 0), so angle 0 points up. The curves reach
        // three quarters of the way to their control points, which makes the blade about 0.93 ×
        // `width` wide.
        c.moveTo(0, 0);
        c.bezierCurveTo(-0.62 * width, -0.25 * length, -0.62 * width, -0.72 * length, 0, -length);
        c.bezierCurveTo(0.62 * width, -0.72 * length, 0.62 * width, -0.25 * length, 0, 0);
        c.closePath();
    };
    turned_at(c, at, angle, [&] {
        cel(c, blade, colour, -length, 0, 1.3);
        line(c, "rgba(255,255,255,.4)", 1.1, {{0, -0.14 * length}, {0, -0.76 * length}});
    });
}

void feather(Ctx& c, Vec2 at, double angle, double length, Colour colour) {
    const double w = 0.22 * length;
    const auto vane_with_notch = [=](Ctx& c) {
        // The vane starts a little above the origin, while the shaft starts at it, which leaves a
        // short bare quill.
        c.moveTo(0, -0.08 * length);
        c.bezierCurveTo(-1.2 * w, -0.3 * length, -1.1 * w, -0.75 * length, 0.15 * w, -length);
        c.bezierCurveTo(1.2 * w, -0.8 * length, 1.25 * w, -0.55 * length, 0.95 * w, -0.42 * length);
        // Cuts inward from the right edge and makes the notch.
        c.lineTo(0.6 * w, -0.43 * length);
        c.quadraticCurveTo(1.05 * w, -0.2 * length, 0, -0.08 * length);
        c.closePath();
    };
    const Colour shaft = mix(colour, PALETTE.cream, 0.6);
    turned_at(c, at, angle, [&] {
        cel(c, vane_with_notch, colour, -length, 0, 1.3);
        line(c, shaft, 1.1, {{0, 0}, {0.1 * w, -0.5 * length}, {0.12 * w, -0.82 * length}});
    });
}

void petal(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double line_width, double angle) {
    // A larger oval in the outline's colour lies under a smaller one. With rx 5 and a line width
    // of 1, they are 5.5 and 4.5 wide from the middle, so the edge is centred on the given oval.
    fill_oval(c, outline_colour(colour), at, rx + line_width / 2, ry + line_width / 2, angle);
    fill_oval(c, colour, at, rx - line_width / 2, ry - line_width / 2, angle);
}

void blossom(Ctx& c, Vec2 centre, double r, int petals, Colour petal_colour, Colour centre_colour, double angle) {
    const bool is_small = r < 13;  // too small to be shaded
    // The second value takes over from 6 petals on, so that crowded petals get narrower. With r
    // 20, 5 petals are given 7.2 and 8 petals 5.25.
    const double petal_width = std::min(0.36 * r, 2.1 * r / petals);
    for (int i = 0; i < petals; i++)
        turned_at(c, centre, angle + i * TAU / petals, [&] {
            if (is_small) petal(c, {0, -0.62 * r}, petal_width, 0.4 * r, petal_colour);
            else cel_oval(c, {0, -0.62 * r}, petal_width, 0.4 * r, petal_colour, 1.1);
        });
    // Painted last to cover the inner ends of the petals, which reach to 0.22 r from the middle.
    if (is_small) petal(c, centre, 0.34 * r, 0.34 * r, centre_colour);
    else cel_disc(c, centre, 0.34 * r, centre_colour, 1.1);
}

void foliage(Ctx& c, std::span<const Puff> puffs, Colour green) {
    // The outlines of all puffs come before their fills. Where puffs overlap, the fills cover the
    // outlines, so a line remains just around the whole group.
    for (const Puff& puff : puffs) fill_disc(c, outline_colour(green), puff.at, puff.r + 1.8);
    for (const Puff& puff : puffs) fill_disc(c, mix(green, INK, 0.12), puff.at, puff.r);
    for (const Puff& puff : puffs) {
        // The lighter disc is smaller and moved up and to the left, which leaves a dark rim at the
        // lower right. A puff's radius must be more than 3.4.
        fill_disc(c, green, puff.at - Vec2{1.5, 3}, puff.r - 3.4);
        const Vec2 highlight = puff.at - Vec2{0.3, 0.42} * puff.r;
        fill_oval(c, mix(green, "#FFFFE0", 0.35), highlight, 0.42 * puff.r, 0.3 * puff.r, -0.4);
    }
}

void pot(Ctx& c, Vec2 base, double w, double h, Colour colour) {
    const double half = w / 2, rim_height = 0.3 * h, top = base.y - h;
    const auto body = [=](Ctx& c) {
        // The body starts half way down the rim, which is painted over it later, so no gap can
        // show between them.
        c.moveTo(base.x - 0.9 * half, top + rim_height / 2);
        c.lineTo(base.x + 0.9 * half, top + rim_height / 2);
        c.lineTo(base.x + 0.7 * half, base.y - 2);
        c.quadraticCurveTo(base.x + 0.66 * half, base.y, base.x + 0.5 * half, base.y);
        c.lineTo(base.x - 0.5 * half, base.y);
        c.quadraticCurveTo(base.x - 0.66 * half, base.y, base.x - 0.7 * half, base.y - 2);
        c.closePath();
    };
    const Rect rim = {base.x - half, top, w, rim_height};
    const Rect shadow_below_rim = {base.x - 0.86 * half, top + rim_height, 1.72 * half, 2};
    cel(c, body, colour, top, base.y, 1.5);
    fill_box(c, shadow_colour(0.14), shadow_below_rim, 1);
    cel_box(c, rim, 0.4 * rim_height, mix(colour, PALETTE.cream, 0.2), 1.5);
}

// ---- boots ----

void rubber_boot(Ctx& c, Vec2 heel, double height, Colour rubber, Colour cuff, const Boot& boot) {
    // The context scales the lines with the boot. This factor partly undoes that, so that small boots have clear lines.
    const double line_scale = 1 / std::sqrt(boot.size);
    // The origin is on the ground at the heel, and the toe points right. The foot keeps its size,
    // and `height` just makes the shaft longer.
    const auto shape = [=](Ctx& c) {
        c.moveTo(-8, -height);
        c.lineTo(7, -height);
        c.bezierCurveTo(7, -16, 7, -13, 12, -12);
        c.bezierCurveTo(19, -11, 20, -4, 18, 0);
        c.lineTo(-8, 0);
        c.quadraticCurveTo(-10, -9, -8, -height);
        c.closePath();
    };
    const auto dots_and_shine = [=](Ctx& c) {
        // The dots are measured down from the boot's upper edge, so they move with it, while the
        // shine below stays on the foot. On a low boot, the lowest dots fall outside the shape and
        // are clipped.
        for (const Vec2 dot : {Vec2{-3, 8}, {3.6, 13}, {-4, 19}, {3, 23}, {12, 27}, {-4, 29}})
            fill_disc(c, "rgba(255,255,255,.9)", {dot.x, dot.y - height}, 1.9);
        fill_oval(c, "rgba(255,255,255,.6)", {13, -8.6}, 2.6, 1.2, 0.3);
    };
    turned_at(c, heel, boot.angle, [&] {
        c.scale(boot.size);
        // At size 0.25, line_scale is 2, so the line ends up 1.6 × 2 × 0.25 = 0.8 wide instead of
        // 0.4.
        cel(c, shape, rubber, -height, 0, 1.6 * line_scale, dots_and_shine);
        cel_box(c, {-9.5, -3, 29, 4.4}, 2.2, PALETTE.cream, 1.3 * line_scale);  // the sole
        cel_box(c, {-9.6, -height - 3, 18.4, 6}, 2.6, cuff, 1.4 * line_scale);
    });
}

// ---- birds ----

static void raised_wing(Ctx& c, Colour colour) {
    const auto path = [](Ctx& c) {
        c.moveTo(2.6, -0.4);
        c.quadraticCurveTo(2, -9, -5.5, -12);
        c.quadraticCurveTo(-7, -3, -3, 0.5);
        c.closePath();
    };
    cel(c, path, colour, -12, 2, 1.1);
}

// The wing starts at the same point as in raised_wing, so that it seems to turn around one
// shoulder when the pose changes. `tip_y` sets how far down its tip hangs.
static void lowered_wing(Ctx& c, Colour colour, double tip_y) {
    const auto path = [tip_y](Ctx& c) {
        c.moveTo(2.6, -0.4);
        c.quadraticCurveTo(-1, -4.5, -5.5, tip_y);
        c.quadraticCurveTo(1, tip_y + 1.5, 2.6, -0.4);
        c.closePath();
    };
    cel(c, path, colour, -3.5, tip_y, 1.1);
}

static void bird_body(Ctx& c, const Plumage& plumage) {
    // Painted before the body, which covers the inner end of the tail.
    cel_polygon(c, {{-5, -1}, {-12.5, -4.5}, {-11, 1.5}, {-5, 3}}, plumage.wing, 1.2);  // the tail
    cel_oval(c, {0, 0}, 7.6, 6.4, plumage.body, 1.3);
    fill_oval(c, plumage.breast, {2.2, 2.5}, 3.9, 2.7);
    fill_oval(c, "rgba(229,138,140,.65)", {4.9, 0.7}, 1.4, 0.9);                        // a cheek
    cel_polygon(c, {{6.7, -2}, {10.6, -0.5}, {6.7, 1}}, PALETTE.butter_deep, 1);        // the beak
    fill_disc(c, INK, {3.8, -2}, 1.4);                                                  // an eye with a highlight
    fill_disc(c, "#fff", {3.4, -2.5}, 0.55);
}

void bird(Ctx& c, Vec2 at, BirdPose pose, int dir, const Plumage& plumage) {
    constexpr Colour LEGS = "#D99A3A";
    const bool flies = pose == BirdPose::wings_up || pose == BirdPose::wings_down;
    turned_at(c, at, 0, [&] {
        // The bird is drawn facing right, and a negative `dir` mirrors it. 0 counts as right.
        c.scale(dir < 0 ? -1 : 1, 1);
        // The legs come before the tilt below, so they stay upright while the bird pecks, and
        // before the body, which hides their upper ends.
        if (!flies)
            for (const double x : {-1.5, 2.0}) line(c, LEGS, 1.2, {{x, 4.5}, {x + 0.3, 8.5}});
        if (pose == BirdPose::pecks) {  // tips the body forward around the top of the legs
            c.translate(1, 2);
            // Turns the body by about 32 degrees clockwise around (1, 2). The tip of the beak
            // drops from y −0.5 to about 4.9.
            c.rotate(0.55);
            c.translate(-1, -2);
        }
        bird_body(c, plumage);
        // The wing lies on top of the body. Poses without flight use a lowered wing too, with its
        // tip at 2.6 instead of 8, so it looks folded.
        if (pose == BirdPose::wings_up) raised_wing(c, plumage.wing);
        else lowered_wing(c, plumage.wing, pose == BirdPose::wings_down ? 8 : 2.6);
    });
}

}  // namespace tuft
