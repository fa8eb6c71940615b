// The geometry of the living room: where furniture is, where the Fip can stand, and where the dot can shine.
//
// All points are in stage units. The room is seen from a little above, so a point with a larger y on the floor is
// nearer to the player. The sofa and the human's armchair are against the back wall, on the left and on the right. The
// table is in the middle.
#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "base/geometry.h"
#include "base/random.h"

namespace tuft::diz_ize {

inline constexpr double FLOOR_BACK_Y = 458, FLOOR_FRONT_Y = 748;  // the Fip's feet stay between these on the floor
inline constexpr double SOFA_SEAT_HEIGHT = 60, SOFA_BACK_HEIGHT = 122;  // above the floor
// The part of the floor below the table, and the height of the table top above it.
inline constexpr struct { double x1, x2, y1, y2, height; } TABLE = {138, 262, 600, 640, 44};
inline constexpr struct { Vec2 centre; double rx, ry; } RUG = {{200, 690}, 172, 60};
inline constexpr Vec2 MIRROR = {66, 246};       // centre of the mirror on the wall
inline constexpr Vec2 HUMAN = {334, 524};       // the human's place in the armchair
inline constexpr Vec2 HAND = {310, 478};        // the human's hand, which holds the pointer
inline constexpr Vec2 THROWN_FROM = {310, 468}; // the point from which the human throws

// Returns where a word should appear that then rises. That is `at`, unless the word would cross the human's face. In
// that case, it is a point to the left of the human.
constexpr Vec2 clear_of_human_face(Vec2 at) {
    const bool rises_past_face = at.y > 385 && at.y < 520;
    return rises_past_face ? Vec2{std::min(at.x, 238.0), at.y} : at;
}

// ---- places for the Fip ----

enum class Surface : uint8_t { floor, sofa_seat, sofa_back };

// A place where the Fip can stand.
struct Place {
    double x = 0;
    double floor_y = 0;  // y of the point on the floor below the Fip
    double height = 0;   // height of the surface above the floor

    Vec2 feet() const { return {x, floor_y - height}; }
    Surface surface() const {
        if (height >= SOFA_BACK_HEIGHT) return Surface::sofa_back;
        return height >= SOFA_SEAT_HEIGHT ? Surface::sofa_seat : Surface::floor;
    }
};

// Returns the place on the floor that is nearest to a point, but not inside the sofa or the armchair.
Place floor_place_near(Vec2 point);
// Returns the nearest place on the same surface where the Fip fits.
Place clamped_to_surface(Place place);
// Returns whether a place on the floor is below the table.
bool is_under_table(const Place& place);
// Returns the size of a Fip at this y on the floor. The Fip looks larger near the front.
double fip_size_at(double floor_y);

// ---- points that the dot can shine on ----

enum class Zone : uint8_t {
    floor, under_table, sofa_seat, sofa_back, armchair,
    wall, above_sofa, cushions, sofa_front,  // wall, above_sofa, cushions and sofa_front are vertical
};
constexpr bool is_vertical(Zone zone) { return zone >= Zone::wall; }

// A point in the room, and how the Fip can reach it.
struct Target {
    Zone zone = Zone::floor;
    Place place;        // the place from which the Fip can reach the point
    double height = 0;  // height of the point above the Fip's feet at that place; 0 if the Fip can step on the point

    bool is_above_feet() const { return height > 0; }
};
Target target_at(Vec2 point);

// Returns whether the dot may stop at a point. It may not stop on the human or on the table top.
bool is_free_for_dot(Vec2 point);

// Parts of the room from which random points for the dot are chosen.
enum class Area : uint8_t { floor, rug, under_table, wall, sofa_seat, sofa_back, below_mirror };
Vec2 random_point(Area area, const Random& random);
// Returns a random point in the area, if possible within `max_distance` of `from`.
Vec2 random_point_near(Area area, Vec2 from, double max_distance, const Random& random);
// Returns the points through which the dot moves to `to`. If necessary, an extra point leads the dot around the human.
std::vector<Vec2> path_around_human(Vec2 from, Vec2 to);

}  // namespace tuft::diz_ize
