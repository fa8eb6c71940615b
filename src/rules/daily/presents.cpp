#include "rules/daily/presents.h"

#include "base/numbers.h"
#include "rules/clock.h"
#include "rules/daily/day.h"

namespace tuft {

std::optional<HousePresent> eng_present_at(const Save& save, double now) {
    constexpr int64_t SLOT = 180;  // game minutes
    constexpr uint32_t PRESENT = 2551;  // the purpose of the draws
    const int64_t minute = abs_min(now, save), slot = (minute - ring(minute, SLOT)) / SLOT;
    if (save.stats.presentSlot == slot) return {};
    Mulberry32 draw = eng_rng(save, slot, PRESENT);
    const auto item = Present(int(draw() * double(ENG_PRESENTS.size())));
    return HousePresent{slot, item, draw()};
}

}  // namespace tuft
