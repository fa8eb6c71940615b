// The living room as dot and Fip find it: what lies where, and where the Fip must stand to reach it. On the stage the floor runs from the wall's
// foot down to the front; sofa and armchair stand at its back, the table in its middle.
#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "base/geometry.h"
#include "base/random.h"

namespace tuft::diz_ize {

inline constexpr double BACK = 458, FRONT = 748;              // the floor that feet use
inline constexpr double SEAT_HEIGHT = 60, BACK_HEIGHT = 122;  // the sofa's
inline constexpr struct { double x1, x2, y1, y2, height; } TABLE = {138, 262, 600, 640, 44};  // the floor below it
inline constexpr struct { Vec2 at; double rx, ry; } RUG = {{200, 690}, 172, 60};
inline constexpr Vec2 MIRROR = {66, 246};
inline constexpr Vec2 HUMAN = {334, 524}, HAND = {310, 478};
inline constexpr Vec2 THROWN_FROM = {310, 468};

// Where a word may start that rises: not where it would cross the human's face, but left of it.
constexpr Vec2 beside_face(Vec2 at) { return at.y > 385 && at.y < 520 ? Vec2{std::min(at.x, 238.0), at.y} : at; }

// Where a Fip stands: a place on the floor, and how high above it.
struct Stand {
    double x = 0, y = 0, height = 0;

    Vec2 feet() const { return {x, y - height}; }
    // 0 on the floor, 1 on the sofa's seat, 2 on its back
    int storey() const { return height >= BACK_HEIGHT ? 2 : height >= SEAT_HEIGHT ? 1 : 0; }
};

enum class Zone : uint8_t {
    floor, under, seat, back, chair,
    wall, above_sofa, cushions, sofa_front,  // upright ones
};
constexpr bool upright(Zone zone) { return zone >= Zone::wall; }

// A point that the dot shines on.
struct Spot {
    Zone zone = Zone::floor;
    Stand stand;        // where the Fip reaches it from
    double height = 0;  // how high it is above those feet
};

Spot spot_at(Vec2 point);
// The nearest place on the floor beside sofa and armchair.
Stand on_floor(Vec2 point);
// The nearest place where a Fip can be without changing its storey.
Stand kept_on(Stand stand);
bool under_table(const Stand& on_floor);
// Whether the dot may rest there: not on the human, and not on the table top.
bool dot_may_be(Vec2 point);

// Where the dot looks for its next point.
enum class Area : uint8_t { floor, rug, under, wall, seat, back, beside_mirror };
Vec2 any_point(Area area, const Random& random);
Vec2 near_point(Area area, Vec2 from, double within, const Random& random);
// Its way there, around the human's corner.
std::vector<Vec2> way_to(Vec2 from, Vec2 to);

// How large a Fip is drawn: it grows toward the front.
double fip_size(double floor_y);

}  // namespace tuft::diz_ize
