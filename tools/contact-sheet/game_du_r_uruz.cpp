// Sheets of Du R Uruz: the levels as the built-in player plays them, the Fip flowing into its seat, the pages of the
// opening, and several seats.
#include "filmstrip.h"

namespace tuft {

extern const GameEntry GAME_du_r_uruz;

static const LevelSheets LEVELS{"du_r_uruz", GAME_du_r_uruz, 1, 2};

static const Sheet POUR{"du_r_uruz-pour", 8 * 208 + 8, 4 * 188 + 8, [](Ctx& c) {
    const auto win = [](Game& game, double t) {
        if (at_moment(t, 0.2)) game.rules().win_now();
    };
    // Draws two rows of pictures. `part` is the area around the Fip's seat.
    const auto two_rows = [&](int level, const Rect& part) {
        filmstrip(c, GAME_du_r_uruz, {.options = {.level_index = level, .hosted = true},
                                      .from = 0.25, .every = 0.09, .count = 16, .columns = 8,
                                      .part = part, .shown = 200, .act = win});
    };
    two_rows(0, {130, 380, 200, 180});
    const auto kept = c.scoped_save();
    c.translate(0, 376);
    two_rows(4, {80, 500, 300, 270});
}};

static const Sheet LESSONS{"du_r_uruz-lessons", 8 * 208 + 8, 5 * 218 + 8, [](Ctx& c) {
    struct LessonPage {
        int level;
        bool is_second_page;
    };
    int row = 0;
    for (const LessonPage& page : {LessonPage{0, false}, {0, true}, {1, false}, {2, false}, {4, false}}) {
        const auto kept = c.scoped_save();
        c.translate(0, 218 * row++);
        const auto turn_page = [&](Game& game, double t) {
            if (page.is_second_page && at_moment(t, 0.5)) {
                game.rules().touch(Run::TouchPhase::down, {1, {200, 500}});
            }
        };
        filmstrip(c, GAME_du_r_uruz,
                  {.options = {.level_index = page.level, .hosted = true},
                   .from = 0.8,
                   .every = 0.42,
                   .count = 8,
                   .columns = 8,
                   .part = {50, 230, 440, 460},
                   .shown = 200,
                   .act = turn_page});
    }
}};

// Good and bad seats, with Fips of several looks, and the pause overlay of a game without a host.
static const Sheet SEATS{"du_r_uruz-seats", 8 * 248 + 8, 435 + 8, [](Ctx& c) {
    struct Seat {
        int level;
        std::vector<Json::Array> moves;  // arguments of the operation dbg_move
        Json::Array sit;                 // arguments of the operation dbg_sit
        Preset look;
    };
    const Seat seats[] = {
        {0, {{"f", 2, 2}}, {"stretch", 0, 1, 2}, PRESETS[2]},
        {0, {{"f", 2, 2}}, {"loaf", 1, 2, 2}, PRESETS[7]},
        {1, {}, {"curl", 2, 1, 2}, PRESETS[1]},
        {1, {}, {"stretch", 3, 4, 2}, PRESETS[4]},
        {4, {{"p", 2, 3, "U"}, {"p", 2, 4, "U"}}, {"sploot", 0, 1, 4}, PRESETS[6]},
        {3, {{"f", 2, 2}}, {"sploot", 2, 1, 1}, PRESETS[5]},
    };
    int column = 0;
    for (const Seat& seat : seats) {
        const auto kept = c.scoped_save();
        c.translate(248 * column++, 0);
        const auto act = [&](Game& game, double t) {
            if (t > 0) return;
            game.rules().skip_intro();
            for (const Json::Array& move : seat.moves) game.operations.call("dbg_move", move);
            game.operations.call("dbg_sit", seat.sit);
        };
        filmstrip(c, GAME_du_r_uruz,
                  {.options = {.level_index = seat.level, .fip_look = seat.look.applied_to({}), .hosted = true},
                   .from = 1.5,
                   .count = 1,
                   .shown = 240,
                   .act = act});
    }
    c.translate(248 * column, 0);
    const auto open_pause = [](Game& game, double t) {
        const Vec2 pause_button = {36, 36 + game.rules().fit.hud_top};
        if (at_moment(t, 1)) game.rules().touch(Run::TouchPhase::down, {1, pause_button});
    };
    filmstrip(c, GAME_du_r_uruz,
              {.options = {.level_index = 5}, .from = 0.5, .count = 2, .shown = 240, .act = open_pause});
}};

}  // namespace tuft
