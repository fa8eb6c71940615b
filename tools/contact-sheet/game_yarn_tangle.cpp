// Pictures of the game "yarn_tangle", in which the player untangles yarn. They are for comparing the game before and
// after a change, and show each level, the last move of a puzzle, a hint, the closing scene, the openings, and the quit
// button.
#include "filmstrip.h"
#include "games/yarn_tangle/rules.h"

namespace tuft {

extern const GameEntry GAME_yarn_tangle;

using yarn_tangle::YarnRun;

namespace {

const auto LEVELS = level_sheets({.name = "yarn_tangle", .game = GAME_yarn_tangle, .interval = 1.15, .rows = 2});

// Solves the first level: drags a knot up, until its strands don't cross any others.
void drag_last_knot(Game& game, double t) {
    constexpr size_t KNOT = 0;
    constexpr Vec2 DRAG_BY = {61, -370};  // in stage units
    constexpr double DRAG_AT = 1.7, DRAG_SECONDS = 0.9;
    auto& run = run_of<YarnRun>(game);
    const Vec2 start = yarn_tangle::share_to_stage(run.knot_area(), run.puzzle.start[KNOT]);
    const double progress = (t - DRAG_AT) / DRAG_SECONDS;
    if (at_moment(t, 0.4)) run.skip_intro();
    if (at_moment(t, DRAG_AT)) press(run, start);
    else if (progress > 0 && progress < 1) drag(run, start + DRAG_BY * smoothstep(progress));
    else if (progress >= 1) release(run, start + DRAG_BY);
}
const Sheet LAST_MOVE = film_sheet(
    {.name = "yarn_tangle-free", .game = GAME_yarn_tangle, .columns = 8, .rows = 4, .picture_width = 200,
     .row_height = 248},
    {.options = {.hosted = true},
     .first_picture_at = 1.9,
     .interval = 0.05,
     .part = {20, 110, 500, 600},
     .play = drag_last_knot});

void press_hint_button(Game& game, double t) {
    auto& run = run_of<YarnRun>(game);
    if (at_moment(t, 0.4)) run.skip_intro();
    if (at_moment(t, 1)) tap(run, run.hint_button());
}
const Sheet HINT = film_sheet(
    {.name = "yarn_tangle-hint", .game = GAME_yarn_tangle, .columns = 8, .rows = 2, .picture_width = 200,
     .row_height = 364},
    {.options = {.level_index = 3, .hosted = true},
     .first_picture_at = 1,
     .interval = 0.09,
     .play = press_hint_button});

// In the closing scene, the yarn winds itself up into a ball.
void win_after_a_second(Game& game, double t) {
    if (at_moment(t, 1)) game.rules().win_now();
}
const Sheet BALL = film_sheet(
    {.name = "yarn_tangle-ball", .game = GAME_yarn_tangle, .columns = 8, .rows = 5, .picture_width = 200,
     .row_height = 364},
    {.options = {.level_index = 4, .hosted = true},
     .first_picture_at = 1,
     .interval = 0.11,
     .play = win_after_a_second});

Film opening_film(int level) {
    constexpr Rect CARD = {100, 290, 340, 272};
    return {.options = {.level_index = level, .hosted = true}, .first_picture_at = 0.1, .interval = 0.22, .part = CARD};
}

// A row for each of the first three levels.
const Sheet OPENINGS = film_sheet(
    {.name = "yarn_tangle-openings", .game = GAME_yarn_tangle, .columns = 8, .rows = 3, .picture_width = 200,
     .row_height = 168, .rows_per_film = 1},
    opening_film);

// The game's own quit button has to be pressed twice.
void press_quit_button_twice(Game& game, double t) {
    if (at_moment(t, 2.5) || at_moment(t, 3.2)) tap(game.rules(), game.rules().quit_button());
}
const Sheet QUIT = film_sheet(
    {.name = "yarn_tangle-alone", .game = GAME_yarn_tangle, .columns = 4, .rows = 1, .picture_width = 300,
     .row_height = 540},
    {.options = {.level_index = 2}, .first_picture_at = 2.2, .interval = 0.6, .play = press_quit_button_twice});

}  // namespace

}  // namespace tuft
