// Zuvod: each level through a game of the built-in player, and its moments one by one.
#include "filmstrip.h"
#include "games/sneak/rules.h"

namespace tuft {

extern const GameEntry GAME_sneak;

using sneak::SneakRun;

static const LevelSheets LEVELS{"sneak", GAME_sneak, 1.5, 3};

// What the player and the kitchen do at a moment, so many times a second from then on.
static Sheet moment_sheet(const char* name, int level, double every, void (*begins)(SneakRun&)) {
    return Sheet(name, 6 * 328 + 8, 4 * 460 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_sneak, {.options = {.level_index = level, .hosted = true}, .from = 0.1, .every = every,
                                  .count = 24, .columns = 6, .part = {20, 170, 500, 700}, .shown = 320,
                                  .act = [=](Game& game, double t) {
                                      if (t == 0) {
                                          game.rules().skip_intro();
                                          begins(static_cast<SneakRun&>(game.rules()));
                                      }
                                  }});
    });
}
static const Sheet MOMENTS[] = {
    moment_sheet("sneak-caught", 0, 0.14, [](SneakRun& run) { run.put_fip({1, 7}); run.send_fip_to({1, 6}); }),
    moment_sheet("sneak-treat", 3, 0.16, [](SneakRun& run) { run.put_fip({5, 2}); run.grace_left = 9; run.send_fip_to(*run.kitchen.treat); }),
    moment_sheet("sneak-spoon", 3, 0.25, [](SneakRun& run) { run.put_fip({4, 4}); run.grace_left = 9; run.send_fip_to({3, 3}); }),
    moment_sheet("sneak-crisps", 2, 0.25, [](SneakRun& run) { run.put_fip({4, 8}); run.send_fip_to({4, 9}); }),
    moment_sheet("sneak-hidden", 0, 0.1, [](SneakRun& run) { run.put_fip({3, 6}); run.send_fip_to({3, 5}); }),
    moment_sheet("sneak-bin", 3, 0.1, [](SneakRun& run) { run.put_fip({6, 6}); run.send_fip_to({6, 5}); }),
    moment_sheet("sneak-cupboard", 3, 0.1, [](SneakRun& run) { run.put_fip({4, 1}); run.grace_left = 9; run.send_fip_to({4, 0}); }),
};

}  // namespace tuft
