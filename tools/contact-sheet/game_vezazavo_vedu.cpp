// Pictures of the game "vezazavo_vedu", in which raindrops race down a window. They are for comparing the game before
// and after a change, and show each level, the pages of the opening, and a drop that swallows another one.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_vezazavo_vedu;

namespace {

const auto LEVELS = level_sheets({.name = "vezazavo_vedu", .game = GAME_vezazavo_vedu, .interval = 0.9, .rows = 3});

Film lesson_film(int row) {
    constexpr Rect PAGE = {60, 270, 420, 410};
    const bool is_second_page = row == 1;
    const int level = row == 0 ? 0 : row - 1;
    const auto turn_page = [=](Game& game, double t) {
        if (is_second_page && at_moment(t, 0.4)) press(game.rules(), {200, 400});
    };
    return {.options = {.level_index = level, .hosted = true},
            .first_picture_at = is_second_page ? 0.9 : 0.5,
            .interval = 0.42,
            .part = PAGE,
            .play = turn_page};
}

// A row for each page of the openings. Only the first level has two pages.
const Sheet LESSONS = film_sheet(
    {.name = "vezazavo_vedu-lessons", .game = GAME_vezazavo_vedu, .columns = 8, .rows = 7, .picture_width = 200,
     .row_height = 202, .rows_per_film = 1},
    lesson_film);

// The built-in player's drop meets a smaller one and swallows it. Time and place were measured.
const Sheet MEETING = film_sheet(
    {.name = "vezazavo_vedu-meeting", .game = GAME_vezazavo_vedu, .columns = 8, .rows = 3, .picture_width = 200,
     .row_height = 238},
    {.options = {.level_index = 3, .hosted = true, .demo = true},
     .first_picture_at = 5.4,
     .interval = 0.075,
     .part = {330, 90, 200, 230}});

}  // namespace

}  // namespace tuft
