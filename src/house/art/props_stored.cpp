// Boxes, baskets, bins and buckets.
#include "house/art/internal/props.h"

namespace tuft::house::props {

// Both cartons share one origin on the floor, with y growing downwards, so heights are negative.
// The lower carton is painted first and the upper one last, over whatever it overlaps.
static void cardboard_boxes(Ctx& c) {
    // A strip of tape is placed by hand in the middle of its carton: this one spans x −2.5 to 2.5
    // on a carton from −16 to 16, and the small one is centred on −1.5, like the carton from −12
    // to 9. Move a carton and its tape has to move too.
    const auto large_tape = [](Ctx& c) { fill_box(c, "rgba(255,246,236,.55)", {-2.5, -14, 5, 14}, 0); };
    const auto small_tape = [](Ctx& c) { fill_box(c, "rgba(255,246,236,.6)", {-3.5, -28, 4, 11}, 0); };
    carton(c, {-16, -14, 32, 14}, 5, CARDBOARD, large_tape);
    // a label with a heart
    outlined_box(c, {4.5, -10, 8.5, 6.5}, 1, PALETTE.cream);
    c.fillStyle = PALETTE.rose_deep;
    // `heart` takes no colour and uses the current fillStyle, so that has to be set just before.
    heart(c, 8.8, -8.9, 2.5);
    carton(c, {-12, -28, 21, 11}, 4, mix(CARDBOARD, PALETTE.cream, 0.25), small_tape);
}

static void coloured_boxes(Ctx& c, const PropLook& look) {
    // These are the left edges of two boxes 16 wide, which leaves a gap of 1 between them. The
    // sign of x also picks the accent: 0 for the left box, 2 for the right one.
    for (const double x : {-16.5, 0.5}) {
        const Colour box = look.accent(x < 0 ? 0 : 2);
        const auto stripe = [&](Ctx& c) { fill_box(c, "rgba(255,255,255,.35)", {x, -4.5, 16, 1.6}, 0); };
        carton(c, {x, -15, 16, 15}, 3, box, stripe);
        // The hole is centred: 5 units of box, 6 of hole and 5 of box again make up the width of
        // 16.
        const Rect handle_hole{x + 5, -11.5, 6, 2.4};
        fill_box(c, mix(box, INK, 0.4), handle_hole, 1.2);
    }
    // two folded blankets
    for (int i = 0; i < 2; i++) {
        // The lower blanket comes first and spans y −21.5 to −16.5. The second is 2 narrower and
        // spans −26.1 to −21.1, so it overlaps the first by 0.4 and no gap shows between them.
        const Rect blanket{-11 + 1.5 * i, -21.5 - 4.6 * i, 21 - 2.0 * i, 5};
        cel_box(c, blanket, 2.3, look.accent(4 - i), 1.2);
    }
}

void storage_boxes(Ctx& c, const PropLook& look) {
    // The shadow is painted before the boxes, so they cover its middle. Both variants fill nearly
    // the same width, which is why they can share it.
    soft_shadow(c, 1, -1, 19, 4.4, 0.22);
    if (look.variant < 0.5) cardboard_boxes(c);
    else coloured_boxes(c, look);
}

// Paints just a head, from back to front: ears, face, muzzle, eyes and nose. The face reaches down
// to y −14.9, below the box's upper edge at −16, so the box that toy_box paints later hides the
// chin.
static void teddy(Ctx& c) {
    for (const double x : {-11.5, -3.5}) outlined_disc(c, {x, -24.5}, 2.2, CARDBOARD);
    cel_disc(c, {-7.5, -20.5}, 5.6, CARDBOARD, 1.3);
    fill_oval(c, "#F7DEC6", {-7.5, -18.6}, 2.5, 1.9);
    for (const double x : {-9.6, -5.4}) fill_disc(c, INK, {x, -21.4}, 0.9);
    fill_disc(c, INK, {-7.5, -19.2}, 0.7);
}

void toy_box(Ctx& c, const PropLook& look) {
    constexpr Colour PAINTS[] = {PALETTE.sky_deep, PALETTE.rose, PALETTE.mint_deep, "#F5BE55"};
    const Colour paint = look.choose(PAINTS);
    soft_shadow(c, 1, -1, 19, 4.4, 0.22);
    // The open lid stands behind the toys, so it's painted before them. Toys reach below y −16,
    // and the front of the box, painted after them, cuts them off there.
    const Rect lid{-16, -26, 32, 9};
    cel_box(c, lid, 2.5, mix(paint, INK, 0.12), 1.3);
    // the toys
    teddy(c);
    // The stripe runs from x −1 to 9, slightly past the ball's sides at −0.6 and 8.6, so that it
    // reaches the outline on both sides.
    const auto ball_stripe = [](Ctx& c) { line(c, PALETTE.cream, 2, {{-1, -19}, {4, -15.5}, {9, -18}}); };
    cel_disc(c, {4, -17}, 4.6, PALETTE.rose_deep, 1.2, ball_stripe);
    const auto party_hat_stripe = [](Ctx& c) { fill_box(c, PALETTE.sky_deep, {7, -20, 10, 2.2}, 0); };
    cel_polygon(c, {{8.5, -15}, {14.5, -15}, {11.5, -26.5}}, "#F5BE55", 1.2, party_hat_stripe);
    // the box in front of them
    cel_box(c, {-16, -16, 32, 16}, 2.5, paint, 1.4);
    // This one fillStyle serves both stars and the heart, so nothing that changes it may come
    // between them.
    c.fillStyle = mix(paint, "#FFFFFF", 0.65);
    star(c, -9.5, -7.6, 3.8);
    heart(c, 0, -10, 3.2);
    star(c, 9.5, -7.6, 3.8);
}

void filing_boxes(Ctx& c, const PropLook& look) {
    soft_shadow(c, 1, -1, 19, 4.4, 0.22);
    for (int i = 0; i < 3; i++) {
        // The three files start at x −16, −5.3 and 5.4. Each is 10 wide, which leaves gaps of 0.7.
        const double x = -16 + 10.7 * i;
        const Colour file = look.accent(i);
        // `%` binds tighter than `+`, so the middle sheaf sits 1 lower than its neighbours. The
        // papers must be painted before the file: at x + 2 its slanted edge is at y −14.9, while
        // the papers end at −13.5 or −12.5, so their lower ends are hidden.
        const Rect papers{x + 2, -25.5 + i % 2, 7, 12};
        cel_box(c, papers, 0.8, PAPER, 1);
        cel_polygon(c, {{x, -13}, {x + 10, -22.5}, {x + 10, 0}, {x, 0}}, file, 1.3);
        // a label with one line of writing
        outlined_box(c, {x + 2.2, -9.5, 5.6, 5}, 0.8, PALETTE.cream, 0.8);
        fill_box(c, mix(file, INK, 0.4), {x + 3.2, -7.5, 3.6, 1}, 0.5);
    }
}

// The tools and the handle are painted first and run down behind the lid, whose upper edge is at y
// −16. The box then covers the lowest 2 units of the lid, and the clasp comes last because it lies
// across that seam.
void toolbox(Ctx& c, const PropLook& look) {
    constexpr Colour PAINTS[] = {PALETTE.rose_deep, PALETTE.sky_deep, "#8DBF7A"};
    const Colour paint = look.choose(PAINTS);
    soft_shadow(c, 1, -1, 18, 4.2, 0.22);
    // a spanner
    rod(c, {-8, -12}, {-10, -22}, 2.4, METAL);
    cel_disc(c, {-10.4, -23.5}, 3.2, METAL, 1.1);
    // The dark disc makes the opening of the spanner. Its top is at y −26.7, exactly the top of
    // the head, so the head looks open there.
    fill_disc(c, outline_colour(METAL, 0.5), {-10.8, -25.4}, 1.3);
    // a screwdriver
    rod(c, {8, -12}, {9, -18}, 1.5, METAL);
    cel_box(c, {7, -26, 4.6, 8.5}, 2, "#F5BE55", 1.1);
    // the handle of the box
    c.beginPath();
    polyline_path(c, {{-6, -15}, {-6, -19.5}, {5, -19.5}, {5, -15}});
    stroke_outlined(c, METAL, 1.8, 0.9);
    // lid, box and clasp
    cel_box(c, {-14.5, -16, 29, 6}, 2, mix(paint, PALETTE.cream, 0.3), 1.3);
    cel_box(c, {-14.5, -12, 29, 12}, 2.4, paint, 1.4);
    outlined_box(c, {-2.6, -12.4, 5.2, 5}, 1.2, "#E7E2EC");
}

void paint_tins(Ctx& c, const PropLook& look) {
    // `x` is the middle of the tin and `y` its lower edge. `accent` is the number passed to
    // look.accent.
    struct Tin {
        double x, y, w, h;
        int accent;
    };
    // The order is the painting order. The last tin stands on the second one: its y of −14 lies
    // within the second tin's lid, which spans about −15.2 to −10.8.
    constexpr Tin TINS[] = {{6.5, 0.5, 10, 10, 1}, {-5, 0, 14, 13, 0}, {-4, -14, 11, 10, 2}};
    soft_shadow(c, 1.5, -1, 14, 4, 0.22);
    for (const Tin& tin : TINS) {
        const Colour paint = look.accent(tin.accent);
        const double left = tin.x - tin.w / 2, rx = tin.w / 2, ry = 0.16 * tin.w;
        // The foot is raised by 1.6 so that its curved front ends near tin.y. For the tin of width
        // 10, ry is 1.6 and the curve ends exactly there.
        const Oval lid{{tin.x, tin.y - tin.h}, rx, ry}, foot{{tin.x, tin.y - 1.6}, rx, ry};
        const auto label_and_drip = [&](Ctx& c) {
            fill_box(c, paint, {left, tin.y - 0.62 * tin.h, tin.w, 0.36 * tin.h}, 0);
            // The drip starts at the middle of the lid, so the lid, painted afterwards, covers its
            // upper end. On the largest tin it runs from y −13 to −5.85 and merges with the label
            // of the same colour, which starts at −8.06.
            fill_box(c, paint, {tin.x + 0.12 * tin.w, lid.at.y, 2.4, 0.55 * tin.h}, 1.2);
        };
        cel(c, [&](Ctx& c) { cylinder_side_path(c, lid, foot); }, "#DDD8E4", lid.at.y, tin.y, 1.2, label_and_drip);
        cel_oval(c, lid.at, lid.rx, lid.ry, paint, 1.1);
    }
}

void mop_bucket(Ctx& c, const PropLook& look) {
    constexpr Colour BUCKETS[] = {PALETTE.sky_deep, PALETTE.rose_deep, "#F5BE55"};
    // The side multiplies x coordinates, so 0 would put the mop upright in the middle. A prop
    // without a wall side therefore counts as 1.
    const double side = look.wall_side ? look.wall_side : 1;  // the mop leans to this side
    const auto stripe = [](Ctx& c) { fill_box(c, "rgba(255,255,255,.45)", {-12, -6, 24, 2}, 0); };
    const auto water_and_mop = [&](Ctx& c) {
        fill_oval(c, "#D6EEF7", {0, -12.4}, 8.6, 3);
        rod(c, {-1.5 * side, -12}, {7 * side, -47}, 2.2, WOOD_LIGHT);
        // Five strands fan out around the lower end of the handle and hide it. With side 1, they
        // are centred at x −6.6 to 2.6, and their angles run from 0.32 to −0.32.
        for (int i = -2; i <= 2; i++) cel_oval(c, {-2 * side + 2.3 * i, -14}, 1.8, 4, PALETTE.cream, 0.9, -0.16 * i);
    };
    vessel(c, {.top_width = 20,
               .foot_width = 15,
               .height = 13,
               .colour = look.choose(BUCKETS),
               .pattern = stripe,
               .contents = water_and_mop});
    // the handle hangs in front of the bucket
    c.beginPath();
    // Angles grow clockwise on a canvas, so this arc passes through the bottom of the circle. It
    // starts and ends at about x ±9.3, y −8.3, and hangs down to y −2.
    c.arc(0, -12, 10, 0.12 * PI, 0.88 * PI);
    stroke_outlined(c, METAL, 1, 0.7);
}

// Paints a closed umbrella upside down. Its hooked handle points to `side`: −1 left, 1 right.
static void umbrella(Ctx& c, double side, Colour cloth) {
    // Restores the canvas at the end of the function, so the second umbrella doesn't inherit the
    // shift and tilt of the first. It needs a name, because a temporary would restore at once.
    const auto kept = c.scoped_save();
    c.translate(3.2 * side, -12);
    c.rotate(0.14 * side);
    c.beginPath();
    c.moveTo(0, -18);
    c.lineTo(0, -24);
    const bool points_left = side < 0;
    // The hook has to start where the shaft ends, at x 0. For the right side that's the angle PI,
    // for the left side 0. Both arcs then run over the top, which for the left one means going
    // anticlockwise.
    c.arc(2.4 * side, -24, 2.4, points_left ? 0 : PI, points_left ? -PI : TAU, points_left);
    stroke_outlined(c, WOOD_DARK, 1.6, 0.8);
    cel_polygon(c, {{-1, -19.5}, {1, -19.5}, {3.4, -3}, {1.4, 3}, {-1.4, 3}, {-3.4, -3}}, cloth, 1.2);
    line(c, outline_colour(cloth, 0.4), 1, {{0.3, -17}, {1, -1}});
}

void umbrella_stand(Ctx& c, const PropLook& look) {
    constexpr Colour STANDS[] = {PALETTE.sky, PALETTE.rose, PALETTE.mint};
    const auto stripes = [](Ctx& c) {
        for (const double y : {-9.5, -4.5}) fill_box(c, "rgba(255,255,255,.6)", {-9, y, 18, 2}, 0);
    };
    const auto umbrellas = [&](Ctx& c) {
        umbrella(c, -1, look.accent(0));
        umbrella(c, 1, look.accent(2));
    };
    vessel(c, {.top_width = 16,
               .foot_width = 15,
               .height = 15,
               .colour = look.choose(STANDS),
               .pattern = stripes,
               .contents = umbrellas});
}

static void striped_sock(Ctx& c, Colour stripes) {
    const auto kept = c.scoped_save();
    // The sock and its stripes are given in the sock's own coordinates. The tilt of −0.45, about
    // 26 degrees, leans its upper end to the left.
    c.translate(-3, -17.5);
    c.rotate(-0.45);
    cel_box(c, {-2.6, -7, 5.2, 10}, 2.2, PALETTE.cream, 1.1, [&](Ctx& c) {
        for (const double y : {-5.0, -1.8}) fill_box(c, stripes, {-4, y, 8, 1.7}, 0);
    });
}

void laundry_basket(Ctx& c, const PropLook& look) {
    const auto woven_willow = [](Ctx& c) { wicker(c, {{0, -13.4}, 11.5, 4.6}, 12, WILLOW); };
    // The order puts the sock on top of the two heaps of cloth.
    const auto laundry = [&](Ctx& c) {
        const auto stripe = [](Ctx& c) { line(c, "rgba(255,255,255,.7)", 1.6, {{2, -23}, {8, -12}}); };
        cel_oval(c, {-4.5, -16.5}, 7, 4.6, look.accent(0), 1.2, -0.2);
        cel_oval(c, {5, -17}, 6.4, 5, look.accent(2), 1.2, 0.3, stripe);
        striped_sock(c, look.accent(1));
    };
    vessel(c, {.top_width = 23,
               .foot_width = 18,
               .height = 14,
               .colour = WILLOW,
               .pattern = woven_willow,
               .contents = laundry});
}

void hamper(Ctx& c, const PropLook& look) {
    constexpr Colour BODIES[] = {WILLOW, "#F2D1C4", "#CFE6D6"};
    const Colour body = look.choose(BODIES);
    const auto woven_willow = [&](Ctx& c) {
        for (int row = 0; row < 5; row++)
            for (int i = 0; i < 4; i++) {
                // Odd rows are shifted by 2.5, half the distance between twigs, which makes the
                // pattern look woven. Even rows start at x −8, −3, 2 and 7, odd ones at −5.5, −0.5
                // and so on.
                const Vec2 twig{-8 + 5.0 * i + 2.5 * (row % 2), -17.5 + 3.8 * row};
                line(c, mix(body, INK, 0.25), 1.2, {twig, twig + Vec2{3, 0}});
            }
    };
    soft_shadow(c, 1.5, -1, 12, 3.8, 0.22);
    cel_box(c, {-8.5, -22, 17, 22}, 4, body, 1.4, woven_willow);
    // The towel starts at y −21.5, and the lid, painted after it, reaches lower than that over the
    // towel's whole width. So the towel seems to be caught under the lid.
    const Rect towel_in_lid{2, -21.5, 6.5, 7};
    cel_box(c, towel_in_lid, 2, look.accent(1), 1.1);
    // the lid with its knob
    cel_oval(c, {0, -23}, 9.8, 3.6, mix(body, PALETTE.cream, 0.3), 1.3);
    outlined_disc(c, {0, -26}, 1.9, WOOD_DARK);
}

void bin(Ctx& c, const PropLook& look) {
    constexpr Colour TINS[] = {PALETTE.mint_deep, METAL, PALETTE.rose, PALETTE.sky_deep};
    const Colour tin = look.choose(TINS);
    soft_shadow(c, 1.5, -1, 11, 3.6, 0.22);
    // The pedal comes before the bin, whose curved foot reaches down to y −0.4. Just the front of
    // the pedal, down to y 1, stays visible.
    const Rect pedal{-3.6, -2, 7.2, 3};
    outlined_box(c, pedal, 1.4, "#8F8499");
    const auto side_path = [](Ctx& c) { cylinder_side_path(c, {{0, -18.5}, 7.6, 2.8}, {{0, -3}, 7, 2.6}); };
    const auto highlight = [](Ctx& c) { fill_box(c, "rgba(255,255,255,.45)", {-4.8, -16, 2.2, 13}, 1.1); };
    cel(c, side_path, tin, -19, 0, 1.4, highlight);
    const auto lid_path = [](Ctx& c) {
        // The half ellipse draws the front rim from right to left and ends at x −8.2, where the
        // curve over the top takes over. That curve peaks near y −23.8 and the rim ends at −15.9,
        // hence the −24 and −16 passed to `cel` below.
        c.ellipse(0, -18.8, 8.2, 2.9, 0, 0, PI);
        c.bezierCurveTo(-8, -25.5, 8, -25.5, 8.2, -18.8);
        c.closePath();
    };
    cel(c, lid_path, mix(tin, PALETTE.cream, 0.35), -24, -16, 1.3);
}

void bin_paper(Ctx& c, const PropLook& look) {
    constexpr Colour MESH[] = {PALETTE.sky_deep, PALETTE.lilac_deep, PALETTE.mint_deep};
    const auto mesh = [](Ctx& c) {
        // Each step adds two crossing lines that are 9 wide, twice the step, so neighbouring pairs
        // cross as well and form diamonds. The lines start far left of the bin so that its left
        // edge gets the full pattern.
        for (double x = -18; x < 18; x += 4.5) {
            line(c, "rgba(255,255,255,.5)", 0.9, {{x, -15}, {x + 9, 1}});
            line(c, "rgba(255,255,255,.5)", 0.9, {{x + 9, -15}, {x, 1}});
        }
    };
    const auto crumpled_paper = [](Ctx& c) {
        // The last ball lies higher and between the other two, so it has to be painted after them.
        for (const Vec2 at : {Vec2{-4, -15.5}, {4.2, -15}, {0.4, -18.5}}) {
            cel_disc(c, at, 3.8, PAPER, 1.1);
            line(c, "rgba(110,62,58,.35)", 0.9, {at + Vec2{-1.8, -0.6}, at + Vec2{0.2, 0.8}, at + Vec2{1.4, -1.4}});
        }
    };
    vessel(c, {.top_width = 18,
               .foot_width = 13.5,
               .height = 14,
               .colour = look.choose(MESH),
               .pattern = mesh,
               .contents = crumpled_paper});
}

void bottles(Ctx& c, const PropLook& look) {
    soft_shadow(c, 1.5, -1, 14, 3.8, 0.22);
    // a spray bottle
    cel_polygon(c, {{-12.5, -21.5}, {-5, -21.5}, {-5, -18.5}, {-7, -16}, {-10.5, -16}, {-10.5, -18.5}, {-12.5, -18.5}},
                "#E7E2EC", 1.1);
    const auto label = [](Ctx& c) { fill_box(c, PALETTE.cream, {-13, -10, 10, 5.5}, 0); };
    // The body starts at y −16.5 and covers the lowest 0.5 of the spray head, so that the two join
    // without a gap.
    cel_box(c, {-12, -16.5, 7.5, 16}, 2.5, look.accent(3), 1.2, label);
    // a large bottle, with a heart on its label
    const Colour large = look.accent(1);
    // The cap reaches 1 below the top of the bottle, which is painted over it. Cap and bottle are
    // both centred on x 1.75.
    cel_box(c, {-1, -21.5, 5.5, 5}, 1.4, mix(large, INK, 0.2), 1.1);
    cel_box(c, {-4.5, -17.5, 12.5, 17.8}, 3, large, 1.3);
    outlined_box(c, {-2.3, -10.5, 8, 7}, 1.4, PALETTE.cream, 0.8);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 1.7, -9.2, 2.3);
    // a small bottle
    cel_box(c, {9, -9.5, 5.5, 10}, 2, look.accent(4), 1.1);
    // Here the cap is painted after its bottle, and overlaps it by 0.5 from above.
    outlined_box(c, {10.2, -12, 3.1, 3}, 0.9, "#E7E2EC", 0.8);
}

}  // namespace tuft::house::props
