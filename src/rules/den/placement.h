// One room of the den as a grid of cells: what may stand where, what is in the Fip's way, and from where it uses a thing.
// x runs along the back wall from the left, y from the back wall towards the viewer.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "base/function_ref.h"
#include "rules/den/thing.h"
#include "rules/grid.h"
#include "rules/save.h"

namespace tuft {

struct Footprint {
    int w = 1, h = 1;
    bool operator==(const Footprint&) const = default;
};
Footprint footprint(const DenItem& item);
bool is_mirrored(const DenItem& item);              // drawn left to right
bool is_on_wall(const DenItem& item);
std::vector<Cell> item_cells(const DenItem& item);  // none for a thing on the wall

bool covers(const DenItem& item, Cell cell);

bool is_door(const DenRoom& room, int x, int y);

// For each cell, row by row, the index of the room's thing of that layer on it, or -1. `skip` leaves one thing out.
std::vector<int> layer_grid(const DenRoom& room, Thing::Layer layer, int skip = -1);

enum class PlacementVerdict : uint8_t { ok, edge, door, taken };
// Whether a thing may stand there. `skip`: the index of the one that is being moved or turned.
PlacementVerdict check_placement(const DenRoom& room, const DenItem& item, int skip = -1);

// 1 on each cell that the Fip can't walk across.
std::vector<uint8_t> solid_grid(const DenRoom& room);

// The cells from which the Fip uses the room's thing number i.
std::vector<Cell> use_cells_of(const DenRoom& room, int i);

// The free place nearest to (cx, cy) for a new thing; only one that suits, where that is asked for. On the wall one under the "House" sign comes last,
// and what is narrow leaves room for what is wide.
std::optional<DenItem> find_spot(const DenRoom& room, ThingId id, double cx, double cy, FunctionRef<bool(const DenItem&)> suits = {});

int placed_count(const Den& den, ThingId id);  // in all rooms

}  // namespace tuft
