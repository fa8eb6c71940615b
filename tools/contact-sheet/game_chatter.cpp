// Pictures of the game "chatter", for comparing them before and after a change: each level, talks with a robin and a
// magpie, a thump on the glass, several screen sizes, and all visitors.
#include "filmstrip.h"
#include "games/chatter/picture.h"

namespace tuft {

extern const GameEntry GAME_chatter;

using namespace chatter;

namespace {

const auto LEVEL_SHEETS = level_sheets({.name = "chatter", .game = GAME_chatter, .interval = 2.4, .rows = 3});

constexpr Rect WINDOW = {10, 130, 520, 680};  // the window with the garden behind it, in view units

// ---- talks between the Fip and a bird, by the built-in player ----

// Plays a level without drawing it. Returns the time at which a bird of this kind begins to sing, in seconds.
double find_talk(const GameOptions& options, Visitor kind) {
    ChatterRun run(options);
    const auto is_talking = [&] { return run.talk && run.singer()->kind == kind; };
    while (!is_talking() && !run.ending) run.advance_frame(1.0 / 60);
    return run.t;
}

struct Talk {
    const char* name;
    int level_index;
    Visitor bird;
    double interval;  // seconds between two pictures
};

Sheet talk_sheet(const Talk& talk) {
    const auto film_of_talk = [=](int) {
        const GameOptions options = {.level_index = talk.level_index, .hosted = true, .demo = true, .seed = 7};
        return Film{.options = options,
                    .first_picture_at = find_talk(options, talk.bird) + 0.2,
                    .interval = talk.interval,
                    .part = WINDOW};
    };
    return film_sheet(
        {.name = talk.name, .game = GAME_chatter, .columns = 6, .rows = 4, .picture_width = 320, .row_height = 420},
        film_of_talk);
}
const Sheet TALKS[] = {
    talk_sheet({.name = "chatter-talk", .level_index = 0, .bird = robin, .interval = 0.13}),
    talk_sheet({.name = "chatter-tease", .level_index = 5, .bird = magpie, .interval = 0.17}),
};

// ---- a thump on the glass ----

// Taps a bird again and again, without waiting for the right moment. Each of these taps makes the Fip more eager, until
// it thumps on the glass.
void tap_birds_until_fip_thumps(Game& game, double t) {
    constexpr double FIRST_TAP_AT = 6;
    auto& run = run_of<ChatterRun>(game);
    if (t == 0) run.skip_intro();
    const bool fip_has_thumped = run.thumps > 0;
    if (t < FIRST_TAP_AT || fip_has_thumped) return;
    const auto bird = std::ranges::find_if(run.birds, &Bird::can_be_tapped);
    if (bird != run.birds.end()) press(run, bird->middle());
}
const Sheet THUMP = film_sheet(
    {.name = "chatter-thump", .game = GAME_chatter, .columns = 6, .rows = 2, .picture_width = 320, .row_height = 420},
    {.options = {.level_index = 4, .hosted = true},
     .first_picture_at = 6,
     .interval = 0.2,
     .part = WINDOW,
     .play = tap_birds_until_fip_thumps});

// ---- several screens ----

const Sheet SCREENS{"chatter-screens", 1640, 1300, [](Ctx& c) {
    struct Screen {
        Vec2 size;             // size of the view, in units
        bool hosted;           // whether the game is shown without its own quit button
        int pictures;
        double picture_width;  // in units of the sheet
        Vec2 place;            // place of the first picture on the sheet
    };
    const Screen small_phone = {
        .size = {360, 640}, .hosted = false, .pictures = 2, .picture_width = 360, .place = {0, 0}};
    const Screen tall_phone = {
        .size = {432, 960}, .hosted = true, .pictures = 2, .picture_width = 290, .place = {760, 0}};
    const Screen desktop = {
        .size = {1707, 960}, .hosted = true, .pictures = 1, .picture_width = 1140, .place = {0, 652}};
    for (const Screen& screen : {small_phone, tall_phone, desktop}) {
        const auto kept = c.scoped_save();
        c.translate(screen.place.x, screen.place.y);
        const Film film = {.options = {.level_index = 5, .hosted = screen.hosted, .demo = true},
                           .first_picture_at = 8.4,
                           .interval = 5.2,
                           .view_size = screen.size};
        const PictureGrid one_row = {.columns = screen.pictures, .rows = 1, .picture_width = screen.picture_width};
        draw_film(c, GAME_chatter, film, one_row);
    }
}};

// ---- all visitors: each bird in all postures, and then larger, with its silhouette ----

const Sheet VISITORS{"chatter-birds", 1000, 620, [](Ctx& c) {
    constexpr int BIRDS = 9, POSTURES = 8;
    constexpr double COLUMN_WIDTH = 108, ROW_HEIGHT = 56, LAST_ROW_Y = 560;
    c.fillStyle = "#CDEBB4";
    c.fillRect(0, 0, 1000, 620);
    for (int column = 0; column < BIRDS; column++) {
        const Visitor bird = Visitor(column);
        const double x = 60 + COLUMN_WIDTH * column;
        for (int row = 0; row < POSTURES; row++) {
            const int dir = row % 2 == 0 ? 1 : -1;
            draw_bird(c, bird, {x, 60 + ROW_HEIGHT * row}, {.pose = Posture(row), .t = 0.3, .dir = dir});
        }
        draw_bird(c, bird, {x, LAST_ROW_Y}, {.scale = 1.2});
        draw_bird_silhouette(c, bird, {x + 40, LAST_ROW_Y}, 1.2, mix(PALETTE.cream, PALETTE.plum, 0.2));
    }
    draw_small_squirrel(c, {940, 600}, 1, 0);
}};

}  // namespace

}  // namespace tuft
