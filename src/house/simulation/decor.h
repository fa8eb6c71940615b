// What makes the human's rooms look lived in: what lies about (clutter.h), what hangs on the walls, and what stands on the furniture.
// Made once for a house, from its seed.
#pragma once
#include "house/simulation/clutter.h"

namespace tuft::house {

// On a north wall, a column wide.
enum class WallDecorKind : uint8_t {
    picture, poster, clock, mirror, hooks, bunting, plant, key_rack, photos, calendar, shelf_books, shelf_jars, pegboard, cork, towels, rail_pans,
    count
};
struct WallDecor {
    WallDecorKind kind;
    int column;      // its column
    double variant;  // 0 to 1: which of its colours and variants
};

// On top of a piece of furniture.
enum class TopDecorKind : uint8_t { pot_plant, books, frame, jars, fruit, tins, paper, towels, desk_things, count };
struct TopDecor {
    std::string piece_id;  // its id
    TopDecorKind kind;
    double variant;  // 0 to 1: which of its colours, and how far to the east it stands
};

struct RoomDecor : Clutter {
    std::string_view room_id;     // its id
    std::vector<WallDecor> wall;  // from west to east
    int name_column = 0;          // the column in its front row from which its name hides nothing
};

enum class DecorLevel : uint8_t { lived_in, tidy, bare };  // tidy: no clutter, and less on the walls

struct HouseDecor {
    std::vector<RoomDecor> rooms;
    std::vector<TopDecor> tops;

    const RoomDecor& in_room(const Room& room) const;
    const TopDecor* on_piece(const Piece& piece) const;  // none where nothing stands there
};
HouseDecor make_decor(const HousePlan& plan, DecorLevel decor_level = DecorLevel::lived_in);

}  // namespace tuft::house
