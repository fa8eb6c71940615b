// Deroruza: each level through a game of the built-in player, and its moments one by one.
#include "filmstrip.h"
#include "games/standoff/rules.h"

namespace tuft {

extern const GameEntry GAME_standoff;

using standoff::Lure;
using standoff::StareRun;

static const LevelSheets LEVELS{"standoff", GAME_standoff, 2.1, 3};

static constexpr double STARES = 0.5;  // from when on the finger is down

// A stare in which something comes by, or the neighbour begins a slow blink; the finger lifts after so many seconds (0: never).
static Sheet moment_sheet(const char* name, int level, double lifts, double every, std::optional<Lure> lure = {}) {
    return Sheet(name, 6 * 328 + 8, 4 * 480 + 8, [=](Ctx& c) {
        const auto act = [=](Game& game, double t) {
            auto& run = static_cast<StareRun&>(game.rules());
            const auto comes = [&](double at) { return t >= at && t < at + 1.0 / 60; };
            if (t == 0) run.skip_intro();
            if (comes(STARES)) {
                run.touch(Run::TouchPhase::down, {1, {200, 600}});
                if (lure) run.lure_with(*lure);
                else run.blink_soon();
            }
            if (lifts > 0 && comes(STARES + lifts)) run.touch(Run::TouchPhase::up, {1, {200, 600}});
        };
        filmstrip(c, GAME_standoff,
                  {.options = {.level_index = level, .hosted = true},
                   .from = 0.6,
                   .every = every,
                   .count = 24,
                   .columns = 6,
                   .part = {10, 190, 520, 764},
                   .shown = 320,
                   .act = act});
    });
}
static const Sheet MOMENTS[] = {
    moment_sheet("standoff-blink", 0, 2, 0.17),
    moment_sheet("standoff-moth", 0, 2, 0.17, Lure::moth),
    moment_sheet("standoff-leaf", 1, 0, 0.17, Lure::leaf),
    moment_sheet("standoff-bird", 4, 0, 0.15, Lure::bird),
    moment_sheet("standoff-call", 1, 1.6, 0.19, Lure::human),
    moment_sheet("standoff-hedgehog", 3, 1.6, 0.19, Lure::hedgehog),
    moment_sheet("standoff-boast", 4, 1.8, 0.19, Lure::display),
    moment_sheet("standoff-bored", 5, 0.3, 0.3, Lure::leaf),
};

}  // namespace tuft
