// Butterflies, a moth, a bee, dragonflies and fireflies. Each looks up, its head at the top, around (0, 0).
#include <algorithm>
#include <utility>

#include "base/numbers.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

// ---- butterflies and moth

namespace {
struct Curves {
    Vec2 start;
    std::vector<std::array<Vec2, 3>> to;  // two controls and an end, each
};
struct Shape {
    Curves fore, hind;  // of the right side
};
struct Dress {
    Colour fore, hind, body;
    int shape;
};
}  // namespace

static const Shape SHAPES[] = {
    // round
    {{{0.6, 0.6}, {{{{1, -8}, {6.5, -13.5}, {12, -12.6}}}, {{{16.4, -11.6}, {14.6, -4.4}, {11.4, -1.2}}}, {{{8, 1.8}, {3.4, 2.2}, {0.6, 0.6}}}}},
     {{0.6, 0}, {{{{4, -1.4}, {10.6, -0.6}, {11.6, 4}}}, {{{12.4, 9.2}, {8, 12.6}, {4.8, 10.6}}}, {{{2.2, 8.6}, {1, 4}, {0.6, 0}}}}}},
    // with a hook at the tip
    {{{0.6, 0.6}, {{{{1, -7}, {6, -12.6}, {14.6, -14.4}}}, {{{12.8, -10.4}, {14, -6}, {11.6, -1.6}}}, {{{8, 1.6}, {3.4, 2.2}, {0.6, 0.6}}}}},
     {{0.6, 0}, {{{{4, -1.4}, {10.4, -1}, {11.4, 3}}}, {{{11.8, 4.8}, {12.6, 6.4}, {13.4, 7.6}}}, {{{10.4, 8.4}, {8.6, 12.6}, {4.8, 10.8}}}, {{{2.2, 8.6}, {1, 4}, {0.6, 0}}}}}},
    // broad, with lobes
    {{{0.6, 0.6}, {{{{1, -9}, {6, -13.8}, {12, -13.8}}}, {{{15.4, -13.6}, {15.6, -10.4}, {13.8, -8.2}}}, {{{12.6, -6}, {14, -3.2}, {11.4, -0.8}}}, {{{8, 1.8}, {3.4, 2.2}, {0.6, 0.6}}}}},
     {{0.6, 0}, {{{{4, -1.4}, {11, -1}, {12, 3.4}}}, {{{13.4, 5.6}, {11.4, 7}, {11, 8.4}}}, {{{10.6, 10.8}, {8.4, 10.2}, {7.2, 12}}}, {{{3.6, 12.4}, {1.2, 5.4}, {0.6, 0}}}}}},
    // short and blunt
    {{{0.6, 0.6}, {{{{1.4, -6}, {5.4, -10.6}, {10.6, -10.8}}}, {{{14, -10.6}, {14.2, -5.6}, {11.8, -2}}}, {{{9, 1.6}, {3.4, 2.2}, {0.6, 0.6}}}}},
     {{0.6, 0}, {{{{4, -1.4}, {9.4, -0.4}, {10, 3.6}}}, {{{10.6, 8.4}, {6.8, 10.8}, {4.4, 9.4}}}, {{{2.2, 7.6}, {1, 4}, {0.6, 0}}}}}},
};
static const std::map<Kind, Dress> DRESSES = {
    {Kind::white,     {"#FFF6EC", "#FBEFE4", "#8E7F96", 0}}, {Kind::brimstone, {"#FFE27A", "#FFE88F", "#B7A06A", 1}}, {Kind::admiral, {"#6F5468", "#6F5468", "#6A5462", 2}},
    {Kind::peacock,   {"#E3705E", "#DA6655", "#6A5462", 2}}, {Kind::blue,      {"#8FC9EE", "#A9D8F2", "#7D8FB8", 0}}, {Kind::moth,    {"#F6A9C6", "#FFD97A", "#FFE7A0", 3}},
};

static void trace(Ctx& c, const Curves& curves) {
    c.moveTo(curves.start.x, curves.start.y);
    for (const auto& [c1, c2, end] : curves.to) c.bezierCurveTo(c1.x, c1.y, c2.x, c2.y, end.x, end.y);
    c.closePath();
}

static void eye_spot(Ctx& c, Vec2 at, double r) {
    fill_disc(c, "#FFE9B8", at, 1.22 * r);
    fill_disc(c, "#5B4468", at, r);
    fill_disc(c, PALETTE.sky_deep, at, 0.72 * r);
    fill_disc(c, PALETTE.butter, at, 0.4 * r);
    fill_disc(c, PALETTE.cream, at + Vec2{-0.36, -0.4} * r, 0.24 * r);
}

static void markings(Ctx& c, Kind kind, bool fore) {
    switch (kind) {
        case Kind::white:
            if (!fore) return;
            fill_disc(c, "#A596B0", {15.6, -13.6}, 5.4);
            return fill_disc(c, "#A596B0", {8.6, -5.2}, 1.3);
        case Kind::brimstone: return fill_disc(c, "#F09A52", fore ? Vec2{8, -6.4} : Vec2{7, 5}, 1.3);
        case Kind::admiral:
            if (!fore) return line(c, "#F0784F", 3.2, {{12.6, 2}, {12.4, 9}, {5, 13}});
            line(c, "#F0784F", 3.6, {{3.4, -9.4}, {8.6, -7}, {11, -1}});
            for (const Vec2 at : {Vec2{9.6, -11.4}, {12, -10.2}, {13, -7.6}}) fill_disc(c, PALETTE.cream, at, 1.15);
            return;
        case Kind::peacock: return eye_spot(c, fore ? Vec2{9.8, -8.8} : Vec2{7.4, 5.6}, fore ? 3.7 : 3);
        case Kind::blue:
            fill_disc(c, "rgba(255,255,255,.35)", fore ? Vec2{6.4, -5.6} : Vec2{5.4, 4}, 3.6);
            c.strokeStyle = PALETTE.cream;
            c.lineWidth = 2.6;
            return c.stroke();
        case Kind::moth: return fore ? fill_oval(c, PALETTE.butter, {6, -4}, 5, 2.6, -0.8) : fill_disc(c, "#F08FB4", {5.8, 5}, 1.9);
        default: return;
    }
}

static void wing(Ctx& c, Kind kind) {
    const Dress& dress = DRESSES.at(kind);
    for (const bool fore : {false, true}) {
        const Curves& shape = fore ? SHAPES[dress.shape].fore : SHAPES[dress.shape].hind;
        const auto path = [&](Ctx& c) { trace(c, shape); };
        cel(c, path, fore ? dress.fore : dress.hind, fore ? -14 : -1, fore ? 2 : 12, 0.85, [&](Ctx& c) {
            c.beginPath();
            trace(c, shape);
            markings(c, kind, fore);
        });
    }
}

// ---- faces

static void smile(Ctx& c, double x, double y, double r) {
    c.beginPath();
    c.arc(x, y + 0.3 * r, r, PI * 1.1, PI * 1.9);
    c.stroke();
}

// Two eyes and two cheeks.
static void face(Ctx& c, Vec2 at, double r, bool happy, Colour white = PALETTE.cream) {
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.strokeStyle = white;
    c.lineWidth = 0.34 * r;
    for (const double side : {-1.0, 1.0}) {
        const Vec2 eye = at + Vec2{side * 0.46, -0.02} * r;
        fill_disc(c, "rgba(244,150,150,.85)", at + Vec2{side * 0.72, 0.46} * r, 0.2 * r);
        if (happy) {
            smile(c, eye.x, eye.y, 0.26 * r);
            continue;
        }
        fill_disc(c, white, eye, 0.36 * r);
        fill_disc(c, INK, eye + Vec2{0, 0.04} * r, 0.24 * r);
        fill_disc(c, "#FFFFFF", eye + Vec2{-0.08, -0.08} * r, 0.09 * r);
    }
}

static void feelers(Ctx& c, Colour colour, double wide, double high, double from) {
    for (const double side : {-1.0, 1.0}) {
        line(c, colour, 0.9, {{side * 1.2, from}, {side * 1.6, from - 0.6 * high}, {side * wide, from - high}});
        fill_disc(c, colour, {side * wide, from - high}, 0.95);
    }
}

static void butterfly_body(Ctx& c, Kind kind, bool happy) {
    const Colour body = DRESSES.at(kind).body;
    feelers(c, outline_colour(body, 0.4), 5, 6.5, -8.4);
    cel_oval(c, {0, 4.6}, 2.2, 6.6, body, 0.85, 0, [&](Ctx& c) {
        const Colour stripe = outline_colour(body, 0.25);
        for (const double y : {4.0, 6.6, 9.0}) line(c, stripe, 0.7, {{-3, y}, {0, y + 0.7}, {3, y}});
    });
    if (kind == Kind::moth) cel_oval(c, {0, -1.8}, 3.9, 2.6, PALETTE.cream, 0.85);
    cel_disc(c, {0, -5.6}, 4.1, body, 0.85);
    face(c, {0, -5.4}, 4.1, happy, luminance(body) > 0.6 ? INK : PALETTE.cream);
}

// ---- the others

static constexpr Colour GLASS = "rgba(226,242,252,.78)";

// A wing of glass that points up from its root at (0, 0).
static void glass_wing(Ctx& c, double length, double width, Colour edge) {
    fill_oval(c, GLASS, {0, -length / 2}, width / 2, length / 2);
    c.strokeStyle = edge;
    c.lineWidth = 0.8;
    c.stroke();
    line(c, edge.with_alpha(0.5f), 0.5, {{0, -1}, {0.16 * width, -0.45 * length}, {0, -0.86 * length}});
}

static void bee_body(Ctx& c, bool frowns) {
    static constexpr Colour DARK = "#6A5048";
    feelers(c, DARK, 3, 4, -8);
    cel_oval(c, {0, 3}, 6.6, 7.4, "#FFD267", 0.9, 0, [](Ctx& c) {
        for (const double y : {1.6, 6.4}) line(c, DARK, 2.5, {{-8, y - 1}, {0, y + 1.2}, {8, y - 1}});
    });
    cel_oval(c, {0, -1.8}, 5, 2.6, PALETTE.cream, 0.8);
    cel_disc(c, {0, -5.2}, 4.3, DARK, 0.9);
    face(c, {0, -5}, 4.3, false);
    if (!frowns) return;
    for (const double side : {-1.0, 1.0}) line(c, PALETTE.cream, 1, {{side * 3.6, -8.2}, {side * 1, -6.8}});
}

static void dragonfly_body(Ctx& c) {
    constexpr Colour TEAL = "#57AFA8";
    cel_box(c, {-1.5, 0, 3, 18}, 1.5, TEAL, 0.85, [](Ctx& c) {
        for (int i = 0; i < 5; i++) fill_box(c, "#BFEBDD", {-2, 4.6 + 2.7 * i, 4, 1}, 0);
    });
    cel_oval(c, {0, -1}, 3, 4.2, TEAL, 0.85);
    cel_disc(c, {0, -6.2}, 3.2, TEAL, 0.85);
    for (const double side : {-1.0, 1.0}) {
        cel_disc(c, {side * 2.5, -7.2}, 2.5, PALETTE.sky, 0.8);
        fill_disc(c, INK, {side * 2.3, -7.1}, 1.35);
        fill_disc(c, "#FFFFFF", {side * 2.3 - 0.5, -7.7}, 0.55);
    }
}

static void firefly_body(Ctx& c) {
    constexpr Colour BODY = "#8A6A78";
    feelers(c, BODY, 3.2, 4.6, -7);
    cel_oval(c, {0, 0.6}, 3.9, 5.6, BODY, 0.85, 0, [](Ctx& c) { line(c, "#A98898", 0.8, {{0, -4}, {0, 3}}); });
    cel_disc(c, {0, -5}, 3.5, "#6D5162", 0.85);
    face(c, {0, -4.8}, 3.5, false);
}

// ---- put together

void FlyerArt::fit(double pixels) {
    if (std::exchange(pixels_, pixels) != pixels) pieces_.clear();
}

// From its recording; within other recordings it is painted.
void FlyerArt::piece(Ctx& c, Kind kind, int which, DrawFunctionRef paint) {
    if (c.is_recording()) return paint(c);
    constexpr double FINER = 1.7;  // than stage units
    const double scale = pixels_ / c.pixels_per_unit * FINER;
    Picture& picture = pieces_[8 * int(kind) + which];
    if (picture.empty())
        picture = c.record([&](Ctx& c) {
            c.setTransform(Transform::scaling(scale));
            c.globalAlpha = 1;
            c.lineCap = Cap::round;
            c.lineJoin = Join::round;
            paint(c);
        });
    const auto kept = c.scoped_save();
    c.scale(1 / scale);
    c.drawImage(picture);
}

void FlyerArt::butterfly(Ctx& c, Kind kind, const FlyerLook& look) {
    const double open = 1.3 * std::max(0.1, look.open);
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.scale(side * open, 1.3);
        piece(c, kind, 0, [&](Ctx& c) { wing(c, kind); });
    }
    piece(c, kind, 1 + look.happy, [&](Ctx& c) { butterfly_body(c, kind, look.happy); });
}

void FlyerArt::bee(Ctx& c, const FlyerLook& look) {
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.translate(3 * side, -1);
        c.rotate(side * (0.95 + 0.35 * std::sin(60 * look.t)));
        piece(c, Kind::bee, 0, [](Ctx& c) { glass_wing(c, 13, 8, "#8FA9C4"); });
    }
    piece(c, Kind::bee, 1 + look.frowns, [&](Ctx& c) { bee_body(c, look.frowns); });
}

void FlyerArt::dragonfly(Ctx& c, const FlyerLook& look) {
    for (const double side : {-1.0, 1.0})
        for (const bool fore : {false, true}) {
            const auto kept = c.scoped_save();
            c.translate(1.4 * side, fore ? -2.4 : 0.4);
            c.rotate(side * ((fore ? 1.35 : 1.9) + 0.25 * std::sin(50 * look.t + (fore ? 0 : 2))));
            piece(c, Kind::dragonfly, fore, [&](Ctx& c) { glass_wing(c, fore ? 19 : 16, fore ? 5 : 5.6, "#79AEBB"); });
        }
    piece(c, Kind::dragonfly, 2, dragonfly_body);
}

void FlyerArt::firefly(Ctx& c, const FlyerLook& look) {
    if (look.glow > 0.05) light_spot(c, {0, 6}, 22 * look.glow + 6, 22 * look.glow + 6, "#FFE48A", 0.75 * look.glow);
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.translate(1.6 * side, -1.6);
        c.rotate(side * (1.1 + 0.3 * std::sin(30 * look.t)));
        piece(c, Kind::firefly, 0, [](Ctx& c) { glass_wing(c, 12, 5.4, PALETTE.lilac_deep); });
    }
    const Colour lamp = mix("#FFE27A", "#FFFFFF", 0.6 * look.glow);
    fill_disc(c, outline_colour("#FFE27A"), {0, 6.4}, 4.3);
    fill_disc(c, lamp, {0, 6.4}, 3.5);
    piece(c, Kind::firefly, 1, firefly_body);
}

void FlyerArt::draw(Ctx& c, Kind kind, Vec2 at, const FlyerLook& look) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    if (look.turned != 0) c.rotate(look.turned);
    c.scale(look.size * KINDS[int(kind)].size);
    c.globalAlpha *= look.alpha;
    switch (kind) {
        case Kind::bee: return bee(c, look);
        case Kind::dragonfly: return dragonfly(c, look);
        case Kind::firefly: return firefly(c, look);
        default: return butterfly(c, kind, look);
    }
}

// ---- in the garden

static constexpr double SIZE = 1.7;

static double opened(const Flyer& flyer, double t) {
    switch (flyer.state) {
        case Flyer::rests: return flyer.has_habit(basks) ? 0.78 + 0.22 * std::sin(1.3 * t + flyer.wobble_phase) : 0.5 + 0.24 * std::sin(1.7 * t + flyer.wobble_phase);
        case Flyer::sits: return 0.64 + 0.34 * std::sin(1.6 * t + flyer.wobble_phase);
        default: return 0.3 + 0.7 * std::abs(std::cos(PI * (flyer.wing_phase + (8 + flyer.traits().speed / 30) * t)));
    }
}

// Who comes to the Fip's nose or head grows smaller on its way, and larger again as it loops away, so that the face stays in sight.
static double guest_size(const FlutterRun& run, const Flyer& flyer) {
    double size = 1;
    for (const Perch perch : {Perch::nose, Perch::head})
        if (flyer.perch == perch || (flyer.state == Flyer::loops && run.fip.can_leap()))
            size = std::min(size, lerp(perch == Perch::nose ? 0.62 : 0.75, 1.0, smoothstep(((flyer.at - run.perch_point(perch)).length() - 10) / 60)));
    return size;
}

void FlyerArt::draw(Ctx& c, const FlutterRun& run, const Flyer& flyer) {
    const bool settled = flyer.state == Flyer::rests || flyer.state == Flyer::sits, bee = flyer.kind == Kind::bee;
    const double above = GROUND_Y - flyer.at.y, size = SIZE * (0.3 + 0.7 * smoothstep(flyer.entry_progress));
    if (above < 140 && flyer.state != Flyer::sits) fill_oval(c, shadow_colour(0.1), {flyer.at.x, GROUND_Y + 4}, 8 * flyer.traits().size * (1 - above / 200), 2);
    if (bee && run.phase == Run::Phase::play && run.options.level_index < 3) draw_attention_ring(c, flyer.at, 21, 0.85 + 0.15 * std::sin(4 * run.t), true);
    const bool pleased = !bee && flyer.until_boopable > 0;
    draw(c, flyer.kind, flyer.at,
         {.size = size * guest_size(run, flyer),
          .open = opened(flyer, run.t), .t = run.t + flyer.wobble_phase, .turned = settled ? 0 : std::clamp(flyer.velocity.x / 260, -0.35, 0.35),
          .happy = pleased || flyer.state == Flyer::loops || flyer.state == Flyer::sits, .frowns = bee && flyer.startled_left > 0, .glow = flyer.glow,
          .alpha = std::min(1.0, 3 * flyer.entry_progress)});
    if (!pleased || std::sin(10 * run.t + flyer.id) <= 0.3) return;
    c.fillStyle = PALETTE.butter;
    star(c, flyer.at.x + 15, flyer.at.y - 17, 4.4);
}

void FlyerArt::draw_all(Ctx& c, const FlutterRun& run, bool resting) {
    for (const Flyer& flyer : run.flyers)
        if (flyer.state != Flyer::waits && (flyer.state == Flyer::rests) == resting) draw(c, run, flyer);
}

}  // namespace tuft::flutter
