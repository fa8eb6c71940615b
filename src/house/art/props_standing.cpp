// Lamps, small furniture, and things that hang or lean on something.
#include "house/art/internal/props.h"

namespace tuft::house::props {

void bookcase(Ctx& c, const PropLook& look) {
    constexpr Colour PAINTS[] = {WOOD, PALETTE.cream, "#B9D9C6", "#F2D1C4"};
    const Colour paint = look.choose(PAINTS);
    soft_shadow(c, 1, -1, 22, 4.4, 0.2);
    carton(c, {-18, -29, 36, 29}, 6, paint);
    // The two recesses span −27 to −15.5 and −14 to −2.5. The strip of 1.5 left between them is
    // the middle shelf.
    for (const double y : {-27.0, -14.0}) fill_box(c, mix(paint, INK, 0.5), {-15.5, y, 31, 11.5}, 1);  // the inside

    // The books stand 0.1 above the lower edge of each recess. With 11.5 units of room, their
    // heights of 10.8 and 10.5 just fit; taller books would stick out over the frame.
    const Vec2 upper_shelf{-14.6, -15.6}, lower_shelf{-14.6, -2.6};
    const StandingBooks lower_books{.height = 10.5, .width = 1.45};
    standing_books(c, upper_shelf,
                   {look.accent(0), look.accent(1), look.accent(3), look.accent(2), look.accent(4), look.accent(0)},
                   {.height = 10.8, .width = 1.45, .last_leans = true});
    if (look.variant < 0.5) {  // three books and a plant
        standing_books(c, lower_shelf, {look.accent(2), look.accent(4), look.accent(1)}, lower_books);
        for (const double angle : {-0.7, 0.0, 0.7}) leaf(c, {8.5, -6.5}, angle, 6.5, 4.5, LEAF);
        pot(c, {8.5, -2.6}, 8, 5.5, TERRACOTTA);
    } else {  // five standing books and two lying ones
        standing_books(c, lower_shelf,
                       {look.accent(4), look.accent(2), look.accent(0), look.accent(1), look.accent(3)}, lower_books);
        // The lower book covers −5.4 to −2.4 and the upper one −8.3 to −5.3. The overlap of 0.1
        // leaves no gap between them.
        for (int i = 0; i < 2; i++) outlined_box(c, {7, -5.4 - 2.9 * i, 8, 3}, 0.8, look.accent(i + 2), 0.9);
    }
}

// Paints a shoe whose toe points to the right if `dir` is 1, and to the left if it is −1.
static void shoe(Ctx& c, Vec2 at, int dir, Colour colour) {
    const auto shoe_path = [](Ctx& c) {
        c.moveTo(-5, -5.2);
        c.lineTo(-0.5, -5.4);
        c.quadraticCurveTo(1, -3.6, 3.5, -3.2);
        c.quadraticCurveTo(5.8, -2.4, 5.4, 0);
        c.lineTo(-5, 0);
        c.closePath();
    };
    // shoe_rack() calls this four times on the same canvas, so the move and the mirroring must not
    // outlast one shoe.
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(dir, 1);
    cel(c, shoe_path, colour, -5.4, 0, 1.1);
    line(c, "#FFFFFF", 1.2, {{-4.4, -0.5}, {4.6, -0.5}});
}

void shoe_rack(Ctx& c, const PropLook& look) {
    soft_shadow(c, 1, -1, 20, 4.2, 0.22);
    for (const double y : {-18.0, -7.0}) {
        cel_box(c, {-17, y - 1.5, 34, 3.4}, 1.5, WOOD_LIGHT, 1.2);
        const bool is_upper_row = y < -10;
        for (const int side : {-1, 1}) {
            // The upper row gets accents 0 and 2, the lower row 2 and 4. The added 1 or 3 also
            // keeps the index from becoming negative when side is −1.
            const Colour colour = look.accent(side + (is_upper_row ? 1 : 3));
            // The toes point outwards. The −1 makes up for the shoe's own shape, which reaches
            // further towards the toe on one side: the origins are at −8.4 and 6.4.
            shoe(c, {7.4 * side - 1, y - 1.5}, side, colour);
        }
    }
    // The posts come last and cover the ends of both boards, which reach to −17 and 17.
    for (const double x : {-18.5, 15.5}) cel_box(c, {x, -22, 3, 22}, 1.3, WOOD_DARK, 1.2);
}

void beanbag(Ctx& c, const PropLook& look) {
    constexpr Colour CLOTHS[] = {PALETTE.rose, "#CDB3E3", PALETTE.mint_deep, "#F5BE55"};
    const Colour cloth = look.choose(CLOTHS);
    const auto bag_path = [](Ctx& c) {
        c.moveTo(-13, 0);
        c.bezierCurveTo(-22, -1, -20, -13, -14, -19);
        c.bezierCurveTo(-10, -24.5, -3, -22, 0, -18.5);
        c.bezierCurveTo(4, -17, 11, -17.5, 15, -12);
        c.bezierCurveTo(20, -6, 18, 0, 12, 0);
        c.closePath();
    };
    const auto dent_and_highlight = [](Ctx& c) {
        fill_oval(c, shadow_colour(0.14), {3, -13}, 11, 4.4, 0.12);
        white_highlight(c, {-10.5, -17.5}, 3.4, 1.8, 0.45, -0.7);
    };
    soft_shadow(c, 1, -1, 20, 4.6, 0.22);
    cel(c, bag_path, cloth, -23, 0, 1.5, dent_and_highlight);
    // the seams
    line(c, outline_colour(cloth, 0.4), 1.2, {{-9, -21}, {-14, -11}, {-9, -1}});
    line(c, outline_colour(cloth, 0.4), 1.2, {{8, -10}, {10, -5}, {6, -1}});
}

void floor_lamp(Ctx& c, const PropLook& look) {
    constexpr Colour SHADES[] = {PALETTE.cream, "#FFE3A6", PALETTE.rose, PALETTE.mint};
    const Colour shade = look.choose(SHADES);
    // A pale shade gets a rose trim and a darker one a plum trim. Only 35 % of that colour is
    // mixed in, so the trim stays related to the shade.
    const Colour trim = mix(shade, luminance(shade) > 0.85 ? PALETTE.rose_deep : PALETTE.plum, 0.35);
    const auto shade_path = [](Ctx& c) {
        c.moveTo(-6.5, -53);
        c.quadraticCurveTo(0, -54.5, 6.5, -53);
        c.lineTo(11.5, -37.5);
        c.quadraticCurveTo(0, -34.2, -11.5, -37.5);
        c.closePath();
    };
    const auto border_and_dots = [&](Ctx& c) {
        // At this height the slanted edge of the shade is about 10.5 from the middle. The border
        // runs on to 12, so it can't stop short of the outline.
        line(c, trim, 1.6, {{-12, -40.5}, {0, -37.4}, {12, -40.5}});
        // The middle dot sits 0.6 lower than the outer two, at −45.4 instead of −46, which follows
        // the sag of the border.
        for (int i = -1; i <= 1; i++) fill_disc(c, trim, {5.4 * i, -46 + 0.6 * (1 - std::abs(i))}, 1.3);
    };
    soft_shadow(c, 1.5, -1, 11, 3.6, 0.22);
    cel_oval(c, {0, -2.4}, 8, 3, BRASS, 1.2);
    rod(c, {0, -3}, {0, -38}, 2, BRASS);
    // The glow is painted over the pole but under the shade, which keeps its own colour. The pole
    // ends at −38, where the shade hides its tip.
    light_spot(c, {0, -37}, 25, 20, "#FFE9A8", 0.75);
    cel_oval(c, {0, -37}, 11, 2.8, "#FFF3C9", 1.1);
    cel(c, shade_path, shade, -54, -35, 1.4, border_and_dots);
}

static void coat_on_stand(Ctx& c, Colour coat) {
    const auto coat_path = [](Ctx& c) {
        c.moveTo(-6, -44);
        c.quadraticCurveTo(-11.5, -42, -12.5, -35);
        c.lineTo(-14, -17);
        c.quadraticCurveTo(-5, -14.5, 3.5, -17);
        c.lineTo(1.5, -37);
        c.quadraticCurveTo(0, -43, -6, -44);
        c.closePath();
    };
    cel(c, coat_path, coat, -44, -16, 1.4);
    line(c, outline_colour(coat, 0.45), 1.2, {{-5.5, -42}, {-5.4, -16}});
    for (const double y : {-35.0, -29.0, -23.0}) fill_disc(c, PALETTE.cream, {-3.4, y}, 1.1);  // buttons
}

static void hat_on_stand(Ctx& c, Colour felt) {
    const auto crown_path = [](Ctx& c) {
        // From PI to TAU the arc runs over the top, and closing the path gives the crown a flat
        // base. It is painted after the brim, whose front stays visible below it.
        c.arc(7, -46.5, 4.2, PI, TAU);
        c.closePath();
    };
    fill_oval(c, felt, {6.8, -47.5}, 4, 3.4);
    cel_oval(c, {7, -46}, 7, 2.2, felt, 1.2);
    cel(c, crown_path, felt, -51, -46, 1.2);
}

void coat_stand(Ctx& c, const PropLook& look) {
    soft_shadow(c, 1.5, -1, 13, 4, 0.22);
    // The middle foot comes last and ends lower, at 0.5 instead of −1, because it points towards
    // the viewer and lies over the other two.
    for (const double x : {-7.5, 7.5, 0.0}) rod(c, {0, -6}, {x, x ? -1.0 : 0.5}, 2, WOOD_DARK);
    rod(c, {0, -4}, {0, -48}, 2.6, WOOD);
    outlined_disc(c, {0, -50}, 2.8, WOOD_LIGHT);
    // The hooks end at (-6, -45) and (7, -45). The coat and the hat have these places written into
    // their own paths, so moving a hook means moving what hangs on it too.
    rod(c, {0, -41}, {-6, -45}, 1.8, WOOD_DARK);
    rod(c, {0, -41}, {7, -45}, 1.8, WOOD_DARK);
    const auto scarf_stripes = [](Ctx& c) {
        for (const double y : {-38.0, -32.0, -26.0}) fill_box(c, PALETTE.cream, {4, y, 7, 2.4}, 0);
    };
    const Rect scarf{5, -42, 5, 21};
    cel_box(c, scarf, 1.6, look.accent(2), 1.1, scarf_stripes);
    coat_on_stand(c, look.accent(0));
    hat_on_stand(c, look.accent(3));
}

void guitar(Ctx& c, const PropLook& look) {
    constexpr Colour BODIES[] = {"#F2B544", PALETTE.rose_deep, PALETTE.sky_deep};
    const Colour body = look.choose(BODIES);
    const auto body_path = [](Ctx& c) {
        c.moveTo(0, -26);
        c.bezierCurveTo(8.5, -26, 7.5, -17, 6, -15);
        c.bezierCurveTo(11.5, -11, 10, 0, 0, 0);
        c.bezierCurveTo(-10, 0, -11.5, -11, -6, -15);
        c.bezierCurveTo(-7.5, -17, -8.5, -26, 0, -26);
        c.closePath();
    };
    soft_shadow(c, 1.5, -1, 11, 3.6, 0.22);
    // Moving before turning puts the pivot at the bottom of the body, so the foot stays put while
    // the neck tips. The turn is 0.2 to the right at the east wall, 0.2 to the left at the west
    // wall, and none elsewhere. The shadow is painted before this and stays level.
    c.translate(0, -1);
    c.rotate(0.2 * look.wall_side);
    // head and neck, with the frets
    cel_box(c, {-3, -52, 6, 7}, 1.8, WOOD_DARK, 1.2);
    // The neck runs down to −18, well below the top of the body at −26, so no gap can show where
    // they meet.
    cel_box(c, {-1.9, -46, 3.8, 28}, 0.8, WOOD_DARK, 1.1);
    // This gives frets at −43, −38.5, −34, −29.5 and −25. The body, painted later, covers the last
    // one.
    for (double y = -43; y < -24; y += 4.5) line(c, mix(WOOD_DARK, PALETTE.cream, 0.6), 0.8, {{-1.5, y}, {1.5, y}});
    // the body, with its sound hole and bridge
    cel(c, body_path, body, -26, 0, 1.5);
    fill_disc(c, mix(body, INK, 0.65), {0, -14.5}, 3);
    // The bridge spans −6.5 to −4.5, and the strings end on it at −6. They are painted after the
    // sound hole because they cross it.
    fill_box(c, mix(body, INK, 0.55), {-4, -6.5, 8, 2}, 1);
    // two strings
    for (const double x : {-0.8, 0.8}) line(c, "rgba(255,255,255,.8)", 0.6, {{x, -46}, {x, -6}});
}

void side_table(Ctx& c, const PropLook& look) {
    soft_shadow(c, 1.5, -1, 12, 3.8, 0.22);
    cel_oval(c, {0, -2.4}, 6.5, 2.4, WOOD_DARK, 1.2);
    cel_box(c, {-1.8, -15, 3.6, 13}, 1.4, WOOD_DARK, 1.2);
    cel_oval(c, {0, -14.6}, 11.5, 4.4, WOOD, 1.3);
    // The same oval again, 1.4 higher and lighter: what still shows of the darker one looks like
    // the edge of the table top.
    cel_oval(c, {0, -16}, 11.5, 4.4, WOOD_LIGHT, 1.3);
    if (look.variant < MAX_LAMP_VARIANT) {  // a lamp
        // The glow comes first, so that the lamp's foot and shade are painted over it.
        light_spot(c, {0, -26}, 18, 15, "#FFE9A8", 0.75);
        cel_oval(c, {0, -18.5}, 3.8, 3, look.accent(1), 1.1);
        cel_polygon(c, {{-4.4, -30.5}, {4.4, -30.5}, {7.4, -22}, {-7.4, -22}}, "#FFE3A6", 1.3);
    } else {  // a book and a mug
        outlined_box(c, {-8.5, -19.6, 10, 3.6}, 1, look.accent(2));
        mug(c, {5.4, -15.4}, look.accent(0), 0.85);
    }
}

void stool(Ctx& c, const PropLook& look) {
    soft_shadow(c, 1.5, -1, 11, 3.6, 0.22);
    // The outer legs spread from 4.5 at the seat to 7 at the floor. The middle one is nearest the
    // viewer and ends 1.5 lower. The seat, painted later, covers all three tops.
    for (const double side : {-1.0, 0.0, 1.0}) rod(c, {4.5 * side, -19}, {7 * side, side ? -1.5 : 0}, 2, WOOD_DARK);
    // The ends of the rung belong to the legs: at −8.5 an outer leg is 6 from the middle, and the
    // rung stops at 5.6. It dips to −5.5 in the middle to meet the front leg.
    line(c, WOOD_DARK, 1.6, {{-5.6, -8.5}, {0, -5.5}, {5.6, -8.5}});
    cel_oval(c, {0, -19.5}, 9.6, 3.8, WOOD_LIGHT, 1.3);
    // the cushion, with a button
    const auto highlight = [](Ctx& c) { white_highlight(c, {-3, -23}, 3, 1); };
    cel_oval(c, {0, -21.8}, 8.6, 3.6, look.accent(0), 1.3, 0, highlight);
    fill_disc(c, outline_colour(look.accent(0), 0.4), {0, -22}, 0.9);
}

static void hung_towel(Ctx& c, const Rect& cloth, Colour colour) {
    const auto stripes = [&](Ctx& c) {
        // The stripes are measured from the lower hem, so they sit alike on towels of any length
        // above 7.2. A towel that ends at −5.5 gets them at −10.1 and −12.7.
        for (const double above_hem : {4.6, 7.2}) {
            fill_box(c, "rgba(255,255,255,.7)", {cloth.x, cloth.bottom() - above_hem, cloth.w, 1.5}, 0);
        }
    };
    cel_box(c, cloth, 1.8, colour, 1.2, stripes);
}

void towel_rail(Ctx& c, const PropLook& look) {
    soft_shadow(c, 1.5, -1, 14, 3.6, 0.22);
    for (const double x : {-10.0, 10.0}) rod(c, {x, -1}, {x, -30}, 1.9, METAL);
    rod(c, {-10, -14}, {10, -14}, 1.7, METAL);
    rod(c, {-11, -29.5}, {11, -29.5}, 1.9, METAL);
    // Each towel begins 1.5 above its rail and covers it, as if hung over it. The upper towel ends
    // at −14.5 and is painted second, so it overlaps the top of this one.
    hung_towel(c, {-3, -15.5, 11, 10}, look.accent(3));
    hung_towel(c, {-8.5, -31, 14, 16.5}, look.accent(1));
}

void wellies(Ctx& c, const PropLook& look) {
    constexpr Colour RUBBER[] = {"#F5BE55", PALETTE.rose_deep, PALETTE.mint_deep, PALETTE.sky_deep};
    const Colour rubber = look.choose(RUBBER), cuff = mix(rubber, PALETTE.cream, 0.5);
    soft_shadow(c, 1.5, -0.5, 14, 3.8, 0.22);
    c.scale(look.direction(), 1);
    // The boot at the back stands 2 units higher and is painted first, so the front one can
    // overlap it.
    rubber_boot(c, {0, -2}, 30, rubber, cuff, {.angle = 0.05, .size = 0.58});
    rubber_boot(c, {-8, 0}, 30, rubber, cuff, {.angle = -0.04, .size = 0.58});
}

static void steaming_mug(Ctx& c, const PropLook& look) {
    // The foot at −18 is just below the upper edge of the top book at −18.4. Accent 4 is the one
    // that the four books don't use.
    mug(c, {-0.5, -18}, look.accent(4), 0.95);
    line(c, "rgba(255,255,255,.8)", 1.2, {{-1, -27}, {1.6, -29}, {-2.2, -31}, {0, -34}});
}

static void reading_glasses(Ctx& c) {
    for (const double x : {-4.2, 3.6}) {
        // The smaller disc on top leaves a ring 1.2 wide as the frame. The lenses reach down to
        // −17.9 and so rest on the top book.
        fill_disc(c, PALETTE.plum, {x, -21.2}, 3.3);
        fill_disc(c, PALETTE.sky, {x, -21.2}, 2.1);
    }
    line(c, PALETTE.plum, 1, {{-1.4, -22}, {0.8, -22}});
}

void book_stack(Ctx& c, const PropLook& look) {
    soft_shadow(c, 1.5, -1, 13, 3.8, 0.22);
    for (int i = 0; i < 4; i++) {
        // The shift is from −2 to 2 and depends only on the variant, so a pile looks the same each
        // time it is painted. A variant of 0.3 gives 1, −2, 0 and 2. As 37 leaves 2 when divided
        // by 5, no two of the four books share a shift.
        const int shift = (37 * i + int(11 * look.variant)) % 5 - 2;  // the books aren't stacked neatly
        // Each book is 1.6 narrower than the one below. The books are 4.8 high but only 4.6 apart,
        // so each covers the upper edge of the last and no gap shows.
        const double w = 18 - 1.6 * i, x = 1.1 * shift - w / 2, y = -4.6 * (i + 1);
        cel_box(c, {x, y, w, 4.8}, 1.2, look.accent(i), 1.2);
        const Rect pages{x + w - 4.2, y + 1.2, 3.6, 2.3};
        fill_box(c, PALETTE.cream, pages, 0.6);
    }
    if (look.variant < 0.5) steaming_mug(c, look);
    else reading_glasses(c);
}

}  // namespace tuft::house::props
