// What a mini-game reports when a level ends.
#pragma once
#include <string>
#include <vector>

namespace tuft {

struct GameResult {
    int stars = 0;                   // 0 to 3
    int biscuits = 0;
    std::vector<std::string> items = {};  // things of the den that were found
    bool quit = false;

    bool operator==(const GameResult&) const = default;
};

}  // namespace tuft
