// What stands in the lounge. The rules test taps and bumps against its places in lounge.h: each piece covers its own.
#include "art/materials.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

static constexpr Colour ROSE_CHAIR = PALETTE.rose_deep, ROSE_SEAT = PALETTE.rose, ROSE_LIGHT = "#F9D0CD";
static constexpr Colour CARDBOARD = "#E2B07E";

static void legs(Ctx& c, std::initializer_list<double> xs, double top, double foot) {
    for (const double x : xs) cel_box(c, {x - 4.5, top, 9, foot - top}, 2.5, WOOD, 1.2);
}

static void shining_box(Ctx& c, const Rect& box, double r, Colour fill, double line = 1.5) {
    cel_box(c, box, r, fill, line);
    fill_box(c, "rgba(255,255,255,.4)", {box.x + 0.14 * box.w, box.y + 3, 0.72 * box.w, 3}, 1.5);
}

void paint_sofa(Ctx& c, bool gap) {
    c.draw_cached(hash_of("hoover sofa", gap), [&] {
        const double low = gap ? 447 : 461;
        soft_shadow(c, 97, 472, 92, 7, 0.22);
        if (gap) fill_box(c, shadow_colour(0.42), {24, low - 4, 146, 25}, 3);
        legs(c, {24, 170}, low - 6, 472);
        cel_box(c, {18, 344, 158, 82}, 17, SOFA_BLUE, 1.8);
        for (const double x : {27.0, 98.0}) shining_box(c, {x, 353, 69, 62}, 13, SOFA_LIGHT);
        {
            const auto kept = c.scoped_save();
            c.translate(146, 392);
            c.rotate(0.18);
            cel(c, [](Ctx& c) { pillow_path(c, {-17, -17, 34, 34}); }, PALETTE.butter, -17, 17, 1.5);
            fill_disc(c, outline_colour(PALETTE.butter), {0, 0}, 1.7);
        }
        cel_box(c, {22, 420, 150, low - 420}, 8, SOFA_SEAT, 1.7);
        for (const double x : {30.0, 97.0}) shining_box(c, {x, 408, 67, 22}, 9, SOFA_LIGHT);
        for (const double x : {8.0, 160.0}) {
            cel_box(c, {x, 384, 26, low - 382}, 11, SOFA_BLUE, 1.8);
            shining_box(c, {x - 2, 378, 30, 17}, 8, SOFA_SEAT);
        }
    });
}

void paint_tree(Ctx& c, double t) {
    const Vec2 hook = {385, 262}, pompom = hook + Vec2{3 * std::sin(1.6 * t), 28};
    c.draw_cached(hash_of("hoover tree"), [&] {
        soft_shadow(c, 356, 471, 42, 6, 0.22);
        cel_box(c, {322, 456, 68, 14}, 6, PALETTE.lilac_deep, 1.7);
        cel_box(c, {350, 256, 13, 204}, 4, "#E9CFA8", 1.5, [](Ctx& c) { rope_windings(c, {350, 256, 13, 204}, "#E9CFA8"); });
        shining_box(c, {321, 352, 50, 12}, 6, PALETTE.lilac);
        cel_box(c, {325, 252, 63, 12}, 6, PALETTE.lilac_deep, 1.6);
        shining_box(c, {323, 246, 67, 11}, 5.5, PALETTE.lilac);
    });
    line(c, outline_colour(PALETTE.wall_deep), 1.4, {hook, pompom});
    c.draw_cached(hash_of("hoover pompom", snapped(pompom.x, 0.25)), [&] { cel_disc(c, pompom + Vec2{0, 6}, 6.5, PALETTE.rose_deep, 1.3); });
}

void paint_armchair(Ctx& c) {
    c.draw_cached(hash_of("hoover armchair"), [&] {
        soft_shadow(c, 345, 645, 56, 8, 0.24);
        legs(c, {308, 382}, 626, 646);
        cel_box(c, {303, 512, 84, 96}, 24, ROSE_CHAIR, 1.8);
        shining_box(c, {314, 523, 62, 76}, 17, ROSE_LIGHT);
        cel_box(c, {310, 604, 70, 30}, 7, ROSE_SEAT, 1.7);
        shining_box(c, {312, 591, 66, 22}, 9, ROSE_LIGHT);
        for (const double x : {292.0, 373.0}) {
            cel_box(c, {x, 570, 25, 66}, 12, ROSE_CHAIR, 1.8);
            shining_box(c, {x - 1.5, 564, 28, 18}, 9, ROSE_SEAT);
        }
    });
}

void paint_box_back(Ctx& c) {
    c.draw_cached(hash_of("hoover box back"), [&] {
        soft_shadow(c, 74, 715, 56, 8, 0.24);
        cel_polygon(c, {{36, 648}, {112, 648}, {104, 630}, {44, 630}}, mix(CARDBOARD, PALETTE.cream, 0.35), 1.5);
        cel_box(c, {33, 646, 82, 34}, 2, mix(CARDBOARD, INK, 0.3), 1.5);
    });
}

void paint_box_front(Ctx& c) {
    c.draw_cached(hash_of("hoover box front"), [&] {
        cel_box(c, {30, 665, 88, 50}, 3, CARDBOARD, 1.8, [](Ctx& c) { fill_box(c, "rgba(255,246,226,.55)", {66, 664, 16, 54}, 0); });
        for (const double side : {-1.0, 1.0}) {
            const double hinge = 74 + 44 * side;
            const Colour flap = mix(CARDBOARD, PALETTE.cream, 0.3);
            cel_polygon(c, {{hinge, 664}, {hinge - 3 * side, 648}, {hinge + 15 * side, 658}, {hinge + 17 * side, 675}},
                        flap, 1.5);
        }
        const auto kept = c.scoped_save();
        c.font = "700 10px Fredoka, sans-serif";
        c.textAlign = Align::center;
        c.fillStyle = mix(CARDBOARD, INK, 0.45);
        c.fillText("FRAGILE", 74, 697);
    });
}

// Beside the stairs, seen from its end: the handrail runs toward us, over bars that stand a little to its right. All of it is low, so that toys
// behind it are seen.
void paint_banister(Ctx& c, bool gate) {
    c.draw_cached(hash_of("hoover banister", gate), [&] {
        constexpr Vec2 BACK = {291, 740}, FRONT = {291, 812}, UP = {-6, -29};
        const auto post = [&](Vec2 foot) {
            cel_box(c, {foot.x - 5, foot.y - 34, 10, 35}, 3, PALETTE.cream, 1.5);
            cel_disc(c, foot - Vec2{0, 38}, 6, "#E2A57E", 1.4);
        };
        if (gate) {
            soft_shadow(c, 366, BACK.y + 1, 76, 4, 0.2);
            for (double x = 305; x < STAIRS_END; x += 10) cel_box(c, {x, BACK.y - 26, 3.6, 25}, 1.6, "#FFFAF2", 1.1);
            for (const double y : {BACK.y - 29, BACK.y - 5}) cel_box(c, {BACK.x, y, STAIRS_END - BACK.x, 5.5}, 2.7, "#FFFAF2", 1.3);
        }
        post({STAIRS_END, BACK.y});
        post(BACK);
        soft_shadow(c, BACK.x, 778, 8, 38, 0.18);
        for (double y = BACK.y + 13; y < FRONT.y - 4; y += 13) {
            const Vec2 foot = {BACK.x + 3, y};
            line(c, outline_colour(PALETTE.cream), 4.6, {foot, foot + UP});
            line(c, PALETTE.cream, 2.4, {foot, foot + UP});
        }
        cel_box(c, {BACK.x - 8, BACK.y - 30, 8, FRONT.y - BACK.y}, 4, "#E2A57E", 1.5);
        post(FRONT);
    });
}

void paint_dock(Ctx& c, double t, bool busy) {
    c.draw_cached(hash_of("hoover dock"), [&] {
        soft_shadow(c, DOCK.x, DOCK.y + 6, 36, 5, 0.2);
        cel_box(c, {DOCK.x - 30, DOCK.y - 4, 60, 11}, 5, PALETTE.cream, 1.5);
        cel_box(c, {DOCK.x - 20, DOCK.y - 44, 40, 42}, 9, PALETTE.lilac_deep, 1.7);
        cel_polygon(c, {DOCK + Vec2{3, -39}, DOCK + Vec2{-6, -25}, DOCK + Vec2{0, -25},
                        DOCK + Vec2{-3, -13}, DOCK + Vec2{7, -28}, DOCK + Vec2{1, -28}}, PALETTE.butter_deep, 1.1);
    });
    fill_disc(c, busy || std::sin(3 * t) > 0 ? PALETTE.mint_deep : mix(PALETTE.mint, "#FFFFFF", 0.5), DOCK + Vec2{13, -37}, 2.4);
}

void add_furniture(DepthSorter& things, Ctx& c, double t, const Furnishing& how) {
    things.add(place_of(Seat::sofa).depth, [&c, how] { paint_sofa(c, how.gap); });
    things.add(place_of(Seat::tree).depth, [&c, t] { paint_tree(c, t); });
    things.add(place_of(Seat::chair).depth, [&c] { paint_armchair(c); });
    things.add(FURNITURE[int(Piece::banister)].y1, [&c, how] { paint_banister(c, !how.open_stairs); });
    things.add(DOCK_DEPTH, [&c, t, how] { paint_dock(c, t, how.dock_busy); });
    things.add(652, [&c] { paint_box_back(c); });
    things.add(BOX_FRONT, [&c] { paint_box_front(c); });
}

}  // namespace tuft::hoover
