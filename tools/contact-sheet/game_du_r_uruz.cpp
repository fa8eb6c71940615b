// Pictures of the game "du_r_uruz", in which the Fip flows into boxes like a liquid. They are for comparing the game
// before and after a change, and show each level, the Fip flowing into its box, the pages of the opening, the Fip in
// good and bad seats, and the pause overlay.
#include "filmstrip.h"
#include "rules/grid.h"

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
    std::vector<Json::Array> moves = {};  // the player's moves, as arguments of the operation dbg_move
    Json::Array seat;                     // the Fip's seat, as arguments of the operation dbg_sit
    Preset fip;
};

Json::Array open_box(Cell box) { return {"f", box.x, box.y}; }
Json::Array push_up(Cell thing) { return {"p", thing.x, thing.y, "U"}; }
Json::Array seat(const char* pose, int quarter_turns, Cell at) { return {pose, quarter_turns, at.x, at.y}; }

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
        {.level_index = 0, .moves = {open_box({2, 2})}, .seat = seat("stretch", 0, {1, 2}), .fip = PRESETS[2]},
        {.level_index = 0, .moves = {open_box({2, 2})}, .seat = seat("loaf", 1, {2, 2}), .fip = PRESETS[7]},
        {.level_index = 1, .seat = seat("curl", 2, {1, 2}), .fip = PRESETS[1]},
        {.level_index = 1, .seat = seat("stretch", 3, {4, 2}), .fip = PRESETS[4]},
        {.level_index = 4, .moves = {push_up({2, 3}), push_up({2, 4})}, .seat = seat("sploot", 0, {1, 4}),
         .fip = PRESETS[6]},
        {.level_index = 3, .moves = {open_box({2, 2})}, .seat = seat("sploot", 2, {1, 1}), .fip = PRESETS[5]},
    };
    constexpr int COLUMN_BEFORE_PAUSE = 6, COLUMN_IN_PAUSE = 7;
    constexpr double SECONDS_BEFORE_PAUSE = 0.5, SECONDS_IN_PAUSE = 1.5;  // the pause begins after a second
    if (column == COLUMN_BEFORE_PAUSE) return film_of_pause(SECONDS_BEFORE_PAUSE);
    if (column == COLUMN_IN_PAUSE) return film_of_pause(SECONDS_IN_PAUSE);
    return film_of_seat(seats[column]);
}
const Sheet SEATS = film_sheet(
    {.name = "du_r_uruz-seats", .game = GAME_du_r_uruz, .columns = 8, .rows = 1, .picture_width = 240,
     .row_height = 435, .columns_per_film = 1},
    seat_or_pause_film);

}  // namespace

}  // namespace tuft
