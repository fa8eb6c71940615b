#include "rules/care.h"

#include <algorithm>

namespace tuft {

static double held(double need) { return std::clamp(need, CARE_FLOOR, 100.0); }

double update_needs(Save& save, double now) {
    Care& care = save.care;
    const double hours = std::max(0.0, (now - care.updated_at) / 3600000);
    for (const NeedInfo& info : CARE_NEEDS) care.of(info.need) = held(care.of(info.need) - hours * NEED_LOSS_PER_HOUR);
    care.updated_at = now;
    return hours;
}

double raise_need(Save& save, Need need, double amount) {
    double& value = save.care.of(need);
    const double before = value;
    value = held(before + (amount > 0 ? amount : 0));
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
    if (away_hours > 24) return "Welcome back! " + (save.fip ? fip_name(*save.fip) : "Your Fip") + " kept your spot on the sofa warm.";
    const double mean = average_need(save.care);
    if (mean > 85) return "Blissed out. Purr bonus: +1 biscuit per thing knocked in Zovuz Edazo.";
    if (mean > 60) return "Content and plotting mischief.";
    return "Content. A snack or a cuddle would be nice, but there's no rush.";
}

int purr_bonus(const Save& save) { return average_need(save.care) > 85; }

}  // namespace tuft
