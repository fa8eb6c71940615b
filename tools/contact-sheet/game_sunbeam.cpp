// Sheets of Ruzedor: the levels as the built-in player plays them, the Fip falling asleep, the pages of the opening, and
// the pause overlay of a game without a host.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_sunbeam;

static const LevelSheets LEVELS{"sunbeam", GAME_sunbeam, 0.9, 3};

static const Sheet NAP{"sunbeam-nap", 8 * 208 + 8, 5 * 178 + 8, [](Ctx& c) {
    filmstrip(c, GAME_sunbeam, {.options = {.hosted = true, .demo = true},
                                .from = 3.1, .every = 0.16, .count = 40, .columns = 8,
                                .part = {284, 580, 200, 170}, .shown = 200});
}};

static const Sheet LESSONS{"sunbeam-lessons", 8 * 208 + 8, 5 * 202 + 8, [](Ctx& c) {
    constexpr int LEVELS_WITH_LESSONS[] = {0, 1, 2, 3, 5};
    int row = 0;
    for (const int level : LEVELS_WITH_LESSONS) {
        const auto kept = c.scoped_save();
        c.translate(0, 202 * row++);
        filmstrip(c, GAME_sunbeam, {.options = {.level_index = level, .hosted = true},
                                    .from = 0.5, .every = 0.42, .count = 8, .columns = 8,
                                    .part = {60, 270, 420, 410}, .shown = 200});
    }
}};

static const Sheet ALONE{"sunbeam-alone", 4 * 308 + 8, 540 + 8, [](Ctx& c) {
    const auto open_pause_and_quit = [](Game& game, double t) {
        const auto tap = [&](Vec2 at) {
            game.rules().touch(Run::TouchPhase::down, {1, at});
            game.rules().touch(Run::TouchPhase::up, {1, at});
        };
        if (at_moment(t, 0.5)) tap({36, 36});  // the pause button
        if (at_moment(t, 1)) tap({270, 360});  // the overlay's quit button
    };
    filmstrip(c, GAME_sunbeam, {.options = {.level_index = 4},
                                .from = 0.2, .every = 0.5, .count = 4, .columns = 4, .act = open_pause_and_quit});
}};

}  // namespace tuft
