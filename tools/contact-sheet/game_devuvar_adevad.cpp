// Contact sheets of the game "devuvar_adevad": each level, played by the built-in player, then leaps, a ride, and the
// end of a level, frame by frame.
#include "filmstrip.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft {

extern const GameEntry GAME_devuvar_adevad;

using devuvar_adevad::FeatherRun;

static const LevelSheets LEVELS{"devuvar", GAME_devuvar_adevad, 0.7, 4};
static const LevelSheets SPRING_LEVELS{"devuvar-spring", GAME_devuvar_adevad, 0.7, 4, "spring"};

// ---- leaps ----

struct LeapScene {
    double finger_x;        // where the finger comes down
    double crouch_seconds;  // how long the Fip crouches before the finger lifts
    bool hangs_on = false;  // whether the finger comes down again in the leap, so that the Fip hangs on to the feather
    double from;            // time of the first picture, in seconds
    double every;           // seconds between two pictures
};

static void play_leap(FeatherRun& run, const LeapScene& scene, double t) {
    const StageTouch finger = {1, {scene.finger_x, 600}};
    if (at_moment(t, 0.1)) {
        run.hold_still();
        run.touch(Run::TouchPhase::down, finger);
    }
    if (run.fip.crouch_t > scene.crouch_seconds) run.touch(Run::TouchPhase::up, finger);
    if (scene.hangs_on && run.fip.is_leaping && !run.lead.finger) run.touch(Run::TouchPhase::down, finger);
}

static Sheet leap_sheet(const char* name, const LeapScene& scene) {
    return Sheet(name, 6 * 328 + 8, 4 * 328 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_devuvar_adevad,
                  {.options = {.hosted = true},
                   .from = scene.from,
                   .every = scene.every,
                   .count = 24,
                   .columns = 6,
                   .part = {60, 560, 330, 330},
                   .shown = 320,
                   .act = [=](Game& game, double t) { play_leap(static_cast<FeatherRun&>(game.rules()), scene, t); }});
    });
}

static const Sheet LEAPS[] = {
    leap_sheet("devuvar-leap", {.finger_x = 190, .crouch_seconds = 0.45, .from = 0.65, .every = 1 / 20.0}),
    leap_sheet("devuvar-miss", {.finger_x = 100, .crouch_seconds = 0.3, .from = 0.2, .every = 1 / 20.0}),
    leap_sheet("devuvar-ride",
               {.finger_x = 190, .crouch_seconds = 0.45, .hangs_on = true, .from = 1.15, .every = 0.12}),
};

// ---- the end of a level, on a tall screen and without a host ----

static Sheet end_sheet(const char* name, void (*end)(FeatherRun&)) {
    return Sheet(name, 6 * 328 + 8, 728, [=](Ctx& c) {
        filmstrip(c, GAME_devuvar_adevad,
                  {.options = {.level_index = 2},
                   .from = 0.9,
                   .every = 0.15,
                   .count = 6,
                   .columns = 6,
                   .h = 1180,
                   .shown = 320,
                   .act = [=](Game& game, double t) {
                       if (at_moment(t, 1)) end(static_cast<FeatherRun&>(game.rules()));
                   }});
    });
}

static void press_quit_button(FeatherRun& run) {
    run.touch(Run::TouchPhase::down, {1, {26, 26 + run.fit.hud_top}});
}

static const Sheet ENDS[] = {
    end_sheet("devuvar-won", [](FeatherRun& run) { run.win_now(); }),
    end_sheet("devuvar-lost", [](FeatherRun& run) { run.fail_now(); }),
    end_sheet("devuvar-left", press_quit_button),
};

}  // namespace tuft
