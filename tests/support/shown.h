// Shows a mini-game on a page that draws every frame, and calls its operations for the outside driver.
//
//     ShownGame s(GAME_drip, {.level_index = 2, .hosted = true, .seed = 1});
//     s.ask("dbg_skip_intro");
//     s.frames(60);
//     EXPECT_EQ(s.ask("state")["phase"], "play");
#pragma once
#include <gtest/gtest.h>

#include "games/common/game.h"
#include "support/json.h"
#include "ui/root_view.h"

namespace tuft {

struct ShownGame {
    RootView root_view;
    Game* game;

    ShownGame(const GameEntry& entry, const GameOptions& options, int h = 960) {
        root_view.fit(540, h);
        root_view.show_page(std::make_unique<Control>());
        game = &root_view.page()->add(entry.start(options));
        frames(2);
    }
    void frames(int n) {
        while (n-- > 0) root_view.step(1.0 / 60);
    }
    // Plays at six times the speed until the game reports its result, and for half a second longer. Returns false if the
    // level doesn't end within 20 seconds, which are two minutes of play.
    bool play_to_end() {
        ask("dbg_speed", 6);
        for (int i = 0; i < 20 * 60 && !game->rules().has_reported(); i++) frames(1);
        frames(30);
        return game->finished_result().has_value();
    }
    Json ask(const char* operation, const auto&... arguments) { return ask_list(operation, Json::array({arguments...})); }
    Json ask_list(const char* operation, const Json& arguments) { return game->operations.call(operation, arguments).value(); }
};

// Lets the built-in player play all levels, with and without a host, on low and high screens, and draws every frame.
// The sanitizers find faults in the drawing code.
inline void draw_every_level(const GameEntry& entry, const char* mode = "") {
    for (int level = 0; level < entry.level_count; level++) {
        HumanLook human;
        human.hair_style = level % int(HAIR_STYLES.size());
        human.facial_hair = level % 3;
        human.glasses = level % 2;
        const GameOptions options = {
            .level_index = level, .human_look = human, .hosted = level % 2 == 0, .mode = mode, .demo = true, .seed = 1};
        ShownGame s(entry, options, level % 2 ? 1200 : 700);
        EXPECT_TRUE(s.play_to_end()) << "level " << level << " of mode '" << mode << "' doesn't end";
    }
}

}  // namespace tuft
