// Recording what was won, and counting stars.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "rules/game_result.h"
#include "rules/save.h"

namespace tuft {

inline constexpr int MAX_LEVEL = 99;  // the highest level index that is recorded

// All stars of one game, and of all games together.
double game_stars(const Save& save, std::string_view id);
double stars_total(const Save& save);
// Levels of all games that have a star.
int starred_levels(const Save& save);

// The result with every number within its limits. All results go through it.
GameResult clamped_result(GameResult reported);

struct SavedResult {
    int stars = 0;
    int biscuits = 0;
    std::vector<ThingId> items;       // what was found and kept
    int previous_best = 0, best = 0;  // the level's best before and now
    bool new_best = false;
    int plays = 0;                    // of this game, so far
    bool quit = false;
};
// Adds a finished level to the save: stars, biscuits and found things. Of a level beyond MAX_LEVEL the stars aren't kept.
SavedResult save_game_result(Save& save, std::string_view id, int level, const GameResult& result);

}  // namespace tuft
