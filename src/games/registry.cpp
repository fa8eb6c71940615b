/*
 * Keeps one list of games, filled on first use, which both lookup and starting rely on. Starting
 * by id finds the entry and passes it to the other overload, which completes the options before
 * the game is created from them.
 */
#include "games/registry.h"

#include "platform/files.h"
#include "rules/results.h"
#include "sound/audio.h"

namespace tuft {

// Returns the built-in games, followed by those that tests have added.
static std::vector<const GameEntry*>& all_games() {
    static std::vector<const GameEntry*> games = [] {
        std::vector<const GameEntry*> built_in;
        // The array has no stored length; a null pointer marks its end.
        for (const GameEntry* const* entry = GAME_ENTRIES; *entry; entry++) built_in.push_back(*entry);
        return built_in;
    }();
    return games;
}

const GameEntry* find_game(std::string_view id) {
    for (const GameEntry* game : all_games())
        if (game->id == id) return game;
    return nullptr;
}

void add_game(const GameEntry& entry) {
    // An entry whose id is already taken is ignored, so the earlier one stays.
    if (!find_game(entry.id)) all_games().push_back(&entry);
}

Game& start_game(const GameEntry& entry, Control& host, const Save& save, GameOptions options) {
    options.fip_look = save.fip_look();
    options.human_look = save.human;

    Audio* const sound_engine = audio();
    if (sound_engine && entry.sounds && !options.on_sound)
        options.on_sound = sound_engine->game_sound_player(*entry.sounds);

    // The caller's callback is moved into the wrapper before the wrapper takes its place. The flag
    // is set before reporting, so a second result arriving during the report is dropped too.
    options.on_done = [report = std::move(options.on_done), has_reported = false](const GameResult& result) mutable {
        if (has_reported || !report) return;
        has_reported = true;
        report(clamped_result(result));
    };
    return host.add(entry.start(options));
}

Game* start_game(std::string_view id, Control& host, const Save& save, GameOptions options) {
    const GameEntry* const entry = find_game(id);
    if (!entry) {
        log_line("No game " + std::string(id));
        return nullptr;
    }
    return &start_game(*entry, host, save, std::move(options));
}

}  // namespace tuft
