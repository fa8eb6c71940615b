#include "figures/internal/coat.h"

#include "art/shading.h"
#include "figures/fip_limb_colours.h"

namespace tuft {

// On dark fur the face's lines are light.
static Colour line_on(Colour fur) { return is_dark(fur) ? mix(fur, PALETTE.cream, 0.62) : mix(INK, fur, 0.08); }

Coat::Coat(const FipLook& look)
    : pattern(look.pattern), base(COAT_COLOURS[look.base_colour].colour), mark(COAT_COLOURS[look.mark_colour].colour),
      second_mark(COAT_COLOURS[look.second_mark_colour].colour), outline(outline_colour(base)) {
    const bool points = pattern == Pattern::points;
    leg = pattern == Pattern::bicolour ? mark : points ? mix(base, mark, 0.75) : base;
    ear = tail = points ? mark : base;
    face_mark = mark == base ? mix(base, INK, 0.25) : mark;
    cream = mix(base, PALETTE.cream, is_dark(base) ? 0.16 : 0.72);
    light_chest = !points && pattern != Pattern::tuxedo && pattern != Pattern::bicolour;
    socks = pattern == Pattern::tuxedo || pattern == Pattern::socks;
    paw = socks ? mark : leg;
    fluffy = look.fluff == 1;
    const Colour brow = look.face == FaceMark::mask ? mix(base, face_mark, 0.85) : points ? mark : base;
    const Colour muzzle = light_chest ? mix(base, "#ffffff", 0.36) : mark;
    eye_line = line_on(brow);
    mouth_line = line_on(muzzle);
    constexpr double WIDTH[] = {0.9, 1, 1.13}, BELLY[] = {-1, 0, 3};
    build_width = WIDTH[look.build.index()];
    belly_sag = BELLY[look.build.index()];
}

uint64_t fip_look_key(const FipLook& look) {
    return hash_of(look.base_colour.index(), look.pattern.index(), look.mark_colour.index(), look.second_mark_colour.index(),
                   look.left_eye.index(), look.right_eye.index(), look.nose.index(), look.ears.index(), look.fluff.index(),
                   look.tail.index(), look.build.index(), look.face.index(), look.accessory.index(), look.collar.index());
}

void leg_path(Ctx& c, double length, double width) {
    const double w = width, swell = 0.46 * w;
    c.moveTo(-w / 2, 0);
    c.lineTo(-0.52 * w, length - 2);
    c.quadraticCurveTo(-0.62 * w, length + swell, 0.6, length + swell);
    c.quadraticCurveTo(0.8 * w, length + swell, 0.6 * w, length - 2);
    c.lineTo(w / 2, 0);
    c.arc(0, 0, w / 2, 0, PI, true);
    c.closePath();
}

void hanging_paw(Ctx& c, const Coat& coat, double x) {
    shaded_part(c, [x](Ctx& c) { c.ellipse(x, 1.2, 4.4, 4.6, 0, 0, TAU); }, coat.paw, -3.4, 5.8, {});
    for (const double toe : {x - 1.4, x + 1.4}) line(c, outline_colour(coat.paw), 1, {{toe, 2.8}, {toe, 5}});
}

Vec2 plume_half_widths(double t, double root) {
    constexpr double FULLEST = 0.67, LOCK = 2.2;
    const double full = t < FULLEST ? lerp(0.8, 1.8, smoothstep(t / FULLEST)) : lerp(1.8, 1.2, smoothstep((t - FULLEST) / (1 - FULLEST)));
    const double lock = LOCK * smoothstep(3 * t);
    return {full * root / 2 + lock * std::abs(std::sin(1.5 * TAU * t)), full * root / 2 + lock * std::abs(std::cos(1.5 * TAU * t))};
}

static Sides plume_around(const Curve& along, double root) {
    constexpr int JOINTS = 8;
    std::array<Vec2, JOINTS> joints;
    for (int i = 0; i < JOINTS; i++) joints[size_t(i)] = along.at(i / (JOINTS - 1.0));
    Sides sides;
    tube_around(joints, 3, [root](double t) { return plume_half_widths(t, root); }, sides);
    return sides;
}

static void plume_path(Ctx& c, const Sides& plume) {
    polyline_path(c, plume.one);
    for (size_t i = plume.other.size(); i-- > 0;) c.lineTo(plume.other[i].x, plume.other[i].y);
    c.closePath();
}

void plume_bands(Ctx& c, const Sides& plume, Colour colour) {
    constexpr int BANDS = 5;
    constexpr double FIRST = 0.24, EVERY = 0.15, REACH = 0.8, ROUND = 0.45, THICK = 4.2;
    const auto edge = [&](const std::vector<Vec2>& side, double t) {
        const double place = t * double(side.size() - 1);
        const size_t i = size_t(place);
        return side[i] + (side[i + 1] - side[i]) * (place - double(i));
    };
    c.fillStyle = colour;
    for (int band = 0; band < BANDS; band++) {
        const double t = FIRST + EVERY * band;
        const Vec2 one = edge(plume.one, t), other = edge(plume.other, t), middle = (one + other) * 0.5, half = (one - other) * 0.5;
        const Vec2 ahead = Vec2{-half.y, half.x} * (1 / std::max(1e-9, half.length()));
        const Vec2 left = middle - half * REACH, right = middle + half * REACH, back = ahead * (ROUND * half.length()), thick = ahead * THICK;
        c.beginPath();
        c.moveTo(left.x - back.x, left.y - back.y);
        c.quadraticCurveTo(middle.x + back.x + thick.x, middle.y + back.y + thick.y, right.x - back.x, right.y - back.y);
        c.quadraticCurveTo(middle.x + back.x - thick.x, middle.y + back.y - thick.y, left.x - back.x, left.y - back.y);
        c.fill();
    }
}

void draw_tail_along(Ctx& c, const Coat& coat, const Curve& along, Tail tail, double root, double tip) {
    const double top = std::min(along.start.y, along.end.y) - 6, bottom = std::max(along.start.y, along.end.y) + 6;
    const bool plume = tail == Tail::plume;
    const Sides edges = plume ? plume_around(along, root) : Sides();
    const auto path = [&](Ctx& c) { plume ? plume_path(c, edges) : tube_path(c, along, root, tip, true); };
    shaded_part(c, path, coat.tail, top, bottom, {.pattern = [&](Ctx& c) {
        if (coat.pattern == Pattern::tabby && plume) {
            plume_bands(c, edges, coat.mark);
        } else if (coat.pattern == Pattern::tabby) {
            c.lineCap = Cap::butt;
            c.setLineDash({3.2, 4.6});
            line(c, coat.mark, root + 6, {along.start, along.c1, along.c2, along.end});
        }
        if (coat.pattern == Pattern::tuxedo) fill_disc(c, coat.mark, along.end, tip);
    }});
}

void standing_marks(Ctx& c, const Coat& coat, double stretch) {
    const auto X = [stretch](double x) { return x * stretch; };
    if (coat.light_chest) fading_mark(c, coat.cream, {X(3), -4}, 17, 8.5);
    else fill_oval(c, "rgba(255,255,255,.22)", {X(2), -5}, 15, 4);
    switch (coat.pattern) {
        case Pattern::tabby:
            for (int i = -2; i <= 2; i++) line(c, coat.mark, 3.2, {{X(7 * i - 2), -30}, {X(7 * i + 3), -18}, {X(7 * i), -8}});
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, {X(-9), -21}, 10, 7, 0.4);
            fill_oval(c, coat.second_mark, {X(8), -9}, 8, 6, -0.3);
            break;
        case Pattern::tuxedo:
            fill_oval(c, coat.mark, {X(15), -11}, 8, 8);
            fill_oval(c, coat.mark, {X(0), -4}, 15, 4);
            break;
        case Pattern::bicolour:
            fill_oval(c, coat.mark, {X(2), -3}, 23, 8);
            fill_oval(c, coat.mark, {X(15), -12}, 9, 9);
            break;
        case Pattern::points: fading_mark(c, coat.mark, {X(-19), -6}, 13, 13); break;
        case Pattern::spots:
            for (const Vec2 p : {Vec2{-12, -20}, {-3, -24}, {6, -18}, {-8, -12}, {11, -22}, {1, -11}}) fill_disc(c, coat.mark, {X(p.x), p.y}, 2.8);
            break;
        case Pattern::solid:
        case Pattern::socks: break;
    }
}

void seated_marks(Ctx& c, const Coat& coat, double stretch) {
    const auto X = [stretch](double x) { return x * stretch; };
    if (coat.light_chest) fill_oval(c, coat.cream.with_alpha(0.95f), {X(8), -15}, 6.2, 11.5, -0.08);
    else fill_oval(c, "rgba(255,255,255,.2)", {X(7), -18}, 6, 10);
    switch (coat.pattern) {
        case Pattern::tabby:
            for (int i = 0; i < 4; i++) {
                const double down = 6.5 * i;
                line(c, coat.mark, 3, {{X(-19), -29 + down}, {X(-10), -24 + down}, {X(-3), -30 + down}});
            }
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, {X(-9), -20}, 9, 8, 0.3);
            fill_oval(c, coat.second_mark, {X(8), -7}, 7, 6);
            break;
        case Pattern::tuxedo: fill_oval(c, coat.mark, {X(8), -16}, 7, 14); break;
        case Pattern::bicolour: fill_oval(c, coat.mark, {X(6), -10}, 11, 15); break;
        case Pattern::points: fading_mark(c, coat.mark, {X(-15), -9}, 15, 19); break;
        case Pattern::spots:
            for (const Vec2 p : {Vec2{-12, -22}, {-6, -28}, {-14, -12}, {-7, -16}, {1, -26}}) fill_disc(c, coat.mark, {X(p.x), p.y}, 2.6);
            break;
        case Pattern::solid:
        case Pattern::socks: break;
    }
}

void front_marks(Ctx& c, const Coat& coat, double half_width, double top, double bottom, bool chest) {
    const double w = half_width, y = (top + bottom) / 2, h = (bottom - top) / 2;
    if (chest && coat.light_chest) fill_oval(c, coat.cream.with_alpha(0.95f), {0, y + 0.1 * h}, 0.48 * w, 0.78 * h);
    switch (coat.pattern) {
        case Pattern::tabby:
            for (const double side : {-w, w})
                for (const double f : {-0.6, -0.1, 0.4})
                    line(c, coat.mark, 3, {{1.05 * side, y + f * h}, {0.78 * side, y + f * h + 2}, {0.55 * side, y + f * h + 5}});
            break;
        case Pattern::patches:
            fill_oval(c, coat.mark, {-0.8 * w, y + 0.15 * h}, 0.5 * w, 0.45 * h, 0.3);
            fill_oval(c, coat.second_mark, {0.6 * w, y + 0.5 * h}, 0.42 * w, 0.35 * h);
            break;
        case Pattern::tuxedo: fill_oval(c, coat.mark, {0, y + 0.05 * h}, 0.5 * w, 0.95 * h); break;
        case Pattern::bicolour: fill_oval(c, coat.mark, {0, y + 0.45 * h}, 0.85 * w, 0.85 * h); break;
        case Pattern::points:
            for (const double side : {-w, w}) fading_mark(c, coat.mark, {side, y + 0.2 * h}, 0.7 * w, 1.2 * h);
            break;
        case Pattern::spots:
            for (const Vec2 p : {Vec2{-0.6, -0.5}, {0.5, -0.3}, {-0.7, 0.3}, {0.65, 0.45}, {-0.2, -0.8}, {-0.98, 0.6}, {0.96, 0.72}})
                fill_disc(c, coat.mark, {p.x * w, y + p.y * h}, 2.6);
            break;
        case Pattern::solid:
        case Pattern::socks: break;
    }
}

void fading_mark(Ctx& c, Colour colour, Vec2 at, double rx, double ry) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(rx, ry);
    CanvasGradient fur = c.createRadialGradient(0, 0, 0, 0, 0, 1);
    fur.addColorStop(0, colour.with_alpha(0.55f));
    fur.addColorStop(0.4, colour.with_alpha(0.4f));
    fur.addColorStop(1, colour.with_alpha(0));
    c.fillStyle = fur;
    fill_disc(c, {}, 1);
}

void fur_path(Ctx& c, const Coat& coat, DrawFunctionRef smooth) {
    smooth(c);
    const std::vector<Polygon> shapes = coat.fluffy ? c.path_polygons() : std::vector<Polygon>();
    if (shapes.empty()) return;
    constexpr double TUFT = 8.8, SHORT = 0.4, LONG = 2.1, FLOOR = 1;  // on which it lies flat, between the paws
    constexpr int FINE = 8;  // points in a tuft
    Polygon edge = shapes[0];
    const Transform to_units = c.device_transform().inverse();
    for (Vec2& p : edge) p = to_units * p;
    const Polygon even = evenly_spaced_points(edge, FINE * std::max(3, int(std::round(perimeter(edge) / TUFT))));
    const double outward = signed_area(even) > 0 ? 1 : -1;
    c.beginPath();
    for (size_t i = 0, n = even.size(); i < n; i++) {
        const Vec2 way = even[(i + 1) % n] - even[(i + n - 1) % n], out = Vec2{way.y, -way.x} * (outward / std::max(1e-9, way.length()));
        const Vec2 p = even[i] + out * lerp(SHORT, LONG, std::sin(PI * double(i % FINE) / FINE));
        c.lineTo(p.x, std::min(p.y, FLOOR));
    }
    c.closePath();
}

void front_ruff(Ctx& c, const Coat& coat, double x, double y, double k) {
    const auto at = [&](double px, double py) { return Vec2{x + k * px, y + k * py}; };
    const Vec2 left = at(-7, -3);
    c.beginPath();
    c.moveTo(left.x, left.y);
    for (const auto& [low, end] : {std::pair(at(-7, 3.5), at(-3, 2)), {at(0, 8.5), at(3, 2)}, {at(7, 3.5), at(7, -3)}})
        c.quadraticCurveTo(low.x, low.y, end.x, end.y);
    c.closePath();
    c.fillStyle = mix(coat.base, "#ffffff", 0.25);
    c.fill();
}

void tuxedo_shirt(Ctx& c, const Coat& coat, Vec2 at) { fill_oval(c, coat.mark, at, 6.4, 8.5); }

FipLimbColours fip_limb_colours(const FipLook& look) {
    const Coat coat(look);
    return {coat.leg, coat.paw, coat.tail};
}

}  // namespace tuft
