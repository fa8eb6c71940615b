// Draws the flyers: butterflies, a moth, bees, dragonflies and fireflies. Each is drawn around (0, 0) with its head up.
#include <algorithm>
#include <utility>

#include "base/numbers.h"
#include "games/flutter/picture.h"

namespace tuft::flutter {

// ---- butterflies and the moth ----

namespace {
// A closed outline of Bézier curves. Each curve has two control points and an end.
struct Outline {
    Vec2 start;
    std::vector<std::array<Vec2, 3>> curves;
};
// The wings on the right side. The left ones are their mirror image.
struct WingShape {
    Outline fore_wing, hind_wing;
};
enum WingShapeName : uint8_t { ROUND, HOOKED, LOBED, BLUNT };
struct ButterflyColours {
    Colour fore_wing, hind_wing, body;
    WingShapeName wing_shape;
};
}  // namespace

static const WingShape WING_SHAPES[] = {  // in the order of WingShapeName
    // ROUND
    {{{0.6, 0.6}, {{{{1, -8}, {6.5, -13.5}, {12, -12.6}}}, {{{16.4, -11.6}, {14.6, -4.4}, {11.4, -1.2}}}, {{{8, 1.8}, {3.4, 2.2}, {0.6, 0.6}}}}},
     {{0.6, 0}, {{{{4, -1.4}, {10.6, -0.6}, {11.6, 4}}}, {{{12.4, 9.2}, {8, 12.6}, {4.8, 10.6}}}, {{{2.2, 8.6}, {1, 4}, {0.6, 0}}}}}},
    // HOOKED: the tips of the wings are pointed
    {{{0.6, 0.6}, {{{{1, -7}, {6, -12.6}, {14.6, -14.4}}}, {{{12.8, -10.4}, {14, -6}, {11.6, -1.6}}}, {{{8, 1.6}, {3.4, 2.2}, {0.6, 0.6}}}}},
     {{0.6, 0}, {{{{4, -1.4}, {10.4, -1}, {11.4, 3}}}, {{{11.8, 4.8}, {12.6, 6.4}, {13.4, 7.6}}}, {{{10.4, 8.4}, {8.6, 12.6}, {4.8, 10.8}}}, {{{2.2, 8.6}, {1, 4}, {0.6, 0}}}}}},
    // LOBED: broad, with wavy edges
    {{{0.6, 0.6}, {{{{1, -9}, {6, -13.8}, {12, -13.8}}}, {{{15.4, -13.6}, {15.6, -10.4}, {13.8, -8.2}}}, {{{12.6, -6}, {14, -3.2}, {11.4, -0.8}}}, {{{8, 1.8}, {3.4, 2.2}, {0.6, 0.6}}}}},
     {{0.6, 0}, {{{{4, -1.4}, {11, -1}, {12, 3.4}}}, {{{13.4, 5.6}, {11.4, 7}, {11, 8.4}}}, {{{10.6, 10.8}, {8.4, 10.2}, {7.2, 12}}}, {{{3.6, 12.4}, {1.2, 5.4}, {0.6, 0}}}}}},
    // BLUNT: short and rounded
    {{{0.6, 0.6}, {{{{1.4, -6}, {5.4, -10.6}, {10.6, -10.8}}}, {{{14, -10.6}, {14.2, -5.6}, {11.8, -2}}}, {{{9, 1.6}, {3.4, 2.2}, {0.6, 0.6}}}}},
     {{0.6, 0}, {{{{4, -1.4}, {9.4, -0.4}, {10, 3.6}}}, {{{10.6, 8.4}, {6.8, 10.8}, {4.4, 9.4}}}, {{{2.2, 7.6}, {1, 4}, {0.6, 0}}}}}},
};
static const std::map<Kind, ButterflyColours> BUTTERFLIES = {
    // kind             fore wing  hind wing  body       shape
    {Kind::white,     {"#FFF6EC", "#FBEFE4", "#8E7F96", ROUND}},
    {Kind::brimstone, {"#FFE27A", "#FFE88F", "#B7A06A", HOOKED}},
    {Kind::admiral,   {"#6F5468", "#6F5468", "#6A5462", LOBED}},
    {Kind::peacock,   {"#E3705E", "#DA6655", "#6A5462", LOBED}},
    {Kind::blue,      {"#8FC9EE", "#A9D8F2", "#7D8FB8", ROUND}},
    {Kind::moth,      {"#F6A9C6", "#FFD97A", "#FFE7A0", BLUNT}},
};

static void outline_path(Ctx& c, const Outline& outline) {
    c.moveTo(outline.start.x, outline.start.y);
    for (const auto& [control1, control2, end] : outline.curves)
        c.bezierCurveTo(control1.x, control1.y, control2.x, control2.y, end.x, end.y);
    c.closePath();
}

// Draws a spot like an eye, as on a peacock butterfly.
static void eye_spot(Ctx& c, Vec2 at, double r) {
    fill_disc(c, "#FFE9B8", at, 1.22 * r);
    fill_disc(c, "#5B4468", at, r);
    fill_disc(c, PALETTE.sky_deep, at, 0.72 * r);
    fill_disc(c, PALETTE.butter, at, 0.4 * r);
    fill_disc(c, PALETTE.cream, at + Vec2{-0.36, -0.4} * r, 0.24 * r);
}

// Draws the pattern of a fore wing or a hind wing.
static void wing_markings(Ctx& c, Kind kind, bool is_fore_wing) {
    constexpr Colour GREY = "#A596B0", ORANGE = "#F0784F";
    switch (kind) {
        case Kind::white:
            if (!is_fore_wing) return;
            fill_disc(c, GREY, {15.6, -13.6}, 5.4);  // the tip
            return fill_disc(c, GREY, {8.6, -5.2}, 1.3);
        case Kind::brimstone: return fill_disc(c, "#F09A52", is_fore_wing ? Vec2{8, -6.4} : Vec2{7, 5}, 1.3);
        case Kind::admiral:
            if (!is_fore_wing) return line(c, ORANGE, 3.2, {{12.6, 2}, {12.4, 9}, {5, 13}});
            line(c, ORANGE, 3.6, {{3.4, -9.4}, {8.6, -7}, {11, -1}});
            for (const Vec2 dot : {Vec2{9.6, -11.4}, {12, -10.2}, {13, -7.6}}) fill_disc(c, PALETTE.cream, dot, 1.15);
            return;
        case Kind::peacock:
            return is_fore_wing ? eye_spot(c, {9.8, -8.8}, 3.7) : eye_spot(c, {7.4, 5.6}, 3);
        case Kind::blue:
            fill_disc(c, "rgba(255,255,255,.35)", is_fore_wing ? Vec2{6.4, -5.6} : Vec2{5.4, 4}, 3.6);
            c.strokeStyle = PALETTE.cream;
            c.lineWidth = 2.6;
            return c.stroke();  // a ring around that disc
        case Kind::moth:
            if (is_fore_wing) return fill_oval(c, PALETTE.butter, {6, -4}, 5, 2.6, -0.8);
            return fill_disc(c, "#F08FB4", {5.8, 5}, 1.9);
        default: return;
    }
}

// Draws both wings of the right side. The fore wing covers a part of the hind wing.
static void butterfly_wings(Ctx& c, Kind kind) {
    const ButterflyColours& colours = BUTTERFLIES.at(kind);
    const WingShape& shape = WING_SHAPES[colours.wing_shape];
    const auto hind_wing = [&](Ctx& c) { outline_path(c, shape.hind_wing); };
    const auto fore_wing = [&](Ctx& c) { outline_path(c, shape.fore_wing); };
    cel(c, hind_wing, colours.hind_wing, -1, 12, 0.85, [&](Ctx& c) { wing_markings(c, kind, false); });
    cel(c, fore_wing, colours.fore_wing, -14, 2, 0.85, [&](Ctx& c) { wing_markings(c, kind, true); });
}

// ---- faces and feelers ----

static void closed_eye(Ctx& c, Vec2 at, double r) {
    c.beginPath();
    c.arc(at.x, at.y + 0.3 * r, r, PI * 1.1, PI * 1.9);
    c.stroke();
}

// Draws two eyes and two cheeks on a head with the radius `r`. `white` is the colour around the pupils.
static void face(Ctx& c, Vec2 head, double r, bool is_happy = false, Colour white = PALETTE.cream) {
    const auto kept = c.scoped_save();
    c.lineCap = Cap::round;
    c.strokeStyle = white;
    c.lineWidth = 0.34 * r;
    for (const double side : {-1.0, 1.0}) {
        const Vec2 eye = head + Vec2{side * 0.46, -0.02} * r;
        const Vec2 cheek = head + Vec2{side * 0.72, 0.46} * r;
        fill_disc(c, "rgba(244,150,150,.85)", cheek, 0.2 * r);
        if (is_happy) {
            closed_eye(c, eye, 0.26 * r);
            continue;
        }
        fill_disc(c, white, eye, 0.36 * r);
        fill_disc(c, INK, eye + Vec2{0, 0.04} * r, 0.24 * r);
        fill_disc(c, "#FFFFFF", eye + Vec2{-0.08, -0.08} * r, 0.09 * r);
    }
}

struct Feelers {
    double root_y;  // y of their roots on the head
    double height;  // from their roots to their tips
    double tip_x;   // distance of each tip from the middle
};
static void feelers(Ctx& c, Colour colour, const Feelers& shape) {
    const auto& [root_y, height, tip_x] = shape;
    for (const double side : {-1.0, 1.0}) {
        const Vec2 tip = {side * tip_x, root_y - height};
        line(c, colour, 0.9, {{side * 1.2, root_y}, {side * 1.6, root_y - 0.6 * height}, tip});
        fill_disc(c, colour, tip, 0.95);
    }
}

static void butterfly_body(Ctx& c, Kind kind, bool is_happy) {
    const Colour colour = BUTTERFLIES.at(kind).body;
    feelers(c, outline_colour(colour, 0.4), {.root_y = -8.4, .height = 6.5, .tip_x = 5});
    cel_oval(c, {0, 4.6}, 2.2, 6.6, colour, 0.85, 0, [&](Ctx& c) {
        const Colour stripe = outline_colour(colour, 0.25);
        for (const double y : {4.0, 6.6, 9.0}) line(c, stripe, 0.7, {{-3, y}, {0, y + 0.7}, {3, y}});
    });
    if (kind == Kind::moth) cel_oval(c, {0, -1.8}, 3.9, 2.6, PALETTE.cream, 0.85);  // a fluffy collar
    cel_disc(c, {0, -5.6}, 4.1, colour, 0.85);
    const Colour around_pupils = luminance(colour) > 0.6 ? INK : PALETTE.cream;
    face(c, {0, -5.4}, 4.1, is_happy, around_pupils);
}

// ---- bees, dragonflies and fireflies ----

// Draws a transparent wing that points up from its root at (0, 0).
static void glass_wing(Ctx& c, double length, double width, Colour edge) {
    fill_oval(c, "rgba(226,242,252,.78)", {0, -length / 2}, width / 2, length / 2);
    c.strokeStyle = edge;
    c.lineWidth = 0.8;
    c.stroke();
    line(c, edge.with_alpha(0.5f), 0.5, {{0, -1}, {0.16 * width, -0.45 * length}, {0, -0.86 * length}});
}

static void bee_body(Ctx& c, bool is_frowning) {
    static constexpr Colour DARK = "#6A5048";
    feelers(c, DARK, {.root_y = -8, .height = 4, .tip_x = 3});
    cel_oval(c, {0, 3}, 6.6, 7.4, "#FFD267", 0.9, 0, [](Ctx& c) {  // with stripes
        for (const double y : {1.6, 6.4}) line(c, DARK, 2.5, {{-8, y - 1}, {0, y + 1.2}, {8, y - 1}});
    });
    cel_oval(c, {0, -1.8}, 5, 2.6, PALETTE.cream, 0.8);  // a fluffy collar
    cel_disc(c, {0, -5.2}, 4.3, DARK, 0.9);
    face(c, {0, -5}, 4.3);
    if (!is_frowning) return;
    for (const double side : {-1.0, 1.0}) line(c, PALETTE.cream, 1, {{side * 3.6, -8.2}, {side * 1, -6.8}});
}

static void dragonfly_body(Ctx& c) {
    constexpr Colour TEAL = "#57AFA8";
    cel_box(c, {-1.5, 0, 3, 18}, 1.5, TEAL, 0.85, [](Ctx& c) {  // the tail, with rings
        for (int i = 0; i < 5; i++) fill_box(c, "#BFEBDD", {-2, 4.6 + 2.7 * i, 4, 1}, 0);
    });
    cel_oval(c, {0, -1}, 3, 4.2, TEAL, 0.85);
    cel_disc(c, {0, -6.2}, 3.2, TEAL, 0.85);
    for (const double side : {-1.0, 1.0}) {  // large eyes
        cel_disc(c, {side * 2.5, -7.2}, 2.5, PALETTE.sky, 0.8);
        fill_disc(c, INK, {side * 2.3, -7.1}, 1.35);
        fill_disc(c, "#FFFFFF", {side * 2.3 - 0.5, -7.7}, 0.55);
    }
}

static void firefly_body(Ctx& c) {
    constexpr Colour BODY = "#8A6A78";
    feelers(c, BODY, {.root_y = -7, .height = 4.6, .tip_x = 3.2});
    const auto wing_gap = [](Ctx& c) { line(c, "#A98898", 0.8, {{0, -4}, {0, 3}}); };
    cel_oval(c, {0, 0.6}, 3.9, 5.6, BODY, 0.85, 0, wing_gap);
    cel_disc(c, {0, -5}, 3.5, "#6D5162", 0.85);
    face(c, {0, -4.8}, 3.5);
}

// ---- whole flyers ----

void FlyerArt::set_resolution(double pixels_per_stage_unit) {
    if (pixels_per_stage_unit == pixels_per_stage_unit_) return;
    pixels_per_stage_unit_ = pixels_per_stage_unit;
    pieces_.clear();
}

// Draws a piece from its recording, and records it first if there is none. While the caller records a drawing of its
// own, the piece is painted directly.
void FlyerArt::draw_piece(Ctx& c, Kind kind, Piece piece, DrawFunctionRef paint) {
    if (c.is_recording()) return paint(c);
    constexpr double USUAL_SIZE = 1.7;  // FlyerLook::size of most flyers
    const double scale = pixels_per_stage_unit_ / c.pixels_per_unit * USUAL_SIZE;
    Picture& picture = pieces_[8 * int(kind) + int(piece)];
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
    constexpr double WING_SIZE = 1.3;
    const double width = WING_SIZE * std::max(0.1, look.wing_spread);  // wings that close look narrower
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.scale(side * width, WING_SIZE);
        draw_piece(c, kind, Piece::wing, [&](Ctx& c) { butterfly_wings(c, kind); });
    }
    const Piece body = look.is_happy ? Piece::body_with_other_face : Piece::body;
    draw_piece(c, kind, body, [&](Ctx& c) { butterfly_body(c, kind, look.is_happy); });
}

void FlyerArt::bee(Ctx& c, const FlyerLook& look) {
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.translate(3 * side, -1);
        c.rotate(side * (0.95 + 0.35 * std::sin(60 * look.t)));
        draw_piece(c, Kind::bee, Piece::wing, [](Ctx& c) { glass_wing(c, 13, 8, "#8FA9C4"); });
    }
    const Piece body = look.is_frowning ? Piece::body_with_other_face : Piece::body;
    draw_piece(c, Kind::bee, body, [&](Ctx& c) { bee_body(c, look.is_frowning); });
}

void FlyerArt::dragonfly(Ctx& c, const FlyerLook& look) {
    constexpr Colour EDGE = "#79AEBB";
    for (const double side : {-1.0, 1.0}) {
        {
            const auto kept = c.scoped_save();
            c.translate(1.4 * side, 0.4);
            c.rotate(side * (1.9 + 0.25 * std::sin(50 * look.t + 2)));
            draw_piece(c, Kind::dragonfly, Piece::wing, [](Ctx& c) { glass_wing(c, 16, 5.6, EDGE); });
        }
        const auto kept = c.scoped_save();
        c.translate(1.4 * side, -2.4);
        c.rotate(side * (1.35 + 0.25 * std::sin(50 * look.t)));
        draw_piece(c, Kind::dragonfly, Piece::fore_wing, [](Ctx& c) { glass_wing(c, 19, 5, EDGE); });
    }
    draw_piece(c, Kind::dragonfly, Piece::body, dragonfly_body);
}

void FlyerArt::firefly(Ctx& c, const FlyerLook& look) {
    constexpr Colour YELLOW = "#FFE27A";
    const Vec2 lamp = {0, 6.4};
    const double halo_radius = 22 * look.glow + 6;
    if (look.glow > 0.05) light_spot(c, {0, 6}, halo_radius, halo_radius, "#FFE48A", 0.75 * look.glow);
    for (const double side : {-1.0, 1.0}) {
        const auto kept = c.scoped_save();
        c.translate(1.6 * side, -1.6);
        c.rotate(side * (1.1 + 0.3 * std::sin(30 * look.t)));
        draw_piece(c, Kind::firefly, Piece::wing, [](Ctx& c) { glass_wing(c, 12, 5.4, PALETTE.lilac_deep); });
    }
    fill_disc(c, outline_colour(YELLOW), lamp, 4.3);
    fill_disc(c, mix(YELLOW, "#FFFFFF", 0.6 * look.glow), lamp, 3.5);
    draw_piece(c, Kind::firefly, Piece::body, firefly_body);
}

void FlyerArt::draw(Ctx& c, Kind kind, Vec2 at, const FlyerLook& look) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    if (look.angle != 0) c.rotate(look.angle);
    c.scale(look.size * KINDS[int(kind)].size);
    c.globalAlpha *= look.alpha;
    switch (kind) {
        case Kind::bee: return bee(c, look);
        case Kind::dragonfly: return dragonfly(c, look);
        case Kind::firefly: return firefly(c, look);
        default: return butterfly(c, kind, look);
    }
}

// ---- the flyers in the garden ----

// Returns how far a butterfly's wings are spread: 0 closed, 1 spread.
static double wing_spread(const Flyer& flyer, double t) {
    const double phase = flyer.wobble_phase;
    switch (flyer.state) {
        case Flyer::rests:
            if (flyer.has_habit(basks)) return 0.78 + 0.22 * std::sin(1.3 * t + phase);
            return 0.5 + 0.24 * std::sin(1.7 * t + phase);
        case Flyer::sits: return 0.64 + 0.34 * std::sin(1.6 * t + phase);
        default: {
            const double beats_per_second = 8 + flyer.traits().speed / 30;
            return 0.3 + 0.7 * std::abs(std::cos(PI * (flyer.wing_phase + beats_per_second * t)));
        }
    }
}

// Returns a factor for the size of a flyer near the Fip's face. So that it doesn't hide the face, a flyer shrinks as it
// comes to sit on the Fip, and grows again as it flies away in a loop.
static double size_near_fip(const FlutterRun& run, const Flyer& flyer) {
    const bool loops_near_fip = flyer.state == Flyer::loops && run.fip.can_leap();
    double size = 1;
    for (const Perch perch : {Perch::nose, Perch::head}) {
        if (flyer.perch != perch && !loops_near_fip) continue;
        const double size_on_perch = perch == Perch::nose ? 0.62 : 0.75;
        const double perch_distance = (flyer.at - run.perch_point(perch)).length();
        size = std::min(size, lerp(size_on_perch, 1.0, smoothstep((perch_distance - 10) / 60)));
    }
    return size;
}

void FlyerArt::draw_in_garden(Ctx& c, const FlutterRun& run, const Flyer& flyer) {
    const bool is_bee = flyer.kind == Kind::bee;
    const bool has_settled = flyer.state == Flyer::rests || flyer.state == Flyer::sits;
    const bool was_just_booped = !is_bee && flyer.until_boopable > 0;

    // a shadow on the lawn
    const double height = GROUND_Y - flyer.at.y;
    if (height < 140 && flyer.state != Flyer::sits) {
        const double shadow_radius = 8 * flyer.traits().size * (1 - height / 200);
        fill_oval(c, shadow_colour(0.1), {flyer.at.x, GROUND_Y + 4}, shadow_radius, 2);
    }
    // In the first levels, a ring around each bee warns the player.
    constexpr int LEVELS_WITH_WARNING = 3;
    const bool has_warning = is_bee && run.phase == Run::Phase::play && run.options.level_index < LEVELS_WITH_WARNING;
    if (has_warning) draw_attention_ring(c, flyer.at, 21, 0.85 + 0.15 * std::sin(4 * run.t), true);

    const double size = 1.7 * (0.3 + 0.7 * smoothstep(flyer.entry_progress));
    const double angle = has_settled ? 0 : std::clamp(flyer.velocity.x / 260, -0.35, 0.35);
    draw(c, flyer.kind, flyer.at,
         {.size = size * size_near_fip(run, flyer),
          .wing_spread = wing_spread(flyer, run.t),
          .t = run.t + flyer.wobble_phase,
          .angle = angle,
          .is_happy = was_just_booped || flyer.state == Flyer::loops || flyer.state == Flyer::sits,
          .is_frowning = is_bee && flyer.startled_seconds_left > 0,
          .glow = flyer.glow,
          .alpha = std::min(1.0, 3 * flyer.entry_progress)});

    // a twinkling star while the flyer can't be booped again
    const bool is_star_lit = std::sin(10 * run.t + flyer.id) > 0.3;
    if (!was_just_booped || !is_star_lit) return;
    c.fillStyle = PALETTE.butter;
    star(c, flyer.at.x + 15, flyer.at.y - 17, 4.4);
}

void FlyerArt::draw_resting(Ctx& c, const FlutterRun& run) {
    for (const Flyer& flyer : run.flyers) {
        if (flyer.state == Flyer::rests) draw_in_garden(c, run, flyer);
    }
}

void FlyerArt::draw_flying(Ctx& c, const FlutterRun& run) {
    for (const Flyer& flyer : run.flyers) {
        if (flyer.state != Flyer::waits && flyer.state != Flyer::rests) draw_in_garden(c, run, flyer);
    }
}

}  // namespace tuft::flutter
