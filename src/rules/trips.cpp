#include "rules/trips.h"

#include <ranges>

#include "rules/save.h"

namespace tuft {

int shopping_trips_between(double t0, double t1, const Save& save, int cap) {
    t0 = std::max(t0, save.clock.epoch);
    if (!(t1 > t0)) return 0;
    const int64_t first = game_time(t0, save).day, last = game_time(t1, save).day;
    int trips = 0;
    for (int64_t day = last; day >= first && day > last - 60; day--)
        for (const PlanBlock& block : day_plan(day, save) | std::views::reverse) {
            if (trips >= cap) return trips;
            if (block.activity != Activity::shopping) continue;
            const double back = real_time_at(day * DAY_MINUTES + block.to, save);
            trips += back > t0 && back <= t1;
        }
    return trips;
}

int treats_after(int treats, double t0, double t1, const Save& save) {
    if (treats >= TREAT_CAP) return treats;
    return std::min(TREAT_CAP, treats + TREATS_PER_TRIP * shopping_trips_between(t0, t1, save));
}

int update_world(Save& save, double now) {
    const int before = save.inventory.treats;
    save.inventory.treats = treats_after(before, save.clock.updated_at, now, save);
    save.clock.updated_at = now;
    auto& call = save.clock.meow_call;
    if (call && !(call->from <= now && now < call->until)) call.reset();
    return save.inventory.treats - before;
}

}  // namespace tuft
