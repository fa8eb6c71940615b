// Draws the furniture of the lounge. Each piece covers its footprint in lounge.h, which the rules use for taps and
// collisions.
#include "art/materials.h"
#include "games/hoover/picture.h"

namespace tuft::hoover {

static constexpr Colour ROSE_CHAIR = PALETTE.rose_deep, ROSE_SEAT = PALETTE.rose, ROSE_LIGHT = "#F9D0CD";
static constexpr Colour ROPE = "#E9CFA8", CARDBOARD = "#E2B07E", HANDRAIL = "#E2A57E", GATE_WHITE = "#FFFAF2";

static void legs(Ctx& c, std::initializer_list<double> xs, double top, double foot) {
    for (const double x : xs) cel_box(c, {x - 4.5, top, 9, foot - top}, 2.5, WOOD, 1.2);
}

// Draws a rounded box with a light stripe near its upper edge.
static void shining_box(Ctx& c, const Rect& box, double r, Colour fill, double line = 1.5) {
    cel_box(c, box, r, fill, line);
    fill_box(c, "rgba(255,255,255,.4)", {box.x + 0.14 * box.w, box.y + 3, 0.72 * box.w, 3}, 1.5);
}

// ---- the sofa ----

static void sofa_pillow(Ctx& c) {
    const auto kept = c.scoped_save();
    c.translate(146, 392);
    c.rotate(0.18);
    cel(c, [](Ctx& c) { pillow_path(c, {-17, -17, 34, 34}); }, PALETTE.butter, -17, 17, 1.5);
    fill_disc(c, outline_colour(PALETTE.butter), {0, 0}, 1.7);
}

static void sofa(Ctx& c, bool is_raised) {
    c.draw_cached(hash_of("hoover sofa", is_raised), [&] {
        const double lower_edge = is_raised ? 447 : 461;
        soft_shadow(c, 97, 472, 92, 7, 0.22);
        if (is_raised) fill_box(c, shadow_colour(0.42), {24, lower_edge - 4, 146, 25}, 3);
        legs(c, {24, 170}, lower_edge - 6, 472);
        // the back
        cel_box(c, {18, 344, 158, 82}, 17, SOFA_BLUE, 1.8);
        for (const double x : {27.0, 98.0}) shining_box(c, {x, 353, 69, 62}, 13, SOFA_LIGHT);
        sofa_pillow(c);
        // the seat
        cel_box(c, {22, 420, 150, lower_edge - 420}, 8, SOFA_SEAT, 1.7);
        for (const double x : {30.0, 97.0}) shining_box(c, {x, 408, 67, 22}, 9, SOFA_LIGHT);
        // the armrests
        for (const double x : {8.0, 160.0}) {
            cel_box(c, {x, 384, 26, lower_edge - 382}, 11, SOFA_BLUE, 1.8);
            shining_box(c, {x - 2, 378, 30, 17}, 8, SOFA_SEAT);
        }
    });
}

// ---- the other seats ----

static void climbing_tree(Ctx& c, double t) {
    const Vec2 hook = {385, 262}, pompom = hook + Vec2{3 * std::sin(1.6 * t), 28};
    c.draw_cached(hash_of("hoover tree"), [&] {
        soft_shadow(c, 356, 471, 42, 6, 0.22);
        // the foot and the post
        cel_box(c, {322, 456, 68, 14}, 6, PALETTE.lilac_deep, 1.7);
        constexpr Rect POST = {350, 256, 13, 204};
        cel_box(c, POST, 4, ROPE, 1.5, [=](Ctx& c) { rope_windings(c, POST, ROPE); });
        // the lower board and the upper one, on which the Fip sits
        shining_box(c, {321, 352, 50, 12}, 6, PALETTE.lilac);
        cel_box(c, {325, 252, 63, 12}, 6, PALETTE.lilac_deep, 1.6);
        shining_box(c, {323, 246, 67, 11}, 5.5, PALETTE.lilac);
    });
    line(c, outline_colour(PALETTE.wall_deep), 1.4, {hook, pompom});
    // Record the pompom again only after it has moved by a quarter of a unit, not in every frame.
    c.draw_cached(hash_of("hoover pompom", snapped(pompom.x, 0.25)), [&] {
        cel_disc(c, pompom + Vec2{0, 6}, 6.5, PALETTE.rose_deep, 1.3);
    });
}

static void armchair(Ctx& c) {
    c.draw_cached(hash_of("hoover armchair"), [&] {
        soft_shadow(c, 345, 645, 56, 8, 0.24);
        legs(c, {308, 382}, 626, 646);
        // the back
        cel_box(c, {303, 512, 84, 96}, 24, ROSE_CHAIR, 1.8);
        shining_box(c, {314, 523, 62, 76}, 17, ROSE_LIGHT);
        // the seat
        cel_box(c, {310, 604, 70, 30}, 7, ROSE_SEAT, 1.7);
        shining_box(c, {312, 591, 66, 22}, 9, ROSE_LIGHT);
        // the armrests
        for (const double x : {292.0, 373.0}) {
            cel_box(c, {x, 570, 25, 66}, 12, ROSE_CHAIR, 1.8);
            shining_box(c, {x - 1.5, 564, 28, 18}, 9, ROSE_SEAT);
        }
    });
}

// Draws the inside of the cardboard box. A Fip in the box is drawn after this, and before box_front().
static void box_back(Ctx& c) {
    c.draw_cached(hash_of("hoover box back"), [&] {
        soft_shadow(c, 74, 715, 56, 8, 0.24);
        cel_polygon(c, {{36, 648}, {112, 648}, {104, 630}, {44, 630}}, mix(CARDBOARD, PALETTE.cream, 0.35), 1.5);
        cel_box(c, {33, 646, 82, 34}, 2, mix(CARDBOARD, INK, 0.3), 1.5);
    });
}

static void box_front(Ctx& c) {
    c.draw_cached(hash_of("hoover box front"), [&] {
        const auto adhesive_tape = [](Ctx& c) { fill_box(c, "rgba(255,246,226,.55)", {66, 664, 16, 54}, 0); };
        cel_box(c, {30, 665, 88, 50}, 3, CARDBOARD, 1.8, adhesive_tape);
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

// ---- the banister and the dock ----

static void banister_post(Ctx& c, Vec2 foot) {
    cel_box(c, {foot.x - 5, foot.y - 34, 10, 35}, 3, PALETTE.cream, 1.5);
    cel_disc(c, foot - Vec2{0, 38}, 6, HANDRAIL, 1.4);
}

// Draws the gate in front of the stairs, from the banister's back post to the right.
static void stair_gate(Ctx& c, Vec2 left_foot) {
    soft_shadow(c, 366, left_foot.y + 1, 76, 4, 0.2);
    for (double x = 305; x < STAIRWELL_END; x += 10) cel_box(c, {x, left_foot.y - 26, 3.6, 25}, 1.6, GATE_WHITE, 1.1);
    for (const double y : {left_foot.y - 29, left_foot.y - 5})
        cel_box(c, {left_foot.x, y, STAIRWELL_END - left_foot.x, 5.5}, 2.7, GATE_WHITE, 1.3);
}

// Draws the banister on the left of the stairs. The handrail runs towards the viewer, and is so low that the player can
// see toys behind it.
static void banister(Ctx& c, bool has_gate) {
    c.draw_cached(hash_of("hoover banister", has_gate), [&] {
        constexpr Vec2 BACK = {291, 740}, FRONT = {291, 812};
        constexpr Vec2 BAR = {-6, -29};  // from the foot of a bar to its upper end
        if (has_gate) stair_gate(c, BACK);
        banister_post(c, {STAIRWELL_END, BACK.y});
        banister_post(c, BACK);
        soft_shadow(c, BACK.x, 778, 8, 38, 0.18);
        for (double y = BACK.y + 13; y < FRONT.y - 4; y += 13) {
            const Vec2 foot = {BACK.x + 3, y};
            line(c, outline_colour(PALETTE.cream), 4.6, {foot, foot + BAR});
            line(c, PALETTE.cream, 2.4, {foot, foot + BAR});
        }
        cel_box(c, {BACK.x - 8, BACK.y - 30, 8, FRONT.y - BACK.y}, 4, HANDRAIL, 1.5);
        banister_post(c, FRONT);
    });
}

// Draws the charging station of the robot. Its lamp blinks unless a robot is charging.
static void charging_dock(Ctx& c, double t, bool is_charging) {
    c.draw_cached(hash_of("hoover dock"), [&] {
        soft_shadow(c, DOCK.x, DOCK.y + 6, 36, 5, 0.2);
        cel_box(c, {DOCK.x - 30, DOCK.y - 4, 60, 11}, 5, PALETTE.cream, 1.5);
        cel_box(c, {DOCK.x - 20, DOCK.y - 44, 40, 42}, 9, PALETTE.lilac_deep, 1.7);
        // a lightning bolt
        cel_polygon(c, {DOCK + Vec2{3, -39}, DOCK + Vec2{-6, -25}, DOCK + Vec2{0, -25},
                        DOCK + Vec2{-3, -13}, DOCK + Vec2{7, -28}, DOCK + Vec2{1, -28}}, PALETTE.butter_deep, 1.1);
    });
    const bool is_lit = is_charging || std::sin(3 * t) > 0;
    fill_disc(c, is_lit ? PALETTE.mint_deep : mix(PALETTE.mint, "#FFFFFF", 0.5), DOCK + Vec2{13, -37}, 2.4);
}

void add_furniture(DepthSorter& things, Ctx& c, double t, const FurnitureState& state) {
    constexpr double BOX_BACK_DEPTH = 652;
    things.add(place_of(Seat::sofa).depth, [&c, state] { sofa(c, state.has_raised_sofa); });
    things.add(place_of(Seat::tree).depth, [&c, t] { climbing_tree(c, t); });
    things.add(place_of(Seat::chair).depth, [&c] { armchair(c); });
    things.add(footprint(Piece::banister).y1, [&c, state] { banister(c, !state.has_open_stairs); });
    things.add(DOCK_DEPTH, [&c, t, state] { charging_dock(c, t, state.is_charging); });
    things.add(BOX_BACK_DEPTH, [&c] { box_back(c); });
    things.add(BOX_FRONT_DEPTH, [&c] { box_front(c); });
}

}  // namespace tuft::hoover
