// Divovo Dorar: each ride of the built-in player, its mishaps one by one, and the machine and the human as figures.
#include "filmstrip.h"
#include "games/hoover/dodge/human.h"
#include "games/hoover/picture.h"
#include "games/hoover/ride/rules.h"
#include "games/hoover/robot.h"

namespace tuft {

extern const GameEntry GAME_hoover;

using namespace hoover;

static const LevelSheets LEVELS_{"ride", GAME_hoover, 1.2, 2, "rodeo"};

// What befalls the robot: from a moment before it until the Fip is aboard again.
static Sheet mishap_sheet(const char* name, Ride::Mishap what, double every) {
    return Sheet(name, 6 * 328 + 8, 3 * 368 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_hoover, {.options = {.level_index = 4, .hosted = true, .mode = "rodeo"}, .from = 1.4, .every = every, .count = 18, .columns = 6,
                                   .part = {20, 500, 500, 440}, .shown = 320, .act = [=](Game& game, double t) {
                                       RideRun& run = static_cast<RideRun&>(game.rules());
                                       if (t == 0) run.skip_intro();
                                       if (run.ride.hiccups + run.ride.spins == 0 && run.ride.robot.state == Robot::drives) run.ride.bring_on(what);
                                   }});
    });
}
static const Sheet MISHAPS[] = {mishap_sheet("ride-spin", Ride::Mishap::spin, 0.1),  mishap_sheet("ride-jam", Ride::Mishap::jam, 0.15),
                                mishap_sheet("ride-edge", Ride::Mishap::edge, 0.2),  mishap_sheet("ride-stuck", Ride::Mishap::stuck, 0.24),
                                mishap_sheet("ride-dock", Ride::Mishap::dock, 0.24)};

// A curve to the left, ten pictures a second, and a toy at its end.
static const Sheet CURVE{"ride-curve", 6 * 328 + 8, 4 * 328 + 8, [](Ctx& c) {
    filmstrip(c, GAME_hoover, {.options = {.hosted = true, .mode = "rodeo"}, .from = 1.5, .every = 0.13, .count = 24, .columns = 6, .part = {40, 540, 320, 320}, .shown = 320,
                               .act = [](Game& game, double t) {
                                   if (t == 0) game.rules().skip_intro();
                                   if (t > 1.55) game.rules().touch(t < 1.57 ? Run::TouchPhase::down : Run::TouchPhase::move, {1, {64, 592}});
                               }});
}};

// Light and dark Fips on their way.
static const Sheet LOOKS{"ride-looks", 6 * 328 + 8, 3 * 368 + 8, [](Ctx& c) {
    int row = 0;
    for (const int base : {8, 0, 4}) {
        const auto place = c.scoped_save();
        c.translate(0, 368 * row++);
        const FipLook fip = {.base_colour = base, .pattern = Pattern::solid, .collar = 3};
        const GameOptions options = {.level_index = 5, .fip_look = fip, .hosted = true, .mode = "rodeo", .demo = true};
        filmstrip(c, GAME_hoover, {.options = options, .from = 2.6, .every = 1.1, .count = 6, .columns = 6,
                                   .part = {20, 500, 400, 440}, .shown = 320});
    }
}};

// The films of the opening.
static const Sheet LESSONS{"ride-lessons", 6 * 248 + 8, 6 * 248 + 8, [](Ctx& c) {
    int row = 0;
    for (const auto& [level, page] : {std::pair{0, 0}, {0, 1}, {1, 0}, {2, 0}, {3, 0}, {5, 0}}) {
        const auto place = c.scoped_save();
        c.translate(0, 248 * row++);
        filmstrip(c, GAME_hoover, {.options = {.level_index = level, .hosted = true, .mode = "rodeo"},
                                   .from = 0.4, .every = 0.5, .count = 6, .columns = 6, .part = {65, 330, 410, 410},
                                   .shown = 240, .act = [&](Game& game, double t) { if (t == 0) game.rules().intro_page = page; }});
    }
}};

// Robots from all sides and in all states; the human at the hoover, to and fro.
static const Sheet FIGURES{"hoover-figures", 1000, 900, [](Ctx& c) {
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    c.fillStyle = "#E9B79C";
    c.fillRect(0, 0, 1000, 900);
    for (int i = 0; i < 12; i++) paint_robot(c, {50 + 82.0 * i, 60}, 1, i * TAU / 12, 0.3);
    for (int i = 0; i < 10; i++) paint_robot(c, {50 + 82.0 * i, 140}, 1, 1.2, 0.3, {.state = Robot::State(i), .low = i == 9, .sock = i == Robot::jams});
    paint_robot(c, {890, 140}, 1, 1.2, 0.3, RIVAL_LOOK);
    const auto human = [&](Vec2 at, Hoovering now, double walked) {  // the hoover's head stands there
        const auto kept = c.scoped_save();
        c.translate(at.x, at.y - 600);
        now.head = {0, 600};
        HooveringHuman human;
        for (double t = 0; t < 0.3 + walked; t += 1.0 / 60) human.update(now, 1.0 / 60);
        DepthSorter things;
        human.add_to(things, c, walked);
        things.paint();
    };
    for (int i = 0; i < 6; i++) human({120 + 160.0 * i, 360}, {.head = {}, .dir = 1, .moved = {3, 0}, .on = true}, 0.12 * i);
    for (int i = 0; i < 6; i++) human({80 + 160.0 * i, 560}, {.look = {.skin = 4}, .head = {}, .dir = -1, .moved = {-3, 0}, .on = true}, 0.12 * i);
    human({120, 780}, {.head = {}, .dir = 1, .on = false}, 0);
    human({280, 780}, {.head = {}, .dir = 0.3, .moved = {0.2, 3}, .on = true}, 0.2);
    human({440, 780}, {.head = {}, .dir = -0.3, .moved = {0, -3}, .on = true}, 0.2);
    human({600, 780}, {.head = {}, .dir = 1, .on = true, .poke = Hoovering::Poke{{90, 520}, 0, 1}}, 0.2);
    human({800, 780}, {.head = {}, .dir = -1, .pleased = true}, 0.2);
}};

}  // namespace tuft
