// Pictures of the game "vazer_avuv", in which the Fip catches mice. They are for comparing the game before and after a
// change, and show each level, several pounces, all mice, both endings, and the openings.
#include "filmstrip.h"
#include "games/vazer_avuv/rules.h"

namespace tuft {

extern const GameEntry GAME_vazer_avuv;

using vazer_avuv::Fip;
using vazer_avuv::HuntRun;
using vazer_avuv::Mouse;
using vazer_avuv::MouseKind;

namespace {

const auto LEVELS = level_sheets({.name = "vazer_avuv", .game = GAME_vazer_avuv, .interval = 1.7, .rows = 3});

// ---- pounces ----

// The player holds a finger down at the target. The Fip crouches until it has full power, and pounces when the finger
// lifts.
struct Pounce {
    const char* name;
    int level_index = 0;
    Vec2 fip = {110, 520}, target = {260, 520};  // places on the stage
    std::optional<MouseKind> mouse = {};         // kind of the mouse that rests at the target; empty if there is none
    // The moment at which the finger lifts. With `never`, the Fip only crouches.
    enum Timing : uint8_t { perfect, imperfect, never } lifts = imperfect;
    double first_picture_at = 0.7;               // seconds after the finger came down
    double interval = 0.06;                      // seconds between two pictures
    Rect part = {40, 520, 460, 400};             // the part of the view that is shown
};

void begin_pounce(HuntRun& run, const Pounce& pounce) {
    run.skip_intro();
    run.fip.at = pounce.fip;
    if (pounce.mouse) {
        run.spawn(pounce.mouse);
        Mouse& mouse = run.mice.back();
        mouse.at = pounce.target;
        mouse.state = Mouse::rests;
        mouse.rest_seconds = 9;  // until after the last picture
    }
    press(run, pounce.target);
}

void play_pounce(HuntRun& run, const Pounce& pounce, double t) {
    if (t == 0) begin_pounce(run, pounce);
    const bool has_full_power = run.fip.state == Fip::crouches && run.fip.power >= 1;
    if (pounce.lifts == Pounce::never || !has_full_power) return;
    // The player waits for the moment that makes the pounce perfect, or avoids that moment.
    const bool would_be_perfect = run.is_perfect_moment();
    const bool should_be_perfect = pounce.lifts == Pounce::perfect;
    if (would_be_perfect == should_be_perfect) release(run, pounce.target);
}

Sheet pounce_sheet(const Pounce& pounce) {
    return film_sheet(
        {.name = pounce.name, .game = GAME_vazer_avuv, .columns = 6, .rows = 5, .picture_width = 320, .row_height = 288},
        {.options = {.level_index = pounce.level_index, .hosted = true},
         .first_picture_at = pounce.first_picture_at,
         .interval = pounce.interval,
         .part = pounce.part,
         .play = [=](Game& game, double t) { play_pounce(run_of<HuntRun>(game), pounce, t); }});
}
const Sheet POUNCES[] = {
    pounce_sheet({.name = "vazer_avuv-wait", .mouse = MouseKind::plain, .lifts = Pounce::never,
                  .first_picture_at = 0.6, .interval = 1 / 30.0, .part = {40, 560, 340, 296}}),
    pounce_sheet({.name = "vazer_avuv-pounce", .mouse = MouseKind::plain, .lifts = Pounce::perfect,
                  .first_picture_at = 0.1, .interval = 0.05}),
    pounce_sheet({.name = "vazer_avuv-miss"}),
    pounce_sheet({.name = "vazer_avuv-toy", .level_index = 2, .mouse = MouseKind::decoy, .interval = 0.05}),
    // The Fip lands on a box, and on the sleeping dog.
    pounce_sheet({.name = "vazer_avuv-box", .level_index = 1, .fip = {170, 500}, .target = {300, 470},
                  .lifts = Pounce::perfect}),
    pounce_sheet({.name = "vazer_avuv-dog", .level_index = 4, .fip = {110, 500}, .target = {220, 412},
                  .lifts = Pounce::perfect, .interval = 0.07, .part = {40, 420, 460, 400}}),
};

// ---- a row for each kind of mouse, which runs to the right ----

void make_mouse_run(HuntRun& run, MouseKind kind) {
    constexpr Vec2 START = {160, 440}, END = {400, 440};
    run.skip_intro();
    run.fip.at = {60, 600};  // outside the part of the stage that this film shows
    run.spawn(kind);
    Mouse& mouse = run.mice.back();
    mouse.at = START;
    mouse.path = {START, END};
    mouse.stops = {false, false};
    mouse.state = Mouse::runs;
}
Film mouse_film(int row) {
    constexpr Rect PATH_OF_MOUSE = {180, 560, 160, 120};
    const auto play = [=](Game& game, double t) {
        if (t == 0) make_mouse_run(run_of<HuntRun>(game), MouseKind(row));
    };
    return {.options = {.level_index = 3, .hosted = true},
            .first_picture_at = 0.05,
            .interval = 0.05,
            .part = PATH_OF_MOUSE,
            .play = play};
}
const Sheet MICE = film_sheet(
    {.name = "vazer_avuv-mice", .game = GAME_vazer_avuv, .columns = 10, .rows = 5, .picture_width = 160,
     .row_height = 128, .rows_per_film = 1},
    mouse_film);

// ---- the end of a level ----

Sheet end_sheet(const char* name, void (*end_level)(HuntRun&)) {
    const auto play = [=](Game& game, double t) {
        if (t == 0) game.rules().skip_intro();
        if (at_moment(t, 0.2)) end_level(run_of<HuntRun>(game));
    };
    return film_sheet(
        {.name = name, .game = GAME_vazer_avuv, .columns = 8, .rows = 2, .picture_width = 240, .row_height = 434},
        {.options = {.level_index = 3}, .first_picture_at = 0.2, .interval = 0.25, .play = play});
}
const Sheet ENDS[] = {
    end_sheet("vazer_avuv-won", [](HuntRun& run) { run.win_now(); }),
    end_sheet("vazer_avuv-lost", [](HuntRun& run) { run.fail_now(); }),
};

// ---- a row for each level's opening ----

Film opening_film(int level) {
    constexpr Rect CARD = {100, 300, 340, 187};
    return {.options = {.level_index = level, .hosted = true}, .first_picture_at = 0.1, .interval = 0.3, .part = CARD};
}
const Sheet OPENINGS = film_sheet(
    {.name = "vazer_avuv-openings", .game = GAME_vazer_avuv, .columns = 8, .rows = 6, .picture_width = 200,
     .row_height = 118, .rows_per_film = 1},
    opening_film);

}  // namespace

}  // namespace tuft
