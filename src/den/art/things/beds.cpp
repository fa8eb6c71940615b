#include "den/art/things/beds.h"

#include <algorithm>
#include <vector>

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// ---- basket bed

// Draws the tag that hangs on the basket's front, with a heart.
static void name_tag(Ctx& c) {
    cel_box(c, {-9, -17, 18, 11}, 3, CREAM, 1.2);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 0, -14, 3.4);
}

void bed_basket(Ctx& c, const Box& box, const DrawState& state) {
    constexpr double DEPTH = 15;
    const Oval rim = {{0, 9 - box.d}, box.w / 2 - 6, 16};
    const bool plain = state.context.options.plain;
    const auto weave = [&](Ctx& c) {
        if (!plain) wicker(c, rim, DEPTH, WILLOW);
    };
    const auto paw_prints = [&](Ctx& c) {
        if (plain) return;
        for (const Vec2 offset : {Vec2{-24, -5}, {-8, 4}, {8, -6}, {24, 3}, {-26, 6}, {30, -4}})
            paw_print(c, rim.at + offset, 3.2, CREAM.with_alpha(0.6f), 0.3 * offset.y / 5);
    };
    round_bed(c, state, {.rim = rim, .depth = DEPTH, .colour = WILLOW, .cushion = ROSE,
                         .on_front = weave, .on_cushion = paw_prints});
    if (!plain) name_tag(c);
}

// ---- cushion and pouffe

// Draws a button sewn onto a stuffed cushion, with six folds around it.
static void cushion_button(Ctx& c, Vec2 at, double fold_length, Colour cloth) {
    for (int i = 0; i < 6; i++) {
        const double angle = i * TAU / 6 + 0.3;
        const Vec2 fold_end = at + Vec2{fold_length * std::cos(angle), 0.5 * fold_length * std::sin(angle)};
        line(c, mix(cloth, INK, 0.25), 1.1, {at, fold_end});
    }
    cel_disc(c, at, 2.6, BUTTER, 1.1);
}

// Draws a tassel at a cushion's corner. `side` is −1 for a left corner and 1 for a right one.
static void corner_tassel(Ctx& c, Vec2 knot, double side) {
    for (const double spread : {-0.5, 0.0, 0.5}) {
        const Vec2 thread_end = knot + Vec2{side * (4.5 - 2 * std::abs(spread)), 4 + 3 * spread};
        line(c, GOLD, 1.6, {knot, thread_end});
    }
    cel_disc(c, knot, 2.4, BUTTER, 1.1);
}

void cushion(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = VIOLET;
    const double dent_depth = dent_depth_of(state), half_width = box.w / 2 + 2;
    soft_shadow(c, 0, -8, half_width + 5, 8, 0.2);
    for (const double side : {-1.0, 1.0})
        for (const double y : {-36.0, -10.0}) corner_tassel(c, {side * (half_width + 0.5), y}, side);

    const auto cloth = [&](Ctx& c) { pillow_path(c, {-half_width, -36, 2 * half_width, 26}); };
    const auto seam = [&](Ctx& c) { pillow_path(c, {-half_width + 5, -32.5, 2 * half_width - 10, 17}); };
    cel(c, cloth, CLOTH, -40, -4, 1.7, [&](Ctx& c) {
        stitches(c, seam, mix(CLOTH, "#FFFFFF", 0.5));
        white_highlight(c, {-10, -34 + dent_depth}, 11, 2.6, 0.35);
        dent_shade(c, {0, -22 + dent_depth}, half_width - 3, 10, dent_depth);
    });
    cushion_button(c, {0, -24 + 2 * dent_depth}, 8, CLOTH);
    state.draw_sitter(c);
}

void bed_pouffe(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = ROSE, SIDE = mix(CLOTH, PALETTE.rose_deep, 0.5);
    const double dent_depth = dent_depth_of(state), rx = box.w / 2 + 2;
    const Oval top = {{0, -28 + 1.5 * dent_depth}, rx, 12}, floor = {{0, -15}, rx - 2, 11};
    soft_shadow(c, 0, -10, rx + 5, 9, 0.2);

    const double bulge = 4 + 3 * dent_depth;  // how far the sides curve outward; the Fip's weight adds to it
    const auto sides = [&](Ctx& c) {
        c.moveTo(-rx, top.at.y);
        c.quadraticCurveTo(-rx - bulge, -20, -floor.rx, floor.at.y);
        c.ellipse(0, floor.at.y, floor.rx, floor.ry, 0, PI, 0, true);
        c.quadraticCurveTo(rx + bulge, -20, rx, top.at.y);
        c.closePath();
    };
    const auto seams = [&](Ctx& c) {
        for (int i = -4; i <= 4; i++) {
            const double x = rx * std::sin(0.36 * i), middle_x = x * (1 + bulge / rx), bottom_x = 0.93 * x;
            const double nearness = std::sqrt(1 - x * x / rx / rx);  // 1 in the middle of the front, 0 at the sides
            const double top_y = top.at.y + 12 * nearness;
            line(c, mix(SIDE, INK, 0.2), 1.2,
                 {{x, top_y}, {middle_x, -19 + 11 * nearness}, {bottom_x, -14 + 11 * nearness}});
            line(c, CREAM.with_alpha(0.4f), 1.3,
                 {{x - 2.4, top_y}, {middle_x - 2.4, -20 + 11 * nearness}, {bottom_x - 2, -17 + 11 * nearness}});
        }
    };
    cel(c, sides, SIDE, top.at.y, -4, 1.7, seams);

    cel_oval(c, top.at, top.rx, top.ry, CLOTH, 1.6, 0, [&](Ctx& c) {
        white_highlight(c, top.at - Vec2{9, 5}, 10, 2.6);
        dent_shade(c, top.at + Vec2{0, 1 + dent_depth}, rx - 5, 9, dent_depth);
    });
    cushion_button(c, top.at + Vec2{0, dent_depth}, 11, CLOTH);
    state.draw_sitter(c);
}

// ---- snuggle cave: a felt dome with ears and a door

// Draws an ear on top of the cave. `side` is −1 for the left one and 1 for the right one.
static void cave_ear(Ctx& c, double side, Colour felt) {
    const auto ear_path = [side](double size) {
        return [=](Ctx& c) {
            const Vec2 base = {side * 14.5, -62};
            const double outer_x = base.x + side * 8 * size, tip_x = base.x + side * 6 * size;
            const double inner_x = base.x - side * 8 * size;
            c.moveTo(outer_x, base.y + 6 * size);
            c.quadraticCurveTo(base.x + side * 9 * size, base.y - 8 * size, tip_x, base.y - 11 * size);
            c.quadraticCurveTo(base.x - side * 4 * size, base.y - 8 * size, inner_x, base.y + 2 * size);
            c.closePath();
        };
    };
    cel(c, ear_path(1), felt, -73, -56, 1.6);
    cel(c, ear_path(0.55), ROSE, -68, -59, 1);
}

// Adds the door's arch to the path, from its lower right corner to its lower left corner.
static void add_cave_door(Ctx& c, double half_width) {
    const double control_y = -24 - 1.25 * half_width;
    c.lineTo(half_width, -12);
    c.lineTo(half_width, -24);
    c.bezierCurveTo(half_width, control_y, -half_width, control_y, -half_width, -24);
    c.lineTo(-half_width, -12);
}

// Draws the front of the dome, with stars and with an opening for the door.
static void cave_front(Ctx& c, double half_width, double door_half_width, Colour felt) {
    // Adds the dome's outline to the path, from the lower left over the top to the lower right, `inset` units further
    // in.
    const auto add_dome = [=](Ctx& c, double inset) {
        c.moveTo(-half_width + inset, -17);
        c.bezierCurveTo(-half_width + inset, -54, -20, -67 + inset, 0, -67 + inset);
        c.bezierCurveTo(20, -67 + inset, half_width - inset, -54, half_width - inset, -17);
    };
    const auto front = [=](Ctx& c) {
        add_dome(c, 0);
        c.lineTo(half_width, -12);
        add_cave_door(c, door_half_width);
        c.lineTo(-half_width, -12);
        c.closePath();
    };
    cel(c, front, felt, -66, -10, 1.8, [=](Ctx& c) {
        stitches(c, [=](Ctx& c) { add_dome(c, 4); }, CREAM.with_alpha(0.6f), 1.2);
        c.fillStyle = CREAM.with_alpha(0.9f);
        star(c, -17, -49, 2.6);
        star(c, 15, -52, 2.2);
        star(c, -24, -33, 1.7);
        star(c, 24.5, -37, 2);
    });
}

void bed_cave(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour FELT = "#CDB3E3";
    constexpr double DOOR_HALF_WIDTH = 25.5;
    const double half_width = box.w / 2 + 7.5;
    soft_shadow(c, 0, -10, half_width + 4, 8, 0.2);
    for (const double side : {-1.0, 1.0}) cave_ear(c, side, FELT);
    cel_oval(c, {0, -27}, half_width - 3, 20, mix(FELT, INK, 0.66), 1.5);  // the dark inside
    state.draw_sitter(c);
    cave_front(c, half_width, DOOR_HALF_WIDTH, FELT);

    // the door's padded edge
    c.beginPath();
    c.moveTo(DOOR_HALF_WIDTH, -12);
    add_cave_door(c, DOOR_HALF_WIDTH);
    stroke_outlined(c, mix(FELT, CREAM, 0.5), 3, 1.3);

    const Rect threshold = {-half_width - 1, -17, 2 * half_width + 2, 10};
    cel_box(c, threshold, 5, ROSE, 1.6, [](Ctx& c) { white_highlight(c, {-12, -14.5}, 12, 1.3); });
}

// ---- laundry basket bed

// Draws a folded towel with three stripes.
static void folded_towel(Ctx& c, const Oval& towel, double angle, Colour cloth) {
    const auto& [at, rx, ry] = towel;
    cel_oval(c, at, rx, ry, cloth, 1.4, angle, [&](Ctx& c) {
        for (const double stripe : {-0.62, -0.5, 0.5}) {
            const double x = at.x + stripe * rx;
            line(c, white(0.75), 1.6, {{x - 2, at.y - ry - 2}, {x + 3, at.y + ry + 2}});
        }
        white_highlight(c, at - Vec2{0.1 * rx, 0.45 * ry}, 0.3 * rx, 1.6);
    });
}

// Draws a striped sock that hangs over the basket's edge.
static void hanging_sock(Ctx& c) {
    constexpr double X = 17, Y = -24;
    const auto sock = [](Ctx& c) {
        c.moveTo(X, Y - 3);
        c.lineTo(X + 9, Y - 4);
        c.lineTo(X + 9.5, Y + 7);
        c.bezierCurveTo(X + 13, Y + 9, X + 17, Y + 10, X + 16, Y + 14);
        c.bezierCurveTo(X + 14, Y + 18, X + 3, Y + 16, X + 1, Y + 12);
        c.closePath();
    };
    cel(c, sock, ROSE, Y - 4, Y + 17, 1.4, [](Ctx& c) {
        c.fillStyle = CREAM;
        c.fillRect(X - 1, Y - 0.5, 12, 2.4);
        c.fillRect(X - 1, Y + 4, 12, 2);
        fill_oval(c, PALETTE.rose_deep, {X + 15, Y + 13}, 3.5, 4);  // the toe
    });
}

void bed_laundry(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour PLASTIC = "#FFF1DE";
    const Oval rim = {{0, 8 - box.d}, box.w / 2 - 7, 15};
    const auto holes = [&](Ctx& c) {
        for (int row = 0; row < 2; row++)
            for (int i = -5; i <= 5; i++) {
                const double row_shift = row ? 0.13 : 0;
                const double x = rim.rx * std::sin(0.26 * i + row_shift);
                // The rows follow the rim's front edge, which is lowest in the middle.
                const double rim_drop = 15 * std::sqrt(std::max(0.0, 1 - x * x / rim.rx / rim.rx));
                const Rect hole = {x - 2.6, rim.at.y + rim_drop + 5 + 6.5 * row, 5.2, 3.6};
                fill_box(c, mix(PLASTIC, "#B98A6A", 0.5), hole, 1.7);
            }
    };
    const auto laundry = [&](Ctx& c) {
        folded_towel(c, {rim.at + Vec2{-14, 0}, 21, 10}, -0.12, SKY);
        folded_towel(c, {rim.at + Vec2{15, 1}, 21, 10}, 0.1, BUTTER);
        dent_shade(c, rim.at + Vec2{0, 3}, 26, 8, dent_depth_of(state));
    };
    round_bed(c, state, {.rim = rim, .depth = 18, .colour = PLASTIC, .cushion = SKY,
                         .on_front = holes, .inside = laundry});
    hanging_sock(c);
}

// ---- old jumper bed: a jumper flat on the floor, its neck at the back and its sleeves bent to the front.
// All knitted stitches are placed inside the jumper's outline, because clipping so many short lines would be slow.

struct Wool {
    Colour knitted, rib, seam, stitch;
    explicit Wool(Colour top)
        : knitted(mix(top, CREAM, 0.28)),
          rib(mix(knitted, CREAM, 0.62)),
          seam(mix(knitted, INK, 0.12)),
          stitch(mix(knitted, "#FFFFFF", 0.28)) {}
};

// Adds a knitted stitch, which looks like a small V, to `lines`. Each line is stored as two points. `down`, a vector of
// length 1, is the direction in which the V points.
static void add_knitted_stitch(std::vector<Vec2>& lines, Vec2 tip, Vec2 down = {0, 1}) {
    const Vec2 across = {-1.5 * down.y, 1.5 * down.x}, top = tip - down * 2.2;
    lines.insert(lines.end(), {top - across, tip, tip, top + across});
}

// Draws the right sleeve with its cuff.
static void jumper_sleeve(Ctx& c, const Wool& wool) {
    constexpr Curve ARM = {{17, -42}, {38, -49}, {50, -38}, {40.5, -11}};
    cel(c, [&](Ctx& c) { tube_path(c, ARM, 15, 12); }, wool.knitted, -54, -2);

    std::vector<Vec2> lines;
    for (int i = 1; i < 12; i++)
        for (const double column : {-3.0, 0.0, 3.0}) {
            const Vec2 along = ARM.direction(i / 13.0), across = {-along.y, along.x};
            const double row = i + 0.5 * (column == 0);  // the middle column is shifted by half a stitch
            add_knitted_stitch(lines, ARM.at(row / 13) + across * column, along);
        }
    c.stroke_segments(lines, wool.stitch, 1, false);

    const Vec2 along = ARM.direction(1), across = Vec2{-along.y, along.x} * 6.2;
    const Vec2 cuff_start = ARM.end - along * 2, cuff_end = ARM.end + along * 6;
    cel_polygon(c, {cuff_start - across, cuff_end - across, cuff_end + across, cuff_start + across}, wool.rib, 1.4);
    for (const double rib : {-0.5, 0.0, 0.5})
        line(c, wool.seam, 1, {cuff_start + across * rib + along * 1.5, cuff_end + across * rib - along * 1.5});
}

// Draws the ribbed band along the jumper's lower edge. The band is lowest in the middle.
static void jumper_hem(Ctx& c, const Wool& wool, double half_width, double hem_y) {
    const auto edge_y = [=](double x) { return hem_y + 3 * (1 - x * x / half_width / half_width); };
    const auto band = [&](Ctx& c) {
        for (double x = -half_width; x <= half_width; x += 2) c.lineTo(x, edge_y(x));
        for (double x = half_width; x >= -half_width; x -= 2) c.lineTo(x, edge_y(x) + 6);
        c.closePath();
    };
    cel(c, band, wool.rib, hem_y, -2, 1.4);

    std::vector<Vec2> ribs;
    for (double x = 3 - half_width; x < half_width - 1; x += 3.2)
        ribs.insert(ribs.end(), {{x, edge_y(x) + 1.5}, {x, edge_y(x) + 4.5}});
    c.stroke_segments(ribs, wool.seam, 1);
}

static void worn_patch(Ctx& c) {
    for (const double size : {1.0, 0.82, 0.64}) fill_oval(c, CREAM.with_alpha(0.2f), {0, -24}, 21 * size, 12 * size);
}

static void jumper_body(Ctx& c, const Wool& wool, double dent_depth) {
    constexpr double HALF_WIDTH = 25, HEM_Y = -11;
    const auto body = [](Ctx& c) {
        c.moveTo(-11, -50);
        c.quadraticCurveTo(-20, -49, -25, -43);
        c.quadraticCurveTo(-24, -28, -HALF_WIDTH, HEM_Y);
        c.quadraticCurveTo(0, HEM_Y + 6, HALF_WIDTH, HEM_Y);
        c.quadraticCurveTo(24, -28, 25, -43);
        c.quadraticCurveTo(20, -49, 11, -50);
        c.closePath();
    };
    cel(c, body, wool.knitted, -50, -4, 1.6);

    std::vector<Vec2> lines;
    for (int row = 0; row < 9; row++)
        for (double x = -18 + row % 2 * 2.4; x < 19; x += 4.8) add_knitted_stitch(lines, {x, -42 + 4. * row});
    c.stroke_segments(lines, wool.stitch, 1, false);

    worn_patch(c);
    dent_shade(c, {0, -23 + dent_depth}, 16, 8, dent_depth);

    jumper_hem(c, wool, HALF_WIDTH, HEM_Y);
}

static void jumper_neck(Ctx& c, const Wool& wool) {
    constexpr Vec2 MIDDLE{0, -48};
    cel_oval(c, MIDDLE, 13, 6, wool.rib, 1.5);
    std::vector<Vec2> ribs;
    for (int i = 0; i < 16; i++) {
        const Vec2 out = {std::cos(i * TAU / 16), std::sin(i * TAU / 16)};
        const Vec2 inner = MIDDLE + Vec2{9.4 * out.x, 3.8 * out.y}, outer = MIDDLE + Vec2{11.8 * out.x, 5 * out.y};
        ribs.insert(ribs.end(), {inner, outer});
    }
    c.stroke_segments(ribs, wool.seam, 1);
    cel_oval(c, MIDDLE + Vec2{0, 0.4}, 8.6, 3.4, mix(wool.knitted, INK, 0.5), 1.2);  // the dark inside
    fill_box(c, CREAM, {-2.5, -51, 5, 2.6}, 1);                                      // the label
}

void keepsake_jumper(Ctx& c, const Box&, const DrawState& state) {
    const Wool wool(TOPS[state.context.save.human.top_colour]);
    soft_shadow(c, 0, -8, 46, 9, 0.2);
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.scale(side, 1);
        jumper_sleeve(c, wool);
    }
    jumper_body(c, wool, dent_depth_of(state));
    jumper_neck(c, wool);
    state.draw_sitter(c);
}

// ---- cardboard box, with a flap at each side of its opening

static constexpr Colour CARDBOARD = "#E6AE7A", CARDBOARD_FLAP = "#F0C193", CRAYON = "rgba(138,88,72,.55)";

// Draws two arrows that point up, as on a parcel that must stand upright.
static void this_side_up_arrows(Ctx& c, double box_right, double box_top) {
    constexpr Colour PRINT = "rgba(138,88,72,.6)";
    for (const double x : {box_right - 12.0, box_right - 6.0}) {
        const double barb_y = box_top + 17.4;
        line(c, PRINT, 1.4, {{x, box_top + 23}, {x, box_top + 15}});
        line(c, PRINT, 1.4, {{x - 2.2, barb_y}, {x, box_top + 14.6}, {x + 2.2, barb_y}});
    }
}

// Draws the flap at the back of the opening, a little narrower at its far edge. `open` is 0 at rest. Larger values fold
// the flap further out.
static void back_flap(Ctx& c, Vec2 left, Vec2 right, double open) {
    const Vec2 rise = {0, -13 * (1 + 0.35 * open)};
    const Vec2 far_right = right + rise + (left - right) * 0.08, far_left = left + rise + (right - left) * 0.08;
    cel_polygon(c, {left, right, far_right, far_left}, mix(CARDBOARD_FLAP, CARDBOARD, 0.5), 1.5);
}

// Draws the flap at the left or right edge of the opening. `side` is −1 for the left flap and 1 for the right one. `x`
// is the position of that edge, and `back` and `front` are the y coordinates of its ends.
static void side_flap(Ctx& c, double side, double x, double back, double front, double open) {
    const double outer_x = x + side * 11 * (1 + 0.45 * open);
    const Vec2 outer_back = {outer_x, back - 2 - 4 * open}, outer_front = {outer_x, front - 5 - 4 * open};
    cel_polygon(c, {{x, front}, {x, back}, outer_back, outer_front}, CARDBOARD_FLAP, 1.5);
}

// Draws the front of the box, with the front flap folded down over it.
static void box_front(Ctx& c, double left, double right, double top, bool plain) {
    cel_box(c, {left, top, right - left, 28}, 1, CARDBOARD, 1.7, [=](Ctx& c) {
        c.fillStyle = "rgba(255,240,200,.65)";  // adhesive tape
        c.fillRect(-5, top, 10, 9);
        if (plain) {
            c.fillStyle = PALETTE.rose_deep;
            heart(c, 0, top + 12, 4.5);
        } else {
            paw_print(c, {left + 9, top + 19}, 5.5, CRAYON, -0.2);
            this_side_up_arrows(c, right, top);
        }
    });
    cel_polygon(c, {{left, top}, {right, top}, {right + 2, top + 8}, {left - 2, top + 8}}, CARDBOARD_FLAP, 1.5);
}

void box_cardboard(Ctx& c, const Box& box, const DrawState& state) {
    const double left = -box.w / 2 + 6, right = box.w / 2 - 6, back = -box.d - 14, front = -33;
    const double open = std::clamp(state.motion.flap, -1.2, 1.2);
    state.draw_cached_part(c, "shadow", [&](Ctx& c) { soft_shadow(c, 0, -5, box.w / 2, 6.5, 0.22); });
    back_flap(c, {left, back}, {right, back}, open);
    state.draw_cached_part(c, "inside", [&](Ctx& c) {
        cel_box(c, {left, back, right - left, front - back + 4}, 0.5, "#8E6458", 1.6);
        c.fillStyle = vertical_gradient(back, front, {{0, "rgba(74,52,64,.05)"}, {1, "rgba(74,52,64,.45)"}});
        c.fillRect(left, back, right - left, front - back);
    });
    state.draw_sitter(c);
    side_flap(c, -1, left, back, front, open);
    side_flap(c, 1, right, back, front, open);
    const auto front_side = [&](Ctx& c) { box_front(c, left, right, front, state.context.options.plain); };
    state.draw_cached_part(c, "front", front_side);
}

}  // namespace tuft::den
