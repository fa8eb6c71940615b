// Draws the pages of the opening. Each page shows a small board, a hand that makes the one move that solves it, and the
// light that spreads to its targets.
#include "figures/fip.h"
#include "games/common/cards.h"
#include "games/common/puzzle.h"
#include "games/sunbeam/picture.h"

namespace tuft::sunbeam {

static constexpr double FILM_SECONDS = 3.6;  // a page repeats after this time
static constexpr double LIT_AFTER = 2;       // seconds of the film until the targets are shown as lit
static constexpr LessonTiming MOVE;          // when the hand makes its move
static constexpr double SMALL_CELL = 52;     // size of the small board's cells
static constexpr double THING_SCALE = SMALL_CELL / CELL_SIZE;

// A small board at one moment of the film.
struct Film {
    const SunbeamRun& run;  // for the look of the Fip, and the time for idle movements
    double t;               // seconds since the film began
    CellMove shown_move;    // the move that the hand makes
    BoardMove move;         // `shown_move` as a move of a thing
    Thing moved_before;     // the moved thing as it was before the move
    Board board;            // the board at this moment; when the hand begins its move, the move is already made here
    Light light;
    BoardLayout layout;

    bool has_moved() const { return t >= MOVE.begins_at; }
};

static Film film_at(const SunbeamRun& run, const LessonPage& page, double t) {
    Board board = parse_board(page.plan);
    const BoardMove move = *move_by_cell(board, page.move);
    const Thing before = board.things[size_t(move.id)];
    if (t >= MOVE.begins_at) apply_move(board, move);
    return {
        .run = run,
        .t = t,
        .shown_move = page.move,
        .move = move,
        .moved_before = before,
        .board = board,
        .light = trace_light(board),
        .layout = {{-2 * SMALL_CELL, -74}, SMALL_CELL, board.cols, board.rows},
    };
}

// Moves the origin to the foot of a thing on the small board. `at` is the upper left corner of its cell, in cells.
static void translate_to_foot(Ctx& c, const BoardLayout& layout, Vec2 at) {
    const Vec2 foot = layout.to_stage(at + Vec2{0.5, 0.5}) + Vec2{0, 6};
    c.translate(foot.x, foot.y);
    c.scale(THING_SCALE);
}

static void tiled_floor(Ctx& c, const BoardLayout& layout) {
    c.fillStyle = GROUT;
    fill_box(c, layout.area().expanded(6), 12);
    draw_tiles(c, layout);
}

// Returns how far the light has spread, in cells. The light disappears when the move begins, and spreads again after
// the move.
static double light_reach(double t) {
    if (t < MOVE.begins_at) return 99;
    if (t < MOVE.ends_at) return 0;
    return 14 * (t - MOVE.ends_at);
}

static void light_and_suns(Ctx& c, const Film& film) {
    Vec2 cushion;
    for (const Target& target : film.board.targets)
        if (!target.is_seedling) cushion = film.layout.to_stage(cell_centre(target.at));
    draw_light(c, film.light.segments, {
        .layout = film.layout,
        .reach = light_reach(film.t),
        .t = film.run.t,
        .cushion = cushion,
        .margin = 6,
    });
    for (const Sun& sun : film.board.suns) {
        const Vec2 at = film.layout.to_stage(cell_centre(sun.at) + unit_vector(sun.direction) * 0.2);
        draw_sun_glow(c, at, 28, 0.8);
        draw_sun_mark(c, at, 9, true);
    }
}

static void cushion_with_fip(Ctx& c, const SunbeamRun& run, bool is_lit) {
    draw_cushion(c, is_lit);
    draw_fip(c, {
        .look = run.options.fip_look,
        .y = 2,
        .scale = 0.62,
        .pose = is_lit ? FipPose::loaf : FipPose::sit,
        .dir = -1,
        .t = run.t,
        .eyes = is_lit ? FipEyes::closed : FipEyes::by_pose,
    });
}

static void target_of_film(Ctx& c, const Film& film, size_t index) {
    const Target& target = film.board.targets[index];
    const bool is_lit = film.light.is_lit(index) && film.t > LIT_AFTER;
    const auto kept = c.scoped_save();
    translate_to_foot(c, film.layout, to_vec(target.at));
    if (target.is_seedling) draw_seedling(c, is_lit ? 1 : 0, film.run.t);
    else cushion_with_fip(c, film.run, is_lit);
    if (!is_lit) return;

    const double rise = 10 * (film.t - LIT_AFTER);
    c.fillStyle = "#F2A7B8";
    heart(c, 14, -40 - rise, 5);
}

static void thing_of_film(Ctx& c, const Film& film, size_t id) {
    const Thing& thing = film.board.things[id];
    Vec2 at = to_vec(thing.at);
    double angle = pane_angle(thing);
    if (int(id) == film.move.id && film.has_moved()) {
        const Vec2 start = to_vec(film.moved_before.at);
        const double progress = MOVE.progress(film.t);
        at = start + (at - start) * progress;
        const bool is_turn = !film.move.push;
        if (is_turn) angle = pane_angle(film.moved_before) + PI / 2 * progress;
    }
    const auto kept = c.scoped_save();
    translate_to_foot(c, film.layout, at);
    const bool is_moving = MOVE.is_running(film.t);
    draw_thing(c, thing, {
        .angle = angle,
        .is_turning = is_moving,
        .t = film.run.t,
        .is_lit = !is_moving && film.light.hits_thing(int(id)),
    });
}

static void draw_film(Ctx& c, const Film& film) {
    tiled_floor(c, film.layout);
    light_and_suns(c, film);
    for (size_t i = 0; i < film.board.targets.size(); i++) target_of_film(c, film, i);
    for (size_t id = 0; id < film.board.things.size(); id++) thing_of_film(c, film, id);
    draw_lesson_hand(c, MOVE, film.layout, film.shown_move, film.t);
}

// Draws a question mark beside the Fip, which gets only weak light.
static void question_mark(Ctx& c) {
    c.fillStyle = PALETTE.plum;
    c.font = "700 22px Fredoka, sans-serif";
    c.textAlign = Align::center;
    c.fillText("?", 96, -44);
}

void draw_lessons(Ctx& c, const SunbeamRun& run) {
    draw_intro_page(c, run, {.paint = [&](Ctx& c, int page, double page_t) {
        const Lesson lesson = run.level.lessons[size_t(page)];
        const double t = std::fmod(page_t, FILM_SECONDS);
        draw_film(c, film_at(run, LESSON_PAGES[int(lesson)], t));
        if (t > MOVE.ends_at + 0.6) draw_lesson_tick(c);
        if (lesson == Lesson::plant && t < MOVE.begins_at) question_mark(c);
    }});
}

}  // namespace tuft::sunbeam
