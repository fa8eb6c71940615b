// Where one can walk in the house. The Fip keeps to rooms that are open, its human goes everywhere; walls part cells, doors join them.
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
    const HouseDecor decor;  // of its rooms; it keeps nobody from anywhere

    const Room* room_at(Cell cell, int level) const { return plan.room_at(cell, level); }
    // A room is open once one of its games can be played somewhere in the game's life; the hall always is.
    bool is_open(const Room& room) const;
    void open_all_rooms(bool on);  // for an outside driver: every room, or as the rules say
    bool is_walkable(Cell cell, int level, Walker who = Walker::fip) const;
    // The shortest way to the nearest of the goals, with both ends, and round what and who stands about unless that is far; empty where there is none.
    std::vector<Cell> find_path(int level, Cell from, std::span<const Cell> goals, Walker who = Walker::fip, std::optional<HouseCell> other = {}) const;

    // From where the Fip reaches a piece, or the place of a game.
    std::vector<Cell> free_cells_beside(const Room& room, const Piece& piece) const;
    std::vector<Cell> use_cells(const Hotspot& spot) const;
    const Piece* piece_of(const Hotspot& spot) const;        // none for one at a window
    const Piece* piece_at(Cell cell, int level) const;       // what stands or hangs there before what lies there
    const Hotspot* find_hotspot(std::string_view id) const;  // by its id, or by its game
    const Hotspot* hotspot_at(Cell cell, int level) const;   // on that cell, or on the piece that covers it
    Cell stairs() const { return stairs_; }                  // the same cell on both floors

private:
    bool has_clutter(Cell cell, int level) const;  // by a plant, a lamp or whatever else stands about
    bool can_step(int level, Cell a, Cell b, Walker who) const;
    std::vector<bool> open_;  // for each room of the plan
    Cell stairs_;
};

}  // namespace tuft::house
