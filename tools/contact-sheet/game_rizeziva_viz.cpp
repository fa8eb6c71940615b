// Pictures of the game "rizeziva_viz", in which the Fip types on the human's keyboard. They are for comparing the game
// before and after a change, and show each level in both modes, the Fip typing, and the closing scene.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_rizeziva_viz;

namespace {

const auto LEVELS = level_sheets({.name = "rizeziva_viz", .game = GAME_rizeziva_viz, .interval = 2.6, .rows = 3});
const auto SOLO_LEVELS = level_sheets(
    {.name = "rizeziva_viz-solo", .game = GAME_rizeziva_viz, .interval = 2.6, .rows = 2, .mode = "solo"});

constexpr Rect DESK = {0, 180, 540, 780};  // the view without the HUD at its top

// The game has shown a sequence of keys by lighting them up, and now the built-in player types them.
const Sheet TYPING = film_sheet(
    {.name = "rizeziva_viz-row", .game = GAME_rizeziva_viz, .columns = 6, .rows = 4, .picture_width = 320,
     .row_height = 470},
    {.options = {.level_index = 3, .hosted = true, .demo = true},
     .first_picture_at = 5.95,
     .interval = 0.075,
     .part = DESK});

void win_at_once(Game& game, double t) {
    if (t == 0) game.rules().win_now();
}
const Sheet END = film_sheet(
    {.name = "rizeziva_viz-end", .game = GAME_rizeziva_viz, .columns = 6, .rows = 2, .picture_width = 320,
     .row_height = 470},
    {.options = {.level_index = 3, .hosted = true},
     .first_picture_at = 0.1,
     .interval = 0.25,
     .part = DESK,
     .play = win_at_once});

}  // namespace

}  // namespace tuft
