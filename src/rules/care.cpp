/*
 * Turns elapsed time and the player's attention into changes of save.care, and derives the mood
 * and the biscuit bonus from the result. New values pass through clamp_need, which keeps them from
 * CARE_FLOOR to 100. The functions that read the needs don't bring them up to date, so
 * update_needs has to run first.
 */
#include "rules/care.h"

#include <algorithm>

namespace tuft {
namespace {

constexpr double MS_PER_HOUR = 3600000;
constexpr double LONG_ABSENCE_HOURS = 24;
constexpr double VERY_HAPPY = 85, CONTENT = 60;  // the Fip has this mood if the average of its needs is higher

double clamp_need(double value) { return std::clamp(value, CARE_FLOOR, 100.0); }

}  // namespace

double update_needs(Save& save, double now) {
    Care& care = save.care;
    // A clock that was set back counts as 0 hours, not as a gain. Three hours take 18 points: 90
    // becomes 72, but 50 stops at 40.
    const double hours = std::max(0.0, (now - care.updated_at) / MS_PER_HOUR);
    for (const NeedInfo& info : CARE_NEEDS) {
        double& value = care.of(info.need);
        value = clamp_need(value - hours * NEED_LOSS_PER_HOUR);
    }
    care.updated_at = now;
    return hours;
}

double raise_need(Save& save, Need need, double amount) {
    const double added = amount > 0 ? amount : 0;  // also 0 for NaN
    double& value = save.care.of(need);
    const double before = value;
    value = clamp_need(before + added);
    // At 95, an amount of 10 adds only 5.
    return value - before;
}

double average_need(const Care& care) { return (care.food + care.play + care.love) / 3; }

Need lowest_need(const Care& care) {
    Need lowest = Need::food;
    for (const NeedInfo& info : CARE_NEEDS)
        if (care.of(info.need) < care.of(lowest)) lowest = info.need;
    return lowest;
}

std::string mood_text(const Save& save, double away_hours) {
    if (away_hours > LONG_ABSENCE_HOURS) {
        const std::string name = save.fip ? fip_name(*save.fip) : "Your Fip";
        return "Welcome back! " + name + " kept your spot on the sofa warm.";
    }
    const double average = average_need(save.care);
    if (average > VERY_HAPPY) return "Blissed out. Purr bonus: +1 biscuit per thing knocked in Zovuz Edazo.";
    if (average > CONTENT) return "Content and plotting mischief.";
    return "Content. A snack or a cuddle would be nice, but there's no rush.";
}

// Has to use the same limit as mood_text, whose sentence promises this bonus.
int purr_bonus(const Save& save) { return average_need(save.care) > VERY_HAPPY ? 1 : 0; }

}  // namespace tuft
