// Tests both modes of the mini-game hoover, with the operations that programs use to drive it, and draws every level.
#include "support/shown.h"

#include <gtest/gtest.h>

namespace tuft {
// Declared outside the unnamed namespace, since inside it the name would mean another object,
// local to this file. A const object also needs `extern` to be visible from other files.
extern const GameEntry GAME_hoover;
namespace {

TEST(HooverGame, EachModeHasItsOwnRulesAndLevelNames) {
    struct Case {
        const char* mode;  // the requested mode; any unknown one means "dodge"
        const char* played_mode;
        const char* first_level;
    };
    // Names of modes are case-sensitive: "Rodeo" is unknown, and so it is played as "dodge".
    const Case cases[] = {
        {.mode = "", .played_mode = "dodge", .first_level = "Gentle Tidy"},
        {.mode = "dodge", .played_mode = "dodge", .first_level = "First Sweep"},
        {.mode = "rodeo", .played_mode = "rodeo", .first_level = "First Ride"},
        {.mode = "Rodeo", .played_mode = "dodge", .first_level = "First Sweep"},
    };
    for (const Case& c : cases) {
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
        for (int frame = 0; frame < 1200; frame++) {
            // The intervals are different primes, so the inputs meet in ever new combinations. All
            // of them coincide at frame 0.
            const auto is_time_for = [frame](int interval) { return frame % interval == 0; };
            const bool is_odd = frame % 2 == 1;
            const int finger = frame % 3;
            // The remainders keep x within 20 to 399 and y within 60 to 789. Frame 11, for
            // example, gives x = 20 + 27 and y = 60 + 271.
            const double x = 20 + frame * 37 % 380, y = 60 + frame * 91 % 730;  // a different place in each frame
            if (is_time_for(7)) s.ask("press", x, y, finger);
            if (is_time_for(11)) s.ask("release_ptr", /* cancelled */ is_odd);
            if (is_time_for(5)) s.ask("move", y / 2, x, finger);
            if (is_time_for(97)) s.ask("dbg_pause", !is_odd);
            if (is_time_for(101)) s.root_view.fit(is_odd ? 960 : 540, 960);
            if (is_time_for(113)) s.ask("key", is_odd ? "ArrowLeft" : "3", /* down */ frame % 3 == 0);
            s.frames(1);
        }
        // The last request in the loop, at frame 1164, was to pause, and a paused game would never
        // reach its end.
        s.ask("dbg_pause", false);
        const tuft::Run& run = s.game->rules();
        // The run can still be in its own pause, which is left as a player would leave it, with
        // the button.
        if (run.phase == tuft::Run::Phase::pause) {
            const Vec2 resume_button = run.resume_button();
            s.ask("tap", resume_button.x, resume_button.y);
        }
        s.ask("dbg_win");
        s.frames(1200);
        EXPECT_TRUE(run.has_reported()) << mode;
    }
}

}  // namespace
}  // namespace tuft
