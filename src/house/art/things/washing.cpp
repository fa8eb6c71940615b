// Painters of the laundry's and the bathroom's furniture.
#include "art/light.h"
#include "art/props.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

// Each piece of furniture is painted by one function, which gets a drawing context and a view with
// the size, the seed and the options of the piece, and the table at the end makes these functions
// available under their keys. Later strokes cover earlier ones, so every painter works from the
// floor shadow and the far parts towards the near ones. Coordinates have the floor near y = 0, and
// heights are negative. Colours and variations come from seeds or from keyed choices out of one
// shared palette of six, not from a running random generator. The basket and the bath also ask the
// view which half to paint.
static constexpr Colour CLOTHES[] = {"#F4B3B0", "#7CC2E8", "#F5BE55", "#8CCBB0", "#CDB3E3", "#FFF6EC"};
// SHADED_WHITE is for the sides of the basin and the toilet, so that a surface in plain WHITE
// above them stands out.
static constexpr Colour CHROME = "#DAD3E0", SHADED_WHITE = mix(WHITE, PALETTE.sky_deep, 0.1);

// ---- Washing machine and dryer

// Paints a white machine with a round window. `contents` paints the laundry behind the window, around (0, 0). The
// laundry is clipped to the glass, which has a radius of 9.
static void machine(Ctx& c, const PieceView& view, Colour trim, DrawFunctionRef contents) {
    const Rect front = view.front();
    contact_shadow(c, view.floor());
    for (const double x : {front.x + 6, front.right() - 6}) leg(c, {x, 1}, 4, "#8D8196");
    cupboard_body(c, view, WHITE, [&](Ctx& c) {
        const Rect control_panel = {front.x, front.y, front.w, 9};
        fill_box(c, mix(WHITE, trim, 0.45), control_panel, 0);
        line(c, outline_colour(WHITE, 0.3), 1, {{front.x, front.y + 9.4}, {front.right(), front.y + 9.4}});
    });
    const Vec2 dial{front.x + 8, front.y + 5.2};
    cel_disc(c, dial, 2.6, trim, 1);
    cel_box(c, {front.right() - 17, front.y + 3, 11, 4.6}, 1.4, "#5B6B7A", 1);  // a display with a green light
    fill_disc(c, "#A6F0C0", {front.right() - 14, front.y + 5.3}, 1);

    // The ring of radius 12 begins 10.5 below the top of the front, just clear of the control
    // panel, whose lower line is at 9.4.
    const Vec2 window = {0, front.y + 22.5};
    cel_disc(c, window, 12, "#D9D2DF", 1.4);
    cel_disc(c, window, 9, "#9CC7DC", 1.2, [&](Ctx& c) {
        // The shift must end with this callback: whatever cel_disc() still paints afterwards uses
        // the coordinates of the machine. The guard needs a name, because a temporary one would
        // restore the context at once.
        const auto kept = c.scoped_save();
        c.translate(window.x, window.y);
        contents(c);
    });
    // This reflection comes after the laundry, so that it lies on the glass and not behind the
    // clothes.
    line(c, "rgba(255,255,255,.8)", 1.7, {window + Vec2{-5.6, -1}, window + Vec2{-4.8, -5}, window + Vec2{-1, -6}});
}

static void washer(Ctx& c, const PieceView& view) {
    machine(c, view, PALETTE.sky_deep, [&](Ctx& c) {
        // The surface of the water is at 6 - 7 = -1, slightly above the middle of the window. The
        // oval is wider than the glass on purpose: the clip at radius 9 cuts it off, and the water
        // reaches the edge on both sides.
        const Vec2 water{0, 6};
        fill_oval(c, "#6FB6DC", water, 12, 7);
        fill_oval(c, view.choose(CLOTHES, "one"), {-4, 3}, 5, 3.4, 0.4);
        fill_oval(c, view.choose(CLOTHES, "two"), {4, 5}, 5, 3, -0.4);
        for (const Vec2 bubble : {Vec2{-5, -1}, {-1, -2.4}, {3, -1}, {6, -3}})
            fill_disc(c, "rgba(255,255,255,.85)", bubble, 1.7);
    });
}

static void dryer(Ctx& c, const PieceView& view) {
    machine(c, view, PALETTE.butter_deep, [&](Ctx& c) {
        fill_disc(c, "#7D6A88", {0, 0}, 9);
        additive_glow(c, {0, -1}, 9, 9, "#FFC97A", 0.5);
        // Four neighbouring colours of the palette, so no two cloths look the same. If the seed
        // leaves 4, the indices are 4, 5, 0 and 1. The 6 must match the size of CLOTHES.
        for (int i = 0; i < 4; i++) {
            const Colour cloth = CLOTHES[(view.seed_for("clothes") + i) % 6];
            const double angle = 0.5 - 0.4 * i;
            // The cloths step from x = -5 to 5.2, alternate between y = 5 and 3.8, and turn from
            // 0.5 to -0.7 radians, which makes them look tumbled.
            fill_oval(c, cloth, {-5 + 3.4 * i, 5 - 1.2 * (i % 2)}, 4, 3, angle);
        }
    });
}

// ---- Hanging laundry. `top` is the middle of its upper edge.

static void hanging_towel(Ctx& c, Vec2 top, double w, double h, Colour cloth) {
    const double left = top.x - w / 2;
    cel_box(c, {left, top.y, w, h}, 2, cloth, 1.2, [&](Ctx& c) {
        // The positions are shares of the height, so the stripes stay near the hem of short towels
        // too. With h = 27 they begin about 17.8 and 21.1 below the bar.
        for (const double y_share : {0.66, 0.78})  // two stripes near the hem
            fill_box(c, "rgba(255,255,255,.65)", {left, top.y + y_share * h, w, 1.8}, 0);
        fill_box(c, "rgba(255,255,255,.3)", {left, top.y, w, 2.4}, 0);  // the fold over the bar
    });
}

// `x` is the middle of the cuff. The toe points to the right.
static void hanging_sock(Ctx& c, double x, double top, double h, Colour wool) {
    // This only adds the path; cel() fills and outlines it. The sock keeps its width whatever its
    // height, because only the y values depend on `h`.
    const auto outline = [&](Ctx& c) {
        c.moveTo(x - 2.6, top);
        c.lineTo(x + 2.6, top);
        c.lineTo(x + 2.6, top + 0.52 * h);
        c.quadraticCurveTo(x + 6.4, top + 0.6 * h, x + 5, top + 0.8 * h);
        c.quadraticCurveTo(x - 2.6, top + 0.86 * h, x - 2.6, top + 0.56 * h);
        c.closePath();
    };
    // The curve under the foot is lowest at about 0.81 * h, as its control point at 0.86 * h isn't
    // on the curve. The range down to 0.84 * h therefore spans the whole sock.
    cel(c, outline, wool, top, top + 0.84 * h, 1.1, [&](Ctx& c) {
        // The stripe is 6 wide and the cuff 5.2, so it relies on being clipped to the outline.
        const Rect stripe = {x - 3, top + 2.4, 6, 1.8};
        fill_box(c, "rgba(255,255,255,.6)", stripe, 0);
    });
}

// Paints a shirt with a heart on it.
static void hanging_shirt(Ctx& c, Vec2 top, double w, double h, Colour cloth) {
    // Goes clockwise from the left end of the neckline: shoulder, sleeve, armpit, hem, and back up
    // the other side. The neckline dips by 2, half as far as its control point.
    const auto outline = [&](Ctx& c) {
        const double left = top.x - w / 2, right = top.x + w / 2;
        c.moveTo(left + 0.28 * w, top.y);
        c.quadraticCurveTo(top.x, top.y + 4, right - 0.28 * w, top.y);
        c.lineTo(right, top.y + 0.3 * h);
        c.lineTo(right - 0.16 * w, top.y + 0.44 * h);
        c.lineTo(right - 0.18 * w, top.y + h);
        c.lineTo(left + 0.18 * w, top.y + h);
        c.lineTo(left + 0.16 * w, top.y + 0.44 * h);
        c.lineTo(left, top.y + 0.3 * h);
        c.closePath();
    };
    cel(c, outline, cloth, top.y, top.y + h, 1.2, [&](Ctx& c) {
        // heart() takes no colour, so the fill style has to be set before the call.
        c.fillStyle = "rgba(255,255,255,.75)";
        heart(c, top.x, top.y + 0.44 * h, 2.6);
    });
}

// airing() casts a number from 0 to 2 to this type. The values must stay consecutive from 0, and
// another garment also needs a larger divisor there.
enum class Garment : uint8_t { towel, socks, shirt };
static void hanging_garment(Ctx& c, Garment garment, Vec2 top, double w, double h, Colour cloth) {
    // The shadow is one box for all kinds of garment, moved right and down. It comes first, so
    // that the garment leaves only its edges visible.
    fill_box(c, shadow_colour(0.12), {top.x - w / 2 + 2, top.y + 3, w, h}, 2);
    switch (garment) {
        case Garment::towel: return hanging_towel(c, top, w, h, cloth);
        case Garment::socks:
            // For socks, `w` only sets the distance between the two: with a width of 26, the cuffs
            // are about 7 to each side of the middle.
            hanging_sock(c, top.x - 0.27 * w, top.y, h, cloth);
            return hanging_sock(c, top.x + 0.27 * w, top.y, h, cloth);
        case Garment::shirt: return hanging_shirt(c, top, w, h, cloth);
    }
}

// Paints a thin steel bar with an outline.
static void steel_bar(Ctx& c, Vec2 from, Vec2 to, Colour steel) {
    // The wide line leaves an outline of 1 on each side of the narrow one. It is derived from
    // STEEL even if the bar has another colour, so all bars of a rack have the same outline.
    line(c, outline_colour(STEEL), 4, {from, to});
    line(c, steel, 2, {from, to});
}

// Paints a drying rack: a frame with several bars, one behind the other, and laundry on each of them.
static void airing(Ctx& c, const PieceView& view) {
    // A rack that runs north to south has four short bars with one garment each; otherwise it has
    // two long bars with four each.
    const bool is_narrow = view.runs_north_south();
    const double left = -view.w / 2 + 2, right = view.w / 2 - 2, top = -view.h - view.d + 4;
    const int bars = is_narrow ? 4 : 2, garments_per_bar = is_narrow ? 1 : 4;
    // Spreads the bars over the depth. With a depth of 48, four bars are 38 / 3.8 = 10 apart.
    // Garments on such a narrow rack are then 15 high and reach past the next bar, which hides the
    // gaps between the rows.
    const double bar_distance = (view.d - 10) / (bars - 0.2);
    const double garment_space = (right - left - 8) / garments_per_bar;
    const double garment_width = is_narrow ? 26 : garment_space - 3, garment_height = is_narrow ? bar_distance + 5 : 27;
    thin_contact_shadow(c, view.floor());
    for (const double x : {left + 2, right - 2}) steel_bar(c, {x, 0}, {x, top}, STEEL);
    // Goes from the far bar to the near one, because each bar and its laundry must cover the lower
    // ends of the laundry behind.
    for (int bar = 0; bar < bars; bar++) {
        const double y = top + bar * bar_distance;
        steel_bar(c, {left, y}, {right, y}, "#F0ECF3");
        for (int i = 0; i < garments_per_bar; i++) {
            // The seed depends on the bar and the place, so a garment stays the same whenever the
            // rack is painted again.
            const uint64_t seed = hash_of(view.seed_for("washing"), bar, i);
            // About one place in seven stays empty on a wide rack. A narrow one has no gaps, since
            // a gap would leave a whole bar bare.
            const bool is_gap = seed % 7 == 6 && !is_narrow;
            if (is_gap) continue;
            const Vec2 place = {left + 4 + (i + 0.5) * garment_space, y - 2};
            // The remainder picks the colour and the quotient picks the kind, so that the two vary
            // independently. Seed 22 gives colour 4 and 22 / 6 % 3 = 0, a towel.
            hanging_garment(c, Garment(seed / 6 % 3), place, garment_width, garment_height, CLOTHES[seed % 6]);
        }
    }
}

// Paints a clothes rail with five shirts on hangers.
static void drying_rack(Ctx& c, const PieceView& view) {
    constexpr double RAIL_Y = -45;
    const Colour wood = view.wood(WOOD);
    const double left = -view.w / 2 + 4, right = view.w / 2 - 4;
    thin_contact_shadow(c, {-view.w / 2, -26, view.w, 28});
    // The posts end at y = -3, inside the feet, which begin at -5, so no gap shows between them.
    // The rail is painted later and covers the tops of the posts.
    for (const double x : {left, right}) {
        cel_box(c, {x - 7, -5, 14, 5}, 2.4, wood, 1.4);
        cel_box(c, {x - 2, RAIL_Y, 4, 42}, 2, wood, 1.4);
    }
    cel_box(c, {left - 3, RAIL_Y - 2, right - left + 6, 4.4}, 2.2, wood, 1.4);
    for (int i = 0; i < 5; i++) {
        const uint64_t seed = hash_of(view.seed_for("clothes"), i);
        // Five shirts have four spaces between them: the first hangs 10 from the left post and the
        // last 10 from the right one.
        const double x = left + 10 + i * (right - left - 20) / 4;
        line(c, outline_colour(STEEL), 1.3, {{x, RAIL_Y + 1}, {x + 2.4, RAIL_Y + 4}, {x, RAIL_Y + 5.5}});  // the hook
        // Two out of three shirts are short. The same seed picks the colour, and 3 divides 6, so
        // long shirts have colour 0 or 3: seed 9 gives length 30 and colour 3.
        const double length = seed % 3 ? 24 : 30;
        hanging_garment(c, Garment::shirt, {x, RAIL_Y + 5}, 18, length, CLOTHES[seed % 6]);
    }
}

// ---- Laundry baskets

// Paints an oval bundle of cloth with three stripes.
static void folded_towel(Ctx& c, const Oval& towel, double angle, Colour cloth) {
    const auto [at, rx, ry] = towel;
    const auto stripes = [=](Ctx& c) {
        // The uneven shares put two stripes close together on the left and a single one on the
        // right.
        for (const double x_share : {-0.55, -0.34, 0.5}) {
            const double x = at.x + x_share * rx;
            line(c, "rgba(255,255,255,.75)", 1.4, {{x - 1, at.y - ry}, {x + 2, at.y + ry}});
        }
    };
    cel_oval(c, at, rx, ry, cloth, 1.2, angle, stripes);
}

// Paints a sock that hangs over the rim of the basket.
static void stray_sock(Ctx& c, double y, Colour wool) {
    constexpr double X = -4;
    const auto outline = [&](Ctx& c) {
        c.moveTo(X - 3, y - 2);
        c.lineTo(X + 3.4, y - 1.6);
        c.lineTo(X + 3, y + 7);
        c.quadraticCurveTo(X + 8.6, y + 8.6, X + 7.6, y + 12);
        c.quadraticCurveTo(X + 2, y + 14, X - 3, y + 10);
        c.closePath();
    };
    cel(c, outline, wool, y - 2, y + 13, 1.2, [&](Ctx& c) {
        const Rect stripe = {X - 4, y + 0.6, 8, 2};
        fill_box(c, "rgba(255,255,255,.7)", stripe, 0);
    });
}

static void laundry_basket(Ctx& c, const PieceView& view) {
    const uint64_t seed = view.seed_for("laundry");
    // basket() calls this with the oval of its opening, and the towels are sized as shares of it.
    basket(c, view, [&](Ctx& c, const Oval& opening) {
        const auto [at, rx, ry] = opening;
        // The towels just stay inside the opening: this one reaches to -0.32 - 0.66 = -0.98 of its
        // radius, and the other to 0.36 + 0.62 = 0.98. They overlap in the middle, where the right
        // one lies on top.
        const Oval left = {at + Vec2{-0.32 * rx, -0.25 * ry}, 0.66 * rx, 0.66 * ry};
        const Oval right = {at + Vec2{0.36 * rx, 0.02}, 0.62 * rx, 0.62 * ry};
        folded_towel(c, left, -0.16, CLOTHES[seed % 6]);
        folded_towel(c, right, 0.2, CLOTHES[(seed + 2) % 6]);
    });
    // The sock hangs in front of the basket, so it belongs to the front half only. Steps of 2 give
    // the sock and the two towels different colours: 3, 5 and 1 if the seed leaves 3.
    if (view.paints_front() && !view.plain) stray_sock(c, -view.h - 3, CLOTHES[(seed + 4) % 6]);
}

// Paints a high wicker basket with a cloth lid.
static void hamper(Ctx& c, const PieceView& view) {
    constexpr Colour LINEN = "#F3DEC4";
    const Colour cloth = view.choose(CLOTHES, "lining");
    const Drum piece = Drum::of(view);
    // The body rises 8 above the height of the piece and is slightly narrower than its outline,
    // which leaves room for the lid to stick out. The wicker needs the same extra 8 to cover it.
    const Drum body = {.top = {piece.top.at - Vec2{0, 8}, piece.top.rx - 1, piece.top.ry - 1}, .foot = piece.foot};
    contact_shadow(c, piece.foot);
    drum(c, body, LINEN, [&](Ctx& c) {
        if (!view.plain) wicker(c, body.top, view.h + 8, LINEN);
    });

    const Vec2 rim = body.top.at;
    const double rx = piece.top.rx + 0.5, ry = piece.top.ry;
    // The lid is 5 high and overlaps the rim by 1, so no gap shows. Its radius is 1.5 larger than
    // that of the body.
    const Drum lid = {.top = {rim - Vec2{0, 4}, rx, ry}, .foot = {rim + Vec2{0, 1}, rx, ry}};
    drum(c, lid, mix(cloth, INK, 0.07));
    cel_oval(c, lid.top.at, rx, ry, cloth, 1.5, 0, [&](Ctx& c) {
        // The pattern is centred on the top of the lid, 4 above the rim. It covers radii up to 20
        // by 12; a larger lid needs a larger box here.
        weave_pattern(c, {-20, rim.y - 16, 40, 24}, cloth, Weave::dots);
        white_highlight(c, rim + Vec2{-6, -9}, 6, 1.6);
    });
    const Vec2 knob = rim - Vec2{0, 5};
    cel_disc(c, knob, 2.3, BRASS, 1.1);
}

// ---- The bathtub. The human sits in the water, behind the front of the tub.

static constexpr double BATH_RADIUS = 17;  // corner radius of the rim

static void bath_tap(Ctx& c, Vec2 foot) {
    // stroke_outlined() strokes the current path, so the path must be started afresh here, or
    // earlier shapes would be stroked too.
    c.beginPath();
    c.moveTo(foot.x, foot.y);
    c.lineTo(foot.x, foot.y - 7);
    c.quadraticCurveTo(foot.x, foot.y - 11, foot.x + 4, foot.y - 10);
    c.lineTo(foot.x + 5, foot.y - 5);
    stroke_outlined(c, CHROME, 2.8, 1.1);
    cel_disc(c, foot + Vec2{-7, -1}, 2, PALETTE.rose_deep, 0.9);  // the handles for hot and cold water
    cel_disc(c, foot + Vec2{9, -1}, 2, PALETTE.sky_deep, 0.9);
}

static void small_rubber_duck(Ctx& c, Vec2 at) {
    // `at` is the middle of the body. The head, the beak and the eye follow in this order, each
    // over the one before, and the duck looks to the left.
    cel_oval(c, at, 5, 3.6, PALETTE.butter, 1.1);
    cel_disc(c, at + Vec2{-2.6, -4.4}, 3.1, PALETTE.butter, 1.1);
    const Vec2 beak = at + Vec2{-6, -4};
    fill_oval(c, "#EF8F4A", beak, 1.8, 1);
    fill_disc(c, INK, at + Vec2{-3.4, -5}, 0.7);
}

static void bath_water(Ctx& c, const Rect& water) {
    cel_box(c, water, BATH_RADIUS - 5, "#A9D9F0", 1.4, [&](Ctx& c) {
        const Rect shadow_of_rim = {water.x, water.y, water.w, 5};
        fill_box(c, "rgba(74,110,140,.28)", shadow_of_rim, 0);
        for (int i = 0; i < 4; i++) {
            // Scatters the waves without a seed: from left to right their y shares are 0.35, 0.69,
            // 0.52 and 0.35.
            const double x_share = 0.2 + 0.2 * i, y_share = 0.35 + 0.17 * (i * 2 % 3);
            const Vec2 wave = {water.x + x_share * water.w, water.y + y_share * water.h};
            line(c, "rgba(255,255,255,.75)", 1.3, {wave - Vec2{4, 0}, wave - Vec2{0, 2}, wave + Vec2{4, 0}});
        }
    });
}

// Paints the tub with its water, a tap and a rubber duck.
static void back_of_bath(Ctx& c, const PieceView& view, const Rect& rim) {
    const Rect water = rim.expanded(-6);
    contact_shadow(c, view.floor());
    for (const double x : {rim.x + 13, rim.right() - 13}) cel_box(c, {x - 4, -5, 8, 6}, 2.5, BRASS, 1.2);  // the feet
    // The tub is 12 longer than the rim and painted before it, so only a darker band below the rim
    // stays visible.
    const Rect tub = {rim.x, rim.y, rim.w, rim.h + 12};
    cel_box(c, tub, BATH_RADIUS, mix(WHITE, PALETTE.sky_deep, 0.14), 1.7);
    cel_box(c, rim, BATH_RADIUS, WHITE, 1.6);
    bath_water(c, water);

    const double tap_x = view.runs_north_south() ? 0 : rim.x + 0.5 * rim.w;
    bath_tap(c, {tap_x, rim.y + 2});
    const double duck_y_share = view.runs_north_south() ? 0.8 : 0.62;
    if (!view.plain) small_rubber_duck(c, {water.right() - 10, water.y + duck_y_share * water.h});
}

// Paints the side of the tub that faces the viewer, and the rim above it.
static void front_of_bath(Ctx& c, const Rect& rim, Colour enamel) {
    // The feet from back_of_bath() reach from -5 to 1. Ending the front at -3 lets their lower
    // parts show beneath it.
    constexpr double R = BATH_RADIUS, FOOT_Y = -3;
    const double corner_y = rim.bottom() - R, rim_y = rim.bottom() - 0.5;
    // The upper edge follows the rounded near corners of the rim, so that the water and whoever
    // sits in it stay visible above. The sides then curve inwards, and the bottom is shorter by
    // the corner radius at each end.
    const auto outline = [&](Ctx& c) {
        c.moveTo(rim.x, corner_y);
        c.bezierCurveTo(rim.x, corner_y + 0.75 * R, rim.x + 0.4 * R, rim_y, rim.x + R, rim_y);
        c.lineTo(rim.right() - R, rim_y);
        c.bezierCurveTo(rim.right() - 0.4 * R, rim_y, rim.right(), corner_y + 0.75 * R, rim.right(), corner_y);
        c.bezierCurveTo(rim.right() - 0.5, corner_y + 1.2 * R, rim.right() - 5, FOOT_Y, rim.right() - R, FOOT_Y);
        c.lineTo(rim.x + R, FOOT_Y);
        c.bezierCurveTo(rim.x + 5, FOOT_Y, rim.x + 0.5, corner_y + 1.2 * R, rim.x, corner_y);
        c.closePath();
    };
    cel(c, outline, enamel, corner_y, FOOT_Y, 1.6);

    const double rim_middle_y = rim.bottom() - 3;
    // Repeats the near edge of the rim as a thick stroke. The rim of the back half lies behind the
    // bather, so this one has to pass in front.
    c.beginPath();
    c.moveTo(rim.x + 3, corner_y);
    c.quadraticCurveTo(rim.x + 4, rim_middle_y, rim.x + R, rim_middle_y);
    c.lineTo(rim.right() - R, rim_middle_y);
    c.quadraticCurveTo(rim.right() - 4, rim_middle_y, rim.right() - 3, corner_y);
    stroke_outlined(c, "#FFFDFA", 4, 1.3);
}

static void bath(Ctx& c, const PieceView& view) {
    const Rect top = view.top();
    // Both halves get the same rim, because they may be painted in separate passes and must still
    // fit together.
    const Rect rim = {top.x, top.y, top.w, top.h + 1};
    if (view.paints_back()) back_of_bath(c, view, rim);
    if (view.paints_front()) front_of_bath(c, rim, mix(WHITE, view.choose(CLOTHES, "enamel"), 0.3));
}

// ---- Washbasin and toilet

// Paints a washbasin on a pedestal, with a tap and a piece of soap.
static void basin(Ctx& c, const PieceView& view) {
    const Rect top = view.top();
    contact_shadow(c, Oval{{0, -9}, 12, 7});
    cel_polygon(c, {{-6, -24}, {6, -24}, {8.5, 0}, {-8.5, 0}}, SHADED_WHITE, 1.5);
    // The bowl, the water, the tap and the soap are all placed relative to this oval, so they move
    // together if the height of the piece changes. Only the pedestal has fixed coordinates, and
    // the bowl covers its upper end.
    const Oval rim = {{0, top.y + 0.56 * top.h}, view.w / 2, 14};
    drum(c, {.top = rim, .foot = {rim.at + Vec2{0, 10}, 0.72 * rim.rx, 9}}, SHADED_WHITE);
    cel_oval(c, rim.at, rim.rx, rim.ry, WHITE, 1.6);
    cel_oval(c, rim.at + Vec2{0, 1.5}, 13, 8.4, "#A9D9F0", 1.2);
    white_highlight(c, rim.at + Vec2{-4, -1}, 5, 1.6, 0.6);

    c.beginPath();  // the tap
    c.moveTo(0, rim.at.y - 10);
    c.lineTo(0, rim.at.y - 17);
    c.quadraticCurveTo(1, rim.at.y - 20, 4.5, rim.at.y - 18);
    c.lineTo(4.5, rim.at.y - 13);
    stroke_outlined(c, CHROME, 2.8, 1.1);
    const Rect soap = {-15.5, rim.at.y - 9, 8, 4.6};
    cel_box(c, soap, 2.2, view.choose(CLOTHES, "soap"), 1);
}

// Paints a toilet with a closed lid.
static void loo(Ctx& c, const PieceView& view) {
    const Colour lid = mix(view.choose(CLOTHES, "seat"), WHITE, 0.35);
    contact_shadow(c, Oval{{0, -10}, 13, 9});
    cel_box(c, {-15, -51, 30, 24}, 5, mix(WHITE, PALETTE.sky_deep, 0.08), 1.6);  // the cistern with its lid and button
    // Overlaps the cistern by 6 and is wider by 1.5 on each side. The button at y = -50 lies on
    // this lid, so it has to come afterwards.
    cel_box(c, {-16.5, -54, 33, 9}, 4, WHITE, 1.5);
    cel_disc(c, {0, -50}, 2.2, STEEL, 1);
    drum(c, {.top = {{0, -21}, 14, 11}, .foot = {{0, -9}, 9.5, 7}}, SHADED_WHITE);
    // The lid is larger than the bowl's upper oval, 15 by 11.5 against 14 by 11, and hides it
    // completely.
    cel_oval(c, {0, -22}, 15, 11.5, lid, 1.5, 0, [&](Ctx& c) { white_highlight(c, {-5, -28}, 5, 1.6); });
    if (view.plain) return;
    c.fillStyle = mix(lid, "#FFFFFF", 0.6);
    heart(c, 0, -25, 4.4);
}

// The keys differ from the function names in places: "rack" leads to the clothes rail with shirts,
// while the rack with several bars is "airing". The entries with a third value are those whose
// painters ask the view for the front or back half.
static constexpr PiecePainter ALL[] = {
    {"washer", washer},
    {"dryer", dryer},
    {"airing", airing},
    {"rack", drying_rack},
    {"basket", laundry_basket, FOR_FIP},
    {"basket2", hamper},
    {"bath", bath, FOR_HUMAN},
    {"basin", basin},
    {"loo", loo},
};
// The span only points to ALL, which lives as long as the program. constinit guarantees that it is
// set before any code runs, so other static initialisers can already use it.
constinit const std::span<const PiecePainter> LAUNDRY_PAINTERS = ALL;

}  // namespace tuft::house
