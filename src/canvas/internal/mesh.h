// From outlines to triangles with soft edges: what Ctx's fills and strokes are made of.
//
// An edge is a rim one pixel wide, half of it inside the shape: opaque at its inner side, gone at its outer one. So a shape keeps its size,
// and edges that lie on whole pixels are sharp.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "base/polygons.h"
#include "platform/atlas.h"
#include "platform/draw_list.h"

namespace tuft {

inline constexpr double SAME_POINT = 1e-8;  // px²: points that lie closer are one

// What a shape is painted with: one colour, or a picture that is laid over the device's pixels.
struct Brush {
    uint32_t colour = 0;  // premultiplied; over a picture: white at some alpha
    Blend blend = Blend::normal;
    bool mapped = false;
    Transform map;            // device pixels to texture coordinates
    bool held = false;        // coordinates beyond `region` take the colour of its edge
    AtlasRegion region;

    bool translucent() const { return mapped || colour >> 24 < 255; }
};

enum class LineEnd : uint8_t { butt, round, square };
enum class LineCorner : uint8_t { open, round, miter };  // how turns of more than 75° look on their outer side

// A point, and the edge that leaves it: its normal to the left, its length.
struct Corner { float x, y, nx, ny, length; };
struct Pen;
struct ClipRegion;

// Appends shapes to a list. It keeps its working memory: one for each context.
class Mesher {
public:
    // The inside of one outline. It may run either way and be bent; where it crosses itself, all it encloses is filled.
    void polygon(DrawList& list, std::span<const Vec2> outline, const Brush& brush);
    // Several at once, as polygon operations give them: those that run counterclockwise are holes.
    void area(DrawList& list, std::span<const Polygon> polygons, const Brush& brush);
    void line(DrawList& list, std::span<const Vec2> points, bool closed, double width, LineCorner corners, LineEnd ends, const Brush& brush);

    // Everything is trimmed to this clip, as below; none: to nothing.
    void set_clip(const ClipRegion* clip) { clip_ = clip; }

private:
    struct Ring {
        uint32_t first = 0, count = 0;
        double area = 0, around = 0;
        float x = 0, y = 0;  // the middle
        float shortest = 0;  // side
        int windings = 0;
        bool convex = false;
    };
    struct Tip { uint32_t vertex, leaving; float x, y; };  // a sharp corner that points outward
    struct Edge {
        float side = 1;                     // where outside is: 1 left of an outline that runs clockwise
        float inside = 0.5f, outside = 0.5f;  // how far the rim reaches, in pixels
        float strength = 1;
    };

    bool read(std::span<const Vec2> points, bool closed, Ring& ring);
    template <bool MAPPED>
    void rim(Pen& pen, Ring& ring, const Edge& edge, const Brush& brush, bool thin = false);
    bool measure(std::span<const Ring> rings, float outward, bool mended);
    bool read_shape(std::span<const Vec2> points, Ring& ring);
    struct Side { float left, right, top, bottom; uint32_t from, to; };
    template <class Found>
    bool neighbours(float reach, Found&& found);
    bool cross_each_other(const Side& one, const Side& other, bool touching) const;
    void look_across(uint32_t corner, const Side& side, float outward);
    void gather(std::span<const Ring> rings, const Vertex* rim);
    bool cut_up(Pen& pen, std::span<Ring> rings, uint32_t first_vertex, const Edge& edge, const Brush& brush, bool mended);
    bool filled(DrawList& list, std::span<Ring> rings, const Brush& brush, bool mended);
    void finish(DrawList& list, uint32_t first_vertex, uint32_t first_index, const Brush& brush);

    const ClipRegion* clip_ = nullptr;
    Buffer<Corner> corners_;
    std::vector<Ring> rings_;
    std::vector<Tip> tips_;
    std::vector<Side> sides_;
    struct Across { float x = 0, y = 0; uint32_t from = 0, to = 0; float share = 0; };  // the way inward from a corner, and the side that it meets
    std::vector<Across> across_;
    std::vector<float> widths_;  // of the shape at each corner, where it is thin
    std::vector<float> rooms_;   // how far the rim may reach in there, so that it doesn't cross the other side's
    std::vector<Vec2> points_, tidy_;
    std::vector<uint32_t> ends_, triangles_;
};

// Cuts the triangles from first_index on, with vertices from first_vertex on, to a polygon without a dent that runs clockwise. They must be
// the list's last. Its edge comes out soft.
void trim(DrawList& list, uint32_t first_vertex, uint32_t first_index, const ClipRegion& within);

// Far out, vertices are too coarse to be cut: the polygon library has to do it.
inline bool trimmable(const Rect& box) { return std::max({-box.x, -box.y, box.right(), box.bottom()}) < 1e5; }

// How many straight pieces a round line of this radius, in pixels, needs: none strays more than 0.3 px.
int arc_pieces(double radius, double sweep);

}  // namespace tuft
