// The atlas: one large texture that holds a white patch, the colours of gradients, glyphs and icons. Because plain,
// gradient and text triangles all read it, they can be drawn in one draw call.
//
// A region stays in the atlas, at the same place, as long as a shared pointer to it exists.
#pragma once
#include <memory>
#include <span>

#include "base/colour.h"
#include "base/geometry.h"

namespace tuft {

// A rectangle of the atlas in texture coordinates, 0 to 1. Smooth sampling within it never reads a neighbouring region.
struct AtlasRegion {
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
};

// Returns an opaque white region, for triangles of a single colour.
AtlasRegion white_region();

struct ColourStop {
    float at = 0;  // position along the gradient, 0 to 1; lists of stops are sorted by position
    Colour colour;
    bool operator==(const ColourStop&) const = default;
};
// Returns a gradient's colour at position t. Positions before the first stop have the first stop's colour, and those
// after the last stop have the last stop's.
Colour colour_at(std::span<const ColourStop> stops, float t);

// Returns a region with the colours of a linear gradient, from position 0 at u0 to position 1 at u1. Texture
// coordinates beyond u0 and u1 show the end colours. Equal gradients share a region. Returns null if the atlas is full.
std::shared_ptr<const AtlasRegion> atlas_linear_gradient(std::span<const ColourStop> stops);

// A gradient between two circles, as on the HTML canvas. The end circle's centre is (0, 0), and the atlas holds a
// picture of the square from (-1, -1) to (1, 1).
struct RadialGradient {
    std::span<const ColourStop> stops;
    Vec2 start_centre{};
    float start_radius = 0, end_radius = 1;
    bool is_shown_large = false;  // true if it will be several hundred pixels wide, and needs a finer picture
};
// Returns the region with the gradient's picture. The picture is coarse if the atlas has no room for a finer one. Equal
// gradients share a region. Returns null if the atlas is full.
std::shared_ptr<const AtlasRegion> atlas_radial_gradient(const RadialGradient& gradient);

}  // namespace tuft
