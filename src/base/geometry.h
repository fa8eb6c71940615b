// Points, rectangles and transforms of the plane. x grows to the right and y down. Angles are in radians, clockwise.
#pragma once
#include <algorithm>
#include <cmath>

namespace tuft {

inline constexpr double PI = 3.14159265358979323846;
inline constexpr double TAU = 2 * PI;

struct Vec2 {
    double x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    constexpr Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
    constexpr Vec2 operator*(double factor) const { return {x * factor, y * factor}; }
    constexpr Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    constexpr Vec2& operator-=(Vec2 other) { return *this = *this - other; }
    constexpr bool operator==(const Vec2&) const = default;
    double length() const { return std::sqrt(x * x + y * y); }
};

constexpr double dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
// Returns the z component of the cross product. It is positive if b points clockwise from a.
constexpr double cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline double distance(Vec2 a, Vec2 b) { return (a - b).length(); }

struct Rect {
    double x = 0, y = 0, w = 0, h = 0;  // x and y are the top left corner

    constexpr double right() const { return x + w; }
    constexpr double bottom() const { return y + h; }
    constexpr Vec2 centre() const { return {x + w / 2, y + h / 2}; }
    constexpr bool empty() const { return !(w > 0 && h > 0); }
    // The left and top edges belong to the rectangle, the right and bottom edges don't.
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
    // Rectangles that only touch don't intersect.
    constexpr bool intersects(const Rect& other) const {
        return x < other.right() && other.x < right() && y < other.bottom() && other.y < bottom();
    }
    // Returns the rectangle with a margin added on all four sides.
    constexpr Rect expanded(double margin) const { return {x - margin, y - margin, w + 2 * margin, h + 2 * margin}; }
    constexpr bool operator==(const Rect&) const = default;
};

// Returns the smallest rectangle that contains both. Empty rectangles are ignored.
constexpr Rect bounding_box(const Rect& a, const Rect& b) {
    if (a.empty()) return b;
    if (b.empty()) return a;
    const double x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.right(), b.right()) - x, std::max(a.bottom(), b.bottom()) - y};
}

// Returns the area where both rectangles overlap, or an empty rectangle if they don't.
constexpr Rect intersection(const Rect& a, const Rect& b) {
    const double x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    const double right = std::min(a.right(), b.right()), bottom = std::min(a.bottom(), b.bottom());
    return {x, y, std::max(0.0, right - x), std::max(0.0, bottom - y)};
}

// An affine transform. It maps (x, y) to (a·x + c·y + e, b·x + d·y + f), in the order that the HTML canvas uses.
struct Transform {
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    constexpr Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
    // Returns a transform that applies `first`, and then this one.
    constexpr Transform operator*(const Transform& first) const {
        return {a * first.a + c * first.b,     b * first.a + d * first.b,
                a * first.c + c * first.d,     b * first.c + d * first.d,
                a * first.e + c * first.f + e, b * first.e + d * first.f + f};
    }
    // Maps a direction or an offset, which isn't translated.
    constexpr Vec2 map_vector(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
    constexpr double determinant() const { return a * d - b * c; }
    // Returns the average factor for lengths, which is the square root of the factor for areas.
    double scale_factor() const { return std::sqrt(std::abs(determinant())); }
    // Whether the transform flattens everything to a line or a point, and so has no inverse.
    bool singular() const { return !(std::abs(determinant()) >= 1e-12); }
    // Returns the identity if the transform is singular.
    Transform inverse() const {
        if (singular()) return {};
        const double k = 1 / determinant();
        return {d * k, -b * k, -c * k, a * k, (c * f - d * e) * k, (b * e - a * f) * k};
    }
    // Returns the bounding box of the transformed rectangle.
    constexpr Rect map_rect(const Rect& r) const {
        const Vec2 corners[] = {*this * Vec2{r.x, r.y}, *this * Vec2{r.right(), r.y},
                                *this * Vec2{r.right(), r.bottom()}, *this * Vec2{r.x, r.bottom()}};
        Vec2 min = corners[0], max = corners[0];
        for (const Vec2 p : corners) {
            min = {std::min(min.x, p.x), std::min(min.y, p.y)};
            max = {std::max(max.x, p.x), std::max(max.y, p.y)};
        }
        return {min.x, min.y, max.x - min.x, max.y - min.y};
    }
    constexpr bool operator==(const Transform&) const = default;

    static constexpr Transform translation(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static constexpr Transform scaling(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    static constexpr Transform scaling(double factor) { return scaling(factor, factor); }
    static Transform rotation(double angle) {
        const double sine = std::sin(angle), cosine = std::cos(angle);
        return {cosine, sine, -sine, cosine, 0, 0};
    }
};

// ---- Interpolation

constexpr double lerp(double a, double b, double t) { return a + (b - a) * t; }
// Returns a value that rises from 0 to 1 with t, slowly at the start and the end. t is clamped to 0..1.
constexpr double smoothstep(double t) {
    t = std::clamp(t, 0.0, 1.0);
    return t * t * (3 - 2 * t);
}
// Returns a value that rises from 0 to 1 with t, fast at the start and slowly at the end. t is clamped to 0..1.
constexpr double ease_out_cubic(double t) {
    const double remaining = 1 - std::clamp(t, 0.0, 1.0);
    return 1 - remaining * remaining * remaining;
}

}  // namespace tuft
