#include "rules/trips.h"

#include <ranges>

#include "rules/save.h"

namespace tuft {

// Number of days to search at most. In this time, the human makes more trips than any caller wants to count, because
// there are at least two a week.
static constexpr int64_t MAX_DAYS = 60;

int shopping_trips_between(double t0, double t1, const Save& save, int cap) {
    t0 = std::max(t0, save.clock.epoch);
    if (!(t1 > t0)) return 0;  // also if one of them is NaN
    const int64_t last_day = game_time(t1, save).day;
    const int64_t first_day = std::max(game_time(t0, save).day, last_day - MAX_DAYS + 1);
    int trips = 0;
    for (int64_t day = last_day; day >= first_day; day--)
        for (const PlanBlock& block : day_plan(day, save) | std::views::reverse) {
            if (trips >= cap) return trips;
            if (block.activity != Activity::shopping) continue;
            const double back_home = real_time_at(day * DAY_MINUTES + block.to, save);
            if (back_home > t0 && back_home <= t1) trips++;
        }
    return trips;
}

int treats_after(int treats, double t0, double t1, const Save& save) {
    if (treats >= TREATS_IN_FULL_JAR) return treats;
    return std::min(TREATS_IN_FULL_JAR, treats + TREATS_PER_TRIP * shopping_trips_between(t0, t1, save));
}

int update_world(Save& save, double now) {
    const int treats_before = save.inventory.treats;
    save.inventory.treats = treats_after(treats_before, save.clock.updated_at, now, save);
    save.clock.updated_at = now;

    std::optional<MeowCall>& call = save.clock.meow_call;
    const bool call_is_on = call && call->from <= now && now < call->until;
    if (!call_is_on) call.reset();
    return save.inventory.treats - treats_before;
}

}  // namespace tuft
