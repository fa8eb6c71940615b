// Operations on polygons: union, difference, intersection, offset, triangulation and measures.
//
// The functions down to `line_outline` clamp coordinates to ±200,000, and ignore points with NaN or infinite
// coordinates. The functions below it take all points as they are.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "base/geometry.h"

namespace tuft {

using Polygon = std::vector<Vec2>;

// Returns the area that at least one of the polygons covers. Their directions don't matter.
std::vector<Polygon> polygon_union(std::span<const Polygon> polygons);

// The next operations work on areas. An area is a list of outlines and holes. Holes run in the opposite direction to
// outlines, and the largest polygon is always an outline. In results, outlines run clockwise on the screen and holes
// counterclockwise.
std::vector<Polygon> polygon_difference(std::span<const Polygon> area, std::span<const Polygon> removed);
std::vector<Polygon> polygon_intersection(std::span<const Polygon> a, std::span<const Polygon> b);
std::vector<Polygon> polygon_xor(std::span<const Polygon> a, std::span<const Polygon> b);

enum class OffsetJoin : uint8_t { miter, round, square };
enum class OffsetEnd : uint8_t { butt, round, square, joined };  // joined: the line is closed and has no ends
// Moves all edges of an area outward by a distance, or inward if it is negative.
std::vector<Polygon> polygon_offset(std::span<const Polygon> area, double distance,
                                    OffsetJoin join = OffsetJoin::miter);
// Returns the area that a line of a certain width covers.
std::vector<Polygon> line_outline(const Polygon& line, double half_width, OffsetJoin join, OffsetEnd end);

// Divides an area into triangles. Each triangle is three indices into a list of all points, one polygon after the
// other. Returns an empty list if the outlines cross themselves.
std::vector<uint32_t> triangulate(std::span<const Polygon> area);
// Like `triangulate` above, but doesn't allocate memory for each call. `points` holds all polygons one after another,
// and polygon k ends before points[ends[k]]. Appends the indices to `triangles`. Returns false if the outlines cross
// themselves, in which case some triangles may have been appended all the same.
bool triangulate(std::span<const Vec2> points, std::span<const uint32_t> ends, std::vector<uint32_t>& triangles);

// ---- Measures

Rect bounds_of(std::span<const Vec2> points);
double signed_area(std::span<const Vec2> polygon);  // positive if the polygon runs clockwise on the screen
bool polygon_contains(std::span<const Vec2> polygon, Vec2 point);
// Returns the length of a closed line, including the edge from its last point back to the first.
double perimeter(std::span<const Vec2> line);
// Returns points at equal distances along a closed line, beginning with its first point.
Polygon evenly_spaced_points(std::span<const Vec2> line, int count);

}  // namespace tuft
