// Sheets of Rizeziva Viz: each level, played by the built-in player in both modes, a row as it is typed, and the closing
// scene.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_rizeziva_viz;

static const LevelSheets LEVELS{"rizeziva_viz", GAME_rizeziva_viz, 2.6, 3};
static const LevelSheets SOLO_LEVELS{"rizeziva_viz-solo", GAME_rizeziva_viz, 2.6, 2, "solo"};

static const Sheet ROW{"rizeziva_viz-row", 6 * 328 + 8, 4 * 470 + 8, [](Ctx& c) {
    filmstrip(c, GAME_rizeziva_viz, {.options = {.level_index = 3, .hosted = true, .demo = true},
                                     .from = 5.95, .every = 0.075, .count = 24, .columns = 6,
                                     .part = {0, 180, 540, 780}, .shown = 320});
}};
static const Sheet END{"rizeziva_viz-end", 6 * 328 + 8, 2 * 470 + 8, [](Ctx& c) {
    const auto win = [](Game& game, double t) {
        if (t == 0) game.rules().win_now();
    };
    filmstrip(c, GAME_rizeziva_viz, {.options = {.level_index = 3, .hosted = true}, .from = 0.1, .every = 0.25,
                                     .count = 12, .columns = 6, .part = {0, 180, 540, 780}, .shown = 320, .act = win});
}};

}  // namespace tuft
