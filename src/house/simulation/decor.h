// The decoration of the human's rooms: clutter on the floor (clutter.h), things on the walls, and things on furniture.
// It is made once for a house, from its seed.
#pragma once
#include "house/simulation/clutter.h"

namespace tuft::house {

// Things that hang on a north wall. Each is one column wide.
enum class WallDecorKind : uint8_t {
    picture, poster, clock, mirror, hooks, bunting, plant, key_rack, photos, calendar, shelf_books, shelf_jars,
    pegboard, cork, towels, rail_pans, count
};
struct WallDecor {
    WallDecorKind kind;
    int column;            // x of the cell above which the decoration hangs
    double variant;        // chooses the decoration's colours and details, 0 to 1
};

// Things that stand on a piece of furniture.
enum class TopDecorKind : uint8_t { pot_plant, books, frame, jars, fruit, tins, paper, towels, desk_things, count };
struct TopDecor {
    std::string piece_id;  // the piece of furniture that the decoration stands on
    TopDecorKind kind;
    double variant;        // chooses the decoration's colours and its place on the piece, 0 to 1
};

struct RoomDecor : Clutter {
    std::string_view room_id;
    std::vector<WallDecor> wall;  // the things on the north wall, from west to east
    int name_column = 0;          // x of the cell where the room's name begins; this cell is in the southernmost row
};

enum class DecorLevel : uint8_t {
    lived_in,
    tidy,  // no clutter, nothing on the desk, and fewer things on the walls
    bare,  // no decoration at all
};

struct HouseDecor {
    std::vector<RoomDecor> rooms;
    std::vector<TopDecor> tops;

    const RoomDecor& in_room(const Room& room) const;
    const TopDecor* on_piece(const Piece& piece) const;  // nullptr if nothing stands on the piece
};
HouseDecor make_decor(const HousePlan& plan, DecorLevel decor_level = DecorLevel::lived_in);

}  // namespace tuft::house
