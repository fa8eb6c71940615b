// What the Fip sits in: seen from above, with a front that stands on the floor.
#include "art/light.h"
#include "art/materials.h"
#include "art/props.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

static constexpr double FRONT = 10;  // how high the front is

struct HolderLook {
    Colour rim, side, inner;
    double wall;  // how thick
};
static const HolderLook LOOKS[] = {
    /* box    */ {"#E8B57E",          "#C98E5A",          "#B97E4E",     6},
    /* basket */ {"#E6B872",          "#C79550",          "#F4B3B0",     8},
    /* tray   */ {PALETTE.mint,       PALETTE.mint_deep,   "#A6DAC3",     4.5},
    /* shoe   */ {"#F8CFCB",          "#E9A3A6",          "#D98E96",     8},
    /* hat    */ {PALETTE.lilac_deep,  "#9A7CB8",          "#6E4E7E",     5.5},
    /* bag    */ {"#F3E1C0",          "#DDC39A",          "#C9A97E",     4.5},
};

static Rect outer_box(const ThingLook& look) {
    return Rect{0, 0, look.w * CELL_SIZE, look.h * CELL_SIZE}.expanded(-2.2);
}

// ---- the parts of most of them

static void paint_front(Ctx& c, Kind kind, const Rect& box, const HolderLook& look) {
    c.fillStyle = shadow_colour(0.2);
    fill_box(c, {box.x + 2, box.y + FRONT + 4, box.w, box.h}, 11);
    cel_box(c, {box.x, box.y + FRONT, box.w, box.h}, 11, look.side, 1.6, [&](Ctx& c) {
        if (kind != Kind::basket) return;
        c.strokeStyle = "rgba(120,74,40,.3)";
        c.lineWidth = 1.3;
        c.beginPath();
        for (double x = box.x - 12; x < box.right() + 12; x += 7) {
            polyline_path(c, {{x, box.bottom() - 4}, {x + 12, box.bottom() + FRONT}});
            polyline_path(c, {{x + 12, box.bottom() - 4}, {x, box.bottom() + FRONT}});
        }
        c.stroke();
    });
}

static void paint_rim(Ctx& c, Kind kind, const Rect& box, const HolderLook& look) {
    cel_box(c, box, 11, look.rim, 1.6, [&](Ctx& c) {
        if (kind != Kind::basket) return;  // a braid
        c.strokeStyle = "rgba(150,98,48,.4)";
        c.lineWidth = 1.5;
        c.beginPath();
        for (double x = box.x - 4; x < box.right(); x += 8)
            for (const double y : {box.y, box.bottom() - 8}) polyline_path(c, {{x, y + 8}, {x + 8, y}});
        for (double y = box.y + 8; y < box.bottom() - 8; y += 8)
            for (const double x : {box.x, box.right() - 8}) polyline_path(c, {{x, y + 8}, {x + 8, y}});
        c.stroke();
    });
}

static void paint_well(Ctx& c, Kind kind, const Rect& box, const HolderLook& look) {
    const Rect well = box.expanded(-look.wall);
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(well.y, well.bottom(), {{0, mix(look.inner, INK, 0.2)}, {0.35f, look.inner}, {1, mix(look.inner, "#FFFFFF", 0.12)}});
    fill_box(c, well, 8);
    {
        const auto inside = c.scoped_save();
        c.clip();
        c.fillStyle = vertical_gradient(well.y, well.y + 19, {{0, shadow_colour(0.32)}, {1, shadow_colour(0)}});
        c.fillRect(well.x, well.y, well.w, 19);
        c.fillStyle = horizontal_gradient(well.x, well.x + 14, {{0, shadow_colour(0.18)}, {1, shadow_colour(0)}});
        c.fillRect(well.x, well.y, 14, well.h);
        c.fillStyle = "rgba(255,255,255,.4)";
        if (kind == Kind::basket)
            for (double x = CELL_SIZE / 2; x < box.right(); x += CELL_SIZE)
                for (double y = CELL_SIZE / 2; y < box.bottom(); y += CELL_SIZE) heart(c, x, y - 5, 7);
        if (kind == Kind::tray)
            for (double x = well.x + 8; x < well.right(); x += 15.7) fill_box(c, {x, well.y + 4, 3, well.h - 8}, 1.5);
    }
    rounded_rect_path(c, well.x, well.y, well.w, well.h, 8);
    c.strokeStyle = outline_colour(look.inner);
    c.lineWidth = 1.3;
    c.stroke();
}

// ---- the box, which may be closed

static void paint_lid(Ctx& c, const Rect& box) {
    cel_box(c, box, 9, "#E0A86E", 1.6);
    const bool upright = box.h > box.w;
    const Vec2 middle = box.centre();
    const Rect tape = upright ? Rect{middle.x - 6.5, box.y + 1, 13, box.h - 2} : Rect{box.x + 1, middle.y - 6.5, box.w - 2, 13};
    line(c, outline_colour("#E0A86E", 0.4), 1.4, upright ? std::initializer_list<Vec2>{{middle.x, box.y + 5}, {middle.x, box.bottom() - 5}}
                                                  : std::initializer_list<Vec2>{{box.x + 5, middle.y}, {box.right() - 5, middle.y}});
    c.fillStyle = "rgba(255,236,206,.72)";
    fill_box(c, tape, 2);
    c.fillStyle = "rgba(255,255,255,.55)";
    fill_box(c, upright ? Rect{tape.x + 2.5, tape.y + 5, 2, tape.h - 10} : Rect{tape.x + 5, tape.y + 2.5, tape.w - 10, 2}, 1);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, box.x + 15, box.y + 9, 7);
}

// Its four flaps stand out around the rim; they flutter when the Fip lands.
static void paint_flaps(Ctx& c, const Rect& b, double open, double wobble) {
    const double fl = 11 * open;
    const Colour flap = "#E8B57E";
    cel_polygon(c, {{b.x + 4, b.y + 1}, {b.right() - 4, b.y + 1}, {b.right() - 9, b.y - fl * (1 + wobble / 2)}, {b.x + 9, b.y - fl * (1 + wobble / 2)}},
                mix(flap, "#FFFFFF", 0.14), 1.4);
    const double out = fl * (0.7 + 0.4 * wobble);
    cel_polygon(c, {{b.x + 1, b.y + 5}, {b.x + 1, b.bottom() - 5}, {b.x - out, b.bottom() - 1}, {b.x - out, b.y + 9}}, flap, 1.4);
    cel_polygon(c, {{b.right() - 1, b.y + 5}, {b.right() - 1, b.bottom() - 5}, {b.right() + out, b.bottom() - 1}, {b.right() + out, b.y + 9}},
                mix(flap, INK, 0.07), 1.4);
}
static void paint_front_flap(Ctx& c, const Rect& b, double open, double wobble) {
    const double hang = 13 * open * (1 + 0.3 * wobble);
    cel_polygon(c, {{b.x + 4, b.bottom() - 2}, {b.right() - 4, b.bottom() - 2}, {b.right() - 8, b.bottom() + hang}, {b.x + 8, b.bottom() + hang}},
                mix("#E8B57E", INK, 0.1), 1.4);
    c.fillStyle = "rgba(255,236,206,.7)";
    fill_box(c, {b.centre().x - 3, b.bottom() - 1, 6, 0.7 * hang}, 1);
}

static void paint_box(Ctx& c, const Rect& box, const ThingLook& look) {
    const HolderLook& colours = LOOKS[int(Kind::box)];
    const double open = smoothstep(look.flap);
    paint_front(c, Kind::box, box, colours);
    if (open == 0) {
        paint_lid(c, box);
        paw_print(c, {box.centre().x, box.bottom() + FRONT / 2 + 0.5}, 4, "rgba(255,246,236,.8)");
        return;
    }
    paint_flaps(c, box, open, look.wobble);
    paint_rim(c, Kind::box, box, colours);
    paint_well(c, Kind::box, box, colours);
    paint_front_flap(c, box, open, look.wobble);
    if (open == 1) return;
    c.globalAlpha *= 1 - open;
    paint_lid(c, box);
}

// ---- the others

// It lies on its crown.
static void paint_hat(Ctx& c, const HolderLook& look) {
    soft_shadow(c, 29, 50, 22, 7, 0.24);
    cel(c, [](Ctx& c) {
        c.moveTo(10, 22);
        c.bezierCurveTo(11, 42, 14, 52, 28, 52);
        c.bezierCurveTo(42, 52, 45, 42, 46, 22);
        c.closePath();
    }, look.side, 22, 52, 1.6, [](Ctx& c) {
        c.fillStyle = PALETTE.rose_deep;
        fill_oval(c, {28, 22}, 22, 18.5);
    });
    cel_oval(c, {28, 21}, 25.5, 13, look.rim, 1.6);
    CanvasGradient deep = c.createRadialGradient(28, 24, 1, 28, 21, 17);
    deep.addColorStop(0, "#4F3560");
    deep.addColorStop(1, look.inner);
    c.fillStyle = deep;
    fill_oval(c, {28, 21.5}, 16.5, 7.6);
    line(c, "rgba(255,255,255,.45)", 2, {{7, 18}, {12, 12}, {22, 10}});
    cel_disc(c, {41, 35.5}, 3.2, PALETTE.butter, 1.2);
}

// A slipper with a toe that lies over its front cell.
static void paint_toe(Ctx& c, const Rect& box) {
    const bool upright = box.h > box.w;
    const Vec2 middle = upright ? Vec2{box.centre().x, box.bottom() - 22} : Vec2{box.right() - 22, box.centre().y};
    const double rx = upright ? box.w / 2 - 1 : 23, ry = upright ? 23 : box.h / 2 - 1;
    cel_oval(c, middle, rx, ry, "#F8CFCB", 1.6, 0, [&](Ctx& c) {
        for (const Vec2 p : {Vec2{-11, -8}, {2, -14}, {11, -4}, {-2, 0}, {-13, 6}, {8, 10}, {-4, 14}}) fill_disc(c, "rgba(255,255,255,.8)", middle + p, 2.2);
    });
    cel_disc(c, middle - (upright ? Vec2{0, 20} : Vec2{20, 0}), 6.5, PALETTE.butter, 1.4);
}

static void paint_handle(Ctx& c, const Rect& box) {
    c.beginPath();
    c.moveTo(box.x + 0.3 * box.w, box.y + 4);
    c.quadraticCurveTo(box.centre().x, box.y - 25, box.x + 0.7 * box.w, box.y + 4);
    stroke_outlined(c, LOOKS[int(Kind::bag)].side, 4, 1.3);
}

void paint_holder(Ctx& c, Kind kind, const ThingLook& look) {
    const auto paint = [&] {
        const Rect box = outer_box(look);
        const HolderLook& colours = LOOKS[int(kind)];
        if (kind == Kind::box) return paint_box(c, box, look);
        if (kind == Kind::hat) return paint_hat(c, colours);
        paint_front(c, kind, box, colours);
        paint_rim(c, kind, box, colours);
        paint_well(c, kind, box, colours);
        if (kind == Kind::shoe) paint_toe(c, box);
        if (kind == Kind::bag) paint_handle(c, box);
    };
    const bool still = kind != Kind::box || ((look.flap == 0 || look.flap == 1) && std::abs(look.wobble) < 0.001);
    if (still) draw_cached(c, hash_of("du_r_uruz holder", kind, look.w, look.h, look.flap == 0), paint);
    else paint();
}

}  // namespace tuft::du_r_uruz
