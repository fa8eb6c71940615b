// Daru Zadede: each level through a whole game of the built-in player, strands that come free, a hint, the Fip and its ball, and the openings.
#include "filmstrip.h"
#include "games/yarn_tangle/rules.h"

namespace tuft {

extern const GameEntry GAME_yarn_tangle;

using yarn_tangle::YarnRun;

static const LevelSheets LEVELS{"yarn_tangle", GAME_yarn_tangle, 1.15, 2};

// A finger that carries one knot of a level away, beginning at so many seconds.
static std::function<void(Game&, double)> carries(int knot, Vec2 by, double from, double seconds) {
    return [=](Game& game, double t) {
        auto& run = static_cast<YarnRun&>(game.rules());
        const Vec2 at = yarn_tangle::share_to_stage(run.knot_area(), run.puzzle.start[size_t(knot)]);
        const double way = (t - from) / seconds;
        if (at_moment(t, 0.4)) run.skip_intro();
        if (at_moment(t, from)) run.touch(Run::TouchPhase::down, {1, at});
        else if (way > 0 && way < 1) run.touch(Run::TouchPhase::move, {1, at + by * smoothstep(way)});
        else if (way >= 1) run.touch(Run::TouchPhase::up, {1, at + by});
    };
}

static const Sheet FREE{"yarn_tangle-free", 8 * 208 + 8, 4 * 248 + 8, [](Ctx& c) {
    filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = 0, .hosted = true}, .from = 1.9, .every = 0.05, .count = 32, .columns = 8,
                                    .part = {20, 110, 500, 600}, .shown = 200, .act = carries(0, {61, -370}, 1.7, 0.9)});
}};

static const Sheet HINT{"yarn_tangle-hint", 8 * 208 + 8, 2 * 364 + 8, [](Ctx& c) {
    filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = 3, .hosted = true}, .from = 1, .every = 0.09, .count = 16, .columns = 8, .shown = 200,
                                    .act = [](Game& game, double t) {
        auto& run = static_cast<YarnRun&>(game.rules());
        if (at_moment(t, 0.4)) run.skip_intro();
        if (at_moment(t, 1)) {
            run.touch(Run::TouchPhase::down, {1, run.hint_button()});
            run.touch(Run::TouchPhase::up, {1, run.hint_button()});
        }
    }});
}};

static const Sheet BALL{"yarn_tangle-ball", 8 * 208 + 8, 5 * 364 + 8, [](Ctx& c) {
    filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = 4, .hosted = true}, .from = 1, .every = 0.11, .count = 40, .columns = 8, .shown = 200,
                                    .act = [](Game& game, double t) {
        if (at_moment(t, 1)) game.rules().win_now();
    }});
}};

static const Sheet OPENINGS{"yarn_tangle-openings", 8 * 208 + 8, 3 * 168 + 8, [](Ctx& c) {
    for (int level = 0; level < 3; level++) {
        const auto row = c.scoped_save();
        c.translate(0, 168 * level);
        filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = level, .hosted = true}, .from = 0.1, .every = 0.22, .count = 8, .columns = 8,
                                        .part = {100, 290, 340, 272}, .shown = 200});
    }
}};

static const Sheet ALONE{"yarn_tangle-alone", 4 * 308 + 8, 540 + 8, [](Ctx& c) {
    filmstrip(c, GAME_yarn_tangle, {.options = {.level_index = 2}, .from = 2.2, .every = 0.6, .count = 4, .columns = 4, .act = [](Game& game, double t) {
        Run& run = game.rules();
        const Vec2 at = run.settings.quit_button + Vec2{0, run.fit.hud_top};
        if (at_moment(t, 2.5) || at_moment(t, 3.2)) {
            run.touch(Run::TouchPhase::down, {1, at});
            run.touch(Run::TouchPhase::up, {1, at});
        }
    }});
}};

}  // namespace tuft
