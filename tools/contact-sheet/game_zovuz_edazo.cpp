// Pictures of the game "zovuz_edazo", in which the Fip pushes things off shelves. They are for comparing the game
// before and after a change, and show each level and the most important moments.
#include "filmstrip.h"
#include "games/zovuz_edazo/game.h"

namespace tuft {

using zovuz_edazo::Human;
using zovuz_edazo::ON_FLOOR;
using zovuz_edazo::ShelfRun;

namespace {

const auto LEVELS = level_sheets({.name = "zovuz_edazo", .game = GAME_zovuz_edazo, .interval = 1.2, .rows = 3});

struct Moment {
    const char* name;
    int level_index = 0;
    double interval;                         // seconds between two pictures
    void (*play)(ShelfRun& run, double t);   // called before each frame, 60 times a second
    Rect part = {90, 480, 440, 440};         // the part of the view that is shown; must be a square
};
Sheet moment_sheet(const Moment& moment) {
    return film_sheet(
        {.name = moment.name, .game = GAME_zovuz_edazo, .columns = 6, .rows = 3, .picture_width = 300,
         .row_height = 308},
        {.options = {.level_index = moment.level_index, .hosted = true},
         .interval = moment.interval,
         .part = moment.part,
         .play = [=](Game& game, double t) { moment.play(run_of<ShelfRun>(game), t); }});
}

// ---- what happens in the moments ----

void put_fip_beside_mug(ShelfRun& run) {
    run.fip.at = {178, 470};
    run.fip.platform = 0;
}
void put_fip_on_floor(ShelfRun& run, double x) {
    run.fip.at = {x, 580};
    run.fip.platform = ON_FLOOR;
}
void set_human(ShelfRun& run, Human::State state, double seconds = 9) {
    run.human.state = state;
    run.human.state_seconds_left = seconds;
}
void end_human_state(ShelfRun& run) { run.human.state_seconds_left = 0; }

// Makes the Fip use its paw: it knocks a thing off the shelf or, beside the human, kneads the human's lap.
void press_paw_key(ShelfRun& run) { run.key(" ", true); }
void hold_right_key(ShelfRun& run) { run.key("ArrowRight", true); }
void release_right_key(ShelfRun& run) { run.key("ArrowRight", false); }

void knock_off_mug(ShelfRun& run, double t) {
    if (t == 0) {
        put_fip_beside_mug(run);
        set_human(run, Human::busy);
    }
    if (at_moment(t, 0.5)) press_paw_key(run);
}

void be_caught_with_mug(ShelfRun& run, double t) {
    if (t == 0) {
        put_fip_beside_mug(run);
        set_human(run, Human::busy);
    }
    if (at_moment(t, 0.4)) end_human_state(run);  // the human looks up
    if (at_moment(t, 0.8)) end_human_state(run);  // the human watches the Fip
    if (at_moment(t, 1.2)) press_paw_key(run);
}

void walk_while_watched(ShelfRun& run, double t) {
    if (t == 0) {
        put_fip_on_floor(run, 90);
        set_human(run, Human::watching);
    }
    if (at_moment(t, 0.2)) hold_right_key(run);
}

void knead_lap(ShelfRun& run, double t) {
    constexpr double BESIDE_HUMAN = 300;
    if (t == 0) {
        put_fip_on_floor(run, BESIDE_HUMAN);
        set_human(run, Human::busy);
    }
    if (at_moment(t, 1 / 3.0)) press_paw_key(run);
}

void play_with_wand(ShelfRun& run, double t) {
    constexpr double NEAR_WAND = 262, WAND_SECONDS = 4.5;
    if (t > 0) return;
    put_fip_on_floor(run, NEAR_WAND);
    set_human(run, Human::waving_wand, WAND_SECONDS);
    run.temptation = 50;
}

void walk_into_box(ShelfRun& run, double t) {
    constexpr double LEFT_OF_BOX = 110;
    if (t == 0) {
        put_fip_on_floor(run, LEFT_OF_BOX);
        set_human(run, Human::busy);
        hold_right_key(run);
    }
    if (at_moment(t, 0.5)) release_right_key(run);
}

const Sheet MOMENTS[] = {
    moment_sheet({.name = "zovuz_edazo-push", .interval = 0.06, .play = knock_off_mug}),
    moment_sheet({.name = "zovuz_edazo-caught", .interval = 0.12, .play = be_caught_with_mug}),
    moment_sheet({.name = "zovuz_edazo-watched", .interval = 0.08, .play = walk_while_watched,
                  .part = {40, 480, 500, 500}}),
    moment_sheet({.name = "zovuz_edazo-lap", .interval = 0.12, .play = knead_lap}),
    moment_sheet({.name = "zovuz_edazo-wand", .level_index = 3, .interval = 0.2, .play = play_with_wand}),
    moment_sheet({.name = "zovuz_edazo-box", .level_index = 3, .interval = 0.1, .play = walk_into_box,
                  .part = {40, 480, 440, 440}}),
};

}  // namespace

}  // namespace tuft
