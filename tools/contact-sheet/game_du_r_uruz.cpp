// Pictures of the game "du_r_uruz", in which the Fip flows into boxes like a liquid. They are for comparing the game
// before and after a change, and show each level, the Fip flowing into its box, the pages of the opening, the Fip in
// good and bad seats, and the pause overlay.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_du_r_uruz;

namespace {

const auto LEVELS = level_sheets({.name = "du_r_uruz", .game = GAME_du_r_uruz, .interval = 1, .rows = 2});

// ---- the Fip flows into its box: two rows each for the first and the fifth level ----

Film film_of_flowing_fip(int film) {
    constexpr Rect BOX_OF_FIRST_LEVEL = {130, 380, 200, 180}, BOX_OF_FIFTH_LEVEL = {80, 500, 300, 270};
    const bool is_first_level = film == 0;
    const auto win = [](Game& game, double t) {
        if (at_moment(t, 0.2)) game.rules().win_now();
    };
    return {.options = {.level_index = is_first_level ? 0 : 4, .hosted = true},
            .first_picture_at = 0.25,
            .interval = 0.09,
            .part = is_first_level ? BOX_OF_FIRST_LEVEL : BOX_OF_FIFTH_LEVEL,
            .play = win};
}
const Sheet POUR = film_sheet(
    {.name = "du_r_uruz-pour", .game = GAME_du_r_uruz, .columns = 8, .rows = 4, .picture_width = 200,
     .row_height = 188, .rows_per_film = 2},
    film_of_flowing_fip);

// ---- a row for each page of the openings ----

Film lesson_film(int row) {
    struct LessonPage {
        int level_index;
        bool is_second_page = false;
    };
    constexpr LessonPage PAGES[] = {
        {.level_index = 0},
        {.level_index = 0, .is_second_page = true},
        {.level_index = 1},
        {.level_index = 2},
        {.level_index = 4},
    };
    constexpr Rect PAGE_IN_VIEW = {50, 230, 440, 460};
    const LessonPage page = PAGES[row];
    const auto turn_page = [=](Game& game, double t) {
        constexpr Vec2 ANYWHERE = {200, 500};
        if (page.is_second_page && at_moment(t, 0.5)) press(game.rules(), ANYWHERE);
    };
    return {.options = {.level_index = page.level_index, .hosted = true},
            .first_picture_at = 0.8,
            .interval = 0.42,
            .part = PAGE_IN_VIEW,
            .play = turn_page};
}
const Sheet LESSONS = film_sheet(
    {.name = "du_r_uruz-lessons", .game = GAME_du_r_uruz, .columns = 8, .rows = 5, .picture_width = 200,
     .row_height = 218, .rows_per_film = 1},
    lesson_film);

// ---- the Fip in good and bad seats, and the pause overlay ----

// A picture of the Fip in a seat. The moves and the seat are arguments of the game's driver operations, because those
// also accept seats in which the Fip doesn't fit.
struct SeatPicture {
    int level_index;
    std::vector<Json::Array> moves;  // for the operation dbg_move
    Json::Array seat;                // for the operation dbg_sit: pose, quarter turns, column and row
    Preset fip;
};

Json::Array open_box(int column, int row) { return {"f", column, row}; }
Json::Array push_up(int column, int row) { return {"p", column, row, "U"}; }

Film film_of_seat(const SeatPicture& picture) {
    const auto sit_down = [=](Game& game, double t) {
        if (t > 0) return;
        game.rules().skip_intro();
        for (const Json::Array& move : picture.moves) game.operations.call("dbg_move", move);
        game.operations.call("dbg_sit", picture.seat);
    };
    return {.options = {.level_index = picture.level_index, .fip_look = picture.fip.applied_to({}), .hosted = true},
            .first_picture_at = 1.5,
            .play = sit_down};
}

// Returns a film of a game with its own pause button, which is pressed after a second.
Film film_of_pause(double picture_at) {
    const auto press_pause_button = [](Game& game, double t) {
        if (at_moment(t, 1)) press(game.rules(), game.rules().quit_button());
    };
    return {.options = {.level_index = 5}, .first_picture_at = picture_at, .play = press_pause_button};
}

Film seat_or_pause_film(int column) {
    const SeatPicture seats[] = {
        // level, moves of the player, seat of the Fip, look of the Fip
        {0,       {open_box(2, 2)},               {"stretch", 0, 1, 2}, PRESETS[2]},
        {0,       {open_box(2, 2)},               {"loaf", 1, 2, 2},    PRESETS[7]},
        {1,       {},                             {"curl", 2, 1, 2},    PRESETS[1]},
        {1,       {},                             {"stretch", 3, 4, 2}, PRESETS[4]},
        {4,       {push_up(2, 3), push_up(2, 4)}, {"sploot", 0, 1, 4},  PRESETS[6]},
        {3,       {open_box(2, 2)},               {"sploot", 2, 1, 1},  PRESETS[5]},
    };
    constexpr int BEFORE_PAUSE = 6;
    if (column < BEFORE_PAUSE) return film_of_seat(seats[column]);
    return film_of_pause(column == BEFORE_PAUSE ? 0.5 : 1.5);
}
const Sheet SEATS = film_sheet(
    {.name = "du_r_uruz-seats", .game = GAME_du_r_uruz, .columns = 8, .rows = 1, .picture_width = 240,
     .row_height = 435, .columns_per_film = 1},
    seat_or_pause_film);

}  // namespace

}  // namespace tuft
