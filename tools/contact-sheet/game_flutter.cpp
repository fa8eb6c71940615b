// Sheets for the game "flutter": each level played by the built-in player, all flyers, and the most important moments.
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
    art.set_resolution(2.2 * c.pixels_per_unit);
    for (int kind = 0; kind < 9; kind++) {
        for (int row = 0; row < 5; row++) {
            const Vec2 at = {55.0 + 90 * kind, 48.0 + 96 * row};
            art.draw(c, flutter::Kind(kind), at,
                     {.size = 2.2,
                      .wing_spread = 1 - 0.22 * row,
                      .t = 0.1 * row,
                      .angle = row == 3 ? 0.35 : 0,
                      .is_happy = row == 1,
                      .is_frowning = row == 2,
                      .glow = 1 - row / 4.0});
        }
    }
}};

// A moment with a single flyer in the garden. The player does something about it at the start.
struct Moment {
    int level;
    size_t flyer;  // index into FlutterRun::flyers
    Vec2 at;       // where the flyer is at the start
    double from;   // seconds from the start to the first picture
    double every;  // seconds from picture to picture
    void (*act)(FlutterRun&, const Flyer&);
};
static Sheet moment_sheet(const char* name, const Moment& moment) {
    return Sheet(name, 6 * 328 + 8, 3 * 392 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_flutter, {.options = {.level_index = moment.level, .hosted = true},
                                    .from = moment.from, .every = moment.every, .count = 18, .columns = 6,
                                    .part = {0, 280, 450, 540}, .shown = 320,
                                    .act = [=](Game& game, double t) {
                                        if (t > 0) return;
                                        auto& run = static_cast<FlutterRun&>(game.rules());
                                        run.skip_intro();
                                        for (Flyer& flyer : run.flyers) flyer.wait_left = 1e9;
                                        Flyer& flyer = run.flyers[moment.flyer];
                                        flyer.at = flyer.target = moment.at;
                                        flyer.state = Flyer::flies;
                                        flyer.entry_progress = 1;
                                        moment.act(run, flyer);
                                    }});
    });
}
static void tap_flyer(FlutterRun& run, const Flyer& flyer) {
    run.touch(Run::TouchPhase::down, {1, flyer.at});
    run.touch(Run::TouchPhase::up, {1, flyer.at});
}
static void hold_fip(FlutterRun& run, const Flyer&) { run.touch(Run::TouchPhase::down, {1, run.fip.middle()}); }
static const Sheet MOMENTS[] = {
    // name                            level flyer at       from every action
    moment_sheet("flutter-boop",    {0, 0, {220, 380}, 0.1, 0.06, tap_flyer}),
    moment_sheet("flutter-pounce",  {1, 2, {300, 500}, 0.1, 0.06, tap_flyer}),
    moment_sheet("flutter-sneeze",  {1, 3, {230, 420}, 0.1, 0.12, tap_flyer}),
    moment_sheet("flutter-dodge",   {3, 0, {230, 420}, 0.1, 0.06, tap_flyer}),
    moment_sheet("flutter-landing", {0, 0, {240, 420}, 1.2, 0.28, hold_fip}),
};

}  // namespace tuft
