/*
 * Looks games up by scanning the constant GAMES table from the front. The returned spans and
 * pointers refer to static data, so they stay valid for the whole run.
 */
#include "rules/game_info.h"

#include "rules/game_table.h"

namespace tuft {

static constexpr auto IDS = [] {
    std::array<std::string_view, std::size(GAMES)> ids;
    std::ranges::transform(GAMES, ids.begin(), &GameInfo::id);
    return ids;
}();

std::span<const GameInfo> all_games() { return GAMES; }
std::span<const std::string_view> all_game_ids() { return IDS; }

const GameInfo* find_game_info(std::string_view id) {
    const GameInfo* const found = std::ranges::find(GAMES, id, &GameInfo::id);
    return found == std::end(GAMES) ? nullptr : found;
}

// `game` is a copy, so the table keeps its own name and blurb. The copy's `gate` isn't replaced.
GameInfo in_mode(GameInfo game, std::string_view mode) {
    const auto found = std::ranges::find(game.modes, mode, &GameMode::id);
    if (found != game.modes.end()) {
        game.name = found->name;
        game.blurb = found->blurb;
    } else if (!mode.empty() && mode == game.solo.mode) {
        // A game without a solo mode has an empty `solo.mode`. Unless empty modes were excluded,
        // "" would match it and wipe the blurb.
        game.blurb = game.solo.blurb;
    }
    return game;
}

std::string game_name(std::string_view id) {
    if (const GameInfo* info = find_game_info(id)) return std::string(info->name);
    std::string name(id);
    std::ranges::replace(name, '_', ' ');
    const bool starts_with_small_letter = !name.empty() && name[0] >= 'a' && name[0] <= 'z';
    if (starts_with_small_letter) name[0] = char(name[0] - 'a' + 'A');
    return name;
}

}  // namespace tuft
