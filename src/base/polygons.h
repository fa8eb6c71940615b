// Polygon work: union, difference, intersection, offsets and triangles.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "base/geometry.h"

namespace tuft {

using Polygon = std::vector<Vec2>;

// The results' outer boundaries run one way round and their holes the other.
std::vector<Polygon> polygon_union(std::span<const Polygon> polygons);
std::vector<Polygon> polygon_difference(std::span<const Polygon> from, std::span<const Polygon> without);
std::vector<Polygon> polygon_intersection(std::span<const Polygon> a, std::span<const Polygon> b);
std::vector<Polygon> polygon_xor(std::span<const Polygon> a, std::span<const Polygon> b);

enum class OffsetJoin : uint8_t { miter, round, square };
enum class OffsetEnd : uint8_t { butt, round, square };
std::vector<Polygon> polygon_grown(std::span<const Polygon> polygons, double by, OffsetJoin join = OffsetJoin::miter);
std::vector<Polygon> line_outline(const Polygon& line, double half_width, OffsetJoin join, OffsetEnd end);

// Triangles as triples of indices into all points in order; holes stay open. Empty where the outlines can't be triangulated.
std::vector<uint32_t> triangulate(std::span<const Polygon> polygons);

Rect bounds_of(std::span<const Vec2> points);
double signed_area(std::span<const Vec2> points);  // positive: clockwise on screen
bool inside(std::span<const Vec2> polygon, Vec2 point);

}  // namespace tuft
