// Both modes as an outside driver sees them, with every frame drawn.
#include "support/shown.h"

#include <gtest/gtest.h>

namespace tuft {
extern const GameEntry GAME_hoover;
namespace {

TEST(HooverGame, EachModeHasItsOwnRulesAndLevelNames) {
    struct Case {
        const char *mode, *played_mode, *first_level;
    };
    for (const Case& c : {Case{"", "dodge", "Gentle Tidy"},
                          {"dodge", "dodge", "First Sweep"},
                          {"rodeo", "rodeo", "First Ride"},
                          {"Rodeo", "dodge", "First Sweep"}}) {
        ShownGame s(GAME_hoover, {.hosted = true, .mode = c.mode});
        EXPECT_EQ(s.ask("state")["mode"], c.played_mode) << c.mode;
        EXPECT_EQ(GAME_hoover.level_name(0, c.mode), c.first_level);
    }
}

TEST(HooverGame, EveryMomentOfEveryLevelCanBeDrawn) {
    for (const char* mode : {"dodge", "rodeo"}) draw_every_level(GAME_hoover, mode);
}

TEST(HooverGame, ALevelEndsInSpiteOfRandomFingersPausesAndSizes) {
    for (const char* mode : {"dodge", "rodeo"}) {
        ShownGame s(GAME_hoover, {.level_index = 4, .mode = mode, .seed = 1});
        s.ask("dbg_skip_intro");
        for (int i = 0; i < 1200; i++) {
            const double x = 20 + i * 37 % 380, y = 60 + i * 91 % 730;
            if (i % 7 == 0) s.ask("press", x, y, i % 3);
            if (i % 11 == 0) s.ask("release_ptr", i % 2 ? Json{true} : Json::array());
            if (i % 5 == 0) s.ask("move", y / 2, x, i % 3);
            if (i % 97 == 0) s.ask("dbg_pause", i % 2 == 0);
            if (i % 101 == 0) s.root_view.fit(i % 2 ? 960 : 540, 960);
            if (i % 113 == 0) s.ask("key", i % 2 ? "ArrowLeft" : "3", i % 3 == 0);
            s.frames(1);
        }
        s.ask("dbg_pause", false);
        tuft::Run& run = s.game->rules();
        if (run.phase == tuft::Run::Phase::pause) s.ask("tap", 130, 420);  // the button to resume
        s.ask("dbg_win");
        s.frames(1200);
        EXPECT_TRUE(run.has_reported()) << mode;
    }
}

}  // namespace
}  // namespace tuft
