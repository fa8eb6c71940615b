/*
 * Paints two bowls and a lidded tin from back to front, so that later shapes cover earlier ones.
 * Vertical positions start from a foot point derived from box.d, with smaller y higher up, while
 * the sizes are fixed and box.w plays no part. Both bowls hand the shared bowl painter two
 * callbacks, one for the contents and one for the mark on the front. The water bowl also separates
 * its still picture, which is cached, from a ripple drawn afresh on top.
 */
#include "den/art/things/bowls.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour MARK = CREAM.with_alpha(0.9f);  // colour of the picture on the front of a bowl

// Fills the silhouette of a fish that swims to the left. `r` is half its length.
static void fish_silhouette(Ctx& c, Vec2 middle, double r, Colour colour) {
    c.fillStyle = colour;
    c.beginPath();
    c.moveTo(middle.x - r, middle.y);
    // The curve passes only about halfway to its control point, so 1.05 * r gives a body that
    // reaches about 0.55 * r above the middle. The second curve mirrors this below.
    c.quadraticCurveTo(middle.x - 0.3 * r, middle.y - 1.05 * r, middle.x + 0.5 * r, middle.y - 0.1 * r);
    c.lineTo(middle.x + r, middle.y - 0.6 * r);
    c.lineTo(middle.x + r, middle.y + 0.6 * r);
    c.lineTo(middle.x + 0.5 * r, middle.y + 0.1 * r);
    c.quadraticCurveTo(middle.x - 0.3 * r, middle.y + 1.05 * r, middle.x - r, middle.y);
    c.closePath();
    c.fill();
}

// Returns the point on the floor where a bowl stands.
static Vec2 bowl_foot(const Box& box) { return {0, -box.d / 2 + 9}; }

void bowl_food(Ctx& c, const Box& box, const DrawState& state) {
    const Vec2 foot = bowl_foot(box);
    // The contents are placed around (0, 0), whereas the mark adds foot itself. Later pieces
    // overlap earlier ones, so the two at y = -6 lie on top of the heap.
    const auto kibble = [](Ctx& c) {
        constexpr Vec2 PIECES[] = {{-9.5, 0},  {-5, -2.4},  {0.5, -3.4}, {6, -2.6}, {10, 0},
                                   {-6, 1.4}, {6.5, 1.5}, {0.5, 1.8},  {-2, -6},  {3.6, -6}};
        for (const Vec2 piece : PIECES) cel_disc(c, piece, 2.9, "#C0825A", 0.9);
        cel_oval(c, {-5, -5}, 2.9, 2.3, "#E0A276", 0.9, -0.4);
    };
    const auto mark = [&](Ctx& c) {
        if (state.context.options.plain) paw_print(c, foot - Vec2{0, 3.6}, 4.4, MARK);
        else fish_silhouette(c, foot - Vec2{0, 3}, 6, MARK);
    };
    bowl(c, foot, ROSE, kibble, mark);
}

void bowl_water(Ctx& c, const Box& box, const DrawState& state) {
    const Vec2 foot = bowl_foot(box);
    const auto water = [](Ctx& c) {
        fill_oval(c, "#D3EEFA", {0, 0.7}, BOWL.x - 0.8, BOWL.y - 0.6);
        white_highlight(c, {-5, -0.4}, 3.6, 0.8, 0.8);
    };
    const auto mark = [&](Ctx& c) {
        if (state.context.options.plain) {
            paw_print(c, foot - Vec2{0, 3.6}, 4.4, MARK);
            return;
        }
        c.fillStyle = MARK;
        c.beginPath();
        drop_path(c, foot - Vec2{0, 2}, 2.9);
        c.fill();
    };
    // Nothing that depends on state.t may go into this cached part, or its movement could freeze.
    state.draw_cached_part(c, "bowl", [&](Ctx& c) { bowl(c, foot, BLUE, water, mark); });

    // A ripple spreads and fades while the Fip drinks. Otherwise it doesn't move.
    const double spread = state.in_use ? repeating_phase(state.t, 3) : 0.4;
    // While drinking, a spread of 0 gives an opaque ring 3 wide and 0.8 high in radius, and 1
    // gives an invisible one of 12 by 3. At rest, 0.4 gives 6.6 by 1.68.
    const double alpha = state.in_use ? 1 - spread : 0.7;
    ring(c, white(alpha), 1.1, {0, foot.y - 12.7}, 3 + 9 * spread, 0.8 + 2.2 * spread);
}

void treat_tin(Ctx& c, const Box& box, const DrawState&) {
    const double foot = -box.d / 2 + 6;
    soft_shadow(c, 0, foot, 18, 5.5, 0.2);

    // the tin, with dots and a label that shows a fish
    const Oval top = {{0, foot - 25}, 14, 4.6}, bottom = {{0, foot - 2}, 14, 4.6};
    const auto tin = [&](Ctx& c) { cylinder_side_path(c, top, bottom); };
    cel(c, tin, BLUE, top.at.y, foot + 3, 1.6, [&](Ctx& c) {
        for (const Vec2 dot : {Vec2{-11, -17}, {11.5, -16}, {-10.5, -2}, {10, -1.5}})
            fill_disc(c, BUTTER, {dot.x, foot + dot.y}, 1.4);
        cel_oval(c, {0, foot - 8.5}, 9, 6.8, CREAM, 1.1);
        fish_silhouette(c, {0, foot - 8.5}, 5.8, PALETTE.rose_deep);
        // The eye has the label's colour, so it looks like a hole in the fish.
        fill_disc(c, CREAM, {-3, foot - 9.4}, 0.8);
    });

    const Oval lid = {top.at - Vec2{0, 4}, 15.5, 5};
    // The lid's edge ends 0.5 below top.at and is 1.5 wider on each side, so it must follow the
    // tin to cover its upper rim.
    const auto lid_edge = [&](Ctx& c) { cylinder_side_path(c, lid, {lid.at + Vec2{0, 4.5}, 15.5, 5}); };
    cel(c, lid_edge, GOLD, lid.at.y, lid.at.y + 9, 1.5);
    cel_oval(c, lid.at, lid.rx, lid.ry, BUTTER, 1.5, 0, [&](Ctx& c) {
        white_highlight(c, lid.at - Vec2{6, 1.6}, 5, 1.2, 0.6);
    });

    // a biscuit as the lid's knob
    cel_oval(c, lid.at - Vec2{0, 2.6}, 4.6, 3.2, "#E0A276", 1.2);
    for (const Vec2 hole : {Vec2{-1.6, -3.4}, {1.4, -3.6}, {0, -1.8}}) fill_disc(c, "#9A6A52", lid.at + hole, 0.6);
}

}  // namespace tuft::den
