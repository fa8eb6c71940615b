/*
 * Records a finished level in the save and adds up stars from it. save_game_result() clamps the
 * reported numbers first, then updates the level's best stars, the play counts, the biscuits and
 * the owned things, and returns what changed. The totals are computed anew from the save on each
 * call, so no stored sum has to be kept in step.
 */
#include "rules/results.h"

#include <algorithm>
#include <numeric>

namespace tuft {
namespace {

double sum(const std::vector<int>& stars) { return std::accumulate(stars.begin(), stars.end(), 0.0); }

void save_stars(GameProgress& game, size_t level, SavedResult& saved) {
    // Levels that were skipped get 0 stars: saving level 4 in an empty list makes 5 entries.
    // Resizing comes before taking the reference, which it could invalidate.
    if (game.best.size() <= level) game.best.resize(level + 1);
    int& best = game.best[level];
    // Must be read before `best` is raised. Going from 2 to 3 stars is a new best; repeating 2 is
    // not.
    saved.previous_best = best;
    saved.new_best = saved.stars > best;
    best = std::max(best, saved.stars);
    saved.best = best;
}

}  // namespace

double game_stars(const Save& save, std::string_view id) {
    if (id == "zovuz_edazo") {  // the save has a separate list for the stars of this game
        double stars = 0;
        for (const auto& [level, best] : save.stars) stars += best;
        return stars;
    }
    const GameProgress* game = save.games.find(id);
    return game ? sum(game->best) : 0;
}

double stars_total(const Save& save) {
    // Three separate stores make up the total: this game's own list, the old sums for each game,
    // and the lists in `games`.
    double stars = game_stars(save, "zovuz_edazo");
    for (const auto& [id, old_stars] : save.old_stars) stars += old_stars;
    for (const auto& [id, game] : save.games) stars += sum(game.best);
    return stars;
}

int starred_levels(const Save& save) {
    const auto has_star = [](int stars) { return stars > 0; };
    int levels = 0;
    for (const auto& [level, stars] : save.stars) levels += has_star(stars);
    for (const auto& [id, game] : save.games) levels += int(std::ranges::count_if(game.best, has_star));
    return levels;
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
    // A negative level counts as level 0. Above MAX_LEVEL only the stars by level are left out;
    // plays, biscuits and things still count.
    if (level <= MAX_LEVEL) save_stars(game, size_t(std::max(0, level)), saved);
    game.plays++;
    saved.plays = game.plays;
    // Counts every play that earns a star, even if it doesn't beat the best.
    if (result.stars > 0) game.starred_plays++;

    save.biscuits += result.biscuits;
    for (const std::string& item : result.items)
        if (const auto thing = ThingId::find(item)) {
            // An item that is listed twice is counted and returned twice.
            save.inventory.owned[item].earned++;
            saved.items.push_back(*thing);
        }
    return saved;
}

}  // namespace tuft
