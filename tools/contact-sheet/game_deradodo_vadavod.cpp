// Pictures of the game "deradodo_vadavod", in which the Fip runs along a hall at night. They are for comparing the game
// before and after a change, and show each level, the Fip's moves, both endings, different looks, and the openings.
#include "filmstrip.h"
#include "games/deradodo_vadavod/rules.h"

namespace tuft {

extern const GameEntry GAME_deradodo_vadavod;

using deradodo_vadavod::NightRun;

namespace {

const auto LEVELS = level_sheets(
    {.name = "deradodo_vadavod", .game = GAME_deradodo_vadavod, .interval = 1.2, .rows = 3});

// Skips the opening, and makes the Fip run on from a point of the hall. `speed` is in units a second.
void start_running(NightRun& run, double x, double speed) {
    run.start_running_now();
    run.place_fip(x);
    run.fip.speed = speed;
}

// ---- the Fip's moves, by a finger that comes down once ----

struct Move {
    const char* name;
    int level_index = 0;
    double start_x;          // where in the hall the Fip starts to run; measured, just before an obstacle
    double press_at = 0.1;   // seconds until the finger comes down
    double lift_at = 0.2;    // seconds until the finger lifts
    bool swipes = false;     // whether the finger swipes down, which makes the Fip slink
    double interval = 0.05;  // seconds between two pictures
};
constexpr double NEVER = 1e9;

void play_move(NightRun& run, const Move& move, double t) {
    constexpr Vec2 FINGER = {200, 448}, FINGER_AFTER_SWIPE = {200, 500};
    if (t == 0) {
        start_running(run, move.start_x, run.level.start_speed);
        run.in_tutorial = false;
    }
    if (at_moment(t, move.press_at)) press(run, FINGER);
    if (move.swipes && at_moment(t, move.press_at + 0.03)) drag(run, FINGER_AFTER_SWIPE);
    if (at_moment(t, move.lift_at)) release(run, FINGER);
}

Sheet move_sheet(const Move& move) {
    constexpr Rect AROUND_FIP = {40, 380, 460, 460};
    return film_sheet(
        {.name = move.name, .game = GAME_deradodo_vadavod, .columns = 6, .rows = 4, .picture_width = 320,
         .row_height = 328},
        {.options = {.level_index = move.level_index, .hosted = true},
         .first_picture_at = 0.05,
         .interval = move.interval,
         .part = AROUND_FIP,
         .play = [=](Game& game, double t) { play_move(run_of<NightRun>(game), move, t); }});
}
const Sheet MOVES[] = {
    move_sheet({.name = "deradodo_vadavod-hop", .start_x = 450}),
    move_sheet({.name = "deradodo_vadavod-leap", .level_index = 1, .start_x = 740, .lift_at = 0.5}),
    move_sheet({.name = "deradodo_vadavod-knock", .level_index = 1, .start_x = 740, .press_at = NEVER}),
    move_sheet({.name = "deradodo_vadavod-slink", .level_index = 3, .start_x = 770, .lift_at = 0.7, .swipes = true}),
    move_sheet({.name = "deradodo_vadavod-stairs", .level_index = 4, .start_x = 1000, .press_at = 0.4, .lift_at = 0.5,
                .interval = 0.08}),
};

// ---- the end of a level ----

constexpr double MIDDLE_OF_HALL = 1200;

Sheet end_sheet(const char* name, void (*end_level)(NightRun&)) {
    const auto play = [=](Game& game, double t) {
        auto& run = run_of<NightRun>(game);
        if (t == 0) start_running(run, MIDDLE_OF_HALL, 200);
        if (at_moment(t, 0.2)) end_level(run);
    };
    return film_sheet(
        {.name = name, .game = GAME_deradodo_vadavod, .columns = 8, .rows = 2, .picture_width = 240, .row_height = 434},
        {.first_picture_at = 0.2, .interval = 0.3, .play = play});
}
const Sheet ENDS[] = {
    end_sheet("deradodo_vadavod-won", [](NightRun& run) { run.win_now(); }),
    end_sheet("deradodo_vadavod-lost", [](NightRun& run) { run.fail_now(); }),
};

// ---- one picture each of ten Fips and humans. All of them have to be easy to see at night. ----

Film film_with_look(int i) {
    constexpr Rect HALL_AND_BEDROOM = {0, 0, 540, 860};
    FipLook fip;
    fip.base_colour = i;
    fip.pattern = Pattern::solid;
    HumanLook human;
    human.skin = i % 5;
    human.hair_colour = i % 6;
    human.top_colour = (i + 2) % 6;
    human.hair_style = i % 7;
    const auto run_below_bedroom = [](Game& game, double t) {
        constexpr double BELOW_BEDROOM = 1180;
        if (t == 0) start_running(run_of<NightRun>(game), BELOW_BEDROOM, 200);
    };
    return {.options = {.fip_look = fip, .human_look = human, .hosted = true},
            .first_picture_at = 0.45,
            .part = HALL_AND_BEDROOM,
            .play = run_below_bedroom};
}
const Sheet LOOKS = film_sheet(
    {.name = "deradodo_vadavod-looks", .game = GAME_deradodo_vadavod, .columns = 5, .rows = 2, .picture_width = 250,
     .row_height = 406, .columns_per_film = 1, .rows_per_film = 1},
    film_with_look);

// ---- a row for each level's opening ----

Film opening_film(int level) {
    constexpr Rect CARD = {170, 330, 200, 200};
    return {.options = {.level_index = level, .hosted = true}, .first_picture_at = 0.15, .interval = 0.25, .part = CARD};
}
const Sheet OPENINGS = film_sheet(
    {.name = "deradodo_vadavod-openings", .game = GAME_deradodo_vadavod, .columns = 8, .rows = 6, .picture_width = 200,
     .row_height = 208, .rows_per_film = 1},
    opening_film);

}  // namespace

}  // namespace tuft
