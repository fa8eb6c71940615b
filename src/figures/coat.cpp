/*
 * Turns a look into the colours and proportions of the Fip's fur, and draws the parts of the body
 * that show it: legs, paws, tail, markings and tufts of hair. The constructor of Coat works out
 * the colours once, and the drawing functions only read them, so one look gives matching colours
 * in different postures. They draw in the units of the caller's current transform, with y growing
 * downward. Functions that end in _path leave a path in the context for the caller to fill, while
 * the others paint at once.
 */
#include "figures/internal/coat.h"

#include "art/shading.h"
#include "figures/fip_limb_colours.h"

namespace tuft {

// Returns the colour of lines in the face: light on dark fur, dark on any other.
static Colour line_colour_on(Colour fur) { return is_dark(fur) ? mix(fur, PALETTE.cream, 0.62) : mix(INK, fur, 0.08); }

// Members are initialised in the order of their declaration in the class, so `base` has to be
// declared before `outline`, which is computed from it.
Coat::Coat(const FipLook& look)
    : pattern(look.pattern), base(COAT_COLOURS[look.base_colour].colour), mark(COAT_COLOURS[look.mark_colour].colour),
      second_mark(COAT_COLOURS[look.second_mark_colour].colour), outline(outline_colour(base)) {
    const bool has_points = pattern == Pattern::points;  // `mark` then colours the ears, legs, face and tail
    // These three patterns show `mark` on the chest or muzzle instead of the cream patch.
    has_light_chest = !has_points && pattern != Pattern::tuxedo && pattern != Pattern::bicolour;
    // The functions for body marks below draw nothing for Pattern::socks, so there the paws are
    // what sets it apart from Pattern::solid.
    has_socks = pattern == Pattern::tuxedo || pattern == Pattern::socks;
    is_fluffy = look.fluff == 1;

    leg = base;
    if (pattern == Pattern::bicolour) leg = mark;
    if (has_points) leg = mix(base, mark, 0.75);
    // Has to follow the choice of `leg`, because paws without socks take over its final colour.
    // With points, that is one quarter `base` and three quarters `mark`.
    paw = has_socks ? mark : leg;
    ear = tail = has_points ? mark : base;
    // A face marking in the colour of the fur around it would be invisible. If both colours are
    // the same, it becomes the base colour darkened with a quarter of ink.
    face_mark = mark == base ? mix(base, INK, 0.25) : mark;
    cream = mix(base, PALETTE.cream, is_dark(base) ? 0.16 : 0.72);

    // Lines in the face are chosen by the fur right behind them, so eyes and mouth can differ:
    // without a mask, a tuxedo Fip with a dark base and a light `mark` gets light lines at the
    // eyes and a dark one at the mouth.
    Colour around_eyes = has_points ? mark : base;
    if (look.face == FaceMark::mask) around_eyes = mix(base, face_mark, 0.85);
    const Colour muzzle = has_light_chest ? mix(base, "#ffffff", 0.36) : mark;
    eye_line = line_colour_on(around_eyes);
    mouth_line = line_colour_on(muzzle);

    // For a slim, a classic and a chunky Fip.
    constexpr double BUILD_WIDTHS[] = {0.9, 1, 1.13}, BELLY_SAGS[] = {-1, 0, 3};
    // Both tables are read by the index of the build, so a new build needs an entry in each of
    // them, at the same position.
    build_width = BUILD_WIDTHS[look.build.index()];
    belly_sag = BELLY_SAGS[look.build.index()];
}

// Combines the indices of the listed fields into one number. `trait` isn't among them: looks that
// differ only in their trait share a key, although FipDrawer moves their tails differently. A new
// field of the look has no influence on the key until it is added here.
uint64_t fip_look_key(const FipLook& look) {
    return hash_of(look.base_colour.index(), look.pattern.index(), look.mark_colour.index(),
                   look.second_mark_colour.index(), look.left_eye.index(), look.right_eye.index(), look.nose.index(),
                   look.ears.index(), look.fluff.index(), look.tail.index(), look.build.index(), look.face.index(),
                   look.accessory.index(), look.collar.index());
}

// ---- legs ----

void leg_path(Ctx& c, double length, double width) {
    // The origin is the middle of the leg's upper end. The paw reaches a little below `length`: a
    // leg of length 10 and width 7.2 ends at about 13.3. No new path is begun here, so the outline
    // is added to whatever path the context already has.
    const double w = width, paw_bottom = length + 0.46 * w;
    c.moveTo(-w / 2, 0);
    c.lineTo(-0.52 * w, length - 2);
    c.quadraticCurveTo(-0.62 * w, paw_bottom, 0.6, paw_bottom);
    // The front of the paw bulges further out than the back, so the toes point towards positive x.
    c.quadraticCurveTo(0.8 * w, paw_bottom, 0.6 * w, length - 2);
    c.lineTo(w / 2, 0);
    // Drawn anticlockwise, from the right over the top to the left, which gives the leg a round
    // upper end instead of a notch.
    c.arc(0, 0, w / 2, 0, PI, true);
    c.closePath();
}

void hanging_paw(Ctx& c, const Coat& coat, double x) {
    // The range for the shading is that of the ellipse: 1.2 - 4.6 = -3.4 at the top and 1.2 + 4.6
    // = 5.8 at the bottom. Change them together.
    shaded_part(c, [x](Ctx& c) { c.ellipse(x, 1.2, 4.4, 4.6, 0, 0, TAU); }, coat.paw, -3.4, 5.8, {});
    for (const double toe_line : {x - 1.4, x + 1.4})
        line(c, outline_colour(coat.paw), 1, {{toe_line, 2.8}, {toe_line, 5}});
}

// ---- the tail ----

Vec2 plume_half_widths(double t, double root_width) {
    constexpr double WIDEST_AT = 0.67;   // position of the widest place, from 0 at the root to 1 at the tip
    constexpr double LOCK_HEIGHT = 2.2;  // how far a lock of hair sticks out, in units
    // Widths of the plume at its root, at its widest place and at its tip, as multiples of root_width.
    constexpr double ROOT = 0.8, WIDEST = 1.8, TIP = 1.2;
    // The two pieces meet at the widest place, where both give 1.8, so the edge has no step.
    // Halfway to it, at t = 0.335, the factor is 1.3; with a root_width of 7.6 the half width is
    // then 4.94 without locks.
    const double fullness = t < WIDEST_AT ? lerp(ROOT, WIDEST, smoothstep(t / WIDEST_AT))
                                          : lerp(WIDEST, TIP, smoothstep((t - WIDEST_AT) / (1 - WIDEST_AT)));
    // Both edges have soft locks of hair. Where one edge has a lock, the opposite edge has a gap.
    const double lock = LOCK_HEIGHT * smoothstep(3 * t);
    // Sine and cosine make the locks alternate: at t = 1/3 the second edge has a full lock of 2.2
    // and the first none, and at t = 1/2 it is the other way round. Near the root the locks fade
    // out.
    return {fullness * root_width / 2 + lock * std::abs(std::sin(1.5 * TAU * t)),
            fullness * root_width / 2 + lock * std::abs(std::cos(1.5 * TAU * t))};
}

static Sides plume_around(const Curve& along, double root_width) {
    constexpr int JOINTS = 8;
    std::array<Vec2, JOINTS> joints;
    // Dividing by 7.0 instead of an integer keeps the fractions, and puts the first joint exactly
    // at the root and the last exactly at the tip.
    for (int i = 0; i < JOINTS; i++) joints[size_t(i)] = along.at(i / (JOINTS - 1.0));
    Sides sides;
    build_tube(joints, 3, [root_width](double t) { return plume_half_widths(t, root_width); }, sides);
    return sides;
}

static void plume_path(Ctx& c, const Sides& plume) {
    polyline_path(c, plume.left);
    // Runs back along the right side from tip to root, so that the two sides form one closed
    // outline. The index is unsigned, so it is compared with 0 before it is decreased.
    for (size_t i = plume.right.size(); i-- > 0;) c.lineTo(plume.right[i].x, plume.right[i].y);
    c.closePath();
}

// Returns a point on one side of a plume. t goes from 0, the first point of `side`, to just below 1, the last point.
static Vec2 point_along(const std::vector<Vec2>& side, double t) {
    // With 11 points and t = 0.24, the position is 2.4, which is 40% of the way from point 2 to
    // point 3. At t = 1, side[i + 1] would lie past the end, so t has to stay below 1 and the side
    // needs at least two points.
    const double position = t * double(side.size() - 1);
    const size_t i = size_t(position);
    return side[i] + (side[i + 1] - side[i]) * (position - double(i));
}

void plume_bands(Ctx& c, const Sides& plume, Colour colour) {
    constexpr int BANDS = 5;
    constexpr double FIRST = 0.24, SPACING = 0.15;  // position of the first band, and spacing, as shares of the length
    constexpr double REACH = 0.8;                   // length of a band, as a share of the plume's width
    constexpr double BULGE = 0.45, THICKNESS = 4.2;
    c.fillStyle = colour;
    for (int band = 0; band < BANDS; band++) {
        // The bands lie at 0.24, 0.39, 0.54, 0.69 and 0.84. A larger count or spacing has to keep
        // the last one below 1, as point_along requires.
        const double t = FIRST + SPACING * band;
        const Vec2 left = point_along(plume.left, t), right = point_along(plume.right, t);
        const Vec2 middle = (left + right) * 0.5, half = (left - right) * 0.5;
        // A vector of length 1 at right angles to the line across the plume. The lower limit
        // avoids a division by zero where both sides meet.
        const Vec2 forward = Vec2{-half.y, half.x} * (1 / std::max(1e-9, half.length()));
        const Vec2 inner_right = middle - half * REACH, inner_left = middle + half * REACH;
        const Vec2 bulge = forward * (BULGE * half.length()), thickness = forward * THICKNESS;
        // The band is a crescent between two curves that share their ends.
        const Vec2 start = inner_right - bulge, end = inner_left - bulge;
        // A quadratic curve gets only halfway to its control point. With the ends moved back by
        // `bulge` and the control points moved forward by it, the curves cross the centre line at
        // half of THICKNESS before and behind `middle`, so the band is 4.2 units thick there.
        const Vec2 front = middle + bulge + thickness, back = middle + bulge - thickness;
        c.beginPath();
        c.moveTo(start.x, start.y);
        c.quadraticCurveTo(front.x, front.y, end.x, end.y);
        c.quadraticCurveTo(back.x, back.y, start.x, start.y);
        c.fill();
    }
}

void draw_tail_along(Ctx& c, const Coat& coat, const Curve& along, Tail tail, double root_width, double tip_width) {
    const bool is_plume = tail == Tail::plume;
    // Built once, because both the outline and the bands of a tabby need the same sides. Other
    // tails leave it empty and use tube_path.
    const Sides plume = is_plume ? plume_around(along, root_width) : Sides();
    const auto path = [&](Ctx& c) {
        if (is_plume) plume_path(c, plume);
        else tube_path(c, along, root_width, tip_width, true);
    };
    const auto marks = [&](Ctx& c) {
        if (coat.pattern == Pattern::tabby && is_plume) {
            plume_bands(c, plume, coat.mark);
        } else if (coat.pattern == Pattern::tabby) {  // a thick dashed line makes the bands
            // Round ends would extend each dash by half the line's width, far more than the gap of
            // 4.6, and the bands would merge into one stripe.
            c.lineCap = Cap::butt;
            c.setLineDash({3.2, 4.6});
            line(c, coat.mark, root_width + 6, {along.start, along.c1, along.c2, along.end});
        }
        if (coat.pattern == Pattern::tuxedo) fill_disc(c, coat.mark, along.end, tip_width);
    };
    const double top = std::min(along.start.y, along.end.y) - 6, bottom = std::max(along.start.y, along.end.y) + 6;
    shaded_part(c, path, coat.tail, top, bottom, {.pattern = marks});
}

// ---- markings ----

void standing_marks(Ctx& c, const Coat& coat, double width_scale) {
    // Only the positions follow the width of the body. The marks keep their own size, so on a
    // narrow or turning Fip they move closer together.
    const auto scaled_x = [width_scale](double x) { return x * width_scale; };
    // Comes before the pattern, so that stripes, patches and spots lie on top of the light chest.
    if (coat.has_light_chest) fading_mark(c, coat.cream, {scaled_x(3), -4}, 17, 8.5);
    else fill_oval(c, "rgba(255,255,255,.22)", {scaled_x(2), -5}, 15, 4);
    switch (coat.pattern) {
        case Pattern::tabby:
            // Five bent stripes, 7 units apart. The one for i = 1 runs from x = 5 at the top
            // through 10 to 7 at the bottom, before scaling.
            for (int i = -2; i <= 2; i++)
                line(c, coat.mark, 3.2,
                     {{scaled_x(7 * i - 2), -30}, {scaled_x(7 * i + 3), -18}, {scaled_x(7 * i), -8}});
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, {scaled_x(-9), -21}, 10, 7, 0.4);
            fill_oval(c, coat.second_mark, {scaled_x(8), -9}, 8, 6, -0.3);
            break;
        case Pattern::tuxedo:
            fill_oval(c, coat.mark, {scaled_x(15), -11}, 8, 8);
            fill_oval(c, coat.mark, {scaled_x(0), -4}, 15, 4);
            break;
        case Pattern::bicolour:
            fill_oval(c, coat.mark, {scaled_x(2), -3}, 23, 8);
            fill_oval(c, coat.mark, {scaled_x(15), -12}, 9, 9);
            break;
        case Pattern::points: fading_mark(c, coat.mark, {scaled_x(-19), -6}, 13, 13); break;
        case Pattern::spots:
            for (const Vec2 spot : {Vec2{-12, -20}, {-3, -24}, {6, -18}, {-8, -12}, {11, -22}, {1, -11}})
                fill_disc(c, coat.mark, {scaled_x(spot.x), spot.y}, 2.8);
            break;
        case Pattern::solid:
        case Pattern::socks: break;
    }
}

void seated_marks(Ctx& c, const Coat& coat, double width_scale) {
    const auto scaled_x = [width_scale](double x) { return x * width_scale; };
    if (coat.has_light_chest) fill_oval(c, coat.cream.with_alpha(0.95f), {scaled_x(8), -15}, 6.2, 11.5, -0.08);
    else fill_oval(c, "rgba(255,255,255,.2)", {scaled_x(7), -18}, 6, 10);
    switch (coat.pattern) {
        case Pattern::tabby:
            for (int i = 0; i < 4; i++) {
                // Four zigzag lines, each 6.5 units below the one before; the first starts at y =
                // -29 and the last at -9.5.
                const double down = 6.5 * i;
                line(c, coat.mark, 3,
                     {{scaled_x(-19), -29 + down}, {scaled_x(-10), -24 + down}, {scaled_x(-3), -30 + down}});
            }
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, {scaled_x(-9), -20}, 9, 8, 0.3);
            fill_oval(c, coat.second_mark, {scaled_x(8), -7}, 7, 6);
            break;
        case Pattern::tuxedo: fill_oval(c, coat.mark, {scaled_x(8), -16}, 7, 14); break;
        case Pattern::bicolour: fill_oval(c, coat.mark, {scaled_x(6), -10}, 11, 15); break;
        case Pattern::points: fading_mark(c, coat.mark, {scaled_x(-15), -9}, 15, 19); break;
        case Pattern::spots:
            for (const Vec2 spot : {Vec2{-12, -22}, {-6, -28}, {-14, -12}, {-7, -16}, {1, -26}})
                fill_disc(c, coat.mark, {scaled_x(spot.x), spot.y}, 2.6);
            break;
        case Pattern::solid:
        case Pattern::socks: break;
    }
}

void front_marks(Ctx& c, const Coat& coat, double half_width, double top, double bottom, bool with_chest) {
    // Marks are placed relative to the middle of the body, (0, y), in multiples of half its width and half its height.
    const double w = half_width, y = (top + bottom) / 2, h = (bottom - top) / 2;
    // `with_chest` only controls the cream patch. The light fronts of tuxedo and bicolour belong
    // to the pattern and are drawn in any case.
    if (with_chest && coat.has_light_chest)
        fill_oval(c, coat.cream.with_alpha(0.95f), {0, y + 0.1 * h}, 0.48 * w, 0.78 * h);
    switch (coat.pattern) {
        case Pattern::tabby:
            for (const double side : {-w, w})
                for (const double row : {-0.6, -0.1, 0.4}) {
                    // The sign of `side` mirrors the stripes. Their rows follow the height of the
                    // body, but each stripe drops by the same 5 units towards the middle.
                    const double outer_y = y + row * h;
                    line(c, coat.mark, 3,
                         {{1.05 * side, outer_y}, {0.78 * side, outer_y + 2}, {0.55 * side, outer_y + 5}});
                }
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, {-0.8 * w, y + 0.15 * h}, 0.5 * w, 0.45 * h, 0.3);
            fill_oval(c, coat.second_mark, {0.6 * w, y + 0.5 * h}, 0.42 * w, 0.35 * h);
            break;
        case Pattern::tuxedo: fill_oval(c, coat.mark, {0, y + 0.05 * h}, 0.5 * w, 0.95 * h); break;
        case Pattern::bicolour: fill_oval(c, coat.mark, {0, y + 0.45 * h}, 0.85 * w, 0.85 * h); break;
        case Pattern::points:
            for (const double side : {-w, w}) fading_mark(c, coat.mark, {side, y + 0.2 * h}, 0.7 * w, 1.2 * h);
            break;
        case Pattern::spots:
            for (const Vec2 spot : {Vec2{-0.6, -0.5}, {0.5, -0.3}, {-0.7, 0.3}, {0.65, 0.45}, {-0.2, -0.8},
                                    {-0.98, 0.6}, {0.96, 0.72}})
                fill_disc(c, coat.mark, {spot.x * w, y + spot.y * h}, 2.6);
            break;
        case Pattern::solid:
        case Pattern::socks: break;
    }
}

void fading_mark(Ctx& c, Colour colour, Vec2 at, double rx, double ry) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    // The gradient and the disc have radius 1, and this scale stretches both into the same
    // ellipse. The saved state is restored at the end of the function, so neither the scale nor
    // the gradient reaches later drawing.
    c.scale(rx, ry);
    CanvasGradient fur = c.createRadialGradient(0, 0, 0, 0, 0, 1);
    fur.addColorStop(0, colour.with_alpha(0.55f));
    fur.addColorStop(0.4, colour.with_alpha(0.4f));
    // Fully transparent at the rim, so the mark blends into the fur without an edge.
    fur.addColorStop(1, colour.with_alpha(0));
    c.fillStyle = fur;
    fill_disc(c, {}, 1);
}

// ---- fluffy fur ----

void fur_path(Ctx& c, const Coat& coat, DrawFunctionRef smooth_path) {
    smooth_path(c);
    if (!coat.is_fluffy) return;
    const std::vector<Polygon> shapes = c.path_polygons();
    if (shapes.empty()) return;

    // Only the first shape gets tufts. Any others are lost at beginPath below, so smooth_path
    // should describe a single outline.
    Polygon smooth = shapes[0];
    // The polygons are in device coordinates, but lineTo applies the current transform again.
    // Without the inverse, the transform would take effect twice.
    const Transform to_units = c.device_transform().inverse();
    for (Vec2& point : smooth) point = to_units * point;

    constexpr double TUFT_WIDTH = 8.8;
    constexpr int POINTS_PER_TUFT = 8;
    // A whole number of tufts fits around the outline, so the last one joins the first without a
    // seam. A perimeter of 100 gives 11 tufts and 88 points.
    const int tufts = std::max(3, int(std::round(perimeter(smooth) / TUFT_WIDTH)));
    const Polygon edge = evenly_spaced_points(smooth, POINTS_PER_TUFT * tufts);

    // Move each point of the edge outward. Points between two tufts move least, and those in the middle of a tuft most.
    constexpr double MIN_OFFSET = 0.4, MAX_OFFSET = 2.1;
    constexpr double GROUND = 1;  // y coordinate below which no fur is drawn
    // Which perpendicular points outward depends on the direction in which the outline runs, and
    // the sign of its area tells that. Without this, some shapes would get their fur on the
    // inside.
    const double outward_sign = signed_area(edge) > 0 ? 1 : -1;
    c.beginPath();
    for (size_t i = 0, n = edge.size(); i < n; i++) {
        // The direction at a point is taken from its two neighbours, wrapping around at the ends.
        // Adding n before subtracting 1 keeps the unsigned index from wrapping below 0.
        const Vec2 along = edge[(i + 1) % n] - edge[(i + n - 1) % n];
        const Vec2 outward = Vec2{along.y, -along.x} * (outward_sign / std::max(1e-9, along.length()));
        const double in_tuft = double(i % POINTS_PER_TUFT) / POINTS_PER_TUFT;
        // The offsets within a tuft rise from 0.4 at its first point over 1.6 at the third to 2.1
        // at the fifth, and then fall again.
        const Vec2 point = edge[i] + outward * lerp(MIN_OFFSET, MAX_OFFSET, std::sin(PI * in_tuft));
        c.lineTo(point.x, std::min(point.y, GROUND));
    }
    c.closePath();
}

void front_ruff(Ctx& c, const Coat& coat, double x, double y, double scale) {
    const auto at = [&](double dx, double dy) { return Vec2{x + scale * dx, y + scale * dy}; };
    struct Lock {
        Vec2 control, end;
    };
    const Vec2 start = at(-7, -3);
    c.beginPath();
    c.moveTo(start.x, start.y);
    // Three curves hang side by side and meet at (-3, 2) and (3, 2). The middle one is the
    // longest: its lowest point is at 5.25, halfway between its ends and its control point.
    for (const Lock& lock : {Lock{at(-7, 3.5), at(-3, 2)}, Lock{at(0, 8.5), at(3, 2)}, Lock{at(7, 3.5), at(7, -3)}})
        c.quadraticCurveTo(lock.control.x, lock.control.y, lock.end.x, lock.end.y);
    c.closePath();
    c.fillStyle = mix(coat.base, "#ffffff", 0.25);
    c.fill();
}

void tuxedo_shirt(Ctx& c, const Coat& coat, Vec2 at) { fill_oval(c, coat.mark, at, 6.4, 8.5); }

FipLimbColours fip_limb_colours(const FipLook& look) {
    // Goes through a complete Coat, so that limbs drawn elsewhere with these colours match the
    // figure for each pattern.
    const Coat coat(look);
    return {coat.leg, coat.paw, coat.tail};
}

}  // namespace tuft
