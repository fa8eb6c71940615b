// What the tests of the drawing context measure with.
#pragma once
#include <gtest/gtest.h>

#include "canvas/ctx.h"
#include "platform/draw_list.h"

namespace tuft {

// How much paint a list holds: its triangles' areas times their alpha. A shape that covers each pixel once has its own area.
inline double ink(const DrawList& list) {
    double sum = 0;
    for (size_t i = 0; i + 2 < list.indices.size(); i += 3) {
        const Vertex &a = list.vertices[list.indices[i]], &b = list.vertices[list.indices[i + 1]], &c = list.vertices[list.indices[i + 2]];
        const double area = std::abs((double(b.x) - a.x) * (double(c.y) - a.y) - (double(c.x) - a.x) * (double(b.y) - a.y)) / 2;
        sum += area * ((a.colour >> 24) + (b.colour >> 24) + (c.colour >> 24)) / 3.0 / 255;
    }
    return sum;
}

inline bool all_finite(const DrawList& list) {
    for (const Vertex& v : list.vertices)
        if (!std::isfinite(v.x) || !std::isfinite(v.y) || !std::isfinite(v.u) || !std::isfinite(v.v)) return false;
    return true;
}

}  // namespace tuft
