#include "house/simulation/idle.h"

#include "house/simulation/world.h"
#include "rules/daily/album.h"

namespace tuft::house {

void Idle::delay(HouseWorld& world) {
    quiet_secs_ = 0;
    wait_secs_ = 16 + 10 * world.random();
}

void Idle::step(HouseWorld& world, double dt) {
    if (!world.idle_allowed || !world.fip.is_resting() || (quiet_secs_ += dt) < wait_secs_) return;
    quiet_secs_ = 0;
    wait_secs_ = 10 + 8 * world.random();
    act(world);
}

void Idle::act(HouseWorld& world) {
    if (world.fip.carried_present) return world.carry_to_human();  // the player had called it away
    if (world.random() < 0.35 && world.can_bring_present()) {
        if (world.fetch_present(false)) world.idle_choices.add({nullptr, world.t});
        return;
    }
    std::vector<const NapPlace*> all, fresh;
    for (const NapPlace& place : world.nap_places) {
        if (!world.is_usable(place)) continue;
        all.push_back(&place);
        if (!daily::has_sticker(world.save, "nap_" + std::string(place.spot->id))) fresh.push_back(&place);
    }
    std::vector<const NapPlace*>& pool = !fresh.empty() && world.random() < 0.65 ? fresh : all;
    for (int tries = 0; tries < 4 && !pool.empty(); tries++) {
        const auto chosen = pool.begin() + int(world.random() * double(pool.size()));
        if (world.go_to_nap(**chosen, false)) return world.idle_choices.add({*chosen, world.t});
        pool.erase(chosen);
    }
}

}  // namespace tuft::house
