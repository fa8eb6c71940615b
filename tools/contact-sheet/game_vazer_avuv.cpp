// Vazer Avuv: each level through a game of the built-in player, and the hunt from moment to moment.
#include "filmstrip.h"
#include "games/vazer_avuv/rules.h"

namespace tuft {

extern const GameEntry GAME_vazer_avuv;

using vazer_avuv::HuntRun;
using vazer_avuv::MouseKind;

static const LevelSheets LEVELS{"vazer_avuv", GAME_vazer_avuv, 2.2, 3};

}  // namespace tuft
