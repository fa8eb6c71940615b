// Contact sheets of Deradodo Vadavod: each level as the built-in player plays it, single moves, the two ends of a
// level, different looks of the figures, and the openings.
#include "filmstrip.h"
#include "games/deradodo_vadavod/rules.h"

namespace tuft {

extern const GameEntry GAME_deradodo_vadavod;

using deradodo_vadavod::NightRun;

static const LevelSheets LEVELS{"deradodo_vadavod", GAME_deradodo_vadavod, 1.2, 3};

// A move of the Fip.
struct MoveScene {
    int level = 0;
    double start_x = 400;         // where the Fip runs at first
    double down = 0.1, up = 0.2;  // seconds at which the finger comes down and lifts
    bool swipes = false;          // whether the finger swipes down
    double every = 0.05;          // seconds from one picture to the next
};
static Sheet move_sheet(const char* name, const MoveScene& scene) {
    return Sheet(name, 6 * 328 + 8, 4 * 328 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_deradodo_vadavod, {.options = {.level_index = scene.level, .hosted = true},
                                             .from = 0.05, .every = scene.every, .count = 24, .columns = 6,
                                             .part = {40, 380, 460, 460}, .shown = 320, .act = [=](Game& game, double t) {
            auto& run = static_cast<NightRun&>(game.rules());
            if (t == 0) {
                run.start_running_now();
                run.in_tutorial = false;
                run.place_fip(scene.start_x);
                run.fip.speed = run.level.start_speed;
            }
            if (at_moment(t, scene.down)) run.touch(Run::TouchPhase::down, {1, {200, 448}});
            if (at_moment(t, scene.down + 0.03) && scene.swipes) run.touch(Run::TouchPhase::move, {1, {200, 500}});
            if (at_moment(t, scene.up)) run.touch(Run::TouchPhase::up, {1, {200, 448}});
        }});
    });
}
static const Sheet MOVES[] = {
    move_sheet("deradodo_vadavod-hop", {.start_x = 450}),
    move_sheet("deradodo_vadavod-leap", {.level = 1, .start_x = 740, .up = 0.5}),
    move_sheet("deradodo_vadavod-knock", {.level = 1, .start_x = 740, .down = 9}),
    move_sheet("deradodo_vadavod-slink", {.level = 3, .start_x = 770, .up = 0.7, .swipes = true}),
    move_sheet("deradodo_vadavod-stairs", {.level = 4, .start_x = 1000, .down = 0.4, .up = 0.5, .every = 0.08}),
};

static Sheet end_sheet(const char* name, void (*end)(NightRun&)) {
    return Sheet(name, 8 * 248 + 8, 2 * 434 + 8, [=](Ctx& c) {
        filmstrip(c, GAME_deradodo_vadavod, {.options = {.level_index = 0}, .from = 0.2, .every = 0.3,
                                             .count = 16, .columns = 8, .shown = 240, .act = [=](Game& game, double t) {
            auto& run = static_cast<NightRun&>(game.rules());
            if (t == 0) {
                run.start_running_now();
                run.place_fip(1200);
                run.fip.speed = 200;
            }
            if (at_moment(t, 0.2)) end(run);
        }});
    });
}
static const Sheet ENDS[] = {end_sheet("deradodo_vadavod-won", [](NightRun& run) { run.win_now(); }),
                             end_sheet("deradodo_vadavod-lost", [](NightRun& run) { run.fail_now(); })};

// Ten colours of the Fip and looks of the human. All of them have to be easy to see at night.
static const Sheet LOOKS{"deradodo_vadavod-looks", 5 * 258 + 8, 2 * 406 + 8, [](Ctx& c) {
    for (int i = 0; i < 10; i++) {
        FipLook fip;
        fip.base_colour = i;
        fip.pattern = Pattern::solid;
        HumanLook human;
        human.skin = i % 5, human.hair_colour = i % 6, human.top_colour = (i + 2) % 6, human.hair_style = i % 7;
        const auto place = c.scoped_save();
        c.translate(258 * (i % 5), 406 * (i / 5));
        filmstrip(c, GAME_deradodo_vadavod, {.options = {.fip_look = fip, .human_look = human, .hosted = true},
                                             .from = 0.45, .count = 1,
                                             .part = {0, 0, 540, 860}, .shown = 250, .act = [](Game& game, double t) {
            auto& run = static_cast<NightRun&>(game.rules());
            if (t > 0) return;
            run.start_running_now();
            run.place_fip(1180);
            run.fip.speed = 200;
        }});
    }
}};

static const Sheet OPENINGS{"deradodo_vadavod-openings", 8 * 208 + 8, 6 * 208 + 8, [](Ctx& c) {
    for (int level = 0; level < 6; level++) {
        const auto row = c.scoped_save();
        c.translate(0, 208 * level);
        filmstrip(c, GAME_deradodo_vadavod, {.options = {.level_index = level, .hosted = true},
                                             .from = 0.15, .every = 0.25, .count = 8, .columns = 8,
                                             .part = {170, 330, 200, 200}, .shown = 200});
    }
}};

}  // namespace tuft
