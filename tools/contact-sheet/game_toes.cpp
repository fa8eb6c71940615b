// Pictures of the game "toes", in which the Fip pats the sleeping human's toes. They are for comparing the game before
// and after a change, and show each level, the pages of the opening, feet and hands in every skin colour, and the human
// waking up.
#include "filmstrip.h"
#include "games/toes/rules.h"

namespace tuft {

extern const GameEntry GAME_toes;

using toes::ToesRun;

namespace {

const auto LEVELS = level_sheets({.name = "toes", .game = GAME_toes, .interval = 1.9, .rows = 3});

Film lesson_film(int column) {
    constexpr double FIRST_PAGE = 0.9, SECOND_PAGE = 4.1;  // in seconds
    struct LessonPage {
        int level_index;
        double shown_at;
    };
    constexpr LessonPage PAGES[] = {
        {0, FIRST_PAGE}, {2, FIRST_PAGE}, {2, SECOND_PAGE}, {3, FIRST_PAGE}, {4, FIRST_PAGE}, {4, SECOND_PAGE},
    };
    constexpr Rect PAGE_IN_VIEW = {60, 330, 420, 340};
    const LessonPage& page = PAGES[column];
    return {.options = {.level_index = page.level_index, .hosted = true},
            .first_picture_at = page.shown_at,
            .interval = 0.8,
            .part = PAGE_IN_VIEW};
}

// Before a level begins, pages explain what is new in it. The sheet has a column for each of these pages. The second page
// of a level appears by itself after some seconds.
const Sheet LESSONS = film_sheet(
    {.name = "toes-lessons", .game = GAME_toes, .columns = 6, .rows = 2, .picture_width = 250, .row_height = 212,
     .columns_per_film = 1},
    lesson_film);

// Makes toes, a sock and two arms come out from under the duvet. The Fip pats the toes and an arm, and then the duvet
// twitches.
void pat_toes_and_arm(Game& game, double t) {
    using enum toes::Target::Kind;
    constexpr int LEFT_ARM = 0, LEFT_FOOT = 1, RIGHT_FOOT = 2, RIGHT_ARM = 3;  // indexes into toes::LANES
    auto& run = run_of<ToesRun>(game);
    if (t == 0) run.skip_intro();
    if (at_moment(t, 0.1)) {
        run.bring_out(toes, LEFT_FOOT);
        run.bring_out(sock, RIGHT_FOOT);
        run.bring_out(arm, LEFT_ARM);
        run.bring_out(arm, RIGHT_ARM);
    }
    if (at_moment(t, 1)) press(run, toes::LANES[LEFT_FOOT].at);
    if (at_moment(t, 1.2)) press(run, toes::LANES[LEFT_ARM].at);
    if (at_moment(t, 1.5)) run.bring_out(twitch, RIGHT_FOOT);
}

Film film_with_skin(int skin) {
    constexpr Rect DUVET = {0, 500, 540, 460};
    HumanLook human;
    human.skin = skin;
    human.top_colour = skin;
    return {.options = {.human_look = human, .hosted = true},
            .first_picture_at = 0.2,
            .interval = 0.22,
            .part = DUVET,
            .play = pat_toes_and_arm};
}

// A row for each skin colour.
const Sheet SKIN_COLOURS = film_sheet(
    {.name = "toes-skins", .game = GAME_toes, .columns = 8, .rows = 5, .picture_width = 200, .row_height = 178,
     .rows_per_film = 1},
    film_with_skin);

// Makes the human mumble, wake up and hug the Fip.
void wake_human(Game& game, double t) {
    auto& run = run_of<ToesRun>(game);
    if (t == 0) run.skip_intro();
    const bool begins_to_mumble = at_moment(t, 2.2), wakes_up = at_moment(t, 2.7);
    if (begins_to_mumble) {
        run.wakefulness = 85;
        run.mumble_seconds_left = 1.2;
    }
    if (wakes_up) run.fail_now();
}

Film waking_film(int hair_style) {
    constexpr Rect HEAD_OF_BED = {110, 170, 320, 320};
    return {.options = {.level_index = 4, .human_look = human_with(hair_style), .hosted = true},
            .first_picture_at = 1.95,
            .interval = 0.33,
            .part = HEAD_OF_BED,
            .play = wake_human};
}

// A row for each hair style.
const Sheet AWAKE = film_sheet(
    {.name = "toes-awake", .game = GAME_toes, .columns = 8, .rows = 7, .picture_width = 200, .row_height = 208,
     .rows_per_film = 1},
    waking_film);

}  // namespace

}  // namespace tuft
