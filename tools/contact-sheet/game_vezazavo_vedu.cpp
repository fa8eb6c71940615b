// Vezazavo Vedu: each level through a whole game of the built-in player.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_vezazavo_vedu;

static const LevelSheets LEVELS{"vezazavo_vedu", GAME_vezazavo_vedu, 0.9, 3};

}  // namespace tuft
