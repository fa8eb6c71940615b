// The whole den as one grid of cells. The rooms are side by side, with one column of wall between two neighbours:
//
//     . . . . # . . . .
//     . . . . # . . . .      . room   # wall   + passage
//     . . . . + . . . .
//
// Coordinates in this grid are called global, those within a room start at the room's own top left corner.
#pragma once
#include <optional>
#include <vector>

#include "rules/den/placement.h"

namespace tuft {

struct DenLayout {
    std::vector<int> room_columns;  // for each room, the global column where it begins
    int width = 1, height = 0;      // size of the whole grid
    std::vector<int> passage_rows;  // for each room, passage_row()
};
// Call this again whenever a room or a door has changed.
DenLayout den_layout(const Den& den);
// Returns the row of the passage from a room to the one on its right, or -1 if there is none. A passage needs a door on
// both sides.
int passage_row(const Den& den, int room);

struct RoomCell {
    int room = 0;
    int x = 0, y = 0;         // cell within the room
    bool in_passage = false;  // whether the cell is in the column to the right of the room: `x` is its width
    bool operator==(const RoomCell&) const = default;
};
// Returns the room that a global cell belongs to, or nullopt if it is outside of all rooms. Every cell between two
// rooms counts as `in_passage`, also where the wall is closed.
std::optional<RoomCell> room_cell_at(const DenLayout& layout, const Den& den, int global_x, int global_y);
// Returns the global cell for a cell within a room.
Cell to_global(const DenLayout& layout, int room, int x, int y);

// Returns a function that says whether the Fip can't walk over a global cell. It doesn't follow later changes of the
// den.
IsBlocked den_blocked(const Den& den, const DenLayout& layout);

}  // namespace tuft
