// Sheets of Daru Zadede: the levels as the built-in player plays them, a strand that comes free, a hint, the closing
// scene with the ball of yarn, the opening cards, and the quit button of a game without a host.
#include "filmstrip.h"
#include "games/yarn_tangle/rules.h"

namespace tuft {

extern const GameEntry GAME_yarn_tangle;

using yarn_tangle::YarnRun;

static const LevelSheets LEVELS{"yarn_tangle", GAME_yarn_tangle, 1.15, 2};

static void tap(Run& run, Vec2 at) {
    run.touch(Run::TouchPhase::down, {1, at});
    run.touch(Run::TouchPhase::up, {1, at});
}

// A knot that a finger drags away from its place at the start.
struct KnotDrag {
    int knot;
    Vec2 by;           // in stage units
    double begins_at;  // seconds since the game appeared
    double seconds;    // length of the drag
};
static void drag_knot(Game& game, double t, const KnotDrag& drag) {
    auto& run = static_cast<YarnRun&>(game.rules());
    const Vec2 from = yarn_tangle::share_to_stage(run.knot_area(), run.puzzle.start[size_t(drag.knot)]);
    const double progress = (t - drag.begins_at) / drag.seconds;
    if (at_moment(t, 0.4)) run.skip_intro();
    if (at_moment(t, drag.begins_at)) {
        run.touch(Run::TouchPhase::down, {1, from});
    } else if (progress > 0 && progress < 1) {
        run.touch(Run::TouchPhase::move, {1, from + drag.by * smoothstep(progress)});
    } else if (progress >= 1) {
        run.touch(Run::TouchPhase::up, {1, from + drag.by});
    }
}

static const Sheet FREE{"yarn_tangle-free", 8 * 208 + 8, 4 * 248 + 8, [](Ctx& c) {
    constexpr KnotDrag DRAG = {.knot = 0, .by = {61, -370}, .begins_at = 1.7, .seconds = 0.9};
    filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = 0, .hosted = true},
                                    .from = 1.9, .every = 0.05, .count = 32, .columns = 8,
                                    .part = {20, 110, 500, 600}, .shown = 200,
                                    .act = [=](Game& game, double t) { drag_knot(game, t, DRAG); }});
}};

static const Sheet HINT{"yarn_tangle-hint", 8 * 208 + 8, 2 * 364 + 8, [](Ctx& c) {
    const auto press_hint_button = [](Game& game, double t) {
        auto& run = static_cast<YarnRun&>(game.rules());
        if (at_moment(t, 0.4)) run.skip_intro();
        if (at_moment(t, 1)) tap(run, run.hint_button());
    };
    filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = 3, .hosted = true},
                                    .from = 1, .every = 0.09, .count = 16, .columns = 8,
                                    .shown = 200, .act = press_hint_button});
}};

static const Sheet BALL{"yarn_tangle-ball", 8 * 208 + 8, 5 * 364 + 8, [](Ctx& c) {
    const auto win = [](Game& game, double t) {
        if (at_moment(t, 1)) game.rules().win_now();
    };
    filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = 4, .hosted = true},
                                    .from = 1, .every = 0.11, .count = 40, .columns = 8, .shown = 200, .act = win});
}};

static const Sheet OPENINGS{"yarn_tangle-openings", 8 * 208 + 8, 3 * 168 + 8, [](Ctx& c) {
    for (int level = 0; level < 3; level++) {
        const auto row = c.scoped_save();
        c.translate(0, 168 * level);
        filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = level, .hosted = true},
                                        .from = 0.1, .every = 0.22, .count = 8, .columns = 8,
                                        .part = {100, 290, 340, 272}, .shown = 200});
    }
}};

static const Sheet ALONE{"yarn_tangle-alone", 4 * 308 + 8, 540 + 8, [](Ctx& c) {
    const auto quit = [](Game& game, double t) {
        // The quit button has to be pressed twice.
        if (at_moment(t, 2.5) || at_moment(t, 3.2)) tap(game.rules(), game.rules().quit_button());
    };
    filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = 2},
                                    .from = 2.2, .every = 0.6, .count = 4, .columns = 4, .act = quit});
}};

}  // namespace tuft
