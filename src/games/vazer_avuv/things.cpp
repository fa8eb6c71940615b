// Boxes, the dog and the plate, and the lamp with its light.
#include <algorithm>

#include "art/light.h"
#include "games/vazer_avuv/picture.h"

namespace tuft::vazer_avuv {

static constexpr Colour PALE = "rgba(255,246,236,.5)";  // for tape and other light details

// ---- boxes

void draw_box(Ctx& c, const MouseShelter& box) {
    constexpr Colour FRONT = "#E7B88C", TOP = "#F2CBA2", SIDE = "#D9A57A";
    const double w = box.width(), h = box.height;
    const double top = box.front - h;  // y of the front's upper edge
    // The box's back edges are drawn `shift` to the right of its front edges, and `rise` above them.
    const double shift = 8, rise = 0.55 * (box.front - box.back);
    const double right = box.x2 + shift, middle = box.x1 + w / 2;

    soft_shadow(c, box.middle_x() + 4, box.front + 1, 0.62 * w, 7, 0.2);
    const bool has_open_flap = w > 58;
    if (has_open_flap) {
        const double y = top - rise;
        cel_polygon(c, {{box.x2 - 12, y}, {right, y}, {right + 9, y - 17}, {box.x2 - 6, y - 19}}, SIDE, 1.5);
    }
    cel_polygon(c, {{box.x2, top}, {right, top - rise}, {right, box.front - rise}, {box.x2, box.front}}, SIDE, 1.6);
    cel_polygon(c, {{box.x1, top}, {box.x1 + shift, top - rise}, {right, top - rise}, {box.x2, top}}, TOP, 1.6);
    cel_box(c, {box.x1, top, w, h}, 3, FRONT, 1.7, [&](Ctx& c) {
        fill_box(c, PALE, {middle - 5, top, 10, 0.4 * h}, 0);  // tape on the front
        c.fillStyle = PALETTE.rose_deep.with_alpha(0.4f);
        heart(c, box.x1 + 0.24 * w, top + 0.56 * h, 5.5);
    });
    // tape on the top
    c.fillStyle = PALE;
    c.beginPath();
    for (const Vec2 p : {Vec2{-5, 0}, {5, 0}, {5 + shift, -rise}, {shift - 5, -rise}}) {
        c.lineTo(middle + p.x, top + p.y);
    }
    c.fill();
}

// ---- the dog; it lies on the floor line `y`, with its head on the left

static constexpr Colour DOG_FUR = "#DDA06C", DOG_EAR = "#B4764C";

static void dog_tail(Ctx& c, double x, double y) {
    c.beginPath();
    c.moveTo(x - 6, y - 8);
    c.bezierCurveTo(x + 8, y - 8, x + 12, y - 20, x + 4, y - 24);
    stroke_outlined(c, DOG_FUR, 4.4, 1.4);
}

static void dog_body(Ctx& c, const MouseShelter& dog, double y) {
    for (const double x : {dog.x1 + 34, dog.x2 - 16}) {  // legs
        cel_oval(c, {x, y - 2}, 10, 4, mix(DOG_FUR, INK, 0.1), 1.4);
    }
    cel_box(c, {dog.x1 + 8, y - 23, dog.width() - 10, 23}, 11, DOG_FUR, 1.7, [&](Ctx& c) {
        for (double x = dog.x1 + 8; x < dog.x2; x += 7) {  // stripes
            line(c, mix(DOG_FUR, INK, 0.14), 1.1, {{x, y - 24}, {x - 2, y}});
        }
        fill_oval(c, PALETTE.rose.with_alpha(0.7f), {dog.x2 - 34, y - 17}, 14, 7);
    });
}

static void dog_collar(Ctx& c, double x, double y) {
    cel_box(c, {x + 9, y - 25, 6, 25}, 3, PALETTE.sky, 1.3);
    cel_disc(c, {x + 12, y - 1}, 3.4, PALETTE.butter, 1.1);
}

// Draws the head. `x` is its middle, and `y` is the floor line.
static void dog_head(Ctx& c, double x, double y, bool is_awake) {
    cel_oval(c, {x, y - 14}, 13.5, 12.5, DOG_FUR, 1.7);
    cel_oval(c, {x - 11, y - 7.5}, 9, 6.2, mix(DOG_FUR, PALETTE.cream, 0.45), 1.5);  // muzzle
    cel_oval(c, {x - 18, y - 10.5}, 3.2, 2.6, INK, 0.8);                             // nose
    if (is_awake) {
        fill_disc(c, INK, {x - 5, y - 17}, 2.4);
        fill_disc(c, "#FFFFFF", {x - 5.8, y - 17.8}, 0.8);
    } else {
        line(c, INK, 1.5, {{x - 9, y - 16}, {x - 5.5, y - 12.6}, {x - 2, y - 16}});
    }
    const auto ear_path = [&](Ctx& c) {
        c.moveTo(x + 2, y - 25);
        c.bezierCurveTo(x + 14, y - 27, x + 17, y - 12, x + 13, y - 4);
        c.bezierCurveTo(x + 10, y + 1, x + 3, y - 2, x + 2, y - 10);
        c.closePath();
    };
    cel(c, ear_path, DOG_EAR, y - 26, y, 1.6);
}

static void whole_dog(Ctx& c, const MouseShelter& dog, bool is_awake) {
    const double y = dog.front - 4, head_x = dog.x1 + 14;
    soft_shadow(c, dog.middle_x(), y + 2, dog.width() / 2 + 6, 7, 0.22);
    dog_tail(c, dog.x2, y);
    dog_body(c, dog, y);
    dog_collar(c, head_x, y);
    dog_head(c, head_x, y, is_awake);
}

void draw_dog(Ctx& c, const MouseShelter& dog, bool is_awake, double t) {
    const auto kept = c.scoped_save();
    const double breath = is_awake ? 1 : 1 + 0.015 * std::sin(1.8 * t);  // vertical scale
    c.translate(0, dog.front * (1 - breath));
    c.scale(1, breath);
    c.draw_cached(hash_of("vazer dog", dog.x1, dog.front, is_awake), [&] { whole_dog(c, dog, is_awake); });
}

// ---- the plate

void draw_plate(Ctx& c, Vec2 at, int biscuits) {
    soft_shadow(c, at.x, at.y + 4, 25, 8, 0.2);
    cel_oval(c, at, 24, 9.5, "#FFFFFF", 1.5);
    cel_oval(c, at - Vec2{0, 0.5}, 15.5, 5.4, PALETTE.sky, 1);
    for (int i = 0; i < biscuits; i++) {
        const double x = 10 * (i - (biscuits - 1) / 2.0);
        const double y = i == 1 ? -8.0 : -4.0;  // the second biscuit leans on the others
        draw_biscuit(c, at + Vec2{x, y}, 6.4);
    }
}

// ---- the lamp and the dark

// Draws the outline of the lampshade around (x, y). Its lower edge has six scallops.
static void lampshade_path(Ctx& c, double x, double y) {
    c.moveTo(x - 9, y - 18);
    c.lineTo(x + 9, y - 18);
    c.quadraticCurveTo(x + 16, y - 2, x + 31, y + 10);
    for (int i = 0; i < 6; i++) {
        c.quadraticCurveTo(x + 31 - 10.33 * i - 5.2, y + 19, x + 31 - 10.33 * (i + 1), y + 10);
    }
    c.quadraticCurveTo(x - 16, y - 2, x - 9, y - 18);
    c.closePath();
}

void draw_lamp(Ctx& c) {
    const double x = LAMP_LIGHT.x, y = LAMP_Y;
    light_spot(c, {x, y + 14}, 90, 60, "#FFE9A8", 0.4);
    c.draw_cached(hash_of("vazer lamp"), [&] {
        cel_oval(c, {x, y + 11}, 25, 6, "#FFF1C4", 1.3);  // the bright inside of the shade
        const auto shade = [=](Ctx& c) { lampshade_path(c, x, y); };
        cel(c, shade, PALETTE.rose, y - 18, y + 15, 1.7, [=](Ctx& c) {
            for (const double side : {-0.5, 0.0, 0.5}) {  // stripes
                const Vec2 top = {x + 9 * side, y - 18};
                const Vec2 middle = {x + 24 * side, y - 2};
                const Vec2 bottom = {x + 48 * side, y + 14};
                line(c, "rgba(255,246,236,.6)", 2.4, {top, middle, bottom});
            }
        });
        cel_box(c, {x - 5, y - 24, 10, 8}, 3, PALETTE.butter_deep, 1.3);  // the socket
    });
}

static constexpr double LIGHT_FLATNESS = 0.75;  // height of the lamp's light on the floor, divided by its width

static void shade_around_lamp(Ctx& c, const Rect& area) {
    const auto kept = c.scoped_save();
    c.translate(LAMP_LIGHT.x, LAMP_LIGHT.y);
    c.scale(1, LIGHT_FLATNESS);
    CanvasGradient shade = c.createRadialGradient(0, 0, 40, 0, 0, 250);
    shade.addColorStop(0, "rgba(58,36,72,0)");
    shade.addColorStop(0.55, "rgba(58,36,72,.18)");
    shade.addColorStop(1, "rgba(58,36,72,.62)");
    c.fillStyle = shade;
    c.fillRect(area.x - LAMP_LIGHT.x, (area.y - LAMP_LIGHT.y) / LIGHT_FLATNESS, area.w, area.h / LIGHT_FLATNESS);
}

static bool is_in_light(Vec2 at) {
    const Vec2 offset = at - LAMP_LIGHT;
    return Vec2{offset.x, offset.y / LIGHT_FLATNESS}.length() < 150;
}

static void glowing_eyes(Ctx& c, const Mouse& mouse) {
    const Vec2 between_eyes = mouse.at + Vec2{7.4 * mouse.dir, -6.6} * mouse_scale(mouse.at.y);
    light_spot(c, between_eyes, 9, 9, "#FFF0BE", 0.5);
    for (const double dx : {-2.2, 2.2}) fill_disc(c, "#FFF8D8", between_eyes + Vec2{dx, 0}, 1.7);
}

void draw_darkness(Ctx& c, const HuntRun& run) {
    if (!run.level.is_dark) return;
    shade_around_lamp(c, run.fit.view.expanded(4));  // 4 units more, because the screen can shake
    for (const Mouse& mouse : run.mice) {
        const bool is_out = mouse.state != Mouse::gone && mouse.state != Mouse::enters;
        const bool is_visible = mouse.opacity >= 1;
        if (is_out && is_visible && !is_in_light(mouse.at)) glowing_eyes(c, mouse);
    }
}

}  // namespace tuft::vazer_avuv
