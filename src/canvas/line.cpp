// Lines: a strip of quads with soft sides, and its corners and ends.
#include <cmath>

#include "canvas/internal/mesh.h"
#include "canvas/internal/pen.h"

namespace tuft {

static constexpr float SHARP = 0.2675f;  // the cosine of 1.3 rad: at sharper corners the two sides are drawn for themselves
static constexpr float POINTED = 0.3f;   // px: round corners don't stand out further than this

namespace {

template <bool MAPPED>
class Liner {
public:
    Liner(Pen& pen, std::span<const Corner> corners, bool closed, float width, LineCorner joins, LineEnd ends, const Brush& brush)
        : pen_(pen), c_(corners), closed_(closed), joins_(joins), ends_(ends), brush_(brush), in_(std::max(width / 2 - 0.5f, 0.0f)),
          out_(std::min(width / 2 + 0.5f, in_ + 1)), longer_(ends == LineEnd::square ? width / 2 : 0) {
        if (const float part = out_ / (out_ + POINTED); joins == LineCorner::round) sharp_ = std::max(sharp_, 2 * part * part - 1);
    }

    void draw() {
        const size_t n = c_.size();
        room(n);
        Cut before{}, first{};
        if (!closed_) before = start();
        for (size_t k = closed_ ? 0 : 1; k < (closed_ ? n : n - 1); k++) {
            const Corner &from = c_[k ? k - 1 : n - 1], &at = c_[k];
            const float along = from.nx * at.nx + from.ny * at.ny;
            Cut arriving, leaving;
            if (along > sharp_) {
                const float k1 = 1 / (1 + along), mx = (from.nx + at.nx) * k1, my = (from.ny + at.ny) * k1;
                arriving = leaving = cut(at.x, at.y, mx, my, -mx, -my);
            } else {
                room(n - k);
                corner(from, at, along, arriving, leaving);
                room(n - k);
            }
            if (k == 0) first = arriving;
            else strip(before, arriving);
            before = leaving;
        }
        if (closed_) strip(before, first);
        else end(before);
    }

private:
    // Across the line, from left to right: gone, full, full, gone.
    struct Cut { uint32_t left_out, left, right, right_out; };

    void room(size_t corners) { pen_.room(uint32_t(4 * corners + 60), uint32_t(18 * corners + 160)); }
    uint32_t full(float x, float y) { return pen_.put<MAPPED>(x, y, brush_.colour, brush_); }
    uint32_t gone(float x, float y) { return pen_.put<MAPPED>(x, y, 0, brush_); }

    Cut cut(float x, float y, float lx, float ly, float rx, float ry) {
        return {gone(x + lx * out_, y + ly * out_), full(x + lx * in_, y + ly * in_), full(x + rx * in_, y + ry * in_), gone(x + rx * out_, y + ry * out_)};
    }
    // The same where the line has faded out.
    Cut faint_cut(float x, float y, float nx, float ny) {
        return {gone(x + nx * out_, y + ny * out_), gone(x + nx * in_, y + ny * in_), gone(x - nx * in_, y - ny * in_), gone(x - nx * out_, y - ny * out_)};
    }
    void strip(const Cut& a, const Cut& b) {
        pen_.quad(a.left_out, a.left, b.left, b.left_out);
        if (in_ > 0) pen_.quad(a.left, a.right, b.right, b.left);
        pen_.quad(a.right, a.right_out, b.right_out, b.right);
    }

    Cut start() {
        const Corner& at = c_[0];
        const float dx = -at.ny, dy = at.nx;
        if (ends_ == LineEnd::round) {
            const Cut begun = cut(at.x, at.y, at.nx, at.ny, -at.nx, -at.ny);
            slice(at, begun.right, begun.right_out, begun.left, begun.left_out, -at.nx, -at.ny, float(PI));
            room(c_.size());
            return begun;
        }
        const float back = std::min(0.5f, at.length / 2) - longer_, front = 0.5f + longer_;
        const Cut faint = faint_cut(at.x - dx * front, at.y - dy * front, at.nx, at.ny);
        const Cut begun = cut(at.x + dx * back, at.y + dy * back, at.nx, at.ny, -at.nx, -at.ny);
        strip(faint, begun);
        return begun;
    }

    void end(const Cut& before) {
        const Corner &from = c_[c_.size() - 2], &at = c_.back();
        const float dx = -from.ny, dy = from.nx;
        if (ends_ == LineEnd::round) {
            const Cut ended = cut(at.x, at.y, from.nx, from.ny, -from.nx, -from.ny);
            strip(before, ended);
            return slice(at, ended.left, ended.left_out, ended.right, ended.right_out, from.nx, from.ny, float(PI));
        }
        const float back = std::min(0.5f, from.length / 2) - longer_, front = 0.5f + longer_;
        const Cut ended = cut(at.x - dx * back, at.y - dy * back, from.nx, from.ny, -from.nx, -from.ny);
        strip(before, ended);
        strip(ended, faint_cut(at.x + dx * front, at.y + dy * front, from.nx, from.ny));
    }

    // A sharp corner: each side ends in a cut of its own. Nothing is covered twice, so half transparent lines look even.
    void corner(const Corner& from, const Corner& at, float along, Cut& arriving, Cut& leaving) {
        // The outer side lies left when the line turns right. The inner edges meet in one point where they are long enough for it.
        const float bend = from.nx * at.ny - from.ny * at.nx, side = bend > 0 ? 1 : -1;
        const float k1 = 1 / std::max(1 + along, 1e-4f), mx = -(from.nx + at.nx) * k1 * side, my = -(from.ny + at.ny) * k1 * side;
        const float reach = out_ * std::sqrt(std::max(1 - along, 0.0f) * k1);
        const bool meet = reach < from.length && reach < at.length;
        auto side_of = [&](const Corner& edge) {
            const float ox = edge.nx * side, oy = edge.ny * side, ix = meet ? mx : -ox, iy = meet ? my : -oy;
            return side > 0 ? cut(at.x, at.y, ox, oy, ix, iy) : cut(at.x, at.y, ix, iy, ox, oy);
        };
        arriving = side_of(from);
        leaving = side_of(at);
        auto outer = [&](const Cut& of) { return side > 0 ? std::pair(of.left, of.left_out) : std::pair(of.right, of.right_out); };
        const auto [a, a_gone] = outer(arriving);
        const auto [b, b_gone] = outer(leaving);
        if (meet && in_ > 0) {
            const uint32_t middle = full(at.x, at.y);
            pen_.triangle(side > 0 ? arriving.right : arriving.left, a, middle);
            pen_.triangle(side > 0 ? leaving.right : leaving.left, middle, b);
        }
        if (joins_ == LineCorner::round) return slice(at, a, a_gone, b, b_gone, from.nx * side, from.ny * side, std::atan2(bend, along));
        if (joins_ == LineCorner::open) {
            soft_side(at, a, a_gone, -from.ny, from.nx);
            return soft_side(at, b, b_gone, at.ny, -at.nx);
        }
        const uint32_t middle = full(at.x, at.y);
        if (1 + along > 0.02f) {  // the outer edges meet in a point, at most ten times as far out as the line's side
            const uint32_t tip = full(at.x - mx * in_, at.y - my * in_), tip_gone = gone(at.x - mx * out_, at.y - my * out_);
            pen_.quad(middle, a, tip, b);
            pen_.quad(a, a_gone, tip_gone, tip);
            pen_.quad(tip, tip_gone, b_gone, b);
        } else {
            pen_.triangle(middle, a, b);
            pen_.quad(a, a_gone, b_gone, b);
        }
    }

    // A slice of a disc around a corner, from one point of the line's side to another, turning by `sweep` from the direction (dx, dy).
    void slice(const Corner& at, uint32_t a, uint32_t a_gone, uint32_t to, uint32_t to_gone, float dx, float dy, float sweep) {
        const int pieces = int(std::clamp(std::ceil(std::abs(sweep) / (1.1f / std::sqrt(out_))), 2.0f, 64.0f));
        pen_.room(uint32_t(2 * pieces + 9), uint32_t(9 * pieces + 60));
        const uint32_t middle = full(at.x, at.y);
        const float co = std::cos(sweep / float(pieces)), si = std::sin(sweep / float(pieces));
        for (int k = 1; k <= pieces; k++) {
            const float turned = dx * co - dy * si;
            dy = dx * si + dy * co;
            dx = turned;
            const uint32_t next = k == pieces ? to : full(at.x + dx * in_, at.y + dy * in_);
            const uint32_t next_gone = k == pieces ? to_gone : gone(at.x + dx * out_, at.y + dy * out_);
            if (in_ > 0) pen_.triangle(middle, a, next);
            pen_.quad(a, a_gone, next_gone, next);
            a = next;
            a_gone = next_gone;
        }
    }

    // The end of one side at an open corner: it fades out within half a pixel, in the direction (dx, dy).
    void soft_side(const Corner& at, uint32_t a, uint32_t a_gone, float dx, float dy) {
        const float x = pen_.vertices[a].x + dx * 0.5f, y = pen_.vertices[a].y + dy * 0.5f;
        const uint32_t middle = full(at.x, at.y), middle_gone = gone(at.x + dx * 0.5f, at.y + dy * 0.5f), side_gone = gone(x, y);
        pen_.quad(middle, a, side_gone, middle_gone);
        pen_.triangle(a, a_gone, side_gone);
    }

    Pen& pen_;
    const std::span<const Corner> c_;
    const bool closed_;
    const LineCorner joins_;
    const LineEnd ends_;
    const Brush& brush_;
    const float in_, out_;  // how far its full part and its soft side reach from the middle
    const float longer_;    // by which square ends go on
    float sharp_ = SHARP;   // the cosine from which on a corner is one
};

}  // namespace

void Mesher::line(DrawList& list, std::span<const Vec2> points, bool closed, double width, LineCorner corners, LineEnd ends, const Brush& given) {
    corners_.clear();
    Ring ring;
    if (!(width > 0 && width < 1e7) || points.empty()) return;
    if (closed && !read(points, true, ring)) {
        closed = false;
        corners_.clear();
    }
    if (!closed && !read(points, false, ring)) return;
    Brush faint;
    const Brush* brush = &given;
    if (width < 1) {  // a thin line is one pixel wide and lighter
        faint = given;
        faint.colour = with_scaled_alpha(given.colour, float(std::max(width, 0.05)));
        brush = &faint;
        width = 1;
    }
    if (ring.count == 1) {
        if (ends != LineEnd::round) return;
        const int n = std::max(8, arc_pieces(width, TAU));
        points_.clear();
        for (int k = 0; k < n; k++) points_.push_back(Vec2{points[0].x + width / 2 * std::cos(TAU * k / n), points[0].y + width / 2 * std::sin(TAU * k / n)});
        corners_.clear();
        if (read(points_, true, ring)) filled(list, {&ring, 1}, *brush, true);
        return;
    }
    const uint32_t first_vertex = uint32_t(list.vertices.size()), first_index = uint32_t(list.indices.size());
    {
        Pen pen(list);
        const std::span all(corners_.data() + ring.first, ring.count);
        if (brush->mapped) Liner<true>(pen, all, closed, float(width), corners, ends, *brush).draw();
        else Liner<false>(pen, all, closed, float(width), corners, ends, *brush).draw();
    }
    finish(list, first_vertex, first_index, *brush);
}

}  // namespace tuft
