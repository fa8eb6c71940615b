// The den's floor as one grid, with all rooms side by side. It is used to find paths, and the cell or thing under a
// finger.
//
// Cells are numbered through the whole den: column 0 is the leftmost column of the first room.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "base/geometry.h"
#include "rules/den/layout.h"
#include "rules/den/measures.h"
#include "rules/save.h"

namespace tuft::den {

// Refers to a thing in the den by its room and its index in that room's list. Converts to false if it is NO_THING.
struct ThingRef {
    int room = -1, index = -1;

    explicit operator bool() const { return room >= 0; }
    bool operator==(const ThingRef&) const = default;
};
inline constexpr ThingRef NO_THING{};

// Returns where the Fip's feet are when it stands in a cell, in world units. With a Vec2, the Fip can also be between
// two cells.
constexpr Vec2 feet_on(Vec2 cell) { return cell_corner(cell.x + 0.5, cell.y + 0.72); }
constexpr Vec2 column_and_row(Cell cell) { return {double(cell.x), double(cell.y)}; }
constexpr Vec2 feet_on(Cell cell) { return feet_on(column_and_row(cell)); }

class DenMap {
public:
    explicit DenMap(const Den& den) : den_(&den) { rebuild(); }

    // Updates the map. Has to be called after every change of the den.
    void rebuild();
    // Returns a number that grows with each rebuild. If it has changed, anything that was cached from the map is
    // outdated.
    int version() const { return version_; }

    const DenLayout& layout() const { return layout_; }
    int first_column(int room) const { return layout_.room_columns[size_t(room)]; }
    int nearest_room(double x) const;  // returns the room whose middle is nearest to x, which is in world units
    Vec2 world_size() const;           // the size of all rooms together with their walls and margins, in units

    // ---- cells
    // Returns the cell's place within its room, or nullopt if it isn't on the floor.
    std::optional<RoomCell> cell_in_room(Cell cell) const { return room_cell_at(layout_, *den_, cell.x, cell.y); }
    bool is_blocked(Cell cell) const { return blocked_(cell.x, cell.y); }
    bool is_free_in_room(Cell cell) const;  // whether the cell is in a room (not in a passage) and isn't blocked
    std::vector<Cell> free_cells() const;   // all cells in rooms (not in passages) that aren't blocked
    std::optional<Cell> house_door() const;

    // Returns the shortest path to the nearest goal, including the first and the last cell. Empty if there is no path.
    std::vector<Cell> find_path(Cell from, std::span<const Cell> goals) const;
    int reachable_count(Cell from) const;  // the number of cells that the Fip can walk to
    // Returns the number of connected regions of free floor. If there are several, furniture separates them.
    int region_count() const { return region_count_; }
    // Returns whether the cell is on the home floor, where the Fip normally lives. The home floor consists of the
    // region with the door to the house, and of all regions that are at least as large. The region with the door alone
    // wouldn't do, because furniture may have made it tiny.
    bool is_home_floor(Cell cell) const;
    // Returns the cell to which the Fip hops if it is enclosed by furniture. This is the nearest free cell of the home
    // floor. If there are goals, it is the nearest one with a path to a goal.
    std::optional<Cell> nearest_exit(Cell from, std::span<const Cell> goals = {}) const;

    // ---- things
    const DenItem* item(ThingRef thing) const;               // nullptr if there is no such thing
    std::optional<ThingRef> object_on(Cell cell) const;      // the thing that stands on the cell; rugs don't count
    Vec2 middle(ThingRef thing) const;                       // in cells; things on the wall are in row 0
    std::vector<Cell> free_cells_beside(ThingRef thing) const;
    // Returns the cells in which the Fip can use the thing: on it, or beside it.
    // Returns no cells if the Fip could get onto the thing, but not off again.
    std::vector<Cell> use_cells(ThingRef thing) const;
    std::vector<ThingRef> unreachable_things() const;        // things that have a use, but that the Fip can't get to

    // ---- finding cells and things under a finger; all points are in world units
    std::optional<Cell> cell_at(Vec2 at) const;
    enum Layers : uint8_t { objects = 1, walls = 2, floors = 4, all = 7 };
    std::optional<ThingRef> thing_at(Vec2 at, Layers among = all) const;  // returns the frontmost thing of these layers
    // Returns whether the point is within the thing's outline, even if something else stands in front.
    bool covers_point(ThingRef thing, Vec2 at) const;
    // Returns the height of the thing's largest visible part, in units. Only this part can be touched. Returns 0 if
    // other things hide the thing completely.
    double visible_height(ThingRef thing) const;

private:
    std::vector<uint8_t> reachable_from(Cell cell) const;
    void find_regions();
    size_t cell_index(Cell cell) const { return size_t(cell.y * layout_.width + cell.x); }
    double visible_height_in(const DenRoom& room, const DenItem& item, int column, int row) const;

    const Den* den_;
    DenLayout layout_;
    IsBlocked blocked_;
    std::vector<uint8_t> home_floor_;  // 1 for each cell of the home floor, row by row
    int region_count_ = 0;
    int version_ = 0;
};

}  // namespace tuft::den
