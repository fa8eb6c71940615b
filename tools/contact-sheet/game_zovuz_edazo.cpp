// The game "zovuz_edazo": the built-in player plays each level, and single moments are shown in short steps.
#include "filmstrip.h"
#include "games/zovuz_edazo/game.h"

namespace tuft {

using zovuz_edazo::Human;
using zovuz_edazo::ON_FLOOR;
using zovuz_edazo::ShelfRun;

static const LevelSheets LEVELS{"zovuz_edazo", GAME_zovuz_edazo, 1.2, 3};

struct Moment {
    const char* name;
    int level;
    double every;                          // seconds between two pictures
    void (*act)(ShelfRun&, int frame);     // called in every frame, 60 times a second, to set up and play the moment
    Rect part = {90, 480, 440, 440};       // the part of the view that is shown
};
static Sheet moment_sheet(const Moment& moment) {
    const double picture_height = 300 * moment.part.h / moment.part.w;
    return Sheet(moment.name, 6 * 308 + 8, 3 * (picture_height + 8) + 8, [moment](Ctx& c) {
        const auto act = [&](Game& game, double t) {
            const int frame = int(60 * t + 0.5);
            moment.act(static_cast<ShelfRun&>(game.rules()), frame);
        };
        filmstrip(c, GAME_zovuz_edazo, {.options = {.level_index = moment.level, .hosted = true},
                                        .every = moment.every,
                                        .count = 18,
                                        .columns = 6,
                                        .part = moment.part,
                                        .shown = 300,
                                        .act = act});
    });
}

static void put_fip(ShelfRun& run, Vec2 at, int platform) {
    run.fip.at = at;
    run.fip.platform = platform;
}

static void set_human(ShelfRun& run, Human::State state, double seconds = 9) {
    run.human.state = state;
    run.human.state_left = seconds;
}

static void push_a_mug(ShelfRun& run, int frame) {
    if (frame == 0) {
        put_fip(run, {178, 470}, 0);
        set_human(run, Human::busy);
    }
    if (frame == 30) run.key(" ", true);
}

static void be_caught(ShelfRun& run, int frame) {
    if (frame == 0) {
        put_fip(run, {178, 470}, 0);
        set_human(run, Human::busy);
    }
    if (frame == 24 || frame == 48) run.human.state_left = 0;  // the human looks up, and then watches
    if (frame == 72) run.key(" ", true);
}

static void walk_while_watched(ShelfRun& run, int frame) {
    if (frame == 0) {
        put_fip(run, {90, 580}, ON_FLOOR);
        set_human(run, Human::watching);
    }
    if (frame == 12) run.key("ArrowRight", true);
}

static void knead_the_lap(ShelfRun& run, int frame) {
    if (frame == 0) {
        put_fip(run, {300, 580}, ON_FLOOR);
        set_human(run, Human::busy);
    }
    if (frame == 20) run.key(" ", true);
}

static void play_with_the_wand(ShelfRun& run, int frame) {
    if (frame != 0) return;
    put_fip(run, {262, 580}, ON_FLOOR);
    set_human(run, Human::waving_wand, 4.5);
    run.temptation = 50;
}

static void walk_into_the_box(ShelfRun& run, int frame) {
    if (frame == 0) {
        put_fip(run, {110, 580}, ON_FLOOR);
        set_human(run, Human::busy);
        run.key("ArrowRight", true);
    }
    if (frame == 30) run.key("ArrowRight", false);
}

static const Sheet MOMENTS[] = {
    moment_sheet({.name = "zovuz_edazo-push", .level = 0, .every = 0.06, .act = push_a_mug}),
    moment_sheet({.name = "zovuz_edazo-caught", .level = 0, .every = 0.12, .act = be_caught}),
    moment_sheet({.name = "zovuz_edazo-watched", .level = 0, .every = 0.08, .act = walk_while_watched,
                  .part = {40, 480, 500, 500}}),
    moment_sheet({.name = "zovuz_edazo-lap", .level = 0, .every = 0.12, .act = knead_the_lap}),
    moment_sheet({.name = "zovuz_edazo-wand", .level = 3, .every = 0.2, .act = play_with_the_wand}),
    moment_sheet({.name = "zovuz_edazo-box", .level = 3, .every = 0.1, .act = walk_into_the_box,
                  .part = {40, 480, 440, 440}}),
};

}  // namespace tuft
