// The built-in player of the mode "dodge". It fetches the toy that the hoover would reach first, if there is time to
// get away again.
#include "games/hoover/dodge/rules.h"

namespace tuft::hoover {

// Returns whether a place on the floor is out of danger from one time to another.
bool DodgeRun::stays_safe(Vec2 at, double from, double to) const {
    constexpr double CAUTION = 1.3;  // enlarges the dangerous area
    for (double t = from; t <= to; t += 0.04)
        if (is_in_danger(at, t, CAUTION)) return false;
    return true;
}

// Returns the nearest seat into which the nozzle doesn't poke, from `t` until two seconds after the Fip's arrival.
std::optional<Seat> DodgeRun::find_refuge(Vec2 from, double t) const {
    const auto is_peaceful = [&](Seat seat, double until) {
        for (double time = t; time <= until; time += 0.1)
            if (route.is_poked(seat, time, 0.3)) return false;
        return true;
    };
    std::optional<Seat> refuge;
    double nearest = 1e9;
    for (int i = 0; i < int(std::size(SEATS)); i++) {
        const double distance = exact_distance(SEATS[i].at, from);
        if (distance >= nearest || !is_peaceful(Seat(i), t + leap_seconds(distance) + 2)) continue;
        nearest = distance;
        refuge = Seat(i);
    }
    return refuge;
}

// Returns a tap that sends the Fip to the nearest refuge, or nullopt if it is there already.
std::optional<Vec2> DodgeRun::tap_on_refuge() const {
    const std::optional<Seat> refuge = find_refuge(fip.at, play_t);
    if (!refuge || refuge == fip.seat) return {};
    return place_of(*refuge).at - Vec2{0, 14};
}

// Returns whether the Fip can pick up a toy and get away from there in time.
bool DodgeRun::can_fetch(const Toy& toy) const {
    const double arrival = play_t + leap_seconds(exact_distance(fip.at, toy.at));
    if (arrival > toy.hoover_arrives - 0.12) return false;
    if (!stays_safe(toy.at, arrival - 0.05, arrival + 0.55)) return false;
    if (!find_refuge(toy.at, arrival + 0.3)) return false;
    return !fip.is_on_floor() || stays_safe(fip.at, play_t, play_t + 0.1);
}

// Returns the toy that the hoover reaches first, among those that the Fip can fetch. Returns nullptr if there is none.
const Toy* DodgeRun::most_urgent_toy() const {
    const Toy* best = nullptr;
    for (const Toy& toy : toys) {
        const bool is_less_urgent = best && toy.hoover_arrives >= best->hoover_arrives;
        if (!toy.can_be_taken() || is_less_urgent) continue;
        if (can_fetch(toy)) best = &toy;
    }
    return best;
}

std::optional<Vec2> DodgeRun::next_tap() const {
    const bool can_leap_now = !fip.leap && fip.until_can_leap <= 0 && !fip.ignores_taps();
    if (!is_undecided() || !can_leap_now || fip.next_target) return {};
    if (fip.carried_toy) return tap_on_refuge();
    if (const Toy* toy = most_urgent_toy()) return toy->at;
    const bool must_leave_seat = fip.seat && route.is_poked(*fip.seat, play_t + 1.1, 0.4);
    if (fip.is_on_floor() || must_leave_seat) return tap_on_refuge();
    return {};
}

void DodgeRun::play_as_bot() {
    if (const auto at = next_tap()) tap(*at);
}

}  // namespace tuft::hoover
