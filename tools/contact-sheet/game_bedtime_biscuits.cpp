// The game "bedtime_biscuits": whole levels, the opening pages, kneading, falling asleep, and the closing scene.
#include "filmstrip.h"
#include "games/bedtime_biscuits/rules.h"

namespace tuft {

extern const GameEntry GAME_bedtime_biscuits;

static const LevelSheets LEVELS{"bedtime_biscuits", GAME_bedtime_biscuits, 1.9, 3};

// The opening page of each level, in a column of three pictures.
static const Sheet LESSONS{"bedtime_biscuits-lessons", 6 * 258 + 8, 3 * 212 + 8, [](Ctx& c) {
    for (int level = 0; level < 6; level++) {
        const auto kept = c.scoped_save();
        c.translate(258 * level, 0);
        filmstrip(c, GAME_bedtime_biscuits, {.options = {.level_index = level, .hosted = true},
                                             .from = 0.9,
                                             .every = 0.65,
                                             .count = 3,
                                             .columns = 1,
                                             .part = {60, 330, 420, 340},
                                             .shown = 250});
    }
}};

// Three rows: single kneads, double kneads, and the human rolling over.
static const Sheet KNEADING{"bedtime_biscuits-kneads", 8 * 258 + 8, 3 * 270 + 8, [](Ctx& c) {
    struct Row {
        int level;
        double from, every;  // seconds
    };
    constexpr Row ROWS[] = {{0, 7.6, 0.1}, {5, 7.6, 0.1}, {2, 20.4, 0.25}};
    for (int i = 0; i < 3; i++) {
        const auto kept = c.scoped_save();
        c.translate(0, 270 * i);
        filmstrip(c, GAME_bedtime_biscuits, {.options = {.level_index = ROWS[i].level, .hosted = true, .demo = true},
                                             .from = ROWS[i].from,
                                             .every = ROWS[i].every,
                                             .count = 8,
                                             .columns = 8,
                                             .part = {60, 325, 420, 440},
                                             .shown = 250});
    }
}};

// A row for each of seven humans, who become drowsy during the first level. Each has a different Fip.
static const Sheet DROWSY_HUMANS{"bedtime_biscuits-faces", 8 * 208 + 8, 7 * 288 + 8, [](Ctx& c) {
    for (int style = 0; style < 7; style++) {
        const auto kept = c.scoped_save();
        c.translate(0, 288 * style);
        FipLook fip;
        fip.base_colour = (style + 8) % 10;
        fip.build = Build(style % 3);
        const GameOptions options = {
            .level_index = 0, .fip_look = fip, .human_look = human_with(style), .hosted = true, .demo = true};
        filmstrip(c, GAME_bedtime_biscuits, {.options = options,
                                             .from = 3.2,
                                             .every = 4.1,
                                             .count = 8,
                                             .columns = 8,
                                             .part = {100, 270, 340, 476},
                                             .shown = 200});
    }
}};

static const Sheet END{"bedtime_biscuits-end", 8 * 258 + 8, 2 * 460 + 8, [](Ctx& c) {
    const auto end_at_once = [](Game& game, double t) {
        if (t < 0.01) game.rules().win_now();
    };
    filmstrip(c, GAME_bedtime_biscuits, {.options = {.level_index = 0, .hosted = true},
                                         .from = 0.5,
                                         .every = 0.3,
                                         .count = 16,
                                         .columns = 8,
                                         .shown = 250,
                                         .act = end_at_once});
}};

}  // namespace tuft
