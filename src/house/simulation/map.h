// The map of the house: its plan and decoration, and the paths that the Fip and its human can take. The Fip can only
// enter open rooms. Its human can enter all rooms.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "house/simulation/decor.h"

namespace tuft::house {

struct HouseCell {
    Cell cell;
    int level = 0;
    bool operator==(const HouseCell&) const = default;
};

enum class Walker : uint8_t { fip, human };

class HouseMap {
public:
    explicit HouseMap(uint32_t seed, DecorLevel decor_level = DecorLevel::lived_in);

    const HousePlan plan;
    const HouseDecor decor;  // includes the clutter on the floor; find_path() leads around it if possible

    // ---- rooms
    const Room* room_at(Cell cell, int level) const { return plan.room_at(cell, level); }  // nullptr if there is none
    // Returns whether the Fip can enter the room. Usually, only the hall and the rooms with mini-games are open.
    bool is_open(const Room& room) const;
    void open_usual_rooms();  // opens the hall and the rooms with mini-games to the Fip, and closes all others
    void open_all_rooms();    // opens all rooms to the Fip, for programs that drive the game

    // ---- walking
    Cell stairs() const { return stairs_; }  // the stairs are in the same cell on both floors
    // Returns whether the cell is in a room that the walker can enter, and not blocked by furniture.
    bool is_walkable(Cell cell, int level, Walker who = Walker::fip) const;
    // Returns the shortest path from a cell to the nearest goal, including both of these cells. Returns an empty path
    // if no goal can be reached. The path leads around clutter and around `other`, the cell where the other walker
    // is, unless that would be a long detour.
    std::vector<Cell> find_path(int level, Cell from, std::span<const Cell> goals, Walker who = Walker::fip,
                                std::optional<HouseCell> other = {}) const;
    // Returns the cells beside a piece of furniture on which the Fip can stand.
    std::vector<Cell> free_cells_beside(const Room& room, const Piece& piece) const;

    // ---- furniture and games
    // Returns the piece in a cell that stands on the floor or hangs on the wall. If there is none, returns a flat
    // piece, such as a rug. Returns nullptr if the cell is empty.
    const Piece* piece_at(Cell cell, int level) const;
    const Piece* piece_of(const Hotspot& spot) const;         // nullptr if the game begins at a window
    std::vector<Cell> use_cells(const Hotspot& spot) const;   // the cells on which the Fip can stand to begin the game
    // Returns the hotspot with this id, or else the first one of the game with this id. Returns nullptr if the id is
    // unknown.
    const Hotspot* find_hotspot(std::string_view id) const;
    // Returns the game that begins on the cell, or at the piece that covers it; nullptr if there is none.
    const Hotspot* hotspot_at(Cell cell, int level) const;

private:
    bool has_clutter(Cell cell, int level) const;
    bool can_step(int level, Cell from, Cell to, Walker who) const;
    template <class IsAvoided>
    std::vector<Cell> shortest_path(int level, Cell from, std::span<const Cell> goals, Walker who,
                                    const IsAvoided& is_avoided) const;

    std::vector<bool> open_;  // for each room of the plan: whether the Fip can enter it
    Cell stairs_;
};

}  // namespace tuft::house
