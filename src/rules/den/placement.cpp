#include "rules/den/placement.h"

#include <cmath>
#include <tuple>

namespace tuft {
namespace {

bool inside(const DenRoom& room, Cell c) { return c.x >= 0 && c.y >= 0 && c.x < room.w && c.y < room.h; }
size_t number(const DenRoom& room, Cell c) { return size_t(c.y) * size_t(room.w) + size_t(c.x); }

PlacementVerdict can_hang(const DenRoom& room, const DenItem& item, int skip) {
    using enum PlacementVerdict;
    const int w = footprint(item).w;
    if (item.x < 0 || item.x > room.w - w) return edge;
    for (const DenDoor& door : room.doors)
        if (door.side.empty() && door.y == 0 && door.x >= item.x && door.x < item.x + w) return PlacementVerdict::door;
    for (int i = 0; i < int(room.items.size()); i++) {
        const DenItem& other = room.items[size_t(i)];
        if (i == skip || !is_on_wall(other)) continue;
        if (other.x < item.x + w && item.x < other.x + footprint(other).w) return taken;
    }
    return ok;
}

// The "House" sign covers what hangs left of the door.
bool under_sign(const DenRoom& room, const DenItem& item) {
    const auto covers = [&](const DenDoor& door) { return door.side.empty() && door.x > item.x && door.x <= item.x + footprint(item).w; };
    return is_on_wall(item) && std::ranges::any_of(room.doors, covers);
}

// Two free columns side by side are kept for what is wide, as long as there is a single one for what is narrow.
bool breaks_pair(const DenRoom& room, const DenItem& item) {
    const auto free = [&](int x) { return check_placement(room, {item.id, x, 0, 0}) == PlacementVerdict::ok; };
    return is_on_wall(item) && footprint(item).w == 1 && (free(item.x - 1) || free(item.x + 1));
}

}  // namespace

Footprint footprint(const DenItem& item) {
    const Thing& thing = *item.id;
    if (thing.turns == Thing::Turns::quarter && item.turn_steps % 2 == 1) return {thing.h, thing.w};
    return {thing.w, thing.h};
}

bool is_mirrored(const DenItem& item) {
    if (item.id->turns == Thing::Turns::quarter) return item.turn_steps >= 2;
    return item.id->turns == Thing::Turns::flip && item.turn_steps == 1;
}

bool is_on_wall(const DenItem& item) { return item.id->layer == Thing::Layer::wall; }

std::vector<Cell> item_cells(const DenItem& item) {
    std::vector<Cell> cells;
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
    return std::ranges::any_of(room.doors, [&](const DenDoor& d) { return d.x == x && d.y == y; });
}

std::vector<int> layer_grid(const DenRoom& room, Thing::Layer layer, int skip) {
    std::vector<int> grid(size_t(room.w) * size_t(room.h), -1);
    for (int i = 0; i < int(room.items.size()); i++) {
        const DenItem& item = room.items[size_t(i)];
        if (i == skip || item.id->layer != layer) continue;
        for (Cell c : item_cells(item))
            if (inside(room, c)) grid[number(room, c)] = i;
    }
    return grid;
}

PlacementVerdict check_placement(const DenRoom& room, const DenItem& item, int skip) {
    using enum PlacementVerdict;
    if (is_on_wall(item)) return can_hang(room, item, skip);
    const auto [w, h] = footprint(item);
    if (item.x < 0 || item.y < 0 || item.x > room.w - w || item.y > room.h - h) return edge;
    const auto covered = layer_grid(room, item.id->layer, skip);
    for (Cell c : item_cells(item)) {
        if (is_door(room, c.x, c.y)) return door;
        if (covered[number(room, c)] >= 0) return taken;
    }
    return ok;
}

std::vector<uint8_t> solid_grid(const DenRoom& room) {
    std::vector<uint8_t> grid(size_t(room.w) * size_t(room.h), 0);
    for (const DenItem& item : room.items)
        if (item.id->is_solid())
            for (Cell c : item_cells(item))
                if (inside(room, c)) grid[number(room, c)] = 1;
    return grid;
}

std::vector<Cell> use_cells_of(const DenRoom& room, int i) {
    const DenItem& item = room.items[size_t(i)];
    if (!item.id->use) return {};
    const auto from = item.id->used_from();
    const auto own = item_cells(item);
    if (from == Thing::UsedFrom::on) return own;

    const auto solid = solid_grid(room);
    std::vector<Cell> goals;
    auto add = [&](Cell c) {
        if (inside(room, c) && !solid[number(room, c)] && std::ranges::find(goals, c) == goals.end()) goals.push_back(c);
    };
    if (from == Thing::UsedFrom::below)
        for (int x = 0; x < footprint(item).w; x++) add({item.x + x, 0});
    else
        for (Cell c : own)
            for (Cell dir : GRID_DIRS)
                if (std::ranges::find(own, c + dir) == own.end()) add(c + dir);
    return goals;
}

std::optional<DenItem> find_spot(const DenRoom& room, ThingId id, double cx, double cy, FunctionRef<bool(const DenItem&)> suits) {
    std::vector<DenItem> places;
    const int rows = id->layer == Thing::Layer::wall ? 1 : room.h;
    for (int y = 0; y < rows; y++)
        for (int x = 0; x < room.w; x++) places.push_back({id, x, y, 0});
    const auto order = [&](const DenItem& at) { return std::tuple(under_sign(room, at), breaks_pair(room, at), std::abs(at.x - cx) + std::abs(at.y - cy)); };
    std::ranges::stable_sort(places, {}, order);
    const auto found = std::ranges::find_if(places, [&](const DenItem& at) {
        return check_placement(room, at) == PlacementVerdict::ok && (!suits || suits(at));
    });
    return found == places.end() ? std::nullopt : std::optional(*found);
}

int placed_count(const Den& den, ThingId id) {
    int count = 0;
    for (const DenRoom& room : den.rooms) count += int(std::ranges::count(room.items, id, &DenItem::id));
    return count;
}

}  // namespace tuft
