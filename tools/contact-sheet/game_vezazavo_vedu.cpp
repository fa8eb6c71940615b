// Contact sheets of the game "vezazavo_vedu": the built-in player in each level, the pages of the opening, and two
// racers that merge.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_vezazavo_vedu;

static const LevelSheets LEVELS{"vezazavo_vedu", GAME_vezazavo_vedu, 0.9, 3};

// One row for each lesson. The first level has two: in the second row, a touch turns the page.
static const Sheet LESSONS{"vezazavo_vedu-lessons", 8 * 208 + 8, 7 * 202 + 8, [](Ctx& c) {
    for (int row = 0; row < 7; row++) {
        const auto kept = c.scoped_save();
        c.translate(0, 202 * row);
        const auto turn_page = [=](Game& game, double t) {
            if (row != 1 || !at_moment(t, 0.4)) return;
            game.rules().touch(Run::TouchPhase::down, {.finger = 1, .at = {200, 400}});
        };
        filmstrip(c, GAME_vezazavo_vedu, {.options = {.level_index = std::max(0, row - 1), .hosted = true},
                                          .from = row == 1 ? 0.9 : 0.5, .every = 0.42, .count = 8, .columns = 8,
                                          .part = {60, 270, 420, 410}, .shown = 200, .act = turn_page});
    }
}};

static const Sheet MEETING{"vezazavo_vedu-meeting", 8 * 208 + 8, 3 * 238 + 8, [](Ctx& c) {
    filmstrip(c, GAME_vezazavo_vedu, {.options = {.level_index = 3, .hosted = true, .demo = true},
                                      .from = 5.4, .every = 0.075, .count = 24, .columns = 8,
                                      .part = {330, 90, 200, 230}, .shown = 200});
}};

}  // namespace tuft
