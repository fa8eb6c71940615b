/*
 * Draws a scratching post, a cat tree and a television. The public painters work out the height of
 * the floor from box.d, then paint from back to front, so that later shapes cover the ends of
 * earlier ones. Still pictures go through state.draw_cached_part under a name, while movement
 * comes from state.t and state.motion, mostly as a canvas transform that is set beforehand. A
 * scoped_save ends such a transform when its variable goes out of scope.
 */
#include "den/art/things/furniture.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour ROPE = "#EDCB8E";

// Draws a pompom on a string that hangs from `anchor`. `x` is the current position of its lower end, which can swing.
static void hanging_pompom(Ctx& c, const DrawState& state, Vec2 anchor, double x, double length, double r) {
    // Only the lower end follows x. The bend stays 2 to the right of the anchor, so the string
    // curves differently as the pompom swings.
    const Vec2 bend = {anchor.x + 2, anchor.y + 0.55 * length}, end = {x, anchor.y + length};
    line(c, mix(INK, CREAM, 0.3), 1.2, {anchor, bend, end});
    const auto kept = c.scoped_save();
    // The centre lies 0.7 r below the string's end, so the pompom, drawn afterwards, hides the
    // last 0.3 r of string. The swing is in this transform, which keeps x out of the cached
    // picture.
    c.translate(x, anchor.y + length + 0.7 * r);
    state.draw_cached_part(c, "pompom", [&](Ctx& c) {
        cel(c, [&](Ctx& c) { scalloped_path(c, {{}, r, r}, 9, 0.12); }, ROSE, -r, r, 1.3);
        white_highlight(c, {-0.3 * r, -0.35 * r}, 0.3 * r, 0.2 * r, 0.5);
    });
}

// Draws a post wound with rope.
static void rope_post(Ctx& c, const Rect& post, double radius, double line_width) {
    cel_box(c, post, radius, ROPE, line_width, [&](Ctx& c) { rope_windings(c, post, ROPE); });
}

// ---- scratching post

void post_scratch(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = "#A9D3EC", DARK_CLOTH = mix(CLOTH, BLUE, 0.6);
    const double top = -96, foot = -box.d / 2 - 1;
    state.draw_cached_part(c, "foot", [&](Ctx& c) {
        const double half_width = box.w / 2 - 6;
        // The plate is 6 thick. Its side is shaded down to plate.at.y + 18, the lowest point of
        // the bottom oval: 6 for the thickness plus its radius of 12.
        const Oval plate = {{0, foot + 1}, half_width, 12}, plate_bottom = {plate.at + Vec2{0, 6}, half_width, 12};
        soft_shadow(c, 0, -10, half_width + 5, 9, 0.2);
        cel(c, [&](Ctx& c) { cylinder_side_path(c, plate, plate_bottom); }, DARK_CLOTH, plate.at.y, plate.at.y + 18);
        cel_oval(c, plate.at, plate.rx, plate.ry, CLOTH, 1.6, 0, [&](Ctx& c) {
            white_highlight(c, plate.at - Vec2{8, 5}, 9, 2.4);
        });
        // The post's shadow belongs to the foot, so it stays still when the post shakes.
        fill_oval(c, shadow_colour(0.2), {2, foot + 1.5}, 12, 4.5);
    });

    const auto kept = c.scoped_save();
    // Everything from here on shakes together: post, scratches and pompom. The foot is already
    // drawn and keeps its place.
    c.translate(1.6 * state.motion.shake * std::sin(30 * state.t), 0);
    state.draw_cached_part(c, "post", [&](Ctx& c) {
        rope_post(c, {-8, top, 16, foot - top + 2}, 3, 1.7);
        cel_oval(c, {0, top + 4}, 20, 8, DARK_CLOTH);
        cel_oval(c, {0, top - 1}, 20, 8, CLOTH, 1.6, 0, [&](Ctx& c) { white_highlight(c, {-6, top - 4}, 7, 1.8); });
    });
    if (state.in_use) {  // scratches
        // The scratches start at x = -5, -1 and 3, and lean 2 to the right, which keeps them on
        // the post between -8 and 8. The 4. makes the sums doubles, because braces do not accept a
        // variable int as a double.
        for (int i = 0; i < 3; i++) line(c, white(0.85), 1.5, {{-5 + 4. * i, -48}, {-3 + 4. * i, -34}});
    }
    // The gained time is added to the phase, so it moves the swing ahead without widening it: x
    // stays between 11 and 21.
    const double pompom_x = 16 + 5 * std::sin(2.2 * state.t + 6 * state.motion.time_gained);
    hanging_pompom(c, state, {15, top + 6}, pompom_x, 24, 5.4);
}

// ---- cat tree: three shelves, the lowest on the floor, on two posts

// Draws a round shelf. `top` is its upper side.
static void plush_shelf(Ctx& c, const Oval& top, double thickness) {
    const Oval bottom = {top.at + Vec2{0, thickness}, top.rx, top.ry};
    const auto edge = [&](Ctx& c) { cylinder_side_path(c, top, bottom); };
    // The shading ends at the lowest point of the lower oval, which is top.ry + thickness below
    // the centre of the upper one.
    cel(c, edge, VIOLET, top.at.y, top.at.y + top.ry + thickness);
    cel_oval(c, top.at, top.rx, top.ry, "#C3AADB", 1.6, 0, [&](Ctx& c) {
        white_highlight(c, top.at - Vec2{0.3 * top.rx, 0.4 * top.ry}, 0.35 * top.rx, 0.2 * top.ry);
    });
}

void cat_tree(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = -box.d / 2 + 2, top = -101;
    state.draw_cached_part(c, "tree", [&](Ctx& c) {
        const auto post = [&](double x, double width, double from, double to) {
            rope_post(c, {x - width / 2, from, width, to - from}, 2.5, 1.6);
        };
        const double half_width = box.w / 2 - 3;
        soft_shadow(c, 0, -10, half_width + 4, 9, 0.2);
        // The floor shelf comes first so that the posts stand on it. The upper shelves come after
        // the posts and hide their top ends: the left post starts at -95, behind the edge of the
        // shelf at -101. The right post ends 2 lower than the left one, so it seems to stand
        // further forward.
        plush_shelf(c, {{0, foot}, half_width, 11}, 6);
        post(-11, 11, top + 6, foot + 1);
        post(11, 10, -55, foot + 3);
        plush_shelf(c, {{9, -58}, 18, 6.5}, 4);
        plush_shelf(c, {{0, top}, 25, 8.5}, 5);
        // a label with a paw print
        cel_box(c, {-9, top + 8, 9, 7}, 2, CREAM, 1.1);
        paw_print(c, {-4.5, top + 11.4}, 2.6, PALETTE.rose_deep);
    });
    // The string ends at y = -76 and the pompom reaches down to about -68, just above the back of
    // the middle shelf at -64.5.
    hanging_pompom(c, state, {19, top + 9}, 20 + 4 * std::sin(2 * state.t), 16, 4.6);
    state.draw_sitter(c);
}

// ---- television that shows a bird

static void landscape_on_screen(Ctx& c, const Rect& screen, double foot) {
    c.fillStyle = vertical_gradient(screen.y, screen.bottom(), {{0, "#9BD3F0"}, {1, "#E6F6EA"}});
    fill_box(c, screen, 5);
    // Clips to the box just filled, which is still the current path. The hills need this: the left
    // one reaches x = -26, but the screen starts at -18. Nothing here lifts the clip, so
    // television_set draws the landscape last.
    c.clip();
    fill_disc(c, "#FFFFFF", {-12, foot - 42}, 3);
    fill_disc(c, "#FFFFFF", {-8, foot - 42.5}, 3.8);
    fill_oval(c, "#A8D8A8", {-10, foot - 23}, 16, 5.5);
    fill_oval(c, "#BFE3A8", {8, foot - 22}, 12, 5);
}

// Draws the set and the landscape on its screen.
static void television_set(Ctx& c, double foot, const Rect& screen) {
    constexpr Colour CASE = "#9A6AA0", DARK_CASE = mix(CASE, INK, 0.45);
    soft_shadow(c, 0, foot, 23, 6, 0.2);
    for (const double side : {-1.0, 1.0})  // the legs
        cel_polygon(c, {{13 * side, foot - 14}, {17 * side, foot - 14}, {19 * side, foot}, {15.5 * side, foot}},
                    "#C98A6A", 1.4);
    // This base covers the tops of the legs, as the case below covers the lower ends of the
    // antennas.
    cel_box(c, {-22, foot - 20, 44, 7}, 3, "#E2A57E", 1.6);
    for (const double side : {-1.0, 1.0}) {
        const Vec2 antenna_foot = {side * 3, foot - 53}, antenna_tip = {side * 12, foot - 66};
        line(c, outline_colour(CASE), 1.7, {antenna_foot, antenna_tip});
        cel_disc(c, {antenna_tip.x, foot - 66.5}, 2.2, BUTTER, 1.1);
    }
    cel_box(c, {-23, foot - 53, 46, 34}, 9, CASE, 1.7);
    fill_box(c, DARK_CASE, {screen.x - 1.6, screen.y - 1.6, screen.w + 3.2, screen.h + 3.2}, 6.5);

    // two knobs above the loudspeaker's slots
    for (const double knob_y : {-42.0, -33.0}) cel_disc(c, {16.5, foot + knob_y}, 2.7, BUTTER, 1.1);
    for (const double slot_y : {-27.0, -24.5})
        line(c, mix(CASE, INK, 0.4), 1.1, {{14.5, foot + slot_y}, {18.5, foot + slot_y}});

    landscape_on_screen(c, screen, foot);
}

// Draws the bird that flies from one side of the screen to the other and back.
static void television_bird(Ctx& c, const DrawState& state, double foot) {
    const double t = state.t, x = -4 + 5.5 * std::sin(1.5 * t);
    // The cosine has the sign of the speed of x, so the bird turns round exactly at the ends of
    // its flight, x = -9.5 and 1.5.
    const bool flies_left = std::cos(1.5 * t) < 0;
    const auto kept = c.scoped_save();
    c.translate(x, foot - 36 + 2 * std::sin(4 * t));
    c.scale(flies_left ? -0.78 : 0.78, 0.78);
    const BirdPose pose = repeating_phase(t, 2.2) < 0.5 ? BirdPose::wings_up : BirdPose::wings_down;
    // The pose goes along as a number because the picture called "bird" differs between the two
    // poses. Place and direction need no such number, as the transform carries them.
    state.draw_cached_part(c, "bird", [&](Ctx& c) { bird(c, {}, pose); }, uint64_t(pose));
}

void tv_birds(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = -box.d / 2 + 6;
    const Rect screen = {-18, foot - 48, 28, 24};
    const auto kept = c.scoped_save();
    // Comes after the save and before the first part, so the set, bird, paw print and glass all
    // move together.
    tremble(c, state, foot);
    state.draw_cached_part(c, "set", [&](Ctx& c) { television_set(c, foot, screen); });
    television_bird(c, state, foot);

    // a paw print where the Fip has just hit the screen; it fades
    const double excited = std::min(1.0, state.motion.excitement);
    if (excited > 0.05) {
        const Vec2 hit = {-4, foot - 36};
        // The ring grows as it fades, from radius 3 at full excitement to almost 10 at 0.05, below
        // which nothing is drawn.
        ring(c, CREAM.with_alpha(float(excited)), 1.6, hit, 3 + 7 * (1 - excited));
        paw_print(c, hit, 4, CREAM.with_alpha(float(0.8 * excited)));
    }

    // Drawn last, so that the reflection lies over the bird and the paw print, as glass in front
    // of them would.
    state.draw_cached_part(c, "glass", [&](Ctx& c) {
        c.fillStyle = white(0.3);  // a reflection
        c.beginPath();
        const double top = screen.y, bottom = screen.bottom();
        polyline_path(c, {{-11, top + 1}, {-5, top + 1}, {-12, bottom - 1}, {-17, bottom - 3}});
        c.fill();
    });
}

}  // namespace tuft::den
