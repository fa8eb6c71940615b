// The plan of the human's house: its rooms with their doors, windows and furniture, and the places where mini-games
// begin. It is made from a seed. The same seed gives the same house on every machine.
//
//     const HousePlan plan = make_plan(save.house.seed);
//     for (const Room& room : plan.rooms) …
//
// Both floors share one grid of cells, in which x grows to the east and y to the south. East is right and south is down
// on the screen. Level 0 is the ground floor with the garden, level −1 the basement.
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

enum class Side : uint8_t { N, S, E, W };

// A piece of furniture, or another thing that belongs to a room.
struct Piece {
    // Objects stand on the floor. Things in the layer `floor` are flat, such as rugs. Things in the layer `wall` hang
    // on the room's north wall.
    enum class Layer : uint8_t { object, floor, wall };

    std::string id;             // "lounge.rug"; a second one in the same room has a number: "sunroom.plant2"
    std::string_view kind;      // "rug"
    int x = 0, y = 0, w = 1, h = 1;  // the cells that the piece covers
    Layer layer = Layer::object;
    bool is_solid = true;       // whether the piece blocks the way
    // Whether the piece is drawn less high than usual for its kind, so that the wall or door behind it stays visible.
    bool has_reduced_height = false;

    bool covers(Cell c) const { return c.x >= x && c.y >= y && c.x < x + w && c.y < y + h; }
};

struct Door {
    enum class Kind : uint8_t {
        door,
        back,    // from the kitchen to the garden
        stairs,  // from the hall to the basement
    };

    std::string id;                   // "d3"
    Kind kind = Kind::door;
    std::string_view room_a, room_b;  // ids of the rooms that the door connects
    Cell cell_a, cell_b;              // the cells next to the door, in room_a and room_b; the same one for stairs
};

struct Window {
    std::string id;             // "w3"
    std::string_view room;      // id of the room that the window belongs to
    Side wall = Side::N;
    int x = 0, y = 0;           // the cell in front of the window's western or northern end
    int length = 1;             // in cells

    std::vector<Cell> cells() const;  // returns the room's cells along the window
};

struct Room {
    std::string_view id;        // the room's type, such as "kitchen"; a house has at most one room of each type
    std::string_view name;      // the name that the player sees
    int level = 0;              // 0: ground floor, −1: basement
    int x = 0, y = 0, w = 0, h = 0;  // the cells that the room covers
    bool is_outdoor = false;    // whether the room is the garden
    int furnishing = 0;         // index into RoomType::furnishings (tables.h) of the room's type
    bool is_mirrored = false;   // whether the furniture is placed with east and west swapped
    int tint = 0;               // index of the room's colour scheme, 0 to 3
    std::vector<size_t> doors, windows;  // indices into the plan's lists
    std::vector<Piece> furniture;
    std::vector<Cell> door_cells;  // the cells at the room's doors; in the hall also at the front door and the cat flap

    bool contains(Cell c) const { return c.x >= x && c.y >= y && c.x < x + w && c.y < y + h; }
    bool is_blocked(Cell c) const;  // returns whether a solid piece covers the cell
    Cell free_middle_cell() const;  // returns the cell nearest to the room's middle that isn't blocked
    // Returns the cell from which a piece is used: the southernmost free cell beside the piece, as near to its middle
    // as possible. Returns nullopt if all cells beside the piece are blocked.
    std::optional<Cell> cell_in_front_of(const Piece& piece) const;
};

// A place where a mini-game begins. It belongs either to a piece of furniture or to a window.
struct Hotspot {
    std::string id;             // the game's id; if the game has several places, followed by the mode: "hoover_dodge"
    std::string_view game;      // the game's id
    std::string_view mode;      // the mode in which the game begins here; empty for most games
    std::string_view room;      // the room's id
    int level = 0;
    Cell cell;                  // the Fip starts the game on this cell, or beside the cell if furniture blocks it
    std::string piece_id;       // empty if the hotspot belongs to a window
    std::string window_id;      // empty if the hotspot belongs to a piece of furniture
    // The id of the rule that says when the game is open. Pass it to availability_in_room().
    std::string_view opening_rule;
};

struct HousePlan {
    uint32_t seed = 0;
    int width = 0, height = 0;  // size of the whole grid, in cells
    std::vector<Room> rooms;    // garden, hall, the rooms west of the hall, those east of it, basement
    std::vector<Door> doors;    // all doors except the front door and the cat flap
    std::vector<Window> windows;
    std::vector<Hotspot> hotspots;
    Cell front_door;            // the cell in the hall in front of the front door
    Cell den_door;              // the cell in the hall in front of the cat flap, which leads to the den

    const Room* room(std::string_view id) const;         // nullptr if the house has no such room
    const Room* room_at(Cell cell, int level) const;     // nullptr if there is no room
};

// These sizes are in units of the house.
inline constexpr int CELL_SIZE = 48;
inline constexpr double WALL_THICKNESS = 10;    // a wall's middle is on the edge between two cells
inline constexpr double WALL_FACE_HEIGHT = 24;  // the visible height of a room's north wall above the floor

// Returns the middle of a cell, in units of the house. A Vec2 can also be a place between two cells.
constexpr Vec2 middle_of(Vec2 cell) { return {(cell.x + 0.5) * CELL_SIZE, (cell.y + 0.5) * CELL_SIZE}; }
constexpr Vec2 middle_of(Cell cell) { return middle_of(Vec2{double(cell.x), double(cell.y)}); }

HousePlan make_plan(uint32_t seed);

}  // namespace tuft::house
