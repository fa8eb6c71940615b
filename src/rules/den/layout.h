// The whole den as one grid: its rooms side by side, with a column between two neighbours that is open where a passage joins them.
#pragma once
#include <optional>
#include <vector>

#include "rules/den/grid.h"

namespace tuft {

struct DenLayout {
    std::vector<int> ox;     // for each room, the column where it begins
    int W = 1, H = 0;
    std::vector<int> links;  // for each room, the row of the passage to the next one, or -1
};
// Taken again whenever rooms or doors change.
DenLayout den_layout(const Den& den);
int den_link_y(const Den& den, int room);

struct DenLoc {
    int r = 0;          // the room
    int x = 0, y = 0;   // its cell
    bool link = false;  // the column right of the room
    bool operator==(const DenLoc&) const = default;
};
std::optional<DenLoc> den_loc(const DenLayout& layout, const Den& den, int gx, int gy);
Cell to_global(const DenLayout& layout, int room, int x, int y);

// Where the Fip can't stand, as the den is now.
Blocked den_blocked(const Den& den, const DenLayout& layout);

}  // namespace tuft
