// Diri: each level through a whole game of the built-in player.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_drip;

static const LevelSheets LEVELS{"drip", GAME_drip, 1, 5};

}  // namespace tuft
