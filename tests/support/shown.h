// A mini-game on a screen, with its whole picture drawn in every frame, as an outside driver sees it.
//
//     ShownGame s(GAME_drip, {.level = 2, .hosted = true, .seed = 1});
//     s.ask("dbg_skip_intro");
//     s.frames(60);
//     EXPECT_EQ(s.ask("state")["phase"], "play");
#pragma once
#include <nlohmann/json.hpp>

#include "games/frame/game.h"
#include "ui/stage.h"

namespace tuft {

struct ShownGame {
    Stage stage;
    Game* game;

    ShownGame(const GameEntry& entry, const GameOptions& options, int h = 960) {
        stage.fit(540, h);
        stage.show_page(std::make_unique<Control>());
        game = &stage.page()->add(entry.start(options));
        frames(2);
    }
    void frames(int n) {
        while (n-- > 0) stage.step(1.0 / 60);
    }
    Json ask(const char* operation, const Json& arguments = Json::array()) { return game->operations.call(operation, arguments).value(); }
};

}  // namespace tuft
