// The den's shop: what it sells, what is new in it, and buying.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft {

std::span<const ThingId> things_for_sale();  // all that is sold, in the shop's order
int owned_count(const Inventory& inventory, ThingId id);
int spare_count(const Save& save, ThingId id);  // copies that don't stand in the den

struct ShopEntry {
    enum class State : uint8_t { locked, free, owned, buy };  // owned: a free thing that is already there
    ThingId id;
    State state = State::locked;
    std::string unlock_text;  // what it takes to unlock it
    int cost = 0;
    int owned = 0;            // copies
    bool affordable = false;
};
ShopEntry shop_entry(ThingId id, const Save& save);

// Unlocked, not owned and never shown as new.
std::vector<ThingId> new_things(const Save& save);

// Things for sale whose stars a result has just reached. `before`: all stars before it; `game`, `game_before`: the game played, and its stars.
std::vector<ThingId> newly_unlocked(const Save& save, double before, std::string_view game = {}, double game_before = 0);

enum class BuyResult : uint8_t { ok, unknown, locked, owned, too_few_biscuits };  // biscuits: too few
// Takes the biscuits and adds a copy, or changes nothing.
BuyResult buy_item(Save& save, ThingId id);

}  // namespace tuft
