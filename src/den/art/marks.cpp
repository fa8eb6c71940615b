/*
 * Places each effect relative to an anchor, such as the Fip's feet, a bubble's tip or a thing's
 * cells, and turns it with a factor of 1 or −1 where it depends on `dir`. Motion is computed from
 * `t`, `reach` or `progress` rather than stored, so a caller animates by drawing again with new
 * values. The drawing functions save the context and restore it on return. Several static helpers
 * change its style or path without doing so, and therefore rely on the save of the function that
 * calls them.
 */
#include "den/art/marks.h"

#include <algorithm>
#include <cmath>

#include "art/props.h"
#include "rules/den/placement.h"
#include "rules/den/shape.h"

namespace tuft::den {

// ---- around the Fip

// Returns a gradient from transparent to the colour. It hides the ends of the human's arm and wand, because the rest of
// the human isn't drawn.
static CanvasGradient fade_in(Colour colour, Vec2 transparent_at, Vec2 solid_at) {
    // Both stops have the same colour, so only the opacity changes along the gradient and no other
    // hue shows in the faded part.
    return linear_gradient(transparent_at, solid_at, {{0, colour.with_alpha(0)}, {1, colour}});
}

// Animates something that appears. While `reach` goes from 0 to 1, the drawing moves from the offset `from` to its
// normal place, and becomes visible.
static void draw_arriving(Ctx& c, Vec2 from, double reach, FunctionRef<void()> draw) {
    const auto kept = c.scoped_save();
    // For example, with `from` = {−40, −70} and a progress of 0.5, the drawing is {−20, −35} away
    // from its normal place, at half its opacity.
    const double progress = smoothstep(reach);
    c.translate(from.x * (1 - progress), from.y * (1 - progress));
    c.draw_group(progress, draw);
}

void draw_wand(Ctx& c, Vec2 feet, double t, int dir, double reach) {
    const double side = dir < 0 ? -1 : 1;
    const Vec2 tip_to_hand{52 * side, -52};
    // The inner call leaves out `reach`, which is then 1, so this recursion ends after one step.
    // The offset points from the tip to the hand, so the wand slides in along its own rod.
    if (reach < 1) return draw_arriving(c, tip_to_hand, reach, [&] { draw_wand(c, feet, t, dir); });
    // If the Fip faces right, the tip is at {70, −128} from its feet and the hand at {122, −180}:
    // y grows downwards, so the hand is higher and further ahead.
    const Vec2 tip = feet + Vec2{70 * side, -128}, hand = tip + tip_to_hand;
    // The lure, a bunch of feathers, swings in front of the Fip, but never over its face.
    const Vec2 lure = feet + Vec2{side * (37 + 9 * std::sin(5 * t)), -58 + 9 * std::sin(8.5 * t)};
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;

    // the rod: first its outline, then its colour
    const Colour rod = PALETTE.plum_light;
    // The wider line must come first. The narrower one then covers its middle and leaves 1.2 units
    // of outline on each side. Both are solid for the first 40% of the way from the tip to the
    // hand, and fade out beyond that.
    for (const auto& [colour, width] : {std::pair{outline_colour(rod), 5.4}, {rod, 3.0}}) {
        c.strokeStyle = fade_in(colour, hand, tip + (hand - tip) * 0.4);
        c.lineWidth = width;
        c.beginPath();
        c.moveTo(hand.x, hand.y);
        c.lineTo(tip.x, tip.y);
        c.stroke();
    }
    // the string
    const Vec2 string_control_point{(tip.x + lure.x) / 2, std::min(tip.y, lure.y) - 6};
    line(c, mix(INK, PALETTE.cream, 0.3), 1.2, {tip, string_control_point, lure});
    // the feathers
    struct Feather { Colour colour; double angle; };
    for (const Feather one : {Feather{PALETTE.rose, 0.7}, {PALETTE.butter, -0.7}, {PALETTE.sky_deep, 0}}) {
        const auto unturned = c.scoped_save();
        c.translate(lure.x, lure.y);
        c.rotate(PI + one.angle + 0.3 * std::sin(9 * t));
        // The swing is in the rotation outside the cached drawing, so the key doesn't need `t`.
        // The angle alone tells the feathers apart in the key, so each needs its own angle.
        draw_cached(c, hash_of("lure feather", one.angle), [&] { feather(c, {0, 0}, 0, 19, one.colour); });
    }
    // Covers the point where the feathers meet, so it has to come after them.
    fill_disc(c, PALETTE.plum, lure, 2.2);
}

// Draws the human's hand at (0, 0), with the fingers to the right.
static void stroking_hand(Ctx& c, Colour skin) {
    const auto fingers = [](Ctx& c) {
        c.moveTo(-8, -5);
        c.bezierCurveTo(-2, -9.5, 7, -8, 12.5, -2.6);
        c.bezierCurveTo(15.5, 0.6, 13, 4.4, 9, 3.4);
        c.quadraticCurveTo(3, 6, -4, 5);
        c.bezierCurveTo(-10, 4.5, -11, -2, -8, -5);
        c.closePath();
    };
    const auto gaps_between_fingers = [&](Ctx& c) {
        // On dark skin the gaps are lighter than the skin, because a mix with the dark ink would
        // hardly show there.
        const Colour gap = is_dark(skin) ? mix(skin, "#F0B090", 0.45) : mix(skin, INK, 0.3);
        line(c, gap, 1, {{3.5, -3.4}, {8, -2.6}, {12, 0.6}});
        line(c, gap, 1, {{2.5, 0}, {6.5, 0.4}, {10.5, 2.8}});
    };
    c.lineWidth = 1.6;
    shaded_part(c, fingers, skin, -8, 5, {.pattern = gaps_between_fingers});
    // the thumb
    c.lineCap = Cap::round;
    c.beginPath();
    c.moveTo(-3, 3.4);
    c.quadraticCurveTo(1, 6.4, 4.4, 6);
    stroke_outlined(c, skin, 3.4, 1.2);
}

void draw_hand(Ctx& c, const HumanLook& human, Vec2 feet, double t, int dir, double reach) {
    const double side = dir < 0 ? -1 : 1;
    if (reach < 1) return draw_arriving(c, {-40 * side, -70}, reach, [&] { draw_hand(c, human, feet, t, dir); });
    const Colour sleeve = TOPS[human.top_colour], skin = SKINS[human.skin];
    const double stroke = (std::sin(3.2 * t) + 1) / 2;  // goes from 0 to 1 as the hand moves down the Fip's back
    // If the Fip faces right, the hand moves between {−14, −35} and {−23, −18} from its feet. A
    // stroke down and back takes about 2 seconds (2π / 3.2).
    const Vec2 hand = feet + Vec2{side * (-14 - 9 * stroke), -35 + 17 * stroke};
    const Vec2 shoulder = feet + Vec2{-66 * side, -126};
    const auto kept = c.scoped_save();
    c.lineCap = Cap::butt;
    c.lineJoin = Join::round;

    const Vec2 wrist = hand + Vec2{-5 * side, -6};
    // The first control point is tied to the shoulder, which stays still, and the second to the
    // hand, so the arm bends as the hand moves. The hand is drawn later and covers the arm's end
    // at the wrist.
    const Curve arm = {shoulder, shoulder + Vec2{12 * side, 34}, hand + Vec2{-17 * side, -30}, wrist};
    const Vec2 solid_at = arm.at(0.45);
    c.beginPath();
    tube_path(c, arm, 17, 12);
    c.fillStyle = fade_in(sleeve, shoulder, solid_at);
    c.fill();
    // The outline uses the path of the fill again, and fades between the same two points, so that
    // neither shows without the other.
    c.strokeStyle = fade_in(outline_colour(sleeve), shoulder, solid_at);
    c.lineWidth = 1.7;
    c.stroke();

    c.translate(hand.x, hand.y);
    c.scale(side, 1);
    // Comes after the mirroring, so that the hand tilts the opposite way when the Fip faces left.
    // The angle goes from 0.35 to −0.15 during the stroke down.
    c.rotate(0.35 - 0.5 * stroke);
    c.scale(0.85);
    stroking_hand(c, skin);
}

void draw_crumbs(Ctx& c, Vec2 mouth, int dir, int bite, double progress, bool are_drops) {
    constexpr double FLIGHT_SHARE = 0.7;  // crumbs fly during this share of a bite, from its beginning
    if (progress > FLIGHT_SHARE) return;
    const double flight = progress / FLIGHT_SHARE;  // 0 to 1
    const auto kept = c.scoped_save();
    // Multiplying keeps an opacity that the caller has set. The factor is 0.75 halfway through the
    // flight and 0 at its end, so the crumbs don't vanish suddenly.
    c.globalAlpha *= 1 - flight * flight;
    const int count = are_drops ? 3 : 2;
    for (int i = 0; i < count; i++) {
        // Depends only on the bite and the crumb, so a crumb keeps its path from frame to frame.
        // For bite 1, the first two crumbs get 1.7 / 3 = 0.57 and (4 − 3) / 3 = 0.33. With a count
        // of 2, they fly about 2 and 5.1 units far.
        const double variation = std::fmod(1.7 * bite + 2.3 * i, 3) / 3;  // 0 to 1, different for each crumb
        const double distance = 1 + 7 * (i + variation / 2) / count;
        const double height = 3 + 3 * variation;
        const Vec2 at = mouth + Vec2{dir * distance * flight, -1 - height * std::sin(PI * flight)};
        if (are_drops) cel_disc(c, at, 1.2 + 0.4 * variation, "#BFE3F5", 0.7);
        else cel_oval(c, at, 1.9, 1.4, "#C0825A", 0.7, 3 * flight + i);
    }
}

// ---- bubbles

static void bubble_text(Ctx& c, std::string_view text, double size, Vec2 middle) {
    c.fillStyle = PALETTE.plum;
    c.font = Font(size, 700);
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(text, middle.x, middle.y);
}

void draw_question_bubble(Ctx& c, Vec2 feet, int dir, double alpha) {
    const auto kept = c.scoped_save();
    // Only the position depends on `dir`. Mirroring the context instead would also mirror the "?".
    c.translate(feet.x + 17 * (dir < 0 ? -1 : 1), feet.y - 52);
    c.draw_group(alpha, [&] {
        draw_empty_speech_bubble(c, {-14, -32, 28, 25}, {0, 0});
        bubble_text(c, "?", 17, {0, -20});
    });
}

void draw_play_bubble(Ctx& c, Vec2 tip, double alpha, double scale) {
    if (scale <= 0) return;
    const auto kept = c.scoped_save();
    c.translate(tip.x, tip.y);
    // The tip is the origin by now, so the bubble grows out of its tip, which stays in place.
    c.scale(scale);
    c.draw_group(alpha, [&] {
        const double w = PLAY_BUBBLE.x, h = PLAY_BUBBLE.y, middle = -8 - h / 2;
        draw_empty_speech_bubble(c, {-w / 2, -8 - h, w, h}, {0, 0});
        // a triangle, as on a "play" button
        c.fillStyle = PALETTE.plum;
        c.beginPath();
        polyline_path(c, {{-22, middle - 6.5}, {-22, middle + 6.5}, {-11.5, middle}});
        c.closePath();
        c.fill();
        bubble_text(c, "Play", 15, {8, middle});
    });
}

// ---- decorating

void draw_cell_grid(Ctx& c, int room_column, int w, int h) {
    const auto kept = c.scoped_save();
    c.strokeStyle = "rgba(74,52,64,.14)";
    c.lineWidth = 1.5;
    c.setLineDash({4, 5});
    c.beginPath();
    // Both loops include the last value, because w cells have w + 1 edges. All lines share one
    // stroke, so the translucent colour doesn't get darker where they cross.
    for (int x = 0; x <= w; x++) polyline_path(c, {cell_corner(room_column + x, 0), cell_corner(room_column + x, h)});
    for (int y = 0; y <= h; y++) polyline_path(c, {cell_corner(room_column, y), cell_corner(room_column + w, y)});
    c.stroke();
}

// The caller sets the fill, the stroke and the line width beforehand.
static void fill_and_stroke_box(Ctx& c, const Rect& box, double corner_radius) {
    rounded_rect_path(c, box.x, box.y, box.w, box.h, corner_radius);
    c.fill();
    c.stroke();
}

void draw_placement_mark(Ctx& c, const DenItem& item, int room_column, bool fits) {
    const auto kept = c.scoped_save();
    c.fillStyle = fits ? PALETTE.done.with_alpha(0.42f) : PALETTE.danger.with_alpha(0.42f);
    c.strokeStyle = fits ? PALETTE.done_deep : PALETTE.danger;
    c.lineWidth = 2;
    // A thing on the wall gets one box over the whole hanging height, and its row doesn't matter.
    // A thing on the floor gets a box for each of its cells.
    if (is_on_wall(item)) {
        const double left = cell_corner(room_column + item.x, 0).x, w = footprint(item).w * CELL_WIDTH;
        fill_and_stroke_box(c, {left + 3, HANGING_Y - 14, w - 6, HANGING_HEIGHT + 24}, 10);
        return;
    }
    for (const Cell cell : item_cells(item)) {
        const Vec2 corner = cell_corner(room_column + cell.x, cell.y);
        // The inset of 3 units leaves 6 between neighbouring boxes, or 4 after half of the 2-unit
        // line on either side, so single cells can be told apart.
        fill_and_stroke_box(c, {corner.x + 3, corner.y + 3, CELL_WIDTH - 6, CELL_DEPTH - 6}, 8);
    }
}

void draw_selection_mark(Ctx& c, const DenItem& item, int room_column, double t) {
    const Footprint size = footprint(item);
    const Vec2 corner = cell_corner(room_column + item.x, item.y);
    const double width = size.w * CELL_WIDTH - 4;
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(255,246,236,.22)";
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3;
    c.lineCap = Cap::round;
    c.setLineDash({8, 7});
    // The dashes repeat every 8 + 7 = 15 units, so at 25 units per second the pattern looks the
    // same again after 0.6 seconds.
    c.lineDashOffset = -25 * t;
    if (is_on_wall(item)) {
        fill_and_stroke_box(c, {corner.x + 2, HANGING_Y - 16, width, HANGING_HEIGHT + 28}, 12);
        return;
    }
    const double height = 0.6 * thing_height(item.id);  // the mark only surrounds the lower part of a tall thing
    // The height is added to make up for the raised top, so the lower edge stays 2 units inside
    // the footprint however tall the thing is.
    fill_and_stroke_box(c, {corner.x + 2, corner.y - height + 2, width, size.h * CELL_DEPTH + height - 4}, 12);
}

static double middle_x(const DenItem& item, int room_column) {
    return cell_corner(room_column + item.x, 0).x + footprint(item).w * CELL_WIDTH / 2;
}

// Draws two crossed lines. `half_size` is half the width and height of the cross.
static void cross_mark(Ctx& c, Vec2 middle, double half_size, Colour colour, double line_width) {
    c.lineCap = Cap::round;
    // The first pass draws the diagonal that rises to the right, the second the one that falls.
    for (const double y : {-half_size, half_size}) {
        line(c, colour, line_width, {middle - Vec2{half_size, y}, middle + Vec2{half_size, y}});
    }
}

void draw_no_room_sign(Ctx& c, const DenItem& item, int room_column) {
    // Only y is used from the corner, so column 0 will do. On the floor, the sign is centred 8
    // units above 0.6 of the thing's height.
    const double y = is_on_wall(item) ? HANGING_Y - 10 : cell_corner(0, item.y).y - 0.6 * thing_height(item.id) - 8;
    const Vec2 middle = {middle_x(item, room_column), y};
    const auto kept = c.scoped_save();
    fill_disc(c, PALETTE.cream, middle, 13);
    fill_disc(c, PALETTE.danger, middle, 11);
    cross_mark(c, middle, 4.2, PALETTE.cream, 3.4);
}

void draw_unreachable_sign(Ctx& c, const DenItem& item, int room_column) {
    // Uses the full height, unlike draw_no_room_sign, so this sign is at the top of a thing on the
    // floor.
    const double y = is_on_wall(item) ? HANGING_Y - 4 : cell_corner(0, item.y).y - thing_height(item.id) + 2;
    const Vec2 middle = {middle_x(item, room_column), y};
    constexpr Colour GREY = "#9A8A9E";
    const auto kept = c.scoped_save();
    fill_disc(c, PALETTE.cream, middle, 9);
    c.strokeStyle = GREY;
    c.lineWidth = 2;
    // Strokes the path that fill_disc has left, so no other path may be started in between.
    c.stroke();
    cross_mark(c, middle, 4, GREY, 2.2);
}

}  // namespace tuft::den
