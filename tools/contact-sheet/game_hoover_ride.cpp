// Pictures of the hoover game in its mode "rodeo", in which the Fip rides on a robot hoover. They are for comparing
// the game before and after a change, and show each level, the robot's mishaps, a turn, light and dark Fips, and the
// pages of the opening. The last sheet shows robots and the hoovering human on their own.
#include "filmstrip.h"
#include "games/hoover/dodge/human.h"
#include "games/hoover/picture.h"
#include "games/hoover/ride/rules.h"
#include "games/hoover/robot.h"

namespace tuft {

extern const GameEntry GAME_hoover;

using namespace hoover;

namespace {

const auto LEVEL_SHEETS = level_sheets(
    {.name = "ride", .game = GAME_hoover, .interval = 1.2, .rows = 2, .mode = "rodeo"});

// ---- incidents: each film begins just before the incident, and ends when the Fip is back on the robot ----

void cause_once(RideRun& run, Ride::Incident incident) {
    const bool has_happened = run.ride.mishaps + run.ride.spins > 0;
    const bool can_happen = run.ride.robot.state == Robot::driving;
    if (!has_happened && can_happen) run.ride.cause(incident);
}

Sheet incident_sheet(const char* name, Ride::Incident incident, double interval) {
    constexpr Rect FLOOR = {20, 500, 500, 440};
    const auto play = [=](Game& game, double t) {
        if (t == 0) game.rules().skip_intro();
        cause_once(run_of<RideRun>(game), incident);
    };
    return film_sheet(
        {.name = name, .game = GAME_hoover, .columns = 6, .rows = 3, .picture_width = 320, .row_height = 368},
        {.options = {.level_index = 4, .hosted = true, .mode = "rodeo"},
         .first_picture_at = 1.4,
         .interval = interval,
         .part = FLOOR,
         .play = play});
}
const Sheet INCIDENTS[] = {
    // name, incident, seconds between two pictures
    incident_sheet("ride-spin", Ride::Incident::spin, 0.1),
    incident_sheet("ride-jam", Ride::Incident::jam, 0.15),
    incident_sheet("ride-edge", Ride::Incident::stairs, 0.2),
    incident_sheet("ride-stuck", Ride::Incident::stuck, 0.24),
    incident_sheet("ride-dock", Ride::Incident::dock, 0.24),
};

// ---- a turn to the left, toward a toy ----

// Steers the robot with a finger that comes down at the place of a toy and stays there.
void steer_to_toy(Game& game, double t) {
    constexpr Vec2 TOY = {64, 592};  // measured
    constexpr double PRESS_AT = 1.57;
    Run& run = game.rules();
    if (t == 0) run.skip_intro();
    if (at_moment(t, PRESS_AT)) press(run, TOY);
    else if (t > PRESS_AT) drag(run, TOY);
}
const Sheet CURVE = film_sheet(
    {.name = "ride-curve", .game = GAME_hoover, .columns = 6, .rows = 4, .picture_width = 320, .row_height = 328},
    {.options = {.hosted = true, .mode = "rodeo"},
     .first_picture_at = 1.5,
     .interval = 0.13,
     .part = {40, 540, 320, 320},
     .play = steer_to_toy});

// ---- a row each for a black, a white and a grey Fip ----

Film film_with_look(int row) {
    constexpr int COAT_COLOURS_SHOWN[] = {8, 0, 4};  // indexes into COAT_COLOURS
    const FipLook fip = {.base_colour = COAT_COLOURS_SHOWN[row], .pattern = Pattern::solid, .collar = 3};
    return {.options = {.level_index = 5, .fip_look = fip, .hosted = true, .mode = "rodeo", .demo = true},
            .first_picture_at = 2.6,
            .interval = 1.1,
            .part = {20, 500, 400, 440}};
}
const Sheet LOOKS = film_sheet(
    {.name = "ride-looks", .game = GAME_hoover, .columns = 6, .rows = 3, .picture_width = 320, .row_height = 368,
     .rows_per_film = 1},
    film_with_look);

// ---- a row for each page of the openings ----

Film lesson_film(int row) {
    struct LessonPage {
        int level_index, page_index;
    };
    constexpr LessonPage PAGES[] = {{0, 0}, {0, 1}, {1, 0}, {2, 0}, {3, 0}, {5, 0}};
    constexpr Rect PAGE_IN_VIEW = {65, 330, 410, 410};
    const LessonPage page = PAGES[row];
    const auto turn_to_page = [=](Game& game, double t) {
        if (t == 0) game.rules().intro_page = page.page_index;
    };
    return {.options = {.level_index = page.level_index, .hosted = true, .mode = "rodeo"},
            .first_picture_at = 0.4,
            .interval = 0.5,
            .part = PAGE_IN_VIEW,
            .play = turn_to_page};
}
const Sheet LESSONS = film_sheet(
    {.name = "ride-lessons", .game = GAME_hoover, .columns = 6, .rows = 6, .picture_width = 240, .row_height = 248,
     .rows_per_film = 1},
    lesson_film);

// ---- figures on their own ----

// Draws the robot from twelve sides, then in each of its states, and last the player's rival.
void draw_robots(Ctx& c) {
    constexpr double COLUMN_WIDTH = 82, SCALE = 1, T = 0.3;
    constexpr double TOWARDS_VIEWER = 1.2;  // a heading in radians, slightly to the right
    constexpr int SIDES = 12, STATES = 10;
    for (int i = 0; i < SIDES; i++) draw_robot(c, {50 + COLUMN_WIDTH * i, 60}, SCALE, i * TAU / SIDES, T);
    for (int i = 0; i < STATES; i++) {
        const Robot::State state = Robot::State(i);
        const RobotLook look = {
            .state = state, .has_low_battery = state == Robot::waiting, .has_sock = state == Robot::jammed};
        draw_robot(c, {50 + COLUMN_WIDTH * i, 140}, SCALE, TOWARDS_VIEWER, T, look);
    }
    draw_robot(c, {890, 140}, SCALE, TOWARDS_VIEWER, T, RIVAL_LOOK);
}

// Draws the human after `seconds` of the same movement. `at` is the place of the hoover's head on the sheet.
void draw_hoovering_human(Ctx& c, Vec2 at, Hoovering movement, double seconds) {
    constexpr double SECONDS_TO_REACH_POSE = 0.3, FRAME_SECONDS = 1.0 / 60;
    movement.head = {0, 600};  // a usual place on the game's stage; the human's size depends on its y
    const auto kept = c.scoped_save();
    c.translate(at.x - movement.head.x, at.y - movement.head.y);
    HooveringHuman human;
    for (double t = 0; t < SECONDS_TO_REACH_POSE + seconds; t += FRAME_SECONDS) human.update(movement, FRAME_SECONDS);
    DepthSorter things;
    human.add_to(things, c, seconds);
    things.paint();
}

void draw_hoovering_humans(Ctx& c) {
    const Hoovering to_right = {.head = {}, .facing = 1, .moved = {3, 0}, .is_on = true};
    const Hoovering to_left = {.look = {.skin = 4}, .head = {}, .facing = -1, .moved = {-3, 0}, .is_on = true};
    for (int i = 0; i < 6; i++) draw_hoovering_human(c, {120 + 160.0 * i, 360}, to_right, 0.12 * i);
    for (int i = 0; i < 6; i++) draw_hoovering_human(c, {80 + 160.0 * i, 560}, to_left, 0.12 * i);

    const Hoovering standing = {.head = {}, .facing = 1, .is_on = false};
    const Hoovering towards_viewer = {.head = {}, .facing = 0.3, .moved = {0.2, 3}, .is_on = true};
    const Hoovering away_from_viewer = {.head = {}, .facing = -0.3, .moved = {0, -3}, .is_on = true};
    const Hoovering::Poke poke = {.seat = {90, 520}, .depth = 0, .reach = 1};
    const Hoovering poking_into_seat = {.head = {}, .facing = 1, .is_on = true, .poke = poke};
    const Hoovering pleased = {.head = {}, .facing = -1, .is_pleased = true};
    draw_hoovering_human(c, {120, 780}, standing, 0);
    draw_hoovering_human(c, {280, 780}, towards_viewer, 0.2);
    draw_hoovering_human(c, {440, 780}, away_from_viewer, 0.2);
    draw_hoovering_human(c, {600, 780}, poking_into_seat, 0.2);
    draw_hoovering_human(c, {800, 780}, pleased, 0.2);
}

const Sheet FIGURES{"hoover-figures", 1000, 900, [](Ctx& c) {
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.fillStyle = "#E9B79C";
    c.fillRect(0, 0, 1000, 900);
    draw_robots(c);
    draw_hoovering_humans(c);
}};

}  // namespace

}  // namespace tuft
