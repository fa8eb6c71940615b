// The whole den as one grid of cells. The rooms are side by side, with one column of wall between two neighbours:
//
//     . . . . # . . . .
//     . . . . # . . . .      . room   # wall   + passage
//     . . . . + . . . .
//
// Coordinates in this grid are called global. Coordinates within a room start at the room's own top left corner.
#pragma once
#include <optional>
#include <vector>

#include "rules/den/placement.h"

namespace tuft {

struct DenLayout {
    std::vector<int> room_columns;  // the global column where each room begins
    int width = 1, height = 0;      // size of the whole grid
    std::vector<int> passage_rows;  // the result of passage_row() for each room
};
// Computes the layout of a den. Call this again whenever a room or a door has changed.
DenLayout den_layout(const Den& den);
// Returns the row of the passage from a room to the one on its right, or −1 if there is none. A passage needs a door on
// both sides.
int passage_row(const Den& den, int room);

struct RoomCell {
    int room = 0;
    int x = 0, y = 0;         // cell within the room
    bool in_passage = false;  // whether the cell is in the wall to the right of the room; `x` is then the room's width
    bool operator==(const RoomCell&) const = default;
};
// Returns the room that a global cell belongs to, or nullopt if the cell is outside all rooms. All cells of the wall
// between two rooms are `in_passage`, even where there is no passage.
std::optional<RoomCell> room_cell_at(const DenLayout& layout, const Den& den, int global_x, int global_y);
// Returns the global cell for a cell within a room.
Cell to_global(const DenLayout& layout, int room, int x, int y);

// Returns a function that says whether a global cell is blocked for the Fip. The function doesn't notice later changes
// of the den.
IsBlocked den_blocked(const Den& den, const DenLayout& layout);

}  // namespace tuft
