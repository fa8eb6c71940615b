// The house of the Fip's human, made from a seed: the same seed gives the same house on every machine, down to the last flower pot.
//
//     const HousePlan plan = make_plan(save.house.seed);
//     for (const Room& room : plan.rooms) …
//
// Places are cells of one grid that both floors share; x runs east, y south. The garden lies in the north, the basement under the stairs.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "rules/grid.h"

namespace tuft::house {

enum class Side : uint8_t { N, S, E, W };  // of a room

struct Piece {
    enum class Layer : uint8_t { object, floor, wall };  // stands, lies flat, hangs on the room's north wall

    std::string id;             // "lounge.rug", "sunroom.plant2"
    std::string_view kind;
    int x = 0, y = 0, w = 1, h = 1;
    Layer layer = Layer::object;
    bool is_solid = true;       // nobody walks through it
    bool is_drawn_low = false;  // it mustn't hide what is behind it: a wall, or a door beside it

    bool covers(Cell c) const { return c.x >= x && c.y >= y && c.x < x + w && c.y < y + h; }
};

struct Door {
    enum class Kind : uint8_t { door, back, stairs };  // back: from the kitchen to the garden

    std::string id;                   // "d3"
    Kind kind = Kind::door;
    std::string_view room_a, room_b;  // its rooms
    Cell cell_a, cell_b;              // the cells on either side; for the stairs the same one
};

struct Window {
    std::string id;           // "w3"
    std::string_view room;
    Side wall = Side::N;
    int x = 0, y = 0, length = 1;  // its western or northern end, inside the room
    bool is_high = false, is_big = false;

    std::vector<Cell> cells() const;
};

struct Room {
    std::string_view id;       // its type: "kitchen". There is at most one of each
    std::string_view name;
    int level = 0;             // -1: the basement
    int x = 0, y = 0, w = 0, h = 0;
    bool is_outdoor = false;
    int furnishing = 0;        // which of the type's ways to be furnished,
    bool is_mirrored = false;  // and whether from east to west
    int tint = 0;              // 0 to 3
    std::vector<size_t> doors, windows;  // in the plan's lists
    std::vector<Piece> furniture;
    std::vector<Cell> door_cells;

    bool contains(Cell c) const { return c.x >= x && c.y >= y && c.x < x + w && c.y < y + h; }
    bool is_blocked(Cell c) const;                             // by something solid
    Cell free_middle_cell() const;                             // where one can stand
    std::optional<Cell> cell_in_front_of(const Piece&) const;  // where one stands to use it: before it, as near to its middle as can be
};

// A place where a mini-game begins.
struct Hotspot {
    std::string id;         // the game, with its mode where it has two places
    std::string_view game, mode;
    std::string_view room;
    int level = 0;
    Cell cell;              // where the Fip goes
    std::string piece_id;   // the piece it belongs to,
    std::string window_id;  // or the window
    std::string_view gate;  // what tells when it is open: the game, or the gate of its mode
};

struct HousePlan {
    uint32_t seed = 0;
    int width = 0, height = 0;
    std::vector<Room> rooms;  // garden, hall, left rooms, right rooms, basement
    std::vector<Door> doors;
    std::vector<Window> windows;
    std::vector<Hotspot> hotspots;
    Cell front_door, den_door;  // in the hall; the second is the cat flap to the den

    const Room* room(std::string_view id) const;
    const Room* room_at(Cell cell, int level) const;
};

inline constexpr int CELL_SIZE = 48;            // units a cell
inline constexpr double WALL_THICKNESS = 10;    // walls stand on the edges of cells
inline constexpr double WALL_FACE_HEIGHT = 24;  // how much of a room's north wall one sees, down to the floor
constexpr Vec2 middle_of(Vec2 cell) { return {(cell.x + 0.5) * CELL_SIZE, (cell.y + 0.5) * CELL_SIZE}; }
constexpr Vec2 middle_of(Cell cell) { return middle_of(Vec2{double(cell.x), double(cell.y)}); }

HousePlan make_plan(uint32_t seed);

}  // namespace tuft::house
