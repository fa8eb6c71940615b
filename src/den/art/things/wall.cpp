#include "den/art/things/wall.h"

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"
#include "figures/fip.h"

namespace tuft::den {

static constexpr Colour RED = "#EC5F64";

// ---- on hooks

void feather_collar(Ctx& c, const Box&, const DrawState& state) {
    constexpr Colour PLUMES[] = {BLUE, BUTTER, CORAL, GREEN, VIOLET};
    const Vec2 middle{0, 37};
    state.draw_cached_part(c, "hook", [](Ctx& c) { hook(c, 3); });
    swinging(c, {0, 17}, 0.05 * std::sin(1.3 * state.t), [&] {
        c.translate(0, -17);
        for (const int i : {0, 4, 1, 3, 2}) {
            auto plume = c.scoped_save();
            const double angle = 0.5 * (i - 2);
            c.translate(middle.x + 16 * std::sin(angle), middle.y + 18 * std::cos(angle));
            c.rotate(PI - 0.85 * angle + 0.08 * std::sin(2 * state.t + i));
            state.draw_cached_part(c, "plume", [&](Ctx& c) { feather(c, {0, 0}, 0, 22, PLUMES[i]); }, hash_of(i));
        }
        state.draw_cached_part(c, "collar", [=](Ctx& c) {
            c.beginPath();
            c.ellipse(middle.x, middle.y, 16, 19, 0, 0, TAU);
            stroke_outlined(c, CORAL, 5.4, 1.5);
            c.beginPath();
            c.ellipse(middle.x, middle.y, 16, 19, 0, 1.1 * PI, 1.5 * PI);
            c.strokeStyle = "rgba(255,255,255,.6)";
            c.lineWidth = 1.6;
            c.stroke();
            for (int i = 0; i < 8; i++) fill_disc(c, CREAM, middle + Vec2{16 * std::sin(0.5 * i - 1.75), 19 * std::cos(0.5 * i - 1.75)}, 1.3);
            cel_disc(c, middle + Vec2{0, 21}, 5.8, GOLD, 1.5);
            line(c, outline_colour(GOLD), 1.3, {middle + Vec2{-3.6, 21.6}, middle + Vec2{3.6, 21.6}});
            fill_disc(c, outline_colour(GOLD), middle + Vec2{0, 23.6}, 1.2);
        });
    });
}

void chef_hat_hook(Ctx& c, const Box&, const DrawState& state) {
    state.draw_cached_part(c, "hook", [](Ctx& c) { hook(c, 3); });
    swinging(c, {0, 18}, 0.04 * std::sin(1.2 * state.t), [&] {
        c.translate(0, -18);
        state.draw_cached_part(c, "hat", [](Ctx& c) {
            const auto puff = [](Ctx& c) {
                c.moveTo(-15, 54);
                c.bezierCurveTo(-18, 46, -29, 44, -26, 33);
                c.bezierCurveTo(-25, 23, -16, 23, -13, 26);
                c.bezierCurveTo(-11, 13, 11, 13, 13, 26);
                c.bezierCurveTo(16, 23, 25, 23, 26, 33);
                c.bezierCurveTo(29, 44, 18, 46, 15, 54);
                c.closePath();
            };
            auto kept = c.scoped_save();
            c.translate(2.5, 4);
            c.fillStyle = shadow_colour(0.12);
            c.beginPath();
            puff(c);
            c.fill();
            c.translate(-2.5, -4);
            cel(c, puff, "#FFFFFF", 16, 56, 1.7, [](Ctx& c) {
                for (const double x : {-7.0, 0.5, 8.0}) line(c, "rgba(170,140,165,.6)", 1.4, {{x, 56}, {1.2 * x, 44}, {1.5 * x, 35}});
            });
            cel_box(c, {-17, 52, 34, 14}, 4, "#FFFFFF", 1.6, [](Ctx& c) {
                for (int i = 0; i < 9; i++) fill_box(c, CORAL, {-17 + 4. * i, 58, 2.2, 9}, 0);
                fill_box(c, CORAL, {-17, 56.4, 34, 2}, 0);
            });
            // it is a small chef's
            for (const double side : {-1.0, 1.0}) cel_polygon(c, {{side * 6, 20.5}, {side * 13.5, 10}, {side * 16.5, 24.5}}, "#FFFFFF", 1.5);
            for (const double side : {-1.0, 1.0}) cel_polygon(c, {{side * 9.4, 20}, {side * 12.8, 14.6}, {side * 14.2, 22}}, ROSE, 0.7);
            paw_print(c, {0, 41}, 5.4, ROSE);
        });
    });
}

void friendship_ribbon(Ctx& c, const Box&, const DrawState& state) {
    state.draw_cached_part(c, "hook", [](Ctx& c) { hook(c, -2); });
    swinging(c, {0, 13}, 0.06 * std::sin(1.2 * state.t), [&] {
        c.translate(0, -13);
        state.draw_cached_part(c, "rosette", [](Ctx& c) {
            const Vec2 middle{0, 33};
            fill_disc(c, shadow_colour(0.12), middle + Vec2{2.5, 4}, 21);
            for (const double side : {-1.0, 1.0}) {
                auto tail = c.scoped_save();
                c.translate(side * 6, 46);
                c.rotate(-0.16 * side);
                const auto sheen = [](Ctx& c) { line(c, "rgba(255,255,255,.55)", 1.6, {{0, 0}, {0, 34}}); };
                cel_polygon(c, {{-5.5, 0}, {5.5, 0}, {6.5, 33}, {0, 27}, {-6.5, 33}}, side < 0 ? CORAL : PALETTE.mint_deep, 1.5, sheen);
            }
            cel(c, [=](Ctx& c) { scalloped_path(c, {middle, 20, 20}, 16, 0.13); }, CORAL, middle.y - 20, middle.y + 20, 1.6, [=](Ctx& c) {
                for (int i = 0; i < 16; i++) line(c, "rgba(140,50,60,.28)", 1.1, {middle, middle + Vec2{std::cos(i * TAU / 16), std::sin(i * TAU / 16)} * 20});
            });
            cel_disc(c, middle, 14.4, MINT, 1.4);
            cel_disc(c, middle, 11, CREAM, 1.2);
            paw_print(c, middle + Vec2{-4.6, -0.5}, 4.4, "#A193AE", -0.3);  // one of each side of the fence
            paw_print(c, middle + Vec2{4.6, -0.5}, 4.4, "#F2A65A", 0.3);
            c.fillStyle = PALETTE.rose_deep;
            heart(c, 0, middle.y + 4.4, 3);
        });
    });
}

// ---- framed

// The Fip and the friend from next door: black, or grey where the Fip itself is black.
void neighbour_portrait(Ctx& c, const Box&, const DrawState& state) {
    constexpr int MIDNIGHT = 8, GREY = 4;
    framed_picture(c, {-25, 13, 50, 44}, PALETTE.mint_deep, [&](Ctx& c, const Rect& r) {
        c.fillStyle = vertical_gradient(r.y, 0, {{0, "#F9C3A0"}, {1, "#F3DDE9"}});
        c.fillRect(r.x, r.y, r.w, r.h);
        fill_disc(c, "#FFE9A8", {0, -17}, 9);
        if (state.context.save.fip) {
            FipLook friend_ = *state.context.save.fip;
            friend_.base_colour = friend_.base_colour == MIDNIGHT ? GREY : MIDNIGHT;
            friend_.pattern = Pattern::tuxedo;
            friend_.mark_colour = 0;
            friend_.second_mark_colour = 0;
            friend_.accessory = Accessory::none;
            friend_.collar = 0;
            draw_fip(c, {.look = *state.context.save.fip, .x = -8.5, .y = -6, .scale = 0.4, .pose = FipPose::sit, .happy = true, .shadow = false});
            draw_fip(c, {.look = friend_, .x = 9, .y = -6, .scale = 0.4, .pose = FipPose::sit, .dir = -1, .happy = true, .shadow = false});
        }
        for (double x = r.x + 1; x < r.right(); x += 7.2) cel_polygon(c, {{x, 3}, {x, -5.5}, {x + 3, -8}, {x + 6, -5.5}, {x + 6, 3}}, PINE, 1);
        c.fillStyle = CORAL;
        heart(c, 0, r.y + 3, 3.4);
    });
}

void rain_window(Ctx& c, const Box& box, const DrawState& state) {
    constexpr Colour FRAME = "#9CC7E6";
    const double half = box.w / 2, t = state.t;
    const Rect glass{-half + 6, 7, box.w - 12, 66};
    state.draw_cached_part(c, "frame", [=](Ctx& c) {
        auto kept = c.scoped_save();
        fill_box(c, shadow_colour(0.12), {-half + 3, 6, box.w, 82}, 8);
        cel_box(c, {-half, 1, box.w, 78}, 9, FRAME, 1.7);
        c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#8FA9C6"}, {1, "#CBDCE8"}});
        c.fillRect(glass.x, glass.y, glass.w, glass.h);
        c.beginPath();
        c.rect(glass.x, glass.y, glass.w, glass.h);
        c.clip();
        fill_oval(c, "#A9C4C4", {glass.x + 18, glass.bottom() + 4}, 26, 16);
        fill_oval(c, "#9AB9B6", {glass.right() - 14, glass.bottom() + 6}, 28, 15);
        cel_box(c, {glass.x + 41, glass.bottom() - 24, 15, 17}, 1, "#B7A9B8", 1);  // somebody is at home over there
        cel_polygon(c, {{glass.x + 38, glass.bottom() - 23}, {glass.x + 48.5, glass.bottom() - 33}, {glass.x + 59, glass.bottom() - 23}}, "#A08FA6", 1);
        fill_box(c, "#FFE08A", {glass.x + 46, glass.bottom() - 19, 5, 6}, 1);
    });
    light_spot(c, {glass.x + 48.5, glass.bottom() - 16}, 14, 14, "#FFD282", 0.4);
    {
        auto kept = c.scoped_save();
        c.scissor(glass);
        rainfall(c, glass, t, 16);
        // three drops run a race that none of them has ever won
        constexpr Colour RUNNERS[] = {"#8ED0F2", "#9BDCBF", "#C9B0E8"};
        constexpr double START[] = {0.3, 0.67, 0.01};
        for (int i = 0; i < 3; i++) {
            const double q = repeating_phase(t + START[i] / 0.12, 0.12), x = glass.x + glass.w * (0.17 + 0.33 * i), y = glass.y - 7 + q * (glass.h + 19);
            const auto way = [&](double down) { return x + 2 * std::sin(9 * down); };
            c.beginPath();
            for (int k = 0; k <= 8; k++) c.lineTo(way(q * k / 8), glass.y + (y - 5 - glass.y) * k / 8);
            c.strokeStyle = Colour("#FFFFFF").with_alpha(float(std::min(0.5, 3 - 3 * q)));  // it has dried before the next drop comes
            c.lineWidth = 3.4;
            c.stroke();
            auto runner = c.scoped_save();
            c.translate(way(q), y);
            state.draw_cached_part(c, "runner", [&](Ctx& c) {
                cel(c, [](Ctx& c) { drop_path(c, {0, 1}, 6); }, RUNNERS[i], -11, 7, 1.3);
                for (const double side : {-1.0, 1.0}) fill_oval(c, INK, {2.2 * side, 0.4}, 0.9, 1.3);
                smile(c, {0, 3.5}, 1.2);
            }, hash_of(i));
        }
    }
    state.draw_cached_part(c, "bars", [=](Ctx& c) {
        for (int i = 1; i < 3; i++) cel_box(c, {glass.x + glass.w * i / 3 - 1.7, glass.y - 0.5, 3.4, glass.h + 1}, 1, FRAME, 1);
        c.strokeStyle = outline_colour(FRAME);
        c.lineWidth = 1.4;
        rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 2);
        c.stroke();
        cel_box(c, {-half - 6, 75, box.w + 12, 8}, 3.5, mix(FRAME, CREAM, 0.5), 1.6);
    });
}

// ---- stuck and screwed on

void window_feeder(Ctx& c, const Box&, const DrawState& state) {
    constexpr double FLOOR = 56;
    state.draw_cached_part(c, "house", [](Ctx& c) {
        fill_box(c, shadow_colour(0.12), {-17, 22, 40, 40}, 6);
        const auto glass = [](Ctx& c) { polyline_path(c, {{-17, 24}, {0, 10}, {17, 24}, {17, FLOOR}, {-17, FLOOR}}); c.closePath(); };
        cel(c, glass, "#D9F0FA", 10, FLOOR, 1.5, [](Ctx& c) {
            line(c, "rgba(255,255,255,.9)", 4, {{-16, 42}, {4, 18}});
            line(c, "rgba(255,255,255,.9)", 1.8, {{-12, 48}, {10, 22}});
        });
        for (const double side : {-1.0, 1.0}) {  // it holds by its suckers
            cel_disc(c, {side * 10.5, 29}, 4, "#F4FBFF", 1.2);
            fill_disc(c, outline_colour("#BFE3F5"), {side * 10.5, 29}, 1.3);
        }
        c.beginPath();
        polyline_path(c, {{-21, 27}, {0, 9}, {21, 27}});
        stroke_outlined(c, PALETTE.mint_deep, 5, 1.4);
        for (int i = 0; i < 11; i++)
            cel_oval(c, {-13 + 2.6 * i, FLOOR - 2.5 - 1.6 * (i % 3)}, 2.2, 1.7, i % 2 ? Colour("#C98A52") : Colour("#F1D9A0"), 0.8, 0.6 * i);
        cel_box(c, {-22, FLOOR - 2, 44, 9}, 3.5, PALETTE.mint_deep, 1.6);
        c.fillStyle = CREAM;
        heart(c, 0, FLOOR + 0.6, 3.2);
    });
    // a blue tit calls now and then
    const double q = repeating_phase(state.t, 0.15);
    if (q <= 0.35 || q >= 0.85) return;
    const double near = std::min(1.0, 2 * std::sin(PI * (q - 0.35) / 0.5));
    const BirdPose pose = visiting_bird_pose(state.t, near < 1);
    auto kept = c.scoped_save();
    c.globalAlpha *= near;
    c.translate(-13 - 22 * (1 - near), FLOOR - 10.5 - 20 * (1 - near));
    state.draw_cached_part(c, "tit", [&](Ctx& c) { bird(c, {}, pose, 1, BLUE_TIT); }, uint64_t(pose));
}

void mousehole_sticker(Ctx& c, const Box& box, const DrawState& state) {
    const double floor = box.d + 38, top = floor - 42;
    const auto arch = [=](Ctx& c, double r, double up) {
        c.moveTo(-r, floor);
        c.lineTo(-r, top + 21);
        c.bezierCurveTo(-r, top + 21 - 1.33 * up, r, top + 21 - 1.33 * up, r, top + 21);
        c.lineTo(r, floor);
    };
    state.draw_cached_part(c, "door", [=](Ctx& c) {
        cel(c, [=](Ctx& c) { arch(c, 22, 22); c.closePath(); }, CREAM, top - 2, floor, 1.7);
        c.fillStyle = vertical_gradient(top, floor, {{0, "#4E2F55"}, {1, "#7A5280"}});
        c.beginPath();
        arch(c, 16, 16);
        c.fill();
        cel_box(c, {-8, top - 13, 16, 9.5}, 2.4, BUTTER, 1.3);  // the family's name
        for (const Vec2 at : {Vec2{-3, -8}, {3.2, -9.6}}) fill_disc(c, outline_colour(GOLD), {at.x, top + at.y}, 1.2);
    });
    const double q = repeating_phase(state.t, 0.18), out = q > 0.55 && q < 0.9 ? std::sin((q - 0.55) / 0.35 * PI) : 0;
    if (out > 0.02) {
        auto kept = c.scoped_save();
        c.scissor({-16, top, 32, floor - top});
        c.translate(0, floor + 15 - 26 * out);
        state.draw_cached_part(c, "mouse", [](Ctx& c) {
            constexpr Colour FUR = "#D9D2DE";
            for (const double side : {-1.0, 1.0}) {
                cel_disc(c, {7.5 * side, -8}, 5.4, FUR, 1.3);
                fill_disc(c, ROSE, {7.5 * side, -7.6}, 3);
            }
            cel_oval(c, {0, 0}, 9.4, 8, FUR, 1.5);
            for (const double side : {-1.0, 1.0}) {
                fill_disc(c, INK, {3.6 * side, -1.4}, 1.5);
                fill_disc(c, "#FFFFFF", {3.6 * side - 0.5, -2}, 0.5);
                for (const double down : {1.8, 3.8}) line(c, INK, 0.7, {{4 * side, 2.4}, {11 * side, down}});
            }
            fill_oval(c, PALETTE.rose_deep, {0, 2}, 1.9, 1.4);
        });
    }
    state.draw_cached_part(c, "edge", [=](Ctx& c) {
        c.strokeStyle = outline_colour(CREAM);
        c.lineWidth = 1.5;
        c.beginPath();
        arch(c, 16, 16);
        c.stroke();
        cel_polygon(c, {{9, floor + 0.5}, {19, floor + 0.5}, {18.4, floor - 5}}, BUTTER, 1.2);  // the last of yesterday's cheese
        fill_disc(c, GOLD, {15.6, floor - 1.6}, 0.9);
    });
}

void laser_toy(Ctx& c, const Box& box, const DrawState& state) {
    const double t = state.t, played = t + 1.2 * state.motion.time_gained;
    const double down = state.is_icon ? 62 : box.d + 46;  // on the floor before its wall
    const Vec2 dot{30 * std::sin(1.3 * played) + 8 * std::sin(3.1 * played), down + 7 * std::sin(2.2 * played)};
    const Vec2 lens{0, 41};
    c.fillStyle = "rgba(236,95,100,.16)";
    c.beginPath();
    polyline_path(c, {lens - Vec2{2, 0}, dot - Vec2{3.6, 0}, dot + Vec2{3.6, 0}, lens + Vec2{2, 0}});
    c.fill();
    line(c, "rgba(236,95,100,.4)", 1.1, {lens, dot});
    light_spot(c, dot, 12, 8, RED, 0.5);
    fill_oval(c, RED, dot, 4, 2.8);
    fill_disc(c, "rgba(255,255,255,.85)", dot - Vec2{1.1, 0.9}, 1.1);
    state.draw_cached_part(c, "toy", [](Ctx& c) {
        fill_box(c, shadow_colour(0.13), {-13, 17, 32, 24}, 8);
        for (const double side : {-1.0, 1.0}) cel_polygon(c, {{side * 4, 16}, {side * 13.5, 5.5}, {side * 15.5, 20}}, PALETTE.plum_light, 1.5);
        cel_oval(c, {0, 37}, 8, 6, BUTTER, 1.5);
        fill_oval(c, RED, {0, 40}, 3.4, 2.2);
        cel_box(c, {-16, 13, 32, 23}, 8, PALETTE.plum_light, 1.7);
        line(c, CREAM, 1.2, {{-1.8, 28.4}, {0, 30.2}, {1.8, 28.4}});
        for (const double side : {-1.0, 1.0}) fill_oval(c, CREAM, {side * 7, 23}, 3.6, 4);
    });
    // it looks where it shines, and gives one eye a rest at times
    const Vec2 looks{std::clamp(dot.x / 24, -1.4, 1.4), 1.2};
    for (const double side : {-1.0, 1.0}) fill_disc(c, side < 0 || std::sin(4 * t) > -0.9 ? INK : RED, Vec2{side * 7, 23} + looks, 1.9);
}

void bc_airing_shelf(Ctx& c, const Box& box, const DrawState&) {
    constexpr double BOARD = 42;
    const double half = box.w / 2 + 2;
    fill_box(c, shadow_colour(0.12), {-half + 3, BOARD + 4, 2 * half, 10}, 4);
    for (const double side : {-1.0, 1.0}) {
        const double x = side * (half - 11);
        c.beginPath();
        c.moveTo(x, BOARD + 22);
        c.quadraticCurveTo(x, BOARD + 9, x - side * 13, BOARD + 6);
        stroke_outlined(c, PINE, 3, 1.3);
        cel_box(c, {x - 2.4, BOARD + 4, 4.8, 22}, 2, PINE, 1.4);
    }
    // rolled, as they come from the dryer; one was needed somewhere
    struct Towel { double x, y; Colour cloth; };
    for (const Towel& towel : {Towel{-30, 0, CORAL}, {-14.5, 0, MINT}, {1, 0, BUTTER}, {-22, -13, LILAC}, {-6.5, -13, SKY}}) {
        const Vec2 at{towel.x, BOARD - 8 + towel.y};
        cel_disc(c, at, 8, towel.cloth, 1.5);
        c.strokeStyle = mix(towel.cloth, INK, 0.3);
        c.lineWidth = 1.2;
        c.beginPath();
        for (int k = 0; k <= 20; k++) {
            const double angle = 0.62 * k + towel.x, r = 0.28 * k + 0.4;
            c.lineTo(at.x + r * std::cos(angle), at.y + r * std::sin(angle));
        }
        c.stroke();
    }
    // the other sock isn't here either
    const auto basket = [](Ctx& c) { c.roundRect(15, BOARD - 23, 22, 22, std::array{3., 3., 5., 5.}); };
    cel(c, basket, WILLOW, BOARD - 23, BOARD, 1.5, [](Ctx& c) { wicker(c, {{26, BOARD - 22}, 13, 2}, 22, WILLOW); });
    cel_box(c, {13, BOARD - 25, 26, 5.5}, 2.6, "#F2CB92", 1.4);
    cel_box(c, {-half, BOARD, 2 * half, 6.5}, 2.6, CREAM, 1.7);
    for (double x = -half + 8; x < half - 4; x += 9) line(c, mix(CREAM, INK, 0.25), 1.1, {{x, BOARD + 2}, {x, BOARD + 4.5}});
}

}  // namespace tuft::den
