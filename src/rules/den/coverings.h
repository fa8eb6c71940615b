// Wallpapers and floors for the rooms of the den.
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

    // Comes by itself with hearts or stickers, and is never sold.
    constexpr bool earned() const { return unlock.by == Unlock::By::hearts || unlock.by == Unlock::By::page; }
};
// A room's `wall` and `floor` are indexes into these.
std::span<const CoveringDef> den_coverings(CoveringKind kind);

struct Covering {
    CoveringKind kind = CoveringKind::wall;
    int index = 0;
    bool operator==(const Covering&) const = default;
};

bool owns_covering(const Save& save, Covering covering);

struct CoveringState {
    enum class State : uint8_t { locked, buy, owned };
    Covering covering;
    std::string_view name;
    State state = State::locked;
    int cost = 0;
    bool affordable = false;
    std::string unlock_text;  // what it takes to unlock it
    bool earned = false;
};
std::optional<CoveringState> covering_state(const Save& save, Covering covering);  // nothing for one that doesn't exist

std::vector<Covering> coverings_for_sale();             // what is sold, by stars
std::vector<Covering> new_coverings(const Save& save);  // could be bought now, and was never shown as new
std::string covering_seen_key(Covering covering);       // its name among the marks in `inventory.seen`: "look:wall:3"

BuyResult buy_covering(Save& save, Covering covering);
// Papers a wall or lays a floor. False, and nothing changes, when the room doesn't exist or the covering isn't owned.
bool set_room_covering(Save& save, int room, Covering covering);

}  // namespace tuft
