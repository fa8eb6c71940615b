#include "art/shading.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace tuft {

namespace {

// A crescent is what a shape leaves bare of itself when it moves `by` band widths along the light.
struct Crescent {
    double by;
    Colour colour;
};
constexpr Crescent CRESCENTS[] = {
    {-1, "rgba(110,62,58,.17)"},    // the whole shadow along the lower right edge
    {-0.5, "rgba(110,62,58,.14)"},  // its darker rim
    {0.42, "rgba(255,248,236,.45)"} // light along the upper left edge
};

void shade_part(Ctx& c, DrawFunctionRef path, const Paint& fill, std::optional<Colour> line, double y0, double y1, const PartStyle& style) {
    c.beginPath();
    path(c);
    const PathSnapshot shape = c.copy_path();
    c.fillStyle = fill;
    c.fill();
    {
        auto kept = c.scoped_save();
        c.clip();
        if (style.pattern) style.pattern(c);
        c.set_path(shape);
        cel_shade(c, y0, y1, style.shading_width);
    }
    if (style.outlined) {
        const Paint before = c.strokeStyle;
        if (line) c.strokeStyle = *line;
        c.stroke();
        c.strokeStyle = before;
    }
}

}  // namespace

void cel_shade(Ctx& c, double y0, double y1, double bands) {
    CanvasGradient wash = c.createLinearGradient(0, y0, 0, y1);
    wash.addColorStop(0, "rgba(255,250,240,.16)");
    wash.addColorStop(0.5, "rgba(255,250,240,0)");
    wash.addColorStop(1, "rgba(110,62,58,.10)");
    c.fill_clip_minus({}, wash);

    // The light falls from the screen's upper left, however the part is turned or mirrored; the bands keep their width in the part's units.
    const double width = std::clamp(std::abs(y1 - y0) * 0.13, 1.1, 3.4) * bands;
    const double pixel = c.device_transform().inverse().map_vector({1, 1}).length();
    const std::vector<Polygon> shape = c.path_polygons();
    std::vector<Polygon> moved = shape;
    for (const Crescent& crescent : CRESCENTS) {
        const double step = crescent.by * width / pixel;
        for (size_t i = 0; i < shape.size(); i++)
            for (size_t j = 0; j < shape[i].size(); j++) moved[i][j] = shape[i][j] + Vec2{step, step};
        c.fill_clip_minus(moved, crescent.colour);
    }
}

void shaded_part(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, const PartStyle& style) {
    shade_part(c, path, fill, fill.a == 1 ? std::optional(outline_colour(fill)) : std::nullopt, y0, y1, style);
}

void shaded_part(Ctx& c, DrawFunctionRef path, const CanvasGradient& fill, double y0, double y1,
                 const PartStyle& style) {
    shade_part(c, path, fill, {}, y0, y1, style);
}

void cel(Ctx& c, DrawFunctionRef path, Colour fill, double y0, double y1, double line_width, DrawFunctionRef pattern) {
    const auto kept = c.scoped_save();
    c.lineWidth = line_width;
    shaded_part(c, path, fill, y0, y1, {.pattern = pattern});
}

void cel_box(Ctx& c, const Rect& box, double r, Colour fill, double line_width, DrawFunctionRef pattern) {
    const auto path = [&](Ctx& c) { rounded_rect_path(c, box.x, box.y, box.w, box.h, r); };
    cel(c, path, fill, box.y, box.bottom(), line_width, pattern);
}

void cel_disc(Ctx& c, Vec2 at, double r, Colour fill, double line_width, DrawFunctionRef pattern) { cel_oval(c, at, r, r, fill, line_width, 0, pattern); }

void cel_oval(Ctx& c, Vec2 at, double rx, double ry, Colour fill, double line_width, double angle,
              DrawFunctionRef pattern) {
    const auto path = [&](Ctx& c) { c.ellipse(at.x, at.y, rx, ry, angle, 0, TAU); };
    cel(c, path, fill, at.y - ry, at.y + ry, line_width, pattern);
}

void cel_polygon(Ctx& c, std::initializer_list<Vec2> corners, Colour fill, double line_width, DrawFunctionRef pattern) {
    const auto [top, bottom] = std::minmax_element(corners.begin(), corners.end(), [](Vec2 a, Vec2 b) { return a.y < b.y; });
    const auto path = [&](Ctx& c) {
        for (const Vec2& corner : corners) &corner == corners.begin() ? c.moveTo(corner.x, corner.y) : c.lineTo(corner.x, corner.y);
        c.closePath();
    };
    cel(c, path, fill, top->y, bottom->y, line_width, pattern);
}

void stroke_outlined(Ctx& c, Colour colour, double width, double line_width) {
    const auto kept = c.scoped_save();
    c.strokeStyle = outline_colour(colour);
    c.lineWidth = width + 2 * line_width;
    c.stroke();
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.stroke();
}

void soft_shadow(Ctx& c, double x, double y, double rx, double ry, double a) {
    if (!(rx > 0 && ry > 0)) return;
    auto kept = c.scoped_save();
    c.translate(x, y);
    c.scale(1, ry / rx);
    const double middle = std::min(0.5, 1.5 * a);
    CanvasGradient fade = c.createRadialGradient(0, 0, 0, 0, 0, rx);
    fade.addColorStop(0, shadow_colour(middle));
    fade.addColorStop(0.55, shadow_colour(0.75 * middle));
    fade.addColorStop(1, shadow_colour(0));
    c.fillStyle = fade;
    c.beginPath();
    c.arc(0, 0, rx, 0, TAU);
    c.fill();
}

// ---- drawings that are used again ----

// Which of the recordings of one drawing fits a transform: within a step the cache can place the same one. So a Fip that squashes, or tumbles,
// finds the drawings of all its steps again.
static uint64_t step_of(const Transform& t) {
    constexpr double SIZE = 0.05, TURN = 0.07;
    const auto size = [](double x, double y) { return std::floor(std::log(std::max(1e-9, std::hypot(x, y))) / SIZE); };
    return hash_of(size(t.a, t.b), size(t.c, t.d), std::round(std::atan2(t.b, t.a) / TURN), t.determinant() < 0);
}

void draw_cached(Ctx& c, uint64_t key, FunctionRef<void()> paint) {
    constexpr int KEEP = 300;  // frames that an unused one stays: a Fip that plays wildly fills 30 MB in that time
    const Vec2 scale = c.temporary_scale;
    const Transform at_rest = Transform::scaling(1 / scale.x, 1 / scale.y) * c.device_transform();
    c.draw_cached(hash_of(key, step_of(at_rest)), paint, KEEP);
}

}  // namespace tuft
