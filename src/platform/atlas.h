// The atlas: one large texture that holds white, the colours of gradients, glyphs and icons. Because plain, gradient
// and text triangles all read it, they can be drawn in one draw call.
//
// A region stays in the atlas, at the same place, as long as somebody holds its pointer.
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
    float at = 0;  // position along the gradient, 0 to 1; stops are sorted by it
    Colour colour;
    bool operator==(const ColourStop&) const = default;
};
// Returns a gradient's colour at position t. Before the first stop and after the last one, it is the colour of that
// stop.
Colour colour_at(std::span<const ColourStop> stops, float t);

// Returns a row with the colours of a linear gradient, from the first colour at u0 to the last one at u1, or null if
// the atlas is full. Texture coordinates beyond u0 and u1 show the end colours. Equal gradients share a region.
std::shared_ptr<const AtlasRegion> atlas_linear_gradient(std::span<const ColourStop> stops);

// A gradient between two circles, as on the HTML canvas, seen in the square from (-1, -1) to (1, 1). The end circle is
// centred in it.
struct RadialGradient {
    std::span<const ColourStop> stops;
    Vec2 start_centre{};
    float start_radius = 0, end_radius = 1;
    bool is_shown_large = false;  // it will be some hundred pixels wide, and needs a finer picture
};
// Returns a picture of the square, or null if the atlas is full. If only a coarse picture fits, it returns that. Equal
// gradients share a region.
std::shared_ptr<const AtlasRegion> atlas_radial_gradient(const RadialGradient& gradient);

}  // namespace tuft
