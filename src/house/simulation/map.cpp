#include "house/simulation/map.h"

#include <algorithm>

namespace tuft::house {

static constexpr size_t DETOUR = 2;  // cells that one walks further so as not to walk through a lamp

HouseMap::HouseMap(uint32_t seed, DecorLevel decor_level)
    : plan(make_plan(seed)), decor(make_decor(plan, decor_level)) {
    open_all_rooms(false);
    for (const Door& door : plan.doors)
        if (door.kind == Door::Kind::stairs) stairs_ = door.cell_a;
}

void HouseMap::open_all_rooms(bool on) {
    open_.clear();
    for (const Room& room : plan.rooms) open_.push_back(on || room.id == "hall" || std::ranges::count(plan.hotspots, room.id, &Hotspot::room) > 0);
}

bool HouseMap::is_open(const Room& room) const { return open_[size_t(&room - plan.rooms.data())]; }

bool HouseMap::is_walkable(Cell cell, int level, Walker who) const {
    const Room* room = room_at(cell, level);
    return room && (who == Walker::human || is_open(*room)) && !room->is_blocked(cell);
}

bool HouseMap::has_clutter(Cell cell, int level) const {
    const Room* room = room_at(cell, level);
    return room && std::ranges::count(decor.in_room(*room).props, cell, &PlacedProp::cell) > 0;
}

// Whether one can step from a cell to its neighbour.
bool HouseMap::can_step(int level, Cell a, Cell b, Walker who) const {
    if (!is_walkable(a, level, who)) return false;
    if (const Room& room = *room_at(a, level); room.contains(b)) return !room.is_blocked(b);
    return is_walkable(b, level, who) && std::ranges::any_of(plan.doors, [&](const Door& door) {
        return door.kind != Door::Kind::stairs && level == 0 && ((door.cell_a == a && door.cell_b == b) || (door.cell_a == b && door.cell_b == a));
    });
}

// What follows `at` on the way over one corner; empty where something is in between.
template <class MayStep>
static std::vector<Cell> over_corner(Cell at, Cell corner, Cell to, const MayStep& may_step) {
    std::vector<Cell> cells;
    for (const Cell end : {corner, to})
        while (at != end) {
            const Cell next = at + Cell{std::clamp(end.x - at.x, -1, 1), std::clamp(end.y - at.y, -1, 1)};
            if (!may_step(at, next)) return {};
            cells.push_back(at = next);
        }
    return cells;
}

// Leads a path from its cell i on over one corner, as far as that is no longer. Answers where it turns then.
template <class MayStep>
static size_t straighten_from(size_t i, std::vector<Cell>& path, const MayStep& may_step) {
    const auto steps = [](Cell a, Cell b) { return size_t(std::abs(b.x - a.x) + std::abs(b.y - a.y)); };
    const Cell from = path[i];
    const bool came_along = i > 0 && path[i - 1].y == from.y;  // it goes on as it came, if it can
    for (size_t j = path.size() - 1; j > i + 1; j--) {
        const Cell to = path[j], along{to.x, from.y}, across{from.x, to.y};
        if (steps(from, to) != j - i) continue;
        for (const Cell corner : {came_along ? along : across, came_along ? across : along}) {
            const std::vector<Cell> cells = over_corner(from, corner, to, may_step);
            if (cells.empty()) continue;
            std::ranges::copy(cells, path.begin() + std::ptrdiff_t(i) + 1);
            return corner == from ? j : i + steps(from, corner);
        }
    }
    return i + 1;
}

// Of all ways that are as long, one with few turns: who goes in steps over an open floor spins round at each of them.
template <class MayStep>
static void straighten(std::vector<Cell>& path, const MayStep& may_step) {
    for (size_t i = 0; i + 2 < path.size();) i = straighten_from(i, path, may_step);
}

// The search runs on a grid of twice the size: between each two cells lies one that is blocked where a wall parts them.
std::vector<Cell> HouseMap::find_path(int level, Cell from, std::span<const Cell> goals, Walker who, std::optional<HouseCell> other) const {
    const auto in_the_way = [&](Cell cell) { return has_clutter(cell, level) || other == HouseCell{cell, level}; };
    std::vector<Cell> doubled;
    for (const Cell& goal : goals) doubled.push_back({2 * goal.x, 2 * goal.y});
    const auto search = [&](bool around) {  // what stands about, but for where the path begins and ends
        const auto blocked = [&](int x, int y) {
            const Cell a{x / 2, y / 2}, b{(x + 1) / 2, (y + 1) / 2};
            if (x % 2 && y % 2) return true;
            return a == b ? !is_walkable(a, level, who) || (around && in_the_way(a)) : !can_step(level, a, b, who);
        };
        std::vector<Cell> path;
        for (const Cell& step : grid_path(2 * plan.width - 1, 2 * plan.height - 1, blocked, {2 * from.x, 2 * from.y}, doubled))
            if (step.x % 2 == 0 && step.y % 2 == 0) path.push_back({step.x / 2, step.y / 2});
        return path;
    };
    std::vector<Cell> path = search(false);
    if (std::ranges::any_of(path, in_the_way)) {
        std::vector<Cell> longer = search(true);
        if (!longer.empty() && longer.size() <= path.size() + DETOUR) path = std::move(longer);
    }
    straighten(path, [&](Cell a, Cell b) { return !in_the_way(b) && can_step(level, a, b, who); });
    return path;
}

std::vector<Cell> HouseMap::free_cells_beside(const Room& room, const Piece& piece) const {
    std::vector<Cell> cells;
    for (int y = piece.y - 1; y <= piece.y + piece.h; y++)
        for (int x = piece.x - 1; x <= piece.x + piece.w; x++) {
            const bool beyond_x = x < piece.x || x >= piece.x + piece.w, beyond_y = y < piece.y || y >= piece.y + piece.h;
            if (beyond_x != beyond_y && room.contains({x, y}) && is_walkable({x, y}, room.level)) cells.push_back({x, y});
        }
    return cells;
}

std::vector<Cell> HouseMap::use_cells(const Hotspot& spot) const {
    if (is_walkable(spot.cell, spot.level)) return {spot.cell};
    const Room& room = *plan.room(spot.room);
    std::vector<Cell> cells;
    for (const Cell& way : GRID_DIRS)
        if (room.contains(spot.cell + way) && is_walkable(spot.cell + way, spot.level)) cells.push_back(spot.cell + way);
    const Piece* piece = piece_of(spot);
    return cells.empty() && piece ? free_cells_beside(room, *piece) : cells;
}

const Piece* HouseMap::piece_of(const Hotspot& spot) const {
    const Room& room = *plan.room(spot.room);
    const auto found = std::ranges::find(room.furniture, spot.piece_id, &Piece::id);
    return found == room.furniture.end() ? nullptr : &*found;
}

const Piece* HouseMap::piece_at(Cell cell, int level) const {
    const Room* room = room_at(cell, level);
    if (!room) return nullptr;
    const Piece* lying = nullptr;
    for (const Piece& piece : room->furniture) {
        if (!piece.covers(cell)) continue;
        if (piece.layer != Piece::Layer::floor) return &piece;
        if (!lying) lying = &piece;
    }
    return lying;
}

const Hotspot* HouseMap::find_hotspot(std::string_view id) const {
    auto found = std::ranges::find(plan.hotspots, id, &Hotspot::id);
    if (found == plan.hotspots.end()) found = std::ranges::find(plan.hotspots, id, &Hotspot::game);
    return found == plan.hotspots.end() ? nullptr : &*found;
}

const Hotspot* HouseMap::hotspot_at(Cell cell, int level) const {
    const Piece* piece = piece_at(cell, level);
    const Hotspot* near = nullptr;
    for (const Hotspot& spot : plan.hotspots) {
        if (spot.level != level) continue;
        if (spot.cell == cell) return &spot;
        if (!near && piece && !spot.piece_id.empty() && spot.piece_id == piece->id) near = &spot;
    }
    return near;
}

}  // namespace tuft::house
