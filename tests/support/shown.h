// A mini-game on a screen, with its whole picture drawn in every frame, as an outside driver sees it.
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
    // Until the result is handed over, and a moment longer; false where a level never ends.
    bool ends() {
        ask("dbg_speed", 6);
        for (int i = 0; i < 20 * 60 && !game->rules().has_reported(); i++) frames(1);
        frames(30);
        return game->finished_result().has_value();
    }
    Json ask(const char* operation, const auto&... arguments) { return ask_list(operation, Json::array({arguments...})); }
    Json ask_list(const char* operation, const Json& arguments) { return game->operations.call(operation, arguments).value(); }
};

// The built-in player plays all levels, with a host and without, on low and high screens, and every moment of them is drawn: nothing to see but what
// the sanitizers find.
inline void draw_every_level(const GameEntry& entry, const char* mode = "") {
    for (int level = 0; level < entry.level_count; level++) {
        HumanLook human;
        human.hair_style = level % int(HAIR_STYLES.size());
        human.facial_hair = level % 3;
        human.glasses = level % 2;
        const GameOptions options = {
            .level_index = level, .human_look = human, .hosted = level % 2 == 0, .mode = mode, .demo = true, .seed = 1};
        ShownGame s(entry, options, level % 2 ? 1200 : 700);
        EXPECT_TRUE(s.ends()) << mode << level;
    }
}

}  // namespace tuft
