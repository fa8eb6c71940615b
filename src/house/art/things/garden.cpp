// What grows and stands in the garden.
#include "art/light.h"
#include "art/props.h"
#include "house/art/furniture_parts.h"

namespace tuft::house {

static constexpr Colour PETALS[] = {PALETTE.rose, "#FFFFFF", PALETTE.lilac, PALETTE.butter, PALETTE.rose_deep};
static constexpr Colour GREENS[] = {"#7DBE8E", "#8CCB96", "#A3D8A2"};

// A flower among many: too small for light and shade.
static void bloom(Ctx& c, Vec2 middle, double r, int petals, Colour petal, Colour heart, double turned = 0) {
    const double wide = std::min(0.42 * r, 2.2 * r / petals);
    for (const double line : {1.0, 0.0})
        for (int i = 0; i < petals; i++) {
            const double angle = turned + i * TAU / petals;
            const Vec2 at = middle + Vec2{std::sin(angle), -std::cos(angle)} * (0.62 * r);
            fill_oval(c, line > 0 ? outline_colour(petal, 0.45) : petal, at, wide + line, 0.42 * r + line, angle);
        }
    fill_disc(c, outline_colour(heart, 0.4), middle, 0.34 * r + 0.8);
    fill_disc(c, heart, middle, 0.34 * r);
}

// Snow on what looks up to the sky.
static void snow(Ctx& c, const PieceView& view, std::initializer_list<Oval> heaps) {
    if (view.options.snow < 0.05) return;
    const float thick = float(std::min(1.0, 0.5 + view.options.snow));
    for (const Oval& heap : heaps) fill_oval(c, outline_colour("#DCE5F4").with_alpha(thick), heap.at + Vec2{0, 0.6}, heap.rx + 1.2, heap.ry + 1.5);
    for (const Oval& heap : heaps) fill_oval(c, Colour(0.78f, 0.84f, 0.94f, thick), heap.at + Vec2{0, 0.6}, heap.rx, heap.ry + 0.4);
    for (const Oval& heap : heaps) fill_oval(c, Colour(0.99f, 0.99f, 1, thick), heap.at - Vec2{0.3, 0.6}, heap.rx - 0.3, heap.ry - 0.4);
}

// A bed between boards, full of flowers: tall ones behind, low ones before.
static void flowers(Ctx& c, const PieceView& view) {
    const Colour wood = "#C08A66";
    const double l = -view.w / 2, top = -view.h - view.d;
    contact_shadow(c, view.floor());
    board(c, {l, top, view.w, 8}, 3, wood, view.seed_for("back"));
    cel_box(c, {l + 3, top + 4, view.w - 6, view.d - 4}, 3, "#8A5C4C", 1.4, [&](Ctx& c) {
        for (int i = 0; i < 18; i++) {  // crumbs of soil
            const Vec2 at{l + 8 + i * 37 % int(view.w - 14), top + 8 + i * 23 % 28};
            fill_disc(c, i % 2 ? Colour("#A57660") : Colour("#75493D"), at, 1.4);
        }
    });
    for (int row = 0; row < 3; row++) {
        const double foot = top + 17 + row * 11, high = 19 - 4 * row;
        const int n = 8 - row % 2;
        for (int i = 0; i < n; i++) {
            const uint64_t which = hash_of(view.seed_for("flower"), row, i);
            const double x = l + 8 + (i + 0.35 + 0.3 * double(which % 10) / 10) * (view.w - 16) / n, lean = (double(which / 10 % 10) - 4.5) * 0.035;
            const Vec2 tip = {x + high * lean * 2, foot - high};
            line(c, "#5E9B6B", 1.5, {{x, foot}, tip});
            for (const double side : {-1.0, 1.0}) {
                fill_oval(c, outline_colour(GREENS[which % 3], 0.4), {x + 3.6 * side, foot - 3}, 5, 2.6, -0.72 * side);
                fill_oval(c, GREENS[which % 3], {x + 3.6 * side, foot - 3}, 4.2, 1.8, -0.72 * side);
            }
            const Colour petals = PETALS[which / 100 % 5];
            switch (which / 1000 % 4) {
                case 0:  // a tulip
                    cel(c, [&](Ctx& c) {
                        c.moveTo(tip.x, tip.y + 5);
                        c.bezierCurveTo(tip.x - 6, tip.y + 4, tip.x - 4.6, tip.y - 3, tip.x - 4, tip.y - 5);
                        c.lineTo(tip.x - 1.6, tip.y - 1.6);
                        c.lineTo(tip.x, tip.y - 5.6);
                        c.lineTo(tip.x + 1.6, tip.y - 1.6);
                        c.lineTo(tip.x + 4, tip.y - 5);
                        c.bezierCurveTo(tip.x + 4.6, tip.y - 3, tip.x + 6, tip.y + 4, tip.x, tip.y + 5);
                        c.closePath();
                    }, petals, tip.y - 5, tip.y + 5, 1.1);
                    break;
                case 1: bloom(c, tip, 6.4, 8, petals, PALETTE.butter_deep, lean); break;
                default: bloom(c, tip, 5.8, 5, petals, petals == PALETTE.butter ? Colour("#B9753F") : PALETTE.butter, 6 * lean);
            }
        }
    }
    board(c, {l, -view.h - 4, view.w, view.h + 4}, 2.5, wood, view.seed_for("front"));
    for (const double x : {l + 1, -l - 7}) cel_box(c, {x, -view.h - 7, 6, view.h + 8}, 2, mix(wood, INK, 0.1), 1.3);
    for (double x = l + 12; x < -l - 8; x += 17) snow(c, view, {{{x, -view.h - 3.6}, 10, 2.6}, {{x + 3, top + 0.6}, 10, 2.6}});
}

// An apple tree: in flower here, in fruit there.
static void tree(Ctx& c, const PieceView& view) {
    constexpr Colour BARK = "#B0805F";
    const Vec2 crown = {0, -72};
    soft_shadow(c, 5, -15, 50, 19, 0.24);
    fill_oval(c, "#9FD08D", {0, -11}, 17, 6);
    const auto trunk = [](Ctx& c) {
        c.moveTo(-8, -46);
        c.quadraticCurveTo(-7, -20, -14, -8);
        c.quadraticCurveTo(-4, -9, 0, -6);
        c.quadraticCurveTo(5, -9, 14, -9);
        c.quadraticCurveTo(7, -20, 8, -46);
        c.closePath();
    };
    cel(c, trunk, BARK, -46, -6, 1.7, [&](Ctx& c) {
        for (const double x : {-3.5, 2.5}) line(c, mix(BARK, INK, 0.35), 1.2, {{x, -44}, {1.1 * x, -26}, {1.7 * x, -12}});
    });
    static constexpr Puff PUFFS[] = {{{-25, 9}, 21}, {{25, 8}, 21}, {{0, 14}, 23}, {{-17, -15}, 22}, {{18, -14}, 21}, {{0, -3}, 25}};
    const Colour green = mix("#8CCBB0", "#86C98A", 0.6);
    {
        const auto kept = c.scoped_save();
        c.translate(crown.x, crown.y);
        foliage(c, PUFFS, green);
    }
    if (!view.plain)
        for (int i = 0; i < 26; i++) {
            const double turned = 2.4 * i, far = 6.6 * std::sqrt(double(i));
            const Vec2 at = crown + Vec2{1.15 * far * std::cos(turned), 0.85 * far * std::sin(turned)};
            line(c, mix(green, INK, 0.2).with_alpha(0.6f), 1.3, {at + Vec2{-3, 0}, at + Vec2{0, 2.6}, at + Vec2{3, 0}});
        }
    const bool blooms = view.seed_for("fruit") % 2;
    static constexpr Vec2 FRUIT[] = {{-30, 12}, {-15, -20}, {-9, 6}, {12, -10}, {27, 2}, {6, 24}, {-20, 26}, {22, 22}, {2, -26}};
    for (const Vec2 at : FRUIT) {
        if (blooms) {
            bloom(c, crown + at, 5.4, 5, "#FBD3DA", PALETTE.butter, at.x);
        } else {
            cel_disc(c, crown + at, 4.4, "#E8706E", 1.2);
            fill_disc(c, "rgba(255,255,255,.7)", crown + at - Vec2{1.4, 1.5}, 1.1);
        }
    }
    snow(c, view, {{crown + Vec2{-18, -31}, 15, 6}, {crown + Vec2{17, -30}, 15, 5.6}, {crown + Vec2{-33, -6}, 9, 4.4},
                   {crown + Vec2{34, -7}, 8, 4}, {crown + Vec2{0, -24}, 12, 4.4}});
}

static void feeder(Ctx& c, const PieceView& view) {
    const Colour wood = view.wood("#C98C62"), roof = view.choose(PETALS, "roof");
    contact_shadow(c, Oval{{0, -8}, 9, 4});
    cel_box(c, {-2.6, -40, 5.2, 36}, 2, wood, 1.4);
    line(c, outline_colour(wood), 4.6, {{0, -33}, {9, -42}});
    line(c, outline_colour(wood), 4.6, {{0, -33}, {-9, -42}});
    fill_box(c, "#F7E6C8", {-9, -56, 18, 14}, 1);
    for (int i = 0; i < 9; i++) fill_disc(c, i % 2 ? Colour("#C9905A") : Colour("#8E6A4A"), {-7 + i * 1.8, -44.6 - i * 5 % 3}, 1.3);
    for (const double x : {-9.0, 7.0}) cel_box(c, {x, -58, 2.4, 16}, 0.8, wood, 1.1);
    cel_box(c, {-15, -43, 30, 4.6}, 2, wood, 1.4);
    cel_polygon(c, {{0, -74}, {16.5, -57}, {-16.5, -57}}, mix(roof, PALETTE.rose_deep, 0.35), 1.5, [&](Ctx& c) {
        for (const double y : {-68.0, -62.5}) line(c, "rgba(255,255,255,.5)", 1.3, {{-14, y}, {14, y}});
    });
    snow(c, view, {{{0, -72}, 5, 3.4}, {{-5.5, -66.5}, 5.4, 3}, {{5.5, -66.5}, 5.4, 3}, {{0, -65}, 8, 3.4}});
}

static void pond(Ctx& c, const PieceView& view) {
    const Vec2 at = {0, -0.5 * view.d - 9};  // off the house's wall
    const double rx = 0.5 * view.w, ry = 0.5 * view.d - 1, side = view.seed_for("reeds") % 2 ? 1 : -1;
    fill_oval(c, "rgba(94,140,90,.3)", at + Vec2{0, 2}, rx + 5, ry + 4);
    cel_oval(c, at, rx - 3, ry - 3, "#7CC2E8", 1.6, 0, [&](Ctx& c) {
        fill_oval(c, "rgba(70,130,180,.28)", at - Vec2{0, 5}, rx - 3, ry - 4);
        fill_oval(c, "#8FD0F0", at + Vec2{0, 3}, rx - 8, ry - 7);
        for (const double x : {-20.0, 8.0}) line(c, "rgba(255,255,255,.75)", 1.5, {at + Vec2{x, 6}, at + Vec2{x + 7, 4}, at + Vec2{x + 14, 6}});
        if (view.plain) return;
        fill_oval(c, "rgba(240,140,80,.85)", at + Vec2{-8, 4}, 6, 2.6, 0.2);  // somebody lives here
        cel_polygon(c, {at + Vec2{-14, 3}, at + Vec2{-19, -1}, at + Vec2{-18.4, 6}}, "#F0A070", 0.7);
    });
    for (int i = 0; i < 17; i++) {  // stones all round
        const double turned = i * TAU / 17, r = 4.6 + i * 7 % 3 * 0.7;
        constexpr Colour STONES[] = {"#D9CFD6", "#C8BDC9", "#E6DDD8"};
        cel_oval(c, at + Vec2{(rx - 2) * std::cos(turned), (ry - 2) * std::sin(turned)}, r, 0.78 * r, STONES[i % 3], 1.2, 0.3 * std::sin(3 * turned));
    }
    if (view.plain) return;
    for (const Vec2 pad : {Vec2{17 * side, -1}, {25 * side, -7}}) {
        cel_oval(c, at + pad, 6.5, 4, "#86C99A", 1.1);
        line(c, "#5E9B7B", 1.1, {at + pad, at + pad + Vec2{5, 2.6}});
    }
    blossom(c, at + Vec2{17 * side, -5}, 5, 6, "#FBD3DA", PALETTE.butter);
    for (const double x : {-34.0, -30.0, -26.5}) {  // reeds
        const Vec2 foot = at + Vec2{x * side, -9}, tip = foot + Vec2{0.25 * (x + 30), -19 - std::abs(x + 30)};
        line(c, "#6FA86B", 1.6, {foot, tip});
        cel_oval(c, tip, 2, 5, "#A9705A", 1);
    }
}

// High grass, where one can hide.
static void grass(Ctx& c, const PieceView& view) {
    const size_t tufts = size_t(4 * view.piece.w * view.piece.h);
    for (size_t i = 0; i < tufts; i++) {
        const double along = view.random("tuft") + 0.618034 * double(i);  // well spread
        const Vec2 foot{-view.w / 2 + 9 + fraction(along) * (view.w - 18), -view.d + 16 + (double(i) + 0.5) / double(tufts) * (view.d - 18)};
        fill_oval(c, "rgba(80,130,80,.16)", foot + Vec2{1, 0}, 8, 2.6);
        const Colour green = GREENS[i % 3];
        const auto blades = [&](double thick) {  // in one path
            c.beginPath();
            for (const double lean : {-0.62, -0.3, 0.05, 0.34, 0.66}) {
                const double high = 15 + double(hash_of(i, lean) % 6) - 6 * std::abs(lean) + thick, x = foot.x + 4 * lean;
                const Vec2 tip = foot + Vec2{high * std::sin(lean), -high * std::cos(lean)};
                c.moveTo(x - 1.7 - thick, foot.y + thick);
                c.quadraticCurveTo(x - 1.3 - thick, foot.y - 0.6 * high, tip.x, tip.y);
                c.quadraticCurveTo(x + 2.4 + thick, foot.y - 0.5 * high, x + 1.7 + thick, foot.y + thick);
                c.closePath();
            }
            c.fill();
        };
        c.fillStyle = outline_colour(green, 0.42);
        blades(0.8);
        const Colour tip = mix(green, "#FFFFE0", 0.35), root = mix(green, INK, 0.08);
        c.fillStyle = vertical_gradient(foot.y - 18, foot.y, {{0, tip}, {1, root}});
        blades(0);
        if (!view.plain && i % 6 == 2) bloom(c, foot + Vec2{2, -17}, 4.4, 6, PETALS[i % 5], PALETTE.butter_deep);
    }
}

// The lantern that shows moths the way.
static void lantern(Ctx& c, const PieceView& view) {
    constexpr Colour IRON = "#7F7390";
    contact_shadow(c, Oval{{0, -5}, 9, 4});
    const Oval foot = {{0, -6}, 8, 4};
    drum(c, {foot, {foot.at + Vec2{0, 3}, 8, 4}}, mix(IRON, INK, 0.2));
    cel_box(c, {-2.2, -46, 4.4, 41}, 1.6, IRON, 1.4);
    if (view.options.lit) additive_glow(c, {0, -56}, 46, 42, "#FFE296", 0.45);
    cel_polygon(c, {{-7, -47}, {7, -47}, {9.5, -63}, {-9.5, -63}}, "#FFE9A8", 1.5, [&](Ctx& c) {
        fill_oval(c, "#FFFDF0", {0, -54}, 4, 6);
        line(c, outline_colour(IRON, 0.3), 1.2, {{0, -47}, {0, -63}});
    });
    cel_polygon(c, {{-12, -62}, {12, -62}, {5, -71}, {-5, -71}}, IRON, 1.5);
    cel_disc(c, {0, -72.5}, 2.4, IRON, 1.2);
    snow(c, view, {{{0, -70}, 7, 3}});
}

static constexpr PiecePainter ALL[] = {{"flowers", flowers}, {"tree", tree}, {"feeder", feeder}, {"pond", pond}, {"grass", grass}, {"lantern", lantern}};
constinit const std::span<const PiecePainter> GARDEN_PAINTERS = ALL;

}  // namespace tuft::house
