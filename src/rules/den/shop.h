// The den's shop: which things it sells, which of them are new, and buying. Wallpapers and floors are in coverings.h.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft {

std::span<const ThingId> things_for_sale();  // in the order of the shop, including locked things

// Returns how many copies of a thing the player owns.
int owned_count(const Inventory& inventory, ThingId id);
// Returns how many copies of a thing the player owns that aren't placed in the den.
int spare_count(const Save& save, ThingId id);

// A thing as the shop shows it.
struct ShopEntry {
    enum class State : uint8_t {
        locked,
        free,   // costs nothing, and the player has no copy yet
        owned,  // costs nothing, and the player can't get a second copy
        buy,    // costs biscuits; the player can buy as many copies as they like
    };
    ThingId id;
    State state = State::locked;
    std::string unlock_text;  // says how to unlock the thing: see unlock_label()
    int cost = 0;
    int owned = 0;            // number of copies that the player owns
    bool affordable = false;  // whether the player has enough biscuits
};
ShopEntry shop_entry(ThingId id, const Save& save);

// Returns the things that are unlocked, but that the player neither owns nor has seen in the shop.
std::vector<ThingId> new_things(const Save& save);

// Returns the things for sale whose number of stars the player has just reached in a game. `save` already has the
// result of that game. `stars_before` is the number of stars over all games before it, and `game_stars_before` the
// number of stars in this `game`.
std::vector<ThingId> newly_unlocked(const Save& save, double stars_before, std::string_view game = {},
                                    double game_stars_before = 0);

// `owned` means that the player has the thing or covering, and can't buy another one.
enum class BuyResult : uint8_t { ok, unknown, locked, owned, too_few_biscuits };
// Sells a copy to the player. Changes nothing if that isn't possible, and returns the reason.
BuyResult buy_item(Save& save, ThingId id);

}  // namespace tuft
