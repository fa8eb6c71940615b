// The built-in player: it fetches what the machine reaches first, where there is time to get away again.
#include "games/hoover/dodge/rules.h"

namespace tuft::hoover {

bool DodgeRun::stays_safe(Vec2 at, double from, double to) const {
    for (double t = from; t <= to; t += 0.04)
        if (in_danger(at, t, 1.3)) return false;
    return true;
}

// The nearest seat that is left in peace until two seconds after the Fip gets there.
std::optional<Seat> DodgeRun::refuge(Vec2 from, double t) const {
    std::optional<Seat> best;
    double soonest = 1e9;
    for (int i = 0; i < int(std::size(SEATS)); i++) {
        const double off = apart(SEATS[i].at, from);
        if (off >= soonest) continue;
        bool peaceful = true;
        for (double q = t; peaceful && q <= t + leap_seconds(off) + 2; q += 0.1) peaceful = !route.pokes(Seat(i), q, 0.3);
        if (!peaceful) continue;
        soonest = off;
        best = Seat(i);
    }
    return best;
}

std::optional<Vec2> DodgeRun::next_tap() const {
    if (!undecided() || fip.leap || fip.recovers > 0 || fip.refuses() || fip.next) return {};
    const auto up = [&]() -> std::optional<Vec2> {
        const auto seat = refuge(fip.at, play_t);
        if (!seat || seat == fip.seat) return {};
        return place_of(*seat).at - Vec2{0, 14};
    };
    if (fip.mouth) return up();

    const Quarry* best = nullptr;
    for (const Quarry& q : quarries) {
        if (!q.lies() || (best && q.reached >= best->reached)) continue;
        const double there = play_t + leap_seconds(apart(fip.at, q.at));
        if (there > q.reached - 0.12 || !stays_safe(q.at, there - 0.05, there + 0.55) || !refuge(q.at, there + 0.3)) continue;
        if (fip.on_ground() && !stays_safe(fip.at, play_t, play_t + 0.1)) continue;
        best = &q;
    }
    if (best) return best->at;
    if (fip.on_ground() || (fip.seat && route.pokes(*fip.seat, play_t + 1.1, 0.4))) return up();
    return {};
}

void DodgeRun::think() {
    if (const auto at = next_tap()) tap(*at);
}

}  // namespace tuft::hoover
