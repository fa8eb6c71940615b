#include "rules/former_fip.h"

#include <algorithm>

namespace tuft {

static constexpr double SETTLES = 3 * 86400e3;  // ms after which one that came by chance is at home, too
static constexpr size_t MOST = 50;              // who tries many in an evening, and changes each a little, still finds the first one

void replace_fip(Save& save, const FipLook& by, double now) {
    const FipLook here = save.look();
    if (by == here) return;
    FormerFips& former = save.former ? *save.former : save.former.emplace();
    const bool passes_by = here == former.guest && std::abs(now - former.came) < SETTLES;
    std::erase(former.waiting, by);
    if (!passes_by) {
        std::erase(former.waiting, here);
        former.waiting.insert(former.waiting.begin(), here);
        if (former.waiting.size() > MOST) former.waiting.resize(MOST);
    }
    former.guest = by;
    former.came = now;
    save.fip = by;
}

void trade_places(Save& save) {
    if (!save.former || save.former->waiting.empty()) return;
    std::vector<FipLook>& waiting = save.former->waiting;
    waiting.push_back(save.look());
    save.fip = waiting.front();
    waiting.erase(waiting.begin());
}

const FipLook* next_fip(const Save& save) { return save.former && !save.former->waiting.empty() ? &save.former->waiting.front() : nullptr; }

}  // namespace tuft
