// The den's shop: which things it sells, which of them are new, and buying. Wallpapers and floors are in coverings.h.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/den/thing.h"
#include "rules/save.h"

namespace tuft {

std::span<const ThingId> things_for_sale();  // also those that are still locked, in the order of the shop

// Returns how many copies of a thing the player owns.
int owned_count(const Inventory& inventory, ThingId id);
// Returns how many of these copies aren't placed in the den.
int spare_count(const Save& save, ThingId id);

// A thing as the shop shows it.
struct ShopEntry {
    enum class State : uint8_t {
        locked,
        free,   // costs nothing, and the player has none yet
        owned,  // costs nothing, and the player has one: no more can be had
        buy,    // costs biscuits; the player can buy as many copies as they like
    };
    ThingId id;
    State state = State::locked;
    std::string unlock_text;  // from unlock_label()
    int cost = 0;
    int owned = 0;            // copies that the player owns
    bool affordable = false;  // whether the player has enough biscuits
};
ShopEntry shop_entry(ThingId id, const Save& save);

// Returns the things that are unlocked, but neither owned nor seen in the shop.
std::vector<ThingId> new_things(const Save& save);

// Returns the things for sale whose number of stars was reached by the result of a game, which is already in `save`.
// `stars_before` are the stars of all games before the result, `game_stars_before` those of the game that was played.
std::vector<ThingId> newly_unlocked(const Save& save, double stars_before, std::string_view game = {},
                                    double game_stars_before = 0);

// `owned`: the thing or covering can't be bought twice.
enum class BuyResult : uint8_t { ok, unknown, locked, owned, too_few_biscuits };
// Takes the biscuits and gives the player a copy, or changes nothing and returns why not.
BuyResult buy_item(Save& save, ThingId id);

}  // namespace tuft
