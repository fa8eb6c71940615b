// How the rest of the program finds and starts a mini-game. Each game defines one GameEntry, and the build lists them
// all in GAME_ENTRIES.
//
// Everything else of a game is in a namespace of its own, such as tuft::drip, so that each game can have its own LEVELS
// and SOUNDS. game_entry() in game.h makes the entry of a simple game.
#pragma once
#include <memory>
#include <string_view>

#include "sound/sound_table.h"

namespace tuft {

class Game;
struct GameOptions;

struct GameEntry {
    std::string_view id;                 // name of its folder, also used in saves and page parameters
    std::string_view title = {};         // heading of its list of levels, if that isn't the name in rules/game_table.h
    const SoundTable* sounds = nullptr;  // the sounds behind its sound names; other names play the sounds of all games
    std::string_view page = "play";      // the page that shows the game
    int level_count = 6;
    // Returns the name of a level, from 0. Some games name their levels differently in each mode.
    std::string_view (*level_name)(int level, std::string_view mode) = nullptr;
    // Makes a running game: a control that fills its parent.
    std::unique_ptr<Game> (*start)(const GameOptions& options) = nullptr;
};

extern const GameEntry* const GAME_ENTRIES[];  // sorted by id; the last one is a null pointer

}  // namespace tuft
