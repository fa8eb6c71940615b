// Zuvod: each level through a whole game of the built-in player.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_sneak;

static const LevelSheets LEVELS{"sneak", GAME_sneak, 1.5, 3};

}  // namespace tuft
