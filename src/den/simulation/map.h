// The den's floor, all rooms side by side, as the Fip and a finger find their way on it.
//
// A place is a cell of the whole den: column 0 is the first room's left one. A thing is named by its room and its place in that room's list.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "base/geometry.h"
#include "rules/den/layout.h"
#include "rules/den/measures.h"
#include "rules/save.h"

namespace tuft::den {

struct ThingRef {
    int room = -1, index = -1;

    explicit operator bool() const { return room >= 0; }
    bool operator==(const ThingRef&) const = default;
};

// Where the Fip's feet are when it stands in a cell; also between two cells.
constexpr Vec2 feet_on(Vec2 cell) { return cell_corner(cell.x + 0.5, cell.y + 0.72); }
constexpr Vec2 column_and_row(Cell cell) { return {double(cell.x), double(cell.y)}; }
constexpr Vec2 feet_on(Cell cell) { return feet_on(column_and_row(cell)); }

class DenMap {
public:
    explicit DenMap(const Den& den) : den_(&den) { rebuild(); }

    // Takes the den as it stands now: to be called after every change of it.
    void rebuild();
    int version() const { return version_; }  // another one after each renewal: for whatever is kept between frames

    const DenLayout& layout() const { return layout_; }
    int room_near(double x) const;  // the one whose middle is nearest to this x of the world
    int column(int room) const { return layout_.room_columns[size_t(room)]; }  // where the room begins
    Vec2 size() const;                                                         // of the whole world, in units

    // ---- cells
    std::optional<RoomCell> cell_in_room(Cell cell) const { return room_cell_at(layout_, *den_, cell.x, cell.y); }  // nothing beside the floor
    bool blocked(Cell cell) const { return blocked_(cell.x, cell.y); }
    bool free_in_room(Cell cell) const;  // the Fip can stay there: neither blocked nor a passage
    std::vector<Cell> free_cells() const;
    // The shortest way to the nearest goal, with both ends; empty where there is none.
    std::vector<Cell> find_path(Cell from, std::span<const Cell> goals) const;
    int reachable_count(Cell from) const;  // how many cells it can get to
    std::optional<Cell> house_door() const;
    // The Fip lives where it gets to the door of the house, and on any other piece of floor that is as large: a door may be walled in.
    // Whatever else there is is cut off.
    bool is_home_floor(Cell cell) const;
    int pieces() const { return pieces_; }  // of floor, with no way from one to the other
    // Where it hops over whatever shuts it in: the nearest cell on which it lives, with a way to one of the goals if there are any.
    std::optional<Cell> nearest_exit(Cell from, std::span<const Cell> goals = {}) const;

    // ---- things
    const DenItem* item(ThingRef thing) const;  // nothing for one that isn't there
    std::optional<ThingRef> object_on(Cell cell) const;
    // From where the Fip uses it: none for one that it could climb onto, but not leave.
    std::vector<Cell> use_cells(ThingRef thing) const;
    std::vector<ThingRef> unreachable_things() const;           // those that it can't get to
    std::vector<Cell> free_cells_beside(ThingRef thing) const;  // the free cells around it
    // The middle of a thing, in cells; things on the wall are in row 0.
    Vec2 middle(ThingRef thing) const;

    // ---- what lies under a finger, in world units
    std::optional<Cell> cell_at(Vec2 at) const;
    enum Layers : uint8_t { objects = 1, walls = 2, floors = 4, all = 7 };
    std::optional<ThingRef> thing_at(Vec2 at, Layers among = all) const;  // the one in front
    bool covers_point(ThingRef thing, Vec2 at) const;  // the thing is there, whatever stands in front of it
    // How far down from its upper edge it can be touched, in the column where it's most: 0 for one that is hidden. On a rug each row counts for itself.
    double visible_height(ThingRef thing) const;

private:
    std::vector<uint8_t> floor_around(Cell cell) const;

    const Den* den_;
    DenLayout layout_;
    IsBlocked blocked_;
    std::vector<uint8_t> home_floor_;  // for each cell, row by row
    int pieces_ = 0;
    int version_ = 0;
};

}  // namespace tuft::den
