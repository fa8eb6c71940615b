#include "base/deterministic_math.h"
#include "games/hoover/dodge/route.h"

namespace tuft::hoover {

static constexpr double TURN_WAIT = 0.3, POKE_WAIT = 2.8;

static Stop poke_stop(Seat seat) {
    const Vec2 at = place_of(seat).at;
    return {seat == Seat::sofa ? Vec2{at.x + 70, 488} : at + Vec2{-58, 52}, POKE_WAIT, seat};
}

static std::vector<Stop> stops_of(const DodgeLevel& level) {
    std::vector<Stop> stops;
    for (size_t i = 0; i < level.lanes.size(); i++) {
        const Lane& lane = level.lanes[i];
        const double a = i % 2 ? lane.x1 : lane.x0, b = i % 2 ? lane.x0 : lane.x1;
        stops.push_back({{a, lane.y}, i ? 0.25 : 0});
        if (std::ranges::count(level.back, i))
            for (const double part : {0.62, 0.28}) stops.push_back({{a + (b - a) * part, lane.y}, TURN_WAIT});
        stops.push_back({{b, lane.y}, TURN_WAIT});
        for (const Poke& poke : level.pokes)
            if (poke.after == i) stops.push_back(poke_stop(poke.seat));
    }
    return stops;
}

Route::Route(const DodgeLevel& level) : stops(stops_of(level)) {
    stops[0].arrives = START;
    stops[0].leaves = START + stops[0].wait;
    for (size_t i = 1; i < stops.size(); i++) {
        const Vec2 way = stops[i].at - stops[i - 1].at;
        stops[i].arrives = stops[i - 1].leaves + deterministic::hypot(way.x, way.y) / level.speed;
        stops[i].leaves = stops[i].arrives + stops[i].wait;
        if (std::abs(way.x) > 1.2 * std::abs(way.y)) stops[i].side = way.x > 0 ? 1 : -1;
    }
}

Vec2 Route::head(double t) const {
    if (t <= stops[0].leaves) return stops[0].at;
    for (size_t i = 1; i < stops.size(); i++) {
        const Stop &from = stops[i - 1], &to = stops[i];
        if (t < to.arrives) {
            const double u = (t - from.leaves) / std::max(1e-6, to.arrives - from.leaves);
            return {lerp(from.at.x, to.at.x, u), lerp(from.at.y, to.at.y, u)};
        }
        if (t <= to.leaves) return to.at;
    }
    return stops.back().at;
}

double Route::side(double t) const {
    const Stop* before = nullptr;
    double before_ended = 0;
    for (size_t i = 1; i < stops.size(); i++) {
        const Stop& stop = stops[i];
        if (!stop.side) continue;
        const double begins = stops[i - 1].leaves;
        if (t < begins) {
            if (!before) return stop.side;
            return lerp(before->side, stop.side, smoothstep((t - before_ended) / std::max(1e-6, begins - before_ended)));
        }
        if (t <= stop.arrives) return stop.side;
        before = &stop;
        before_ended = stop.arrives;
    }
    return before ? before->side : 1;
}

bool Route::pokes(Seat seat, double t, double ahead) const {
    return std::ranges::any_of(stops, [&](const Stop& s) { return s.poke == seat && t >= s.arrives + 0.5 - ahead && t <= s.leaves; });
}

bool Route::warns(Seat seat, double t) const {
    return std::ranges::any_of(stops, [&](const Stop& s) { return s.poke == seat && t >= s.arrives - 1.2 && t <= s.leaves; });
}

}  // namespace tuft::hoover
