#include "art/shading.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace tuft {

namespace {

// A band of light or shade along an edge of a shape. To get it, a copy of the shape is moved a little. The band is the
// part of the shape that the copy doesn't cover.
//
//        ╭───────╮          the shape
//        │  ╭────┼──╮       and its copy, moved away from the light:
//        │ ▒│    │  │       the band is on the upper left
//        ╰──┼────╯  │
//           ╰───────╯
struct Band {
    double offset;  // how far the copy is moved to the lower right, in band widths; negative to the upper left
    Colour colour;
};
constexpr Band BANDS[] = {
    {-1, "rgba(110,62,58,.17)"},      // the shade along the lower right edge
    {-0.5, "rgba(110,62,58,.14)"},    // a darker rim within that shade
    {0.42, "rgba(255,248,236,.45)"},  // light along the upper left edge
};

// Draws a part for `cel` and `shaded_part`. If line_colour is empty, the outline has the current strokeStyle.
void draw_part(Ctx& c, DrawFunctionRef path, const Paint& fill, std::optional<Colour> line_colour, double y0, double y1,
               const PartStyle& style) {
    c.beginPath();
    path(c);
    const PathSnapshot shape = c.copy_path();
    c.fillStyle = fill;
    c.fill();
    {
        const auto kept = c.scoped_save();
        c.clip();
        if (style.pattern) style.pattern(c);
        c.set_path(shape);
        cel_shade(c, y0, y1, style.shading_width);
    }
    if (!style.outlined) return;
    const Paint previous = c.strokeStyle;
    if (line_colour) c.strokeStyle = *line_colour;
    c.stroke();
    c.strokeStyle = previous;
}

}  // namespace

void cel_shade(Ctx& c, double y0, double y1, double shading_width) {
    // Make the whole shape a little lighter at the top, and darker at the bottom.
    CanvasGradient wash = c.createLinearGradient(0, y0, 0, y1);
    wash.addColorStop(0, "rgba(255,250,240,.16)");
    wash.addColorStop(0.5, "rgba(255,250,240,0)");
    wash.addColorStop(1, "rgba(110,62,58,.10)");
    c.fill_clip_minus({}, wash);

    // The copies are moved in device pixels, so the light comes from the upper left of the screen even if the part is
    // turned or mirrored.
    const double band_width = std::clamp(std::abs(y1 - y0) * 0.13, 1.1, 3.4) * shading_width;
    // Length of a pixel's diagonal, in units.
    const double pixel_diagonal = c.device_transform().inverse().map_vector({1, 1}).length();
    const std::vector<Polygon> shape = c.path_polygons();
    std::vector<Polygon> moved = shape;
    for (const Band& band : BANDS) {
        const double pixels = band.offset * band_width / pixel_diagonal;
        for (size_t i = 0; i < shape.size(); i++)
            for (size_t j = 0; j < shape[i].size(); j++) moved[i][j] = shape[i][j] + Vec2{pixels, pixels};
        c.fill_clip_minus(moved, band.colour);
    }
}

void shaded_part(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, const PartStyle& style) {
    const bool is_opaque = fill.a == 1;
    draw_part(c, path, fill, is_opaque ? std::optional(outline_colour(fill)) : std::nullopt, y0, y1, style);
}

void shaded_part(Ctx& c, DrawFunctionRef path, const CanvasGradient& fill, double y0, double y1,
                 const PartStyle& style) {
    draw_part(c, path, fill, {}, y0, y1, style);
}

// ---- cel ----

void cel(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, double line_width, DrawFunctionRef pattern) {
    const auto kept = c.scoped_save();
    c.lineWidth = line_width;
    shaded_part(c, path, fill, y0, y1, {.pattern = pattern});
}

void cel_box(Ctx& c, const Rect& box, double r, Colour fill, double line_width, DrawFunctionRef pattern) {
    const auto path = [&](Ctx& c) { rounded_rect_path(c, box.x, box.y, box.w, box.h, r); };
    cel(c, path, fill, box.y, box.bottom(), line_width, pattern);
}

void cel_disc(Ctx& c, Vec2 at, double r, Colour fill, double line_width, DrawFunctionRef pattern) {
    cel_oval(c, at, r, r, fill, line_width, 0, pattern);
}

void cel_oval(Ctx& c, Vec2 at, double rx, double ry, Colour fill, double line_width, double angle,
              DrawFunctionRef pattern) {
    const auto path = [&](Ctx& c) { c.ellipse(at.x, at.y, rx, ry, angle, 0, TAU); };
    cel(c, path, fill, at.y - ry, at.y + ry, line_width, pattern);
}

void cel_polygon(Ctx& c, std::initializer_list<Vec2> corners, Colour fill, double line_width, DrawFunctionRef pattern) {
    const auto is_higher = [](Vec2 a, Vec2 b) { return a.y < b.y; };
    const auto [top, bottom] = std::minmax_element(corners.begin(), corners.end(), is_higher);
    const auto path = [&](Ctx& c) {
        polyline_path(c, corners);
        c.closePath();
    };
    cel(c, path, fill, top->y, bottom->y, line_width, pattern);
}

// ---- lines and shadows ----

void stroke_outlined(Ctx& c, Colour colour, double width, double line_width) {
    const auto kept = c.scoped_save();
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = width + 2 * line_width;
    c.stroke();
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.stroke();
}

void soft_shadow(Ctx& c, double x, double y, double rx, double ry, double alpha) {
    const bool has_size = rx > 0 && ry > 0;  // also false if one of them is NaN
    if (!has_size) return;
    const auto kept = c.scoped_save();
    c.translate(x, y);
    c.scale(1, ry / rx);
    const double centre_alpha = std::min(0.5, 1.5 * alpha);
    CanvasGradient fade = c.createRadialGradient(0, 0, 0, 0, 0, rx);
    fade.addColorStop(0, shadow_colour(centre_alpha));
    fade.addColorStop(0.55, shadow_colour(0.75 * centre_alpha));
    fade.addColorStop(1, shadow_colour(0));
    c.fillStyle = fade;
    c.beginPath();
    c.arc(0, 0, rx, 0, TAU);
    c.fill();
}

// ---- cached drawings ----

// Returns a cache key for the size and the rotation of a transform, both rounded to coarse steps. The cache stretches
// and turns a recording to match the exact transform. So a part that is squashed or tumbles needs only one recording
// for each step.
static uint64_t transform_key(const Transform& t) {
    constexpr double SIZE_STEP = 0.05;   // each step is about 5 % larger than the one before
    constexpr double ANGLE_STEP = 0.07;  // size of a step, in radians
    const auto size_step = [](double x, double y) {
        return std::floor(std::log(std::max(1e-9, std::hypot(x, y))) / SIZE_STEP);
    };
    const double angle_step = std::round(std::atan2(t.b, t.a) / ANGLE_STEP);
    const bool is_mirrored = t.determinant() < 0;
    return hash_of(size_step(t.a, t.b), size_step(t.c, t.d), angle_step, is_mirrored);
}

void draw_cached(Ctx& c, uint64_t key, FunctionRef<void()> paint) {
    // Frames after which an unused drawing is deleted. A Fip that moves a lot fills 30 MB in this time.
    constexpr int KEEP_FRAMES = 300;
    // Leave out the scale of a short squash or zoom: the recording is stretched by it, and not painted again.
    const Vec2 scale = c.temporary_scale;
    const Transform resting_transform = Transform::scaling(1 / scale.x, 1 / scale.y) * c.device_transform();
    c.draw_cached(hash_of(key, transform_key(resting_transform)), paint, KEEP_FRAMES);
}

}  // namespace tuft
