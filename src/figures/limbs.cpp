/*
 * Paints feet, socks, hands and sleeves as flat shapes with one shared outline. The public draw
 * functions for feet, socks and hands save the canvas state, move the origin to the ankle or
 * wrist, and then paint in fixed local units, so position, size and rotation stay out of the
 * pictures that draw_cached keeps. A cache key must therefore hold whatever else the painted
 * picture depends on. The order of painting decides what hides what: lines come first, then toes
 * or fingers, then the sole or palm that covers their roots. Sleeves are painted directly from the
 * joints that arm_reaching returns, and the hand and its cuff follow in a separate call.
 */
#include "figures/limbs.h"

#include <algorithm>

#include "art/light.h"

namespace tuft {

// Alpha isn't part of the key, so two colours that differ only in alpha share a cached picture.
static uint64_t key_of(Colour colour) { return hash_of(colour.r, colour.g, colour.b); }

// A foot or a hand consists of several shapes, but has a single outline around them all. To get this, the outline of
// each shape is drawn first, twice as wide as needed. The shapes are then filled. This covers the inner half of the
// outlines, and the lines between the shapes.

static void outline(Ctx& c, DrawFunctionRef path, Colour fill, double width) {
    // The path functions only add to the current path. Without this call, the stroke would also
    // draw whatever was there before.
    c.beginPath();
    path(c);
    c.strokeStyle = outline_colour(fill);
    c.lineWidth = 2 * width;
    c.stroke();
}

static void fill(Ctx& c, DrawFunctionRef path, Colour colour, double top, double bottom, DrawFunctionRef pattern = {}) {
    // The line is already there from outline(). Another one here would show between the shapes.
    shaded_part(c, path, colour, top, bottom, {.pattern = pattern, .outlined = false});
}

// For a part that keeps its own line against the parts painted before it, such as a toe next to
// another toe.
static void outline_and_fill(Ctx& c, DrawFunctionRef path, Colour colour, double top, double bottom,
                             double line_width) {
    outline(c, path, colour, line_width);
    fill(c, path, colour, top, bottom);
}

static constexpr Colour KNUCKLE = "#9A4A50", BLUSH = "#F49AA2", NAIL = "#FFF6EC";

// Draws the shadow that the edge of the duvet throws on the ankle.
static void ankle_shadow(Ctx& c) {
    c.fillStyle = vertical_gradient(-12, 12, {{0, shadow_colour(0.38)}, {1, shadow_colour(0)}});
    c.fillRect(-30, -14, 60, 26);
}

// ---- feet

static void foot_path(Ctx& c) {
    c.moveTo(-12.5, -14);
    c.bezierCurveTo(-14, 2, -20.5, 8, -20, 19);
    c.bezierCurveTo(-19.5, 27, -9, 30.5, 1, 30.5);
    c.bezierCurveTo(12, 30.5, 20, 28, 19.5, 18);
    c.bezierCurveTo(19, 8, 13.5, 2, 13.5, -14);
    c.closePath();
}

struct Toe {
    Vec2 root;
    double length, width;
    double splay;  // direction in which the toe points: radians, clockwise from straight down
};
// The index matters: draw_toe derives the delay of the wiggle from it, and the loop in draw_foot
// counts down from 4, so it must change with the number of toes. The big toe ends at 26 + 16 = 42,
// which with its line gives the length of the foot.
static constexpr Toe TOES[] = {  // from the big toe to the little one
    {{12, 26}, 16, 14.5, -0.1},    {{0.6, 27}, 13, 10.4, 0.04},     {{-7.2, 26}, 11.4, 9.4, 0.16},
    {{-13.6, 23}, 10, 8.4, 0.32},  {{-18.4, 18.5}, 8.6, 7.4, 0.55},
};

// Paints a toe with its root at the origin and its tip at y = length. The path starts 5 units
// above the root, so that its upper end lies under the foot, which is filled later.
static void paint_toe(Ctx& c, Colour skin, double length, double width) {
    const double w = width / 2;
    const auto path = [=](Ctx& c) {
        c.moveTo(-0.8 * w, -5);
        c.bezierCurveTo(-1.25 * w, 0.5 * length, -1.1 * w, length, 0, length);
        c.bezierCurveTo(1.1 * w, length, 1.25 * w, 0.5 * length, 0.8 * w, -5);
        c.closePath();
    };
    outline_and_fill(c, path, skin, -2, length, 1.7);
    fill_oval(c, mix(skin, NAIL, 0.5), {0, length - 0.8 * w}, 0.5 * w, 0.4 * w);
}

static void move_to_foot(Ctx& c, Vec2 ankle, double size, int side, const FootPose& pose) {
    c.translate(ankle.x, ankle.y);
    // The canvas applies the last transform first, so the foot is rotated before it is mirrored.
    // Left and right foot thus tilt in opposite directions. A full bend and a full curl together
    // give a height of 1 + 0.04 − 0.07 = 0.97.
    c.scale(side * size, size * (1 + 0.04 * pose.bend - 0.07 * pose.toe_curl));
    c.rotate(0.06 + 0.06 * pose.bend);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
}

static void draw_toe(Ctx& c, Colour skin, int i, const FootPose& pose) {
    const Toe& toe = TOES[i];
    double curl = pose.toe_curl, sway = 0;
    if (pose.wiggle_phase) {  // each toe moves a little later than the one before
        curl += 0.28 + 0.36 * std::sin(*pose.wiggle_phase - 0.85 * i);
        // The sway runs at 0.6 of the wiggle's speed, so the whole motion repeats only after five
        // wiggles. A phase that is wrapped at 2π would make the toes jump.
        sway = 0.07 * std::sin(0.6 * *pose.wiggle_phase + 1.3 * i);
    }
    // The wiggle adds between −0.08 and 0.64, which can take the sum out of the range 0 to 1.
    curl = std::clamp(curl, 0.0, 1.0);

    // Draw the cached toe with the nearest curl, and stretch it to the exact length.
    const double cached_curl = snapped(curl, 0.1);
    // For example, a big toe with curl 0.47 uses the picture for 0.5. That is 16 × 0.81 = 12.96
    // long, and is stretched by 13.14 / 12.96 = 1.014.
    const auto length_at = [&](double curl) { return toe.length * (1 - 0.38 * curl); };
    const auto kept = c.scoped_save();
    c.translate(toe.root.x, toe.root.y);
    c.rotate(toe.splay + sway);
    c.scale(1, length_at(curl) / length_at(cached_curl));
    // The picture must be painted with cached_curl, not curl. Otherwise its look would depend on
    // the first frame that happened to need it.
    draw_cached(c, hash_of("toe", key_of(skin), i, cached_curl),
                [&] { paint_toe(c, skin, length_at(cached_curl), toe.width * (1 + 0.08 * cached_curl)); });
}

void draw_foot(Ctx& c, Colour skin, Vec2 ankle, double size, int side, const FootPose& pose) {
    const auto kept = c.scoped_save();
    move_to_foot(c, ankle, size, side, pose);
    draw_cached(c, hash_of("foot's line", key_of(skin)), [&] { outline(c, foot_path, skin, 1.8); });
    // Goes from the little toe to the big one, so that each toe overlaps its smaller neighbour.
    for (int i = 4; i >= 0; i--) draw_toe(c, skin, i, pose);
    // Cached apart from the foot's line, because the moving toes are painted between the two. This
    // fill hides the upper ends of the toes together with their lines.
    draw_cached(c, hash_of("foot", key_of(skin)), [&] {
        const auto blush_and_shine = [&](Ctx& c) {
            light_spot(c, {0, 26}, 18, 10, BLUSH, 0.5);
            fill_oval(c, "rgba(255,250,240,.28)", {-3, 8}, 6, 11, 0.15);
            ankle_shadow(c);
        };
        fill(c, foot_path, skin, -9, 31, blush_and_shine);
    });
}

// A single shape that reaches down to 42, where the toes of a bare foot end. It starts at the same
// two ankle points as foot_path.
static void sock_path(Ctx& c) {
    c.moveTo(-12.5, -14);
    c.bezierCurveTo(-13, 0, -20, 6, -20.5, 17);
    c.bezierCurveTo(-21, 27, -14, 32, -6, 35);
    c.bezierCurveTo(2, 38, 6, 42.5, 12, 42);
    c.bezierCurveTo(20, 41, 21.5, 32, 20.5, 21);
    c.bezierCurveTo(19.5, 9, 13.5, 2, 13.5, -14);
    c.closePath();
}

void draw_sock(Ctx& c, Vec2 ankle, double size, int side, const FootPose& pose) {
    constexpr Colour WOOL = "#E0676C", STRIPE = "#FFF6EC";
    const auto kept = c.scoped_save();
    move_to_foot(c, ankle, size, side, pose);
    // The colours are constants, so the key needs none. Of the pose, only bend and toe_curl have
    // an effect, through move_to_foot; wiggle_phase is ignored.
    draw_cached(c, hash_of("striped sock"), [&] {
        const auto stripes = [&](Ctx& c) {
            // The stripes run past the sock's widest point, so that they don't end short of its
            // edge. Their lower middle makes them look wrapped around the foot.
            for (const double y : {-4.0, 5.0, 14.0}) line(c, STRIPE, 4, {{-26, y}, {0, y + 4}, {26, y + 2}});
            // the light toe of the sock
            c.fillStyle = STRIPE;
            c.beginPath();
            c.moveTo(-30, 21);
            c.quadraticCurveTo(0, 24, 30, 29);
            c.lineTo(30, 60);
            c.lineTo(-30, 60);
            c.fill();
            line(c, shadow_colour(0.3), 1.4, {{-30, 21}, {0, 24}, {30, 29}});
            ankle_shadow(c);
        };
        outline(c, sock_path, WOOL, 1.6);
        fill(c, sock_path, WOOL, -10, 42, stripes);
    });
}

// ---- hands

struct Finger {
    Vec2 root;
    double length, width;
};
// The roots lie above the palm's lower edge at 15.8, so the palm covers them. The sign of a root's
// x also decides to which side the finger spreads.
static constexpr Finger FINGERS[] = {  // from the index finger to the little one
    {{6.8, 12.4}, 11.4, 6.2}, {{2.3, 13.2}, 12.8, 6.4}, {{-2.3, 13}, 12, 6.2}, {{-6.8, 12}, 9.6, 5.6}};

// Returns the direction in which a finger points: straight down at 0, and to the right at positive angles.
static Vec2 finger_direction(double angle) { return {std::sin(angle), std::cos(angle)}; }

static void tube(Ctx& c, Colour skin, const Curve& along, double root_width, double tip_width) {
    const double top = std::min(along.start.y, along.end.y) - 2, bottom = std::max(along.start.y, along.end.y) + 4;
    outline_and_fill(c, [&](Ctx& c) { tube_path(c, along, root_width, tip_width); }, skin, top, bottom, 1.35);
}

static void paint_finger(Ctx& c, Colour skin, const Finger& finger, double spread, double curl) {
    constexpr double MAX_CURL_WITH_NAIL = 0.65;  // if the finger is curled more, the nail is hidden in the fist
    // Fingers fan out in proportion to their distance from the middle of the hand. At full spread,
    // the index finger gets 6.8 / 7 × 0.29 = 0.28 radians, and the little one −0.28. The outer
    // half of a finger turns by `bend` on top of that.
    const double angle = finger.root.x / 7 * (0.05 + 0.24 * spread), bend = 0.9 * curl;
    const double length = finger.length * (1 - 0.55 * curl);
    const Vec2 root = finger.root;
    const Vec2 middle = root + finger_direction(angle) * (0.5 * length);
    const Vec2 tip = middle + finger_direction(angle + bend) * (0.5 * length);
    const Vec2 control_1 = root + finger_direction(angle) * (0.3 * length);
    // Aims halfway between the directions of the two halves, which rounds the joint.
    const Vec2 control_2 = middle + finger_direction(angle + bend / 2) * (0.15 * length);
    tube(c, skin, {root, control_1, control_2, tip}, finger.width, 0.94 * finger.width);
    if (curl >= MAX_CURL_WITH_NAIL) return;
    const Colour nail = mix(skin, NAIL, 0.5).with_alpha(float(0.85 * (1 - curl)));
    // The angles are negated because finger_direction counts them counterclockwise, while the
    // canvas rotates clockwise.
    fill_oval(c, nail, tip, 0.29 * finger.width, 0.34 * finger.width, -angle - 0.7 * bend);
}

static void paint_thumb(Ctx& c, Colour skin, double spread, double curl) {
    // Here positive angles point left, unlike in finger_direction. An open thumb at −0.55 points
    // away from the palm. At full curl and no spread, the angle is 0.7, and the tip lies across
    // the palm near (2.5, 10).
    const double angle = -0.55 - 0.35 * spread + 1.25 * curl, length = 10.5 * (1 - 0.18 * curl);
    const auto direction = [](double angle) { return Vec2{-std::sin(angle), std::cos(angle)}; };
    const Vec2 root = {8, 3.5};
    const Vec2 control_1 = root + direction(angle) * (0.35 * length);
    // Lags behind the thumb's angle as it curls, so that the thumb bows outward.
    const Vec2 control_2 = root + direction(angle - 0.2 * curl) * (0.7 * length);
    tube(c, skin, {root, control_1, control_2, root + direction(angle) * length}, 7.4, 6.4);
    fill_oval(c, skin, {6.2, 3.2}, 3.6, 4.2);  // hides the outline between thumb and palm
}

static void paint_hand(Ctx& c, Colour skin, double spread, double curl) {
    const auto palm_path = [](Ctx& c) { c.roundRect(-9.6, -2, 19.2, 17.8, 7.5); };
    const auto knuckles = [&](Ctx& c) {
        fill_oval(c, "rgba(255,250,240,.3)", {-2, 5}, 5, 4);
        const double y = 11.5 + 1.5 * curl, middle_y = 12.4 + 1.5 * curl;
        for (const double x : {-5.0, 0.0, 5.0})
            line(c, KNUCKLE.with_alpha(0.22f), 1, {{x - 1.6, y}, {x, middle_y}, {x + 1.6, y}});
    };
    outline(c, palm_path, skin, 1.45);
    for (int i = 3; i >= 0; i--) paint_finger(c, skin, FINGERS[i], spread, curl);
    fill(c, palm_path, skin, -2, 16, knuckles);
    // Comes last, because a curled thumb lies in front of the palm.
    paint_thumb(c, skin, spread, curl);
}

void draw_hand(Ctx& c, Colour skin, Vec2 wrist, double size, const HandPose& pose) {
    const auto kept = c.scoped_save();
    c.translate(wrist.x, wrist.y);
    c.rotate(pose.angle);
    c.scale(size);
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    // Limits the number of cached hands: 11 × 11 for each skin if both values stay within 0 to 1.
    // Unlike a toe, a hand isn't stretched to make up for the rounding, so it changes in small
    // steps.
    const double spread = snapped(pose.finger_spread, 0.1), curl = snapped(pose.finger_curl, 0.1);
    draw_cached(c, hash_of("hand", key_of(skin), spread, curl), [&] { paint_hand(c, skin, spread, curl); });
}

// ---- arms

Arm arm_reaching(Vec2 shoulder, Vec2 target, double upper_length, double lower_length, int elbow_side) {
    const Vec2 way = target - shoulder;
    // The margins keep the triangle from collapsing, and `reach` above 0 for the division below.
    // Both lengths must be at least 0.505, because std::clamp needs a lower limit that doesn't
    // exceed the upper one.
    const double min_reach = std::abs(upper_length - lower_length) + 1, max_reach = upper_length + lower_length - 0.01;
    const double reach = std::clamp(way.length(), min_reach, max_reach);

    // The law of cosines gives the angle at the shoulder, in the triangle of shoulder, elbow and wrist.
    const double cosine =
        (upper_length * upper_length + reach * reach - lower_length * lower_length) / (2 * upper_length * reach);
    // With both lengths 30 and a target 30 to the right, the cosine is 0.5 and the angle 60°. For
    // elbow_side 1, the elbow is then at about (15, 26) from the shoulder, below the line to the
    // target, as y grows downward. The clamp guards acos against rounding errors.
    const double shoulder_angle = std::acos(std::clamp(cosine, -1.0, 1.0));
    const double upper_angle = std::atan2(way.y, way.x) + elbow_side * shoulder_angle;
    const Vec2 elbow = shoulder + Vec2{std::cos(upper_angle), std::sin(upper_angle)} * upper_length;
    const Vec2 to_target = target - elbow;
    // Measures the forearm from the elbow, so it keeps its length even if the target is too near
    // or too far.
    return {shoulder, elbow, elbow + to_target * (lower_length / std::max(1e-9, to_target.length()))};
}

// Returns a zero vector for a zero vector, instead of dividing by zero.
static Vec2 normalized(Vec2 v) { return v * (1 / std::max(1e-9, v.length())); }

// Draws the folds on the inner side of a bent elbow.
static void elbow_folds(Ctx& c, Colour colour, const Arm& arm, double size) {
    constexpr double MIN_BEND = 0.15;
    // The two unit vectors cancel out in a straight arm, and add up to a length of 1.41 at a right
    // angle. MIN_BEND corresponds to a bend of about 9°; below it, the inner side is barely
    // defined and the folds could flip over.
    const Vec2 inward = normalized(arm.shoulder - arm.elbow) + normalized(arm.wrist - arm.elbow);
    if (inward.length() <= MIN_BEND) return;
    const Vec2 in = normalized(inward) * size, across = {-in.y, in.x};
    for (const double depth : {3.5, 7.0}) {
        const Vec2 fold = arm.elbow + in * depth;
        line(c, colour, 1.2, {fold - across * 4, arm.elbow + in * (depth + 2), fold + across * 4});
    }
}

void draw_sleeve(Ctx& c, Colour top, const Arm& arm, double size) {
    const Colour wool = mix(top, INK, 0.08);
    const auto kept = c.scoped_save();
    c.lineJoin = Join::round;
    c.lineCap = Cap::round;
    // Control points at the thirds make the curve a straight, evenly paced line.
    const auto straight = [](Vec2 a, Vec2 b) { return Curve{a, a + (b - a) * (1 / 3.0), a + (b - a) * (2 / 3.0), b}; };
    const auto upper = [&](Ctx& c) { tube_path(c, straight(arm.shoulder, arm.elbow), 21 * size, 18.5 * size, true); };
    const auto lower = [&](Ctx& c) { tube_path(c, straight(arm.elbow, arm.wrist), 18 * size, 15.5 * size, true); };
    // Both lines come before both fills, so that no line crosses the elbow where the tubes
    // overlap.
    outline(c, upper, wool, 1.7);
    outline(c, lower, wool, 1.7);
    fill(c, upper, wool, std::min(arm.shoulder.y, arm.elbow.y) - 10, std::max(arm.shoulder.y, arm.elbow.y) + 10);
    fill(c, lower, wool, std::min(arm.elbow.y, arm.wrist.y) - 9, std::max(arm.elbow.y, arm.wrist.y) + 9);
    elbow_folds(c, outline_colour(wool).with_alpha(0.5f), arm, size);
}

void draw_hand_and_cuff(Ctx& c, Colour skin, Colour top, const Arm& arm, double size, const HandPose& pose) {
    const Vec2 forearm = arm.wrist - arm.elbow;
    const double angle = std::atan2(forearm.y, forearm.x);
    // The hand is painted before the cuff, which then covers its wrist. Only its position follows
    // the forearm; its direction comes from pose.angle alone.
    draw_hand(c, skin, arm.wrist + Vec2{std::cos(angle), std::sin(angle)} * (2 * size), 1.22 * size, pose);
    const auto kept = c.scoped_save();
    c.translate(arm.wrist.x, arm.wrist.y);
    // The cuff is painted for a forearm that points straight down, for which atan2 gives π/2 and
    // the rotation is 0.
    c.rotate(angle - PI / 2);
    c.scale(size);
    draw_cached(c, hash_of("cuff", key_of(top)), [&] {
        outline_and_fill(c, [](Ctx& c) { c.roundRect(-10, -5, 20, 8, 4); }, mix(top, "#FFF6EC", 0.25), -5, 3, 1.5);
    });
}

}  // namespace tuft
