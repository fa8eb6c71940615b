// Saves the results of mini-games and counts their stars.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "rules/game_result.h"
#include "rules/save.h"

namespace tuft {

inline constexpr int MAX_LEVEL = 99;  // the highest level, counted from 0, whose stars are saved

// Returns the stars of one game: the best result of each level, added up.
double game_stars(const Save& save, std::string_view id);
// Returns the stars of all games, including those that very old versions saved elsewhere.
double stars_total(const Save& save);
// Returns how many levels, over all games, have at least one star.
int starred_levels(const Save& save);

// Returns the result with its numbers clamped to what a game can bring: up to 3 stars and a million biscuits.
// save_game_result() clamps them in the same way.
GameResult clamped_result(GameResult reported);

// The changes that a finished level made to the save. `previous_best` and `best` are the level's stars before and after
// it; both are 0 for a level above MAX_LEVEL.
struct SavedResult {
    int stars = 0;
    int biscuits = 0;
    std::vector<ThingId> items;  // found things that the player now owns
    int previous_best = 0, best = 0;
    bool new_best = false;
    int plays = 0;               // how often the game has been played, including this time
    bool quit = false;
};
// Adds the result of a level, counted from 0, to the save: stars, biscuits and found things. Unknown things are
// ignored.
SavedResult save_game_result(Save& save, std::string_view id, int level, const GameResult& reported);

}  // namespace tuft
