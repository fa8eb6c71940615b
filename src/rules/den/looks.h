// Wallpapers and floors for the rooms of the den.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "rules/den/shop.h"

namespace tuft {

enum class LookKind : uint8_t { wall, floor };

struct LookDef {
    std::string_view name;
    Unlock unlock = {};
    int cost = 0;

    // Comes by itself with hearts or stickers, and is never sold.
    constexpr bool earned() const { return unlock.by == Unlock::By::hearts || unlock.by == Unlock::By::page; }
};
// A room's `wall` and `floor` are indexes into these.
std::span<const LookDef> den_looks(LookKind kind);

struct Look {
    LookKind kind = LookKind::wall;
    int i = 0;
    bool operator==(const Look&) const = default;
};

bool look_owned(const Save& save, Look look);

struct LookState {
    enum class State : uint8_t { locked, buy, owned };
    Look look;
    std::string_view name;
    State state = State::locked;
    int cost = 0;
    bool afford = false;
    std::string need;  // what it takes to unlock it
    bool earned = false;
};
std::optional<LookState> look_state(const Save& save, Look look);  // nothing for a look that doesn't exist

std::vector<Look> look_shop_list();             // what is sold, by stars
std::vector<Look> looks_new(const Save& save);  // could be bought now, and was never shown as new
std::string look_mark(Look look);               // its name among the marks in `inv.seen`: "look:wall:3"

BuyResult buy_look(Save& save, Look look);
// Papers a wall or lays a floor. False, and nothing changes, when the room doesn't exist or the look isn't owned.
bool set_room_look(Save& save, int room, Look look);

}  // namespace tuft
