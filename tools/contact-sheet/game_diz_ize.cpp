// Pictures of the game "diz_ize", in which the Fip hunts a dot of light. They are for comparing the game before and
// after a change, and show each level and a few important moments.
#include "filmstrip.h"
#include "games/diz_ize/rules.h"

namespace tuft {

extern const GameEntry GAME_diz_ize;

using diz_ize::DotRun;

namespace {

const auto LEVELS = level_sheets({.name = "diz_ize", .game = GAME_diz_ize, .interval = 2.8, .rows = 5});

struct Moment {
    const char* name;
    int level_index = 0;
    Rect part;                                   // the part of the game's stage that is shown
    double interval;                             // seconds between two pictures
    void (*prepare)(DotRun& run);                // called at the beginning of play
    bool fip_pounces = false;                    // whether the Fip pounces at the dot after 0.2 seconds
};

void play_moment(DotRun& run, const Moment& moment, double t) {
    if (t == 0) {
        run.skip_intro();
        moment.prepare(run);
    }
    if (moment.fip_pounces && at_moment(t, 0.2)) run.pounce_at(run.dot.shown_at());
}

// Converts an area of the stage to view units. The stage is as high as the view, and in the middle of it.
Rect stage_to_view(const Rect& area) {
    constexpr double STAGE_WIDTH = 400, STAGE_HEIGHT = 760, VIEW_WIDTH = 540, VIEW_HEIGHT = 960;
    constexpr double SCALE = VIEW_HEIGHT / STAGE_HEIGHT;
    constexpr double STAGE_LEFT = (VIEW_WIDTH - STAGE_WIDTH * SCALE) / 2;
    return {STAGE_LEFT + area.x * SCALE, area.y * SCALE, area.w * SCALE, area.h * SCALE};
}

Sheet moment_sheet(const Moment& moment) {
    constexpr double PICTURE_WIDTH = 320;
    const Rect part = stage_to_view(moment.part);
    const double picture_height = PICTURE_WIDTH * part.h / part.w;
    return film_sheet(
        {.name = moment.name, .game = GAME_diz_ize, .columns = 6, .rows = 4, .picture_width = PICTURE_WIDTH,
         .row_height = picture_height + PICTURE_GAP},
        {.options = {.level_index = moment.level_index, .hosted = true},
         .first_picture_at = 0.1,
         .interval = moment.interval,
         .part = part,
         .play = [=](Game& game, double t) { play_moment(run_of<DotRun>(game), moment, t); }});
}

constexpr double DOT_RESTS = 9;  // seconds for which the dot stays at its place
void put_dot_on_floor(DotRun& run) {
    run.put_fip({110, 690});
    run.put_dot({270, 690}, DOT_RESTS);
}
void put_dot_on_wall(DotRun& run) {
    run.put_fip({190, 510});
    run.put_dot({215, 310}, DOT_RESTS);
}
void throw_treat(DotRun& run) {
    run.put_fip({120, 690});
    run.begin_treat();
}
void throw_toy_mouse(DotRun& run) {
    run.put_fip({120, 690});
    run.win_now();
}
void split_dot_in_mirror(DotRun& run) {
    run.put_fip({260, 700});
    run.start_trick(diz_ize::Trick::split);
}

const Sheet MOMENTS[] = {
    moment_sheet({.name = "diz_ize-catch", .part = {60, 540, 300, 220}, .interval = 0.07,
                  .prepare = put_dot_on_floor, .fip_pounces = true}),
    moment_sheet({.name = "diz_ize-wall", .level_index = 2, .part = {90, 250, 240, 290}, .interval = 0.07,
                  .prepare = put_dot_on_wall, .fip_pounces = true}),
    moment_sheet({.name = "diz_ize-treat", .part = {0, 330, 400, 430}, .interval = 0.25, .prepare = throw_treat}),
    moment_sheet({.name = "diz_ize-toy", .part = {0, 0, 400, 760}, .interval = 0.25, .prepare = throw_toy_mouse}),
    moment_sheet({.name = "diz_ize-mirror", .level_index = 4, .part = {0, 200, 400, 560}, .interval = 0.25,
                  .prepare = split_dot_in_mirror}),
};

}  // namespace

}  // namespace tuft
