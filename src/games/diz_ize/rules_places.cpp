/*
 * Turns points in the room into places where the Fip can stand, and picks points and routes that
 * avoid the furniture. target_at tests screen zones in a fixed order and gets its sofa, wall and
 * floor places from the clamping helpers, whose limits clamped_to_surface also applies to an
 * existing place. Some of the random areas retry until is_free_for_dot accepts the point. Nothing
 * is stored between calls, and randomness comes from the caller.
 */
#include "base/deterministic_math.h"
#include "games/diz_ize/places.h"

namespace tuft::diz_ize {

// The sofa covers the floor to the left of SOFA_RIGHT and behind SOFA_FRONT_Y. The armchair covers the floor to the
// right of CHAIR_LEFT and behind CHAIR_FRONT_Y.
static constexpr double SOFA_RIGHT = 158, SOFA_FRONT_Y = 514;
static constexpr double CHAIR_LEFT = 268, CHAIR_FRONT_Y = 548;

// ---- places for the Fip ----

Place floor_place_near(Vec2 p) {
    p = {std::clamp(p.x, 18.0, 382.0), std::clamp(p.y, FLOOR_BACK_Y, FLOOR_FRONT_Y)};
    // Move a point inside the sofa or the armchair to the furniture's side or front, whichever is nearer.
    if (p.x < SOFA_RIGHT && p.y < SOFA_FRONT_Y) {
        // At (150, 480) the side is 8 away and the front 34, so x becomes 158; a tie goes to the
        // front. A point on an edge counts as outside, so the moved point stays put when clamped
        // again.
        if (SOFA_RIGHT - p.x < SOFA_FRONT_Y - p.y) p.x = SOFA_RIGHT;
        else p.y = SOFA_FRONT_Y;
    }
    if (p.x > CHAIR_LEFT && p.y < CHAIR_FRONT_Y) {
        if (p.x - CHAIR_LEFT < CHAIR_FRONT_Y - p.y) p.x = CHAIR_LEFT;
        else p.y = CHAIR_FRONT_Y;
    }
    return {p.x, p.y};
}

static Place sofa_seat_place(double x, double floor_y) {
    return {std::clamp(x, 12.0, 126.0), std::clamp(floor_y, 464.0, 500.0), SOFA_SEAT_HEIGHT};
}

static Place sofa_back_place(double x) { return {std::clamp(x, 12.0, 130.0), 446, SOFA_BACK_HEIGHT}; }

Place clamped_to_surface(Place place) {
    switch (place.surface()) {
        case Surface::floor: return floor_place_near({place.x, place.floor_y});
        case Surface::sofa_seat: return sofa_seat_place(place.x, place.floor_y);
        case Surface::sofa_back: return sofa_back_place(place.x);
    }
    // Reached only if surface() returns none of the listed values.
    return place;
}

bool is_under_table(const Place& place) {
    return place.x > TABLE.x1 && place.x < TABLE.x2 && place.floor_y > TABLE.y1 && place.floor_y < TABLE.y2;
}

double fip_size_at(double floor_y) {
    // Halfway, at floor_y 597, nearness is 0.5 and the size 1.5 * 1.01 = 1.515.
    const double nearness = std::clamp((floor_y - 452) / 290, 0.0, 1.0);  // 0 at the back wall, 1 at the front
    return 1.5 * (0.84 + 0.34 * nearness);
}

// ---- points that the dot can shine on ----

Target target_at(Vec2 p) {
    // The sofa, from top to bottom.
    if (p.x < 140 && p.y < 310) return {Zone::above_sofa, sofa_back_place(p.x), 324 - p.y};
    if (p.x < 140 && p.y < 334) return {Zone::sofa_back, sofa_back_place(p.x)};
    if (p.x < 140 && p.y < 402) return {Zone::cushions, sofa_seat_place(p.x, 466), 406 - p.y};
    // Adding the seat height turns the screen y into the floor y below it, which is then limited
    // to 464–500.
    if (p.x < 140 && p.y < 442) return {Zone::sofa_seat, sofa_seat_place(p.x, p.y + SOFA_SEAT_HEIGHT)};
    // The sofa tests depend on their order: this one also takes x from 140 to 158 at any y above
    // 512, which the narrower tests before it leave over.
    if (p.x < SOFA_RIGHT && p.y < 512) {
        const Place before_sofa = {std::clamp(p.x, 16.0, 150.0), SOFA_FRONT_Y};
        return {Zone::sofa_front, before_sofa, SOFA_FRONT_Y - p.y};
    }

    // x is above 268 here, so the clamp gives 262 for each point: the Fip stands just left of the
    // armchair.
    if (p.x > CHAIR_LEFT && p.y < CHAIR_FRONT_Y) return {Zone::armchair, {std::clamp(p.x, 150.0, 262.0), 520}};
    if (p.y < 456) return {Zone::wall, floor_place_near({p.x, FLOOR_BACK_Y}), FLOOR_BACK_Y - p.y};

    // The Fip can't stand on the table top, so it goes below the table instead.
    const bool is_on_table_top = p.x > 132 && p.x < 268 && p.y >= 556 && p.y < 600;
    if (is_on_table_top) return {Zone::under_table, floor_place_near({p.x, 610})};

    const Place place = floor_place_near(p);
    // The zone depends on the corrected place, not on p, so it agrees with where the Fip will
    // stand.
    return {is_under_table(place) ? Zone::under_table : Zone::floor, place};
}

bool is_free_for_dot(Vec2 p) {
    const bool is_in_room = p.x >= 10 && p.x <= 390 && p.y >= 200 && p.y <= FLOOR_FRONT_Y;
    const bool is_on_human = p.x > 256 && p.y < 560;
    const bool is_on_table = p.x > 130 && p.x < 270 && p.y > 550 && p.y < 612;
    return is_in_room && !is_on_human && !is_on_table;
}

Vec2 random_point(Area area, const Random& random) {
    const auto random_between = [&](double a, double b) { return a + random() * (b - a); };
    constexpr int MAX_TRIES = 60;
    for (int tries = 0; tries < MAX_TRIES; tries++) {
        Vec2 p;
        // The first three areas return at once, without the is_free_for_dot test. The others break
        // out of the switch to be tested, and after 60 rejected points the centre of the rug is
        // used.
        switch (area) {
            case Area::under_table: return {random_between(158, 242), random_between(616, 636)};
            case Area::sofa_seat: return {random_between(18, 120), random_between(408, 436)};
            case Area::sofa_back: return {random_between(16, 126), random_between(316, 330)};
            case Area::wall: p = {random_between(172, 258), random_between(282, 428)}; break;
            case Area::below_mirror: p = {random_between(50, 186), random_between(560, 736)}; break;
            case Area::floor: p = {random_between(36, 364), random_between(474, 740)}; break;
            case Area::rug: {
                const double angle = random_between(0, TAU);
                // A random value of 0.25 gives half the full radius, and that inner half holds a
                // quarter of the area.
                const double from_centre = 0.82 * std::sqrt(random());  // the root spreads the points evenly
                const Vec2 on_edge = {deterministic::cos(angle) * RUG.rx, deterministic::sin(angle) * RUG.ry};
                p = RUG.centre + on_edge * from_centre;
            }
        }
        if (is_free_for_dot(p)) return p;
    }
    return RUG.centre;
}

Vec2 random_point_near(Area area, Vec2 from, double max_distance, const Random& random) {
    constexpr int MAX_TRIES = 30;
    for (int tries = 0; tries < MAX_TRIES; tries++) {
        const Vec2 p = random_point(area, random);
        if (distance(p, from) < max_distance) return p;
    }
    // After 30 misses the distance limit is dropped, so callers can get a point farther away than
    // max_distance.
    return random_point(area, random);
}

std::vector<Vec2> path_around_human(Vec2 from, Vec2 to) {
    constexpr Vec2 CHAIR_CORNER = {250, 560};
    const auto is_in_front = [](Vec2 p) { return p.y >= 552; };
    const auto is_on_human_side = [](Vec2 p) { return p.x > 264; };
    const bool both_in_front = is_in_front(from) && is_in_front(to);
    const bool passes_human = is_on_human_side(from) || is_on_human_side(to);
    // The result leaves out the start and ends with `to`. From (300, 600) to (200, 480) it goes by
    // the corner, but from (300, 600) to (350, 700) it is direct, as both points are in front.
    if (passes_human && !both_in_front) return {CHAIR_CORNER, to};
    return {to};
}

}  // namespace tuft::diz_ize
