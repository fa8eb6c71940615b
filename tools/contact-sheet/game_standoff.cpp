// Sheets of Deroruza: each level, played by the built-in player, and a stare with each distraction.
#include "filmstrip.h"
#include "games/standoff/rules.h"

namespace tuft {

extern const GameEntry GAME_standoff;

using standoff::DistractionKind;
using standoff::StareRun;

static const LevelSheets LEVELS{"standoff", GAME_standoff, 2.1, 3};

struct Stare {
    const char* name;
    int level_index;
    double lifts_after;  // seconds after which the finger lifts; 0 if it stays down
    double every;        // seconds between the pictures
    std::optional<DistractionKind> distraction = {};  // if empty, the neighbour begins a slow blink
};

static Sheet stare_sheet(const Stare& stare) {
    constexpr double PRESS_AT = 0.5;
    const auto play = [=](Game& game, double t) {
        auto& run = static_cast<StareRun&>(game.rules());
        const auto is_first_frame_at = [&](double moment) { return t >= moment && t < moment + 1.0 / 60; };
        if (t == 0) run.skip_intro();
        if (is_first_frame_at(PRESS_AT)) {
            run.touch(Run::TouchPhase::down, {1, {200, 600}});
            if (stare.distraction) run.distract_with(*stare.distraction);
            else run.announce_blink();
        }
        const bool lifts = stare.lifts_after > 0 && is_first_frame_at(PRESS_AT + stare.lifts_after);
        if (lifts) run.touch(Run::TouchPhase::up, {1, {200, 600}});
    };
    return Sheet(stare.name, 6 * 328 + 8, 4 * 480 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_standoff,
                  {.options = {.level_index = stare.level_index, .hosted = true},
                   .from = 0.6,
                   .every = stare.every,
                   .count = 24,
                   .columns = 6,
                   .part = {10, 190, 520, 764},
                   .shown = 320,
                   .act = play});
    });
}
static const Sheet STARES[] = {
    stare_sheet({"standoff-blink", 0, 2, 0.17}),
    stare_sheet({"standoff-moth", 0, 2, 0.17, DistractionKind::moth}),
    stare_sheet({"standoff-leaf", 1, 0, 0.17, DistractionKind::leaf}),
    stare_sheet({"standoff-bird", 4, 0, 0.15, DistractionKind::bird}),
    stare_sheet({"standoff-call", 1, 1.6, 0.19, DistractionKind::human}),
    stare_sheet({"standoff-hedgehog", 3, 1.6, 0.19, DistractionKind::hedgehog}),
    stare_sheet({"standoff-boast", 4, 1.8, 0.19, DistractionKind::show_off}),
    stare_sheet({"standoff-bored", 5, 0.3, 0.3, DistractionKind::leaf}),
};

}  // namespace tuft
