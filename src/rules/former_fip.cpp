#include "rules/former_fip.h"

#include <algorithm>

namespace tuft {

// Large enough that a player's first Fip isn't lost, even if the player tries out many others and changes each of them.
static constexpr size_t MAX_WAITING = 500;

static void add_to_front(std::vector<FipLook>& waiting, const FipLook& look) {
    std::erase(waiting, look);
    waiting.insert(waiting.begin(), look);
    if (waiting.size() > MAX_WAITING) waiting.resize(MAX_WAITING);
}

void replace_fip(Save& save, const FipLook& new_look) {
    const FipLook old_look = save.fip_look();
    if (new_look == old_look) return;
    FormerFips& former = save.former ? *save.former : save.former.emplace();

    const bool was_waiting = std::erase(former.waiting, new_look) > 0;
    const bool old_one_is_guest = former.guest == old_look;
    if (!old_one_is_guest) add_to_front(former.waiting, old_look);

    save.fip = new_look;
    if (was_waiting) former.guest.reset();  // a Fip from the waiting list is a resident already
    else former.guest = new_look;
}

void make_resident(Save& save) {
    if (save.former) save.former->guest.reset();
}

void switch_to_next_fip(Save& save) {
    if (!next_fip(save)) return;
    std::vector<FipLook>& waiting = save.former->waiting;
    waiting.push_back(save.fip_look());
    save.fip = waiting.front();
    waiting.erase(waiting.begin());
    make_resident(save);
}

const FipLook* next_fip(const Save& save) {
    const bool is_anyone_waiting = save.former && !save.former->waiting.empty();
    return is_anyone_waiting ? &save.former->waiting.front() : nullptr;
}

}  // namespace tuft
