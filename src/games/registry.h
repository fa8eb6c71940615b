// The mini-games that are built in. Their table is made by the build; the den's world knows them by id only.
#pragma once
#include <memory>
#include <string_view>

#include "games/common/game.h"
#include "games/common/game_entry.h"
#include "rules/save.h"

namespace tuft {

const GameEntry* find_game(std::string_view id);  // null where there is none

// Adds a game that has no folder, for tests. The entry must stay.
void add_game(const GameEntry& entry);

// Starts a level on a host control, with the looks of the save and the game's own sounds. `on_done` is told once, with a result whose
// numbers are within their limits. Null where there is no such game; the log says so.
Game* start_game(std::string_view id, Control& host, const Save& save, GameOptions options);
// The same for a game that a page brings along.
Game& start_game(const GameEntry& entry, Control& host, const Save& save, GameOptions options);

}  // namespace tuft
