// Turns outlines and lines into antialiased triangles, for Ctx's fills and strokes.
//
// Shapes are antialiased by geometry: along its outline, a shape has a rim that is one pixel wide and fades out.
//
//      ───────────── outer vertices, transparent ──────
//        ·  ·  ·  ·  the outline  ·  ·  ·  ·  ·  ·  ·     } 1 pixel
//      ───────────── inner vertices, full colour ──────
//      /////////////////// inside /////////////////////
//
// So a shape keeps its size, and edges on whole pixels stay sharp. All coordinates and lengths are in device pixels.
#pragma once
#include <memory>
#include <span>
#include <vector>

#include "base/polygons.h"
#include "platform/atlas.h"
#include "platform/draw_list.h"

namespace tuft {

inline constexpr double SAME_POINT = 1e-8;  // squared distance, in px², up to which two points count as one

// The colour or gradient of a shape.
struct Brush {
    uint32_t colour = 0;  // premultiplied; for a gradient, white with the gradient's opacity
    Blend blend = Blend::normal;
    AtlasRegion region;  // the gradient's colours in the atlas, or the white part of the atlas for a plain colour

    bool has_gradient = false;
    Transform to_texture;          // for a gradient: from device pixels to texture coordinates
    bool clamp_to_region = false;  // for a gradient: whether to continue its edge colours outside the region

    bool translucent() const { return has_gradient || colour >> 24 < 255; }
};

enum class LineEnd : uint8_t { butt, round, square };
// The shape of a line's outer side at sharp corners, where the line turns by more than 75°. `open` leaves a gap there,
// shaped like a wedge. Thick lines with `round` corners are rounded at wider corners, too.
enum class LineCorner : uint8_t { open, round, miter };

struct LineStyle {
    double width = 1;
    LineCorner corners = LineCorner::open;
    LineEnd ends = LineEnd::butt;
};

// A point of an outline or line, and the side from there to the next point: its length and its unit normal (nx, ny),
// which points to the left.
struct Corner { float x, y, nx, ny, length; };

struct ClipRegion;
class MeshWriter;

// Appends the triangles of shapes to a draw list. Each Ctx keeps one Mesher, so that its working memory is reused.
class Mesher {
public:
    // Fills one outline, which may run in either direction. If it crosses itself, everything it encloses is filled.
    void add_polygon(DrawList& list, std::span<const Vec2> outline, const Brush& brush);
    // Fills an area with holes. Outer boundaries run clockwise and holes counterclockwise, as in the results of
    // base/polygons.h.
    void add_area(DrawList& list, std::span<const Polygon> polygons, const Brush& brush);
    void add_line(DrawList& list, std::span<const Vec2> points, bool closed, const LineStyle& style,
                  const Brush& brush);

    // Clips all later shapes to this convex region, or ends the clip if `clip` is null.
    void set_clip(const ClipRegion* clip) { clip_ = clip; }

private:
    // An outline that was read into corners_.
    struct Ring {
        uint32_t first = 0, count = 0;  // range of the outline's corners in corners_
        double area = 0;                // positive if the outline runs clockwise
        double perimeter = 0;
        float shortest_side = 0;
        float centroid_x = 0, centroid_y = 0;
        // add_rim sets the next two fields.
        int turning_number = 0;  // full turns clockwise along the outline; 1 or -1 unless it crosses itself
        bool convex = false;
    };
    // The rim along all outlines of a shape.
    struct Rim {
        float outward = 1;  // 1 if the outside is to the left of the outline's direction, -1 if it is to the right
        float inner = 0.5f, outer = 0.5f;  // distances of the inner and outer vertices from the outline
        float alpha = 1;                   // opacity of the inner vertices
    };
    // The rim at one corner: the colour of its inner vertex, and the distances of both vertices from the corner,
    // multiplied by Rim::outward.
    struct RimAtCorner { float inner, outer; uint32_t colour; };
    // A sharp corner that points outward. It has two outer vertices: one for the side that arrives at the corner, and
    // one for the side that leaves it.
    struct Tip {
        uint32_t inner_vertex;        // index; the arriving side's outer vertex has the next index
        uint32_t leaving_vertex = 0;  // index of the leaving side's outer vertex, which connect_rims adds
        float x, y;                   // position of the leaving side's outer vertex
    };
    // The bounding box of an outline's side between two corners, enlarged to the right and down by a search distance.
    struct SideBox { float left, right, top, bottom; uint32_t from, to; };
    // The side opposite a corner: the first side of the shape that is hit by a ray straight inward from the corner.
    struct Opposite {
        float inward_x = 0, inward_y = 0;  // unit direction inward from the corner
        uint32_t from = 0, to = 0;         // corners at the ends of the opposite side
        float position = 0;                // place of the hit on the opposite side: 0 at `from`, 1 at `to`
    };

    // In all of these functions, `is_simple` promises that no outline crosses itself.

    // ---- reading outlines ----
    bool read_corners(std::span<const Vec2> points, bool closed, Ring& ring);
    bool read_outline(std::span<const Vec2> points, Ring& ring);
    void remove_short_sides();

    // ---- filling ----
    bool fill_rings(DrawList& list, std::span<Ring> rings, const Brush& brush, bool is_simple);
    bool fill_inside(MeshWriter& writer, std::span<Ring> rings, const Rim& rim, const Brush& brush, bool is_simple);
    bool triangulate_inside(MeshWriter& writer, std::span<Ring> rings, const Rim& rim, const Brush& brush,
                            bool is_simple);
    void add_dot(DrawList& list, Vec2 centre, const LineStyle& style, const Brush& brush);
    void finish_shape(DrawList& list, uint32_t first_vertex, uint32_t first_index, const Brush& brush);

    // ---- the rim ----
    static Rim choose_rim(double area, double perimeter, bool is_clockwise);
    void add_rims(MeshWriter& writer, std::span<Ring> rings, const Rim& rim, const Brush& brush, bool has_thin_parts);
    template <bool GRADIENT>
    void add_rim(MeshWriter& writer, Ring& ring, const Rim& rim, const Brush& brush, bool has_thin_parts);
    template <bool GRADIENT>
    void add_sharp_corner(MeshWriter& writer, const Corner& previous, const Corner& corner, const Rim& rim,
                          RimAtCorner here, const Brush& brush);
    RimAtCorner thin_rim(const Ring& ring, uint32_t k, const Rim& rim, uint32_t colour, uint32_t full_colour) const;
    void connect_rims(MeshWriter& writer, std::span<const Ring> rings, const Brush& brush);

    // ---- thin parts ----
    bool measure_widths(std::span<const Ring> rings, float outward, bool is_simple);
    void find_inward_directions(std::span<const Ring> rings, float outward);
    void measure_width(uint32_t corner_index, const SideBox& side, float outward);

    // ---- sides that come close to each other ----
    void collect_corners(std::span<const Ring> rings);
    void collect_inner_vertices(std::span<const Ring> rings, const Vertex* rim);
    template <class Visit>
    bool visit_close_sides(float distance, Visit&& visit);
    bool sides_cross(const SideBox& a, const SideBox& b, bool or_touch) const;

    const ClipRegion* clip_ = nullptr;

    // ---- working memory ----
    Buffer<Corner> corners_;
    std::vector<Ring> rings_;
    std::vector<Tip> tips_;
    std::vector<Vec2> tidied_;  // the outline that remove_short_sides changes
    // The next three vectors have an entry for each corner.
    std::vector<Opposite> opposites_;
    std::vector<float> widths_;        // width of the shape, measured inward from the corner, and at most THIN
    std::vector<float> inner_limits_;  // how far the rim may reach inward without crossing the opposite side's rim
    // The points of one or several polygons. Polygon i ends before points_[ends_[i]].
    std::vector<Vec2> points_;
    std::vector<uint32_t> ends_;
    std::vector<SideBox> side_boxes_;
    std::vector<uint32_t> triangles_;
};

// Clips the last triangles of a list to a convex region, with an antialiased edge. The indices of these triangles begin
// at first_index, and their vertices at first_vertex.
void clip_triangles(DrawList& list, uint32_t first_vertex, uint32_t first_index, const ClipRegion& region);

// Returns whether clip_triangles is exact enough for a shape in this box. Far off the screen, the floats of a vertex
// are too coarse, so polygons have to be clipped before they become triangles.
inline bool can_clip_triangles(const Rect& box) {
    return std::max({-box.x, -box.y, box.right(), box.bottom()}) < 1e5;
}

// Returns the number of straight pieces that make an arc look round. `sweep` is the arc's angle in radians. Up to a
// radius of 960 pixels, no piece is more than 0.3 pixels off the arc.
int arc_pieces(double radius, double sweep);

}  // namespace tuft
