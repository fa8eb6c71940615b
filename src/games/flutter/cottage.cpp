// Draws the cottage on the left, with flowers below its window and a rose that climbs up its corner. A wide screen
// shows more of it: further windows, a door and hydrangeas.
#include "art/light.h"
#include "art/sky.h"
#include "base/numbers.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

// Paints the cottage from back to front, with its right corner fixed and its left side running
// past the edge of the view. draw_cottage() lays down the shadow, the wall and the roof, then sets
// windows, door and shrubs on them, and ends with the rose. `view.x` decides how far wall and roof
// reach and how many windows and shrubs are drawn. Windows, flower boxes and the door's arch use
// fixed heights, so changing EAVES_Y or WALL_FOOT_Y doesn't move them.
static constexpr double EAVES_Y = 104;      // lower edge of the roof
static constexpr double WALL_FOOT_Y = 476;  // lower edge of the wall
static constexpr double CORNER_X = 118;     // right edge of the wall
static constexpr Colour LEAF = "#7DB893";

static void wall(Ctx& c, const Rect& view) {
    const double left = view.x - 20;
    const double width = CORNER_X - view.x + 20;
    const auto details = [&](Ctx& c) {
        // The fixed seed gives the same bricks in each frame. A different `view.x` can change the
        // number of bricks in a row, which shifts the random numbers of the rows after it.
        Mulberry32 random{3};
        for (double y = EAVES_Y + 14; y < WALL_FOOT_Y; y += 13) {
            // Rows are 13 apart, so y alternates between even and odd (118, 131, 144), and every
            // other row shifts by half of the 26 between bricks. An even row height would end this
            // alternation.
            const double row_offset = int(y) % 2 ? 13 : 0;
            for (double x = CORNER_X - 16 - row_offset; x > view.x - 26; x -= 26) {
                const bool is_brick_visible = random() < 0.34;  // plaster hides the others
                if (is_brick_visible) fill_box(c, "rgba(222,160,128,.3)", {x, y, 23, 10}, 3);
            }
        }
        // The base and the roof's shadow come after the bricks, to lie over them.
        fill_box(c, "#D9B9A4", {left, WALL_FOOT_Y - 16, width, 18}, 0);   // the base
        fill_box(c, shadow_colour(0.13), {left, EAVES_Y, width, 15}, 0);  // the roof's shadow
    };
    // The wall starts 10 above the eaves, so that the roof and the gutter, drawn later, cover its
    // upper edge.
    cel_box(c, {left, EAVES_Y - 10, width, WALL_FOOT_Y - EAVES_Y + 10}, 3, "#F8E3CC", 1.7, details);
}

static void roof(Ctx& c, const Rect& view) {
    const double top = view.y - 4, left = view.x - 20, right = CORNER_X + 14;
    const auto outline = [&](Ctx& c) {
        c.moveTo(left, top);
        // The slope moves 0.5 to the left for each unit of height: with `top` at -4, the upper
        // corner is 54 left of `right`.
        c.lineTo(right - 0.5 * (EAVES_Y - top), top);
        c.lineTo(right, EAVES_Y - 4);
        c.lineTo(left, EAVES_Y - 4);
        c.closePath();
    };
    const auto tiles = [&](Ctx& c) {
        c.strokeStyle = "rgba(150,70,66,.28)";
        c.lineWidth = 1.5;
        c.beginPath();
        for (double y = EAVES_Y - 18; y > top - 14; y -= 14) {
            // The lowest row gives 18 / 14, rounded to 1, and the next gives 32 / 14, rounded to
            // 2. Even rows shift by 9, half a tile.
            const int row = int(round_half_up((EAVES_Y - y) / 14));
            const double row_offset = row % 2 ? 0 : 9;
            for (double x = right - row_offset; x > left; x -= 18) {
                c.moveTo(x, y);
                c.quadraticCurveTo(x - 9, y + 9, x - 18, y);
            }
        }
        c.stroke();
    };
    cel(c, outline, "#E59880", top, EAVES_Y, 1.7, tiles);
    cel_box(c, {left, EAVES_Y - 7, right - view.x + 23, 9}, 3, "#FBF1E6", 1.6);  // the gutter
}

// ---- windows and door. `middle` is the x of their middle. ----

static void window(Ctx& c, double middle, bool is_night) {
    const Rect frame = {middle - 36, 134, 72, 84};
    const Rect glass = {frame.x + 7, frame.y + 7, frame.w - 14, frame.h - 14};
    cel_box(c, frame, 6, PALETTE.mint, 1.7);
    fill_box(c, is_night ? Colour("#FFD98A") : Colour("#A9D9F2"), glass, 2);
    if (!is_night) glass_reflection(c, glass, 0.5);
    // The curtains mirror each other: `side` turns the offsets from the glass's edge towards its
    // middle. The bars follow later, so that they cross in front of the curtains.
    for (const double side : {-1.0, 1.0}) {
        const auto curtain = [&](Ctx& c) {
            const double edge = glass.centre().x + side * glass.w / 2;
            c.moveTo(edge, glass.y);
            c.lineTo(edge - side * 20, glass.y);
            c.quadraticCurveTo(edge - side * 16, glass.y + 30, edge - side * 5, glass.y + 44);
            c.lineTo(edge, glass.y + 46);
            c.closePath();
        };
        cel(c, curtain, PALETTE.cream, glass.y, glass.y + 46, 1.1);
    }
    fill_box(c, PALETTE.mint, {glass.centre().x - 2.5, glass.y, 5, glass.h}, 0);
    fill_box(c, PALETTE.mint, {glass.x, glass.centre().y - 2.5, glass.w, 5}, 0);
    c.strokeStyle = outline_colour(PALETTE.mint);
    c.lineWidth = 1.2;
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 2);
    c.stroke();
}

// Draws the box of flowers below a window.
static void flower_box(Ctx& c, double middle) {
    for (int i = 0; i < 8; i++) {
        // The eight heads span 77, from -38.5 to 38.5 around `middle`, and alternate between two
        // heights.
        const Vec2 head = {middle - 38.5 + 11 * i, 234 + 5.0 * (i % 2)};
        const Colour petals = i % 3 == 1 ? Colour("#F59A7C") : Colour("#F2A0B4");
        // The stems end at 250, behind the box that is drawn last and begins at 246.
        line(c, LEAF, 1.8, {{head.x, 250}, head});
        leaf(c, {head.x, 248}, i % 2 ? 0.9 : -0.9, 11, 5.4, LEAF);
        blossom(c, head, 7, 5, petals, PALETTE.butter, i);
    }
    soft_shadow(c, middle + 3, 269, 46, 4, 0.14);
    const auto pale_stripe = [&](Ctx& c) { fill_box(c, "rgba(255,240,220,.5)", {middle - 46, 250, 92, 2.4}, 0); };
    cel_box(c, {middle - 46, 246, 92, 20}, 4, "#D89A72", 1.6, pale_stripe);
}

static void door(Ctx& c, double middle, bool is_night) {
    soft_shadow(c, middle, WALL_FOOT_Y + 3, 52, 7, 0.2);
    cel_box(c, {middle - 42, WALL_FOOT_Y - 8, 84, 12}, 4, "#E3D2C4", 1.6);  // the doorstep
    const auto arch = [&](double margin) {
        // Captures by value, because the returned function outlives the call that holds `margin`.
        return [=](Ctx& c) {
            const double left = middle - 34 - margin, right = middle + 34 + margin;
            // The curve rises only three quarters of the way from 330 to `top`. The factor 1.3
            // makes up for this: a margin of 7 lifts the arch by about 6.8, so the frame is nearly
            // as wide above the door as beside it.
            const double top = 286 - 1.3 * margin;
            c.moveTo(left, WALL_FOOT_Y - 8);
            c.lineTo(left, 330);
            c.bezierCurveTo(left, top, right, top, right, 330);
            c.lineTo(right, WALL_FOOT_Y - 8);
            c.closePath();
        };
    };
    const auto planks = [&](Ctx& c) {
        for (const double x : {-17.0, 0.0, 17.0})
            line(c, "rgba(60,90,130,.3)", 1.6, {{middle + x, 290}, {middle + x, WALL_FOOT_Y}});
    };
    cel(c, arch(7), PALETTE.cream, 290, WALL_FOOT_Y, 1.7);  // the frame
    cel(c, arch(0), PALETTE.sky_deep, 296, WALL_FOOT_Y, 1.7, planks);
    cel_disc(c, {middle, 344}, 12, is_night ? Colour("#FFD98A") : PALETTE.sky, 1.6);  // a round window
    cel_disc(c, {middle + 24, 404}, 3.6, PALETTE.butter, 1.3);                        // the knob
}

// ---- plants ----

static void hydrangea(Ctx& c, Vec2 foot, double size) {
    // Restores the context at the end, so that the shift and scale don't affect the next plant.
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y);
    c.scale(size);
    soft_shadow(c, 3, 0, 56, 7, 0.2);
    static constexpr Puff PUFFS[] = {
        {{-34, -20}, 22}, {{34, -20}, 22}, {{0, -24}, 25}, {{-20, -46}, 22}, {{20, -46}, 22}};
    foliage(c, PUFFS, LEAF);
    static constexpr Colour COLOURS[] = {"#C3B3EA", "#F4B3CB", "#A9D0F2"};
    static constexpr Vec2 HEADS[] = {{-38, -26}, {-12, -20}, {16, -26}, {40, -22}, {-24, -50}, {4, -46}, {26, -54}};
    for (size_t i = 0; i < std::size(HEADS); i++) {
        const Vec2 head = HEADS[i];
        const Colour colour = COLOURS[i % 3];
        const auto florets = [&](Ctx& c) {  // in a spiral
            for (int k = 0; k < 12; k++) {
                // Turning by 2.4 radians per floret while the distance grows with the square root
                // of k spreads the florets evenly. The last is about 9 from the middle, near the
                // rim of the head.
                const Vec2 direction = {std::cos(2.4 * k), std::sin(2.4 * k)};
                const Colour floret = mix(colour, "#FFFFFF", k % 2 ? 0.5 : 0.25);
                fill_disc(c, floret, head + direction * (2.7 * std::sqrt(k)), 2.3);
            }
        };
        cel_disc(c, head, 11, colour, 1.5, florets);
    }
}

static void climbing_rose(Ctx& c) {
    const Curve stem = {{CORNER_X - 4, 470}, {CORNER_X - 26, 370}, {CORNER_X + 16, 250}, {CORNER_X - 8, 128}};
    // The wider, darker line goes first and leaves a rim of 1.2 on each side of the green one.
    line(c, outline_colour(LEAF), 5, {stem.start, stem.c1, stem.c2, stem.end});
    line(c, LEAF, 2.6, {stem.start, stem.c1, stem.c2, stem.end});
    for (int i = 0; i < 19; i++) {
        const double angle = i % 2 ? 1.1 : -1.1;
        // Adding 0.5 keeps the leaves off both ends of the stem: they run from about 0.03 to 0.97
        // along it.
        leaf(c, stem.at((i + 0.5) / 19), angle, 15, 8, i % 3 ? LEAF : Colour("#95CBA2"));
    }
    for (int i = 0; i < 9; i++) {
        const Vec2 rose = stem.at((i + 0.6) / 9) + Vec2{i % 2 ? 7.0 : -7.0, 0};
        const Colour petals = i % 2 ? Colour("#F4B3B0") : Colour("#EE97A4");
        blossom(c, rose, 10, 5, petals, mix(petals, PALETTE.rose_deep, 0.5), i);
        fill_disc(c, petals, rose - Vec2{0.4, 0.6}, 1.6);
    }
}

void draw_cottage(Ctx& c, const Rect& view, bool is_night) {
    soft_shadow(c, CORNER_X - 20, WALL_FOOT_Y + 2, 60, 7, 0.14);
    wall(c, view);
    roof(c, view);
    // The margin of 60 exceeds half the width of a flower box with its shadow, so a window is
    // dropped only once it is out of view. At `view.x` = 0 only the one at 58 is drawn; the next,
    // at -182, needs `view.x` below -122. The door at -62 is midway between them.
    for (double x = 58; x > view.x - 60; x -= 240) {
        window(c, x, is_night);
        flower_box(c, x);
    }
    door(c, -62, is_night);
    // Sizes vary between 0.9 and 1.1 by position alone, so a shrub keeps its size in each frame.
    for (double x = -190; x > view.x - 70; x -= 118) hydrangea(c, {x, WALL_FOOT_Y + 4}, 1 + 0.1 * std::sin(x));
    climbing_rose(c);
}

}  // namespace tuft::flutter
