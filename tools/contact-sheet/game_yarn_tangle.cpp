// Daru Zadede: each level through a whole game of the built-in player, strands that come free, the Fip and its ball, and the openings.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_yarn_tangle;

static const LevelSheets LEVELS{"yarn_tangle", GAME_yarn_tangle, 1.1, 3};

}  // namespace tuft
