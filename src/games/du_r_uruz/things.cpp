// Draws the loose things on the board, and the furniture.
#include "art/decor.h"
#include "art/materials.h"
#include "art/toys.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

// ---- loose things, which fill one cell

static void parcel(Ctx& c, int id) {
    // The index id % 3 needs an id that isn't negative. PAPER and HEART share it, so each paper
    // colour comes with one fixed heart colour.
    static constexpr Colour PAPER[] = {"#DDA46C", "#E8B98A", "#D49A6A"};
    static constexpr Colour HEART[] = {PALETTE.rose_deep, PALETTE.mint_deep, PALETTE.lilac_deep};
    const Colour paper = PAPER[id % 3];
    soft_shadow(c, 29, 50, 25, 8, 0.22);
    // The darker front goes first and covers y 18 to 51. The lighter lid then covers y 8 to 39, so
    // only the strip from 39 to 51 still shows as the front.
    cel_box(c, {7, 18, 42, 33}, 5, mix(paper, INK, 0.12), 1.6);
    cel_box(c, {7, 8, 42, 31}, 5, paper, 1.6);
    c.fillStyle = "rgba(255,240,214,.75)";  // tape
    // One strip of tape in two pieces: this one ends at y 38 on the lid, and the next starts at
    // 39, where the front begins.
    fill_box(c, {24, 9, 8, 29}, 1);
    fill_box(c, {24, 39, 8, 11}, 1);
    // a label with a heart
    cel_box(c, {10, 25, 15, 10}, 2, PALETTE.cream, 1);
    c.fillStyle = HEART[id % 3];
    heart(c, 17.5, 27.5, 3.6);
}

static void bubble_wrap(Ctx& c) {
    soft_shadow(c, 29, 46, 24, 8, 0.18);
    cel_box(c, {7, 11, 42, 37}, 9, "#CFE9F5", 1.6);
    // The nine bubbles fill a 3 by 3 grid, row by row. For i = 5, the column is 2 and the row is
    // 1, which gives (40, 29.5). The brackets around i / 3 matter, because the integer division
    // has to come before the multiplication.
    for (int i = 0; i < 9; i++) {
        const Vec2 at = {16.0 + 12 * (i % 3), 18.5 + 11 * (i / 3)};
        fill_disc(c, "#9CCBE2", at, 4.6);
        fill_disc(c, "#E9F6FC", at, 3.7);
        fill_disc(c, "#FFFFFF", at - Vec2{1.2, 1.3}, 1.3);
    }
}

static void crumpled_paper(Ctx& c) {
    soft_shadow(c, 29, 46, 24, 9, 0.18);
    const Colour paper = "#F7E8CF";
    const auto outline = [](Ctx& c) {
        static constexpr Vec2 CENTRE = {28, 29};
        static constexpr Vec2 CORNERS[] = {{9, 26},  {13, 16}, {23, 9},  {33, 11}, {43, 14}, {49, 25},
                                           {46, 36}, {44, 45}, {32, 47}, {22, 49}, {12, 43}, {7, 35}};
        for (size_t i = 0; i < std::size(CORNERS); i++) {
            // The modulo joins the last corner to the first one, so the outline closes without a
            // gap.
            const Vec2 corner = CORNERS[i], next = CORNERS[(i + 1) % std::size(CORNERS)];
            const Vec2 middle = (corner + next) * 0.5;
            // For the first edge, the middle is (11, 21), which lies (-17, -8) from CENTRE. Scaled
            // by 1.1, this gives the control point (9.3, 20.2).
            const Vec2 bulge = (middle - CENTRE) * 1.1 + CENTRE;  // bends the edge outwards
            // Only the first corner needs a moveTo, since each curve starts where the one before
            // it ended.
            if (i == 0) c.moveTo(corner.x, corner.y);
            c.quadraticCurveTo(bulge.x, bulge.y, next.x, next.y);
        }
        c.closePath();
    };
    // 9 and 49 are the smallest and the largest y in CORNERS, so they have to change together with
    // the corners.
    cel(c, outline, paper, 9, 49, 1.6);
    const Colour crease = outline_colour(paper, 0.3);
    static constexpr Vec2 CREASES[][3] = {
        {{14, 30}, {22, 24}, {27, 29}}, {{27, 29}, {33, 20}, {31, 14}}, {{27, 29}, {36, 30}, {44, 27}},
        {{22, 44}, {28, 38}, {27, 29}}, {{36, 43}, {34, 36}, {38, 31}}};
    // The third point is called d because c is already the drawing context.
    for (const auto& [a, b, d] : CREASES) line(c, crease, 1.3, {a, b, d});
    white_highlight(c, {20, 18}, 5, 3, 0.6, -0.5);
}

static void ball_of_wool(Ctx& c, const ThingLook& look) {
    static constexpr Colour WOOL[] = {PALETTE.lilac_deep, "#F4A3A6", PALETTE.mint_deep};
    const Colour wool = WOOL[look.id % 3];
    // the loose end of the thread, which moves up and down
    const double end_y = 45 + 2 * std::sin(2 * look.t);
    // The same path is drawn twice, first wide and dark, then narrower in the wool's colour. This
    // leaves an edge of 1 unit on both sides. Both calls need the same points.
    line(c, outline_colour(wool), 4.2, {{34, 46}, {42, 54}, {50, 50}, {51, end_y}});
    line(c, wool, 2.2, {{34, 46}, {42, 54}, {50, 50}, {51, end_y}});
    // Only the ball and its shadow are cached. The key holds the colour index, the one thing that
    // differs between these pictures, so nothing in here may depend on look.t.
    draw_cached(c, hash_of("du_r_uruz yarn", look.id % 3), [&] {
        soft_shadow(c, 28, 45, 19, 7, 0.2);
        yarn_ball(c, {27, 29}, 17.5, wool);
    });
}

// ---- furniture

// Draws a shoe that points to the right. `heel` is its lower left corner.
static void shoe_from_side(Ctx& c, Vec2 heel, Colour colour) {
    const auto outline = [&](Ctx& c) {
        c.moveTo(heel.x, heel.y);
        c.lineTo(heel.x, heel.y - 10);
        c.quadraticCurveTo(heel.x + 4, heel.y - 13, heel.x + 7, heel.y - 8);
        c.quadraticCurveTo(heel.x + 15, heel.y - 7, heel.x + 15, heel.y);
        c.closePath();
    };
    // The curve at the heel peaks about 11 above the sole, not at its control point 13 above it,
    // so a span of 12 covers the whole shoe.
    cel(c, outline, colour, heel.y - 12, heel.y, 1.3);
    line(c, PALETTE.cream, 1.6, {{heel.x + 1, heel.y - 1.2}, {heel.x + 14, heel.y - 1.2}});
}

static void shoe_rack(Ctx& c, const ThingLook& look) {
    const double w = look.w * CELL_SIZE, h = look.h * CELL_SIZE;
    const int shelves = std::max(2, std::max(look.w, look.h) + 1);
    const int pairs_per_shelf = look.w;
    static constexpr Colour SHOES[] = {PALETTE.rose_deep, PALETTE.sky_deep, PALETTE.mint_deep, PALETTE.butter_deep};
    soft_shadow(c, w / 2, h - 3, w / 2, 7, 0.22);
    c.fillStyle = "rgba(120,74,52,.22)";  // the shade between the posts
    fill_box(c, {7, -14, w - 14, h + 8}, 4);
    for (int shelf = 0; shelf < shelves; shelf++) {
        // The last shelf always lands at h - 8, and the first one lies half a gap below -2. With
        // three shelves, the fractions of h - 6 are 0.2, 0.6 and 1.
        const double y = -2 + (h - 6) * (shelf + 0.5) / (shelves - 0.5);
        cel_box(c, {6, y, w - 12, 5}, 2, "#E2B48C", 1.3);
        // On a rack of more than one row, the bottom shelf stays empty. Leaving the loop is fine
        // here, as no shelf follows.
        const bool is_empty = shelf == shelves - 1 && look.h > 1;
        if (is_empty) break;
        for (int pair = 0; pair < pairs_per_shelf; pair++) {
            // The factor 2 gives neighbouring shelves different colours in the same column. With
            // id 5, the first pair is sky on shelf 0 and butter on shelf 1.
            const Colour colour = SHOES[(2 * shelf + pair + look.id) % 4];
            for (const double x : {12.0, 30.0}) shoe_from_side(c, {CELL_SIZE * pair + x, y}, colour);
        }
    }
    // the posts
    for (const double x : {3.0, w - 8}) cel_box(c, {x, -18, 5, h + 14}, 2.5, "#C98A6A", 1.5);
}

static void umbrella_stand(Ctx& c) {
    soft_shadow(c, 28, 50, 20, 7, 0.22);
    const auto umbrella = [&](double angle, Colour cloth) {
        // Restores the canvas at the end of each call. Otherwise the second umbrella would be
        // moved and turned on top of the first one's transform.
        const auto kept = c.scoped_save();
        // The pivot lies inside the bucket, which is drawn later and hides the lower ends.
        c.translate(28, 40);
        c.rotate(angle);
        cel_polygon(c, {{-6, 0}, {6, 0}, {3.4, -38}, {-3.4, -38}}, cloth, 1.4);
        line(c, mix(cloth, INK, 0.25), 1.2, {{-1, -2}, {-0.5, -36}});
        // the handle
        c.beginPath();
        c.moveTo(0, -38);
        c.lineTo(0, -50);
        // The half circle runs over the top from (0, -50), where the straight part ends, to (8,
        // -50).
        c.arc(4, -50, 4, PI, TAU);
        stroke_outlined(c, "#C98A6A", 2.6, 1.1);
    };
    umbrella(-0.2, PALETTE.rose_deep);
    umbrella(0.22, PALETTE.mint_deep);
    // a striped bucket in front of them
    cel_polygon(c, {{11, 18}, {45, 18}, {41, 51}, {15, 51}}, "#BFE3F5", 1.6);
    c.fillStyle = "rgba(255,255,255,.7)";
    fill_box(c, {14, 27, 28, 4}, 1.5);
    fill_box(c, {15, 41, 26, 4}, 1.5);
    cel_box(c, {8.5, 14, 39, 6.5}, 3.2, "#D9F0FA", 1.5);
}

// Draws the lowest steps of a staircase from the side. It rises to the left.
static void foot_of_stairs(Ctx& c, const ThingLook& look) {
    const double w = look.w * CELL_SIZE, step = (w - 12) / 3;
    soft_shadow(c, w / 2, 52, w / 2, 7, 0.24);
    // Goes from the lowest step on the right to the highest on the left, so each higher step
    // covers the edge of the one before it.
    for (int i = 2; i >= 0; i--) {
        const double x = 4 + step * i, y = 4.0 + 15 * i;
        cel_box(c, {x, y, step + 4, 52 - y}, 2, "#D9A57B", 1.5);
        cel_box(c, {x - 1, y - 4, step + 7, 8}, 3.5, "#F4D6AE", 1.5);
        c.fillStyle = PALETTE.rose_deep;  // carpet
        fill_box(c, {x + 3, y - 5.5, step - 2, 4}, 2);
    }
    // balusters, the handrail and its post
    for (int i = 0; i < 3; i++) cel_box(c, {4 + step * (i + 0.5), -22.0 + 15 * i, 4, 22}, 2, PALETTE.cream, 1.2);
    c.beginPath();
    c.moveTo(6, -30);
    c.lineTo(w - 6, 12);
    stroke_outlined(c, "#E2B48C", 4.5, 1.3);
    // The post comes after the handrail to cover its lower end.
    cel_box(c, {w - 10, 8, 8, 44}, 3, "#E2B48C", 1.5);
    cel_disc(c, {w - 6, 6}, 6, "#F2D0A8", 1.5);
}

static void side_table(Ctx& c) {
    soft_shadow(c, 28, 51, 24, 7, 0.22);
    // The legs start at y 24, and the table top, drawn next, reaches down to 28 and hides their
    // upper ends.
    for (const double x : {8.0, 43.0}) cel_box(c, {x, 24, 5, 27}, 2, "#C98A6A", 1.4);
    cel_box(c, {4, 17, 48, 11}, 4, "#E2B48C", 1.6);
    // a bowl with something yellow in it, and a plant
    cel_oval(c, {18, 17}, 9, 3.5, PALETTE.sky, 1.3);
    fill_disc(c, PALETTE.butter_deep, {18, 16.3}, 1.8);
    house_plant(c, {38, 18}, {.size = 1.1});
}

void draw_thing(Ctx& c, ThingKind kind, const ThingLook& look) {
    if (kind == ThingKind::yarn) return ball_of_wool(c, look);  // not cached as a whole, because the thread moves
    // The key has to contain everything the cached drawings read. Ids count modulo 12 because the
    // drawings use them modulo 2, 3 and 4, and 12 is a multiple of all three. So ids 1 and 13 can
    // share a picture.
    draw_cached(c, hash_of("du_r_uruz thing", kind, look.w, look.h, look.id % 12), [&] {
        switch (kind) {
            case ThingKind::parcel: return parcel(c, look.id);
            case ThingKind::paper: return look.id % 2 ? bubble_wrap(c) : crumpled_paper(c);
            case ThingKind::mouse: return toy_mouse(c, {30, 42}, 1.4);
            case ThingKind::rack: return shoe_rack(c, look);
            case ThingKind::umbrellas: return umbrella_stand(c);
            case ThingKind::stairs: return foot_of_stairs(c, look);
            // Every kind without its own case ends up as a table, so a new kind needs a case
            // above.
            default: return side_table(c);
        }
    });
}

}  // namespace tuft::du_r_uruz
