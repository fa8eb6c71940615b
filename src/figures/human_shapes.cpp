/*
 * Supplies the outlines, marks and small details from which human figures are put together, along
 * with the rule for the colour of their hair. Functions that build an outline only add to the
 * current path, and leave starting, filling and stroking it to the caller; the others paint at
 * once. Longer outlines are tables of quadratic curves in which each curve starts where the
 * previous one ended, so neighbouring entries and the starting point have to fit together. Shapes
 * of the head share one origin near the middle of the face, while the torso lies wholly above its
 * origin, at negative y.
 */
#include "figures/internal/human_shapes.h"

#include <cmath>
#include <utility>

#include "art/shading.h"

namespace tuft::human {

// Code that paints hair should get the colour here rather than from HAIRS, so that all parts
// match. If dark skin has a luminance of 0.10 and the hair 0.12, the difference of 0.02 is below
// the limit and the hair is darkened to stay visible.
Colour hair_colour(const HumanLook& look) {
    const Colour hair = HAIRS[look.hair_colour], skin = SKINS[look.skin];
    const bool blends_with_skin = is_dark(skin) && std::abs(luminance(hair) - luminance(skin)) < 0.03;
    return blends_with_skin ? mix(hair, "#26222B", 0.6) : hair;
}

// ---- body ----

void torso_path(Ctx& c) {
    // Goes down the left side, along the hem and up the right side, and closing the path adds the
    // neckline. The two halves mirror each other, so change points in pairs.
    c.moveTo(-10, -91);
    c.quadraticCurveTo(-27, -90, -28, -76);
    c.lineTo(-26, -34);
    c.quadraticCurveTo(-26, -26, -18, -26);
    c.lineTo(18, -26);
    c.quadraticCurveTo(26, -26, 26, -34);
    c.lineTo(28, -76);
    c.quadraticCurveTo(27, -90, 10, -91);
    c.closePath();
}

void torso_marks(Ctx& c, Colour top, double line_width) {
    // The hem joins the two points where torso_path() begins to round its lower corners.
    line(c, mix(top, INK, 0.3), line_width, {{-26, -34}, {26, -34}});  // the hem
    c.fillStyle = mix(top, "#ffffff", 0.35);                         // the collar
    c.beginPath();
    // Angles from 0 to PI give the lower half of the ellipse, which hangs from the neckline at y =
    // -91.
    c.ellipse(0, -91, 12, 6, 0, 0, PI);
    c.fill();
    const Colour fold = mix(top, INK, 0.25).with_alpha(0.35f);
    for (const double side : {-1.0, 1.0})
        line(c, fold, line_width, {{12 * side, -80}, {18 * side, -60}, {16 * side, -40}});
}

void chair_back_marks(Ctx& c) {
    for (const double x : {-26.0, 26.0}) line(c, outline_colour(CHAIR, 0.35), 1.2, {{x, -90}, {x, -40}});
    for (const Vec2 button : {Vec2{-39, -74}, {0, -80}, {39, -74}, {-39, -54}, {39, -54}})
        fill_disc(c, outline_colour(CHAIR, 0.3), button, 1.8);
}

// ---- outlines made of curves ----

// A quadratic curve that continues an outline from its current end.
struct OutlineCurve {
    // The starting point isn't stored. It is the end of the previous curve, or for the first one
    // the current point of the path.
    Vec2 control, to;
};

static void add_curves(Ctx& c, std::span<const OutlineCurve> curves) {
    for (const auto& [control, to] : curves) c.quadraticCurveTo(control.x, control.y, to.x, to.y);
}

// Completes a symmetric outline. The path must currently end at `top`. The curves in right_half lead from there to the
// middle of the lower edge. Their mirror images are then added in reverse order, and lead up again on the left.
static void add_mirrored_curves(Ctx& c, Vec2 top, std::span<const OutlineCurve> right_half) {
    // The last curve of right_half must end at x = 0, or the mirrored half won't join it smoothly.
    add_curves(c, right_half);
    // The index is compared before it is decreased, so the loop visits the last curve down to 0
    // and the unsigned value is never used after wrapping round.
    for (size_t i = right_half.size(); i-- > 0;) {
        // Walking a curve backwards keeps its control point, but ends where the curve began. For
        // the moustache, the left half goes through (-4, 15) to (-9.6, 13), and then through
        // (-5.6, 8.4) to the top at (0, 10.8).
        const Vec2 control = right_half[i].control, to = i > 0 ? right_half[i - 1].to : top;
        c.quadraticCurveTo(-control.x, control.y, -to.x, to.y);
    }
    c.closePath();
}

// ---- face and beard ----

void face_path(Ctx& c) { c.ellipse(0, 1, 19.5, 22, 0, 0, TAU); }

void beard_path(Ctx& c, Hair hair) {
    // Starts under the nose, follows the upper edge of the beard to the sideburn, and returns
    // along the jaw to the chin.
    OutlineCurve right_half[] = {{{3, 9.4}, {5.6, 10.8}}, {{10, 11}, {11.6, 14.4}},
                                 {{17, 11}, {16.4, -7}},  {{18, -8}, {19.4, -7}},  // the sideburn
                                 {{21.6, 14}, {15, 20.4}},
                                 {{12, 25.6}, {6.5, 25.4}}, {{3.4, 28.8}, {0, 27.4}}};
    if (hair == Hair::buzz) {  // shorter sideburns
        // These indices refer to the positions in the table above, so they must be adjusted if a
        // curve is inserted before them. The sideburn now ends near y = -3 instead of -7.
        right_half[2] = {{16.4, 11}, {18.2, -3}};
        right_half[3] = {{18.5, -3.6}, {18.8, -3}};
        right_half[4] = {{21, 14}, {15, 20.4}};
    }
    c.moveTo(0, 11.4);
    add_mirrored_curves(c, {0, 11.4}, right_half);
}

void beard_side_path(Ctx& c, Hair hair) {
    OutlineCurve outline[] = {{{16, 9}, {14, 11}},      {{9.6, 11.4}, {8, 15}}, {{1.6, 13}, {1, -10}}, {{-1, -10.6}, {-3, -10}},
                              {{-2, 4}, {-5, 9}},       {{-8, 9.6}, {-11, 8}},  {{-10, 16}, {-4, 19}}, {{1.4, 25.4}, {8, 24.4}},
                              {{12.6, 27.4}, {17, 23}}, {{21.4, 18}, {20, 10.6}}};
    if (hair == Hair::buzz) {  // shorter sideburns
        // Replaces the curves around the sideburn by position, as in beard_path(). Its upper end
        // moves from about y = -10 down to 1, and the last replacement ends at (-5, 9) as before,
        // so the next curve still fits.
        outline[2] = {{2, 13}, {0.6, 1}};
        outline[3] = {{-0.4, 0}, {-1.4, 1}};
        outline[4] = {{-2, 6}, {-5, 9}};
    }
    // This is also the end of the last curve, so the outline closes without an extra edge.
    c.moveTo(20, 10.6);
    add_curves(c, outline);
    c.closePath();
}

void moustache_path(Ctx& c) {
    static constexpr OutlineCurve RIGHT_HALF[] = {{{5.6, 8.4}, {9.6, 13}}, {{4, 15}, {0, 12.4}}};
    c.moveTo(0, 10.8);
    add_mirrored_curves(c, {0, 10.8}, RIGHT_HALF);
}

// ---- hair ----

// Adds the upper edge of the hair to the path. The hair behind the face and the hair in front of it share this edge, so
// that only one outline is visible.
static void add_crown(Ctx& c) { c.arc(0, -2, 24, PI, TAU); }

void bob_shell_path(Ctx& c) {
    static constexpr OutlineCurve RIGHT_HALF[] = {
        {{25.5, 10}, {22, 21}}, {{17.5, 20.4}, {14.6, 18}}, {{13, 21.6}, {9, 23}}, {{6, 22.4}, {4.4, 20.4}}, {{3, 22.6}, {0, 23}}};
    add_crown(c);
    // The crown runs from (-24, -2) to (24, -2). Its right end must be passed as `top`, and the
    // last mirrored curve then arrives at its left end.
    add_mirrored_curves(c, {24, -2}, RIGHT_HALF);
}

void long_shell_path(Ctx& c) {
    static constexpr OutlineCurve RIGHT_HALF[] = {{{25, 14}, {26, 24}},     {{26.4, 32}, {23, 37}}, {{18, 35.6}, {15.4, 32.4}},
                                                  {{14, 37.6}, {9.6, 40.4}}, {{6, 38.4}, {4.6, 35.6}}, {{3, 39}, {0, 40}}};
    add_crown(c);
    add_mirrored_curves(c, {24, -2}, RIGHT_HALF);
}

std::vector<Curl> curly_ring(double max_y) {
    constexpr double RING_RADIUS = 21, CURL_RADIUS = 8;
    std::vector<Curl> ring;
    for (int i = 0; i <= 10; i++) {
        // Eleven curls start at 135 degrees and follow in steps of about 25.7, up to 392 degrees,
        // which leaves a gap at the bottom for the chin and neck. With a max_y of 0, the indices 2
        // to 8 remain: index 1 has y = 6.9 and is dropped, and index 2 has y = -2.4 and stays.
        const double angle = 0.75 * PI + i * PI / 7;
        const Vec2 at{RING_RADIUS * std::cos(angle), RING_RADIUS * std::sin(angle)};
        if (at.y <= max_y) ring.push_back({at, CURL_RADIUS});
    }
    return ring;
}

void curls(Ctx& c, std::span<const Curl> curls, Colour hair) {
    const auto path = [=](Ctx& c) {
        for (const Curl& curl : curls) {
            // Without this move, arc() would join each circle to the previous one with a straight
            // line.
            c.moveTo(curl.at.x + curl.r, curl.at.y);
            c.arc(curl.at.x, curl.at.y, curl.r, 0, TAU);
        }
    };
    // Draw all outlines first, and then all curls, so that the curls cover the lines between them.
    const auto kept = c.scoped_save();
    c.beginPath();
    path(c);
    c.strokeStyle = outline_colour(hair);
    // The inner half of each line is covered by the fill that follows, so doubling the width
    // leaves an outline as wide as the caller's setting.
    c.lineWidth *= 2;
    c.stroke();

    const auto spirals = [&](Ctx& c) {
        c.strokeStyle = outline_colour(hair).with_alpha(0.4f);
        c.lineWidth = 1.2;
        for (const Curl& curl : curls) {
            // The angle comes from the position, so a curl keeps the same spiral each time it is
            // painted.
            const double start_angle = curl.at.x + curl.at.y;  // any angle, but not the same for all
            c.beginPath();
            c.arc(curl.at.x, curl.at.y, 0.5 * curl.r, start_angle, start_angle + 1.3 * PI);
            c.stroke();
        }
    };
    // The outline is already there. Drawing it again on top would bring back the lines between the
    // curls.
    shaded_part(c, path, hair, -30, 26, {.pattern = spirals, .outlined = false});
}

// The origin is the point where the hair is tied, and the caller moves the canvas there.
void ponytail_path(Ctx& c) {
    c.moveTo(0, 0);
    c.bezierCurveTo(12, 4, 14, 22, 6, 30);
    c.bezierCurveTo(2, 22, -6, 10, 0, 0);
    c.closePath();
}

void swept_fringe_path(Ctx& c) {
    // The arc goes over the head from left to right, and the curves form the lower edge of the
    // fringe on the way back to its start at (-22.5, -1).
    c.arc(0, -1, 22.5, PI, TAU);
    c.quadraticCurveTo(18, -14, 6, -9);
    c.quadraticCurveTo(-4, -17, -14, -8);
    c.quadraticCurveTo(-19, -4, -22.5, -1);
    c.closePath();
}

// Both kinds of hair cover the upper half of the ears. A bob ends at the jaw, and long hair on the shoulders.
void framing_hair_path(Ctx& c, bool is_long) {
    // The outline runs from the crown down the right side, up its inner edge, across the forehead
    // to the left, and down and up the left side. Both right tables must therefore end at (15.8,
    // 2), where the fringe takes over, and both left tables have to continue from (-15.8, -4) and
    // end at (-24, -2), where the crown starts.
    static constexpr OutlineCurve FRINGE[] = {
        {{15.6, -5}, {13, -9.6}},    {{11.6, -6.6}, {8, -6.4}}, {{5.6, -8}, {5.2, -11}},     {{3.4, -7}, {-1, -6.2}},
        {{-3.6, -8.4}, {-4, -11.4}}, {{-6, -8}, {-10, -7.6}},   {{-11.6, -9}, {-11.8, -11.6}}, {{-13, -7}, {-15.8, -4}}};
    static constexpr OutlineCurve RIGHT[] = {{{24, 4.4}, {20.6, 6.6}}, {{20, 14}, {15, 19.6}}, {{16.4, 10}, {15.8, 2}}};
    static constexpr OutlineCurve LONG_RIGHT[] = {{{24, 4.4}, {21.4, 7}}, {{25, 22}, {18.4, 34}}, {{19.6, 22}, {15.8, 2}}};
    static constexpr OutlineCurve LEFT[] = {
        {{-15.6, 2}, {-15.8, 4}}, {{-16.4, 11}, {-14.6, 20.4}}, {{-20, 15}, {-20.6, 6.6}}, {{-24, 4.4}, {-24, -2}}};
    static constexpr OutlineCurve LONG_LEFT[] = {
        {{-15.6, 2}, {-15.8, 4}}, {{-19.6, 22}, {-17.4, 31}}, {{-25, 22}, {-21.4, 7}}, {{-24, 4.4}, {-24, -2}}};
    add_crown(c);
    add_curves(c, is_long ? LONG_RIGHT : RIGHT);
    add_curves(c, FRINGE);
    add_curves(c, is_long ? LONG_LEFT : LEFT);
    c.closePath();
}

void framing_hair_side_path(Ctx& c, bool is_long) {
    // Both lengths start at (-25.6, 2) behind the head and must end at (-7.4, 18.8), because the
    // shared front edge continues from there.
    static constexpr OutlineCurve BOB[] = {
        {{-25.4, 13}, {-23, 21}}, {{-19.4, 20.4}, {-17.6, 18.2}}, {{-15, 22.4}, {-11, 22.8}}, {{-8.4, 21.4}, {-7.4, 18.8}}};
    static constexpr OutlineCurve LONG[] = {{{-25, 18}, {-25.4, 26}},
                                            {{-25, 33}, {-21, 37.6}},
                                            {{-18.6, 36}, {-17.6, 33}},
                                            {{-14, 38}, {-9.4, 37}},
                                            {{-8.6, 28}, {-7.4, 18.8}}};
    static constexpr OutlineCurve FRONT[] = {
        {{-4, 21.6}, {0.6, 21}}, {{4, 11}, {2.8, 2}},    {{3, -4}, {5, -9.6}},       {{6.6, -6.4}, {10, -6.4}},
        {{11.4, -8}, {11.6, -10.4}}, {{13.6, -7}, {17, -6.6}}, {{18.4, -7.2}, {18.4, -9}}};
    c.moveTo(18.4, -9);
    c.bezierCurveTo(16, -20, 8, -25.6, -3, -25.6);
    c.bezierCurveTo(-17, -25.6, -26, -14, -25.6, 2);
    // The arrays have different lengths and thus different types, so both are turned into spans
    // for the conditional expression.
    add_curves(c, is_long ? std::span<const OutlineCurve>(LONG) : std::span<const OutlineCurve>(BOB));
    add_curves(c, FRONT);
    c.closePath();
}

void buzz_cut(Ctx& c, View view, Colour hair) {
    // The hairline, from the right edge of the head to the left one.
    static constexpr OutlineCurve FRONT[] = {
        {{18, 0}, {17, -8}}, {{12, -13}, {6, -12}}, {{0, -10.4}, {-6, -12}}, {{-12, -13}, {-17, -8}}, {{-18, 0}, {-24, 0}}};
    static constexpr OutlineCurve SIDE[] = {{{16, -14}, {9, -11.4}}, {{2, -9}, {2, 2}},     {{1.6, 5}, {-0.4, 5}},   {{-2.4, 5}, {-2, -1}},
                                            {{-6, -7}, {-11, -2}},   {{-13, 4}, {-11, 12}}, {{-17, 14}, {-24, 10}}};
    static constexpr OutlineCurve BEHIND[] = {{{17, 8}, {9, 16}}, {{0, 18}, {-9, 16}}, {{-17, 8}, {-24, 4}}};
    struct Hairline {
        // The height at which the hairline meets the right edge of the box, at x = 24. The curves
        // lead from there to the left edge at x = -24.
        double start_y;
        std::span<const OutlineCurve> curves;
    };
    static constexpr Hairline HAIRLINES[] = {{0, FRONT}, {-13, SIDE}, {4, BEHIND}};  // in the order of View
    // The value of the view is the index, so a change to the order of View needs the same change
    // in the table.
    const Hairline& hairline = HAIRLINES[int(view)];

    const auto kept = c.scoped_save();
    c.beginPath();
    c.moveTo(-24, -30);
    c.lineTo(24, -30);
    c.lineTo(24, hairline.start_y);
    add_curves(c, hairline.curves);
    c.closePath();
    // The area above the hairline becomes the clip. The rectangle and the dots can then be painted
    // across the whole head, and end exactly at the hairline.
    c.clip();
    c.fillStyle = hair.with_alpha(0.7f);
    c.fillRect(-24, -30, 48, 60);

    // stubble: rows of small dots, every second one shifted
    c.fillStyle = mix(hair, INK, 0.5).with_alpha(0.5f);
    // Rows lie 3 apart, from y = -22 to 17. Even rows start 1.7 further right than odd ones, half
    // the distance of 3.4 between two dots.
    for (int row = 0; row < 14; row++)
        for (double x = row % 2 ? -20 : -18.3; x < 22; x += 3.4) fill_disc(c, {x, -22.0 + 3 * row}, 0.55);
}

std::span<const Strand> fringe_strands(Hair hair) {
    // The strands end close to the notches between the locks of framing_hair_path(), such as (13,
    // -9.4) beside (13, -9.6). Move them together with that fringe.
    static constexpr Strand FRAMING[] = {{{-7, -24}, {-12, -18}, {-11.8, -11}},
                                         {{-1, -25}, {-4, -18}, {-4, -11}},
                                         {{4, -25}, {5.4, -18}, {5.2, -11}},
                                         {{8, -23.4}, {13, -18}, {13, -9.4}}};
    static constexpr Strand SWEPT[] = {{{-16, -14}, {-6, -20}, {6, -10}}, {{2, -21}, {10, -18}, {16, -8}}};
    // The tables are static, so the returned span stays valid after the call.
    return frames_face(hair) ? std::span<const Strand>(FRAMING) : std::span<const Strand>(SWEPT);
}

void draw_strands(Ctx& c, std::span<const Strand> strands, Colour colour, double width) {
    const Colour faint = colour.with_alpha(0.45f);
    for (const Strand& strand : strands) line(c, faint, width, {strand.from, strand.control, strand.to});
}

void fringe_shine(Ctx& c, double width) {
    // Keeps the old style as a Paint, the type of strokeStyle, and puts back both settings at the
    // end. The current path is not kept, since a new one is started here.
    const Paint old_style = std::exchange(c.strokeStyle, Colour("rgba(255,255,255,.35)"));
    const double old_width = std::exchange(c.lineWidth, width);
    c.beginPath();
    c.arc(0, -2, 15, 1.2 * PI, 1.5 * PI);
    c.stroke();
    c.strokeStyle = old_style;
    c.lineWidth = old_width;
}

// ---- face ----

void iris(Ctx& c, double x, double y) {
    // The bright centre of the gradient lies 2.4 below the middle, so the iris is lighter at the
    // bottom and darkens towards the rim.
    CanvasGradient colour = c.createRadialGradient(x, y + 2.4, 0.3, x, y + 0.6, 4.945);
    colour.addColorStop(0, mix(IRIS, "#ffffff", 0.5));
    colour.addColorStop(0.55, IRIS);
    colour.addColorStop(1, mix(IRIS, INK, 0.45));
    c.fillStyle = colour;
    c.beginPath();
    c.ellipse(x, y, 4.3, 4.816, 0, 0, TAU);
    c.fill();
    fill_oval(c, INK, {x, y + 0.2}, 2.365, 2.666);
    // Both highlights go over the pupil. They aren't mirrored between the eyes, so the light seems
    // to come from the same side in both.
    fill_disc(c, "#ffffff", {x - 1.3, y - 1.6}, 1.45);
    fill_disc(c, "#ffffff", {x + 1.5, y + 1.6}, 0.65);
}

void glasses(Ctx& c, const GlassesStyle& style) {
    for (const double side : {-1.0, 1.0}) {
        // The right lens spans x = 8 - 6.9 = 1.1 to 14.9, and the left one mirrors it. The bridge
        // and the temples start at these edges, so their numbers depend on the size of the lens.
        rounded_rect_path(c, 8 * side - 6.9, -3.6, 13.8, 13.6, 6.2);
        c.strokeStyle = style.frame;
        c.lineWidth = style.frame_width;
        c.stroke();
        if (style.shows_temples) line(c, style.frame, style.frame_width, {{14.9 * side, 1}, {19 * side, 0}});
        line(c, "rgba(255,255,255,.85)", style.glint_width, {{13.2 * side, 1}, {12.8 * side, -1}, {11.2 * side, -1.8}});
    }
    line(c, style.frame, style.frame_width, {{-1.1, 1.5}, {0, 0.4}, {1.1, 1.5}});  // the bridge
}

void brows(Ctx& c, Brows shape, Colour colour, double width) {
    switch (shape) {
        case Brows::relaxed:
            line(c, colour, width, {{-12, -5}, {-8, -8}, {-4, -6}});
            line(c, colour, width, {{4, -6}, {8, -8}, {12, -5}});
            break;
        // The two brows differ on purpose: the left one is nearly level, and the right one starts
        // higher and slopes down outwards.
        case Brows::suspicious:
            line(c, colour, width, {{-12, -5}, {-4, -4}});
            line(c, colour, width, {{4, -7}, {12, -4}});
            break;
        // The inner ends are lower than the outer ones, which gives the angry slant.
        case Brows::scolding:
            line(c, colour, width, {{-12, -6}, {-4, -3}});
            line(c, colour, width, {{4, -3}, {12, -6}});
            break;
    }
}

// ---- wand and hearts ----

void wand_string(Ctx& c, Vec2 stick_tip, Vec2 end, double t) {
    // The control point lies 10 above the higher end, because smaller y is further up. For ends at
    // (0, -50) and (40, -30) it is (20, -60), so the string bends upwards.
    const Vec2 control{(stick_tip.x + end.x) / 2, std::min(stick_tip.y, end.y) - 10};
    line(c, WAND, 1.4, {stick_tip, control, end});
    // The sine lets the whole bunch swing between -0.9 and -0.3 radians.
    double angle = -0.6 + 0.3 * std::sin(9 * t);  // the angle of the first toy; each further toy is turned by 0.6 more
    for (const Colour toy : TOYS) {
        const auto kept = c.scoped_save();
        c.translate(end.x, end.y);
        c.rotate(angle);
        c.beginPath();
        // The top of the ellipse touches the origin, so each toy hangs from the end of the string
        // and turns around it.
        c.ellipse(0, 9, 3.5, 9, 0, 0, TAU);
        c.fillStyle = toy;
        c.strokeStyle = outline_colour(toy);
        c.lineWidth = 1.4;
        c.fill();
        c.stroke();
        angle += 0.6;
    }
}

void rising_hearts(Ctx& c, double t, double extra_height) {
    // The hearts fade relative to the caller's opacity, which is put back after the loop, so they
    // also work inside a figure that is itself fading.
    const double alpha = c.globalAlpha;
    c.fillStyle = "#E0565B";
    for (int i = 0; i < 3; i++) {
        // The hearts are a third of a cycle apart. At t = 1 their progress is 0.7, 0.03 and 0.37.
        // The first has then risen by 28 and has 0.3 of its opacity left, and it starts again from
        // below when it reaches 1.
        const double progress = fraction(0.7 * t + i / 3.0);
        c.globalAlpha = alpha * (1 - progress);
        heart(c, -18 + 18 * i, -140 - extra_height - 40 * progress, 6);
    }
    c.globalAlpha = alpha;
}

}  // namespace tuft::human
