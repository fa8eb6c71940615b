// The garden in spring, as seen through the window. Everything below y = 280 is at a fixed place; on a taller screen,
// there is only more sky.
#include "art/sky.h"
#include "games/chatter/picture.h"

namespace tuft::chatter {

// Shared by the flowers at the fence, the grass at the tree and the plants in the window box.
static constexpr Colour STEM = "#8CC79A", LEAF = "#9ED39A";

// Draws a small flower without outlines.
static void daisy(Ctx& c, Vec2 at, double r, Colour petals, Colour centre) {
    // Each petal is centred at 0.6 r and has a radius of 0.5 r, so the flower reaches 1.1 r, a bit
    // more than the given radius. Neighbouring petals overlap.
    for (int i = 0; i < 5; i++) {
        const double angle = TAU * i / 5 - 0.3;
        fill_disc(c, petals, at + Vec2{std::cos(angle), std::sin(angle)} * (0.6 * r), 0.5 * r);
    }
    // Drawn last, because the petals leave a small gap in the middle that the centre has to cover.
    fill_disc(c, centre, at, 0.36 * r);
}

// ---- the background; `g` is the area of the glass

static void spring_sky(Ctx& c, const Rect& g) {
    // The gradient stretches from the top of the glass to y = 330, so a taller window gets a
    // longer transition and not a band of plain colour.
    c.fillStyle = vertical_gradient(g.y, 330, {{0, "#A9D8F2"}, {1, "#E6F5FB"}});
    c.fillRect(g.x, g.y, g.w, g.h);
    // The sun keeps its distance from the top of the glass, while the clouds below have a fixed
    // height above the hills.
    const Vec2 sun = {206, g.y + 30};
    light_spot(c, sun, 120, 110, "#FFF3C4", 0.7);
    fill_disc(c, "#FFE9A6", sun, 15);
    cloud(c, {300, 214}, 0.9, "rgba(255,255,255,.92)");
    cloud(c, {140, 236}, 0.7, "rgba(255,255,255,.92)");
}

static void hills(Ctx& c, const Rect& g) {
    c.fillStyle = "#CFEBD3";
    c.beginPath();
    c.moveTo(g.x, 280);
    c.quadraticCurveTo(110, 230, 210, 262);
    c.quadraticCurveTo(300, 236, g.right(), 258);
    // The straight lower edge at 330 never shows, because the hedge and the lawn are painted over
    // it.
    c.lineTo(g.right(), 330);
    c.lineTo(g.x, 330);
    c.fill();
    // distant trees
    for (const auto& [at, r] : {std::pair{Vec2{300, 250}, 16.0}, {{322, 246}, 20.0}, {{346, 252}, 14.0}})
        fill_disc(c, "#B5DFBF", at, r);
}

static void hedge(Ctx& c, const Rect& g) {
    const auto path = [&](Ctx& c) {
        c.moveTo(g.x - 4, 330);
        c.lineTo(g.x - 4, 272);
        // Each round adds a bump 26 wide. The last one starts at or before the right edge of the
        // glass and ends beyond it, so there is no gap at the side.
        for (double x = g.x - 4; x <= g.right(); x += 26) {
            // This is the height of the control points, which the curve doesn't reach. With 250,
            // the bump peaks at 0.25 * 272 + 0.75 * 250 = 255.5, close to the 256 where the
            // shading starts.
            const double top = 250 + 4 * std::sin(0.7 * x);
            c.bezierCurveTo(x + 2, top, x + 24, top, x + 26, 272);
        }
        // The last bump ends at most 26 beyond the glass, so a corner at 30 keeps the outline from
        // running back.
        c.lineTo(g.right() + 30, 330);
        c.closePath();
    };
    cel(c, path, "#A6D6A4", 256, 330, 1.6);
    // spots of light, and roses
    for (double x = g.x + 8; x < g.right(); x += 26)
        fill_disc(c, "rgba(255,255,255,.35)", {x + 4, 270 + 4 * std::sin(x)}, 4);
    // The roses are 47 apart and the bumps 26, so they sit at different places on the bumps. The
    // cosine varies their height in the same way on each redraw.
    for (double x = g.x + 20; x < g.right(); x += 47) fill_disc(c, PALETTE.rose, {x, 284 + 6 * std::cos(x)}, 2.8);
}

static void striped_lawn(Ctx& c, const Rect& g) {
    c.fillStyle = vertical_gradient(350, GLASS_BOTTOM, {{0, "#CDEBB4"}, {1, "#B2DE9C"}});
    // The lawn starts 4 above the foot of the hedge and so covers its lower outline.
    c.fillRect(g.x, 326, g.w, GLASS_BOTTOM - 326);
    c.fillStyle = "rgba(255,255,255,.14)";
    for (double i = 0; i < 4; i++) {
        // The stripes get narrower and closer with distance: 50 wide and 100 apart at the glass,
        // 30 wide and 86 apart at y = 372. That far end lies behind the pickets, which reach down
        // to 374.
        const double near_x = g.x + 100 * i, far_x = g.x + 86 * i;
        c.beginPath();
        polyline_path(c, {{near_x, GLASS_BOTTOM}, {near_x + 50, GLASS_BOTTOM}, {far_x + 80, 372}, {far_x + 50, 372}});
        c.fill();
    }
}

static void picket_fence(Ctx& c, const Rect& g) {
    soft_shadow(c, 200, 376, 190, 6, 0.12);
    // A picket is 17 wide, which leaves gaps of 2.
    for (double x = g.x + 2; x < g.right(); x += 19) {
        const auto picket = [x](Ctx& c) {
            c.moveTo(x, 374);
            c.lineTo(x, 306);
            // The curve rises halfway to its control point, so the tip is at (306 + 290) / 2 =
            // 298. The fence perches in garden.h have their feet at 297 to 299 and must move along
            // with it.
            c.quadraticCurveTo(x + 8.5, 290, x + 17, 306);
            c.lineTo(x + 17, 374);
            c.closePath();
        };
        cel(c, picket, "#F6DEC4", 298, 374, 1.3);
    }
    // The rails stick out by 4 on both sides, so that their outlined ends lie outside the glass.
    for (const double y : {318.0, 354.0}) cel_box(c, {g.x - 4, y, g.w + 8, 8}, 2, "#EFCDAE", 1.3);
}

static void flowers_at_fence(Ctx& c, const Rect& g) {
    static constexpr Colour BUDS[] = {PALETTE.rose_deep, PALETTE.butter, PALETTE.lilac_deep, "#F7A8B8"};
    int i = 0;
    for (double x = g.x + 14; x < g.right(); x += 32, i++) {
        // The stems start at 384, below the feet of the pickets, so the flowers stand in front of
        // the fence. The bud covers the upper end of the stem.
        line(c, STEM, 2, {{x, 384}, {x, 368}});
        fill_oval(c, BUDS[i % 4], {x, 365}, 4.6, 5.6);
        fill_disc(c, "rgba(255,255,255,.4)", {x - 1.4, 363}, 1.4);
    }
}

// ---- on the lawn

static void stepping_stones(Ctx& c) {
    struct Stone {
        Vec2 at;
        double rx, ry;
    };
    // Stones further down are nearer to the viewer, and therefore larger.
    for (const Stone& stone : {Stone{{170, 430}, 20, 7}, {{150, 470}, 22, 8}, {{176, 516}, 24, 9}}) {
        soft_shadow(c, stone.at.x + 2, stone.at.y + 3, stone.rx, stone.ry, 0.12);
        cel_oval(c, stone.at, stone.rx, stone.ry, "#E9DDE6", 1.2);
    }
}

static void scattered_daisies(Ctx& c) {
    for (int i = 0; i < 22; i++) {
        // The remainders scatter the daisies without random numbers, so a redraw gives the same
        // lawn. For i = 5, x = 30 + 365 % 340 = 55 and y = 392 + 235 % 150 = 477.
        const Vec2 at = {30.0 + 73 * i % 340, 392.0 + 47 * i % 150};
        daisy(c, at, 4, "#fff", PALETTE.butter_deep);
    }
}

static void bird_bath(Ctx& c) {
    const auto pillar = [](Ctx& c) {
        c.moveTo(308, 470);
        c.quadraticCurveTo(314, 450, 312, 420);
        c.lineTo(328, 420);
        c.quadraticCurveTo(326, 450, 332, 470);
        c.closePath();
    };
    const auto bowl = [](Ctx& c) {
        c.moveTo(282, 404);
        c.quadraticCurveTo(320, 444, 358, 404);
        c.closePath();
    };
    soft_shadow(c, 320, 474, 34, 7, 0.2);
    cel(c, pillar, "#E2D8EA", 420, 474, 1.5);
    cel_oval(c, {320, 472}, 22, 6, "#DACFE3", 1.4);
    cel(c, bowl, "#E8DFEE", 404, 424, 1.6);
    // The rim hides the straight upper edge of the bowl. The perches H1 and H2 in garden.h are at
    // this height, y = 404, so the bath can't move without them.
    cel_oval(c, {320, 404}, 40, 8, "#EEE6F2", 1.6);
    // the water
    c.fillStyle = vertical_gradient(399, 410, {{0, "#A9DCF3"}, {1, "#D3EEF9"}});
    fill_oval(c, {320, 405}, 33, 5);
    fill_oval(c, "rgba(255,255,255,.7)", {308, 404}, 8, 1.4);
}

// ---- the tree, and the feeder on its branch

// Draws a cloud of blossom, made of overlapping discs with a common outline.
static void blossom_cloud(Ctx& c, Vec2 at, double r, Colour colour) {
    struct Puff {
        double x, y, r;  // relative to the cloud's centre and radius
    };
    static constexpr Puff PUFFS[] = {{0, 0, 1},           {-0.72, 0.28, 0.62},  {0.72, 0.3, 0.62},
                                     {-0.38, -0.5, 0.6}, {0.4, -0.48, 0.58}, {0, 0.5, 0.6}};
    const auto path = [=](Ctx& c) {
        for (const Puff& puff : PUFFS) {
            // Moves to the start of the arc first; otherwise a line would join each disc to the
            // one before.
            c.moveTo(at.x + r * (puff.x + puff.r), at.y + r * puff.y);
            c.arc(at.x + r * puff.x, at.y + r * puff.y, r * puff.r, 0, TAU);
        }
    };
    // Restores the stroke colour and line width at the end of the function.
    const auto kept = c.scoped_save();
    c.beginPath();
    path(c);
    c.strokeStyle = outline_colour(colour);
    // With the inner half covered by the filling, about 1.6 of this width stays visible.
    c.lineWidth = 3.2;
    c.stroke();
    // The filling covers the inner half of the outline, and all of it where discs overlap.
    shaded_part(c, path, colour, at.y - 1.1 * r, at.y + 0.9 * r, {.outlined = false});
}

static void trunk_and_branches(Ctx& c) {
    constexpr Colour BARK = "#C79A80";
    struct Limb {
        Curve along;
        double start_width, end_width;
        double top, bottom;  // range of y for the shading
    };
    // The last limb repeats the four points of branch_at(), and its widths 15 and 6 are
    // branch_width() at 0 and 1. Change them together, or birds and feeder will no longer meet the
    // painted branch.
    for (const Limb& limb : {Limb{{{70, 476}, {60, 380}, {96, 300}, {84, 214}}, 24, 15, 200, 480},
                             {{{84, 222}, {80, 170}, {66, 140}, {60, 110}}, 15, 8, 100, 230},
                             {{{200, 158}, {214, 134}, {232, 124}, {244, 112}}, 6, 3, 108, 160},
                             // the branch on which birds sit: see branch_at()
                             {{{84, 214}, {150, 166}, {250, 148}, {362, 158}}, 15, 6, 140, 220}}) {
        const auto path = [&](Ctx& c) { tube_path(c, limb.along, limb.start_width, limb.end_width, true); };
        cel(c, path, BARK, limb.top, limb.bottom, 1.7);
    }
}

static void tree(Ctx& c) {
    soft_shadow(c, 74, 474, 34, 7, 0.2);
    trunk_and_branches(c);

    // grass at the foot of the trunk
    for (const auto& [x, angle] :
         {std::pair{52.0, -0.5}, {58.0, -0.15}, {65.0, 0.2}, {72.0, -0.2}, {79.0, 0.15}, {86.0, 0.5}})
        leaf(c, {x, 493}, angle, 20, 8, LEAF);

    int i = 0;
    for (const auto& [at, r] : {std::pair{Vec2{54, 108}, 30.0}, {{118, 126}, 26.0}, {{78, 152}, 20.0},
                                {{178, 128}, 22.0}, {{236, 104}, 20.0}, {{300, 122}, 20.0}, {{360, 132}, 20.0}}) {
        blossom_cloud(c, at, r, i % 2 ? Colour("#F9CDD3") : Colour("#F7BFC8"));
        i++;
    }
    // These points are chosen to lie on the clouds above. If a cloud moves, its flowers have to
    // move, too.
    for (const Vec2 at : {Vec2{40, 104}, {66, 92}, {84, 118}, {110, 116}, {132, 130}, {70, 152}, {170, 122}, {190, 134},
                          {230, 98}, {248, 110}, {290, 114}, {310, 126}, {350, 128}, {368, 140}})
        daisy(c, at, 5.4, "#FFF1F3", PALETTE.rose_deep);
}

static void hanging_feeder(Ctx& c) {
    // The feeder's position follows from `HOOK`, a point on the branch, so it moves with the
    // branch. The distance from `top` to `foot` is 58.
    const double x = HOOK.x, top = FEEDER_TOP, foot = FEEDER_FOOT;
    // the string, and the glass with seeds
    line(c, "#B08A78", 1.6, {HOOK + Vec2{0, 2}, {x, top - 6}});
    cel_box(c, {x - 11, top + 4, 22, foot - top - 10}, 5, "#E8F5FB", 1.4);
    fill_box(c, "#E9C48E", {x - 8, top + 24, 16, foot - top - 32}, 3);
    for (int i = 0; i < 14; i++) {
        // The first remainder is 0 to 10, so x stays within 5 of the middle. The second is less
        // than 58 - 38 = 20, so y stays less than 48 below `top`, inside the filling, which ends
        // at 50.
        const Vec2 seed = {x - 5 + 7 * i % 11, top + 28 + std::fmod(5.0 * i, foot - top - 38)};
        fill_disc(c, "#C99A64", seed, 1.3);
    }
    fill_box(c, "rgba(255,255,255,.6)", {x - 8, top + 11, 3, foot - top - 22}, 1.5);
    // the roof, the perch and the tray
    cel_polygon(c, {{x - 20, top + 8}, {x, top - 8}, {x + 20, top + 8}}, PALETTE.rose_deep, 1.5);
    // The bar reaches 33 to each side. The perches D1 and D2 are 25 from the middle and 1 above
    // its centre line, so the birds' feet are on the bar.
    line(c, "#B08A78", 2.8, {{x - 33, foot - 3}, {x + 33, foot - 3}});
    cel_box(c, {x - 15, foot - 7, 30, 7}, 3, PALETTE.rose, 1.3);
}

// ---- the window box, on whose edge new friends sit

static void tulip_flower(Ctx& c, Vec2 at, Colour colour) {
    const auto [x, y] = at;
    const auto path = [x = x, y = y](Ctx& c) {
        c.moveTo(x - 5, y - 6);
        polyline_path(c, {{x - 5, y - 6}, {x - 2.5, y - 2.5}, {x, y - 7}, {x + 2.5, y - 2.5}, {x + 5, y - 6}});
        c.quadraticCurveTo(x + 6, y + 4, x, y + 4);
        c.quadraticCurveTo(x - 6, y + 4, x - 5, y - 6);
        c.closePath();
    };
    cel(c, path, colour, y - 7, y + 4, 1.1);
}

static void window_box(Ctx& c) {
    static constexpr Colour TULIPS[] = {PALETTE.rose_deep, PALETTE.butter_deep, PALETTE.lilac_deep};
    soft_shadow(c, 200, GLASS_BOTTOM + 2, 190, 6, 0.16);
    int i = 0;
    for (double x = 30; x < 380; x += 17, i++) {
        // The plants repeat in threes: leaning left, upright, leaning right, with heights 24, 27
        // and 30. The upright one bears the flower, which is why the tulip is drawn at exactly 27.
        const double lean = i % 3 - 1, height = 24 + 3 * (i % 3);
        const bool has_flower = i % 3 == 1;
        line(c, STEM, 2, {{x, GLASS_BOTTOM - 12}, {x + 2 * lean, GLASS_BOTTOM - height}});
        // i / 3 counts the groups of three, so i = 1, 4 and 7 get the three colours in turn.
        if (has_flower) tulip_flower(c, {x, GLASS_BOTTOM - 27}, TULIPS[i / 3 % 3]);
        else leaf(c, {x, GLASS_BOTTOM - 13}, 0.4 * lean + 0.2, 15, 6, LEAF);
    }
    // Drawn after the plants to hide the lower ends of their stems. Its upper edge is at 544, just
    // below the feet of the friends at 541.
    cel_box(c, {24, GLASS_BOTTOM - 16, 352, 22}, 5, "#EFA488", 1.6);
    fill_box(c, PALETTE.cream.with_alpha(0.45f), {30, GLASS_BOTTOM - 14, 340, 3}, 1.5);
    c.fillStyle = PALETTE.cream.with_alpha(0.6f);
    for (const double x : {70.0, 140.0, 260.0, 330.0}) heart(c, x, GLASS_BOTTOM - 8, 3.4);
}

// Paints from back to front. The sky, hills, hedge, lawn, fence and its flowers adapt to the width
// of the glass. The rest has fixed places, because the perches in garden.h refer to them. Nothing
// here may depend on the time, since ChatterGame keeps the result as a cached layer.
void draw_garden(Ctx& c, const Rect& glass) {
    spring_sky(c, glass);
    hills(c, glass);
    hedge(c, glass);
    striped_lawn(c, glass);
    picket_fence(c, glass);
    flowers_at_fence(c, glass);
    stepping_stones(c);
    scattered_daisies(c);
    bird_bath(c);
    tree(c);
    hanging_feeder(c);
    window_box(c);
}

// ---- what moves

// Draws petals that fall from the tree. Their positions depend only on the time `t`, so nothing has to be stored.
static void falling_petals(Ctx& c, double t) {
    // The fall is 430 long and ends at y = 540, just above the window box.
    constexpr double TOP = 110, FALL_HEIGHT = GLASS_BOTTOM - 20 - TOP;
    for (int i = 0; i < 7; i++) {
        const double variation = fraction(0.618034 * i + 0.3);  // makes petals fall and sway at different speeds
        // The speed is between 11 and 21 units a second. Petal 0 has a variation of 0.3 and so
        // falls at 14, which takes about 31 seconds.
        const double falls = fraction(0.37 * i) + (11 + 10 * variation) * t / FALL_HEIGHT;  // number of falls so far
        const double progress = fraction(falls);  // progress of the current fall, 0 to 1
        // A petal fades in during the first twelfth of its fall and out during the last. It is
        // invisible when `falls` passes a whole number, which hides the jump to a new x and back
        // to the top.
        const double opacity = std::min({1.0, 12 * progress, 12 * (1 - progress)});
        // A petal falls at a different x each time.
        const double fall_x = 30 + 330 * fraction(0.5698 * i + 0.2887 * std::floor(falls));
        const double x = fall_x + 14 * std::sin((1 + variation) * t + 2 * i);
        const Vec2 at = {x, TOP + FALL_HEIGHT * progress};
        fill_oval(c, Colour("#F7B4C2").with_alpha(float(opacity)), at, 3.8, 2.2, t + i);
    }
}

static void bath_ripple(Ctx& c, const Bird& bird, double t) {
    // A new ring starts 1.2 times a second. The id shifts the phase, so that two bathing birds
    // don't make their rings in step.
    const double progress = fraction(1.2 * t + 0.3 * bird.id);
    const Colour colour = Colour("#fff").with_alpha(float(0.7 * (1 - progress)));
    const Vec2 centre = {bird.at.x + 6 * bird.dir, 406};
    ring(c, colour, 1.3, centre, 6 + 14 * progress, 1.4 + 2.5 * progress);
}

// Runs after the garden and before the birds, so petals and ripples appear behind the birds.
void draw_garden_life(Ctx& c, const ChatterRun& run) {
    falling_petals(c, run.t);
    for (const Bird& bird : run.birds) {
        // The perch can be null, so it has to be checked before its kind is read. The check of
        // `flight` keeps birds in the air from making ripples.
        const bool sits_in_bath = bird.perch && bird.perch->kind == bath && !bird.flight && bird.is_in_garden();
        if (sits_in_bath) bath_ripple(c, bird, run.t);
    }
}

}  // namespace tuft::chatter
