#include "rules/former_fip.h"

namespace tuft {

static constexpr double SETTLES = 3 * 86400e3;  // ms after which one that came by chance is at home, too

void replace_fip(Save& save, const FipLook& by, double now) {
    const FipLook here = save.look();
    if (by == here) return;
    const bool guest = save.former && std::abs(now - save.former->replaced) < SETTLES;
    save.former = {guest ? save.former->look : here, now};
    save.fip = by;
}

void trade_places(Save& save, double now) {
    if (!save.former) return;
    auto& [look, replaced] = *save.former;
    save.fip = std::exchange(look, save.look());
    replaced = replaced > 0 ? 0 : now;
}

}  // namespace tuft
