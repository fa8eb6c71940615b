// Pictures of the hoover game in its mode "dodge", in which the Fip saves toys from the hoover. They are for comparing
// the game before and after a change, and show each level, the most important moments, light and dark figures, and the
// pages of the opening.
#include "filmstrip.h"
#include "games/hoover/dodge/rules.h"

namespace tuft {

extern const GameEntry GAME_hoover;

using hoover::DodgeRun;
using hoover::place_of;
using hoover::Seat;

namespace {

const auto LEVELS = level_sheets(
    {.name = "hoover-dodge", .game = GAME_hoover, .interval = 1.5, .rows = 2, .mode = "dodge"});

constexpr Rect SEATS_AND_FLOOR = {0, 250, 540, 756};  // the view without the HUD at its top

// ---- moments ----

struct Moment {
    const char* name;
    int level_index;
    double first_picture_at, interval;                 // in seconds
    void (*play)(DodgeRun& run, double t) = nullptr;   // called before each frame; null if the player does nothing
};

Sheet moment_sheet(const Moment& moment) {
    const auto play = [=](Game& game, double t) {
        if (t == 0) game.rules().skip_intro();
        if (moment.play) moment.play(run_of<DodgeRun>(game), t);
    };
    return film_sheet(
        {.name = moment.name, .game = GAME_hoover, .columns = 6, .rows = 3, .picture_width = 320, .row_height = 460},
        {.options = {.level_index = moment.level_index, .hosted = true},
         .first_picture_at = moment.first_picture_at,
         .interval = moment.interval,
         .part = SEATS_AND_FLOOR,
         .play = play});
}

void fetch_toy(DodgeRun& run, double t) {
    if (at_moment(t, 0.98)) tap(run, run.toys[2].at);
    if (at_moment(t, 2)) tap(run, place_of(Seat::box).at);
}
void be_scared_with_toy(DodgeRun& run, double t) {
    if (at_moment(t, 2)) tap(run, run.toys[1].at);
    if (at_moment(t, 3)) run.scare_now();
}

const Sheet MOMENTS[] = {
    moment_sheet({.name = "hoover-dodge-fetch", .level_index = 0, .first_picture_at = 0.9, .interval = 0.12,
                  .play = fetch_toy}),
    moment_sheet({.name = "hoover-dodge-scare", .level_index = 0, .first_picture_at = 2.9, .interval = 0.1,
                  .play = be_scared_with_toy}),
    // The human pokes the nozzle into the Fip's seat.
    moment_sheet({.name = "hoover-dodge-nozzle", .level_index = 3, .first_picture_at = 6.2, .interval = 0.2}),
    // The human drops a toy.
    moment_sheet({.name = "hoover-dodge-drop", .level_index = 2, .first_picture_at = 7.7, .interval = 0.1}),
};

// ---- a row for each combination of a light or dark Fip and a light or dark human ----

void visit_floor_box_and_sill(Game& game, double t) {
    constexpr Vec2 FLOOR = {230, 640};
    auto& run = run_of<DodgeRun>(game);
    if (t == 0) run.skip_intro();
    if (at_moment(t, 0.68)) tap(run, FLOOR);
    if (at_moment(t, 2)) tap(run, place_of(Seat::box).at);
    if (at_moment(t, 3)) tap(run, place_of(Seat::sill).at);
}

Film film_with_look(int row) {
    constexpr int WHITE_COAT = 0, BLACK_COAT = 8, PALEST_SKIN = 0, DARKEST_SKIN = 4;
    FipLook fip;
    fip.base_colour = row % 2 == 0 ? WHITE_COAT : BLACK_COAT;
    fip.pattern = Pattern::solid;
    HumanLook human;
    human.skin = row < 2 ? DARKEST_SKIN : PALEST_SKIN;
    return {.options = {.level_index = 3, .fip_look = fip, .human_look = human, .hosted = true},
            .first_picture_at = 0.3,
            .interval = 0.75,
            .part = SEATS_AND_FLOOR,
            .play = visit_floor_box_and_sill};
}
const Sheet LOOKS = film_sheet(
    {.name = "hoover-dodge-looks", .game = GAME_hoover, .columns = 6, .rows = 4, .picture_width = 320,
     .row_height = 460, .rows_per_film = 1},
    film_with_look);

// ---- a row for each page of the openings ----

Film lesson_film(int row) {
    struct LessonPage {
        int level_index, page_index;
    };
    constexpr LessonPage PAGES[] = {{0, 0}, {0, 1}, {2, 0}, {3, 0}, {4, 0}};
    constexpr Rect PAGE_IN_VIEW = {90, 300, 360, 360};
    const LessonPage page = PAGES[row];
    const auto turn_to_page = [=](Game& game, double t) {
        if (t == 0) game.rules().intro_page = page.page_index;
    };
    return {.options = {.level_index = page.level_index, .hosted = true},
            .first_picture_at = 0.4,
            .interval = 0.4,
            .part = PAGE_IN_VIEW,
            .play = turn_to_page};
}
const Sheet LESSONS = film_sheet(
    {.name = "hoover-dodge-lessons", .game = GAME_hoover, .columns = 8, .rows = 5, .picture_width = 240,
     .row_height = 248, .rows_per_film = 1},
    lesson_film);

}  // namespace

}  // namespace tuft
