#include "den/art/things/bowls.h"

#include "den/art/shapes.h"

namespace tuft::den {

// A fish that everybody takes for a fish: as a biscuit, on labels, on bowls.
static void little_fish(Ctx& c, Vec2 at, double r, Colour colour) {
    c.fillStyle = colour;
    c.beginPath();
    c.moveTo(at.x - r, at.y);
    c.quadraticCurveTo(at.x - 0.3 * r, at.y - 1.05 * r, at.x + 0.5 * r, at.y - 0.1 * r);
    c.lineTo(at.x + r, at.y - 0.6 * r);
    c.lineTo(at.x + r, at.y + 0.6 * r);
    c.lineTo(at.x + 0.5 * r, at.y + 0.1 * r);
    c.quadraticCurveTo(at.x - 0.3 * r, at.y + 1.05 * r, at.x - r, at.y);
    c.closePath();
    c.fill();
}

static Vec2 foot_of(const Box& box) { return {0, -box.d / 2 + 9}; }

void bowl_food(Ctx& c, const Box& box, const DrawState& state) {
    static constexpr Colour KIBBLE = "#C0825A";
    const Vec2 foot = foot_of(box);
    bowl(c, foot, PALETTE.rose, [](Ctx& c) {
        for (const Vec2 at : {Vec2{-9.5, 0}, {-5, -2.4}, {0.5, -3.4}, {6, -2.6}, {10, 0}, {-6, 1.4}, {6.5, 1.5}, {0.5, 1.8}, {-2, -6}, {3.6, -6}})
            cel_disc(c, at, 2.9, KIBBLE, 0.9);
        cel_oval(c, {-5, -5}, 2.9, 2.3, "#E0A276", 0.9, -0.4);
    }, [&](Ctx& c) {
        if (state.context.options.plain) paw_print(c, foot - Vec2{0, 3.6}, 4.4, "rgba(255,246,236,.9)");
        else little_fish(c, foot - Vec2{0, 3}, 6, "rgba(255,246,236,.9)");
    });
}

void bowl_water(Ctx& c, const Box& box, const DrawState& state) {
    const Vec2 foot = foot_of(box);
    state.draw_cached_part(c, "bowl", [&](Ctx& c) {
        bowl(c, foot, PALETTE.sky_deep, [](Ctx& c) {
            fill_oval(c, "#D3EEFA", {0, 0.7}, BOWL.x - 0.8, BOWL.y - 0.6);
            white_highlight(c, {-5, -0.4}, 3.6, 0.8, 0.8);
        }, [&](Ctx& c) {
            if (state.context.options.plain) return paw_print(c, foot - Vec2{0, 3.6}, 4.4, "rgba(255,246,236,.9)");
            c.fillStyle = "rgba(255,246,236,.9)";  // a drop
            c.beginPath();
            drop_path(c, foot - Vec2{0, 2}, 2.9);
            c.fill();
        });
    });
    const double k = state.in_use ? repeating_phase(state.t, 3) : 0.4, alpha = state.in_use ? 1 - k : 0.7;
    ring(c, Colour(1, 1, 1, float(alpha)), 1.1, {0, foot.y - 12.7}, 3 + 9 * k, 0.8 + 2.2 * k);
}

void treat_tin(Ctx& c, const Box& box, const DrawState&) {
    const double y = -box.d / 2 + 6;
    const Oval top = {{0, y - 25}, 14, 4.6}, bottom = {{0, y - 2}, 14, 4.6};
    soft_shadow(c, 0, y, 18, 5.5, 0.2);
    cel(c, [&](Ctx& c) { cylinder_side_path(c, top, bottom); }, PALETTE.sky_deep, top.at.y, y + 3, 1.6, [&](Ctx& c) {
        for (const Vec2 at : {Vec2{-11, -17}, {11.5, -16}, {-10.5, -2}, {10, -1.5}}) fill_disc(c, PALETTE.butter, {at.x, y + at.y}, 1.4);
        cel_oval(c, {0, y - 8.5}, 9, 6.8, PALETTE.cream, 1.1);
        little_fish(c, {0, y - 8.5}, 5.8, PALETTE.rose_deep);
        fill_disc(c, PALETTE.cream, {-3, y - 9.4}, 0.8);
    });
    const Oval lid = {top.at - Vec2{0, 4}, 15.5, 5};
    cel(c, [&](Ctx& c) { cylinder_side_path(c, lid, {lid.at + Vec2{0, 4.5}, 15.5, 5}); }, PALETTE.butter_deep, lid.at.y, lid.at.y + 9, 1.5);
    cel_oval(c, lid.at, lid.rx, lid.ry, PALETTE.butter, 1.5, 0, [&](Ctx& c) { white_highlight(c, lid.at - Vec2{6, 1.6}, 5, 1.2, 0.6); });
    // A biscuit as its knob. It is not for eating, whatever the Fip thinks.
    cel_oval(c, lid.at - Vec2{0, 2.6}, 4.6, 3.2, "#E0A276", 1.2);
    for (const Vec2 dot : {Vec2{-1.6, -3.4}, {1.4, -3.6}, {0, -1.8}}) fill_disc(c, "#9A6A52", lid.at + dot, 0.6);
}

}  // namespace tuft::den
