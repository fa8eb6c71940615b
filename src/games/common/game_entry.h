// How the rest of the program finds and starts a mini-game. Each game defines one GameEntry, and the build lists them
// all in GAME_ENTRIES.
//
// Everything else in a game has a namespace of its own, such as tuft::drip, so that each game can have its own LEVELS
// and SOUNDS. game_entry() in game.h makes the entry of a simple game.
#pragma once
#include <memory>
#include <string_view>

#include "sound/sound_table.h"

namespace tuft {

class Game;
struct GameOptions;

struct GameEntry {
    std::string_view id;                 // name of the game's folder, also used in saves and page parameters
    std::string_view title = {};         // heading of the level list; if empty, the name in rules/game_table.h
    const SoundTable* sounds = nullptr;  // the game's own sounds, by name; names that aren't in it are shared sounds
    std::string_view page = "play";      // the page that shows the game
    int level_count = 6;
    // Returns the name of a level, counted from 0. In some games, it depends on the mode.
    std::string_view (*level_name)(int level, std::string_view mode) = nullptr;
    // Starts the game. Returns it as a control that fills its parent.
    std::unique_ptr<Game> (*start)(const GameOptions& options) = nullptr;
};

extern const GameEntry* const GAME_ENTRIES[];  // sorted by id; the last one is a null pointer

}  // namespace tuft
