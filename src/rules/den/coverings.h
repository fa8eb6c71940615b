// The wallpapers and floors for the rooms of the den. Both are called coverings.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/den/shop.h"

namespace tuft {

enum class CoveringKind : uint8_t { wall, floor };

struct CoveringDef {
    std::string_view name;
    Unlock unlock = {};
    int cost = 0;

    // Whether the player gets it for hearts or stickers. Such a covering is never sold.
    constexpr bool earned() const { return unlock.by == Unlock::By::hearts || unlock.by == Unlock::By::page; }
};
// Returns all wallpapers, or all floors. DenRoom::wall and DenRoom::floor are indexes into these lists.
std::span<const CoveringDef> den_coverings(CoveringKind kind);

// Names one covering. `index` is its index in den_coverings(kind).
struct Covering {
    CoveringKind kind = CoveringKind::wall;
    int index = 0;
    bool operator==(const Covering&) const = default;
};

// Returns whether the player can use a covering in the den. False if it doesn't exist.
bool owns_covering(const Save& save, Covering covering);

// A covering as the shop and the decorating panel show it.
struct CoveringState {
    enum class State : uint8_t { locked, buy, owned };
    Covering covering;
    std::string_view name;
    State state = State::locked;
    int cost = 0;
    bool affordable = false;  // whether the player has enough biscuits
    std::string unlock_text;  // from unlock_label()
    bool earned = false;      // as in CoveringDef
};
std::optional<CoveringState> covering_state(const Save& save, Covering covering);  // nullopt if it doesn't exist

// Returns the coverings that the shop ever sells, beginning with those that need the fewest stars.
std::vector<Covering> coverings_for_sale();
// Returns the coverings that the player could buy now and that the shop still marks as new.
std::vector<Covering> new_coverings(const Save& save);
// Returns the name to add to Inventory::seen once the shop has shown a covering: "look:wall:3".
std::string covering_seen_key(Covering covering);

// Takes the biscuits and gives the covering to the player, or changes nothing and returns why not.
BuyResult buy_covering(Save& save, Covering covering);
// Changes the wallpaper or the floor of a room. Returns false and changes nothing if there is no such room, or if the
// player doesn't own the covering.
bool set_room_covering(Save& save, int room, Covering covering);

}  // namespace tuft
