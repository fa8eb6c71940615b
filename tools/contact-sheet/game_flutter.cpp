// Pictures of the game "flutter", in which the Fip plays with butterflies. They are for comparing the game before and
// after a change, and show each level, all flyers, and the most important moments.
#include "filmstrip.h"
#include "games/flutter/picture.h"

namespace tuft {

extern const GameEntry GAME_flutter;

using flutter::FlutterRun;
using flutter::Flyer;

namespace {

const auto LEVELS = level_sheets({.name = "flutter", .game = GAME_flutter, .interval = 3.2, .rows = 3});

// ---- a column for each kind of flyer ----

const Sheet FLYERS{"flutter-flyers", 9 * 90 + 20, 5 * 96, [](Ctx& c) {
    constexpr double COLUMN_WIDTH = 90, ROW_HEIGHT = 96, SIZE = 2.2;
    const flutter::FlyerLook looks[] = {  // one for each row; the wings close from row to row
        {.size = SIZE, .wing_spread = 1,    .t = 0,   .glow = 1},
        {.size = SIZE, .wing_spread = 0.78, .t = 0.1, .is_happy = true, .glow = 0.75},
        {.size = SIZE, .wing_spread = 0.56, .t = 0.2, .is_frowning = true, .glow = 0.5},
        {.size = SIZE, .wing_spread = 0.34, .t = 0.3, .angle = 0.35, .glow = 0.25},
        {.size = SIZE, .wing_spread = 0.12, .t = 0.4, .glow = 0},
    };
    c.fillStyle = "#A6D99C";
    c.fillRect(0, 0, 1000, 600);
    flutter::FlyerArt art;
    art.set_resolution(SIZE * c.pixels_per_unit);
    for (int kind = 0; kind < 9; kind++)
        for (int row = 0; row < 5; row++)
            art.draw(c, flutter::Kind(kind), {55 + COLUMN_WIDTH * kind, 48 + ROW_HEIGHT * row}, looks[row]);
}};

// ---- moments with a single flyer in the garden ----

struct Moment {
    const char* name;
    int level_index;
    size_t flyer;             // index into FlutterRun::flyers
    Vec2 flyer_at;            // where the flyer is when play begins
    double first_picture_at;  // in seconds
    double interval;          // seconds between two pictures
    void (*begin)(FlutterRun&, const Flyer&);  // what the player does when play begins
};

void begin_moment(FlutterRun& run, const Moment& moment) {
    constexpr double NEVER = 1e9;
    run.skip_intro();
    for (Flyer& flyer : run.flyers) flyer.wait_seconds_left = NEVER;  // keeps the other flyers out of the garden
    Flyer& flyer = run.flyers[moment.flyer];
    flyer.at = flyer.target = moment.flyer_at;
    flyer.state = Flyer::flies;
    flyer.entry_progress = 1;
    moment.begin(run, flyer);
}

Sheet moment_sheet(const Moment& moment) {
    constexpr Rect LAWN_AND_FLOWERS = {0, 280, 450, 540};
    const auto play = [=](Game& game, double t) {
        if (t == 0) begin_moment(run_of<FlutterRun>(game), moment);
    };
    return film_sheet(
        {.name = moment.name, .game = GAME_flutter, .columns = 6, .rows = 3, .picture_width = 320, .row_height = 392},
        {.options = {.level_index = moment.level_index, .hosted = true},
         .first_picture_at = moment.first_picture_at,
         .interval = moment.interval,
         .part = LAWN_AND_FLOWERS,
         .play = play});
}

void tap_flyer(FlutterRun& run, const Flyer& flyer) { tap(run, flyer.at); }
void keep_fip_still(FlutterRun& run, const Flyer&) { press(run, run.fip.middle()); }

const Sheet MOMENTS[] = {
    // name, level, index of the flyer, where it is, time of the first picture, seconds between two pictures, action
    moment_sheet({"flutter-boop",    0,    0,    {220, 380}, 0.1,  0.06,    tap_flyer}),       // a butterfly
    moment_sheet({"flutter-pounce",  1,    2,    {300, 500}, 0.1,  0.06,    tap_flyer}),       // a low butterfly
    moment_sheet({"flutter-sneeze",  1,    3,    {230, 420}, 0.1,  0.12,    tap_flyer}),       // a bee
    moment_sheet({"flutter-dodge",   3,    0,    {230, 420}, 0.1,  0.06,    tap_flyer}),       // a shy butterfly
    moment_sheet({"flutter-landing", 0,    0,    {240, 420}, 1.2,  0.28,    keep_fip_still}),  // a butterfly
};

}  // namespace

}  // namespace tuft
