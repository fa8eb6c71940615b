// Du R Uruz: the built-in player at its six levels, the pouring, the opening's pages, and what a player without a host sees.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_du_r_uruz;

static const LevelSheets LEVELS{"du_r_uruz", GAME_du_r_uruz, 1, 2};

static const Sheet POUR{"du_r_uruz-pour", 8 * 208 + 8, 4 * 188 + 8, [](Ctx& c) {
    for (const int level : {0, 4}) {
        const auto row = c.scope();
        c.translate(0, level / 4 * 376);
        const auto seat = [](Game& game, double t) {
            if (std::abs(t - 0.2) < 0.005) game.rules().win_now();
        };
        filmstrip(c, GAME_du_r_uruz, {.options = {.level = level, .hosted = true}, .from = 0.25, .every = 0.09, .count = 16, .columns = 8,
                                      .part = level ? Rect{80, 500, 300, 270} : Rect{130, 380, 200, 180}, .shown = 200, .act = seat});
    }
}};

static const Sheet LESSONS{"du_r_uruz-lessons", 8 * 208 + 8, 5 * 218 + 8, [](Ctx& c) {
    int row = 0;
    for (const auto& [level, page] : {std::pair(0, 0), {0, 1}, {1, 0}, {2, 0}, {4, 0}}) {
        const auto place = c.scope();
        c.translate(0, 218 * row++);
        const auto turn = [page = page](Game& game, double t) {
            if (page && std::abs(t - 0.5) < 0.005) game.rules().touch(Run::Finger::down, {1, {200, 500}});
        };
        filmstrip(c, GAME_du_r_uruz, {.options = {.level = level, .hosted = true}, .from = 0.8, .every = 0.42, .count = 8, .columns = 8, .part = {50, 230, 440, 460}, .shown = 200,
                                      .act = turn});
    }
}};

}  // namespace tuft
