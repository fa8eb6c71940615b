#include "den/simulation/map.h"

#include <cmath>

#include "rules/den/shape.h"

namespace tuft::den {
namespace {

// Where a finger finds a thing, unless another one stands in front.
Rect outline(const DenItem& item, int column) {
    const auto [w, h] = footprint(item);
    const Vec2 low = cell_corner(column + item.x, item.y), size{w * CELL_WIDTH, h * CELL_DEPTH};
    if (is_on_wall(item)) return {low.x + 8, HANGING_Y - 12, size.x - 16, HANGING_HEIGHT + 20};
    return {low.x, low.y - thing_height(item.id), size.x, size.y + thing_height(item.id)};
}

// The greater it is, the farther in front. Things that lie on the floor are behind all others.
double depth(const DenItem& item) {
    if (is_on_wall(item)) return 1;
    return item.id->layer == Thing::Layer::floor ? 0.5 : 2 + item.y + footprint(item).h;
}

}  // namespace

void DenMap::rebuild() {
    layout_ = den_layout(*den_);
    blocked_ = den_blocked(*den_, layout_);
    version_++;

    const auto door = house_door();
    const int least = door ? reachable_count(*door) : 0;
    std::vector<uint8_t> seen(size_t(layout_.width) * size_t(layout_.height), 0);
    home_floor_ = seen;
    pieces_ = 0;
    for (int i = 0; i < int(seen.size()); i++) {
        const Cell cell{i % layout_.width, i / layout_.width};
        if (seen[size_t(i)] || blocked(cell)) continue;
        const auto piece = floor_around(cell);
        const bool is_home = std::ranges::count(piece, 1) >= least;
        pieces_++;
        for (size_t at = 0; at < piece.size(); at++)
            if (piece[at]) seen[at] = 1, home_floor_[at] = is_home;
    }
}

Vec2 DenMap::size() const { return cell_corner(layout_.width, layout_.height) + Vec2{MARGIN_X, MARGIN_BOTTOM}; }

int DenMap::room_near(double x) const {
    int best = 0;
    const double in_cells = (x - FLOOR_X) / CELL_WIDTH;
    const auto away = [&](int r) { return std::abs(column(r) + den_->rooms[size_t(r)].w / 2.0 - in_cells); };
    for (int r = 1; r < int(den_->rooms.size()); r++)
        if (away(r) < away(best)) best = r;
    return best;
}

// ---- cells

bool DenMap::free_in_room(Cell cell) const {
    const auto at = cell_in_room(cell);
    return at && !at->in_passage && !blocked(cell);
}

std::vector<Cell> DenMap::free_cells() const {
    std::vector<Cell> cells;
    for (int r = 0; const DenRoom& room : den_->rooms) {
        for (int y = 0; y < room.h; y++)
            for (int x = 0; x < room.w; x++)
                if (const Cell cell = to_global(layout_, r, x, y); !blocked(cell)) cells.push_back(cell);
        r++;
    }
    return cells;
}

std::vector<Cell> DenMap::find_path(Cell from, std::span<const Cell> goals) const { return grid_path(layout_.width, layout_.height, blocked_, from, goals); }

std::vector<uint8_t> DenMap::floor_around(Cell cell) const {
    return reachable_cells(layout_.width, layout_.height, blocked_, cell);
}
int DenMap::reachable_count(Cell from) const { return int(std::ranges::count(floor_around(from), 1)); }

bool DenMap::is_home_floor(Cell cell) const {
    const bool inside = cell.x >= 0 && cell.y >= 0 && cell.x < layout_.width && cell.y < layout_.height;
    return inside && home_floor_[size_t(cell.y * layout_.width + cell.x)];
}

std::optional<Cell> DenMap::nearest_exit(Cell from, std::span<const Cell> goals) const {
    std::vector<uint8_t> leads_there(home_floor_.size(), goals.empty());
    for (const Cell goal : goals)
        for (size_t i = 0; const uint8_t reached : floor_around(goal)) leads_there[i++] |= reached;
    std::vector<Cell> cells = free_cells();
    std::erase_if(cells, [&](Cell cell) { return !is_home_floor(cell) || !leads_there[size_t(cell.y * layout_.width + cell.x)]; });
    const auto nearest = std::ranges::min_element(cells, {}, [from](Cell cell) { return std::abs(cell.x - from.x) + std::abs(cell.y - from.y); });
    return nearest == cells.end() ? std::nullopt : std::optional(*nearest);
}

std::optional<Cell> DenMap::house_door() const {
    if (den_->rooms.empty()) return {};
    for (const DenDoor& door : den_->rooms[0].doors)
        if (door.to == "house") return to_global(layout_, 0, door.x, door.y);
    return {};
}

// ---- things

const DenItem* DenMap::item(ThingRef thing) const {
    if (thing.room < 0 || thing.room >= int(den_->rooms.size())) return nullptr;
    const auto& items = den_->rooms[size_t(thing.room)].items;
    return thing.index >= 0 && thing.index < int(items.size()) ? &items[size_t(thing.index)] : nullptr;
}

std::optional<ThingRef> DenMap::object_on(Cell cell) const {
    const auto at = cell_in_room(cell);
    if (!at || at->in_passage) return {};
    for (int i = 0; const DenItem& item : den_->rooms[size_t(at->room)].items) {
        if (item.id->is_solid() && covers(item, {at->x, at->y})) return ThingRef{at->room, i};
        i++;
    }
    return {};
}

std::vector<Cell> DenMap::use_cells(ThingRef thing) const {
    if (!item(thing)) return {};
    std::vector<Cell> cells = use_cells_of(den_->rooms[size_t(thing.room)], thing.index);
    for (Cell& cell : cells) cell.x += column(thing.room);
    const Thing& kind = *item(thing)->id;
    // What stands on a rug leaves no room there.
    if (kind.layer == Thing::Layer::floor) std::erase_if(cells, [this](Cell cell) { return blocked(cell); });
    if (kind.is_solid() && kind.used_from() == Thing::UsedFrom::on && free_cells_beside(thing).empty()) return {};
    return cells;
}

std::vector<ThingRef> DenMap::unreachable_things() const {
    // It steps or leaps onto a cell from the one beside it.
    const auto is_near = [&](Cell cell) { return is_home_floor(cell) || std::ranges::any_of(GRID_DIRS, [&](Cell dir) { return is_home_floor(cell + dir); }); };
    std::vector<ThingRef> all;
    for (int r = 0; const DenRoom& room : den_->rooms) {
        for (int i = 0; i < int(room.items.size()); i++)
            if (room.items[size_t(i)].id->use && std::ranges::none_of(use_cells({r, i}), is_near)) all.push_back({r, i});
        r++;
    }
    return all;
}

std::vector<Cell> DenMap::free_cells_beside(ThingRef thing) const {
    std::vector<Cell> cells;
    if (!item(thing)) return cells;
    for (Cell own : item_cells(*item(thing)))
        for (Cell dir : GRID_DIRS)
            if (const Cell cell = Cell{own.x + column(thing.room), own.y} + dir; free_in_room(cell) && std::ranges::find(cells, cell) == cells.end())
                cells.push_back(cell);
    return cells;
}

Vec2 DenMap::middle(ThingRef thing) const {
    const DenItem* found = item(thing);
    if (!found) return {};
    const auto [w, h] = footprint(*found);
    return {column(thing.room) + found->x + (w - 1) / 2.0, is_on_wall(*found) ? 0 : found->y + (h - 1) / 2.0};
}

// ---- what lies under a finger

std::optional<Cell> DenMap::cell_at(Vec2 at) const {
    const Cell cell{int(std::floor((at.x - FLOOR_X) / CELL_WIDTH)), int(std::floor((at.y - FLOOR_Y) / CELL_DEPTH))};
    const auto found = cell_in_room(cell);
    if (!found || (found->in_passage && layout_.passage_rows[size_t(found->room)] != cell.y)) return {};
    return cell;
}

std::optional<ThingRef> DenMap::thing_at(Vec2 at, Layers among) const {
    std::optional<ThingRef> best;
    double front = 0;
    for (int r = 0; const DenRoom& room : den_->rooms) {
        for (int i = 0; const DenItem& item : room.items) {
            const Layers layer = is_on_wall(item) ? walls : item.id->is_solid() ? objects : floors;
            if ((among & layer) && depth(item) > front && outline(item, column(r)).contains(at)) best = ThingRef{r, i}, front = depth(item);
            i++;
        }
        r++;
    }
    return best;
}

bool DenMap::covers_point(ThingRef thing, Vec2 at) const { return item(thing) && outline(*item(thing), column(thing.room)).contains(at); }

double DenMap::visible_height(ThingRef thing) const {
    const DenItem* found = item(thing);
    if (!found) return 0;
    const Rect whole = outline(*found, 0);
    const auto [w, h] = footprint(*found);
    double most = 0;
    for (int x = found->x; x < found->x + w; x++)
        for (int row = 0; row < h; row++) {
            // What stands in front covers all below its upper edge.
            const double top = whole.y + row * CELL_DEPTH;
            double seen = whole.h - (h - 1) * CELL_DEPTH;
            for (const DenItem& other : den_->rooms[size_t(thing.room)].items) {
                if (other.x > x || x >= other.x + footprint(other).w || depth(other) <= depth(*found)) continue;
                if (const Rect before = outline(other, 0); before.bottom() > top) seen = std::min(seen, before.y - top);
            }
            most = std::max(most, seen);
        }
    return most;
}

}  // namespace tuft::den
