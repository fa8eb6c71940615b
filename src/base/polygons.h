// Polygon work: union, difference, intersection, offsets and triangles.
//
// Points may lie anywhere within ±200,000; what lies beyond, or isn't a number, is moved to that edge or left out.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "base/geometry.h"

namespace tuft {

using Polygon = std::vector<Vec2>;

// Everything that any of the polygons encloses, whichever way it runs.
std::vector<Polygon> polygon_union(std::span<const Polygon> polygons);
// These take and give areas that may have holes: outer boundaries run one way round, holes the other, and the largest polygon is no hole.
// Results run clockwise on screen, their holes counterclockwise.
std::vector<Polygon> polygon_difference(std::span<const Polygon> from, std::span<const Polygon> without);
std::vector<Polygon> polygon_intersection(std::span<const Polygon> a, std::span<const Polygon> b);
std::vector<Polygon> polygon_xor(std::span<const Polygon> a, std::span<const Polygon> b);

enum class OffsetJoin : uint8_t { miter, round, square };
enum class OffsetEnd : uint8_t { butt, round, square, joined };  // joined: the line is closed
std::vector<Polygon> polygon_offset(std::span<const Polygon> polygons, double by, OffsetJoin join = OffsetJoin::miter);
std::vector<Polygon> line_outline(const Polygon& line, double half_width, OffsetJoin join, OffsetEnd end);

// Triangles as triples of indices into all points in order; holes stay open. Empty where the outlines can't be triangulated.
// Holes are told from outer boundaries as above.
std::vector<uint32_t> triangulate(std::span<const Polygon> polygons);
// The same without new memory, for drawing: ring k ends before point ends[k], and the triples are appended. False where the outlines
// cross themselves; what could be cut off until then is in `triangles` all the same.
bool triangulate(std::span<const Vec2> points, std::span<const uint32_t> ends, std::vector<uint32_t>& triangles);

Rect bounds_of(std::span<const Vec2> points);
double signed_area(std::span<const Vec2> points);  // positive: clockwise on screen
bool polygon_contains(std::span<const Vec2> polygon, Vec2 point);
// These two take a closed line. Its evenly spaced points begin with its first one.
double perimeter(std::span<const Vec2> line);
Polygon evenly_spaced_points(std::span<const Vec2> line, int count);

}  // namespace tuft
