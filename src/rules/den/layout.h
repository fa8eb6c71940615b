// The whole den as one grid: its rooms side by side, with a column between two neighbours that is open where a passage joins them.
#pragma once
#include <optional>
#include <vector>

#include "rules/den/placement.h"

namespace tuft {

struct DenLayout {
    std::vector<int> room_columns;  // for each room, the column where it begins
    int width = 1, height = 0;
    std::vector<int> passage_rows;  // for each room, the row of the passage to the next one, or -1
};
// Taken again whenever rooms or doors change.
DenLayout den_layout(const Den& den);
int passage_row(const Den& den, int room);

struct RoomCell {
    int room = 0;
    int x = 0, y = 0;         // in the room
    bool in_passage = false;  // the column right of the room
    bool operator==(const RoomCell&) const = default;
};
std::optional<RoomCell> room_cell_at(const DenLayout& layout, const Den& den, int gx, int gy);
Cell to_global(const DenLayout& layout, int room, int x, int y);

// Where the Fip can't stand, as the den is now.
IsBlocked den_blocked(const Den& den, const DenLayout& layout);

}  // namespace tuft
