// What the Fip does when it is left alone.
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
    std::string_view kind;         // "use", "wander", "groom", "nap" or "look"; the den adds more
    double weight = 1;             // how likely it is, against the others
    int room = 0, item_index = 0;  // for a use: the room, and the thing's index in it
    ThingId id;
};

// Everything it might do, but not again what it did last. It sees to its lowest need first, and likes what suits its personality.
std::vector<IdleOption> idle_options(const Den& den, const Care& care, Trait trait, const std::optional<IdleOption>& last = {});

// In an order left to chance, where the likely ones tend to come first.
template <class Rnd>
std::vector<IdleOption> idle_order(const std::vector<IdleOption>& options, Rnd&& rnd) {
    std::vector<std::pair<double, IdleOption>> drawn;
    for (const IdleOption& option : options) drawn.emplace_back(std::pow(rnd(), 1 / std::max(0.000001, option.weight)), option);
    std::stable_sort(drawn.begin(), drawn.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    std::vector<IdleOption> order;
    for (auto& [key, option] : drawn) order.push_back(option);
    return order;
}

// Care points for a finished use: all when the player asked for it, half when the Fip chose it.
constexpr double use_gain(const Use& use, bool directed) { return directed ? use.gain : use.gain / 2; }

}  // namespace tuft
