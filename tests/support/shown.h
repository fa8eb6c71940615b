// Shows a mini-game on a page that draws every frame, and calls the game's operations for programs that drive it.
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

    ShownGame(const GameEntry& entry, const GameOptions& options, int screen_height = 960) {
        root_view.fit(540, screen_height);
        root_view.show_page(std::make_unique<Control>());
        game = &root_view.page()->add(entry.start(options));
        frames(2);
    }
    void frames(int n) {
        for (int i = 0; i < n; i++) root_view.step(1.0 / 60);
    }
    // Plays at six times the speed until the game reports its result, and for half a second longer. Returns false if
    // the level doesn't end within two minutes of play.
    bool play_to_end() {
        constexpr int SPEED = 6, MAX_FRAMES = 2 * 60 * 60 / SPEED;
        ask("dbg_speed", SPEED);
        for (int i = 0; i < MAX_FRAMES && !game->rules().has_reported(); i++) frames(1);
        frames(30);
        return game->finished_result().has_value();
    }
    // Calls an operation of the game, see games/common/game.h.
    Json ask(const char* operation, const auto&... arguments) {
        return ask_list(operation, Json::array({arguments...}));
    }
    Json ask_list(const char* operation, const Json& arguments) {
        return game->operations.call(operation, arguments).value();
    }
    // Converts a point of the view to the stage. Games only have an operation for the opposite direction, "to_client".
    Vec2 view_to_stage(const Json& view_point) {
        const auto to_vec2 = [](const Json& point) { return Vec2{number_or_nan(point[0]), number_or_nan(point[1])}; };
        const auto stage_to_view = [&](double x, double y) { return to_vec2(ask("to_client", x, y)); };
        const Vec2 stage_origin_in_view = stage_to_view(0, 0);
        const double stage_unit_in_view = stage_to_view(1, 0).x - stage_origin_in_view.x;
        return (to_vec2(view_point) - stage_origin_in_view) * (1 / stage_unit_in_view);
    }
};

// Lets the built-in player play all levels, and draws every frame, so that the sanitizers find faults in the drawing
// code. The screen and the human differ from level to level. Half of the levels are played as on the play page, and the
// others show their own buttons for pausing and leaving.
inline void draw_every_level(const GameEntry& entry, const char* mode = "") {
    for (int level = 0; level < entry.level_count; level++) {
        HumanLook human;
        human.hair_style = level % int(HAIR_STYLES.size());
        human.facial_hair = level % 3;
        human.glasses = level % 2;
        const bool is_hosted = level % 2 == 0;
        const int screen_height = is_hosted ? 700 : 1200;
        const GameOptions options = {
            .level_index = level, .human_look = human, .hosted = is_hosted, .mode = mode, .demo = true, .seed = 1};
        ShownGame s(entry, options, screen_height);
        EXPECT_TRUE(s.play_to_end()) << "level " << level << " of mode '" << mode << "' doesn't end";
    }
}

}  // namespace tuft
