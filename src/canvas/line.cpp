// Turns lines into triangles: a strip along the line, its corners and its ends.
#include <cmath>

#include "canvas/internal/mesh.h"
#include "canvas/internal/mesh_writer.h"

namespace tuft {
namespace {

// If a line turns by at most 1.3 radians (75°), the two sides of the corner share their vertices. Sharper corners need
// vertices of their own. This is the cosine of that angle.
constexpr float SHARP_COSINE = 0.2675f;
// In pixels. With round corners, a corner is only rounded if its point would stick out by more than this.
constexpr float MAX_POINT = 0.3f;

// Draws a line as a sequence of cuts across it, which are connected by triangles. Each cut has four vertices:
//
//      left.outer  ·────────────·   transparent
//      left.inner  ·────────────·   full colour
//                       line →
//      right.inner ·────────────·   full colour
//      right.outer ·────────────·   transparent
template <bool GRADIENT>
class LineMesher {
public:
    LineMesher(MeshWriter& writer, std::span<const Corner> corners, bool closed, const LineStyle& style,
               const Brush& brush)
        : writer_(writer), corners_(corners), closed_(closed), style_(style), brush_(brush),
          inner_(std::max(float(style.width) / 2 - 0.5f, 0.0f)),
          outer_(std::min(float(style.width) / 2 + 0.5f, inner_ + 1)),
          extension_(style.ends == LineEnd::square ? float(style.width) / 2 : 0) {
        if (style.corners != LineCorner::round) return;
        const float half_turn_cosine = outer_ / (outer_ + MAX_POINT);
        sharp_cosine_ = std::max(sharp_cosine_, 2 * half_turn_cosine * half_turn_cosine - 1);
    }

    void draw() {
        const size_t count = corners_.size();
        reserve_for(count);
        Cut previous{}, first{};
        if (!closed_) previous = add_start();
        // The first and the last point of an open line are ends, not corners.
        const size_t first_corner = closed_ ? 0 : 1, end_of_corners = closed_ ? count : count - 1;
        for (size_t k = first_corner; k < end_of_corners; k++) {
            const Corner &from = corners_[k ? k - 1 : count - 1], &corner = corners_[k];
            const float cosine = from.nx * corner.nx + from.ny * corner.ny;
            Cut arriving, leaving;
            if (cosine > sharp_cosine_) {
                const float inverse = 1 / (1 + cosine);
                const Direction miter{(from.nx + corner.nx) * inverse, (from.ny + corner.ny) * inverse};
                arriving = leaving = add_cut(corner.x, corner.y, miter);
            } else {
                reserve_for(count - k);
                add_sharp_corner(from, corner, cosine, arriving, leaving);
                reserve_for(count - k);
            }
            if (k == 0) first = arriving;
            else connect(previous, arriving);
            previous = leaving;
        }
        if (closed_) connect(previous, first);
        else add_end(previous);
    }

private:
    struct Direction { float x, y; };
    struct SideVertices { uint32_t inner, outer; };  // indices of two vertices
    struct Cut { SideVertices left, right; };

    void reserve_for(size_t corners) { writer_.reserve(uint32_t(4 * corners + 60), uint32_t(18 * corners + 160)); }
    uint32_t add_full(float x, float y) { return writer_.add_vertex<GRADIENT>(x, y, brush_.colour, brush_); }
    uint32_t add_clear(float x, float y) { return writer_.add_vertex<GRADIENT>(x, y, 0, brush_); }

    // Adds the four vertices of a cut through (x, y). The length of both directions is 1 if the cut is perpendicular to
    // the line, and more if it is slanted.
    Cut add_cut(float x, float y, Direction to_left, Direction to_right) {
        const uint32_t left_outer = add_clear(x + to_left.x * outer_, y + to_left.y * outer_);
        const uint32_t left_inner = add_full(x + to_left.x * inner_, y + to_left.y * inner_);
        const uint32_t right_inner = add_full(x + to_right.x * inner_, y + to_right.y * inner_);
        const uint32_t right_outer = add_clear(x + to_right.x * outer_, y + to_right.y * outer_);
        return {{left_inner, left_outer}, {right_inner, right_outer}};
    }
    Cut add_cut(float x, float y, Direction to_left) { return add_cut(x, y, to_left, {-to_left.x, -to_left.y}); }
    // Adds a cut whose vertices are all transparent. It belongs half a pixel beyond an end that isn't round.
    Cut add_clear_cut(float x, float y, Direction normal) {
        const uint32_t left_outer = add_clear(x + normal.x * outer_, y + normal.y * outer_);
        const uint32_t left_inner = add_clear(x + normal.x * inner_, y + normal.y * inner_);
        const uint32_t right_inner = add_clear(x - normal.x * inner_, y - normal.y * inner_);
        const uint32_t right_outer = add_clear(x - normal.x * outer_, y - normal.y * outer_);
        return {{left_inner, left_outer}, {right_inner, right_outer}};
    }
    void connect(const Cut& a, const Cut& b) {
        writer_.add_quad(a.left.outer, a.left.inner, b.left.inner, b.left.outer);
        if (inner_ > 0) writer_.add_quad(a.left.inner, a.right.inner, b.right.inner, b.left.inner);
        writer_.add_quad(a.right.inner, a.right.outer, b.right.outer, b.right.inner);
    }

    // ---- ends ----

    Cut add_start() {
        const Corner& corner = corners_[0];
        const Direction normal{corner.nx, corner.ny}, forward{-corner.ny, corner.nx};
        if (style_.ends == LineEnd::round) {
            const Cut start = add_cut(corner.x, corner.y, normal);
            add_disc_slice(corner, start.right, start.left, {-normal.x, -normal.y}, float(PI));
            reserve_for(corners_.size());
            return start;
        }
        const float full_from = std::min(0.5f, corner.length / 2) - extension_, clear_from = 0.5f + extension_;
        const Cut clear =
            add_clear_cut(corner.x - forward.x * clear_from, corner.y - forward.y * clear_from, normal);
        const Cut start =
            add_cut(corner.x + forward.x * full_from, corner.y + forward.y * full_from, normal);
        connect(clear, start);
        return start;
    }

    void add_end(const Cut& previous) {
        const Corner &from = corners_[corners_.size() - 2], &corner = corners_.back();
        const Direction normal{from.nx, from.ny}, forward{-from.ny, from.nx};
        if (style_.ends == LineEnd::round) {
            const Cut end = add_cut(corner.x, corner.y, normal);
            connect(previous, end);
            return add_disc_slice(corner, end.left, end.right, normal, float(PI));
        }
        const float full_until = std::min(0.5f, from.length / 2) - extension_, clear_from = 0.5f + extension_;
        const Cut end = add_cut(corner.x - forward.x * full_until, corner.y - forward.y * full_until, normal);
        connect(previous, end);
        connect(end, add_clear_cut(corner.x + forward.x * clear_from, corner.y + forward.y * clear_from, normal));
    }

    // ---- sharp corners ----

    // Adds a corner where each of the two sides has a cut of its own. Nothing is covered twice, so translucent lines
    // look even. The wedge between the corner (+) and the ends a and b of the outer edges depends on LineCorner.
    //
    //      ───────────────a
    //         line →      │  wedge
    //      ─────────┐     +─────b
    //               │           │
    //               │  line ↓   │
    void add_sharp_corner(const Corner& from, const Corner& corner, float cosine, Cut& arriving, Cut& leaving) {
        const float sine = from.nx * corner.ny - from.ny * corner.nx;
        const bool turns_right = sine > 0;  // the wedge is on the left side of the line
        const float outward = turns_right ? 1 : -1;
        const float inverse = 1 / std::max(1 + cosine, 1e-4f);
        const Direction inner_miter{-(from.nx + corner.nx) * inverse * outward,
                                    -(from.ny + corner.ny) * inverse * outward};
        // The inner edges of the two sides meet in one point, if both are long enough for that.
        const float length_needed = outer_ * std::sqrt(std::max(1 - cosine, 0.0f) * inverse);
        const bool inner_edges_meet = length_needed < from.length && length_needed < corner.length;
        auto add_cut_of = [&](const Corner& side) {
            const Direction to_outside{side.nx * outward, side.ny * outward};
            const Direction to_inside = inner_edges_meet ? inner_miter : Direction{-to_outside.x, -to_outside.y};
            return turns_right ? add_cut(corner.x, corner.y, to_outside, to_inside)
                               : add_cut(corner.x, corner.y, to_inside, to_outside);
        };
        arriving = add_cut_of(from);
        leaving = add_cut_of(corner);
        const SideVertices a = turns_right ? arriving.left : arriving.right;
        const SideVertices b = turns_right ? leaving.left : leaving.right;
        if (inner_edges_meet && inner_ > 0) {
            const uint32_t middle = add_full(corner.x, corner.y);
            writer_.add_triangle(turns_right ? arriving.right.inner : arriving.left.inner, a.inner, middle);
            writer_.add_triangle(turns_right ? leaving.right.inner : leaving.left.inner, middle, b.inner);
        }
        switch (style_.corners) {
            case LineCorner::round:
                return add_disc_slice(corner, a, b, {from.nx * outward, from.ny * outward}, std::atan2(sine, cosine));
            case LineCorner::open:
                add_soft_end(corner, a, {-from.ny, from.nx});
                return add_soft_end(corner, b, {corner.ny, -corner.nx});
            case LineCorner::miter:
                return add_miter(corner, a, b, {-inner_miter.x, -inner_miter.y}, 1 + cosine);
        }
    }

    // Fills the wedge up to the point where the outer edges meet. If that point is more than ten half widths away from
    // the corner, the wedge is cut off straight.
    void add_miter(const Corner& corner, SideVertices a, SideVertices b, Direction miter, float one_plus_cosine) {
        const uint32_t middle = add_full(corner.x, corner.y);
        if (one_plus_cosine > 0.02f) {
            const SideVertices tip{add_full(corner.x + miter.x * inner_, corner.y + miter.y * inner_),
                                   add_clear(corner.x + miter.x * outer_, corner.y + miter.y * outer_)};
            writer_.add_quad(middle, a.inner, tip.inner, b.inner);
            writer_.add_quad(a.inner, a.outer, tip.outer, tip.inner);
            writer_.add_quad(tip.inner, tip.outer, b.outer, b.inner);
        } else {
            writer_.add_triangle(middle, a.inner, b.inner);
            writer_.add_quad(a.inner, a.outer, b.outer, b.inner);
        }
    }

    // Fills a sector of the disc around a corner, from the vertices `from` to the vertices `to`. `direction` points to
    // `from`, as seen from the corner, and `to` is `sweep` radians further clockwise.
    void add_disc_slice(const Corner& corner, SideVertices from, SideVertices to, Direction direction, float sweep) {
        const float widest_step = 1.1f / std::sqrt(outer_);
        const int pieces = int(std::clamp(std::ceil(std::abs(sweep) / widest_step), 2.0f, 64.0f));
        writer_.reserve(uint32_t(2 * pieces + 9), uint32_t(9 * pieces + 60));
        const uint32_t middle = add_full(corner.x, corner.y);
        const float cosine = std::cos(sweep / float(pieces)), sine = std::sin(sweep / float(pieces));
        SideVertices previous = from;
        for (int k = 1; k <= pieces; k++) {
            direction = {direction.x * cosine - direction.y * sine, direction.x * sine + direction.y * cosine};
            SideVertices next = to;
            if (k < pieces) {
                next.inner = add_full(corner.x + direction.x * inner_, corner.y + direction.y * inner_);
                next.outer = add_clear(corner.x + direction.x * outer_, corner.y + direction.y * outer_);
            }
            if (inner_ > 0) writer_.add_triangle(middle, previous.inner, next.inner);
            writer_.add_quad(previous.inner, previous.outer, next.outer, next.inner);
            previous = next;
        }
    }

    // Ends the outer half of one of the line's straight parts at an open corner. It fades out over half a pixel in this
    // direction.
    void add_soft_end(const Corner& corner, SideVertices side, Direction direction) {
        const Vertex& inner = writer_.vertices()[side.inner];
        const float x = inner.x + direction.x * 0.5f, y = inner.y + direction.y * 0.5f;
        const uint32_t middle = add_full(corner.x, corner.y);
        const uint32_t middle_clear = add_clear(corner.x + direction.x * 0.5f, corner.y + direction.y * 0.5f);
        const uint32_t side_clear = add_clear(x, y);
        writer_.add_quad(middle, side.inner, side_clear, middle_clear);
        writer_.add_triangle(side.inner, side.outer, side_clear);
    }

    MeshWriter& writer_;
    const std::span<const Corner> corners_;
    const bool closed_;
    const LineStyle& style_;
    const Brush& brush_;
    const float inner_, outer_;  // distances of the inner and outer vertices from the middle of the line
    const float extension_;      // length that a square end adds to the line; 0 for other ends
    float sharp_cosine_ = SHARP_COSINE;  // cosine of the smallest turn that is a sharp corner
};

}  // namespace

// Draws a line whose points are all the same: a disc if its ends are round, otherwise nothing.
void Mesher::add_dot(DrawList& list, Vec2 centre, const LineStyle& style, const Brush& brush) {
    if (style.ends != LineEnd::round) return;
    const int count = std::max(8, arc_pieces(style.width, TAU));
    points_.clear();
    for (int k = 0; k < count; k++) {
        const double angle = TAU * k / count;
        points_.push_back({centre.x + style.width / 2 * std::cos(angle), centre.y + style.width / 2 * std::sin(angle)});
    }
    corners_.clear();
    Ring ring;
    if (read_corners(points_, true, ring)) fill_rings(list, {&ring, 1}, brush, true);
}

void Mesher::add_line(DrawList& list, std::span<const Vec2> points, bool closed, const LineStyle& style,
                      const Brush& brush) {
    if (!(style.width > 0 && style.width < 1e7) || points.empty()) return;
    if (style.width < 1) {
        // A line thinner than a pixel is drawn one pixel wide, and fainter.
        LineStyle one_pixel = style;
        one_pixel.width = 1;
        Brush fainter = brush;
        fainter.colour = with_scaled_alpha(brush.colour, float(std::max(style.width, 0.05)));
        return add_line(list, points, closed, one_pixel, fainter);
    }
    corners_.clear();
    Ring ring;
    if (closed && !read_corners(points, true, ring)) {
        closed = false;  // a closed line needs three different points
        corners_.clear();
    }
    if (!closed) read_corners(points, false, ring);
    if (ring.count == 1) return add_dot(list, points[0], style, brush);

    const uint32_t first_vertex = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    {
        MeshWriter writer(list);
        const std::span corners(corners_.data() + ring.first, ring.count);
        if (brush.has_gradient) LineMesher<true>(writer, corners, closed, style, brush).draw();
        else LineMesher<false>(writer, corners, closed, style, brush).draw();
    }
    finish_shape(list, first_vertex, first_index, brush);
}

}  // namespace tuft
