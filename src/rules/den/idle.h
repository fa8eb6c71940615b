// Chooses what the Fip does in the den by itself, when the player asks for nothing.
#pragma once
#include <algorithm>
#include <cmath>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft {

struct IdleOption {
    std::string_view kind;  // "use" (a thing), "wander", "groom", "nap" or "look"; den/simulation/idle.cpp adds more
    double weight = 1;      // relative probability

    // Only set for "use". The thing that the Fip uses is den.rooms[room].items[item_index], and `id` is its id.
    int room = 0, item_index = 0;
    ThingId id;
};

// Returns everything that the Fip might do now. Things that raise its lowest need, and activities that suit its
// personality, have a higher weight. The Fip doesn't repeat itself: the list leaves out its `last` activity or, if that
// was to use a thing, all things with the same id.
std::vector<IdleOption> idle_options(const Den& den, const Care& care, Trait trait,
                                     const std::optional<IdleOption>& last = {});

// Returns the options in a random order, in which those with a higher weight tend to come first. The probability that
// an option is the very first is its weight divided by the sum of all weights. `random` returns numbers from 0 to 1.
template <class RandomSource>
std::vector<IdleOption> idle_order(const std::vector<IdleOption>& options, RandomSource&& random) {
    std::vector<std::pair<double, IdleOption>> by_key;
    for (const IdleOption& option : options) {
        const double weight = std::max(0.000001, option.weight);
        by_key.emplace_back(std::pow(random(), 1 / weight), option);
    }
    std::stable_sort(by_key.begin(), by_key.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<IdleOption> order;
    for (auto& [key, option] : by_key) order.push_back(option);
    return order;
}

// Returns the points by which a need rises when the Fip has used a thing. They are halved if the Fip went there by
// itself.
constexpr double use_gain(const Use& use, bool player_asked) { return player_asked ? use.gain : use.gain / 2; }

}  // namespace tuft
