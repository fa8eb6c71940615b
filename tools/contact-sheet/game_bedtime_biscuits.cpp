// Pictures of the game "bedtime_biscuits", for comparing them before and after a change: each level, the opening pages,
// the Fip's kneading, humans who fall asleep, and the closing scene.
#include "filmstrip.h"
#include "games/bedtime_biscuits/rules.h"

namespace tuft {

extern const GameEntry GAME_bedtime_biscuits;

namespace {

const auto LEVELS = level_sheets(
    {.name = "bedtime_biscuits", .game = GAME_bedtime_biscuits, .interval = 1.9, .rows = 3});

Film lesson_film(int level) {
    constexpr Rect PAGE = {60, 330, 420, 340};
    return {.options = {.level_index = level, .hosted = true}, .first_picture_at = 0.9, .interval = 0.65, .part = PAGE};
}

// A column for each level, with three pictures of its opening page.
const Sheet LESSONS = film_sheet(
    {.name = "bedtime_biscuits-lessons", .game = GAME_bedtime_biscuits, .columns = 6, .rows = 3, .picture_width = 250,
     .row_height = 212, .columns_per_film = 1},
    lesson_film);

Film kneading_film(int row) {
    struct Moment {
        int level_index;
        double begins_at, interval;  // measured, in seconds
    };
    constexpr Moment SINGLE_KNEAD = {.level_index = 0, .begins_at = 7.6, .interval = 0.1};
    constexpr Moment DOUBLE_KNEAD = {.level_index = 5, .begins_at = 7.6, .interval = 0.1};
    constexpr Moment HUMAN_ROLLS_OVER = {.level_index = 2, .begins_at = 20.4, .interval = 0.25};
    constexpr Moment MOMENTS[] = {SINGLE_KNEAD, DOUBLE_KNEAD, HUMAN_ROLLS_OVER};
    constexpr Rect BED = {60, 325, 420, 440};
    const Moment& moment = MOMENTS[row];
    return {.options = {.level_index = moment.level_index, .hosted = true, .demo = true},
            .first_picture_at = moment.begins_at,
            .interval = moment.interval,
            .part = BED};
}

// The moments when the built-in player's Fip kneads once, when it kneads twice in a row, and when the human rolls over.
const Sheet KNEADING = film_sheet(
    {.name = "bedtime_biscuits-kneads", .game = GAME_bedtime_biscuits, .columns = 8, .rows = 3, .picture_width = 250,
     .row_height = 270, .rows_per_film = 1},
    kneading_film);

Film film_of_human_falling_asleep(int hair_style) {
    constexpr Rect HUMAN_AND_FIP = {100, 270, 340, 476};
    // The first picture shows the beginning of the first level, and the last one the sleeping human at its end.
    constexpr double LEVEL_BEGINS_AT = 3.2, HUMAN_SLEEPS_AT = 31.9, PICTURES = 8;
    FipLook fip;
    fip.base_colour = (hair_style + 8) % 10;
    fip.build = Build(hair_style % 3);
    return {.options = {.fip_look = fip, .human_look = human_with(hair_style), .hosted = true, .demo = true},
            .first_picture_at = LEVEL_BEGINS_AT,
            .interval = (HUMAN_SLEEPS_AT - LEVEL_BEGINS_AT) / (PICTURES - 1),
            .part = HUMAN_AND_FIP};
}

// A row for each hair style. The human falls asleep during the first level. Each human has a different Fip.
const Sheet HUMANS_FALLING_ASLEEP = film_sheet(
    {.name = "bedtime_biscuits-faces", .game = GAME_bedtime_biscuits, .columns = 8, .rows = 7, .picture_width = 200,
     .row_height = 288, .rows_per_film = 1},
    film_of_human_falling_asleep);

void win_at_once(Game& game, double t) {
    if (t == 0) game.rules().win_now();
}
const Sheet END = film_sheet(
    {.name = "bedtime_biscuits-end", .game = GAME_bedtime_biscuits, .columns = 8, .rows = 2, .picture_width = 250,
     .row_height = 460},
    {.options = {.hosted = true}, .first_picture_at = 0.5, .interval = 0.3, .play = win_at_once});

}  // namespace

}  // namespace tuft
