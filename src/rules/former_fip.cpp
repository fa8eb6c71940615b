#include "rules/former_fip.h"

#include <algorithm>

namespace tuft {

static constexpr size_t MOST = 500;  // who tries many in an evening, and changes each a little, still finds the first one

void replace_fip(Save& save, const FipLook& by) {
    const FipLook here = save.fip_look();
    if (by == here) return;
    FormerFips& former = save.former ? *save.former : save.former.emplace();
    const bool comes_back = std::erase(former.waiting, by);
    if (here != former.guest) {
        std::erase(former.waiting, here);
        former.waiting.insert(former.waiting.begin(), here);
        if (former.waiting.size() > MOST) former.waiting.resize(MOST);
    }
    former.guest = comes_back ? std::nullopt : std::optional(by);
    save.fip = by;
}

void make_resident(Save& save) {
    if (save.former) save.former->guest.reset();
}

void switch_to_next_fip(Save& save) {
    if (!save.former || save.former->waiting.empty()) return;
    std::vector<FipLook>& waiting = save.former->waiting;
    waiting.push_back(save.fip_look());
    save.fip = waiting.front();
    waiting.erase(waiting.begin());
    make_resident(save);
}

const FipLook* next_fip(const Save& save) { return save.former && !save.former->waiting.empty() ? &save.former->waiting.front() : nullptr; }

}  // namespace tuft
