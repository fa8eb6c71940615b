// Draws the things on the board: mirrors and prisms, furniture, plants, and the targets of the light.
#include <algorithm>

#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

static constexpr Colour WICKER = "#E6B872", LEAF = "#8CCBB0", DARK_LEAF = "#7FC29F";

// ---- mirrors and prisms

// Returns one end of a pane's lower edge, measured from the middle of the edge. Depth is foreshortened, because the
// floor is seen from above and in front.
static Vec2 pane_end(double angle) { return {23 * std::cos(angle), 14.3 * std::sin(angle)}; }

static double pane_height(const Thing& pane) { return pane.kind == ThingKind::prism ? 30 : 34; }

// The glass of a mirror or prism as it is seen: an upright sheet that stands across its cell.
struct PaneShape {
    Vec2 start, end;  // the two ends of the lower edge; which one is on the left depends on the angle
    Vec2 up;          // from the lower edge to the upper one

    PaneShape(const Thing& pane, double angle)
        : start(Vec2{0, -4} - pane_end(angle)), end(Vec2{0, -4} + pane_end(angle)), up{0, -pane_height(pane)} {}

    // Returns a point of the glass. (0, 0) is the corner at `start`, and (1, 1) is the corner above `end`.
    Vec2 at(double across, double height) const { return start + (end - start) * across + up * height; }
    double top() const { return std::min(start.y, end.y) + up.y; }
    double bottom() const { return std::max(start.y, end.y); }
    void make_path(Ctx& c) const {
        c.beginPath();
        for (const Vec2 corner : {at(0, 0), at(1, 0), at(1, 1), at(0, 1)}) c.lineTo(corner.x, corner.y);
        c.closePath();
    }
};

// Draws a curved arrow around the foot of a pane, which shows that the pane can be turned.
static void turning_arrow(Ctx& c) {
    constexpr double END_ANGLE = 2.75;
    const Vec2 tip = {30 * std::cos(END_ANGLE), 5 + 17 * std::sin(END_ANGLE)};
    c.strokeStyle = "rgba(122,74,126,.45)";
    c.lineWidth = 2.4;
    c.beginPath();
    c.ellipse(0, 5, 30, 17, 0, 0.4, END_ANGLE);
    c.moveTo(tip.x - 3, tip.y + 8);
    c.lineTo(tip.x, tip.y);
    c.lineTo(tip.x + 8, tip.y + 2);
    c.stroke();
}

static void castors(Ctx& c) {
    for (const Vec2 wheel : {Vec2{-15, 12}, {15, 12}, {0, 16}}) {
        fill_oval(c, outline_colour("#7E6A86"), {wheel.x, wheel.y}, 5.4, 5.4);
        fill_oval(c, "#7E6A86", {wheel.x, wheel.y}, 4.2, 4.2);
        fill_oval(c, "#D6C8DC", {wheel.x, wheel.y + 1.4}, 1.7, 1.7);
    }
}

static void pane_base(Ctx& c, const Thing& pane) {
    const Colour colour = pane.kind == ThingKind::prism ? Colour("#E7D8EC") : Colour("#D9A57B");
    const double y = pane.can_slide ? 0.0 : 3.0;  // castors raise it
    cel_oval(c, {0, y}, 22, 12, colour);
    fill_oval(c, "rgba(255,250,240,.4)", {-5, -1}, 11, 4, -0.15);
}

// Fills the glass of a pane. A prism is translucent. A mirror reflects the sun if it is lit, otherwise the sky.
static void pane_glass(Ctx& c, const PaneShape& shape, bool is_prism, bool is_lit) {
    CanvasGradient glass = c.createLinearGradient(0, shape.top(), 0, shape.bottom());
    if (is_prism) {
        glass.addColorStop(0, "rgba(220,240,255,.82)");
        glass.addColorStop(1, "rgba(190,227,245,.62)");
    } else if (is_lit) {
        glass.addColorStop(0, "#FFFCEC");
        glass.addColorStop(0.5, "#FFEFB8");
        glass.addColorStop(1, "#FFD98C");
    } else {
        glass.addColorStop(0, "#EAF6FC");
        glass.addColorStop(0.55, "#B8DDF0");
        glass.addColorStop(1, "#94C7E4");
    }
    c.fillStyle = glass;
    shape.make_path(c);
    c.fill();
}

static void rainbow(Ctx& c, const PaneShape& shape) {
    static constexpr Colour COLOURS[] = {"#F4B3B0", "#FFD97A", "#BFE5D3", "#BFE3F5", "#E3D3EE"};
    double across = 0.2;
    for (const Colour& colour : COLOURS) {
        const Vec2 from = shape.at(across, 0.08), to = shape.at(across + 0.14, 0.92);
        line(c, colour.with_alpha(0.75f), 3, {from, to});
        across += 0.12;
    }
}

static void pane_frame(Ctx& c, const PaneShape& shape, Colour colour) {
    shape.make_path(c);
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = 5;
    c.stroke();
    c.strokeStyle = colour;
    c.lineWidth = 3;
    c.stroke();
    // a knob on each upper corner
    for (const double across : {0.0, 1.0}) {
        const Vec2 knob = shape.at(across, 1);
        fill_oval(c, outline_colour(colour), {knob.x, knob.y}, 3.9, 3.9);
        fill_oval(c, mix(colour, "#FFFFFF", 0.2), {knob.x, knob.y}, 2.9, 2.9);
    }
}

static void pane(Ctx& c, const Thing& thing, const ThingLook& look) {
    const bool is_prism = thing.kind == ThingKind::prism;
    soft_shadow(c, 0, 5, 28, 14, 0.2);
    if (look.shows_arrow) turning_arrow(c);
    if (thing.can_slide) castors(c);
    pane_base(c, thing);

    const PaneShape shape(thing, look.angle);
    pane_glass(c, shape, is_prism, look.is_lit);
    if (is_prism) rainbow(c, shape);
    // reflections
    line(c, "rgba(255,255,255,.85)", 2.6, {shape.at(0.2, 0.5), shape.at(0.42, 0.86)});
    line(c, "rgba(255,255,255,.6)", 1.6, {shape.at(0.34, 0.42), shape.at(0.58, 0.84)});
    if (is_prism && look.is_lit) {
        shape.make_path(c);
        c.fillStyle = "rgba(255,250,226,.45)";
        c.fill();
    }
    pane_frame(c, shape, is_prism ? Colour("#C9A9D6") : Colour("#B97B52"));
}

// Draws a twinkling star on an upper corner of a prism.
static void prism_sparkle(Ctx& c, const Thing& prism, const ThingLook& look) {
    const Vec2 corner = pane_end(look.angle) + Vec2{1, -5 - pane_height(prism)};
    c.fillStyle = "#FFFFFF";
    star(c, corner.x, corner.y, 4.5 + std::sin(3 * look.t));
}

// ---- furniture

// Draws the crossing lines of wicker. It is used as a pattern, so it is clipped to the shape of the furniture.
static void wicker_lines(Ctx& c) {
    c.beginPath();
    for (int x = -80; x <= 40; x += 6) {
        c.moveTo(x, 0);
        c.lineTo(x + 60, -60);
        c.moveTo(x + 60, 0);
        c.lineTo(x, -60);
    }
    c.strokeStyle = "rgba(160,104,52,.28)";
    c.lineWidth = 1.2;
    c.stroke();
}

// Draws a shape of wicker, shaded from `top` to `bottom`.
static void wicker_part(Ctx& c, DrawFunctionRef path, Colour fill, double top, double bottom) {
    const auto kept = c.scoped_save();
    c.lineWidth = 1.7;
    shaded_part(c, path, fill, top, bottom, {.pattern = wicker_lines});
}

static void chair(Ctx& c) {
    soft_shadow(c, 0, 3, 29, 11, 0.22);
    // legs, back and seat
    for (const double x : {-18.0, 18.0}) cel_box(c, {x - 2.5, -4, 5, 9}, 2, "#C98F4E", 1.4);
    const auto back = [](Ctx& c) {
        c.moveTo(-22, -10);
        c.bezierCurveTo(-27, -62, 27, -62, 22, -10);
        c.closePath();
    };
    wicker_part(c, back, WICKER, -50, -10);
    wicker_part(c, [](Ctx& c) { c.roundRect(-23, -16, 46, 16, 6); }, "#E0AC62", -16, 0);
    // a pillow
    cel_oval(c, {0, -17}, 18, 7, PALETTE.mint);
    fill_oval(c, "rgba(255,255,255,.5)", {-5, -19.5}, 7, 1.8, -0.1);
    // armrests
    for (const double side : {-1.0, 1.0}) cel_box(c, {side * 23 - 4, -27, 8, 22}, 4, "#DDA75E", 1.5);
}

static void pouffe(Ctx& c) {
    soft_shadow(c, 0, 3, 28, 11, 0.22);
    const auto drum = [](Ctx& c) {
        c.moveTo(-22, -22);
        c.bezierCurveTo(-29, -12, -27, 2, -19, 4);
        c.quadraticCurveTo(0, 9, 19, 4);
        c.bezierCurveTo(27, 2, 29, -12, 22, -22);
        c.closePath();
    };
    const auto pleats = [](Ctx& c) {
        c.beginPath();
        for (int x = -18; x <= 18; x += 6) {
            c.moveTo(x, -22);
            c.quadraticCurveTo(1.35 * x, -8, x, 8);
        }
        c.strokeStyle = "rgba(200,110,115,.35)";
        c.lineWidth = 1.5;
        c.stroke();
    };
    {
        const auto kept = c.scoped_save();
        c.lineWidth = 1.7;
        shaded_part(c, drum, PALETTE.rose, -22, 7, {.pattern = pleats});
    }
    // the top, with a button
    cel_oval(c, {0, -22}, 22, 8.5, "#F8C8C2");
    cel_oval(c, {0, -22.5}, 3.4, 2, PALETTE.rose_deep, 1.2);
}

static void books_and_mug(Ctx& c) {
    soft_shadow(c, 0, 3, 27, 10, 0.22);
    struct Book { double x, y, w; Colour cover; };
    static constexpr Book BOOKS[] = {
        {-20, -8, 40, PALETTE.lilac_deep}, {-16, -19, 35, PALETTE.mint_deep}, {-20, -30, 38, PALETTE.rose_deep}};
    for (const Book& book : BOOKS) {
        cel_box(c, {book.x, book.y, book.w, 11}, 3, book.cover, 1.5);
        c.fillStyle = "#FFF6EC";  // pages
        fill_box(c, {book.x + book.w - 9, book.y + 2.2, 8, 6.6}, 1.5);
        c.fillStyle = "rgba(255,246,236,.75)";  // a label on the spine
        fill_box(c, {book.x + 6, book.y + 3.5, 10, 4}, 1.5);
    }
    // a mug of cocoa: its handle, then the mug
    line(c, outline_colour(PALETTE.butter), 4.6, {{8, -42}, {16, -43}, {15, -34}, {8, -35}});
    line(c, PALETTE.butter, 2, {{8, -42}, {16, -43}, {15, -34}, {8, -35}});
    cel_box(c, {-8, -46, 17, 16}, 4, PALETTE.butter, 1.5);
    fill_oval(c, "#A8714C", {0.5, -44.5}, 6, 1.7);
}

static void sideboard(Ctx& c) {
    soft_shadow(c, 0, 4, 32, 11, 0.24);
    for (const double x : {-22.0, 22.0}) cel_box(c, {x - 2.5, 0, 5, 8}, 2, "#B67D55", 1.3);
    cel_box(c, {-27, -34, 54, 38}, 4, WOOD);
    // doors with knobs
    for (const double x : {-24.0, 1.0}) {
        cel_box(c, {x, -27, 23, 27}, 3, mix(WOOD, "#FFFFFF", 0.12), 1.2);
        fill_oval(c, "#F2D9BE", {x < 0 ? -4.5 : 4.5, -13}, 2, 2);
    }
    cel_box(c, {-29, -38, 58, 7}, 3, "#C98E66", 1.5);

    // a flower in a vase
    line(c, "#6FB596", 2, {{-12, -50}, {-13, -60}});
    for (int i = 0; i < 5; i++) {
        const double angle = i * TAU / 5;
        fill_oval(c, PALETTE.rose, {-13 + 4 * std::cos(angle), -62 + 4 * std::sin(angle)}, 2.9, 2.9);
    }
    fill_oval(c, PALETTE.butter, {-13, -62}, 2.4, 2.4);
    const auto vase = [](Ctx& c) {
        c.moveTo(-15, -52);
        c.lineTo(-9, -52);
        c.bezierCurveTo(-9, -47, -5, -46, -6, -38);
        c.lineTo(-18, -38);
        c.bezierCurveTo(-19, -46, -15, -47, -15, -52);
        c.closePath();
    };
    cel(c, vase, PALETTE.sky, -52, -38, 1.4);
    // a small box
    cel_box(c, {4, -46, 17, 8}, 2.5, PALETTE.lilac, 1.4);
}

// ---- plants

// Draws a leaf that grows up from (0, 0), rotated by `angle`.
static void leaf(Ctx& c, double angle, double length, double width, Colour colour) {
    const auto kept = c.scoped_save();
    c.rotate(angle);
    c.beginPath();
    c.moveTo(0, 2);
    c.bezierCurveTo(-width, -0.35 * length, -0.8 * width, -0.8 * length, 0, -length);
    c.bezierCurveTo(0.8 * width, -0.8 * length, width, -0.35 * length, 0, 2);
    c.closePath();
    c.fillStyle = colour;
    c.fill();
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = 1.4;
    c.stroke();
    line(c, "rgba(255,255,255,.35)", 1.2, {{0, -2}, {0, -0.78 * length}});
}

static void fan_of_leaves(Ctx& c, bool is_fern, const ThingLook& look) {
    const int count = is_fern ? 7 : 4;
    const double angle_between = is_fern ? 0.36 : 0.55;
    const double max_length = is_fern ? 40 : 33;
    const double width = is_fern ? 9 : 10;
    const double sway = 0.04 * std::sin(1.3 * look.t) + look.sway;
    for (int order = 0; order < count; order++) {
        // From the outside in, left and right in turn, so that the middle leaves cover the outer ones.
        const int i = order % 2 ? count - 1 - order / 2 : order / 2;
        const double angle = (i - (count - 1) / 2.0) * angle_between;
        const double length = max_length - 6 * std::abs(angle);
        const bool is_odd = i % 2;
        const double leaf_sway = is_odd ? -0.6 * sway : sway;
        leaf(c, angle + leaf_sway, length, width, is_odd ? DARK_LEAF : LEAF);
    }
}

static void potted_plant(Ctx& c, bool is_fern, const ThingLook& look) {
    soft_shadow(c, 0, 3, is_fern ? 29 : 23, is_fern ? 11 : 9, 0.2);
    const Colour pot = is_fern ? Colour("#B79BD0") : Colour("#E59B74");
    const double half_width = is_fern ? 17 : 13, h = is_fern ? 20 : 17;
    if (is_fern) cel_oval(c, {0, 3}, 20, 5, "#C9906C", 1.4);  // a saucer
    {
        const auto kept = c.scoped_save();
        c.translate(0, -h);
        fan_of_leaves(c, is_fern, look);
    }
    c.draw_cached(hash_of("sunbeam pot", is_fern), [&] {
        const double w = half_width;
        cel_polygon(c, {{-w, -h + 2}, {w, -h + 2}, {0.74 * w, 3}, {-0.74 * w, 3}}, pot, 1.6);
        cel_box(c, {-w - 2, -h - 2, 2 * w + 4, 6.5}, 3, mix(pot, "#FFFFFF", 0.18), 1.5);
    });
}

// ---- any thing

static void cached_pane(Ctx& c, const Thing& thing, const ThingLook& look) {
    const uint64_t key =
        hash_of("sunbeam", thing.kind, thing.is_backslash, thing.can_slide, look.is_lit, look.shows_arrow);
    c.draw_cached(key, [&] { pane(c, thing, look); });
}

void draw_thing(Ctx& c, const Thing& thing, const ThingLook& look) {
    const auto cached_furniture = [&](void (*draw)(Ctx&)) {
        c.draw_cached(hash_of("sunbeam", thing.kind), [&] { draw(c); });
    };
    switch (thing.kind) {
        case ThingKind::mirror:
        case ThingKind::prism:
            if (look.is_turning) pane(c, thing, look);
            else cached_pane(c, thing, look);
            if (thing.kind == ThingKind::prism) prism_sparkle(c, thing, look);
            return;
        case ThingKind::chair: return cached_furniture(chair);
        case ThingKind::pouffe: return cached_furniture(pouffe);
        case ThingKind::books: return cached_furniture(books_and_mug);
        case ThingKind::sideboard: return cached_furniture(sideboard);
        case ThingKind::plant: return potted_plant(c, false, look);
        case ThingKind::fern: return potted_plant(c, true, look);
    }
}

// ---- targets

static void cushion(Ctx& c, bool is_warm) {
    soft_shadow(c, 0, 4, 31, 16, 0.2);
    const Colour cloth = mix(PALETTE.rose, "#FFC8A0", 0.5 * is_warm);
    const auto scalloped_edge = [](Ctx& c) {
        for (int i = 0; i <= 48; i++) {
            const double angle = i * TAU / 48, r = 1 + 0.06 * std::cos(8 * angle);
            c.lineTo(27 * r * std::cos(angle), 15 * r * std::sin(angle));
        }
        c.closePath();
    };
    cel(c, scalloped_edge, cloth, -15, 15);
    fill_oval(c, mix("#F8CBC6", "#FFE0BE", 0.6 * is_warm), {0, -1}, 20, 10);
    c.fillStyle = "rgba(255,255,255,.45)";
    heart(c, 0, -6, 7);
}

void draw_cushion(Ctx& c, bool is_warm) {
    c.draw_cached(hash_of("sunbeam cushion", is_warm), [&] { cushion(c, is_warm); });
}

// Draws a flower around (0, 0). `size` grows from 0 to 1 while the flower opens.
static void flower(Ctx& c, double size, double t) {
    const auto petals = [&](Colour colour, double r) {
        for (int i = 0; i < 6; i++) {
            const double angle = 0.3 * t + i * TAU / 6;
            fill_oval(c, colour, {6.5 * size * std::cos(angle), 6.5 * size * std::sin(angle)}, r, r);
        }
    };
    petals(outline_colour(PALETTE.butter), 5 * size + 0.8);
    petals(PALETTE.butter, 5 * size);
    fill_oval(c, PALETTE.rose_deep, {0, 0}, 4 * size, 4 * size);
}

static void sprout(Ctx& c, double growth, double t) {
    const double height = 10 + 16 * growth;
    const auto kept = c.scoped_save();
    c.translate(0, -14);
    c.rotate(0.06 * std::sin(1.5 * t));
    line(c, "#6FB596", 2.6, {{0, 2}, {0, -height}});
    for (const double side : {-1.0, 1.0}) {
        const auto stem = c.scoped_save();
        c.translate(0, -0.45 * height);
        leaf(c, side * 1.05, 10 + 3 * growth, 4, side < 0 ? LEAF : DARK_LEAF);
    }
    if (growth <= 0) return;
    c.translate(0, -height);
    flower(c, growth, t);
}

void draw_seedling(Ctx& c, double growth, double t) {
    soft_shadow(c, 0, 4, 19, 8, 0.18);
    sprout(c, growth, t);
    // the pot
    c.draw_cached(hash_of("sunbeam seed"), [&] {
        fill_oval(c, "#9A6A50", {0, -13}, 11, 3.4);
        cel_polygon(c, {{-12, -13}, {12, -13}, {9, 4}, {-9, 4}}, PALETTE.cream, 1.6);
        c.fillStyle = PALETTE.rose;
        heart(c, 0, -8, 4.5);
    });
}

}  // namespace tuft::sunbeam
