// Vuvirad: each level through a game of the built-in player, and its best moments one by one.
#include "filmstrip.h"
#include "games/flutter/picture.h"

namespace tuft {

extern const GameEntry GAME_flutter;

using flutter::FlutterRun;
using flutter::Flyer;

static const LevelSheets LEVELS{"flutter", GAME_flutter, 3.2, 3};

static const Sheet FLYERS{"flutter-flyers", 9 * 90 + 20, 5 * 96, [](Ctx& c) {
    c.fillStyle = "#A6D99C";
    c.fillRect(0, 0, 1000, 600);
    flutter::FlyerArt art;
    art.fit(2.2 * c.pixels_per_unit);
    for (int kind = 0; kind < 9; kind++)
        for (int row = 0; row < 5; row++)
            art.draw(c, flutter::Kind(kind), {55.0 + 90 * kind, 48.0 + 96 * row},
                     {.size = 2.2, .open = 1 - 0.22 * row, .t = 0.1 * row, .turned = row == 3 ? 0.35 : 0, .happy = row == 1, .frowns = row == 2, .glow = 1 - row / 4.0});
}};

// One flyer alone in the garden, and what the player does about it; so many times a second from then on.
static Sheet moment_sheet(const char* name, int level, size_t which, Vec2 at, double from, double every, void (*act)(FlutterRun&, const Flyer&)) {
    return Sheet(name, 6 * 328 + 8, 3 * 392 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_flutter, {.options = {.level_index = level, .hosted = true},
                                    .from = from, .every = every, .count = 18, .columns = 6,
                                    .part = {0, 280, 450, 540}, .shown = 320,
                                    .act = [=](Game& game, double t) {
                                        if (t > 0) return;
                                        auto& run = static_cast<FlutterRun&>(game.rules());
                                        run.skip_intro();
                                        for (Flyer& flyer : run.flyers) flyer.wait_left = 1e9;
                                        Flyer& flyer = run.flyers[which];
                                        flyer.at = flyer.target = at;
                                        flyer.state = Flyer::flies;
                                        flyer.entry_progress = 1;
                                        act(run, flyer);
                                    }});
    });
}
static void tap(FlutterRun& run, const Flyer& flyer) { run.touch(Run::TouchPhase::down, {1, flyer.at}); run.touch(Run::TouchPhase::up, {1, flyer.at}); }
static void hold(FlutterRun& run, const Flyer&) { run.touch(Run::TouchPhase::down, {1, run.fip.middle()}); }
static const Sheet MOMENTS[] = {
    moment_sheet("flutter-boop", 0, 0, {220, 380}, 0.1, 0.06, tap),     moment_sheet("flutter-pounce", 1, 2, {300, 500}, 0.1, 0.06, tap),
    moment_sheet("flutter-sneeze", 1, 3, {230, 420}, 0.1, 0.12, tap),   moment_sheet("flutter-dodge", 3, 0, {230, 420}, 0.1, 0.06, tap),
    moment_sheet("flutter-landing", 0, 0, {240, 420}, 1.2, 0.28, hold),
};

}  // namespace tuft
