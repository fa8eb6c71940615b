#include "games/registry.h"

#include "platform/files.h"
#include "rules/results.h"
#include "sound/audio.h"

namespace tuft {

static std::vector<const GameEntry*>& games() {
    static std::vector<const GameEntry*> all = [] {
        std::vector<const GameEntry*> rows;
        for (const GameEntry* const* row = GAME_ENTRIES; *row; row++) rows.push_back(*row);
        return rows;
    }();
    return all;
}

const GameEntry* find_game(std::string_view id) {
    for (const GameEntry* game : games())
        if (game->id == id) return game;
    return nullptr;
}

void add_game(const GameEntry& entry) {
    if (!find_game(entry.id)) games().push_back(&entry);
}

Game* start_game(std::string_view id, Control& host, const Save& save, GameOptions options) {
    const GameEntry* entry = find_game(id);
    if (!entry) {
        log_line("there is no game " + std::string(id));
        return nullptr;
    }
    return &start_game(*entry, host, save, std::move(options));
}

Game& start_game(const GameEntry& entry, Control& host, const Save& save, GameOptions options) {
    options.fip_look = save.fip_look();
    options.human_look = save.human;
    if (Audio* sound = audio(); sound && entry.sounds && !options.on_sound) options.on_sound = sound->game_sound_player(*entry.sounds);
    options.on_done = [tell = std::move(options.on_done), told = false](const GameResult& result) mutable {
        if (std::exchange(told, true) || !tell) return;
        tell(clamped_result(result));
    };
    return host.add(entry.start(options));
}

}  // namespace tuft
