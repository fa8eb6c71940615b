#include "den/art/things/rugs.h"

#include "den/art/shapes.h"
#include "den/art/things/colours.h"

namespace tuft::den {

// Where a rug lies on its cells.
static Rect lying(const Box& box, double margin = 5) { return {-box.w / 2 + margin, -box.d + margin, box.w - 2 * margin, box.d - 2 * margin - 2}; }

static DrawFunction rounded(const Rect& r, double radius) {
    return [=](Ctx& c) { c.roundRect(r.x, r.y, r.w, r.h, radius); };
}

// A rug of this outline with its pattern, on top of its own thickness.
static void lay(Ctx& c, DrawFunctionRef edge, Colour fill, const Rect& r, DrawFunctionRef pattern) {
    {
        auto kept = c.scoped_save();
        c.translate(0, 3);
        c.beginPath();
        edge(c);
        c.fillStyle = mix(fill, INK, 0.28);
        c.fill();
        c.lineWidth = 1.5;
        c.strokeStyle = outline_colour(fill);
        c.stroke();
    }
    cel(c, edge, fill, r.y, r.bottom(), 1.5, pattern);
}

// ---- the two that everybody has first

// Hearts on a rectangle, with a fringe at its short ends or in front.
static void hearts_rug(Ctx& c, const Box& box) {
    const Rect r = lying(box);
    const bool turned = r.w < r.h;
    for (double k = 8; k < (turned ? r.w : r.h) - 6; k += 6) {
        const Colour thread = mix(ROSE, INK, 0.35);
        if (turned) line(c, thread, 2, {{r.x + k, r.bottom()}, {r.x + k + 1, r.bottom() + 5}});
        else for (const double side : {-1.0, 1.0}) line(c, thread, 2, {{side * r.w / 2, r.y + k}, {side * (r.w / 2 + 5), r.y + k + 1}});
    }
    lay(c, rounded(r, 14), ROSE, r, [&](Ctx& c) {
        stitches(c, rounded(r.expanded(-6), 9), CREAM, 2, 5);
        const int columns = std::max(1, int(std::lround(r.w / 48))), rows = std::max(1, int(std::lround(r.h / 40)));
        c.fillStyle = PALETTE.butter_deep;
        for (int i = 0; i < columns * rows; i++) heart(c, r.x + r.w * (i % columns + 0.5) / columns, r.y + r.h * (i / columns + 0.5) / rows - 5, 5);
    });
}

// A border of arcs that are all alike, on a rug of any size and shape.
static void lace(Ctx& c, const Oval& oval) {
    constexpr double ARC = 12.5, OUT = 6, FINE = 0.01;
    const auto on = [&](double angle, double out) {
        const Vec2 way{std::cos(angle), std::sin(angle)}, steep{way.x / oval.rx, way.y / oval.ry};
        return oval.at + Vec2{oval.rx * way.x, oval.ry * way.y} + steep * (out / steep.length());
    };
    std::vector<double> far{0};  // along the edge, up to each of so fine steps
    for (double angle = FINE; angle < TAU + FINE / 2; angle += FINE) far.push_back(far.back() + (on(angle, 0) - on(angle - FINE, 0)).length());
    const int arcs = std::max(8, int(std::lround(far.back() / ARC)));
    const auto angle_at = [&](double share) { return FINE * double(std::ranges::lower_bound(far, share * far.back()) - far.begin()); };
    const Vec2 start = on(0, -1);
    c.moveTo(start.x, start.y);
    for (int i = 1; i <= arcs; i++) {
        const Vec2 bump = on(angle_at((i - 0.5) / arcs), OUT), valley = i == arcs ? start : on(angle_at(double(i) / arcs), -1);
        c.quadraticCurveTo(bump.x, bump.y, valley.x, valley.y);
    }
    c.closePath();
}

void rug_small(Ctx& c, const Box& box, const DrawState& state) {
    if (state.context.options.plain) return hearts_rug(c, box);
    const Rect r = lying(box);
    const Vec2 middle = r.centre();
    const auto ring = [&](double in) { return oval_path({middle, r.w / 2 - in, r.h / 2 - 0.8 * in}); };
    lay(c, [&](Ctx& c) { lace(c, {middle, r.w / 2, r.h / 2}); }, LILAC, r, [&](Ctx& c) {
        fill_oval(c, mix(LILAC, CREAM, 0.6), middle, r.w / 2 - 15, r.h / 2 - 12);
        stitches(c, ring(8), "#FFFFFF", 2.2, 6);
        stitches(c, ring(19), VIOLET, 1.4, 3);
        paw_print(c, middle + Vec2{0, 2}, 0.21 * std::min(r.w, r.h), mix(LILAC, VIOLET, 0.55));
    });
}

void rug_big(Ctx& c, const Box& box, const DrawState&) {
    constexpr Colour WOOL = "#FFE9C6", HONEY = "#F7CF92";
    const Rect r = lying(box, 7);
    const Vec2 middle = r.centre();
    const double rx = r.w / 2, ry = r.h / 2;
    lay(c, [&](Ctx& c) { scalloped_path(c, {middle, rx, ry}, 26, 0.055); }, WOOL, r, [&](Ctx& c) {
        struct Ring { double far; Colour colour; };
        for (const Ring ring : {Ring{0.87, HONEY}, {0.78, WOOL}, {0.6, ROSE}, {0.52, WOOL}, {0.36, HONEY}}) fill_oval(c, ring.colour, middle, ring.far * rx, ring.far * ry);
        for (int i = 0; i < 16; i++) {  // tufts between the rings
            const double a = (i + 0.5) * TAU / 16;
            fill_oval(c, mix(HONEY, CREAM, 0.3), middle + Vec2{0.69 * rx * std::cos(a), 0.69 * ry * std::sin(a)}, 4, 2.6, a);
        }
        c.fillStyle = CREAM;
        star(c, 0, middle.y + 1, 0.22 * std::min(rx, ry) + 4);
    });
}

// ---- the kneading blanket

// Round bumps along each side, and so many of them that they stay about as large on any blanket.
static void bumpy(Ctx& c, const Rect& r) {
    constexpr double OUT = 4;
    const int across = std::max(3, int(std::lround(r.w / 10))), down = std::max(2, int(std::lround(r.h / 10)));
    const double w = r.w / across, h = r.h / down;
    c.moveTo(r.x, r.y);
    for (int i = 0; i < across; i++) c.quadraticCurveTo(r.x + w * (i + 0.5), r.y - OUT, r.x + w * (i + 1), r.y);
    for (int i = 0; i < down; i++) c.quadraticCurveTo(r.right() + OUT, r.y + h * (i + 0.5), r.right(), r.y + h * (i + 1));
    for (int i = across; i > 0; i--) c.quadraticCurveTo(r.x + w * (i - 0.5), r.bottom() + OUT, r.x + w * (i - 1), r.bottom());
    for (int i = down; i > 0; i--) c.quadraticCurveTo(r.x - OUT, r.y + h * (i - 0.5), r.x, r.y + h * (i - 1));
    c.closePath();
}

void knead_blanket(Ctx& c, const Box& box, const DrawState& state) {
    const Rect r = lying(box, 4);
    const Vec2 middle = r.centre();
    lay(c, [&](Ctx& c) { bumpy(c, r); }, SKY, r, [&](Ctx& c) {
        const int stars = std::max(6, int(std::lround((r.w + r.h) / 8)));
        c.fillStyle = CREAM;
        for (int i = 0; i < stars; i++) {  // laid like a sunflower's seeds: evenly at any size
            const double angle = 2.39996 * i, far = std::sqrt((i + 0.5) / stars);
            star(c, middle.x + std::cos(angle) * far * 0.43 * r.w, middle.y + std::sin(angle) * far * 0.4 * r.h, 2.6 + i % 3);
        }
        // where two paws have kneaded it soft
        const double wide = 0.22 * std::min(r.w, 2 * r.h) + 1;
        fill_oval(c, Colour("#5A8CB4").with_alpha(float(0.22 + 0.16 * dent(state))), {middle.x, middle.y + 0.5}, wide, 0.58 * wide);
        paw_print(c, {middle.x - 6.5, middle.y + 1.5}, 4.4, "rgba(255,255,255,.8)", -0.2);
        paw_print(c, {middle.x + 6.5, middle.y - 0.5}, 4.4, "rgba(255,255,255,.8)", 0.2);
    });
}

// ---- the others

void stripe_rug(Ctx& c, const Box& box, const DrawState&) {
    const Rect r = lying(box);
    const bool wide = r.w >= r.h;
    const double w = std::max(r.w, r.h) / 2, h = std::min(r.w, r.h) / 2;
    // Written as if it lay wide, around its middle; only turned, never mirrored.
    const auto turned = [&](Vec2 p) { return wide ? p : Vec2{-p.y, p.x}; };
    const auto strip = [&](double x, double y, double ww, double hh) { return wide ? Rect{x, y, ww, hh} : Rect{-y - hh, x, hh, ww}; };
    auto kept = c.scoped_save();
    c.translate(r.centre().x, r.centre().y);
    for (const Colour colour : {outline_colour(CREAM), CREAM})
        for (double y = -h + 3; y < h - 1; y += 4)
            for (const double side : {-1.0, 1.0}) {
                const Vec2 root{side * (w - 1), y}, tip{side * (w + 5), y + 0.8};
                line(c, colour, colour == CREAM ? 1.6 : 3.4, {turned(root), turned(tip)});
            }
    const Rect whole = strip(-w, -h, 2 * w, 2 * h);
    lay(c, rounded(whole, 6), ROSE, whole, [&](Ctx& c) {
        const auto band = [&](Colour colour, const Rect& b) {
            c.fillStyle = colour;
            c.fillRect(b.x, b.y, b.w, b.h);
        };
        band(BUTTER, strip(-w, -0.42 * h, 2 * w, 0.3 * h));
        band(BUTTER, strip(-w, 0.12 * h, 2 * w, 0.3 * h));
        for (const double side : {-1.0, 1.0}) {  // start and finish
            const double x = side * (w - 9);
            band(CREAM, strip(x - 4, -h, 8, 2 * h));
            for (int i = 0; i < 10; i++) band(PLUM, strip(x - (i % 2 ? 0 : 4), -h + i * h / 5, 4, h / 5));
        }
    });
}

void knitted_blanket(Ctx& c, const Box& box, const DrawState&) {
    const Rect r = lying(box, 7), middle = r.expanded(-4);
    lay(c, rounded(r.expanded(3), 8), MINT, r, [&](Ctx& c) {
        for (double x = r.x; x < r.right(); x += 3) line(c, mix(MINT, INK, 0.16), 1, {{x, r.y - 3}, {x, r.bottom() + 3}});
    });
    cel_box(c, middle, 5, CREAM, 1.5, [&](Ctx& c) {
        for (int i = 0; i < 3; i++) fill_box(c, ROSE, {middle.x, middle.y + (0.15 + 0.28 * i) * middle.h, middle.w, 0.13 * middle.h}, 0);
        c.strokeStyle = "rgba(180,115,115,.5)";
        c.lineWidth = 1.1;
        c.beginPath();
        for (double y = middle.y + 3; y < middle.bottom(); y += 5)
            for (double x = middle.x + 4; x < middle.right(); x += 6.2) polyline_path(c, {{x - 2.4, y - 1.6}, {x, y + 1.2}, {x + 2.4, y - 1.6}});
        c.stroke();
    });
    constexpr Colour TASSELS[] = {ROSE, LILAC, BUTTER, SKY};
    for (int i = 0; i < 4; i++) {
        const Vec2 corner{i % 2 ? r.right() + 1 : r.x - 1, i < 2 ? r.y - 1 : r.bottom() + 2};
        const auto tassel = [&](Ctx& c) { scalloped_path(c, {corner, 5.4, 5.2}, 9, 0.14); };
        cel(c, tassel, TASSELS[i], corner.y - 5, corner.y + 5, 1.3);
    }
}

void sunbeam_rug(Ctx& c, const Box& box, const DrawState& state) {
    const Rect r = lying(box);
    const Vec2 middle = r.centre();
    const double size = std::min(0.19 * r.w, 0.27 * r.h);  // its rays stay on the rug, however it is turned
    const double glow = 0.3 + 0.05 * std::sin(0.8 * state.t);
    if (!state.is_icon) light_spot(c, middle, 0.6 * r.w + 4, 0.6 * r.h + 8, "#FFE28C", glow);
    state.draw_cached_part(c, "rug", [&](Ctx& c) {
        lay(c, rounded(r, 11), BUTTER, r, [&](Ctx& c) { stitches(c, rounded(r.expanded(-4), 8), PALETTE.butter_deep, 1.4, 4); });
    });
    for (int i = 0; i < 12; i++) {
        const double angle = i * TAU / 12 + 0.08 * state.t, far = i % 2 ? 1.75 : 1.95;
        const Vec2 way{std::cos(angle), 0.85 * std::sin(angle)};
        line(c, CREAM, 2.4, {middle + way * (1.35 * size), middle + way * (far * size)});
    }
    state.draw_cached_part(c, "sun", [&](Ctx& c) {
        fill_disc(c, "#FFF4C2", middle, size);
        stitches(c, oval_path({middle, size - 1.4, size - 1.4}), PALETTE.butter_deep, 1.1, 1.8);
        for (const double side : {-1.0, 1.0}) {  // it dozes
            line(c, "#B5793A", 1.1, {middle + Vec2{side * 3 - 1.5, -1}, middle + Vec2{side * 3, 1.2}, middle + Vec2{side * 3 + 1.5, -1}});
            fill_oval(c, "rgba(240,140,110,.5)", middle + Vec2{side * 5, 2}, 1.4, 0.9);
        }
        line(c, "#B5793A", 1, {middle + Vec2{-1.4, 2.4}, middle + Vec2{0, 4}, middle + Vec2{1.4, 2.4}});
    });
}

void keycap_rug(Ctx& c, const Box& box, const DrawState&) {
    const double rx = box.w / 2 - 5, ry = box.d / 2 - 4;
    const Vec2 middle{0, -box.d / 2};
    const double word_y = middle.y - 8;
    lay(c, oval_path({middle, rx, ry}), LILAC, {-rx, middle.y - ry, 2 * rx, 2 * ry}, [&](Ctx& c) {
        for (int row = -3; row <= 3; row++)
            for (int i = -4; i <= 4; i++) {
                const Vec2 key{i * 11 + (row % 2 ? 5.5 : 0), row * 9.6};
                if (row == 0 || std::hypot(key.x / rx, key.y / ry) > 0.88) continue;
                fill_box(c, mix(LILAC, VIOLET, 0.6), {key.x - 4.4, middle.y + key.y - 3.2 + (row > 0 ? 3 : 0), 8.8, 7.8}, 2.4);
                fill_box(c, CREAM, {key.x - 4, middle.y + key.y - 3.8 + (row > 0 ? 3 : 0), 8, 6.4}, 2);
                if (std::abs(row) == 2 && i % 2 == 0) paw_print(c, {key.x, middle.y + key.y - 0.2 + (row > 0 ? 3 : 0)}, 2.1, PALETTE.rose_deep);
            }
    });
    c.font = "700 9px Fredoka";
    c.textAlign = Align::center;
    constexpr std::string_view WORD[] = {"M", "E", "O", "W"};
    for (int i = 0; i < 4; i++) {
        const double x = -25.5 + 17 * i;
        fill_box(c, mix(LILAC, INK, 0.38), {x - 7.6, word_y + 1, 15.2, 16}, 4);
        cel_box(c, {x - 7.2, word_y, 14.4, 13.4}, 3.6, i == 3 ? ROSE : CREAM, 1.2);
        c.fillStyle = PLUM;
        c.fillText(WORD[i], x, word_y + 9.8);
    }
}

void diz_ize_rug(Ctx& c, const Box& box, const DrawState& state) {
    const double rx = box.w / 2 - 6, ry = box.d / 2 - 5;
    const Vec2 middle{0, -box.d / 2};
    state.draw_cached_part(c, "rug", [&](Ctx& c) {
        lay(c, oval_path({middle, rx, ry}), CREAM, {-rx, middle.y - ry, 2 * rx, 2 * ry}, [&](Ctx& c) {
            for (const double far : {0.82, 0.62, 0.42, 0.22}) fill_oval(c, far == 0.82 || far == 0.42 ? ROSE : CREAM, middle, far * rx, far * ry);
        });
    });
    // the dot that nobody ever catches
    const Vec2 dot = middle + Vec2{4 * std::sin(1.7 * state.t), 2 * std::cos(2.3 * state.t)};
    light_spot(c, dot, 13, 10, "#EC6F73", 0.4);
    fill_oval(c, "#E4474D", dot, 4, 3);
    fill_disc(c, "rgba(255,255,255,.8)", dot - Vec2{1, 1}, 1.1);
}

void rug_hidey(Ctx& c, const Box& box, const DrawState&) {
    const Rect r = lying(box);
    const bool wide = r.w >= r.h;
    const double length = wide ? r.w : r.h;
    for (double along = 8 + std::fmod(length, 8) / 2; along < length - 7; along += 8)  // a fringe on the side that lay under the sofa
        cel_disc(c, wide ? Vec2{r.x + along, r.y + 0.5} : Vec2{r.x + 0.5, r.y + along}, 3.8, ROSE, 1);
    lay(c, rounded(r, 10), MINT, r, [&](Ctx& c) {
        stitches(c, rounded(r.expanded(-4), 7), CREAM, 1.5, 4);
        int step = 0;
        for (const Vec2 share : {Vec2{0.2, 0.74}, {0.4, 0.62}, {0.6, 0.76}, {0.8, 0.62}}) {  // tracks that lead out of it
            const Vec2 at = {r.x + (wide ? share.x : share.y) * r.w, r.y + (wide ? share.y : share.x) * r.h};
            paw_print(c, at, 4, CREAM, (step++ % 2 ? 0.25 : -0.1) + (wide ? PI / 2 : PI));
        }
    });
}

}  // namespace tuft::den
