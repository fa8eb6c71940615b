#include "rules/daily/presents.h"

#include "base/numbers.h"
#include "rules/daily/day.h"
#include "rules/world/clock.h"

namespace tuft::daily {

std::optional<HousePresent> present_at(const Save& save, double now) {
    constexpr int64_t SLOT = 180;  // game minutes
    constexpr uint32_t PRESENT = 2551;  // the purpose of the draws
    const int64_t minute = game_minute(now, save), slot = (minute - wrap_index(minute, SLOT)) / SLOT;
    if (save.stats.present_slot == slot) return {};
    Mulberry32 draw = seeded_random(save, slot, PRESENT);
    const auto item = Present(int(draw() * double(PRESENTS.size())));
    return HousePresent{slot, item, draw()};
}

}  // namespace tuft::daily
