// Points, rectangles and transforms of the plane: x to the right, y down, angles clockwise in radians.
#pragma once
#include <algorithm>
#include <cmath>

namespace tuft {

inline constexpr double PI = 3.14159265358979323846;
inline constexpr double TAU = 2 * PI;

struct Vec2 {
    double x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(double k) const { return {x * k, y * k}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    double length() const { return std::sqrt(x * x + y * y); }
};

constexpr double dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr double cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline double distance(Vec2 a, Vec2 b) { return (a - b).length(); }

struct Rect {
    double x = 0, y = 0, w = 0, h = 0;

    constexpr double right() const { return x + w; }
    constexpr double bottom() const { return y + h; }
    constexpr Vec2 centre() const { return {x + w / 2, y + h / 2}; }
    constexpr bool empty() const { return !(w > 0 && h > 0); }
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
    // Edges that only touch don't count.
    constexpr bool intersects(const Rect& o) const { return x < o.right() && o.x < right() && y < o.bottom() && o.y < bottom(); }
    constexpr Rect expanded(double by) const { return {x - by, y - by, w + 2 * by, h + 2 * by}; }
    constexpr bool operator==(const Rect&) const = default;
};

// The smallest rectangle around both; an empty one adds nothing.
constexpr Rect bounding_box(const Rect& a, const Rect& b) {
    if (a.empty()) return b;
    if (b.empty()) return a;
    const double x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.right(), b.right()) - x, std::max(a.bottom(), b.bottom()) - y};
}

// What lies in both; empty where they don't meet.
constexpr Rect intersection(const Rect& a, const Rect& b) {
    const double x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0, std::min(a.right(), b.right()) - x), std::max(0.0, std::min(a.bottom(), b.bottom()) - y)};
}

// Maps (x, y) to (a·x + c·y + e, b·x + d·y + f), the canvas's order of numbers.
struct Transform {
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    constexpr Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
    // The right one applies first.
    constexpr Transform operator*(const Transform& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b, a * o.c + c * o.d, b * o.c + d * o.d, a * o.e + c * o.f + e, b * o.e + d * o.f + f};
    }
    // A direction or a distance: the place doesn't count.
    constexpr Vec2 map_vector(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
    constexpr double determinant() const { return a * d - b * c; }
    // How much longer things get, on average over all directions.
    double scale_factor() const { return std::sqrt(std::abs(determinant())); }
    bool singular() const { return !(std::abs(determinant()) >= 1e-12); }
    // The way back; a singular transform gives the identity.
    Transform inverse() const {
        if (singular()) return {};
        const double k = 1 / determinant();
        return {d * k, -b * k, -c * k, a * k, (c * f - d * e) * k, (b * e - a * f) * k};
    }
    // The upright rectangle around a transformed one.
    constexpr Rect map_rect(const Rect& r) const {
        const Vec2 corners[] = {*this * Vec2{r.x, r.y}, *this * Vec2{r.right(), r.y}, *this * Vec2{r.right(), r.bottom()}, *this * Vec2{r.x, r.bottom()}};
        Vec2 low = corners[0], high = low;
        for (const Vec2 p : corners) {
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    constexpr bool operator==(const Transform&) const = default;

    static constexpr Transform translation(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static constexpr Transform scaling(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    static constexpr Transform scaling(double k) { return scaling(k, k); }
    static Transform rotation(double angle) {
        const double s = std::sin(angle), co = std::cos(angle);
        return {co, s, -s, co, 0, 0};
    }
};

// ---- ways from one number to another

constexpr double lerp(double a, double b, double t) { return a + (b - a) * t; }
// 0 to 1 with a soft start and end; t is held to 0..1.
constexpr double smoothstep(double t) {
    t = t < 0 ? 0 : t > 1 ? 1 : t;
    return t * t * (3 - 2 * t);
}
// 0 to 1, quick at first; t is held to 0..1.
constexpr double ease_out_cubic(double t) {
    t = 1 - (t < 0 ? 0 : t > 1 ? 1 : t);
    return 1 - t * t * t;
}

}  // namespace tuft
