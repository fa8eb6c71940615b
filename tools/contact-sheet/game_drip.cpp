// Pictures of each level of the game "drip", for comparing them before and after a change.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_drip;

namespace {

const auto LEVELS = level_sheets({.name = "drip", .game = GAME_drip, .interval = 1, .rows = 5});

}  // namespace

}  // namespace tuft
