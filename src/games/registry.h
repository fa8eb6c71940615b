// The mini-games that are built in. Their table is made by the build; the den's world knows them by id only.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "games/frame/entry.h"
#include "games/frame/game.h"
#include "rules/save.h"

namespace tuft {

std::vector<std::string> game_ids();              // sorted
const GameEntry* find_game(std::string_view id);  // null where there is none
bool game_offered(std::string_view id);           // a player can open it: on the play page, or on a page of its own
// Those of BUILT_GAMES that are offered, in their order: only these are wished for and written about.
std::span<const std::string_view> offered_games();

// Adds a game that has no folder, for tests. The entry must stay.
void add_game(const GameEntry& entry);

// Starts a level on a host control, with the looks of the save and the game's own sounds. `on_done` is told once, with a result whose
// numbers are within their limits. Null where there is no such game; the log says so.
Game* start_game(std::string_view id, Control& host, const Save& save, GameOptions options);
// The same for a game that a page brings along.
Game& start_game(const GameEntry& entry, Control& host, const Save& save, GameOptions options);

}  // namespace tuft
