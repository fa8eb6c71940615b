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
    const GameInfo* const row = std::ranges::find(GAMES, id, &GameInfo::id);
    return row == std::end(GAMES) ? nullptr : row;
}

GameInfo in_mode(GameInfo game, std::string_view mode) {
    if (const auto own = std::ranges::find(game.modes, mode, &GameMode::id); own != game.modes.end()) game.name = own->name, game.blurb = own->blurb;
    else if (!mode.empty() && mode == game.alone.mode) game.blurb = game.alone.blurb;
    return game;
}

std::string game_name(std::string_view id) {
    if (const GameInfo* info = find_game_info(id)) return std::string(info->name);
    std::string name(id);
    std::ranges::replace(name, '_', ' ');
    if (!name.empty() && name[0] >= 'a' && name[0] <= 'z') name[0] = char(name[0] - 32);
    return name;
}

}  // namespace tuft
