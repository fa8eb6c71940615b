// The mini-games as the world knows them: what they are called, and what opens them in the house. Their rows stand in game_table.h.
#pragma once
#include <span>
#include <string>
#include <string_view>

namespace tuft {

struct GameMode {
    std::string_view id, name, blurb;
    std::string_view gate;  // each mode has its own place in the house, and its own moment
};

struct GameInfo {
    std::string_view id, name, blurb;
    std::string_view gate;                 // when the house opens it: a row of rules/world/gates.cpp
    std::string_view alias = {};           // another name by which one can ask for its gate
    std::span<const GameMode> modes = {};  // in place of a gate: those that can be chosen in the house
    bool den_toy = false;                  // opens for the owner of the feather spring, too
    bool passes_gate_mode = false;         // the house passes the gate's mode on to the game
    struct {
        std::string_view mode, blurb;
    } alone = {};                          // told in place of the blurb in the mode that does without the human
};

// All of them, in the order of the wishes and the fridge note; and their ids alone.
std::span<const GameInfo> all_games();
std::span<const std::string_view> all_game_ids();

const GameInfo* find_game_info(std::string_view id);  // null where there is none
GameInfo in_mode(GameInfo game, std::string_view mode);  // called and told as it is in this mode, if it has any such
// For an unknown id a name made from it: "new_game" is called "New game".
std::string game_name(std::string_view id);

}  // namespace tuft
