// The mode "rodeo" of the hoover game: each level played by the built-in player, the robot's mishaps, and the opening.
// Also the robots and the hoovering human as single figures.
#include "filmstrip.h"
#include "games/hoover/dodge/human.h"
#include "games/hoover/picture.h"
#include "games/hoover/ride/rules.h"
#include "games/hoover/robot.h"

namespace tuft {

extern const GameEntry GAME_hoover;

using namespace hoover;

static const LevelSheets LEVELS_{"ride", GAME_hoover, 1.2, 2, "rodeo"};

// ---- incidents: from just before each of them until the Fip is back on the robot ----

static Sheet incident_sheet(const char* name, Ride::Incident incident, double every) {
    return Sheet(name, 6 * 328 + 8, 3 * 368 + 8, [=](Ctx& c) {
        const auto act = [=](Game& game, double t) {
            RideRun& run = static_cast<RideRun&>(game.rules());
            if (t == 0) run.skip_intro();
            const bool has_happened = run.ride.mishaps + run.ride.spins > 0;
            if (!has_happened && run.ride.robot.state == Robot::driving) run.ride.cause(incident);
        };
        filmstrip(c, GAME_hoover, {.options = {.level_index = 4, .hosted = true, .mode = "rodeo"}, .from = 1.4,
                                   .every = every, .count = 18, .columns = 6, .part = {20, 500, 500, 440}, .shown = 320, .act = act});
    });
}
static const Sheet INCIDENTS[] = {
    incident_sheet("ride-spin", Ride::Incident::spin, 0.1),
    incident_sheet("ride-jam", Ride::Incident::jam, 0.15),
    incident_sheet("ride-edge", Ride::Incident::stairs, 0.2),
    incident_sheet("ride-stuck", Ride::Incident::stuck, 0.24),
    incident_sheet("ride-dock", Ride::Incident::dock, 0.24),
};

// ---- a turn to the left, with a toy at its end ----

static const Sheet CURVE{"ride-curve", 6 * 328 + 8, 4 * 328 + 8, [](Ctx& c) {
    const auto act = [](Game& game, double t) {
        constexpr Vec2 FINGER = {64, 592};
        if (t == 0) game.rules().skip_intro();
        if (t > 1.55) game.rules().touch(t < 1.57 ? Run::TouchPhase::down : Run::TouchPhase::move, {1, FINGER});
    };
    filmstrip(c, GAME_hoover, {.options = {.hosted = true, .mode = "rodeo"}, .from = 1.5, .every = 0.13, .count = 24,
                               .columns = 6, .part = {40, 540, 320, 320}, .shown = 320, .act = act});
}};

// ---- light and dark Fips ----

static const Sheet LOOKS{"ride-looks", 6 * 328 + 8, 3 * 368 + 8, [](Ctx& c) {
    int row = 0;
    for (const int base : {8, 0, 4}) {
        const auto kept = c.scoped_save();
        c.translate(0, 368 * row++);
        const FipLook fip = {.base_colour = base, .pattern = Pattern::solid, .collar = 3};
        const GameOptions options = {.level_index = 5, .fip_look = fip, .hosted = true, .mode = "rodeo", .demo = true};
        filmstrip(c, GAME_hoover, {.options = options, .from = 2.6, .every = 1.1, .count = 6, .columns = 6,
                                   .part = {20, 500, 400, 440}, .shown = 320});
    }
}};

// ---- the pages of the opening: a row for each ----

static const Sheet LESSONS{"ride-lessons", 6 * 248 + 8, 6 * 248 + 8, [](Ctx& c) {
    int row = 0;
    for (const auto& [level, page] : {std::pair{0, 0}, {0, 1}, {1, 0}, {2, 0}, {3, 0}, {5, 0}}) {
        const auto kept = c.scoped_save();
        c.translate(0, 248 * row++);
        const auto act = [=](Game& game, double t) {
            if (t == 0) game.rules().intro_page = page;
        };
        filmstrip(c, GAME_hoover, {.options = {.level_index = level, .hosted = true, .mode = "rodeo"}, .from = 0.4,
                                   .every = 0.5, .count = 6, .columns = 6, .part = {65, 330, 410, 410},
                                   .shown = 240, .act = act});
    }
}};

// ---- single figures ----

// Draws robots from all sides, in all states, and the rival.
static void robots(Ctx& c) {
    for (int i = 0; i < 12; i++) draw_robot(c, {50 + 82.0 * i, 60}, 1, i * TAU / 12, 0.3);
    for (int i = 0; i < 10; i++) {
        const RobotLook look = {.state = Robot::State(i), .has_low_battery = i == 9, .has_sock = i == Robot::jammed};
        draw_robot(c, {50 + 82.0 * i, 140}, 1, 1.2, 0.3, look);
    }
    draw_robot(c, {890, 140}, 1, 1.2, 0.3, RIVAL_LOOK);
}

// Draws the human as they look after some seconds of the same movement. The hoover's head is at `at`.
static void hoovering_human(Ctx& c, Vec2 at, Hoovering movement, double seconds) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y - 600);
    movement.head = {0, 600};
    HooveringHuman human;
    for (double t = 0; t < 0.3 + seconds; t += 1.0 / 60) human.update(movement, 1.0 / 60);
    DepthSorter things;
    human.add_to(things, c, seconds);
    things.paint();
}

static void hoovering_humans(Ctx& c) {
    const Hoovering to_right = {.head = {}, .facing = 1, .moved = {3, 0}, .is_on = true};
    const Hoovering to_left = {.look = {.skin = 4}, .head = {}, .facing = -1, .moved = {-3, 0}, .is_on = true};
    for (int i = 0; i < 6; i++) hoovering_human(c, {120 + 160.0 * i, 360}, to_right, 0.12 * i);
    for (int i = 0; i < 6; i++) hoovering_human(c, {80 + 160.0 * i, 560}, to_left, 0.12 * i);
    // standing, walking towards the viewer and away, poking the nozzle into a seat, and pleased
    hoovering_human(c, {120, 780}, {.head = {}, .facing = 1, .is_on = false}, 0);
    hoovering_human(c, {280, 780}, {.head = {}, .facing = 0.3, .moved = {0.2, 3}, .is_on = true}, 0.2);
    hoovering_human(c, {440, 780}, {.head = {}, .facing = -0.3, .moved = {0, -3}, .is_on = true}, 0.2);
    const Hoovering::Poke poke = {.seat = {90, 520}, .depth = 0, .reach = 1};
    hoovering_human(c, {600, 780}, {.head = {}, .facing = 1, .is_on = true, .poke = poke}, 0.2);
    hoovering_human(c, {800, 780}, {.head = {}, .facing = -1, .is_pleased = true}, 0.2);
}

static const Sheet FIGURES{"hoover-figures", 1000, 900, [](Ctx& c) {
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.fillStyle = "#E9B79C";
    c.fillRect(0, 0, 1000, 900);
    robots(c);
    hoovering_humans(c);
}};

}  // namespace tuft
