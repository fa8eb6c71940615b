#include "rules/results.h"

#include <algorithm>
#include <numeric>

namespace tuft {

static double sum(const std::vector<int>& stars) { return std::accumulate(stars.begin(), stars.end(), 0.0); }

double game_stars(const Save& save, std::string_view id) {
    if (id == "zovuz_edazo") {
        double stars = 0;
        for (const auto& [level, best] : save.stars) stars += best;
        return stars;
    }
    const GameProgress* game = save.games.find(id);
    return game ? sum(game->best) : 0;
}

double stars_total(const Save& save) {
    double stars = game_stars(save, "zovuz_edazo");
    for (const auto& [id, old] : save.old_stars) stars += old;
    for (const auto& [id, game] : save.games) stars += sum(game.best);
    return stars;
}

int starred_levels(const Save& save) {
    int n = 0;
    for (const auto& [level, stars] : save.stars) n += stars > 0;
    for (const auto& [id, game] : save.games) n += int(std::count_if(game.best.begin(), game.best.end(), [](int stars) { return stars > 0; }));
    return n;
}

GameResult clamped_result(GameResult reported) {
    reported.stars = std::clamp(reported.stars, 0, 3);
    reported.biscuits = std::clamp(reported.biscuits, 0, 1000000);
    return reported;
}

SavedResult save_game_result(Save& save, std::string_view id, int level, const GameResult& reported) {
    const GameResult result = clamped_result(reported);
    SavedResult saved;
    saved.stars = result.stars;
    saved.biscuits = result.biscuits;
    saved.quit = result.quit;

    GameProgress& game = save.games[id];
    if (level <= MAX_LEVEL) {
        const size_t at = size_t(std::max(0, level));
        if (game.best.size() <= at) game.best.resize(at + 1);
        saved.previous_best = game.best[at];
        saved.best = game.best[at] = std::max(saved.previous_best, result.stars);
        saved.new_best = result.stars > saved.previous_best;
    }
    saved.plays = ++game.plays;
    game.starred_plays += result.stars > 0;

    save.biscuits += result.biscuits;
    for (const std::string& item : result.items)
        if (const auto thing = ThingId::find(item)) {
            save.inventory.owned[item].earned++;
            saved.items.push_back(*thing);
        }
    return saved;
}

}  // namespace tuft
