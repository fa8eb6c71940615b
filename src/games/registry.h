// Finds and starts mini-games by id. The build lists every folder in src/games in GAME_ENTRIES (games/common/game_entry.h).
#pragma once
#include <memory>
#include <string_view>

#include "games/common/game.h"
#include "games/common/game_entry.h"
#include "rules/save.h"

namespace tuft {

// Returns nullptr if there is no game with this id.
const GameEntry* find_game(std::string_view id);

// Makes find_game() find a game that has no folder in src/games. For tests. The entry isn't copied, so it has to outlive
// all searches.
void add_game(const GameEntry& entry);

// Starts a level and adds it to `host`. The Fip and the human look as in `save`. Unless `options` already has an
// `on_sound`, the game's sounds are played. `on_done` is called at most once, with all numbers of the result clamped to
// their limits.
Game& start_game(const GameEntry& entry, Control& host, const Save& save, GameOptions options);
// Starts the game with this id. If there is no such game, writes that to the log and returns nullptr.
Game* start_game(std::string_view id, Control& host, const Save& save, GameOptions options);

}  // namespace tuft
