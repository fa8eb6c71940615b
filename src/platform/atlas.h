// The one texture that plain, gradient and glyph triangles share. What somebody holds a handle to never moves in it.
#pragma once
#include <memory>
#include <span>

#include "base/colour.h"
#include "base/geometry.h"

namespace tuft {

// A piece of the atlas, in texture coordinates 0..1, edge texels excluded: u0..u1 and v0..v1 can be read without touching a neighbour.
struct AtlasSpot {
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
};

// Always there: white, fully covered. Plain triangles read it.
AtlasSpot white_spot();

struct ColourStop {
    float at = 0;  // 0..1, rising
    Colour colour;
    bool operator==(const ColourStop&) const = default;
};

// Colours along a line: u0 is the first stop's end, u1 the last's; v is the middle of the row. Equal stops share one ramp.
// Before u0 and beyond u1, however far, the end colours continue.
std::shared_ptr<const AtlasSpot> atlas_ramp(std::span<const ColourStop> stops);

// Colours around a middle, as a square picture: the first stop in the centre, the last one on the inscribed circle and outside it.
// `inner` is the inner radius as a share of the outer one.
std::shared_ptr<const AtlasSpot> atlas_disc(std::span<const ColourStop> stops, float inner = 0);
// The canvas's rule of two circles, on a square that covers -1..1: the start circle (r0) around `from`, the end circle (r1) in the middle.
std::shared_ptr<const AtlasSpot> atlas_disc(std::span<const ColourStop> stops, Vec2 from, float r0, float r1);

}  // namespace tuft
