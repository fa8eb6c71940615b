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

    // Whether the player gets this covering for bond hearts or stickers. Such a covering is never sold.
    constexpr bool earned() const { return unlock.by == Unlock::By::hearts || unlock.by == Unlock::By::page; }
};
// Returns all wallpapers, or all floors. DenRoom::wall and DenRoom::floor are indexes into these lists.
std::span<const CoveringDef> den_coverings(CoveringKind kind);

// Identifies one covering. `index` is its index in den_coverings(kind).
struct Covering {
    CoveringKind kind = CoveringKind::wall;
    int index = 0;
    bool operator==(const Covering&) const = default;
};

// Returns whether the player can use a covering in the den. Returns false if there is no such covering.
bool owns_covering(const Save& save, Covering covering);

// A covering as the shop and the decorating panel show it.
struct CoveringState {
    enum class State : uint8_t { locked, buy, owned };
    Covering covering;
    std::string_view name;
    State state = State::locked;
    int cost = 0;
    bool affordable = false;  // whether the player has enough biscuits
    std::string unlock_text;  // says how to unlock the covering: see unlock_label()
    bool earned = false;      // value of CoveringDef::earned()
};
// Returns nullopt if there is no such covering.
std::optional<CoveringState> covering_state(const Save& save, Covering covering);

// Returns all coverings that are sold, including locked ones. Those that need the fewest stars come first.
std::vector<Covering> coverings_for_sale();
// Returns the coverings that the player could buy now and that the shop still marks as new.
std::vector<Covering> new_coverings(const Save& save);
// Returns the name that Inventory::seen stores once the shop has shown a covering, such as "look:wall:3".
std::string covering_seen_key(Covering covering);

// Sells a covering to the player. Changes nothing if that isn't possible, and returns the reason.
BuyResult buy_covering(Save& save, Covering covering);
// Changes the wallpaper or the floor of a room. Returns false and changes nothing if there is no such room, or if the
// player doesn't own the covering.
bool set_room_covering(Save& save, int room, Covering covering);

}  // namespace tuft
