// Diz Ize: each level through a whole game of the built-in player.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_diz_ize;

static const LevelSheets LEVELS{"diz_ize", GAME_diz_ize, 2.8, 5};

}  // namespace tuft
