// Zovuz Edazo: each level through a game of the built-in player, and its moments one by one.
#include "filmstrip.h"
#include "games/zovuz_edazo/game.h"

namespace tuft {

using zovuz_edazo::ShelfRun;

static const LevelSheets LEVELS{"zovuz_edazo", GAME_zovuz_edazo, 1.2, 3};

// A moment of the play, so many times a second; `act` is told each frame's number.
static Sheet moment_sheet(const char* name, int level, double every, void (*act)(ShelfRun&, int frame), const Rect& part = {90, 480, 440, 440}) {
    return Sheet(name, 6 * 308 + 8, 3 * (300 * part.h / part.w + 8) + 8, [=](Ctx& c) {
        filmstrip(c, GAME_zovuz_edazo,
                  {.options = {.level_index = level, .hosted = true},
                   .every = every,
                   .count = 18,
                   .columns = 6,
                   .part = part,
                   .shown = 300,
                   .act = [=](Game& game, double t) { act(static_cast<ShelfRun&>(game.rules()), int(60 * t + 0.5)); }});
    });
}

static void put(ShelfRun& run, Vec2 at, int board, zovuz_edazo::Human::State human = zovuz_edazo::Human::busy, double left = 9) {
    run.fip.at = at;
    run.fip.board = board;
    run.human.state = human;
    run.human.seconds_left = left;
}

static const Sheet MOMENTS[] = {
    moment_sheet("zovuz_edazo-push", 0, 0.06, [](ShelfRun& run, int frame) {
        if (frame == 0) put(run, {178, 470}, 0);
        if (frame == 30) run.key(" ", true);
    }),
    moment_sheet("zovuz_edazo-caught", 0, 0.12, [](ShelfRun& run, int frame) {
        if (frame == 0) put(run, {178, 470}, 0);
        if (frame == 24) run.human.seconds_left = 0;
        if (frame == 48) run.human.seconds_left = 0;
        if (frame == 72) run.key(" ", true);
    }),
    moment_sheet("zovuz_edazo-watched", 0, 0.08, [](ShelfRun& run, int frame) {
        if (frame == 0) put(run, {90, 580}, zovuz_edazo::ON_FLOOR, zovuz_edazo::Human::watch);
        if (frame == 12) run.key("ArrowRight", true);
    }, {40, 480, 500, 500}),
    moment_sheet("zovuz_edazo-lap", 0, 0.12, [](ShelfRun& run, int frame) {
        if (frame == 0) put(run, {300, 580}, zovuz_edazo::ON_FLOOR);
        if (frame == 20) run.key(" ", true);
    }),
    moment_sheet("zovuz_edazo-wand", 3, 0.2, [](ShelfRun& run, int frame) {
        if (frame == 0) {
            put(run, {262, 580}, zovuz_edazo::ON_FLOOR, zovuz_edazo::Human::wand, 4.5);
            run.tempted = 50;
        }
    }),
    moment_sheet("zovuz_edazo-box", 3, 0.1, [](ShelfRun& run, int frame) {
        if (frame == 0) put(run, {110, 580}, zovuz_edazo::ON_FLOOR);
        if (frame == 0 || frame == 30) run.key("ArrowRight", frame == 0);
    }, {40, 480, 440, 440}),
};

}  // namespace tuft
