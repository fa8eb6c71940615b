/*
 * Turns a level's sweeps and pokes into a timetable of stops, and answers from it where the hoover
 * is, which way it faces and which seat is in danger. plan_stops() supplies the places and waits,
 * and the constructor then adds the times in order, because each arrival depends on the departure
 * before it. The questions only read this timetable, so they can be asked for moments in any
 * order.
 */
#include "base/deterministic_math.h"
#include "games/hoover/dodge/route.h"

namespace tuft::hoover {

// Seconds for which the hoover stops.
static constexpr double TURN_WAIT = 0.3, NEXT_SWEEP_WAIT = 0.25, POKE_WAIT = 2.8;
// In a sweep with a double back, the hoover first goes to 62 % of the way, then back to 28 %, and then to the end.
static constexpr double DOUBLE_BACK[] = {0.62, 0.28};

static constexpr double NOZZLE_DELAY = 0.5;   // seconds from the hoover's arrival until the nozzle is in the seat
static constexpr double WARNING_TIME = 1.2;   // seconds before the hoover's arrival at which the warning appears

// ---- planning the route ----

static Stop poke_stop(Seat seat) {
    const Vec2 at = place_of(seat).at;
    const Vec2 beside_seat = seat == Seat::sofa ? Vec2{at.x + 70, 488} : at + Vec2{-58, 52};
    return {.at = beside_seat, .wait = POKE_WAIT, .poked = seat};
}

static std::vector<Stop> plan_stops(const DodgeLevel& level) {
    std::vector<Stop> stops;
    for (size_t i = 0; i < level.sweeps.size(); i++) {
        const Sweep& sweep = level.sweeps[i];
        const bool goes_left = i % 2 == 1;
        const double start = goes_left ? sweep.right : sweep.left;
        const double end = goes_left ? sweep.left : sweep.right;

        stops.push_back({.at = {start, sweep.y}, .wait = i > 0 ? NEXT_SWEEP_WAIT : 0});
        // A sweep from 264 to 64 with a double back stops at 140, 208 and 64.
        if (std::ranges::count(level.double_backs, i))
            for (const double share : DOUBLE_BACK)
                stops.push_back({.at = {start + (end - start) * share, sweep.y}, .wait = TURN_WAIT});
        stops.push_back({.at = {end, sweep.y}, .wait = TURN_WAIT});
        for (const Poke& poke : level.pokes)
            if (poke.after_sweep == i) stops.push_back(poke_stop(poke.seat));
    }
    return stops;
}

Route::Route(const DodgeLevel& level) : stops(plan_stops(level)) {
    // Needs a level with at least one sweep, since the first stop anchors all later times.
    stops[0].arrives = START_TIME;
    stops[0].leaves = START_TIME + stops[0].wait;
    for (size_t i = 1; i < stops.size(); i++) {
        const Vec2 way = stops[i].at - stops[i - 1].at;
        stops[i].arrives = stops[i - 1].leaves + deterministic::hypot(way.x, way.y) / level.hoover_speed;
        stops[i].leaves = stops[i].arrives + stops[i].wait;
        // Steep ways between sweeps must not count as movements across the room, or the hoover
        // would turn for them. From (300, 492) to (264, 606), 36 is less than 1.2 * 114, so no
        // direction is set.
        const bool goes_across = std::abs(way.x) > 1.2 * std::abs(way.y);
        if (goes_across) stops[i].direction = way.x > 0 ? 1 : -1;
    }
}

// ---- asking where the hoover is ----

Vec2 Route::head_at(double t) const {
    if (t <= stops[0].leaves) return stops[0].at;
    for (size_t i = 1; i < stops.size(); i++) {
        const Stop &from = stops[i - 1], &to = stops[i];
        if (t < to.arrives) {
            // The earlier returns guarantee that `t` is after `from.leaves`, so the progress stays
            // between 0 and 1.
            const double progress = (t - from.leaves) / std::max(1e-6, to.arrives - from.leaves);
            return {lerp(from.at.x, to.at.x, progress), lerp(from.at.y, to.at.y, progress)};
        }
        if (t <= to.leaves) return to.at;
    }
    return stops.back().at;
}

double Route::facing_at(double t) const {
    const Stop* last_sweep = nullptr;  // end of the last movement across the room before `t`
    for (size_t i = 1; i < stops.size(); i++) {
        const Stop& stop = stops[i];
        if (stop.direction == 0) continue;
        const double sweep_begins = stops[i - 1].leaves;
        if (t < sweep_begins) {
            if (!last_sweep) return stop.direction;
            // The turn is spread over everything between two movements across, including the way
            // down to the next sweep. Halfway from 1 to -1, the result is 0.
            const double pause = std::max(1e-6, sweep_begins - last_sweep->arrives);
            return lerp(last_sweep->direction, stop.direction, smoothstep((t - last_sweep->arrives) / pause));
        }
        if (t <= stop.arrives) return stop.direction;
        last_sweep = &stop;
    }
    return last_sweep ? last_sweep->direction : 1;
}

// `ahead` moves only the beginning forward, not the end. With 0, the seat counts as poked for the
// last 2.3 of the 2.8 seconds.
bool Route::is_poked(Seat seat, double t, double ahead) const {
    return std::ranges::any_of(stops, [&](const Stop& stop) {
        return stop.poked == seat && t >= stop.arrives + NOZZLE_DELAY - ahead && t <= stop.leaves;
    });
}

// Starts 1.7 seconds before is_poked() does without `ahead`, and ends at the same moment.
bool Route::is_threatened(Seat seat, double t) const {
    return std::ranges::any_of(stops, [&](const Stop& stop) {
        return stop.poked == seat && t >= stop.arrives - WARNING_TIME && t <= stop.leaves;
    });
}

}  // namespace tuft::hoover
