// Zorada, where the human hoovers: each level through a game of the built-in player, and its moments one by one.
#include "filmstrip.h"
#include "games/hoover/dodge/rules.h"

namespace tuft {

extern const GameEntry GAME_hoover;

static const LevelSheets LEVELS{"hoover-dodge", GAME_hoover, 1.5, 2, "dodge"};

static const Sheet ROOM{"hoover-room", 1600, 900, [](Ctx& c) {
    filmstrip(c, GAME_hoover, {.options = {.level = 1, .hosted = true}, .count = 1, .columns = 1, .shown = 490});
}};

}  // namespace tuft
