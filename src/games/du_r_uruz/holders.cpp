// Draws the holders in which the Fip can sit. They are seen from above, and their front side shows below the rim.
#include "art/light.h"
#include "art/materials.h"
#include "art/props.h"
#include "games/du_r_uruz/picture.h"

namespace tuft::du_r_uruz {

static constexpr double FRONT_HEIGHT = 10;  // height of the front side

struct HolderColours {
    Colour rim, side, inner;
    double wall;  // width of the rim
};
static const HolderColours COLOURS[] = {
    /* box    */ {"#E8B57E",          "#C98E5A",          "#B97E4E",     6},
    /* basket */ {"#E6B872",          "#C79550",          "#F4B3B0",     8},
    /* tray   */ {PALETTE.mint,       PALETTE.mint_deep,  "#A6DAC3",     4.5},
    /* shoe   */ {"#F8CFCB",          "#E9A3A6",          "#D98E96",     8},
    /* hat    */ {PALETTE.lilac_deep, "#9A7CB8",          "#6E4E7E",     5.5},
    /* bag    */ {"#F3E1C0",          "#DDC39A",          "#C9A97E",     4.5},
};

// Returns the outer edge of a holder's rim.
static Rect rim_box(const ThingLook& look) {
    return Rect{0, 0, look.w * CELL_SIZE, look.h * CELL_SIZE}.expanded(-2.2);
}

// ---- the parts of most holders. `box` is the result of rim_box(). ----

static void front_side(Ctx& c, ThingKind kind, const Rect& box, const HolderColours& colours) {
    c.fillStyle = shadow_colour(0.2);
    fill_box(c, {box.x + 2, box.y + FRONT_HEIGHT + 4, box.w, box.h}, 11);
    const auto wickerwork = [&](Ctx& c) {
        if (kind != ThingKind::basket) return;
        const double top = box.bottom() - 4, bottom = box.bottom() + FRONT_HEIGHT;
        c.strokeStyle = "rgba(120,74,40,.3)";
        c.lineWidth = 1.3;
        c.beginPath();
        for (double x = box.x - 12; x < box.right() + 12; x += 7) {
            polyline_path(c, {{x, top}, {x + 12, bottom}});
            polyline_path(c, {{x + 12, top}, {x, bottom}});
        }
        c.stroke();
    };
    cel_box(c, {box.x, box.y + FRONT_HEIGHT, box.w, box.h}, 11, colours.side, 1.6, wickerwork);
}

static void rim(Ctx& c, ThingKind kind, const Rect& box, const HolderColours& colours) {
    const auto braid = [&](Ctx& c) {
        if (kind != ThingKind::basket) return;
        c.strokeStyle = "rgba(150,98,48,.4)";
        c.lineWidth = 1.5;
        c.beginPath();
        for (double x = box.x - 4; x < box.right(); x += 8)
            for (const double y : {box.y, box.bottom() - 8}) polyline_path(c, {{x, y + 8}, {x + 8, y}});
        for (double y = box.y + 8; y < box.bottom() - 8; y += 8)
            for (const double x : {box.x, box.right() - 8}) polyline_path(c, {{x, y + 8}, {x + 8, y}});
        c.stroke();
    };
    cel_box(c, box, 11, colours.rim, 1.6, braid);
}

// Draws the shadows of the rim inside a holder, and the pattern of a basket's cushion or a tray's bottom.
static void inside_details(Ctx& c, ThingKind kind, const Rect& box, const Rect& inside) {
    c.fillStyle = vertical_gradient(inside.y, inside.y + 19, {{0, shadow_colour(0.32)}, {1, shadow_colour(0)}});
    c.fillRect(inside.x, inside.y, inside.w, 19);
    c.fillStyle = horizontal_gradient(inside.x, inside.x + 14, {{0, shadow_colour(0.18)}, {1, shadow_colour(0)}});
    c.fillRect(inside.x, inside.y, 14, inside.h);
    c.fillStyle = "rgba(255,255,255,.4)";
    if (kind == ThingKind::basket) {
        for (double x = CELL_SIZE / 2; x < box.right(); x += CELL_SIZE)
            for (double y = CELL_SIZE / 2; y < box.bottom(); y += CELL_SIZE) heart(c, x, y - 5, 7);
    }
    if (kind == ThingKind::tray) {
        for (double x = inside.x + 8; x < inside.right(); x += 15.7) {
            fill_box(c, {x, inside.y + 4, 3, inside.h - 8}, 1.5);
        }
    }
}

static void inside_of_holder(Ctx& c, ThingKind kind, const Rect& box, const HolderColours& colours) {
    const Rect inside = box.expanded(-colours.wall);
    const Colour dark = mix(colours.inner, INK, 0.2), light = mix(colours.inner, "#FFFFFF", 0.12);
    const auto kept = c.scoped_save();
    c.fillStyle = vertical_gradient(inside.y, inside.bottom(), {{0, dark}, {0.35f, colours.inner}, {1, light}});
    fill_box(c, inside, 8);
    {
        const auto clipped = c.scoped_save();
        c.clip();
        inside_details(c, kind, box, inside);
    }
    rounded_rect_path(c, inside.x, inside.y, inside.w, inside.h, 8);
    c.strokeStyle = outline_colour(colours.inner);
    c.lineWidth = 1.3;
    c.stroke();
}

// ---- the box, which can be closed

static constexpr Colour CARDBOARD = "#E8B57E", LID = "#E0A86E";

static void tape_strip(Ctx& c, const Rect& tape, const Rect& reflection) {
    c.fillStyle = "rgba(255,236,206,.72)";
    fill_box(c, tape, 2);
    c.fillStyle = "rgba(255,255,255,.55)";
    fill_box(c, reflection, 1);
}

// Draws the closed lid. Its two halves meet along the longer side of the box, where tape covers the gap.
static void lid(Ctx& c, const Rect& box) {
    cel_box(c, box, 9, LID, 1.6);
    const Vec2 middle = box.centre();
    const Colour gap = outline_colour(LID, 0.4);
    const bool is_upright = box.h > box.w;
    if (is_upright) {
        line(c, gap, 1.4, {{middle.x, box.y + 5}, {middle.x, box.bottom() - 5}});
        const Rect tape = {middle.x - 6.5, box.y + 1, 13, box.h - 2};
        tape_strip(c, tape, {tape.x + 2.5, tape.y + 5, 2, tape.h - 10});
    } else {
        line(c, gap, 1.4, {{box.x + 5, middle.y}, {box.right() - 5, middle.y}});
        const Rect tape = {box.x + 1, middle.y - 6.5, box.w - 2, 13};
        tape_strip(c, tape, {tape.x + 5, tape.y + 2.5, tape.w - 10, 2});
    }
    c.fillStyle = PALETTE.rose_deep;
    heart(c, box.x + 15, box.y + 9, 7);
}

// Draws the flaps behind the box and at its sides. `open` is 0 for a closed box and 1 for an open one. `swing` changes
// the length of the flaps, so that they seem to swing.
static void back_and_side_flaps(Ctx& c, const Rect& box, double open, double swing) {
    const double length = 11 * open;
    const double left = box.x, right = box.right(), top = box.y, bottom = box.bottom();

    const double back_top = top - length * (1 + swing / 2);
    cel_polygon(c, {{left + 4, top + 1}, {right - 4, top + 1}, {right - 9, back_top}, {left + 9, back_top}},
                mix(CARDBOARD, "#FFFFFF", 0.14), 1.4);

    const double out = length * (0.7 + 0.4 * swing);
    cel_polygon(c, {{left + 1, top + 5}, {left + 1, bottom - 5}, {left - out, bottom - 1}, {left - out, top + 9}},
                CARDBOARD, 1.4);
    cel_polygon(c, {{right - 1, top + 5}, {right - 1, bottom - 5}, {right + out, bottom - 1}, {right + out, top + 9}},
                mix(CARDBOARD, INK, 0.07), 1.4);
}

static void front_flap(Ctx& c, const Rect& box, double open, double swing) {
    const double length = 13 * open * (1 + 0.3 * swing);
    const double left = box.x, right = box.right(), top = box.bottom(), bottom = top + length;
    cel_polygon(c, {{left + 4, top - 2}, {right - 4, top - 2}, {right - 8, bottom}, {left + 8, bottom}},
                mix(CARDBOARD, INK, 0.1), 1.4);
    c.fillStyle = "rgba(255,236,206,.7)";  // the torn tape
    fill_box(c, {box.centre().x - 3, top - 1, 6, 0.7 * length}, 1);
}

static void cardboard_box(Ctx& c, const Rect& box, const ThingLook& look) {
    const HolderColours& colours = COLOURS[int(ThingKind::box)];
    const double open = smoothstep(look.opened);
    front_side(c, ThingKind::box, box, colours);
    if (open == 0) {
        lid(c, box);
        paw_print(c, {box.centre().x, box.bottom() + FRONT_HEIGHT / 2 + 0.5}, 4, "rgba(255,246,236,.8)");
        return;
    }
    back_and_side_flaps(c, box, open, look.flap_swing);
    rim(c, ThingKind::box, box, colours);
    inside_of_holder(c, ThingKind::box, box, colours);
    front_flap(c, box, open, look.flap_swing);
    if (open == 1) return;
    // The lid fades out while the box opens.
    c.globalAlpha *= 1 - open;
    lid(c, box);
}

// ---- the other holders

// Draws a hat that lies on its crown, so that its opening is on top.
static void hat(Ctx& c, const HolderColours& colours) {
    soft_shadow(c, 29, 50, 22, 7, 0.24);
    const auto crown = [](Ctx& c) {
        c.moveTo(10, 22);
        c.bezierCurveTo(11, 42, 14, 52, 28, 52);
        c.bezierCurveTo(42, 52, 45, 42, 46, 22);
        c.closePath();
    };
    const auto ribbon = [](Ctx& c) {
        c.fillStyle = PALETTE.rose_deep;
        fill_oval(c, {28, 22}, 22, 18.5);
    };
    cel(c, crown, colours.side, 22, 52, 1.6, ribbon);
    // the brim, and the opening in it
    cel_oval(c, {28, 21}, 25.5, 13, colours.rim, 1.6);
    CanvasGradient deep = c.createRadialGradient(28, 24, 1, 28, 21, 17);
    deep.addColorStop(0, "#4F3560");
    deep.addColorStop(1, colours.inner);
    c.fillStyle = deep;
    fill_oval(c, {28, 21.5}, 16.5, 7.6);
    line(c, "rgba(255,255,255,.45)", 2, {{7, 18}, {12, 12}, {22, 10}});
    cel_disc(c, {41, 35.5}, 3.2, PALETTE.butter, 1.2);  // a button
}

// Draws the closed front part of a slipper, with a pompom. It covers the lower or right end of the shoe.
static void slipper_toe(Ctx& c, const Rect& box) {
    const bool is_upright = box.h > box.w;
    const Vec2 middle = is_upright ? Vec2{box.centre().x, box.bottom() - 22} : Vec2{box.right() - 22, box.centre().y};
    const double rx = is_upright ? box.w / 2 - 1 : 23, ry = is_upright ? 23 : box.h / 2 - 1;
    const auto dots = [&](Ctx& c) {
        static constexpr Vec2 DOTS[] = {{-11, -8}, {2, -14}, {11, -4}, {-2, 0}, {-13, 6}, {8, 10}, {-4, 14}};
        for (const Vec2 dot : DOTS) fill_disc(c, "rgba(255,255,255,.8)", middle + dot, 2.2);
    };
    cel_oval(c, middle, rx, ry, "#F8CFCB", 1.6, 0, dots);
    const Vec2 pompom = middle - (is_upright ? Vec2{0, 20} : Vec2{20, 0});
    cel_disc(c, pompom, 6.5, PALETTE.butter, 1.4);
}

static void bag_handle(Ctx& c, const Rect& box) {
    c.beginPath();
    c.moveTo(box.x + 0.3 * box.w, box.y + 4);
    c.quadraticCurveTo(box.centre().x, box.y - 25, box.x + 0.7 * box.w, box.y + 4);
    stroke_outlined(c, COLOURS[int(ThingKind::bag)].side, 4, 1.3);
}

static void any_holder(Ctx& c, ThingKind kind, const ThingLook& look) {
    const Rect box = rim_box(look);
    const HolderColours& colours = COLOURS[int(kind)];
    if (kind == ThingKind::box) return cardboard_box(c, box, look);
    if (kind == ThingKind::hat) return hat(c, colours);
    front_side(c, kind, box, colours);
    rim(c, kind, box, colours);
    inside_of_holder(c, kind, box, colours);
    if (kind == ThingKind::shoe) slipper_toe(c, box);
    if (kind == ThingKind::bag) bag_handle(c, box);
}

void draw_holder(Ctx& c, ThingKind kind, const ThingLook& look) {
    const bool is_closed = look.opened == 0;
    const bool has_still_flaps = (is_closed || look.opened == 1) && std::abs(look.flap_swing) < 0.001;
    if (kind == ThingKind::box && !has_still_flaps) return any_holder(c, kind, look);
    const uint64_t key = hash_of("du_r_uruz holder", kind, look.w, look.h, is_closed);
    draw_cached(c, key, [&] { any_holder(c, kind, look); });
}

}  // namespace tuft::du_r_uruz
