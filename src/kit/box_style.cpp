#include "kit/box_style.h"

namespace tuft::kit {

namespace {

void trace(Ctx& c, const Polygon& points) {
    c.beginPath();
    for (const Vec2& p : points) c.lineTo(p.x, p.y);
    c.closePath();
}

Polygon shifted(Polygon points, double dy) {
    for (Vec2& p : points) p.y += dy;
    return points;
}

}  // namespace

// ---- what boxes are painted with ----

Polygon rounded_rect_points(double x, double y, double w, double h, const Corners& r, int seg) {
    const double most = std::max(0.0, std::min(w, h) / 2);
    const Vec2 corners[] = {{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}};
    const double radii[] = {r.top_left, r.top_right, r.bottom_right, r.bottom_left};
    Polygon points;
    for (int corner = 0; corner < 4; corner++) {
        const double r = std::clamp(radii[corner], 0.0, most);
        if (r <= 0.01) {
            points.push_back(corners[corner]);
            continue;
        }
        const Vec2 middle = corners[corner] + Vec2{corner == 0 || corner == 3 ? r : -r, corner < 2 ? r : -r};
        for (int i = 0; i <= seg; i++) {
            const double a = PI + (corner + double(i) / seg) * PI / 2;
            points.push_back(middle + Vec2{std::cos(a), std::sin(a)} * r);
        }
    }
    return points;
}

void fill_points(Ctx& c, const Polygon& points, const Paint& paint) {
    if (points.size() < 3 || (!paint.gradient() && paint.colour().a <= 0.001f)) return;
    trace(c, points);
    c.fillStyle = paint;
    c.fill();
}

void fill_vertical_gradient(Ctx& c, const Polygon& points, double y0, double y1, std::span<const ColourStop> stops) {
    CanvasGradient colours = c.createLinearGradient(0, y0, 0, std::max(y1, y0 + 0.001));
    for (const ColourStop& stop : stops) colours.addColorStop(stop.at, stop.colour);
    fill_points(c, points, colours);
}

void draw_soft_shadow(Ctx& c, double x, double y, double w, double h, const Corners& r, double oy, double blur, Colour colour, bool hidden) {
    if (colour.a <= 0.001f) return;
    // A box that lies under the face, corners and soft edges included: only what reaches out of it is painted.
    const double roundest = std::min({std::max({r.top_left, r.top_right, r.bottom_right, r.bottom_left}), w / 2, h / 2});
    const Rect under = Rect{x, y, w, h}.expanded(-2 - 0.3 * roundest);
    hidden = hidden && under.w > 0 && under.h > 0;
    // Layers on top of each other, each a little larger than the last: the wider the blur, the more, so that no steps show.
    const int layers = std::max(4, int(blur / 2.5));
    for (int i = 0; i < layers; i++) {
        const double g = blur * (i + 0.5) / layers - blur / 2;
        const Colour layer = colour.with_scaled_alpha(1.15f / float(layers));
        Polygon outline = rounded_rect_points(x - g, y + oy - g, w + 2 * g, h + 2 * g, r.grown(std::max(0.0, g)));
        if (!hidden) {
            fill_points(c, outline, layer);
            continue;
        }
        outline.push_back(outline[0]);
        Polygon inner = outline;
        for (Vec2& p : inner) p = {std::clamp(p.x, under.x, under.right()), std::clamp(p.y, under.y, under.bottom())};
        c.fill_strip(inner, outline, layer);
    }
}

void draw_inner_band(Ctx& c, const Polygon& points, double dy, Colour colour) {
    if (dy == 0 || colour.a <= 0.001f) return;
    // Just short of opaque: solid shapes get a soft rim, which would reach beyond the face here.
    colour.a = std::min(colour.a, 0.89f);
    const Polygon moved = shifted(points, dy);
    for (const Polygon& band : polygon_difference(std::span(&points, 1), std::span(&moved, 1))) fill_points(c, band, colour);
}

void draw_ring(Ctx& c, double x, double y, double w, double h, const Corners& r, double width, Colour colour) {
    trace(c, rounded_rect_points(x + width / 2, y + width / 2, w - width, h - width, r.grown(-width / 2), 16));
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.stroke();
}

// ---- the painter ----

const BoxStyle& BoxStyleSkin::shown(const State& state) const {
    const BoxStyle& now = selected && style.selected ? *style.selected : style;
    if (!state.enabled) return now.disabled ? *now.disabled : now;
    return state.pressed && now.pressed ? *now.pressed : now;
}

void BoxStyleSkin::paint(Ctx& c, const Rect& box, const State& state) const {
    const BoxStyle& s = shown(state);
    const bool down = state.enabled && state.pressed;
    Rect at = box;
    if (s.ledge.inside) at.h -= s.ledge.height;
    const double most = std::min(at.w, at.h) / 2;
    auto held = [most](double r) { return std::min(r, most); };
    Corners r{held(s.corners.top_left), held(s.corners.top_right), held(s.corners.bottom_right), held(s.corners.bottom_left)};

    const bool hides = !painter && (fill_colour && s.can_be_recoloured ? fill_colour->a == 1 : s.fill.opaque());
    if (s.shadow.always || !down) draw_soft_shadow(c, at.x, at.y, at.w, at.h, r, s.shadow.drop, s.shadow.blur, s.shadow.colour, hides);
    // The ledge stays where it is while the face moves down onto it.
    if (s.ledge.height > 0) {
        const Polygon ledge = rounded_rect_points(at.x, at.y + s.ledge.height, at.w, at.h, r, s.corner_points);
        fill_points(c, ledge, s.ledge.colour);
    }
    if (down) at.y += s.press_depth;
    if (s.frame.depth > 0) {
        fill_points(c, rounded_rect_points(at.x, at.y, at.w, at.h, r, s.corner_points), s.frame.colour);
        at = at.expanded(-s.frame.depth);
        r = r.grown(-s.frame.depth);
    }

    const Polygon face = rounded_rect_points(at.x, at.y, at.w, at.h, r, s.corner_points);
    if (painter) painter(c, at);
    else if (fill_colour && s.can_be_recoloured) fill_points(c, face, *fill_colour);
    else if (s.fill.plain()) fill_points(c, face, s.fill.stops[0].colour);
    else fill_vertical_gradient(c, face, at.y, at.bottom(), s.fill.stops);

    draw_inner_band(c, face, s.top_highlight.depth, s.top_highlight.colour);
    draw_inner_band(c, face, -s.bottom_shade.depth, s.bottom_shade.colour);
    for (const auto& [width, colour, in] : s.rings)
        if (width > 0) draw_ring(c, at.x + in, at.y + in, at.w - 2 * in, at.h - 2 * in, r.grown(-in), width, colour);
}

BoxStyleSkin& apply_style(Control& control, const BoxStyle& style) {
    auto fresh = std::make_shared<BoxStyleSkin>(style);
    control.set_skin(fresh);
    return *fresh;
}

BoxStyleSkin* box_style_skin(const Control& control) { return dynamic_cast<BoxStyleSkin*>(control.skin()); }

}  // namespace tuft::kit
