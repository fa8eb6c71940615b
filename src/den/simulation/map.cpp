/*
 * Answers questions about the den: where the Fip can walk, which cells serve a thing, and what
 * lies under a finger. rebuild() derives the layout, the blocked cells and the home floor from the
 * den, and the questions about paths and floor read these results, while those about things read
 * the den's items directly. After a change to rooms or items, rebuild() has to run, or the two
 * kinds of answer disagree. Cells count columns across the whole den, but an item counts them
 * within its room, so first_column() is added or subtracted between the two.
 */
#include "den/simulation/map.h"

#include <algorithm>
#include <cmath>

#include "rules/den/shape.h"

namespace tuft::den {
namespace {

// Returns the area in which a finger touches the thing if nothing else is in front, in world units.
Rect touch_area(const DenItem& item, int first_column) {
    const auto [w, h] = footprint(item);
    // The corner is at the back left of the footprint. A standing thing's area reaches from its
    // height above that corner down to the front edge of its footprint.
    const Vec2 corner = cell_corner(first_column + item.x, item.y), size{w * CELL_WIDTH, h * CELL_DEPTH};
    if (is_on_wall(item)) return {corner.x + 8, HANGING_Y - 12, size.x - 16, HANGING_HEIGHT + 20};
    const double height = thing_height(item.id);
    return {corner.x, corner.y - height, size.x, size.y + height};
}

// Returns the thing's place in the drawing order. Things with a
// greater value are in front. Rugs are behind everything else.
double drawing_depth(const DenItem& item) {
    // All values are above 0, which thing_at() relies on. A standing thing is ordered by its front
    // edge: one at row 2 that is 2 rows deep gets 6, and one at row 5 that is 1 deep gets 8 and is
    // in front.
    if (is_on_wall(item)) return 1;
    return item.id->layer == Thing::Layer::floor ? 0.5 : 2 + item.y + footprint(item).h;
}

// Whatever neither hangs nor is solid counts as a floor thing, whichever layer it names.
DenMap::Layers layer_of(const DenItem& item) {
    if (is_on_wall(item)) return DenMap::walls;
    return item.id->is_solid() ? DenMap::objects : DenMap::floors;
}

}  // namespace

// The order matters: the blocked cells need the new layout, and the regions need both. The version
// rises with each rebuild, so a changed number shows that earlier answers may be out of date.
void DenMap::rebuild() {
    layout_ = den_layout(*den_);
    blocked_ = den_blocked(*den_, layout_);
    version_++;
    find_regions();
}

// Splits the free floor into connected regions and marks the home floor. A region is home if it
// has at least as many cells as can be reached from the house door. If that is 40, a region of 45
// is home too, but an enclosed corner of 12 isn't. Without a door the minimum is 0, so every
// region is home.
void DenMap::find_regions() {
    const auto door = house_door();
    const int min_home_size = door ? reachable_count(*door) : 0;
    std::vector<uint8_t> seen(size_t(layout_.width) * size_t(layout_.height), 0);
    // Copied while `seen` is still all zeros, so blocked cells never count as home floor.
    home_floor_ = seen;
    region_count_ = 0;
    for (int i = 0; i < int(seen.size()); i++) {
        const Cell cell{i % layout_.width, i / layout_.width};
        if (seen[size_t(i)] || is_blocked(cell)) continue;
        const std::vector<uint8_t> region = reachable_from(cell);
        const bool is_home = std::ranges::count(region, 1) >= min_home_size;
        region_count_++;
        for (size_t each = 0; each < region.size(); each++) {
            if (!region[each]) continue;
            seen[each] = 1;
            home_floor_[each] = is_home;
        }
    }
}

Vec2 DenMap::world_size() const {
    return cell_corner(layout_.width, layout_.height) + Vec2{MARGIN_X, MARGIN_BOTTOM};
}

// Compares distances to the rooms' middles, in columns. With middles at 4 and 12, column 8 is
// equally far from both, and the earlier room wins.
int DenMap::nearest_room(double x) const {
    const double column = (x - FLOOR_X) / CELL_WIDTH;
    const auto distance_to = [&](int r) { return std::abs(first_column(r) + den_->rooms[size_t(r)].w / 2.0 - column); };
    int nearest = 0;
    for (int r = 1; r < int(den_->rooms.size()); r++)
        if (distance_to(r) < distance_to(nearest)) nearest = r;
    return nearest;
}

// ---- cells

bool DenMap::is_free_in_room(Cell cell) const {
    const auto place = cell_in_room(cell);
    return place && !place->in_passage && !is_blocked(cell);
}

// Goes through the rooms rather than the whole grid, which leaves out the passages.
std::vector<Cell> DenMap::free_cells() const {
    std::vector<Cell> cells;
    for (int r = 0; const DenRoom& room : den_->rooms) {
        for (int y = 0; y < room.h; y++)
            for (int x = 0; x < room.w; x++)
                if (const Cell cell = to_global(layout_, r, x, y); !is_blocked(cell)) cells.push_back(cell);
        r++;
    }
    return cells;
}

std::optional<Cell> DenMap::house_door() const {
    if (den_->rooms.empty()) return {};
    for (const DenDoor& door : den_->rooms[0].doors)
        if (door.to == "house") return to_global(layout_, 0, door.x, door.y);
    return {};
}

// The path begins with `from` itself, which is why walk_to() drops the first cell when the Fip is
// already there. It is empty if there is no way.
std::vector<Cell> DenMap::find_path(Cell from, std::span<const Cell> goals) const {
    return grid_path(layout_.width, layout_.height, blocked_, from, goals);
}

// Returns 1 for each cell that the Fip can walk to, row by row, and 0 for all others.
std::vector<uint8_t> DenMap::reachable_from(Cell cell) const {
    return reachable_cells(layout_.width, layout_.height, blocked_, cell);
}

int DenMap::reachable_count(Cell from) const { return int(std::ranges::count(reachable_from(from), 1)); }

// The bounds are checked before the lookup, because callers also ask about neighbours of cells at
// the edge.
bool DenMap::is_home_floor(Cell cell) const {
    const bool is_inside = cell.x >= 0 && cell.y >= 0 && cell.x < layout_.width && cell.y < layout_.height;
    return is_inside && home_floor_[cell_index(cell)];
}

// Finds where the Fip can hop to when furniture encloses it. The exit must be a free home cell in
// a room and connected to at least one goal; without goals, any such home cell will do. Distance
// is counted in columns plus rows, regardless of furniture, since the Fip hops over it: from (4,
// 2) to (6, 3) is 3.
std::optional<Cell> DenMap::nearest_exit(Cell from, std::span<const Cell> goals) const {
    std::vector<uint8_t> leads_to_goal(home_floor_.size(), goals.empty());
    // Searches outwards from each goal once, instead of looking for a path from every possible
    // exit.
    for (const Cell goal : goals)
        for (size_t i = 0; const uint8_t is_reached : reachable_from(goal)) leads_to_goal[i++] |= is_reached;
    std::vector<Cell> exits = free_cells();
    std::erase_if(exits, [&](Cell cell) { return !is_home_floor(cell) || !leads_to_goal[cell_index(cell)]; });
    const auto steps_to = [from](Cell cell) { return std::abs(cell.x - from.x) + std::abs(cell.y - from.y); };
    const auto nearest = std::ranges::min_element(exits, {}, steps_to);
    return nearest == exits.end() ? std::nullopt : std::optional(*nearest);
}

// ---- things

const DenItem* DenMap::item(ThingRef thing) const {
    // The pointer leads into the den's own list, so it is valid only until that list changes. A
    // reference that no longer fits gives null, and the methods below turn that into an empty
    // result.
    if (thing.room < 0 || thing.room >= int(den_->rooms.size())) return nullptr;
    const auto& items = den_->rooms[size_t(thing.room)].items;
    return thing.index >= 0 && thing.index < int(items.size()) ? &items[size_t(thing.index)] : nullptr;
}

std::optional<ThingRef> DenMap::object_on(Cell cell) const {
    const auto place = cell_in_room(cell);
    if (!place || place->in_passage) return {};
    for (int i = 0; const DenItem& item : den_->rooms[size_t(place->room)].items) {
        if (item.id->is_solid() && covers(item, {place->x, place->y})) return ThingRef{place->room, i};
        i++;
    }
    return {};
}

// The result is in cells, where a whole number is the middle of a cell. A thing 2 cells wide at
// column 3 of the first room therefore has its middle at 3.5 if that room starts at column 0.
Vec2 DenMap::middle(ThingRef thing) const {
    const DenItem* found = item(thing);
    if (!found) return {};
    const auto [w, h] = footprint(*found);
    const double row = is_on_wall(*found) ? 0 : found->y + (h - 1) / 2.0;
    return {first_column(thing.room) + found->x + (w - 1) / 2.0, row};
}

std::vector<Cell> DenMap::free_cells_beside(ThingRef thing) const {
    std::vector<Cell> cells;
    if (!item(thing)) return cells;
    for (const Cell covered : item_cells(*item(thing)))
        for (const Cell dir : GRID_DIRS) {
            const Cell cell = Cell{covered.x + first_column(thing.room), covered.y} + dir;
            // One cell can border on several covered cells, but is listed once.
            const bool is_new = std::ranges::find(cells, cell) == cells.end();
            if (is_new && is_free_in_room(cell)) cells.push_back(cell);
        }
    return cells;
}

std::vector<Cell> DenMap::use_cells(ThingRef thing) const {
    if (!item(thing)) return {};
    std::vector<Cell> cells = use_cells_of(den_->rooms[size_t(thing.room)], thing.index);
    for (Cell& cell : cells) cell.x += first_column(thing.room);
    const Thing& kind = *item(thing)->id;
    // Where furniture stands on a rug, the Fip can't use the rug.
    if (kind.layer == Thing::Layer::floor) std::erase_if(cells, [this](Cell cell) { return is_blocked(cell); });
    // The Fip gets onto such a thing from a cell beside it, so without a free one there the thing
    // can't be used at all.
    const bool is_climbed = kind.is_solid() && kind.used_from() == Thing::UsedFrom::on;
    if (is_climbed && free_cells_beside(thing).empty()) return {};
    return cells;
}

std::vector<ThingRef> DenMap::unreachable_things() const {
    // The Fip can also step or leap onto a thing from a cell beside it.
    const auto is_near_home = [&](Cell cell) {
        const auto is_home_there = [&](Cell dir) { return is_home_floor(cell + dir); };
        return is_home_floor(cell) || std::ranges::any_of(GRID_DIRS, is_home_there);
    };
    std::vector<ThingRef> unreachable;
    for (int r = 0; const DenRoom& room : den_->rooms) {
        for (int i = 0; i < int(room.items.size()); i++) {
            const bool has_use = room.items[size_t(i)].id->use.has_value();
            // A thing without any use cells is also listed, because none_of is true for an empty
            // list.
            if (has_use && std::ranges::none_of(use_cells({r, i}), is_near_home)) unreachable.push_back({r, i});
        }
        r++;
    }
    return unreachable;
}

// ---- finding cells and things under a finger

std::optional<Cell> DenMap::cell_at(Vec2 at) const {
    // Rounds down rather than towards zero, so that a point just left of the floor gives column -1
    // and not 0.
    const Cell cell{int(std::floor((at.x - FLOOR_X) / CELL_WIDTH)), int(std::floor((at.y - FLOOR_Y) / CELL_DEPTH))};
    const auto place = cell_in_room(cell);
    if (!place) return {};
    // A passage is only one row high, so the other rows between two rooms aren't floor.
    if (place->in_passage && layout_.passage_rows[size_t(place->room)] != cell.y) return {};
    return cell;
}

std::optional<ThingRef> DenMap::thing_at(Vec2 at, Layers among) const {
    std::optional<ThingRef> front;
    double front_depth = 0;
    for (int r = 0; const DenRoom& room : den_->rooms) {
        for (int i = 0; const DenItem& item : room.items) {
            const double depth = drawing_depth(item);
            // `among` is a set of layer bits. At equal depth the earlier thing stays in front.
            if ((among & layer_of(item)) && depth > front_depth && touch_area(item, first_column(r)).contains(at)) {
                front = ThingRef{r, i};
                front_depth = depth;
            }
            i++;
        }
        r++;
    }
    return front;
}

// Unlike thing_at(), this ignores whatever stands in front.
bool DenMap::covers_point(ThingRef thing, Vec2 at) const {
    return item(thing) && touch_area(*item(thing), first_column(thing.room)).contains(at);
}

double DenMap::visible_height(ThingRef thing) const {
    const DenItem* found = item(thing);
    if (!found) return 0;
    const auto [w, h] = footprint(*found);
    // Starting from 0 hides the negative results that completely covered parts give.
    double largest = 0;
    for (int column = found->x; column < found->x + w; column++)
        for (int row = 0; row < h; row++)
            largest = std::max(largest, visible_height_in(den_->rooms[size_t(thing.room)], *found, column, row));
    return largest;
}

// Returns the visible height of the part of a thing that stands on one cell, in units. `column` is the cell's column in
// the room. `row` is counted from the thing's own back row. If other things hide the part completely, the result is 0
// or less.
double DenMap::visible_height_in(const DenRoom& room, const DenItem& item, int column, int row) const {
    const Rect whole = touch_area(item, 0);
    const double top = whole.y + row * CELL_DEPTH;
    // Each part is as high as the thing plus the depth of one cell, and each further row starts
    // one cell depth lower on the screen.
    double visible = whole.h - (footprint(item).h - 1) * CELL_DEPTH;
    for (const DenItem& other : room.items) {
        const bool is_in_column = other.x <= column && column < other.x + footprint(other).w;
        // This also skips the thing itself, whose depth is equal and not greater.
        if (!is_in_column || drawing_depth(other) <= drawing_depth(item)) continue;
        // A thing in front covers everything below its upper edge.
        const Rect cover = touch_area(other, 0);
        // A cover whose lower edge is above this part hides nothing of it. Otherwise, with `top`
        // at 100, a cover that begins at 112 leaves 12 units visible, and one that begins at 90
        // gives -10, which means completely hidden.
        if (cover.bottom() > top) visible = std::min(visible, cover.y - top);
    }
    return visible;
}

}  // namespace tuft::den
