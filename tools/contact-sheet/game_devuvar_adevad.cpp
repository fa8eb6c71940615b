// Devuvar Adevad: each level through a game of the built-in player, and the Fip's moves from one moment to the next.
#include "filmstrip.h"
#include "games/devuvar_adevad/rules.h"

namespace tuft {

extern const GameEntry GAME_devuvar_adevad;

using devuvar_adevad::FeatherRun;

static const LevelSheets LEVELS{"devuvar", GAME_devuvar_adevad, 0.7, 4}, SPRING_LEVELS{"devuvar-spring", GAME_devuvar_adevad, 0.7, 4, "spring"};

// Presses under the feather and leaps after so many seconds; the finger comes down again where `hang` is set.
static Sheet leap_sheet(const char* name, double finger_x, double crouch, bool hang, double from, double every) {
    return Sheet(name, 6 * 328 + 8, 4 * 328 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_devuvar_adevad,
                  {.options = {.hosted = true}, .from = from, .every = every, .count = 24, .columns = 6, .part = {60, 560, 330, 330}, .shown = 320,
                   .act = [=](Game& game, double t) {
                       auto& run = static_cast<FeatherRun&>(game.rules());
                       if (at_moment(t, 0.1)) {
                           run.hold_still();
                           run.touch(Run::TouchPhase::down, {1, {finger_x, 600}});
                       }
                       if (run.fip.crouch_t > crouch) run.touch(Run::TouchPhase::up, {1, {finger_x, 600}});
                       if (hang && run.fip.is_leaping && !run.lead.finger) run.touch(Run::TouchPhase::down, {1, {finger_x, 600}});
                   }});
    });
}
static const Sheet MOVES[] = {leap_sheet("devuvar-leap", 190, 0.45, false, 0.65, 1 / 20.0), leap_sheet("devuvar-miss", 100, 0.3, false, 0.2, 1 / 20.0),
                              leap_sheet("devuvar-ride", 190, 0.45, true, 1.15, 0.12)};

// The end, won, lost and left, on a tall screen without a host.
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
static const Sheet ENDS[] = {end_sheet("devuvar-won", [](FeatherRun& run) { run.win_now(); }), end_sheet("devuvar-lost", [](FeatherRun& run) { run.fail_now(); }),
                             end_sheet("devuvar-left", [](FeatherRun& run) { run.touch(Run::TouchPhase::down, {1, {26, 26 + run.fit.hud_top}}); })};

}  // namespace tuft
