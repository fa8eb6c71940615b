#include "house/simulation/map.h"

#include <algorithm>

namespace tuft::house {

HouseMap::HouseMap(uint32_t seed, DecorLevel decor_level)
    : plan(make_plan(seed)), decor(make_decor(plan, decor_level)) {
    open_usual_rooms();
    for (const Door& door : plan.doors)
        if (door.kind == Door::Kind::stairs) stairs_ = door.cell_a;
}

// ---- rooms ----

void HouseMap::open_usual_rooms() {
    open_.clear();
    for (const Room& room : plan.rooms) {
        const bool has_game = std::ranges::count(plan.hotspots, room.id, &Hotspot::room) > 0;
        open_.push_back(room.id == "hall" || has_game);
    }
}

void HouseMap::open_all_rooms() { open_.assign(plan.rooms.size(), true); }

bool HouseMap::is_open(const Room& room) const { return open_[size_t(&room - plan.rooms.data())]; }

// ---- walking ----

bool HouseMap::is_walkable(Cell cell, int level, Walker who) const {
    const Room* room = room_at(cell, level);
    return room && (who == Walker::human || is_open(*room)) && !room->is_blocked(cell);
}

bool HouseMap::has_clutter(Cell cell, int level) const {
    const Room* room = room_at(cell, level);
    return room && std::ranges::count(decor.in_room(*room).props, cell, &PlacedProp::cell) > 0;
}

// Returns whether the walker can step from a cell to its neighbour, within a room or through a door.
bool HouseMap::can_step(int level, Cell from, Cell to, Walker who) const {
    if (!is_walkable(from, level, who)) return false;
    const Room& room = *room_at(from, level);
    if (room.contains(to)) return !room.is_blocked(to);
    if (level != 0 || !is_walkable(to, level, who)) return false;  // all doors are on the ground floor
    return std::ranges::any_of(plan.doors, [&](const Door& door) {
        if (door.kind == Door::Kind::stairs) return false;
        return (door.cell_a == from && door.cell_b == to) || (door.cell_a == to && door.cell_b == from);
    });
}

// Returns the shortest path to the nearest goal. The path may begin or end in an avoided cell, but doesn't lead through
// one.
//
// Walls are on the edges between cells. So the search uses a finer grid, with an extra cell between any two neighbours.
// The house's cells have even coordinates there. An extra cell is blocked if there is no way from one neighbour to the
// other.
template <class IsAvoided>
std::vector<Cell> HouseMap::shortest_path(int level, Cell from, std::span<const Cell> goals, Walker who,
                                          const IsAvoided& is_avoided) const {
    const auto is_blocked = [&](int x, int y) {
        if (x % 2 && y % 2) return true;  // between four cells
        const Cell a{x / 2, y / 2}, b{(x + 1) / 2, (y + 1) / 2};
        if (a == b) return !is_walkable(a, level, who) || is_avoided(a);
        return !can_step(level, a, b, who);
    };
    std::vector<Cell> fine_goals;
    for (const Cell goal : goals) fine_goals.push_back({2 * goal.x, 2 * goal.y});
    const int fine_width = 2 * plan.width - 1, fine_height = 2 * plan.height - 1;

    std::vector<Cell> path;
    for (const Cell step : grid_path(fine_width, fine_height, is_blocked, {2 * from.x, 2 * from.y}, fine_goals))
        if (step.x % 2 == 0 && step.y % 2 == 0) path.push_back({step.x / 2, step.y / 2});
    return path;
}

// Returns the path from `from` to `to` that turns only at `corner`. The cell `from` itself isn't included. Returns an
// empty path if one of its steps isn't possible.
template <class CanStep>
static std::vector<Cell> path_via_corner(Cell from, Cell corner, Cell to, const CanStep& can_step) {
    std::vector<Cell> cells;
    Cell at = from;
    for (const Cell end : {corner, to}) {
        while (at != end) {
            const Cell next = at + Cell{std::clamp(end.x - at.x, -1, 1), std::clamp(end.y - at.y, -1, 1)};
            if (!can_step(at, next)) return {};
            cells.push_back(next);
            at = next;
        }
    }
    return cells;
}

// Replaces the longest possible part of the path after the index `start` by one of the same length that turns at most
// once. Returns the index from which to continue.
template <class CanStep>
static size_t straighten_from(size_t start, std::vector<Cell>& path, const CanStep& can_step) {
    const auto steps_between = [](Cell a, Cell b) { return size_t(std::abs(b.x - a.x) + std::abs(b.y - a.y)); };
    const Cell from = path[start];
    const bool came_sideways = start > 0 && path[start - 1].y == from.y;
    for (size_t end = path.size() - 1; end > start + 1; end--) {
        const Cell to = path[end];
        if (steps_between(from, to) != end - start) continue;  // the path leads around something here
        // First try to go on in the direction from which the path came.
        const Cell sideways_first{to.x, from.y}, up_or_down_first{from.x, to.y};
        for (const bool sideways : {came_sideways, !came_sideways}) {
            const Cell corner = sideways ? sideways_first : up_or_down_first;
            const std::vector<Cell> cells = path_via_corner(from, corner, to, can_step);
            if (cells.empty()) continue;
            std::ranges::copy(cells, path.begin() + std::ptrdiff_t(start) + 1);
            return corner == from ? end : start + steps_between(from, corner);
        }
    }
    return start + 1;
}

// Removes needless turns from a path. Without this, a figure could cross a room in a zigzag, and turn at every cell.
template <class CanStep>
static void straighten(std::vector<Cell>& path, const CanStep& can_step) {
    for (size_t i = 0; i + 2 < path.size();) i = straighten_from(i, path, can_step);
}

std::vector<Cell> HouseMap::find_path(int level, Cell from, std::span<const Cell> goals, Walker who,
                                      std::optional<HouseCell> other) const {
    constexpr size_t MAX_DETOUR = 2;  // extra steps that a path may take to avoid clutter and the other walker
    const auto is_in_the_way = [&](Cell cell) { return has_clutter(cell, level) || other == HouseCell{cell, level}; };
    std::vector<Cell> path = shortest_path(level, from, goals, who, [](Cell) { return false; });
    if (std::ranges::any_of(path, is_in_the_way)) {
        std::vector<Cell> way_around = shortest_path(level, from, goals, who, is_in_the_way);
        if (!way_around.empty() && way_around.size() <= path.size() + MAX_DETOUR) path = std::move(way_around);
    }
    straighten(path, [&](Cell a, Cell b) { return !is_in_the_way(b) && can_step(level, a, b, who); });
    return path;
}

std::vector<Cell> HouseMap::free_cells_beside(const Room& room, const Piece& piece) const {
    const int east = piece.x + piece.w, south = piece.y + piece.h;  // the first column and row after the piece
    std::vector<Cell> cells;
    for (int y = piece.y - 1; y <= south; y++) {
        for (int x = piece.x - 1; x <= east; x++) {
            const bool is_left_or_right = x < piece.x || x >= east, is_above_or_below = y < piece.y || y >= south;
            const bool is_beside = is_left_or_right != is_above_or_below;  // not inside, and not at a corner
            if (is_beside && room.contains({x, y}) && is_walkable({x, y}, room.level)) cells.push_back({x, y});
        }
    }
    return cells;
}

// ---- furniture and games ----

const Piece* HouseMap::piece_at(Cell cell, int level) const {
    const Room* room = room_at(cell, level);
    if (!room) return nullptr;
    const Piece* rug = nullptr;
    for (const Piece& piece : room->furniture) {
        if (!piece.covers(cell)) continue;
        if (piece.layer != Piece::Layer::floor) return &piece;
        if (!rug) rug = &piece;
    }
    return rug;
}

const Piece* HouseMap::piece_of(const Hotspot& spot) const {
    const Room& room = *plan.room(spot.room);
    const auto found = std::ranges::find(room.furniture, spot.piece_id, &Piece::id);
    return found == room.furniture.end() ? nullptr : &*found;
}

std::vector<Cell> HouseMap::use_cells(const Hotspot& spot) const {
    if (is_walkable(spot.cell, spot.level)) return {spot.cell};
    const Room& room = *plan.room(spot.room);
    std::vector<Cell> neighbours;
    for (const Cell step : GRID_DIRS) {
        const Cell cell = spot.cell + step;
        if (room.contains(cell) && is_walkable(cell, spot.level)) neighbours.push_back(cell);
    }
    if (!neighbours.empty()) return neighbours;
    const Piece* piece = piece_of(spot);
    return piece ? free_cells_beside(room, *piece) : neighbours;
}

const Hotspot* HouseMap::find_hotspot(std::string_view id) const {
    auto found = std::ranges::find(plan.hotspots, id, &Hotspot::id);
    if (found == plan.hotspots.end()) found = std::ranges::find(plan.hotspots, id, &Hotspot::game);
    return found == plan.hotspots.end() ? nullptr : &*found;
}

const Hotspot* HouseMap::hotspot_at(Cell cell, int level) const {
    const Piece* piece = piece_at(cell, level);
    const Hotspot* at_piece = nullptr;
    for (const Hotspot& spot : plan.hotspots) {
        if (spot.level != level) continue;
        if (spot.cell == cell) return &spot;
        const bool belongs_to_piece = piece && !spot.piece_id.empty() && spot.piece_id == piece->id;
        if (belongs_to_piece && !at_piece) at_piece = &spot;
    }
    return at_piece;
}

}  // namespace tuft::house
