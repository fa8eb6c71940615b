// Pictures of the game "sunbeam", in which the player guides sunlight to the Fip's cushion. They are for comparing the
// game before and after a change, and show each level, the Fip falling asleep, the openings, and the pause overlay.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_sunbeam;

namespace {

const auto LEVELS = level_sheets({.name = "sunbeam", .game = GAME_sunbeam, .interval = 0.9, .rows = 3});

// The built-in player has solved the first level, and the Fip falls asleep on its cushion.
constexpr Rect CUSHION = {284, 580, 200, 170};
const Sheet NAP = film_sheet(
    {.name = "sunbeam-nap", .game = GAME_sunbeam, .columns = 8, .rows = 5, .picture_width = 200, .row_height = 178},
    {.options = {.hosted = true, .demo = true}, .first_picture_at = 3.1, .interval = 0.16, .part = CUSHION});

Film lesson_film(int row) {
    constexpr int LEVELS_WITH_OPENING[] = {0, 1, 2, 3, 5};
    constexpr Rect PAGE = {60, 270, 420, 410};
    return {.options = {.level_index = LEVELS_WITH_OPENING[row], .hosted = true},
            .first_picture_at = 0.5,
            .interval = 0.42,
            .part = PAGE};
}

// A row for each level that has an opening.
const Sheet LESSONS = film_sheet(
    {.name = "sunbeam-lessons", .game = GAME_sunbeam, .columns = 8, .rows = 5, .picture_width = 200, .row_height = 202,
     .rows_per_film = 1},
    lesson_film);

// Opens the pause overlay with the game's own pause button, and quits there.
void pause_and_quit(Game& game, double t) {
    Run& run = game.rules();
    if (at_moment(t, 0.5)) tap(run, run.quit_button());
    if (at_moment(t, 1)) tap(run, run.overlay_quit_button());
}
const Sheet PAUSE = film_sheet(
    {.name = "sunbeam-alone", .game = GAME_sunbeam, .columns = 4, .rows = 1, .picture_width = 300, .row_height = 540},
    {.options = {.level_index = 4}, .first_picture_at = 0.2, .interval = 0.5, .play = pause_and_quit});

}  // namespace

}  // namespace tuft
