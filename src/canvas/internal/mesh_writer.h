// Appends vertices and triangles to a draw list. All functions are inline, because they are called for each vertex.
#pragma once
#include "canvas/internal/mesh.h"

namespace tuft {

// Call `reserve` before adding anything, because the other functions don't check whether there is room. The destructor
// removes the room that wasn't needed.
class MeshWriter {
public:
    explicit MeshWriter(DrawList& list)
        : list_(list), first_vertex_(uint32_t(list.vertices.size())), vertex_count_(first_vertex_),
          index_count_(uint32_t(list.indices.size())) {}
    ~MeshWriter() {
        list_.vertices.resize(vertex_count_);
        list_.indices.resize(index_count_);
    }
    MeshWriter(const MeshWriter&) = delete;

    // Makes room for at least this many more vertices and indices.
    void reserve(uint32_t more_vertices, uint32_t more_indices) {
        if (vertex_count_ + more_vertices > list_.vertices.size()) list_.vertices.resize(vertex_count_ + more_vertices);
        if (index_count_ + more_indices > list_.indices.size()) list_.indices.resize(index_count_ + more_indices);
        vertices_ = list_.vertices.data();
        indices_ = list_.indices.data();
    }

    // Adds a vertex and returns its index.
    template <bool GRADIENT>
    uint32_t add_vertex(float x, float y, uint32_t colour, const Brush& brush) {
        Vertex& to = vertices_[vertex_count_];
        to.x = x;
        to.y = y;
        if constexpr (GRADIENT) {
            const Transform& t = brush.to_texture;
            to.u = float(t.a * x + t.c * y + t.e);
            to.v = float(t.b * x + t.d * y + t.f);
        } else {
            to.u = brush.region.u0;
            to.v = brush.region.v0;
        }
        to.colour = colour;
        return vertex_count_++;
    }
    uint32_t add_vertex(float x, float y, uint32_t colour, const Brush& brush) {
        return brush.has_gradient ? add_vertex<true>(x, y, colour, brush) : add_vertex<false>(x, y, colour, brush);
    }
    void add_triangle(uint32_t a, uint32_t b, uint32_t c) {
        uint32_t* const to = indices_ + index_count_;
        to[0] = a;
        to[1] = b;
        to[2] = c;
        index_count_ += 3;
    }
    void add_quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        uint32_t* const to = indices_ + index_count_;
        to[0] = a;
        to[1] = b;
        to[2] = c;
        to[3] = a;
        to[4] = c;
        to[5] = d;
        index_count_ += 6;
    }

    uint32_t first_vertex() const { return first_vertex_; }  // index of the first vertex that this writer adds
    uint32_t vertex_count() const { return vertex_count_; }  // of the whole list; also the index of the next vertex
    const Vertex* vertices() const { return vertices_; }
    // Removes the vertex with this index and all later ones. No triangle may use them.
    void remove_vertices_from(uint32_t first) { vertex_count_ = first; }

private:
    DrawList& list_;
    const uint32_t first_vertex_;
    uint32_t vertex_count_, index_count_;  // sizes of the list without the reserved room
    Vertex* vertices_ = nullptr;
    uint32_t* indices_ = nullptr;
};

}  // namespace tuft
