// What a mini-game tells of itself, for the table that the build makes.
#pragma once
#include <string_view>

namespace tuft {

struct GameEntry {
    std::string_view id;
};

extern const GameEntry* const GAME_TABLE[];  // sorted by id; ends with a null

}  // namespace tuft
