// Pictures of the game "devuvar_adevad", in which the Fip leaps at a feather on a string. They are for comparing the
// game before and after a change, and show each level in both modes, three leaps, and the ways in which a level ends.
#include "filmstrip.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft {

extern const GameEntry GAME_devuvar_adevad;

using devuvar_adevad::FeatherRun;

namespace {

const auto LEVELS = level_sheets({.name = "devuvar", .game = GAME_devuvar_adevad, .interval = 0.7, .rows = 4});
const auto SPRING_LEVELS = level_sheets(
    {.name = "devuvar-spring", .game = GAME_devuvar_adevad, .interval = 0.7, .rows = 4, .mode = "spring"});

// ---- leaps ----

struct Leap {
    const char* name;
    double finger_x;          // x of the finger. The Fip walks there and crouches
    double crouch_seconds;    // how long the Fip crouches before the finger lifts
    // Whether the finger comes down again while the Fip is in the air, so that the Fip hangs on to the feather.
    bool hangs_on = false;
    double first_picture_at;  // in seconds
    double interval;          // seconds between two pictures
};

void play_leap(FeatherRun& run, const Leap& leap, double t) {
    const Vec2 finger = {leap.finger_x, 600};
    if (at_moment(t, 0.1)) {
        run.hold_still();
        press(run, finger);
    }
    const bool has_crouched = run.fip.crouch_t > leap.crouch_seconds;
    if (has_crouched) release(run, finger);
    const bool is_finger_up = !run.lead.finger;
    if (leap.hangs_on && run.fip.is_leaping && is_finger_up) press(run, finger);
}

Sheet leap_sheet(const Leap& leap) {
    constexpr Rect AROUND_FIP = {60, 560, 330, 330};
    return film_sheet(
        {.name = leap.name, .game = GAME_devuvar_adevad, .columns = 6, .rows = 4, .picture_width = 320,
         .row_height = 328},
        {.options = {.hosted = true},
         .first_picture_at = leap.first_picture_at,
         .interval = leap.interval,
         .part = AROUND_FIP,
         .play = [=](Game& game, double t) { play_leap(run_of<FeatherRun>(game), leap, t); }});
}

constexpr double BELOW_FEATHER = 190, TOO_FAR_LEFT = 100;  // for Leap::finger_x
const Sheet LEAPS[] = {
    leap_sheet({.name = "devuvar-leap", .finger_x = BELOW_FEATHER, .crouch_seconds = 0.45,
                .first_picture_at = 0.65, .interval = 0.05}),
    leap_sheet({.name = "devuvar-miss", .finger_x = TOO_FAR_LEFT, .crouch_seconds = 0.3,
                .first_picture_at = 0.2, .interval = 0.05}),
    leap_sheet({.name = "devuvar-ride", .finger_x = BELOW_FEATHER, .crouch_seconds = 0.45, .hangs_on = true,
                .first_picture_at = 1.15, .interval = 0.12}),
};

// ---- the end of a level, on a tall screen and with the game's own quit button ----

Sheet end_sheet(const char* name, void (*end_level)(FeatherRun&)) {
    const auto play = [=](Game& game, double t) {
        if (at_moment(t, 1)) end_level(run_of<FeatherRun>(game));
    };
    return film_sheet(
        {.name = name, .game = GAME_devuvar_adevad, .columns = 6, .rows = 1, .picture_width = 320, .row_height = 720},
        {.options = {.level_index = 2},
         .first_picture_at = 0.9,
         .interval = 0.15,
         .view_size = {540, 1180},
         .play = play});
}
const Sheet ENDS[] = {
    end_sheet("devuvar-won", [](FeatherRun& run) { run.win_now(); }),
    end_sheet("devuvar-lost", [](FeatherRun& run) { run.fail_now(); }),
    end_sheet("devuvar-left", [](FeatherRun& run) { press(run, run.quit_button()); }),
};

}  // namespace

}  // namespace tuft
