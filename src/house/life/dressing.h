// What makes the human's rooms look lived in: what lies about (clutter.h), what hangs on the walls, and what stands on the furniture.
// Made once for a house, from its seed.
#pragma once
#include "house/life/clutter.h"

namespace tuft::house {

// On a north wall, a column wide.
enum class Hanging : uint8_t {
    picture, poster, clock, mirror, hooks, bunting, plant, key_rack, photos, calendar, shelf_books, shelf_jars, pegboard, cork, towels, rail_pans,
    count
};
struct HungThing {
    Hanging kind;
    int x;     // its column
    double v;  // 0 to 1: which of its colours and variants
};

// On top of a piece of furniture.
enum class TopThing : uint8_t { pot_plant, books, frame, jars, fruit, tins, paper, towels, desk_things, count };
struct SetThing {
    std::string piece;  // its id
    TopThing kind;
    double v;  // 0 to 1: which of its colours, and how far to the east it stands
};

struct RoomDressing : Clutter {
    std::string_view room;        // its id
    std::vector<HungThing> wall;  // from west to east
    int name_x = 0;               // the column in its front row from which its name hides nothing
};

enum class Dress : uint8_t { lived_in, tidy, bare };  // tidy: no clutter, and less on the walls

struct HouseDressing {
    std::vector<RoomDressing> rooms;
    std::vector<SetThing> tops;

    const RoomDressing& in(const Room& room) const;
    const SetThing* on(const Piece& piece) const;  // none where nothing stands there
};
HouseDressing dress(const HousePlan& plan, Dress how = Dress::lived_in);

}  // namespace tuft::house
