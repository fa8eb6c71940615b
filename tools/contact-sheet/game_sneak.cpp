// Pictures of the game "sneak", in which the Fip sneaks through the kitchen to a treat. They are for comparing the game
// before and after a change, and show each level and the most important moments.
#include "filmstrip.h"
#include "games/sneak/rules.h"

namespace tuft {

extern const GameEntry GAME_sneak;

using sneak::SneakRun;

namespace {

const auto LEVELS = level_sheets({.name = "sneak", .game = GAME_sneak, .interval = 1.5, .rows = 3});

struct Moment {
    const char* name;
    int level_index;
    double interval;           // seconds between two pictures
    Cell start;                // where the Fip is when play begins
    Cell target;               // where the player sends the Fip at once
    bool is_unseen = false;    // whether the human doesn't notice the Fip
};

void begin_moment(SneakRun& run, const Moment& moment) {
    run.skip_intro();
    run.put_fip(moment.start);
    if (moment.is_unseen) run.grace_seconds_left = 9;  // nobody notices the Fip during the whole sheet
    run.send_fip_to(moment.target);
}

Sheet moment_sheet(const Moment& moment) {
    constexpr Rect KITCHEN = {20, 170, 500, 700};
    const auto play = [=](Game& game, double t) {
        if (t == 0) begin_moment(run_of<SneakRun>(game), moment);
    };
    return film_sheet(
        {.name = moment.name, .game = GAME_sneak, .columns = 6, .rows = 4, .picture_width = 320, .row_height = 460},
        {.options = {.level_index = moment.level_index, .hosted = true},
         .first_picture_at = 0.1,
         .interval = moment.interval,
         .part = KITCHEN,
         .play = play});
}

const Sheet MOMENTS[] = {
    // The human sees the Fip and catches it.
    moment_sheet({.name = "sneak-caught", .level_index = 0, .interval = 0.14, .start = {1, 7}, .target = {1, 6}}),
    // The Fip reaches the treat on the counter.
    moment_sheet({.name = "sneak-treat", .level_index = 3, .interval = 0.16, .start = {5, 2}, .target = {6, 0},
                  .is_unseen = true}),
    // The Fip bats the spoon away.
    moment_sheet({.name = "sneak-spoon", .level_index = 3, .interval = 0.25, .start = {4, 4}, .target = {3, 3},
                  .is_unseen = true}),
    // The Fip steps on a packet of crisps.
    moment_sheet({.name = "sneak-crisps", .level_index = 2, .interval = 0.25, .start = {4, 8}, .target = {4, 9}}),
    // The Fip hides under the table, in the bin, and in the open cupboard.
    moment_sheet({.name = "sneak-hidden", .level_index = 0, .interval = 0.1, .start = {3, 6}, .target = {3, 5}}),
    moment_sheet({.name = "sneak-bin", .level_index = 3, .interval = 0.1, .start = {6, 6}, .target = {6, 5}}),
    moment_sheet({.name = "sneak-cupboard", .level_index = 3, .interval = 0.1, .start = {4, 1}, .target = {4, 0},
                  .is_unseen = true}),
};

}  // namespace

}  // namespace tuft
