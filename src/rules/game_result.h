// The result of one level of a mini-game, as the game reports it to the page that started it.
#pragma once
#include <string>
#include <vector>

namespace tuft {

struct GameResult {
    int stars = 0;                        // 0 to 3
    int biscuits = 0;
    std::vector<std::string> items = {};  // ids of things for the den that the Fip found in the level
    bool quit = false;                    // whether the player left before the end

    bool operator==(const GameResult&) const = default;
};

}  // namespace tuft
