// The names and modes of the mini-games, and the conditions under which the house opens them. The table itself is in
// game_table.h.
#pragma once
#include <span>
#include <string>
#include <string_view>

namespace tuft {

// One of several ways to play a game. Each has its own place in the house.
struct GameMode {
    std::string_view id, name, blurb;
    std::string_view gate;  // condition that opens this mode: the label of a row in rules/world/gates.cpp
};

struct GameInfo {
    std::string_view id, name, blurb;
    std::string_view gate;                 // condition that opens the game: the label of a row in rules/world/gates.cpp
    std::string_view short_name = {};      // another name by which availability_at() finds the game, such as "mice"
    std::span<const GameMode> modes = {};  // if a game has modes, its `gate` is empty and each mode has its own
    bool opens_with_spring = false;        // whether the game is also open if the player owns the feather spring, a toy
    bool passes_gate_mode = false;         // whether the house starts the game in the mode that its gate chooses

    // The game's mode without the human, and the blurb to show in that mode. Empty for most games.
    struct {
        std::string_view mode, blurb;
    } solo = {};
};

// Return all games, or their ids, in the order of the table.
std::span<const GameInfo> all_games();
std::span<const std::string_view> all_game_ids();

const GameInfo* find_game_info(std::string_view id);  // null for an unknown id

// Returns `game` with the name and blurb that it has in a mode. An unknown mode changes nothing.
GameInfo in_mode(GameInfo game, std::string_view mode);

// Returns the game's name. For an unknown id, makes a name from the id: "new_game" becomes "New game".
std::string game_name(std::string_view id);

}  // namespace tuft
