/*
 * Paints boxes as stacks of filled polygons on a canvas. BoxStyleSkin::paint picks the style for
 * the control's state, then works from bottom to top: shadow, ledge, frame, and through paint_face
 * the fill, the bands and the rings. The order matters, because later layers cover parts of
 * earlier ones. The outlines come from rounded_rect_points, so all layers round their corners in
 * the same way. The drawing functions keep no state of their own, but they leave the canvas with a
 * changed path and changed fill or stroke settings.
 */
#include "kit/box_style.h"

namespace tuft::kit {

namespace {

bool is_invisible(Colour colour) { return colour.a <= 0.001f; }

// The first lineTo after beginPath only sets the starting point, so no moveTo is needed.
void add_path(Ctx& c, const Polygon& points) {
    c.beginPath();
    for (const Vec2& p : points) c.lineTo(p.x, p.y);
    c.closePath();
}

}  // namespace

// ---- layers ----

Polygon rounded_rect_points(double x, double y, double w, double h, const Corners& corners, int segments) {
    // Two neighbouring corners fit only up to half the shorter side. ROUND on a box of 100 by 40
    // therefore becomes 20, which gives a pill. The outer max keeps the limits valid for
    // std::clamp if a size is negative.
    const double max_radius = std::max(0.0, std::min(w, h) / 2);
    const Vec2 corner_points[] = {{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}};
    const double radii[] = {corners.top_left, corners.top_right, corners.bottom_right, corners.bottom_left};
    Polygon points;
    for (int corner = 0; corner < 4; corner++) {
        const double r = std::clamp(radii[corner], 0.0, max_radius);
        const bool is_sharp = r <= 0.01;
        if (is_sharp) {
            points.push_back(corner_points[corner]);
            continue;
        }
        const bool is_left = corner == 0 || corner == 3, is_top = corner < 2;
        const Vec2 centre = corner_points[corner] + Vec2{is_left ? r : -r, is_top ? r : -r};
        for (int i = 0; i <= segments; i++) {
            // The y axis points down, so growing angles run clockwise on the screen. Corner 0
            // sweeps from PI (left) to 1.5 PI (up), and corner 1 continues from there. With 10
            // segments, each step is 9 degrees. `segments` must be at least 1, since it is the
            // divisor.
            const double angle = PI + (corner + double(i) / segments) * PI / 2;
            points.push_back(centre + Vec2{std::cos(angle), std::sin(angle)} * r);
        }
    }
    return points;
}

void fill_points(Ctx& c, const Polygon& points, const Paint& paint) {
    if (points.size() < 3) return;
    // Gradients aren't tested, so even one whose stops are all transparent gets filled.
    if (!paint.gradient() && is_invisible(paint.colour())) return;
    add_path(c, points);
    c.fillStyle = paint;
    c.fill();
}

void fill_vertical_gradient(Ctx& c, const Polygon& points, double top, double bottom,
                            std::span<const ColourStop> stops) {
    constexpr double MIN_HEIGHT = 0.001;  // a gradient can't have the height 0
    CanvasGradient gradient = c.createLinearGradient(0, top, 0, std::max(bottom, top + MIN_HEIGHT));
    for (const ColourStop& stop : stops) gradient.addColorStop(stop.at, stop.colour);
    fill_points(c, points, gradient);
}

void draw_soft_shadow(Ctx& c, const Rect& box, const Corners& corners, const BoxStyle::Shadow& shadow,
                      bool has_opaque_face) {
    if (is_invisible(shadow.colour)) return;
    // A rectangle that the face certainly covers, in spite of the face's rounded corners and smoothed edges.
    const double largest = std::max({corners.top_left, corners.top_right, corners.bottom_right, corners.bottom_left});
    const double largest_radius = std::min({largest, box.w / 2, box.h / 2});
    // A round corner cuts about 0.29 of its radius off each side at its diagonal, so 0.3 is just
    // enough. The other 2 units allow for the smoothed edge. With radius 20, the rectangle lies 8
    // units inside the box.
    const Rect covered = box.expanded(-2 - 0.3 * largest_radius);
    const bool has_covered_part = has_opaque_face && covered.w > 0 && covered.h > 0;

    // The shadow consists of transparent layers, each a little larger than the one before. The wider the soft edge is,
    // the more layers it needs to look smooth.
    const Rect shadow_box{box.x, box.y + shadow.drop, box.w, box.h};
    const int layers = std::max(4, int(shadow.blur / 2.5));
    // With blur 16 there are 6 layers. A shadow of alpha 0.1 gives each one about 0.019, and where
    // all overlap they add up to about 0.11.
    const Colour colour = shadow.colour.with_scaled_alpha(1.15f / float(layers));
    for (int i = 0; i < layers; i++) {
        // The soft edge is centred on the shadow box's edge. With blur 16 and 6 layers, the growth
        // runs from -6.67 to 6.67 in steps of 2.67.
        const double growth = shadow.blur * (i + 0.5) / layers - shadow.blur / 2;
        const Rect layer = shadow_box.expanded(growth);
        Polygon outline = rounded_rect_points(layer.x, layer.y, layer.w, layer.h, corners.grown(std::max(0.0, growth)));
        if (!has_covered_part) {
            fill_points(c, outline, colour);
            continue;
        }
        // Fill only the strip between the layer's outline and the covered rectangle.
        outline.push_back(outline[0]);
        // Clamping keeps the number and order of points, so each inner point belongs to the
        // outline point with the same index. Where the outline already lies within the covered
        // rectangle, the strip has no width.
        Polygon inner = outline;
        for (Vec2& p : inner)
            p = {std::clamp(p.x, covered.x, covered.right()), std::clamp(p.y, covered.y, covered.bottom())};
        c.fill_strip(inner, outline, colour);
    }
}

void draw_inner_band(Ctx& c, const Polygon& points, double depth, Colour colour) {
    if (depth == 0 || is_invisible(colour)) return;
    // Keep the colour slightly transparent. Ctx smooths the edges of opaque shapes with a soft rim, which would be
    // visible outside the face.
    colour.a = std::min(colour.a, 0.89f);
    // With depth 2, the copy lies 2 units lower and leaves a strip uncovered at the top, which
    // thins out to nothing along the vertical sides. A negative depth leaves the strip at the
    // bottom.
    Polygon moved = points;
    for (Vec2& p : moved) p.y += depth;
    // The band is the part of the polygon that a moved copy of the polygon doesn't cover.
    for (const Polygon& band : polygon_difference(std::span(&points, 1), std::span(&moved, 1)))
        fill_points(c, band, colour);
}

void draw_ring(Ctx& c, double x, double y, double w, double h, const Corners& corners, double width, Colour colour) {
    // A stroke lies half on each side of its path. Moving the path inwards by half the width keeps
    // the whole line inside the rectangle.
    const Corners line_corners = corners.grown(-width / 2);
    add_path(c, rounded_rect_points(x + width / 2, y + width / 2, w - width, h - width, line_corners, 16));
    c.strokeStyle = colour;
    c.lineWidth = width;
    c.stroke();
}

// ---- the skin ----

const BoxStyle& BoxStyleSkin::style_for(const State& state) const {
    // The selected style is chosen first, and its own `disabled` or `pressed` is followed from
    // there. Disabled wins over pressed.
    const BoxStyle& base = selected && style.selected ? *style.selected : style;
    if (!state.enabled) return base.disabled ? *base.disabled : base;
    return state.pressed && base.pressed ? *base.pressed : base;
}

// Returns fill_colour if it is set and this style can be recoloured, otherwise null.
const Colour* BoxStyleSkin::replacement_fill(const BoxStyle& shown_style) const {
    return fill_colour && shown_style.can_be_recoloured ? &*fill_colour : nullptr;
}

void BoxStyleSkin::paint(Ctx& c, const Rect& box, const State& state) const {
    const BoxStyle& s = style_for(state);
    const bool is_down = state.enabled && state.pressed;
    Rect face = box;
    // An inside ledge takes its height from the face: with height 3, a box 40 units high gets a
    // face of 37, and the ledge ends at the box's lower edge.
    if (s.ledge.inside) face.h -= s.ledge.height;
    Corners corners = s.corners.limited_to(std::min(face.w, face.h) / 2);

    const Colour* const colour = replacement_fill(s);
    // A painter may leave parts of the box unpainted, and a translucent fill lets the shadow show
    // through. In both cases the whole shadow is needed.
    const bool has_opaque_face = !painter && (colour ? colour->a == 1 : s.fill.is_opaque());
    if (s.shadow.stays_when_pressed || !is_down) draw_soft_shadow(c, face, corners, s.shadow, has_opaque_face);
    if (s.ledge.height > 0) {
        const double top = face.y + s.ledge.height;
        fill_points(c, rounded_rect_points(face.x, top, face.w, face.h, corners, s.corner_points), s.ledge.colour);
    }
    // The face of a pressed button sinks onto the ledge. The ledge doesn't move.
    if (is_down) face.y += s.press_depth;
    if (s.frame.depth > 0) {
        // The frame is a full shape under the face. The face then shrinks on all sides and leaves
        // only the frame's edge visible. The radii shrink equally, which keeps both outlines
        // parallel.
        fill_points(c, rounded_rect_points(face.x, face.y, face.w, face.h, corners, s.corner_points), s.frame.colour);
        face = face.expanded(-s.frame.depth);
        corners = corners.grown(-s.frame.depth);
    }
    paint_face(c, s, face, corners);
}

void BoxStyleSkin::paint_face(Ctx& c, const BoxStyle& shown_style, const Rect& box, const Corners& corners) const {
    const Polygon outline = rounded_rect_points(box.x, box.y, box.w, box.h, corners, shown_style.corner_points);
    // The painter gets only the rectangle, not the rounded outline. The bands and rings are still
    // drawn over its result.
    if (painter) painter(c, box);
    else if (const Colour* colour = replacement_fill(shown_style)) fill_points(c, outline, *colour);
    else if (shown_style.fill.is_plain()) fill_points(c, outline, shown_style.fill.stops[0].colour);
    else fill_vertical_gradient(c, outline, box.y, box.bottom(), shown_style.fill.stops);

    draw_inner_band(c, outline, shown_style.top_highlight.depth, shown_style.top_highlight.colour);
    draw_inner_band(c, outline, -shown_style.bottom_shade.depth, shown_style.bottom_shade.colour);
    for (const BoxStyle::Ring& ring : shown_style.rings) {
        // Unused entries of the rings array have the width 0.
        if (ring.width <= 0) continue;
        const Rect edge = box.expanded(-ring.inset);
        draw_ring(c, edge.x, edge.y, edge.w, edge.h, corners.grown(-ring.inset), ring.width, ring.colour);
    }
}

BoxStyleSkin& apply_style(Control& control, const BoxStyle& style) {
    // The skin holds a copy of the style, so later changes through the returned reference don't
    // affect the style passed in.
    auto skin = std::make_shared<BoxStyleSkin>(style);
    control.set_skin(skin);
    return *skin;
}

// The cast also gives null if the control has a skin of another type.
BoxStyleSkin* box_style_skin(const Control& control) { return dynamic_cast<BoxStyleSkin*>(control.skin()); }

}  // namespace tuft::kit
