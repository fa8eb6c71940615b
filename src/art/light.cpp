/*
 * Builds radial and linear gradients. The radial ones are painted at once as glows, spots and dark
 * corners, while the linear ones are returned for the caller to use as a fill. Functions that
 * change the context's settings hold a scoped save, so the old settings come back on return.
 */
#include "art/light.h"

#include <cmath>

#include "art/shapes.h"

namespace tuft {

void additive_glow(Ctx& c, Vec2 at, double rx, double ry, Colour colour, double alpha, double middle) {
    const auto kept = c.scoped_save();
    // Colours are added to what is already there, so overlapping glows get brighter, up to white.
    c.globalCompositeOperation = Composite::lighter;
    c.translate(at.x, at.y);
    // Squashes the circle of radius `rx` into an oval, and the gradient with it. With rx 100 and
    // ry 50, heights are halved. `rx` must not be 0.
    c.scale(1, ry / rx);
    CanvasGradient light = c.createRadialGradient(0, 0, 0, 0, 0, rx);
    light.addColorStop(0, colour.with_alpha(float(alpha)));
    light.addColorStop(0.45, colour.with_alpha(float(alpha * middle)));
    light.addColorStop(1, colour.with_alpha(0));
    c.fillStyle = light;
    fill_disc(c, {0, 0}, rx);
}

void light_spot(Ctx& c, Vec2 at, double rx, double ry, Colour light, double alpha) {
    if (alpha <= 0) return;
    CanvasGradient fade = c.createRadialGradient(0, 0, 0, 0, 0, rx);
    fade.addColorStop(0, light.with_alpha(float(alpha)));
    fade.addColorStop(0.4, light.with_alpha(float(0.55 * alpha)));
    fade.addColorStop(1, light.with_alpha(0));
    // Stretching the round gradient into this box makes it oval without a change to the transform
    // or the fill style.
    c.drawImage(fade, {at.x - rx, at.y - ry, 2 * rx, 2 * ry});
}

void vignette(Ctx& c, const Rect& view, double alpha) {
    const auto kept = c.scoped_save();
    const Vec2 centre = view.centre();
    const double r = std::hypot(view.w, view.h) / 2;  // distance between the centre and a corner of the view
    // In a view of 400 by 300, r is 250: the darkening starts about 112 from the middle and would
    // be complete at 255, just beyond the corners.
    CanvasGradient dark = c.createRadialGradient(centre.x, centre.y * 0.95, r * 0.45, centre.x, centre.y, r * 1.02);
    dark.addColorStop(0, shadow_colour(0));
    dark.addColorStop(1, shadow_colour(alpha));
    c.fillStyle = dark;
    c.fillRect(view.x, view.y, view.w, view.h);
}

void fill_view(Ctx& c, const Rect& view, Colour colour) {
    constexpr double MARGIN = 2;  // keeps the antialiased edges of the rectangle outside the view
    const auto kept = c.scoped_save();
    c.fillStyle = colour;
    c.fillRect(view.x - MARGIN, view.y - MARGIN, view.w + 2 * MARGIN, view.h + 2 * MARGIN);
}

// ---- gradients ----

CanvasGradient linear_gradient(Vec2 from, Vec2 to, std::initializer_list<ColourStop> stops) {
    // The end points are set directly, so no context is needed to make the gradient.
    CanvasGradient gradient;
    gradient.p0 = from;
    gradient.p1 = to;
    for (const ColourStop& stop : stops) gradient.addColorStop(stop.at, stop.colour);
    return gradient;
}

CanvasGradient vertical_gradient(double y0, double y1, std::initializer_list<ColourStop> stops) {
    return linear_gradient({0, y0}, {0, y1}, stops);
}

CanvasGradient horizontal_gradient(double x0, double x1, std::initializer_list<ColourStop> stops) {
    return linear_gradient({x0, 0}, {x1, 0}, stops);
}

}  // namespace tuft
