#include <algorithm>

#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

static constexpr Colour WICKER = "#E6B872", LEAF = "#8CCBB0", LEAF_2 = "#7FC29F";

// ---- panes

// How the pane stands, as a point of the floor: x from its foot's middle, y foreshortened.
static Vec2 pane_foot(double angle) { return {23 * std::cos(angle), 14.3 * std::sin(angle)}; }

// Around the foot of a pane that the light hasn't found yet: it can be turned.
static void turning_hint(Ctx& c) {
    constexpr double END = 2.75;
    const Vec2 tip = {30 * std::cos(END), 5 + 17 * std::sin(END)};
    c.strokeStyle = "rgba(122,74,126,.45)";
    c.lineWidth = 2.4;
    c.beginPath();
    c.ellipse(0, 5, 30, 17, 0, 0.4, END);
    c.moveTo(tip.x - 3, tip.y + 8);
    c.lineTo(tip.x, tip.y);
    c.lineTo(tip.x + 8, tip.y + 2);
    c.stroke();
}

static double height(const BeamObject& pane) { return pane.kind == Kind::prism ? 30 : 34; }

static void paint_pane(Ctx& c, const BeamObject& thing, const ThingLook& look) {
    const bool prism = thing.kind == Kind::prism;
    soft_shadow(c, 0, 5, 28, 14, 0.2);
    if (look.hint) turning_hint(c);
    if (thing.push)
        for (const Vec2 wheel : {Vec2{-15, 12}, {15, 12}, {0, 16}}) {
            fill_oval(c, outline_colour("#7E6A86"), {wheel.x, wheel.y}, 5.4, 5.4);
            fill_oval(c, "#7E6A86", {wheel.x, wheel.y}, 4.2, 4.2);
            fill_oval(c, "#D6C8DC", {wheel.x, wheel.y + 1.4}, 1.7, 1.7);
        }
    const Colour base = prism ? Colour("#E7D8EC") : Colour("#D9A57B");
    cel_oval(c, {0, thing.push ? 0.0 : 3.0}, 22, 12, base);
    fill_oval(c, "rgba(255,250,240,.4)", {-5, -1}, 11, 4, -0.15);

    // A quarter turn shows as the foot's other diagonal.
    const Vec2 side = pane_foot(look.angle), up = {0, -height(thing)};
    const Vec2 a = Vec2{0, -4} - side, b = Vec2{0, -4} + side;
    const auto at = [&](double across, double high) { return a + (b - a) * across + up * high; };
    const auto shape = [&](double inset) {
        c.beginPath();
        for (const Vec2 corner : {at(inset, inset), at(1 - inset, inset), at(1 - inset, 1 - inset), at(inset, 1 - inset)}) c.lineTo(corner.x, corner.y);
        c.closePath();
    };
    const double top = std::min(a.y, b.y) + up.y, bottom = std::max(a.y, b.y);
    CanvasGradient glass = c.createLinearGradient(0, top, 0, bottom);
    if (prism) {
        glass.addColorStop(0, "rgba(220,240,255,.82)");
        glass.addColorStop(1, "rgba(190,227,245,.62)");
    } else if (look.touched) {  // it shows the sun
        glass.addColorStop(0, "#FFFCEC");
        glass.addColorStop(0.5, "#FFEFB8");
        glass.addColorStop(1, "#FFD98C");
    } else {
        glass.addColorStop(0, "#EAF6FC");
        glass.addColorStop(0.55, "#B8DDF0");
        glass.addColorStop(1, "#94C7E4");
    }
    c.fillStyle = glass;
    shape(0);
    c.fill();
    if (prism) {
        static constexpr Colour RAINBOW[] = {"#F4B3B0", "#FFD97A", "#BFE5D3", "#BFE3F5", "#E3D3EE"};
        double across = 0.2;
        for (const Colour& colour : RAINBOW) {
            const Vec2 from = at(across, 0.08), to = at(across + 0.14, 0.92);
            line(c, colour.with_alpha(0.75f), 3, {from, to});
            across += 0.12;
        }
    }
    line(c, "rgba(255,255,255,.85)", 2.6, {at(0.2, 0.5), at(0.42, 0.86)});
    line(c, "rgba(255,255,255,.6)", 1.6, {at(0.34, 0.42), at(0.58, 0.84)});
    if (prism && look.touched) {
        shape(0);
        c.fillStyle = "rgba(255,250,226,.45)";
        c.fill();
    }
    const Colour frame = prism ? Colour("#C9A9D6") : Colour("#B97B52");
    shape(0);
    c.strokeStyle = outline_colour(frame);
    c.lineWidth = 5;
    c.stroke();
    c.strokeStyle = frame;
    c.lineWidth = 3;
    c.stroke();
    for (const double corner : {0.0, 1.0}) {
        const Vec2 knob = at(corner, 1);
        fill_oval(c, outline_colour(frame), {knob.x, knob.y}, 3.9, 3.9);
        fill_oval(c, mix(frame, "#FFFFFF", 0.2), {knob.x, knob.y}, 2.9, 2.9);
    }
}

static void paint_sparkle(Ctx& c, const BeamObject& prism, const ThingLook& look) {
    const Vec2 corner = pane_foot(look.angle) + Vec2{1, -5 - height(prism)};
    c.fillStyle = "#FFFFFF";
    star(c, corner.x, corner.y, 4.5 + std::sin(3 * look.t));
}

// ---- furniture

// Wicker: lines both ways, within the shape that is being shaded.
static void weave(Ctx& c) {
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

static void woven(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1) {
    const auto kept = c.scoped_save();
    c.lineWidth = 1.7;
    shaded_part(c, path, fill, y0, y1, {.pattern = weave});
}

static void paint_chair(Ctx& c) {
    soft_shadow(c, 0, 3, 29, 11, 0.22);
    for (const double x : {-18.0, 18.0}) cel_box(c, {x - 2.5, -4, 5, 9}, 2, "#C98F4E", 1.4);
    const auto back = [](Ctx& c) {
        c.moveTo(-22, -10);
        c.bezierCurveTo(-27, -62, 27, -62, 22, -10);
        c.closePath();
    };
    woven(c, back, WICKER, -50, -10);
    woven(c, [](Ctx& c) { c.roundRect(-23, -16, 46, 16, 6); }, "#E0AC62", -16, 0);
    cel_oval(c, {0, -17}, 18, 7, PALETTE.mint);
    fill_oval(c, "rgba(255,255,255,.5)", {-5, -19.5}, 7, 1.8, -0.1);
    for (const double side : {-1.0, 1.0}) cel_box(c, {side * 23 - 4, -27, 8, 22}, 4, "#DDA75E", 1.5);
}

static void paint_pouffe(Ctx& c) {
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
    cel_oval(c, {0, -22}, 22, 8.5, "#F8C8C2");
    cel_oval(c, {0, -22.5}, 3.4, 2, PALETTE.rose_deep, 1.2);
}

static void paint_books(Ctx& c) {
    soft_shadow(c, 0, 3, 27, 10, 0.22);
    struct Book { double x, y, w; Colour cover; };
    for (const Book& book : {Book{-20, -8, 40, PALETTE.lilac_deep}, {-16, -19, 35, PALETTE.mint_deep}, {-20, -30, 38, PALETTE.rose_deep}}) {
        cel_box(c, {book.x, book.y, book.w, 11}, 3, book.cover, 1.5);
        c.fillStyle = "#FFF6EC";  // the pages
        fill_box(c, {book.x + book.w - 9, book.y + 2.2, 8, 6.6}, 1.5);
        c.fillStyle = "rgba(255,246,236,.75)";
        fill_box(c, {book.x + 6, book.y + 3.5, 10, 4}, 1.5);
    }
    line(c, outline_colour(PALETTE.butter), 4.6, {{8, -42}, {16, -43}, {15, -34}, {8, -35}});
    line(c, PALETTE.butter, 2, {{8, -42}, {16, -43}, {15, -34}, {8, -35}});
    cel_box(c, {-8, -46, 17, 16}, 4, PALETTE.butter, 1.5);
    fill_oval(c, "#A8714C", {0.5, -44.5}, 6, 1.7);
}

static void paint_sideboard(Ctx& c) {
    soft_shadow(c, 0, 4, 32, 11, 0.24);
    for (const double x : {-22.0, 22.0}) cel_box(c, {x - 2.5, 0, 5, 8}, 2, "#B67D55", 1.3);
    cel_box(c, {-27, -34, 54, 38}, 4, WOOD);
    for (const double x : {-24.0, 1.0}) {
        cel_box(c, {x, -27, 23, 27}, 3, mix(WOOD, "#FFFFFF", 0.12), 1.2);
        fill_oval(c, "#F2D9BE", {x < 0 ? -4.5 : 4.5, -13}, 2, 2);
    }
    cel_box(c, {-29, -38, 58, 7}, 3, "#C98E66", 1.5);

    line(c, "#6FB596", 2, {{-12, -50}, {-13, -60}});
    for (int i = 0; i < 5; i++) fill_oval(c, PALETTE.rose, {-13 + 4 * std::cos(i * TAU / 5), -62 + 4 * std::sin(i * TAU / 5)}, 2.9, 2.9);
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
    cel_box(c, {4, -46, 17, 8}, 2.5, PALETTE.lilac, 1.4);
}

// ---- plants

static void leaf(Ctx& c, double turned, double length, double width, Colour colour) {
    const auto kept = c.scoped_save();
    c.rotate(turned);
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

static void paint_plant(Ctx& c, bool big, const ThingLook& look) {
    soft_shadow(c, 0, 3, big ? 29 : 23, big ? 11 : 9, 0.2);
    const Colour pot = big ? Colour("#B79BD0") : Colour("#E59B74");
    const double w = big ? 17 : 13, h = big ? 20 : 17;
    if (big) cel_oval(c, {0, 3}, 20, 5, "#C9906C", 1.4);
    {
        const auto kept = c.scoped_save();
        c.translate(0, -h);
        const int leaves = big ? 7 : 4;
        for (int order = 0; order < leaves; order++) {
            // The outer leaves first, those in the middle in front of them.
            const int i = order % 2 ? leaves - 1 - order / 2 : order / 2;
            const double spread = (i - (leaves - 1) / 2.0) * (big ? 0.36 : 0.55), sway = 0.04 * std::sin(1.3 * look.t) + look.sway;
            const double length = (big ? 40 : 33) - 6 * std::abs(spread);
            leaf(c, spread + (i % 2 ? -0.6 * sway : sway), length, big ? 9 : 10, i % 2 ? LEAF_2 : LEAF);
        }
    }
    c.draw_cached(hash_of("sunbeam pot", big), [&] {
        cel_polygon(c, {{-w, -h + 2}, {w, -h + 2}, {0.74 * w, 3}, {-0.74 * w, 3}}, pot, 1.6);
        cel_box(c, {-w - 2, -h - 2, 2 * w + 4, 6.5}, 3, mix(pot, "#FFFFFF", 0.18), 1.5);
    });
}

void paint_thing(Ctx& c, const BeamObject& thing, const ThingLook& look) {
    // What only slides is drawn once.
    const auto furniture = [&](void (*paint)(Ctx&)) {
        c.draw_cached(hash_of("sunbeam", thing.kind), [&] { paint(c); });
    };
    switch (thing.kind) {
        case Kind::mirror:
        case Kind::prism:
            if (look.turning) paint_pane(c, thing, look);
            else c.draw_cached(hash_of("sunbeam", thing.kind, thing.o, thing.push, look.touched, look.hint), [&] { paint_pane(c, thing, look); });
            if (thing.kind == Kind::prism) paint_sparkle(c, thing, look);
            return;
        case Kind::chair: return furniture(paint_chair);
        case Kind::pouffe: return furniture(paint_pouffe);
        case Kind::books: return furniture(paint_books);
        case Kind::sideboard: return furniture(paint_sideboard);
        case Kind::plant:
        case Kind::fern: return paint_plant(c, thing.kind == Kind::fern, look);
    }
}

// ---- targets

static void draw_cushion(Ctx& c, bool warm) {
    soft_shadow(c, 0, 4, 31, 16, 0.2);
    const Colour cloth = mix(PALETTE.rose, "#FFC8A0", 0.5 * warm);
    const auto scallops = [](Ctx& c) {
        for (int i = 0; i <= 48; i++) {
            const double a = i * TAU / 48, r = 1 + 0.06 * std::cos(8 * a);
            c.lineTo(27 * r * std::cos(a), 15 * r * std::sin(a));
        }
        c.closePath();
    };
    cel(c, scallops, cloth, -15, 15);
    fill_oval(c, mix("#F8CBC6", "#FFE0BE", 0.6 * warm), {0, -1}, 20, 10);
    c.fillStyle = "rgba(255,255,255,.45)";
    heart(c, 0, -6, 7);
}

void paint_cushion(Ctx& c, bool warm) {
    c.draw_cached(hash_of("sunbeam cushion", warm), [&] { draw_cushion(c, warm); });
}

void paint_seedling(Ctx& c, double grown, double t) {
    soft_shadow(c, 0, 4, 19, 8, 0.18);
    const double high = 10 + 16 * grown;
    {
        const auto kept = c.scoped_save();
        c.translate(0, -14);
        c.rotate(0.06 * std::sin(1.5 * t));
        line(c, "#6FB596", 2.6, {{0, 2}, {0, -high}});
        for (const double side : {-1.0, 1.0}) {
            const auto place = c.scoped_save();
            c.translate(0, -0.45 * high);
            leaf(c, side * 1.05, 10 + 3 * grown, 4, side < 0 ? LEAF : LEAF_2);
        }
        if (grown > 0) {
            c.translate(0, -high);
            for (int i = 0; i < 6; i++) {
                const double a = 0.3 * t + i * TAU / 6;
                fill_oval(c, outline_colour(PALETTE.butter), {6.5 * grown * std::cos(a), 6.5 * grown * std::sin(a)}, 5 * grown + 0.8, 5 * grown + 0.8);
            }
            for (int i = 0; i < 6; i++) {
                const double a = 0.3 * t + i * TAU / 6;
                fill_oval(c, PALETTE.butter, {6.5 * grown * std::cos(a), 6.5 * grown * std::sin(a)}, 5 * grown, 5 * grown);
            }
            fill_oval(c, PALETTE.rose_deep, {0, 0}, 4 * grown, 4 * grown);
        }
    }
    c.draw_cached(hash_of("sunbeam seed"), [&] {
        fill_oval(c, "#9A6A50", {0, -13}, 11, 3.4);
        cel_polygon(c, {{-12, -13}, {12, -13}, {9, 4}, {-9, 4}}, PALETTE.cream, 1.6);
        c.fillStyle = PALETTE.rose;
        heart(c, 0, -8, 4.5);
    });
}

}  // namespace tuft::sunbeam
