#include "den/art/things/keepsakes.h"

#include <algorithm>

#include "den/art/shapes.h"
#include "figures/fip.h"
#include "figures/fip_thumbnail.h"
#include "figures/human_figure.h"

namespace tuft::den {

static void fill_down(Ctx& c, const Rect& r, Colour top, Colour bottom) {
    c.fillStyle = vertical_gradient(r.y, r.bottom(), {{0, top}, {1, bottom}});
    c.fillRect(r.x, r.y, r.w, r.h);
}

void picture_fip(Ctx& c, const Box&, const DrawState& state) {
    framed_picture(c, {-19, 12, 38, 49}, PALETTE.butter_deep, [&](Ctx& c, const Rect& r) {
        fill_down(c, r, "#FBE3EA", "#F2C4D2");
        fill_oval(c, "rgba(255,246,236,.7)", {0, r.y + 18}, 15, 17);
        const FipLook fip = state.context.save.fip_look();
        const double scale = std::min(0.66, 44 / seated_fip_height(fip));
        draw_fip(c, {.look = fip, .x = -0.5, .y = 5.5, .scale = scale, .pose = FipPose::front,
                     .happy = true, .shadow = false});
    });
}

void keep_photo(Ctx& c, const Box&, const DrawState& state) {
    framed_picture(c, {-22.5, 15, 45, 40}, "#E6AE7A", [&](Ctx& c, const Rect& r) {
        fill_down(c, r, "#CFE9F7", "#FBEDE1");
        fill_oval(c, "#BFE3A8", {-8, 0}, 26, 6);
        fill_oval(c, "#A8D896", {18, 1}, 20, 6);
        HumanFigure human;
        human.update({.look = state.context.save.human, .x = -8, .y = 19.5, .scale = 0.33, .pose = HumanPose::bust, .gaze = 0.6}, 0);
        human.draw(c);
        draw_fip(c, {.look = state.context.save.fip_look(), .x = 9.5, .y = 3, .scale = 0.44, .pose = FipPose::sit,
                     .dir = -1, .happy = true, .tail = FipTail::low, .shadow = false});
    });
}

void keep_calendar(Ctx& c, const Box&, const DrawState& state) {
    const Rect page = {-18, 16, 36, 43};
    fill_box(c, shadow_colour(0.13), {page.x + 2.5, page.y + 4, page.w, page.h}, 5);
    c.strokeStyle = "#B07A5C";
    c.lineWidth = 1.2;
    c.beginPath();
    polyline_path(c, {{-10, page.y + 1}, {0, page.y - 11}, {10, page.y + 1}});
    c.stroke();
    nail(c, {0, page.y - 11});
    cel_box(c, {page.x + 1, page.y + 3, page.w - 2, page.h}, 4, "#F1E2D6", 1.3);  // the days to come
    cel_box(c, page, 5, "#FFFDF8", 1.6, [&](Ctx& c) {
        c.fillStyle = PALETTE.rose;
        c.fillRect(page.x, page.y, page.w, 12);
        c.fillStyle = PALETTE.rose_deep;
        c.fillRect(page.x, page.y + 11.4, page.w, 1.2);
    });
    for (const double x : {-10.0, 10.0}) {
        fill_disc(c, mix(PALETTE.rose, INK, 0.5), {x, page.y + 5}, 1.8);
        line(c, PALETTE.plum_light, 1.8, {{x, page.y - 2}, {x, page.y + 4.5}});
    }
    const int days = state.context.save.days.count;
    c.fillStyle = PALETTE.plum;
    c.font = days > 999 ? Font("700 14px Fredoka") : days > 99 ? Font("700 17px Fredoka") : Font("700 21px Fredoka");
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.fillText(std::to_string(days), 0, page.y + 24);
    for (const double x : {-7.0, 0.0, 7.0}) {
        c.fillStyle = x ? PALETTE.rose : PALETTE.rose_deep;
        heart(c, x, page.y + 34, x ? 2.4 : 3.4);
    }
}

void keep_snowglobe(Ctx& c, const Box& box, const DrawState& state) {
    const double foot = -box.d / 2 + 6, r = 17;
    const Vec2 globe = {0, foot - 7 - r};
    state.draw_cached_part(c, "scene", [&](Ctx& c) {
        soft_shadow(c, 0, foot, 20, 5.5, 0.2);
        cel_disc(c, globe, r, "#CFE8F6", 1.7, [&](Ctx& c) {
            fill_oval(c, "#E7F4FB", globe + Vec2{-3, 2}, 14, 13);
            for (const double x : {-10.5, 11.5}) {
                const double top = globe.y - (x < 0 ? 4 : 1);
                for (int i = 0; i < 3; i++) cel_polygon(c, {{x, top + 4 * i - 3}, {x + 4 + i, top + 4 * i + 4}, {x - 4 - i, top + 4 * i + 4}}, "#7FBF9C", 1);
                cel_polygon(c, {{x, top - 3}, {x + 2.4, top + 1}, {x - 2.4, top + 1}}, "#FFFFFF", 0.8);
            }
            cel_oval(c, globe + Vec2{0, r}, r + 3, 8.5, "#FFFFFF", 1.1);
        });
        // A snow Fip: two balls, two ears and a scarf.
        const Vec2 snow = globe + Vec2{0, 9};
        cel_disc(c, snow, 5.4, "#FFFFFF", 1.2);
        for (const double side : {-1.0, 1.0}) {
            const Vec2 outer = snow + Vec2{4.6 * side, -8}, inner = snow + Vec2{0.8 * side, -11};
            const Vec2 tip = snow + Vec2{4.2 * side, -13.4};
            cel_polygon(c, {outer, tip, inner}, "#FFFFFF", 1.1);
        }
        cel_oval(c, snow - Vec2{0, 7.6}, 5, 4.2, "#FFFFFF", 1.2);
        for (const double side : {-1.0, 1.0}) fill_disc(c, INK, snow + Vec2{1.8 * side, -8}, 0.75);
        fill_oval(c, PALETTE.butter_deep, snow - Vec2{0, 6.6}, 0.9, 0.7);
        line(c, PALETTE.rose_deep, 2.2, {snow + Vec2{-3.6, -4.2}, snow + Vec2{0, -2.8}, snow + Vec2{3.6, -4.2}});
        line(c, PALETTE.rose_deep, 2, {snow + Vec2{2.4, -3.4}, snow + Vec2{3.6, 0.4}});
    });
    // Snow falls round and round; a push stirs it.
    const double stirred = state.t + 2 * state.motion.time_gained;
    c.fillStyle = "#FFFFFF";
    for (int i = 0; i < 12; i++) {
        const double fall = repeating_phase(stirred * (6 + 1.8 * (i % 3)) + 11 * i, 0.5 / r) * 2 - 1;
        const double wide = std::sqrt(1 - fall * fall) * (r - 2.5), x = std::sin(2.4 * i + 0.5 * std::sin(1.3 * state.t + i));
        fill_disc(c, globe + Vec2{x * wide, fall * (r - 2.5)}, i % 3 ? 0.9 : 1.3);
    }
    state.draw_cached_part(c, "glass", [&](Ctx& c) {
        c.lineWidth = 2.2;
        c.strokeStyle = "rgba(255,255,255,.9)";
        c.beginPath();
        c.arc(globe.x, globe.y, r - 4, 1.1 * PI, 1.42 * PI);
        c.stroke();
        fill_disc(c, "rgba(255,255,255,.9)", globe + Vec2{0.6, 4 - r}, 1.2);
        const Oval top = {{0, foot - 9}, 14.5, 3.6}, bottom = {{0, foot - 1.5}, 17.5, 4.4};
        cel(c, [&](Ctx& c) { cylinder_side_path(c, top, bottom); }, "#B98A6A", top.at.y, foot + 3, 1.6, [&](Ctx& c) {
            c.strokeStyle = mix("#B98A6A", PALETTE.cream, 0.35);
            c.lineWidth = 1.4;
            c.beginPath();
            c.ellipse(0, foot - 5.6, 15.6, 3.8, 0, 0, PI);
            c.stroke();
        });
        cel_box(c, {-5.5, foot - 4.6, 11, 5.6}, 2, PALETTE.butter, 1);
    });
}

void bird_feeder(Ctx& c, const Box&, const DrawState& state) {
    constexpr double ROOF = 18, FLOOR = ROOF + 36;
    state.draw_cached_part(c, "feeder", [](Ctx& c) {
        fill_oval(c, shadow_colour(0.12), {3, FLOOR + 7}, 15, 3);
        cord(c, {{0, 0}, {0, 4}, {0, 8}, {0, ROOF - 7}}, "#B07A5C");
        nail(c, {0, 1});
        cel_box(c, {-9, ROOF + 7, 18, 29}, 4, "#DFF1F9", 1.5, [](Ctx& c) {
            constexpr double SEEDS = ROOF + 18;
            cel_polygon(c, {{-10, SEEDS}, {0, SEEDS - 2}, {10, SEEDS}, {10, FLOOR}, {-10, FLOOR}}, "#E3B873", 1);
            for (int i = 0; i < 22; i++) fill_oval(c, i % 3 ? Colour("#B9804E") : Colour("#FFE9B8"), {-7.5 + std::fmod(4.3 * i, 15), ROOF + 20 + std::fmod(3.7 * i, 15)}, 1.3, 0.9, i);
            fill_box(c, "rgba(255,255,255,.55)", {-6.5, ROOF + 9, 3, 24}, 1.5);
        });
        const auto roof = [](Ctx& c) {
            c.moveTo(0, ROOF - 7);
            c.quadraticCurveTo(6, ROOF - 5, 17, ROOF + 7);
            c.quadraticCurveTo(0, ROOF + 12, -17, ROOF + 7);
            c.quadraticCurveTo(-6, ROOF - 5, 0, ROOF - 7);
            c.closePath();
        };
        cel(c, roof, PALETTE.rose, ROOF - 7, ROOF + 10, 1.6, [](Ctx& c) {
            for (const double x : {-10.0, -3.5, 3.5, 10.0}) line(c, mix(PALETTE.rose, PALETTE.rose_deep, 0.8), 1.2, {{0.2 * x, ROOF - 6}, {x, ROOF + 10}});
        });
        cel_disc(c, {0, ROOF - 7}, 2.4, PALETTE.butter, 1.1);
        cel_box(c, {-17, FLOOR - 1, 34, 5.5}, 2.5, "#E6AE7A", 1.5);
    });
    // A bird comes for seven seconds in eighteen: it flies in, pecks, looks about and flies off again.
    const double here = std::sin(0.35 * state.t) - 0.28;
    if (here <= 0) return;
    const double away = std::max(0.0, 1 - here / 0.12);
    const BirdPose pose = visiting_bird_pose(state.t, away > 0);
    const auto kept = c.scoped_save();
    c.globalAlpha *= std::min(1.0, 3 - 3 * away);
    c.translate(12 + 26 * away, FLOOR - 9 - 24 * away * away);
    c.scale(-1, 1);
    state.draw_cached_part(c, "bird", [&](Ctx& c) { bird(c, {}, pose); }, uint64_t(pose));
}

}  // namespace tuft::den
