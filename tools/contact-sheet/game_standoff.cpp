// Pictures of the game "standoff", in which the Fip and a neighbour stare at each other. They are for comparing the
// game before and after a change, and show each level, and a stare with each distraction.
#include "filmstrip.h"
#include "games/standoff/rules.h"

namespace tuft {

extern const GameEntry GAME_standoff;

using standoff::DistractionKind;
using standoff::StareRun;

namespace {

const auto LEVELS = level_sheets({.name = "standoff", .game = GAME_standoff, .interval = 2.1, .rows = 3});

// The Fip stares at the neighbour while the player holds a finger down. As soon as the finger is down, either something
// distracts the Fip, such as a moth, or the neighbour blinks slowly.
struct Stare {
    const char* name;
    int level_index;
    std::optional<double> stare_seconds = {};  // seconds until the finger lifts; if empty, it stays down
    double interval;                           // seconds between two pictures
    std::optional<DistractionKind> distraction = {};  // if empty, the neighbour blinks slowly
};

void play_stare(StareRun& run, const Stare& stare, double t) {
    constexpr Vec2 FINGER = {200, 600};
    constexpr double PRESS_AT = 0.52;
    if (t == 0) run.skip_intro();
    if (at_moment(t, PRESS_AT)) {
        press(run, FINGER);
        if (stare.distraction) run.distract_with(*stare.distraction);
        else run.announce_blink();
    }
    if (stare.stare_seconds && at_moment(t, PRESS_AT + *stare.stare_seconds)) release(run, FINGER);
}

Sheet stare_sheet(const Stare& stare) {
    constexpr Rect FENCE = {10, 190, 520, 764};
    return film_sheet(
        {.name = stare.name, .game = GAME_standoff, .columns = 6, .rows = 4, .picture_width = 320, .row_height = 480},
        {.options = {.level_index = stare.level_index, .hosted = true},
         .first_picture_at = 0.6,
         .interval = stare.interval,
         .part = FENCE,
         .play = [=](Game& game, double t) { play_stare(run_of<StareRun>(game), stare, t); }});
}
const Sheet STARES[] = {
    stare_sheet({.name = "standoff-blink", .level_index = 0, .stare_seconds = 2, .interval = 0.17}),
    stare_sheet({.name = "standoff-moth", .level_index = 0, .stare_seconds = 2, .interval = 0.17,
                 .distraction = DistractionKind::moth}),
    stare_sheet({.name = "standoff-leaf", .level_index = 1, .interval = 0.17, .distraction = DistractionKind::leaf}),
    stare_sheet({.name = "standoff-bird", .level_index = 4, .interval = 0.15, .distraction = DistractionKind::bird}),
    stare_sheet({.name = "standoff-call", .level_index = 1, .stare_seconds = 1.6, .interval = 0.19,
                 .distraction = DistractionKind::human}),
    stare_sheet({.name = "standoff-hedgehog", .level_index = 3, .stare_seconds = 1.6, .interval = 0.19,
                 .distraction = DistractionKind::hedgehog}),
    stare_sheet({.name = "standoff-boast", .level_index = 4, .stare_seconds = 1.8, .interval = 0.19,
                 .distraction = DistractionKind::show_off}),
    // The player lets go during the distraction, so the neighbour walks away.
    stare_sheet({.name = "standoff-bored", .level_index = 5, .stare_seconds = 0.28, .interval = 0.3,
                 .distraction = DistractionKind::leaf}),
};

}  // namespace

}  // namespace tuft
