// How the mesher writes: at the end of a list, where room is made in large steps and what is left over goes back.
#pragma once
#include "canvas/internal/mesh.h"

namespace tuft {

// Appends vertices and triangles to a draw list through raw pointers. `room` must come first,
// because `put`, `triangle` and `quad` check no bounds. Until the destructor cuts both arrays to v
// and i, their sizes include unused room.
struct Pen {
    DrawList& list;
    // Ends of the used part of the whole list, so v is also the next vertex's index.
    uint32_t v, i;
    Vertex* vertices = nullptr;
    uint32_t* indices = nullptr;

    explicit Pen(DrawList& to) : list(to), v(uint32_t(to.vertices.size())), i(uint32_t(to.indices.size())) {}
    ~Pen() {
        list.vertices.resize(v);
        list.indices.resize(i);
    }
    // Counts from v and i: with v = 10 and 70 vertices allocated, 60 more need no resize. Resizing
    // can move the arrays, so both pointers are fetched again.
    void room(uint32_t more_vertices, uint32_t more_indices) {
        if (v + more_vertices > list.vertices.size()) list.vertices.resize(v + more_vertices);
        if (i + more_indices > list.indices.size()) list.indices.resize(i + more_indices);
        vertices = list.vertices.data();
        indices = list.indices.data();
    }
    template <bool MAPPED>
    uint32_t put(float x, float y, uint32_t colour, const Brush& brush) {
        Vertex& to = vertices[v];
        to.x = x;
        to.y = y;
        if constexpr (MAPPED) {
            to.u = float(brush.map.a * x + brush.map.c * y + brush.map.e);
            to.v = float(brush.map.b * x + brush.map.d * y + brush.map.f);
        } else {
            to.u = brush.region.u0;
            to.v = brush.region.v0;
        }
        to.colour = colour;
        return v++;
    }
    void triangle(uint32_t a, uint32_t b, uint32_t c) {
        uint32_t* to = indices + i;
        to[0] = a;
        to[1] = b;
        to[2] = c;
        i += 3;
    }
    // Takes the corners in order around the quad, splits it along a–c and uses six indices.
    void quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        triangle(a, b, c);
        triangle(a, c, d);
    }
};

}  // namespace tuft
