// Helpers for the tests of the drawing context.
#pragma once
#include <gtest/gtest.h>

#include "canvas/ctx.h"
#include "platform/draw_list.h"

namespace tuft {

// Returns the sum of each triangle's area, in square pixels, times its average opacity. For an opaque shape that
// covers no pixel twice, this is the shape's area.
inline double painted_area(const DrawList& list) {
    double sum = 0;
    for (size_t i = 0; i + 2 < list.indices.size(); i += 3) {
        const Vertex &a = list.vertices[list.indices[i]], &b = list.vertices[list.indices[i + 1]];
        const Vertex& c = list.vertices[list.indices[i + 2]];
        const Vec2 ab{double(b.x) - a.x, double(b.y) - a.y}, ac{double(c.x) - a.x, double(c.y) - a.y};
        const double opacity = ((a.colour >> 24) + (b.colour >> 24) + (c.colour >> 24)) / 3.0 / 255;
        sum += std::abs(cross(ab, ac)) / 2 * opacity;
    }
    return sum;
}

inline bool all_finite(const DrawList& list) {
    for (const Vertex& v : list.vertices)
        if (!std::isfinite(v.x) || !std::isfinite(v.y) || !std::isfinite(v.u) || !std::isfinite(v.v)) return false;
    return true;
}

}  // namespace tuft
