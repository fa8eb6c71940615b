/*
 * Supplies surface patterns, outlines and a ball of wool for other drawings. The path functions
 * just add segments to the current path and leave starting, filling and stroking it to the caller.
 * The patterns paint at once and may go beyond the part they decorate, relying on the caller's
 * clip. Functions that change dashes, line ends or the transform hold a scoped save, so that these
 * changes end with the call.
 */
#include "art/materials.h"

#include <algorithm>

namespace tuft {

// ---- patterns ----

void stitches(Ctx& c, DrawFunctionRef path, Colour colour, double width, double dash, std::optional<double> gap) {
    const auto kept = c.scoped_save();
    c.strokeStyle = colour;
    c.lineWidth = width;
    // With the default dash of 3, the gap is 3.3.
    c.setLineDash({dash, gap.value_or(1.1 * dash)});
    c.beginPath();
    // The path is started above and stroked below, so `path` just has to add its segments.
    path(c);
    c.stroke();
}

void white_highlight(Ctx& c, Vec2 at, double rx, double ry, double alpha, double angle) {
    fill_oval(c, Colour(1, 1, 1, float(alpha)), at, rx, ry, angle);
}

void rope_windings(Ctx& c, const Rect& post, Colour rope) {
    constexpr double SPACING = 4.6;
    const Colour groove = mix(rope, INK, 0.32), highlight = mix(rope, PALETTE.cream, 0.55);
    // The windings sag by up to 4, so they start above the post and go on past its lower end.
    // Otherwise a bare strip would show at the top.
    for (double y = post.y - 2; y < post.bottom() + 2; y += SPACING) {
        line(c, groove, 1.2, {{post.x, y}, {post.centre().x, y + 3.2}, {post.right(), y + 2}});
        line(c, highlight, 1,
             {{post.x + 2, y + 2.4}, {post.x + 0.3 * post.w, y + 3.6}, {post.x + 0.55 * post.w, y + 4}});
    }
}

void wicker(Ctx& c, const Oval& top, double depth, Colour willow) {
    constexpr double ROW_HEIGHT = 4.2;
    constexpr double TWIG_SPACING = 16;             // distance between the middles of two twigs in a row
    constexpr double ROW_SHIFT = TWIG_SPACING / 2;  // every second row is shifted by this
    const Colour shade = mix(willow, INK, 0.3), highlight = mix(willow, PALETTE.cream, 0.35);
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    int row = 0;
    // Each row is the front edge of the rim, moved down by `y`.
    for (double y = 1; y < depth + top.ry; y += ROW_HEIGHT, row++) {
        const auto twigs = [&](double offset_y, Colour colour, double width, double length) {
            c.setLineDash({length, TWIG_SPACING - length});
            // Centres the dashes of both layers on the same spot, though their lengths differ. In
            // an even row, length 8 gives offset 0 and a dash from 0 to 8. Length 8.5 gives 0.25
            // and a dash from −0.25 to 8.25. Both have their middle at 4.
            c.lineDashOffset = row % 2 * ROW_SHIFT - (ROW_SHIFT - length) / 2;
            c.strokeStyle = colour;
            c.lineWidth = width;
            c.beginPath();
            // The extra 0.1 at both ends carries the row a little around the sides, so that it
            // doesn't stop short of the basket's edge.
            c.ellipse(top.at.x, top.at.y + y + offset_y, top.rx, top.ry, 0, -0.1, PI + 0.1);
            c.stroke();
        };
        // The shade is wider and lies 0.7 lower, so after the highlight is painted over it, it
        // shows mainly below the twig.
        twigs(0.7, shade, 3.2, 8.5);
        twigs(0, highlight, 2.2, 8);
    }
}

// ---- paths ----

void cylinder_side_path(Ctx& c, const Oval& top, const Oval& bottom) {
    c.ellipse(top.at.x, top.at.y, top.rx, top.ry, 0, 0, PI);
    // Runs backwards from the left end to the right one. Without `true`, the arc would follow the
    // back edge of the oval. The straight sides come from joining the two arcs.
    c.ellipse(bottom.at.x, bottom.at.y, bottom.rx, bottom.ry, 0, PI, 0, true);
    c.closePath();
}

void scalloped_path(Ctx& c, const Oval& oval, int bumps, double depth) {
    const auto point_at = [&](double angle, double radius) {
        return oval.at + Vec2{oval.rx * radius * std::cos(angle), oval.ry * radius * std::sin(angle)};
    };
    // There is one more point than there are bumps, because the last valley falls on the first and
    // completes the edge.
    for (int i = 0; i <= bumps; i++) {
        const double angle = i * TAU / bumps;
        // With depth 0.08, valleys are at 0.96 of the radius and control points at 1.12. A curve
        // gets about half way between them, to 1.04, so a bump is about 0.08 high.
        const Vec2 valley = point_at(angle, 1 - depth / 2);
        // The bump's control point. A curve doesn't reach its control point, so this point is farther out than the
        // bump.
        const Vec2 bump = point_at(angle - PI / bumps, 1 + 1.5 * depth);
        if (i == 0) c.moveTo(valley.x, valley.y);
        else c.quadraticCurveTo(bump.x, bump.y, valley.x, valley.y);
    }
    c.closePath();
}

void pillow_path(Ctx& c, const Rect& box) {
    const Vec2 centre = box.centre();
    const double left = box.x, right = box.right(), top = box.y, bottom = box.bottom();
    // These are offsets of control points, and the sides bulge by half as much. For a box of 100
    // by 60, the offsets are 7 and 12, so the sides bulge by 3.5 and the top by 6.
    const double bulge_x = 0.07 * box.w, bulge_y = 0.2 * box.h;
    const double corner = 0.1 * std::min(box.w, box.h) + 1;
    c.moveTo(left + corner, top);
    c.quadraticCurveTo(centre.x, top - bulge_y, right - corner, top);
    // The control point lies outside the box, so the corner sticks out by a quarter of `corner` in
    // both directions.
    c.quadraticCurveTo(right + corner, top - corner, right, top + corner);
    c.quadraticCurveTo(right + bulge_x, centre.y, right, bottom - corner);
    c.quadraticCurveTo(right + corner, bottom + corner, right - corner, bottom);
    c.quadraticCurveTo(centre.x, bottom + 1.3 * bulge_y, left + corner, bottom);
    c.quadraticCurveTo(left - corner, bottom + corner, left, bottom - corner);
    c.quadraticCurveTo(left - bulge_x, centre.y, left, top + corner);
    c.quadraticCurveTo(left - corner, top - corner, left + corner, top);
    c.closePath();
}

// ---- parts ----

// Draws parallel strands across a ball around (0, 0). They are curved, so that the ball looks round.
static void yarn_strands(Ctx& c, double r, double angle, Colour colour) {
    const auto kept = c.scoped_save();
    c.rotate(angle);
    c.strokeStyle = colour;
    c.lineWidth = std::min(1.4, 0.13 * r);
    c.lineCap = Cap::butt;  // round ends aren't needed, because the ball's edge cuts off the strands
    // The strand's ellipse is centred 1.1 r to the left, so its right edge passes through `x`. One
    // radian up and down covers 1.14 r, more than the ball's height. `r` must be greater than 0,
    // or `x` doesn't advance.
    for (double x = -r; x <= 1.1 * r; x += 0.28 * r) {
        c.beginPath();
        c.ellipse(x - 1.1 * r, 0, 1.1 * r, 1.36 * r, 0, -1, 1);
        c.stroke();
    }
}

void yarn_ball(Ctx& c, Vec2 at, double r, Colour wool) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    cel_disc(c, {}, r, wool, 1.6, [&](Ctx& c) {
        yarn_strands(c, r, 0.5, mix(wool, "#FFFFFF", 0.45));
        // the outer layer, whose strands run across the inner one
        fill_oval(c, wool, {-0.24 * r, 0.56 * r}, 1.2 * r, 0.68 * r, -0.35);
        // Clips to the oval that fill_oval has just left as the path, which keeps the second set
        // of strands on the outer layer.
        c.clip();
        yarn_strands(c, r, -1.1, mix(wool, INK, 0.28));
    });
}

}  // namespace tuft
