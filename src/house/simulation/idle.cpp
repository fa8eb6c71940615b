#include "house/simulation/idle.h"

#include "house/simulation/world.h"
#include "rules/daily/album.h"

namespace tuft::house {

// How long the Fip sits still before it begins something, in seconds.
static constexpr double MIN_WAIT = 10, MAX_WAIT = 18;
static constexpr double MIN_DELAYED_WAIT = 16, MAX_DELAYED_WAIT = 26;  // after the player has done something

static constexpr double PRESENT_CHANCE = 0.35;  // chance that the Fip brings a present, if there is one
static constexpr double NEW_NAP_CHANCE = 0.65;  // chance that the Fip naps where it gets a new sticker, if it can
static constexpr int MAX_NAP_TRIES = 4;         // number of places to try, because the way to some may be blocked

void Idle::delay(HouseWorld& world) {
    rested_secs_ = 0;
    wait_secs_ = MIN_DELAYED_WAIT + (MAX_DELAYED_WAIT - MIN_DELAYED_WAIT) * world.random();
}

void Idle::step(HouseWorld& world, double dt) {
    if (!world.idle_allowed || !world.fip.is_resting()) return;
    rested_secs_ += dt;
    if (rested_secs_ < wait_secs_) return;
    rested_secs_ = 0;
    wait_secs_ = MIN_WAIT + (MAX_WAIT - MIN_WAIT) * world.random();
    choose_activity(world);
}

void Idle::choose_activity(HouseWorld& world) {
    constexpr bool is_requested = false;
    if (world.fip.carried_present) {
        // The Fip was taking a present to its human when the player sent it elsewhere. Now it continues.
        world.carry_to_human();
    } else if (world.random() < PRESENT_CHANCE && world.can_bring_present()) {
        if (world.fetch_present(is_requested)) world.idle_choices.add({.nap_place = nullptr, .t = world.t});
    } else {
        choose_nap(world);
    }
}

void Idle::choose_nap(HouseWorld& world) {
    constexpr bool is_requested = false;
    std::vector<const NapPlace*> all, new_ones;  // new_ones: places for which the album has no sticker yet
    for (const NapPlace& place : world.nap_places) {
        if (!world.is_usable(place)) continue;
        all.push_back(&place);
        if (!daily::has_sticker(world.save, "nap_" + std::string(place.spot->id))) new_ones.push_back(&place);
    }
    const bool wants_new = !new_ones.empty() && world.random() < NEW_NAP_CHANCE;
    std::vector<const NapPlace*>& places = wants_new ? new_ones : all;
    for (int tries = 0; tries < MAX_NAP_TRIES && !places.empty(); tries++) {
        const auto chosen = places.begin() + int(world.random() * double(places.size()));
        if (world.go_to_nap(**chosen, is_requested)) {
            world.idle_choices.add({.nap_place = *chosen, .t = world.t});
            return;
        }
        places.erase(chosen);
    }
}

}  // namespace tuft::house
