// Draws the sunlight: soft bands on the floor, with floating dust, and the shafts that fall from the windows.
#include <algorithm>

#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

// A beam is made of many translucent bands. Each is narrower than the one before, so the beam has soft edges.
static constexpr int BANDS = 18;
static constexpr double BEAM_WIDTH = 1.16;     // width of the widest band, in cells
static constexpr double FULL_OPACITY = 0.2;    // opacity of each band
static constexpr double WEAK_OPACITY = 0.055;  // opacity of each band where leaves have weakened the light
static constexpr double WARM_RADIUS = 3.4;     // distance from the cushion within which the light is warmer, in cells

// Colours of a beam, from its edge to its core.
struct BeamColours {
    Colour edge, middle, core;

    // Returns the colour of a band. `depth` is 0 at the edge and 1 at the core.
    Colour at(double depth) const {
        if (depth < 0.35) return mix(edge, middle, depth / 0.35);
        return mix(middle, core, std::min(1.0, (depth - 0.35) / 0.25));
    }
};
static constexpr BeamColours SUNNY = {"#FFC456", "#FFDC7E", "#FFFADA"};
static constexpr BeamColours WARM = {"#FF9450", "#FFB870", "#FFEFD0"};
static constexpr BeamColours PALE = {"#FFCF74", "#FFE3A0", "#FFF2CC"};

// The part of a light segment that the spreading light has reached, in stage units.
struct VisibleSegment {
    Vec2 from, to;
    bool is_full;  // whether the light has its full strength

    double length() const { return distance(from, to); }
    Vec2 at(double progress) const { return from + (to - from) * progress; }
    // Returns the unit vector at a right angle to the segment, or (0, 0) if the segment has no length.
    Vec2 normal() const {
        if (length() <= 0) return {};
        return Vec2{from.y - to.y, to.x - from.x} * (1 / length());
    }
};

static std::vector<VisibleSegment> visible_segments(std::span<const LightSegment> segments, const LightLook& look) {
    std::vector<VisibleSegment> visible;
    for (const LightSegment& segment : segments) {
        if (segment.from_distance >= look.reach) continue;
        const double length = segment.to_distance - segment.from_distance;
        const double visible_share = std::min(1.0, (look.reach - segment.from_distance) / length);
        const Vec2 end = segment.from + (segment.to - segment.from) * visible_share;
        visible.push_back({
            .from = look.layout.to_stage(segment.from),
            .to = look.layout.to_stage(end),
            .is_full = segment.strength >= 1,
        });
    }
    return visible;
}

// Makes a path along all segments of one strength. Segments that continue each other become a single line, so that they
// don't overlap at corners.
static void beam_path(Ctx& c, std::span<const VisibleSegment> segments, bool is_full) {
    Vec2 end = {-1e9, -1e9};
    c.beginPath();
    for (const VisibleSegment& segment : segments) {
        if (segment.is_full != is_full) continue;
        if (segment.from != end) c.moveTo(segment.from.x, segment.from.y);
        end = segment.to;
        c.lineTo(end.x, end.y);
    }
}

// Draws either all light of full strength, or all weakened light.
static void bands(Ctx& c, std::span<const VisibleSegment> segments, const LightLook& look, bool is_full) {
    const bool has_any = std::ranges::any_of(segments, [&](const auto& segment) { return segment.is_full == is_full; });
    if (!has_any) return;

    const auto kept = c.scoped_save();
    const double alpha = c.globalAlpha * (is_full ? FULL_OPACITY : WEAK_OPACITY);
    const double warm_radius = WARM_RADIUS * look.layout.cell_size;
    const BeamColours& near_cushion = is_full ? WARM : PALE;
    const BeamColours& elsewhere = is_full ? SUNNY : PALE;
    for (int i = 0; i < BANDS; i++) {
        const double depth = (i + 0.5) / BANDS;
        const Vec2 middle = look.cushion;
        CanvasGradient colour = c.createRadialGradient(middle.x, middle.y, 0, middle.x, middle.y, warm_radius);
        colour.addColorStop(0.1, near_cushion.at(depth));
        colour.addColorStop(1, elsewhere.at(depth));
        c.strokeStyle = colour;
        c.globalAlpha = alpha * smoothstep(2.5 * depth);
        c.lineWidth = BEAM_WIDTH * (1 - depth) * look.layout.cell_size;
        beam_path(c, segments, is_full);
        c.stroke();
    }
}

// Draws the shadows of leaves in weakened light.
static void leaf_shadows(Ctx& c, const VisibleSegment& segment, const LightLook& look) {
    const double scale = look.layout.cell_size / CELL_SIZE;
    const int count = int(segment.length() / 12);
    c.fillStyle = shadow_colour(0.09);
    for (int i = 1; i < count; i++) {
        const double offset = std::sin(2.3 * i) * 0.2 * look.layout.cell_size;
        const Vec2 at = segment.at(double(i) / count) + segment.normal() * offset;
        fill_oval(c, at, 5 * scale, 3 * scale, i);
    }
}

// Draws specks of dust that drift along a segment and twinkle. `seed` makes the segments differ.
static void floating_dust(Ctx& c, const VisibleSegment& segment, int seed, const LightLook& look) {
    const double length = segment.length(), t = look.t;
    if (length < 4) return;
    const auto kept = c.scoped_save();
    const double alpha = c.globalAlpha;
    const double scale = look.layout.cell_size / CELL_SIZE;
    const int count = std::max(1, int(length / 16));
    for (int i = 0; i < count; i++) {
        const double progress = fraction(0.618 * i + 0.37 * seed + 0.035 * t * (1 + i % 3));
        const double offset = std::sin(0.7 * t + 2.1 * i + seed) * 0.26 * look.layout.cell_size;
        const double rise = 3 * std::sin(0.9 * t + i);
        const Vec2 at = segment.at(progress) + segment.normal() * offset - Vec2{0, rise};
        const double brightness = segment.is_full ? 0.95 : 0.45;
        const double twinkle = (0.45 + 0.45 * std::sin(2.2 * t + 1.7 * i + seed)) * brightness;
        c.globalAlpha = alpha * twinkle;
        c.fillStyle = "#FFFDF2";
        fill_disc(c, at, (1 + 0.6 * (i % 3)) * scale);

        const bool has_star = i % 4 == 0;
        if (!has_star) continue;
        c.globalAlpha = alpha * twinkle / 2;
        star(c, at.x, at.y, 3.2 * scale);
    }
}

static void light_on_floor(Ctx& c, std::span<const VisibleSegment> segments, const LightLook& look) {
    const auto kept = c.scoped_save();
    const Rect floor = look.layout.area();
    c.beginPath();
    c.rect(floor.x - look.margin, floor.y, floor.w + 2 * look.margin, floor.h);
    c.clip();
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    bands(c, segments, look, true);
    bands(c, segments, look, false);
    for (const VisibleSegment& segment : segments)
        if (!segment.is_full) leaf_shadows(c, segment, look);
}

void draw_light(Ctx& c, std::span<const LightSegment> segments, const LightLook& look) {
    const std::vector<VisibleSegment> visible = visible_segments(segments, look);
    const auto kept = c.scoped_save();
    const bool has_spread =
        std::ranges::all_of(segments, [&](const LightSegment& segment) { return segment.to_distance <= look.reach; });
    if (has_spread) {
        // Only the dust still moves, so the light itself can be cached.
        Hash key;
        key.add("sunbeam light").add(look.layout.cell_size);
        for (const VisibleSegment& segment : visible) {
            key.add(segment.from.x).add(segment.from.y).add(segment.to.x).add(segment.to.y).add(segment.is_full);
        }
        c.draw_cached(key.value, [&] { light_on_floor(c, visible, look); });
    } else {
        light_on_floor(c, visible, look);
    }
    for (size_t i = 0; i < visible.size(); i++) floating_dust(c, visible[i], int(i), look);
}

void draw_light_shafts(Ctx& c, const SunbeamRun& run) {
    constexpr int LAYERS = 9;
    const auto kept = c.scoped_save();
    for (const Sun& sun : run.board.suns) {
        if (sun.direction != Direction::down) continue;
        const double x = centre_on_stage(sun.at).x;
        for (int i = 0; i < LAYERS; i++) {
            const double half_width = 0.54 * CELL_SIZE * (1 - double(i) / LAYERS);
            // The layers begin at different heights. Otherwise, their steps in brightness would add up to visible
            // lines.
            const double top = 100 + 7.3 * i;
            CanvasGradient light = c.createLinearGradient(0, top, 0, BOARD_Y);
            light.addColorStop(0, "rgba(255,244,206,0)");
            light.addColorStop(1, "rgba(255,236,170,.2)");
            c.fillStyle = light;
            c.beginPath();
            c.moveTo(x - half_width + 6, top);
            c.lineTo(x + half_width + 6, top);
            c.lineTo(x + half_width, BOARD_Y + 1);
            c.lineTo(x - half_width, BOARD_Y + 1);
            c.fill();
        }
    }
}

void draw_sun_glow(Ctx& c, Vec2 at, double r, double alpha) {
    const auto kept = c.scoped_save();
    CanvasGradient light = c.createRadialGradient(at.x, at.y, 0, at.x, at.y, r);
    light.addColorStop(0, Colour("#FFF3BE").with_alpha(float(alpha)));
    light.addColorStop(0.4, Colour("#FFEBA6").with_alpha(float(0.6 * alpha)));
    light.addColorStop(1, Colour("#FFE79A").with_alpha(0));
    c.fillStyle = light;
    fill_disc(c, at, r);
}

}  // namespace tuft::sunbeam
