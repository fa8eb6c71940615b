// The game "drip": the built-in player plays each level from start to end.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_drip;

static const LevelSheets LEVELS{"drip", GAME_drip, 1, 5};

}  // namespace tuft
