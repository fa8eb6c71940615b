// One room of the den as a grid of cells: where things can be placed, where the Fip can walk, and where it stands to
// use a thing. x counts from the left along the back wall, y from the back wall towards the viewer. Things on the wall
// only have an x.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "base/function_ref.h"
#include "rules/den/thing.h"
#include "rules/grid.h"
#include "rules/save.h"

namespace tuft {

// The size of a placed thing in cells, after it was turned.
struct Footprint {
    int w = 1, h = 1;
    bool operator==(const Footprint&) const = default;
};
Footprint footprint(const DenItem& item);
bool is_mirrored(const DenItem& item);  // whether to draw the thing with left and right swapped
bool is_on_wall(const DenItem& item);

// Returns the floor cells under a thing, row by row. Returns none for a thing on the wall.
std::vector<Cell> item_cells(const DenItem& item);
// Returns whether a thing covers a cell of the floor. Always false for a thing on the wall.
bool covers(const DenItem& item, Cell cell);

bool is_door(const DenRoom& room, int x, int y);

// Returns one value for each cell of the room, row by row: the index of the thing in this layer that covers the cell,
// or −1. Leaves out the thing with the index `skip`.
std::vector<int> layer_grid(const DenRoom& room, Thing::Layer layer, int skip = -1);

// The result of check_placement(). A thing can't be placed if it would reach beyond the edge of the room, be in front
// of a door, or overlap another thing.
enum class PlacementVerdict : uint8_t { ok, edge, door, taken };
// Checks whether a thing can be placed. If the thing is in the room already, and is only moved or turned, `skip` is its
// index.
PlacementVerdict check_placement(const DenRoom& room, const DenItem& item, int skip = -1);

// Returns one value for each cell of the room, row by row: 1 if a thing blocks the Fip's way, otherwise 0.
std::vector<uint8_t> solid_grid(const DenRoom& room);

// Returns the cells on which the Fip can use a thing. Returns none if the thing has no use, or if all of these cells
// are blocked.
std::vector<Cell> use_cells_of(const DenRoom& room, int item_index);

// Returns the free place for a new thing that is nearest to the cell (cx, cy), or nullopt if there is none.
// `is_suitable` can refuse places. On the wall, places behind the "House" sign are the last choice, and narrow things
// leave wide gaps to wide things if possible.
std::optional<DenItem> find_spot(const DenRoom& room, ThingId id, double cx, double cy,
                                 FunctionRef<bool(const DenItem&)> is_suitable = {});

// Returns how many copies of a thing are in the den, over all rooms.
int placed_count(const Den& den, ThingId id);

}  // namespace tuft
