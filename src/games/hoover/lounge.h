// Zorada's lounge as its rules know it: where one sits, what stands in the way, and the floor. On the stage, 400 wide and 800 high, the floor
// is seen from the front and looks shorter than it is; whoever drives over it counts in floor units: u as x, v as the true way from the wall.
#pragma once
#include <optional>
#include <string_view>

#include "base/geometry.h"

namespace tuft::hoover {

inline constexpr double WALL_FOOT_Y = 410, DEPTH = 0.62;
constexpr double floor_v(double y) { return (y - WALL_FOOT_Y) / DEPTH; }
constexpr double stage_y(double v) { return WALL_FOOT_Y + v * DEPTH; }
constexpr Vec2 on_stage(Vec2 floor) { return {floor.x, stage_y(floor.y)}; }
// As distance(), but the same to the last bit on every machine.
double apart(Vec2 a, Vec2 b);

// Given by its corners, which the ride's rules count by to the last bit.
struct Area {
    double x0, y0, x1, y1;

    // The edge doesn't count.
    constexpr bool holds(Vec2 p, double margin = 0) const { return p.x > x0 - margin && p.x < x1 + margin && p.y > y0 - margin && p.y < y1 + margin; }
    constexpr Vec2 nearest(Vec2 p) const { return {std::clamp(p.x, x0, x1), std::clamp(p.y, y0, y1)}; }
};
constexpr Area on_floor(const Area& a) { return {a.x0, floor_v(a.y0), a.x1, floor_v(a.y1)}; }

// What can be walked on, on the stage.
inline constexpr Area WALKABLE = {24, 436, 376, 782};

enum class Piece : uint8_t { sofa, tree, chair, box, banister };
inline constexpr Area FURNITURE[] = {{12, 398, 182, 472}, {320, 404, 392, 472}, {298, 560, 402, 646}, {30, 652, 118, 716}, {280, 724, 298, 812}};
inline constexpr Area STAIRS = {298, 726, 402, 812};
inline constexpr Vec2 DOCK = {236, 434};  // where the robot is charged

enum class Seat : uint8_t { sofa, sill, tree, chair, box };
struct SeatPlace {
    std::string_view id;
    Vec2 at;
    double scale;  // of whoever sits there
    double depth;  // how far in front it is drawn: as the furniture that carries it
};
inline constexpr SeatPlace SEATS[] = {
    {"sofa", {92, 416}, 0.9, 472}, {"sill", {252, 286}, 0.8, 286}, {"tree", {356, 252}, 0.82, 471}, {"chair", {350, 600}, 0.98, 646}, {"box", {74, 668}, 1.02, 668}};
constexpr const SeatPlace& place_of(Seat seat) { return SEATS[int(seat)]; }

// How large things on the floor look, nearer or farther.
constexpr double scale_at(double y) { return 0.8 + 0.26 * std::clamp((y - WALL_FOOT_Y) / (WALKABLE.y1 - WALL_FOOT_Y), 0.0, 1.0); }

// What lies about. Half of it can be eaten.
enum class Toy : uint8_t { treat, mouse, ball, feather };
constexpr Toy any_toy(double chance) {
    constexpr Toy KINDS[] = {Toy::treat, Toy::mouse, Toy::ball, Toy::treat, Toy::feather, Toy::treat};
    return KINDS[int(chance * 6)];
}

}  // namespace tuft::hoover
