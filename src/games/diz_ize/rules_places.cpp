#include "games/diz_ize/places.h"

#include "base/deterministic_math.h"

namespace tuft::diz_ize {

static constexpr double SOFA_RIGHT = 158, SOFA_FOOT = 514;    // what it covers of the floor
static constexpr double CHAIR_LEFT = 268, CHAIR_FOOT = 548;

// ---- for the Fip

Stand on_floor(Vec2 p) {
    p = {std::clamp(p.x, 18.0, 382.0), std::clamp(p.y, BACK, FRONT)};
    // Out of the furniture by the shorter way.
    if (p.x < SOFA_RIGHT && p.y < SOFA_FOOT) {
        if (SOFA_RIGHT - p.x < SOFA_FOOT - p.y) p.x = SOFA_RIGHT;
        else p.y = SOFA_FOOT;
    }
    if (p.x > CHAIR_LEFT && p.y < CHAIR_FOOT) {
        if (p.x - CHAIR_LEFT < CHAIR_FOOT - p.y) p.x = CHAIR_LEFT;
        else p.y = CHAIR_FOOT;
    }
    return {p.x, p.y};
}

static Stand on_seat(double x, double y) { return {std::clamp(x, 12.0, 126.0), std::clamp(y, 464.0, 500.0), SEAT_HEIGHT}; }
static Stand on_back(double x) { return {std::clamp(x, 12.0, 130.0), 446, BACK_HEIGHT}; }

Stand kept_on(Stand stand) {
    switch (stand.storey()) {
        case 0: return on_floor({stand.x, stand.y});
        case 1: return on_seat(stand.x, stand.y);
        default: return on_back(stand.x);
    }
}

bool under_table(const Stand& s) { return s.x > TABLE.x1 && s.x < TABLE.x2 && s.y > TABLE.y1 && s.y < TABLE.y2; }

Spot spot_at(Vec2 p) {
    if (p.x < 140 && p.y < 310) return {Zone::above_sofa, on_back(p.x), 324 - p.y};
    if (p.x < 140 && p.y < 334) return {Zone::back, on_back(p.x)};
    if (p.x < 140 && p.y < 402) return {Zone::cushions, on_seat(p.x, 466), 406 - p.y};
    if (p.x < 140 && p.y < 442) return {Zone::seat, on_seat(p.x, p.y + SEAT_HEIGHT)};
    if (p.x < SOFA_RIGHT && p.y < 512) return {Zone::sofa_front, {std::clamp(p.x, 16.0, 150.0), SOFA_FOOT}, SOFA_FOOT - p.y};
    if (p.x > CHAIR_LEFT && p.y < CHAIR_FOOT) return {Zone::chair, {std::clamp(p.x, 150.0, 262.0), 520}};
    if (p.y < 456) return {Zone::wall, on_floor({p.x, BACK}), BACK - p.y};
    const bool table_top = p.x > 132 && p.x < 268 && p.y >= 556 && p.y < 600;
    if (table_top) return {Zone::under, on_floor({p.x, 610})};
    const Stand stand = on_floor(p);
    return {under_table(stand) ? Zone::under : Zone::floor, stand};
}

double fip_size(double floor_y) { return 1.5 * (0.84 + 0.34 * std::clamp((floor_y - 452) / 290, 0.0, 1.0)); }

// ---- for the dot

bool dot_may_be(Vec2 p) {
    const bool in_room = p.x >= 10 && p.x <= 390 && p.y >= 200 && p.y <= FRONT;
    const bool on_human = p.x > 256 && p.y < 560, on_table = p.x > 130 && p.x < 270 && p.y > 550 && p.y < 612;
    return in_room && !on_human && !on_table;
}

Vec2 any_point(Area area, const Random& random) {
    const auto random_between = [&](double a, double b) { return a + random() * (b - a); };
    for (int tries = 0; tries < 60; tries++) {
        Vec2 p;
        switch (area) {
            case Area::under: return {random_between(158, 242), random_between(616, 636)};
            case Area::seat: return {random_between(18, 120), random_between(408, 436)};
            case Area::back: return {random_between(16, 126), random_between(316, 330)};
            case Area::wall: p = {random_between(172, 258), random_between(282, 428)}; break;
            case Area::beside_mirror: p = {random_between(50, 186), random_between(560, 736)}; break;
            case Area::floor: p = {random_between(36, 364), random_between(474, 740)}; break;
            case Area::rug: {
                const double angle = random_between(0, TAU), out = 0.82 * std::sqrt(random());
                p = RUG.at + Vec2{deterministic::cos(angle) * RUG.rx, deterministic::sin(angle) * RUG.ry} * out;
            }
        }
        if (dot_may_be(p)) return p;
    }
    return RUG.at;
}

Vec2 near_point(Area area, Vec2 from, double within, const Random& random) {
    for (int tries = 0; tries < 30; tries++)
        if (const Vec2 p = any_point(area, random); distance(p, from) < within) return p;
    return any_point(area, random);
}

std::vector<Vec2> way_to(Vec2 from, Vec2 to) {
    const auto low = [](Vec2 p) { return p.y >= 552; };
    const auto right = [](Vec2 p) { return p.x > 264; };
    const bool both_in_front = right(from) && low(from) && right(to) && low(to);
    if ((right(from) || right(to)) && (!low(from) || !low(to)) && !both_in_front) return {{250, 560}, to};
    return {to};
}

}  // namespace tuft::diz_ize
