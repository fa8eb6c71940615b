#include "den/art/marks.h"

#include <algorithm>
#include <cmath>

#include "art/props.h"
#include "rules/den/placement.h"
#include "rules/den/shape.h"

namespace tuft::den {

// ---- around the Fip

// What reaches in from outside comes out of nowhere, not from a cut end: solid only from `to` on.
static CanvasGradient fading_in(Colour colour, Vec2 from, Vec2 to) { return linear_gradient(from, to, {{0, colour.with_alpha(0)}, {1, colour}}); }

// The same from farther away, and not quite there yet.
static void come_in(Ctx& c, Vec2 from, double reach, FunctionRef<void()> draw) {
    const auto kept = c.scoped_save();
    const double there = smoothstep(reach);
    c.translate(from.x * (1 - there), from.y * (1 - there));
    c.draw_group(there, draw);
}

void draw_wand(Ctx& c, Vec2 feet, double t, int dir, double reach) {
    const double d = dir < 0 ? -1 : 1;
    if (reach < 1) return come_in(c, {52 * d, -52}, reach, [&] { draw_wand(c, feet, t, dir); });
    const Vec2 tip = feet + Vec2{70 * d, -128}, hand = tip + Vec2{52 * d, -52};
    const Vec2 lure = feet + Vec2{d * (37 + 9 * std::sin(5 * t)), -58 + 9 * std::sin(8.5 * t)};  // never over its face
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    for (const auto& [colour, width] : {std::pair{outline_colour(PALETTE.plum_light), 5.4}, {PALETTE.plum_light, 3.0}}) {
        c.strokeStyle = fading_in(colour, hand, tip + (hand - tip) * 0.4);
        c.lineWidth = width;
        c.beginPath();
        c.moveTo(hand.x, hand.y);
        c.lineTo(tip.x, tip.y);
        c.stroke();
    }
    line(c, mix(INK, PALETTE.cream, 0.3), 1.2, {tip, {(tip.x + lure.x) / 2, std::min(tip.y, lure.y) - 6}, lure});
    struct Plume { Colour colour; double turned; };
    for (const Plume plume : {Plume{PALETTE.rose, 0.7}, {PALETTE.butter, -0.7}, {PALETTE.sky_deep, 0}}) {
        const auto one = c.scoped_save();
        c.translate(lure.x, lure.y);
        c.rotate(PI + plume.turned + 0.3 * std::sin(9 * t));
        draw_cached(c, hash_of("lure feather", plume.turned), [&] { feather(c, {0, 0}, 0, 19, plume.colour); });
    }
    fill_disc(c, PALETTE.plum, lure, 2.2);
}

void draw_hand(Ctx& c, const HumanLook& human, Vec2 feet, double t, int dir, double reach) {
    if (reach < 1) return come_in(c, {dir < 0 ? 40. : -40., -70}, reach, [&] { draw_hand(c, human, feet, t, dir); });
    const double d = dir < 0 ? -1 : 1, stroke = (std::sin(3.2 * t) + 1) / 2;
    const Colour top = TOPS[human.top_colour], skin = SKINS[human.skin];
    const Vec2 hand = feet + Vec2{d * (-14 - 9 * stroke), -35 + 17 * stroke}, shoulder = feet + Vec2{-66 * d, -126};  // down its back
    const auto kept = c.scoped_save();
    c.lineCap = Cap::butt;
    c.lineJoin = Join::round;
    const Curve arm = {shoulder, shoulder + Vec2{12 * d, 34}, hand + Vec2{-17 * d, -30}, hand + Vec2{-5 * d, -6}};
    const Vec2 seen = arm.at(0.45);
    c.beginPath();
    tube_path(c, arm, 17, 12);
    c.fillStyle = fading_in(top, shoulder, seen);
    c.fill();
    c.strokeStyle = fading_in(outline_colour(top), shoulder, seen);
    c.lineWidth = 1.7;
    c.stroke();
    c.translate(hand.x, hand.y);
    c.scale(d, 1);
    c.rotate(0.35 - 0.5 * stroke);
    // Four fingers lie side by side on the fur, the thumb apart from them.
    const auto fingers = [](Ctx& c) {
        c.moveTo(-8, -5);
        c.bezierCurveTo(-2, -9.5, 7, -8, 12.5, -2.6);
        c.bezierCurveTo(15.5, 0.6, 13, 4.4, 9, 3.4);
        c.quadraticCurveTo(3, 6, -4, 5);
        c.bezierCurveTo(-10, 4.5, -11, -2, -8, -5);
        c.closePath();
    };
    const auto gaps = [&](Ctx& c) {
        const Colour gap = is_dark(skin) ? mix(skin, "#F0B090", 0.45) : mix(skin, INK, 0.3);
        line(c, gap, 1, {{3.5, -3.4}, {8, -2.6}, {12, 0.6}});
        line(c, gap, 1, {{2.5, 0}, {6.5, 0.4}, {10.5, 2.8}});
    };
    c.scale(0.85);
    c.lineWidth = 1.6;
    shaded_part(c, fingers, skin, -8, 5, {.pattern = gaps});
    c.lineCap = Cap::round;
    c.beginPath();
    c.moveTo(-3, 3.4);
    c.quadraticCurveTo(1, 6.4, 4.4, 6);
    stroke_outlined(c, skin, 3.4, 1.2);
}

void draw_crumbs(Ctx& c, Vec2 mouth, int dir, int beat, double q, bool drops) {
    constexpr double GONE = 0.7;
    if (q > GONE) return;
    q /= GONE;
    const auto kept = c.scoped_save();
    c.globalAlpha *= 1 - q * q;
    const int count = drops ? 3 : 2;
    for (int j = 0; j < count; j++) {
        const double odd = std::fmod(1.7 * beat + 2.3 * j, 3) / 3;  // no two fly alike
        const Vec2 at = mouth + Vec2{dir * (1 + 7 * (j + odd / 2) / count) * q, -1 - (3 + 3 * odd) * std::sin(PI * q)};
        if (drops) cel_disc(c, at, 1.2 + 0.4 * odd, "#BFE3F5", 0.7);
        else cel_oval(c, at, 1.9, 1.4, "#C0825A", 0.7, 3 * q + j);
    }
}

void draw_question_bubble(Ctx& c, Vec2 feet, int dir, double alpha) {
    const auto kept = c.scoped_save();
    c.translate(feet.x + 17 * (dir < 0 ? -1 : 1), feet.y - 52);
    c.draw_group(alpha, [&] {
        draw_empty_speech_bubble(c, {-14, -32, 28, 25}, {0, 0});
        c.fillStyle = PALETTE.plum;
        c.font = Font(17, 700);
        c.textAlign = Align::center;
        c.textBaseline = Baseline::middle;
        c.fillText("?", 0, -20);
    });
}

// ---- on the floor and over things

void draw_play_bubble(Ctx& c, Vec2 at, double alpha, double pop) {
    if (pop <= 0) return;
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(pop);
    c.draw_group(alpha, [&] {
        const double w = PLAY_BUBBLE.x, h = PLAY_BUBBLE.y, middle = -8 - h / 2;
        draw_empty_speech_bubble(c, {-w / 2, -8 - h, w, h}, {0, 0});
        c.fillStyle = PALETTE.plum;
        c.beginPath();
        polyline_path(c, {{-22, middle - 6.5}, {-22, middle + 6.5}, {-11.5, middle}});
        c.closePath();
        c.fill();
        c.font = Font(15, 700);
        c.textAlign = Align::center;
        c.textBaseline = Baseline::middle;
        c.fillText("Play", 8, middle);
    });
}

// ---- decorating

void draw_cell_grid(Ctx& c, int column, int w, int h) {
    const auto kept = c.scoped_save();
    c.strokeStyle = "rgba(74,52,64,.14)";
    c.lineWidth = 1.5;
    c.setLineDash({4, 5});
    c.beginPath();
    for (int x = 0; x <= w; x++) polyline_path(c, {cell_corner(column + x, 0), cell_corner(column + x, h)});
    for (int y = 0; y <= h; y++) polyline_path(c, {cell_corner(column, y), cell_corner(column + w, y)});
    c.stroke();
}

static void framed_box(Ctx& c, const Rect& box, double r) {
    rounded_rect_path(c, box.x, box.y, box.w, box.h, r);
    c.fill();
    c.stroke();
}

void draw_placement_mark(Ctx& c, const DenItem& item, int column, bool fits) {
    const auto kept = c.scoped_save();
    c.fillStyle = fits ? PALETTE.done.with_alpha(0.42f) : PALETTE.danger.with_alpha(0.42f);
    c.strokeStyle = fits ? PALETTE.done_deep : PALETTE.danger;
    c.lineWidth = 2;
    if (is_on_wall(item)) {
        const double left = cell_corner(column + item.x, 0).x, w = footprint(item).w * CELL_WIDTH;
        return framed_box(c, {left + 3, HANGING_Y - 14, w - 6, HANGING_HEIGHT + 24}, 10);
    }
    for (const Cell cell : item_cells(item)) {
        const Vec2 at = cell_corner(column + cell.x, cell.y);
        framed_box(c, {at.x + 3, at.y + 3, CELL_WIDTH - 6, CELL_DEPTH - 6}, 8);
    }
}

void draw_selection_mark(Ctx& c, const DenItem& item, int column, double t) {
    const Footprint size = footprint(item);
    const Vec2 at = cell_corner(column + item.x, item.y);
    const double rises = 0.6 * thing_height(item.id);
    const auto kept = c.scoped_save();
    c.fillStyle = "rgba(255,246,236,.22)";
    c.strokeStyle = PALETTE.plum;
    c.lineWidth = 3;
    c.lineCap = Cap::round;
    c.setLineDash({8, 7});
    c.lineDashOffset = -25 * t;
    if (is_on_wall(item)) framed_box(c, {at.x + 2, HANGING_Y - 16, size.w * CELL_WIDTH - 4, HANGING_HEIGHT + 28}, 12);
    else framed_box(c, {at.x + 2, at.y - rises + 2, size.w * CELL_WIDTH - 4, size.h * CELL_DEPTH + rises - 4}, 12);
}

static double middle_x(const DenItem& item, int column) {
    return cell_corner(column + item.x, 0).x + footprint(item).w * CELL_WIDTH / 2;
}

void draw_no_room_sign(Ctx& c, const DenItem& item, int column) {
    const double y = is_on_wall(item) ? HANGING_Y - 10 : cell_corner(0, item.y).y - 0.6 * thing_height(item.id) - 8;
    const Vec2 at = {middle_x(item, column), y};
    const auto kept = c.scoped_save();
    fill_disc(c, PALETTE.cream, at, 13);
    fill_disc(c, PALETTE.danger, at, 11);
    c.lineCap = Cap::round;
    for (const double side : {-4.2, 4.2}) line(c, PALETTE.cream, 3.4, {at - Vec2{4.2, side}, at + Vec2{4.2, side}});
}

void draw_unreachable_sign(Ctx& c, const DenItem& item, int column) {
    const double y = is_on_wall(item) ? HANGING_Y - 4 : cell_corner(0, item.y).y - thing_height(item.id) + 2;
    const Vec2 at = {middle_x(item, column), y};
    constexpr Colour MARK = "#9A8A9E";
    const auto kept = c.scoped_save();
    fill_disc(c, PALETTE.cream, at, 9);
    c.strokeStyle = MARK;
    c.lineWidth = 2;
    c.stroke();
    c.lineCap = Cap::round;
    for (const double side : {-4.0, 4.0}) line(c, MARK, 2.2, {at - Vec2{4, side}, at + Vec2{4, side}});
}

}  // namespace tuft::den
