// Diri: each level through a whole game of the built-in player, and the moments that matter.
#include "filmstrip.h"
#include "sheet.h"

namespace tuft {

extern const GameEntry GAME_drip;

static Sheet level_sheet(int level) {
    return Sheet("drip-" + std::to_string(level + 1), 8 * 248 + 8, 5 * 435 + 8, [level](Ctx& c) {
        filmstrip(c, GAME_drip, {.options = {.level = level, .hosted = true, .demo = true}, .from = 0.6, .count = 40, .columns = 8, .shown = 240});
    });
}
static const Sheet LEVELS[] = {level_sheet(0), level_sheet(1), level_sheet(2), level_sheet(3), level_sheet(4), level_sheet(5)};

}  // namespace tuft
