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
        filmstrip(c, GAME_hoover, {.options = {.level_index = level, .hosted = true}, .from = from, .every = every,
                                   .count = 18, .columns = 6, .part = {0, 250, 540, 756}, .shown = 320,
                                   .act = [=](Game& game, double t) {
                                       if (t == 0) game.rules().skip_intro();
                                       act(static_cast<DodgeRun&>(game.rules()), t);
                                   }});
    });
}
static void tap(DodgeRun& run, Vec2 at) {
    run.touch(Run::TouchPhase::down, {0, at});
    run.touch(Run::TouchPhase::up, {0, at});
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
    moment_sheet("hoover-dodge-drop", 2, 7.7, 0.1, [](DodgeRun&, double) {}),
};
// Dark and light ones, on the sofa, on the floor and in the box.
static const Sheet LOOKS{"hoover-dodge-looks", 6 * 328 + 8, 4 * 460 + 8, [](Ctx& c) {
    for (int i = 0; i < 4; i++) {
        const auto kept = c.scoped_save();
        c.translate(0, 460.0 * i);
        FipLook fip;
        fip.base_colour = i % 2 ? 8 : 0;
        fip.pattern = Pattern::solid;
        HumanLook human;
        human.skin = i < 2 ? 4 : 0;
        filmstrip(c, GAME_hoover, {.options = {.level_index = 3, .fip_look = fip, .human_look = human, .hosted = true},
                                   .from = 0.3, .every = 0.75, .count = 6, .columns = 6,
                                   .part = {0, 250, 540, 756}, .shown = 320, .act = [](Game& game, double t) {
                                       auto& run = static_cast<DodgeRun&>(game.rules());
                                       if (t == 0) run.skip_intro();
                                       if (comes(t, 0.7)) tap(run, {230, 640});
                                       if (comes(t, 2)) tap(run, place_of(Seat::box).at);
                                       if (comes(t, 3)) tap(run, place_of(Seat::sill).at);
                                   }});
    }
}};
// The opening's pages, each at several moments.
static const Sheet LESSONS{"hoover-dodge-lessons", 8 * 248 + 8, 5 * 248 + 8, [](Ctx& c) {
    int row = 0;
    for (const auto& [level, page] : {std::pair{0, 0}, {0, 1}, {2, 0}, {3, 0}, {4, 0}}) {
        const auto kept = c.scoped_save();
        c.translate(0, 248.0 * row++);
        filmstrip(c, GAME_hoover, {.options = {.level_index = level, .hosted = true}, .from = 0.4, .every = 0.4,
                                   .count = 8, .columns = 8, .part = {90, 300, 360, 360}, .shown = 240,
                                   .act = [=](Game& game, double t) {
                                       if (t == 0) game.rules().intro_page = page;
                                   }});
    }
}};

}  // namespace tuft
