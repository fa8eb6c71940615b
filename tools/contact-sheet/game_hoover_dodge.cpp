// Zorada, where the human hoovers: each level through a game of the built-in player, and its moments one by one.
#include "filmstrip.h"
#include "games/hoover/dodge/rules.h"

namespace tuft {

extern const GameEntry GAME_hoover;

using namespace hoover;

static const LevelSheets LEVELS{"hoover-dodge", GAME_hoover, 1.5, 2, "dodge"};

// What happens when nobody but the sheet plays, so many times a second from a moment on.
static Sheet moment_sheet(const char* name, int level, double from, double every, void (*act)(DodgeRun&, double t)) {
    return Sheet(name, 6 * 328 + 8, 3 * 460 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_hoover, {.options = {.level = level, .hosted = true}, .from = from, .every = every, .count = 18, .columns = 6, .part = {0, 250, 540, 756}, .shown = 320,
                                   .act = [=](Game& game, double t) {
                                       if (t == 0) game.rules().skip_intro();
                                       act(static_cast<DodgeRun&>(game.rules()), t);
                                   }});
    });
}
static void tap(DodgeRun& run, Vec2 at) {
    run.touch(Run::Finger::down, {0, at});
    run.touch(Run::Finger::up, {0, at});
}
static bool comes(double t, double at) { return t <= at && t + 1.0 / 60 > at; }

static const Sheet MOMENTS[] = {
    moment_sheet("hoover-dodge-fetch", 0, 0.9, 0.12, [](DodgeRun& run, double t) {
        if (comes(t, 1)) tap(run, run.quarries[2].at);
        if (comes(t, 2)) tap(run, place_of(Seat::box).at);
    }),
    moment_sheet("hoover-dodge-scare", 0, 2.9, 0.1, [](DodgeRun& run, double t) {
        if (comes(t, 2)) tap(run, run.quarries[1].at);
        if (comes(t, 3)) run.scare_now();
    }),
    moment_sheet("hoover-dodge-nozzle", 3, 6.2, 0.2, [](DodgeRun&, double) {}),
    moment_sheet("hoover-dodge-drop", 2, 3.5, 0.15, [](DodgeRun&, double) {}),
};
// The opening's pages, each at several moments.
static const Sheet LESSONS{"hoover-dodge-lessons", 8 * 248 + 8, 5 * 248 + 8, [](Ctx& c) {
    int row = 0;
    for (const auto& [level, page] : {std::pair{0, 0}, {0, 1}, {2, 0}, {3, 0}, {4, 0}}) {
        const auto kept = c.scope();
        c.translate(0, 248.0 * row++);
        filmstrip(c, GAME_hoover, {.options = {.level = level, .hosted = true}, .from = 0.4, .every = 0.4, .count = 8, .columns = 8, .part = {90, 300, 360, 360}, .shown = 240,
                                   .act = [=](Game& game, double t) {
                                       if (t == 0) game.rules().intro_page = page;
                                   }});
    }
}};

}  // namespace tuft
