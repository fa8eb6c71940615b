// The study around the keyboard: drawn once for each size of the screen.
#include "art/decor.h"
#include "art/kitchenware.h"
#include "art/lounge.h"
#include "art/materials.h"
#include "figures/fip_thumbnail.h"
#include "games/rizeziva_viz/picture.h"

namespace tuft::rizeziva_viz {

// Paints the still background in two passes, paint_wall for what hangs or stands behind the desk
// and paint_desk for the desk top and what lies on it. Both measure heights from desk.edge(), the
// line where wall and desk meet, so the scene follows the desk when the screen's shape changes.
// Furniture at the sides and high on the wall appears only if the view has room for it. Order
// matters throughout, because later shapes cover earlier ones. The results are kept in cached
// layers, so nothing here may depend on the time.
static constexpr Colour WOOD = "#E2A57E", CASING = "#EEE4F3";

// ---- the wall

static void paint_paper(Ctx& c, const Rect& view, double edge) {
    c.fillStyle = vertical_gradient(view.y, edge, {{0, "#EDE0F0"}, {0.55f, "#F6E3DA"}, {1, "#F9DCC6"}});
    c.fillRect(view.x - 2, view.y - 2, view.w + 4, edge - view.y + 4);
    // Starting at a multiple of 34 ties the stripes to the stage instead of the screen's border.
    // For view.x = -10, the first stripe is at -34, partly outside the view, so no gap is left at
    // the border.
    for (double x = 34 * std::floor(view.x / 34); x < view.right(); x += 34) {
        fill_box(c, "rgba(255,255,255,.2)", {x, view.y, 13, edge - view.y}, 0);
        // The dots are centred in the gap of 21 between two stripes: 13 + 21 / 2 = 23.5. They are
        // counted upwards from the desk, so a cut row can only occur at the top.
        for (double y = edge - 20; y > view.y; y -= 26) fill_disc(c, PALETTE.lilac_deep.with_alpha(0.28f), {x + 23.5, y}, 1.8);
    }
}

// The human's photo of the player's own Fip.
static void paint_photo(Ctx& c, const Rect& frame, const FipLook& fip) {
    framed_picture(c, frame, [&](Ctx& c, const Rect& r) {
        // The portrait is 10% wider than the picture and stands on its lower border. For a width
        // of 40 its side is 44, so it reaches 2 past the left and the right.
        const double side = 1.1 * r.w;
        c.fillStyle = PALETTE.sky;
        c.fillRect(r.x, r.y, r.w, r.h);
        draw_fip_thumbnail(c, fip, {r.centre().x - side / 2, r.bottom() - side, side, side});
        c.fillStyle = PALETTE.rose_deep;
        heart(c, r.x + 5, r.y + 3, 3.4);
    }, {.wood = WOOD, .width = 4});
}

static void paint_shelves(Ctx& c, const Rect& view, double edge, const FipLook& fip) {
    // Each shelf needs at least 110 units of wall between itself and the top of the view. The
    // lower one thus appears when the wall is more than 260 high, and the upper one when it is
    // more than 344 high, so the upper one never hangs alone.
    const double low = edge - 150, high = low - 84, highest = view.y + 110;
    if (low > highest) {
        wall_shelf(c, 304, 392, low);
        standing_books(c, {310, low}, {PALETTE.rose, PALETTE.mint, PALETTE.butter, PALETTE.lilac}, {.height = 28, .last_leans = true});
        trailing_plant(c, {372, low - 8}, 46, 1);
        trailing_plant(c, {382, low - 8}, 30, 2.4);
        // The pot comes after the trailing plants, so it covers them where they overlap.
        house_plant(c, {376, low}, {.pot = PALETTE.rose, .size = 0.95});
    }
    if (high > highest) {
        wall_shelf(c, 304, 392, high);
        standing_books(c, {312, high}, {PALETTE.sky, PALETTE.cream, PALETTE.rose_deep}, {.height = 28});
        paint_photo(c, {347, high - 42, 38, 42}, fip);
    }
}

// On wide screens the study goes on: a window and a bookcase, pictures and plants.
static void paint_bookcase(Ctx& c, double x, double top, double edge, int first, const FipLook* photo = nullptr) {
    soft_shadow(c, x, edge - 2, 92, 8, 0.16);
    cel_box(c, {x - 84, top, 168, edge - top + 10}, 8, WOOD, 1.7);
    fill_box(c, "#F3D6BD", {x - 76, top + 8, 152, edge - top}, 5);
    // Spreads three boards so that the lowest ends just at the desk. With a height of 250, they
    // are 80 apart, at top + 84, top + 164 and top + 244, which is 6 above the edge.
    const double apart = (edge - top - 10) / 3;
    for (int i = 1; i <= 3; i++) {
        const double y = top + 4 + apart * i;
        const int things = (i + first) % 3;  // no two bookcases are alike
        if (things == 0) {
            standing_books(c, {x - 70, y}, {PALETTE.mint, PALETTE.rose, PALETTE.lilac, PALETTE.butter, PALETTE.sky}, {.height = 38, .last_leans = true});
            house_plant(c, {x + 46, y}, {.has_long_leaves = true, .pot = PALETTE.butter, .size = 1.1});
        } else if (things == 1) {
            yarn_ball(c, {x - 46, y - 15}, 15, PALETTE.rose_deep);
            standing_books(c, {x - 10, y}, {PALETTE.butter, PALETTE.sky, PALETTE.plum_light, PALETTE.mint}, {.height = 40});
        } else {
            standing_books(c, {x - 68, y}, {PALETTE.lilac, PALETTE.cream, PALETTE.rose_deep, PALETTE.mint}, {.height = 38});
            if (photo) paint_photo(c, {x + 18, y - 46, 42, 46}, *photo);
            else framed_picture(c, {x + 14, y - 42, 48, 42}, PictureMotif::fish, {.wood = PALETTE.cream, .width = 4});
        }
        cel_box(c, {x - 80, y, 160, 7}, 2, WOOD, 1.3);
    }
}

static void paint_sides(Ctx& c, const Rect& view, double edge, const FipLook& fip) {
    // The left border alone decides about both sides. The same limit is in paint_desk_sides, so
    // wall and desk gain their extra things together.
    if (view.x > -130) return;
    // The bookcases are at most 250 high and stay at least 44 below the top of the view.
    const double top = std::max(view.y + 44, edge - 250);
    lounge_window(c, {-140, top + 16, 116, 116});
    framed_picture(c, {438, top + 26, 62, 74}, PictureMotif::hills, {.wood = PALETTE.butter});
    framed_picture(c, {516, top + 50, 46, 46}, PictureMotif::heart);
    paint_bookcase(c, -270, top, edge, 2);
    paint_bookcase(c, 664, top, edge, 0, &fip);  // the shelf with the photo needs a higher screen
}

void paint_wall(Ctx& c, const Rect& view, const KeyboardRun& run) {
    const Desk& desk = run.desk;
    const double edge = desk.edge();
    paint_paper(c, view, edge);
    // The window's lower border is 34 above the monitor, and its upper border at least 84 below
    // the top of the view. If the monitor is 200 below the top, the height is 200 - 34 - 84 = 82.
    // It reaches the full 128 from a distance of 246.
    const double sill = desk.monitor_top - 34, window = std::min(128.0, sill - view.y - 84);
    if (window > 44) {
        lounge_window(c, {112, sill - window, 124, window});
    } else if (desk.monitor_top > view.y + 140) {
        const double middle = (view.y + 58 + desk.monitor_top) / 2;
        framed_picture(c, {104, middle - 24, 62, 48}, PictureMotif::hills, {.wood = PALETTE.butter});
        framed_picture(c, {184, middle - 20, 40, 40}, PictureMotif::heart);
    }
    paint_shelves(c, view, edge, run.options.fip_look);
    paint_sides(c, view, edge, run.options.fip_look);
    additive_glow(c, {44, edge - 50}, 110, 90, SUNLIGHT, 0.1);
    fill_box(c, shadow_colour(0.1), {view.x, edge - 5, view.w, 5}, 0);
    // Comes last so that it darkens the borders of everything on the wall.
    vignette(c, view, 0.14);
}

// ---- what stands on the desk

static void paint_top(Ctx& c, const Rect& view, double edge) {
    c.fillStyle = vertical_gradient(edge, view.bottom(), {{0, "#EDB892"}, {0.4f, "#E4A880"}, {1, "#D3926C"}});
    c.fillRect(view.x - 2, edge, view.w + 4, view.bottom() - edge + 2);
    for (int i = 0; i < 9; i++) {
        // Divides the desk's depth into nine parts, so the grain spreads out on high screens. The
        // bend changes its sign from line to line, which keeps neighbours from looking parallel.
        const double y = edge + 22 + i * (view.bottom() - edge) / 9, bend = i % 2 ? 7 : -6;
        line(c, "rgba(160,96,66,.16)", 1.6, {{view.x, y}, {view.x + 0.3 * view.w, y + bend}, {view.x + 0.7 * view.w, y - bend}, {view.right(), y + 2}});
    }
    fill_box(c, "#F7CDAB", {view.x - 2, edge, view.w + 4, 7}, 0);
    fill_box(c, "rgba(255,250,240,.6)", {view.x - 2, edge + 1, view.w + 4, 2}, 0);
    line(c, outline_colour("#E4A880"), 1.7, {{view.x - 2, edge}, {view.right() + 2, edge}});
    fill_box(c, shadow_colour(0.1), {view.x - 2, edge + 7, view.w + 4, 3}, 0);
    additive_glow(c, {50, edge + 46}, 110, 34, SUNLIGHT, 0.25);
}

static void paint_monitor(Ctx& c, const Desk& desk) {
    const Rect box = desk.monitor();
    const double x = box.centre().x, foot = desk.edge() + 22;
    soft_shadow(c, x, foot + 7, 62, 8, 0.2);
    cel_oval(c, {x, foot}, 48, 9, mix(CASING, PALETTE.lilac_deep, 0.3), 1.6);
    // The neck starts 8 above the casing's lower border and is painted before the casing, which
    // hides the joint.
    cel_box(c, {x - 15, box.bottom() - 8, 30, foot - box.bottom() + 10}, 5, mix(CASING, PALETTE.lilac_deep, 0.2), 1.6);
    fill_box(c, shadow_colour(0.12), {box.x + 3, box.y + 4, box.w, box.h}, 14);
    cel_box(c, box, 14, CASING, 1.8);
    fill_disc(c, PALETTE.plum.with_alpha(0.5f), {x, box.y + 6}, 1.8);

    // The shift and the tilt last until the end of the function, so anything in stage coordinates
    // must be painted before this.
    const auto kept = c.scoped_save();
    c.translate(box.right() - 8, box.y + 2);
    c.rotate(0.12);
    fill_box(c, shadow_colour(0.14), {-13, -9, 28, 28}, 3);
    cel_box(c, {-14, -12, 28, 28}, 3, PALETTE.butter, 1.4);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 0, -3, 6);
}

static void paint_lamp(Ctx& c, double edge) {
    const Vec2 foot = {26, edge + 44}, elbow = {14, edge - 14}, head = {40, edge - 74};
    soft_shadow(c, foot.x + 3, foot.y + 4, 24, 6, 0.2);
    // Only the first element names std::pair. That gives the list its type, and the second pair of
    // braces is converted to it. The foot and the joints are painted afterwards to cover the ends
    // of the arms.
    for (const auto& [from, to] : {std::pair{foot, elbow}, {elbow, head}}) {
        const auto kept = c.scoped_save();
        c.beginPath();
        c.moveTo(from.x, from.y);
        c.lineTo(to.x, to.y);
        stroke_outlined(c, PALETTE.mint_deep, 5, 1.5);
    }
    cel_oval(c, foot, 20, 7, PALETTE.mint, 1.6);
    for (const Vec2 joint : {elbow, head}) cel_disc(c, joint, 4.5, PALETTE.butter_deep, 1.3);
    const auto kept = c.scoped_save();
    c.translate(head.x, head.y);
    // Turns the shade around its joint, so that its opening faces down and to the right, towards
    // the keyboard.
    c.rotate(-0.5);
    additive_glow(c, {4, 26}, 46, 40, SUNLIGHT, 0.2);
    // The shade is painted over this oval. Its rim sags to y = 23 in the middle while the oval
    // reaches 25, so a thin bright strip stays visible.
    cel_oval(c, {0, 20}, 19, 5, "#FFF6D8", 1.4);
    cel(c, [](Ctx& c) {
        c.moveTo(-8, -8);
        c.quadraticCurveTo(0, -15, 8, -8);
        c.quadraticCurveTo(17, 4, 20, 20);
        c.quadraticCurveTo(0, 26, -20, 20);
        c.quadraticCurveTo(-17, 4, -8, -8);
        c.closePath();
    }, PALETTE.mint, -14, 24, 1.7);
}

static void paint_mug(Ctx& c, Vec2 foot) {
    soft_shadow(c, foot.x + 2, foot.y, 19, 5, 0.2);
    const auto kept = c.scoped_save();
    c.translate(foot.x, foot.y);
    // Scales around the foot, which is now the origin, so the mug grows upwards from the desk. The
    // coffee at -21 ends up about 28 stage units above the foot.
    c.scale(1.35);
    mug(c, {0, 0}, PALETTE.rose);
    cel_oval(c, {-0.5, -21}, 9.5, 2.8, "#9A6A4E", 1.1);
    c.fillStyle = PALETTE.cream;
    heart(c, -0.5, -13, 4);
}

// Where a wide screen shows more of the desk, more lies on it.
static void paint_desk_sides(Ctx& c, const Rect& view, double edge) {
    if (view.x > -130) return;
    const auto papers = [&](Vec2 at, double turned, Colour colour) {
        const auto kept = c.scoped_save();
        c.translate(at.x, at.y);
        c.rotate(turned);
        fill_box(c, shadow_colour(0.14), {-42, -50, 90, 108}, 5);
        cel_box(c, {-45, -54, 90, 108}, 5, colour, 1.5);
        // Every third line is short, like the end of a paragraph.
        for (int i = 0; i < 6; i++) fill_box(c, PALETTE.plum.with_alpha(0.18f), {-34, -38 + 14.0 * i, i % 3 == 2 ? 40.0 : 66.0, 3}, 1.5);
    };
    papers({-130, edge + 190}, -0.16, PALETTE.cream);
    papers({-106, edge + 178}, 0.1, "#FFFDF8");
    // The wider dark line leaves an outline of 1.25 on each side of the pencil-thin line above it.
    line(c, outline_colour(PALETTE.butter_deep), 6.5, {{-62, edge + 130}, {-40, edge + 196}});
    line(c, PALETTE.butter_deep, 4, {{-62, edge + 130}, {-40, edge + 196}});
    for (int i = 0; i < 3; i++) {
        static constexpr Colour COVERS[] = {PALETTE.lilac, PALETTE.mint, PALETTE.rose};
        // Stacks the books from the bottom up, each 15 higher and 8 narrower than the one before,
        // with the middle one pushed 6 to the right.
        cel_box(c, {-300 + 6.0 * (i % 2), edge + 62 - 15.0 * i, 104 - 8.0 * i, 15}, 3, COVERS[i], 1.5);
    }
    soft_shadow(c, 498, edge + 62, 26, 6, 0.18);
    house_plant(c, {498, edge + 62}, {.pot = PALETTE.sky, .size = 2.2});
    soft_shadow(c, 600, edge + 206, 46, 9, 0.18);
    yarn_ball(c, {600, edge + 176}, 34, PALETTE.rose);
    line(c, PALETTE.rose_deep, 2.6, {{626, edge + 200}, {668, edge + 226}, {690, edge + 176}, {730, edge + 208}});
}

static void paint_case(Ctx& c, const KeyboardRun& run) {
    const Rect box = run.desk.keyboard();
    fill_box(c, shadow_colour(0.2), {box.x + 1, box.y + 6, box.w, box.h}, 22);
    cel_box(c, box, 20, PALETTE.mint, 1.8);
    fill_box(c, "rgba(255,255,255,.5)", {box.x + 18, box.y + 4, box.w - 36, 3}, 1.5);

    const Rect space = run.desk.key(SPACE);
    // These keys are decoration: they have no index in KEYS. Their places mirror each other around
    // the middle of the stage at 200, and their height follows the space bar.
    static constexpr struct { double x, w; } EXTRAS[] = {{14, 36}, {56, 36}, {308, 36}, {350, 36}};
    for (int i = 0; i < 4; i++) {
        const Rect cap = {EXTRAS[i].x, space.y, EXTRAS[i].w, space.h - 6};
        fill_box(c, mix("#C3D9CD", INK, 0.12), {cap.x, cap.y + 6, cap.w, cap.h}, 10);
        cel_box(c, cap, 10, "#D5E8DD", 1.4);
        const Vec2 at = cap.centre();
        const Colour mark = PALETTE.plum.with_alpha(0.3f);
        if (i == 0) fill_disc(c, mark, at, 3.5);
        else if (i < 3) fill_box(c, mark, {at.x - 7, at.y - 1.5, 14, 3}, 1.5);
        else {
            c.fillStyle = mark;
            heart(c, at.x, at.y - 5, 7);
        }
    }
    // Below the caps, which sink into them.
    for (Key key = 0; key < KEY_COUNT; key++) {
        const Rect all = run.desk.key(key);
        // Paints the side of each key, which ends 1 below the key's box. The cap from keys.cpp
        // ends 6 above the box's lower border, so 7 units of the side show. A full press lowers
        // the cap by 4, which leaves 3. A deeper press or a thinner side would make the key look
        // flat.
        fill_box(c, mix(run.in_play(key) ? Colour("#E6D3C6") : Colour("#C3D9CD"), INK, 0.2), {all.x - 0.8, all.y + 6, all.w + 1.6, all.h - 5}, 11);
    }
}

void paint_desk(Ctx& c, const Rect& view, const KeyboardRun& run) {
    const double edge = run.desk.edge();
    paint_top(c, view, edge);
    paint_desk_sides(c, view, edge);
    paint_monitor(c, run.desk);
    paint_lamp(c, edge);
    paint_mug(c, mug_on(run.desk));
    paint_case(c, run);
}

}  // namespace tuft::rizeziva_viz
