#include "den/art/things/furniture.h"

#include "den/art/shapes.h"

namespace tuft::den {

static constexpr Colour ROPE = "#EDCB8E", WOOD = "#E2A57E";

// A pompom on its string, which hangs from `at` and swings to `x`.
static void pompom(Ctx& c, const DrawState& state, Vec2 at, double x, double length, double r) {
    line(c, mix(INK, PALETTE.cream, 0.3), 1.2, {at, {at.x + 2, at.y + 0.55 * length}, {x, at.y + length}});
    const auto kept = c.scoped_save();
    c.translate(x, at.y + length + 0.7 * r);
    state.draw_cached_part(c, "pompom", [&](Ctx& c) {
        cel(c, [&](Ctx& c) { scalloped_path(c, {{}, r, r}, 9, 0.12); }, PALETTE.rose, -r, r, 1.3);
        white_highlight(c, {-0.3 * r, -0.35 * r}, 0.3 * r, 0.2 * r, 0.5);
    });
}

void post_scratch(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CLOTH = "#A9D3EC";
    const double top = -96, foot = -box.d / 2 - 1, half = box.w / 2 - 6;
    state.draw_cached_part(c, "foot", [&](Ctx& c) {
        soft_shadow(c, 0, -10, half + 5, 9, 0.2);
        const Oval plate = {{0, foot + 1}, half, 12};
        cel(c, [&](Ctx& c) { cylinder_side_path(c, plate, {plate.at + Vec2{0, 6}, half, 12}); }, mix(CLOTH, PALETTE.sky_deep, 0.6), plate.at.y, plate.at.y + 18);
        cel_oval(c, plate.at, plate.rx, plate.ry, CLOTH, 1.6, 0, [&](Ctx& c) { white_highlight(c, plate.at - Vec2{8, 5}, 9, 2.4); });
        fill_oval(c, shadow_colour(0.2), {2, foot + 1.5}, 12, 4.5);
    });
    const auto kept = c.scoped_save();
    c.translate(1.6 * state.motion.shake * std::sin(30 * state.t), 0);
    state.draw_cached_part(c, "post", [&](Ctx& c) {
        const Rect post = {-8, top, 16, foot - top + 2};
        cel_box(c, post, 3, ROPE, 1.7, [&](Ctx& c) { rope_windings(c, post, ROPE); });
        cel_oval(c, {0, top + 4}, 20, 8, mix(CLOTH, PALETTE.sky_deep, 0.6));
        cel_oval(c, {0, top - 1}, 20, 8, CLOTH, 1.6, 0, [&](Ctx& c) { white_highlight(c, {-6, top - 4}, 7, 1.8); });
    });
    if (state.in_use)
        for (int i = 0; i < 3; i++) line(c, "rgba(255,255,255,.85)", 1.5, {{-5 + 4. * i, -48}, {-3 + 4. * i, -34}});
    pompom(c, state, {15, top + 6}, 16 + 5 * std::sin(2.2 * state.t + 6 * state.motion.time_gained), 24, 5.4);
}

void cat_tree(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour PLUSH = "#C3AADB", DEEP = PALETTE.lilac_deep;
    const double foot = -box.d / 2 + 2, top = -101;
    state.draw_cached_part(c, "tree", [&](Ctx& c) {
        const auto shelf = [&](Vec2 at, double rx, double ry, double thick) {
            cel(c, [&](Ctx& c) { cylinder_side_path(c, {at, rx, ry}, {at + Vec2{0, thick}, rx, ry}); }, DEEP, at.y, at.y + ry + thick);
            cel_oval(c, at, rx, ry, PLUSH, 1.6, 0, [&](Ctx& c) { white_highlight(c, at - Vec2{0.3 * rx, 0.4 * ry}, 0.35 * rx, 0.2 * ry); });
        };
        const auto post = [&](double x, double w, double from, double to) {
            const Rect r = {x - w / 2, from, w, to - from};
            cel_box(c, r, 2.5, ROPE, 1.6, [&](Ctx& c) { rope_windings(c, r, ROPE); });
        };
        const double half = box.w / 2 - 3;
        soft_shadow(c, 0, -10, half + 4, 9, 0.2);
        shelf({0, foot}, half, 11, 6);
        post(-11, 11, top + 6, foot + 1);
        post(11, 10, -55, foot + 3);
        // A hammock's worth of a house between the posts, for toys that are lost.
        shelf({9, -58}, 18, 6.5, 4);
        shelf({0, top}, 25, 8.5, 5);
        cel_box(c, {-9, top + 8, 9, 7}, 2, PALETTE.cream, 1.1);
        paw_print(c, {-4.5, top + 11.4}, 2.6, PALETTE.rose_deep);
    });
    pompom(c, state, {19, top + 9}, 20 + 4 * std::sin(2 * state.t), 16, 4.6);
    state.draw_sitter(c);
}

void tv_birds(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour CASE = "#9A6AA0";
    const double y = -box.d / 2 + 6, t = state.t, excited = std::min(1.0, state.motion.excitement);
    const Rect screen = {-18, y - 48, 28, 24};
    const auto still = c.scoped_save();
    tremble(c, state, y);
    state.draw_cached_part(c, "set", [&](Ctx& c) {
        soft_shadow(c, 0, y, 23, 6, 0.2);
        for (const double side : {-1.0, 1.0}) cel_polygon(c, {{13 * side, y - 14}, {17 * side, y - 14}, {19 * side, y}, {15.5 * side, y}}, "#C98A6A", 1.4);
        cel_box(c, {-22, y - 20, 44, 7}, 3, WOOD, 1.6);
        for (const double side : {-1.0, 1.0}) {
            line(c, outline_colour(CASE), 1.7, {{side * 3, y - 53}, {side * 12, y - 66}});
            cel_disc(c, {side * 12, y - 66.5}, 2.2, PALETTE.butter, 1.1);
        }
        cel_box(c, {-23, y - 53, 46, 34}, 9, CASE, 1.7);
        fill_box(c, mix(CASE, INK, 0.45), {screen.x - 1.6, screen.y - 1.6, screen.w + 3.2, screen.h + 3.2}, 6.5);
        for (const double knob : {-42.0, -33.0}) cel_disc(c, {16.5, y + knob}, 2.7, PALETTE.butter, 1.1);
        for (const double slot : {-27.0, -24.5}) line(c, mix(CASE, INK, 0.4), 1.1, {{14.5, y + slot}, {18.5, y + slot}});
        c.fillStyle = vertical_gradient(screen.y, screen.bottom(), {{0, "#9BD3F0"}, {1, "#E6F6EA"}});
        fill_box(c, screen, 5);
        c.clip();
        fill_disc(c, "#FFFFFF", {-12, y - 42}, 3);
        fill_disc(c, "#FFFFFF", {-8, y - 42.5}, 3.8);
        fill_oval(c, "#A8D8A8", {-10, y - 23}, 16, 5.5);
        fill_oval(c, "#BFE3A8", {8, y - 22}, 12, 5);
    });
    {
        const auto kept = c.scoped_save();
        const double way = std::sin(1.5 * t), at = -4 + 5.5 * way;
        c.translate(at, y - 36 + 2 * std::sin(4 * t));
        c.scale(std::cos(1.5 * t) < 0 ? -0.78 : 0.78, 0.78);
        const BirdPose pose = repeating_phase(t, 2.2) < 0.5 ? BirdPose::wings_up : BirdPose::wings_down;
        state.draw_cached_part(c, "bird", [&](Ctx& c) { bird(c, {}, pose); }, uint64_t(pose));
    }
    if (excited > 0.05) {  // where a paw hit the glass
        ring(c, PALETTE.cream.with_alpha(float(excited)), 1.6, {-4, y - 36}, 3 + 7 * (1 - excited));
        paw_print(c, {-4, y - 36}, 4, PALETTE.cream.with_alpha(float(0.8 * excited)));
    }
    state.draw_cached_part(c, "glass", [&](Ctx& c) {
        c.fillStyle = "rgba(255,255,255,.3)";
        c.beginPath();
        const double top = screen.y, bottom = screen.bottom();
        polyline_path(c, {{-11, top + 1}, {-5, top + 1}, {-12, bottom - 1}, {-17, bottom - 3}});
        c.fill();
    });
}

}  // namespace tuft::den
