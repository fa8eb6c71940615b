// The light: a soft band over the floor with dust in it.
#include <algorithm>

#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

// The light is painted as many thin bands, each upon the one before, from the rim to the core: so its edges are soft.
static constexpr int BANDS = 18;
static constexpr double WIDTH = 1.16;               // of a cell, at the rim
static constexpr double FULL = 0.2, WEAK = 0.055;   // how much one band covers; the second one behind leaves
static constexpr double WARM_WITHIN = 3.4;          // cells from the cushion

struct Tint {
    Colour rim, middle, core;

    Colour at(double k) const { return k < 0.35 ? mix(rim, middle, k / 0.35) : mix(middle, core, std::min(1.0, (k - 0.35) / 0.25)); }
};
static constexpr Tint SUN = {"#FFC456", "#FFDC7E", "#FFFADA"}, WARM = {"#FF9450", "#FFB870", "#FFEFD0"}, PALE = {"#FFCF74", "#FFE3A0", "#FFF2CC"};

// The seen part of a stretch, on the stage.
struct Stretch {
    Vec2 from, to;
    bool full;

    double length() const { return distance(from, to); }
    Vec2 at(double part) const { return from + (to - from) * part; }
    Vec2 aside() const { return length() > 0 ? Vec2{from.y - to.y, to.x - from.x} * (1 / length()) : Vec2(); }
};

static std::vector<Stretch> seen_part(std::span<const BeamSegment> segs, const BeamLook& look) {
    std::vector<Stretch> seen;
    for (const BeamSegment& seg : segs) {
        if (seg.d0 >= look.prog) continue;
        const double part = std::min(1.0, (look.prog - seg.d0) / (seg.d1 - seg.d0));
        seen.push_back({look.layout.to_stage(seg.from), look.layout.to_stage(seg.from + (seg.to - seg.from) * part), seg.s >= 1});
    }
    return seen;
}

// One line through all stretches that follow one another: its corners don't lie on themselves.
static void follow(Ctx& c, std::span<const Stretch> seen, bool full) {
    Vec2 end = {-1e9, -1e9};
    c.beginPath();
    for (const Stretch& stretch : seen) {
        if (stretch.full != full) continue;
        if (stretch.from != end) c.moveTo(stretch.from.x, stretch.from.y);
        end = stretch.to;
        c.lineTo(end.x, end.y);
    }
}

static void paint_bands(Ctx& c, std::span<const Stretch> seen, const BeamLook& look, bool full) {
    if (std::none_of(seen.begin(), seen.end(), [full](const Stretch& s) { return s.full == full; })) return;
    const auto kept = c.scoped_save();
    const double alpha = c.globalAlpha * (full ? FULL : WEAK);
    for (int i = 0; i < BANDS; i++) {
        const double k = (i + 0.5) / BANDS;
        CanvasGradient warmth = c.createRadialGradient(look.cushion.x, look.cushion.y, 0, look.cushion.x, look.cushion.y, WARM_WITHIN * look.layout.cell_size);
        warmth.addColorStop(0.1, (full ? WARM : PALE).at(k));
        warmth.addColorStop(1, (full ? SUN : PALE).at(k));
        c.strokeStyle = warmth;
        c.globalAlpha = alpha * smoothstep(2.5 * k);
        c.lineWidth = WIDTH * (1 - k) * look.layout.cell_size;
        follow(c, seen, full);
        c.stroke();
    }
}

// What the leaves leave on the floor.
static void paint_dapples(Ctx& c, const Stretch& stretch, const BeamLook& look) {
    const double k = look.layout.cell_size / CELL_SIZE;
    const int count = int(stretch.length() / 12);
    c.fillStyle = shadow_colour(0.09);
    for (int i = 1; i < count; i++) {
        const double aside = std::sin(2.3 * i) * 0.2 * look.layout.cell_size;
        const Vec2 at = stretch.at(double(i) / count) + stretch.aside() * aside;
        fill_oval(c, at, 5 * k, 3 * k, i);
    }
}

static void paint_dust(Ctx& c, const Stretch& stretch, int which, const BeamLook& look) {
    const double length = stretch.length(), k = look.layout.cell_size / CELL_SIZE, t = look.t;
    if (length < 4) return;
    const auto kept = c.scoped_save();
    const double alpha = c.globalAlpha;
    const int count = std::max(1, int(length / 16));
    for (int i = 0; i < count; i++) {
        const double way = 0.618 * i + 0.37 * which + 0.035 * t * (1 + i % 3);
        const Vec2 at = stretch.at(fraction(way)) + stretch.aside() * (std::sin(0.7 * t + 2.1 * i + which) * 0.26 * look.layout.cell_size) -
                        Vec2{0, 3 * std::sin(0.9 * t + i)};
        const double twinkle = (0.45 + 0.45 * std::sin(2.2 * t + 1.7 * i + which)) * (stretch.full ? 0.95 : 0.45);
        c.globalAlpha = alpha * twinkle;
        c.fillStyle = "#FFFDF2";
        fill_disc(c, at, (1 + 0.6 * (i % 3)) * k);
        if (i % 4) continue;
        c.globalAlpha = alpha * twinkle / 2;
        star(c, at.x, at.y, 3.2 * k);
    }
}

static void paint_on_floor(Ctx& c, std::span<const Stretch> seen, const BeamLook& look) {
    const auto kept = c.scoped_save();
    const Rect floor = look.layout.area();
    c.beginPath();
    c.rect(floor.x - look.beside, floor.y, floor.w + 2 * look.beside, floor.h);
    c.clip();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    paint_bands(c, seen, look, true);
    paint_bands(c, seen, look, false);
    for (const Stretch& stretch : seen)
        if (!stretch.full) paint_dapples(c, stretch, look);
}

void paint_beam(Ctx& c, std::span<const BeamSegment> segs, const BeamLook& look) {
    const std::vector<Stretch> seen = seen_part(segs, look);
    const auto kept = c.scoped_save();
    // Light that has found its way stays as it is: only the dust moves.
    if (std::all_of(segs.begin(), segs.end(), [&](const BeamSegment& seg) { return seg.d1 <= look.prog; })) {
        Hash key;
        key.add("sunbeam light").add(look.layout.cell_size);
        for (const Stretch& stretch : seen) key.add(stretch.from.x).add(stretch.from.y).add(stretch.to.x).add(stretch.to.y).add(stretch.full);
        c.draw_cached(key.value, [&] { paint_on_floor(c, seen, look); });
    } else {
        paint_on_floor(c, seen, look);
    }
    for (size_t i = 0; i < seen.size(); i++) paint_dust(c, seen[i], int(i), look);
}

// The sun's way from the window to the floor.
void paint_shafts(Ctx& c, const SunbeamRun& run) {
    constexpr int LAYERS = 9;
    const auto kept = c.scoped_save();
    for (const SunSource& sun : run.board.sources) {
        if (sun.d != Direction::down) continue;
        const double x = cell_px(sun.at).x;
        for (int i = 0; i < LAYERS; i++) {
            // Each begins at a height of its own, so that their steps of brightness don't add up to lines.
            const double half = 0.54 * CELL_SIZE * (1 - double(i) / LAYERS), top = 100 + 7.3 * i;
            CanvasGradient light = c.createLinearGradient(0, top, 0, BOARD_Y);
            light.addColorStop(0, "rgba(255,244,206,0)");
            light.addColorStop(1, "rgba(255,236,170,.2)");
            c.fillStyle = light;
            c.beginPath();
            c.moveTo(x - half + 6, top);
            c.lineTo(x + half + 6, top);
            c.lineTo(x + half, BOARD_Y + 1);
            c.lineTo(x - half, BOARD_Y + 1);
            c.fill();
        }
    }
}

// Light around a sun, also in front of something bright.
void sun_glow(Ctx& c, Vec2 at, double r, double alpha) {
    const auto kept = c.scoped_save();
    CanvasGradient light = c.createRadialGradient(at.x, at.y, 0, at.x, at.y, r);
    light.addColorStop(0, Colour("#FFF3BE").with_alpha(float(alpha)));
    light.addColorStop(0.4, Colour("#FFEBA6").with_alpha(float(0.6 * alpha)));
    light.addColorStop(1, Colour("#FFE79A").with_alpha(0));
    c.fillStyle = light;
    fill_disc(c, at, r);
}

}  // namespace tuft::sunbeam
