/*
 * Derives the present from random numbers seeded for the current period, so that it needn't be
 * saved; only the period of the last gift is compared.
 */
#include "rules/daily/presents.h"

#include "base/numbers.h"
#include "rules/daily/day.h"
#include "rules/world/clock.h"

namespace tuft::daily {

std::optional<HousePresent> present_at(const Save& save, double now) {
    constexpr int64_t SLOT_MINUTES = 180;       // game minutes
    constexpr uint32_t PRESENT_PURPOSE = 2551;  // purpose for seeded_random()
    const int64_t minute = game_minute(now, save);
    // Minute 400 has a remainder of 40, and 360 / 180 gives slot 2.
    const int64_t slot = (minute - wrap_index(minute, SLOT_MINUTES)) / SLOT_MINUTES;
    if (save.stats.last_present_slot == slot) return {};

    Mulberry32 random = seeded_random(save, slot, PRESENT_PURPOSE);
    const auto item = Present(int(random() * double(PRESENTS.size())));
    return HousePresent{.slot = slot, .item = item, .place_choice = random()};
}

}  // namespace tuft::daily
