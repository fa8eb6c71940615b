// The one texture that plain, gradient and glyph triangles share. What somebody holds a handle to never moves in it.
#pragma once
#include <memory>
#include <span>

#include "base/colour.h"
#include "base/geometry.h"

namespace tuft {

// A piece of the atlas, in texture coordinates 0..1, edge texels excluded: u0..u1 and v0..v1 can be read without touching a neighbour.
struct AtlasRegion {
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
};

// Always there: white, fully covered. Plain triangles read it.
AtlasRegion white_region();

struct ColourStop {
    float at = 0;  // 0..1, rising
    Colour colour;
    bool operator==(const ColourStop&) const = default;
};
// Before the first stop and after the last one their colours go on.
Colour colour_at(std::span<const ColourStop> stops, float t);

// What follows answers nothing when the atlas is full. Equal gradients share one place.

// Colours along a line: u0 is the first stop's end, u1 the last's; v is the middle of the row.
// Before u0 and beyond u1, however far, the end colours continue.
std::shared_ptr<const AtlasRegion> atlas_linear_gradient(std::span<const ColourStop> stops);

// Colours between two circles, as on the canvas: a square picture of -1..1, with the first stop on the circle (from, r0) and the last one on
// the circle of r1 around the middle. It doesn't go on outside. `fine`: for one that is shown some hundred pixels wide; it is coarse all the same
// where the atlas has no room for more.
std::shared_ptr<const AtlasRegion> atlas_radial_gradient(std::span<const ColourStop> stops, Vec2 from, float r0, float r1, bool fine = false);

}  // namespace tuft
