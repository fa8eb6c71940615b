// Sheets of Zuvod: each level, played by the built-in player, and the most important moments.
#include "filmstrip.h"
#include "games/sneak/rules.h"

namespace tuft {

extern const GameEntry GAME_sneak;

using sneak::SneakRun;

static const LevelSheets LEVELS{"sneak", GAME_sneak, 1.5, 3};

struct Moment {
    const char* name;
    int level_index;
    double every;  // seconds between the pictures
    Cell start;    // where the Fip is put
    Cell target;   // where it is then sent
    bool is_safe = false;  // whether the human doesn't notice the Fip
};

static Sheet moment_sheet(const Moment& moment) {
    const auto play = [=](Game& game, double t) {
        if (t != 0) return;
        auto& run = static_cast<SneakRun&>(game.rules());
        run.skip_intro();
        run.put_fip(moment.start);
        if (moment.is_safe) run.grace_left = 9;
        run.send_fip_to(moment.target);
    };
    return Sheet(moment.name, 6 * 328 + 8, 4 * 460 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_sneak,
                  {.options = {.level_index = moment.level_index, .hosted = true},
                   .from = 0.1,
                   .every = moment.every,
                   .count = 24,
                   .columns = 6,
                   .part = {20, 170, 500, 700},
                   .shown = 320,
                   .act = play});
    });
}
static const Sheet MOMENTS[] = {
    moment_sheet({"sneak-caught", 0, 0.14, {1, 7}, {1, 6}}),
    moment_sheet({"sneak-treat", 3, 0.16, {5, 2}, {6, 0}, true}),
    moment_sheet({"sneak-spoon", 3, 0.25, {4, 4}, {3, 3}, true}),
    moment_sheet({"sneak-crisps", 2, 0.25, {4, 8}, {4, 9}}),
    moment_sheet({"sneak-hidden", 0, 0.1, {3, 6}, {3, 5}}),
    moment_sheet({"sneak-bin", 3, 0.1, {6, 6}, {6, 5}}),
    moment_sheet({"sneak-cupboard", 3, 0.1, {4, 1}, {4, 0}, true}),
};

}  // namespace tuft
