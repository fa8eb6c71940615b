// What a mini-game tells of itself, for the table that the build makes from the folders. All that belongs to one game stands in a namespace
// of its own (tuft::drip), so that every game can have its LEVELS and SOUNDS; only its entry stands in tuft: see game_entry in game.h.
#pragma once
#include <memory>
#include <string_view>

#include "sound/sound_table.h"

namespace tuft {

class Game;
struct GameOptions;

struct GameEntry {
    std::string_view id;          // its folder; what saves and page parameters call it
    std::string_view title = {};  // over its list of levels, where that is called otherwise than the game (rules/game_table.h)
    const SoundTable* sounds = nullptr;  // what its sound names stand for; a name that isn't in it is one of the engine's own effects
    std::string_view page = "play";      // the one that plays it
    int level_count = 6;
    // The name of a level, from 0. Some games name them differently in each mode.
    std::string_view (*level_name)(int level, std::string_view mode) = nullptr;
    // Makes the running game: a control that fills whatever it is added to.
    std::unique_ptr<Game> (*start)(const GameOptions& options) = nullptr;
};

extern const GameEntry* const GAME_ENTRIES[];  // sorted by id; ends with a null

}  // namespace tuft
