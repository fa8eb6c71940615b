// Vorarez Izazezez: each level through a whole game of the built-in player, the pages of the opening, how a human of each look falls asleep, and what
// the Fip does then.
#include "filmstrip.h"
#include "games/bedtime_biscuits/rules.h"

namespace tuft {

extern const GameEntry GAME_bedtime_biscuits;

static const LevelSheets LEVELS{"bedtime_biscuits", GAME_bedtime_biscuits, 1.9, 3};

static const Sheet LESSONS{"bedtime_biscuits-lessons", 6 * 258 + 8, 3 * 212 + 8, [](Ctx& c) {
    for (int level = 0; level < 6; level++) {
        const auto kept = c.scoped_save();
        c.translate(258 * level, 0);
        filmstrip(c, GAME_bedtime_biscuits, {.options = {.level_index = level, .hosted = true}, .from = 0.9, .every = 0.65, .count = 3, .columns = 1,
                                             .part = {60, 330, 420, 340}, .shown = 250});
    }
}};

static const Sheet KNEADING{"bedtime_biscuits-kneads", 8 * 258 + 8, 3 * 270 + 8, [](Ctx& c) {
    for (const auto& [row, level, from] : {std::tuple{0, 0, 7.6}, {1, 5, 7.6}, {2, 2, 20.4}}) {
        const auto kept = c.scoped_save();
        c.translate(0, 270 * row);
        filmstrip(c, GAME_bedtime_biscuits, {.options = {.level_index = level, .hosted = true, .demo = true}, .from = from, .every = row == 2 ? 0.25 : 0.1,
                                             .count = 8, .columns = 8, .part = {60, 325, 420, 440}, .shown = 250});
    }
}};

static const Sheet DROWSY{"bedtime_biscuits-faces", 8 * 208 + 8, 7 * 288 + 8, [](Ctx& c) {
    for (int style = 0; style < 7; style++) {
        const auto kept = c.scoped_save();
        c.translate(0, 288 * style);
        FipLook fip;
        fip.base_colour = (style + 8) % 10;
        fip.build = Build(style % 3);
        filmstrip(c, GAME_bedtime_biscuits, {.options = {.level_index = 0, .fip_look = fip, .human_look = human_with(style), .hosted = true, .demo = true},
                                             .from = 3.2, .every = 4.1, .count = 8, .columns = 8, .part = {100, 270, 340, 476}, .shown = 200});
    }
}};

static const Sheet END{"bedtime_biscuits-end", 8 * 258 + 8, 2 * 460 + 8, [](Ctx& c) {
    const auto sleep = [](Game& game, double t) {
        if (t < 0.01) game.rules().win_now();
    };
    filmstrip(c, GAME_bedtime_biscuits, {.options = {.level_index = 0, .hosted = true}, .from = 0.5, .every = 0.3, .count = 16, .columns = 8, .shown = 250,
                                         .act = sleep});
}};

}  // namespace tuft
