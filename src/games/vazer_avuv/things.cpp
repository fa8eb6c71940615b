// What stands on the floor, and the lamp's light over all.
#include <algorithm>

#include "art/light.h"
#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

// ---- boxes

void paint_box(Ctx& c, const Cover& box) {
    constexpr Colour FRONT = "#E7B88C", TOP = "#F2CBA2", SIDE = "#D9A57A";
    const double w = box.width(), h = box.height, aside = 8, back = 0.55 * (box.front - box.back), top = box.front - h;
    soft_shadow(c, (box.x1 + box.x2) / 2 + 4, box.front + 1, 0.62 * w, 7, 0.2);
    const double side = box.x2 + aside;
    if (w > 58) {
        const double flap = top - back;
        cel_polygon(c, {{box.x2 - 12, flap}, {side, flap}, {side + 9, flap - 17}, {box.x2 - 6, flap - 19}}, SIDE, 1.5);
    }
    cel_polygon(c, {{box.x2, top}, {side, top - back}, {side, box.front - back}, {box.x2, box.front}}, SIDE, 1.6);
    cel_polygon(c, {{box.x1, top}, {box.x1 + aside, top - back}, {side, top - back}, {box.x2, top}}, TOP, 1.6);
    cel_box(c, {box.x1, top, w, h}, 3, FRONT, 1.7, [&](Ctx& c) {
        fill_box(c, "rgba(255,246,236,.5)", {box.x1 + w / 2 - 5, top, 10, 0.4 * h}, 0);
        c.fillStyle = PALETTE.rose_deep.with_alpha(0.4f);
        heart(c, box.x1 + 0.24 * w, top + 0.56 * h, 5.5);
    });
    c.fillStyle = "rgba(255,246,236,.5)";
    c.beginPath();
    for (const Vec2 p : {Vec2{-5, 0}, {5, 0}, {5 + aside, -back}, {aside - 5, -back}}) c.lineTo(box.x1 + w / 2 + p.x, top + p.y);
    c.fill();
}

// ---- the dog

static void paint_dog_still(Ctx& c, const Cover& dog, bool awake) {
    constexpr Colour FUR = "#DDA06C", DARK = "#B4764C";
    const double y = dog.front - 4, head = dog.x1 + 14;
    soft_shadow(c, (dog.x1 + dog.x2) / 2, y + 2, dog.width() / 2 + 6, 7, 0.22);
    c.beginPath();
    c.moveTo(dog.x2 - 6, y - 8);
    c.bezierCurveTo(dog.x2 + 8, y - 8, dog.x2 + 12, y - 20, dog.x2 + 4, y - 24);
    stroke_outlined(c, FUR, 4.4, 1.4);
    for (const double x : {dog.x1 + 34, dog.x2 - 16}) cel_oval(c, {x, y - 2}, 10, 4, mix(FUR, INK, 0.1), 1.4);
    cel_box(c, {dog.x1 + 8, y - 23, dog.width() - 10, 23}, 11, FUR, 1.7, [&](Ctx& c) {
        for (double x = dog.x1 + 8; x < dog.x2; x += 7) line(c, mix(FUR, INK, 0.14), 1.1, {{x, y - 24}, {x - 2, y}});
        fill_oval(c, PALETTE.rose.with_alpha(0.7f), {dog.x2 - 34, y - 17}, 14, 7);
    });
    cel_box(c, {head + 9, y - 25, 6, 25}, 3, PALETTE.sky, 1.3);
    cel_disc(c, {head + 12, y - 1}, 3.4, PALETTE.butter, 1.1);
    cel_oval(c, {head, y - 14}, 13.5, 12.5, FUR, 1.7);
    cel_oval(c, {head - 11, y - 7.5}, 9, 6.2, mix(FUR, PALETTE.cream, 0.45), 1.5);
    cel_oval(c, {head - 18, y - 10.5}, 3.2, 2.6, INK, 0.8);
    if (awake) {
        fill_disc(c, INK, {head - 5, y - 17}, 2.4);
        fill_disc(c, "#FFFFFF", {head - 5.8, y - 17.8}, 0.8);
    } else {
        line(c, INK, 1.5, {{head - 9, y - 16}, {head - 5.5, y - 12.6}, {head - 2, y - 16}});
    }
    cel(c, [&](Ctx& c) {
        c.moveTo(head + 2, y - 25);
        c.bezierCurveTo(head + 14, y - 27, head + 17, y - 12, head + 13, y - 4);
        c.bezierCurveTo(head + 10, y + 1, head + 3, y - 2, head + 2, y - 10);
        c.closePath();
    }, DARK, y - 26, y, 1.6);
}

void paint_dog(Ctx& c, const Cover& dog, bool awake, double t) {
    const auto kept = c.scoped_save();
    const double breath = awake ? 1 : 1 + 0.015 * std::sin(1.8 * t);
    c.translate(0, dog.front * (1 - breath));
    c.scale(1, breath);
    c.draw_cached(hash_of("vazer dog", dog.x1, dog.front, awake), [&] { paint_dog_still(c, dog, awake); });
}

void paint_plate(Ctx& c, Vec2 at, int biscuits) {
    soft_shadow(c, at.x, at.y + 4, 25, 8, 0.2);
    cel_oval(c, at, 24, 9.5, "#FFFFFF", 1.5);
    cel_oval(c, at - Vec2{0, 0.5}, 15.5, 5.4, PALETTE.sky, 1);
    for (int i = 0; i < biscuits; i++) draw_biscuit(c, at + Vec2{10 * (i - (biscuits - 1) / 2.0), i == 1 ? -8.0 : -4.0}, 6.4);
}

// ---- light

void paint_lamp(Ctx& c) {
    const double x = LAMP.x, y = SHADE_Y;
    light_spot(c, {x, y + 14}, 90, 60, "#FFE9A8", 0.4);
    c.draw_cached(hash_of("vazer lamp"), [&] {
        cel_oval(c, {x, y + 11}, 25, 6, "#FFF1C4", 1.3);
        cel(c, [=](Ctx& c) {
            c.moveTo(x - 9, y - 18);
            c.lineTo(x + 9, y - 18);
            c.quadraticCurveTo(x + 16, y - 2, x + 31, y + 10);
            for (int i = 0; i < 6; i++) c.quadraticCurveTo(x + 31 - 10.33 * i - 5.2, y + 19, x + 31 - 10.33 * (i + 1), y + 10);
            c.quadraticCurveTo(x - 16, y - 2, x - 9, y - 18);
            c.closePath();
        }, PALETTE.rose, y - 18, y + 15, 1.7, [=](Ctx& c) {
            for (const double k : {-0.5, 0.0, 0.5}) line(c, "rgba(255,246,236,.6)", 2.4, {{x + 9 * k, y - 18}, {x + 24 * k, y - 2}, {x + 48 * k, y + 14}});
        });
        cel_box(c, {x - 5, y - 24, 10, 8}, 3, PALETTE.butter_deep, 1.3);
    });
}

void paint_night(Ctx& c, const HuntRun& run) {
    if (!run.level.is_dark) return;
    constexpr double FLAT = 0.75, LIT = 150;
    const Rect v = run.fit.view.expanded(4);
    {
        const auto kept = c.scoped_save();
        c.translate(LAMP.x, LAMP.y);
        c.scale(1, FLAT);
        CanvasGradient dark = c.createRadialGradient(0, 0, 40, 0, 0, 250);
        dark.addColorStop(0, "rgba(58,36,72,0)");
        dark.addColorStop(0.55, "rgba(58,36,72,.18)");
        dark.addColorStop(1, "rgba(58,36,72,.62)");
        c.fillStyle = dark;
        c.fillRect(v.x - LAMP.x, (v.y - LAMP.y) / FLAT, v.w, v.h / FLAT);
    }
    for (const Mouse& mouse : run.mice) {
        const Vec2 off = mouse.at - LAMP;
        if (mouse.state == Mouse::gone || mouse.state == Mouse::enters || mouse.opacity < 1 || Vec2{off.x, off.y / FLAT}.length() < LIT) continue;
        const double size = mouse_scale(mouse.at.y);
        const Vec2 eye = mouse.at + Vec2{7.4 * mouse.dir, -6.6} * size;
        light_spot(c, eye, 9, 9, "#FFF0BE", 0.5);
        for (const double dx : {-2.2, 2.2}) fill_disc(c, "#FFF8D8", eye + Vec2{dx, 0}, 1.7);
    }
}

}  // namespace tuft::vazer_avuv
