// Pictures of the game "vezazavo_vedu", in which raindrops race down a window. They are for comparing the game before
// and after a change, and show each level, the pages of the opening, and a drop that swallows another one.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_vezazavo_vedu;

namespace {

const auto LEVELS = level_sheets({.name = "vezazavo_vedu", .game = GAME_vezazavo_vedu, .interval = 0.9, .rows = 3});

Film lesson_film(int row) {
    struct LessonPage {
        int level_index;
        bool is_second_page = false;
    };
    constexpr LessonPage PAGES[] = {
        {.level_index = 0}, {.level_index = 0, .is_second_page = true},
        {.level_index = 1}, {.level_index = 2}, {.level_index = 3}, {.level_index = 4}, {.level_index = 5},
    };
    constexpr Rect PAGE_IN_VIEW = {60, 270, 420, 410};
    const LessonPage page = PAGES[row];
    const auto turn_page = [=](Game& game, double t) {
        constexpr Vec2 ANYWHERE = {200, 400};
        if (page.is_second_page && at_moment(t, 0.4)) press(game.rules(), ANYWHERE);
    };
    return {.options = {.level_index = page.level_index, .hosted = true},
            .first_picture_at = page.is_second_page ? 0.9 : 0.5,
            .interval = 0.42,
            .part = PAGE_IN_VIEW,
            .play = turn_page};
}

// A row for each page of the openings.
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
