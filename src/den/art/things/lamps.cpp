#include "den/art/things/lamps.h"

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

static constexpr Colour WARM = "#FFD282";

// Of its full light.
static double burns(const DrawState& state) { return 0.35 + 0.65 * darkness(state.context.sky); }

// ---- a star that snores

static void plump_star(Ctx& c, Vec2 at, double r) {
    const auto corner = [=](int i) {
        const double angle = i * PI / 5 - PI / 2, far = i % 2 ? 0.6 * r : 1.14 * r;
        return at + Vec2{far * std::cos(angle), far * std::sin(angle)};
    };
    for (int i = 0; i <= 10; i++) {
        const Vec2 tip = corner(i), next = (tip + corner(i + 1)) * 0.5;
        i ? c.quadraticCurveTo(tip.x, tip.y, next.x, next.y) : c.moveTo(next.x, next.y);
    }
    c.closePath();
}

void toes_night_light(Ctx& c, const Box& box, const DrawState& state) {
    const double y = floor_y(box), k = burns(state);
    const Vec2 middle = {0, y - 28};
    if (!state.is_icon) light_spot(c, middle, 44, 44, "#FFE496", 0.5 * k);
    state.draw_cached_part(c, "light", [=](Ctx& c) {
        soft_shadow(c, 0, y, 17, 5, 0.2);
        const auto base = [=](Ctx& c) {
            c.moveTo(-14, y);
            c.bezierCurveTo(-14, y - 9, -8, y - 12, 0, y - 12);
            c.bezierCurveTo(8, y - 12, 14, y - 9, 14, y);
            c.quadraticCurveTo(0, y + 4, -14, y);
            c.closePath();
        };
        const auto highlight = [=](Ctx& c) { white_highlight(c, {-6, y - 8}, 3.4, 1.5, 0.45, -0.4); };
        cel(c, base, VIOLET, y - 12, y + 2, 1.6, highlight);
        cel_disc(c, {0, y - 4}, 2.3, CREAM, 1.1);
        cel(c, [=](Ctx& c) { plump_star(c, middle, 22); }, "#FFE595", middle.y - 21, middle.y + 18, 1.7);
        sleeping_face(c, middle, 6);
    });
    c.fillStyle = VIOLET;
    c.textAlign = Align::center;
    const double alpha = c.globalAlpha;
    for (const double later : {0.0, 0.5}) {
        const double q = repeating_phase(state.t + later / 0.45 + 0.8, 0.45);
        c.globalAlpha = alpha * 0.95 * std::sin(q * PI);
        c.font = Font(10 + 6 * q, 700);
        c.fillText("z", 15 + 9 * q, middle.y - 12 - 22 * q);
    }
    c.globalAlpha = alpha;
}

// ---- the moon, in its nightcap

void moon_lamp(Ctx& c, const Box& box, const DrawState& state) {
    const double y = floor_y(box), k = burns(state);
    const Vec2 moon = {1, y - 52};
    if (!state.is_icon) {
        light_spot(c, {0, y - 1}, 32, 10, WARM, 0.35 * k);
        light_spot(c, moon, 40, 40, "#FFE096", 0.5 * k);
    }
    state.draw_cached_part(c, "lamp", [=](Ctx& c) {
        soft_shadow(c, 0, y, 15, 4.6, 0.2);
        cel_oval(c, {0, y - 3}, 13, 5, PINE, 1.5);
        cel_box(c, {-2.2, moon.y + 13, 4.4, y - moon.y - 16}, 2, PINE, 1.4);
        for (const double up : {9.0, 14.0}) cel_oval(c, {0, y - up}, 3.4, 2, mix(PINE, INK, 0.12), 1.1);
        const auto crescent = [=](Ctx& c) {  // open to the right
            c.arc(moon.x, moon.y, 18, 0.3 * PI, 1.66 * PI);
            c.bezierCurveTo(moon.x - 4, moon.y - 8, moon.x - 4, moon.y + 8, moon.x + 10.6, moon.y + 14.6);
            c.closePath();
        };
        cel(c, crescent, "#FFE9A8", moon.y - 18, moon.y + 18, 1.7, [=](Ctx& c) {
            fill_disc(c, "rgba(240,180,80,.35)", moon + Vec2{-12, 9}, 2.6);
            fill_disc(c, "rgba(240,180,80,.35)", moon + Vec2{-1, 14}, 1.8);
        });
        line(c, INK, 1.3, {moon + Vec2{-9, -3}, moon + Vec2{-6.4, 0.6}, moon + Vec2{-3.8, -3}});
        fill_oval(c, BLUSH, moon + Vec2{-9, 3}, 2.4, 1.5);
        line(c, INK, 1.1, {moon + Vec2{-5.6, 4.4}, moon + Vec2{-4, 6}, moon + Vec2{-2, 5}});
        const auto cap = [=](Ctx& c) {
            c.moveTo(moon.x - 13, moon.y - 14);
            c.bezierCurveTo(moon.x - 6, moon.y - 31, moon.x + 16, moon.y - 31, moon.x + 20, moon.y - 9);
            c.bezierCurveTo(moon.x + 14, moon.y - 17, moon.x + 10, moon.y - 17, moon.x + 7, moon.y - 16);
            c.closePath();
        };
        cel(c, cap, BLUE, moon.y - 28, moon.y - 9, 1.5, [=](Ctx& c) {
            for (const double x : {-1.0, 8.0, 16.0}) line(c, "rgba(255,255,255,.7)", 2.2, {{moon.x + x - 2, moon.y - 30}, {moon.x + x + 2, moon.y - 8}});
        });
        auto kept = c.scoped_save();
        c.translate(moon.x - 3, moon.y - 15.5);
        c.rotate(-0.1);
        cel_box(c, {-12, -2.8, 24, 5.6}, 2.8, CREAM, 1.3);
        c.rotate(0.1);
        cel(c, [](Ctx& c) { scalloped_path(c, {{23.5, 8}, 4.2, 4.2}, 8, 0.16); }, CREAM, 4, 12, 1.2);
    });
    const double q = repeating_phase(state.t, 0.4);
    c.fillStyle = Colour("#FFF4C2").with_alpha(float(std::sin(q * PI)));
    star(c, 20 + 5 * q, moon.y - 14 - 14 * q, 3.2);
}

// ---- the desk lamp

void desk_lamp(Ctx& c, const Box& box, const DrawState& state) {
    const double y = floor_y(box) + 1, k = burns(state);
    if (!state.is_icon) light_spot(c, {-11, y - 1}, 28, 9, WARM, 0.5 * k);
    state.draw_cached_part(c, "behind", [=](Ctx& c) {
        soft_shadow(c, 2, y, 20, 5, 0.2);
        cel_oval(c, {6, y - 3}, 13, 5, MINT, 1.6);
        c.beginPath();
        polyline_path(c, {{7, y - 5}, {15, y - 30}, {0, y - 47}});
        stroke_outlined(c, MINT, 3, 1.4);
        cel_disc(c, {15, y - 30}, 3.4, GOLD, 1.3);
    });
    const auto cone = [=](Ctx& c) { polyline_path(c, {{-15, y - 45}, {-31, y + 1}, {8, y + 1}, {3, y - 36}}); c.closePath(); };
    {
        c.fillStyle = vertical_gradient(y - 46, y + 1, {{0, Colour(WARM).with_alpha(float(0.5 * k))}, {1, Colour(WARM).with_alpha(0)}});
        c.beginPath();
        cone(c);
        c.fill();
    }
    state.draw_cached_part(c, "shade", [=](Ctx& c) {
        auto kept = c.scoped_save();
        c.translate(1, y - 50);
        c.rotate(0.55);
        cel_oval(c, {0, 15}, 12, 3.4, "#FFF4C2", 1.3);
        const auto shade = [](Ctx& c) {
            c.moveTo(-5, -3);
            c.quadraticCurveTo(0, -6, 5, -3);
            c.bezierCurveTo(10, 1, 12, 8, 12.5, 14.5);
            c.quadraticCurveTo(0, 10, -12.5, 14.5);
            c.bezierCurveTo(-12, 8, -10, 1, -5, -3);
            c.closePath();
        };
        cel(c, shade, MINT, -5, 15, 1.6);
        for (const double side : {-1.0, 1.0}) {  // ears keep the bulb company
            const auto ear = [=](Ctx& c) { polyline_path(c, {{side * 8.5, 0.5}, {side * 10.5, -7}, {side * 3.5, -4}}); c.closePath(); };
            cel(c, ear, MINT, -7, 1, 1.3);
        }
    });
    state.draw_cached_part(c, "mug", [=](Ctx& c) {
        c.beginPath();
        c.arc(-5.5, y - 4.6, 2.8, -1.5, 1.5);
        stroke_outlined(c, CREAM, 1.3, 0.9);
        cel(c, [=](Ctx& c) { c.roundRect(-16, y - 10, 11, 11, std::array{1.5, 1.5, 4., 4.}); }, CREAM, y - 10, y + 1, 1.4);
        c.fillStyle = PALETTE.rose_deep;
        heart(c, -10.5, y - 6.6, 3);
    });
    const double q = repeating_phase(state.t, 0.6), lean = 1.6 * std::sin(6 * q);
    const Colour steam = Colour("#FFFFFF").with_alpha(float(0.85 * std::sin(PI * q)));
    line(c, steam, 1.5, {{-10, y - 13}, {-8 + lean, y - 17 - 3 * q}, {-12 - lean, y - 19 - 4 * q}, {-10, y - 23 - 6 * q}});
}

// ---- the garden lamp

void garden_lamp(Ctx& c, const Box& box, const DrawState& state) {
    const double y = floor_y(box), k = burns(state), light = y - 52, t = state.t;
    if (!state.is_icon) {
        light_spot(c, {0, light}, 38, 38, "#FFE096", 0.5 * k);
        light_spot(c, {0, y}, 26, 8, WARM, 0.35 * k);
    }
    state.draw_cached_part(c, "post", [=](Ctx& c) {
        soft_shadow(c, 0, y, 15, 4.6, 0.2);
        cel_box(c, {-2.6, light + 10, 5.2, y - light - 12}, 2, VIOLET, 1.4);
        cel_box(c, {-9, y - 5.5, 18, 6.5}, 3, VIOLET, 1.5);
        for (const auto& [x, turned, long_] : {std::tuple{-9.0, -0.5, 9.0}, {-7.0, 0.0, 12.0}, {8.0, 0.1, 11.0}, {10.0, 0.6, 8.0}})
            leaf(c, {x, y + 1}, turned, long_, 4, GREEN);
        blossom(c, {-10, y - 12}, 4, 5, PALETTE.rose, BUTTER);
        blossom(c, {11, y - 10}, 3.4, 5, CREAM, BUTTER, 0.4);
        cel_polygon(c, {{-11, light - 10}, {11, light - 10}, {8.5, light + 12}, {-8.5, light + 12}}, "#FFF0C0", 1.6);
    });
    // a candle that doesn't burn down
    const double f = 0.6 * std::sin(7 * t) + 0.4 * std::sin(11 * t);
    light_spot(c, {0, light + 1}, 11, 12, "#FFC04A", 0.5 + 0.35 * k);
    c.fillStyle = "#F59B3C";
    c.beginPath();
    c.moveTo(-3.6, light + 4);
    c.quadraticCurveTo(-3, light - 1, 0.8 * f, light - 7 - f);
    c.quadraticCurveTo(3, light - 1, 3.6, light + 4);
    c.quadraticCurveTo(0, light + 8, -3.6, light + 4);
    c.fill();
    fill_oval(c, "#FFF4C2", {0, light + 3}, 1.7, 2.6);
    state.draw_cached_part(c, "lantern", [=](Ctx& c) {
        for (const double side : {-1.0, 1.0}) {
            c.beginPath();
            polyline_path(c, {{side * 10.6, light - 10}, {side * 8.3, light + 12}});
            stroke_outlined(c, VIOLET, 1.6, 1);
        }
        cel_box(c, {-10.5, light + 9.5, 21, 5}, 2.2, VIOLET, 1.4);
        const auto roof = [=](Ctx& c) {
            c.moveTo(-15, light - 9);
            c.quadraticCurveTo(-5, light - 13, 0, light - 23);
            c.quadraticCurveTo(5, light - 13, 15, light - 9);
            c.quadraticCurveTo(0, light - 6, -15, light - 9);
            c.closePath();
        };
        cel(c, roof, VIOLET, light - 23, light - 7, 1.6);
        cel_disc(c, {0, light - 24}, 2.8, GOLD, 1.2);
    });
    if (darkness(state.context.sky) < 0.3) return;
    for (const auto& [later, side] : {std::pair{0.0, 1.0}, {2.1, -1.0}}) {  // fireflies
        const Vec2 at = {side * (19 + 5 * std::sin(1.3 * t + later)), light - 4 + 8 * std::cos(1.7 * t + later)};
        const double on = 0.5 + 0.5 * std::sin(3 * t + 2 * later);
        light_spot(c, at, 8, 8, "#DFFF90", 0.7 * on * k);
        fill_disc(c, "#8A9A4E", at, 1.9);
        fill_disc(c, mix("#DFE79A", "#FCFFD0", on), at, 1.3);
    }
}

}  // namespace tuft::den
