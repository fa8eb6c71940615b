// The lounge in which both modes of the game are played: its seats, its furniture and its floor, as the rules know
// them.
//
// Most places are in stage units. The stage is 400 wide and 800 high, and shows the floor foreshortened: an object that
// moves away from the viewer seems to move more slowly than to the side. The robot hoover of the ride therefore drives
// in floor units: x is the same as on the stage, y is the true distance from the wall.
#pragma once
#include <optional>
#include <string_view>

#include "base/geometry.h"

namespace tuft::hoover {

inline constexpr double WALL_FOOT_Y = 410;      // y of the edge between the wall and the floor, in stage units
inline constexpr double FORESHORTENING = 0.62;  // height on the stage of one floor unit
constexpr double stage_to_floor_y(double y) { return (y - WALL_FOOT_Y) / FORESHORTENING; }
constexpr double floor_to_stage_y(double y) { return WALL_FOOT_Y + y * FORESHORTENING; }
constexpr Vec2 floor_to_stage(Vec2 at) { return {at.x, floor_to_stage_y(at.y)}; }

// Like distance(), but the result is exactly the same on every machine.
double exact_distance(Vec2 a, Vec2 b);

// A rectangle, given by its left, upper, right and lower edge. Rect stores a width and height instead, from which the
// right and lower edge would be rounded differently.
struct Area {
    double x0, y0, x1, y1;

    // Returns whether a point is inside the area, or less than `margin` outside it. The edge itself is outside.
    constexpr bool contains(Vec2 p, double margin = 0) const {
        return p.x > x0 - margin && p.x < x1 + margin && p.y > y0 - margin && p.y < y1 + margin;
    }
    // Returns the point of the area that is nearest to `p`.
    constexpr Vec2 nearest_point(Vec2 p) const { return {std::clamp(p.x, x0, x1), std::clamp(p.y, y0, y1)}; }
};
constexpr Area stage_to_floor(const Area& a) { return {a.x0, stage_to_floor_y(a.y0), a.x1, stage_to_floor_y(a.y1)}; }

// ---- the floor and what stands on it, in stage units ----

inline constexpr Area WALKABLE = {24, 436, 376, 782};

enum class Piece : uint8_t { sofa, tree, chair, box, banister };  // `tree` is a climbing tree for Fips
inline constexpr Area FOOTPRINTS[] = {
    {12, 398, 182, 472},   // sofa
    {320, 404, 392, 472},  // tree
    {298, 560, 402, 646},  // chair
    {30, 652, 118, 716},   // box
    {280, 724, 298, 812},  // banister
};
// Returns the area that a piece of furniture covers.
constexpr const Area& footprint(Piece piece) { return FOOTPRINTS[int(piece)]; }

inline constexpr Area STAIRS = {298, 726, 402, 812};
inline constexpr Vec2 DOCK = {236, 434};  // the charging station of the robot

// ---- seats ----

enum class Seat : uint8_t { sofa, sill, tree, chair, box };
struct SeatPlace {
    std::string_view id;
    Vec2 at;       // place of a Fip that sits here, in stage units
    double scale;  // scale at which a Fip that sits here is drawn
    double depth;  // y by which a Fip that sits here is sorted among the furniture; see DepthSorter
};
inline constexpr SeatPlace SEATS[] = {
    {"sofa",  {92, 416},  0.9,  472},
    {"sill",  {252, 286}, 0.8,  286},
    {"tree",  {356, 252}, 0.82, 471},
    {"chair", {350, 600}, 0.98, 646},
    {"box",   {74, 668},  1.02, 668},
};
constexpr const SeatPlace& place_of(Seat seat) { return SEATS[int(seat)]; }

// Returns the scale of a figure or thing that stands at this y. It grows towards the viewer, from 0.8 to 1.06.
constexpr double scale_at(double y) {
    return 0.8 + 0.26 * std::clamp((y - WALL_FOOT_Y) / (WALKABLE.y1 - WALL_FOOT_Y), 0.0, 1.0);
}

// ---- toys ----

enum class ToyKind : uint8_t { treat, mouse, ball, feather };
// Returns the kind of toy for a random number, which must be at least 0 and less than 1. Half of the toys are treats.
constexpr ToyKind choose_toy(double random) {
    constexpr ToyKind KINDS[] = {ToyKind::treat, ToyKind::mouse,   ToyKind::ball,
                                 ToyKind::treat, ToyKind::feather, ToyKind::treat};
    return KINDS[int(random * 6)];
}

}  // namespace tuft::hoover
