// The names and modes of the mini-games, and when the house opens them. The table itself is in game_table.h.
#pragma once
#include <span>
#include <string>
#include <string_view>

namespace tuft {

// One of the ways to play a game that the player can choose between in the house.
struct GameMode {
    std::string_view id, name, blurb;
    std::string_view gate;  // when the house opens this mode: the label of a row in rules/world/gates.cpp
};

struct GameInfo {
    std::string_view id, name, blurb;
    std::string_view gate;                // when the house opens the game: the label of a row in rules/world/gates.cpp
    std::string_view gate_alias = {};     // another id for the game that gate_at() accepts
    std::span<const GameMode> modes = {};  // if there are any, `gate` is empty: each mode has its own
    bool opens_with_spring = false;       // owning the feather spring opens the game, too
    bool passes_gate_mode = false;        // the house starts the game in the mode that its gate names

    // The game's mode without the human, and the blurb to show in that mode.
    struct {
        std::string_view mode, blurb;
    } solo = {};
};

// All games, and their ids, in the order of the wishes and the fridge note.
std::span<const GameInfo> all_games();
std::span<const std::string_view> all_game_ids();

const GameInfo* find_game_info(std::string_view id);  // null for an unknown id

// Returns `game` with the name and blurb that it has in a mode. An unknown mode changes nothing.
GameInfo in_mode(GameInfo game, std::string_view mode);

// Returns the game's name. For an unknown id, makes a name from the id: "new_game" becomes "New game".
std::string game_name(std::string_view id);

}  // namespace tuft
