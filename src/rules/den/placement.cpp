/*
 * Works out which cells a thing takes, whether it fits there, and from where the Fip can use it.
 * footprint() gives the size after turning, and item_cells() makes floor cells of it, from which
 * the grids are filled. Floor things only compete within their own layer, while things on the wall
 * have no cells and are compared by their columns. find_spot() ranks all places first and then
 * takes the first that check_placement() accepts. The room itself is never changed.
 */
#include "rules/den/placement.h"

#include <cmath>
#include <tuple>

namespace tuft {
namespace {

bool is_inside(const DenRoom& room, Cell c) { return c.x >= 0 && c.y >= 0 && c.x < room.w && c.y < room.h; }
// Only valid for a cell inside the room, so callers check that first. In a room 6 wide, cell (2,
// 1) has index 8.
size_t cell_index(const DenRoom& room, Cell c) { return size_t(c.y) * size_t(room.w) + size_t(c.x); }

bool is_house_door(const DenDoor& door) { return door.side.empty(); }

PlacementVerdict check_wall_placement(const DenRoom& room, const DenItem& item, int skip) {
    const int w = footprint(item).w;
    // In a room 6 wide, a thing 2 wide can start at columns 0 to 4. If it is wider than the room,
    // the limit is negative and every x is refused.
    if (item.x < 0 || item.x > room.w - w) return PlacementVerdict::edge;
    // `right` is the first column after the thing, so things that merely touch don't overlap.
    const int left = item.x, right = item.x + w;

    const auto is_in_front = [&](const DenDoor& door) {
        return is_house_door(door) && door.y == 0 && door.x >= left && door.x < right;
    };
    if (std::ranges::any_of(room.doors, is_in_front)) return PlacementVerdict::door;

    for (int i = 0; i < int(room.items.size()); i++) {
        const DenItem& other = room.items[size_t(i)];
        // Without `skip`, a thing that is moved by one column would collide with its own old
        // place.
        if (i == skip || !is_on_wall(other)) continue;
        const bool overlaps = other.x < right && left < other.x + footprint(other).w;
        if (overlaps) return PlacementVerdict::taken;
    }
    return PlacementVerdict::ok;
}

// Returns whether a thing on the wall would be hidden by the "House" sign, which hangs to the left of the door.
bool is_behind_sign(const DenRoom& room, const DenItem& item) {
    const auto hides_item = [&](const DenDoor& door) {
        // A thing 2 wide at column 2 is hidden by a door in column 3 or 4. Column 3 is refused as
        // a door anyway, so in practice it is the door right after the thing that matters.
        return is_house_door(door) && door.x > item.x && door.x <= item.x + footprint(item).w;
    };
    return is_on_wall(item) && std::ranges::any_of(room.doors, hides_item);
}

// Returns whether a narrow thing would take a place on the wall where a wide one would fit: one of two free columns
// side by side.
bool wastes_wide_gap(const DenRoom& room, const DenItem& item) {
    if (!is_on_wall(item) || footprint(item).w != 1) return false;
    // Tests only the neighbours, not the place itself. If just columns 3 and 4 are free, both
    // count as wasting the gap. Columns beyond the edge aren't free.
    const auto is_free = [&](int x) { return check_placement(room, {.id = item.id, .x = x}) == PlacementVerdict::ok; };
    return is_free(item.x - 1) || is_free(item.x + 1);
}

}  // namespace

Footprint footprint(const DenItem& item) {
    const Thing& thing = *item.id;
    // Odd steps swap the sides: a thing of 2 × 1 cells takes 1 × 2 at steps 1 and 3. Things that
    // only flip keep their size.
    const bool is_turned_sideways = thing.turns == Thing::Turns::quarter && item.turn_steps % 2 == 1;
    if (is_turned_sideways) return {.w = thing.h, .h = thing.w};
    return {.w = thing.w, .h = thing.h};
}

bool is_mirrored(const DenItem& item) {
    switch (item.id->turns) {
        case Thing::Turns::none: return false;
        case Thing::Turns::flip: return item.turn_steps == 1;
        // Steps 2 and 3 repeat the sizes of steps 0 and 1, but mirrored.
        case Thing::Turns::quarter: return item.turn_steps >= 2;
    }
    return false;
}

bool is_on_wall(const DenItem& item) { return item.id->layer == Thing::Layer::wall; }

std::vector<Cell> item_cells(const DenItem& item) {
    std::vector<Cell> cells;
    // Because of this, the grids below ignore things on the wall without a check of their own.
    if (is_on_wall(item)) return cells;
    const auto [w, h] = footprint(item);
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) cells.push_back({item.x + x, item.y + y});
    return cells;
}

bool covers(const DenItem& item, Cell cell) {
    const auto [w, h] = footprint(item);
    return !is_on_wall(item) && cell.x >= item.x && cell.x < item.x + w && cell.y >= item.y && cell.y < item.y + h;
}

bool is_door(const DenRoom& room, int x, int y) {
    return std::ranges::any_of(room.doors, [&](const DenDoor& door) { return door.x == x && door.y == y; });
}

std::vector<int> layer_grid(const DenRoom& room, Thing::Layer layer, int skip) {
    std::vector<int> grid(size_t(room.w) * size_t(room.h), -1);
    for (int i = 0; i < int(room.items.size()); i++) {
        const DenItem& item = room.items[size_t(i)];
        if (i == skip || item.id->layer != layer) continue;
        // Cells beyond the room are dropped, as they would write outside the grid. Where things
        // overlap, the later one in the list wins.
        for (Cell c : item_cells(item))
            if (is_inside(room, c)) grid[cell_index(room, c)] = i;
    }
    return grid;
}

PlacementVerdict check_placement(const DenRoom& room, const DenItem& item, int skip) {
    if (is_on_wall(item)) return check_wall_placement(room, item, skip);
    const auto [w, h] = footprint(item);
    // Must come before the loop, which uses the cells as indexes without another check.
    if (item.x < 0 || item.y < 0 || item.x > room.w - w || item.y > room.h - h) return PlacementVerdict::edge;

    const std::vector<int> other_items = layer_grid(room, item.id->layer, skip);
    for (Cell c : item_cells(item)) {
        // The first cell with a problem decides the verdict, so a thing that meets both a door and
        // another thing can get either one. Doors count for every layer.
        if (is_door(room, c.x, c.y)) return PlacementVerdict::door;
        if (other_items[cell_index(room, c)] >= 0) return PlacementVerdict::taken;
    }
    return PlacementVerdict::ok;
}

std::vector<uint8_t> solid_grid(const DenRoom& room) {
    std::vector<uint8_t> grid(size_t(room.w) * size_t(room.h), 0);
    for (const DenItem& item : room.items) {
        if (!item.id->is_solid()) continue;
        for (Cell c : item_cells(item))
            if (is_inside(room, c)) grid[cell_index(room, c)] = 1;
    }
    return grid;
}

std::vector<Cell> use_cells_of(const DenRoom& room, int item_index) {
    const DenItem& item = room.items[size_t(item_index)];
    if (!item.id->use) return {};
    const Thing::UsedFrom used_from = item.id->used_from();
    const std::vector<Cell> own_cells = item_cells(item);
    // Returned without a test for solid cells: a solid thing would block all its own cells.
    if (used_from == Thing::UsedFrom::on) return own_cells;

    const std::vector<uint8_t> solid = solid_grid(room);
    std::vector<Cell> use_cells;
    const auto add_if_free = [&](Cell c) {
        const bool is_known = std::ranges::find(use_cells, c) != use_cells.end();
        // The inside test guards the index into `solid`. A cell reached from two sides is added
        // once.
        if (is_inside(room, c) && !solid[cell_index(room, c)] && !is_known) use_cells.push_back(c);
    };
    if (used_from == Thing::UsedFrom::below) {
        // The Fip stands in the row along the back wall: for a thing 2 wide at column 2, on (2, 0)
        // and (3, 0).
        for (int x = 0; x < footprint(item).w; x++) add_if_free({item.x + x, 0});
        return use_cells;
    }
    for (Cell c : own_cells)
        for (Cell dir : GRID_DIRS) {
            // Cells under the thing itself don't count as beside it, even if it isn't solid.
            const bool is_own = std::ranges::find(own_cells, c + dir) != own_cells.end();
            if (!is_own) add_if_free(c + dir);
        }
    return use_cells;
}

std::optional<DenItem> find_spot(const DenRoom& room, ThingId id, double cx, double cy,
                                 FunctionRef<bool(const DenItem&)> is_suitable) {
    std::vector<DenItem> places;
    const int rows = id->layer == Thing::Layer::wall ? 1 : room.h;
    for (int y = 0; y < rows; y++)
        for (int x = 0; x < room.w; x++) places.push_back({.id = id, .x = x, .y = y});

    const auto preference = [&](const DenItem& place) {  // places with lower values are better
        const double distance = std::abs(place.x - cx) + std::abs(place.y - cy);
        // Compared from left to right, with false before true: a clear place far away beats a near
        // one behind the sign. For floor things the first two are always false, so only the
        // distance counts.
        return std::tuple(is_behind_sign(room, place), wastes_wide_gap(room, place), distance);
    };
    // Stable, so among equal places the one nearest the back wall wins, then the leftmost.
    std::ranges::stable_sort(places, {}, preference);
    const auto found = std::ranges::find_if(places, [&](const DenItem& place) {
        // `is_suitable` may be empty, and is only asked about places where the thing fits.
        return check_placement(room, place) == PlacementVerdict::ok && (!is_suitable || is_suitable(place));
    });
    return found == places.end() ? std::nullopt : std::optional(*found);
}

int placed_count(const Den& den, ThingId id) {
    int count = 0;
    // Counted afresh from the rooms at each call, so there is no tally to keep in step.
    for (const DenRoom& room : den.rooms) count += int(std::ranges::count(room.items, id, &DenItem::id));
    return count;
}

}  // namespace tuft
